using static GameTests.MouseTests;

namespace GameTests;

/// <summary>What a hand is told that takes hold of the wrong thing, on the devices at which players did so. Points are stage points.</summary>
public class AnswerTests
{
    static Level Open(string key, string takenOut)
    {
        var level = MatBench.Open(key, 475, 844);
        level.Hints.onDriverTip = level.Hints.PointOut;
        Rig.Seconds(0.5);
        level.TakeOut(takenOut.Split(',', StringSplitOptions.RemoveEmptyEntries));
        Rig.Seconds(0.5);
        return level;
    }

    static string Glowing(Level level) => level.parts.Where(part => part.Glows()).Ids();

    /// <summary>Of what is free on the way to a part, that is named and glows which can be seen from here.</summary>
    [Theory]
    [InlineData("oldlamp", "bulb,ring,shade,s0", "wing", "Cloth cord first", "cord")]
    [InlineData("yellowphone", "handset,cord,s0,s1,s2,s3", "shell", "Finger wheel first", "wheel")]
    public void WhatIsInTheWayIsNamedIfItShows(string key, string takenOut, string asked, string words, string glowing) => Rig.Run(() =>
    {
        var level = Open(key, takenOut);
        level.Refusals.TryRemove(level.byId[asked]);
        Rig.Seconds(1.5);
        Assert.Equal((words, glowing), (level.hud.headline.Words, Glowing(level)));
    });

    /// <summary>The nut sits behind the lamp's upper joint, and nothing else is free by then.</summary>
    [Fact]
    public void WhoeverTookWhatWasNamedIsShownTheNextThing() => Rig.Run(() =>
    {
        var level = Open("oldlamp", "bulb,ring,shade,s0");
        level.Refusals.TryRemove(level.byId["wing"]);
        Rig.Seconds(1.5);
        level.TakeOut("cord");
        Rig.Seconds(3);
        Assert.Equal(("t0", true), (Glowing(level), level.Refusals.ShowsEnough(level.byId["t0"])));
    });

    /// <summary>After its last screw the phone turns to the number plate. Whoever pulls at the floor by then doesn't mean that.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.1)]
    public void APullAtWhatTurnsAwayTakesNothingElse(double later) => Rig.Run(() =>
    {
        var level = Open("yellowphone", "handset,cord,wheel");
        _ = level.View.AutoTurnToFace(level.byId["s0"], 0.5f);
        Rig.Seconds(1);
        var plate = level.world.Project(level.device.Position);
        Assert.Equal("base", level.Picking.PickPart(plate)?.Id);
        level.TakeOut("s0,s1,s2,s3".Split(','));
        if (later > 0)
            Rig.Until(() => level.Lock.InputLocked);
        Rig.Seconds(later + 0.1);
        Drag(plate, new Vector2(0, 60));
        Rig.Seconds(2);
        Assert.Equal("handset,cord,wheel,s0,s1,s2,s3".Split(',').Order(), level.parts.Where(part => !part.inDevice).Select(part => part.Id).Order());
        Assert.Equal(("Number disc first", true), (level.hud.headline.Words, level.hud.HeadlineShown));
    });

    /// <summary>
    /// The first click has the lamp show its back. The second is aimed at a nut as it stood before, or comes so late that it finds nothing.
    /// </summary>
    [Theory]
    [InlineData(1.4)]
    [InlineData(2.6)]
    [InlineData(6)]
    public void TheAnswerOutlastsAHastyClick(double later) => Rig.Run(() =>
    {
        var level = Open("oldlamp", "bulb,ring,shade,s0,cord");
        var (holder, nut) = (level.At("head"), level.At("wing"));
        Drag(holder, Vector2.Zero);
        Rig.Seconds(later);
        Drag(nut, Vector2.Zero);
        Rig.Seconds(2);
        Assert.Equal(("Brass wing nut first", true, "t0"), (level.hud.headline.Words, level.hud.HeadlineShown, Glowing(level)));
    });

