namespace Velmora.MiniGames.Traces;

// The cards, the teaching hand, the hint, the demo and the automatic player's strokes.
public sealed partial class TracesGame
{
    /// <summary>The boards whose lesson or new part has been shown since the program started.</summary>
    static readonly HashSet<int> NewShown = [];

    /// <summary>The wire that the hand is showing; -1 for none.</summary>
    internal int teachPair = -1;

    internal readonly RuleCard card = new() { Pulses = true };

    /// <summary>The wires that the hand takes in turn, and the place of the last one among them.</summary>
    int[] teachList = [];
    int teachRot = -1;

    /// <summary>It keeps to each wire until that is drawn, instead of showing them by turns.</summary>
    bool oneByOne;

    /// <summary>The cells that the hand passes.</summary>
    internal List<int> teachWay = [];

    bool handOn;
    TouchPause pause;
    float handT, handMove;

    static TracesGame() => App.Stopped += NewShown.Clear;

    public override RuleCard Card => card;

    public override string Hint => L.T("Mini.Traces/Join_Same_Colours_No_Crossing", "Join same colours, no crossing.");

    public override string BoardHint => HintNow;

    static string T_JOIN2 => L.Tr("[NỐI] 2 chân cùng màu", "[JOIN] two same-colour pins");

    static string T_JOIN => L.Tr("[NỐI] các chân cùng màu", "[JOIN] the same-colour pins");

    static string T_ROUND_CHIP => L.Tr("[VÒNG] qua chip", "[GO] round the chip");

    static string T_ROUND_BOTH => L.Tr("[VÒNG] qua chip và lỗ ốc", "[GO] round chips and screws");

    static string T_CROSS => L.Tr("[CHÉO] dây qua cầu nhảy", "[CROSS] wires at the bridge");

    static string T_PAD => L.Tr("[NỐI] 2 chân qua vòng cùng màu", "[JOIN] the pair through its ring");

    string RoundText => Array.Exists(pieces, piece => piece.Kind == "screw") ? T_ROUND_BOTH : T_ROUND_CHIP;

    string HintNow
    {
        get
        {
            for (int wire = 0; wire < sol.Length; wire++)
            {
                if (!PadsOk(wire) && (tierP >= 1 || Done(wire)))
                    return T_PAD;
            }
            if (tierP == 0 && Array.TrueForAll(paths, trace => trace.Count < 2))
                return T_JOIN2;
            return J >= 0 && !Crossed ? T_CROSS : tierP == 1 ? RoundText : T_JOIN;
        }
    }

    /// <summary>The first board of a tier that brings a new part.</summary>
    public static bool IsNewBoard(int b) => Enumerable.Range(1, 3).Any(tier => BoardsOfTier(tier)[0] == b);

    public override float DemoStart()
    {
        // The hand would come back over the demo after its idle time.
        ClearGuidance();
        cur = -1;
        Array.ForEach(paths, trace => trace.Clear());
        return Math.Clamp(0.06f * sol.Sum(path => path.Count), 2, 4);
    }

    public override void Demo(float k)
    {
        int left = (int)Math.Floor(sol.Sum(path => path.Count) * (double)k + 0.000001);
        for (int wire = 0; wire < sol.Length; left -= sol[wire++].Count)
        {
            int shown = Math.Clamp(left, 0, sol[wire].Count);
            if (shown > paths[wire].Count)
                MiniAudio.Play(shown == sol[wire].Count ? "snap" : "tick");
            if (shown != paths[wire].Count)
                paths[wire] = sol[wire][..shown];
        }
    }

    /// <summary>For each wire, the centres of its solution's cells.</summary>
    public List<List<Pt>> Bot() => [.. sol.Select(path => path.ConvertAll(MidI))];

    public override IReadOnlyList<Pt>? NextStroke() =>
        Won ? null : Bot()[Enumerable.Range(0, sol.Length).FirstOrDefault(wire => !IsDrawn(wire))];

    void ClearGuidance()
    {
        (teachPair, teachRot, teachList, oneByOne) = (-1, -1, [], false);
        (handOn, pause) = (false, default);
        card.Close();
    }

    void Teach(int wire)
    {
        card.Open(CellBox(0, n * n - 1), RuleCard.Goal, J >= 0 ? T_CROSS : T_JOIN);
        // The others follow, since a wire that is joined the shortest way may shut another out.
        oneByOne = true;
        StartHand(wire < 0 ? [] : [.. Enumerable.Range(wire, sol.Length).Select(other => other % sol.Length)]);
    }

