using static Velmora.MiniGames.Rotate.RotateGame;

namespace Workshop.Rotate;

/// <summary>Makes the rotate puzzle's table: many drafts for each grid, the best kept. It always makes the same table.</summary>
public static class RotateTable
{
    const int DraftsABoard = 1000;

    // A run climbs between these ranks of effort: from the first among its smallest grid to the second among its largest.
    const double EasiestRank = 0.1;
    const double HardestRank = 0.98;

    /// <summary>The quality that a draft loses for each point of effort beside its target.</summary>
    const double EffortMissed = 2.5;

    /// <summary>And for each lamp beside its target, which climbs through the tier's range.</summary>
    const double LampMissed = 0.6;

    public static void Make(string file)
    {
        var jobs = TierPlan.All.SelectMany(plan => plan.Grids.Select(grid => (plan, grid.Cols, grid.Rows, grid.Boards))).ToArray();
        var pools = jobs.AsParallel()
            .Select(job => ((job.plan, job.Cols, job.Rows), Drafts(job.plan, job.Cols, job.Rows, job.Boards))).ToArray().ToDictionary();

        var boards = new SortedDictionary<int, BoardDef>(HandMadeBoards.All);
        HashSet<string> seen = [.. boards.Values.Select(board => Circuit.Read(board.T).Likeness)];
        foreach (var plan in TierPlan.All)
            Fill(boards, plan, (cols, rows) => pools[(plan, cols, rows)], seen);

        BoardDef[] table = [.. boards.Values];
        BoardTables.Write(file, table.Select(b => new object?[] { b.Pt, b.Idx, b.T, b.Note, b.Spot, b.SpotVi, b.SpotEn }),
            VerifyBoards(table));
    }

    /// <summary>From easy to hard.</summary>
    static Draft[] Drafts(TierPlan plan, int cols, int rows, int boards)
    {
        var random = new Random(100 * plan.Runs[0].First + 10 * cols + rows);
        List<Draft> found = [];
        while (found.Count < boards * DraftsABoard)
        {
            if (new Grower(plan, cols, rows, random).Draw() is { } circuit && Draft.Of(circuit) is { } draft)
                found.Add(draft);
        }
        return [.. found.OrderBy(draft => draft.Effort)];
    }

    static void Fill(SortedDictionary<int, BoardDef> boards, TierPlan plan, Func<int, int, Draft[]> pool, HashSet<string> seen)
    {
        double easiest = EffortAt(plan.Grids[0], EasiestRank);
        // A board that stands alone comes straight after a lesson.
        double hardest = plan.Grids is [{ Boards: 1 }] ? easiest : EffortAt(plan.Grids[^1], HardestRank);
        List<Draft> kept = [];
        foreach ((int number, double rank, int cols, int rows) in plan.Orders())
        {
            double least = plan.Runs.Any(run => run.First == number) ? 0 : kept[^1].Effort;
            double target = double.Lerp(easiest, hardest, rank);
            double lamps = double.Lerp(plan.Lamps.Least, plan.Lamps.Most, rank);
            int idx = boards.Count(other => other.Value.Pt == plan.Pt && other.Key < number);
            var best = pool(cols, rows)
                .Where(draft => draft.Effort >= least)
                .OrderByDescending(Merit)
                .FirstOrDefault(draft => StartsDark(BoardOf(draft)) && seen.Add(draft.Circuit.Likeness))
                ?? throw new WorkshopException($"No draft is left for rotate board {number}");
            kept.Add(best);
            boards.Add(number, BoardOf(best));

            double Merit(Draft draft) =>
                draft.Quality - EffortMissed * Math.Abs(draft.Effort - target) - LampMissed * Math.Abs(draft.Circuit.Count("oc") - lamps);

            BoardDef BoardOf(Draft draft) => B(plan.Pt, idx, draft.Circuit.Text, draft.Circuit.Note);
        }
        Draft[] all = [.. plan.Grids.SelectMany(grid => pool(grid.Cols, grid.Rows))];
        Console.WriteLine(
            $"tier {plan.Pt - 1}: kept {kept.Count} of {all.Length}; " +
            $"effort {kept.Min(d => d.Effort):0.0} to {kept.Max(d => d.Effort):0.0}; " +
            $"quality {kept.Average(d => d.Quality):0.0} against {all.Average(d => d.Quality):0.0}");

        double EffortAt((int Cols, int Rows, int Boards) grid, double rank) =>
            pool(grid.Cols, grid.Rows)[(int)(rank * grid.Boards * DraftsABoard)].Effort;
    }

    /// <summary>The starting turns follow from a board's place in the table; they must light no lamp and make no short.</summary>
    static bool StartsDark(BoardDef board) => Quiet(board) is { ledOk: 0, shorted: false, wrongColour: false };
}
