/*
 * Turns a level number and an attempt number into a board, the same one each time. BuildLevel goes
 * through attempts until FindRoute finds a way through. GenLevel seeds one XorShift and hands it
 * to Add and AddTrace, which fill Obs and Traces; the port and the label seed are drawn last.
 * FindRoute draws nothing: it reads the obstacles and the port, then sets Route and Wire, so a
 * level straight from GenLevel has neither.
 */
namespace Velmora.MiniGames.PullCord;

// Making levels. The web game makes the same from the same numbers, so every draw keeps its place and every sum its order.
public sealed partial class Level
{
    enum Pattern { Gate, Rounds, Slalom, Spark, Live, Rack, Fan }

    /// <summary>
    /// Generate starts its attempts at multiples of 40, so this must match: seed 6 tries 120 to
    /// 159, and seed 8 goes on from 160.
    /// </summary>
    const int Attempts = 40;

    /// <summary>Each level draws from the first so many.</summary>
    static readonly Pattern[] Pool =
    [
        Pattern.Gate, Pattern.Gate, Pattern.Rounds, Pattern.Slalom, Pattern.Spark, Pattern.Spark, Pattern.Live, Pattern.Rack,
        Pattern.Fan, Pattern.Rack, Pattern.Spark,
    ];

    /// <summary>The first level, from this attempt on, that has a way through; with its cord measured.</summary>
    public static Level BuildLevel(int n, long firstAttempt)
    {
        for (int tried = 0; tried < Attempts; tried++)
        {
            var level = GenLevel(n, firstAttempt + tried);
            // The spare cord shrinks with the level: a factor of 1.22 at level 1, 1.192 at level
            // 2, and 1.08 from level 6 on.
            if (level.FindRoute(slack: Math.Max(1.08, 1.22 - 0.028 * (n - 1))))
                return level;
        }
        // When all attempts fail, a board without obstacles stands in. Its port is in the middle,
        // so the result of FindRoute needs no check.
        var plain = new Level { N = n, Len = 2400, PortX = PORTS[2], Seed = 1 };
        plain.FindRoute(slack: 1.2);
        return plain;
    }

    /// <summary>One that may have no way through, and has no cord yet.</summary>
    public static Level GenLevel(int n, long attempt)
    {
        // Summed as doubles, then cut to the low 32 bits: level 1, attempt 0 gives 7936.
        var rng = new XorShift(unchecked((uint)(long)(n * 7919.0 + attempt * 104729.0 + 17)));
        var level = new Level { N = n, Attempt = attempt, Len = Math.Min(n, 10) * 260 + 2400, Part = (Device)Math.Max(0, (n - 1) % 3) };
        // Entries that occur twice in the pool weigh double: at level 1 a gate has two chances in
        // four.
        int choices = n switch { <= 1 => 4, 2 => 6, 3 => 8, _ => Pool.Length };
        Pattern? previous = null;
        // The first 440 stay free for the run-up. Even a long slalom begun just before the limit
        // has its last row 160 short of the ports.
        for (double s = 440; s < level.Len - 420;)
        {
            var pattern = Pool[rng.Below(choices)];
            // A repeat is drawn again only once, so the same pattern can still come twice running.
            previous = pattern == previous ? Pool[rng.Below(choices)] : pattern;
            s += level.Add(previous.Value, s, rng);
        }
        for (double s = 60; s < level.Len - 60; s += 90 * rng.Next() + 150)
            level.AddTrace(s, rng);
        (level.PortX, level.Seed) = (PORTS[rng.Below(PORTS.Length)], rng.Below(1_000_000));
        return level;
    }

    /// <summary>Anywhere across the board, this far from the rails.</summary>
    static double Xr(double margin, XorShift rng) => margin + TL + (TR - margin - (margin + TL)) * rng.Next();

