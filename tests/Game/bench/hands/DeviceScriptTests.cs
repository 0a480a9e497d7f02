/*
 * Drives single devices on a real bench and checks what the player would see or hear: rotations,
 * materials, sounds, and which nodes are active. Most tests open a job by its key, change it by
 * touch, cheat or direct state, let time pass through Rig, and then read the scene nodes. Frames
 * advance only when a test asks for them, so a value read before a wait and one read after it are
 * two separate moments. Plans have to be set before the job opens, while the game's flow and
 * per-frame hook are set on the running bench afterwards.
 */
using static GameTests.Touches;

namespace GameTests;

/// <summary>What single devices do, on their real models.</summary>
public class DeviceScriptTests
{
    /// <summary>
    /// Builds a bench without its desk and starts the job at the key's position in bench.order.
    /// Both flags are set before Boot, so they already hold while the bench starts. A key missing
    /// from the order gives index -1, so it must name a listed device.
    /// </summary>
    static Level Open(string key)
    {
        var bench = BenchScene.Build(withDesk: false);
        (bench.externalStart, bench.autoNext) = (true, false);
        bench.Boot(Screen.Width, Screen.Height);
        bench.StartJob(Array.IndexOf(bench.order, key));
        return bench.Level!;
    }

    [Fact]
    public void TheClockShowsItsBackOnceTheFingerIsOffAndAgainForItsBattery() => Rig.Run(() =>
    {
        var level = Open("bellclock");
        var (front, cover) = (level.device.LocalRotation, level.byId["cover"]);
        // The finger stays down for 1.5 seconds and the device still counts as turning with its
        // cover away from the camera; only after the finger lifts do 2.2 seconds finish the turn.
        var finger = Press(BareMat).Rest(1.5);
        Assert.True(level.Script.DeviceTurning && !level.Sight.FacesCamera(cover));
        finger.Up();
        Rig.Seconds(2.2);
        var back = level.device.LocalRotation;
        Assert.True(!level.Script.DeviceTurning && level.Sight.FacesCamera(cover));

        // The second turn is set up by hand: the device goes back to its first rotation, then
        // steps are skipped until assembly begins. It must end at the same back rotation as the
        // first turn.
        level.TornDown();
        level.device.LocalRotation = front;
        while (!level.Assembling)
            level.Shortcuts.CheatSkipStep().Play();
        Rig.Seconds(1.5);
        Near.Equal(back, level.device.LocalRotation);
    });

    [Fact]
    public void APartThatMovesInTheFirstMomentOnlyPutsTheClocksTurnOff() => Rig.Run(() =>
    {
        var level = Open("bellclock");
        // The part leaves before any frame has run since opening, so it moves ahead of the turn.
        // Three seconds later the device must still stand half round, 180 degrees from startQuat.
        _ = level.Moves.Remove(level.parts.First(level.Order.CanRemove));
        Rig.Seconds(3);
        Assert.Equal(180, Maths.Angle(level.View.startQuat, level.device.LocalRotation), 0.5f);
    });

    [Fact]
    public void TheMendedKeyboardPutsItsHeadlineRight() => Rig.Run(() =>
    {
        var level = Open("y2kkeyboard");
        var (mixed, right) = (Headline("FIAR A HIT!"), Headline("FAIR A HIT!"));
        // The place is noted before the win, while the right headline still lies elsewhere. Once
        // the mixed one is hidden, the right one must be active at exactly this spot.
        var place = mixed.LocalPosition;
        Assert.True(mixed.Active && right.LocalPosition != place);
        level.Shortcuts.CheatWin();
        Rig.Until(() => !mixed.Active);
        Assert.Equal((true, place), (right.Active, right.LocalPosition));

        // Tells the headlines apart by the end of their texture's name, and searches inactive
        // nodes too, so one that is switched off is still found.
        Node Headline(string words) => level.byId["paper"].obj.AllUnder<MeshRenderer>(inactiveToo: true)
            .First(shown => shown.Material!.Texture?.Name.EndsWith(words) == true).Node;
    });

