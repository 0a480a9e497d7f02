namespace Velmora.MiniGames.Battery;

// The hints, the teaching hand, the demo and the automatic player. The last three follow the solver from wherever the player stands.
public sealed partial class BatteryGame
{
    /// <summary>In the demo a move takes this long; within it, the hand comes and the move is made at these times.</summary>
    const float DemoStep = 0.7f, DemoPoints = 0.3f, DemoMoves = 0.58f;

    /// <summary>Only a move counts as a touch.</summary>
    TouchPause pause;

    bool tutOn;
    float tutT;

    /// <summary>What the teaching hand shows; null is the Undo button.</summary>
    Step? tutStep;

    List<Mv> demoList = [];
    int demoI;
    Step? demoHand;

    public override string Hint => L.Tr("Gom pin giống nhau, đầu − tì vào lò xo", "Group matching batteries, − end on the spring");

    public override string BoardHint =>
        L.Tr("[GOM] pin giống nhau · đầu − [TÌ] vào lò xo", "[GROUP] matching batteries · − end [ON] the spring");

    /// <summary>The demo is running.</summary>
    public bool Playing { get; private set; }

    public bool Teach { get; set; }

    /// <summary>For tools: what the teaching hand shows; null while it is away.</summary>
    public string? TutStep => !tutOn ? null : tutStep switch
    {
        null => "undo",
        { Turn: true, From: var at } => $"turn {at.c} {at.k}",
        var (from, to) => $"drag {from.c} {from.k} {to.c} {to.k}",
    };

    float DemoLength => DemoStep * demoList.Count + DemoPoints;

    public void TutHide()
    {
        tutOn = false;
        pause.Release();
    }

    /// <summary>A solver's move as slots: the first that holds its battery, and the first that is free. Null when there are none.</summary>
    public Step? PageStep(Mv m)
    {
        int from = Array.FindIndex(slots, slot => CoreOf(slot) == m.from && cont.GetValueOrDefault(slot)?.Code == m.bat);
        int to = m.Turn ? from : Array.FindIndex(slots, slot => CoreOf(slot) == m.to && !cont.ContainsKey(slot));
        return from < 0 || to < 0 || (m.Turn && slots[from].c != HN) ? null : new(slots[from], slots[to]);
    }

    public bool DoMove(Mv m) => PageStep(m) is { } step && Play(step);

    public bool PlaySolution() => Solve(deck, state)?.TrueForAll(DoMove) == true && Won;

    public override float DemoStart()
    {
        if (Dead)
            Load(deck);
        (press, undoDown, demoI, Playing, demoHand) = (null, false, 0, true, null);
        pause.Press(Headway);
        demoList = Solve(deck, state) ?? [];
        return DemoLength;
    }

    public override void Demo(float k)
    {
        if (!Playing)
            return;
        float now = Maths.Clamp01(k) * DemoLength;
        for (; demoI < demoList.Count && now >= demoI * DemoStep + DemoMoves; demoI++)
        {
            if (PageStep(demoList[demoI]) is not { } step)
                continue;
            hist.Push(step);
            Shift(step);
        }
        demoHand = demoI < demoList.Count && now >= demoI * DemoStep + DemoPoints ? PageStep(demoList[demoI]) : null;
        if (k >= 1)
            (Playing, Won) = (false, allLit);
    }

    public override (Pt Press, Pt Release)? NextTouch()
    {
        if (Won || Playing)
            return null;
        if (NextStep() is not var (from, to))
            return (UndoStage.Centre, UndoStage.Centre);
        return (SlotStage(from.c, from.k), SlotStage(to.c, to.k).Moved(0, from == to ? 0 : Input.Lift(TouchLift)));
    }

    Step? NextStep() => Solve(deck, state) is [var move, ..] ? PageStep(move) : null;

    void ResetGuides()
    {
        (demoList, Playing, demoHand, pause, Teach) = ([], false, null, default, BoardNo == 1 && deck == DECK[0]);
        TutHide();
    }

    void TutTick(float dt)
    {
        if (!Teach || Won || Playing || press != null || undoDown)
        {
            TutHide();
            return;
        }
        tutT += dt;
        if ((pause.BringsHand(dt, Headway) || !pause.Touched) && !tutOn)
            (tutStep, tutT, tutOn) = (NextStep(), 0, true);
    }
}