    /// <summary>
    /// Nothing else is in the holder's way but a nut behind it. With that out, the holder is in plain sight from behind, and a click takes it
    /// there, however long it takes the player.
    /// </summary>
    [Theory]
    [InlineData(0.5, true)]
    [InlineData(8, true)]
    [InlineData(8, false)]
    public void WhatWasAskedForComesWithTheNextClick(double later, bool asks) => Rig.Run(() =>
    {
        var level = Open("oldlamp", "bulb,ring,shade,s0,cord");
        if (asks)
            Drag(level.At("head"), Vector2.Zero);
        else
            _ = level.View.AutoTurnToFace(level.byId["t0"], 0.6f);
        Rig.Seconds(6);
        Drag(level.At("t0"), Vector2.Zero);
        Rig.Until(() => level.byId["t0"] is { inDevice: false, busy: false });
        var holder = level.At("head");
        Rig.Seconds(later);
        Assert.Equal(asks, Glowing(level) == "head");
        Drag(holder, Vector2.Zero);
        Rig.Seconds(2);
        Assert.False(level.byId["head"].inDevice);
    });

    /// <summary>The lamp shows its back by itself, while the player looks elsewhere.</summary>
    [Fact]
    public void ADeviceThatTurnsByItselfSaysForWhat() => Rig.Run(() =>
    {
        var level = Open("oldlamp", "bulb,ring,shade,s0,cord");
        level.Script.TurnedByPlayer();
        Rig.Seconds(9);
        Assert.Equal(("Brass wing nut", true, "t0"), (level.hud.headline.Words, level.hud.HeadlineShown, Glowing(level)));
    });

    /// <summary>Seen nearly from above, the heads in the upright lock are slivers. They glow where one would know them.</summary>
    [Theory]
    [InlineData(35, true)]
    [InlineData(10, false)]
    public void ScrewsThatShowAsSliversAreTurnedToThePlayer(float tipped, bool turns) => Rig.Run(() =>
    {
        var level = Open("gachapon", "");
        level.View.FlipNext(level.byId["lock"].outDir);
        Rig.Seconds(1);
        var before = level.device.LocalRotation = Maths.AngleAxis(-tipped, level.world.cam.Node.Right) * level.device.LocalRotation;
        level.Refusals.TryRemove(level.byId["cashbox"]);
        Rig.Seconds(2);
        Assert.Equal(("Screws first", "k0,k1"), (level.hud.headline.Words, Glowing(level)));
        Assert.Equal(turns, Maths.Angle(before, level.device.LocalRotation) > 10);
        Assert.InRange(Vector3.Dot(level.device.Rotation * level.byId["k0"].outDir, level.ToCamera(level.device.Position)), 0.6f, 1.001f);
    });

    /// <summary>Behind its door the camera's battery tray shows a mere edge, and its outline through the shell.</summary>
    [Fact]
    public void AnEdgeThatPeepsOutOfAShellIsTurnedToThePlayer() => Rig.Run(() =>
    {
        var level = Open("y2kdigicam", "sole,s0,s1,s2,s3");
        level.View.FlipNext(null);
        Rig.Seconds(1);
        level.device.LocalRotation = View.CleanViews.MinBy(view => Maths.Angle(view, level.device.LocalRotation));
        level.Refusals.Guide([level.byId["cells"]], named: true);
        Rig.Seconds(2);
        Assert.True(level.Refusals.ShowsEnough(level.byId["cells"]));
    });

    /// <summary>The shell was asked for, and its last screw still flies when the base is clicked, right beside the cord.</summary>
    [Fact]
    public void ANewAnswerEndsTheLeadToWhatWasAskedForBefore() => Rig.Run(() =>
    {
        var level = Open("toaster2", "crumb,lever,knob,top");
        level.Refusals.TryRemove(level.byId["shell"]);
        Rig.Seconds(2);
        level.TakeOut("s0", "s1", "s2");
        Drag(level.At("s3"), Vector2.Zero);
        Rig.Seconds(0.5);
        var below = level.device.LocalRotation;
        var cord = level.StageRectOf(Level.WorldBounds(level.byId["cord"]));
        Drag(new Vector2(cord.Max.X + 25, cord.Centre.Y), Vector2.Zero);
        Rig.Seconds(8);
        Assert.False(level.byId["s3"].inDevice);
        Assert.Equal(("Mains cord first", true, "cord"), (level.hud.headline.Words, level.hud.HeadlineShown, Glowing(level)));
        Assert.InRange(Maths.Angle(below, level.device.LocalRotation), 0, 8);
    });

