using System.Globalization;

namespace Velmora.MiniGames.Radio;

// Which plan a job or a board number means, what its signals add up to, and which rules it shows.
public sealed partial class RadioGame
{
    public const float BAND_LO = 88;
    public const float BAND_HI = 108;
    public const int ANT_STEPS = 9;

    /// <summary>The level of the empty band.</summary>
    public const float FLOOR = 0.05f;

    public const float GREEN = 0.75f;

    public const string R_TWO = "two";
    public const string R_NEAR = "near";
    public const string R_WHISTLE = "whistle";
    public const string R_ANT = "antenna";

    const float Band = BAND_HI - BAND_LO;
    const int SALT = 236;

    /// <summary>The least green that a pinned station has to each side.</summary>
    const float FairGreen = 0.18648648f;

    /// <summary>An antenna source's peak, by the steps that the antenna is off its best.</summary>
    public static readonly float[] ANT_AMP = [0.95f, 0.60f, 0.52f, 0.46f, 0.41f, 0.37f, 0.34f, 0.31f, 0.29f];

    /// <summary>Boards 1 to 9. Level plans name them by number.</summary>
    public static readonly Pin[] PINS =
    [
        new(seed: 6, tier: 1, v: 3, plus: false, ant: false, "L24 projector"),
        new(seed: 129, tier: 1, v: 4, plus: false, ant: false, "L29 pinkmic"),
        new(seed: 157, tier: 3, v: 1, plus: false, ant: false, "L57 emfmeter"),
        new(seed: 176, tier: 3, v: 3, plus: false, ant: false, "L76 boxcam"),
        new(seed: 45, tier: 3, v: 8, plus: false, ant: true, "L109 fieldcom"),
        new(seed: 210, tier: 3, v: 7, plus: true, ant: false, "L110 satellite"),
        new(seed: 38, tier: 3, v: 6, plus: false, ant: true, "L128 yellowboombox"),
        new(seed: 15, tier: 3, v: 4, plus: false, ant: true, "L136 walkietalkie"),
        new(seed: 240, tier: 3, v: 2, plus: true, ant: false, "L140 astrohelmet"),
    ];

    /// <summary>To the nearest tenth.</summary>
    public static float Q(float f) => MathF.Round(f * 10) / 10;

    public static string F1(float f) => f.ToString("0.0", CultureInfo.InvariantCulture);

    /// <summary>The plan of a job from 1 to 100.</summary>
    public static Plan MakePlan(int jj, bool antenna)
    {
        int jobTier = Tiers.TierOf(jj);
        if (jj == Tiers.TEACH)
            return Build(SeedOf(jj), jobTier, teach: true, v: -1, plus: false, antenna);
        return Build(SeedOf(jj), Math.Min(jobTier + 1, 3), teach: false, Tiers.Variant("radio", jj), plus: jobTier == 3, antenna);
    }

    public static Plan BoardPlan(int b)
    {
        var pin = PINS[Math.Clamp(b, 1, PINS.Length) - 1];
        var g = Build(SeedOf(pin.seed), pin.tier, teach: false, pin.v, pin.plus, pin.ant);
        Fair(g);
        return g;
    }

    /// <summary>Widens the stations whose green is too narrow to be found in comfort.</summary>
    public static void Fair(Plan g)
    {
        foreach (var s in g.Stations)
        {
            float headroom = (s.antenna ? ANT_AMP[0] : s.amp) / GREEN - 1;
            s.w = MathF.Max(s.w, FairGreen / MathF.Sqrt(MathF.Max(headroom, 0.01f)));
        }
    }

    public static float Amp(Plan g, Source s, int ant) => s.antenna ? ANT_AMP[Math.Min(Math.Abs(ant - g.antBest), ANT_STEPS - 1)] : s.amp;

    /// <summary>The level of the loudest source at f. That source's index is dom: -1 on the empty band.</summary>
    public static float LevelOf(Plan g, float f, int ant, out int dom)
    {
        float level = FLOOR;
        dom = -1;
        for (int i = 0; i < g.src.Count; i++)
        {
            var s = g.src[i];
            float off = (f - s.f) / s.w;
            float own = Amp(g, s, ant) / (1 + off * off);
            if (own > level)
                (level, dom) = (own, i);
        }
        return level;
    }

    /// <summary>The rules that a repair of this tier, or on this pinned board, brings.</summary>
    public static HashSet<string> PlanRules(int tier, int board) => IsPinned(board) ? RulesOf(BoardPlan(board)) : tier switch
    {
        < 1 => [R_TWO],
        1 => [R_TWO, R_NEAR, R_WHISTLE],
        _ => [R_TWO, R_NEAR, R_WHISTLE, R_ANT],
    };

    public bool BoardHas(string k) => RulesOf(plan).Contains(k);

    /// <summary>A job's plan in one line, for developers.</summary>
    public static string Describe(int job)
    {
        var g = MakePlan(Tiers.PuzzleJob(job, 0), antenna: true);
        string whistle = g.Whistle is { } decoy ? $"; rít ở {F1(decoy.f)}" : "";
        if (g is { tier: 1, src: [var low, var high], n: 2 })
            return $"2 đài, sóng hẹp, không tự hút; {F1(low.f)} và {F1(high.f)} ({F1((low.amp < high.amp ? low : high).f)} yếu hơn)";
        if (g is { tier: 0, n: 1 })
        {
            string kind = g.teach ? "bài dạy: 1 đài, sóng rất rộng, kim tự hút" : "1 đài, sóng rộng, kim tự hút";
            return $"{kind}; đài {F1(g.src[0].f)}, kim từ {F1(g.start)} (cách {F1(MathF.Abs(g.src[0].f - g.start))} MHz)";
        }
        if (g is { tier: 2 or 3, n: 3 })
            return DescribeThree(g) + whistle;

        string stations = string.Join(
            ", ", g.Stations.Select(s => F1(s.f) + (s.antenna ? " (cần ăng-ten)" : s.weakNear ? " (yếu, sát đài mạnh)" : "")));
        return $"{g.n} đài: {stations}{(g.magnet > 0 ? ", kim tự hút" : "")}{whistle}; kim từ {F1(g.start)}";
    }

    static string DescribeThree(Plan g)
    {
        string common = $"có đài yếu sát đài mạnh, có tiếng rít nhiễu; {At(s => s.strong)} mạnh, {At(s => s.weakNear)} yếu sát bên, " +
            At(s => !s.InPair);
        return g.tier == 2
            ? $"3 đài, {common}"
            : $"3 đài, một đài chỉ lên xanh khi xoay ăng-ten, {common} cần ăng-ten (xoay {Math.Abs(g.antBest - g.ant0)} nấc)";

        string At(Func<Source, bool> wanted) => F1(g.Stations.First(wanted).f);
    }

    static bool IsPinned(int board) => board >= 1 && board <= PINS.Length;

    static long SeedOf(int number) => number * 7919L + SALT;

    static HashSet<string> RulesOf(Plan g)
    {
        HashSet<string> rules = [];
        if (g.n > 1)
            rules.Add(R_TWO);
        if (g.Stations.Any(s => s.weakNear))
            rules.Add(R_NEAR);
        if (g.Whistle != null)
            rules.Add(R_WHISTLE);
        if (g.src.Exists(s => s.antenna))
            rules.Add(R_ANT);
        return rules;
    }
}
