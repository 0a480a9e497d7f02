namespace Velmora.Bench;

// The pen, and the brush's way over a coat: its stamps, which samples they paint, and how they reach round an edge.
public sealed partial class PaintCoat
{
    /// <summary>
    /// The brush's radius as a share of the device, seen from the side that it paints, unless <see cref="HeadHalfWorld"/> sets it. With a larger
    /// one, a stroke covers more; with this one and <see cref="HeadHalf"/>, it is as wide as a fifth of the device.
    /// </summary>
    const float BRUSH_R = 0.125f;

    /// <summary>
    /// The share of the brush's radius within which a sample counts as brushed: hardly more than its head has. With a larger one, what lies
    /// beside a stroke and has another paint would count as the stroke's.
    /// </summary>
    const float CORE = 0.82f;

    /// <summary>The least alpha of the picture that looks painted. With a larger one, more of a stroke's soft rim counts as bare.</summary>
    const float Painted = 0.5f;

    readonly Vector2?[] lastDab = new Vector2?[6];

    /// <summary>The groups that paint has reached.</summary>
    readonly HashSet<int> touched = [];
    Stroke? stroke;
    Vector3? lastHit3;
    string? lastSide;

    /// <summary>The brush's radius in coat units, if it doesn't go by the device's size.</summary>
    float? headReach;

    /// <summary>The direction across the brush's head, in the world; without one the head turns with the stroke.</summary>
    public static Vector3? HeadAcrossWorld { get; set; }

    /// <summary>Half of the head's width, in the world; 0 for one that is as wide as suits the device.</summary>
    public static float HeadHalfWorld { get; set; }

    /// <summary>The place in the palette of the paint on the brush.</summary>
    public int pen { get; private set; }

    /// <summary>The pen's finish.</summary>
    public Vector4 Fx { get; private set; }

    /// <summary>How many samples the brush has given another colour so far, bare or not.</summary>
    public int Recoloured { get; private set; }

    public string? StrokeSide => part != null ? lastSide : stroke != null ? SIDES[stroke.side] : null;

    bool Live => !done && sweep < 0;
    Colour PenColour => Colour.Hex(colors[pen]);

    public void SetPen(int i) => pen = Maths.Clamp(i, 0, colors.Length - 1);

    /// <summary>A palette never shrinks.</summary>
    public void SetColors(int[]? c)
    {
        if (c != null && c.Length >= colors.Length)
            (colors, pushDue) = (c, true);
    }

    /// <summary>The palette has changed its order; <paramref name="placeNow"/> tells each paint's new place from its old one.</summary>
    public void Renumber(Func<int, int> placeNow)
    {
        SetPen(placeNow(pen));
        foreach (ref var sample in samples.AsSpan())
            sample.c = sample.c < 0 ? sample.c : Math.Max(placeNow(sample.c), 0);
    }

    public void SetFx(Vector4 fx)
    {
        Fx = fx;
        foreach (var material in targets)
            material.Set(FloodIds.Fx, fx);
    }

    /// <summary>Lifts the brush off the coat.</summary>
    public void Lift() => (stroke, lastHit3) = (null, null);

