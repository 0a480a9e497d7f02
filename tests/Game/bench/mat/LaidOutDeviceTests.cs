/*
 * Takes devices apart in several ways, by script, by scattering hand or by skipping steps, and
 * then has MatAudit judge the drawn meshes for overlaps, hidden parts and wrong proportions. Tests
 * fed by Devices run for every key in GameLevels; the rest pin down single devices. Nearly all
 * follow one order: open at a window size, take apart, wait until the teardown is done and nothing
 * is busy, let some seconds pass for parts to lie down anew, and audit. Faults are mostly gathered
 * as texts and asserted at the end, so a failure names them together.
 */
namespace GameTests;

/// <summary>Every device of the game, wholly apart.</summary>
public class LaidOutDeviceTests
{
    /// <summary>
    /// Reads the keys from GameLevels, so a device added there is tested without a change here.
    /// </summary>
    public static TheoryData<string> Devices()
    {
        var keys = new TheoryData<string>();
        Rig.Run(() => keys.AddRange([.. GameLevels.Keys]));
        return keys;
    }

    /// <summary>
    /// Makes a new audit at each use. MatAudit measures the mat when it is constructed, so one kept
    /// through a new level or window size would judge by the old edges.
    /// </summary>
    static MatAudit Audit => new(BenchGame.Instance!);

    static Level ApartOnAWideMat(string key)
    {
        var level = MatBench.Open(key, 1280, 800);
        MatBench.TakeApart(level);
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
        Rig.Seconds(3);
        return level;
    }

