namespace Velmora.MiniGames;

/// <summary>
/// The one gradient that is stopped anew for each fill, so that a frame allocates none. It comes without stops and lasts until the next
/// is asked for. Take it in with <c>using static</c>.
/// </summary>
public static class Scratch
{
    [Lasts(As.Scratch)] static readonly Gradient gradient = new();

    public static Gradient Linear(float x0, float y0, float x1, float y1) => gradient.ClearStops().Along(x0, y0, x1, y1);

    public static Gradient Downwards(Box box) => Linear(0, box.y, 0, box.Bottom);

    public static Gradient Across(Box box) => Linear(box.x, 0, box.Right, 0);

    public static Gradient Diagonal(Box box) => Linear(box.x, box.y, box.Right, box.Bottom);

    public static Gradient Radial(Pt from, float r0, Pt to, float r1) => gradient.ClearStops().Between(from.x, from.y, r0, to.x, to.y, r1);
}
