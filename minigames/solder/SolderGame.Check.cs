/*
 * Tests the board table and reports each fault as a line of text instead of stopping at the first.
 * VerifyBoards joins the faults of the table as a whole, from TierFaults, with those of each
 * board, from FaultsOf. The latter replays the stored stroke, compares it with the solver's, and
 * measures the joints where Layout puts them on the stage.
 */
namespace Velmora.MiniGames.Solder;

// The developers' check of the table.
public sealed partial class SolderGame
{
    /// <summary>The least distance between two joints, in stage units.</summary>
    public const float JointGap = 90;

    /// <summary>The least distance of a joint from a line that doesn't end in it.</summary>
    public const float LineGap = 44;

    /// <summary>
    /// Spans x 20 to 370 and y 180 to 600. Placing keeps joints within x 45 to 345 and y 228 to
    /// 568, so this test would notice a change there.
    /// </summary>
    static readonly Box JointRoom = new(20, 180, 350, 420);

    /// <summary>What is wrong with the table; empty when it is sound.</summary>
    public static List<string> VerifyBoards(IReadOnlyList<Design>? table = null)
    {
        table ??= BOARDS;
        return [.. TierFaults(table), .. table.SelectMany((d, i) => FaultsOf(d).Select(fault => $"solder board {i + 1}: {fault}"))];
    }

    public static bool StrokeIsWhole(IReadOnlyList<(int a, int b, Kind k)> lines, IReadOnlyList<int>? stroke)
    {
        if (stroke is not { Count: >= 2 })
            return false;
        // Works on new lines with their own pass counts, so the caller's list stays as it is.
        List<Line> run = [.. lines.Select(line => new Line(line.a, line.b, line.k))];
        foreach ((int from, int to) in stroke.Zip(stroke.Skip(1)))
        {
            if (run.Find(line => line.Leaves(from) && line.Other(from) == to) is not { } passed)
                return false;
            passed.done++;
        }
        // Too many passes fail as well as too few: a line with Need 2 fails after one pass and
        // after three.
        return run.TrueForAll(line => line.done == line.Need);
    }

    public static List<int> SolveBoard(int no) => Solve(BOARDS[no - 1]);

    /// <summary>
    /// pts holds an x and a y for each joint, hence the half.
    /// </summary>
    public static List<int> Solve(Design d) => SolutionStart(FreshLines(d), d.pts.Length / 2);

    /// <summary>The point of the segment from a to b that is nearest to q.</summary>
    public static Vector2 NearestOn(Vector2 a, Vector2 b, Vector2 q) =>
        a == b ? a : Vector2.Lerp(a, b, Math.Clamp(Foot(q, a, b).Along, 0, 1));

    static IEnumerable<string> TierFaults(IReadOnlyList<Design> table)
    {
        foreach ((int t, int wanted) in TIER_BOARDS.Index())
        {
            // The count looks at all story boards, the second test at the tier's own place. Tier 1
            // must fill entries 6 to 11, after the six of tier 0.
            if (table.Take(REGISTERED).Count(d => d.tier == t) != wanted || table.Skip(FirstOf(t)).Take(wanted).Any(d => d.tier != t))
                yield return $"solder boards: tier {t} count or order";
        }
        foreach ((int t, int wanted) in ALL_TIER_BOARDS.Index())
        {
            int count = table.Count(d => d.tier == t);
            if (count != wanted)
                yield return $"solder boards: playtest tier {t} has {count} boards, wanted {wanted}";
        }
        // The loop above counts only tiers that it knows, so a stray one needs its own test.
        if (table.Any(d => d.tier < 0 || d.tier >= ALL_TIER_BOARDS.Length))
            yield return "solder boards: a tier out of 0..5";
    }

    static IEnumerable<string> FaultsOf(Design d)
    {
        var lines = LinesOf(d);
        var joints = Layout(d);
        if (!StrokeIsWhole(lines, d.sol))
            yield return "the stored stroke is not whole";
        // Another stroke that is just as whole still counts as a fault, so a change to the
        // solver's choices means storing the strokes again.
        if (!Solve(d).SequenceEqual(d.sol))
            yield return "the stored stroke is not the solver's";

        foreach ((int a, int b, _) in lines)
        {
            if (Math.Min(a, b) < 0 || Math.Max(a, b) >= joints.Count || a == b)
            {
                yield return $"line {a}-{b}";
                // The distances below would index joints that don't exist.
                continue;
            }
            foreach ((int j, var joint) in joints.Index())
            {
                // A line's own ends are at distance 0 from it and must be left out. A distance of
                // exactly LineGap passes.
                if (j != a && j != b && Vector2.Distance(joint, NearestOn(joints[a], joints[b], joint)) < LineGap)
                    yield return $"joint {j} on line {a}-{b}";
            }
        }
        foreach ((int j, var joint) in joints.Index())
        {
            if (!JointRoom.Holds(joint))
                yield return $"joint {j} off the board";
            // Starting after j compares each pair once.
            for (int k = j + 1; k < joints.Count; k++)
            {
                if (Vector2.Distance(joint, joints[k]) < JointGap)
                    yield return $"joints {j},{k} too close";
            }
        }
    }
}