    /// <summary>The ring was in the shell's way, and now the device turns to the battery tray, while the player already pulls at the shell.</summary>
    [Fact]
    public void APullAtWhatIsBlockedWhileTheDeviceTurnsIsAnsweredAndTurnsNothing() => Rig.Run(() =>
    {
        var level = Open("y2kdigicam", "sole,s0,s1,s2,s3");
        var shell = level.At("front");
        level.Refusals.TryRemove(level.byId["front"]);
        Rig.Seconds(2);
        level.TakeOut("ring");
        Rig.Until(() => level.View.LockedOnlyToShow, seconds: 5);
        Drag(shell, new Vector2(-100, 150), steps: 20);
        Rig.Seconds(3);
        Assert.Equal(("Battery tray first", "cells"), (level.hud.headline.Words, Glowing(level)));
        // Straight from below, not at whatever angle the pull would have led to.
        Assert.InRange(Vector3.Dot(level.device.Rotation * level.byId["cells"].outDir, level.ToCamera(level.device.Position)), 0.97f, 1.001f);
    });

    /// <summary>The device stands on end and turns back to its front, which comes to lie where the mat was bare; or the mat is just beside it.</summary>
    [Theory]
    [InlineData(0.5, true, false)]
    [InlineData(1.2, true, true)]
    [InlineData(0, false, true)]
    public void TwoClicksOnTheBareMatTakeNothingButOneDoes(double after, bool turning, bool flips) => Rig.Run(() =>
    {
        foreach (int clicks in (int[])[2, 1])
        {
            var level = Open("y2kdigicam", "sole,s0,s1,s2,s3,ring,cells");
            var front = level.byId["front"];
            var at = level.At("front");
            if (turning)
            {
                level.device.LocalRotation = Maths.AngleAxis(90, level.world.cam.Node.Up) * level.device.LocalRotation;
                while (level.Picking.PickPart(at) != null)
                    at.X -= 5;
                _ = level.View.TurnToStart(0.6f);
                Rig.Seconds(after);
            }
            else
            {
                while (level.Picking.PickPart(at) != null)
                    at.X--;
                at.X -= 4;
            }
            for (int click = 0; click < clicks; click++)
                Drag(at, Vector2.Zero, steps: 1);
            Rig.Seconds(3);
            Assert.Equal((clicks == 2, flips && clicks == 2), (front.inDevice, level.View.FlipAt > 0));
        }
    });

    [Fact]
    public void WhatWasShownALittleWhileAgoIsTurnedOverByTwoClicksBesideIt() => Rig.Run(() =>
    {
        var level = Open("y2kdigicam", "");
        level.device.LocalRotation = Maths.AngleAxis(90, level.world.cam.Node.Up) * level.device.LocalRotation;
        _ = level.View.TurnToStart(0.6f);
        Rig.Seconds(1.8);
        var bare = level.At("front");
        while (level.Picking.PickPart(bare) != null)
            bare.Y += 5;
        bare.Y += 40;
        Drag(bare, Vector2.Zero, steps: 1);
        Drag(bare, Vector2.Zero, steps: 1);
        Rig.Seconds(1);
        Assert.InRange(Maths.Angle(level.View.startQuat, level.device.LocalRotation), 90, 180);
    });

    /// <summary>A click beside a part waits for a second one, but not for one on the next part.</summary>
    [Fact]
    public void PartsThatAreClickedQuicklyAndMissedByALittleAllCome() => Rig.Run(() =>
    {
        var level = Open("toaster2", "");
        var beside = new[] { "lever", "crumb" }.Select(id =>
        {
            var at = level.At(id);
            while (level.Picking.PickPart(at) != null)
                at.X++;
            return at + new Vector2(3, 0);
        }).ToList();
        foreach (var at in beside)
            Drag(at, Vector2.Zero, steps: 1);
        Rig.Seconds(3);
        Assert.Equal("crumb,lever", string.Join(",", level.parts.Where(part => !part.inDevice).Select(part => part.Id).Order()));
    });

