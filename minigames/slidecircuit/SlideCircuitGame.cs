using static Velmora.MiniGames.SlideCircuit.Circuit;

namespace Velmora.MiniGames.SlideCircuit;

/// <summary>
/// The slide circuit: wire tiles slide through one gap until current runs from the battery to every load, and through the fuse where
/// there is one. This file takes the touches, makes the moves and lets the current creep through the tiles.
/// </summary>
public sealed partial class SlideCircuitGame : TieredGame
{
    public const float SLIDE_TIME = 0.14f;

    const float SettleTime = 0.18f, BlinkTime = 0.9f, TilesLitASecond = 7, TapReach = 8, DragEnough = 0.33f;

    // In the board's own units, which are the game area's less DY.
    const float BS = 240, GX = 75, GY = 132, DY = 213;
    static readonly Box FRAME = new(12, -95, 366, 569), PLATE = new(21, -86, 348, 551), HOLE = new(71, 128, 248, 248);
    static readonly Box PANEL = new(31, -38, 328, 96), MSG = new(31, 60, 328, 58);

    readonly KeptText<int> movesText = new(moves => L.Tr("bước {[p0]}", "moves {[p0]}", moves));
    readonly KeptText<(int Good, int All)> powerText = new(now => L.Tr("điện {[p0]}/{[p1]}", "power {[p0]}/{[p1]}", now.Good, now.All));

    readonly KeptText<(int Side, int Screws, bool Fuse)> boardText = new(DescribeBoard);

    /// <summary>The cells moved, in order.</summary>
    readonly List<int> hist = [];

    Deck B = null!;
    Flow fl = null!;
    int[] cells = [];

    /// <summary>For each cell, how far current has run through its tile; and for each load, how bright it is.</summary>
    float[] live = [], glow = [];

    /// <summary>For each cell, the arms along which current goes on to a load.</summary>
    int[] run = [];

    /// <summary>The lines on which current reaches a load past the fuse; null when there is none.</summary>
    bool[]? shortCells;
    bool[] shortLoads = [];

    bool animOn, dragOn, blinkOn, settleOn;
    int animFrom, animTo, dragK, blinkK, settleK;
    float animT, blinkT, settleT;

    /// <summary>Where the held tile was pressed, and the way from it to the gap.</summary>
    Vector2 dragS, dragU;

    /// <summary>How far the held tile has come, in cells; and the farthest that the pointer has been from its press.</summary>
    float dragF, dragMoved;

    /// <summary>The second click on a tile finds the gap that it has left.</summary>
    QuickClicks clicks;

    float time, motorA, motorV;

    /// <summary>-1 until the winning move; it runs once every load is lit.</summary>
    float winT = -1;

    /// <summary>0 for a deck that is none of the numbered boards.</summary>
    public int BoardNo { get; private set; }

    public Deck CurrentDeck => B;

    public IReadOnlyList<int> Cells => cells;

    public Flow FlowNow => fl;

    public bool Solved => Loaded && fl.Win;

    public int MoveCount => hist.Count;

    public int Gap => Array.IndexOf(cells, -1);

    public IReadOnlyList<bool> ShortLoads => shortLoads;

    /// <summary>The loads that current reaches, and not past the fuse.</summary>
    public int GoodLoads => Loaded ? Count(fl.Reached) - Count(shortLoads) : 0;

    public bool AllPowered
    {
        get
        {
            for (int load = 0; load < glow.Length; load++)
            {
                if (!Powered(load))
                    return false;
            }
            return Loaded;
        }
    }

    public bool Dragging => dragOn;

    public bool Sliding => animOn;

    /// <summary>The cell that shows a refusal; -1 for none.</summary>
    public int Blinking => blinkOn ? blinkK : -1;

    public float CellPx => BS / B.N;

    public override string Key => "slidecircuit";

    public override string Title => L.Tr("Trượt mạch điện", "Slide the circuit");

    public override string? BoardStatus =>
        !Loaded ? null : B.Loads is [_] ? movesText.For(MoveCount) : powerText.For((GoodLoads, B.Loads.Length));

    public override float? FlashY => DY + MSG.Bottom - 42;

    public override float HintDY => Board.CaseHintDY;

    public override float HintWidth => Board.CaseHintWidth;

    public override Box WinPanel => FRAME with { y = FRAME.y + DY };

