/*
 * Reports on the screw holes of a level as text for somebody tuning its plan. HoleAudit refreshes
 * the holes and flags the doubtful ones, HoleWhy tells what lies on one screw's axis and near its
 * seat, and HoleAddFor works out a ready plan entry. All three start from a ScrewSeat, whose seat
 * point, outward axis and head size give the frame; most lengths are divided by the head size, so
 * that limits suit large and small screws alike.
 */
using static System.FormattableString;

namespace Velmora.Bench;

/// <summary>What whoever writes a plan may ask about the holes.</summary>
public sealed class HoleDiagnostics(Level level) : Topic(level)
{
    Holes Holes => level.Marks.Holes;

    /// <summary>One line: the counts, the smallest hole in stage units, and after the bar whatever is doubtful.</summary>
    public string HoleAudit()
    {
        // Brings the holes up to date first, so that the figures describe the level as it stands
        // now.
        Holes.RefreshHoles();
        var (screws, doubts, sizes) = (0, "", new List<float>());
        foreach (var screw in level.parts)
        {
            // Parts without a screw seat are passed over and not counted.
            if (ScrewSeat.Of(level, screw) is not { } seat)
                continue;
            screws++;
            // Joining the flags also runs Flags to its end, which is what fills sizes. OFF and
            // NOHOLE add no size, so five screws with one of each read "screws 5 holes 3".
            string flags = Holes.Meshes.Looks.IsOff(screw.Id) ? "OFF"
                : Holes.holes.GetValueOrDefault(screw)?.Get<HoleMark>() is { } mark ? string.Join(",", Flags(mark, seat, sizes))
                : "NOHOLE";
            doubts += flags == "" ? "" : $" {screw.Id}:{flags}";
        }
        // With no holes at all, DefaultIfEmpty supplies a 0 and Min doesn't throw.
        return Invariant($"screws {screws} holes {sizes.Count} minpx {sizes.DefaultIfEmpty().Min():0} |{doubts}");
    }

    IEnumerable<string> Flags(HoleMark mark, ScrewSeat seat, List<float> sizes)
    {
        var centre = mark.Node.Parent!.PointToWorld(Holes.Meshes.CentreOf(mark));
        // The floor under the head size prevents a division by zero.
        var fromSeat = (centre - seat.Seat) / MathF.Max(seat.Head, 1e-5f);
        // The cross product gives the distance sideways from the axis, the negated dot product the
        // depth below the seat. A centre 0.8 heads aside and 2 heads down is flagged OFFAXIS0.8,
        // but is not DEEP.
        var (offAxis, depth) = (Vector3.Cross(seat.Axis, fromSeat).Length(), -Vector3.Dot(seat.Axis, fromSeat));
        // The rim point is taken along the camera's right, so the radius is not foreshortened;
        // twice its projected length is the width on the stage.
        var edge = centre + world.cam.Node.Right * seat.Head * HoleMeshes.HoleRimR * Holes.Meshes.SizeOf(mark);
        float px = 2 * Vector2.Distance(world.Project(centre), world.Project(edge));
        sizes.Add(px);
        var (rim, core) = Holes.Meshes.Looks.ColoursOf(mark);

        if (offAxis > 0.6f)
            yield return Invariant($"OFFAXIS{offAxis:0.0}");
        if (depth > 3)
            yield return Invariant($"DEEP{depth:0.0}");
        if (px < HoleMeshes.LeastShown)
            yield return Invariant($"SMALL{px:0}px");
        // The second value of Contrast decides whether the flag is raised; the first is only
        // printed.
        if (HoleLooks.Contrast(rim.Srgb, core.Srgb, mark.col) is (var contrast, true))
            yield return Invariant($"FAINT{contrast:0.00} {mark.col}");
    }

