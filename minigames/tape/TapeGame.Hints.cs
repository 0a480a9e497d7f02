namespace Velmora.MiniGames.Tape;

// What is taught when: the hand of the first tape job, the lessons on posts and on ×2 cells, and the hint on the board.
public sealed partial class TapeGame
{
    const string PostRule = "post";
    const string DoubleRule = "double";

    /// <summary>The hand shows how pieces are turned and laid.</summary>
    bool teaching;

    readonly Queue<string> lessonsLeft = [];
    internal string? lesson;

    /// <summary>The placements that finish the running lesson.</summary>
    SolDef[] lessonSol = [];

    internal readonly RuleCard card = new();
    internal HandMove? hand;
    float handT;
    TouchPause pause;

    /// <summary>The teaching hand's next gesture turns a piece in the tray. Unknown since the last touch: null.</summary>
    bool? turnsNext;

    public override RuleCard Card => card;

    public override string Hint => L.T("Mini.Tape/Cover_The_Burn_Exactly", "Cover the burn exactly.");

    public bool Teaching => teaching;

    public override string? BoardHint
    {
        get
        {
            if (board == null)
                return null;
            return (lesson != null && !Won ? lesson : RuleOfNewBoard(board)) switch
            {
                PostRule => L.Tr("[KHỚP] lỗ vào cọc", "[FIT] holes on posts"),
                DoubleRule => L.Tr("Ô ×2: [DÁN] chồng 2 lớp", "×2: [STACK] 2 layers"),
                _ when teaching && TurnsNext => L.Tr("[CHẠM] miếng để xoay", "[TAP] a piece to turn"),
                _ when ShowsCord => L.Tr("[KÉO] băng che kín lõi đồng", "[DRAG] tape over the bare copper"),
                _ => L.Tr("[KÉO] miếng che kín ô tối", "[DRAG] pieces over the dark squares"),
            };
        }
    }

    bool TurnsNext => turnsNext ??= MoveOf(Teach()) is { drag: false } taps && taps.pts[0].y >= TRAY_Y;

    /// <summary>The rules, "post" and "double", that a board of the table has.</summary>
    public static HashSet<string> RulesOf(int no)
    {
        HashSet<string> rules = [];
        if (no < 1 || no > Count)
            return rules;
        if (BOARDS[no - 1].posts.Length > 0)
            rules.Add(PostRule);
        if (BOARDS[no - 1].dbl.Length > 0)
            rules.Add(DoubleRule);
        return rules;
    }

    /// <summary>The rules that a repair is sure to bring: those of its fixed board (from 1), or those common to its tier.</summary>
    public static HashSet<string> PlanRules(int tier, int board)
    {
        if (board >= 1)
            return RulesOf(Math.Min(board, Count));
        List<HashSet<string>> each = [.. BoardsOfTier(Math.Clamp(tier, 0, Tiers.MAX)).Select(RulesOf)];
        return [.. each.Take(1).SelectMany(first => first).Where(rule => each.All(rules => rules.Contains(rule)))];
    }

    string? RuleOfNewBoard(BoardDef def)
    {
        if (teaching || !IsNew)
            return null;
        if (posts.Count > 0)
            return PostRule;
        return dbl.Count > 0 && def.spotVi == null ? DoubleRule : null;
    }

    void ResetGuidance()
    {
        lessonsLeft.Clear();
        EndLesson();
        card.Close();
        (pause, turnsNext) = (default, null);
    }

    void DismissGuidance()
    {
        hand = null;
        pause.Press(RightPieces);
    }

    /// <summary>Teaches those of the rules, joined with commas, that this board has.</summary>
    void LessonsStart(string? want)
    {
        string[] wanted = (want ?? "").ToLowerInvariant().Split(',', StringSplitOptions.TrimEntries);
        lessonsLeft.Clear();
        foreach (string rule in new[] { PostRule, DoubleRule }.Intersect(wanted).Intersect(RulesOf(number)))
            lessonsLeft.Enqueue(rule);
        NextLesson();
    }

    void EndLesson()
    {
        lesson = null;
        lessonSol = [];
        hand = null;
        handT = 0;
    }

    void NextLesson()
    {
        EndLesson();
        while (lesson == null && board != null && lessonsLeft.TryDequeue(out string? rule))
        {
            lessonSol = PlacementsThatShow(rule, board);
            if (lessonSol.Length == 0)
                continue;
            lesson = rule;
            if (rule == PostRule)
                card.Open(CellsBox(board.posts), RuleCard.New, L.Tr("Cọc chỉ lọt qua miếng có lỗ", "Posts need pieces with holes"));
            else
                card.Open(CellsBox(board.dbl), RuleCard.New, L.Tr("Ô ×2 dán chồng 2 lớp", "×2 cells take 2 layers"));
        }
    }

