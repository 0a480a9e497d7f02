using Velmora.MiniGames.PullCord;

namespace MiniGameTests.PullCord;

/// <summary>
/// Somebody who sees few pictures a second and whose finger follows a quarter of a second late. He knows nothing of the solver: he steers
/// to the nearest gap in what comes next, as it looks in the last picture.
/// </summary>
sealed class LateHand(PullCordGame game, int rate)
{
    const double Late = 0.25;

    /// <summary>How far the finger moves in a second, and the gearing that it soon gets the feel of.</summary>
    const float Fastest = 300, Gearing = 1.35f / 0.935f;

    readonly Queue<double> wanted = new();
    Pt finger = new(195, 640);

    public double Seconds { get; private set; }

    /// <summary>The furthest that the cord ran between two pictures.</summary>
    public double LongestLeap { get; private set; }

    public bool Play(double mostSeconds)
    {
        float frame = 1f / rate;
        for (; Seconds < mostSeconds && !game.Won; Seconds += frame)
        {
            var run = game.State;
            double before = run.HeadS;
            if (run.Phase == Phase.Ready)
                game.Down(finger);
            wanted.Enqueue(Way(run));
            if (wanted.Count > Math.Round(Late * rate))
            {
                float gap = (float)(wanted.Dequeue() - run.TargetX) / Gearing;
                finger.x += Math.Clamp(gap, -Fastest * frame, Fastest * frame);
                game.Move(finger);
            }
            game.Tick(MathF.Min(frame, game.LongestStep), 0);
            if (run.Phase == Phase.Run)
                LongestLeap = Math.Max(LongestLeap, run.HeadS - before);
        }
        return game.Won;
    }

    /// <summary>The x of the nearest free place in the next row of obstacles, or of the port.</summary>
    static double Way(RunState run)
    {
        const double room = RunState.PR + 12;
        var level = run.Lv;
        double from = run.HeadS + RunState.Nose - 10;
        double row = level.Obs.Where(o => o.S + o.Reach(0) > from).Select(o => Math.Max(from, o.S - o.Reach(0))).DefaultIfEmpty(level.Len)
            .Min();
        if (row == level.Len || row > run.HeadS + 300)
            return level.Len - run.HeadS < 500 ? level.PortX : run.HeadX;
        return Enumerable.Range((int)Level.Leftmost, (int)(Level.Rightmost - Level.Leftmost)).Select(x => (double)x)
            .Where(x => level.Obs.TrueForAll(o => !Looms(o, x))).DefaultIfEmpty(run.HeadX).MinBy(x => Math.Abs(x - run.HeadX));

        bool Looms(Ob o, double x) => Math.Abs(o.S - row) < 120 && (o.K is Ob.Kind.Live or Ob.Kind.Fan
            ? row + 80 > o.S - o.Reach(0) && row < o.S + o.Reach(0) && Math.Abs(o.X - x) < (o.K == Ob.Kind.Live ? o.Rx : Ob.Len + 10)
            : Enumerable.Range(0, 9).Any(step => o.Hits(x, row + 10 * step, run.Rt, room)));
    }
}
