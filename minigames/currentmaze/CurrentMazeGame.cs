namespace Velmora.MiniGames.CurrentMaze;

/// <summary>Swipe a spark along the tracks to the CPU. Where the board has a capacitor, the spark must have been there first.</summary>
public sealed partial class CurrentMazeGame : TieredGame
{
    const float SWIPE = 20;

    /// <summary>How far a finger may stray from its run before it is told that it is asking for another.</summary>
    const float FollowsTo = 50;

    /// <summary>How far down the stage the game's own units begin.</summary>
    public static readonly float DY = Board.PANEL.y - Layout.FRAME.y;

    public int BoardNo;

    readonly BoardNote banner = BoardNote.Banner(Board.MessageStrip.Bottom - DY, lineRoom: 308, stays: 2.6f);
    readonly KeptText<int> movesText = new(MovesWord);

    Level lv = BOARDS[0];
    Layout lay = null!;
    Effects effects = new();
    Run? mv;

    /// <summary>For each cell, the sides that have carried the spark.</summary>
    byte[] lit = [];

    /// <summary>The swipe that waits for the spark to stop, or -1.</summary>
    int queue;

    /// <summary>Where a finger went down that hasn't swiped yet.</summary>
    Pt? swipeAt;

    /// <summary>Where the finger was when it had swiped, whether it went level, whether it took the spark along, and the run.</summary>
    (Pt at, bool level, bool onSpark, Maze.SlideRun? run)? swiped;

    /// <summary>Seconds since the game was made.</summary>
    float st;

    /// <summary>
    /// Seconds since the win, the CPU's refusal, the charging, and a swipe into the shut side bumpD. Endless: it never was.
    /// </summary>
    float winT, denyT, capT, bumpT;

    int bumpD;

    public override string Key => "currentmaze";

    public override string Title => L.Tr("Dẫn dòng điện", "Lead the current");

    public override float HintDY => Board.CaseHintDY;

    public override float HintWidth => Board.CaseHintWidth;

    public override string? BoardStatus => Reached ? L.Tr("mạch thông!", "circuit live!") : movesText.For(Moves);

    public override Box WinPanel => Layout.FRAME with { y = Board.PANEL.y };

    public Level CurrentLevel => lv;

    public Layout CurrentLayout => lay;

    /// <summary>The spark's cell; while it moves, the one that it has left.</summary>
    public int Pos { get; private set; }

    public bool Charged { get; private set; }

    public int Moves { get; private set; }

    /// <summary>The fewest swipes that still win.</summary>
    public int Remaining { get; private set; }

    public bool Reached { get; private set; }

    public bool Moving => mv != null;

    /// <summary>The spark's cell once it has come to rest.</summary>
    int RestsAt => mv?.R.End ?? Pos;

    public string? FlashText => banner.Text;

    Pt SparkAt => mv?.Along() ?? Layout.Off(lay.Ctr(Pos), bumpD, bumpT < 0.2f ? MathF.Sin(bumpT * MathF.PI / 0.2f) * 0.16f * lay.U : 0);

    public static string MovesWord(int n) => n == 1 ? L.Tr("{[p0]} bước", "{[p0]} move", n) : L.Tr("{[p0]} bước", "{[p0]} moves", n);

    /// <summary>A cell's centre on the stage.</summary>
    public Pt CellPoint(int v) => ((Pt)lay.Ctr(v)).Moved(0, DY);

    public override float Progress() => Won || Reached ? 1 : Maths.Clamp01(1 - (float)Remaining / Math.Max(lv.Solution.Length, 1));

    public override void Start(int job, int variant)
    {
        BoardNo = BoardFor(job, variant);
        Begin(BoardData(BoardNo));
    }

    public void Load(Level level)
    {
        BoardNo = 0;
        Begin(level);
    }

    public void Say(string text, bool bad = false) => banner.Show(text, bad);

