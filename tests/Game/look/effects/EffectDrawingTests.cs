/*
 * Draws sparks and halos and checks single pixels of the result. Eye makes a camera whose extra
 * pass calls DrawOn, and it loads the effects, so it comes before Square, which puts sparks into
 * the shared list. Tick then ages them, and Rig.Picture runs the pass. Two tests open the game's
 * own level instead, to see that it ticks and draws them without help. Batched, Hidden, Over and
 * the list are static state of WorldFx.
 */
using static Velmora.Look.WorldFx;

namespace GameTests;

public class EffectDrawingTests
{
    /// <summary>
    /// With a view 8 wide there are 8 pixels to a unit, so a place x is found at pixel 32 + 8x: x =
    /// -1.5 is pixel 20, and x = 1.5 is pixel 44.
    /// </summary>
    const int Side = 64;
    static readonly Colour Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    /// <summary>Looks along z from the origin at a black field that is 8 wide.</summary>
    static Camera Eye()
    {
        // No grading and a black background, so that pixels can be compared with pure colours.
        var camera = new Node("Eye").Add(new Camera { Orthographic = true, OrthographicSize = 4, Grade = null, Background = Colour.Black });
        camera.AddPass(RenderStage.AfterTransparent, frame => DrawOn(frame.Camera));
        Load();
        return camera;
    }

    /// <summary>
    /// The spark is halfway through a very long life, so a tick of 0.01 hardly ages it. It is an
    /// object shared with the list, so callers may still set its rotation, floor or texture
    /// afterwards.
    /// </summary>
    static Spark Square(Colour colour, Vector3 at, float side, Texture? picture = null)
    {
        var spark = new Spark { tex = picture ?? Plain(), color = colour, halo = true, peak = 1, haloSize = side, pos = at };
        (spark.life, spark.max, spark.haloRise) = (500, 1000, 0.5f);
        sparks.Add(spark);
        return spark;
    }

    /// <summary>
    /// Makes a new texture in each call, which matters where the atlas is to be filled with
    /// different ones.
    /// </summary>
    static Texture Plain() => FxShapes.MakeTex(2, (_, _) => 1);

    static MeshRenderer Block(Vector3 at) => new Node("Block") { Position = at, LocalScale = new(2) }
        .Add(new MeshRenderer(Primitives.Cube, new Material(Shader.UnlitName) { Colour = Blue }));

