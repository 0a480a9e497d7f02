namespace Velmora.Bench;

// How paint gets onto a coat: the brush's stamps, and the creep from painted samples to their neighbours.
public sealed partial class PaintCoat
{
    const int BRISTLES = 14, MostFilledAtOnce = 40;

    /// <summary>How far paint creeps from where the brush was, in samples. Round an edge it goes no farther than half a brush.</summary>
    const float Creeps = 3;

    /// <summary>The share of the brush's radius within which a sample counts as brushed.</summary>
    const float CORE = 0.82f;

    /// <summary>The least alpha of the picture that looks painted.</summary>
    const float Painted = 0.5f;

    /// <summary>Half of the flat head's width in radii of the brush, and its thickness against its width.</summary>
    const float HeadHalf = 0.8f, HeadDepth = 0.8f;

    readonly SolidPaint ink = new(Colour.White);
    readonly DabPaint dab = new();
    readonly List<Blot> growing = [];
    readonly Vector2?[] lastDab = new Vector2?[6];

    /// <summary>The groups that paint has reached.</summary>
    readonly HashSet<int> touched = [];
    Stroke? stroke;
    Vector3? lastHit3;

    /// <summary>How many samples the paint may still creep to, until the brush paints on: a tenth of all.</summary>
    int mayCreep;

    /// <summary>The way from the coat to the eye at the last stamp.</summary>
    Vector3 brushedFrom;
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

