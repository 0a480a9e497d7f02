/*
 * Checks the table of boards and returns its faults as text; an empty list means that it passed.
 * VerifyBoards compares the counts with Wanted and RUNS, then sends each board through FaultsOf.
 * That goes from the board's shape to its plan and stops early wherever a later step would index
 * out of range or walk a broken permutation. FaultsOfPlan then builds the plan and plays its swaps
 * on a bare game.
 */
using System.Globalization;

namespace Velmora.MiniGames.Rewire;

// The developers' check of the table.
public sealed partial class RewireGame
{
    /// <summary>
    /// Indexed by Pt - 1: play tier 4, for one, wants 70 boards of 12 wires with 2 twin pairs each.
    /// </summary>
    static readonly (int Boards, int Twins, int[] Wires)[] Wanted =
        [(50, 0, [5, 6, 7]), (70, 0, [8, 10]), (70, 0, [12]), (70, 2, [12]), (70, 3, [14])];

    /// <summary>Every fault of the table, in plain English.</summary>
    public static List<string> VerifyBoards() => VerifyBoards(BOARDS);

    public static List<string> VerifyBoards(IReadOnlyList<BoardDef> table)
    {
        List<string> faults = [];
        for (int pt = 1; pt <= Wanted.Length; pt++)
        {
            int found = table.Count(board => board.Pt == pt);
            if (found != Wanted[pt - 1].Boards)
                faults.Add($"rewire: {found} boards in play tier {pt}, wanted {Wanted[pt - 1].Boards}");
        }
        // One wanted tier for each place: places 0 to 49 want tier 3, 50 to 99 tier 4, and so on
        // through RUNS.
        int[] runs = [.. RUNS.SelectMany(run => Enumerable.Repeat(run.Pt, run.Count))];
        if (table.Count != runs.Length)
            faults.Add($"rewire: {table.Count} boards, the runs want {runs.Length}");
        // A board beyond the runs is held against its own tier, so the surplus shows only in the
        // count above.
        foreach ((int place, var board) in table.Index())
            faults.AddRange(FaultsOf(board, place < runs.Length ? runs[place] : board.Pt)
                .Select(fault => $"rewire board {place + 1}: {fault}"));
        return faults;
    }

    public static IEnumerable<string> FaultsOf(BoardDef board, int runPt)
    {
        if (board.Pt < 1 || board.Pt > Wanted.Length)
        {
            yield return $"play tier {board.Pt}";
            yield break;
        }
        if (board.Pt != runPt)
            yield return $"play tier {board.Pt}, its run wants {runPt}";
        if (board.Kind is < 0 or > 2 || board.Pattern is < 0 or > 2)
            yield return "kind or pattern";

        (_, int twinsWanted, int[] wiresWanted) = Wanted[board.Pt - 1];
        string[] tokens = Tokens(board.Cols);
        int n = tokens.Length;
        if (!wiresWanted.Contains(n))
            yield return $"{n} wires, wanted {string.Join('/', wiresWanted)}";
        if (board.Start.Length != n || !tokens.All(IsColour))
        {
            yield return board.Start.Length != n ? $"{board.Start.Length} posts for {n} wires" : "a colour token";
            yield break;
        }

        string[] twins = [.. tokens.Where(IsTwin)];
        if (twins.Length != twinsWanted)
            yield return $"{twins.Length} twin pairs, wanted {twinsWanted}";
        // "3s" needs exactly one "3s" and one "3" among the tokens. A twin that stands there twice
        // is reported twice.
        foreach (string twin in twins.Where(twin => tokens.Count(twin.Equals) != 1 || tokens.Count(twin[..^1].Equals) != 1))
            yield return $"twin {twin} without its one plain wire";
        // CyclesOf follows start from post to post, and its rings mean something only if each wire
        // occurs once. With 5 wires that is a to e in any order.
        if (board.Start.Any(letter => letter < 'a' || letter >= 'a' + n) || board.Start.Distinct().Count() != n)
        {
            yield return "the start is not one wire a post";
            yield break;
        }
        foreach (string fault in FaultsOfPlan(board, twins.Length))
            yield return fault;
    }

    static IEnumerable<string> FaultsOfPlan(BoardDef board, int twins)
    {
        var plan = PlanOf(board);
        if (plan.wires.DistinctBy(wire => wire.name).Count() != plan.n)
            yield return "two wires look alike";
        // Rings of 3 and 2 give 5 - 2 = 3 swaps.
        if (plan.fewest != board.Fewest)
            yield return $"fewest {plan.fewest}, stored {board.Fewest}";
        if (plan.fewest == 0)
            yield return "starts solved";

        // The game gets its own copy of the start, so swapping on it leaves plan.start as it was.
        var game = new RewireGame { n = plan.n, want = plan.want, inPost = [.. plan.start] };
        var swaps = game.SwapsToSolve(plan.start);
        swaps.ForEach(swap => game.Exchange(swap.a, swap.b));
        if (swaps.Count != board.Fewest || !game.AllHome)
            yield return $"the demo does not finish it in {board.Fewest} swaps";

        (int crossed, int trapped) = TwinsOf(board);
        // Crossed and trapped never count the same pair, so their sum below is the number of pairs
        // with a wire on its twin's post. Tier 5 has to pass both tests.
        if (board.Pt >= 4 && crossed == 0)
            yield return "no twin pair crossed";
        if (board.Pt == 5 && crossed + trapped < twins)
            yield return "a twin pair neither crossed nor trapped";
    }

    /// <summary>
    /// TrimEnd takes off every "s", so "3ss" would parse as 3; the last test turns it down.
    /// </summary>
    static bool IsColour(string token) =>
        int.TryParse(token.TrimEnd('s'), CultureInfo.InvariantCulture, out int colour) && colour >= 0 && colour < COLOURS.Length
        && !token.EndsWith("ss");
}
