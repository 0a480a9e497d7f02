/*
 * Builds the puzzle table in one pass from Make. Drafts fills one slot of candidates for each
 * order in parallel; the rest runs on one thread, tier by tier in ascending order. KeepBest picks
 * one candidate an order, Numbered settles which number it gets, and ToBoard turns it into a row
 * beside the hand-made boards. The count of damage shapes already used is carried from tier to
 * tier, so the order of tiers and orders affects what is chosen.
 */
using Newtonsoft.Json;
using Velmora.MiniGames;
using Velmora.MiniGames.Tape;
using BoardDef = Velmora.MiniGames.Tape.TapeGame.BoardDef;

namespace Workshop.Tape;
/// <summary>Makes the tape puzzle's table: many drafts for each order, the best one kept. It always makes the same table.</summary>
public static class TapeTable
{
    public sealed record Candidate(BoardOrder Order, Draft Draft, Rating Rating);

    const int DraftsAnOrder = 300;
    const int TriesADamage = 120;
    /// <summary>
    /// Ends the search for an order that can't be met; Make then finds its slot empty and throws.
    /// </summary>
    const int MostDamagesTried = 60_000;

    // What counts beside a draft's own quality when one is chosen.
    const double IdeaBonus = 1;
    /// <summary>
    /// Multiplies a distance between ranks, so a board a quarter of the tier away from its wanted
    /// place loses 3 points, as much as three idea bonuses.
    /// </summary>
    const double RankMissed = 12;
    const double DamageSeenBefore = 2;

    public static void Make(string file)
    {
        var orders = TablePlan.Orders();
        var drafts = new Candidate[orders.Count][];
        // Each order writes only its own slot and has its own Random, so the thread timing can't
        // change the table.
        Parallel.For(0, orders.Count, i => drafts[i] = Drafts(orders[i], DraftsAnOrder));
        // Past this check no slot is empty, which ofOrder[0] and MaxBy below rely on.
        if (orders.Where((_, i) => drafts[i] is []).FirstOrDefault() is { } unmet)
            throw new WorkshopException($"No board meets {unmet}");

        var boards = new SortedDictionary<int, BoardDef>(HandMadeBoards.All);
        Dictionary<(int, ulong), int> damagesSeen = [];
        foreach (var tier in drafts.GroupBy(ofOrder => ofOrder[0].Order.Tier).OrderBy(tier => tier.Key))
        {
            var kept = KeepBest([.. tier], damagesSeen);
            foreach ((int number, var chosen) in Numbered(kept))
                boards.Add(number, chosen.Draft.ToBoard(chosen.Order));
            Report(kept, [.. tier.SelectMany(all => all)]);
        }

        BoardDef[] table = [.. boards.Values];
        // The check comes before the write, so a faulty table leaves the file as it was.
        if (TapeGame.VerifyBoards(table) is [_, ..] faults)
            throw new WorkshopException(string.Join('\n', faults));
        File.WriteAllText(file, Text(table));
        Console.WriteLine($"{file}: {table.Length} boards, each with one way");
    }

    /// <summary>That many sound drafts, or as many as turn up.</summary>
    public static Candidate[] Drafts(BoardOrder order, int wanted)
    {
        // Damages, drafts and posts all draw from this one sequence, so one draw more, less or
        // elsewhere changes all that follows for this order.
        var random = new Random(order.Number);
        List<Candidate> found = [];
        // The count is looked at only between damages, so the result can exceed what was wanted:
        // with 299 found, one more damage may add up to 120.
        for (int tried = 0; tried < MostDamagesTried && found.Count < wanted; tried++)
        {
            if (Damage.Draw(order, random) is not { } damage)
                continue;
            foreach (var draft in Draft.Draw(order, damage, TriesADamage, random).Where(order.Theme))
            {
                if (Rating.Of(draft) is { } rating)
                    found.Add(new Candidate(order, draft, rating));
            }
        }
        return [.. found];
    }

    /// <summary>One board a line.</summary>
    public static string Text(IEnumerable<BoardDef> table) =>
        $"[\n{string.Join(",\n", table.Select(Row).Select(JsonConvert.SerializeObject))}\n]\n";

    /// <summary>
    /// The values carry no names, so their position is the format; an empty dbl is written as null
    /// to hold its place.
    /// </summary>
    static object?[] Row(BoardDef b) =>
    [
        b.tier, b.wire ? "wire" : "pack", b.W, b.H, b.patch, b.posts,
        b.tray.Select(entry => new object[] { entry.n, entry.hole }),
        b.sol.Select(x => new object[] { x.i, x.cells, x.holes }),
        b.note, b.dbl is [] ? null : b.dbl, b.spotVi, b.spotEn, b.teach1, b.fixedTray,
    ];

    static List<Candidate> KeepBest(Candidate[][] tier, Dictionary<(int, ulong), int> damagesSeen)
    {
        double[] efforts = [.. tier.SelectMany(all => all).Select(candidate => candidate.Rating.Effort).Order()];
        List<Candidate> kept = [];
        foreach (var ofOrder in tier)
        {
            var best = ofOrder.MaxBy(Merit)!;
            // Counted at once, so the next order in the loop already pays for choosing the same
            // likeness.
            damagesSeen[best.Draft.Damage.Likeness] = TimesSeen(best) + 1;
            kept.Add(best);
        }
        return kept;

        int TimesSeen(Candidate candidate) => damagesSeen.GetValueOrDefault(candidate.Draft.Damage.Likeness);

        double Merit(Candidate candidate)
        {
            (var order, _, var rating) = candidate;
            // The effort is itself in the sorted array, so the search finds an index of 0 or more,
            // and the rank runs from 0 to just under 1.
            double rank = (double)Array.BinarySearch(efforts, rating.Effort) / efforts.Length;
            return rating.Quality + (rating.Idea == order.Idea ? IdeaBonus : 0)
                - RankMissed * Math.Abs(rank - order.Rank) - DamageSeenBefore * TimesSeen(candidate);
        }
    }

    /// <summary>Deals a tier's numbers out again, so that its boards come from easy to hard.</summary>
    static IEnumerable<(int Number, Candidate Chosen)> Numbered(List<Candidate> kept)
    {
        Candidate[] pinned = [.. kept.Where(candidate => candidate.Order.Pinned)];
        // Numbers 14, 15 and 17 with efforts 9, 5 and 7 are dealt so that 14 gets the 5, 15 the 7
        // and 17 the 9.
        Candidate[] loose = [.. kept.Except(pinned).OrderBy(candidate => candidate.Rating.Effort)];
        return loose.Select(candidate => candidate.Order.Number).Order().Zip(loose)
            .Concat(pinned.Select(candidate => (candidate.Order.Number, candidate)));
    }

    static void Report(List<Candidate> kept, Candidate[] all)
    {
        double[] efforts = [.. kept.Select(candidate => candidate.Rating.Effort).Order()];
        var ideas = kept.CountBy(candidate => candidate.Rating.Idea).OrderBy(idea => idea.Key).Select(idea => $"{idea.Key} {idea.Value}");
        Console.WriteLine(
            $"tier {kept[0].Order.Tier - 1}: kept {kept.Count} of {all.Length}; " +
            $"effort {efforts[0]:0.0} to {efforts[^1]:0.0}, median {efforts[efforts.Length / 2]:0.0}; " +
            $"quality {kept.Average(c => c.Rating.Quality):0.0} against {all.Average(c => c.Rating.Quality):0.0}; " +
            $"{kept.DistinctBy(c => c.Draft.Damage.Likeness).Count()} damage shapes; first moves: {string.Join(", ", ideas)}");
    }
}
