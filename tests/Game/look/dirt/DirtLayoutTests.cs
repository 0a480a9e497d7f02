/*
 * Checks how faces are given cells and texels, how the picture's size is chosen, when dirt stays
 * on a mesh's own picture, and which meshes count as dirty. The cell rules are tested directly on
 * DirtCells and DirtLayout, the rest on layers from DirtRig, whose settings are made before Built.
 * The log shows which reason decided. Two tests follow a layer to its end and check that Dispose
 * gives the part its own mesh back.
 */
using static GameTests.DirtRig;

namespace GameTests.DirtLayers;

public class DirtLayoutTests
{
    static Node Plate() => Part(Primitives.Cube, new Vector3(4, 0.1f, 4));

    static Texture Picture(int side, byte alpha = 255)
    {
        var picture = new Texture(side, side);
        picture.Edit().Fill(alpha);
        return picture;
    }

    /// <summary>
    /// With -1 the six cells form three columns and two rows: (0.9, 0.75) is column 2 of row 1, so
    /// cell 5. Places outside are pulled to the nearest cell, and NaN gives 0. With a big cell 2,
    /// the others are stacked in order beside it: at x = 0.85, rising y meets 0, then 3, then 5.
    /// </summary>
    [Theory]
    [InlineData(-1, 0.5f, 0.25f, 1)]
    [InlineData(-1, 0.9f, 0.75f, 5)]
    [InlineData(-1, -0.2f, 1.5f, 3)]
    [InlineData(-1, float.NaN, 0, 0)]
    [InlineData(2, 0.3f, 0.9f, 2)]
    [InlineData(2, 0.85f, 0.1f, 0)]
    [InlineData(2, 0.85f, 0.5f, 3)]
    [InlineData(2, 0.85f, 0.99f, 5)]
    public void APlaceLiesInTheCellThatHoldsIt(int bigCell, float x, float y, int cell)
    {
        var cells = new DirtCells(bigCell, 256);
        Assert.Equal(cell, cells.CellAt(x, y));
        // Going from a cell to its rectangle and back must give the same cell, so that both
        // methods agree on the layout.
        Assert.Equal(cell, cells.CellAt(cells.CellRect(cell).Centre));
    }

    /// <summary>
    /// Ties have a fixed winner: y before x, and x before z. A face without a direction goes to
    /// cell 1. A preferred cell takes a face that leans far enough towards it, here from z = 0.31
    /// but not at 0.3.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 0, null, 0)]
    [InlineData(1, 0, 1, null, 2)]
    [InlineData(0, 0, 0, null, 1)]
    [InlineData(0.95f, 0, 0.3f, 4, 2)]
    [InlineData(0.95f, 0, 0.31f, 4, 4)]
    public void AFaceGoesToTheCellThatItLooksAlong(float x, float y, float z, int? preferred, int cell) =>
        Assert.Equal(cell, DirtLayout.CellFor(new Vector3(x, y, z), preferred is { } only ? [only] : null));

    [Theory]
    [InlineData("", false)]
    [InlineData("-olddust", true)]
    public void FacesBehindOneAnotherGetTexelsOfTheirOwn(string switches, bool share) => Rig.Run(() =>
    {
        var part = Plate();
        // Both plates face up, so their tops fall into the same cell, one behind the other.
        AddPiece(part, Primitives.Cube, new Vector3(3, 0.1f, 3), Enamel(Colour.White), at: new Vector3(0, 1, 0));
        var dirt = On(part, inside: "both");
        dirt.faceCell = 0;
        var found = Built(dirt).MeasureShared();
        // Either the faces were repacked and share next to nothing, or the switch held that back
        // and is named as the reason.
        Assert.Equal((share, !share, switches), (found.PlacedShare > 0.2f, found.repacked, found.noRepack));
        Assert.Equal(share ? ["piece 0 × piece 1"] : [], found.pairs.Select(pair => pair.name));
    }, switches);

    /// <summary>
    /// The plan's 128 stands even with a reach of 0.1, but its 300 gives way to the size that the
    /// reach calls for. A tool patch of too few texels raises the size, one of too many lowers it,
    /// and the switch overrules the plan.
    /// </summary>
    [Theory]
    [InlineData("", 0, 0, 256, "(usual)")]
    [InlineData("", 128, 0.1f, 128, "(the plan's res)")]
    [InlineData("", 300, 0.3f, 512, "under 18 texels")]
    [InlineData("", 0, 2, 256, "(usual, tool patch")]
    [InlineData("", 0, 20, 128, "over 220 texels")]
    [InlineData("-dirt256", 512, 0, 256, "(-dirt256)")]
    public void ThePlanOrTheToolsReachChoosesTheSize(string switches, int wanted, float reach, int size, string reason) => Rig.Run(() =>
    {
        var dirt = On(Plate());
        (dirt.resWanted, dirt.wipeReach) = (wanted, reach);
        Assert.Equal(size, Built(dirt).S);
        Assert.Equal(1, Rig.CountLogged(reason));
    }, switches);

