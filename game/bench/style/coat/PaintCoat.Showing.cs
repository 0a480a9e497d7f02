using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Velmora.Bench;

// A coat's frame, what it tells its materials, its picture as a file, and its end.
public sealed partial class PaintCoat
{
    /// <summary>The shader has room for so many paints.</summary>
    const int PAL_MAX = 40;

    readonly Vector4[] palCol = new Vector4[PAL_MAX], palFx = new Vector4[PAL_MAX];
    readonly List<RectInt> changed = [];
    Matrix4x4 uInv;

    /// <summary>From each painted mesh to the coat, since that was done: a part that moves takes its paint along.</summary>
    readonly List<(MeshRenderer renderer, Matrix4x4 toCoat)> dried = [];
    float clock, bareShown;
    Vector4 bareTold;

    /// <summary>What <see cref="BareSamples"/> told of these very samples; null when the job's memory doesn't know.</summary>
    string? rememberedBare;

    /// <summary>The picture has changed; something else that the materials are told has.</summary>
    bool dirty, pushDue;
    bool disposed;

    /// <summary>How plainly what is still bare is hatched, 0 to 1. It fades there.</summary>
    public float BareMarks { get; set; }

    /// <summary>From 0 to 1: so little is bare that it glows, and nobody has to hunt for it.</summary>
    public float LastOfAll { get; set; }

    /// <summary>Spent on all coats' textures so far.</summary>
    public static double UploadMs { get; private set; }

    /// <summary>The finish of each paint of the palette, so that two of them can lie side by side.</summary>
    public Vector4[]? penFx
    {
        get;
        set => (field, pushDue) = (value, true);
    }

    public void Update(float dt)
    {
        if (depthTex == null && Clock.Frame > madeInFrame)
            BuildDepth();
        clock += dt;
        Grow();
        if (sweep >= 0)
            StepSweep(dt);
        ShowBare(dt);
        FillTiles(most: 1);
        if (dirty)
            Upload();
        Follow();
        if (pushDue)
            Push();
    }

    void ShowBare(float dt)
    {
        const float FadeSeconds = 0.4f;
        float marks = Live ? BareMarks : 0;
        bareShown = Maths.MoveTowards(bareShown, marks, dt / FadeSeconds);
        int side = part == null ? SideOf(FaceDir(face)) : sideOnly;
        var bare = new Vector4(bareShown, side, bareShown * LastOfAll, LastOfAll > 0 && HasPalePaint() ? 1 : 0);
        if (bareTold == bare)
            return;
        bareTold = bare;
        foreach (var material in targets)
            material.Set(FloodIds.Bare, bare);
    }

    bool HasPalePaint()
    {
        // What is lighter than this is pale. With a larger one, the last glow would look like some of the paint beside it.
        const float Pale = 0.8f;
        foreach (ref readonly var sample in samples.AsSpan())
        {
            if (!IsBare(sample) && Vector3.Dot(Colour.Hex(colors[sample.c]).Rgb, new Vector3(0.3f, 0.59f, 0.11f)) > Pale)
                return true;
        }
        return false;
    }

    public void Follow()
    {
        if (!root.Alive || disposed)
            return;
        foreach (var (renderer, toCoat) in dried)
            renderer.IfAlive()?.Overrides.Set(FloodIds.Inv, renderer.Node.WorldToLocal * toCoat);
        if (ToRoot == uInv)
            return;
        uInv = ToRoot;
        foreach (var material in targets)
            material.Set(FloodIds.Inv, uInv);
    }

    /// <summary>Premultiplied, as it is kept.</summary>
    public Func<byte[]> PicturePng()
    {
        FillTiles();
        if (dirty)
            Upload();
        return tex.PngOfNow();
    }

    /// <summary>Puts a picture back. One that doesn't fit changes nothing.</summary>
    /// <param name="finished">Otherwise it can be brushed on.</param>
    /// <param name="bare">Which samples were bare, as <see cref="BareSamples"/> told it.</param>
    public bool Recall(byte[]? png, int pen, bool finished, string? bare = null)
    {
        if (png == null || Texture.TryDecode(png, srgb: false) is not { } picture)
            return false;
        bool fits = picture.Width == tex.Width && picture.Height <= tex.Height && picture.Height % (2 * T) == 0;
        if (fits)
            TakePicture(MemoryMarshal.Cast<byte, Colour32>(picture.Pixels));
        picture.Destroy();
        if (!fits)
            return false;
        anyPaint = true;
        SetPen(pen);
        if (finished)
            MarkDone(fill: true);
        else
            ReadSamples(bare);
        return true;
    }

    /// <summary>A figure for each sample, 1 for a bare one. The picture doesn't tell: the brush's rim paints what it doesn't count.</summary>
    public string BareSamples() => string.Concat(samples.Select(sample => IsBare(sample) ? '1' : '0'));

