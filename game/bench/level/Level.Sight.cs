namespace Velmora.Bench;

// From where a part can be seen, and which part to point the player at.
public sealed partial class Level
{
    /// <summary>Each entry holds for one arrangement: a "1" for each part in the device, a "0" for each that is out.</summary>
    readonly Dictionary<Part, (string arrangement, (List<Vector3>, List<float>) faces)> faceCache = [];

    /// <summary>
    /// The directions, in the device's frame, from which to look at a part, best first; and for each the share of the part that no
    /// other part hides.
    /// </summary>
    public (List<Vector3> directions, List<float> shares) FaceOrder(Part part)
    {
        string arrangement = string.Concat(parts.Select(other => other.inDevice ? '1' : '0'));
        if (!faceCache.TryGetValue(part, out var known) || known.arrangement != arrangement)
            faceCache[part] = known = (arrangement, WorkOutFaces(part));
        return known.faces;
    }

    public (List<Vector3> directions, List<float> shares) WorkOutFaces(Part part)
    {
        var points = FaceSamples(part);
        var faces = FaceCandidates(part).ConvertAll(direction => (direction, share: OpenShare(part, points, direction)));
        float enough = MathF.Max(faces.Max(face => face.share) - 0.15f, 0.5f);
        var ordered = faces.OrderByDescending(face => MathF.Min(face.share, enough)).ToList();
        return (ordered.ConvertAll(face => face.direction), ordered.ConvertAll(face => face.share));
    }

    /// <summary>Of the directions from which most of a part shows, the first that it comes off towards.</summary>
    Vector3 FaceToTakeFrom(Part part)
    {
        var (directions, shares) = FaceOrder(part);
        int open = directions.FindIndex(way => Vector3.Dot(way, part.outDir) > 0.3f);
        return directions[open >= 0 && shares[open] >= 0.5f ? open : 0];
    }

    /// <summary>The broad side that looks out of the device, the way out, then the other sides.</summary>
    List<Vector3> FaceCandidates(Part part)
    {
        var size = part.box.Size;
        int thin = size.X <= size.Y && size.X <= size.Z ? 0 : size.Y <= size.Z ? 1 : 2;
        float outward = MathF.Abs(part.outDir[thin]) > 0.1f ? part.outDir[thin] : (HomeBox(part).Centre - InnerBoundsLocal().Centre)[thin];

        List<Vector3> all = [Axis(thin) * (outward < 0 ? -1 : 1), part.outDir.Normalised];
        for (int i = 0; i < 3; i++)
            all.AddRange(Axis((thin + i) % 3), -Axis((thin + i) % 3));
        return [.. all.Where((way, i) => way != Vector3.Zero && all.Take(i).All(earlier => Vector3.Dot(earlier, way) <= 0.9f))];

        // Not Vector3.Zero.WithElement(axis, 1): once that runs hot, the optimiser of .NET 10.0 makes it (1, 0, 0) for every axis.
        static Vector3 Axis(int axis) => axis switch { 0 => Vector3.UnitX, 1 => Vector3.UnitY, _ => Vector3.UnitZ };
    }

    static List<Vector3> FaceSamples(Part part)
    {
        var points = WorldVertices(part.obj, withHidden: false, count => count / 8);
        int stride = Math.Max(1, (points.Count + 11) / 12);
        return [.. points.Where((_, i) => i % stride == 0), WorldBounds(part).Centre];
    }

    float OpenShare(Part part, List<Vector3> points, Vector3 direction)
    {
        var way = device.DirectionToWorld(direction);
        var hits = new List<RayHit>();
        return points.Count(IsOpen) / (float)points.Count;

        bool IsOpen(Vector3 point)
        {
            Rays.All(new Ray(point + 0.01f * way, way), hits);
            return !hits.Exists(hit => colliderPart.TryGetValue(hit.Collider, out var other) && other != part && other.inDevice);
        }
    }

    /// <summary>Of the first few candidates, the one that shows most of itself; in the first job simply the first.</summary>
    public Part? EasiestToSee(IReadOnlyList<Part> candidates) =>
        candidates.Count < 2 || index == 0 ? candidates.FirstOrDefault() : candidates.Take(6).MaxBy(SightScore);

    float SightScore(Part part)
    {
        var (directions, shares) = FaceOrder(part);
        float area = OutlineArea(part, directions[0]);
        float facing = MathF.Max(0, Vector3.Dot(ToCamera(device.Position), device.Rotation * directions[0]));
        return (1 + 0.3f * facing) * MathF.Sqrt(area) * shares[0] * (VisibleNow(part, 6) >= 0.45f ? 3 : 1);
    }

    /// <summary>What the part's box covers when it is seen along a direction of the device's frame.</summary>
    static float OutlineArea(Part part, Vector3 direction)
    {
        var size = part.box.Size * part.scale;
        return Vector3.Dot(new Vector3(size.Y * size.Z, size.X * size.Z, size.X * size.Y), Vector3.Abs(direction));
    }

    public bool InPlainView(Part part)
    {
        var at = world.Project(ShapeCentre(part, new Xf(part.obj.Position, part.obj.Rotation, part.obj.WorldScale.X)));
        return PickPart(at.X, at.Y) == part;
    }

    /// <summary>The part that the next move is about, other than those to skip. The ticks ask, so it allocates nothing.</summary>
    public Part? FindHintPart(List<Part>? skip = null)
    {
        if (lost || phase != Phase.Work)
            return null;
        if (benchPart != null)
            return skip?.Contains(benchPart) == true ? null : benchPart;

        Part? best = null;
        int bestRank = 0;
        foreach (var part in parts)
        {
            if (skip?.Contains(part) != true && HintRank(part) is var rank && rank > bestRank)
                (best, bestRank) = (part, rank);
        }
        return best;
    }

    /// <summary>Work on what is out comes before taking out, and that before fitting; 0 for a part that can't be moved now.</summary>
    int HintRank(Part part)
    {
        const int Fitting = 1, TakingOut = 10, Working = 100;
        if (!part.inDevice)
        {
            if (tearDone && !part.busy && HasIssue(part))
                return Working + 1;
            return !CanInstall(part) ? 0 : part.screw ? Fitting : Fitting + 1;
        }

        // The base may need work too, and whatever has been put back over it must then come off again.
        if (tearDone && part == LastWithIssue())
            return Working;
        if (!TearSet.Contains(part) || !CanRemove(part) || (tearDone && !parts.Exists(static other => other.inDevice && HasIssue(other))))
            return 0;
        if (part == Script.FirstToTakeOut)
            return TakingOut + 8;
        int ease = part.screw ? FacesCamera(part) && ScrewVisible(part) ? 3 : 0 : FacesCamera(part) ? 2 : 1;
        return TakingOut + ease + (part.screw || InPlainView(part) ? 4 : 0);
    }
}