    /// <summary>
    /// The nearer red square is added first, so drawing in the order of the list would hide it
    /// behind the green one. Where its picture is empty, green must show through.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void SpritesAreDrawnFarToNearUprightAndTurnedAsAsked(bool batched) => Rig.Run(Side, Side, () =>
    {
        Eye();
        Batched = batched;
        // Only its upper right quarter shows; a quarter turn takes that to the upper left.
        Square(Red, new(0, 0, 5), 6, FxShapes.MakeTex(16, (u, v) => u > 0 && v > 0 ? 1 : 0)).rotation = MathF.PI / 2;
        Square(Green, new(0, 0, 6), 6);
        Tick(0.01f);
        var picture = Rig.Picture();
        Rig.ExpectPixel(picture, 20, 44, Red);
        Rig.ExpectPixel(picture, 44, 44, Green);
        Rig.ExpectPixel(picture, 20, 20, Green);
        Assert.Equal(batched, BatchMesh != null);

        Hidden = true;
        Rig.ExpectPixel(Rig.Picture(), 20, 44, Colour.Black);
    });

    /// <summary>
    /// The blocks cover pixels 8 to 24, 24 to 40 and 40 to 56, and the squares stand far behind
    /// them. Red is hidden by the first block, which is in Over, but shows through the second.
    /// Green has a floor, so the third block hides it, and it appears at pixel 60, past the block.
    /// </summary>
    [Fact]
    public void OnlyTheToolCoversASparkleButAnyPartCoversWhatHasFallenBehindIt() => Rig.Run(Side, Side, () =>
    {
        Eye();
        Over.Add(Block(new(-2, 0, 5)));
        Block(new(0, 0, 5));
        Block(new(2, 0, 5));
        Square(Red, new(-1, 0, 20), 4);
        Square(Green, new(2.5f, 0, 20), 3).floor = -9;
        Tick(0.01f);
        var picture = Rig.Picture();
        Rig.ExpectPixel(picture, 16, 32, Blue);
        Rig.ExpectPixel(picture, 32, 32, Red);
        Rig.ExpectPixel(picture, 48, 32, Blue);
        Rig.ExpectPixel(picture, 60, 32, Green);
    });

    [Fact]
    public void WhatTheAtlasHasNoRoomForIsDrawnSinglyAndNoFrameAllocates() => Rig.Run(() =>
    {
        var camera = Eye();
        // Runs one time more than there are slices, and each square has its own texture, so
        // exactly one finds no room.
        for (int i = 0; i <= MaxSlices; i++)
            Square(Red, new(0, 0, i), 1);
        // A spark without a texture must be left out: it adds no vertices to the batch and is not
        // among those drawn singly.
        Square(Red, Vector3.Zero, 1).tex = null;
        Tick(0.01f);
        Assert.Single(Collect(camera));
        Assert.Equal(4 * MaxSlices, BatchMesh!.VertexCount);

        // The least of three rounds counts, as the first ones may still be setting up buffers.
        Assert.Equal(0, Enumerable.Range(0, 3).Min(_ =>
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            Tick(0.01f);
            Collect(camera);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }));
    });

    [Fact]
    public void TheGameItselfMovesAndShowsThem() => Rig.Run(() =>
    {
        var world = TestBench.Open().world;
        Rig.Frames();
        // With a rise of 0.01 the halo is up within the three frames below. Its life is 1 second,
        // so after another 1.1 nothing may be left.
        Halo(world.anchor, 3, Green, life: 1, rise: 0.01f, tex: Plain());
        Rig.Frames(3);
        var at = world.ToScreen(world.Project(world.anchor));
        var seen = Rig.Picture().GetPixel((int)at.X, (int)at.Y);
        Assert.True(seen.G > 0.8f && seen.R < 0.6f, $"{seen}");
        Rig.Seconds(1.1);
        Assert.False(Sparkling);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void LightFromBehindLeavesTheDeviceInViewAndReachesTheDeskRoundIt(bool batched) => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var box = BoundsOf(level.device);
        Batched = batched;
        Rig.Frames();
        Halo(box.Centre, 4 * box.Extents.Length(), Green, life: 1, rise: 0.01f, tex: Plain(), behind: true);
        Rig.Frames(3);
        var picture = Rig.Picture();
        Assert.False(IsGreen(box.Centre));
        // Extents are half sizes, so 1.25 times their length lies outside the box in any
        // direction. The halo is four times that length and reaches beyond these points.
        foreach (var side in (Vector3[])[Vector3.Right, Vector3.Left, Vector3.Forward, Vector3.Back])
            Assert.True(IsGreen(box.Centre + side * 1.25f * box.Extents.Length()), $"{side}");

        bool IsGreen(Vector3 place)
        {
            var at = level.world.ToScreen(level.world.Project(place));
            var seen = picture.GetPixel((int)at.X, (int)at.Y);
            return seen.G > 0.8f && seen.R < 0.6f;
        }
    });

    /// <summary>
    /// Places run from -1 to 1 with the middle at 0, and the last line maps them to 0 to 1. The
    /// same point is empty in the quavers and filled in the semiquavers, which tells the two apart,
    /// and the star's point lies on its soft edge at half alpha.
    /// </summary>
    [Theory]
    [InlineData("glow", 0, 0, 1)]
    [InlineData("glow", 0.5f, 0, 0.2775f)]
    [InlineData("glow", 0.8f, 0.8f, 0)]
    [InlineData("note", 0.06f, 0.5f, 1)]
    [InlineData("note", 0.3f, 0.4f, 1)]
    [InlineData("note", 0.3f, -0.4f, 0)]
    [InlineData("quavers", 0.1f, 0.4f, 0)]
    [InlineData("semiquavers", 0.1f, 0.4f, 1)]
    [InlineData("heart", 0.45f, 0.3f, 1)]
    [InlineData("heart", 0.65f, 0, 1)]
    [InlineData("heart", 0, 0.75f, 0)]
    [InlineData("star", 0.25f, 0.1406f, 0.5f)]
    public void TheShapesAreWhereTheyShouldBe(string shape, float u, float v, float alpha) => Rig.Run(() =>
    {
        var picture = shape switch
        {
            "glow" => GlowTex,
            "note" => NoteTex,
            "quavers" => Note2Tex,
            "semiquavers" => Note3Tex,
            "heart" => HeartTex,
            _ => StarTex,
        };
        Assert.Equal(alpha, picture.Sample(new Vector2(u + 1, v + 1) / 2).A, 0.02f);
    });

    /// <summary>
    /// Each set is made twice and compared byte for byte, so bits that took their shape from
    /// unseeded chance would fail. The middle pixel must be solid and the corner empty.
    /// </summary>
    [Fact]
    public void DirtBitsAreSolidUnlikeEachOtherAndTheSameInEveryRun()
    {
        (Func<Texture[]>, int)[] sets = [(DirtBits.Rust, 4), (DirtBits.Grime, 4), (DirtBits.Plastic, 4), (DirtBits.Flake, 3)];
        foreach (var (make, count) in sets)
        {
            var set = make();
            Assert.Equal(count, set.Select(Bytes).Distinct().Count());
            Assert.Equal(set.Select(Bytes), make().Select(Bytes));
            Assert.All(set, bit => Assert.Equal((1, 0), (bit.GetPixel(24, 24).A, bit.GetPixel(0, 0).A)));
        }

        static string Bytes(Texture picture) => Convert.ToHexString(picture.Pixels);
    }
}
