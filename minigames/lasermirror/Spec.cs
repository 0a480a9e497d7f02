namespace Velmora.MiniGames.LaserMirror;

/// <summary>What the generator aims at in one tier. Pairs are least and most: tray mirrors, bolted mirrors, lenses, blocks.</summary>
/// <param name="Splitters">Prisms.</param>
/// <param name="MaxSols">The most winning layouts that a board may have.</param>
public sealed record Spec(
    string Vi, int W, int H, int M0, int M1, int B0, int B1, int Splitters, int L0, int L1, int Red, int K0, int K1, int MaxSols);
