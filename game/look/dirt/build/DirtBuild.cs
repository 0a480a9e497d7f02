/*
 * Builds one dirt layer in steps that the caller of Steps drives. At each yield the caller gets a
 * task to wait for, or null for a mere pause, and then asks for the next step. ChooseLayout
 * settles whether the layer gets a layout of its own, LayOut projects that on a worker,
 * StartPainting has the coat painted and measured on workers, and Dress hands the result to the
 * materials and the overlay. The steps pass their results on through dirt, layout, materials and
 * the fields here, so their order is fixed.
 */
using System.Diagnostics;

namespace Velmora.Look;

/// <summary>The making of one layer, cut into steps that are short on the main thread; workers lay it out and paint it.</summary>
sealed class DirtBuild(Dirt dirt)
{
    readonly DirtLayout layout = dirt.Layout;
    readonly DirtyMaterials materials = dirt.Materials;
    /// <summary>
    /// Filled by the second projection in LayOut; while it is empty, Paint draws no facing mask.
    /// </summary>
    readonly List<SlantedFace> facing = [];
    Colour32[]? haze;
    /// <summary>
    /// Start of the stretch being timed. Resume moves it on after a wait for a task, so that the
    /// wait isn't counted.
    /// </summary>
    long profAt;

    // Of the part's lightest material.
    float light;

    bool IsPhoto => WebDirtLooks.Own(dirt.forceLook);
    /// <summary>
    /// Null for "both"; anything but "true" or "True", null included, gives false.
    /// </summary>
    bool? InsideArg => dirt.inside == "both" ? null : dirt.inside is "true" or "True";

    public IEnumerable<Task?> Steps()
    {
        Resume();
        ChooseLayout();
        if (dirt.atlas)
        {
            layout.NonIndexed();
            Mark("atlas1");
            var layingOut = Task.Run(LayOut);
            yield return layingOut;
            // Blocks if the caller came back early, and rethrows what the worker threw, so that a
            // failed layout is not applied.
            layingOut.GetAwaiter().GetResult();

            Resume();
            layout.Apply();
            Mark("atlas2");
        }
        dirt.Density.ChooseSize();
        Mark("atlas");
        yield return null;

        var painting = StartPainting();
        yield return painting;
        painting.GetAwaiter().GetResult();

        Resume();
        Dress();
        Mark("mats");
    }

    void Resume() => profAt = Stopwatch.GetTimestamp();

    void Mark(string stage)
    {
        Dirt.Prof[stage] = Dirt.Prof.GetValueOrDefault(stage) + Dirt.MsSince(profAt);
        Resume();
    }

    void ChooseLayout()
    {
        // The first material of the first mesh alone decides whether the part counts as having a
        // picture.
        var texture = DirtyMaterials.PictureOf(DirtyMaterials.FirstOf(dirt.meshes.FirstOrDefault()));
        var picture = texture == null ? null : new PartPicture(texture, layout.Surfaces, dirt.S);
        materials.baseLum = picture?.BaseLum ?? 1;
        if (picture == null && dirt.base1 is { } colour)
            materials.OnBase(colour, dirt.base2);
        Mark("read");

        if (picture != null && !dirt.forceSides && !Dirt.NoRepack)
            DecideRepack(picture);
        // Must follow DecideRepack, which may set dirt.repack. ownUv outweighs the other reasons:
        // a part whose faces overlap in the picture has repack on, yet gets no atlas with ownUv.
        dirt.atlas = (picture == null || dirt.forceSides || dirt.repack) && !dirt.ownUv;
        bool splits = dirt.ownUv && dirt.splitInOut;
        // Whoever else wears them has neither this dirt nor its layout.
        materials.OwnMaterials(materials.WornByOthers());
        layout.ownSplit = splits && layout.SplitOwnUv();
    }

