namespace Velmora.Bench;

/// <summary>
/// What the device will hide of the stage while it is put together again: by the order of the hints, and turned to each seat as the game
/// turns it. A player may do otherwise; then some part hops aside.
/// </summary>
public sealed class DeviceGrowth
{
    /// <summary>When that part goes in: how the device stands, and which point of its inner frame is in the middle of the stage.</summary>
    readonly record struct Step(Part Part, Quaternion Turn, Vector3 Middle);

    /// <summary>In stage units: nearer to the limit than this, nobody can tell ahead whether the device will come to the middle.</summary>
    const float CloseCall = 15;

    readonly Level level;
    readonly (Quaternion start, Vector3, float, MatView.StageView, Vector3, int) key;

    /// <summary>What is in the device from the beginning.</summary>
    readonly List<Part> stays;
    readonly List<Step> steps = [];
    readonly Dictionary<(Quaternion, Part), Silhouette> shapes = [];
    readonly Dictionary<Part, CoveredCells> covered = [];

    public DeviceGrowth(Level level)
    {
        (this.level, key) = (level, KeyOf(level));
        stays = level.parts.FindAll(part => !level.Order.TearSet.Contains(part) || (level.Order.AllOut && part.inDevice));
        var (inside, left) = (stays.ToHashSet(), level.parts.Except(stays).Where(part => !FoundItems.IsFound(part)).ToList());
        var (turn, middle) = (key.start, MiddleOf(inside));
        while (left.Count > 0)
        {
            // Parts that wait for each other in a circle end here.
            var next = left.Where(MayGoIn).MaxBy(Hints.FitRank) ?? left[0];
            if (level.View.TurnToFit(next, turn) is var turned && turned != turn)
                (turn, middle) = (turned, MiddleOf(inside));
            steps.Add(new Step(next, turn, middle));
            left.Remove(next);
            inside.Add(next);
            if (level.View.Standing(turn, level.View.Home, () => Apart(middle, MiddleOf(inside))) > View.FarAside + CloseCall)
                middle = MiddleOf(inside);
        }

        bool MayGoIn(Part part) => level.Order.below.GetValueOrDefault(part)?.TrueForAll(inside.Contains) != false;

        float Apart(Vector3 a, Vector3 b) =>
            Vector2.Distance(level.world.Project(level.inner.PointToWorld(a)), level.world.Project(level.inner.PointToWorld(b)));

        Vector3 MiddleOf(HashSet<Part> parts) => level.SeatsBox(parts.Contains)?.Centre ?? default;
    }

    /// <summary>Nothing has changed on which it depends.</summary>
    public bool Holds => key == KeyOf(level);

    /// <summary>What is hidden at some time before that part is in.</summary>
    public CoveredCells Until(Part part)
    {
        if (covered.TryGetValue(part, out var known))
            return known;
        var cells = covered[part] = new CoveredCells();
        int last = steps.FindIndex(step => step.Part == part);
        for (int i = 0; i <= last; i++)
        {
            // As long as it stands still it only grows, so the last moment tells all.
            if (i < last && (steps[i + 1].Turn, steps[i + 1].Middle) == (steps[i].Turn, steps[i].Middle))
                continue;
            var (_, turn, middle) = steps[i];
            var inside = stays.Concat(steps.Take(i).Select(step => step.Part)).Where(other => !other.screw);
            level.View.Standing(turn, level.View.Home, () =>
            {
                var by = level.world.Project(level.View.Home) - level.world.Project(level.inner.PointToWorld(middle));
                foreach (var other in inside)
                {
                    if (!shapes.TryGetValue((turn, other), out var shape))
                        shape = shapes[(turn, other)] = level.Mat.SilhouetteInSeat(other);
                    cells.Add(shape, by);
                }
                return true;
            });
        }
        return cells;
    }

    static (Quaternion start, Vector3, float, MatView.StageView, Vector3, int) KeyOf(Level level) =>
        (level.Order.AllOut ? level.device.LocalRotation : level.View.RebuildTurn(), level.View.Home, level.View.FullScale,
            level.Mat.View.ViewKey, level.inner.LocalPosition, level.Moves.refits);
}