    /// <summary>One punched piece, or both pieces on one ×2 cell.</summary>
    static SolDef[] PlacementsThatShow(string rule, BoardDef def) => rule == PostRule
        ? [.. def.sol.Where(x => x.holes.Length > 0).Take(1)]
        : [.. def.sol.Where(x => x.cells.Contains(def.dbl[0]))];

    Box CellsBox(int[] cells)
    {
        var corner = CornerOf(TopLeft(cells));
        var end = CornerOf(C(cells.Max(cell => cell % W) + 1, cells.Max(cell => cell / W) + 1));
        return new Box(corner.x, corner.y, end.x - corner.x, end.y - corner.y);
    }

    bool LessonDone() => Won || FirstNotRight(lessonSol) == null;

    /// <summary>A wrong piece covers cells too.</summary>
    int RightPieces
    {
        get
        {
            int right = 0;
            foreach (var x in board?.sol ?? [])
                right += RightAt(x) ? 1 : 0;
            return right;
        }
    }

    SolDef? FirstNotRight(SolDef[] placements)
    {
        foreach (var x in placements)
        {
            if (!RightAt(x))
                return x;
        }
        return null;
    }

    /// <summary>A frame of guidance. While a card is up, the lessons and the hand wait.</summary>
    void Guide(float dt)
    {
        if (card.Up)
        {
            card.Tick(dt);
            return;
        }
        if (lesson != null && LessonDone())
            NextLesson();
        if (!card.Up && (teaching || lesson != null))
            StepHand(dt);
    }

    void StepHand(float dt)
    {
        if ((pause.BringsHand(dt, RightPieces) || !pause.Touched) && hand == null)
            StartHand();
        if (hand == null)
            return;
        handT += dt;
        if (handT <= CycleOf(hand))
            return;
        hand = NextHand();
        handT = 0;
    }

    void StartHand()
    {
        hand = NextHand();
        handT = 0;
        if (hand != null)
            return;
        // With nothing to show, it looks again only after a while.
        pause.Press(RightPieces);
        pause.Release();
    }

    HandMove? NextHand() => MoveOf(lesson != null ? LessonSteps() : teaching ? Teach() : []);

    /// <summary>One touch towards the lesson's next placement. Wrong pieces are left alone unless they are in its way.</summary>
    List<Step> LessonSteps()
    {
        if (FirstNotRight(lessonSol) is not { } x)
            return [];
        if (pcs.FirstOrDefault(piece => LiesWrong(piece) && Blocks(piece, x)) is { } blocking)
            return LiftSteps(blocking);
        return TouchesOf(StepsFor(x, Sim(), FocusOf(x)))[0];
    }

    bool Blocks(Piece piece, SolDef x) =>
        piece.at is { } at && (piece == PieceFor(x) || CellsAt(piece.shape, at).Any(square => x.cells.Contains(square.Cell)));

    /// <summary>The cell that the lesson is about, by whose square the hand holds the piece; or -1.</summary>
    int FocusOf(SolDef x) => lesson switch
    {
        PostRule => x.holes.FirstOrDefault(-1),
        DoubleRule => x.cells.FirstOrDefault(dbl.Contains, -1),
        _ => -1,
    };

    List<Step> LiftSteps(Piece piece)
    {
        var p = CentreOf(CellUnder(piece.shape[0], piece.at.GetValueOrDefault()));
        return [new Step(Step.Press, p), new Step(Step.Release, p)];
    }

    /// <summary>The teaching hand's next gesture: lifting a wrong piece, all the taps that turn the next one, or its drag.</summary>
    List<Step> Teach()
    {
        if (TaughtEnough())
            return [];
        if (FirstWrongPiece() is { } wrong)
            return LiftSteps(wrong);
        if (FirstNotRight(sol) is not { } x)
            return [];
        var touches = TouchesOf(StepsFor(x, Sim(), -1));
        return [.. LeadingTaps(touches).DefaultIfEmpty(touches[0]).SelectMany(touch => touch)];
    }

    /// <summary>After a piece or two, the rest is left to the player.</summary>
    bool TaughtEnough() => sol.Length > 2 && RightAt(sol[0]) && (board is { teach1: true } || RightAt(sol[1]));

    Piece? FirstWrongPiece()
    {
        foreach (var piece in pcs)
        {
            if (LiesWrong(piece))
                return piece;
        }
        return null;
    }
}