    /// <summary>Through a hole of the wheel the gallery shows, and the case between two cables.</summary>
    [Theory]
    [InlineData("gachapon", "roof,capsules,lantern", 239.6f, 381.2f, "gallery", "wheel")]
    [InlineData("gamingpc", "filter,s0,s1,s2,s3,glass,cat", 330, 508, "chassis", "cables")]
    public void APressInAGapOfAFreePartTakesThatPart(string key, string takenOut, float x, float y, string behind, string meant) => Rig.Run(() =>
    {
        foreach (bool drags in (bool[])[false, true])
        {
            var level = Open(key, takenOut);
            Assert.Equal(behind, level.Picking.PickPart(x, y)?.Id);
            Drag(new Vector2(x, y), drags ? new Vector2(-120, 100) : Vector2.Zero);
            Rig.Seconds(1);
            Assert.Equal($"{takenOut},{meant}".Split(',').Order(), level.parts.Where(part => !part.inDevice).Select(part => part.Id).Order());
        }
    });

    /// <summary>The filter tray lies on top, from where the cat doesn't show. The fan is behind cables, but in plain sight.</summary>
    [Fact]
    public void TheDeviceTurnsOnlyToWhatIsOutOfSight() => Rig.Run(() =>
    {
        var level = Open("gamingpc", "s0,s1,s2,s3");
        var front = level.device.LocalRotation;
        level.Refusals.TryRemove(level.byId["cat"]);
        Assert.Equal("Filter tray first", level.hud.headline.Words);
        Rig.Seconds(1.5);
        Assert.True(level.Refusals.ShowsEnough(level.byId["filter"]));
        Assert.True(Maths.Angle(front, level.device.LocalRotation) > 30);
        foreach (string inWay in (string[])["filter", "glass"])
        {
            level.TakeOut(inWay);
            Rig.Seconds(2);
        }
        // It had to turn back for the glass, and said so, but not as one more refusal.
        Assert.Equal(("Glass side", "cat"), (level.hud.headline.Words, Glowing(level)));
        Assert.True(level.Refusals.ShowsEnough(level.byId["cat"]));

        level.TakeOut("cat");
        var before = level.device.LocalRotation;
        level.Refusals.TryRemove(level.byId["heatsink"]);
        Rig.Seconds(1.5);
        Assert.Equal(("Cooler fan first", "cooler"), (level.hud.headline.Words, Glowing(level)));
        Assert.InRange(Maths.Angle(before, level.device.LocalRotation), 0, 5);
    });

    /// <summary>The device lies on its face, and what comes off next is there. It turns back to the view that the player knows.</summary>
    [Theory]
    [InlineData("yellowphone", "s0,s1,s2,s3", "base", "Handset first", "handset")]
    [InlineData("y2kdigicam", "ring,sole,cells,s0,s1,s2,s3", "back", "Front shell first", "front")]
    public void WhatIsNamedButHiddenIsShownAtTheFirstTry(string key, string takenOut, string pulled, string words, string named) => Rig.Run(() =>
    {
        foreach (bool drags in (bool[])[false, true])
        {
            var level = Open(key, takenOut);
            level.View.FlipNext(null);
            Rig.Seconds(1);
            var at = level.Hints.DeviceScreenCentre();
            Assert.Equal(pulled, level.Picking.PickPart(at)?.Id);
            Drag(at, drags ? new Vector2(-90, 0) : Vector2.Zero);
            Assert.Equal(drags ? words : "", level.hud.headline.Words);
            Rig.Seconds(2);
            Assert.Equal((words, named), (level.hud.headline.Words, Glowing(level)));
            Near.Equal(level.View.startQuat, level.device.LocalRotation);
        }
    });

