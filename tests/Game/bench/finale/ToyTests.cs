/*
 * Plays with devices after their finale, when they answer to clicks, drags and a held button, and
 * checks what moves, lights or sounds and whether it all comes to rest again. Finished does the
 * groundwork for most tests: it wins the job without the exploded view and waits until the device
 * has stopped showing off. The place to press is found by projecting a part or node onto the
 * stage, so it holds only for the pose at that moment. Input changes state at once or over the
 * next frames, which is why tests run frames between a press and a look.
 */
namespace GameTests;

public class ToyTests
{
    /// <summary>It has shown itself off, and waits under Done.</summary>
    static Level Finished(string device, bool withDesk = false)
    {
        // Open sets an empty onWin, so this test's own must be set after it.
        var level = FinaleBench.Open(device, withDesk);
        bool won = false;
        level.onWin = () => won = true;
        level.WinWithoutExploding();
        // Both are needed: the win has been told, and the device no longer moves for its show.
        // Nothing pressed earlier would meet a toy at rest.
        Rig.Until(() => won && !level.Finale.ShowingOff);
        Rig.Seconds(1);
        return level;
    }

    [Fact]
    public void TheSnailCameraTurnsRoundToShowItsPicture() => Rig.Run(() =>
    {
        var level = FinaleBench.Open("y2kdigicam");
        level.WinWithoutExploding();
        var screen = level.Finale.Screens.litScreens.Single();
        Rig.Until(() => level.Finale.Timeline.finaleT >= level.Finale.Timeline.finaleCelebrateAt);
        // Half a turn away from its last pose: its back is to the camera while it celebrates.
        Assert.InRange(Maths.Angle(level.Finale.LastRotation, level.device.LocalRotation), 170, 180);
        // What a tap at the middle of the screen meets must be the back, so nothing stands in
        // front of the picture.
        Assert.True(level.Picking.DeviceHit(At().X, At().Y)?.part.Id == "back");
        Rig.Until(() => !level.Finale.ShowingOff);
        Assert.InRange(Maths.Angle(level.Finale.LastRotation, level.device.LocalRotation), 0, 1);

        Vector2 At() => level.world.Project(screen.Renderer.Bounds.Centre);
    });

    [Fact]
    public void TheWhalePuffsWhereItIsTouchedAndItsBubblesEndWithIt() => Rig.Run(() =>
    {
        var level = Finished("bubblemachine");
        // It blows bubbles by itself, and the tap is measured against those that are already
        // about.
        Rig.Seconds(4);
        int blown = Bubbles();
        Assert.True(blown > 0);
        var head = level.world.Project(WorldFx.BoundsOf(level.device).Centre);
        level.Finale.Toy.Tap(head.X, head.Y);
        // Read without a frame in between, so the puff comes with the tap itself.
        Assert.InRange(Bubbles(), blown + 5, int.MaxValue);
        // With the device switched off no new bubbles may come, and the last ones have 4 seconds
        // to burst.
        level.device.Active = false;
        Rig.Seconds(4);
        Assert.Equal(0, Bubbles());

        static int Bubbles() => WorldFx.sparks.Count(spark => spark.rich);
    });

    /// <summary>By where the middle of a part shows: a key, a bell's body, a lamp.</summary>
    [Theory]
    [InlineData("bellclock")]
    [InlineData("brickgame")]
    [InlineData("airfryer")]
    [InlineData("dinorobot")]
    public void AFinishedDeviceAnswersEachTapAndEndsAsItWas(string key) => Rig.Run(() =>
    {
        var level = Finished(key);

        int answered = 0;
        foreach (var part in level.parts.FindAll(part => !part.screw))
        {
            var at = level.world.Project(Level.WorldBounds(part).Centre);
            // The part that the point really meets may be another one in front, so it is this one
            // that is watched. Where there is nothing, or a screw, the point is passed over.
            if (level.Picking.DeviceHit(at.X, at.Y)?.part is not { screw: false } touched)
                continue;
            // The pose covers the touched part and the body that carries all parts, since either
            // may give the answer.
            var rest = Pose();
            level.Hands.Down(0, at.X, at.Y, Level.Now);
            level.Hands.Up(0, at.X, at.Y, Level.Now);
            float moved = 0;
            for (int frame = 0; frame < 120; frame++)
            {
                Rig.Frames();
                // The largest distance in place or size over 120 frames. A turn alone isn't
                // counted here, but it must be undone by the end.
                moved = MathF.Max(moved,
                    Vector3.Distance(rest.part, Pose().part) + Vector3.Distance(rest.place, Pose().place) + Vector3.Distance(rest.size, Pose().size));
            }
            // The part with the touch screen may answer by its picture alone.
            Assert.True(moved > 0 || touched.Id == level.Finale.Show?.TouchScreen, $"{touched} doesn't answer");
            Assert.Equal(rest, Pose());
            answered++;

            (Vector3 part, Vector3 place, Quaternion turn, Vector3 size) Pose() =>
                (touched.obj.LocalPosition, level.device.Position + level.inner.LocalPosition, level.inner.LocalRotation, level.inner.LocalScale);
        }
        // Guards against a device on which each point was passed over, which would pass without a
        // single tap.
        Assert.True(answered > 0);
        Assert.DoesNotContain(Rig.Lines, line => line.Level != LogLevel.Info && line.Text.StartsWith("[finale]"));
    });

