using static System.FormattableString;

namespace Velmora.Bench;

/// <summary>Asks, for points of one part's footprint, whether a face of another part lies just under it.</summary>
sealed class MountProbe
{
    readonly MountSweep sweep;
    readonly Part part;
    readonly List<RayHit> hits = [];

    /// <summary>The box round the part from its middle: across the way out in x and y, along it in z.</summary>
    readonly Vector3 half;
    readonly float gapMax, lowT, highT, reach, full;
    int dbgRays, dbgNoMine, dbgGap, dbgHost;

    public MountProbe(MountSweep sweep, Part part, Vector3 wayOut, Bounds box, List<Bounds> colliders)
    {
        (this.sweep, this.part, D, C0) = (sweep, part, wayOut, box.Centre);
        U = Vector3.Cross(D, MathF.Abs(D.Y) < 0.9f ? Vector3.Up : Vector3.Right).Normalised;
        V = Vector3.Cross(D, U).Normalised;
        half = Extent(box);
        Span = 2 * MathF.Max(half.X, half.Y);
        gapMax = MathF.Max(0.012f * sweep.DevSize, 0.12f * Span);
        lowT = colliders.Min(each => Middle(each).Z - Extent(each).Z);
        highT = colliders.Max(each => Middle(each).Z + Extent(each).Z);
        full = 2 * half.Z + sweep.DevSize;
        reach = Debugged ? full : MathF.Min(full, half.Z + 0.051f * sweep.DevSize - lowT + gapMax);
    }

    /// <summary>The part's middle, two axes across its footprint, and its way out.</summary>
    public Vector3 C0 { get; }
    public Vector3 U { get; }
    public Vector3 V { get; }
    public Vector3 D { get; }

    /// <summary>The longer side of the footprint.</summary>
    public float Span { get; }

    public bool Debugged => part.Id == Marks.MarkDebug;

    public string DebugLine => Invariant($"[marks dbg] {part.Id} d=({D.X:0.00}, {D.Y:0.00}, {D.Z:0.00}) span={Span:0.00} ")
        + Invariant($"gapMax={gapMax:0.000} rays={dbgRays} noMine={dbgNoMine} gap={dbgGap} host={dbgHost} hosts=");

    /// <summary>The point of the footprint at these shares of its two sides.</summary>
    public Vector3 At(float x, float y) => C0 + U * half.X * (2 * x - 1) + V * half.Y * (2 * y - 1);

    /// <summary>Whether a box lies where a ray could find a seat: it spares the rays of a part that has none under it.</summary>
    public bool HostUnder(Bounds box)
    {
        var window = new Bounds(new Vector3(-half.XY, lowT - gapMax), new Vector3(half.XY, highT)).Grown(0.001f * sweep.DevSize);
        return window.Overlaps(Bounds.Around(Middle(box), 2 * Extent(box)));
    }

    /// <summary>The face on which the part rests at that point of its footprint. Where something covers the part, there is none.</summary>
    public (Part host, RayHit hit)? Seat(float x, float y)
    {
        var ray = new Ray(At(x, y) + D * (half.Z + 0.05f * sweep.DevSize), -D);
        sweep.MarkRay(ray, reach, hits);
        if (reach < full && Tied(hits))
            sweep.MarkRay(ray, full, hits);
        if (hits.Count < 2)
            return null;

        dbgRays++;
        int next = 0;
        while (next < hits.Count && sweep.PartOf(hits[next]) == part)
            next++;
        if (next == 0 || next == hits.Count)
            dbgNoMine++;
        else if (hits[next].Distance - hits[next - 1].Distance > gapMax)
            dbgGap++;
        else if (sweep.PartOf(hits[next]) is { screw: false } host)
            return (host, hits[next]);
        else
            dbgHost++;
        return null;
    }

    static bool Tied(List<RayHit> sorted)
    {
        for (int i = 1; i < sorted.Count; i++)
        {
            if (sorted[i].Distance == sorted[i - 1].Distance)
                return true;
        }
        return false;
    }

    Vector3 Middle(Bounds box) => new(Vector3.Dot(box.Centre - C0, U), Vector3.Dot(box.Centre - C0, V), Vector3.Dot(box.Centre - C0, D));

    Vector3 Extent(Bounds box) =>
        new(Vector3.Dot(box.Extents, Vector3.Abs(U)), Vector3.Dot(box.Extents, Vector3.Abs(V)), Vector3.Dot(box.Extents, Vector3.Abs(D)));
}
