namespace Velmora.Look;

/// <summary>
/// What workers have made of the layers on a job's parts. Runs for the rules alone play the same jobs again and again, and the dirt of the
/// next one is the same as soon as the part, its place and every setting are. What somebody will see is always painted anew.
/// </summary>
static class DirtRepeats
{
    const int MostLayers = 32;

    [Lasts(As.Cache)] static readonly Repeats<PaintedLayer> painted = new(MostLayers);
    [Lasts(As.Cache)] static readonly Repeats<ReachedLayer> reached = new(MostLayers);

    /// <summary>A layer's dirt at one moment, and what was decided while it was laid on.</summary>
    public sealed record Coat(
        Vector4[] Texels, int[]? Sides, DirtLook Look, (bool, bool, bool, bool, float) Dust, uint Dice);

    /// <summary>After the reach check, with what it found.</summary>
    public sealed record ReachedLayer(Coat Coat, bool[] Mask, int[][]? Views, float[]? Sight, PositionMap? Positions);

    sealed record PaintedLayer(Coat Coat, Colour32[]? Haze, PositionMap? Positions);

    /// <summary>Paints the layer, or gives it the coat that a like one has got, and returns its haze.</summary>
    public static Colour32[]? Painted(Dirt dirt, float light, Func<Colour32[]?> paint)
    {
        if (!Applies(dirt))
            return paint();
        var source = SettingsOf(dirt);
        source.Add<float>([light]);
        Add(ref source, dirt.Layout.Surfaces);
        if (painted.Find(source) is not { } known)
        {
            var haze = paint();
            painted.Keep(source, new PaintedLayer(dirt.CopyCoat(), haze?.ToArray(), dirt.Positions?.Copy()));
            return haze;
        }
        dirt.Take(known.Coat);
        dirt.Take(known.Positions?.Copy());
        return known.Haze?.ToArray();
    }

    /// <summary>None for a layer that won't come again.</summary>
    public static Fingerprint? SourceOf(Dirt dirt, List<(DirtSurface Surface, bool IsDirty)> scene, RayTrim? rays)
    {
        if (!Applies(dirt))
            return null;
        var source = SettingsOf(dirt);
        source.Add<bool>([.. scene.Select(each => each.IsDirty)]);
        Add(ref source, scene.Select(each => each.Surface));
        if (rays != null)
        {
            source.AddSettings(rays);
            Add(ref source, rays.Surfaces);
        }
        source.Add<Vector4>(dirt.Texels);
        return source;
    }

    public static ReachedLayer? Reached(Fingerprint? source) => source is { } print ? reached.Find(print) : null;

    public static void Keep(Fingerprint? source, Dirt dirt)
    {
        if (source is { } print)
        {
            var measures = dirt.Measures;
            reached.Keep(print, new ReachedLayer(dirt.CopyCoat(), [.. measures.mask], measures.views, measures.sight, dirt.Positions));
        }
    }

    static bool Applies(Dirt dirt) => dirt.comesAgain && App.Unseen;

    static Fingerprint SettingsOf(Dirt dirt)
    {
        var source = new Fingerprint();
        source.AddSwitches(typeof(Dirt));
        foreach (object settings in (object[])[dirt, dirt.Layout, dirt.Materials, dirt.Texture, dirt.Coat.Dust])
            source.AddSettings(settings);
        source.Add<uint>([dirt.DiceState]);
        return source;
    }

    static void Add(ref Fingerprint source, IEnumerable<DirtSurface> surfaces)
    {
        foreach (var surface in surfaces)
        {
            source.Add<int>(surface.Indices);
            source.Add<Vector3>(surface.Places);
            source.Add<Vector3>(surface.Normals);
            source.Add<Vector2>(surface.Uvs);
        }
    }
}
