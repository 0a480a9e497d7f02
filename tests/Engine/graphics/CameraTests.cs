/*
 * Checks what cameras, overlays and plain draws put on the screen by reading single pixels back.
 * Most tests build a small scene with Viewer and Show, take Rig.Picture, change one thing and take
 * another picture. The camera from Viewer stands on the -z side and has no grade, so that flat
 * colours can be compared directly. Nothing is drawn until a picture is asked for, which several
 * tests rely on when they count calls or draws.
 */
namespace EngineTests;

public class CameraTests
{
    static readonly Colour Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    [Fact]
    public void AWatcherGetsTheFrameThatWasShown() => Rig.Run(8, 8, () =>
    {
        int drawn = 0;
        Display.AddOverlay(0, _ => Gpu.Clear(drawn++ == 0 ? Red : Green));
        Display.Draw();
        Rig.ExpectPixel(Display.CaptureShown(), 4, 4, Red);
        // Frames without a window aren't drawn by themselves.
        Rig.Frames();
        // The first capture reused the frame that Draw had made, while this one has to draw anew;
        // hence two draws in all.
        Rig.ExpectPixel(Display.CaptureShown(), 4, 4, Green);
        Assert.Equal(2, drawn);
    });

    [Theory]
    [InlineData(false), InlineData(true)]
    public void PictureProjectionAndRayAgreeInsideAViewport(bool orthographic) => Rig.Run(200, 120, () =>
    {
        var (camera, _) = DeskLight.SetUp();
        (camera.Orthographic, camera.Grade, camera.Background) = (orthographic, null, Blue);
        // In a window of 200 by 120 this covers x from 80 to 180 and y from 12 to 108, so (80, 12)
        // is the first pixel inside and (79, 12) lies just outside.
        camera.Viewport = new Rect(0.4f, 0.1f, 0.5f, 0.8f);
        var place = new Vector3(-3, 1, -2);
        Show(Primitives.Cube, Red, place);

        var seen = camera.WorldToScreen(place);
        Assert.True(seen.X > camera.PixelRect.Centre.X && seen.Y > camera.PixelRect.Centre.Y, "World -x is right and -z is up.");
        Assert.True(Vector3.Distance(place, camera.ScreenToWorld(seen)) < 1e-3f);
        var ray = camera.ScreenToRay(seen.XY);
        // The cross product vanishes when the place lies on the line of the ray, whatever its
        // distance.
        Assert.True(Vector3.Cross(ray.Direction, place - ray.Origin).Length() < 1e-3f);
        Assert.True(camera.WorldToScreen(DeskLight.CameraPosition * 2).Z < 0);

        var picture = Rig.Picture();
        Rig.ExpectPixel(picture, (int)seen.X, (int)seen.Y, Red);
        Rig.ExpectPixel(picture, 80, 12, Blue);
        Rig.ExpectPixel(picture, 79, 12, Colour.Black);

        // The dot reaches from 5 to 15 on both axes. At twice the size that is 10 to 30, so pixel
        // 29 is its last and 30 is background.
        var dot = CanvasRect.Create("dot", Canvas.Create("over the scene").Node);
        (dot.AnchorMin, dot.AnchorMax, dot.Position, dot.Size) = (Vector2.Zero, Vector2.Zero, new Vector2(10), new Vector2(10));
        dot.Node.Add<Picture>();
        var large = Display.Capture(2);
        Assert.Equal((400, 240), (large.Width, large.Height));
        Rig.ExpectPixel(large, (int)(2 * seen.X), (int)(2 * seen.Y), Red);
        Rig.ExpectPixel(large, 160, 24, Blue);
        Rig.ExpectPixel(large, 159, 24, Colour.Black);
        Rig.ExpectPixel(large, 29, 29, Colour.White);
        Rig.ExpectPixel(large, 30, 30, Colour.Black);
    });

