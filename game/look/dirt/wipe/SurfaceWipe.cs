using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Velmora.Look;

/// <summary>
/// Wipes in the part's own space: whatever texels lie under the tool, wherever they are on the layer. So it knows no seams. It also
/// rubs the wear off, takes the padding along, and gathers what came off for the bits that fly.
/// </summary>
sealed class SurfaceWipe(Dirt dirt)
{
    /// <summary>Faces that are seen flatter than this are walls, and fully so below the other.</summary>
    const float Wall = 0.45f, SteepWall = 0.15f;

    /// <summary>Added to the number of a texel that has one place and no padding, as most have: it alone is to be wiped.</summary>
    const int Plain = 1 << 30;

    PlaceGrid? w3Grid;
    float w3Spacing;
    int sideBits;
    Vector4 flown;
    ChangedTexels wiped, worn;

    public long Bytes => w3Grid?.Bytes ?? 0;

    bool Applies => !Dirt.Wipe3DOff && dirt is { atlas: true, insideOnly: false, Positions: not null };
    ToolReach Reach => dirt.Reach;

    public void Prepare()
    {
        if (w3Grid != null || !Applies)
            return;
        (w3Grid, w3Spacing) = dirt.Positions!.Filed ??= FileTexels(dirt.Positions);
        _ = Reach.Gutters;
        sideBits = BitOperations.Log2((uint)dirt.S);
    }

    (PlaceGrid, float) FileTexels(PositionMap positions)
    {
        var watch = Stopwatch.StartNew();
        float spacing = positions.Spacings(positions.Every(7), positions.IsSingle, 6000).DefaultIfEmpty(0.01f).Average();
        var places = new List<(int, Vector3)>(positions.Placed.Length);
        foreach (int texel in positions.Placed)
        {
            int mark = positions.IsSingle(texel) && positions.Gutters.Of(texel).IsEmpty ? Plain : 0;
            foreach (var place in positions.PlacesOf(texel))
                places.Add((texel | mark, place));
        }
        var grid = new PlaceGrid(places, MathF.Max(8 * spacing, 1e-5f));
        dirt.Say($"{positions.Placed.Length} texels filed by their place for the touches on the part (grid {grid.Edge:0.####}, "
            + $"step {spacing:0.####}, {grid.Boxes} boxes, {watch.ElapsedMilliseconds} ms)");
        return (grid, spacing);
    }

    /// <summary>False where it can't be done, and the stamp must be made flat.</summary>
    /// <param name="round">The touch and the strength; without a face, the stamp itself.</param>
    public bool Wipe3D(in RoundStamp round, ToolFace? face)
    {
        if (!Applies || !Reach.reachOn)
            return false;
        long start = Stopwatch.GetTimestamp();
        Prepare();
        var (touched, centre, dx, dy) = Locate(round.Centre);
        if (dx == default || dy == default || new Footprint(round, face, dx, dy) is not { Reach: > 0 } footprint)
            return false;

        Reach.touchWay = Reach.TouchWayOr(Reach.WayAt(touched), footprint.Normal);
        (wiped, worn) = (new(), new());
        Wipe(footprint, centre, keepsToFace: footprint.IsBlade && Dirt.BladeFaceFilter && Reach.touchWay != default);
        wiped.MarkOn(dirt.layer);
        worn.MarkOn(dirt.Wear!.Canvas);
        Dirt.Wipe3DCount++;
        Dirt.Wipe3DMs += Dirt.MsSince(start);
        return true;
    }

    public bool TakeFly(out float amount, out Colour colour)
    {
        bool isAny = flown.W > 1e-4f;
        amount = flown.W * 65536 / (dirt.S * dirt.S);
        if (!dirt.Texture.TryLookColour(out colour))
            colour = Colour.From(isAny ? Vector3.Clamp(flown.AsVector3() / flown.W, default, Vector3.One) : new Vector3(0.5f));
        flown = default;
        return isAny;
    }

