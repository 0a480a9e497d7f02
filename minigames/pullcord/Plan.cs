namespace Velmora.MiniGames.PullCord;

/// <summary>A way to the port from where a run is, by the run's own rules of motion.</summary>
/// <param name="Xs">Where the head must be after each step.</param>
/// <param name="WireMm">The cord used at its end, from the start of the run.</param>
/// <param name="Clear">The room that it keeps round the plug.</param>
public sealed record Plan(double[] Xs, double WireMm, double Clear)
{
    const int MostSteps = 40_000;

    /// <summary>Room round the plug, and how far beside the port the way may end: the safest first.</summary>
    static readonly (double Clear, double Tol)[] Tries = [(12, 6), (7, 6), (3, 6), (3, 13), (1.5, 13), (0.5, 13)];

    public int Steps => Xs.Length;

    /// <summary>Null when every way is blocked, too long or too sharp.</summary>
    public static Plan? SolveFrom(RunState run, double dt) =>
        Tries.Select(each => SolveWith(run, dt, each.Clear, each.Tol)).FirstOrDefault(plan => plan != null);

    public static Plan? SolveWith(RunState run, double dt, double clear, double tol)
    {
        var lv = run.Lv;
        int left = (int)Math.Floor(run.HeadX - Level.Leftmost + 1e-9), right = (int)Math.Floor(Level.Rightmost - run.HeadX + 1e-9);
        if (left < 0 || right < 0 || dt <= 0)
            return null;

        // The target can't be steered past the sides, so near them the head follows it only a little way.
        double follows = RunState.Follows(dt), radius = RunState.PR + clear;
        var sweep = new Sweep(left + right + 1, left, run.Used)
        {
            Limit = lv.Wire - 0.05,
            Freedom = [.. Enumerable.Range(0, left + right + 1).Select(XOf)
                .Select(x => (follows * (x - Level.Leftmost) - 1e-6, follows * (Level.Rightmost - x) - 1e-6))],
        };
        (double s, double speed, double time) = (run.HeadS, run.Speed, run.Rt);
        for (int step = 0; step == 0 || s < lv.Goal; step++)
        {
            speed = Math.Min(lv.TopSpeed, speed + Level.Acceleration * dt);
            double ds = speed * dt;
            (s, time) = (s + ds, time + dt);
            int widest = Math.Min(31, (int)Math.Floor(RunState.Steepest * ds + 1e-9));
            double[] lengths = [.. Enumerable.Range(0, widest + 1).Select(aside => Ob.Hypot(ds, aside) / Level.MM)];
            var near = lv.NearAt(s + RunState.Nose, radius, clear);
            if (step >= MostSteps
                || !sweep.Advance(lengths, i => Level.FirstHit(near, XOf(i), s + RunState.Nose, time, radius, clear) == null, fromLeft: false))
                return null;
        }
        return sweep.Best(i => Math.Abs(XOf(i) - lv.PortX) <= tol + 1e-4) is var (wire, path)
            ? new([.. path.Skip(1).Select(XOf)], wire, clear)
            : null;

        double XOf(int column) => run.HeadX + (column - left);
    }
}
