namespace Velmora.MiniGames;

/// <summary>The seeding that most games use. The web games use the same, so a seed gives the same board in both.</summary>
public sealed class Seeded(long seed) : XorShift(unchecked((uint)seed * 2654435761));