    public override void Down(Pt p)
    {
        if (Reached || demo != null)
            return;
        (showsWay, swipeAt) = (false, p);
        pause.Press(Headway);
    }

    public override void Move(Pt p)
    {
        if (!Reached && AsksForMore(p))
        {
            swiped = null;
            Say(L.Tr("Mỗi lần một đoạn: thả ra rồi đi tiếp", "One run at a time: let go, then go on"));
        }
        if (swipeAt is not { } from || from.DistanceTo(p) < SWIPE)
            return;
        (float dx, float dy) = (p.x - from.x, p.y - from.y);
        bool across = MathF.Abs(dx) > MathF.Abs(dy);
        int d = across ? (dx > 0 ? 0 : 2) : (dy > 0 ? 1 : 3);
        (swipeAt, swiped) = (null, (p, across, CellPoint(RestsAt).DistanceTo(from) < lay.U, Ahead(d)));
        DoMove(d);
    }

    public override void Up(Pt p)
    {
        if (swipeAt?.DistanceTo(p) < SWIPE && !Reached)
            TapAt(p.x, p.y - DY);
        pause.Release();
        (swipeAt, swiped) = (null, null);
    }

    /// <summary>The finger has turned aside from a straight run, or has dragged the spark to its run's end and goes on.</summary>
    bool AsksForMore(Pt p)
    {
        // What the capacitor or the chip says about the run isn't talked over.
        if (swiped is not var (at, level, onSpark, run) || (run != null && FlashText != null))
            return false;
        if (run?.Bends != true && MathF.Abs(level ? p.y - at.y : p.x - at.x) > FollowsTo)
            return true;
        return onSpark && mv == null && run != null && CellPoint(run.End).DistanceTo(p) > FollowsTo
            && run.Path.MinBy(cell => CellPoint(cell).DistanceTo(p)) == run.End;
    }

    /// <summary>A swipe. While the spark moves, the newest one waits for it.</summary>
    public bool DoMove(int d)
    {
        if (Reached || demo != null)
            return false;
        if (mv == null)
            return Go(d);
        queue = d;
        return true;
    }

    public override void Tick(float dt, float t)
    {
        (st, winT, denyT, capT, bumpT, handT) = (st + dt, winT + dt, denyT + dt, capT + dt, bumpT + dt, handT + dt);
        banner.Tick(dt);
        effects.Tick(dt);
        showsWay |= pause.BringsHand(dt, Headway);
        if (mv == null)
            return;
        mv.T += dt;
        if (mv.T >= mv.Dur)
            Arrive(mv.R);
        else
            effects.Trail(SparkAt, dt);
    }

    void Begin(Level level)
    {
        (lv, lay) = (level, LayoutOf(level));
        BuildStatic();
        (Pos, Moves, Charged, Reached, Won) = (lv.Start, 0, lv.Cap < 0, false, false);
        (mv, demo, swipeAt, queue, hint) = (null, null, null, -1, null);
        winT = denyT = capT = bumpT = handT = float.PositiveInfinity;
        (pause, showsWay) = (default, true);
        lit = new byte[lv.O.Length];
        effects = new();
        banner.Clear();
        Remaining = lv.Solution.Length > 0 ? lv.Solution.Length : Solve(lv, -1, false)?.Moves ?? 0;
        RebuildLit();
    }

    /// <summary>The run that a swipe sets off, now or once the spark has come to rest.</summary>
    Maze.SlideRun? Ahead(int d) => Maze.Slide(lv, RestsAt, d, mv?.R.Lit ?? Charged);