    /// <summary>What the search for a screw's surface meets on the axis, and how far away the parts are that the screw holds.</summary>
    public string HoleWhy(string id)
    {
        if (SeatOf(id) is not { } seat)
            return id + ": no screw";
        var hits = new List<RayHit>();
        // The ray runs for 16 heads along the axis. Its hits are printed with their distances as
        // measured, not in heads.
        Rays.All(seat.From(8), hits, 16 * seat.Head);
        string met = string.Concat(hits.Select(hit => Invariant($" {Named(hit)}@{hit.Distance:0.0}")));
        string held = string.Concat(level.parts.Where(Holds).Select(Distance));
        return Invariant($"{id} head {seat.Head:0.000} | axis:{met} | held:{held}");

        // A part is held by the screw when its own after list names the screw's id.
        bool Holds(Part part) => part.def.after.Contains(id);

        string Named(RayHit hit) => level.colliderPart.GetValueOrDefault(hit.Collider) is not { } part
            ? "?" + hit.Node.Name
            : part.Id + (part.screw ? "(screw)" : "") + (Holds(part) ? "(holds)" : "") + (Surfaces.SeeThrough(hit) ? "(glass)" : "")
                + (Holes.NoHoleOn(part) ? "(nohole)" : "");

        string Distance(Part part)
        {
            // Each collider offers its nearest point to the seat, in heads, and the shortest way
            // wins. A part without colliders is reported as infinitely far.
            var ways = part.colliders.Select(collider => (collider.ClosestPoint(seat.Seat) - seat.Seat) / seat.Head);
            var way = ways.OrderBy(each => each.Length()).FirstOrDefault(-seat.Seat / seat.Head);
            var (far, side) = (part.colliders.Count > 0 ? way.Length() : float.PositiveInfinity, Vector3.Cross(seat.Axis, way).Length());
            // A positive "along" lies outwards from the seat, a negative one beneath it; "side" is
            // the distance from the axis.
            return Invariant($" {part.Id} {far:0.0}h (along {Vector3.Dot(seat.Axis, way):0.0}, side {side:0.0})")
                + (part.colliders.Exists(Surfaces.SeeThrough) ? " glass" : "");
        }
    }

    /// <summary>A line for the plan's <c>holeAdd</c>. The note in brackets at its end must go before it is used.</summary>
    public string? HoleAddFor(string id, string? hostId = null)
    {
        // A named host is taken as it is. Otherwise the first part that is not a screw and that
        // this screw holds serves as host, and without one the answer is null.
        var host = level.parts.Find(part => hostId != null ? part.Id == hostId : !part.screw && part.def.after.Contains(id));
        if (SeatOf(id) is not { } seat || host == null)
            return null;

        var (at, normal, found) = (seat.Seat, seat.Axis, true);
        // Tries the host's nearest surface on the axis first and takes its point and normal. If
        // the axis passes through a gap, eight rays 1.2 heads aside are cast and the highest hit
        // counts: heights of 0.02 and 0.05 lift the point by 0.05, with the axis kept as normal.
        // If those miss too, the seat itself is used and the note says so.
        if (Hits(Vector3.Zero).OrderBy(hit => hit.Distance).ToList() is [var nearest, ..])
            (at, normal) = (nearest.Point, ScrewSeat.NormalOf(nearest, seat.Axis));
        else if (Enumerable.Range(0, 8).SelectMany(k => Hits(seat.Radial(k) * 1.2f)).Max(hit => (float?)Height(hit.Point)) is { } height)
            at += seat.Axis * height;
        else
            found = false;

        var inner = level.inner;
        // Point, normal and size are given in the inner node's frame, so they don't depend on how
        // the device is turned. A head of 0.02 under a world scale of 2 is written as 0.01.
        return Invariant($"{id}h|{host.Id}|{Numbers(inner.PointToLocal(at))}|{Numbers(inner.DirectionToLocal(normal).Normalised)}|")
            + Invariant($"{seat.Head / MathF.Abs(inner.WorldScale.X):0.####}")
            + (found ? Invariant($" (face {Height(at) / seat.Head:0.####}h)") : " (seat)");

        float Height(Vector3 point) => Vector3.Dot(seat.Axis, point - seat.Seat);
        static string Numbers(Vector3 v) => Invariant($"{v.X:0.####},{v.Y:0.####},{v.Z:0.####}");

        IEnumerable<RayHit> Hits(Vector3 aside)
        {
            foreach (var collider in host.colliders)
            {
                // Only the host's own colliders are cast against, so other parts in the way can't
                // spoil the result.
                if (collider.Cast(new Ray(seat.From(3).Origin + aside * seat.Head, -seat.Axis), out var hit, 6 * seat.Head))
                    yield return hit;
            }
        }
    }

    ScrewSeat? SeatOf(string id) => level.byId.TryGetValue(id, out var screw) ? ScrewSeat.Of(level, screw) : null;
}
