namespace Velmora.MiniGames.Rotate;

// The hints, the cards that point out the goal or a new kind of tile, and the hand of the teaching board.
public sealed partial class RotateGame
{
    /// <summary>A card: what it points at, what it says under which heading, and the seconds that it stays.</summary>
    sealed record Intro(Box box, string text, string label, float stay = 2.8f);

    // The phases of the hand's tap, in seconds.
    const float H_MOVE = 0.15f;

    const float SpotStay = 4;

    /// <summary>The boards whose own card has been shown or passed over since the program started.</summary>
    static readonly HashSet<int> NewSeen = [];

    readonly KeptText<int> wiresHint = new(dark => L.Tr("[XOAY] nối nốt {[p0]} dây", "[TURN] to connect {[p0]} more", dark));

    readonly Queue<Intro> lessons = [];
    internal readonly RuleCard card = new();
    internal bool handOn;
    internal Pt handAt;
    TouchPause pause;
    float handT;

    static RotateGame() => App.Stopped += ResetSeen;

    public static string AllWires => L.Tr("[CHẠM] xoay, nối hết dây", "[TAP] to turn, connect every wire");

    public override string Hint => L.T("Mini.Rotate/Tap_To_Turn_Light_Every", "Tap to turn, light every LED.");

    public override string BoardHint
    {
        get
        {
            if (teach && !Won)
                return AllWires;
            if (shorted)
                return L.Tr("Hai nguồn chạm nhau: chập!", "Two sources touch: short!");
            if (wrongColour)
                return L.Tr("[NỐI] đèn, nguồn cùng màu", "[JOIN] lamp to same-colour source");
            return WiresLeft ? wiresHint.For(allNodes - litNodes) : AllWires;
        }
    }

    public override RuleCard Card => card;

    public static void ResetSeen() => NewSeen.Clear();

    public void SkipIntro()
    {
        lessons.Clear();
        card.Close();
    }

    void StartLessons()
    {
        SkipIntro();
        pause = default;
        if (teach)
            Enqueue(GoalIntro());
        var rules = LessonKeys(MiniGames.RuleLesson);
        foreach (string rule in rules)
            Enqueue(LessonIntro(rule));
        if (rules.Count > 0 && BoardNumber > 0)
            NewSeen.Add(BoardNumber);
        else if (def is { Spot: not ' ' } && NewSeen.Add(BoardNumber))
            Enqueue(SpotIntro(def.Spot, def.SpotVi, def.SpotEn ?? ""));
        NextIntro();
        StartHand();

        void Enqueue(Intro? card)
        {
            if (card != null)
                lessons.Enqueue(card);
        }
    }

    Intro GoalIntro() => new(
        WithPads(new Box(G.ox, G.oy, G.s * C, G.s * R)),
        MiniGames.Heats
            ? L.Tr("Nối hết dây để dây nhiệt nóng lên", "Connect every wire to heat the coils")
            : L.Tr("Nối hết dây để đèn sáng", "Connect every wire to light the lamps"),
        RuleCard.Goal);

    /// <summary>Of the words that a job asks for, those that this board can show.</summary>
    List<string> LessonKeys(string? want)
    {
        string[] words = (want ?? "").ToLowerInvariant().Split(',', StringSplitOptions.TrimEntries);
        return [.. RULES.Where(rule => words.Contains(rule) && SpotTile(TokenOf(rule)) >= 0)];
    }

    Intro? LessonIntro(string rule) => rule switch
    {
        "usb" => CardOn('U', L.Tr("Đèn xanh nối USB · 2 nguồn không chạm", "Blue lamps on USB · sources never touch")),
        "screw" => CardOn('s', L.Tr("Ô bắt vít: không xoay được", "Screwed tile: it can't turn")),
        _ => CardOn('x', L.Tr("Cầu nhảy: 2 dây đi qua nhau", "Jumper: two wires cross over")),
    };

    Intro? SpotIntro(char k, string? vi, string en) => CardOn(k, L.Tr(vi, en));

    Intro? CardOn(char k, string text) => SpotTile(k) is var i and >= 0 ? new Intro(WithPads(BoxOf(i)), text, RuleCard.New, SpotStay) : null;

    /// <summary>The pads stand out over the edge by more than a lit spot's own margin.</summary>
    Box WithPads(Box box)
    {
        float over = 0.08f * G.s;
        return new Box(box.x - over, box.y - over, box.w + 2 * over, box.h + 2 * over);
    }

    /// <summary>The first USB port ('U'), screwed tile ('s') or jumper (any other letter); -1 when the board has none.</summary>
    public int SpotTile(char k) => Array.FindIndex(cells, part => k switch
    {
        'U' => part is { kind: Kind.Src, owner: 1 },
        's' => part is { screw: true },
        _ => part is { kind: Kind.Cross },
    });

    void NextIntro()
    {
        card.Close();
        if (!lessons.TryDequeue(out var next))
            return;
        if (card.Alpha > 0)
            Dissolve();
        card.Stays = next.stay;
        card.Open(next.box, next.label, next.text);
    }

    int TeachTile()
    {
        if (Won)
            return -1;
        if (first >= 0 && tiles[first] != cells[first]!.sol)
            return first;
        foreach (int i in PowerOrder())
        {
            if (Turnable(i) && tiles[i] != cells[i]!.sol)
                return i;
        }
        return -1;
    }

    void StartHand()
    {
        int tile = teach ? TeachTile() : -1;
        handOn = tile >= 0;
        if (handOn)
            handAt = Center(tile);
        handT = 0;
    }

    void TickLessons(float dt)
    {
        if (card.Tick(dt))
            NextIntro();
        if (!teach)
            return;
        if (pause.BringsHand(dt, Headway) && !handOn)
            StartHand();
        if (!handOn)
            return;
        handT += dt;
        if (handT > HandMotion.Cycle(H_MOVE))
            StartHand();
    }

    void DrawHand() => HandMotion.At(handT, H_MOVE).Show(handAt);
}
