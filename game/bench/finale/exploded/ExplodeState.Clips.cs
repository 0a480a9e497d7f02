namespace Velmora.Bench;

// The boxes that stand for the parts, and whether two parts pass through each other. All of it is in the inner node's frame.
public sealed partial class ExplodeState
{
    const float SampleEvery = 0.06f;

    readonly List<float> ts = [];
    readonly Dictionary<ExPart, HashSet<Part>> reqOf = [];

    /// <summary>What was wrong with the last pair that clipped.</summary>
    (ExPart? slider, float t, float gone, float need, float drift) why;

    float InnerR => R / MathF.Max(MathF.Abs(level.inner.WorldScale.X), 1e-5f);
    float tol;

    string Why => why.slider == null ? FormattableString.Invariant($"meet@{why.t:0.00}") : FormattableString.Invariant(
        $"{why.slider.p.Id} off {why.gone:0.000}/{why.need:0.000} perp {why.drift:0.000} tol {tol:0.000} @{why.t:0.00}");

    /// <summary>A few thousand vertices that show the shape of a mesh; none of a plain one.</summary>
    public static Vector3[]? ExShape(Mesh? mesh)
    {
        if (mesh is not { VertexCount: >= 200 })
            return null;
        int step = Math.Max(1, mesh.VertexCount / 3000);
        var samples = new Vector3[(mesh.VertexCount + step - 1) / step];
        var positions = mesh.Positions;
        for (int i = 0; i < samples.Length; i++)
            samples[i] = positions[i * step];
        return samples;
    }

    void BuildBoxes(ExPart e)
    {
        var union = Bounds.Empty;
        foreach (var renderer in e.p.obj.AllUnder<MeshRenderer>())
        {
            if (renderer is not { Enabled: true, Mesh: { } mesh } || Marks.IsMark(renderer.Node))
                continue;
            var toInner = renderer.Node.LocalToWorld * level.inner.WorldToLocal;
            var box = mesh.Bounds.Transformed(toInner);
            union = union.With(box);
            if (box.Size.Length() > InnerR && FilledCells(mesh, toInner, box) is { Count: > 0 and <= 18 } cells)
                cells.ForEach(cell => AddBox(e, cell.Centre, cell.Extents + new Vector3(0.01f * InnerR), 1));
            else
                AddBox(e, box.Centre, box.Extents, 0.94f);
        }
        SetHinge(e, union.IsEmpty ? Bounds.Around(level.inner.PointToLocal(e.bounds.Centre), Vector3.Zero) : union);
    }

    /// <summary>A large mesh in three by three by three cells: a frame or a cord is mostly air.</summary>
    static List<Bounds> FilledCells(Mesh mesh, Matrix4x4 toInner, Bounds box)
    {
        var cells = Enumerable.Repeat(Bounds.Empty, 27).ToList();
        var perCell = new Vector3(3) / Vector3.Max(box.Size, new Vector3(1e-6f));
        foreach (var vertex in ExShape(mesh) ?? [])
        {
            var point = Vector3.Transform(vertex, toInner);
            var at = Vector3.Clamp((point - box.Min) * perCell, Vector3.Zero, new Vector3(2));
            int cell = (int)at.X + 3 * (int)at.Y + 9 * (int)at.Z;
            cells[cell] = cells[cell].With(point);
        }
        return cells.FindAll(cell => !cell.IsEmpty);
    }

    void AddBox(ExPart e, Vector3 c, Vector3 h, float shrink)
    {
        if (e.boxes.Exists(box => Holds(box.Raw, h, box.C - c)))
            return;
        e.boxes.RemoveAll(box => Holds(h, box.Raw, box.C - c));
        e.boxes.Add(new(c, Vector3.Max(Vector3.Zero, h * shrink - new Vector3(tol / 4)), h));

        static bool Holds(Vector3 outer, Vector3 inner, Vector3 apart) =>
            Vector3.LessThanOrEqualAll(Vector3.Abs(apart), outer - inner + new Vector3(0.0001f));
    }

    /// <summary>The way out and the way home; while the parts hang out, nothing new can meet.</summary>
    void Times()
    {
        ts.Clear();
        for (float t = ExplodeCurves.EX_POP_AT; t <= view.exDmax + 0.601f; t += SampleEvery)
            ts.Add(t);
        for (float t = view.exBackAt; t <= view.exSnapAt + 0.001f; t += SampleEvery)
            ts.Add(t);
    }

    float ShareAt(ExPart e, float t) => view.ExK(e.delay, e.clickAt, e.clickLen, t);

    Vector3 OffAt(ExPart e, float t) => e.slot * ShareAt(e, t);

    (Vector3 c, Vector3 h) BoxAt(ExPart e, ExPart.Hull box, float t)
    {
        float k = ShareAt(e, t);
        if (!e.Swings)
            return (box.C + e.slot * k, box.H);
        var turn = Maths.AngleAxis(e.hingeDeg * Maths.Clamp01(k), e.hingeAxis);
        return (e.slot * k + e.hingePivot + turn * (box.C - e.hingePivot), Turned(box.H, turn));
    }

    /// <summary>The direction in which it can leave its seat, which the plan's own direction doesn't change.</summary>
    Vector3 Way(ExPart e) => (PlannedDir(e) != null && OwnDir(e) is { } own ? own
        : e.slot0.LengthSquared() > 1e-10f ? e.slot0 : level.inner.DirectionToLocal(OutW(e))).Normalised;

    /// <summary>Whether b must come off before a can.</summary>
    bool Requires(ExPart a, ExPart b)
    {
        if (!reqOf.TryGetValue(a, out var before))
        {
            reqOf[a] = before = [];
            Walk(a.p);
        }
        return before.Contains(b.p);

        void Walk(Part part)
        {
            foreach (var need in Needs(part).Where(need => list.Exists(e => e.p == need) && before.Add(need)))
                Walk(need);
        }
    }

