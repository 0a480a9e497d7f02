/*
 * Lays a dark quad on whatever surface lies beneath each part that the plan lists. BuildSlots
 * picks the parts, BuildSlot measures each one square to its way out and casts a ray inwards for
 * the face below, and Lay puts the quad there in the frame of the part that was hit. Parts are
 * measured where they are now, so they must be seated when BuildSlots runs.
 */
namespace Velmora.Bench;

/// <summary>The dark recesses under the parts that the plan names. A part covers its slot for as long as it sits in it.</summary>
public sealed class Slots(Level level) : Topic(level)
{
    bool slotsBuilt;

    public void BuildSlots()
    {
        if (slotsBuilt || level.plan?.slots is not { Count: > 0 } ids)
            return;
        // Set before the loop, so a part that finds no face isn't tried again; a plan without
        // slots leaves it unset.
        slotsBuilt = true;
        foreach (var part in ids.Select(id => level.byId.GetValueOrDefault(id ?? "")).OfType<Part>())
        {
            if (part.outDir.LengthSquared() >= 0.5f && part.renderers.FindAll(renderer => renderer.Active) is [_, ..] shown)
                BuildSlot(part, shown);
        }
    }

    void BuildSlot(Part part, List<MeshRenderer> shown)
    {
        var (dev, way) = (level.Finale.DevR, level.device.Rotation * part.outDir);
        // The axis most nearly square to the way out, so that its projection can't shrink to
        // nothing.
        var across = new[] { part.obj.Right, part.obj.Up, part.obj.Forward }.MinBy(axis => MathF.Abs(Vector3.Dot(axis, way)));
        var e1 = Maths.ProjectOnPlane(across, way).Normalised;
        var e2 = Vector3.Cross(way, e1).Normalised;
        // By the meshes' own boxes: those of the world grow as the device is tilted, and the slot would stand out under its part.
        var box = Bounds.Of(
        [
            .. from renderer in shown
               from corner in Enumerable.Range(0, 8)
               let point = renderer.Node.PointToWorld(renderer.Mesh?.Bounds.Corner(corner) ?? default)
               select new Vector3(Vector3.Dot(point, e1), Vector3.Dot(point, e2), Vector3.Dot(point, way)),
        ]);

        var hits = new List<RayHit>();
        // The box is in e1, e2, way coordinates. Starting a little above its lowest point still
        // meets a face that the part sinks into.
        Rays.All(new Ray(e1 * box.Centre.X + e2 * box.Centre.Y + way * (box.Min.Z + 0.05f * dev), -way), hits, 0.6f * dev);
        hits.RemoveAll(hit => level.colliderPart.GetValueOrDefault(hit.Collider) is not { screw: false, inDevice: true } host
            || host == part);
        // With dev 1, a half size of 0.5 becomes 0.56.
        if (hits is [var face, ..])
            Lay(part, face, Vector3.Dot(face.Normal, way) > 0 ? face.Normal : way, e1, box.Extents.XY * 1.06f + new Vector2(0.03f * dev));
        else
            Log.Info($"[slots] {level.data.key} {part.Id}: no face under it");
    }

    void Lay(Part part, RayHit face, Vector3 normal, Vector3 across, Vector2 half)
    {
        // Safe to index: BuildSlot has dropped hits whose collider has no part.
        var host = level.colliderPart[face.Collider];
        across = Maths.ProjectOnPlane(across, normal).Normalised;
        var (a, b) = (across * half.X, Vector3.Cross(normal, across).Normalised * half.Y);
        var middle = face.Point + normal * 0.0025f * level.Finale.DevR;
        Vector3[] corners = [middle - a - b, middle + a - b, middle + a + b, middle - a + b];

        var surface = (Surfaces.SurfaceColour(face, host) ?? new Colour(0.3f, 0.28f, 0.27f)).Rgb;
        // Two fifths of the way to grey, then darkened: the fallback colour ends near (0.082,
        // 0.079, 0.077).
        var colour = Colour.From(Vector3.Lerp(surface, new Vector3(Vector3.Sum(surface) / 3), 0.4f) * 0.28f, 0.92f);
        var material =
            level.Own(new Material(Shader.SpriteName) { Name = "slot", Texture = Sticking.SlotTex(), Colour = colour, Queue = 3050 });
        var mesh = level.Own(Marks.QuadMesh("slot " + part.Id, Array.ConvertAll(corners, host.obj.PointToLocal)));
        Marks.Lay($"slot {part.Id} on {host.Id}", host.obj, mesh, material);
        Log.Info(FormattableString.Invariant($"[slots] {level.data.key} {part.Id} on {host.Id}: {2 * half.X:0.00} x {2 * half.Y:0.00}"));
    }
}