    [Fact]
    public void InAWideWindowOnlyTheStageHasASceneAndThatOfLimitedSize() => Rig.Run(200, 80, () =>
    {
        // The stage covers 40 by 80 pixels, which is 3200. A limit of 800 allows a quarter of
        // that, so each side is halved to 20 by 40.
        RenderQuality.MostPixels = 20 * 40;
        var stage = new Node().Add(new Camera { Viewport = new Rect(0.4f, 0, 0.2f, 1), Background = Colour.White, Grade = null });
        (int, int) size = default;
        stage.AddPass(RenderStage.BeforePost, frame => size = (frame.Scene.Width, frame.Scene.Height));
        Rig.Picture();
        int objects = Gpu.ObjectCount;

        var brown = Colour.Hex(0x2A1F18);
        // With no layers this camera has nothing but its background to show, so it must not add
        // graphics objects for a scene of its own. It draws first, and the stage covers it from x
        // 80 to 120.
        new Node().Add(new Camera { Layers = 0, DrawOrder = -1, Viewport = new Rect(0, 0, 0.9f, 1), Background = brown, Grade = null });
        var picture = Rig.Picture();
        Rig.ExpectPixel(picture, 10, 40, brown);
        Rig.ExpectPixel(picture, 100, 40, Colour.White);
        Rig.ExpectPixel(picture, 190, 40, Colour.Black);
        Assert.Equal((20, 40), size);
        Assert.InRange(Gpu.ObjectCount, 1, objects);
    });

    [Fact]
    public void WhatIsHiddenOrDestroyedLeavesNoGhost() => Rig.Run(16, 16, () =>
    {
        var camera = Viewer();
        camera.Layers = ~(1 << 30);
        Action<MeshRenderer>[] ways =
        [
            shown => shown.Enabled = false, shown => shown.ForcedOff = true, shown => shown.Node.Active = false,
            shown => shown.Node.Layer = 30, shown => shown.Shadows = ShadowCasting.ShadowsOnly, shown => shown.Node.DestroyNow(),
            shown => shown.Mesh!.Destroy(), shown => shown.Material!.Destroy(), shown => shown.Node.Rotation = Maths.Euler(0, 180, 0),
        ];
        foreach (var hide in ways)
        {
            // A copy is needed because one of the ways destroys the mesh, and the shared quad has
            // to survive for the other tests.
            var shown = Show(Primitives.Quad.Copy(), Red);
            Rig.ExpectPixel(Rig.Picture(), 8, 8, Red);
            hide(shown);
            Rig.ExpectPixel(Rig.Picture(), 8, 8, Colour.Black);
            // A destroyed mesh or material has to read as null; a dead one must not be handed out.
            Assert.True(shown.Mesh?.Alive != false && shown.Materials[0]?.Alive != false);
        }
    });

    [Fact]
    public void AMirroredNodeStillShowsItsFrontAndADestroyedTextureReadsWhite() => Rig.Run(16, 16, () =>
    {
        Viewer();
        var shown = Show(Primitives.Quad, Green);
        // A negative scale reverses the winding of the triangles, so culling has to allow for it
        // or the front would vanish.
        shown.Node.LocalScale = new Vector3(-1, 1, 1);
        var dark = shown.Material!.Texture = new Texture(1, 1);
        // The unfilled texture turns the green black. The later green proves that this was not
        // caused by culling.
        Rig.ExpectPixel(Rig.Picture(), 8, 8, Colour.Black);

        dark.Destroy();
        Assert.Null(shown.Material.Texture);
        Rig.ExpectPixel(Rig.Picture(), 8, 8, Green);
    });

    [Fact]
    public void BlendedThingsGoByQueueThenFromFarToNear() => Rig.Run(16, 16, () =>
    {
        Viewer();
        MeshRenderer near = Show(Primitives.Quad, Red, new Vector3(0, 0, -0.5f)), far = Show(Primitives.Quad, Green);
        near.Material!.MakeTransparent();
        far.Material!.MakeTransparent();
        Rig.ExpectPixel(Rig.Picture(), 8, 8, Red);
        // The near quad is 2 away from the camera and the far one 2.5, so red was drawn last. One
        // step up in the queue outweighs the distance and puts green on top.
        far.Material.Queue++;
        Rig.ExpectPixel(Rig.Picture(), 8, 8, Green);
    });

    [Fact]
    public void RewrittenVerticesReachTheCardAndAWildIndexDoesNot() => Rig.Run(16, 16, () =>
    {
        Viewer();
        var mesh = Primitives.Quad.Copy();
        mesh.SetColours([Red, Red, Red, Red]);
        Show(mesh, Colour.White);
        Rig.ExpectPixel(Rig.Picture(), 8, 8, Red);

        // Vertices 2 and 3 are the upper ones, so blue prevails at y 11 and red at y 4.
        mesh.EditColours(2, 2).Fill(Blue);
        var picture = Rig.Picture();
        Assert.True(picture.GetPixel(8, 11).B > picture.GetPixel(8, 11).R && picture.GetPixel(8, 4).R > picture.GetPixel(8, 4).B);
        mesh.SetColours([]);
        Rig.ExpectPixel(Rig.Picture(), 8, 8, Colour.White);

        Rig.ExpectLog("uses index 9");
        // The quad has four vertices, 0 to 3, so index 9 keeps the whole mesh from being drawn.
        mesh.SetIndices([0, 2, 9]);
        Rig.ExpectPixel(Rig.Picture(), 8, 8, Colour.Black);
    });

