/*
 * Plays the sticker half of the style step with simulated clicks and drags, from the tray to the
 * finale. Tests open either a box whose lid wants stickers or a job such as the toaster, work out
 * a point on the stage, carry a sticker there and read the outcome from Styling.Sticking and the
 * words of Dock.toast. Points are stage coordinates with Y growing downwards, and they hold only
 * for the pose in which they were computed, so a test that turns the device lets it come to rest
 * before it aims. Some tests only ask StickerProbe, which answers for a spot without putting a
 * sticker there.
 */
using static GameTests.StyledBox;
using Ask = Velmora.Player.Economy.Ask;

namespace GameTests;

public class StickerTests
{
    /// <summary>
    /// No paint is asked for, so the tests can carry stickers at once.
    /// </summary>
    static Level Open() => StyledBox.Open(paint: null, stickers: "lid");

    /// <summary>The toaster, which shows its front first.</summary>
    static Level OpenAtThePlainEnd()
    {
        var level = StyleBench.Open(StyleBench.StickerJob);
        Assert.Equal("+z", level.Styling.FacingSide());
        Assert.True(DishIsAway());
        // The result of the turn is dropped; the 1.5 seconds that follow leave the turn of 0.1
        // seconds time to end before anyone aims at the new side.
        _ = level.Styling.TurnToSide("-x", 0.1f);
        Rig.Seconds(1.5);
        return level;
    }

    /// <summary>
    /// Projects the middle of the dish's face at its smallest Z. A Y beyond the stage's height
    /// means that this point is below the lower edge.
    /// </summary>
    static bool DishIsAway()
    {
        var (world, dish) = (BenchGame.Instance!.World, WorldFx.BoundsOf(BenchGame.Instance.screwDish!));
        return world.Project(dish.Centre with { Z = dish.Min.Z }).Y > world.h;
    }

    /// <summary>Taps it, which peels it off, once the device rests. That keeps still.</summary>
    static void Peel(Level level, Sticking.Placed sticker)
    {
        Rig.Seconds(2);
        var place = level.device.Position;
        StyleBench.Click(level.world.Project(sticker.decal.Position));
        // The position is checked at every poll and not just at the end, so a device that jerks
        // and comes back while the sticker peels fails too.
        Rig.Until(() =>
        {
            Near.Equal(place, level.device.Position, 0.001f);
            return !sticker.decal.Alive;
        });
    }

    /// <summary>
    /// Both points are given in stage coordinates; only the goal is converted here, since MoveTo
    /// wants screen coordinates and Grab does not.
    /// </summary>
    static void Drag(Level level, Vector2 from, Vector2 to)
    {
        var finger = StyleBench.Grab(from);
        finger.MoveTo(level.world.ToScreen(to));
        finger.Release();
    }

    [Fact]
    public void AClickOnAStickerInItsTraySaysHowItGetsOntoTheDevice() => Rig.Run(() =>
    {
        var level = Open();
        StyleBench.Click(Dock.ui!.StickerCentre(1));
        Assert.Equal((0, "DRAG a sticker onto it"), (level.Styling.Sticking.PlacedStickers, Dock.toast!.Words));
    });