    // The touched texel, the stamp's centre on the part, and the steps of one texel there. A stamp may lie beside the touch, as the
    // droplets of a spray do.
    (int, Vector3, Vector3, Vector3) Locate(Vector2 at)
    {
        if (Reach.Steps is var (touch, dx, dy))
        {
            var aside = at - touch - dirt.S * Vector2.Round((at - touch) / dirt.S);
            return (TexelAt(touch), Reach.reachC + aside.X * dx + aside.Y * dy, dx, dy);
        }
        return (TexelAt(at), Reach.reachC, Step(TexelAt(at), (1, 0)), Step(TexelAt(at), (0, 1)));

        int TexelAt(Vector2 place) => Maths.Clamp((int)place.X, 0, dirt.S - 1) + dirt.S * Maths.Clamp((int)place.Y, 0, dirt.S - 1);
    }

    // On the part, from a texel to the next one that way; zero where both its neighbours belong to some other piece.
    Vector3 Step(int texel, (int X, int Y) step)
    {
        var forward = To(step);
        return forward != default ? forward : -To((-step.X, -step.Y));

        Vector3 To((int, int) way)
        {
            var positions = dirt.Positions!;
            int other = TexelRings.Beside(texel, way, dirt.S);
            if (other < 0 || !positions.IsSingle(texel) || !positions.IsSingle(other))
                return default;
            var offset = positions.posMap[other] - positions.posMap[texel];
            return offset.Length() <= 6 * w3Spacing ? offset : default;
        }
    }

