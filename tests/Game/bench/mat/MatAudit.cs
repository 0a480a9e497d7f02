namespace GameTests;

/// <summary>Judges what lies on the desk by the meshes as they are drawn. It knows nothing of spots, footprints or the solver.</summary>
sealed class MatAudit(BenchGame bench)
{
    const float Hair = 0.01f;

    /// <summary>The dish's floor curves up to its wall; a screw's end may dip so deep into that.</summary>
    const float DishGive = 0.08f;

    /// <summary>The device is turned after a part is laid, and may then hide so much of it.</summary>
    public const float MostBehindDevice = 0.8f;

    /// <summary>The shares of a part that may be out of sight otherwise.</summary>
    const float MostBehindOthers = 0.02f, MostUnderBadges = 0.35f, MostUnderAnothersBadge = 0.04f;

    readonly Level level = bench.Level!;
    readonly Bounds mat = Bounds.Of(Points(bench.cuttingMat ?? AddMat(bench)));

    /// <summary>The test bench does without its mat.</summary>
    static Node AddMat(BenchGame bench)
    {
        bench.cuttingMat = Velmora.Look.Props.Load("mat", bench.Node);
        bench.Resize(Screen.Width, Screen.Height);
        return bench.cuttingMat!;
    }

    IEnumerable<Part> Loose => level.parts.Where(part => !part.inDevice && !part.kept && part != level.RepairBench.benchPart);

    public static Vector3[] Points(Node node) =>
    [
        .. node.AllUnder<MeshRenderer>(inactiveToo: !node.ActiveInScene)
            // A mark is a picture on a sheet whose clear corners stand out.
            .Where(renderer => renderer is { Enabled: true, Mesh: not null } && !Marks.IsMark(renderer.Node))
            .SelectMany(renderer => Array.ConvertAll(renderer.Mesh!.Positions.ToArray(), renderer.Node.PointToWorld)),
    ];

    public List<string> Faults()
    {
        var shapes = Loose.Select(part => (part, points: Points(part.obj))).ToList();
        var faults = new List<string>();
        foreach (var (i, (part, points)) in shapes.Index())
        {
            faults.AddRange((part.screw ? InDish(points) : OnMat(points).Concat(InSight(part, points))).Select(fault => $"{part} {fault}"));
            faults.AddRange(shapes.Take(i).Where(other => !(part.screw && other.part.screw) && !Apart(points, other.points))
                .Select(other => $"{part} overlaps {other.part}"));
        }
        return [.. faults, .. InHeap([.. shapes.Where(static each => each.part.screw)])];
    }

    /// <summary>Pairs of which the one that is clearly shorter in the device lies clearly longer.</summary>
    public IEnumerable<string> OutOfProportion()
    {
        const float Noticed = 1.08f;
        var lengths = Loose.Where(part => !part.screw).Select(part =>
        {
            var size = Bounds.Of(Points(part.obj)).Size;
            float length = MathF.Max(size.X, size.Z);
            return (part, lies: length, real: length / part.obj.LocalScale.X * part.scale);
        }).ToList();
        return
            from small in lengths
            from large in lengths
            where Noticed * small.real < large.real && small.lies > Noticed * large.lies
            select $"{small.part} lies {small.lies / large.lies:0.00} times as long as {large.part}";
    }

    /// <summary>No screw passes through another, or hangs in the air.</summary>
    IEnumerable<string> InHeap(List<(Part part, Vector3[] points)> heap)
    {
        foreach (var (screw, points) in heap)
        {
            var box = Bounds.Of(points);
            var others = heap.Where(other => other.part != screw).Select(other => (other.part, other.points, box: Bounds.Of(other.points))).ToList();
            foreach (var other in others.Where(other => other.box.Min.Y <= box.Min.Y && other.box.Max.Y > box.Min.Y + Hair && !Apart(points, other.points)))
                yield return $"{screw} passes through {other.part}";
            // It rests on the rectangle round another, whose corners beside the shank are empty.
            var under = Bounds.Around(box.Centre, box.Size + 2 * new Vector3(box.Size.Y, DishGive, box.Size.Y));
            if (under.Min.Y > level.world.screwFloor && !others.Exists(other => other.box.Min.Y < box.Min.Y && other.box.Overlaps(under)))
                yield return $"{screw} floats over the dish";
        }
    }

    /// <summary>The parts on their way that have a point under the mat's top just now.</summary>
    public IEnumerable<string> Sinking() =>
        Loose.Where(part => part.busy && part.obj.Parent == level.loose && Level.WorldBounds(part).Min.Y < mat.Max.Y - Hair)
            .Where(part => Points(part.obj).Any(point => point.Y < mat.Max.Y - Hair)).Select(part => $"{part} dips into the mat");