    [Theory]
    [InlineData("bellclock", "bc-hammer", 9)]
    [InlineData("yellowphone", "yp-wheel", 14)]
    public void AMendedDeviceRingsAndComesToRest(string key, string moving, int strokes) => Rig.Run(() =>
    {
        var level = Open(key);
        // Listening starts before the win, so the first stroke is counted as well.
        var (node, heard) = (level.device.FindDeep(moving)!, Listen());
        var rest = node.LocalRotation;
        level.Shortcuts.CheatWin();
        // Waits for the first swing of more than one degree, so the 3 seconds run from the start
        // of the ringing and not from the win.
        Rig.Until(() => Maths.Angle(rest, node.LocalRotation) > 1);
        Rig.Seconds(3);
        Assert.Equal(strokes, heard.Count(sound => sound == "bell"));
        // Compared exactly, without a tolerance: the moving piece and the whole device must return
        // to rest, not merely near it.
        Assert.Equal((rest, Quaternion.Identity), (node.LocalRotation, level.inner.LocalRotation));
    });

    /// <summary>Its hands stopped at ten past ten, and six hours later the long one points the same way.</summary>
    [Fact]
    public void TheMendedClockTellsTheShopsTime() => Rig.Run(() =>
    {
        var level = Open("bellclock");
        // 16 + 10/60 is ten past four, six hours from where the hands stopped. The hour hand moves
        // 30 degrees an hour, so 6 x 30 = 180, while the minute hand comes round to the same
        // angle.
        BenchGame.Instance!.Flow = new StandInFlow { Hour = 16 + 10 / 60f };
        var (hour, minute) = (level.device.FindDeep("bc-hour")!, level.device.FindDeep("bc-min")!);
        var (hourStopped, minuteStopped) = (hour.LocalRotation, minute.LocalRotation);
        level.Shortcuts.CheatWin();
        Rig.Seconds(6);
        Assert.Equal(180, Maths.Angle(hourStopped, hour.LocalRotation), 1f);
        Assert.Equal(0, Maths.Angle(minuteStopped, minute.LocalRotation), 3f);

        Rig.Until(() => !level.Finale.ShowingOff);
        var second = level.device.FindDeep("bc-sec")!;
        var before = second.LocalRotation;
        Rig.Seconds(10);
        // A second hand makes 6 degrees a second, so 10 seconds give 60. The tolerance of 7 leaves
        // room for one whole second's step either way.
        Assert.Equal(60, Maths.Angle(before, second.LocalRotation), 7f);
    });

    [Fact]
    public void TheLampFlickersSwitchesItselfOffAndGlowsWhenMended() => Rig.Run(() =>
    {
        var level = Open("oldlamp");
        var (globe, heard) = (level.Finale.GlowMaterials("ol-globe")[0], Listen());
        // Reads only the first component of the emission colour as the measure of brightness.
        float Brightness() => globe.GetVector(LookIds.EmissionColor).X;
        float InShade() => level.device.GetUnder<Light>()!.Intensity;

        Rig.Until(() => Brightness() > 1.8f, seconds: 1);
        Rig.Until(() => Brightness() < 0.1f, seconds: 0.7);
        Assert.False(((OldLamp)level.Script).LampIntroDone);
        // The cap's position is taken during the flicker, before the intro is done. After the lamp
        // has switched itself off, its Z must be 0.18 lower.
        var pressed = ((OldLamp)level.Script).LampCap()!.LocalPosition;
        Rig.Seconds(2);
        // The joined sounds equal "lampSwitch" only if exactly one sound was heard, so this also
        // rules out a second click.
        Assert.Equal((0, 0, true, "lampSwitch"), (Brightness(), InShade(), ((OldLamp)level.Script).LampIntroDone, string.Concat(heard)));
        Assert.Equal(0.18f, pressed.Z - ((OldLamp)level.Script).LampCap()!.LocalPosition.Z, 0.02f);

        level.Shortcuts.CheatWin();
        Rig.Until(() => level.Finale.Timeline.finaleT > 1.5f);
        Assert.Equal(3.2f, Brightness(), 0.01f);
        Assert.True(InShade() > 0);
    });

