/*
 * Asks both pick rules what a tap would do at many points of the device, and fails if today's rule
 * slips more often. Pick measures the device, takes one part out and measures again, adding the
 * counts to a total. Measure gets its points from Grid and its answers from Outcomes. The first
 * point where the old rule slips and today's takes a part is then tapped for real by Replay, once
 * under either rule, on a freshly started level.
 */
using System.Collections;

namespace Velmora.Tools;

// What a tap on stacked parts takes, by the rule of today and by the one before it.
public sealed partial class ReviewProbe
{
    /// <summary>
    /// GridStep and GridMargin are stage units. MostParts only bounds the loop, and AimsAtPart sets
    /// the stride through a free part's points.
    /// </summary>
    const int GridStep = 4, GridMargin = 24, MostParts = 60, AimsAtPart = 30;
    /// <summary>
    /// Six grid steps are 24, and six one way with one across are 24.33, so both count as near;
    /// seven steps, 28, count as far.
    /// </summary>
    const float FarTake = 24.5f;

    /// <summary>
    /// Eight aims 12 off at 0, 45, 90 degrees and so on, and eight 20 off at 22.5, 67.5 and so on,
    /// so the outer ring fills the gaps of the inner one.
    /// </summary>
    static readonly Vector2[] AimOffsets =
    [
        .. Enumerable.Range(0, 8).Select(i => 12 * Direction(45 * i)),
        .. Enumerable.Range(0, 8).Select(i => 20 * Direction(45 * i + 22.5f)),
    ];

    static Vector2 Direction(float degrees) => Maths.Direction(degrees * Maths.DegToRad);

    IEnumerator Pick()
    {
        yield return BenchReady();
        var level = Level;
        string tag = JobTag;
        Log($"{tag}: the pick on stacked parts, {Screen.Width}x{Screen.Height}");
        level.Hints.lessonHoldStill = true;
        var total = new Picks();
        (int step, Demo demo)? found = null;
        // One part goes out per round, so step is also the number of parts already out. Replay
        // relies on that to rebuild the same state.
        for (int step = 0; step < MostParts; step++)
        {
            var picks = Measure(level, step);
            total.Add(picks);
            // Only the earliest demo is kept, which leaves Replay the fewest parts to take out.
            if (found == null && picks.demo is { } demo)
                found = (step, demo);
            // Stops after measuring, so the last state is in the total too.
            if (level.RepairBench.benchPart != null || Autoplay.NextOut(level) is not { } next)
                break;
            yield return TakeOut(level, next);
        }
        Log($"TOTAL over the take-apart: points with a stuck part on top {total.stuck}: slips before {total.stuckSlipsOld}, " +
            $"after {total.stuckSlips}; a free part taken from further than 24 px (the ray) {total.farTakes}");
        Log($"TOTAL taps aimed at free parts (12 / 20 px off): {total.aimed}: slips before {total.aimedSlipsOld}, after " +
            $"{total.aimedSlips}; " +
            $"another free part taken than the one aimed at, after {total.otherTaken}");
        // Stuck and aimed taps are judged as one sum: more slips in one group can be made up for
        // by fewer in the other.
        if (total.stuckSlips + total.aimedSlips > total.stuckSlipsOld + total.aimedSlipsOld)
            Fail("FAIL: more taps slip than by the old rule");
        if (found is not { } point)
        {
            Log("no point where the fix changes a tap");
            yield break;
        }
        yield return Replay(tag, point.step, point.demo.at, old: true);
        yield return Replay(tag, point.step, point.demo.at, old: false);
    }

    IEnumerator Replay(string tag, int step, Vector2 at, bool old)
    {
        var before = Level;
        flow.Breaks.Retry();
        // BenchReady alone could look at the level that is about to go, so the new one has to be
        // there first.
        yield return Until(() => flow.Level != before, 30);
        yield return BenchReady();
        var level = Level;
        level.Hints.lessonHoldStill = true;
        // Step 0 takes nothing out, step 3 takes three parts.
        yield return TakeOut(level, most: step);
        yield return Frames(30);

        // The switch is static and outlives the level, so it is set back at the end; otherwise
        // later taps would go by the old rule.
        Picking.OldPick = old;
        // Asked before the tap, which may change what lies at the point.
        string what = level.Picking.TapOutcome(at.X, at.Y, old);
        int slips = level.stats.mistakes;
        TapAt(level, at);
        // A click waits for a second one, and a part that is refused shakes before the slip counts.
        yield return Frames(60);
        Log($"{(old ? "before" : "after")}: a tap at {Point(at)} → {what}; slips {slips} → {level.stats.mistakes}");
        yield return Shot($"pick_{tag}_{(old ? "1_before" : "2_after")}", fine: true);
        yield return Wait(1);
        Picking.OldPick = false;
    }

