namespace Velmora.MiniGames.SafeLock;

/// <param name="Ms">How early the tap was: for a hit from the mark's centre, else from the edge of its window. Below 0 it was late.</param>
/// <param name="PairFirst">It hit the first mark of a double.</param>
/// <param name="Why">Of a miss: "early", "late" or "red".</param>
public readonly record struct TapResult(TapKind Kind, double Ms = 0, Mark? Mark = null, bool PairFirst = false, string? Why = null);