    bool Loaded => B is not null;

    public override float Progress() => !Loaded ? 0 : Won || fl.Win ? 1 : 0.9f * GoodLoads / B.Loads.Length;

    public override void Start(int job, int variant)
    {
        BoardNo = BoardFor(job, variant);
        LoadBoard(BoardData(BoardNo));
    }

    public void StartDeck(Deck d)
    {
        BoardNo = 0;
        LoadBoard(d);
    }

    public override void Tick(float dt, float t) => Step(dt);

    public override void Down(Pt p)
    {
        if (!Loaded || Won || winT >= 0 || demoOn || dragOn || CellAt(p.x, p.y - DY) is not (>= 0 and var k))
            return;
        if (!AdjacentToGap(k) || IsFixed(k))
        {
            if (!clicks.Again(k))
                SayWhy(k);
            return;
        }
        (dragOn, dragK, dragF, dragMoved) = (true, k, 0, 0);
        (dragS, dragU) = (p, Vector2.Normalize((Vector2)CellXY(Gap) - CellXY(k)));
    }

    public override void Move(Pt p)
    {
        if (!dragOn)
            return;
        var offset = p - dragS;
        dragMoved = MathF.Max(dragMoved, offset.Length());
        dragF = Maths.Clamp01(Vector2.Dot(offset, dragU) / CellPx);
    }

    public override void Up(Pt p)
    {
        if (!dragOn)
            return;
        dragOn = false;
        if (dragMoved > Input.ClickSlop(TapReach) && dragF <= DragEnough)
            Flash(L.Tr("Kéo mảnh về phía ô trống", "Drag the piece toward the gap"), true);
        else if (!clicks.Again(dragK) && DoMove(dragK))
            animT = 1 - MathF.Cbrt(1 - MathF.Min(dragF, 0.95f)); // The eased slide goes on from where the finger let go.
    }

    public override void Cancel(Pt p) => dragOn = false;

    /// <summary>Slides the tile of cell k into the gap, if the rules allow it.</summary>
    public bool DoMove(int k)
    {
        if (Slide(B, cells, k) is not { } after)
            return false;
        (int reachedBefore, bool wasShort) = (Count(fl.Reached), shortCells != null);
        (animOn, animFrom, animTo, animT) = (true, k, Gap, 0);
        live[animFrom] = live[animTo] = 0;
        cells = after;
        hist.Add(k);
        Refresh();
        MiniAudio.Play("place");

        if (fl.Win)
        {
            winT = 0;
        }
        else if (shortCells != null && !wasShort)
        {
            Flash(
                L.Tr(
                    "Điện đi tắt, không qua cầu chì: đưa cầu chì vào đoạn mạch chung",
                    "The power skips the fuse: move the fuse into the shared line"),
                false);
            MiniAudio.Play("sizzle", 0.7f, 1.3f);
            MiniHaptics.Vibrate(25);
        }
        else if (Count(fl.Reached) > reachedBefore && Array.IndexOf(fl.Reached, false) is >= 0 and var waiting)
        {
            string lit = LoadName(Array.IndexOf(fl.Reached, true)), dark = LoadName(waiting);
            Flash(L.Tr("Điện đã tới {[p0]}, còn {[p1]}", "Power reached the {[p0]}, the {[p1]} still waits", lit, dark), true);
            MiniAudio.Play("beep", 0.6f, 1.5f);
        }
        return true;
    }

    /// <summary>Puts the tiles back. A win, a demo and the loads' light go on as they were.</summary>
    public void BackToStart()
    {
        cells = [.. B.Start];
        live = new float[cells.Length];
        settleOn = animOn = dragOn = false;
        hist.Clear();
        Refresh();
    }

    /// <summary>The cell at a point in the board's own units; -1 off the grid.</summary>
    public int CellAt(float x, float y)
    {
        float column = MathF.Floor((x - GX) / CellPx), row = MathF.Floor((y - GY) / CellPx);
        return column >= 0 && column < B.N && row >= 0 && row < B.N ? (int)column + B.N * (int)row : -1;
    }

    /// <summary>The top left corner, in the board's own units.</summary>
    public Pt CellXY(int k) => new(GX + CellPx * (k % B.N), GY + CellPx * (k / B.N));

