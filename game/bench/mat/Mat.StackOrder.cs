namespace Velmora.Bench;

// On a full mat, a part should not cover one that must go back into the device before it.
public sealed partial class Mat
{
    /// <summary>How late a part goes back in: 0 with nothing below it, else one more than the latest of those.</summary>
    public int RebuildRank(Part part, Dictionary<Part, int> memo)
    {
        if (memo.TryGetValue(part, out int rank))
            return rank;
        // Parts that wait for each other in a circle end here.
        memo[part] = 0;
        if (level.Order.below.TryGetValue(part, out var earlier))
        {
            foreach (var other in earlier)
                rank = Math.Max(rank, RebuildRank(other, memo) + 1);
        }
        return memo[part] = rank;
    }

    IEnumerable<Part> PartsUnder(Part part, Foot foot) =>
        OthersOnMat(part).Where(other => !other.inDevice && OverlapDepth(foot, other.spot!) > 0);

    public bool CoversSooner(Part part, Foot foot, Dictionary<Part, int> memo) =>
        PartsUnder(part, foot).Any(other => RebuildRank(other, memo) < RebuildRank(part, memo));

    /// <summary>Null when the part may lie there, on top of the others.</summary>
    public Spot? SpotByRebuildOrder(Part part, float x, float z, float yaw, Footprint print)
    {
        var memo = new Dictionary<Part, int>();
        var foot = print.FootAt(x, z, yaw);
        if (!CoversSooner(part, foot, memo))
            return null;

        var (spot, why) = Places.PackedSpot(part) is { } open ? (open, "an open place")
            : OverLater(part, x, z, yaw, print, memo) is { } onTop ? (onTop, "on parts that go in later")
            : (print.SpotAt(x, z, yaw, LiftUnderSooner(part, foot, memo)), "no room, under the ones that go in sooner");
        Places.matRuleLog.Add($"{part.Id}: {why}");
        return spot;
    }

    float LiftUnderSooner(Part part, Foot foot, Dictionary<Part, int> memo)
    {
        var pile = PartsUnder(part, foot).ToList();
        float lowestSooner = pile.Where(other => RebuildRank(other, memo) < RebuildRank(part, memo)).Min(other => other.spot!.y);
        return pile.Select(other => other.spot!).Where(spot => spot.y < lowestSooner - 1e-4f).Select(HeightOver).Append(0).Max();
    }

    /// <summary>The nearest place where the part covers only parts that go in after it.</summary>
    public Spot? OverLater(Part part, float x, float z, float yaw, Footprint print, Dictionary<Part, int> memo)
    {
        var (mat, view, step) = (MatRoom, Places.MakePackView(), 0.08f * world.radius);
        var (best, least) = ((Spot?)null, float.MaxValue);
        foreach (float turn in (ReadOnlySpan<float>)[yaw, 0, QuarterTurn])
        {
            var (ex, ez) = Extents(print.hx, print.hz, turn);
            foreach (float gz in MatView.Stepping(mat.minZ + ez, mat.maxZ - ez, step))
            {
                foreach (float gx in MatView.Stepping(mat.minX + ex, mat.maxX - ex, step))
                {
                    float distance = Hyp(gx - x, gz - z);
                    if (distance < least && !CoversSooner(part, print.FootAt(gx, gz, turn), memo) && InSight(gx, gz, ex, ez))
                        (best, least) = (OnTopAt(part, print, gx, gz, turn), distance);
                }
            }
        }
        return best;

        bool InSight(float gx, float gz, float ex, float ez) =>
            View.LayOk(gx, gz, ex, ez, print.h, Level.HasIssue(part), view, strip: false)
            || (SurfaceAt(gx, gz, ex, ez, strip: false) != null && View.FromDevice(gx, gz) >= View.KeepOut(ex, ez)
                && View.OnScreen(gx, gz, ex, ez, print.h, tools: false) && !View.HiddenByDevice(gx, gz, print.h));
    }
}