    /// <summary>From above, the rim of the tower hides most of the plate, whose outline shows through it.</summary>
    [Fact]
    public void WhatGlowsIsTakenByItsOutline() => Rig.Run(() =>
    {
        var level = Open("gachapon", "k0,k1,lock,cashbox,helm,roof,capsules,lantern,wheel,s0,s1,s2,gallery");
        var plate = level.byId["coinplate"];
        level.device.LocalRotation = Maths.AngleAxis(-25, level.world.cam.Node.Right) * level.device.LocalRotation;
        var shown = level.StageRectOf(Level.WorldBounds(plate));
        var behindRim = Enumerable.Range(0, 400).Select(i => shown.Min + shown.Size * new Vector2(i % 20, i / 20) / 20)
            .First(at => level.Picking.PickPart(at)?.Id == "tower" && level.Picking.FirstHit(at.X, at.Y, part => part == plate) != null);
        level.Refusals.Guide([plate], named: true);
        Assert.Equal("Coin plate first", level.hud.headline.Words);
        Drag(behindRim, new Vector2(-90, 120));
        Rig.Seconds(1);
        Assert.False(plate.inDevice || level.hud.HeadlineShown);
    });

    /// <summary>What is seen from behind are the wheels on the dial, and the shell round it looks like a part of that.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheLastTwoPartsComeApartWhereverOnePulls(bool drags) => Rig.Run(() =>
    {
        var level = Open("bellclock", "batcover,battery,s0,s1,s2,s3,cover,coil,movement,photo");
        Drag(level.Hints.DeviceScreenCentre(), drags ? new Vector2(-90, 30) : Vector2.Zero);
        Rig.Seconds(1.2);
        Assert.Equal(("face", false), (level.parts.Where(part => part.inDevice).Ids(), level.hud.HeadlineShown));
    });

    [Fact]
    public void AClickOnAStrapIsToldThatItStays() => Rig.Run(() =>
    {
        var level = Open("brickgame", "");
        Drag(new Vector2(271, 220), Vector2.Zero);
        Rig.Seconds(1);
        Assert.Equal(("This part stays on", ""), (level.hud.headline.Words, Glowing(level)));
        Rig.Seconds(2);
        Assert.Equal("glass", Glowing(level));
    });

    /// <summary>The device turns to show the glass, while the player already pulls at the strap.</summary>
    [Theory]
    [InlineData(0.5)]
    [InlineData(2)]
    public void APullAtAStrapTakesNothingThatComesPast(double later) => Rig.Run(() =>
    {
        var level = Open("brickgame", "batcover,battery1,battery2,s0,s1,s2,s3,back,board,screen,speaker,pad,keysSmall,dpad");
        level.View.FlipNext(null);
        Rig.Seconds(1);
        // Pictures are slow, and the answer comes nevertheless.
        Clock.FixedStep = 0.1f;
        Drag(new Vector2(114, 302), Vector2.Zero, steps: 1);
        Rig.Seconds(0.5);
        Assert.Equal("This part stays on", level.hud.headline.Words);
        Rig.Seconds(later - 0.5);
        Drag(new Vector2(224, 243), new Vector2(80, 20), steps: 4);
        Rig.Seconds(1);
        Assert.True(level.byId["glass"].inDevice);
    });

    static Level LampWithEmptyJoint()
    {
        var level = Open("oldlamp", "").TornDown();
        level.Mended();
        foreach (string id in (string[])["weight", "felt", "s1", "s2", "s3", "post", "wing", "arm", "head"])
            level.Moves.Install(level.byId[id]).Play();
        Rig.Seconds(1);
        return level;
    }

    /// <summary>The hole goes through the joint, so in places only the mat is behind it.</summary>
    [Theory]
    [InlineData(0, "arm")]
    [InlineData(-8, null)]
    public void AnEmptyHoleNamesWhatItsScrewWaitsFor(float aside, string? behind) => Rig.Run(() =>
    {
        var level = LampWithEmptyJoint();
        var at = level.world.Project(level.Marks.Ghosts.HoleAt(level.byId["s0"])) + new Vector2(aside, 0);
        Assert.Equal(behind, level.Picking.PickPart(at)?.Id);
        Drag(at, Vector2.Zero);
        Rig.Seconds(0.5);
        Assert.Equal("Brass wing nut first", level.hud.headline.Words);
    });

    [Fact]
    public void AClickWhereANutBelongsTurnsItIn() => Rig.Run(() =>
    {
        var level = LampWithEmptyJoint();
        var nut = level.byId["t0"];
        level.View.TurnToHole(nut, 0.5f).Play();
        Rig.Seconds(1);
        Drag(level.world.Project(level.Marks.Ghosts.HoleAt(nut)), Vector2.Zero);
        Rig.Seconds(2);
        Assert.True(nut.inDevice);
    });

    /// <summary>
    /// The shell was asked for, and the device turns its underside up, where the battery tray glows. The player clicks where that has just
    /// been, or, once the device rests, on its edge beside the tray.
    /// </summary>
    [Theory]
    [InlineData(0.35, false)]
    [InlineData(2, true)]
    public void WhatGlowsIsMeantWhileTheDeviceTurnsToShowItAndByANearMiss(double seenAt, bool beside) => Rig.Run(() =>
    {
        var level = Open("y2kdigicam", "sole,s0,s1,s2,s3");
        var tray = level.byId["cells"];
        level.Refusals.TryRemove(level.byId["front"]);
        Rig.Seconds(2);
        level.TakeOut("ring");
        Rig.Until(() => level.View.LockedOnlyToShow, seconds: 5);
        Rig.Seconds(seenAt);
        var at = level.StageRectOf(Level.WorldBounds(tray)).Centre;
        while (beside && level.Picking.PickPart(at + 4 * Vector2.UnitY) != null)
            at.Y++;
        Rig.Seconds(0.15);
        Drag(at, Vector2.Zero, steps: 1);
        Rig.Seconds(2);
        Assert.False(tray.inDevice);
    });

    /// <summary>"Screws first": the telephone turned its screws up, and the hand sets out for where they showed on the way.</summary>
    [Theory]
    [InlineData(60)]
    [InlineData(5)]
    public void ScrewsThatGlowAreTakenByClicksThatMissThem(int fps) => Rig.Run(() =>
    {
        var level = Open("yellowphone", "handset,cord,wheel,dial");
        level.Refusals.TryRemove(level.byId["shell"]);
        Rig.Seconds(3);
        Assert.Equal(("Screws first", "s0,s1,s2,s3"), (level.hud.headline.Words, Glowing(level)));
        Clock.FixedStep = 1f / fps;
        var aims = ((string[])["s0", "s1", "s2", "s3"]).Select(id => level.At(id)).ToList();
        var middle = aims.Aggregate((a, b) => a + b) / aims.Count;
        foreach (var aim in aims)
        {
            Drag(aim + 40 * (middle - aim).Normalised, Vector2.Zero, steps: 1);
            Rig.Seconds(1);
        }
        Rig.Seconds(10);
        Assert.Equal("", level.parts.Where(part => part is { screw: true, inDevice: true } && part.Id[0] == 's').Ids());
    });

    [Fact]
    public void AScrewThatIsClickedOnComesAndNotOneThatGlowsBesideIt() => Rig.Run(() =>
    {
        var level = Open("flipphone", "");
        level.Hints.PointOut([level.byId["b0"]], 20);
        Drag(level.At("s0") + 12 * (level.At("b0") - level.At("s0")).Normalised, Vector2.Zero, steps: 1);
        Rig.Seconds(6);
        Assert.Equal((false, true), (level.byId["s0"].inDevice, level.byId["b0"].inDevice));
    });

    /// <summary>The lamp has turned its back, and whoever has seen that clicks beside it, to put the words away.</summary>
    [Theory]
    [InlineData(60)]
    [InlineData(4)]
    public void AClickOnTheBareMatTakesNothingThatOnceStoodThere(int fps) => Rig.Run(() =>
    {
        var level = Open("oldlamp", "bulb,ring,shade,s0,cord");
        var bare = new Vector2(215, 285);
        Clock.FixedStep = 1f / fps;
        Drag(level.At("head"), Vector2.Zero, steps: 1);
        Rig.Until(() => level.View.LockedOnlyToShow);
        Rig.Until(() => !level.Lock.InputLocked);
        Rig.Seconds(1.5);
        Assert.Null(level.Picking.PickPart(bare));
        Drag(bare, Vector2.Zero, steps: 1);
        Rig.Seconds(8);
        Assert.Equal(("Brass wing nut first", true), (level.hud.headline.Words, level.byId["t0"].inDevice));
    });

    /// <summary>The toaster turned over, and its crumb tray hopped out from under it.</summary>
    [Fact]
    public void APartIsAlsoFoundWhereItLaySecondsAgo() => Rig.Run(() =>
    {
        var level = Open("toaster2", "").TornDown();
        level.Mended();
        Rig.Seconds(2);
        var tray = level.byId["crumb"];
        var lay = level.At("crumb");
        foreach (string id in (string[])["cage", "heater", "magnet", "timer", "carriage", "shell", "top", "lever", "cord"])
        {
            if (!tray.busy)
                lay = level.At("crumb");
            level.Moves.Fit(level.byId[id]).Play();
            Rig.Until(() => !level.AnyBusy);
        }
        Rig.Seconds(4);
        Assert.NotEqual(tray, level.Picking.PickPart(lay));
        Drag(lay, Vector2.Zero);
        Rig.Seconds(3);
        Assert.True(tray.inDevice);
    });

    /// <summary>While others are still cleaned, a part without a badge may go back, or waits for one that must go in before it.</summary>
    [Fact]
    public void APartThatNeedsNoWorkIsToldWhatItWaitsForOrGoesIn() => Rig.Run(() =>
    {
        var level = Open("gamingpc", "").TornDown();
        Rig.Seconds(1);
        Drag(level.Picking.GrabPoint(level.byId["heatsink"]), Vector2.Zero);
        Rig.Seconds(2.5);
        Assert.Equal(("Main board first", "board"), (level.hud.headline.Words, Glowing(level)));

        var from = level.Picking.GrabPoint(level.byId["psu"]);
        Drag(from, level.Hints.DeviceScreenCentre() - from);
        Rig.Seconds(2);
        Assert.Equal((true, false), (level.byId["psu"].inDevice, level.hud.HeadlineShown));
    });

    /// <summary>
    /// Also while it is still announced that all is mended. What may go in glows, and goes unless a second click follows; anything else
    /// shakes, and what must go in first is named.
    /// </summary>
    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(9)]
    [InlineData(12)]
    [InlineData(20)]
    [InlineData(33)]
    public void EachPartAnswersAClickAtOnceWhenTheRebuildBegins(int job) => Rig.Run(() =>
    {
        Save.Data.job = job - 1;
        App.RunSteps(Startup.Steps);
        var level = BenchGame.Instance!.Level!.TornDown();
        level.Mended();
        level.hud.Announce("All fixed!", 4);
        foreach (var part in level.parts.Where(part => part is { screw: false, inDevice: false }).OrderBy(level.Order.MayGoIn).ToList())
        {
            var (waits, lay, moved) = (!level.Order.MayGoIn(part), part.obj.Position, 0f);
            Drag(level.Picking.GrabPoint(part), Vector2.Zero, steps: 1);
            for (int frame = 0; frame < 12; frame++)
            {
                Rig.Frames();
                moved = MathF.Max(moved, Vector3.Distance(lay, part.obj.Position));
            }
            bool named = level.hud.HeadlineShown && level.hud.headline.Words.EndsWith(" first");
            Assert.True(waits ? named && moved > 0.005f * level.world.radius : part.Glows(), $"{part}: {level.hud.headline.Words}, {moved}");
            Rig.Seconds(2);
            Assert.Equal((part, waits), (part, !part.inDevice));
        }
    });

    /// <summary>Of two like arms the upper one is let go on the empty base, or over it where the lower one will stand.</summary>
    [Theory]
    [InlineData(-20)]
    [InlineData(-110)]
    public void APartLetGoWhereAnotherBelongsIsToldWhich(float above) => Rig.Run(() =>
    {
        var level = Open("oldlamp", "").TornDown();
        level.Mended();
        foreach (string id in (string[])["weight", "felt", "s1", "s2", "s3"])
            level.Moves.Install(level.byId[id]).Play();
        Rig.Seconds(2);
        var from = level.Picking.GrabPoint(level.byId["arm"]);
        Drag(from, level.world.Project(level.device.Position) + new Vector2(0, above) - from);
        Assert.Equal(("Lower arm first", false), (level.hud.headline.Words, level.byId["arm"].inDevice));
    });

    /// <summary>Every part is dragged from the mat, so players drag the screws, too.</summary>
    [Fact]
    public void AScrewGoesFromTheDishToTheHoleNearWhichItIsLetGo() => Rig.Run(() =>
    {
        var level = Open("cottoncandy", "").TornDown();
        level.Mended();
        while (level.Hints.HintPart() is { screw: false, inDevice: false } next)
            level.Moves.Install(next).Play();
        Rig.Seconds(1);

        var dish = level.world.Project(level.Mat.DeskXf(level.byId["s0"]).pos);
        Drag(dish, Vector2.Zero);
        Rig.Seconds(1);
        Assert.True(level.Marks.Ghosts.Blinking);

        foreach (var (screw, hole) in level.Screwdriver.HolesToFill().ToList())
        {
            Drag(dish, level.world.Project(hole) + new Vector2(20, -25) - dish);
            Rig.Seconds(0.5);
            Assert.True(screw.inDevice);
            Near.Equal(screw.obj.Position, level.driver!.pos, 0.5f);
            level.Still();
        }
    });

    /// <summary>Nobody should have to aim at a thin screw in the dish.</summary>
    [Fact]
    public void AScrewTakenOutByMistakeGoesBackFromAnywhereInTheDish() => Rig.Run(() =>
    {
        var level = Open("cdboombox", "grilleL");
        var screw = level.parts.Find(part => part.screw && level.Order.CanRemove(part) && level.Sight.HeadInView(part))!;
        var hole = level.At(screw.Id);
        level.TakeOut(screw.Id);
        Rig.Seconds(1);
        var dish = level.world.Project(level.Mat.DeskXf(screw).pos);
        var bare = Enumerable.Range(0, 16).Select(i => dish + 26 * Maths.Direction(i * MathF.Tau / 16))
            .First(at => !level.Hands.TakesDriver(at.X, at.Y) && LookScene.Instance!.OnDish(at.X, at.Y) && level.Picking.LooseAt(at.X, at.Y) == null);
        Drag(bare, hole - bare);
        level.Still();
        Assert.True(screw.inDevice);
    });

    /// <summary>There is lemonade on the board of the brick game.</summary>
    [Fact]
    public void WhoRubsDirtThatShowsInTheDeviceIsToldWhenItIsCleaned() => Rig.Run(() =>
    {
        var level = Open("brickgame", "batcover,battery1,battery2,s0,s1,s2,s3,back");
        level.View.AutoTurnToFace(level.byId["board"], 0.1f).Play();
        Rig.Seconds(1);
        var hand = Touches.Press(level.Picking.GrabPoint(level.byId["board"]));
        for (int stroke = 0; stroke < 4; stroke++)
            hand.By(stroke % 2 == 0 ? 40 : -40, 0);
        hand.Up();
        Rig.Seconds(1);
        Assert.Equal(("Take it all apart first", true, "board"), (level.hud.headline.Words, level.byId["board"].inDevice, Glowing(level)));
    });

    /// <summary>While others still wait for the repair bench.</summary>
    [Fact]
    public void ACableThatIsMendedAnswersAClickThatMissesItByALittle() => Rig.Run(() =>
    {
        var level = Open("gamingpc", "").TornDown();
        var cables = level.byId["cables"];
        level.RepairBench.Mended(cables);
        var beside = level.StageRectOf(Level.WorldBounds(cables)).Centre;
        Assert.Null(level.Picking.PickPart(beside));
        Drag(beside, Vector2.Zero);
        Rig.Seconds(2);
        Assert.Equal(("Main board first", "board"), (level.hud.headline.Words, Glowing(level)));
    });
}
