/*
 * Composes the wiped dirt layer, its tint and its haze into the texture that the overlay draws,
 * and sends it to the card. Invalidate, RedoAll, DropHaze and Peek only set flags; the work waits
 * for Update, which takes the layer's dirty region, splits it if its changes lie scattered, and
 * composes and uploads the pieces. ComposeRegion picks one of several ways to do the same blend.
 * The layer's rows run from the top and the texture's from the bottom, so each way flips them.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Velmora.Look;

/// <summary>
/// The texture that the overlay reads: the dirt, tinted and over its haze, in bytes. Colours are as the painters wrote them (sRGB),
/// times alpha. Only what a wipe has changed is composed again and goes to the card.
/// </summary>
sealed class DirtPicture
{
    /// <summary>Up to so many texels, a change is redone in one piece.</summary>
    const int SmallRegion = 48 * 48;

    /// <summary>How strongly the look's tint is laid on: dirt must be darker on a light part.</summary>
    public float shade;

    /// <summary>Premultiplied, row by row from the top. Nobody wipes it, so bytes will do.</summary>
    public Colour32[]? haze;

    readonly Dirt dirt;
    /// <summary>
    /// Filled by IsScattered and read by Redo, so it is current only when the region is tiled.
    /// </summary>
    readonly List<RectInt> rects = new(64);
    /// <summary>
    /// Rented when ComposeByCanvas first needs them, and given back in Dispose.
    /// </summary>
    CanvasImage? comp, tint;
    /// <summary>
    /// Both start true, so the first Update composes the whole texture.
    /// </summary>
    bool changed = true, redoAll = true, peek;

    public DirtPicture(Dirt dirt)
    {
        (this.dirt, Texture) = (dirt, NewTex(dirt.S, "dirt layer"));
        // Dispose must take this off again, or the event would keep the picture alive and upload
        // to a destroyed texture.
        App.FocusChanged += KeepLayerTex;
    }

    public Texture Texture { get; }
    public long Bytes => Texture.Pixels.Length + 4L * ((haze?.Length ?? 0) + (comp?.px.Length ?? 0) + (tint?.px.Length ?? 0));

    /// <summary>
    /// A view of the texture's own pixels, not a copy: composing changes what it shows.
    /// </summary>
    ReadOnlySpan<Colour32> Composed => MemoryMarshal.Cast<byte, Colour32>(Texture.Pixels);
    RectInt Whole => new(0, 0, dirt.S, dirt.S);
    /// <summary>
    /// The shade scales only the alpha of the tint; at 0 the dirt keeps its painted colour.
    /// </summary>
    Colour Tint => DirtStyle.StyleOf(dirt.look).tint is var colour ? colour.WithAlpha(colour.A * shade) : default;

    /// <summary>The share of the layer's alpha that is shown.</summary>
    public static float GainOf(float strength) => MathF.Min(strength * 0.95f, 1);

    public static Texture NewTex(int side, string name, TextureFormat format = TextureFormat.Rgba8) =>
        new(side, side, format, mips: true) { Name = name, KeepsAllMips = true };

    /// <summary>
    /// Adds up the halved levels down to a single texel: 4 by 4 at 4 bytes gives 64 + 16 + 4 = 84.
    /// </summary>
    public static long MipBytes(int width, int height, int bytesAPixel, bool mips) => (long)width * height * bytesAPixel
        + (mips && width * height > 1 ? MipBytes(Math.Max(1, width / 2), Math.Max(1, height / 2), bytesAPixel, mips) : 0);

    /// <summary>
    /// Redoes only what the layer has marked dirty. A change of tint, haze or strength marks
    /// nothing there and needs RedoAll.
    /// </summary>
    public void Invalidate() => changed = true;

    public void Update()
    {
        if (!changed)
            return;
        long start = Stopwatch.GetTimestamp();
        var region = redoAll ? Whole : dirt.layer.Dirty.Within(Whole);
        // Has to be asked before ResetDirty, because IsScattered reads the layer's dirty
        // rectangles.
        bool isTiled = !redoAll && region.Width * region.Height > SmallRegion && IsScattered(region);
        (changed, redoAll) = (false, false);
        dirt.layer.ResetDirty();
        if (!region.IsEmpty)
            Redo(region, isTiled);
        // After Redo, since WhitenBare writes to the wear's canvas there; it also runs when the
        // layer's region is empty.
        dirt.Wear?.Upload();
        Dirt.UpdateMs += Dirt.MsSince(start);
    }

    public void RedoAll() => (changed, redoAll) = (true, true);

    /// <summary>Whether there was one.</summary>
    public bool DropHaze()
    {
        if (haze == null)
            return false;
        haze = null;
        RedoAll();
        return true;
    }

    /// <summary>
    /// Both switching on and off redo everything, as the peek empties the whole texture.
    /// </summary>
    public void Peek(bool on) => (peek, changed, redoAll) = (on, true, true);

    public void Dispose()
    {
        App.FocusChanged -= KeepLayerTex;
        DropHaze();
        ImagePool.Give(comp);
        ImagePool.Give(tint);
        Texture.Destroy();
    }

    bool IsScattered(RectInt region)
    {
        dirt.layer.DirtyRects(rects);
        // Tiling pays only for a few pieces that leave much of their common box untouched: in a
        // box of 100 by 100 they must cover less than 6000 texels.
        return rects.Count is >= 2 and <= 12 && AreaOf(CollectionsMarshal.AsSpan(rects)) < 0.6f * region.Width * region.Height;
    }

    static int AreaOf(ReadOnlySpan<RectInt> pieces)
    {
        int area = 0;
        foreach (var piece in pieces)
            area += piece.Width * piece.Height;
        return area;
    }

    void Redo(RectInt region, bool isTiled)
    {
        Dirt.LastRegion = region;
        Dirt.TiledRedos += isTiled ? 1 : 0;
        ReadOnlySpan<RectInt> pieces = isTiled ? CollectionsMarshal.AsSpan(rects) : [region];
        // Pieces that cover more than half of the texture go up in one upload instead of one each.
        bool goesWhole = Dirt.OldUpload || isTiled && AreaOf(pieces) > dirt.S * dirt.S / 2;
        foreach (var piece in pieces)
        {
            ComposeRegion(piece);
            if (!Dirt.OldBare)
                dirt.Wear?.WhitenBare(dirt.layer, piece, dirt.Film);
            if (!goesWhole)
                Upload(piece);
        }
        if (goesWhole)
            Upload(Whole);
        // A whole redo has nothing to be compared with, so only partial ones are checked.
        if (Dirt.VerifyRegions && (isTiled || region != Whole))
            Verify(region);
    }

    void Upload(RectInt region)
    {
        long start = Stopwatch.GetTimestamp();
        // Nothing is written here: Edit is called for its region alone, and the span is dropped.
        Edit(region);
        Texture.Send();
        Dirt.UploadBytes += MipBytes(region.Width, region.Height, 4, mips: Dirt.OldUpload);
        Dirt.UploadMs += Dirt.MsSince(start);
    }

    // A card may have given its memory to others while the game was in the background, and wipes resend only what they change.
    void KeepLayerTex(bool isInFront)
    {
        if (isInFront && !Dirt.OldUpload)
            Upload(Whole);
    }

    /// <summary>
    /// Turns the region upside down: rows 0 to 16 of a side of 128 start at row 112. The span still
    /// begins at the texture's first texel, so callers index it by the whole texture.
    /// </summary>
    Span<Colour32> Edit(RectInt region) =>
        MemoryMarshal.Cast<byte, Colour32>(Texture.Edit(region.X, dirt.S - region.YMax, region.Width, region.Height));

    void ComposeRegion(RectInt region)
    {
        long start = Stopwatch.GetTimestamp();
        // Clears everything, whatever region was asked for.
        if (peek)
            Edit(Whole).Clear();
        else if (Dirt.OldCompose)
            ComposeByCanvas(region);
        else if (DirtStampBurst.Enabled)
            DirtStampBurst.Compose(dirt.layer.img, haze, region, CanvasPaint.Pm(Tint), GainOf(dirt.strength), Edit(region));
        else
            ComposeByTexel(region);
        Dirt.ComposeMs += Dirt.MsSince(start);
    }

    void ComposeByTexel(RectInt region)
    {
        var into = Edit(region);
        var (size, tintPm, gain) = (dirt.S, CanvasPaint.Pm(Tint), GainOf(dirt.strength));
        for (int y = region.YMin; y < region.YMax; y++)
        {
            for (int x = region.XMin; x < region.XMax; x++)
            {
                var shown = DirtStampBurst.Shown(dirt.Texels[x + size * y], HazeAt(x + size * y), tintPm, gain);
                // The layer's row 0 lands in the texture's last row.
                into[x + size * (size - 1 - y)] =
                    new(Colour.ToByte(shown.X), Colour.ToByte(shown.Y), Colour.ToByte(shown.Z), Colour.ToByte(shown.W));
            }
        }
    }

    Vector4 HazeAt(int texel) => haze == null ? default : DirtStampBurst.Floats(haze[texel]);

    void ComposeByCanvas(RectInt region)
    {
        CanvasImage source = dirt.layer.img, target = comp ??= ImagePool.Rent(dirt.S);
        if (shade > 0)
        {
            // Copy replaces what an earlier pass left inside the clip, and SourceAtop then lays
            // the tint only where there is dirt.
            var tinting = new Canvas2D(tint ??= ImagePool.Rent(dirt.S)) { Clip = region, op = Comp.Copy };
            tinting.DrawImage(source, 0, 0);
            tinting.op = Comp.SourceAtop;
            DirtCoat.Fill(tinting, new Rect(0, 0, dirt.S, dirt.S), Tint);
            source = tint;
        }
        // A region below 96 by 96 stays in one band; one of 256 by 256 gets 8. Bands share no
        // rows, so they can write to the target at once.
        int bands = region.Width * region.Height < 96 * 96 ? 1 : Math.Clamp(region.Height / 16, 1, 8);
        Parallel.For(0, bands, band =>
        {
            var rows = RectInt.FromEdges(region.XMin, Row(band), region.XMax, Row(band + 1));
            var canvas = new Canvas2D(target) { Clip = rows };
            for (int y = rows.YMin; y < rows.YMax; y++)
            {
                // Overwrites the old result with the haze, or with nothing if there is none,
                // before the dirt is drawn over it.
                for (int x = rows.XMin; x < rows.XMax; x++)
                    target.Row(y)[x] = HazeAt(x + y * dirt.S);
            }
            canvas.globalAlpha = GainOf(dirt.strength);
            canvas.DrawImage(source, 0, 0);
        });
        new Canvas2D(target).ToColors(Edit(region), region, flipY: true, premultiplied: true);

        // Neighbouring bands share an edge, so no row is lost to rounding: a height of 100 in 6
        // bands splits at 16, 33, 50, 66 and 83.
        int Row(int band) => region.YMin + band * region.Height / bands;
    }

    void Verify(RectInt region)
    {
        // Must be copied before the whole redo, which writes into the same pixels.
        Colour32[] partial = [.. Composed];
        ComposeRegion(Whole);
        Upload(Whole);
        int wrong = partial.Where((pixel, i) => pixel != Composed[i]).Count();
        Dirt.verifyBad += wrong;
        // Logs the first check, then one in 200, and any that finds a difference.
        if (Dirt.verifyRuns++ % 200 == 0 || wrong > 0)
        {
            Log.Info($"[dirtverify] {dirt.Name}: region ({region.X}, {region.Y}, {region.Width}, {region.Height}) -> {wrong} pixels differ "
                + $"from a whole redo ({Dirt.verifyRuns} checks, {Dirt.verifyBad} differing in all)");
        }
    }
}
