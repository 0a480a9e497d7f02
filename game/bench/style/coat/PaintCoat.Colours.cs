using System.Runtime.CompilerServices;

namespace Velmora.Bench;

// Which renderers a coat paints, judged by their colours and areas.
public sealed partial class PaintCoat
{
    /// <summary>
    /// A printed part takes paint where its colour, as light, lies no farther from its main one. With a larger one, more of the print is painted over.
    /// </summary>
    const float SameColourReach = 0.18f;

    /// <summary>Whether the first shows the colour of the second. What is clear or glows is like itself only.</summary>
    public static bool SameColour(Material m, Material r)
    {
        // Two that count as the same differ by no more than this. With larger ones, what has a similar colour is painted along.
        const float MetalApart = 0.35f, LightnessApart = 0.2f, HueApart = 0.055f, SaturationApart = 0.32f;
        // What is less saturated is a grey, and like any other that is about as light. With a larger one, pale colours are alike, too.
        const float Grey = 0.14f;
        // So little may a grey differ from what is hardly more than one. With larger ones, greys are painted along with pale colours.
        const float GreySaturationApart = 0.12f, GreyLightnessApart = 0.1f;
        if (m == r)
            return true;
        if (Clear(m) || MathF.Abs(Metal(m) - Metal(r)) > MetalApart || Glows(m))
            return false;
        var (one, other) = (Hsl(Lin(m)), Hsl(Lin(r)));
        var (saturationGap, lightnessGap) = (MathF.Abs(one.s - other.s), MathF.Abs(one.l - other.l));
        if (lightnessGap > LightnessApart)
            return false;
        if (one.s < Grey || other.s < Grey)
            return (one.s < Grey && other.s < Grey) || (saturationGap < GreySaturationApart && lightnessGap < GreyLightnessApart);
        return HueGap(one.h, other.h) < HueApart && saturationGap < SaturationApart;
    }

    public static List<MeshRenderer> ColourGroup(Node root, Material r) =>
        [.. Shown(root).Where(renderer => OneMat(renderer) is { } material && IsDevice(material) && SameColour(material, r))];

    /// <summary>The colour that most of the outside has, unless the preferred one has nearly as much.</summary>
    /// <param name="standing">How the root is turned when what lies outside is judged, however it is turned now.</param>
    public static Material? MainColour(Node root, Material? prefer, Quaternion standing)
    {
        // What lies wholly within this share of the device's box isn't outside. With a larger one, less is.
        const float Inside = 0.8f;
        // The preferred colour needs so much of what the foremost one covers. With a larger one, it is taken less often.
        const float Enough = 0.6f;
        var toStand = root.WorldToLocal * Matrix4x4.CreateFromQuaternion(standing);
        var shown = Shown(root).Where(renderer => renderer.Mesh != null)
            .Select(renderer => (renderer, box: renderer.Mesh!.Bounds.Transformed(renderer.Node.LocalToWorld * toStand))).ToList();
        var all = shown.Aggregate(Bounds.Empty, (box, each) => box.With(each.box));
        var core = Bounds.Around(all.Centre, Inside * all.Size);
        var outside = shown.Where(each => !core.Contains(each.box.Min) || !core.Contains(each.box.Max)).Select(each => each.renderer);
        var scores = Families(outside.Where(renderer => Paintable(OneMat(renderer))), ownShare: 0.01f);
        if (scores.Count == 0)
            return null;

        var best = scores.MaxBy(family => family.score);
        var alike = scores.Exists(family => family.material == prefer)
            ? scores.FindAll(family => family.material == prefer)
            : scores.FindAll(family => prefer != null && SameColour(family.material, prefer));
        return alike.Count > 0 && alike.MaxBy(family => family.score) is var liked && liked.score >= Enough * best.score
            ? liked.material
            : best.material;
    }

    internal static bool IsDevice(Material? m) => m != null && m.Shader == DeviceLook.Shader;

    /// <summary>Glass and the like.</summary>
    internal static bool Clear(Material? m) => m != null && DeviceLook.Get(m, LookIds.Surface, 0) > 0.5f;

    internal static Material? OneMat(MeshRenderer r) => r.Materials is [var only] ? only : null;

    static IEnumerable<MeshRenderer> Shown(Node under) =>
        under.AllUnder<MeshRenderer>().Where(renderer => renderer.Active && !Marks.IsMark(renderer.Node));

    static Colour Lin(Material m) => m.Has(LookIds.BaseColor) ? m.GetColour(LookIds.BaseColor).Linear : Colour.White;

    static bool Glows(Material m)
    {
        // What shines less than this takes paint. With a larger one, lamps and screens would.
        const float Faintly = 0.25f;
        return m.Has(LookIds.EmissionColor) && Hsl(m.GetColour(LookIds.EmissionColor)).l > Faintly;
    }

    static float Metal(Material m) => DeviceLook.Get(m, LookIds.Metallic, 0);

