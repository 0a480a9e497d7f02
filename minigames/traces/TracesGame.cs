namespace Velmora.MiniGames.Traces;

/// <summary>
/// The traces puzzle: join the pins of each colour along the grid, round chips and screws and over the wire's own test pads. Traces
/// cross only at the jumper. This file sets a board up and answers what is on it.
/// </summary>
public sealed partial class TracesGame : MiniGame
{
    /// <summary>The two ways through the jumper.</summary>
    internal enum Lane { Any, H, V }

    internal int n = 5;

    /// <summary>Each wire's solution, whose ends are its pins; and the player's trace, which begins at one of them.</summary>
    internal List<int>[] sol = [], paths = [];

    /// <summary>The jumper's cell; -1 for none.</summary>
    internal int J = -1;

    readonly KeptText<(int Joined, int Wires)> status =
        new(now => L.Tr("{[p0]}/{[p1]} cặp", "{[p0]}/{[p1]} pairs", now.Joined, now.Wires));

    readonly Dictionary<int, int> obstAt = [], padAt = [];
    int tierP = 2;
    Board.Grid g;
    (string Kind, int[] Cells)[] pieces = [];
    (int Cell, int Wire)[] pads = [];

    /// <summary>For each wire: how brightly it is lit, and the seconds since it became complete, -1 while it isn't.</summary>
    float[] live = [], joinT = [];

    float fill, winT;

    /// <summary>The board's number in the table; 0 for a custom puzzle.</summary>
    public int BoardNo { get; private set; }

    public float CellSize => g.s;

    public override string Key => "traces";

    public override string Title => L.T("Mini.Traces/Wire_The_Board", "Wire the board");

    public override string BoardStatus => Won ? L.T("Mini.Traces/All_Joined", "all joined") : status.For((Joined, sol.Length));

    internal int Joined
    {
        get
        {
            int count = 0;
            for (int wire = 0; wire < sol.Length; wire++)
                count += Ok(wire) ? 1 : 0;
            return count;
        }
    }

    internal bool Crossed => JumpLaneUsed(Lane.H) && JumpLaneUsed(Lane.V);

    /// <summary>The board powers up a moment after the win, from 0 to 1.</summary>
    float power => Maths.Clamp01((winT - 0.7f) / 0.3f);

    public static Box GridBox() => Board.Below(Board.PANEL) with { h = Board.PANEL.h - Board.HINT_BAND - 18 };

    public override float Progress() => fill;

    public override void Start(int job, int variant)
    {
        if (Puzzles.Find(Key, job) is { } puzzle && Playable(puzzle) is { } custom)
            Set(0, custom);
        else
            StartBoard(BoardFor(job, variant), teaching: job == Tiers.TEACH, cards: true);
    }

    public void StartBoard(int b, bool teaching, bool cards)
    {
        var board = BOARDS.Numbered(b);
        Set(Math.Clamp(b, 1, BOARDS.Count), board);
        if (teaching)
            Teach(board.Teach);
        else if (cards)
            ShowWhatIsNew();
    }

    public override void Tick(float dt, float t)
    {
        for (int wire = 0; wire < sol.Length; wire++)
        {
            bool ok = Ok(wire);
            live[wire] = Board.Ease(live[wire], ok ? 1 : 0, dt, 8);
            joinT[wire] = !ok ? -1 : joinT[wire] < 0 ? 0 : joinT[wire] + dt;
        }
        fill = Board.Ease(fill, (float)Joined / Math.Max(1, sol.Length), dt, 10);
        winT += Won ? dt : 0;
        TickGuidance(dt);
    }

    public Pt MidI(int c) => new(g.ox + g.s * (XY(c).x + 0.5f), g.oy + g.s * (XY(c).y + 0.5f));

    /// <summary>The lane of a trace at its k-th cell.</summary>
    static Lane LaneAt(List<int> p, int k) => Math.Abs(p[k] - p[k == 0 ? 1 : k - 1]) == 1 ? Lane.H : Lane.V;

    static Colour Wire(int i) => WIRE[i % WIRE.Length];

    void Set(int number, TraceBoard board)
    {
        (BoardNo, tierP, n, sol, pieces, pads, J) = (number, board.Tier, board.N, board.Solution(), board.Obst, board.Pads, board.Jump);
        g = Board.FitGrid(n, n, GridBox(), 22);
        paths = [.. sol.Select(_ => new List<int>())];
        (live, joinT) = (new float[sol.Length], [.. sol.Select(_ => -1f)]);
        obstAt.Clear();
        foreach ((int index, var piece) in pieces.Index())
            Array.ForEach(piece.Cells, cell => obstAt[cell] = index);
        padAt.Clear();
        Array.ForEach(pads, pad => padAt[pad.Cell] = pad.Wire);
        (cur, bumped, fill, winT, Won) = (-1, -1, 0, 0, false);
        ClearGuidance();
    }

    Cell XY(int c) => new(c % n, c / n);

    int CellAt(Pt p)
    {
        float x = MathF.Floor((p.x - g.ox) / g.s), y = MathF.Floor((p.y - g.oy) / g.s);
        return x >= 0 && y >= 0 && x < n && y < n ? (int)x + n * (int)y : -1;
    }

    Box CellBox(params ReadOnlySpan<int> cells)
    {
        Vector2 low = MidI(cells[0]), high = low;
        foreach (int cell in cells)
            (low, high) = (Vector2.Min(low, MidI(cell)), Vector2.Max(high, MidI(cell)));
        return new Box(low.X, low.Y, high.X - low.X, high.Y - low.Y).Grown(g.s / 2);
    }

    bool IsPin(int wire, int cell) => cell == sol[wire][0] || cell == sol[wire][^1];

    int PinOf(int c) => Enumerable.Range(0, sol.Length).FirstOrDefault(wire => IsPin(wire, c), -1);

    /// <summary>The first wire whose trace holds the cell; -1 for none. The lane counts only at the jumper.</summary>
    int UserOf(int c, Lane lane)
    {
        for (int wire = 0; wire < paths.Length; wire++)
        {
            if (paths[wire].IndexOf(c) is >= 0 and var place && (c != J || lane == Lane.Any || LaneAt(paths[wire], place) == lane))
                return wire;
        }
        return -1;
    }

    bool JumpLaneUsed(Lane lane) => J >= 0 && UserOf(J, lane) >= 0;

    /// <summary>Its trace runs from pin to pin.</summary>
    bool Done(int i) => paths[i] is [var first, .., var last] && first != last && IsPin(i, first) && IsPin(i, last);

    bool PadsOk(int i)
    {
        foreach ((int cell, int wire) in pads)
        {
            if (wire == i && !paths[i].Contains(cell))
                return false;
        }
        return true;
    }

    bool Ok(int i) => Done(i) && PadsOk(i);
}
