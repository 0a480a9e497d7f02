/*
 * Chooses the hint texts, works out which rules a board involves, and runs a queue of lessons on
 * them. LessonStart fills the queue; LessonTick, called from Tick, opens the current lesson's
 * card, waits until LessonDone holds and then steps on. The queue stands still unless the game is
 * Calm. LessonHand tells the drawing of the teaching hand when it may show, and Used lets the play
 * report that the taught thing was handled.
 */
namespace Velmora.MiniGames.Manifold;

// The hints, the rules that a board brings, and their lessons: a card, then a hand until the player has done what it shows.
public sealed partial class ManifoldGame
{
    const int KeysTaught = 3;

    /// <summary>In the order in which they are taught.</summary>
    public static readonly string[] RULES = ["keypad", "dial", "call", "log", "lock", "suitcase", "safe", "oldsafe"];

    internal readonly List<string> lessons = [];

    internal readonly RuleCard card = new();

    /// <summary>
    /// Index into lessons; once it reaches the count, Lesson is null and LessonTick has nothing to
    /// do.
    /// </summary>
    int lessonAt;
    bool lessonCard, lessonUsed;

    /// <summary>The quiet time since the lesson's card or the last touch.</summary>
    float lessonT;

    static string T_OPEN => L.Tr("MỞ", "OPEN");

    public override RuleCard Card => card;

    public override string Hint =>
        OldPad ? L.T("Mini.Manifold/Press_The_Numbers_From_Smallest", "Press the numbers from smallest to largest.")
        : BoardHint?.Replace("[", "").Replace("]", "") ?? "";

    /// <summary>
    /// AllRight is asked before Loaded, so the call to open replaces the board's own pill. Hint
    /// shows the same text without its square brackets.
    /// </summary>
    public override string? BoardHint =>
        OldPad ? L.T("Mini.Manifold/TAP_Smallest_To_Largest", "[TAP] smallest to largest")
        : AllRight ? L.Tr("[BẤM] MỞ", "[PRESS] OPEN")
        : Loaded ? Tr(B.pill) : null;

    public string? Lesson => lessonAt < lessons.Count ? lessons[lessonAt] : null;

    bool Calm => !card.Up && !Busy && !Won && !DemoRuns;

    public static HashSet<string> RulesOf(Def board) => board.dev switch
    {
        Dev.Pad => ["keypad"],
        Dev.Phone => board.kind switch { Kind.Call => ["dial", "call"], Kind.Log => ["dial", "log"], _ => ["dial"] },
        Dev.Lock => ["lock"],
        Dev.Vali => ["suitcase"],
        _ => board.kind == Kind.Feel ? ["safe", "oldsafe"] : ["safe"],
    };

    /// <summary>The rules of a numbered board or, without one, those that every board of the tier brings.</summary>
    public static HashSet<string> PlanRules(int tier, int board)
    {
        // A number past BoardCount gives an empty set; zero or less asks for the whole tier.
        if (board >= 1)
            return board <= BoardCount ? RulesOf(BOARDS.Numbered(board)) : [];
        int[] pool = BoardsOf(Math.Clamp(tier, 0, Tiers.MAX));
        // An empty pool needs its own case, because All is true of nothing and would let all the
        // RULES through. Otherwise only shared rules stay: a Call phone and a Log phone have just
        // "dial" in common.
        return pool is [] ? [] : [.. RULES.Where(tag => pool.All(no => RulesOf(BOARDS.Numbered(no)).Contains(tag)))];
    }

    /// <summary>The rule that a new board introduces.</summary>
    public static string? NewKey(Def board) => board.dev switch
    {
        Dev.Pad => "keypad",
        Dev.Phone => board.kind == Kind.Call ? "call" : null,
        Dev.Lock => "lock",
        Dev.Vali => "suitcase",
        _ => board.kind == Kind.Feel ? "oldsafe" : "safe",
    };

    public static (string Vi, string En) LessonLine(string tag) => NewLineOf(tag) ?? (tag == "dial"
        ? ("Kéo số tới móc chặn", "Drag a number to the finger stop")
        : ("Gọi được thì không có số kẹt", "A call that got through has no stuck number"));

    Box LessonBox(string tag) => tag switch { "log" => LogBox, "lock" => CoverBox, _ => DevBox };

    void ShowIntro(Box around, string label, (string Vi, string En) text) =>
        card.Open(around.Grown(4), label, Tr(text));

    void DropLessons()
    {
        lessons.Clear();
        (lessonAt, lessonCard, lessonUsed, lessonT) = (0, false, false, 0);
    }

    /// <param name="first">The rule of the card that is showing: that card is its lesson's.</param>
    void LessonStart(string? first)
    {
        DropLessons();
        // Without a RuleLesson this holds one empty string, which the Intersect with RULES drops.
        HashSet<string> wanted = [.. (MiniGames.RuleLesson ?? "").ToLowerInvariant().Split(',', StringSplitOptions.TrimEntries)];
        if (teach && OldPad)
            wanted.Add("keypad");
        // There the dial demonstrates itself.
        if (teach && dev == Dev.Phone && B.first)
            wanted.Remove("dial");
        // Intersect keeps the order of its first sequence, so the lessons come in teaching order
        // whatever order they were asked for in.
        lessons.AddRange(RULES.Intersect(wanted).Intersect(RulesOf(B)));
        if (first == null || !lessons.Remove(first))
            return;
        // The rule whose card is already up goes to the front, and lessonCard keeps LessonTick
        // from opening that card again: "dial", "call" with "call" first becomes "call", "dial".
        lessons.Insert(0, first);
        lessonCard = true;
    }

    void Used(string tag) => lessonUsed |= Lesson == tag;

    /// <summary>
    /// "call" and "log" fall to the last case: they have nothing to practise, so they end at the
    /// first calm tick after their card.
    /// </summary>
    bool LessonDone(string tag) => tag switch
    {
        "keypad" => next >= Math.Min(count, KeysTaught),
        "dial" => reached,
        "lock" => coverOpen,
        "suitcase" => lessonUsed,
        "safe" or "oldsafe" => lessonUsed || turns.Count > 0,
        _ => true,
    };

    void LessonTick(float dt)
    {
        if (Lesson is not { } tag || !Calm)
            return;
        // The card comes before the test for done, so a lesson is shown even if the player has
        // already done what it teaches. An earlier lessonUsed is wiped here and has to be earned
        // after the card.
        if (!lessonCard)
        {
            ShowIntro(LessonBox(tag), RuleCard.New, LessonLine(tag));
            (lessonCard, lessonUsed, lessonT, demoT, demoWait) = (true, false, 0, 0, DemoWait);
        }
        else if (LessonDone(tag))
        {
            (lessonAt, lessonCard, lessonUsed, lessonT) = (lessonAt + 1, false, false, 0);
        }
        else
        {
            lessonT += dt;
        }
    }

    bool LessonHand(string tag) => Lesson == tag && lessonCard && Calm && !LessonDone(tag);
}
