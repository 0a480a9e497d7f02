/*
 * Tells the writer of a puzzle record what is wrong with it. Verify picks the check for the game;
 * the check turns the record into the form its game uses, tests sizes and contents, and adds its
 * findings to a shared list. Solvers and tests that look things up by index wait until the data
 * they depend on has passed. The list may therefore be incomplete: mending the reported faults can
 * bring up others.
 */
using Velmora.MiniGames.Rotate;
using Velmora.MiniGames.Solder;
using Velmora.MiniGames.Tape;
using Velmora.MiniGames.Traces;

namespace Velmora.MiniGames;

// For whoever writes puzzle files. The games themselves refuse less: only what can't be won.
public static partial class Puzzles
{
    /// <summary>What is wrong with a record, in plain English; nothing when it is fine.</summary>
    public static List<string> Verify(string game, Puzzle puzzle)
    {
        List<string> faults = [];
        Action<Puzzle, List<string>> check = game switch
        {
            "traces" => CheckTraces,
            "tape" => CheckTape,
            "rotate" => CheckRotate,
            "solder" => CheckSolder,
            _ => (_, _) => faults.Add($"no game {game}"),
        };
        // A record that can't be parsed becomes a fault too. The checks write straight into the
        // list, so what they found before an exception is kept.
        try
        {
            check(puzzle, faults);
        }
        catch (Exception fault)
        {
            faults.Add($"unreadable: {fault.Message}");
        }
        // A cell used three times adds the same message twice, so repeats are dropped.
        return [.. faults.Distinct()];
    }

    internal static bool OnGrid(Cell cell, int n) => cell.x >= 0 && cell.y >= 0 && cell.x < n && cell.y < n;

    static void CheckTraces(Puzzle puzzle, List<string> faults)
    {
        (int n, var paths) = Traces(puzzle);
        if (n is < 4 or > 8)
            faults.Add($"board {n}×{n}: 4…8");
        if (paths.Count < 2 || paths.Count > TracesGame.WIRE.Length)
            faults.Add($"{paths.Count} pairs: 2…{TracesGame.WIRE.Length}");
        HashSet<Cell> used = [];
        foreach (var cell in paths.SelectMany(path => path))
        {
            // A cell off the board stays out of the set, so the count below is of different valid
            // cells. On a 5×5 board, 25 cells with one repeated give two faults: the repeat, and
            // 24 of 25 filled.
            if (!OnGrid(cell, n))
                faults.Add($"cell {cell} off the board");
            else if (!used.Add(cell))
                faults.Add($"cell {cell} used twice");
        }
        if (used.Count != n * n)
            faults.Add($"the paths fill {used.Count} of {n * n} cells");
        // With no fault so far, the pins are on the board and the side is at most 8, which bounds
        // the search.
        if (faults is [] && MiniGameVerify.FlowSolutions(n, paths.ConvertAll(path => (path[0], path[^1])), 1) < 1)
            faults.Add("no solution");
    }

    static void CheckTape(Puzzle puzzle, List<string> faults)
    {
        (int n, var pieces) = Tape(puzzle);
        if (n is < 4 or > 8)
            faults.Add($"board {n}×{n}: 4…8");
        if (pieces.Count is < 2 or > 7)
            faults.Add($"{pieces.Count} parts: 2…7");
        if (pieces.DistinctBy(piece => piece.kind).Count() != pieces.Count)
            faults.Add("two parts of one kind (colour)");
        // A piece's cells are offsets from its place: (1, 0) in a piece at (3, 2) is tested as (4,
        // 2). A piece gets one message, however many of its cells lie outside.
        faults.AddRange(pieces.Where(piece => !piece.@base.All(cell => OnGrid(new(piece.at.x + cell.x, piece.at.y + cell.y), n)))
            .Select(piece => $"{piece.kind} off the board"));
        if (faults is [] && !TapeGame.TapeSolvable(n, pieces))
            faults.Add("the burn cannot be covered exactly");
    }

    static void CheckRotate(Puzzle puzzle, List<string> faults)
    {
        (int cols, int rows, int src, int[]? solved, int[]? tiles) = Rotate(puzzle);
        if (cols is < 2 or > 8 || rows is < 2 or > 8)
            faults.Add($"board {cols}×{rows}: 2…8");
        // The tests below index both arrays by the same cell number, so a missing array or a wrong
        // length must end the check here.
        if (solved == null || tiles == null || solved.Length != cols * rows || tiles.Length != solved.Length)
        {
            faults.Add("tiles: cols × rows each");
            return;
        }
        if (src < 0 || src >= solved.Length)
            faults.Add("the source is off the board");
        // The starting mask must be one that the solved tile shows when turned, or turning could
        // not bring the solution back.
        faults.AddRange(Enumerable.Range(0, tiles.Length).Where(i => !Turns(solved[i]).Contains(tiles[i]))
            .Select(i => $"tile {i}: not a turn of its solved tile"));
        // Lighting starts from src and relies on the grid's size, so both must have passed first.
        if (faults is not [])
            return;

        int filled = solved.Count(mask => mask != 0);
        if (RotateGame.LitFrom(solved, cols, rows, src).Count != filled)
            faults.Add("the solution does not light every tile");
        if (RotateGame.LitFrom(tiles, cols, rows, src).Count == filled)
            faults.Add("it starts solved");
    }

    /// <summary>
    /// SolderDrawing pairs up the numbers and drops an odd last one, so these tests don't see it.
    /// </summary>
    static void CheckSolder(Puzzle puzzle, List<string> faults)
    {
        (var joints, var lines) = SolderDrawing(puzzle);
        if (lines.Count < 3)
            faults.Add($"{lines.Count} lines: at least 3");
        // Valid joints run from 0 to Count - 1. The later tests look joints up by these numbers,
        // so one bad line ends the check before them.
        var loose = lines.FindAll(line => Math.Min(line.a, line.b) < 0 || Math.Max(line.a, line.b) >= joints.Count);
        faults.AddRange(loose.Select(line => $"line {line.a}-{line.b}: no such joint"));
        if (loose is not [])
            return;

        if (SolderGame.EulerPath(joints.Count, lines) == null)
            faults.Add("no one-stroke path");
        faults.AddRange(MiniGameVerify.JointsOnLines(joints, lines));
        foreach ((int i, var joint) in joints.Index())
        {
            // The box is a corner and a size: 20 + 350 = 370 and 150 + 460 = 610. The message
            // repeats these limits, so change them together.
            if (!new Box(20, 150, 350, 460).Holds(joint))
                faults.Add($"joint {i} off the board (x 20…370, y 150…610)");
            faults.AddRange(MiniGameVerify.LaterJointsTooNear(joints, i).Select(j => $"joints {i},{j} closer than 90"));
        }
    }
}
