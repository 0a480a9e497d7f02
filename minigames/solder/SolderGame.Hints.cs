namespace Velmora.MiniGames.Solder;

// The hint line, and the hand that shows the first stroke or a new rule.
public sealed partial class SolderGame
{
    const float TUT_CYCLE = 3.4f;

    /// <summary>Seconds that the teaching hand leaves the iron alone after the player has soldered with it.</summary>
    const float Thinks = 12;

    const float HandComesAfter = 0.6f;

    float tutT;
    Vector2 tutAt;
    float tutPress;
    float tutAlpha;
    bool tutCarry;
    Kind ruleKind;
    bool ruleDone;
    float ruleT;

    /// <summary>The joints that the rule's hand leads along: over a line of its kind at the end. Empty without a lesson.</summary>
    int[] ruleWay = [];

    public override string Hint =>
        L.Tr("Kéo máy hàn lên mối hàn, rê qua mọi đường một nét.", "Drag the iron onto a joint, run every line in one stroke.");

    public bool RuleOn => ruleWay is not [] && !ruleDone && !Won;

    public int TutJoint => sol is [var first, ..] ? first : 0;

    public override string BoardHint
    {
        get
        {
            if (teach && !Won)
                return TeachingHint;
            if (RuleOn)
                return RuleHint;
            return (Won ? null : TierHint(tierP))
                ?? L.Tr("[KÉO] máy hàn lên mối hàn, [RÊ] qua mọi đường", "[DRAG] the iron onto a joint, [RUN] every line");
        }
    }

    static string KeepOn => L.T("Mini.Solder/Run_Over_Every_Line_Keep", "Run over every line, keep your finger down");

    string TeachingHint => (held, cur) switch
    {
        (true, >= 0) => KeepOn,
        (true, _) => L.Tr("Đưa đầu máy hàn tới mối hàn đang sáng", "Bring the tip of the iron to the glowing joint"),
        _ => L.Tr("[KÉO] máy hàn lên mối hàn đang sáng", "[DRAG] the iron onto the glowing joint"),
    };

    string RuleHint => ruleKind == Kind.Diode
        ? L.Tr("MỚI · Đi-ốt: chỉ [RÊ] được THEO chiều mũi tên, ngược lại bị chặn", "NEW · Diodes: [RUN] only the way the arrow points")
        : L.Tr("MỚI · Đường đôi: phải [RÊ] qua 2 lần (đi rồi về)", "NEW · Double lines: [RUN] them twice (there and back)");

    /// <summary>Somebody is soldering, and the hand would be in the way.</summary>
    bool Busy => held || cur >= 0 || demoOn;

    static float Smooth(float x) => x * x * (3 - 2 * x);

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
        // What is left of the wait outlasts a dead end, after which the iron is still in the hand.
        tutT = hist.Count > 0 ? -Thinks : !teach || Won || Busy || pts is [] ? MathF.Min(tutT, 0) : tutT + dt;
        if (tutT < HandComesAfter)
            return;

        float a = (tutT - HandComesAfter) % TUT_CYCLE;
        Vector2 from = pts[TutJoint];
        Vector2 to = sol.Count > 1 ? pts[sol[1]] : from;
        float lifting = Math.Clamp(1 - (a - 2.5f) / 0.4f, 0, 1);
        tutAt = Vector2.Lerp(from, to, Smooth(Math.Clamp((a - 0.75f) / 1.3f, 0, 1)));
        tutPress = MathF.Min(a / 0.35f, lifting);
        tutAlpha = MathF.Min(4 * a, lifting);
        tutCarry = a is >= 0.35f and < 2.5f;
    }

    void RuleLessonStart()
    {
        ruleKind = Asked("diode", Kind.Diode) ? Kind.Diode : Asked("double", Kind.Twice) ? Kind.Twice : Kind.Once;
        ruleWay = ruleKind == Kind.Once ? [] : ruleKind == Kind.Diode ? WayOverDiode() : ThereAndBack();
        ruleT = 0;
        ruleDone = false;

        bool Asked(string word, Kind kind) => !teach && MiniGames.RuleLesson?.Contains(word) == true && FirstLineOf(kind) >= 0;
    }

    /// <summary>Where a stroke can so begin and still be finished, if it can.</summary>
    int[] ThereAndBack()
    {
        var ways = lines.Where(line => line.k == Kind.Twice).SelectMany(line => new[] { (line, from: line.a), (line, from: line.b) });
        var (line, from) = ways.FirstOrDefault(way => Finish([.. lines.Where(other => other != way.line)], way.from) != null, ways.First());
        return [from, line.Other(from), from];
    }

    /// <summary>From where the solution begins: most strokes that begin at a diode can't be finished.</summary>
    int[] WayOverDiode()
    {
        int end = 1;
        while (!lines.Exists(line => line.k == Kind.Diode && line.a == sol[end - 1] && line.b == sol[end]))
            end++;
        return [.. sol[..(end + 1)]];
    }

    void RuleTick(float dt)
    {
        if (ruleWay is [] || ruleDone)
            return;
        foreach (var line in lines)
            ruleDone |= line.k == ruleKind && line.done > 0;
        ruleT += dt;
        if (ruleDone || Busy || ruleT < 0.5f)
            return;

        int ways = ruleWay.Length - 1;
        float run = ways * (ruleKind == Kind.Diode ? 1.3f : 1.2f);
        float b = (ruleT - 0.5f) % (run + 1.4f);
        float along = ways * Math.Clamp((b - 0.35f) / run, 0, 1);
        int way = Math.Min((int)along, ways - 1);
        float lifting = Math.Clamp(1 - (b - run - 0.35f) / 0.35f, 0, 1);
        tutAt = Vector2.Lerp(pts[ruleWay[way]], pts[ruleWay[way + 1]], Smooth(along - way));
        tutPress = MathF.Min(b / 0.35f, lifting);
        tutAlpha = MathF.Min(b / 0.2f, lifting);
    }
}
