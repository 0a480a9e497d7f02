"""The modelling kit; docs/devices.md leads through it.

Things are modelled as they lie on the bench: x to the right, y away from the player, z up. Angles are degrees.
Curves are divided finely enough for a device that is 6 to 10 units across.
"""
