using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Velmora.Look;

/// <summary>
/// For every texel of a layer, where on the part it lies, in the part's own frame. Texels that are neighbours on the layer may lie
/// far apart on the part, and the other way round: whatever must not show the layout's seams works on these places.
/// </summary>
sealed class PositionMap
{
    /// <summary>What <see cref="posState"/> says of a texel.</summary>
    public const byte Unplaced = 0, Single = 1, Shared = 3;

    /// <summary>A face that a shared texel shows much smaller than another does not count as one of its places.</summary>
    const float OwnShare = 0.2f;

    public readonly int S;
    public readonly Vector3[] posMap;
    public readonly byte[] posState;

    readonly int[] ownStart;
    readonly Vector3[] ownPos;
    Vector3[]? faceNormals, smoothNormals;
    Gutters? gutters;

    public PositionMap(List<DirtSurface> surfaces, int size, string name)
    {
        var watch = Stopwatch.StartNew();
        S = size;
        (posMap, posState, ownStart) = (new Vector3[Count], new byte[Count], new int[Count + 1]);
        (faceNormals, smoothNormals) = (new Vector3[Count], new Vector3[Count]);
        surfaces = surfaces.FindAll(surface => surface.HasUvs);
        var draft = new Draft(Count, MathF.Max(0.0001f, 0.08f * DirtSurface.BoxOf(surfaces).Size.Length()));
        var crumbs = new List<(DirtSurface Surface, int Face)>();
        foreach (var surface in surfaces)
        {
            for (int face = 0; face < surface.FaceCount; face++)
            {
                if (!Draw(surface, face, draft) && !TexelMath.IsDead(surface.UvsOf(face).A))
                    crumbs.Add((surface, face));
            }
        }
        foreach (var (surface, face) in crumbs)
            DrawCrumb(surface, face);
        long drawn = watch.ElapsedMilliseconds;

        int shared = posState.Count(Shared);
        ownPos = SortOutShared(draft);
        Placed = [.. Enumerable.Range(0, Count).Where(IsPlaced)];
        Box = Placed.Aggregate(Bounds.Empty, (box, texel) => box.With(posMap[texel]));
        Log.Info($"[dirt] {name}: reach map {watch.ElapsedMilliseconds} ms (texels drawn by {drawn} ms), {Placed.Length} texels placed, "
            + $"{shared} shared by far-apart faces ({posState.Count(Shared)} of them shown broadly on more than one, "
            + $"{ownPos.Length} places)");
    }

    public int Count => S * S;

    /// <summary>The texels that some face covers, in their order.</summary>
    public int[] Placed { get; }

    public Bounds Box { get; }

    /// <summary>What the tools work out from these places, once for every layer that lies the same way.</summary>
    public Gutters Gutters => gutters ??= new Gutters(this);

    /// <inheritdoc cref="Gutters"/>
    public FaceWays? Ways { get; set; }

    /// <inheritdoc cref="Gutters"/>
    public LayerPieces? Pieces { get; set; }

    /// <inheritdoc cref="Gutters"/>
    public (PlaceGrid Grid, float Spacing)? Filed { get; set; }

    public long Bytes => Count * (faceNormals == null ? 17L : 41L) + ownPos.Length * 12L + Placed.Length * 4L;

    public bool IsPlaced(int texel) => posState[texel] != Unplaced;
    public bool IsSingle(int texel) => posState[texel] == Single;

    /// <summary>Of four in a row.</summary>
    public bool AreFourSingle(int first) => Unsafe.ReadUnaligned<int>(ref posState[first]) == 0x01010101 * Single;

    /// <summary>The places of four single texels in a row.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public (Vector128<float> X, Vector128<float> Y, Vector128<float> Z) FourPlaces(int first)
    {
        var (a, b, c, d) = (posMap[first], posMap[first + 1], posMap[first + 2], posMap[first + 3]);
        return (Vector128.Create(a.X, b.X, c.X, d.X), Vector128.Create(a.Y, b.Y, c.Y, d.Y), Vector128.Create(a.Z, b.Z, c.Z, d.Z));
    }

    /// <summary>Of a placed texel.</summary>
    public ReadOnlySpan<Vector3> PlacesOf(int texel) =>
        IsSingle(texel) ? posMap.AsSpan(texel, 1) : ownPos.AsSpan(ownStart[texel], ownStart[texel + 1] - ownStart[texel]);

    public float NearestSq(int texel, Vector3 point)
    {
        float least = float.MaxValue;
        foreach (var place in PlacesOf(texel))
            least = MathF.Min(least, Vector3.DistanceSquared(place, point));
        return least;
    }

    /// <summary>Of the first face that placed the texel; zero without one, and once the normals are dropped.</summary>
    public Vector3 FaceNormal(int texel) => faceNormals?[texel] ?? default;

    /// <summary>From the mesh's own normals; zero where it has none.</summary>
    public Vector3 SmoothNormal(int texel) => smoothNormals?[texel] ?? default;

    /// <summary>The smooth normal, else the face's.</summary>
    public Vector3 Way3(int texel) => SmoothNormal(texel) is var smooth && smooth != default ? smooth : FaceNormal(texel);

    /// <summary>One that keeps its normals when this one drops them.</summary>
    public PositionMap Copy() => (PositionMap)MemberwiseClone();

