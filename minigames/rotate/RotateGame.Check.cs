/*
 * Checks the table of boards and returns its faults as text, an empty list meaning none were
 * found. VerifyBoards compares the counts per tier, then sets up each board through Quiet and
 * gathers its Faults. Those test the starting turns first and then put the solution in place to
 * see whether it lights the board.
 */
namespace Velmora.MiniGames.Rotate;

// The developers' check of the table.
public sealed partial class RotateGame
{
    /// <summary>How many boards teach, and how many each tier has.</summary>
    static readonly int[] WantedBoards = [1, 52, 73, 72, 72, 70];

    /// <summary>Every fault of the table, in plain English.</summary>
    public static List<string> VerifyBoards() => VerifyBoards(BOARDS);

    public static List<string> VerifyBoards(IReadOnlyList<BoardDef> table)
    {
        List<string> faults = [];
        // The index is the board's Pt, one above its tier, so the teaching board is reported as
        // tier -1.
        foreach ((int pt, int wanted) in WantedBoards.Index())
        {
            int found = table.Count(board => board.Pt == pt);
            if (found != wanted)
                faults.Add($"rotate: {found} boards in tier {pt - 1}, wanted {wanted}");
        }
        // Boards are numbered from 1, places from 0.
        foreach ((int place, var board) in table.Index())
            faults.AddRange(Quiet(board).Faults().Select(fault => $"rotate board {place + 1}: {fault}"));
        return faults;
    }

    /// <summary>Leaves the board solved.</summary>
    List<string> Faults()
    {
        // The spread runs the lazy FaultsOfCell here, while tiles still holds the starting turns.
        List<string> faults = [.. cells.SelectMany((part, j) => part == null ? [] : FaultsOfCell(part, j))];
        if (SolvedNow)
            faults.Add("starts solved");
        tiles = [.. cells.Select(part => part?.sol ?? 0)];
        // Flow must run again after tiles are replaced, or SolvedNow would judge the old state.
        Flow();
        if (!SolvedNow)
            faults.Add($"its solution does not light it (short {shorted}, {litNodes}/{allNodes} nodes, {ledOk}/{ledN} lamps)");
        return faults;
    }

    IEnumerable<string> FaultsOfCell(Part part, int j)
    {
        if (part.kind is Kind.Src or Kind.Led && Bits(part.sol) != 1)
            yield return $"cell {j} has {Bits(part.sol)} arms";
        // An arm needs an arm pointing back from the neighbour; n below 0 means there is no
        // neighbour.
        foreach ((int bit, int dx, int dy, int back) in DIRS)
        {
            int n = Nbr(j, dx, dy);
            if ((part.sol & bit) != 0 && (n < 0 || (cells[n]!.sol & back) == 0))
                yield return $"cell {j} points at nothing";
        }
        // A loose tile must start turned and a fixed one in place, since the player cannot turn
        // the latter.
        if (!part.fix && tiles[j] == part.sol)
            yield return $"cell {j} starts in its place";
        if (part.fix && tiles[j] != part.sol)
            yield return $"fixed cell {j} starts turned";
    }
}
