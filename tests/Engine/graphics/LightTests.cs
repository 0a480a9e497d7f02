/*
 * Checks lighting, shadows and the ways of saving work by measuring pixels of rendered scenes.
 * Many tests start from DarkRoom, a white floor that gets no light of its own, and ask Brightness
 * for the light at a place in the world; others use the scene of DeskLight.SetUp. Brightness takes
 * a new picture at each call, so a change to a node, a light or RenderQuality shows in the next
 * measurement. The room sits on the camera's node and is reached through Scene.First.
 */
namespace EngineTests;

public class LightTests
{
    static readonly Vector3 Hanging = new(0, 2, 0);

    [Theory]
    [InlineData(LightKind.Sun), InlineData(LightKind.Lamp)]
    public void AShadowLiesWhereTheLightThrowsItAndFollowsItsCaster(LightKind kind) => Rig.Run(160, 160, () =>
    {
        var floor = DarkRoom();
        var light = new Node { Position = new Vector3(4, 6, 0) }.Add(new Light { Kind = kind, Range = 20 });
        light.Intensity = kind == LightKind.Lamp ? 60 : 1;
        light.Node.LookAt(Hanging);
        var caster = new Node { Position = Hanging }.Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.White)));
        // The line from the light at (4, 6) through the caster at (0, 2) meets the floor at x -2.
        // After the move by 1.4 the sun's shadow covers z 0.9 to 1.9; the lamp's spreads and
        // centres on 1.4 * 6 / 4 = 2.1. Both cover z 1.6 and leave z 0 free.
        Vector3 shadow = new(-2, 0, 0), beside = new(-2, 0, 1.6f);
        Assert.True(Brightness(shadow) < 0.02f && Brightness(beside) > 0.3f);

        caster.Node.Position += Vector3.Forward * 1.4f;
        Assert.True(Brightness(shadow) > 0.3f && Brightness(beside) < 0.02f);
        floor.ReceivesShadows = false;
        Assert.True(Brightness(beside) > 0.3f);
        (floor.ReceivesShadows, caster.Shadows) = (true, ShadowCasting.Off);
        Assert.True(Brightness(beside) > 0.3f);
    });

    [Fact]
    public void WhatIsHeldUpThrowsItsShadowBesideItsPictureAndKeepsThoseOnItself() => Rig.Run(200, 200, () =>
    {
        DarkRoom().Shadows = ShadowCasting.Off;
        new Node { Rotation = Maths.LookRotation(new Vector3(-1, -1, 0), Vector3.Up) }.Add(new Light { Kind = LightKind.Sun, Range = 20 });
        var thing = new Node { Position = new Vector3(0, 6, 2.8f) };
        var white = Material.Lit(Colour.White);
        new Node("plate", thing) { LocalScale = new Vector3(3, 0.2f, 3) }.Add(new MeshRenderer(Primitives.Cube, white));
        new Node("knob", thing) { LocalPosition = new Vector3(0.5f, 0.5f, 0) }.Add(new MeshRenderer(Primitives.Cube, white));
        // The marker on the parent makes plate and knob move as one for the light, so the knob's
        // shadow on the plate is kept.
        var marker = thing.Add<LitAsOne>();
        // Falling at 45 degrees from height 6, the true shadow lies at x -6, which is far. The
        // knob's top is 0.9 above the plate and darkens it from x 0 to -0.9, so byKnob is in
        // shadow, while inSun is past the knob's side at z 3.3.
        Vector3 far = new(-6, 0, 2.8f), close = new(-2.3f, 0, 0), byKnob = new(-0.5f, 6.1f, 2.8f), inSun = new(-0.5f, 6.1f, 4);
        Assert.True(Brightness(far) < 0.02f && Brightness(close) > 0.3f);

        (Scene.First<Room>()!.HeldHeight, Scene.First<Room>()!.LyingHeight) = (7, 1.4f);
        Assert.True(Brightness(far) > 0.3f && Brightness(close) < 0.05f);
        Assert.True(Brightness(byKnob) < 0.05f && Brightness(inSun) > 0.3f);
        // A thing that stands is lit where it really is, so its shadow returns to the far place.
        marker.Stands = true;
        Assert.True(Brightness(far) < 0.02f);
    });

    [Fact]
    public void AScrewThatComesOutOfWhatIsHeldLeavesTheShadowWhereItIs() => Rig.Run(64, 64, () =>
    {
        DarkRoom();
        (Scene.First<Room>()!.HeldHeight, Scene.First<Room>()!.LyingHeight) = (7, 0.3f);
        var white = Material.Lit(Colour.White);
        var thing = new Node { Position = new Vector3(0, 6, 0) };
        var plate = new Node("plate", thing) { LocalScale = new Vector3(3, 1, 3) }.Add(new MeshRenderer(Primitives.Cube, white));
        var screw = new Node("screw", thing) { LocalScale = new Vector3(0.2f) };
        var head = screw.Add(new MeshRenderer(Primitives.Cube, white));
        thing.Add<LitAsOne>();
        screw.Add<LitAsOne>().GoesAlong = true;
        Rig.Picture();
        var lit = plate.LocalToLit;
        // This lifts the screw to height 8, above the held height of 7. The plate's lit place must
        // not follow.
        screw.LocalPosition = new Vector3(0, 2, 0);
        Rig.Picture();
        Near.Equal(lit.Translation, plate.LocalToLit.Translation);
        // The head is lit at least 1 above the plate but no higher than 6, so it travels with the
        // plate instead of being lit at its real height of 8.
        Assert.InRange(head.LocalToLit.Translation.Y, lit.Translation.Y + 1, 6);
    });

    [Fact]
    public void SparksThatFlyOffWhatIsHeldLeaveItsShadowWhereItIs() => Rig.Run(64, 64, () =>
    {
        DarkRoom();
        (Scene.First<Room>()!.HeldHeight, Scene.First<Room>()!.LyingHeight) = (7, 0.3f);
        var white = Material.Lit(Colour.White);
        var plate = new Node { Position = new Vector3(0, 6, 0), LocalScale = new Vector3(3, 1, 3) }.Add(new MeshRenderer(Primitives.Cube, white));
        Rig.Picture();
        var lit = plate.LocalToLit;
        // This cube reaches down to 5 - 2 = 3, below the plate's underside at 5.5. Counted as part
        // of what is held, it could shift the plate's lit place, but it throws no shadow and so
        // must not.
        new Node { Position = new Vector3(0, 5, 0), LocalScale = new Vector3(4) }
            .Add(new MeshRenderer(Primitives.Cube, white) { Shadows = ShadowCasting.Off });
        Rig.Picture();
        Near.Equal(lit.Translation, plate.LocalToLit.Translation);
    });

    [Fact]
    public void WhatIsCarriedBesideTheHeldThingThrowsItsShadowRightUnderItself() => Rig.Run(200, 200, () =>
    {
        DarkRoom().Shadows = ShadowCasting.Off;
        new Node { Rotation = Maths.LookRotation(new Vector3(-1, -1, 0), Vector3.Up) }.Add(new Light { Kind = LightKind.Sun, Range = 20 });
        (Scene.First<Room>()!.HeldHeight, Scene.First<Room>()!.LyingHeight) = (5, 0.3f);
        Thing(new Vector3(0, 5, 0), 3);
        var carried = Thing(new Vector3(4, 10, 4), 1);
        var camera = Camera.Main!;
        Rig.Picture();
        // Seen from the eye it stays where it is, and its middle is lit close above the floor.
        var lit = Vector3.Transform(Vector3.Zero, carried.LocalToLit);
        Assert.InRange(lit.Y, 0.3f, 1);
        // Both points have to fall on the same spot of the viewport: the lit place is moved along
        // the line of sight only.
        Vector2 shown = camera.WorldToViewport(carried.Node.Position).XY, litAt = camera.WorldToViewport(lit).XY;
        Assert.InRange(Vector2.Distance(shown, litAt), 0, 1e-3f);

        // At x 0 it is no longer beside the held thing, so it has to be lit higher than before,
        // yet still below its real height of 10.
        carried.Node.Position = new Vector3(0, 10, 4);
        Rig.Picture();
        Assert.InRange(Vector3.Transform(Vector3.Zero, carried.LocalToLit).Y, 1, 5);

        static MeshRenderer Thing(Vector3 place, float size)
        {
            var thing = new Node { Position = place, LocalScale = new Vector3(size) };
            thing.Add<LitAsOne>();
            return thing.Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.White)));
        }
    });

    [Fact]
    public void APictureWithItsDepthDrawnFirstShowsTheSameThings() => Rig.Run(64, 64, () =>
    {
        DeskLight.SetUp();
        // These two are the hard cases for a depth pass: glass must not hide what is behind it,
        // and the other cube writes no depth although it is drawn among the solid things.
        Material glass = Material.Lit(Colour.White.WithAlpha(0.4f)), withoutDepth = Material.Lit(Colour.Black);
        glass.MakeTransparent();
        (withoutDepth.DepthWrite, withoutDepth.Queue) = (false, RenderQueue.Opaque - 1);
        Put(Material.Lit(Colour.Hex(0x2B547C)), default, new Vector3(60, 0.1f, 60));
        Put(Material.Lit(Colour.Hex(0xEE7416), clearCoat: 1), new Vector3(3, 2, 0), new Vector3(4));
        Put(glass, new Vector3(2, 6, 2), new Vector3(3));
        Put(withoutDepth, new Vector3(-3, 2, 4), new Vector3(4));

        byte[] usual = Rig.Picture().Pixels.ToArray();
        Camera.Main!.AddPass(RenderStage.BeforeOpaque, frame => frame.DrawDepthFirst());
        // The mean difference is taken over all bytes, so 0.2 of 255 leaves room for rounding but
        // not for a missing thing.
        Assert.InRange(usual.Zip(Rig.Picture().Pixels.ToArray(), (a, b) => Math.Abs(a - b)).Average(), 0, 0.2);

        static void Put(Material material, Vector3 place, Vector3 size) =>
            new Node { Position = place, LocalScale = size }.Add(new MeshRenderer(Primitives.Cube, material));
    });

    [Theory]
    [InlineData(1), InlineData(4)]
    public void WhatLiesInAClosedCaseIsLeftOutUntilTheVeryFrameInWhichTheCaseIsGone(int samples) => Rig.Run(64, 64, () =>
    {
        DeskLight.SetUp();
        RenderQuality.Samples = samples;
        Camera.Main!.AddPass(RenderStage.BeforeOpaque, frame => frame.DrawDepthFirst());
        Put(Primitives.Sphere, size: 3);
        byte[] alone = Rig.Picture().Pixels.ToArray();
        var lid = Put(Primitives.Cube, size: 5);
        // Being hidden may be found out some pictures late, so the count waits for twenty of them.
        for (int picture = 0; picture < 20; picture++)
            Rig.Picture();

        long closed = Triangles();
        lid.Enabled = false;
        // Reappearing may not lag at all: the very first picture without the lid has to equal the
        // one taken before there was a lid, byte for byte.
        Assert.Equal(alone, Rig.Picture().Pixels.ToArray());
        // The closed case must save at least half a sphere's triangles, even though the lid's own
        // are counted in it.
        Assert.InRange(closed, 0, Triangles() - Primitives.Sphere.TriangleCount / 2);

        static MeshRenderer Put(Mesh mesh, float size) => new Node { Position = new Vector3(0, 3, 0), LocalScale = new Vector3(size) }
            .Add(new MeshRenderer(mesh, Material.Lit(Colour.Hex(0xEE7416))));

        static long Triangles()
        {
            long before = Gpu.TriangleCount;
            Rig.Picture();
            return Gpu.TriangleCount - before;
        }
    });

    [Fact]
    public void WhatIsSurveyedLooksAsItDoesLitPieceByPiece() => Rig.Run(160, 160, () =>
    {
        DeskLight.SetUp();
        RenderQuality.Samples = 1;
        Shader.Globals.SetKeyword("_LOOK_PLANAR_SHADOW", true);
        Shader.Globals.Set("_DirtNoRelief", 1);
        Camera.Main!.AddPass(RenderStage.BeforeOpaque, frame => frame.DrawDepthFirst());
        Material orange = Device(0xEE7416), dirt = new("Velmora/DirtLayer") { Texture = Texture.White }, front = Material.Lit(Colour.White);
        dirt.Set("_Glow", new Vector4(0.4f));
        Put(Primitives.Sphere, new Vector3(0, 3, 0), new Vector3(5), orange, dirt);
        // The negative width mirrors this cube, so the comparison also covers reversed winding.
        Put(Primitives.Cube, new Vector3(3, 3, 1), new Vector3(-3, 2, 3), Device(0x2B547C));
        // It leaves no depth beforehand, and yet neither the thing behind it nor its dirt may show through.
        front.Queue = RenderQueue.Cutout;
        Put(Primitives.Cube, new Vector3(-1, 5, -2), new Vector3(2), front);
        // A faint mark over it, drawn before the dirt, leaves that where it is.
        var mark = new Material("Sprites/Default") { Colour = Colour.Clear, Queue = RenderQueue.Cutout + 10 };
        Put(Primitives.Cube, new Vector3(0, 3, 0), new Vector3(4), mark);

        byte[] usual = Rig.Picture().Pixels.ToArray();
        // Together with the check after the next picture this proves that the two were made in
        // different ways, as otherwise equal pictures would prove nothing.
        Assert.Null(Shader.Globals.GetTexture("uSurvey"));
        RenderQuality.Frugal = true;
        byte[] surveyed = Rig.Picture().Pixels.ToArray();
        Assert.NotNull(Shader.Globals.GetTexture("uSurvey"));
        Assert.InRange(usual.Zip(surveyed, (a, b) => Math.Abs(a - b)).Average(), 0, 0.3);

        static Material Device(int colour)
        {
            var material = new Material("Velmora/DeviceLit") { Colour = Colour.Hex(colour) };
            material.Set("_Clearcoat", 0.5f);
            return material;
        }

        static void Put(Mesh mesh, Vector3 place, Vector3 size, params Material[] materials)
        {
            var thing = new Node { Position = place, LocalScale = size }.Add(new MeshRenderer(mesh, materials[0]));
            // The dirt is a child with the same mesh and no offset, so its surface coincides with
            // that of the thing below.
            if (materials.Length > 1)
                new Node("dirt", thing.Node).Add(new MeshRenderer(mesh, materials[1]));
        }
    });

    [Fact]
    public void TheCheapestLookHasTheStrongestPoints() => Rig.Run(64, 64, () =>
    {
        DarkRoom().Material = new Material("Velmora/DeskLit");
        Shader.Globals.SetKeyword("_LOOK_PLANAR_SHADOW", true);
        // From height 4 the weak lights give about 0.01 / 16 each, far below the 0.3 asked for.
        // The strong one comes last, so taking the first few lights would leave the floor dark.
        foreach (float intensity in (float[])[0.01f, 0.01f, 0.01f, 60])
            new Node { Position = new Vector3(0, 4, 0) }.Add(new Light { Intensity = intensity, Range = 20 });
        Assert.True(Brightness(default) > 0.3f);
    });

    [Fact]
    public void LightsAreAsBrightAsTheySayEvenWithoutNormalsAndTheSunKeepsToItsPanes() => Rig.Run(160, 160, () =>
    {
        var floor = DarkRoom();
        floor.Mesh = floor.Mesh!.Copy();
        // The mesh was copied first because the quad is shared and would lose its normals
        // everywhere.
        floor.Mesh.SetNormals([]);
        var light = new Node { Position = Hanging, Rotation = Maths.Euler(90, 0, 0) }.Add(new Light { Intensity = 2, Range = 5 });
        // Straight below, 2 units from a light of intensity 2, the floor gets about 2 / 2² = 0.5.
        Assert.InRange(Brightness(Vector3.Zero), 0.45f, 0.53f);
        // The distance is √(2² + 5²) = 5.4, beyond the range of 5, so the light must be exactly 0.
        Assert.Equal(0, Brightness(new Vector3(5, 0, 0)));

        (light.Kind, light.Intensity, light.Panes) = (LightKind.Sun, 0.5f, new WindowPanes(2, 1, new Vector2(8, 4), Bar: 1, Blur: 0.1f));
        Assert.InRange(Brightness(new Vector3(2, 0, 0)), 0.47f, 0.53f);
        // The window spans x -4 to 4 and z -2 to 2 with a bar of 1 down the middle. The three
        // places lie on the bar, past the z edge and past the x edge; as brightness is not
        // negative, a sum of 0 means that each is dark.
        Assert.Equal(0, Brightness(Vector3.Zero) + Brightness(new Vector3(2, 0, 3)) + Brightness(new Vector3(5, 0, 0)));
    });

    [Fact]
    public void CreamPlasticIsToldFromBrassHoweverItTurns() => Rig.Run(32, 32, () =>
    {
        var room = DeskLight.SetUp().Light.Room;
        (room.Sheen, room.HeldHeight) = (1, 4);
        var cream = Material.Lit(Colour.Hex(0xF3E2BA), roughness: 0.34f, clearCoat: 0.6f);
        var brass = Material.Lit(Colour.Hex(0xE3AD4D), roughness: 0.26f, metal: 1);
        var plate = new Node { Position = new Vector3(0, 4, 0), LocalScale = new Vector3(12, 0.2f, 12) }
            .Add(new MeshRenderer(Primitives.Cube, cream));
        for (int tilt = -40; tilt <= 40; tilt += 10)
        {
            plate.Node.Rotation = Maths.AngleAxis(tilt, Vector3.UnitZ);
            plate.Material = cream;
            // The ratio cancels out how bright the plate is. By their own colours cream has 0xBA /
            // 0xF3 = 0.77 and brass 0x4D / 0xE3 = 0.34, and reflections must not carry either
            // across the gap between 0.6 and 0.65.
            Assert.InRange(BlueToRed(), 0.65f, 1);
            plate.Material = brass;
            Assert.InRange(BlueToRed(), 0, 0.6f);
        }

        static float BlueToRed()
        {
            var colour = Rig.Picture().GetPixel(16, 16);
            return colour.B / colour.R;
        }
    });

    /// <summary>On its shade, a pale band would pass for dust.</summary>
    [Fact]
    public void GlossyPlasticGleamsButNotOnASideThatIsSeenAslant() => Rig.Run(32, 32, () =>
    {
        var room = DeskLight.SetUp().Light.Room;
        room.HeldHeight = 4;
        var plate = new Node { Position = new Vector3(0, 4, 0), LocalScale = new Vector3(12, 0.2f, 12) };
        plate.Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.Hex(0xEE7416), roughness: 0.3f, clearCoat: 1)));
        Assert.InRange(MostGleam(Quaternion.Identity, Vector3.UnitZ), 0.05f, 1);
        Assert.InRange(MostGleam(Maths.Euler(90, 0, 0), Vector3.Up), -1, 0.005f);

        // Tries 17 tilts from -40 to 40 degrees and keeps the strongest gleam. The plate is first
        // laid by lies and then turned about the world axis, as the right factor of a quaternion
        // product acts first.
        float MostGleam(Quaternion lies, Vector3 axis) => Enumerable.Range(-8, 17).Max(step =>
        {
            plate.Rotation = Maths.AngleAxis(5 * step, axis) * lies;
            // The difference leaves just what the sheen adds. Blue shows it best, as the plate's
            // orange has hardly any.
            return Blue(sheen: 1) - Blue(sheen: 0);
        });

        float Blue(float sheen)
        {
            room.Sheen = sheen;
            return Rig.Picture().GetPixel(16, 16).Linear.B;
        }
    });

    [Fact]
    public void TheDeskDarkensAtAThingsFootOnly() => Rig.Run(240, 240, () =>
    {
        DarkRoom();
        Scene.First<Room>()!.Intensity = 1;
        new Node { LocalScale = new Vector3(4) }.Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.White)));
        // The cube's side stands at z 2, so foot is 0.15 away from it and open is well clear.
        Vector3 foot = new(0, 0, 2.15f), open = new(6, 0, 5);
        var (atFoot, inOpen) = (Brightness(foot), Brightness(open));

        RenderQuality.AmbientOcclusion = false;
        // Both places were measured with occlusion on and are now divided by the same places
        // without it, which cancels the room's own light.
        Assert.InRange(atFoot / Brightness(foot), 0.3f, 0.9f);
        Assert.InRange(inOpen / Brightness(open), 0.98f, 1.02f);
    });

    /// <summary>
    /// The white background times the exposure is the light that enters the curve: 0.3 comes out
    /// unchanged, while 1 is already bent to 0.801 and 20 reaches full white.
    /// </summary>
    [Theory]
    [InlineData(0.3f, 0.3f), InlineData(1, 0.801f), InlineData(3, 0.957f), InlineData(20, 1)]
    public void TheToneIsStraightThenAShoulder(float light, float shown) => Rig.Run(8, 8, () =>
    {
        new Node().Add(new Camera { Background = Colour.White, Grade = new Grade { Exposure = light, Contrast = 0 } });
        Assert.Equal(shown, Rig.Picture().GetPixel(4, 4).Linear.G, 0.012f);
    });

    [Fact]
    public void EveryQualityShowsTheSamePictureRoughly() => Rig.Run(120, 200, () =>
    {
        StillLife();
        var best = Rig.Picture().Resized(1, 1).GetPixel(0, 0);
        Action[] savings =
        [
            () => RenderQuality.Scale = 0.6f, () => RenderQuality.Samples = 1, () => RenderQuality.ShadowMapSize = 512,
            () => RenderQuality.AmbientOcclusion = false, () => RenderQuality.ShadowMapSize = 0,
        ];
        // The savings add up, since none is undone before the next, so the last picture has them
        // all at once.
        foreach (var save in savings)
        {
            save();
            Rig.ExpectPixel(Rig.Picture().Resized(1, 1), 0, 0, best, tolerance: 6);
            Assert.Equal(Silk.NET.OpenGL.GLEnum.NoError, Gpu.Gl.GetError());
        }
    });

    [Fact]
    public void ASteadyFrameAllocatesNothing() => Rig.Run(60, 100, () =>
    {
        var ball = StillLife();
        Display.AddOverlay(0, _ => Gpu.Clear(null));
        long AllocatedByAFrame()
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            // Moving the ball keeps the frame from being a mere repeat of the last one.
            ball.Position += Vector3.Right * 0.01f;
            App.Frame();
            Display.Draw();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }

        Rig.Picture();
        // The first frames may allocate while code is compiled and buffers are filled, so they are
        // not counted. Frames are then measured in pairs, which catches work done every other
        // frame.
        AllocatedByAFrame();
        // The runtime itself allocates now and then, when it compiles hot code anew.
        Assert.Equal(0, Enumerable.Range(0, 4).Min(_ => AllocatedByAFrame() + AllocatedByAFrame()));
    });

    static Node StillLife()
    {
        DeskLight.SetUp();
        new Node { LocalScale = new Vector3(30, 0.2f, 30) }.Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.Hex(0x2B547C))));
        new Node { Position = new Vector3(2, 1, 4) }.Add<Light>();
        var ball = new Node { Position = Vector3.Up, LocalScale = new Vector3(2) };
        ball.Add(new MeshRenderer(Primitives.Sphere, Material.Lit(Colour.Hex(0xEE7416), clearCoat: 1), new Material(Shader.SpriteName)));
        return ball;
    }

    /// <summary>A white, matt floor at height 0 that nothing lights yet, seen from the bench's camera without a grade.</summary>
    static MeshRenderer DarkRoom()
    {
        var eye = new Node { Position = DeskLight.CameraPosition };
        eye.LookAt(Vector3.Zero);
        eye.Add(new Camera { Grade = null });
        eye.Add(new Room { Intensity = 0, Reflections = 0 });
        // A quad shows one side only; this turn makes it face up.
        var floor = new Node { Rotation = Maths.Euler(90, 0, 0), LocalScale = new Vector3(40) };
        return floor.Add(new MeshRenderer(Primitives.Quad, Material.Lit(Colour.White, roughness: 1)));
    }

    /// <summary>
    /// Projects the place through the main camera and reads that pixel, so the place must lie
    /// within the picture with nothing in front of it. Linear values make half the light read 0.5,
    /// and green stands for all channels because the surfaces measured are white.
    /// </summary>
    static float Brightness(Vector3 place)
    {
        var pixel = Camera.Main!.WorldToScreen(place);
        return Rig.Picture().GetPixel((int)pixel.X, (int)pixel.Y).Linear.G;
    }
}