    /// <summary>Finds out from the picture how the samples are painted, and which, if nobody remembers.</summary>
    void ReadSamples(string? bare)
    {
        rememberedBare = bare?.Length == samples.Length ? bare : null;
        for (int i = 0; i < samples.Length; i++)
            Read(i);
    }

    void Read(int i)
    {
        ref var sample = ref samples[i];
        var texel = TexelAt(sample.tile, sample.uv);
        if (rememberedBare != null ? rememberedBare[i] == '1' : texel.W <= Painted)
        {
            sample.c = -1;
            return;
        }
        Mark(ref sample, byItself: pen);
        sample.c = texel.W > 0 ? PaintLike(texel.AsVector3() / texel.W) : pen;
    }

    /// <summary>The pen comes first, since two paints may differ in nothing but their finish.</summary>
    int PaintLike(Vector3 colour)
    {
        var (like, nearest) = (pen, Apart(pen));
        for (int i = 0; i < colors.Length; i++)
            (like, nearest) = Apart(i) is var apart && apart < nearest ? (i, apart) : (like, nearest);
        return like;

        float Apart(int paint) => Vector3.DistanceSquared(Colour.Hex(colors[paint]).Rgb, colour);
    }

    /// <summary>The part is left with the materials and meshes that it had.</summary>
    public void Dispose()
    {
        disposed = true;
        foreach (var (renderer, materials) in ownOrig)
            renderer.IfAlive()?.Materials = materials;
        foreach (var (renderer, own, copy) in meshCopies)
        {
            if (renderer.Mesh == copy)
                renderer.Mesh = own;
            DeviceLook.Forget(copy);
            copy.Destroy();
        }
        SetFx(Vector4.Zero);
        targets.ForEach(material => material.SetKeyword(FloodKeyword, false));
        foreach (var (renderer, _) in dried)
            renderer.IfAlive()?.Overrides.Remove(FloodIds.Inv);
        ownCopies.ForEach(copy => copy.Destroy());
        dried.Clear();
        ownOrig.Clear();
        ownCopies.Clear();
        meshCopies.Clear();
        targets.Clear();
        tex.Destroy();
        depthTex?.Destroy();
    }

    void TakePicture(ReadOnlySpan<Colour32> texels)
    {
        var pixels = ctx.img.Pixels;
        for (int i = 0; i < texels.Length; i++)
            pixels[i] = new Vector4(texels[i].R, texels[i].G, texels[i].B, texels[i].A) / byte.MaxValue;
        // The oldest have the front alone. Where all of that was painted, what lies behind it was, too. Later ones showed one paint on all that
        // lies behind.
        int layer = SIDES.Length * T * T;
        bool full = true;
        foreach (var texel in texels)
            full &= texel.A == byte.MaxValue;
        for (int i = texels.Length; i < pixels.Length; i++)
            pixels[i] = full || i >= 2 * layer ? pixels[i - layer] : default;
        ctx.TouchAll();
        Upload();
    }

    void Upload()
    {
        long began = Stopwatch.GetTimestamp();
        dirty = false;
        ctx.DirtyRects(changed);
        foreach (var rect in changed)
        {
            var texels = MemoryMarshal.Cast<byte, Colour32>(tex.Edit(rect.X, rect.Y, rect.Width, rect.Height));
            ctx.ToColors(texels, rect, flipY: false, premultiplied: true);
        }
        ctx.ResetDirty();
        UploadMs += Stopwatch.GetElapsedTime(began).TotalMilliseconds;
    }

    void Tell(PropertyId id, float value)
    {
        foreach (var material in targets)
            material.Set(id, value);
    }

    void Push()
    {
        pushDue = false;
        int paints = Math.Min(Math.Min(colors.Length, penFx?.Length ?? 0), PAL_MAX);
        for (int i = 0; i < paints; i++)
            (palCol[i], palFx[i]) = (Colour.Hex(colors[i]).Linear.Rgba, penFx![i]);
        // The alpha at which paint shows half. With a larger one, every stroke looks narrower.
        float edge = part == null ? 0.3f : Paint3D ? 0.35f : 0.62f;
        foreach (var material in targets)
        {
            material.Set(FloodIds.Inv, uInv);
            material.Set(FloodIds.Centre, centre);
            material.Set(FloodIds.Scale, invS);
            material.Set(FloodIds.Texel, 0.5f / T);
            material.Set(FloodIds.Same, sameCol);
            material.Set(FloodIds.Pal, palCol);
            material.Set(FloodIds.PalFx, palFx);
            material.Set(FloodIds.PalN, paints);
            material.Set(FloodIds.Shine, uShine);
            material.Set(FloodIds.Edge, edge);
        }
    }
}