    /// <summary>Whoever skips the finale finds it floating or ringing still. It comes to rest as it lay before that.</summary>
    [Theory]
    [InlineData("bellclock")]
    [InlineData("oldlamp")]
    [InlineData("instantcamera")]
    [InlineData("miniarcade")]
    public void ADeviceThatIsClickedAtOnceStaysNeitherRaisedNorAskew(string key) => Rig.Run(() =>
    {
        var level = FinaleBench.Open(key);
        var (inner, timeline) = (level.inner, level.Finale.Timeline);
        var rest = Pose();
        level.WinWithoutExploding();
        // Skips again in each frame until the show is over with the body away from its rest. If it
        // lay at rest already, the clicks would have nothing to make worse.
        Rig.Until(() =>
        {
            timeline.SkipFinale();
            return !level.Finale.ShowingOff && Pose() != rest;
        });
        for (int click = 0; click < 8; click++)
        {
            // The toy is prodded directly at a point in the world, without a hand on the stage.
            level.Finale.Toy.Prodded(WorldFx.BoundsOf(level.device).Centre);
            // The next click comes after 0.3 seconds, so that a rest pose wrongly taken in
            // mid-movement would add up over eight clicks.
            Rig.Seconds(0.3);
        }
        Rig.Seconds(4);
        Assert.Equal(rest, Pose());

        (Vector3, Quaternion, Vector3) Pose() => (inner.LocalPosition, inner.LocalRotation, inner.LocalScale);
    });

    /// <summary>And no part by itself, which would show a gap, however fast the clicks follow each other.</summary>
    [Fact]
    public void TheWholeDeviceGivesWayWhereItsBodyIsClicked() => Rig.Run(() =>
    {
        var level = Finished("toaster2");
        var (shell, size) = (level.byId["shell"], level.inner.LocalScale);
        // The shell's place in its parent is kept, so that a dent of the whole body, which scales
        // the parent, doesn't count as the part's own movement.
        var (place, at) = (shell.obj.LocalPosition, level.world.Project(Level.WorldBounds(shell).Centre));
        float least = 1;
        for (int click = 0; click < 4; click++)
        {
            level.Hands.Down(0, at.X, at.Y, Level.Now);
            level.Hands.Up(0, at.X, at.Y, Level.Now);
            for (int frame = 0; frame < 25; frame++)
            {
                Rig.Frames();
                // The size as a share of that at rest, for each axis. The smallest share over all
                // clicks is kept.
                var share = level.inner.LocalScale / size;
                least = MathF.Min(least, MathF.Min(share.X, MathF.Min(share.Y, share.Z)));
                Assert.Equal(place, shell.obj.LocalPosition);
            }
        }
        // The body gives by at least 4 percent, and clicks that follow each other don't press it
        // below 85.
        Assert.InRange(least, 0.85f, 0.96f);
        Rig.Seconds(1.5);
        Assert.Equal(size, level.inner.LocalScale);
    });

    [Fact]
    public void AThinDialIsNotPressedIntoThePlateUnderIt() => Rig.Run(() =>
    {
        var level = Finished("yellowphone");
        var at = level.world.Project(Level.WorldBounds(level.byId["wheel"]).Centre);
        // Before the press the dial must be what the point meets, or the loop below would say
        // nothing.
        Assert.Equal("wheel", Touched());
        level.Hands.Down(0, at.X, at.Y, Level.Now);
        level.Hands.Up(0, at.X, at.Y, Level.Now);
        for (int frame = 0; frame < 60; frame++)
        {
            Rig.Frames();
            // If the dial sank into the plate at any moment of its press, the point would meet the
            // plate's part instead.
            Assert.Equal("wheel", Touched());
        }

        string? Touched() => level.Picking.DeviceHit(at.X, at.Y)?.part.Id;
    });