    /// <summary>A paw cap, a helmet and one of eight corners: the hand and the magnifier put it there, and nowhere near the middle.</summary>
    [Theory]
    [InlineData(11, "capL")]
    [InlineData(15, "helmet")]
    [InlineData(21, "corner0")]
    public void ThePlayerIsLedToThePartThatWasAskedFor(int job, string part) => Rig.Run(() =>
    {
        // The cases count jobs from one and Open from zero, so case 11 opens index 10.
        var level = StyleBench.Open(job - 1);
        var sticking = level.Styling.Sticking;
        // The hint gives the place of the finger, and adding the offset gives the place of the
        // sticker. First the part under that point is checked, then the hint is played and must
        // end on the same part.
        var drop = level.Hints.StickerDrop() + Sticking.StickerOffset;
        Assert.Equal(part, sticking.PartOfCollider(sticking.DevicePick(drop.X, drop.Y)!.Value.Collider)!.Id);
        level.Hints.HintStickers().Play();
        Assert.Equal(part, sticking.Stickers[0].on.Id);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AStickerLandsAtTheCursorOrAboveTheFingerAndATapPeelsIt(bool mouse) => Rig.Run(() =>
    {
        var level = Open();
        var (style, spot) = (level.Styling, level.OnStylePart(0.1f, 0.2f));
        var hand = StyleBench.Carry(2, spot, mouse);
        // Checked while the hand still holds: the sticker already shows on the device, so the
        // ghost that follows the hand is hidden.
        Assert.True(style.Sticking.StickerDragOk && style.StyleBusy && !Dock.ui!.Ghost.Node.Active);
        // A mouse is at the sticker's own place, but a finger is 46 units below it, so that it
        // does not cover what it places.
        Near.Equal(spot + new Vector2(0, mouse ? 0 : 46), level.world.ToStage(hand.At), 0.1f);
        hand.Release();

        var sticker = Assert.Single(style.Sticking.Stickers);
        Assert.Equal((StickerArt.PackIds("chat")[2], "lid", 1), (sticker.id, sticker.on.Id, style.Sticking.StickerCount));
        Near.Equal(spot, level.world.Project(sticker.decal.Position), 1);
        // The sticker's own up must point up on the stage, where Y gets smaller; -0.98 allows a
        // tilt of about 11 degrees.
        Assert.True((level.world.Project(sticker.decal.PointToWorld(Vector3.Up)) - spot).Normalised.Y < -0.98f);

        // A click on the bare lid must not peel anything.
        StyleBench.Click(level.OnStylePart(-0.6f, -0.6f));
        Assert.True(sticker.decal.Alive);
        Peel(level, sticker);
        // The material is checked besides the node, because both have to go when a sticker is
        // peeled.
        Assert.Equal((0, 0, false, false),
            (style.Sticking.PlacedStickers, style.Sticking.StickerCount, sticker.decal.Alive, sticker.mat.Alive));
        level.TapDone();
        Assert.Equal(Ask.Skipped, style.stickerAsk);
    });

    [Fact]
    public void AStickerThatIsOnIsDraggedElsewhereAndDraggedOff() => Rig.Run(() =>
    {
        var level = Open();
        var (sticking, first, second, free) =
            (level.Styling.Sticking, level.OnStylePart(-0.5f, 0), level.OnStylePart(0.5f, 0), level.OnStylePart(0, 0.5f));
        StyleBench.Carry(0, second).Release();
        // The second sticker is put on at 80 and the slider is then set to 120, so a move that
        // took its size from the slider would change the measured width.
        StyleBench.Click(Dock.ui!.SliderPoint(80));
        StyleBench.Carry(1, first).Release();
        float size = sticking.Stickers[1].decal.WorldScale.X;
        StyleBench.Click(Dock.ui.SliderPoint(120));

        Drag(level, first, free);
        Assert.Equal(size, sticking.Stickers[1].decal.WorldScale.X, 0.001f);
        // The goal is taken by the other sticker. The move is refused and the sticker goes back to
        // where this drag began, not to where it was first put.
        Drag(level, free, second);
        Assert.Equal((2, "Not on top of another sticker"), (sticking.PlacedStickers, Dock.toast!.Words));
        Near.Equal(free, level.world.Project(sticking.Stickers[1].decal.Position), 1);

        var pose = level.device.LocalRotation;
        // Off the device the sticker is removed. The one left is the second from the tray, now
        // first in the list, and the unchanged pose shows that the drag did not turn the device.
        Drag(level, second, new Vector2(20, 480));
        Assert.Equal((1, 1, StickerArt.PackIds("chat")[1]), (sticking.PlacedStickers, sticking.StickerCount, sticking.Stickers[0].id));
        Assert.Equal((pose, false), (level.device.LocalRotation, Dock.ui.Ghost.Node.Active));
    });

    /// <summary>Whoever looks closely sees the device larger.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(1.8f)]
    public void AStickerThatIsMovedKeepsItsSizeAtAnyZoom(float zoom) => Rig.Run(() =>
    {
        var level = Open();
        StyleBench.Carry(0, level.OnStylePart(0, 0)).Release();
        float size = Lying().LocalScale.X;
        level.View.SetZoom(zoom, soft: false);
        Rig.Seconds(1.5);
        // Shows that the zoom really enlarges the sticker in the world, without which the last
        // check would prove nothing.
        Assert.Equal(zoom, Lying().WorldScale.X / size, 0.1f);
        var at = level.world.Project(Lying().Position);
        Drag(level, at, at + new Vector2(14, 0));
        // The local scale must stay. At a zoom of 1.8, a world size taken over as the local one
        // would make the sticker 1.8 times too large.
        Assert.Equal(size, Lying().LocalScale.X, 0.001f);

        // Looks the sticker up anew at each call, so it does not matter whether the move keeps the
        // node or makes another.
        Node Lying() => Assert.Single(level.Styling.Sticking.Stickers).decal;
    });

    /// <summary>Its old place, round the toaster's edge, is no ground for it.</summary>
    [Fact]
    public void AStickerThatIsMovedALittleLiesAsIfItHadBeenPutThere() => Rig.Run(() =>
    {
        var level = StyleBench.Open(StyleBench.StickerJob);
        _ = level.Styling.TurnToSide("-y", 0.1f);
        Rig.Seconds(1.5);
        StyleBench.Click(Dock.ui!.SliderPoint(120));
        var (from, sticking) = (level.OnStylePart(0.775f, -0.347f), level.Styling.Sticking);
        var to = from + new Vector2(-8, -28);
        StyleBench.Carry(0, to).Release();
        // The rotation of a sticker put straight onto the goal is the reference. That sticker is
        // peeled before the next one comes, so both meet the same bare ground; 3 degrees of
        // difference are allowed.
        var put = sticking.Stickers[0].decal.LocalRotation;
        Peel(level, sticking.Stickers[0]);
        StyleBench.Carry(0, from).Release();
        Drag(level, from, to);
        Assert.InRange(Maths.Angle(put, Assert.Single(sticking.Stickers).decal.LocalRotation), 0, 3);
    });

    /// <summary>A part of it may stand out over an edge.</summary>
    [Fact]
    public void FromBehindTheDeviceNothingTouchesASticker() => Rig.Run(() =>
    {
        var level = Open();
        StyleBench.Carry(0, level.StickerSpot(level.OnStylePart(1, 0))).Release();
        var sticker = Assert.Single(level.Styling.Sticking.Stickers);
        // At least 100 of the 1600 sampled points must hit from the front, or finding none from
        // behind would mean nothing.
        Assert.InRange(Touched(), 100, 1600);
        level.device.Rotation = Maths.AngleAxis(180, level.world.cam.Node.Up) * level.device.Rotation;
        Rig.Frames(2);
        Assert.Equal(0, Touched());

        int Touched()
        {
            // The box on the stage is taken anew at each call, since the turn moves it. The points
            // cover it in 40 columns and 40 rows, and the whole-number division i / 40 gives the
            // row.
            var area = level.StageRectOf(sticker.decal.Get<MeshRenderer>()!.Bounds);
            return Enumerable.Range(0, 40 * 40).Select(i => area.Min + area.Size * new Vector2(i % 40, i / 40) / 40)
                .Count(at => level.Styling.Sticking.StickerAt(at.X, at.Y) == sticker);
        }
    });

    /// <summary>Wherever the cursor is between one bar and the next.</summary>
    [Fact]
    public void OnAGrilleAStickerLiesOnTheBars() => Rig.Run(() =>
    {
        const int Places = 8;
        const float Pitch = 0.4f, Top = 0.6f;
        var level = Open();
        var (sticking, lid) = (level.Styling.Sticking, level.byId["lid"].obj);
        // Fifteen bars, 0.25 wide and 0.4 apart from middle to middle, leave gaps of 0.15. Their
        // centres are 0.15 below Top and they are 0.3 high, so their upper faces are at Top.
        for (int bar = -7; bar <= 7; bar++)
            level.AddToLid(new Vector3(0, Top - 0.15f, bar * Pitch), new Vector3(3, 0.3f, 0.25f));
        for (int place = 0; place < Places; place++)
        {
            // The eight places go in steps of 0.05 from the middle of one bar to 0.35, just short
            // of the next, and so cover bar and gap alike.
            StyleBench.Carry(0, level.world.Project(lid.PointToWorld(new Vector3(0, Top, place * Pitch / Places)))).Release();
            var sticker = Assert.Single(sticking.Stickers);
            // A sticker that sank to the foot of the bars would be 0.3 off and fail.
            Assert.InRange(sticker.decal.LocalPosition.Y - Top, -0.1f, 0.1f);
            Peel(level, sticker);
        }
    });

    /// <summary>The toaster's finale shows its front and its lever, and the sticker goes on the other end.</summary>
    [Fact]
    public void AFinishedDeviceStandsWithItsStickersInSight() => Rig.Run(() =>
    {
        var level = OpenAtThePlainEnd();
        var (sticking, finish) = (level.Styling.Sticking, level.Finale.FinishRotation);
        // Without stickers the finishing pose comes back unchanged.
        Assert.Equal(finish, sticking.Showing(finish));
        StyleBench.Carry(0, level.StickerSpot(level.OnStylePart(0.5f, 0))).Release();
        var sticker = Assert.Single(sticking.Stickers).decal;

        level.device.LocalRotation = finish;
        // In the usual finishing pose the sticker faces away from the camera, so the pose has to
        // change for it to be seen.
        Assert.True(Vector3.Dot(sticker.Forward, level.ToCamera(sticker.Position)) < 0);
        float upright = Vector3.Dot(level.inner.Up, level.world.cam.Node.Up);
        level.device.LocalRotation = sticking.Showing(finish);
        // A dot product of at least 0.5 means that the sticker faces the camera to within 60
        // degrees.
        Assert.InRange(Vector3.Dot(sticker.Forward, level.ToCamera(sticker.Position)), 0.5f, 1);
        // The device may turn but not tip: its up stands to the camera's up as before.
        Assert.Equal(upright, Vector3.Dot(level.inner.Up, level.world.cam.Node.Up), 0.01f);

        // It outweighs a smaller one on the other side.
        level.device.LocalRotation = finish;
        Rig.Frames(2);
        // With the finishing pose set again, the same relative point of the part lies on the end
        // that now faces the camera, so the small sticker goes opposite the first.
        sticking.stickerScale = 0.6f;
        StyleBench.Carry(1, level.StickerSpot(level.OnStylePart(0.5f, 0))).Release();
        Assert.Equal(2, sticking.PlacedStickers);
        level.device.LocalRotation = sticking.Showing(finish);
        Assert.InRange(Vector3.Dot(sticker.Forward, level.ToCamera(sticker.Position)), 0.5f, 1);
        level.TapDone();
        Rig.Seconds(1);
        // The dish was out of sight when the level opened and must be back once the player is
        // done.
        Assert.False(DishIsAway());
    });

    /// <summary>The stickers are on the end from which neither the lever nor the dial is seen.</summary>
    [Fact]
    public void OnceItsStickersHaveBeenSeenTheToasterTurnsToWhatCanBePlayedWith() => Rig.Run(() =>
    {
        var level = OpenAtThePlainEnd();
        var (lever, toy) = (level.byId["lever"].obj, level.Finale.Toy);
        StyleBench.Carry(0, level.StickerSpot(level.OnStylePart(0.5f, 0))).Release();
        level.TapDone();
        // The toaster first shows off its stickers, so the pose is read only after that has ended.
        Rig.Until(() => level.phase == Phase.Done && !level.Finale.ShowingOff);
        Rig.Seconds(1.5);
        Assert.InRange(Maths.Angle(level.Finale.LastRotation, level.device.LocalRotation), 0, 1);
        // The resting pose must differ clearly from the finishing one, or a toaster that never
        // turned could pass the check above.
        Assert.InRange(Maths.Angle(level.Finale.LastRotation, level.Finale.FinishRotation), 30, 180);
        Rig.Until(() => toy.InvitesAt != null, seconds: 6);
        Rig.Seconds(1);
        Near.Equal(level.world.Project(WorldFx.BoundsOf(lever).Centre), toy.InvitesAt!.Value, 1);
    });

    [Theory]
    [InlineData("other", "Not on top of another sticker")]
    [InlineData("glass", "Not on a lens or glass")]
    [InlineData("aerial", "Find a flat spot")]
    [InlineData("mat", null)]
    public void WhereItCannotGoThePlayerSeesWhy(string where, string? why) => Rig.Run(() =>
    {
        var level = Open();
        StyleBench.Carry(0, level.OnStylePart(0, 0.4f)).Release();
        // The toast is hidden after the first sticker, so any words read later come from the
        // second.
        Dock.toast!.Hide();
        if (where == "glass")
            level.byId["lid"].renderers[0].Material!.Set(LookIds.Surface, 1);
        // The rod is 0.1 thick and reaches from z = -5.5 to -2.5. The spot aimed at, y = 0.05 and
        // z = -4.5, is on its upper face, far too narrow for a sticker.
        if (where == "aerial")
            level.AddToLid(new Vector3(0, 0, -4), new Vector3(0.1f, 0.1f, 3));
        var spot = where switch
        {
            "other" => level.OnStylePart(0.05f, 0.35f),
            "glass" => level.OnStylePart(0, -0.3f),
            "aerial" => level.world.Project(level.byId["lid"].obj.PointToWorld(new Vector3(0, 0.05f, -4.5f))),
            _ => new Vector2(5, 500),
        };
        StyleBench.Carry(1, spot).Release();
        // Gives the note time to fade in before its opacity is read.
        Rig.Seconds(0.3);

        Assert.Equal((1, why), (level.Styling.Sticking.PlacedStickers, Dock.toast.Toasting ? Dock.toast.Words : null));
        // Without a toast the note may be inactive, so the search has to include inactive nodes.
        var note = BenchGame.Instance!.Node.FindDeep("Toast")!.GetUnder<OpacityGroup>(inactiveToo: true)!;
        Assert.Equal(why != null ? 1 : 0, note.Opacity, 0.01f);
        // Only the sticker that is in the way wiggles; the other refusals leave it still.
        Assert.Equal(where == "other", level.Styling.Sticking.Stickers[0].wiggling);
    });

    /// <summary>The chrome between the toaster's slots.</summary>
    [Fact]
    public void WhereASmallerOneWouldHoldThePlayerHearsThatThisIsTooBig() => Rig.Run(() =>
    {
        var level = StyleBench.Open(StyleBench.StickerJob);
        // Tips the top towards the camera, so that the chrome can be aimed at: half way across the
        // device's box and 29 % down from its upper edge.
        level.device.Rotation = Maths.AngleAxis(-50, level.world.cam.Node.Right) * level.device.Rotation;
        Rig.Seconds(2);
        var box = level.StageRectOf(WorldFx.BoundsOf(level.device));
        var chrome = box.Min + box.Size * new Vector2(0.5f, 0.29f);
        StyleBench.Click(Dock.ui!.SliderPoint(120));
        StyleBench.Carry(0, chrome).Release();
        Assert.Equal((0, "Too big here. Try a smaller one"), (level.Styling.Sticking.PlacedStickers, Dock.toast!.Words));
        // The same spot must take the smaller size, which shows that the words of the refusal were
        // true.
        StyleBench.Click(Dock.ui.SliderPoint(50));
        StyleBench.Carry(0, chrome).Release();
        Assert.Equal(1, level.Styling.Sticking.PlacedStickers);
    });

    /// <summary>Where the pictures meet, the upper one is peeled; beside its picture the lower one, though the upper sheet reaches there.</summary>
    [Theory]
    [InlineData(0.25f, 0, 0)]
    [InlineData(0.05f, -0.2f, 1)]
    public void AStickerMayOverlapAnotherAndAClickPeelsTheOneThatShows(float x, float y, int left) => Rig.Run(() =>
    {
        var level = Open();
        var sticking = level.Styling.Sticking;
        StyleBench.Carry(0, level.OnStylePart(0, 0.3f)).Release();
        var under = sticking.Stickers[0].decal;
        StyleBench.Carry(1, level.world.Project(under.PointToWorld(new Vector3(0.5f, 0, 0)))).Release();
        // The later sticker is drawn one step after the earlier one, which makes it the upper one.
        Assert.Equal((2, 1), (sticking.PlacedStickers, sticking.Stickers[1].mat.Queue - sticking.Stickers[0].mat.Queue));
        // The index counts in the list as it is before the click. With equal sizes the upper
        // centre is at (0.5, 0) of the lower sheet: (0.25, 0) is 0.25 from it, so the upper goes
        // and 0 is left. (0.05, -0.2) is 0.49 from it, on the upper sheet but beside its picture,
        // so the lower goes and 1 is left.
        var kept = sticking.Stickers[left].decal;
        StyleBench.Click(level.world.Project(under.PointToWorld(new Vector3(x, y, 0))));
        Assert.Equal([kept], sticking.Stickers.Select(sticker => sticker.decal));
    });

    [Fact]
    public void TheMagnifierLeavesThePlayersOwnStickersAlone() => Rig.Run(() =>
    {
        var level = OpenAtThePlainEnd();
        StyleBench.Carry(0, level.StageRectOf(Level.WorldBounds(level.Styling.stylePart!)).Centre).Release();
        Dock.toast!.Hide();
        int hints = HintButton.Free;
        Touches.Tap(GameFlow.Instance!.hint.Centre!.Value);
        Rig.Seconds(2);
        // The number of free hints is unchanged: with a sticker already on, the magnifier costs
        // nothing, adds nothing and points at Done instead.
        Assert.Equal((1, Phase.Style, hints), (level.Styling.Sticking.PlacedStickers, level.phase, HintButton.Free));
        Assert.Equal(("Lovely! Add more if you like, then tap Done", Vector2.Round(Dock.ui!.DoneCentre!.Value)), (Dock.toast.Words, Pointer.Target));
    });

    /// <summary>At 150 % its edge may come as far as the side's own, where that begins to bend.</summary>
    [Fact]
    public void WhatFitsOnTheToasterByEyeIsTakenAndTheMagnifierHidesNoRefusal() => Rig.Run(() =>
    {
        var level = OpenAtThePlainEnd();
        StyleBench.Click(Dock.ui!.SliderPoint(150));
        var side = level.StageRectOf(Level.WorldBounds(level.Styling.stylePart!));
        foreach (var (x, y) in new[] { (-0.6f, -0.15f), (0, -0.15f), (0.6f, -0.15f), (-0.6f, 0.35f), (0, 0.35f), (0.6f, 0.35f) })
            Assert.True(Takes(side.Centre + side.Size / 2 * new Vector2(x, y)), $"{x}, {y}");
        // Points 6 % of the way from a corner to the middle must be refused, so the six above are
        // not accepted merely because everything is.
        foreach (var corner in new[] { side.Min, side.Max, new Vector2(side.X, side.YMax) })
            Assert.False(Takes(corner + 0.06f * (side.Centre - corner)));

        StyleBench.Carry(0, side.Centre).Release();
        // The second sticker goes onto the first on purpose, to bring up a refusal whose note can
        // be measured.
        StyleBench.Carry(1, side.Centre).Release();
        Rig.Seconds(0.4);
        var note = BenchGame.Instance!.Node.FindDeep("Toast")!.FindDeep("note")!.Get<CanvasRect>()!;
        // The left edge of the note must not reach under the right edge of the hint button; one
        // unit is allowed for rounding.
        Assert.True(note.Position.X - note.Size.X / 2 >= GameFlow.Instance!.hint.Centre!.Value.X + HintButton.Size / 2 - 1);

        bool Takes(Vector2 spot) => level.Styling.Sticking.StickerProbe(spot.X, spot.Y - Sticking.StickerOffset.Y).placeable;
    });

    [Theory]
    [InlineData(0.7f, true)]
    [InlineData(1.45f, false)]
    public void TheFloorOfAPitTakesOnlyWhatFitsIntoIt(float scale, bool fits) => Rig.Run(() =>
    {
        var level = Open();
        foreach (int side in (int[])[-1, 1])
        {
            // Each wall is 1.2 thick and centred 1 from the middle, so it begins at 0.4 and the
            // four leave an opening of 0.8 by 0.8.
            level.AddToLid(new Vector3(side, 0.3f, 0), new Vector3(1.2f, 1.2f, 3));
            level.AddToLid(new Vector3(0, 0.3f, side), new Vector3(3, 1.2f, 1.2f));
        }
        // Points the lid at the camera, so that the probe looks straight down into the pit and the
        // walls do not hide its floor.
        level.device.Rotation = Maths.FromTo(level.inner.Up, level.ToCamera(level.device.Position)) * level.device.Rotation;
        var floor = level.world.Project(level.inner.PointToWorld(new Vector3(0, 1.4f, 0)));
        level.Styling.Sticking.stickerScale = scale;
        Assert.Equal(fits, level.Styling.Sticking.StickerProbe(floor.X, floor.Y - Sticking.StickerOffset.Y).placeable);
    });

    [Fact]
    public void NoPointOfAStickerOnTheToasterSinksInOrStandsOff() => Rig.Run(() =>
    {
        var level = StyleBench.Open(StyleBench.StickerJob);
        Assert.True(Vector3.Dot(level.inner.Up, level.world.cam.Node.Up) > 0.9f, "The toaster stands upright for its stickers.");
        foreach (var (x, y) in new[] { (-0.5f, -0.3f), (0, 0), (0.5f, 0.4f), (0.4f, -0.4f) })
            StyleBench.Carry(0, level.StickerSpot(level.OnStylePart(x, y))).Release();

        // All four must have been accepted, or the loop below would check fewer places than
        // intended.
        Assert.Equal(4, level.Styling.Sticking.PlacedStickers);
        foreach (var sticker in level.Styling.Sticking.Stickers)
        {
            var (decal, under, size) = (sticker.decal, Rays.Snapshot(level.parts.SelectMany(part => part.colliders)), sticker.decal.WorldScale.X);
            // A grid of 30 by 30 points from -0.5 to 0.5 in the sticker's own coordinates, edges
            // included.
            foreach (var place in Enumerable.Range(0, 900).Select(i => new Vector2(i % 30, i / 30) / 29 - new Vector2(0.5f)))
            {
                var down = new Ray(decal.PointToWorld(new Vector3(place, 1)), -decal.Forward);
                // Points beyond 0.42 from the middle are left out, as are rays that miss the
                // sticker or the device.
                if (place.Length() < 0.42f && decal.Get<MeshCollider>()!.Cast(down, out var own) && under.Nearest(down, out var part))
                    Assert.InRange((part.Distance - own.Distance) / size, 0.002f, 0.22f);
            }
        }
    });

    /// <summary>Near each corner of the toaster's front.</summary>
    [Fact]
    public void ALargeStickerBendsRoundAnEdge() => Rig.Run(() =>
    {
        var level = StyleBench.Open(StyleBench.StickerJob);
        var sticking = level.Styling.Sticking;
        StyleBench.Click(Dock.ui!.SliderPoint(160));
        foreach (var (x, y) in new[] { (-0.8f, -0.6f), (0.8f, -0.6f), (-0.8f, 0.6f), (0.8f, 0.6f), (-0.85f, 0) })
        {
            StyleBench.Carry(2, level.StickerSpot(level.OnStylePart(x, y))).Release();
            AssertLies($"{x}, {y}");
            Peel(level, sticking.Stickers[0]);
        }

        // Judges the one sticker that is on by the vertices inside its picture: none may sink in,
        // few may stand off, and the mesh may not be stretched much.
        void AssertLies(string where)
        {
            var sticker = Assert.Single(sticking.Stickers);
            var under = Rays.Snapshot(level.parts.SelectMany(part => part.colliders));
            var (mesh, node, gaps) = (sticker.mesh, sticker.decal, new List<float>());
            for (int i = 0; i < mesh.VertexCount; i++)
            {
                if (!IsInPicture(i))
                    continue;
                var (at, outward) = (node.PointToWorld(mesh.Positions[i]), node.Rotation * mesh.Normals[i]);
                float size = node.WorldScale.X;
                // The ray starts 0.2 sizes above the vertex and comes back down. A hit after 0.25
                // sizes is a gap of 0.05, one after 0.15 is -0.05 and means that it sinks in; no
                // hit counts as a gap of 1.
                gaps.Add(under.Nearest(new Ray(at + 0.2f * size * outward, -outward), out var hit, size) ? hit.Distance / size - 0.2f : 1);
            }
            Assert.True(gaps.Min() > 0, $"{where}: sinks in by {-gaps.Min()}");
            // Of 500 vertices, at most 30 may stand off by more than a tenth of the size.
            Assert.InRange(gaps.Count(gap => gap > 0.1f), 0, 0.06f * gaps.Count);
            for (int i = 0; i < mesh.Indices.Length; i += 3)
            {
                var (from, to) = (mesh.Indices[i], mesh.Indices[i + 1]);
                // Compares an edge's length in the mesh with its length in the picture, where 1 is
                // unstretched. Edges with an end outside the picture are let through.
                float stretch = Vector3.Distance(mesh.Positions[from], mesh.Positions[to]) / Vector2.Distance(mesh.UvAt(0, from), mesh.UvAt(0, to));
                Assert.True(stretch is > 0.55f and < 1.5f || !IsInPicture(from) || !IsInPicture(to), $"{where}: stretched to {stretch}");
            }

            bool IsInPicture(int vertex) => Vector2.Distance(mesh.UvAt(0, vertex), new Vector2(0.5f)) < 0.45f;
        }
    });

    /// <summary>The toaster's window has a rim like a bead.</summary>
    [Theory]
    [InlineData(0, 0, "Not on a lens or glass")]
    [InlineData(0, 0.34f, null)]
    [InlineData(-0.15f, 0.2f, null)]
    public void AStickerHoldsOverTheRimOfAWindowButNotOnItsGlass(float x, float y, string? why) => Rig.Run(() =>
    {
        var level = StyleBench.Open(StyleBench.StickerJob);
        var front = level.StageRectOf(Level.WorldBounds(level.Styling.stylePart!));
        var spot = front.Centre + front.Size / 2 * new Vector2(x, y);
        StyleBench.Carry(0, spot).Release();
        string said = Dock.toast!.Words;
        // Where no reason is expected, the words are compared with themselves, so only the count
        // of placed stickers decides.
        Assert.Equal((why == null ? 1 : 0, why ?? said), (level.Styling.Sticking.PlacedStickers, said));
    });

    /// <summary>The toaster's end with the browning knob and the slot of the lever.</summary>
    [Fact]
    public void BesideAKnobAStickerHoldsAllRound() => Rig.Run(() =>
    {
        var level = StyleBench.Open(StyleBench.StickerJob);
        _ = level.Styling.TurnToSide("+x", 0.1f);
        Rig.Seconds(1.5);
        var sticking = level.Styling.Sticking;
        var knob = level.world.Project(Level.WorldBounds(level.byId["knob"]).Centre);
        sticking.stickerScale = 0.7f;
        // Twelve directions, 30 degrees apart, each 60 stage units from the knob's centre.
        foreach (var way in Enumerable.Range(0, 12).Select(i => Vector2.Transform(Vector2.UnitY, Matrix3x2.CreateRotation(i * MathF.Tau / 12))))
        {
            var spot = knob + 60 * way;
            Assert.True(sticking.StickerProbe(spot.X, spot.Y - Sticking.StickerOffset.Y).placeable, $"{way}");
        }
    });

    [Fact]
    public void TheCardScalesAndChoosesPacksAndShowsOneThatIsBought() => Rig.Run(() =>
    {
        // The pack is owned before the level opens, so that the card offers it.
        Save.Data.packs.Add("animals");
        var level = Open();
        var (style, card) = (level.Styling, Dock.ui!);
        float usual = style.Sticking.StickerWorldSize(style.stylePart!);
        // The slider is clicked at 147, yet the sticker comes out at exactly 1.5 times the usual
        // size: the value settles on a nearby step.
        StyleBench.Click(card.SliderPoint(147));
        StyleBench.Click(card.PackCentre("animals"));
        StyleBench.Carry(0, level.OnStylePart(0, 0)).Release();
        Assert.Equal("animals_fox", style.Sticking.Stickers[0].id);
        Assert.Equal(1.5f * usual, style.Sticking.Stickers[0].decal.WorldScale.X, 0.001f);

        StyleBench.Click(card.SliderPoint(80));
        StyleBench.Carry(1, level.OnStylePart(-0.7f, -0.7f)).Release();
        // The first sticker keeps its 1.5 though the slider has moved since.
        Assert.Equal([1.5f, 0.8f], style.Sticking.Stickers.Select(sticker => MathF.Round(sticker.decal.WorldScale.X / usual, 3)));

        // Opening the shop buys the pack at once, and the reload tells the card. Its sticker then
        // has a place in the tray without a click on the pack, so the new pack was chosen by
        // itself.
        Styling.OpenStickerShop = () => Save.Data.packs.Add("comic");
        StyleBench.Click(card.MoreCentre);
        Cosmetics.Reload();
        Assert.NotNull(card.StickerCentre("comic_zap"));
        level.TapDone();
        Assert.Equal((Ask.Right, "Neat and sweet"), (style.stickerAsk, Dock.toast!.Words));
    });

    [Fact]
    public void TwoPacksBoughtInOneVisitToTheShopAreBothOnTheCard() => Rig.Run(() =>
    {
        var (sticking, card) = (Open().Styling.Sticking, Dock.ui!);
        // The shop opens without buying anything; the packs come one by one afterwards, each with
        // its own reload, as during a single visit.
        Styling.OpenStickerShop = static () => { };
        StyleBench.Click(card.MoreCentre);
        foreach (string pack in (string[])["comic", "animals"])
        {
            Save.Data.packs.Add(pack);
            Cosmetics.Reload();
            Assert.NotNull(card.PackCentre(pack));
        }
        // The first one was chosen by itself.
        Assert.Equal("comic", sticking.stickerPack);
    });

    [Fact]
    public void EveryLivePackHasTenDifferentStickersWithAWhiteEdgeInsideTheirPictures() => Rig.Run(() =>
    {
        Assert.All(Cosmetics.Packs, pack => Assert.Equal(10, StickerArt.PackIds(pack.key).Count));
        // Pictures are compared by their pixels, written as text to serve as a key, so two ids
        // with the same picture would lower the count.
        Assert.Equal(60, StickerArt.Ids.DistinctBy(id => Convert.ToBase64String(StickerArt.DieCut(id)!.Pixels)).Count());
        Assert.All(StickerArt.Ids, id =>
        {
            var picture = StickerArt.DieCut(id)!;
            int last = picture.Width - 1;
            var border = Enumerable.Range(0, last).SelectMany(i => new[] { (i, 0), (i, last), (0, i), (last, i) });
            Assert.True(border.All(at => picture.GetPixel(at.Item1, at.Item2).A < 0.1f), $"{id} is cut off");
            var row = Enumerable.Range(0, last).Select(x => picture.GetPixel(x, last / 2));
            // Goes along the middle row from the left past all pixels that are not fully opaque;
            // one of the first five from there must be nearly white in its darkest channel.
            Assert.True(row.SkipWhile(pixel => pixel.A < 1).Take(5).Any(pixel => pixel.Rgb.Smallest > 0.95f), $"{id} has no white edge");
        });
    });
}
