/*
 * Builds the starting board of a job from its number alone, so a job gives the same board each
 * time. ChoosePlan takes a numbered board or calls MakePlan, which gets wires, rings and label
 * kind from ShapeOf, fits the rings with Retarget, and lets StartOf misplace the wires. A ring is
 * a group of posts whose wires have moved round by one; wires outside the rings start at home.
 * Describe runs the same MakePlan, so its text agrees with the seeded board.
 */
namespace Velmora.MiniGames.Rewire;

// Seeded plans, which ordinary jobs play, and their descriptions for designers.
public sealed partial class RewireGame
{
    const int TwinTier = 3;
    const int HARD_SPARE = 2;

    static readonly int[] N_OF_TIER = [6, 8, 12, 12, 14];
    static readonly int[] SHOW = [0, 0, 3, 2, 2];

    /// <summary>The rings of each tier, taken in turn by jobs that stand in no tier's list.</summary>
    static readonly int[][][] MIXES =
    [
        [[3], [4], [3]],
        [[3, 2], [5], [4, 2], [6], [4]],
        [[3, 2, 2], [4, 2], [5, 2], [4, 3], [6], [7]],
        [[4, 3], [5, 2], [6], [3, 2, 2], [7]],
        [[6, 5], [7, 4], [8, 3], [5, 4, 3], [9, 2]],
    ];

    /// <summary>
    /// Keyed by job number, and read only when the job falls in tier 0 and has no place in V.
    /// </summary>
    static readonly Dictionary<int, (int Wires, int[] Rings)> EASY =
        new() { [1] = (3, [3]), [2] = (4, [2]), [3] = (4, [3]), [4] = (4, [2, 2]) };

    /// <summary>By tier and by the job's place in its tier's list. Each has its tier's number of wires.</summary>
    static readonly (int[] Rings, int Kind)[][] V =
    [
        [([4], 0), ([3], 1), ([3, 2], 2), ([3], 1), ([4], 0), ([3], 2), ([3], 0), ([4], 2), ([4], 1), ([3, 2], 0)],
        [([3, 2], 0), ([5], 1), ([4, 2], 2), ([6], 0), ([4], 1), ([5], 2), ([3, 2], 2), ([4], 0), ([5], 2), ([4, 2], 1)],
        [([3, 2, 2], 0), ([4, 2], 1), ([5, 2], 2), ([4, 3], 0), ([6], 1), ([7], 2), ([3, 2], 1), ([5], 0), ([4, 2], 2), ([3, 2, 2], 1)],
        [([4, 3], 0), ([5, 2], 1), ([6], 2), ([3, 2, 2], 0), ([7], 1), ([4, 2], 2), ([5, 2], 0), ([4, 3], 1), ([3, 2, 2], 2), ([6], 0)],
        [
            ([9, 2], 0), ([7, 4], 1), ([6, 5], 2), ([5, 4, 3], 0), ([10, 2], 1), ([8, 3], 2), ([7, 5], 0), ([6, 4, 2], 1), ([11, 2], 2),
            ([12], 0),
        ],
    ];

    /// <summary>
    /// The index is the number itself, so counts and ring lengths put into words must stay within 0
    /// to 14.
    /// </summary>
    static readonly string[] NUM_VI =
        ["không", "một", "hai", "ba", "bốn", "năm", "sáu", "bảy", "tám", "chín", "mười", "mười một", "mười hai", "mười ba", "mười bốn"];