    /// <summary>In the game area.</summary>
    public Pt CellCenter(int k) => CellXY(k).Moved(CellPx / 2, CellPx / 2 + DY);

    public int LoadCell(int k) => Touched(B.N, B.Loads[k]).Cell;

    /// <summary>Current has crept all the way to load k.</summary>
    public bool Powered(int k) => fl.Reached[k] && live[LoadCell(k)] >= 1;

    public string LoadName(int k) => B.Loads[k].Side == 'E' ? L.Tr("đèn", "lamp") : L.Tr("mô-tơ", "motor");

    public bool IsFixed(int k) => Has(cells[k], FIX);

    public bool AdjacentToGap(int k) => Math.Abs(k / B.N - Gap / B.N) + Math.Abs(k % B.N - Gap % B.N) == 1;

    static int Count(bool[] flags) => flags.AsSpan().Count(true);

    void LoadBoard(Deck b)
    {
        (B, glow, motorV, winT) = (b, new float[b.Loads.Length], 0, -1);
        blinkOn = demoOn = Won = false;
        BackToStart();
    }

    void Refresh()
    {
        fl = FlowOf(B, cells);
        (run, shortCells, shortLoads) = (new int[cells.Length], null, new bool[B.Loads.Length]);
        for (int load = 0; load < B.Loads.Length; load++)
        {
            if (!fl.Reached[load])
                continue;
            (int end, int bit) = Touched(B.N, B.Loads[load]);
            run[end] |= bit;
            for (int k = end; fl.From[k] >= 0; k = fl.From[k])
                run[fl.From[k]] |= BitToward(fl.From[k], k, B.N);

            if (fl.Bypass is not { } bypass || bypass[end] < 0)
                continue;
            shortLoads[load] = true;
            shortCells ??= new bool[cells.Length];
            for (int k = end; k >= 0; k = Feeder(k, bypass))
                shortCells[k] = true;
        }
    }

    /// <summary>The joined neighbour that is a step nearer to the battery by these distances; -1 for none.</summary>
    int Feeder(int k, int[] dist)
    {
        for (int d = 0; d < 4 && dist[k] > 0; d++)
        {
            if (Joined(k, d) is >= 0 and var next && dist[next] == dist[k] - 1)
                return next;
        }
        return -1;
    }

    /// <summary>The neighbour in direction d when both tiles have an arm to each other; else -1.</summary>
    int Joined(int k, int d) =>
        Neighbour(B.N, k, d) is >= 0 and var next && Has(cells[k], DBIT[d]) && Has(cells[next], DOPP[d]) ? next : -1;

    void Blink(int k)
    {
        (blinkOn, blinkK, blinkT) = (true, k, 0);
        MiniHaptics.Vibrate(20);
    }

    void Step(float dt)
    {
        if (!Loaded)
            return;
        time += dt;
        clicks.Tick(dt);
        settleOn = settleOn && (settleT += dt) <= SettleTime;
        blinkOn = blinkOn && (blinkT += dt) <= BlinkTime;
        if (animOn && (animT += dt / SLIDE_TIME) >= 1)
            (animOn, settleOn, settleK, settleT) = (false, true, animTo, 0);
        StepCurrent(dt);
        StepLoads(dt);
        if (winT < 0 || !AllPowered)
            return;
        winT += dt;
        Won = true;
    }

    void StepCurrent(float dt)
    {
        for (int k = 0; k < cells.Length; k++)
        {
            if (fl.Dist[k] < 0)
                live[k] = 0;
        }
        foreach (int k in fl.Order)
        {
            bool fed = fl.From[k] < 0 || live[fl.From[k]] >= 1;
            if (fed && !(animOn && k == animTo))
                live[k] = MathF.Min(live[k] + TilesLitASecond * dt, 1);
        }
    }

    void StepLoads(float dt)
    {
        bool driven = false;
        for (int load = 0; load < glow.Length; load++)
        {
            glow[load] = Maths.MoveTowards(glow[load], Powered(load) ? 1 : 0, 5 * dt);
            driven |= B.Loads[load].Side == 'S' && Powered(load);
        }
        motorV = driven ? Maths.MoveTowards(motorV, winT >= 0 ? 18 : 12, 14 * dt) : Maths.MoveTowards(motorV, 0, 8 * dt);
        motorA += motorV * dt;
    }
}
