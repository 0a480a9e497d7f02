namespace Velmora.MiniGames.CurrentMaze;

// Showing the way: the hints, the demo, the hand on the first board, and the automatic player's swipes.
public sealed partial class CurrentMazeGame
{
    /// <summary>The swipes still to come, each with the second at which it starts.</summary>
    sealed record DemoRun(Queue<(int Dir, float Start)> Swipes, float Dur);

    const float DemoHandLife = 0.5f;

    static readonly Gradient SwipeTrail = new Gradient().Stop(0, Pen.Light(0)).Stop(1, Pen.Light(0.8f));

    DemoRun? demo;

    /// <summary>The demo's last swipe, and the seconds since.</summary>
    (int Cell, int Dir) hand;
    float handT;

    int? hint;

    /// <summary>On the first board the hand shows the next swipe, until the player makes one, and after a long pause.</summary>
    bool showsWay;
    TouchPause pause;

    public override string Hint => L.Tr("Vuốt để dẫn tia điện tới chip", "Swipe to lead the spark to the chip");

    public override string BoardHint => lv.Cap >= 0
        ? L.Tr("[VUỐT] nạp [TỤ ĐIỆN] rồi tới [CHIP]", "[SWIPE] to charge the [CAPACITOR], then the [CHIP]")
        : L.Tr("[VUỐT] để dẫn tia điện tới [CHIP]", "[SWIPE] to lead the spark to the [CHIP]");

    /// <summary>The solver's next swipe, or -1.</summary>
    int HintD => hint ??= Maze.NextMove(lv, Pos, Charged);

    public override (Pt Press, Pt Release)? NextTouch()
    {
        if (Moving || Reached || HintD < 0)
            return null;
        return (CellPoint(Pos), CellPoint(Pos).Moved(2 * SWIPE * Maze.DX[HintD], 2 * SWIPE * Maze.DY[HintD]));
    }

    /// <summary>Ends the move under way, and the one that waits, at once.</summary>
    public void Settle()
    {
        while (mv != null)
            Arrive(mv.R);
    }

    public override float DemoStart()
    {
        const float LeadIn = 0.6f, Gap = 0.4f;
        swipeAt = null;
        Settle();
        int[] dirs = WayOn();
        Queue<(int, float)> swipes = [];
        float end = LeadIn;
        foreach ((int d, var slide) in dirs.Zip(Maze.Slides(lv, Pos, Charged, dirs)))
        {
            float start = swipes.Count == 0 ? end : end + Gap;
            swipes.Enqueue((d, start));
            end = start + Run.SecondsFor(slide);
        }
        demo = new(swipes, end);
        Say(dirs.Length == 1
            ? L.Tr("Cách giải: {[p0]} bước", "Solution: {[p0]} move", 1)
            : L.Tr("Cách giải: {[p0]} bước", "Solution: {[p0]} moves", dirs.Length));
        return end;
    }

    public override void Demo(float k)
    {
        if (demo == null)
            return;
        while (demo.Swipes.TryPeek(out var next) && demo.Dur * k >= next.Start)
        {
            Settle();
            (hand, handT) = ((Pos, next.Dir), 0);
            Go(demo.Swipes.Dequeue().Dir);
        }
        if (k < 1)
            return;
        Settle();
        demo = null;
    }

    /// <summary>Plays the rest of the solution at once.</summary>
    public bool PlaySolution()
    {
        demo = null;
        Settle();
        foreach (int d in WayOn())
        {
            DoMove(d);
            Settle();
        }
        return Won;
    }

    int[] WayOn() => Reached ? [] : Solve(lv, Pos, Charged)?.Dirs ?? [];

    void DrawHands(VCanvas ctx)
    {
        if (handT < DemoHandLife)
            DrawSwipe(ctx, hand.Cell, hand.Dir, handT / DemoHandLife);
        if (BoardNo == 1 && showsWay && demo == null && !Moving && !Reached && HintD >= 0)
            DrawSwipe(ctx, Pos, HintD, st % 1.5f / 1.5f);
    }

    /// <summary>One gesture, from k = 0 to 1.</summary>
    void DrawSwipe(VCanvas ctx, int cell, int d, float k)
    {
        float press = MathF.Min(k / 0.15f, 1 - (k - 0.8f) / 0.12f);
        float travel = Board.InOut((k - 0.15f) / 0.6f);
        float alpha = Maths.Clamp01(MathF.Min(k / 0.08f, (1 - k) / 0.12f));
        Pt from = Layout.Off(lay.Ctr(cell), d, 0.15 * lay.U);
        Pt tip = Layout.Off(lay.Ctr(cell), d, 0.15 * lay.U + travel * Math.Clamp(1.3 * lay.U, 46, 80));
        if (travel > 0)
        {
            ctx.GlobalAlpha = 0.8f * alpha;
            Pen.Line(ctx, from, tip, SwipeTrail.Along(from.x, from.y, tip.x, tip.y), 8);
            ctx.GlobalAlpha = 1;
        }
        ShowTutHand(tip.x + 6, tip.y + 8 + DY, press, alpha);
    }
}
