/*
 * Gathers faults as text, and an empty list means that none was found. VerifyAll first tests the
 * flow solver on a board with several solutions, then runs the check that a kind of game may bring
 * along, then takes jobs 1 to Tiers.JOBS through FaultsOfGrids and FaultsOfSolder. Exceptions
 * aren't caught here, so one from a level generator ends the run. FlowSolutions, JointsOnLines and
 * LaterJointsTooNear also serve the checks of custom puzzles, so a change to them alters both.
 */
using Velmora.MiniGames.Rotate;
using Velmora.MiniGames.Solder;
using Velmora.MiniGames.Tape;
using Velmora.MiniGames.Traces;
using Velmora.MiniGames.Untangle;

namespace Velmora.MiniGames;

/// <summary>The self-check of the boards that ship, and of the levels that custom puzzles are made from. The game never runs it.</summary>
public static class MiniGameVerify
{
    /// <summary>Pins on a grid of seven that can be joined in more than one way.</summary>
    static readonly (Cell, Cell)[] ManyWays =
    [
        (new(0, 0), new(6, 2)), (new(0, 1), new(4, 2)), (new(0, 2), new(2, 3)),
        (new(6, 3), new(5, 6)), (new(0, 3), new(0, 4)), (new(5, 5), new(0, 6)),
    ];

    /// <summary>Every fault, in plain English.</summary>
    public static List<string> VerifyAll() =>
    [
        .. FlowSolutions(7, ManyWays, 2) > 1 ? [] : (string[])["flow solver: missed a second solution"],
        .. MiniGames.Kinds.Values.SelectMany(kind => kind.Verify?.Invoke() ?? []),
        .. Enumerable.Range(1, Tiers.JOBS)
        .SelectMany(job => FaultsOfGrids(job).Concat(FaultsOfSolder(job).Select(fault => $"solder {job}: {fault}"))),
    ];

    /// <summary>In how many ways, up to the limit, these pins can be joined so that the paths fill the grid and don't cross.</summary>
    public static int FlowSolutions(int n, IReadOnlyList<(Cell, Cell)> ends, int limit) => new FlowSearch(n, ends, limit).Count();

    /// <summary>
    /// Passes over a line's own two joints, and lines whose ends lie at the same point. Both ends
    /// of each line must be valid indexes into joints.
    /// </summary>
    internal static IEnumerable<string> JointsOnLines(List<Pt> joints, List<(int a, int b)> lines) =>
        from line in lines
        from k in Enumerable.Range(0, joints.Count)
        where k != line.a && k != line.b && joints[line.a] != joints[line.b]
            && UntangleGame.SegDist(joints[k], joints[line.a], joints[line.b]) < SolderGame.LineGap
        select $"joint {k} on line {line.a}-{line.b}";

    /// <summary>
    /// Looks forward from i, so a close pair is reported once, as 2,5 and not again as 5,2. The
    /// last joint yields nothing.
    /// </summary>
    internal static IEnumerable<int> LaterJointsTooNear(List<Pt> joints, int i) =>
        Enumerable.Range(i + 1, joints.Count - i - 1).Where(j => joints[i].DistanceTo(joints[j]) < SolderGame.JointGap);

    static IEnumerable<string> FaultsOfGrids(int job)
    {
        (int n, var paths) = TracesGame.TraceLevel(job);
        Cell[] cells = [.. paths.SelectMany(path => path)];
        // Both counts are needed: on a 5×5 board, 26 cells with one repeated still give 25
        // distinct ones, while 25 cells with one repeated give 24.
        if (cells.Length != n * n || cells.Distinct().Count(cell => Puzzles.OnGrid(cell, n)) != n * n)
            yield return $"traces {job}: path data";
        // A limit of 1 is enough to learn whether a solution exists, and it ends the search at the
        // first.
        if (FlowSolutions(n, paths.ConvertAll(path => (path[0], path[^1])), 1) < 1)
            yield return $"traces {job}: no solution";

        (int side, var pieces) = TapeGame.TapeLevel(job, -1);
        if (!TapeGame.TapeSolvable(side, pieces))
            yield return $"tape {job}: no cover";
        if (pieces.DistinctBy(piece => piece.kind).Count() != pieces.Count)
            yield return $"tape {job}: repeated colours";

        (int cols, int rows, int src, int[] solved, int[] tiles) = RotateGame.RotateLevel(job, -1);
        // Cells with mask 0 stay out of the count. The solved board must light as many cells as
        // are filled; the starting board must not, or the puzzle would open already won.
        int filled = solved.Count(mask => mask != 0);
        if (RotateGame.LitFrom(solved, cols, rows, src).Count != filled)
            yield return $"rotate {job}: solution not lit";
        if (RotateGame.LitFrom(tiles, cols, rows, src).Count == filled)
            yield return $"rotate {job}: starts lit";
    }

    static List<string> FaultsOfSolder(int job)
    {
        (var joints, var lines, _, _) = SolderGame.SolderLevel(job, -1);
        List<string> faults = SolderGame.EulerPath(joints.Count, lines) == null ? ["no one-stroke path"] : [];
        // The other jobs are drawings, which keep to no grid.
        if (Tiers.Variant("solder", job) <= 0)
        {
            // A line may run level, upright or at 45 degrees, with a tolerance of 1: a run of (60,
            // 60.5) passes, and (60, 30) is a fault.
            faults.AddRange(
                from line in lines
                let run = Vector2.Abs((Vector2)joints[line.a] - joints[line.b])
                where run.X != 0 && run.Y != 0 && MathF.Abs(run.X - run.Y) > 1
                select $"line {line.a}-{line.b} at an odd angle");
            if (lines.Count != SolderGame.SolderLines(job))
                faults.Add($"{lines.Count} lines, wanted {SolderGame.SolderLines(job)}");
        }
        faults.AddRange(JointsOnLines(joints, lines));
        for (int i = 0; i < joints.Count; i++)
            faults.AddRange(LaterJointsTooNear(joints, i).Select(j => $"joints {i},{j} too close"));
        return faults;
    }
}