    // Fully compiled at once: the first stroke must not stutter.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Wipe(in Footprint footprint, Vector3 centre, bool keepsToFace)
    {
        var grid = w3Grid!;
        var touch = new Touch
        {
            Grid = grid,
            Texels = dirt.Texels,
            Wear = dirt.Wiping.WearsOnSurface ? dirt.Wear!.Canvas.img.Pixels : [],
            Centre = centre,
            KeepsToFace = keepsToFace,
            Positions = dirt.Positions!,
            Gutters = Reach.Gutters,
            Ways = Reach.HasView ? Reach.EnsureWipeWays().Packed : [],
            FromBack = Reach.BackTouchNow,
            Depth = footprint.IsBlade || dirt.Measures.Rests.HasLittle ? 0 : footprint.Depth,
            Away = -Dirt.T3(Reach.reachView),
            Behind = Vector3.Dot(footprint.Normal, Dirt.T3(Reach.reachView)) < 0 ? footprint.Normal : -footprint.Normal,
            Waves = MathF.Tau / (w3Spacing * dirt.S / 256),
            LeastLeft = dirt.LeastLeft,
            Way = -1,
            Seen = 1,
        };
        foreach (var (start, end) in grid.CubesNear(centre, footprint.Reach))
        {
            for (int first = start; first < end; first += 4)
            {
                var (x, y, z) = grid.FourPlaces(first);
                (x, y, z) = (x - Vector128.Create(centre.X), y - Vector128.Create(centre.Y), z - Vector128.Create(centre.Z));
                var taken = footprint.StrengthAt(x, y, z);
                uint wiped = Vector128.GreaterThan(taken, Vector128<float>.Zero).ExtractMostSignificantBits();
                // The last four may reach into the next stretch.
                for (wiped &= (1u << Math.Min(end - first, 4)) - 1; wiped != 0; wiped &= wiped - 1)
                {
                    int i = BitOperations.TrailingZeroCount(wiped);
                    WipeTexel(ref touch, first + i, taken[i]);
                }
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    void WipeTexel(ref Touch touch, int entry, float taken)
    {
        int filed = touch.Grid[entry], texel = filed & ~Plain;
        bool isPlain = filed != texel;
        taken = MathF.Min(taken * Facing(ref touch, texel, entry), 1);
        if (taken <= 0)
            return;
        Span<Vector4> texels = touch.Texels, wear = touch.Wear;
        var (positions, gutters) = (touch.Positions, touch.Gutters);
        // A texel with several places is wiped once, at the nearest.
        if (!isPlain && !positions.IsSingle(texel)
            && Vector3.DistanceSquared(touch.Grid.PlaceOf(entry), touch.Centre) > positions.NearestSq(texel, touch.Centre))
            return;
        bool hasWear = !wear.IsEmpty && wear[WearTexel(texel)].X < 0.999f;
        if (texels[texel].W <= 0 && !hasWear && (isPlain || Dirt.OldPad || !gutters.PadDusty(texels, texel)))
            return;

        if (touch is { Seen: < Wall, Depth: > 0 } && !touch.FromBack)
            taken *= DownWall(touch, touch.Grid.PlaceOf(entry));
        if (taken <= 0)
            return;
        taken = TexelMath.Taken(texels[texel].W, taken, touch.LeastLeft);
        bool takesPadding = texels[texel].W > 0 || !Dirt.OldPad;
        flown += texels[texel] * taken;
        Take(texels, texel, taken);
        Age(wear, texel, taken);
        if (isPlain)
            return;
        foreach (int pad in gutters.Of(texel))
        {
            Take(texels, pad, takesPadding ? taken : 0);
            Age(wear, pad, taken);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    float Facing(ref Touch touch, int texel, int entry)
    {
        // Neighbours mostly look the same way. From behind, the place counts as well.
        if (touch.Ways.IsEmpty)
            return 1;
        int way = touch.Ways[texel];
        if (way != touch.Way || touch.FromBack)
        {
            var faces = FaceWays.Unpacked(way);
            (touch.Way, touch.Facing) = (way, Facing(touch, faces, touch.Grid.PlaceOf(entry) - touch.Centre));
            touch.Seen = faces == default ? 1 : Vector3.Dot(Reach.reachView, faces);
        }
        return touch.Facing;
    }

    /// <summary>
    /// Over an edge, a tool reaches only a little way down the wall behind it, here more and there less: else the wall would have a clean band
    /// with a straight border.
    /// </summary>
    static float DownWall(in Touch touch, Vector3 place)
    {
        const float Long = 1 / 37f, Short = 1 / 11f, Shortest = 0.43f, Longest = 1.01f;
        float down = MathF.Max(Vector3.Dot(place - touch.Centre, touch.Away), Vector3.Dot(place - touch.Centre, touch.Behind));
        // Waves are dear, and decide nothing here.
        if (down <= 0.5f * Shortest * touch.Depth)
            return 1;
        if (down >= Longest * touch.Depth)
            return 0;
        float across = touch.Waves * (place.X + 0.8f * place.Y - 0.9f * place.Z), other = touch.Waves * (place.Z + 0.7f * place.Y + 0.6f * place.X);
        float uneven = 0.5f + 0.17f * (MathF.Sin(Long * across) + MathF.Sin(Long * other)) + 0.05f * MathF.Sin(Short * (across - other));
        float reach = touch.Depth * Maths.Lerp(0.4f + 0.3f * uneven, 1, TexelMath.Smooth(SteepWall, Wall, touch.Seen));
        return 1 - TexelMath.Smooth(0.5f * reach, reach, down);
    }

    float Facing(in Touch touch, Vector3 way, Vector3 offset)
    {
        float faces = Reach.IsOtherSide(way) ? 0 : Reach.FacingOf(way, offset, touch.FromBack);
        return touch.KeepsToFace && way != default
            ? faces * TexelMath.Smooth(0.45f, 0.7f, MathF.Abs(Vector3.Dot(Reach.touchWay, way))) : faces;
    }

    // A layer's side is a power of two, and dividing by it would be most of a stamp's time.
    (int X, int Y) Split(int texel) => (texel & (1 << sideBits) - 1, texel >> sideBits);

    int WearTexel(int texel) => (Split(texel).X >> 1) + (Split(texel).Y >> 1 << sideBits - 1);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    void Take(Span<Vector4> texels, int texel, float share)
    {
        ref var left = ref texels[texel];
        if (left.W <= 0)
            return;
        left *= 1 - share;
        wiped.Add(Split(texel).X, Split(texel).Y);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    void Age(Span<Vector4> wear, int texel, float share)
    {
        if (wear.IsEmpty)
            return;
        ref var rubbed = ref wear[WearTexel(texel)];
        float gain = share * (1 - rubbed.X);
        if (gain <= 1e-4f)
            return;
        rubbed = new Vector4(new Vector3(rubbed.X + gain), rubbed.W);
        worn.Add(Split(texel).X >> 1, Split(texel).Y >> 1);
    }

    // What all texels under one stamp have in common.
    ref struct Touch
    {
        public Span<Vector4> Texels, Wear;
        public PlaceGrid Grid;
        public PositionMap Positions;
        public Gutters Gutters;

        /// <summary>Empty while it isn't known from where the tool comes.</summary>
        public ReadOnlySpan<int> Ways;
        public Vector3 Centre;
        public bool KeepsToFace, FromBack;

        /// <inheritdoc cref="Dirt.LeastLeft"/>
        public float LeastLeft;

        /// <summary>The texel's before, and how well the tool sees it.</summary>
        public int Way;
        public float Facing, Seen;

        /// <summary>How deep the tool reaches; 0 where walls needn't be told apart.</summary>
        public float Depth;

        /// <summary>From the viewer, and from the touched face into the part; in the part's own frame.</summary>
        public Vector3 Away, Behind;

        /// <summary>Turns a length into the phase of a wave as long as a texel.</summary>
        public float Waves;
    }

    // The stamp carried from the layer onto the part, by the steps of one texel at the touch.
    readonly struct Footprint
    {
        readonly RoundStamp round;
        readonly ToolProfile profile;
        readonly bool isShaped;
        readonly Vector3 along, across;

        public Footprint(in RoundStamp round, ToolFace? shape, Vector3 dx, Vector3 dy)
        {
            float texel = (dx.Length() + dy.Length()) / 2;
            (this.round, Normal) = (round, Vector3.Cross(Vector3.Normalize(dx), Vector3.Normalize(dy)).Normalised);
            Depth = Reach = round.Radius * texel * Dirt.Wipe3DScale;
            if (shape is not { } face)
                return;

            Vector3 longWay = face.U.X * dx + face.U.Y * dy, shortWay = face.V.X * dx + face.V.Y * dy;
            var half = new Vector2(longWay.Length(), shortWay.Length()) * Dirt.Wipe3DScale;
            along = longWay.Normalised;
            across = Vector3.Cross(Normal, along).Normalised;
            (profile, isShaped) = (new ToolProfile(half, face, texel, round.AtCentre), true);
            Reach = half.X > 0 && half.Y > 0 ? half.Length() + profile.Feather : 0;
            IsBlade = face.Blade && !Dirt.OldScraper;
            Depth = IsBlade ? MathF.Max(half.Y * Dirt.BladeDepthK, 3 * texel) : MathF.Max(half.X, half.Y);
        }

        public Vector3 Normal { get; }
        public float Depth { get; }
        public float Reach { get; }
        public bool IsBlade { get; }

        /// <summary>At four offsets from its centre.</summary>
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public Vector128<float> StrengthAt(Vector128<float> x, Vector128<float> y, Vector128<float> z)
        {
            var square = x * x + y * y + z * z;
            var inside = Vector128.LessThanOrEqual(square, Vector128.Create(Reach * Reach))
                & Vector128.LessThanOrEqual(Vector128.Abs(Dot(Normal, x, y, z)), Vector128.Create(Depth));
            if (inside == Vector128<float>.Zero)
                return inside;
            return inside & (isShaped
                ? profile.StrengthAt(Dot(along, x, y, z), Dot(across, x, y, z))
                : round.Profile(Vector128.Sqrt(square) / Reach));
        }

        static Vector128<float> Dot(Vector3 axis, Vector128<float> x, Vector128<float> y, Vector128<float> z) =>
            x * axis.X + y * axis.Y + z * axis.Z;
    }
}