    /// <param name="home">How many wires start on their posts; below 0, as many as the rings leave.</param>
    /// <param name="tierOver">Below 0, the job's own.</param>
    public static Plan MakePlan(int jj, int home, int tierOver)
    {
        int tier = tierOver < 0 ? Tiers.TierOf(jj) : Math.Min(tierOver, Tiers.MAX);
        (int n, int[] cycles, int kind) = ShapeOf(jj, tier);
        // Both branches give a new array. The exchange of rings further down would otherwise
        // reorder the static tables for later jobs.
        cycles = home >= 0 && n - cycles.Sum() != home ? Retarget(cycles, n, home) : [.. cycles];

        // The draws below share one stream: colours, the spare shuffle, then posts. Adding,
        // dropping or moving a draw changes the boards that follow from it.
        var rand = new Seeded(jj * 3313 + 7);
        int[] colours = Shuffled(COLOURS.Length, rand);
        List<Wire> wires = [.. Enumerable.Range(0, n).Select(wire => COLOURS[colours[wire % colours.Length]])];
        // Twins are wire k and wire n - 1 - k, so with 12 wires and two pairs they are 0 with 11
        // and 1 with 10.
        int pairs = tier < TwinTier ? 0 : tier > TwinTier ? 3 : n < 6 ? 1 : 2;
        for (int k = 0; k < pairs; k++)
            (wires[k], wires[n - 1 - k]) = (wires[k] with { stripe = null }, TwinOf(wires[k]));

        // Nothing uses this shuffle, but without its draws every job would get another board.
        Shuffled(n, rand);
        int[] want = NeatWant(n, tier, jj);
        int[] posts = Shuffled(n, rand);
        if (pairs > 0)
        {
            // The first ring runs through the first twins' posts.
            posts = [.. ((int[])[want[0], want[n - 1]]).Union(posts)];
            // A ring of two in front swaps exactly the first twins, which then differ from the
            // solution only by their stripe. Index 0 needs no exchange, and -1 means there is no
            // such ring.
            if (Array.IndexOf(cycles, 2) is > 0 and var pair)
                (cycles[0], cycles[pair]) = (cycles[pair], cycles[0]);
        }
        return new(tier, kind, cycles, want, StartOf(want, posts, cycles), wires, pairs > 0 && cycles[0] == 2);
    }

    /// <summary>Cuts the rings from the front of these posts: in a ring, each post holds the wire that wants the one before.</summary>
    public static int[] StartOf(int[] want, int[] posts, int[] cycles)
    {
        // Begins with the solved board: each post holds the wire that wants it. Posts that no ring
        // reaches stay so.
        int[] start = [.. Enumerable.Range(0, want.Length).Select(post => Array.IndexOf(want, post))];
        int first = 0;
        foreach (int length in cycles)
        {
            // For a ring over posts 4, 7, 2, post 4 gets the wire that wants 2, post 7 the one for
            // 4, and post 2 the one for 7. Adding length - 1 steps back by one without going below
            // 0.
            for (int k = 0; k < length; k++)
                start[posts[first + k]] = Array.IndexOf(want, posts[first + (k + length - 1) % length]);
            // The next ring starts behind this one, so rings share no post. Their sum must not
            // exceed the number of posts.
            first += length;
        }
        return start;
    }

    public static int[] NeatWant(int n, int tier, int jj) => NeatWantOf(n, jj % 3);

    public static int[] Shuffled(int count, Seeded rand) => rand.Shuffled(Enumerable.Range(0, count));

    /// <summary>Grows or shrinks the rings, from the last, until so many wires stay at home.</summary>
    public static int[] Retarget(int[] cycles, int n, int home)
    {
        // At least two wires must be misplaced, as one alone cannot be, so home = n still gives a
        // ring of two.
        int target = Math.Min(n, Math.Max(2, n - home));
        List<int> rings = [.. cycles];
        // With n = 8 and home = 1 the target is 7, and [3, 2] grows to [3, 4]. With home = 6 the
        // target is 2: the last ring is dropped and the first shrinks to [2]. The limit of 20
        // steps ends the loop whatever the input.
        for (int step = 0; step < 20 && rings.Sum() != target; step++)
        {
            if (rings.Count == 0)
                rings.Add(2);
            else if (rings.Sum() < target)
                rings[^1]++;
            else if (rings[^1] > 2)
                rings[^1]--;
            else if (rings.Count > 1)
                rings.RemoveAt(rings.Count - 1);
            else
                rings[0] = target;
        }
        return [.. rings];
    }

