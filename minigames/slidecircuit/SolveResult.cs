namespace Velmora.MiniGames.SlideCircuit;

/// <summary>A shortest solution, or with <paramref name="Min"/> -1 the proof that there is none.</summary>
/// <param name="States">The boards stored on the way.</param>
public sealed record SolveResult(int Min, int[]? Solution, int States);
