namespace Velmora.MiniGames.SlideCircuit;

/// <summary>The battery, a lamp or the motor, as this frame shows it.</summary>
/// <param name="K">Its number among the loads.</param>
/// <param name="Lit">The current on its lead and tongue, 0 to 1.</param>
/// <param name="Red">It is powered past the fuse.</param>
/// <param name="Flowing">Pulses run along its lead and tongue.</param>
/// <param name="Lead">The wire between it and its port's mouth, the way the current goes.</param>
/// <param name="Tongue">The brass strip between the mouth and the tiles, likewise.</param>
/// <param name="S0">The phase of the lead's pulses; and T0 of the tongue's.</param>
readonly record struct Part(
    int Kind, int K, PortGeo P, float Lit, float Mouth, bool Red, bool Flowing, (Pt From, Pt To) Lead, (Pt From, Pt To) Tongue,
    float S0, float T0)
{
    public const int Battery = 0, Lamp = 1, Motor = 2;
}
