/*
 * Teaches the board's rules one card at a time, and gives the hint texts. LessonsStart gathers the
 * rules that are asked for and that this board has, then opens the first card; LessonTick keeps a
 * pause between cards and picks the next one. A rule that is shown moves from lessonsLeft to
 * lessonsDone, which keeps it from coming again. LessonsStart reads plan and the card texts read
 * n, so both must be set before it runs.
 */
namespace Velmora.MiniGames.Radio;

// The hints, and which rule's card shows when. "two" and "antenna" come at the start; "near" and "whistle" wait until the player meets them.
public sealed partial class RadioGame
{
    const float CardPause = 0.5f;

    /// <summary>MHz to each side of the caught station that the near card lights.</summary>
    const float NearSpan = 1.4f;

    readonly HashSet<string> lessonsLeft = [];

    /// <summary>Outlives a restart, so that no card comes twice.</summary>
    readonly HashSet<string> lessonsDone = [];

    internal readonly RuleCard card = new() { Stays = 4.5f, Holds = 0.25f };

    /// <summary>The rule of the last card.</summary>
    string? lastRule;
    /// <summary>
    /// Seconds without a card, counted by LessonTick. It goes back to 0 while a card is up and when
    /// one closes.
    /// </summary>
    float sinceCard;
    /// <summary>
    /// A request for the near card, which waits here until no card is up and the pause is over.
    /// </summary>
    bool nearDue;
    float nearAt;
    /// <summary>
    /// While this is set and antTapped isn't, the antenna hand comes after 1.5 s on a weak station
    /// instead of ANT_HINT's 3 s.
    /// </summary>
    bool antLesson;
    bool antTapped;

    public override string Hint => volt
        ? L.T("Mini.Radio/Turn_The_Trimmer_Knob_Hold", "Turn the trimmer knob, hold it while the bars are green.")
        : L.T("Mini.Radio/Turn_The_Tuning_Knob_Hold", "Turn the tuning knob, hold it while the signal bars are green.");

    public override string BoardHint => (Won, volt) switch
    {
        (false, _) => L.T("Mini.Radio/TURN_The_Knob_HOLD_In", "[TURN] the knob · [HOLD] in the green"),
        (true, false) => L.T("Mini.Radio/The_Stations_Come_In_Clear", "The stations come in clear"),
        (true, true) => L.T("Mini.Radio/The_Voltage_Holds_Steady", "The voltage holds steady"),
    };

    public override RuleCard Card => card;

    /// <summary>The rule whose card is up.</summary>
    internal string? cardRule => CardUp ? lastRule : null;

    void LessonsStart()
    {
        lessonsLeft.Clear();
        CloseCard();
        (nearDue, antLesson) = (false, false);
        if (plan.teach)
            return;

        // "two, near" gives both names, trimmed. Names that this board's rules lack are dropped,
        // so a null setting asks for nothing.
        string[] asked = [.. (MiniGames.RuleLesson ?? "").Split(',', StringSplitOptions.TrimEntries).Where(BoardHas)];
        // Taken from asked, not from lessonsLeft, so the quicker hand stays after a restart even
        // though the card itself is done.
        antLesson = asked.Contains(R_ANT);
        lessonsLeft.UnionWith(asked.Except(lessonsDone));
        NextCard();
    }

    void LessonTick(float dt)
    {
        if (CardUp)
        {
            card.Tick(dt);
            sinceCard = 0;
            return;
        }

        sinceCard += dt;
        if (sinceCard < CardPause)
            return;
        if (nearDue)
        {
            TeachNear();
        }
        else if (lessonsLeft.Contains(R_WHISTLE) && OnWhistle && lvl > 0.35f && lingerT > 0.4f)
        {
            warnedWhistle = true;
            ShowCard(R_WHISTLE);
        }
        else
        {
            NextCard();
        }
    }

    /// <summary>A player who has both stations of the pair by now needs no card.</summary>
    void TeachNear()
    {
        nearDue = false;
        // Dropping the rule here doesn't put it in lessonsDone, so it can be queued again after a
        // restart.
        if (Uncaught().Any(i => src[i].InPair))
            ShowCard(R_NEAR);
        else
            lessonsLeft.Remove(R_NEAR);
    }

    void NextCard()
    {
        if (CardUp)
            return;
        if (lessonsLeft.Contains(R_TWO))
            ShowCard(R_TWO);
        else if (lessonsLeft.Contains(R_ANT))
            ShowCard(R_ANT);
    }

    void ShowCard(string rule)
    {
        lessonsLeft.Remove(rule);
        lessonsDone.Add(rule);
        lastRule = rule;
        card.Open(SpotOf(rule), RuleCard.New, TextOf(rule));
    }

    void CloseCard()
    {
        card.Close();
        // Starts the pause anew, so when an antenna tap closes the card, the next one still waits
        // CardPause.
        sinceCard = 0;
    }

    /// <summary>
    /// The antenna's rule is the default arm here and in SpotOf, so a new rule needs its own arm in
    /// both.
    /// </summary>
    string TextOf(string rule) => (rule, volt) switch
    {
        (R_TWO, false) => L.Tr("Có {[p0]} đài: [BẮT] đủ cả {[p0]} đài", "{[p0]} stations: [CATCH] all {[p0]}", n),
        (R_TWO, true) => L.Tr("Có {[p0]} mạch: [CHỈNH] đủ cả {[p0]} mạch", "{[p0]} circuits: [SET] all {[p0]}", n),
        (R_NEAR, false) => L.Tr("Ngay sát bên còn 1 đài nữa: [XOAY] thật chậm", "Another station sits right beside: [TURN] slowly"),
        (R_NEAR, true) => L.Tr("Ngay sát bên còn 1 mạch nữa: [XOAY] thật chậm", "Another circuit sits right beside: [TURN] slowly"),
        (R_WHISTLE, false) => L.Tr("Tiếng rít chỉ lên [VÀNG]: không phải đài", "A whistle only reaches [YELLOW]: not a station"),
        (R_WHISTLE, true) => L.Tr("Gợn nhiễu chỉ lên [VÀNG]: không phải mạch", "A ripple only reaches [YELLOW]: not a circuit"),
        _ => L.Tr("Sóng quá yếu? [BẤM] nút để xoay ăng-ten", "Signal too weak? [TAP] a button to turn the antenna"),
    };

    Box SpotOf(string rule) => rule switch
    {
        R_TWO => new Box(FirstLampX - 84, LampY - 14, (n - 1) * LampPitch + 98, 28),
        R_NEAR => DialAround(nearAt),
        R_WHISTLE => MeterB,
        _ => new Box(AntX - 82, AntPivotY - 94, 164, AntBtnY + 27 - (AntPivotY - 94)),
    };

    static Box DialAround(float f)
    {
        // Both ends stay 6 inside the dial, so near the edge of the band the lit window gets
        // narrower than 2.8 MHz.
        float left = MathF.Max(FX(f - NearSpan), DialB.x + 6);
        float right = MathF.Min(FX(f + NearSpan), DialB.Right - 6);
        return DialB with { x = left, w = right - left };
    }
}