    [Fact]
    public void OnlyPicturesAreDrawnAndInThisOrderThoughAPassThrows() => Rig.Run(16, 16, () =>
    {
        var camera = Viewer();
        List<string> calls = [];
        Display.AddOverlay(5, _ => calls.Add("upper"));
        Display.AddOverlay(-5, _ => calls.Add("lower"));
        Display.Preparing += () => calls.Add("preparing");
        camera.AddPass(RenderStage.BeforeOpaque, _ => throw new InvalidOperationException());
        // Passes and overlays are added in reverse, so the expected order cannot come from the
        // order of adding. The throwing pass comes first in its stage, and the one after it must
        // still run.
        foreach (var stage in Enum.GetValues<RenderStage>().Reverse())
            camera.AddPass(stage, _ => calls.Add($"{stage}"));
        Rig.Frames(3);
        Assert.Empty(calls);

        Rig.ExpectLog("could not be drawn");
        Rig.Picture();
        Assert.Equal(["preparing", .. Enum.GetNames<RenderStage>(), "lower", "upper"], calls);
    });

    [Fact]
    public void APassCanReadTheDepthAndReplaceThePicture() => Rig.Run(16, 16, () =>
    {
        Show(Primitives.Quad, Blue);
        Viewer().AddPass(RenderStage.BeforePost, frame => frame.Picture = frame.CopyDepth());
        var picture = Rig.Picture();
        // The corner, which the quad leaves free, holds the farthest depth, 1; the quad is nearer
        // and reads less.
        Assert.True(picture.GetPixel(8, 8).R is > 0.5f and < 0.99f && picture.GetPixel(0, 0).R == 1);
    });

    [Fact]
    public void ACameraDrawsOnceIntoAClearTarget() => Rig.Run(() =>
    {
        var camera = Viewer();
        (camera.Enabled, camera.Background, camera.Grade) = (false, Colour.White.WithAlpha(0), new Grade());
        Show(Primitives.Quad, Green);
        var target = new RenderTarget(32, 16);
        // A camera that is switched off can still draw on request, but does not become
        // Camera.Main. Its white background has alpha 0 and must leave no white behind.
        camera.DrawInto(target);

        var picture = target.Read();
        Assert.Equal(Colour.Clear, picture.GetPixel(8, 8));
        Assert.True(picture.GetPixel(16, 8) is { G: > 0.8f, A: 1 });
        Assert.Null(Camera.Main);
    });

    [Fact]
    public void ScissorAndStencilCutADraw() => Rig.Run(8, 8, () =>
    {
        var mask = new Material(Shader.SpriteName) { ColourMask = ColourMask.None };
        var paint = new Material(Shader.SpriteName) { Colour = Green };
        Display.AddOverlay(0, _ =>
        {
            Gpu.Stencil = new Stencil(Comparison.Always, 1, StencilChange.Replace);
            // The mask writes no colour, just 1 into the stencil. Centred on the corner at 0, its
            // width of 8 reaches x 4, while the scissor admits y from 4 up. Only their overlap
            // turns green, so (3, 4) is painted but (4, 4) and (3, 3) are not.
            Gpu.Draw(Primitives.Quad, mask, Matrix4x4.CreateScale(8, 16, 1));
            Gpu.Stencil = new Stencil(Comparison.Equal, 1);
            Gpu.Scissor = new Rect(0, 4, 8, 4);
            Gpu.Draw(Primitives.Quad, paint, Matrix4x4.CreateScale(16));
        });
        var picture = Rig.Picture();
        Rig.ExpectPixel(picture, 3, 4, Green);
        Rig.ExpectPixel(picture, 4, 4, Colour.Black);
        Rig.ExpectPixel(picture, 3, 3, Colour.Black);
    });

    static Camera Viewer() => new Node { Position = new Vector3(0, 0, -2.5f) }.Add(new Camera { Background = Colour.Black, Grade = null });

    /// <summary>
    /// Each call makes its own material, so a test may change or destroy it, whereas the mesh is
    /// used as given and may be shared.
    /// </summary>
    static MeshRenderer Show(Mesh mesh, Colour colour, Vector3 place = default) =>
        new Node { Position = place }.Add(new MeshRenderer(mesh, new Material(Shader.UnlitName) { Colour = colour }));
}
