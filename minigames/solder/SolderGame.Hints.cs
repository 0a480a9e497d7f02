namespace Velmora.MiniGames.Solder;

// The hint line, and the hand that shows the first stroke or a new rule.
public sealed partial class SolderGame
{
    const float TUT_CYCLE = 4.8f;

    /// <summary>Seconds that the teaching hand leaves the iron alone after the player has had it, and has soldered with it.</summary>
    const float HandStaysAway = 5, Thinks = 12;

    const float HandComesAfter = 0.6f;

    float tutT;
    Vector2 tutAt;
    float tutPress;
    float tutAlpha;
    bool tutCarry;
    Kind ruleKind;
    bool ruleDone;
    int ruleLine = -1;
    float ruleT;

    public override string Hint =>
        L.Tr("Kéo máy hàn lên mối hàn, rê qua mọi đường một nét.", "Drag the iron onto a joint, run every line in one stroke.");

    public bool RuleOn => ruleLine >= 0 && !ruleDone && !Won;

    public int TutJoint => sol is [var first, ..] ? first : 0;

    public override string BoardHint
    {
        get
        {
            if (Paused || astray)
                return GoOnThere;
            if (teach && !Won)
                return TeachingHint;
            if (RuleOn)
                return RuleHint;
            return (Won ? null : TierHint(tierP))
                ?? L.Tr("[KÉO] máy hàn lên mối hàn, [RÊ] qua mọi đường", "[DRAG] the iron onto a joint, [RUN] every line");
        }
    }

    string TeachingHint => (held, cur) switch
    {
        (true, >= 0) => RunOn,
        (true, _) when click.Line < 0 => ToGlowingJoint,
        _ when begun >= 0 => RunOn,
        _ => L.Tr("[KÉO] máy hàn lên mối hàn đang sáng", "[DRAG] the iron onto the glowing joint"),
    };

    string RuleHint => ruleKind == Kind.Diode
        ? L.Tr("MỚI · Đi-ốt: chỉ [RÊ] được THEO chiều mũi tên, ngược lại bị chặn", "NEW · Diodes: [RUN] only the way the arrow points")
        : L.Tr("MỚI · Đường đôi: phải [RÊ] qua 2 lần (đi rồi về)", "NEW · Double lines: [RUN] them twice (there and back)");

    static string OntoAJoint => L.Tr("Kéo máy hàn lên một mối hàn", "Drag the iron onto a joint");

    static string ToGlowingJoint => L.Tr("Đưa đầu máy hàn tới mối hàn đang sáng", "Bring the tip of the iron to the glowing joint");

    static string GoOnThere => L.Tr("Chạm mối đang sáng để hàn tiếp", "Touch the lit joint to go on");

    /// <summary>Somebody is soldering, and the hand would be in the way.</summary>
    bool Busy => held || cur >= 0 || demoOn;

    static float Smooth(float x) => x * x * (3 - 2 * x);

    static string RunOn => L.T("Mini.Solder/Run_Over_Every_Line_Keep", "Run over every line, each only once");

    string? TierHint(int tier) => tier switch
    {
        2 when FirstLineOf(Kind.Diode) >= 0 => L.Tr("Đi-ốt: [RÊ] theo mũi tên", "Diodes: [RUN] with the arrow"),
        3 when FirstLineOf(Kind.Twice) >= 0 => L.Tr("Đường đôi: [RÊ] 2 lần", "Double lines: [RUN] twice"),
        _ => null,
    };

    int FirstLineOf(Kind kind)
    {
        for (int i = 0; i < lines.Count; i++)
        {
            if (lines[i].k == kind)
                return i;
        }
        return -1;
    }

    void TutTick(float dt)
    {
        tutCarry = false;
        tutPress = tutAlpha = 0;
        tutT = teach && !Won && (!Busy || Paused) && pts.Count > 0 ? tutT + dt : hist.Count > 0 ? -Thinks : -HandStaysAway;
        if (tutT < HandComesAfter)
            return;

        // It takes the iron by its grip, brings it to the joint, rests there, and runs the first line.
        float a = (tutT - HandComesAfter) % TUT_CYCLE;
        Vector2 first = pts[WaitsAt < 0 ? TutJoint : WaitsAt];
        Vector2 next = WayOn.Count > 1 ? pts[WayOn[1]] : first;
        var grip = WaitsAt >= 0 ? first : RestTip + new Vector2(0.6f * IRON_L * IS, 0);
        float lifting = Math.Clamp(1 - (a - 3.7f) / 0.4f, 0, 1);
        tutAt = a < 1.9f
            ? Vector2.Lerp(grip, first, Smooth(Math.Clamp((a - 0.5f) / 1, 0, 1)))
            : Vector2.Lerp(first, next, Smooth(Math.Clamp((a - 1.9f) / 1.3f, 0, 1)));
        tutPress = MathF.Min(a / 0.35f, lifting);
        tutAlpha = MathF.Min(4 * a, lifting);
        tutCarry = a is >= 0.45f and < 3.7f;
    }

    void RuleLessonStart()
    {
        ruleKind = Asked("diode", Kind.Diode) ? Kind.Diode : Asked("double", Kind.Twice) ? Kind.Twice : Kind.Once;
        ruleLine = ruleKind == Kind.Once ? -1 : FirstLineOf(ruleKind);
        ruleT = 0;
        ruleDone = false;

        bool Asked(string word, Kind kind) => !teach && MiniGames.RuleLesson?.Contains(word) == true && FirstLineOf(kind) >= 0;
    }

    void RuleTick(float dt)
    {
        if (ruleLine < 0 || ruleDone)
            return;
        foreach (var line in lines)
            ruleDone |= line.k == ruleKind && line.done > 0;
        ruleT += dt;
        if (ruleDone || Busy || ruleT < 0.5f)
            return;

        float run = ruleKind == Kind.Diode ? 1.3f : 2.4f;
        float b = (ruleT - 0.5f) % (run + 1.4f);
        float c = Math.Clamp((b - 0.35f) / run, 0, 1);
        float way = ruleKind == Kind.Diode ? c : 1 - MathF.Abs(2 * c - 1);
        float lifting = Math.Clamp(1 - (b - run - 0.35f) / 0.35f, 0, 1);
        tutAt = Vector2.Lerp(pts[lines[ruleLine].a], pts[lines[ruleLine].b], Smooth(way));
        tutPress = MathF.Min(b / 0.35f, lifting);
        tutAlpha = MathF.Min(b / 0.2f, lifting);
    }
}
