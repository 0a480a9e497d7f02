namespace Velmora.MiniGames.SafeLock;

/// <summary>
/// The rules of the needle and its marks. Angles are degrees, clockwise from the top, and never wrapped: a mark that waits for the next
/// lap lies 360 further on. The boards' stored ratings follow from this arithmetic, so its order must stay.
/// </summary>
public static partial class Safe
{
    /// <summary>Half a mark's width, and what its window reaches further.</summary>
    public const double HALF = 12, GRACE = 1.5;

    /// <summary>The seconds after a window in which a tap is late, not a miss.</summary>
    public const double LATE = 0.3;

    /// <summary>Halves go up. Adding a half and flooring would be wrong just below one.</summary>
    public static double JsRound(double x) => x < Math.Ceiling(x) - 0.5 ? Math.Ceiling(x) - 1 : Math.Ceiling(x);

    /// <summary>From -180 up to 180.</summary>
    public static double Wrap(double d) => (d % 360 + 540) % 360 - 180;

    /// <summary>How far from a mark's centre a tap still hits.</summary>
    public static double Lim(Deck b) => b.Half + GRACE;

    public static Run NewRun(Deck b, bool practice)
    {
        var run = new Run(b) { Practice = practice, Waiting = !practice };
        Spawn(run);
        return run;
    }

    /// <summary>The mark to hit next; null once the run is won.</summary>
    public static Mark? Current(Run run) => run.Marks.Find(static mark => !mark.Hit);

    public static double Ahead(Run run, Mark m) => (m.A - run.Th) * run.Dir;

    public static double Closing(Run run) => run.W - run.V;

    /// <summary>The run must not be over.</summary>
    public static double TimeToCenter(Run run) => Ahead(run, Current(run)!) / Closing(run);

    /// <returns>"pass" when the needle has just left the mark without a tap.</returns>
    public static string? Advance(Run run, double dt)
    {
        if (run.Waiting || run.Over || dt <= 0)
            return null;
        run.T += dt;
        run.Th += run.W * run.Dir * dt;
        foreach (var mark in run.Marks)
            mark.A += run.V * run.Dir * dt;

        double ahead = Ahead(run, Current(run)!);
        if (ahead < DimEnd(run))
            run.Dim = run.JustPast = false;
        if (ahead >= -Lim(run.B))
            return null;
        NextLap(run);
        run.JustPast = true;
        return "pass";
    }

    public static TapResult Tap(Run run)
    {
        if (run.Over || run.Dim)
            return default;
        if (run.Waiting)
        {
            run.Waiting = false;
            return new(TapKind.Start);
        }
        var mark = Current(run)!;
        double ahead = Ahead(run, mark), lim = Lim(run.B), closing = Closing(run);
        // All that a player is told counts from the middle of the mark, or a refused tap would seem nearer than one that locked a bolt.
        double late = JsRound((ahead - 360) / closing * 1000);
        if (run.JustPast)
            return new(TapKind.Late, late, mark);

        run.Practice = false;
        if (Math.Abs(ahead) <= lim)
            return Hit(run, mark, ahead / closing * 1000);
        foreach (double red in run.Reds)
        {
            if (Math.Abs(Wrap(red - run.Th)) <= lim)
                return Missed(run, "red", 0);
        }
        double early = JsRound(ahead / closing * 1000);
        return mark.Passed && -late < early ? Missed(run, "late", late) : Missed(run, "early", early);
    }

    static TapResult Hit(Run run, Mark mark, double offset)
    {
        mark.Hit = true;
        run.Hits++;
        run.Offsets.Add(offset);
        if (Current(run) != null)
            return new(TapKind.Hit, offset, mark, PairFirst: true);
        if (run.Hits >= run.B.Hits)
        {
            run.Over = run.Won = true;
            return new(TapKind.Win, offset, mark);
        }
        run.Dir = -run.Dir;
        run.K++;
        Spawn(run);
        return new(TapKind.Hit, offset, mark);
    }

    static TapResult Missed(Run run, string why, double ms)
    {
        NextLap(run);
        (run.Miss, run.MissMs, run.Dim) = (why, ms, true);
        run.Misses++;
        return new(TapKind.Miss, ms, Why: why);
    }

    static void Spawn(Run run)
    {
        var item = run.B.Seq[run.K];
        (run.W, run.V, run.SpawnT) = (run.B.Speed + run.B.Ramp * run.Hits, item.V, run.T);
        run.Marks = [new(run.Th + item.D * run.Dir)];
        if (item.N == 2)
            run.Marks.Add(new(run.Th + (item.G + item.D) * run.Dir));
        run.Reds = [.. item.Reds.Select(red => run.Th + red * run.Dir)];
    }

    static void NextLap(Run run)
    {
        foreach (var mark in run.Marks)
        {
            if (!mark.Hit)
                (mark.A, mark.Passed) = (mark.A + run.Dir * 360, true);
        }
    }

    /// <summary>How far ahead a mark that waits for the next lap lies when taps are judged again.</summary>
    static double DimEnd(Run run) => 360 - Lim(run.B) - Closing(run) * LATE;
}