    /// <returns>The length of board that it takes.</returns>
    double Add(Pattern pattern, double s, XorShift rng)
    {
        switch (pattern)
        {
            case Pattern.Gate:
                // The gap is 91 wide at level 1 and narrows by 5 a level to 62 from level 7. The
                // margin of half + 8 leaves at least 8 of row on both sides.
                double half = Math.Max(62, 96 - 5 * N) / 2.0, gap = Xr(half + 8, rng);
                AddRow(TL, gap - half, s, rng);
                AddRow(gap + half, TR, s, rng);
                return 240 + 70 * rng.Next();
            case Pattern.Rounds:
                // V is drawn before X, in the order written; swapping the two would change the
                // board.
                for (int off = 0; off <= 140; off += 70)
                    AddNamed(new(Ob.Kind.Round, s + off) { R = 17, V = rng.Below(2), X = Xr(24, rng) }, "CL");
                return 260;
            case Pattern.Slalom:
                // 256 is the width between the rails. At level 1 the wall takes 151 of it and
                // leaves 105; from level 4 it leaves 74.
                double wall = (0.04 * Math.Min(N, 4) + 0.55) * 256;
                bool left = rng.Next() < 0.5;
                for (int off = 0; off <= (N >= 3 ? 260 : 130); off += 130, left = !left)
                    AddRow(left ? TL : TR - wall, left ? TL + wall : TR, s + off, rng);
                return N < 3 ? 380 : 510;
            case Pattern.Spark:
                Obs.Add(new(Ob.Kind.Spark, s) { R = 15, Amp = 106, Spd = 0.05 * N + (0.6 * rng.Next() + 1.3), Ph = 6.283 * rng.Next() });
                // Up to level 4 the second test is skipped and takes no draw, which later draws
                // depend on.
                if (N > 4 && rng.Next() < 0.5)
                    Obs.Add(new(Ob.Kind.Spark, s + 100) { R = 15, Amp = 106, Spd = 0.5 * rng.Next() + 1.5, Ph = 6.283 * rng.Next() });
                return N > 4 ? 300 : 230;
            case Pattern.Live:
                // Rx is below 62 and the margin is 64, so the area stays between the rails.
                Obs.Add(new(Ob.Kind.Live, s) { X = Xr(64, rng), Rx = 16 * rng.Next() + 46 });
                return 220;
            case Pattern.Rack:
                Obs.Add(new(Ob.Kind.Rack, s)
                {
                    Spd = 0.04 * N + (0.5 * rng.Next() + 1.2),
                    Ph = 6.283 * rng.Next(),
                    Amp = 88,
                    Gw =
                    Math.Max(52, 66 - 2 * N)
                });
                return 250;
            default:
                Obs.Add(new(Ob.Kind.Fan, s)
                {
                    X = Xr(86, rng),
                    Spd = (rng.Next() < 0.5 ? -1 : 1) * (0.6 * rng.Next() + 1.4),
                    Ph =
                    6.283 * rng.Next()
                });
                return 280;
        }
    }

    void AddRow(double from, double to, double s, XorShift rng)
    {
        // A rest under 30 goes into the part before it: with 90 to fill and a width of 65, 25
        // would remain, so the part becomes 90 wide. A row of 6 or less stays empty.
        while (to - from > 6)
        {
            double width = 30 * rng.Next() + 44;
            if (to - from - width < 30)
                width = to - from;
            AddNamed(new(Ob.Kind.Part, s) { Wd = width, V = width < 36 ? 3 : rng.Below(3), X = from + width / 2 }, "UQKR");
            from += width;
        }
    }

    void AddNamed(Ob part, string letters)
    {
        // Counts before the part is added, so numbers start at 1, separately for each kind and V;
        // V must already be set.
        part.Ref = $"{letters[part.V]}{1 + Obs.Count(other => other.K == part.K && other.V == part.V)}";
        Obs.Add(part);
    }

    /// <summary>Three straight runs, each followed by a jog where there is room for one.</summary>
    void AddTrace(double s, XorShift rng)
    {
        double x = Xr(14, rng);
        List<double> points = [x, s];
        for (int run = 0; run < 3; run++)
        {
            points.AddRange(x, s += 40 * rng.Next() + 40);
            double side = rng.Next() < 0.5 ? -1 : 1, jog = 18 * rng.Next() + 18;
            // Side and jog are drawn even when the jog doesn't fit, so the number of draws never
            // varies.
            if (x + side * jog is > 62 and < 298)
                points.AddRange(x += side * jog, s += jog);
        }
        Traces.Add([.. points]);
    }

    /// <summary>Sweeps up the board row by row, for a plug a little wider than the real one; then measures the cord.</summary>
    bool FindRoute(double slack)
    {
        const int columns = 58;
        const double step = RouteResult.Step, radius = 13;
        var sweep = new Sweep(columns, first: 29, cost: 0);
        // The length of a step 6 up and 0, 1 or 2 columns aside: 6, about 7.2 and 10.
        double[] lengths = [.. Enumerable.Range(0, 3).Select(aside => Ob.Hypot(step, 4 * aside))];
        for (int row = 1; row <= Math.Ceiling(Goal / step); row++)
        {
            // Time follows from the row alone, as the plug never waits; moving obstacles are
            // tested where they will be at that moment.
            double s = step * row + 4, time = ArriveTime(step * row);
            var near = NearAt(s, radius);
            if (!sweep.Advance(lengths, column => FirstHit(near, XOf(column), s, time, radius) == null, fromLeft: true))
                return false;
        }
        if (sweep.Best(column => Math.Abs(XOf(column) - PortX) <= 6) is not var (units, path))
            return false;
        Route = new(units, [.. path.Select(column => (float)XOf(column))]);
        // MinMm reads Route, so Route must be set first. A shortest way of 241 mm with slack 1.2
        // gives 297.2, so 298.
        Wire = (int)Math.Ceiling(slack * MinMm + 8);
        return true;

        static double XOf(int column) => Leftmost + 4 * column;
    }
}