    /// <summary>
    /// Sorting first means that a leading 2 proves all rings to be pairs. Mixed rings are grouped
    /// by length, longest first: [2, 3, 2] reads "một vòng ba dây + hai cặp".
    /// </summary>
    public static string MixVi(int[] cycles, int n) => cycles.OrderDescending().ToArray() switch
    {
        [] or [2, ..] => $"{NUM_VI[cycles.Length]} cặp đổi chéo",
        [var only] => only == n ? "một vòng đổi dài" : only > 3 ? $"một vòng đổi dài {only} dây" : $"một vòng {NUM_VI[only]} dây",
        var rings => string.Join(" + ", rings.CountBy(length => length)
            .Select(each => each.Key == 2 ? $"{NUM_VI[each.Value]} cặp" : $"{NUM_VI[each.Value]} vòng {NUM_VI[each.Key]} dây")),
    };

    public static string Describe(int job)
    {
        var plan = MakePlan(Tiers.PuzzleJob(job, 0), -1, -1);
        List<string> parts = [$"{plan.n} dây", MixVi(plan.cycles, plan.n)];
        if (plan.home > 0)
            parts.Add($"{plan.home} dây đã đúng chỗ");
        parts.Add($"nhãn {KIND_VI[plan.kind]}");
        parts.Add(plan.tier < 2 ? $"3 sao nếu {plan.fewest} lượt" : $"tên cọc hiện {SHOW[plan.tier]} giây rồi nắp che");
        string twins = plan.twinsSwapped ? "một cặp bị tráo cho nhau (nhìn sọc)" : "phân biệt bằng sọc";
        // Tier - 1 repeats the count MakePlan uses: two pairs in tier 3, three in tier 4.
        if (plan.tier >= TwinTier)
            parts.Add($"{plan.tier - 1} cặp dây cùng màu, {twins}");
        if (plan.tier >= 2)
            parts.Add(plan.tier == 2 ? $"tối đa {plan.fewest + HARD_SPARE} lượt" : $"đúng {plan.fewest} lượt");
        return string.Join(", ", parts);
    }

    static (int Wires, int[] Rings, int Kind) ShapeOf(int jj, int tier)
    {
        if (Tiers.Variant("rewire", jj) is >= 0 and var place)
            return (N_OF_TIER[tier], V[tier][place].Rings, V[tier][place].Kind);
        // Counts the jobs of this tier before this one. Math.Max keeps Range from throwing on a
        // job below 1.
        int earlier = Enumerable.Range(1, Math.Max(0, jj - 1)).Count(job => Tiers.TierOf(job) == tier);
        // The extra earlier / 3 shifts the kind after every three jobs: tier 0 runs 0, 1, 2, then
        // 1, 2, 0. Without it, the three mixes of tier 0 would each keep one kind for good.
        int kind = (tier + earlier + earlier / 3) % 3;
        return tier == 0 && EASY.TryGetValue(jj, out var easy)
            ? (easy.Wires, easy.Rings, kind)
            : (N_OF_TIER[tier], MIXES[tier][earlier % MIXES[tier].Length], kind);
    }

    static Plan ChoosePlan(int job, int variant)
    {
        // A board set outright comes first, then a pick for the top tier; 0 leaves the job to
        // MakePlan.
        int board = MiniGames.Board >= 1 ? MiniGames.Board : MiniGames.Tier >= Tiers.MAX ? PickBoard(Tiers.MAX, job, variant) : 0;
        // The second meeting leaves one wire at home and later ones none; otherwise -1 keeps the
        // rings as listed. A numbered board ignores this.
        int home = MiniGames.Meeting switch { 2 => 1, > 2 => 0, _ => -1 };
        return board >= 1 ? PlanOfBoard(board) : MakePlan(Tiers.PuzzleJob(job, variant), home, -1);
    }
}
