namespace Velmora.MiniGames.Rotate;

/// <summary>
/// The rotate puzzle: tap wire tiles round until every wire carries power and every lamp glows from the source of its own colour,
/// and the two colours never meet. This file chooses the board, sets it up and turns its tiles.
/// </summary>
public sealed partial class RotateGame : MiniGame
{
    const float GridMargin = 20;
    const float QuarterTurn = MathF.PI / 2;
    const float SwingRate = 20;
    const float GlowRate = 9;

    internal BoardDef? def;
    internal int C = 3;
    internal int R = 3;
    internal Part?[] cells = [];

    /// <summary>The openings of each cell as it lies now.</summary>
    internal int[] tiles = [];

    /// <summary>How far each tile is still drawn short of its turn, in radians.</summary>
    internal float[] ang = [];

    /// <summary>On the teaching board, the tile beside the battery, which starts one tap short; else -1.</summary>
    internal int first = -1;

    internal bool teach;
    QuickClicks clicks;
    internal Board.Grid G = Board.FitGrid(3, 3, Area, GridMargin);

    readonly KeptText<(int Lit, int Lamps)> status = new(now => L.T("Mini.Rotate/P0_P1_Lit", "{[p0]}/{[p1]} lit", now.Lit, now.Lamps));
    readonly KeptText<(int Hot, int Coils)> heatStatus = new(now => L.T("Mini.Rotate/P0_P1_Hot", "{[p0]}/{[p1]} hot", now.Hot, now.Coils));

    public static Box Area => Board.Below(Board.PANEL);

    /// <summary>Over the panel's lower edge, where it hides no tile.</summary>
    public override float? FlashY => Board.PANEL.Bottom - 26;

    /// <summary>The board's number in the table; 0 for a custom puzzle.</summary>
    public int BoardNumber { get; private set; }

    public override string Key => "rotate";

    public override string Title => L.T("Mini.Rotate/Turn_The_Circuit", "Turn the circuit");

    public override string BoardStatus
    {
        get
        {
            if (!Won && (shorted || WiresLeft))
                return "";
            // A heater with a second source has lamps on that.
            if (MiniGames.Heats && !two)
                return Won ? L.T("Mini.Rotate/All_Hot", "all hot") : heatStatus.For((ledOk, ledN));
            return Won ? L.T("Mini.Rotate/All_Lit", "all lit") : status.For((ledOk, ledN));
        }
    }

    public static int PickByTier(int job, int variant) => Tiers.Dealt(TierBoards(Tiers.Asked(job, variant)), job, variant);

    /// <summary>A game that nobody watches, at the start of a board that need not be in the table.</summary>
    public static RotateGame Quiet(BoardDef board)
    {
        var game = new RotateGame();
        game.LayOut(board);
        return game;
    }

    public override float Progress() => ledN == 0 ? 0 : (float)ledOk / ledN;

    /// <summary>The tiles that lie right. No lamp may light before the last of them.</summary>
    public override float Headway
    {
        get
        {
            int right = 0;
            for (int i = 0; i < tiles.Length; i++)
                right += Turnable(i) && TapsFor(i) == 0 ? 1 : 0;
            return right;
        }
    }

    public override void Start(int job, int variant)
    {
        teach = job == Tiers.TEACH;
        if (Puzzles.Find(Key, job) is { } puzzle && IsPlayable(puzzle))
            LoadPuzzle(puzzle);
        else if (MiniGames.Board >= 1)
            Load(Math.Min(MiniGames.Board, BoardCount));
        else
            Load(teach ? TierBoards(-1)[0] : PickByTier(job, variant));
        Won = false;
        StartLessons();
    }

    public void Load(int b)
    {
        BoardNumber = b;
        LayOut(BOARDS[b - 1]);
    }

    public override void Tick(float dt, float t)
    {
        clicks.Tick(dt);
        for (int i = 0; i < ang.Length; i++)
            ang[i] = Settle(ang[i], 0, dt, SwingRate);
        for (int node = 0; node < pw.Length; node++)
            pw[node] = Settle(pw[node], lit[node] == Dark ? 0 : 1, dt, GlowRate);
        if (!Won)
            TickLessons(dt);
    }

