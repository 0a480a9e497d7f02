namespace Velmora.MiniGames;

/// <summary>The five degrees of difficulty, and how a job number finds its tier and its puzzle.</summary>
public static class Tiers
{
    public const int MAX = 4;

    /// <summary>Job numbers repeat after this many.</summary>
    public const int JOBS = 100;

    /// <summary>The job whose puzzle teaches its game.</summary>
    public const int TEACH = 3;

    public static readonly (string Vi, string En, string Color)[] TIERS =
    [
        ("Dễ", "Easy", "#5fd068"),
        ("Vừa", "Medium", "#ffc64a"),
        ("Khó", "Hard", "#ff8a3d"),
        ("Rất khó", "Very hard", "#ff5a64"),
        ("Cực khó", "Extreme", "#b14cff"),
    ];

    public static readonly string[] TierTerms = ["Mini/Easy", "Mini/Medium", "Mini/Hard", "Mini/Very_Hard", "Mini/Extreme"];

    /// <summary>The puzzle numbers of tiers 0 to 3. Tier 4 has no list: the games choose their own boards for it.</summary>
    public static readonly int[][] BOARDS =
    [
        [1, 2, 4, 6, 7, 8, 9, 11, 12, 21],
        [14, 24, 33, 13, 16, 17, 18, 19, 22, 23],
        [25, 35, 47, 5, 15, 37, 38, 42, 45, 49],
        [10, 20, 40, 30, 50, 60, 70, 80, 90, 100],
    ];

    public static readonly int[][] SOLDER = [[1, 6, 4, 7, 8, 9, 11, 12, 21, 31], BOARDS[1], BOARDS[2], BOARDS[3]];

    /// <summary>0 to 3. Tier 4 only ever comes from a request.</summary>
    public static int TierOf(int job)
    {
        if (job % 10 == 0)
            return 3;
        if (job % 5 == 0)
            return 2;
        if (job < 13 || job % 10 == 1)
            return 0;
        return job < 37 ? 1 : 2;
    }

    /// <summary>The job folded into 1 to 100 or, for a variant above 0, the variant-th later job of the same tier.</summary>
    public static int PuzzleJob(int job, int variant)
    {
        int start = Fold(job);
        int result = start;
        for (int passed = 0; passed < variant;)
        {
            result = result % JOBS + 1;
            if (result == start)
                break;
            if (TierOf(result) == TierOf(start))
                passed++;
        }
        return result;
    }

    public static int[] Boards(string key, int tier) => (key == "solder" ? SOLDER : BOARDS)[Math.Clamp(tier, 0, BOARDS.Length - 1)];

    /// <summary>The job's position in the tier list that holds it, or -1.</summary>
    public static int Variant(string key, int job)
    {
        for (int tier = 0; tier < BOARDS.Length; tier++)
        {
            int position = Array.IndexOf(Boards(key, tier), job);
            if (position >= 0)
                return position;
        }
        return -1;
    }

    /// <summary>The puzzle that this job always meets at this tier (below 0: at its own).</summary>
    public static int BoardFor(string key, int job, int tier)
    {
        int[] boards = Boards(key, tier < 0 ? TierOf(Fold(job)) : tier);
        return boards[(Math.Max(job, 1) - 1) % boards.Length];
    }

    /// <summary>The nearest job of the wanted tier, the lower of two; the job itself when no job has that tier.</summary>
    public static int PuzzleFor(int job, int tier)
    {
        int own = Fold(job);
        for (int distance = 0; tier >= 0 && distance < JOBS; distance++)
        {
            if (own - distance >= 1 && TierOf(own - distance) == tier)
                return own - distance;
            if (own + distance <= JOBS && TierOf(own + distance) == tier)
                return own + distance;
        }
        return own;
    }

    /// <summary>The tier that a starting game plays: the highest when the request asks for it, else the job's own.</summary>
    public static int Asked(int job, int variant) => MiniGames.Tier == MAX ? MAX : TierOf(PuzzleJob(job, variant));

    /// <summary>These boards dealt out in their order, one to each job; 0 when there are none.</summary>
    public static int Dealt(int[] boards, int job, int variant) =>
        boards is [] ? 0 : boards[(Math.Max(job, 1) - 1L + Math.Max(variant, 0)) % boards.Length];

    public static string Name(int t)
    {
        t = Math.Clamp(t, 0, MAX);
        return L.T(TierTerms[t], TIERS[t].En);
    }

    static int Fold(int job) => (Math.Max(job, 1) - 1) % JOBS + 1;
}