    void DecideRepack(PartPicture picture)
    {
        const int least = PartPicture.MinPictureTexels;
        int texels = picture.PictureTexels();
        if (!materials.CanRepack() || !(picture.OpaqueUnder() || picture.Opaque()))
        {
            if (texels < least)
                dirt.Warn($"its picture gives its dirt {texels} texels, but a see-through material keeps the dirt on it");
            return;
        }
        bool overlapped = picture.Overlapped();
        dirt.repack = overlapped || texels < least;
        if (!dirt.repack)
            return;
        // A wish for certain sides counts here only if too few texels led to the repack, not if
        // the faces share a picture.
        dirt.sidesChosen = !overlapped && (dirt.dirtAll || dirt.dirtFront || dirt.HasPickedFace);
        string why = overlapped ? "its faces share one picture" : $"its picture gives its dirt {texels} texels (under {least})";
        dirt.Say($"{why}: the dirt gets its own layout over it");
    }

    // The first projection tells how much of the part looks each way; the second gives the chosen sides the room.
    void LayOut()
    {
        var choice = new SideChoice(dirt, layout.sideArea = layout.AtlasUv(InsideArg));
        dirt.sides = choice.Sides();
        layout.bigCell = choice.BigCell(dirt.sides);
        if (dirt.sides != null || layout.bigCell >= 0)
            layout.AtlasUv(InsideArg, dirt.sides, facing);
        layout.PackOverlaps();
    }

    Task StartPainting()
    {
        dirt.Texture.FindTex(dirt.MainLook, dirt.root, dirt.meshes);
        dirt.Coat.Prepare();
        // The lightest material decides, and 0 stands for none. LightOf multiplies by baseLum, so
        // ChooseLayout must have set that before.
        light = materials.All.Select(materials.LightOf).DefaultIfEmpty(0).Max();
        dirt.layer = new Canvas2D(ImagePool.Rent(dirt.S));
        Mesh[] meshes = [.. layout.Surfaces.Select(surface => surface.Mesh)];
        // The task ends when both the painting and the ray preparation have ended.
        return Task.Run(() => Parallel.Invoke(Paint, () => Rays.Prepare(meshes)));

        void Paint()
        {
            dirt.Measures.mask = DirtMeasures.Reachable(layout.Surfaces);
            // Only a painting straight into the cells needs the mask.
            if (!SixSidedPainting.Suits(dirt) && facing.Exists(face => face.Weight < 0.98f))
                FacingMask.DrawFacing(facing, dirt.Coat.facingMask = ImagePool.Rent(dirt.S));
            // PaintCoat is skipped if a like layer's coat is known; the measuring below runs
            // either way, on the coat that the layer then has.
            haze = DirtRepeats.Painted(dirt, light, PaintCoat);
            dirt.Measures.Cells();
            dirt.Measures.SetBaseline();
            dirt.Measures.Zones.ZoneLayout();
            dirt.Measures.Zones.ZoneMeasure();
        }
    }

    /// <returns>The haze on the sides without dirt, if they get any.</returns>
    Colour32[]? PaintCoat()
    {
        dirt.Coat.PaintAll();
        var painted = Dirt.OldBare && dirt.atlas && dirt.sides != null && !dirt.Coat.Dust.uniformDust ? DirtHaze.Paint(dirt) : null;
        dirt.Coat.FadeDarkSides();
        if (dirt is { atlas: true, sides: null, kind: "dust", dirtAll: false, Coat.paint3D: false } && light < 0.35f && !IsPhoto)
            dirt.Coat.Mottle();
        return painted;
    }

    // The textures, the changes to the part's materials and the entries of the overlay.
    void Dress()
    {
        // A light of 0.2 or less gives shade 0, 0.4 gives 0.5, and 0.6 or more gives 1.
        dirt.Picture = new DirtPicture(dirt) { haze = haze, shade = IsPhoto ? 0 : Maths.Clamp01((light - 0.2f) / 0.4f) };
        dirt.Wear = new WearMap(dirt.S / 2);
        materials.Soil(dirt.Wear.Texture, DirtStyle.StyleOf(dirt.MainLook).rough);
        dirt.Overlay.AddCovers();
        // Squeezes 0 to 1 into 0.8 to 1: 0.5 becomes 0.9. A second pass would raise it again, to
        // 0.98, so this must run once a build, and before AmountChanged.
        if (dirt.strength < 1)
            dirt.strength = 0.8f + 0.2f * dirt.strength;
        dirt.AmountChanged();
    }
}