    [Fact]
    public void TheLampRocksOverAnArrowUntilItIsTurnedAndRestsUnderTheCursor() => Rig.Run(() =>
    {
        var level = Open("oldlamp");
        // The test calls the tip itself on each frame. While nothing has been taken out no line
        // may appear; removing s0 is what brings it up.
        BenchGame.Instance!.onFrame = _ => ((OldLamp)level.Script).LampTurnTip(zoomOn: false, ready: true);
        var rest = level.device.LocalRotation;
        Rig.Seconds(0.5);
        Assert.False(level.Hints.TutLineUp);

        level.TakeOut("s0");
        Rig.Seconds(0.5);
        Assert.Equal(22, Farthest(), 1f);
        // Catches the lamp in mid-swing, more than 15 degrees off, to show that the saved rotation
        // is the resting one and not the momentary tilt.
        Rig.Until(() => Maths.Angle(rest, level.device.LocalRotation) > 15);
        Near.Equal(rest, LevelMemory.TurnOf([.. level.Memory.MemoryNow()["device"]!.Select(number => (float)number)]));
        Assert.Equal((true, true), (level.Hints.TutLineUp, Pointer.Teaching));
        // With the cursor over the stand the rocking stops, yet the pointer goes on teaching.
        Input.ReportMouseMove(level.world.ToScreen(level.At("stand")));
        Rig.Seconds(0.5);
        Assert.Equal((0, true), (Farthest(), Pointer.Teaching));

        // A short pull of 20 on the bare mat is enough to end the lesson: the line goes, teaching
        // stops, and the lamp stays 12 degrees from where it rested.
        Press(BareMat).By(0, -20).Rest(0.3).Up();
        Rig.Seconds(1);
        Assert.Equal((null, false), (level.Hints.tutLineTopNow, Pointer.Teaching));
        Assert.Equal(12, Maths.Angle(rest, level.device.LocalRotation), 1f);

        // Samples the tilt 50 times at 0.05 second steps, thus over 2.5 seconds, and keeps the
        // largest. A result of 0 means that every sample was at rest.
        float Farthest()
        {
            float farthest = 0;
            for (int step = 0; step < 50; step++, Rig.Seconds(0.05))
                farthest = MathF.Max(farthest, Maths.Angle(rest, level.device.LocalRotation));
            return farthest;
        }
    });

    /// <summary>A pull down means the part all the same.</summary>
    [Theory]
    [InlineData(60, 10, Mode.Rotate)]
    [InlineData(-60, 10, Mode.Rotate)]
    [InlineData(10, 60, Mode.Lean)]
    public void TheArrowAsksForATurnToEitherSide(float across, float down, Mode mode) => Rig.Run(() =>
    {
        var level = Open("oldlamp");
        BenchGame.Instance!.onFrame = _ => ((OldLamp)level.Script).LampTurnTip(zoomOn: false, ready: true);
        level.TakeOut("s0");
        // TurnAsked can be null, which differs from zero, so this waits until a turn is really
        // being asked for before the mouse moves.
        Rig.Until(() => Pointer.TurnAsked == Vector2.Zero);
        MouseTests.Move(level.At("shade"));
        MouseTests.Button(pressed: true);
        MouseTests.Move(level.At("shade") + new Vector2(across, down));
        // The mode is read while the button is still held. An offset of 60 across and 10 down
        // gives Rotate on either side; 10 across and 60 down gives Lean.
        Assert.Equal(mode, level.Hands.g.mode);
        MouseTests.Button(pressed: false);
    });