    /// <summary>One stamp. Answers "new" when it painted a bare sample, "paint" when it met the surface, and that not from its edge, else "no".</summary>
    /// <param name="cont">It goes on from the last stamp.</param>
    public string Brush(Ray ray, MeshRenderer? hitR, Vector3 hitPoint, Vector3 hitNormal, bool hasHit, bool cont)
    {
        // A stroke's plane follows what looks to its side by more than this. With a larger one, paint would land beside the brush on slopes.
        const float Follows = 0.3f;
        // A side that is seen more edge-on takes no stamp, which might land anywhere. With a larger one, strokes end sooner on what turns away.
        const float EdgeOn = 0.08f;
        // So many radii round the brush, its stamp is kept to the surface. A larger one takes longer; the stamp's own rim reaches almost as far.
        const float StampReach = 1.1f;
        if (!Live)
            return "no";
        var toRoot = ToRoot;
        var way = Vector3.TransformNormal(ray.Direction, toRoot).Normalised;
        var (hit, normal) = (Vector3.Transform(hitPoint, toRoot), Vector3.TransformNormal(hitNormal, toRoot).Normalised);
        headReach = HeadHalfWorld > 0 ? HeadHalfWorld * Vector3.TransformNormal(Vector3.UnitX, toRoot).Length() / HeadHalf : null;
        brushedFrom = -way;
        if (!cont)
            Lift();
        if (ChooseStroke(hasHit ? hitR : null, hit, normal, way) is not { } s)
            return "no";

        int axis = AxisOf(s.side);
        if (hasHit && Vector3.Dot(normal, SideDirs[s.side]) > Follows)
        {
            s.depth = hit[axis];
            if (hitR != null && gid.TryGetValue(hitR, out int group))
                touched.Add(group);
        }
        if (MathF.Abs(way[axis]) < EdgeOn)
            return "no";

        var eye = Vector3.Transform(ray.Origin, toRoot);
        var uv = TileUV(s.side, eye + (s.depth - eye[axis]) / way[axis] * way);
        var (from, to) = (s.last, InPicture(s.tile, uv));
        var under = hasHit
            ? Confine(s.tile, from ?? to, to, StampReach * R(s.side), HeightOn(s.side, lastHit3 ?? hit), HeightOn(s.side, hit))
            : Footprint.Anywhere;
        lastHit3 = hasHit ? hit : lastHit3;
        s.headN = HeadInTile(s.side, toRoot);
        Draw(s, from, to, ctx);
        Settle(under);
        s.last = to;
        dirty = anyPaint = true;

        bool fresh = false;
        if (part != null || SIDES[s.side] == face)
            fresh = MarkAlong(under, s.tile, ((from ?? to) - TileCorner(s.tile)) / T, uv);
        if (part != null && Paint3D)
            fresh |= WrapRound(s.side, hit, way);
        return fresh ? "new" : hasHit ? "paint" : "no";
    }

    /// <summary>The brush's radius on a side, in coat units.</summary>
    float Reach(int side) => headReach ?? BRUSH_R / TILE_PAD / MathF.Max(invS[AxisOf(side)], 1e-5f);

    /// <summary>The same in texels.</summary>
    float R(int side) => T * invS[AxisOf(side)] * Reach(side);

    /// <summary>A part's coat is brushed on the side that the surface faces, any other on the side that faces the eye.</summary>
    Stroke? ChooseStroke(MeshRenderer? met, Vector3 hit, Vector3 normal, Vector3 way)
    {
        if (part == null)
            return stroke ??= NewStroke(SideOf(-way));
        int side = SideOf(normal);
        if (!Mine(met) || (sideOnly >= 0 && side != sideOnly))
        {
            stroke?.last = null;
            lastHit3 = null;
            return null;
        }
        lastSide = SIDES[side];
        int tile = TileOf(side, hit);
        return stroke = stroke?.tile == tile ? stroke : NewStroke(tile);
    }

    /// <summary>One that follows another takes its bristles, and begins where that ended.</summary>
    Stroke NewStroke(int tile)
    {
        var begun = new Stroke(tile, stroke?.bristles ?? [.. Enumerable.Range(0, BRISTLES).Select(NewBristle)]);
        begun.depth = (centre + SideDirs[begun.side] * extent / 2)[AxisOf(begun.side)];
        begun.last = stroke != null && lastHit3 is { } ended ? InPicture(tile, TileUV(begun.side, ended)) : null;
        return begun;
    }

    /// <param name="byItself">The paint that reaches it without the brush.</param>
    /// <returns>Whether it was bare.</returns>
    bool Mark(ref Sample sample, int? byItself = null)
    {
        var (bare, brushed) = (sample.c < 0, byItself == null);
        (sample.c, sample.from, sample.round) = (byItself ?? pen, brushed ? sample.at : null, false);
        (Recoloured, mayCreep) = brushed ? (Recoloured + 1, samples.Length / CreepsToOneIn) : (Recoloured, mayCreep);
        touched.Add(sample.g);
        return bare;
    }