    /// <summary>
    /// Sorts the grid points by whether the part on top is free, then counts two kinds of tap:
    /// straight onto stuck parts, and a little off the points of free ones.
    /// </summary>
    Picks Measure(Level level, int step)
    {
        var picks = new Picks();
        // Free means seated, no screw, removable now and facing the camera. Anything else seated
        // that isn't a screw is stuck.
        bool IsFree(Part part) =>
            part is { screw: false, inDevice: true } && level.Queries.PartCanRemove(part) && level.Queries.PartFacesCamera(part);
        var freeAt = new Dictionary<Part, List<Vector2>>();
        var stuckAt = new List<Vector2>();
        foreach (var at in Grid(level))
        {
            if (level.Queries.PartAt(at.X, at.Y) is not { screw: false, inDevice: true } part)
                continue;
            if (!IsFree(part))
                stuckAt.Add(at);
            else if (freeAt.TryGetValue(part, out var points))
                points.Add(at);
            else
                freeAt[part] = [at];
        }

        foreach (var at in stuckAt)
        {
            if (Outcomes(level, at) is not var (old, now))
                continue;
            picks.stuck++;
            picks.stuckSlipsOld += old.StartsWith("slip") ? 1 : 0;
            picks.stuckSlips += now.StartsWith("slip") ? 1 : 0;
            // Near means that the part taken has a sampled point of its own within FarTake. A part
            // taken without any free point in the grid therefore counts as far. The comparison
            // needs TapOutcome to name a part as its ToString does.
            bool isNear = freeAt.Any(free => "take:" + free.Key == now && free.Value.Exists(near => Vector2.Distance(near, at) <= FarTake));
            picks.farTakes += now.StartsWith("take:") && !isNear ? 1 : 0;
            if (old.StartsWith("slip") && now.StartsWith("take"))
                picks.demo ??= new Demo(at, old, now);
        }

        foreach (var (part, points) in freeAt)
        {
            // 95 points give a stride of 3 and 32 aims; 20 points give 0, raised to 1, and all 20.
            // The division rounds down, so 59 points also keep stride 1 and AimsAtPart is no
            // strict cap.
            for (int i = 0; i < points.Count; i += Math.Max(1, points.Count / AimsAtPart))
            {
                foreach (var offset in AimOffsets)
                {
                    var at = points[i] + offset;
                    // An aim that lands on no part is dropped, and so is one that either rule
                    // answers with a screw; neither gets into aimed.
                    if (level.Queries.PartAt(at.X, at.Y) == null || Outcomes(level, at) is not var (old, now))
                        continue;
                    picks.aimed++;
                    picks.aimedSlipsOld += old.StartsWith("slip") ? 1 : 0;
                    picks.aimedSlips += now.StartsWith("slip") ? 1 : 0;
                    picks.otherTaken += now.StartsWith("take:") && now != "take:" + part ? 1 : 0;
                }
            }
        }
        Log($"step {step}: free [{Ids(freeAt.Keys)}], stuck on top at {picks.stuck} points: slips {picks.stuckSlipsOld} → " +
            $"{picks.stuckSlips}, " +
            $"far takes {picks.farTakes}; aimed taps {picks.aimed}: slips {picks.aimedSlipsOld} → {picks.aimedSlips}, other part " +
            $"{picks.otherTaken}");
        return picks;
    }

    /// <summary>By the old rule and by today's; none where a screw lies, which both treat alike.</summary>
    static (string old, string now)? Outcomes(Level level, Vector2 at)
    {
        var both = (old: level.Picking.TapOutcome(at.X, at.Y, old: true), now: level.Picking.TapOutcome(at.X, at.Y, old: false));
        return both.old.StartsWith("screw") || both.now.StartsWith("screw") ? null : both;
    }

    /// <summary>Over the device's outline on the stage.</summary>
    IEnumerable<Vector2> Grid(Level level)
    {
        var seated = level.parts.FindAll(part => part.inDevice);
        // Without seated parts there are no outlines, and Aggregate throws on an empty sequence.
        if (seated.Count == 0)
            yield break;
        var outlines = seated.ConvertAll(part => level.StageRectOf(level.Queries.PartBounds(part)));
        // Widened by the margin and held to the stage: a left edge at 100 starts the grid at 76,
        // one at 10 starts it at 0.
        Vector2 margin = new(GridMargin), min = Vector2.Max(default, outlines.Select(box => box.Min).Aggregate(Vector2.Min) - margin);
        var max = Vector2.Min(new Vector2(flow.World.w, flow.World.h), outlines.Select(box => box.Max).Aggregate(Vector2.Max) + margin);
        for (float y = min.Y; y <= max.Y; y += GridStep)
        {
            for (float x = min.X; x <= max.X; x += GridStep)
                yield return new Vector2(x, y);
        }
    }

    /// <summary>A point at which today's rule takes a part and the old one slipped.</summary>
    sealed record Demo(Vector2 at, string old, string now);

    /// <summary>
    /// A class, so Measure can count in place. Add leaves demo out, because a demo is of use only
    /// with its step, which Pick keeps beside it.
    /// </summary>
    sealed class Picks
    {
        public int stuck, stuckSlipsOld, stuckSlips, farTakes, aimed, aimedSlipsOld, aimedSlips, otherTaken;
        public Demo? demo;

        public void Add(Picks more)
        {
            (stuck, stuckSlipsOld, stuckSlips) = (stuck + more.stuck, stuckSlipsOld + more.stuckSlipsOld, stuckSlips + more.stuckSlips);
            (farTakes, aimed, otherTaken) = (farTakes + more.farTakes, aimed + more.aimed, otherTaken + more.otherTaken);
            (aimedSlipsOld, aimedSlips) = (aimedSlipsOld + more.aimedSlipsOld, aimedSlips + more.aimedSlips);
        }
    }
}
