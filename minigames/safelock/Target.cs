namespace Velmora.MiniGames.SafeLock;

/// <summary>One step of a board: a gold mark, or two. Angles are degrees ahead of where the needle stands when it is placed.</summary>
/// <param name="D">The centre of its first mark.</param>
/// <param name="V">How fast its marks drift along with the needle; below 0, against it.</param>
/// <param name="N">1, or 2 for a double mark.</param>
/// <param name="G">From the first mark of a double to the second.</param>
/// <param name="Reds">Red marks on the way, the nearest first.</param>
public sealed record Target(double D, double V, int N, double G, double[] Reds);
