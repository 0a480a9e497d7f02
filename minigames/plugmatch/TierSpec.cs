namespace Velmora.MiniGames.PlugMatch;

/// <summary>What the generator makes for a tier.</summary>
/// <param name="Shapes">A key of <see cref="Rules.SHAPES"/>.</param>
/// <param name="Min">With Max, how many moves the start may be from a solution.</param>
/// <param name="Right">The most plugs that may be right at the start.</param>
/// <param name="Free0">With Free1, how many sockets may be empty.</param>
/// <param name="Good">The highest share of the first moves that may lead nearer to a solution.</param>
public sealed record TierSpec(
    string Shapes, (int Size, bool Ring)[] Groups, int Colors, int Min, int Max, int Right, int Free0, int Free1, double Good);
