/*
 * Finds what would make a board unplayable. FaultsOf decodes the solution, tests its geometry path
 * by path, then lets WinsByTouch play it on a silent game through the same Down, Move and Up that
 * a finger uses. VerifyBoards runs this over a whole table and also compares the board counts;
 * Playable runs it on one custom puzzle and turns the first fault into a warning and a null.
 */
namespace Velmora.MiniGames.Traces;

// The developers' check of the table, and the check of a designer's own puzzle before it is played.
public sealed partial class TracesGame
{
    /// <summary>Beyond this a cell is too small to aim at.</summary>
    const int MostCustomSide = 16;

    /// <summary>
    /// The index is a board's Tier, so the first count is for teaching boards. Adding or removing a
    /// board needs the matching count changed too.
    /// </summary>
    static readonly int[] WantedBoards = [2, 52, 72, 73, 72, 70];

    /// <summary>Every fault of the table, in plain English.</summary>
    public static List<string> VerifyBoards() => VerifyBoards(BOARDS);

    public static List<string> VerifyBoards(IReadOnlyList<TraceBoard> table) =>
    [
        .. from wanted in WantedBoards.Index()
           let found = table.Count(board => board.Tier == wanted.Index)
           where found != wanted.Item
           select $"traces: playtest tier {wanted.Index} has {found} boards, wanted {wanted.Item}",
        .. table.SelectMany((board, place) => FaultsOf(board).Select(fault => $"traces board {place + 1}: {fault}")),
    ];

    public static List<string> FaultsOf(TraceBoard board)
    {
        var solution = board.Solution();
        HashSet<int> used = [], pins = [];
        List<string> faults = [];
        foreach ((int pair, var path) in solution.Index())
        {
            // A path of a single cell is reported here as well, since its first and last cell are
            // the same.
            if (!pins.Add(path[0]) || !pins.Add(path[^1]))
                faults.Add($"pair {pair} shares a pin cell");
            // The set used is shared by all the paths, so a cell taken by two different wires
            // shows up too. AddRange runs the checks at once, which fills the set before the
            // obstacles are tested.
            faults.AddRange(FaultsOfPath(board, pair, path, used));
        }

        // A lane needs a neighbouring cell, hence the count. The two lanes must differ: one trace
        // crosses along the row, the other along the column.
        Lane[] lanes =
            [.. solution.Where(path => path.Count > 1 && path.Contains(board.Jump)).Select(path => LaneAt(path, path.IndexOf(board.Jump)))];
        if (board.Jump >= 0 && (lanes.Length != 2 || lanes[0] == lanes[1]))
            faults.Add("the jumper is not crossed by two traces");
        // FaultsOfPath leaves the jumper out of used, so it has to be compared separately.
        foreach ((string kind, int[] cells) in board.Obst)
            faults.AddRange(cells.Where(cell => used.Contains(cell) || pins.Contains(cell) || cell == board.Jump)
                .Select(_ => $"a {kind} on a trace"));
        // A wire number past the last gives null, which is reported just like a cell that the
        // trace misses.
        faults.AddRange(board.Pads.Where(pad => solution.ElementAtOrDefault(pad.Wire)?.Contains(pad.Cell) != true)
            .Select(pad => $"pad {pad.Cell} off its trace"));
        if (!WinsByTouch(board))
            faults.Add("its solution does not join it through the game's input");
        return faults;
    }

    static IEnumerable<string> FaultsOfPath(TraceBoard board, int pair, List<int> path, HashSet<int> used)
    {
        foreach ((int step, int cell) in path.Index())
        {
            if (cell < 0 || cell >= board.N * board.N)
            {
                yield return $"pair {pair} leaves the grid";
                yield break;
            }
            int stride = step == 0 ? 0 : Math.Abs(cell - path[step - 1]);
            // Decode knows no edges. On a side of 5, a step R from cell 4 gives 5, a stride of 1
            // but in the next row, and that is a jump.
            if (step > 0 && stride != board.N && cell / board.N != path[step - 1] / board.N)
                yield return $"pair {pair} jumps at step {step}";
            // Ruling out both ends first is what lets the next branch read path[step + 1].
            if (cell == board.Jump && (step == 0 || step == path.Count - 1))
                yield return "a pin on the jumper";
            else if (cell == board.Jump && stride != Math.Abs(path[step + 1] - cell))
                yield return $"pair {pair} turns on the jumper";
            else if (cell != board.Jump && !used.Add(cell))
                yield return $"cell {cell} used twice";
        }
    }

    static bool WinsByTouch(TraceBoard board)
    {
        // A trace that is only a pin on the jumper has no lane.
        if (board.Solution().Any(path => path[0] == board.Jump))
            return false;
        var game = new TracesGame { quiet = true };
        game.Set(0, board);
        foreach (var stroke in game.Bot())
        {
            game.Down(stroke[0]);
            foreach ((var from, var to) in stroke.Zip(stroke.Skip(1)))
            {
                // Moves are at most 8 apart, so a stretch of 50 becomes 7 moves and the finger
                // doesn't leap over cells.
                int moves = Math.Max(1, (int)MathF.Ceiling(from.DistanceTo(to) / 8));
                for (int move = 1; move <= moves; move++)
                    game.Move(Vector2.Lerp(from, to, (float)move / moves));
            }
            game.Up(stroke[^1]);
        }
        return game.Won;
    }

    /// <summary>Anybody can write a puzzle file, and a puzzle that can't be won would hold up the repair for good.</summary>
    static TraceBoard? Playable(Puzzle puzzle)
    {
        var board = new TraceBoard(2, puzzle.n, puzzle.paths ?? "", null, -1, null, -1, puzzle.nameVi ?? "", puzzle.name ?? "", "");
        string? fault;
        try
        {
            // The side is tested first, so a size out of range never reaches the solution checks.
            fault = puzzle.n is < 2 or > MostCustomSide ? $"its side must be 2 to {MostCustomSide}" : FaultsOf(board).FirstOrDefault();
        }
        catch (Exception unreadable) when (unreadable is FormatException or OverflowException)
        {
            // Parsing a path's first number throws when there are no digits or when it is too
            // large for an int.
            fault = "a path has no first cell";
        }
        if (fault != null)
            Log.Warn($"[MiniGames] traces puzzle {puzzle.number} is skipped: {fault}");
        return fault == null ? board : null;
    }
}