    IEnumerable<string> OnMat(Vector3[] points)
    {
        var box = Bounds.Of(points);
        if (MathF.Abs(box.Min.Y - mat.Max.Y) > Hair)
            yield return $"lies {box.Min.Y - mat.Max.Y:0.000} over the mat";
        if (box.Min.X < mat.Min.X || box.Max.X > mat.Max.X || box.Min.Z < mat.Min.Z || box.Max.Z > mat.Max.Z)
            yield return "hangs over the mat's edge";
        foreach (var thing in bench.deskProps!.Children.Append(bench.Driver.root))
        {
            if (Points(thing).Any(box.Contains))
                yield return $"runs into the {thing.Name}";
        }
    }

    IEnumerable<string> InSight(Part part, Vector3[] points)
    {
        var world = level.world;
        var shown = points.Where((_, i) => i % Math.Max(1, points.Length / 150) == 0).Select(point => world.Project(point)).ToList();
        if (shown.Exists(at => at.X < 0 || at.X > world.w || at.Y < level.hud.FreeFrom(at.X, at.X) || at.Y > world.h))
            yield return "is off the screen";

        if (ShareUnderBadges(part, shown) is var badged && badged > (Level.HasIssue(part) ? MostUnderBadges : MostUnderAnothersBadge))
            yield return $"is {badged:P0} under a badge";

        var covers = shown.SelectMany(at => world.Pick(at.X, at.Y).Take(1)).Where(hit => !hit.Node.IsUnder(part.obj)).ToList();
        int byDevice = covers.Count(hit => hit.Node.IsUnder(level.device));
        if (byDevice > MostBehindDevice * shown.Count || covers.Count - byDevice > MostBehindOthers * shown.Count)
            yield return $"is hidden at {covers.Count} of {shown.Count} points, {byDevice} of them by the device";
    }

    public float ShareBehindDevice(Part part)
    {
        var points = Points(part.obj);
        var shown = points.Where((_, i) => i % Math.Max(1, points.Length / 150) == 0).Select(point => level.world.Project(point)).ToList();
        return shown.Count(at => level.world.Pick(at.X, at.Y) is [var hit, ..] && hit.Node.IsUnder(level.device)) / (float)shown.Count;
    }

    /// <summary>By its area on screen; its vertices crowd wherever it has fine detail.</summary>
    float ShareUnderBadges(Part part, List<Vector2> outline)
    {
        const int Across = 16;
        var badges = level.parts.Select(level.Badges.BadgeOf).OfType<Vector2>().ToList();
        if (badges.Count == 0)
            return 0;
        var box = outline.Aggregate(ScrBox.Empty, (so, point) => so.With(point));
        var step = new Vector2(box.Width, box.Height) / Across;
        var seen = Enumerable.Range(0, Across * Across)
            .Select(i => new Vector2(box.x0, box.y0) + new Vector2(i % Across + 0.5f, i / Across + 0.5f) * step)
            .Where(at => level.world.Pick(at.X, at.Y).Exists(hit => hit.Node.IsUnder(part.obj))).ToList();
        float half = Badges.BadgeReach - 2;
        return seen.Count(at => badges.Exists(badge => MathF.Abs(at.X - badge.X) < half && MathF.Abs(at.Y - badge.Y) < half))
            / (float)seen.Count;
    }

    IEnumerable<string> InDish(Vector3[] points)
    {
        var surfaces = bench.screwDish!.AllUnder<MeshRenderer>()
            .Select(shown => shown.Node.Add(new MeshCollider { Mesh = shown.Mesh })).ToList();
        float[] heights = Array.ConvertAll(points, point => surfaces.Min(surface =>
            surface.Cast(new Ray(point + 5 * Vector3.Up, Vector3.Down), out var hit) ? hit.Distance - 5 : float.PositiveInfinity));
        surfaces.ForEach(surface => surface.Enabled = false);

        if (heights.Max() == float.PositiveInfinity)
            yield return "is not over the dish";
        if (heights.Min() < -DishGive)
            yield return $"sinks {-heights.Min():0.000} into the dish";
    }

    /// <summary>Some upright plane stands between the two.</summary>
    static bool Apart(Vector3[] a, Vector3[] b)
    {
        var ways =
            Enumerable.Range(0, 360).OrderBy(degrees => degrees % 90).Select(degrees => Maths.Euler(0, degrees, 0) * Vector3.Forward);
        return ways.Any(way => a.Max(point => Vector3.Dot(point, way)) <= b.Min(point => Vector3.Dot(point, way)) + Hair);
    }
}