    [Fact]
    public void TheProjectorsStarsAreSwitchedByAClickOnItsDomeAndGoneInTheNextJob() => Rig.Run(() =>
    {
        // The desk is needed here because the evening is read from its LookScene.
        var level = Finished("starprojector", withDesk: true);
        var (stars, mesh) = (Stars()!, Stars()!.Get<MeshRenderer>()!.Mesh!);
        Assert.Equal((true, 1), (stars.Active, LookScene.Instance!.Evening));
        // More than a hundred corners of bright stars must lie on the stage and not behind the
        // device.
        Assert.True(Enumerable.Range(0, mesh.VertexCount).Count(i => mesh.Colours[i].A > 0.3f && Shows(mesh.Positions[i])) > 100);

        // The point and the turn are taken once. The clicks must leave the device where it is, or
        // the later ones would miss the dome.
        var (at, turned) = (level.world.Project(Level.WorldBounds(level.byId["dome"]).Centre), level.device.Rotation);
        Press(0);
        Assert.Equal((false, 0), (stars.Active, LookScene.Instance.Evening));
        Press(0);
        Assert.Equal((true, 1), (stars.Active, LookScene.Instance.Evening));
        Assert.InRange(Maths.Angle(turned, level.device.Rotation), 0, 1);
        // One also turns the device by its dome.
        Press(80);
        Assert.True(stars.Active && Maths.Angle(turned, level.device.Rotation) > 10);

        // On the way home the dome no longer switches anything, so the stars stay on.
        level.Finale.Toy.GoHome();
        Press(0);
        Assert.True(stars.Active);

        // Opening the next job releases this one; the stars, their mesh and the evening must go
        // with it.
        FinaleBench.Open("toaster2", withDesk: true);
        Assert.False(stars.Alive || mesh.Alive);
        Assert.Equal(0, LookScene.Instance.Evening);

        Node? Stars() => level.root.FindDeep("star sky");

        bool Shows(Vector3 place)
        {
            var seen = level.world.Project(stars.PointToWorld(place));
            // A place counts as seen if it falls on the stage and a tap there wouldn't meet the
            // device.
            return new Rect(0, 0, level.world.w, level.world.h).Contains(seen) && level.Picking.DeviceHit(seen.X, seen.Y) == null;
        }

        void Press(float drag)
        {
            level.Hands.Down(0, at.X, at.Y, Level.Now);
            // Without a drag there are no moves at all. A drag of 80 goes in ten moves of 8, so
            // that it is felt as a drag and not as a jump.
            for (int step = 1; drag > 0 && step <= 10; step++)
                level.Hands.Move(0, at.X + drag * step / 10, at.Y);
            level.Hands.Up(0, at.X + drag, at.Y, Level.Now);
            Rig.Seconds(3);
        }
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheToastersLeverToastsOnceMoreAlsoWhenItIsDragged(bool dragged) => Rig.Run(() =>
    {
        var level = Finished("toaster2");

        var (toast, turned) = (level.inner.FindDeep("show toast")!, level.device.Rotation);
        // Both begin at the slice's place after the finale; lowest then follows it down.
        float popped = toast.LocalPosition.Y, lowest = popped;
        var at = level.world.Project(Level.WorldBounds(level.byId["lever"]).Centre);
        level.Hands.Down(0, at.X, at.Y, Level.Now);
        // Ten moves of 8 take the lever 80 down the stage; for a plain click the loop is passed
        // over.
        for (int step = 1; dragged && step <= 10; step++)
            level.Hands.Move(0, at.X, at.Y + 8 * step);
        level.Hands.Up(0, at.X, at.Y + (dragged ? 80 : 0), Level.Now);
        for (int frame = 0; frame < 120; frame++)
        {
            Rig.Frames();
            lowest = MathF.Min(lowest, toast.LocalPosition.Y);
        }
        // The slice must have gone down into the slot by 8 to 9 units before it came up again.
        Assert.InRange(popped - lowest, 8, 9);
        Assert.Equal(popped, toast.LocalPosition.Y, 0.01f);
        // A dot product of 0.9999 is a turn of about 1.6 degrees, so a drag on the lever may not
        // turn the device.
        Assert.InRange(Quaternion.Dot(turned, level.device.Rotation), 0.9999f, 1.0001f);
    });

    [Fact]
    public void TheToastersKnobSetsHowBrownTheNextSlicesGet() => Rig.Run(() =>
    {
        var level = Finished("toaster2");

        var knob = level.byId["knob"];
        var (toast, rest) = (level.inner.FindDeep("show toast")!.Get<MeshRenderer>()!, knob.obj.LocalRotation);
        List<float> shades = [Light()];
        // The knob has five places, so the fifth click brings it back to its first and the fifth
        // slice back to the first shade.
        for (int step = 1; step <= 5; step++)
        {
            Press("knob");
            Assert.Equal(step == 5, Maths.Angle(rest, knob.obj.LocalRotation) < 1);
            // The knob alone leaves the slice that is there as it is; the setting counts at the
            // next press of the lever.
            Assert.Equal(shades[^1], Light());
            Press("lever");
            shades.Add(Light());
        }
        // Golden, brown, black; then from pale back to golden.
        Assert.True(shades[0] > shades[1] && shades[1] > shades[2] && shades[3] > shades[4] && shades[4] > shades[0]);
        Assert.Equal(shades[0], shades[5]);

        // Red, green and blue added up: the lower, the browner.
        float Light() => Vector3.Sum(toast.Materials[0]!.Colour.Rgb);
        void Press(string part)
        {
            var at = level.world.Project(Level.WorldBounds(level.byId[part]).Centre);
            level.Hands.Down(0, at.X, at.Y, Level.Now);
            level.Hands.Up(0, at.X, at.Y, Level.Now);
            // Long enough for the slice to go down and come up again before its shade is read.
            Rig.Seconds(1.6);
        }
    });

    [Fact]
    public void TheToastersWiresGlowOnlyWhileItToastsAndItsOwnerGetsWhatWasMade() => Rig.Run(() =>
    {
        var level = Finished("toaster2");
        var (toast, knob) = (level.inner.FindDeep("show toast")!.Get<MeshRenderer>()!, level.byId["knob"].obj);
        // Both are taken before anything is pressed, to tell later what has changed and where the
        // slice belongs.
        var (golden, top) = (toast.Materials[0]!.Colour, toast.Node.LocalPosition.Y);
        Rig.Seconds(1);
        Assert.Equal(0, Glow());
        // Two clicks on the knob choose another shade, and the lever then toasts with it. The last
        // wait ends while the slice is still down.
        foreach (string part in (string[])["knob", "knob", "lever"])
        {
            var at = level.world.Project(Level.WorldBounds(level.byId[part]).Centre);
            level.Hands.Down(0, at.X, at.Y, Level.Now);
            level.Hands.Up(0, at.X, at.Y, Level.Now);
            Rig.Seconds(0.6);
        }
        Assert.True(Glow() > 1);
        Rig.Seconds(2);
        Assert.Equal(0, Glow());
        var (made, turned) = (toast.Materials[0]!.Colour, knob.LocalRotation);
        Assert.NotEqual(golden, made);

        // Going home takes the slice down into the slots, but its shade and the knob stay as the
        // player left them.
        level.Finale.Show!.GoHome();
        Rig.Seconds(2);
        Assert.Equal((made, turned), (toast.Materials[0]!.Colour, knob.LocalRotation));
        Assert.True(toast.Node.LocalPosition.Y < top - 5);
        // When it is unwrapped the slice comes up to the same height as after the finale, and the
        // wires are dark.
        level.Finale.Show.Unwrapped();
        Rig.Seconds(2);
        Assert.Equal((top, 0), (toast.Node.LocalPosition.Y, Glow()));

        // The brightest channel of any lit material's emission, so 0 means that all of them are
        // dark.
        float Glow() => level.Finale.Power.poweredLit.Max(element => element.material.GetColour(LookIds.EmissionColor).Rgb.Largest);
    });

    /// <summary>What the show has served is served afresh: it starts small, and ends where it was.</summary>
    [Fact]
    public void WhatServesSomethingServesItAgain() => Rig.Run(() =>
    {
        var level = Finished("cottoncandy");

        var thing = level.inner.FindDeep("show floss")!;
        var (place, size) = (thing.LocalPosition, thing.LocalScale);
        bool anew = false;
        var at = level.world.Project(Level.WorldBounds(level.byId["knob"]).Centre);
        level.Hands.Down(0, at.X, at.Y, Level.Now);
        level.Hands.Up(0, at.X, at.Y, Level.Now);
        for (int frame = 0; frame < 300; frame++)
        {
            Rig.Frames();
            // Served anew means that it was once more than 1 away from its place or under a tenth
            // of its size. Without this the test would pass if nothing happened.
            anew |= Vector3.Distance(place, thing.LocalPosition) > 1 || thing.LocalScale.X < 0.1f * size.X;
        }
        Assert.True(anew);
        Near.Equal(place, thing.LocalPosition, 0.01f);
        Near.Equal(size, thing.LocalScale, 0.01f);
    });

    /// <summary>It isn't a part, and yet the first thing that one touches.</summary>
    [Fact]
    public void TheHeapOfFlossGivesUnderAFingerAndSpringsBack() => Rig.Run(() =>
    {
        var level = Finished("cottoncandy");
        // Several clouds have this name. The highest is taken, as the one that a finger meets
        // first.
        var top = level.inner.Children.Where(node => node.Name == "show floss").MaxBy(cloud => cloud.LocalPosition.Y)!;
        var (size, least) = (top.LocalScale, float.PositiveInfinity);
        var at = level.world.Project(WorldFx.BoundsOf(top).Centre);
        level.Hands.Down(0, at.X, at.Y, Level.Now);
        level.Hands.Up(0, at.X, at.Y, Level.Now);
        // The size is read before each frame, 90 times in all.
        for (int frame = 0; frame < 90; frame++, Rig.Frames())
            least = MathF.Min(least, top.LocalScale.X);
        // It gives by 5 to 20 percent.
        Assert.InRange(least, 0.8f * size.X, 0.95f * size.X);
        Near.Equal(size, top.LocalScale, 0.001f);
    });

    /// <summary>First the capsule that lies there, then the wheel that brings the next; and after a while what can be done again.</summary>
    [Fact]
    public void WhatCanBePlayedWithIsPointedOutUntilItHasBeenTried() => Rig.Run(() =>
    {
        var level = Finished("gachapon");
        // The order matters: the wheel is pointed out only after the capsule has been tried.
        foreach (string name in (string[])["show capsule", "helm"])
        {
            var thing = level.Finale.ShowFind(name)!;
            Rig.Until(() => Invited() != null);
            // The hint must lie within 1 stage unit of the middle of the thing it means.
            Near.Equal(level.world.Project(WorldFx.BoundsOf(thing).Centre), Invited()!.Value, 1);
            // It goes and comes again as long as nobody has tried it.
            Rig.Until(() => Invited() == null);
            Rig.Until(() => Invited() != null);

            // The press goes to where the hint points, so this also proves that the hint can be
            // followed.
            var at = Invited()!.Value;
            level.Hands.Down(0, at.X, at.Y, Level.Now);
            level.Hands.Up(0, at.X, at.Y, Level.Now);
            Rig.Frames();
            Assert.Null(Invited());
        }
        Rig.Seconds(60);
        Assert.Null(Invited());

        Vector2? Invited() => level.Finale.Toy.InvitesAt;
    });

    [Theory]
    [InlineData("bellclock")]
    [InlineData("oldlamp")]
    [InlineData("yellowphone")]
    [InlineData("brickgame")]
    [InlineData("toaster2")]
    [InlineData("starprojector")]
    [InlineData("gachapon")]
    [InlineData("cottoncandy")]
    [InlineData("dinorobot")]
    public void TheFinaleLeavesInSightWhatCanBePlayedWith(string device) => Rig.Run(() =>
    {
        var level = Finished(device);
        // A hint has to come within 4 more seconds.
        Rig.Until(() => level.Finale.Toy.InvitesAt != null, seconds: 4);
    });

    /// <summary>
    /// Its lid lies beside it, and something stands in it. A click between the wheel's spokes turns it: the next one comes closed, and what
    /// was won stays on the water. Until it is opened, none takes its place.
    /// </summary>
    [Fact]
    public void ACapsuleThatIsClickedOpensAndShowsWhatIsInIt() => Rig.Run(() =>
    {
        var level = Finished("gachapon");
        var (capsule, lid, prizes) = (Find("show capsule"), Find("show top"), Find("capsuletoys"));
        // The shell's colour and the capsule's place tell whether a new capsule has come.
        var (shell, lies) = (lid.Get<MeshRenderer>()!.Materials[0]!, capsule.LocalPosition);
        var colour = shell.Colour;
        // The wheel is turned while the first capsule is still closed. After 3 seconds nothing may
        // have changed.
        Press(level.world.Project(Level.WorldBounds(level.byId["helm"]).Centre));
        Rig.Seconds(3);
        Assert.Equal((false, colour, lies), (prizes.Active, shell.Colour, capsule.LocalPosition));
        Press(level.world.Project(capsule.Position));
        Rig.Seconds(4);
        // Open means that the prizes are shown and the lid has moved off, over 1 unit from where
        // it sits when closed.
        Assert.True(prizes.Active && lid.LocalPosition.Length() > 1);
        Assert.Single(prizes.Children, prize => prize.Active);

        var wheel = level.StageRectOf(Level.WorldBounds(level.byId["helm"]));
        // Thirty-six directions, 10 degrees apart, to look round the wheel for a gap between its
        // spokes.
        var ways = Enumerable.Range(0, 36).Select(step => Maths.AngleAxis(10 * step, Vector3.Forward) * Vector3.Right);
        // Takes the first point at 0.3 of the wheel's size from its middle where a tap meets some
        // part, but not the wheel. A point that meets nothing doesn't match the pattern.
        Press(ways.Select(way => wheel.Centre + 0.3f * wheel.Size * new Vector2(way.X, way.Y))
            .First(at => level.Picking.DeviceHit(at.X, at.Y) is var (part, _) && part.Id != "helm"));
        Rig.Seconds(3);
        // The next capsule is closed again, with its lid at zero.
        Assert.Equal((false, Vector3.Zero), (prizes.Active, lid.LocalPosition));
        // What was won now hangs directly under the body, by the same name, apart from the prizes
        // that belong to the new capsule.
        var won = Assert.Single(level.inner.Children, thing => thing.Name == prizes.Name);
        Assert.Equal("duck", Assert.Single(won.Children, prize => prize.Active).Name);

        Node Find(string name) => level.inner.FindDeep(name)!;
        void Press(Vector2 at)
        {
            level.Hands.Down(0, at.X, at.Y, Level.Now);
            level.Hands.Up(0, at.X, at.Y, Level.Now);
        }
    });

    /// <summary>Each press counts at once, however fast they follow each other.</summary>
    [Fact]
    public void WhoeverPressesAKeyOfTheHandheldHasTheTimeToClearLines() => Rig.Run(() =>
    {
        var level = Finished("brickgame");
        Rig.Seconds(2);

        var show = (BrickGameShow)level.Finale.Show!;
        // Left alone, the handheld plays by itself and scores.
        Assert.True(show.Demo && show.Score > 0);
        var front = level.device.LocalRotation;
        // Turned aside by hand, to see that the first press brings its front back.
        level.device.LocalRotation = front * Maths.AngleAxis(20, Vector3.Forward);
        Press(level.byId["dpad"], Vector3.Zero);
        Rig.Seconds(1);
        Assert.InRange(Maths.Angle(front, level.device.LocalRotation), 0, 0.1f);
        // Keys are aimed at by the camera's own directions, so left and right are as the player
        // sees them.
        var (eye, arrows, small) = (level.world.cam.Node, level.byId["dpad"], level.byId["keysSmall"]);
        Press(small, -eye.Right);
        // The left of the small keys ends the demo and sets the score to 0, with no frame in
        // between.
        Assert.Equal((0, false), (show.Score, show.Demo));
        Press(small, eye.Right);
        Press(small, Vector3.Zero);
        // Longer than a brick waits and falls when nobody lets it rest.
        Rig.Seconds(20);
        // Nothing has scored in 20 seconds, so the brick still waits for the player and the demo
        // hasn't taken over again.
        Assert.Equal((0, false), (show.Score, show.Demo));

        while (show.Column != show.Gap)
        {
            // Each press must move the brick by exactly one column towards the gap, read at once
            // without a frame. With the gap at 7 and the brick at 4, three presses do it.
            int column = show.Column, side = Math.Sign(show.Gap - column);
            Press(arrows, side * eye.Right);
            Assert.Equal(column + side, show.Column);
        }
        // Being over the gap isn't enough: the brick still waits until the player sends it down.
        Rig.Seconds(5);
        Assert.Equal(0, show.Score);
        Press(arrows, -eye.Up);
        Rig.Seconds(1);
        Assert.Equal((410, false), (show.Score, show.Demo));

        void Press(Part key, Vector3 side)
        {
            // The key part is one piece with several buttons. The point lies 0.3 of its largest
            // size from the middle towards the side asked for, and a zero side means the middle.
            var box = Level.WorldBounds(key);
            var at = level.world.Project(box.Centre + 0.3f * box.Size.Largest * side);
            level.Hands.Down(0, at.X, at.Y, Level.Now);
            level.Hands.Up(0, at.X, at.Y, Level.Now);
        }
    });

    /// <summary>However few pictures there are, it soon gets to its gap, and no further; the next time it stops when the arrow is let go.</summary>
    [Theory]
    [InlineData(60)]
    [InlineData(8)]
    public void TheHandheldsBrickGoesOnWhileAnArrowIsHeld(int pictures) => Rig.Run(() =>
    {
        var (level, show) = BeginBrickGame();
        // Sixty frames a second or eight: the held arrow must go by time and not by frames.
        Clock.FixedStep = 1f / pictures;
        int side = Math.Sign(show.Gap - show.Column), start = show.Column;
        // Held for a single frame, the arrow gives exactly one step.
        Hold(side, 0);
        Assert.Equal(start + side, show.Column);
        // Enough time to run past the gap, but the brick must stop there.
        Hold(side, 0.6);
        Assert.Equal(show.Gap, show.Column);

        Hold(-side, 0.5);
        int reached = show.Column;
        // Counted away from the gap: with side 1, a gap at 7 and the brick at 2, this is 5.
        Assert.InRange((show.Gap - reached) * side, 4, 6);
        Rig.Seconds(0.5);
        // After the button is let go the brick neither slides on nor falls into a row.
        Assert.Equal((reached, 0), (show.Column, show.Score));

        // Goes through the reported mouse, not through Hands, so that the button stays down over
        // the frames. The frame after the release lets the game take notice of it.
        void Hold(int side, double seconds)
        {
            Input.ReportMouseMove(level.world.ToScreen(ArrowAt(level, side)));
            Input.ReportMouseButton(MouseButton.Left, true);
            Rig.Frames();
            Rig.Seconds(seconds);
            Input.ReportMouseButton(MouseButton.Left, false);
            Rig.Frames();
        }
    });

    /// <summary>Also who looks for the arrow each time; or who clicks into the gap itself.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 0)]
    [InlineData(true, 12)]
    public void TheFirstBrickWaitsForWhoeverSteersItSlowly(bool onScreen, float aslant) => Rig.Run(() =>
    {
        var (level, show) = BeginBrickGame();
        for (int clicks = 0; show.Column != show.Gap; clicks++)
        {
            // A click on the screen must reach the gap at once, so a second round fails. With the
            // arrows three clicks are allowed.
            Assert.InRange(clicks, 0, onScreen ? 0 : 2);
            // A slow player: the brick must still wait after 4 seconds.
            Rig.Seconds(4);
            var screen = level.Finale.Screens.litScreens[0].Renderer.Bounds;
            // Where the gap's column lies across the picture, from its middle: 12 of 256 to the
            // edge of the well and 12.67 for each column. For column 4 that is about -0.23 of the
            // width.
            float across = (12 + 12.67f * (show.Gap + 0.5f)) / 256 - 0.5f;
            // A turn about the line to the camera, which tilts the device on the stage without
            // turning its screen away.
            var roll = Maths.AngleAxis(aslant, level.ToCamera(level.device.Position));
            // Kept in the device's own space before it is tilted, so that the point tilts with the
            // picture.
            var gap = level.device.PointToLocal(screen.Centre + across * screen.Size.X * level.world.cam.Node.Right);
            level.device.Rotation = roll * level.device.Rotation;
            Click(level, onScreen ? level.world.Project(level.device.PointToWorld(gap))
                : ArrowAt(level, Math.Sign(show.Gap - show.Column)));
            Rig.Seconds(0.5);
        }
        Rig.Until(() => show.Score > 0, 10);
        Assert.Equal(410, show.Score);
    });

    /// <summary>The hand that comes has only just stopped the device from turning.</summary>
    [Fact]
    public void TheHandheldTurnsItsScreenToWhoeverBeginsToPlay() => Rig.Run(() =>
    {
        var level = Finished("brickgame");
        // Left alone, the device turns on its stand. The test waits until it looks over 15 degrees
        // aside.
        Rig.Until(() => Aside() > 15, 60);
        // The hover comes shortly before the click, as with a real mouse, and stops the turning
        // first.
        level.View.NoteHover(level.At("dpad"));
        Rig.Seconds(0.1);
        Click(level, level.At("dpad"));
        Rig.Seconds(1);
        Assert.InRange(Aside(), 0, 0.1f);

        float Aside() => Maths.Angle(level.device.LocalRotation, level.Finale.LastRotation);
    });

    /// <summary>
    /// Takes the handheld out of its demo with a click on its rotate key. The brick then waits in
    /// its column, the score is 0, and the device has had a second to turn to the front.
    /// </summary>
    static (Level level, BrickGameShow show) BeginBrickGame()
    {
        var level = Finished("brickgame");
        Rig.Seconds(2);
        Click(level, level.At("rotate"));
        Rig.Seconds(1);
        return (level, (BrickGameShow)level.Finale.Show!);
    }

    /// <summary>
    /// The side is -1 for left and 1 for right, as the camera sees it. The point is only good until
    /// the device turns, so ask again for each press.
    /// </summary>
    static Vector2 ArrowAt(Level level, int side)
    {
        var box = Level.WorldBounds(level.byId["dpad"]);
        return level.world.Project(box.Centre + 0.3f * side * box.Size.Largest * level.world.cam.Node.Right);
    }

    /// <summary>
    /// Runs no frames itself; the caller lets time pass if the answer needs it.
    /// </summary>
    static void Click(Level level, Vector2 at)
    {
        level.Hands.Down(0, at.X, at.Y, Level.Now);
        level.Hands.Up(0, at.X, at.Y, Level.Now);
    }

    [Fact]
    public void AFinishedDeviceTurnsOnItsStandButNotAwayFromTheMouse() => Rig.Run(() =>
    {
        var level = Finished("toaster2");
        // It first rests for a while and begins to turn only after these 8 seconds.
        Assert.InRange(TurnedIn(8), 0, 0.1f);
        Assert.InRange(TurnedIn(15), 30, 180);

        level.View.NoteHover(level.world.Project(level.device.Position));
        // Under the mouse it doesn't stop dead but runs out within a second, and then stands still
        // for as long as the mouse is there.
        Assert.InRange(TurnedIn(1), 0.1f, 15);
        Assert.InRange(TurnedIn(20), 0, 0.1f);
        // With the mouse off the device the turning begins again.
        level.View.NoteHover(new Vector2(5, 500));
        Assert.InRange(TurnedIn(8), 10, 180);

        float TurnedIn(double seconds)
        {
            var before = level.device.LocalRotation;
            Rig.Seconds(seconds);
            // The angle between two poses, at most 180, so more than half a turn would read as
            // less.
            return Maths.Angle(before, level.device.LocalRotation);
        }
    });

    [Fact]
    public void TheFinishedLampIsSwitchedOffAndOnAndGoesHomeLit() => Rig.Run(() =>
    {
        var level = Finished("oldlamp", withDesk: true);

        var bulb = level.Finale.GlowMaterials("ol-globe")[0];
        // The finale leaves the lamp lit, so the first click puts it out. It is out again at the
        // end, which is what makes the way home worth testing.
        foreach (bool lit in (bool[])[false, true, false])
        {
            var at = level.world.Project(level.device.FindDeep("ol-switch")!.Position);
            level.Hands.Down(0, at.X, at.Y, Level.Now);
            level.Hands.Up(0, at.X, at.Y, Level.Now);
            Rig.Seconds(1.2);
            // The bulb and the evening in the room must go on and off together.
            Assert.Equal((lit, lit), (bulb.GetColour(LookIds.EmissionColor).Rgb.Largest > 0, LookScene.Instance!.Evening > 0));
        }
        level.Finale.Timeline.EndTuneWaves();
        // Although it was switched off, the lamp goes home with bulb and shade lit, while the room
        // is no longer in the evening.
        level.Script.GoHome();
        Rig.Seconds(1);
        var shade = Finale.LargestRenderers(level.byId["shade"])[0];
        Assert.Equal((true, true, 0), (bulb.GetColour(LookIds.EmissionColor).Rgb.Largest > 0,
            shade.Overrides.GetFloat(Cues.EmissiveFactorId) > 0, LookScene.Instance!.Evening));
    });

    /// <summary>Its pins are in the socket that comes with the power, and nothing else of the lamp is.</summary>
    [Fact]
    public void TheFinishedLampIsPluggedIn() => Rig.Run(() =>
    {
        var level = Finished("oldlamp");
        var socket = level.device.FindDeep($"{PowerShow.Name} 0")!;
        // The socket's box in its own space, with which the lamp's corners are compared.
        var room = Bounds.Of(socket.Get<MeshRenderer>()!.Mesh!.Positions);
        // The corners of the stand go to the world and from there into the socket's space. What
        // the power show itself added is left out by its name, or the socket's own pieces would be
        // found inside it.
        var inside = level.byId["stand"].obj.AllUnder<MeshRenderer>().Where(renderer => !renderer.Node.Name.StartsWith(PowerShow.Name))
            .SelectMany(renderer => renderer.Mesh!.Positions.ToArray().Select(renderer.Node.PointToWorld)).Select(socket.PointToLocal)
            .Where(room.Contains).ToList();
        Assert.NotEmpty(inside);
        // What is inside must keep to the middle three quarters of the depth, where the pins
        // belong. A piece of the stand that reached in would stick out of that.
        Assert.All(inside, point => Assert.InRange(MathF.Abs(point.Z - room.Centre.Z), 0, 0.75f * room.Extents.Z));
    });

    /// <summary>By a click on its 3, or by a hand that takes that round to the stop; then somebody rings back.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheFinishedTelephoneIsDialledAndRings(bool byHand) => Rig.Run(() =>
    {
        var level = Finished("yellowphone");
        var (wheel, handset, front) = (level.device.FindDeep("yp-wheel")!, level.byId["handset"].obj, level.device.Rotation);
        var (rest, cradle) = (wheel.LocalRotation, handset.LocalPosition);
        var hand = HoleAt(0);
        level.Hands.Down(0, hand.X, hand.Y, Level.Now);
        // The hand goes round in steps of 5 degrees to 140, past the stop. For a click the loop is
        // passed over, and down and up fall on the same point.
        for (int degrees = 5; byHand && degrees <= 140; degrees += 5)
        {
            hand = HoleAt(degrees);
            level.Hands.Move(0, hand.X, hand.Y);
            Rig.Frames();
            // The wheel follows the hand to within 3 degrees up to 120. Beyond that it may stay
            // behind, so the lower bound no longer grows.
            Assert.InRange(Maths.Angle(rest, wheel.LocalRotation), MathF.Min(degrees, 120) - 3, degrees + 3);
        }
        level.Hands.Up(0, hand.X, hand.Y, Level.Now);

        float most = 0;
        Rig.Until(() =>
        {
            most = MathF.Max(most, Maths.Angle(rest, wheel.LocalRotation));
            // Over once the wheel has been more than 100 degrees round and is exactly back at
            // rest. Without the first condition the wait could end before it has moved.
            return most > 100 && wheel.LocalRotation == rest;
        });
        Assert.InRange(most, 120, 130);
        // The handset lies still while the wheel runs; only afterwards does the ringing shake it.
        Assert.Equal(cradle, handset.LocalPosition);
        Rig.Until(() => handset.LocalPosition != cradle);
        Rig.Seconds(4);
        Assert.Equal((cradle, front), (handset.LocalPosition, level.device.Rotation));

        // On its way home it doesn't ring, though it was dialled.
        hand = HoleAt(0);
        level.Hands.Down(0, hand.X, hand.Y, Level.Now);
        level.Hands.Up(0, hand.X, hand.Y, Level.Now);
        // Waits until the dialling has begun, so that the way home interrupts a call that would
        // otherwise be answered.
        Rig.Until(() => wheel.LocalRotation != rest);
        level.Finale.Toy.GoHome();
        for (int frame = 0; frame < 240; frame++, Rig.Frames())
            Assert.Equal(cradle, handset.LocalPosition);

        // The third hole when the wheel has turned so far.
        Vector2 HoleAt(float degrees)
        {
            // At rest this hole stands at 115 degrees on a circle of 2.4 about the wheel's middle,
            // and the turn is taken off that angle.
            var (sin, cos) = MathF.SinCos((115 - degrees) * Maths.DegToRad);
            return level.world.Project(wheel.Parent!.PointToWorld(wheel.LocalPosition + rest * new Vector3(-2.4f * cos, 0.2f, -2.4f * sin)));
        }
    });

    /// <summary>The cord's end goes with it, and all lies as before in the end.</summary>
    [Fact]
    public void TheHandsetIsLiftedWithItsCordAndPutBack() => Rig.Run(() =>
    {
        var level = Finished("yellowphone");
        var (handset, cord) = (level.byId["handset"].obj, level.byId["cord"].obj);
        var plug = level.device.FindDeep("yp-plug")!;
        // The gap at rest is the measure for later: the cord may come nearer to the plug, but not
        // part from it by more than 0.05.
        var (rest, gap) = (handset.LocalPosition, Gap());
        var at = level.world.Project(WorldFx.BoundsOf(handset).Centre);
        level.Hands.Down(0, at.X, at.Y, Level.Now);
        level.Hands.Up(0, at.X, at.Y, Level.Now);
        Rig.Seconds(1);
        Assert.InRange(Vector3.Distance(rest, handset.LocalPosition), 3, 4);
        Assert.InRange(Gap(), 0, gap + 0.05f);
        Rig.Seconds(3);
        Assert.Equal(rest, handset.LocalPosition);
        Assert.Equal(gap, Gap(), 0.001f);

        // The distance from the plug to the nearest corner of the cord's mesh, in the world.
        float Gap() => Level.WorldVertices(cord, withHidden: false, _ => 1).Min(point => Vector3.Distance(point, plug.Position));
    });

    [Fact]
    public void TheHandsetThatFliesOffKeepsItsCord() => Rig.Run(() =>
    {
        var level = FinaleBench.Open("yellowphone");
        var (handset, plug) = (level.byId["handset"].obj, level.device.FindDeep("yp-plug")!);
        var (rest, gap, farthest) = (handset.LocalPosition, Gap(), 0f);
        // Won with the exploded view, unlike most tests here, for it is the flight of the parts
        // that could tear the cord off.
        level.Shortcuts.CheatWin();
        Rig.Until(() => level.Finale.Exploded.explodeOn);
        for (; level.Finale.Exploded.explodeOn; Rig.Frames(10))
        {
            farthest = MathF.Max(farthest, Vector3.Distance(rest, handset.LocalPosition));
            Assert.InRange(Gap(), 0, gap + 0.05f);
        }
        // The handset must really have flown out, or an unbroken cord would prove nothing.
        Assert.InRange(farthest, 2, 20);
        Assert.Equal(gap, Gap(), 0.001f);

        float Gap() => Level.WorldVertices(level.byId["cord"].obj, withHidden: false, _ => 1).Min(point => Vector3.Distance(point, plug.Position));
    });

    [Fact]
    public void TheFinishedClockRingsWhenItsBellsAreClicked() => Rig.Run(() =>
    {
        var level = Finished("bellclock");
        var hammer = level.device.FindDeep("bc-hammer")!;
        var rest = hammer.LocalRotation;
        Rig.Until(() => level.Finale.Toy.InvitesAt != null);
        // The hint's place is used as the place of the bells, so this also shows that it points at
        // something that rings.
        var at = level.Finale.Toy.InvitesAt!.Value;
        for (int click = 0; click < 3; click++)
        {
            level.Hands.Down(0, at.X, at.Y, Level.Now);
            level.Hands.Up(0, at.X, at.Y, Level.Now);
            // Seven frames after each click the hammer must be away from its rest. The next click
            // then comes while it still strikes.
            Rig.Frames(7);
            Assert.NotEqual(rest, hammer.LocalRotation);
        }
        Rig.Seconds(3);
        // However often it was set off, the hammer ends exactly where it lay.
        Assert.Equal(rest, hammer.LocalRotation);
    });
}