    /// <summary>
    /// A picture of 64 × 64 has 4096 texels and just suffices; 32 × 32 has 1024, and the dirt moves
    /// to the atlas unless the material is see-through. The cube's faces share one picture, so they
    /// move at any size unless repacking is off.
    /// </summary>
    [Theory]
    [InlineData("quad", 128, 255, "", false, null)]
    [InlineData("quad", 64, 255, "", false, null)]
    [InlineData("quad", 4, 255, "", true, null)]
    [InlineData("quad", 32, 255, "", true, "1024 texels (under 4096)")]
    [InlineData("quad", 32, 100, "", false, "a see-through material keeps the dirt on it")]
    [InlineData("cube", 128, 255, "", true, "its faces share one picture")]
    [InlineData("cube", 128, 255, "-norepack", false, null)]
    public void DirtStaysOnAPictureIfItCan(string shape, int side, byte alpha, string switches, bool atlas, string? line) => Rig.Run(() =>
    {
        var part = Part(shape == "quad" ? Primitives.Quad : Primitives.Cube, new Vector3(3));
        var material = part.GetUnder<MeshRenderer>()!.Material!;
        material.Set(LookIds.BaseMap, Picture(side, alpha));
        Assert.Equal((atlas, atlas ? 1f : 0), (Built(On(part)).atlas, material.GetFloat("_DirtUv")));
        // Where no reason is expected, the log must not mention a picture at all.
        Assert.Equal(line == null ? 0 : 1, Rig.CountLogged(line ?? "picture"));
    }, switches);

    [Fact]
    public void AReleasedLayerLeavesThePartAsItWasAndOthersAreNeverTouched() => Rig.Run(() =>
    {
        var device = new Node("device");
        var part = Part(Primitives.Cube, new Vector3(3));
        part.SetParent(device);
        var (renderer, collider) = (part.GetUnder<MeshRenderer>()!, part.GetUnder<MeshCollider>()!);
        var shared = renderer.Material!;
        shared.Set(LookIds.BaseMap, Picture(64));
        // A second piece uses the same material, so any change to the shared one would show on it
        // too.
        AddPiece(device, Primitives.Cube, Vector3.One, shared, at: new Vector3(9, 0, 0));

        var dirt = Built(On(part));
        var (laidOut, copy) = (renderer.Mesh!, renderer.Material!);
        // The fifth UV channel keeps the cube's first one, vertex by vertex once shared corners
        // are split.
        Assert.Equal(Primitives.Cube.Unshared().Uvs<Vector2>(0), laidOut.Uvs<Vector2>(4));
        // Hits are turned into texels by their UV, so the collider needs the same mesh as the
        // renderer.
        Assert.Same(laidOut, collider.Mesh);
        Assert.Equal((0, 0.36f), (shared.GetFloat("_DirtUv"), shared.GetFloat(LookIds.Roughness)));
        Assert.Equal((0, 0.35f), (shared.GetFloat(LookIds.Soiled), copy.GetFloat(LookIds.Soiled)));

        dirt.Dispose();
        Assert.Equal((Primitives.Cube, Primitives.Cube, false), (renderer.Mesh, collider.Mesh, laidOut.Alive));
        // The copied material stays after the release but shows no dirt; it goes when the device
        // is destroyed.
        Assert.Equal((0, 0, 0), (copy.GetFloat("_DirtUv"), copy.GetFloat(LookIds.Soiled), renderer.Node.Children.Count));
        device.DestroyNow();
        Assert.False(copy.Alive);
    });

    [Fact]
    public void ALayerCanBeDroppedAfterAnyStep() => Rig.Run(() =>
    {
        var part = Plate();
        for (int steps = 0; steps < 7; steps++)
        {
            var dirt = On(part, "Rust");
            // The steps are lazy, so Take leaves the build unfinished at that point.
            foreach (var step in Steps(dirt, _ => { }).Take(steps))
                step?.Wait();
            dirt.Dispose();
            Assert.Same(Primitives.Cube, Assert.Single(part.AllUnder<MeshRenderer>()).Mesh);
        }
    });

    /// <summary>
    /// "lid" also finds "lid_12", with a number behind it, but not "lid_" or "lid_1a". A name that
    /// finds nothing falls back to the largest opaque mesh: "lid_1a" of size 2, since the glass of
    /// size 5 is see-through.
    /// </summary>
    [Theory]
    [InlineData("lid", "lid,lid_12")]
    [InlineData("lid_", "lid_")]
    [InlineData("cover", "cover#s")]
    [InlineData("nothing", "lid_1a")]
    public void TheRecordNamesTheDirtyMeshesElseTheBroadestOpaqueOneIs(string named, string found) => Rig.Run(() =>
    {
        var part = new Node("cover");
        foreach (var (name, size) in new[] { ("lid", 1), ("lid_12", 1), ("lid_", 1), ("lid_1a", 2), ("cover#s", 1), ("glass", 5) })
            AddPiece(part, Primitives.Cube, new Vector3(size), Enamel(Colour.White)).Name = name;
        part.Find("glass")!.Get<MeshRenderer>()!.Material!.MakeTransparent();
        Assert.Equal(found,
            string.Join(',', Dirt.MeshesOf(part, new PartData { id = "cover", dirtNodes = [named] }).Select(mesh => mesh.Node.Name)));
    });
}