    static bool Paintable(Material? m)
    {
        // What is more of a metal stays as it is. With a larger one, chrome would be painted.
        const float MostMetal = 0.5f;
        return IsDevice(m) && !Clear(m) && Metal(m!) <= MostMetal && !Glows(m!);
    }

    static Material? MainOf(MeshRenderer r) => OneMat(r) ?? (r.Materials.All(IsDevice) ? r.Material : null);

    static Texture? PictureOf(Material m) => m.Has(LookIds.BaseMap) && m.IsSet(LookIds.BaseMap) ? m.GetTexture(LookIds.BaseMap) : null;

    static (float h, float s, float l) Hsl(Colour c)
    {
        var (most, least) = (c.Rgb.Largest, c.Rgb.Smallest);
        float lightness = (most + least) / 2;
        if (most == least)
            return (0, 0, lightness);
        return (c.ToHsv().Hue, (most - least) / (lightness <= 0.5f ? most + least : 2 - most - least), lightness);
    }

    static float HueGap(float a, float b)
    {
        float gap = MathF.Abs(a - b) % 1;
        return MathF.Min(gap, 1 - gap);
    }

    /// <summary>Each one's area in the world, measured on all cores.</summary>
    static IEnumerable<float> AreasOf(IEnumerable<MeshRenderer> renderers)
    {
        var placed = renderers.Select(renderer => (renderer.Mesh, renderer.Node.LocalToWorld)).ToArray();
        float[] areas = new float[placed.Length];
        Parallel.For(0, areas.Length, i => areas[i] = AreaOf(placed[i].Mesh, placed[i].LocalToWorld));
        return areas;
    }

    /// <summary>Of a large mesh only some triangles are measured.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static float AreaOf(Mesh? mesh, in Matrix4x4 toWorld)
    {
        // With a larger number, it is measured more finely, and making a coat takes longer.
        const int Corners = 12000;
        if (mesh == null)
            return 0;
        var positions = mesh.Positions;
        var indices = mesh.Indices;
        var (every, area) = (Math.Max(1, indices.Length / Corners), 0f);
        for (int first = 0; first < indices.Length; first += 3 * every)
            area += TriangleArea(positions, indices.Slice(first, 3), toWorld);
        return area * every;
    }

    static float TriangleArea(ReadOnlySpan<Vector3> positions, ReadOnlySpan<int> corners, in Matrix4x4 toWorld)
    {
        var one = Vector3.TransformNormal(positions[corners[1]] - positions[corners[0]], toWorld);
        var other = Vector3.TransformNormal(positions[corners[2]] - positions[corners[0]], toWorld);
        return Vector3.Cross(one, other).Length() / 2;
    }

    /// <summary>Each main material, scored by the area of all that have its colour.</summary>
    /// <param name="ownShare">So much its own area counts besides, so that the foremost of one colour wins.</param>
    static List<(Material material, float score)> Families(IEnumerable<MeshRenderer> renderers, float ownShare)
    {
        var shown = renderers.ToList();
        var areas = shown.Zip(AreasOf(shown)).GroupBy(one => MainOf(one.First)!)
            .Select(same => (material: same.Key, area: same.Sum(one => one.Second))).ToList();
        return areas.ConvertAll(own =>
            (own.material, areas.Where(other => SameColour(other.material, own.material)).Sum(other => other.area) + ownShare * own.area));
    }

    List<MeshRenderer> SampledOfParts(Node only, ref Material reference)
    {
        var sampled = PartGroup(only, reference, out var chosen);
        reference = chosen ?? reference;
        foreach (var other in (wishes.AlsoParts ?? []).Where(other => other.Exists() && other != only))
        {
            sampled = [.. sampled.Union(PartGroup(other, reference, out _))];
            also.Add(other);
        }
        return sampled;
    }

    /// <summary>What shows the reference's colour; failing that, the part's own main colour, which is then chosen.</summary>
    List<MeshRenderer> PartGroup(Node node, Material reference, out Material? chosen)
    {
        chosen = null;
        var own = Shown(node)
            .Where(renderer => renderer.Mesh != null && (!partIx.TryGetValue(node, out int group) || OwnerOf(renderer.Node) == group))
            .Where(renderer => IsDevice(MainOf(renderer)) && !Clear(MainOf(renderer))).ToList();
        if (own.FindAll(renderer => SameColour(MainOf(renderer)!, reference)) is { Count: > 0 } alike)
            return alike;
        if (own.FindAll(renderer => Paintable(MainOf(renderer))) is { Count: > 0 } paintable)
            own = paintable;
        if (own.Count == 0)
            return own;
        var main = chosen = Families(own, ownShare: 0).MaxBy(family => family.score).material;
        return own.FindAll(renderer => SameColour(MainOf(renderer)!, main));
    }