    /// <summary>One stamp. Answers "new" when it painted a bare sample, "paint" when it met the surface at all, else "no".</summary>
    /// <param name="cont">It goes on from the last stamp.</param>
    public string Brush(Ray ray, MeshRenderer? hitR, Vector3 hitPoint, Vector3 hitNormal, bool hasHit, bool cont)
    {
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
        if (hasHit && Vector3.Dot(normal, SideDirs[s.side]) > 0.3f)
        {
            s.depth = hit[axis];
            if (hitR != null && gid.TryGetValue(hitR, out int group))
                touched.Add(group);
        }
        if (MathF.Abs(way[axis]) < 0.08f)
            return "no";

        var eye = Vector3.Transform(ray.Origin, toRoot);
        var uv = TileUV(s.side, eye + (s.depth - eye[axis]) / way[axis] * way);
        var (from, to) = (s.last, InPicture(s.tile, uv));
        var under = hasHit
            ? Confine(s.tile, from ?? to, to, 1.1f * R(s.side), HeightOn(s.side, lastHit3 ?? hit), HeightOn(s.side, hit))
            : default;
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

    /// <summary>
    /// Lets the pen's paint creep a little beyond what was brushed, and answers how many samples it reached: into gaps, where most of what is
    /// near has paint, and round edges, onto rims and slopes. What lies plainly before the player waits for the brush, and so does all that is
    /// farther from where that was, whatever way the paint might take: it would cover most of a small part after one stroke.
    /// </summary>
    public int AutoFill()
    {
        if (near == null || !Live)
            return 0;
        int filled = 0;
        for (int i = 0; i < samples.Length && filled < MostFilledAtOnce && mayCreep > 0; i++)
        {
            if (!IsBare(samples[i]) || CreepsFrom(i) is not var (from, round))
                continue;
            ref var sample = ref samples[i];
            Mark(ref sample, byItself: pen);
            (sample.from, sample.round) = (from, round);
            Patch(sample, PenColour, 0.25f, 0.012f * filled++);
            mayCreep--;
        }
        return filled;
    }

    /// <summary>The nearest brushed place from which the pen's paint creeps to a bare sample, and whether it comes round an edge.</summary>
    (Vector3 from, bool round)? CreepsFrom(int bare)
    {
        const float Plainly = 0.5f;
        ref readonly var sample = ref samples[bare];
        bool turnsAway = Vector3.Dot(SideDirs[sample.side], brushedFrom) < Plainly;
        float reach = MathF.Min(Creeps * step3[sample.side], turnsAway ? HeadHalf * Reach(sample.side) + step3[sample.side] / 2 : float.PositiveInfinity);
        var (painted, round, from, nearest) = (0, false, (Vector3?)null, reach);
        foreach (int i in near![bare])
        {
            ref readonly var other = ref samples[i];
            painted += IsBare(other) ? 0 : 1;
            if (other.c != pen || other.from is not { } brushed || Vector3.Distance(brushed, sample.at) is var way && way > reach)
                continue;
            round |= other.round || other.side != sample.side;
            (nearest, from) = way <= nearest ? (way, brushed) : (nearest, from);
        }
        return from is { } place && ((turnsAway && round) || 2 * painted > near[bare].Count) ? (place, round) : null;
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

    static Bristle NewBristle(int i)
    {
        float offset = 0.78f * (2 * (i + 0.5f) / BRISTLES - 1 + 0.05f * (Chance.Value - 0.5f));
        return new Bristle(offset, (MathF.Abs(offset) <= 0.6f ? Chance.Between(1.3f, 2) : Chance.Between(0.6f, 1.1f)) / 7);
    }

    static Vector2? HeadInTile(int side, in Matrix4x4 toRoot)
    {
        var (across, (u, v)) = (Vector3.TransformNormal(HeadAcrossWorld ?? Vector3.Zero, toRoot), TileAxes(side));
        var head = new Vector2(across[u], across[v]);
        return head.LengthSquared() > 1e-8f ? head.Normalised : null;
    }

    /// <param name="byItself">The paint that reaches it without the brush.</param>
    /// <returns>Whether it was bare.</returns>
    bool Mark(ref Sample sample, int? byItself = null)
    {
        var (bare, brushed) = (sample.c < 0, byItself == null);
        (sample.c, sample.from, sample.round) = (byItself ?? pen, brushed ? sample.at : null, false);
        (Recoloured, mayCreep) = brushed ? (Recoloured + 1, samples.Length / 10) : (Recoloured, mayCreep);
        touched.Add(sample.g);
        return bare;
    }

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

    /// <summary>The brush reaches round an edge, onto the neighbouring sides that the eye sees.</summary>
    bool WrapRound(int side, Vector3 hit, Vector3 way)
    {
        var (reach, fresh) = (Reach(side), false);
        Span<bool> reaches = stackalloc bool[SIDES.Length];
        for (int other = 0; other < SIDES.Length; other++)
            reaches[other] = AxisOf(other) != AxisOf(side) && Vector3.Dot(-way, SideDirs[other]) >= 0.15f;
        foreach (ref var sample in samples.AsSpan())
        {
            if (sample.c == pen || !reaches[sample.side] || Vector3.DistanceSquared(sample.at, hit) > reach * reach)
                continue;
            fresh |= Mark(ref sample);
            Dab(sample.tile, sample.uv, HeightOn(sample.side, sample.at), MathF.Max(0.9f * stepPx[sample.side], 0.45f * R(sample.side)));
        }

        for (int other = 0; other < SIDES.Length && sideOnly < 0 && partBox.Size != Vector3.Zero; other++)
        {
            var (axis, uv) = (AxisOf(other), TileUV(other, hit));
            float plane = (SideDirs[other][axis] > 0 ? partBox.Max : partBox.Min)[axis];
            bool justDabbed = lastDab[other] is { } last && Vector2.Distance(last, uv) * T < 0.35f * R(other);
            if (!reaches[other] || MathF.Abs(hit[axis] - plane) > reach / 2 || justDabbed)
                continue;
            lastDab[other] = uv;
            Dab(other, uv, HeightOn(other, hit), 0.5f * R(other), rim: SideDirs[other][axis] * (plane - centre[axis]));
        }
        return fresh;
    }

    /// <summary>Readies a canvas for drawing in one tile.</summary>
    void Load(Canvas2D canvas, int tile, Colour colour, Comp op = Comp.SourceOver)
    {
        ink.pm = CanvasPaint.Pm(colour);
        canvas.Clip = new RectInt(tile % 3 * T, tile / 3 * T, T, T).Within(new RectInt(0, 0, canvas.W, canvas.H));
        (canvas.fillStyle, canvas.strokeStyle, canvas.op, canvas.globalAlpha, canvas.roundCap) = (ink, ink, op, 1, false);
    }

    void Draw(Stroke s, Vector2? from, Vector2 to, Canvas2D into)
    {
        Load(into, s.tile, PenColour);
        if (FlatBrush)
            DrawFlat(s, from, to, into);
        else
            DrawRound(s, from, to, into);
    }

    void DrawFlat(Stroke s, Vector2? from, Vector2 to, Canvas2D into)
    {
        var (radius, move) = (R(s.side), to - (from ?? to));
        float half = HeadHalf * radius;
        var across = s.headN ?? AcrossMove(s, move);
        var before = s.lastN ?? across;
        s.lastN = across;
        if (from is not { } start)
        {
            Disc(into, to, 0.9f * half, alpha: 0.5f);
            Disc(into, to, 0.7f * half, alpha: 1);
            return;
        }
        if (move.Length() < 0.5f)
            return;

        Band(1.1f * half, alpha: 0.35f);
        Band(half, alpha: 1);
        foreach (var (offset, width) in s.bristles)
            Line(into, start + radius * offset * before, to + radius * offset * across, radius * width);
        // A head without thickness that is drawn along its own edge would count its samples as painted and leave no mark on them.
        if (s.headN == null)
            return;
        into.BeginPath();
        into.Ellipse(to.X, to.Y, half, HeadDepth * half, MathF.Atan2(across.Y, across.X), 0, MathF.Tau);
        into.FillPath();
        Line(into, start, to, 2 * HeadDepth * half);

        void Band(float reach, float alpha)
        {
            into.globalAlpha = alpha;
            Polygon(into, start - reach * before, start + reach * before, to + reach * across, to - reach * across);
        }
    }

    /// <summary>A short move turns the head only partly.</summary>
    Vector2 AcrossMove(Stroke s, Vector2 move)
    {
        if (move.Length() < 0.5f)
            return s.lastN ?? Vector2.UnitX;
        var across = new Vector2(-move.Y, move.X).Normalised;
        if (s.lastN is not { } before)
            return across;
        return (Maths.Clamp01(move.Length() / (0.6f * R(s.side))) * (Vector2.Dot(across, before) < 0 ? -across : across) + before).Normalised;
    }

    void DrawRound(Stroke s, Vector2? from, Vector2 to, Canvas2D into)
    {
        float radius = R(s.side);
        if (from is not { } start || Vector2.Distance(start, to) < 0.5f)
        {
            Disc(into, to, radius, alpha: 0.45f);
            Disc(into, to, 0.8f * radius, alpha: 1);
            return;
        }
        (into.op, into.roundCap) = (Comp.DestinationOver, true);
        Line(into, start, to, 1.6f * radius);
        (into.op, into.roundCap) = (Comp.SourceOver, false);
        var along = (to - start).Normalised;
        var (across, overlap) = (new Vector2(-along.Y, along.X), MathF.Min(Vector2.Distance(start, to), 1.5f) * along);
        foreach (var (offset, width) in s.bristles)
            Line(into, start - overlap + radius * offset * across, to + radius * offset * across, radius * width);
    }

    static void Disc(Canvas2D into, Vector2 at, float radius, float alpha)
    {
        into.globalAlpha = alpha;
        into.BeginPath();
        into.Arc(at.X, at.Y, radius, 0, MathF.Tau);
        into.FillPath();
    }

    static void Line(Canvas2D into, Vector2 from, Vector2 to, float width)
    {
        into.lineWidth = width;
        into.BeginPath();
        into.MoveTo(from.X, from.Y);
        into.LineTo(to.X, to.Y);
        into.StrokePath();
    }

    static void Polygon(Canvas2D into, params ReadOnlySpan<Vector2> corners)
    {
        into.BeginPath();
        into.MoveTo(corners[0].X, corners[0].Y);
        foreach (var corner in corners[1..])
            into.LineTo(corner.X, corner.Y);
        into.FillPath();
    }

    /// <param name="rim">The surface may lie as far out as that, and is left alone if it lies farther.</param>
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

    void Patch(in Sample q, Colour col, float dur, float delay) =>
        growing.Add(new Blot(q.tile, InPicture(q.tile, q.uv), MathF.Max(0.6f * stepPx[q.side], 2), col, clock + delay, dur));

    void Grow()
    {
        for (int i = 0; i < growing.Count; i++)
        {
            var blot = growing[i];
            if (blot.Start > clock)
                continue;
            float left = 1 - Maths.Clamp01((clock - blot.Start) / blot.Seconds);
            // It closes what is bare, and leaves what lies beside that its colour.
            Load(ctx, blot.Tile, blot.Colour, Comp.DestinationOver);
            Disc(ctx, blot.At, 1.35f * blot.Radius * (1 - left * left), alpha: 1);
            dirty = anyPaint = true;
            if (left <= 0)
                growing.RemoveAt(i--);
        }
    }

    /// <summary>So that the player's first stroke doesn't wait for the compiler.</summary>
    void Warm()
    {
        var (scratch, trial) = (new Canvas2D(96, 96), new Stroke(0, [new Bristle(0, 1 / 7f)]) { headN = Vector2.UnitX });
        Draw(trial, null, new Vector2(40, 40), scratch);
        Draw(trial, new Vector2(40, 40), new Vector2(60, 52), scratch);
    }

    /// <summary>Both in radii of the brush.</summary>
    readonly record struct Bristle(float Offset, float Width);

    readonly record struct Blot(int Tile, Vector2 At, float Radius, Colour Colour, float Start, float Seconds);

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
