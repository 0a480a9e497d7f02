namespace Velmora.MiniGames.SafeLock;

/// <summary>
/// The safe: a needle sweeps round the dial, and a tap anywhere while it is on the gold mark locks a bolt. A miss only costs the lap.
/// This file answers each tap with sounds, sparks and words, and keeps the clocks.
/// </summary>
public sealed partial class SafeLockGame : TieredGame
{
    const float MISS_SHOW = 0.9f, ShakeTime = 0.5f, HandTime = 0.35f, FloatTime = 0.9f, WinTime = 1.7f;

    /// <summary>A hit fewer milliseconds than this from the centre is perfect.</summary>
    const int PerfectWithin = 26;

    const double DegreesATick = 18;

    /// <summary>The ring of sparks of a hit; t runs from 0 to 1.</summary>
    internal record struct Burst(Pt At, float t = 0);

    /// <summary>The words that rise from a tap; t is their age.</summary>
    internal record struct Floater(Pt At, string Text, bool Good, float t = 0);

    internal readonly List<Burst> bursts = [];
    internal readonly List<Floater> floats = [];

    readonly BoardNote note = BoardNote.Strip(MSG, C_MISS);
    readonly KeptText<(int Hits, int All)> status = new(now => L.Tr("chốt {[p0]}/{[p1]}", "bolts {[p0]}/{[p1]}", now.Hits, now.All));

    Deck deck = null!;
    Run run = null!;
    QuickClicks clicks;
    string plateLabel = "";

    /// <summary>The player has tapped, or a demo has started, on this board; and on any.</summary>
    bool touched, ticksOn;

    bool wonDone, hasPairs, hasReds;

    /// <summary>The lessons given on this board.</summary>
    bool seenPair, seenMove, seenRed, seenRamp;

    /// <summary>The needle's way since the last tick.</summary>
    double tickAcc;

    float clock;

    /// <summary>Seconds; below 0 when off. The miss counts down, the others up.</summary>
    float shakeT = -1, handT = -1, missT = -1, winT = -1;

    /// <summary>0 for a deck that is none of the numbered boards.</summary>
    public int BoardNo { get; set; }

    public Deck Level => deck;

    public Run State => run;

    public int Misses { get; private set; }

    public string? FlashText => note.Text;

    /// <summary>NaN when there is no mark to hit.</summary>
    public double TimeToCenter => Loaded && !run.Over ? Safe.TimeToCenter(run) : double.NaN;

    public override string Key => "safelock";

    public override string Title => L.Tr("Mở khóa két", "Crack the safe");

    public override string? BoardStatus => Loaded ? status.For((run.Hits, deck.Hits)) : null;

    public override float? FlashY => MSG.y + 1 + DY;

    public override float HintDY => Board.CaseHintDY;

    public override float HintWidth => Board.CaseHintWidth;

    public override Box WinPanel => FRAME with { y = FRAME.y + DY };

    bool Loaded => deck is not null;

    public override float Progress() => Won ? 1 : Loaded ? Maths.Clamp01((float)run.Hits / deck.Hits) : 0;

    public override void Start(int job, int variant)
    {
        BoardNo = BoardFor(job, variant);
        LoadBoard(BoardData(BoardNo), isRandom: false);
    }

    /// <summary>Plays a deck that is none of the numbered boards.</summary>
    public void Load(Deck d)
    {
        BoardNo = 0;
        LoadBoard(d, isRandom: true);
    }

    public override void Tick(float dt, float t) => StepTime(dt);

    public override void Down(Pt p) => Tap();

    public TapKind Tap()
    {
        if (!Loaded || Won || Demoing || run.Over)
            return TapKind.None;
        // A double mark takes two quick taps. Else the second of two would be a miss, though the first was right.
        if (clicks.Again(0) && !IsLit(Safe.Current(run)!))
            return TapKind.None;
        touched = ticksOn = true;
        var res = Safe.Tap(run);
        Handle(res);
        return res.Kind;
    }

    static string LateBy(int ms) => L.Tr("Muộn {[p0]} ms", "Late {[p0]} ms", ms);

    /// <summary>A clock that counts up from 0, and is off again past its end.</summary>
    static float Stepped(float timer, float dt, float end) => timer >= 0 && timer + dt <= end ? timer + dt : -1;

    void LoadBoard(Deck d, bool isRandom)
    {
        (deck, run) = (d, Safe.NewRun(d, practice: !isRandom && BoardNo == 1));
        plateLabel = isRandom ? "SAFE DIAL · R" : $"SAFE DIAL · No.{BoardNo}";
        note.Clear();
        bursts.Clear();
        floats.Clear();
        Won = wonDone = touched = Demoing = seenPair = seenMove = seenRed = seenRamp = false;
        shakeT = winT = handT = missT = -1;
        (Misses, tickAcc, clicks) = (0, 0, default);
        (hasPairs, hasReds) = (d.Seq.Any(item => item.N == 2), d.Seq.Any(item => item.Reds.Length > 0));
    }