    /// <summary>Adds the large parts of the same colour, then others until half of the device is painted.</summary>
    void Widen(List<MeshRenderer> paint, Material reference, bool sameOnly)
    {
        // A part is large from this share of the device on. With a larger one, fewer are painted along.
        const float Large = 0.04f;
        var others = Shown(root).Except(paint).Where(other => other.Mesh != null && IsDevice(OneMat(other)) && !Clear(OneMat(other)))
            .ToList();
        float painted = AreasOf(paint).Sum();
        var measured = others.Zip(AreasOf(others), (other, area) => (renderer: other, material: OneMat(other)!, area)).ToList();
        float total = painted + measured.Sum(other => other.area);
        var large = measured.GroupBy(other => OwnerOf(other.renderer.Node))
            .Where(group => group.Key != MAX_GROUPS - 1 && group.Sum(other => other.area) >= Large * total)
            .OrderByDescending(group => group.Sum(other => other.area)).ToList();

        Take(large.SelectMany(group => group).Where(other => SameColour(other.material, reference)));
        foreach (var group in large.TakeWhile(_ => !sameOnly && painted < total / 2))
            Take(group.Where(other => Paintable(other.material) && !paint.Contains(other.renderer)));

        void Take(IEnumerable<(MeshRenderer renderer, Material material, float area)> taken)
        {
            foreach (var (renderer, _, area) in taken)
            {
                paint.Add(renderer);
                painted += area;
            }
        }
    }

    void KeepToOwnLook(List<MeshRenderer> paint, Material reference)
    {
        var picture = PictureOf(reference);
        var own = paint.Where(renderer => Own(OneMat(renderer)) && also.Append(part).Any(renderer.Node.IsUnder)).ToHashSet();
        if (own.Count == 0)
            return;
        paint.RemoveAll(renderer => !own.Contains(renderer));
        meshes.RemoveAll(renderer => !own.Contains(renderer));

        bool Own(Material? m) =>
            m != null && (m == reference || (picture == null ? SameColour(m, reference) : PictureOf(m)?.Name == picture.Name));
    }

    /// <summary>The colour, as light, that most of a printed part shows; zero when it has no picture, or too many looks to tell.</summary>
    static Vector4 PictureColour(Node part, HashSet<MeshRenderer> keep)
    {
        // Colours that lie no farther apart are counted as one. With a larger one, the print's are mixed into the part's.
        const float Alike = 0.12f;
        // From so many materials on, no colour is the part's. With a larger number, one is looked for on more motley parts.
        const int TooMany = 3;
        // So many patches are tried. With a larger number, a rare colour is found more surely, and making a coat takes longer.
        const int Tries = 200;
        var kept = part.AllUnder<MeshRenderer>().FindAll(keep.Contains);
        var materials = kept.SelectMany(renderer => renderer.Materials).OfType<Material>().Where(IsDevice);
        if (materials.Select(material => (Asset?)PictureOf(material) ?? material).Distinct().Count() >= TooMany)
            return Vector4.Zero;
        kept.RemoveAll(renderer => renderer.Mesh == null || !IsDevice(renderer.Material));
        if (!kept.Exists(renderer => PictureOf(renderer.Material!) != null && renderer.Mesh!.HasUvs(0)))
            return Vector4.Zero;
        var patches = kept.SelectMany(ColourPatches).ToList();
        if (patches.Count == 0)
            return Vector4.Zero;

        int every = Math.Max(1, patches.Count / Tries);
        var mode = patches.Where((_, i) => i % every == 0).MaxBy(tried => Near(tried.colour).Sum(patch => patch.area)).colour;
        float area = Near(mode).Sum(patch => patch.area);
        var mean = area > 0 ? Near(mode).Aggregate(Vector3.Zero, (sum, patch) => sum + patch.colour * patch.area) / area : mode;
        return new Vector4(mean, SameColourReach);

        IEnumerable<(Vector3 colour, float area)> Near(Vector3 colour) =>
            patches.Where(patch => Vector3.Distance(Vector3.SquareRoot(patch.colour), Vector3.SquareRoot(colour)) < Alike);
    }

    static IEnumerable<(Vector3 colour, float area)> ColourPatches(MeshRenderer renderer)
    {
        // With a larger number, smaller prints are seen, and making a coat takes longer.
        const int Corners = 1200;
        var (mesh, material) = (renderer.Mesh!, renderer.Material!);
        var (tint, picture) = (Lin(material).Rgb, PictureOf(material));
        // Dirt has taken the first set for its own layout.
        int set = material.GetFloat("_DirtUv") > 0.5f ? 4 : 0;
        for (int first = 0, every = Math.Max(1, mesh.Indices.Length / Corners); first < mesh.Indices.Length; first += 3 * every)
        {
            var uv = Enumerable.Range(first, 3).Aggregate(Vector2.Zero, (sum, i) => sum + mesh.UvAt(set, mesh.Indices[i])) / 3;
            var colour = picture != null && mesh.HasUvs(set) ? tint * picture.Sample(uv).Linear.Rgb : tint;
            yield return (colour, TriangleArea(mesh.Positions, mesh.Indices.Slice(first, 3), renderer.Node.LocalToWorld));
        }
    }
}