    [Theory, MemberData(nameof(Devices))]
    public void AllItsPartsLieFreeOnTheMatAndItsScrewsInTheDish(string key) => Rig.Run(() =>
    {
        // A set, because a part that sinks would be reported again in each frame.
        var faults = new HashSet<string>();
        foreach (var (i, (width, height)) in MatBench.Windows.Index())
        {
            var level = MatBench.Open(key, width, height);
            // Held in a local for the check in every frame, which would otherwise measure the mat
            // afresh each time.
            var audit = Audit;
            // The first two windows are played through with a check for sinking in each frame. The
            // third is taken apart with lastFirst, the others without, so different orders of
            // laying are covered.
            if (i < 2)
                MatBench.PlayApart(level, eachFrame: () => faults.UnionWith(audit.Sinking()));
            else
                MatBench.TakeApart(level, lastFirst: i == 2);
            Assert.True(level.Order.TornAll);
            Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
            // What is left on the stand comes to the middle of the stage, and parts that it would cover hop away.
            Rig.Seconds(3);
            faults.UnionWith(audit.Faults().Concat(audit.OutOfProportion()).Select(fault => $"{width}x{height}: {fault}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        // Parts that lie well aren't enough: the watchdog must not have had to step in on the way.
        Assert.Equal(0, Watchdog.WatchdogFires);
    });

    [Theory, InlineData("bellclock", "cover"), InlineData("toaster2", "top")]
    public void ACaseThatComesOutLastLooksNoSmallerThanItsCover(string key, string cover) => Rig.Run(() =>
    {
        var level = MatBench.Open(key, Screen.DefaultWidth, Screen.DefaultHeight);
        MatBench.PlayApart(level);
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
        // They lie down anew when the device has come to the middle of the stage.
        Rig.Seconds(3);
        var (shell, lid) = (DrawnLength("shell"), DrawnLength(cover));
        // With a cover of length 2, the shell has to be longer than 1.84.
        Assert.True(shell > 0.92f * lid, $"{shell}, {lid}: {level.Mat.MatLayoutReport()}");

        // The spot's r alone doesn't tell the drawn size; the part's modesty scales it.
        float DrawnLength(string id) => level.byId[id].spot!.r * level.byId[id].rest.modesty;
    });

    [Theory, InlineData(false, "cushion"), InlineData(true, "cap")]
    public void TwoOfAKindLieEquallyLarge(bool lastFirst, string kind) => Rig.Run(() =>
    {
        var level = MatBench.Open("kittyheadset", Screen.DefaultWidth, Screen.DefaultHeight);
        MatBench.TakeApart(level, lastFirst);
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
        Rig.Seconds(3);
        // The ratio of the two scales may differ from 1 by 0.04, so 0.97 passes and 0.95 doesn't.
        Assert.Equal(1, level.byId[$"{kind}L"].obj.LocalScale.X / level.byId[$"{kind}R"].obj.LocalScale.X, 0.04f);
    });

    [Theory, InlineData("brickgame", "battery1", "battery2"), InlineData("gamingpc", "fan0", "fan1")]
    public void OnAWideMatTwinsLieSideBySide(string key, string one, string other) => Rig.Run(() =>
    {
        var level = ApartOnAWideMat(key);
        var (box, twin) = (level.Mat.View.ScreenBox(level.byId[one].spot!), level.Mat.View.ScreenBox(level.byId[other].spot!));
        // One box, grown by twice the laying gap, has to reach the other. Twins with another part
        // between them would be too far apart.
        Assert.True(box.Grown(2 * Places.LAY_GAP).Hits(twin), level.Mat.MatLayoutReport());
    });

    [Fact]
    public void OnAWideMatThePartThatComesOutLastIsNotShortened() => Rig.Run(() =>
    {
        var level = ApartOnAWideMat("flipphone");
        Assert.Equal(1, level.byId["lid"].spot!.Squeeze);
    });

    [Fact]
    public void OnAWideMatNothingLiesBetweenTheFloorAndTheRoofOfACabinet() => Rig.Run(() =>
    {
        var level = ApartOnAWideMat("miniarcade");
        var cabinet = level.Mat.Places.LayDeviceBox(rebuilt: false)!.Value;
        var within = level.parts.Where(Mat.LiesOnMat).Where(part => cabinet.Contains(level.Mat.View.ScreenBox(part.spot!)));
        // Compares Ids, so a failure names the parts that lie inside.
        Assert.Empty(within.Select(part => part.Id));
    });

    [Fact]
    public void ACoverShrinksWhereItLiesWhenLongerPartsHaveToLieShort() => Rig.Run(() =>
    {
        var level = MatBench.Open("brickgame", Screen.DefaultWidth, Screen.DefaultHeight);
        var (cover, back, stage) = (level.byId["batcover"], level.byId["back"], new Vector2(level.world.w, level.world.h));
        level.device.Rotation = Maths.AngleAxis(180, level.world.cam.Node.Up) * level.device.Rotation;
        // Places are given as shares of the stage: on one of 1000 by 800 this is (480, 656).
        MatBench.CarryOff(level, cover, new Vector2(0.48f, 0.82f) * stage);
        // Noted before the back comes out, as its arrival is what should make the cover shrink.
        var (spot, scale) = (cover.spot!, cover.obj.LocalScale.X);
        MatBench.TakeApart(level, enough: () => level.Order.CanRemove(back));
        MatBench.CarryOff(level, back, new Vector2(0.8f, 0.75f) * stage);
        // The very same spot object: the cover was not laid anew. It may change in scale alone, to
        // between 50 and 85 percent of what it was.
        Assert.Same(spot, cover.spot);
        Assert.InRange(cover.obj.LocalScale.X / scale, 0.5f, 0.85f);
        Assert.Empty(Audit.OutOfProportion());
    });

    /// <summary>Nor does it matter how the device stood when the last part came out, or that parts have been on the repair bench.</summary>
    [Theory, MemberData(nameof(Devices))]
    public void HoweverCloselyThePlayerLooksThePartsLieFreeAndStayThereUntilTheRebuild(string key) => Rig.Run(() =>
    {
        var level = MatBench.Open(key, Screen.DefaultWidth, Screen.DefaultHeight);
        level.View.SetZoom(1.6f, soft: false);
        MatBench.TakeApart(level, enough: () => level.Order.TornOut >= level.Order.TearCount / 3);
        // Tips the device over in mid-teardown, except for the first level, so the remaining parts
        // come out of an unusual pose.
        if (level.index > 0)
            level.device.Rotation = Maths.AngleAxis(70, level.world.cam.Node.Right) * level.device.Rotation;
        MatBench.TakeApart(level);
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
        Rig.Seconds(1);
        // The zoom set at the start has to be gone once all parts are out.
        Assert.Equal(1, level.View.zoom);
        // Picks faults by words in the messages of MatAudit.Faults. If those are reworded, this
        // filter has to follow, or it matches nothing.
        Assert.DoesNotContain(Audit.Faults(), fault => fault.Contains("overlaps") || fault.Contains("hidden"));

        var dirty = level.parts.Find(part => Mat.LiesOnMat(part) && Level.NextNeed(part) == "dirt");
        // The dirty part may come back to another place, so it isn't compared. When no part is
        // dirty, this takes in all that lie on the mat.
        var others = level.parts.FindAll(part => Mat.LiesOnMat(part) && part != dirty);
        var places = others.ConvertAll(part => (part, part.spot!.x, part.spot.z));
        if (dirty != null)
        {
            level.RepairBench.ToBench(dirty).Play();
            // The part has to arrive and the bench has to be idle before it is put back.
            Rig.Until(() => !level.AnyBusy && !level.RepairBench.benchBusy);
            level.RepairBench.PutBack().Play();
        }
        level.Mended();
        Rig.Seconds(3);
        // Compared without tolerance: even a small shift after Mended fails.
        Assert.All(places, place => Assert.Equal((place.x, place.z), (place.part.spot!.x, place.part.spot.z)));
    });

    [Theory, MemberData(nameof(Devices))]
    public void NothingIsLostWhenTheWindowChangesItsShape(string key) => Rig.Run(() =>
    {
        MatBench.TakeApart(MatBench.Open(key, 820, 844));
        var faults = new List<string>();
        // The same level goes through all the windows, without being taken apart again, so a part
        // lost in one change still shows up in the next.
        foreach (var (width, height) in MatBench.Windows.Reverse())
        {
            Screen.Resize(width, height);
            Rig.Seconds(1);
            faults.AddRange(Audit.Faults().Select(fault => $"{width}x{height}: {fault}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    });

    [Theory, MemberData(nameof(Devices))]
    public void HoweverAHandScattersThePartsAllHaveRoomAtTheLatestOnceTidied(string key) => Rig.Run(() =>
    {
        var level = MatBench.Open(key, Screen.DefaultWidth, Screen.DefaultHeight);
        // A fixed seed gives the same scatter in each run, so a failure can be repeated.
        MatBench.Scatter(level, new Random(2));
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
        // Makes sure that the hand really placed something. The first level is expected to have no
        // part laid by hand.
        Assert.Equal(level.index > 0, level.parts.Exists(part => part.rest.byHand));
        // Parts other than screws may lie on one another after scattering; only then is the mat
        // tidied. Otherwise they must have room as they are. A part without a spot compares as
        // false.
        if (level.parts.Exists(part => part.spot?.y > 0 && !part.screw))
            level.Mat.RetidyMat();
        Rig.Seconds(3);
        Assert.Empty(Audit.Faults());
    });

    /// <summary>Their parts used to stay partly under the device where the hand had let them go.</summary>
    [Theory, InlineData("starprojector"), InlineData("reelrecorder"), InlineData("cdboombox")]
    public void InAWideWindowNoPartThatAHandLetsGoLiesUnderTheDevice(string key) => Rig.Run(() =>
    {
        var level = MatBench.Open(key, 1422, 800);
        MatBench.Scatter(level, new Random(2));
        Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
        Rig.Seconds(3);
        // Much stricter than Faults, which lets the device hide up to 0.8 of a part.
        Assert.DoesNotContain(level.parts, part => Mat.LiesOnMat(part) && Audit.ShareBehindDevice(part) > 0.1f);
        Assert.Empty(Audit.Faults());
    });

    [Theory, MemberData(nameof(Devices))]
    public void WhatGoesInNextLiesClearOfTheDeviceAndHardlyAnythingHopsAside(string key) => Rig.Run(() =>
    {
        const int MostHops = 4;
        var level = MatBench.Open(key, Screen.DefaultWidth, Screen.DefaultHeight);
        // Skips steps until assembling starts, with four seconds for each to play out.
        while (!level.Assembling)
        {
            _ = level.Shortcuts.CheatSkipStep();
            Rig.Seconds(4);
        }
        var hidden = new List<string>();
        var places = level.parts.FindAll(Mat.LiesOnMat).ToDictionary(part => part, part => part.spot);
        var hops = new List<Part>();
        while (level.Hints.HintPart() is { inDevice: false } next)
        {
            Rig.Seconds(2);
            if (!next.screw && Audit.ShareBehindDevice(next) is > MatAudit.MostBehindDevice and var share)
                hidden.Add($"{next}: {share:P0} of it lies behind the device");
            // Counts a part whose spot has changed since the last look, then stores the new spot
            // so that the same hop isn't counted in the next round. Parts that have gone in since
            // fall out through LiesOnMat.
            foreach (var part in places.Keys.Where(part => Mat.LiesOnMat(part) && part.spot != places[part]).ToList())
            {
                hops.Add(part);
                places[part] = part.spot;
            }
            level.Moves.Install(next).Play();
            Rig.Until(() => !level.AnyBusy);
        }
        Assert.True(hidden.Count == 0, string.Join('\n', hidden));
        // The limit is for the whole rebuild, not for each part that goes in.
        Assert.True(hops.Count <= MostHops, $"{hops.Count} hops: {hops.Ids()}");
    });

    [Theory, InlineData("toaster2"), InlineData("bubblemachine"), InlineData("cdboombox"), InlineData("gamingpc"), InlineData("deskfan")]
    public void HoweverTheDeviceIsTurnedWhatHasComeOffStaysInSight(string key) => Rig.Run(() =>
    {
        var level = MatBench.Open(key, Screen.DefaultWidth, Screen.DefaultHeight);
        MatBench.TakeApart(level, enough: () => level.Order.TornOut >= level.Order.TearCount / 2);
        const float Half = 0.5f;
        var (stood, up, right) = (level.device.Rotation, level.world.cam.Node.Up, level.world.cam.Node.Right);
        level.device.Position = level.View.Home;
        var hidden = new HashSet<string>();
        // Twelve turns of 30 degrees at each of three tilts, -45, 0 and 45. Turn 17 gives 17 % 12
        // = 5, so 150 degrees, and 17 / 12 = 1, so no tilt.
        for (int turn = 0; turn < 12 * 3; turn++)
        {
            // Built from the noted rotation each time, so the turns don't add up. No frame runs in
            // the loop, so parts get no chance to hop aside: their places have to do for all 36
            // poses.
            level.device.Rotation = Maths.AngleAxis(turn % 12 * 30, up) * Maths.AngleAxis(turn / 12 * 45 - 45, right) * stood;
            hidden.UnionWith(level.parts.Where(part => Mat.LiesOnMat(part) && Audit.ShareBehindDevice(part) > Half).Select(part => part.Id));
        }
        Assert.True(hidden.Count == 0, string.Join(' ', hidden));
    });
}
