namespace Velmora.MiniGames.Tape;

/// <summary>
/// The tape puzzle: cover every burnt cell of a board exactly, with pieces dragged from a tray. A tap turns a piece; a post only
/// goes through a punched square; a cell marked ×2 takes two layers. This file chooses the board and sets it up.
/// </summary>
public sealed partial class TapeGame : MiniGame
{
    const int TeachingBoard = 1;
    const float GridMargin = 14;

    /// <summary>Stands for the tier in the seed of a custom board.</summary>
    const int CustomSeedTier = 9;

    // A cell of the board is named by its index, y * W + x. On the stage it is a square of side s; the board begins at (ox, oy).
    internal BoardDef? board;
    internal int W = 5;
    internal int H = 5;
    internal float s = 50;
    internal float ox;
    internal float oy;
    int number;

    /// <summary>A plan has asked for this very board.</summary>
    bool named;

    HashSet<int> patch = [];
    HashSet<int> posts = [];
    HashSet<int> dbl = [];

    internal Piece[] pcs = [];
    internal SolDef[] sol = [];
    internal (int Cell, float Phase)[] glints = [];

    public override string Key => "tape";

    public override Box WinPanel => B;

    public override string Title => L.T("Mini.Tape/Insulation_Tape", "Insulation tape");

    /// <summary>The board's number in the table; 0 for a custom puzzle.</summary>
    public int Number => number;

    /// <summary>The board brings in a new rule.</summary>
    public bool IsNew => board != null && board.note.StartsWith("MỚI", StringComparison.Ordinal);

    public static Func<double> RngFor(params object[] parts) => new Mulberry(parts).Next;

    public override void Start(int job, int variant)
    {
        teaching = job == Tiers.TEACH;
        named = MiniGames.Board >= 1;
        if (named)
            Setup(Math.Min(MiniGames.Board, Count));
        else if (Puzzles.Find(Key, job) is { } puzzle && IsPlayable(puzzle))
            Setup(0, FromPuzzle(puzzle), puzzle.number);
        else
            Setup(teaching ? TeachingBoard : BoardOfJob(job, variant));
        LessonsStart(MiniGames.RuleLesson);
    }

    /// <summary>Sets up a board of the table, without rule lessons.</summary>
    public void StartBoard(int no, bool teach)
    {
        teaching = teach;
        Setup(Math.Clamp(no, 1, Count));
    }

    /// <summary>A game on a board of the table that nobody watches.</summary>
    internal static TapeGame Quiet(int no) => Quiet(BOARDS, no);

    internal static TapeGame Quiet(IReadOnlyList<BoardDef> table, int no)
    {
        var game = new TapeGame();
        game.SetupFrom(table, no);
        return game;
    }

    static int BoardOfJob(int job, int variant)
    {
        int tier = MiniGames.Tier == Tiers.MAX ? Tiers.MAX : Tiers.TierOf(Tiers.PuzzleJob(job, variant));
        var boards = BoardsOfTier(tier);
        long place = Math.Max(job, 1) - 1L + variant;
        return boards[(int)((place % boards.Count + boards.Count) % boards.Count)];
    }

    void Setup(int no, BoardDef? custom = null, int customNo = 0)
    {
        if (custom == null)
            SetupFrom(BOARDS, no);
        else
            LayOut(custom, no, RngFor("tape3", CustomSeedTier, customNo));
    }

    void SetupFrom(IReadOnlyList<BoardDef> table, int no)
    {
        var def = table[no - 1];
        int placeInTier = table.Take(no - 1).Count(other => other.tier == def.tier);
        LayOut(def, no, RngFor("tape3", def.tier, placeInTier));
    }

    void LayOut(BoardDef def, int no, Func<double> random)
    {
        (board, number, W, H) = (def, no, def.W, def.H);
        (s, ox, oy) = Board.FitGrid(W, H, Board.Below(B), GridMargin);
        patch = [.. def.patch];
        posts = [.. def.posts];
        dbl = [.. def.dbl];
        sol = def.sol;
        layers = new int[W * H];

        var kinds = KindsFor(def.tray);
        pcs = [.. def.tray.Select((entry, i) => new Piece { name = entry.n, shape = ShapeOf(entry), kind = kinds[i], slot = i })];
        roles = [.. pcs];
        LayoutTray();
        GiveStartingTurns(def, random);
        foreach (var piece in pcs)
            (piece.pos.x, piece.pos.y, piece.k) = Rest(piece);
        glints = GlintsOn(def.patch, random);

        Won = false;
        demoOn = false;
        ResetHandling();
        ResetGuidance();
    }

    void GiveStartingTurns(BoardDef def, Func<double> random)
    {
        foreach (var piece in pcs)
            piece.shape = Turned(piece.shape, number == 0 ? def.tray[piece.slot].turns : Pick(random(), 4));
        bool teaches = def.fixedTray || (def.teach1 && def.tier == 0);
        // The board check must get as far as reporting a solution that names no piece.
        if (!teaches || !sol.All(NamesAPiece))
            return;

        foreach (var x in def.fixedTray ? sol : sol[..1])
            pcs[x.i].shape = TurnedTo(pcs[x.i].shape, x);

        // The piece that the hand shows first must need a tap or two, or turning would never be taught.
        var taught = pcs[sol[0].i];
        bool halfTurnShows = KeyOf(Turned(taught.shape, 2)) != KeyOf(taught.shape);
        if (halfTurnShows && !def.fixedTray)
            taught.shape = Turned(taught.shape, 2);
        else if (def.fixedTray || KeyOf(Rot(taught.shape)) != KeyOf(taught.shape))
            taught.shape = Turned(taught.shape, 3);
    }

    static (int Cell, float Phase)[] GlintsOn(int[] cells, Func<double> random)
    {
        if (cells.Length == 0)
            return [];
        int first = cells[Pick(random(), cells.Length)];
        int second = cells[Pick(random(), cells.Length)];
        return [(first, (float)random()), (second, (float)(random() + 2.1))];
    }

    static int Pick(double draw, int options) => (int)(draw * options);

    internal Sq[] SolShape(SolDef x) => Norm(x.cells.Select(cell => new Sq(cell % W, cell / W, x.holes.Contains(cell), 0)));

    /// <summary>The corner of the cells' bounding box.</summary>
    internal Cell TopLeft(int[] cells)
    {
        var corner = C(int.MaxValue, int.MaxValue);
        foreach (int cell in cells)
            corner = C(Math.Min(corner.x, cell % W), Math.Min(corner.y, cell / W));
        return corner;
    }

    /// <summary>The shape in the turn of a placement; the placement's own shape when no turn fits.</summary>
    internal Sq[] TurnedTo(Sq[] shape, SolDef x) => TurnsTo(shape, x) is var turns and < NoTurnFits ? Turned(shape, turns) : SolShape(x);

    /// <summary>The quarter turns that a shape is away from a placement, or <see cref="NoTurnFits"/>.</summary>
    int TurnsTo(Sq[] shape, SolDef x)
    {
        string wanted = KeyOf(SolShape(x));
        int turns = 0;
        for (; turns < NoTurnFits && KeyOf(shape) != wanted; turns++)
            shape = Rot(shape);
        return turns;
    }
}
