/*
 * Scores cheap guesses on the stage first, then checks only the best of them in full.
 * ScoreStackingSteps slides the part's box over the stage at each yaw, and CoverScore prices what
 * the box would cover or rejects it. LayOverSteps takes the cheapest first, solves each back to
 * the desk and returns the first that passes there, or null.
 */
namespace Velmora.Bench;

// The last resort: a place on top of other parts.
public sealed partial class Places
{
    const float StackingStep = 10;
    const int MostStackingTries = 400;

    /// <summary>The score of a place that is only better than none.</summary>
    const float LastResort = 1_000_000;

    /// <summary>No room is left: finds the place on top of other parts that covers least of what matters.</summary>
    async Search<Spot?> LayOverSteps(LayScope scope)
    {
        var (print, candidates) = (scope.fp, await ScoreStackingSteps(scope));
        foreach (var (tried, (left, line, yaw, _)) in candidates.OrderBy(candidate => candidate.score).Take(MostStackingTries).Index())
        {
            if (tried % 16 == 15)
                await SearchStep.Short;
            var (ex, ez) = Mat.Extents(print.hx, print.hz, yaw);
            // Left and line are the left and bottom edges of the scored box, so this must solve
            // for the bottom, as RowAt did with standing: true.
            var (x, z) = LaySolve(left, line, bottom: true, ex, ez, print.h);
            var spot = level.Mat.OnTopAt(scope.p, print, x, z, yaw);
            // The score rested on a box measured at mid-stage and slid sideways, so the real box
            // is tested against the outline again.
            if (!ShowsOnPile(spot) || OnOutline(scope, level.Mat.View.ScreenBox(x, z, ex, ez, print.h), LAY_OUTLINE)
                || !level.Mat.View.LayOk(x, z, ex, ez, print.h, scope.issue, scope.view, strip: false))
                continue;

            level.Mat.layWhere[scope.p] = "stack";
            Log.Info($"[mat] lay {scope.p.Id}: no room, on top (y {spot.y:0.000})");
            return spot;
        }
        return null;
    }

    async Search<List<(float left, float line, float yaw, float score)>> ScoreStackingSteps(LayScope scope)
    {
        var candidates = new List<(float left, float line, float yaw, float score)>();
        var area = LayArea;
        var ranks = new Dictionary<Part, int>();
        foreach (float yaw in scope.yaws)
        {
            foreach (float line in MatView.Stepping(area.y1, area.y0, -StackingStep))
            {
                await SearchStep.Short;
                var row = RowAt(scope.fp, yaw, line, standing: true);
                // Lines climb from the bottom edge, so the first row to stick out at the top ends
                // this yaw.
                if (row.y0 < area.y0)
                    break;
                foreach (float left in MatView.Stepping(area.x0, area.x1 - row.Width, StackingStep))
                {
                    var box = row with { x0 = left, x1 = left + row.Width };
                    // Low rows and the first yaw are preferred: 100 units up at another yaw adds
                    // 50 + 50, as much as covering 100 square units of a part without an issue.
                    if (CoverScore(scope, box, ranks) is { } score && !OnOutline(scope, box, GuessedOutlinePad))
                        candidates.Add((left, line, yaw, score + 0.5f * (area.y1 - line) + (yaw == scope.yaws[0] ? 0 : 50)));
                }
            }
        }
        return candidates;
    }

    /// <summary>How bad it is to lie there; null where nothing may lie.</summary>
    float? CoverScore(LayScope scope, ScrBox box, Dictionary<Part, int> ranks)
    {
        float score = 0f;
        foreach (var obstacle in scope.obstacles)
        {
            if (obstacle.part == null && obstacle.Hits(box))
                return null;
            if (obstacle.part is not { } under || obstacle.Inter(box) is not (> 0 and var covered))
                continue;
            // Added, not rejected, so such a place stays a candidate but sorts late: hiding 700 of
            // 1000 square units costs 1,000,700, or 1,002,800 if that part has an issue.
            if (covered > 0.6f * obstacle.Area)
                score += LastResort;
            if (Mat.LayFill && level.Mat.RebuildRank(under, ranks) < level.Mat.RebuildRank(scope.p, ranks))
                score += LastResort;
            score += covered * (Level.HasIssue(under) ? 4 : 1);
        }
        return score;
    }
}