    /// <summary>Gives the samples on a stamp's way the pen's paint.</summary>
    /// <returns>Whether any was bare.</returns>
    bool MarkAlong(Footprint under, int tile, Vector2 from, Vector2 to)
    {
        var (move, within, fresh) = (to - from, CORE * R(tile % SIDES.Length) / T, false);
        float length2 = move.LengthSquared();
        foreach (ref var sample in samples.AsSpan())
        {
            if (sample.c == pen || sample.tile != tile)
                continue;
            float along = length2 > 1e-9f ? Maths.Clamp01(Vector2.Dot(sample.uv - from, move) / length2) : 0;
            // The head is flat: what it passes with its narrow side has no paint yet.
            if (Vector2.DistanceSquared(sample.uv, from + along * move) <= within * within && TexelAt(tile, sample.uv).W > Painted
                && Takes(under, tile, sample.uv))
                fresh |= Mark(ref sample);
        }
        return fresh;
    }

    /// <summary>The brush reaches round an edge, as far as its radius, onto the neighbouring sides that the eye sees.</summary>
    bool WrapRound(int side, Vector3 hit, Vector3 way)
    {
        // The eye sees a side that looks to it by this much. With a larger one, rims that show at a slant stay bare.
        const float Seen = 0.15f;
        // A sample's dab, in spacings of the samples or, if that is more, in radii of the brush. Larger ones colour more of what lies round it.
        const float OfSpacing = 0.9f, OfBrush = 0.45f;
        // The part's own rim is dabbed, too, from so near, so widely and so far apart, in radii of the brush. A larger distance paints rims that
        // the brush only comes near; larger dabs reach farther in from the rim; with larger gaps between them, they no longer run together.
        const float RimNear = 0.5f, RimDab = 0.5f, RimApart = 0.35f;
        var (reach, fresh) = (Reach(side), false);
        Span<bool> reaches = stackalloc bool[SIDES.Length];
        for (int other = 0; other < SIDES.Length; other++)
            reaches[other] = AxisOf(other) != AxisOf(side) && Vector3.Dot(-way, SideDirs[other]) >= Seen;
        foreach (ref var sample in samples.AsSpan())
        {
            if (sample.c == pen || !reaches[sample.side] || Vector3.DistanceSquared(sample.at, hit) > reach * reach)
                continue;
            fresh |= Mark(ref sample);
            Dab(sample.tile, sample.uv, HeightOn(sample.side, sample.at), MathF.Max(OfSpacing * stepPx[sample.side], OfBrush * R(sample.side)));
        }

        for (int other = 0; other < SIDES.Length && sideOnly < 0 && partBox.Size != Vector3.Zero; other++)
        {
            var (axis, uv) = (AxisOf(other), TileUV(other, hit));
            float plane = (SideDirs[other][axis] > 0 ? partBox.Max : partBox.Min)[axis];
            bool justDabbed = lastDab[other] is { } last && Vector2.Distance(last, uv) * T < RimApart * R(other);
            if (!reaches[other] || MathF.Abs(hit[axis] - plane) > RimNear * reach || justDabbed)
                continue;
            lastDab[other] = uv;
            Dab(other, uv, HeightOn(other, hit), RimDab * R(other), rim: SideDirs[other][axis] * (plane - centre[axis]));
        }
        return fresh;
    }

    /// <param name="height">How far out the surface lies there.</param>
    /// <param name="rim">The surface may lie as far out as that, and is left alone if it lies farther.</param>
    /// <returns>Where it may have left paint.</returns>
    Footprint Dab(int tile, Vector2 uv, float height, float radius, float? rim = null)
    {
        var at = InPicture(tile, uv);
        var under = Confine(tile, at, at, radius, height, rim ?? height);
        if (under.Misses && rim != null)
            return under;
        Load(ctx, tile, PenColour);
        ctx.fillStyle = dab.With(at, radius, PenColour);
        ctx.FillRect(at.X - radius, at.Y - radius, 2 * radius, 2 * radius);
        Settle(under);
        dirty = anyPaint = true;
        return under;
    }

    /// <summary>The brush's way over one side. Its points are texels of the picture.</summary>
    sealed class Stroke(int tile, Bristle[] bristles)
    {
        public readonly int tile = tile, side = tile % SIDES.Length;
        public readonly Bristle[] bristles = bristles;

        /// <summary>Where its plane lies on the side's axis.</summary>
        public float depth;

        /// <summary>The last stamp; none after the brush has left the part.</summary>
        public Vector2? last;

        /// <summary>The direction across the brush at the last stamp, and that of its head now.</summary>
        public Vector2? lastN, headN;
    }
}