    /// <summary>Only the painting and the reach check need them.</summary>
    public void DropNormals() => (faceNormals, smoothNormals) = (null, null);

    /// <summary>How far some of these texels lie from their right or lower neighbours on the part, where both are of the kind that counts.</summary>
    public List<float> Spacings(IEnumerable<int> texels, Func<int, bool> counts, int most, bool down = false)
    {
        int step = down ? S : 1;
        return
        [
            .. texels.Where(texel => (down ? texel + S < Count : texel % S < S - 1) && counts(texel) && counts(texel + step))
                .Select(texel => Vector3.Distance(posMap[texel], posMap[texel + step])).Where(distance => distance > 0).Take(most),
        ];
    }

    public IEnumerable<int> Every(int stride) => Enumerable.Range(0, (Count + stride - 1) / stride).Select(step => step * stride);

    public bool[] PlacedFlags() => Array.ConvertAll(posState, state => state != Unplaced);

    public PlaceGrid GridOf(IEnumerable<int> texels, float edge) => new([.. texels.Select(texel => (texel, posMap[texel]))], edge);

    // Whether it covers the centre of any texel.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    bool Draw(DirtSurface surface, int face, Draft draft)
    {
        var cover = surface.TexelsOf(face, S);
        var (a, b, c) = surface.Corners(face);
        var (normalA, normalB, normalC) = surface.NormalsOf(face);
        Vector3 winding = surface.Winding(face), normal = surface.Normal(face);
        float area = winding.Length() / MathF.Abs(cover.Det);
        bool covers = false;
        foreach (var (x, y, weights) in cover)
        {
            covers = true;
            int texel = TexelMath.Wrapped(x, y, S);
            var place = TriangleCover.Mix(weights, a, b, c);
            draft.MaxArea[texel] = MathF.Max(draft.MaxArea[texel], area);
            if (!IsPlaced(texel))
            {
                (posState[texel], draft.NearArea[texel], faceNormals![texel]) = (Single, area, normal);
            }
            else if (draft.AreNear(place, posMap[texel]))
            {
                draft.NearArea[texel] = MathF.Max(draft.NearArea[texel], area);
                // Of two faces that look the same way, the outer one is seen.
                if (Vector3.Dot(normal, faceNormals![texel]) <= 0.7f || Vector3.Dot(normal, place - posMap[texel]) <= 0.0001f)
                    continue;
            }
            else
            {
                posState[texel] = Shared;
                if (area >= OwnShare * draft.MaxArea[texel])
                    draft.Extras.Add((texel, place, area));
                continue;
            }
            posMap[texel] = place;
            smoothNormals![texel] = TriangleCover.Mix(weights, normalA, normalB, normalC).Normalised;
        }
        return covers;
    }

    // A face that slips between the texels' centres takes the free ones under it. An engraved letter is all such faces, and would
    // else show the padding of some other piece, which no stroke over the letter wipes.
    void DrawCrumb(DirtSurface surface, int face)
    {
        var (uvA, uvB, uvC) = surface.UvsOf(face);
        var (a, b, c) = surface.Corners(face);
        int steps = Math.Min(S, 1 + (int)(S * (Vector2.Distance(uvA, uvB) + Vector2.Distance(uvA, uvC) + Vector2.Distance(uvB, uvC)) / 2));
        for (int sample = 0; sample < 3 * steps; sample++)
        {
            // From each corner to the middle of the opposite edge.
            float along = (sample / 3 + 0.5f) / steps;
            var weights = new Vector3(along / 2).WithElement(sample % 3, 1 - along);
            int texel = Dirt.TexelOf(uvA * weights.X + uvB * weights.Y + uvC * weights.Z, S);
            if (IsPlaced(texel))
                continue;
            (posState[texel], posMap[texel]) = (Single, TriangleCover.Mix(weights, a, b, c));
            (faceNormals![texel], smoothNormals![texel]) = (surface.Normal(face), surface.Outward(face).Normalised);
        }
    }

    Vector3[] SortOutShared(Draft draft)
    {
        var extras = draft.Extras.OrderBy(extra => extra.Texel).ToList();
        var places = new List<Vector3>();
        for (int texel = 0, next = 0; texel < Count; texel++)
        {
            int first = ownStart[texel] = places.Count;
            if (posState[texel] != Shared)
                continue;
            float least = OwnShare * draft.MaxArea[texel];
            if (draft.NearArea[texel] >= least)
                places.Add(posMap[texel]);
            for (; next < extras.Count && extras[next].Texel == texel; next++)
            {
                bool isKnown = false;
                for (int known = first; known < places.Count; known++)
                    isKnown |= draft.AreNear(places[known], extras[next].Place);
                if (extras[next].Area >= least && !isKnown)
                    places.Add(extras[next].Place);
            }
            if (places.Count != first + 1)
                continue;
            (posMap[texel], posState[texel]) = (places[first], Single);
            places.RemoveAt(first);
        }
        ownStart[Count] = places.Count;
        return [.. places];
    }

    // Areas are those that one texel covers on the part.
    sealed class Draft(int count, float far)
    {
        public float[] MaxArea { get; } = new float[count];
        public float[] NearArea { get; } = new float[count];
        public List<(int Texel, Vector3 Place, float Area)> Extras { get; } = [];

        public bool AreNear(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) <= far * far;
    }
}
