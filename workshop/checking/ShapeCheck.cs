using static System.FormattableString;
using Piece = Workshop.Checking.Specimen.Piece;

namespace Workshop.Checking;

/// <summary>Whether a device's shapes do what its record says: parts come out, screws sit on something, dirt can be reached.</summary>
sealed class ShapeCheck(Specimen device)
{
    /// <summary>How far two parts may cut into each other, as a share of the device's radius.</summary>
    const float Overlap = 0.01f;

    /// <summary>The share of a dirty surface that a tool must be able to get at.</summary>
    const float LeastReach = 0.1f;

    /// <summary>The share of a screw's head that another part must hide before the screw may wait for it.</summary>
    const float Hidden = 0.4f;

    readonly float slack = Overlap * device.Data.radius;
    readonly Dictionary<Piece, Body> bodies =
        device.Pieces.ToDictionary(piece => piece, piece => new Body(piece.Node.AllUnder<MeshRenderer>()));

    public List<string> Faults()
    {
        var points = bodies.ToDictionary(body => body.Key, body => body.Value.Sample(slack));
        var stays = device.Base;

        // The player may take a part as soon as its own waits are over, so everything else may still be in its way.
        var meetings =
            from moving in device.Pieces
            where moving != stays
            from still in device.Pieces.Except([moving, .. Specimen.OutBefore(moving)])
            where !IsScrewOf(moving, still) && !IsScrewOf(still, moving)
            select (moving, still);
        var waits =
            from turned in device.Pieces
            where turned.Data.screw || turned.Data.turns > 0
            from other in turned.WaitsFor
            where !IsScrewOf(other, turned)
            select (turned, other);

        IEnumerable<string?> faults =
        [
            .. meetings.ToArray().AsParallel().AsOrdered().Select(pair => Collision(pair.moving, pair.still, points)),
            .. waits.ToArray().AsParallel().AsOrdered().Select(pair => IdleWait(pair.turned, pair.other, points)),
            .. device.Pieces.Where(piece => piece.Data.screw).Select(Seat),
            .. device.Plan.tasks.Where(task => string.IsNullOrEmpty(task.game)).Select(Reach),
        ];
        return [.. faults.OfType<string>().Distinct()];
    }

    static bool IsScrewOf(Piece screw, Piece part) => screw.Data.screw && part.Includes(screw.Data.holds);

    string? Collision(Piece moving, Piece still, Dictionary<Piece, Vector3[]> points)
    {
        (var mover, var obstacle) = (bodies[moving], bodies[still]);
        Vector3[] buried =
            [.. points[moving].Where(point => obstacle.Buries(point, slack)), .. points[still].Where(point => mover.Buries(point, slack))];
        if (buried.Length > 0)
        {
            string pair = string.Join(" and ", new[] { moving.Id, still.Id }.Order(StringComparer.Ordinal));
            return Invariant($"{pair} cut into each other by more than {slack:0.###} {Where(buried)}: make room, or drill a hole.");
        }

        // A thin obstacle slips between the mover's points, so its own are tried the other way.
        (var way, float length) = (moving.WayOut, device.Data.Live(moving.Id) is { dist: > 0 and var own } ? own : moving.Data.dist);
        Vector3[] stopped =
        [
            .. points[moving].Where(point => obstacle.Stops(point, way, length, slack)),
            .. points[still].Where(point => mover.Stops(point, -way, length, slack)),
        ];
        if (stopped.Length == 0)
            return null;
        return $"{moving.Id} runs into {still.Id} on its way out, {Where(stopped)}: "
            + $"change its way, make room, or let it wait for {still.Id}.";
    }

    // Whoever sees a screw or a nut with nothing on it expects it to turn.
    string? IdleWait(Piece turned, Piece other, Dictionary<Piece, Vector3[]> points)
    {
        if (Collision(turned, other, points) != null)
            return null;
        var way = turned.WayOut;
        Vector3[] top = [.. points[turned].Select(point => point + way * (slack / 10)).Where(point => bodies[turned].Meet(point, way) == null)];
        if (top.Count(point => bodies[other].Meet(point, way) != null) > Hidden * top.Length)
            return null;
        return $"{turned.Id} waits for {other.Id}, which neither covers it nor stands in its way: take that out of its after.";
    }

    // Rays down through the rim of the head: each must meet the held part no lower than it leaves the head.
    string? Seat(Piece screw)
    {
        (var body, var held) = (bodies[screw], bodies[device.Find(screw.Data.holds)!]);
        (var axis, var centre) = (screw.WayOut, screw.Node.Position);
        Vector3[] offsets = [.. body.Positions.ToArray().Select(point => point - centre)];
        float headRadius = offsets.Max(offset => Maths.ProjectOnPlane(offset, axis).Length());
        float top = offsets.Max(offset => Vector3.Dot(offset, axis)) + slack;
        float length = top - offsets.Min(offset => Vector3.Dot(offset, axis)) + slack;

        int tried = 0, seated = 0;
        foreach (var above in Body.Ring(axis, 0.85f * headRadius, 16).Select(aside => centre + axis * top + aside))
        {
            if (body.Meet(above - axis * length, axis) is not var (fromBelow, _))
                continue;
            tried++;
            if (held.Meet(above, -axis, length - fromBelow + slack) is (_, entering: true))
                seated++;
        }
        if (seated > 0 && 2 * seated >= tried)
            return null;
        return $"The head of screw {screw.Id} does not sit on {screw.Data.holds}, {Where([centre])}: "
            + "it floats, is buried, or its hole is too wide.";
    }

    // The part is cleaned by itself, and can be turned: a face counts when nothing of the part stands in front of it.
    string? Reach(LevelPlan.Task task)
    {
        if (device.Find(task.part) is not { } piece)
            return null;
        var names = task.nodes ?? piece.Data.dirtNodes;
        var dirty = piece.Node.AllUnder<MeshRenderer>()
            .FindAll(renderer => names.Count == 0 || names.Contains(renderer.Node.Name));
        if (dirty.Find(renderer => renderer.Mesh?.HasUvs(0) != true) is { } bare)
            return $"{bare.Node.Name} is to carry dirt but has no UVs.";

        float all = 0, open = 0;
        foreach ((var a, var b, var c) in new Body(dirty).Triangles)
        {
            var area = Vector3.Cross(b - a, c - a);
            all += area.Length();
            if (bodies[piece].Meet((a + b + c) / 3 + area.Normalised * (slack / 10), area.Normalised) == null)
                open += area.Length();
        }
        if (open > LeastReach * all)
            return null;
        return Invariant(
            $"A tool can reach only {open / Math.Max(all, 1e-9f):0%} of the dirt on {piece.Id}: name outer meshes in its dirtNodes.");
    }

    /// <summary>In the axes of the modelling scripts, where z is up.</summary>
    public static string Where(Vector3[] points)
    {
        var box = Bounds.Of([.. points.Select(point => new Vector3(-point.X, -point.Z, point.Y))]);
        return $"at x {Span(box.Min.X, box.Max.X)}, y {Span(box.Min.Y, box.Max.Y)}, z {Span(box.Min.Z, box.Max.Z)}";

        static string Span(float from, float to) => to - from < 0.05f ? Number(from) : $"{Number(from)}..{Number(to)}";

        static string Number(float value) => Invariant($"{value:0.00}").Replace("-0.00", "0.00");
    }
}