    /// <summary>A tap on any cell of a slide starts that slide; one on the way that the spark is taking leaves it at that.</summary>
    void TapAt(float x, float y)
    {
        int from = RestsAt;
        (int cx, int cy) = ((int)Math.Floor((x - lay.OX) / lay.U), (int)Math.Floor((y - lay.OY) / lay.U));
        int target = Maze.InCpu(lv, cx, cy) ? lv.Exit : cx + cy * lv.C;
        if (cx < 0 || cy < 0 || cx >= lv.C || cy >= lv.R)
            Say(L.Tr("Vuốt theo hướng muốn đi, ở đâu trên bàn cũng được", "Swipe the way you want to go, anywhere on the board"));
        else if (mv?.R.Path.IndexOf(target) > 0)
            queue = -1;
        else if (target == from)
            Say(L.Tr("Vuốt theo hướng muốn đi (hoặc chạm vòng tròn sát tia điện)",
                "Swipe the way you want to go (or tap a ring next to the spark)"));
        else if (FirstDirection(d => Ahead(d)?.Path.Contains(target) == true) is { } way)
            DoMove(way);
        else if (FirstDirection(d => cx == from % lv.C + Maze.DX[d] && cy == from / lv.C + Maze.DY[d]) is { } side)
            Bump(side, L.Tr("Không có đường mạch tới đó", "No trace leads there"));
        else
            Say(L.Tr("Chạm vòng tròn sát tia điện, hoặc vuốt theo hướng muốn đi",
                "Tap a ring next to the spark, or swipe the way you want to go"));
    }

    static int? FirstDirection(Func<int, bool> wanted) => Enumerable.Range(0, 4).Where(wanted).Cast<int?>().FirstOrDefault();

    void Bump(int d, string why)
    {
        (bumpD, bumpT) = (d, 0);
        MiniAudio.Play("tap", 1, 0.7f);
        MiniHaptics.Vibrate(15);
        Say(why);
    }

    bool Go(int d)
    {
        if (Maze.Slide(lv, Pos, d, Charged) is not { } slide)
        {
            Bump(d, L.Tr("Hướng này không có đường mạch", "No trace goes this way"));
            return false;
        }
        hint = null;
        Moves++;
        mv = new Run(slide, lay);
        MiniAudio.Play("tick", 0.5f, 1.25f);
        return true;
    }

    void Arrive(Maze.SlideRun slide)
    {
        foreach ((int a, int b) in slide.Path.Zip(slide.Path.Skip(1)))
        {
            lit[a] |= (byte)(1 << Maze.DirOf(lv, a, b));
            lit[b] |= (byte)(1 << Maze.DirOf(lv, b, a));
        }
        RebuildLit();
        (bool charging, int waiting) = (slide.Lit && !Charged, queue);
        (mv, queue, Pos, Charged) = (null, -1, slide.End, slide.Lit);
        effects.Ripple(lay.Ctr(Pos));
        if (slide.Win)
        {
            Win();
            return;
        }

        Remaining = Solve(lv, Pos, Charged)?.Moves ?? Remaining;
        if (charging)
            Charge();
        else if (Pos == lv.Exit)
            Deny();
        else
            MiniAudio.Play("snap", 0.8f, (1180 + 90 * (Moves % 4)) * 1.1f / 1180);
        if (waiting >= 0)
            Go(waiting);
    }

    void Charge()
    {
        capT = 0;
        MiniAudio.Play("beep", 0.9f, 1.5f);
        Say(L.Tr("Tụ điện đã nạp: giờ đưa tia điện tới chip", "Capacitor charged: now take the spark to the chip"));
        effects.Burst(lay.Ctr(Pos), "#9fd8ff", 18, 120);
    }

    void Deny()
    {
        denyT = 0;
        MiniAudio.Play("error");
        MiniHaptics.Vibrate(40);
        Say(L.Tr("Chip chưa chạy: phải nạp tụ điện (tròn xanh) trước", "The chip won't start: charge the capacitor (blue circle) first"),
            true);
    }

    void Win()
    {
        (Reached, Won, winT, Remaining) = (true, true, 0, 0);
        banner.Clear();
        effects.Burst(lay.Ctr(lv.Exit), "#fff6a0", 26, 140);
    }
}