    void ShowWhatIsNew()
    {
        if (!NewShown.Contains(BoardNo) && !LessonStart(MiniGames.RuleLesson ?? "") && IsNewBoard(BoardNo))
            ShowRule(tierP switch { 1 => "obst", 2 => "jump", _ => "pad" });
    }

    /// <summary>Teaches the first of the rules that are asked for and that the board has.</summary>
    bool LessonStart(string want)
    {
        int[] wires = [.. Enumerable.Range(0, sol.Length)];
        (string Rule, int[] Wires)[] lessons =
        [
            ("obst", pieces is [] ? [] : [wires.MaxBy(wire => (sol[wire].Count(BesideObstacle), sol[wire].Count))]),
            ("jump", [.. wires.Where(wire => sol[wire].Contains(J))]),
            ("pad", pads is [] ? [] : [Math.Clamp(pads[0].Wire, 0, sol.Length - 1)]),
        ];
        if (Array.Find(lessons, lesson => want.Contains(lesson.Rule) && lesson.Wires.Length > 0) is not ({ } rule, var taught))
            return false;
        ShowRule(rule);
        StartHand(taught);
        return true;
    }

    bool BesideObstacle(int cell) =>
        obstAt.Keys.Any(other => Math.Abs(XY(other).x - XY(cell).x) + Math.Abs(XY(other).y - XY(cell).y) == 1);

    void ShowRule(string rule)
    {
        (var box, string text) = rule switch
        {
            "obst" => (CellBox(pieces.FirstOrDefault(piece => piece.Kind == "chip", pieces[0]).Cells), RoundText),
            "jump" => (CellBox(J), T_CROSS),
            _ => (CellBox(pads[0].Cell), T_PAD),
        };
        card.Open(box, RuleCard.New, text);
    }

    /// <summary>Only now has it been shown. A board that is drawn unseen, to warm up, never comes here.</summary>
    void CardShown(bool whole)
    {
        if (whole)
            NewShown.Add(BoardNo);
    }

    void StartHand(int[] wires)
    {
        teachList = wires;
        handOn = NextHand();
    }

    bool IsDrawn(int wire) => paths[wire].Count == sol[wire].Count && Done(wire) && (Follows(wire, false) || Follows(wire, true));

    bool Follows(int wire, bool backwards)
    {
        for (int k = 0; k < sol[wire].Count; k++)
        {
            if (paths[wire][k] != sol[wire][backwards ? ^(k + 1) : k])
                return false;
        }
        return true;
    }

    /// <summary>Turns to the next taught wire that isn't drawn as its solution; false when there is none.</summary>
    bool NextHand()
    {
        for (int i = 1; i <= teachList.Length; i++)
        {
            int place = ((oneByOne ? -1 : teachRot) + i) % teachList.Length;
            if (IsDrawn(teachList[place]))
                continue;
            (teachRot, teachPair, handT) = (place, teachList[place], 0);
            teachWay = sol[teachPair];
            handMove = Math.Clamp(g.s * (teachWay.Count - 1) / 240, 0.8f, 2.6f);
            return true;
        }
        return false;
    }

    void TickGuidance(float dt)
    {
        CardShown(card.Tick(dt));
        if (Won || pause.Down || card.Up)
            return;
        if (pause.BringsHand(dt, Joined) && !handOn)
            handOn = NextHand();
        if (handOn && (handT += dt) > HandMotion.Cycle(handMove))
            handOn = NextHand();
    }

    /// <summary>The point so many cells along a path, held to its ends.</summary>
    Pt Along(List<int> cells, float steps)
    {
        int from = Math.Clamp((int)steps, 0, cells.Count - 2);
        return Maths.Lerp(MidI(cells[from]), MidI(cells[from + 1]), steps - from);
    }

    void DrawHand(VCanvas ctx)
    {
        var hand = HandMotion.At(handT, handMove);
        float steps = hand.Travel * (teachWay.Count - 1);
        points.Clear();
        points.Add(Along(teachWay, steps));
        for (int k = (int)MathF.Ceiling(steps); k < teachWay.Count; k++)
            points.Add(MidI(teachWay[k]));
        hand.ShowDrag(ctx, points.AsSpan(), ring: 16 + 3 * MathF.Sin(6 * handT));
    }
}