    public override void Down(Pt p) => Press(p, quarters: 1);

    public override void TurnBack(Pt p)
    {
        Press(p, quarters: -1);
        pause.Release();
    }

    public override void Up(Pt p) => pause.Release();

    void Press(Pt p, int quarters)
    {
        if (Won)
            return;
        if (CardUp)
            NextIntro();
        handOn = false;
        pause.Press(Headway);

        int i = CellAt(p);
        if (i < 0 || cells[i] is not { } part)
            return;
        if (part.fix)
            Flash(RefusalOf(part), false);
        else if (!clicks.TurnsBack(quarters > 0 ? i : ~i, halfTurnShows: !IsStraight(tiles[i])))
            Turn(i, quarters);
    }

    public bool Turnable(int i) => cells[i] is { fix: false };

    /// <summary>The cell dx columns and dy rows from cell i; -1 when there is none, or it is empty.</summary>
    public int Nbr(int i, int dx, int dy) => Beside(i, dx, dy, C, R) is var n and >= 0 && cells[n] != null ? n : -1;

    public Pt Center(int i) => new(G.ox + G.s * (i % C + 0.5f), G.oy + G.s * (i / C + 0.5f));

    /// <summary>An ease that arrives: a board at rest draws the same gradients in every frame.</summary>
    static float Settle(float value, float to, float dt, float rate) =>
        MathF.Abs(to - value) < 0.001f ? to : Board.Ease(value, to, dt, rate);

    static string RefusalOf(Part part) => part switch
    {
        { kind: Kind.Src, owner: 1 } => L.Tr("Cổng USB không xoay được", "The USB port can't turn"),
        { kind: Kind.Src } when !MiniGames.Heats => L.Tr("Pin không xoay được", "The battery can't turn"),
        { screw: true } or { kind: Kind.Src } => L.Tr("Ô này bắt vít, không xoay được", "Screwed down, it can't turn"),
        _ => L.Tr("Cầu nhảy không cần xoay", "The jumper needs no turning"),
    };

    Box BoxOf(int i) => new(G.ox + G.s * (i % C), G.oy + G.s * (i / C), G.s, G.s);

    int CellAt(Pt p)
    {
        float column = MathF.Floor((p.x - G.ox) / G.s);
        float row = MathF.Floor((p.y - G.oy) / G.s);
        return column >= 0 && row >= 0 && column < C && row < R ? (int)column + C * (int)row : -1;
    }

    void Turn(int i, int quarters)
    {
        int litBefore = litNodes;
        tiles[i] = Turned(tiles[i], quarters & 3);
        ang[i] -= quarters * QuarterTurn;
        Flow();
        bool gained = litNodes > litBefore;
        MiniAudio.Play(gained ? "switch" : "tap");
        MiniHaptics.Vibrate(gained ? 14 : 8);
        Won = SolvedNow;
    }

    void LayOut(BoardDef board)
    {
        def = board;
        (C, R, cells) = Parse(board.T);
        first = board.Pt == 0 ? BesideTheSource() : -1;
        var random = new Mulberry("rotate", board.Pt, board.Idx);
        tiles = [.. cells.Select(StartingMask)];
        Ready();

        int StartingMask(Part? part, int i) => part switch
        {
            null => 0,
            { fix: true } => part.sol,
            _ when i == first => Turned(part.sol, 3),
            _ when IsStraight(part.sol) => Rotm(part.sol),
            _ => Scrambled(part.sol, random.Next()),
        };
    }

    int BesideTheSource()
    {
        int source = Array.FindIndex(cells, part => part?.kind == Kind.Src);
        int way = source < 0 ? -1 : Array.FindIndex(DIRS, d => (cells[source]!.sol & d.bit) != 0);
        return way < 0 ? -1 : Nbr(source, DIRS[way].dx, DIRS[way].dy);
    }

    void Ready()
    {
        two = SpotTile('U') >= 0;
        G = Board.FitGrid(C, R, Area, GridMargin);
        ang = new float[cells.Length];
        pw = new float[2 * cells.Length];
        col = new int[2 * cells.Length];
        Flow();
    }
}