    static bool Overlap(Vector3 apart, Vector3 reach) => Vector3.LessThanAll(Vector3.Abs(apart), reach);

    static Bounds PathOf(ExPart e, Vector3 c, Vector3 h)
    {
        var end = c + e.slot * EX_OVER_K;
        return new Bounds(Vector3.Min(c, end) - h, Vector3.Max(c, end) + h);
    }

    static void Swept(ExPart e) => e.swept = e.boxes.Aggregate(Bounds.Empty, (all, box) =>
        all.With(PathOf(e, box.C, box.H + new Vector3(e.Swings ? box.H.Length() + Vector3.Distance(box.C, e.hingePivot) : 0))));

    bool Clips(ExPart a, ExPart b)
    {
        if (a == b || !a.swept.Overlaps(b.swept))
            return false;
        bool straight = !a.Swings && !b.Swings;
        foreach (var ofA in a.boxes)
        {
            foreach (var ofB in b.boxes)
            {
                bool clips = Overlap(ofA.C - ofB.C, ofA.H + ofB.H + new Vector3(2 * tol))
                    ? straight && !SlidesOff(a, ofA, b, ofB) && !SlidesOff(b, ofB, a, ofA)
                    : (!straight || PathOf(a, ofA.C, ofA.H).Overlaps(PathOf(b, ofB.C, ofB.H))) && Meet(a, ofA, b, ofB);
                if (clips)
                    return true;
            }
        }
        return false;
    }

    /// <summary>Of boxes that are apart at home. The stretch between two samples counts too.</summary>
    bool Meet(ExPart a, ExPart.Hull ofA, ExPart b, ExPart.Hull ofB)
    {
        Vector3? before = null;
        foreach (float t in ts)
        {
            var (one, other) = (BoxAt(a, ofA, t), BoxAt(b, ofB, t));
            var apart = one.c - other.c;
            var was = before ?? apart;
            if (Overlap((apart + was) / 2, one.h + other.h + Vector3.Abs(apart - was) / 2))
            {
                why = (null, t, 0, 0, 0);
                return true;
            }
            before = apart;
        }
        return false;
    }

    /// <summary>Of boxes that touch at home: a keeps to its own way until it is clear of b.</summary>
    bool SlidesOff(ExPart a, ExPart.Hull ofA, ExPart b, ExPart.Hull ofB)
    {
        if (Requires(a, b))
            return false;
        var way = Way(a);
        float need = Vector3.Dot(way, ofB.C - ofA.C) + Along(ofA.H + ofB.H, way);
        foreach (float t in ts)
        {
            var moved = OffAt(a, t) - OffAt(b, t);
            float gone = Vector3.Dot(way, moved);
            float drift = (moved - way * gone).Length();
            if (gone >= need || (gone >= -tol && drift <= tol))
                continue;
            why = (a, t, gone, need, drift);
            return false;
        }
        return true;
    }

    /// <summary>A part that lies inside an outer one goes no further along that one's way than it does itself.</summary>
    void LimitNested()
    {
        foreach (var inner in list.Where(e => !e.Pinned && e.slot0.Length() > 1e-5f).OrderBy(e => e.lay))
        {
            foreach (var outer in list.Where(e =>
                e.lay < inner.lay && inner.boxes.Exists(box => e.boxes.Exists(cover => Inside(box, cover)))))
            {
                var way = Way(outer);
                var (goes, limit) = (Vector3.Dot(way, inner.slot), Vector3.Dot(way, outer.slot) - 0.03f * InnerR);
                if (goes > limit && goes > 0)
                    inner.scale *= MathF.Max(0, limit) / goes;
            }
        }

        static bool Inside(ExPart.Hull box, ExPart.Hull cover)
        {
            var shared = Vector3.Min(box.C + box.H, cover.C + cover.H) - Vector3.Max(box.C - box.H, cover.C - cover.H);
            return Volume(Vector3.Max(shared, Vector3.Zero)) > 0.5f * MathF.Max(Volume(2 * box.H), 1e-9f);
        }

        static float Volume(Vector3 size) => size.X * size.Y * size.Z;
    }

    /// <summary>How far the device must rise so that nothing dips into the desk, and from when to when.</summary>
    void LiftOffDesk()
    {
        float floor = MathF.Min(BenchWorld.DeskTop + 0.04f * R, Lowest(0, level.inner.LocalToWorld));
        float first = -1, latest = 0;
        for (float t = 0; t <= view.exLen + 0.001f; t += 0.04f)
        {
            var (rotation, position, _) = view.ExPose(t);
            float dip = floor - Lowest(t, level.inner.LocalToParent * Maths.Trs(position, rotation, level.device.WorldScale));
            // At rest the lowest point is the floor itself, give or take the rounding.
            if (dip is not > 1e-4f)
                continue;
            view.exTable = MathF.Max(view.exTable, dip + 0.02f * R);
            (first, latest) = (first < 0 ? t : first, t);
        }
        if (view.exTable > 0)
            (view.exTableRise, view.exTableFall) = (Maths.Clamp(first, 0.12f, 0.45f), MathF.Min(latest + 0.04f, view.exLen - 0.3f));
    }

    float Lowest(float t, Matrix4x4 toWorld)
    {
        float lowest = float.MaxValue;
        foreach (var e in list)
        {
            foreach (var box in e.boxes)
            {
                var (c, h) = BoxAt(e, box, t);
                lowest = MathF.Min(lowest, new Bounds(c - h, c + h).Transformed(toWorld).Min.Y);
            }
        }
        return lowest;
    }
}
