namespace Velmora.MiniGames.SafeLock;

// Makes boards, and rates them by simulated players. A tier and a seed always give the same board, so the order of the draws must stay.
public static partial class Safe
{
    const int MostTaps = 500, RatingRuns = 400;

    public static readonly Spec[] TIERS =
    [
        new("Dễ", "#5fd068", Hits: (4, 5), Speed: (88, 92), Ramp: 0, Lead: (0.9, 2.3), MinWin: 250),
        new("Vừa", "#ffc64a", Hits: (6, 6), Speed: (118, 122), Ramp: 4, Lead: (0.65, 2.0), MinWin: 160),
        new("Khó", "#ff8a3d", Hits: (7, 7), Speed: (148, 152), Ramp: 3, Lead: (0.6, 1.9), MinWin: 140),
        new("Rất khó", "#ff5a64", Hits: (8, 8), Speed: (178, 182), Ramp: 2, Lead: (0.55, 1.6), MinWin: 120),
        new("Cực khó", "#b14cff", Hits: (10, 10), Speed: (222, 228), Ramp: 2, Lead: (0.5, 1.4), MinWin: 100),
    ];

    public static double R1(double v) => JsRound(v * 10) / 10;

    /// <summary>Normally distributed. The generator never gives 0, so the logarithm is safe.</summary>
    public static double Gauss(Rng r) => Math.Sqrt(-2 * Math.Log(r.Next())) * Math.Cos(Math.Tau * r.Next());

    /// <summary>A player who aims at each centre, and whose taps spread by sigma milliseconds.</summary>
    public static Run Play(Deck b, double sigma, Rng? r)
    {
        var run = NewRun(b, false);
        Tap(run);
        for (int tap = 0; tap < MostTaps && !run.Over; tap++)
        {
            Advance(run, TimeToCenter(run) + (sigma == 0 ? 0 : Gauss(r!) * sigma / 1000));
            Tap(run);
        }
        return run;
    }

    /// <summary>The times of a perfect run's hits; null when there is no such run.</summary>
    public static List<double>? Solve(Deck b)
    {
        var run = NewRun(b, false);
        Tap(run);
        List<double> times = [];
        while (!run.Over && times.Count < MostTaps && Advance(run, TimeToCenter(run)) == null)
        {
            Tap(run);
            times.Add(run.T);
        }
        return run.Won ? times : null;
    }

    /// <summary>The share of such players who win without a miss.</summary>
    public static double WinRate(Deck b, double sigma, int runs, int seed)
    {
        var r = new Rng(seed == 0 ? 99 : seed);
        return (double)Enumerable.Range(0, runs).Count(_ => Play(b, sigma, r) is { Won: true, Misses: 0 }) / runs;
    }

    public static Stats Measure(Deck b)
    {
        double lim = Lim(b);
        (Target Item, double Speed)[] met =
            [.. b.Seq.Select((item, i) => (item, b.Speed + b.Ramp * b.Seq.Take(i).Sum(before => before.N)))];
        double[] pairGaps = [.. met.Where(at => at.Item.N == 2).Select(at => at.Item.G / (at.Speed - at.Item.V) * 1000)];
        var ideal = Play(b, 0, null);
        return new()
        {
            MaxSpeed = met.Max(at => at.Speed),
            MinWindow = JsRound(met.Min(at => (lim + lim) / (at.Speed - at.Item.V) * 1000)),
            MinLead = JsRound(met.Min(at => (at.Item.D - lim) / (at.Speed - at.Item.V)) * 100) / 100,
            MinPairGap = JsRound(pairGaps.DefaultIfEmpty().Min()),
            Pairs = pairGaps.Length,
            Moving = b.Seq.Count(item => item.V != 0),
            Reds = b.Seq.Sum(item => item.Reds.Length),
            IdealWins = ideal.Won,
            IdealTime = R1(ideal.T),
        };
    }

    /// <param name="rate">Also lets the simulated players try it.</param>
    /// <param name="spec">In place of the tier's own.</param>
    /// <returns>Null when no attempt gives a board.</returns>
    public static Deck? Generate(int tier, int seed, bool rate, int attempts, Spec? spec = null)
    {
        spec ??= TIERS[tier];
        var rng = new Rng(tier * 104729.0 + seed * 7919.0 + 31);
        for (int attempt = 1; attempt <= attempts; attempt++)
        {
            int hits = rng.Between(spec.Hits);
            double speed = JsRound(rng.U(spec.Speed));
            if (Targets(spec, hits, speed, rng) is not { } targets)
                continue;
            var deck = new Deck(tier, seed, hits, speed, spec.Ramp, spec.Half, targets);
            var stats = Measure(deck) with { Attempt = attempt };
            if (stats.IdealWins && stats.MinWindow >= spec.MinWin)
                return deck with { Stats = rate ? stats with { P35 = Percent(deck, 35, seed), P50 = Percent(deck, 50, seed + 1) } : stats };
        }
        return null;
    }

    static int Percent(Deck b, double sigma, int seed) => (int)JsRound(WinRate(b, sigma, RatingRuns, seed) * 100);

    /// <summary>Null when one doesn't fit on the dial, or a kind of mark that the tier asks for is too rare.</summary>
    static Target[]? Targets(Spec spec, int hits, double speed, Rng rng)
    {
        double width = 2 * spec.Half;
        List<Target> targets = [];
        for (int placed = 0; placed < hits; placed += targets[^1].N)
        {
            bool pair = placed > 0 && spec.Dbl != 0 && hits - placed >= 2 && rng.Next() < spec.Dbl;
            bool drifts = placed > 0 && spec.Move != 0 && rng.Next() < spec.Move;
            double drift = drifts ? R1((rng.Next() < 0.5 ? -1 : 1) * rng.U(spec.Drift)) : 0;
            double needle = speed + spec.Ramp * placed, lead = rng.U(spec.Lead);
            double distance = R1((needle - drift) * lead), gap = pair ? R1((needle - drift) * rng.U(spec.PairDt)) : 0;
            if (distance < width + 12 || distance + gap > 345 || (pair && gap < width + 6))
                return null;
            double[] reds = spec.Red.To != 0 && rng.Next() < spec.RedP ? RedsBefore(Math.Min(distance, needle * lead), spec, rng) : [];
            targets.Add(new(distance, drift, pair ? 2 : 1, gap, reds));
        }
        bool tooPlain = (spec.Red.To != 0 && targets.Count(item => item.Reds.Length > 0) < 3)
            || (spec.Move != 0 && targets.Count(item => item.V != 0) < 3)
            || (spec.Dbl != 0 && targets.Count(item => item.N == 2) < 2);
        return tooPlain ? null : [.. targets];
    }

    /// <summary>Red marks between the needle and a gold one this far ahead; the first lies close to the gold.</summary>
    static double[] RedsBefore(double gold, Spec spec, Rng rng)
    {
        int count = rng.Between(spec.Red);
        double width = 2 * spec.Half, top = gold - width - 5 - GRACE, low = spec.Half + 16;
        List<double> reds = [];
        for (int tried = 0; low < top && tried < 30 && reds.Count < count; tried++)
        {
            double red = R1(reds is [] ? top - rng.Next() * Math.Min(28, top - low) : rng.U((low, top)));
            if (reds.TrueForAll(other => Math.Abs(other - red) >= width + 4))
                reds.Add(red);
        }
        return [.. reds.Order()];
    }
}