    void Handle(TapResult res)
    {
        switch (res.Kind)
        {
            case TapKind.Start:
                MiniAudio.Play("tap");
                Introduce();
                break;
            case TapKind.Hit or TapKind.Win:
                bursts.Add(new(OnDial(res.Mark!.A, RT)));
                Praise(res.Mark, (int)Safe.JsRound(res.Ms));
                LockBolt(res);
                break;
            case TapKind.Miss:
                DoMiss(res.Why, (int)res.Ms);
                break;
            case TapKind.Late:
                floats.Add(new(OnDial(res.Mark!.A, FloatFrom), LateBy(-(int)res.Ms), Good: false));
                MiniAudio.Play("tick", 0.5f, 0.8f);
                break;
        }
    }

    /// <summary>A hit that isn't perfect clicks as well: how late it was is also said of a tap that locked nothing.</summary>
    void Praise(Mark mark, int early)
    {
        bool good = Math.Abs(early) < PerfectWithin;
        var at = OnDial(mark.A, FloatFrom);
        floats.Add(new(good ? at : at.Moved(0, -FloatLine), good ? L.Tr("Chuẩn!", "Perfect!") : L.Tr("Tách!", "Click!"), Good: true));
        if (!good)
            floats.Add(new(at, early < 0 ? LateBy(-early) : L.Tr("Sớm {[p0]} ms", "Early {[p0]} ms", early), Good: false));
    }

    void LockBolt(TapResult res)
    {
        if (res.Kind == TapKind.Win)
        {
            note.Clear();
            // They would lie across the word on the knob.
            floats.Clear();
            (winT, Won) = (0, true);
            MiniAudio.Play("snap", 1, 0.85f);
            MiniHaptics.Vibrate(15);
            return;
        }
        if (res.PairFirst)
        {
            MiniAudio.Play("snap", 0.75f, 1.3f);
            MiniHaptics.Vibrate(8);
            return;
        }
        MiniAudio.Play("snap");
        MiniHaptics.Vibrate(12);
        if (run.Hits == 1 && deck.Tier == 1 && !seenRamp && !Demoing)
            Teach(ref seenRamp, L.Tr("Mỗi chốt khớp, kim chạy nhanh thêm một chút", "Every bolt locked makes the needle a little faster"));
        else
            Introduce();
    }

    void DoMiss(string? why, int ms)
    {
        (shakeT, missT) = (0, MISS_SHOW);
        Misses++;
        MiniAudio.Play("error");
        MiniHaptics.Vibrate(40);
        string text = why switch
        {
            "red" => L.Tr(
                "Gõ trúng vạch đỏ: phải để kim đi qua. Chờ kim quay thêm một vòng rồi gõ lại",
                "You tapped a red mark: let the needle pass it. Wait for the needle to come round again"),
            "late" => L.Tr(
                "Muộn quá {[p0]} ms: kim đã qua vạch vàng. Chờ kim quay thêm một vòng rồi gõ lại",
                "{[p0]} ms too late: the needle had already left the gold mark. Wait for it to come round again", -ms),
            _ => L.Tr(
                "Sớm quá {[p0]} ms: kim chưa tới vạch vàng. Chờ kim quay thêm một vòng rồi gõ lại",
                "{[p0]} ms too early: the needle had not reached the gold mark. Wait for it to come round again", ms),
        };
        note.Show(text, bad: true);
    }

    void StepTime(float dt)
    {
        if (!Loaded)
            return;
        clock += dt;
        clicks.Tick(dt);
        if (!Demoing)
            AdvanceRun(dt);
        note.Tick(dt);
        (shakeT, handT) = (Stepped(shakeT, dt, ShakeTime), Stepped(handT, dt, HandTime));
        if (missT >= 0)
            missT -= dt;
        foreach (ref var burst in bursts.AsSpan())
            burst.t += 2 * dt;
        foreach (ref var floater in floats.AsSpan())
            floater.t += dt;
        bursts.RemoveAll(static burst => burst.t >= 1);
        floats.RemoveAll(static floater => floater.t >= FloatTime);
        if (winT >= 0 && !wonDone)
            StepWin(dt);
    }

    /// <summary>Two more bolts are heard after the winning one.</summary>
    void StepWin(float dt)
    {
        float before = winT;
        winT += dt;
        if ((before < 0.12f && winT >= 0.12f) || (before < 0.24f && winT >= 0.24f))
            MiniAudio.Play("snap", 1, 0.85f);
        if (winT > WinTime)
            (Demoing, wonDone) = (false, true);
    }

    void AdvanceRun(double dt)
    {
        double th0 = run.Th;
        Safe.Advance(run, dt);
        TickSound(th0);
    }

    void TickSound(double th0)
    {
        tickAcc += Math.Abs(run.Th - th0);
        if (tickAcc < DegreesATick)
            return;
        tickAcc %= DegreesATick;
        if (ticksOn && !run.Waiting)
            MiniAudio.Play("tick", 0.12f, 1.5f);
    }
}
