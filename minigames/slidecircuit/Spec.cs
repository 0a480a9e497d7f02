namespace Velmora.MiniGames.SlideCircuit;

/// <summary>What the generator makes for one tier.</summary>
/// <param name="R0">The shortest solution has from R0 to R1 moves.</param>
/// <param name="Fixed">1 screws down a tile of the main path, 2 also a filler.</param>
/// <param name="P0">The main path has from P0 to P1 cells.</param>
/// <param name="Cap">The most boards that the solver may store; 0 for the usual number.</param>
public sealed record Spec(int N, int R0, int R1, int Fixed, int Loads, int P0, int P1, int Cap = 0, bool Fuse = false);
