namespace Velmora.MiniGames.SafeLock;

/// <summary>One board. It is shared, and never changed.</summary>
/// <param name="Hits">The marks to hit, and so the bolts.</param>
/// <param name="Speed">The needle's, in degrees a second; every mark hit adds <paramref name="Ramp"/>.</param>
/// <param name="Half">Half a mark's width, in degrees.</param>
public sealed record Deck(int Tier, int Seed, int Hits, double Speed, double Ramp, double Half, Target[] Seq, Stats? Stats = null);
