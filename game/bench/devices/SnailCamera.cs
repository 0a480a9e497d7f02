namespace Velmora.Bench;

/// <summary>
/// The snail camera complains that its memory card is missing, until that has been found or its board is mended. Then its screen is dark
/// until the power is on.
/// </summary>
public sealed class SnailCamera(Level level) : BatteryScreen(level, "snail-screen", Colour.Hex(0x1E2638), "cells")
{
    protected override bool HasPicture => base.HasPicture && level.byId.ContainsKey("card") && Level.HasIssue(level.byId["board"]);
}