    /// <summary>A short pull leaves the far screw out of sight: the next one still turns the lamp, on its foot.</summary>
    [Fact]
    public void TheLampIsPulledRoundUntilItsFarScrewShows() => Rig.Run(() =>
    {
        var level = Open("oldlamp");
        BenchGame.Instance!.onFrame = _ => ((OldLamp)level.Script).LampTurnTip(zoomOn: false, ready: true);
        level.TakeOut("s0");
        int pulls = 0;
        // Pulls until screw t0 faces the camera. The checks allow at most four pulls, and the one
        // after the loop demands at least two, so a single pull must not be enough.
        for (; !level.Sight.FacesCamera(level.byId["t0"]); pulls++)
        {
            var stands = level.device.Forward;
            Rig.Until(() => Pointer.TurnAsked == Vector2.Zero);
            MouseTests.Drag(level.At("shade"), new Vector2(80, 30));
            Rig.Seconds(1);
            // The dot product stays above 0.98 only while the forward axis tips by less than about
            // 11.5 degrees, so the lamp has turned about that axis rather than toppled.
            Assert.True(pulls < 4 && Vector3.Dot(stands, level.device.Forward) > 0.98f);
        }
        Assert.True(pulls > 1);
        // Gives the tip three more seconds in which it could ask again; null shows that it has
        // stopped.
        Rig.Seconds(3);
        Assert.Null(Pointer.TurnAsked);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ThePhonesBoardLooksSoundOnceMendedOrWhenNoTaskAsksForIt(bool tasked) => Rig.Run(() =>
    {
        // This plan's one task is for the bells, so nothing asks for the board. It must be set
        // before Open, which starts the job.
        if (!tasked)
            TestBench.SetPlans("{lv: 2, key: 'yellowphone', tasks: [{part: 'bells', tool: 'brush'}]}");
        var level = Open("yellowphone");
        var board = level.byId["board"];
        // The renderer is fetched once, but its mesh name is read anew at each call of Sound, so a
        // mesh swapped by the mending is noticed.
        var lead = level.device.FindDeep("yp-lead")!.GetUnder<MeshRenderer>()!;
        (bool, bool) Sound() => (
            board.renderers.SelectMany(renderer => renderer.Materials).Any(material => material?.Texture == YellowPhone.BoardClean),
            lead.Mesh!.Name == "yp-lead (on its pad)");

        Assert.Equal((!tasked, !tasked), Sound());
        level.RepairBench.Mended(board);
        Assert.Equal((true, true), Sound());
    });

    [Fact]
    public void ALeadIsClosedAndFacesOutwards() => Rig.Run(() =>
    {
        // Two legs of length 2 and 3 with one corner, radius 0.1 and 8 sides.
        var mesh = YellowPhone.LeadMesh([new(0, 0, 0), new(0, 2, 0), new(3, 2, 0)], 0.1f, 8);
        Assert.Equal((2 * 34 + 63, 2 * 32 + 80), (mesh.VertexCount, mesh.TriangleCount));
        var (points, volume) = (mesh.Positions.ToArray(), 0f);
        // Adds the signed volume of the tetrahedron from the origin to each triangle. On a closed
        // mesh the sum is the enclosed volume; a triangle wound the wrong way would count with the
        // opposite sign.
        foreach (int[] corners in mesh.Indices.ToArray().Chunk(3))
            volume += Vector3.Dot(points[corners[0]], Vector3.Cross(points[corners[1]], points[corners[2]])) / 6;
        // An octagon of radius 0.1 has an area of 4 x 0.01 x sin 45 = 0.02828, and the legs are 5
        // long together. The expected total is about 0.1449; a mesh turned inside out would give
        // the same number below zero.
        Assert.Equal(5 * 0.02828f + 0.0035f, volume, 0.001f);
    });

    [Fact]
    public void TheToastersCordIsTapedOnceItIsMended() => Rig.Run(() =>
    {
        var level = Open("toaster2");
        Rig.Frames(2);
        var (cord, tape) = (level.byId["cord"], level.device.FindDeep("mended-tape")!);
        Assert.Equal((true, false), (cord.broken, tape.Active));
        level.RepairBench.Mended(cord);
        // The tape is read only after frames have passed, both here and after opening, so that the
        // script has had its turn to show or hide it.
        Rig.Frames(2);
        Assert.True(tape.Active);
    });

    /// <summary>Of two surfaces in one place, now the one would show and now the other.</summary>
    [Fact]
    public void TheToastersWindowIsLinedWithOneSurface() => Rig.Run(() =>
    {
        var level = Open("toaster2");
        var shell = level.byId["shell"];
        var pane = shell.colliders.Find(static collider => collider.Node.Name.Contains("glass"))!.Node.Get<MeshRenderer>()!.Bounds;
        var (walls, hits) = (Rays.Snapshot(shell.colliders), new List<RayHit>());
        // Three heights with 24 directions each, 15 degrees apart, make 72 rays that start within
        // the pane's outline and run outwards to its surround.
        foreach (var (height, step) in ((float[])[-0.2f, 0, 0.2f]).SelectMany(static height => Enumerable.Range(0, 24).Select(step => (height, step))))
        {
            var (sin, cos) = MathF.SinCos(step * MathF.Tau / 24);
            var from = pane.Centre + level.inner.VectorToWorld(height * Vector3.Forward);
            walls.All(new Ray(from, level.inner.VectorToWorld(new Vector3(cos, sin, 0))), hits, options: RayOptions.EveryFace);
            // Glass is dropped because the rays start at the pane. The nearest surface left must
            // be chrome, and the next one more than 0.05 behind it.
            hits.RemoveAll(static hit => hit.Node.Name.EndsWith("glass"));
            Assert.EndsWith("chrome", hits[0].Node.Name);
            Assert.True(hits[1].Distance - hits[0].Distance > 0.05f, $"{height}, {step}: {hits[1].Node.Name} lies in the same place.");
        }
    });

    [Fact]
    public void TheCrumbTrayLosesItsPicturesAndGainsAFloor() => Rig.Run(() =>
    {
        var (level, tray) = (TestBench.Open(), new Node("tray"));
        // One child has a texture and the other has none: stripping must hide the first and leave
        // the second active.
        var pictured = new Node("picture", tray).Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.White)));
        pictured.Material!.Texture = new Texture(8, 8);
        var crumbs = new Node("crumb.dirt0", tray).Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.White)));
        new Toaster(level).StripCrumbTray(tray);

        var floor = tray.Find("crumb.floor+")!;
        Assert.Equal((false, true, 7.4f), (pictured.Node.Active, crumbs.Node.Active, floor.LocalPosition.Z));
        // The floor needs a material object of its own, so that a change to one does not show on
        // the other.
        Assert.NotSame(crumbs.Material, floor.Get<MeshRenderer>()!.Material);
    });

    /// <summary>Most of the tray is behind the shell, and all of the timer.</summary>
    [Fact]
    public void APartThatClicksInGlintsWhereItShows() => Rig.Run(() =>
    {
        var level = Open("toaster2");
        Rig.Frames(2);
        // The box covers only what shows: picking at its projected centre must hit the tray itself
        // and not the shell in front. A part with nothing in sight gives null.
        var tray = level.Sight.ShownBox(level.byId["crumb"])!.Value;
        Assert.Equal("crumb", level.Picking.PickPart(level.world.Project(tray.Centre))?.Id);
        Assert.Null(level.Sight.ShownBox(level.byId["timer"]));
    });

    [Theory]
    [InlineData("y2kdigicam", "snail-screen", "cells")]
    [InlineData("brickgame", "bg-screen", "battery1")]
    [InlineData("miniarcade", "arcade-screen", "screen")]
    public void AScreenIsBlankWhileWhatItNeedsIsOut(string key, string screen, string need) => Rig.Run(() =>
    {
        var level = Open(key);
        Rig.Frames(2);
        Assert.True(HasPicture(level, screen));
        var part = level.byId[need];
        // The part is taken out by hand, flag and parent both, without going through a move. Later
        // only the flag is set back while the node stays under loose, and that alone must bring
        // the picture back.
        part.inDevice = false;
        part.obj.SetParent(level.loose);
        Rig.Frames(2);
        Assert.False(HasPicture(level, screen));
        part.inDevice = true;
        Rig.Frames(2);
        Assert.True(HasPicture(level, screen));
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheSnailCameraStopsAskingForItsCardOnceThatIsFoundOrItsBoardMended(bool found) => Rig.Run(() =>
    {
        var level = Open("y2kdigicam");
        // Each case changes just one of the two conditions, so either alone has to blank the
        // screen.
        if (found)
            level.FoundItems.RecallFound(level.byId["card"]);
        else
            level.byId["board"].broken = false;
        Rig.Frames(2);
        Assert.False(HasPicture(level, "snail-screen"));
    });

    /// <summary>It goes on to the finale at once, where the screen would still ask for the card.</summary>
    [Fact]
    public void TheSnailCamerasScreenIsDarkWhenADoneJobIsBack() => Rig.Run(() =>
    {
        var level = Open("y2kdigicam");
        level.FoundItems.RecallFound(level.byId["card"]);
        level.byId["board"].broken = false;
        // The finished state is put together first, card found and board whole, so that Recalled
        // and the Done phase meet it as a returning job would.
        level.Script.Recalled();
        level.phase = Phase.Done;
        Rig.Frames(2);
        Assert.False(HasPicture(level, "snail-screen"));
    });

    /// <summary>
    /// A texture no wider than 4 counts as blank, as does none at all. One material with a larger
    /// texture is enough for a picture.
    /// </summary>
    static bool HasPicture(Level level, string screen) =>
        Level.MaterialsUnder(level.root.FindDeep(screen)).Any(material => material.Texture is { Width: > 4 });

    /// <summary>However that is turned. It has its own shape again before it lies on the mat, where that counts.</summary>
    [Fact]
    public void TheTelephonesCordHangsDownWithoutItsHandset() => Rig.Run(() =>
    {
        var level = Open("yellowphone");
        var cord = level.byId["cord"];
        float high = Top();
        // Picks the cord's highest vertex in its own shape and keeps its index. The same index is
        // used on the world vertices below, so both lists must be gathered with the same options
        // and in the same order.
        int end = Level.OwnVertices(cord.obj, withHidden: false, _ => 1).Index().MaxBy(point => point.Item.Y).Index;
        level.TakeOut("handset");
        foreach (int degrees in (int[])[0, 50, 180])
        {
            // Each angle is applied to startQuat and not to the last rotation, so the turns do not
            // add up.
            level.device.LocalRotation = Maths.AngleAxis(degrees, Vector3.Right) * level.View.startQuat;
            Rig.Seconds(1.5);
            var points = Level.WorldVertices(cord.obj, withHidden: false, _ => 1).ToList();
            // Whichever way the device is turned, the followed end must hang within 0.5 of the
            // cord's lowest point and still stay above the desk top.
            Assert.InRange(points[end].Y - points.Min(point => point.Y), 0, 0.5f);
            Assert.True(points[end].Y > BenchWorld.DeskTop);
        }
        level.TakeOut("cord");
        Rig.Seconds(1);
        Assert.Equal(high, Top(), 0.01f);

        float Top() => Level.OwnVertices(cord.obj, withHidden: false, _ => 1).Max(point => point.Y);
    });
}
