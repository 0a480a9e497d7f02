/*
 * Plays fingers and the screwdriver against a level in simulated time, and checks when a screw
 * turns out, sinks back or goes in, and when a lid is pried off. A test opens a level inside
 * Rig.Run, touches it through Press, Tap or the hand that TakeDriver returns, lets time pass, then
 * compares the level's state. Tests that drive screws in mostly start from OnlyScrewsOut. Some
 * change Clock.FixedStep, the length of a frame, to show that the outcome depends on time and not
 * on the number of pictures.
 */
using static GameTests.Touches;

namespace GameTests;

/// <summary>Screws under a finger and under the screwdriver, and prying.</summary>
public class ScrewTests
{
    /// <summary>
    /// Compared letter for letter with the sounds heard, so it has to be spelled as the game spells
    /// it; otherwise the count would be 0 where 1 is expected.
    /// </summary>
    const string Ratchet = "SFX_Screwdiver_Ratchet";

    /// <summary>
    /// After 0.15 s nothing has turned, after 0.6 s the ratchet has sounded once but the screw
    /// still goes back, and after 0.85 s it is out. The point of no return thus lies between 0.6
    /// and 0.85 s.
    /// </summary>
    [Theory]
    [InlineData(0.15, false, true)]
    [InlineData(0.6, true, true)]
    [InlineData(0.85, true, false)]
    public void AFingerMustRestOnAScrewUntilItIsOut(double seconds, bool turned, bool staysIn) => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        var (screw, heard) = (level.byId["s1"], Listen());
        Press(level.At("s1")).Rest(seconds).Up();
        level.Still();

        Assert.Equal((turned ? 1 : 0, staysIn, false), (heard.Count(sound => sound == Ratchet), screw.inDevice, screw.Glows()));
        // The pose is compared exactly, so a screw that stays has to be back home and not merely
        // near it.
        if (staysIn)
            Assert.Equal((screw.homePos, screw.homeQuat), (screw.obj.LocalPosition, screw.obj.LocalRotation));
        else
            Assert.Equal(level.world.screwFloor, screw.spot!.baseY);
    });

    /// <summary>
    /// The same drift of 20 turns the device after 0.05 s but leaves the hold alone after 0.25 s,
    /// when 26 is needed to break it.
    /// </summary>
    [Theory]
    [InlineData(0.05, 20, Mode.Rotate)]
    [InlineData(0.25, 20, Mode.Hold)]
    [InlineData(0.25, 26, Mode.Rotate)]
    public void AFingerThatDriftsOffTurnsTheDeviceInstead(double rested, float drift, Mode mode) => Rig.Run(() =>
    {
        var level = TestBench.Open();
        Press(level.At("s1")).Rest(rested).By(0, drift, frames: 2);
        Assert.Equal((mode, mode == Mode.Hold), (level.Hands.g.mode, level.Unscrewing.Holding));
    });

    /// <summary>At eight frames a second, up to a quarter of the press falls between them.</summary>
    [Fact]
    public void AScrewThatWasHeldForLongEnoughComesOutInSlowFramesToo() => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        // Set only once the level is open. The press of 0.75 s is then six steps of 0.125 s, and
        // has to be enough although a finger may come and go between two frames.
        Clock.FixedStep = 1 / 8f;
        var finger = Press(level.At("s1"));
        Rig.Seconds(0.75);
        finger.Lift();
        Rig.Seconds(2);
        Assert.False(level.byId["s1"].inDevice);
    });

    [Fact]
    public void AStallDoesNotSpinAScrewOut() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        Press(level.At("s1")).Rest(0.22);
        // A whole second is skipped at once. Counted in full it would bring t past 1.2 and the
        // screw out; the range below leaves it about 0.04.
        Clock.Skip(1);
        Rig.Frames();
        Assert.InRange(level.Unscrewing.hold!.t, 0.2f, 0.26f);
    });

    [Fact]
    public void ATapOnAScrewOnlyTellsHowItIsTurned() => Rig.Run(() =>
    {
        var level = TestBench.Open(5);
        // Hands the tip on the screwdriver to PointOut, which makes the screw glow; the check
        // below reads that glow with the headline.
        level.Hints.onDriverTip = level.Hints.PointOut;
        Tap(level.At("s1"));
        Rig.Seconds(3);
        Assert.Equal(("HOLD the screw, or use the SCREWDRIVER", true, true),
            (level.hud.headline.Words, level.byId["s1"].inDevice, level.byId["s1"].Glows()));
    });

    [Fact]
    public void TheTipPassesOverAScrewAndTurnsTheOneOnWhichItRests() => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        var hand = level.TakeDriver();
        // Swings from 20 on one side of the head to 20 on the other, so the tip crosses the screw
        // again and again without resting on it.
        for (int pass = 0; pass < 10; pass++)
            hand.TipTo(level.At("s1") + new Vector2(pass % 2 == 0 ? 20 : -20, 0));
        Assert.False(level.Unscrewing.Holding);

        hand.TipTo(level.At("s1")).Rest(0.5);
        Assert.True(level.Screwdriver.DriverCaught && level.byId["s1"].Glows());
        Near.Equal(level.byId["s1"].obj.Position, level.driver!.pos, 0.1f);
        // A turn that is asked for while the blade sits on a screw has to be over at once; one
        // still running would swing the screw away from under the tip.
        Assert.True(level.View.TurnOutToCam(Vector3.Down, 0.5f, 0.85f).IsCompleted);

        hand.Rest(0.5).TipTo(level.At("s2")).Rest(4);
        Assert.Equal("s1,s2", level.parts.Where(part => !part.inDevice).Ids());
    });

    /// <summary>
    /// Also where a picture takes a third of a second: a hand that rests long enough leaves none out. On the last one it may just let go.
    /// </summary>
    [Theory]
    [InlineData(60, 1.3, false)]
    [InlineData(3, 2, false)]
    [InlineData(60, 1.3, true)]
    public void TheTipGoesFromScrewToScrewAndFromHoleToHole(int framesASecond, double restsFor, bool letsGo) => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        Round(level.At);
        Assert.Equal("s1,s2", level.parts.Where(part => !part.inDevice).Ids());

        // The second round drives the same two screws back in. The lambda and Round read the
        // variable itself, so the new level must be in it before the call.
        level = OnlyScrewsOut(1);
        Round(id => level.world.Project(level.Marks.Ghosts.HoleAt(level.byId[id])));
        Assert.True(level.byId["s1"].inDevice && level.byId["s2"].inDevice);

        void Round(Func<string, Vector2> at)
        {
            var hand = level.TakeDriver();
            // At 3 frames a second, a rest of 2 s is only six pictures. The usual 60 are set again
            // at the end, so that the next level opens at normal speed.
            Clock.FixedStep = 1f / framesASecond;
            hand.TipTo(at("s1"), frames: 2).Rest(restsFor).TipTo(at("s2"), frames: 2);
            if (letsGo)
                hand.Up();
            else
                hand.Rest(restsFor).TipTo(BareMat, frames: 2).Up();
            // A tip that is let go on the last screw has not rested there, so the screw needs this
            // time to finish by itself.
            Rig.Seconds(letsGo ? 2 : 0);
            level.Still();
            Clock.FixedStep = 1f / 60;
        }
    });

    [Fact]
    public void AScrewThatTheTipLeavesTooEarlySinksBack() => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        var (screw, hand) = (level.byId["s1"], level.TakeDriver().TipTo(level.At("s1")));
        // Waits for the hold itself and not for a fixed time, so the screw is surely part of the
        // way out when the tip leaves it.
        Rig.Until(() => level.Unscrewing.hold is { t: > 0.3f });
        hand.By(0, 60, frames: 2).Rest(0.5);
        Assert.Equal((true, screw.homePos, screw.homeQuat), (screw.inDevice, screw.obj.LocalPosition, screw.obj.LocalRotation));
    });

    [Fact]
    public void TheScrewdriverIsTakenAgainWhereItWasAMomentAgo() => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        var hand = level.TakeDriver().TipTo(new Vector2(150, 300)).Rest(0.3);
        // Must be read while the tool is still in the hand: once let go it moves off, and the
        // press below aims at where it was.
        var handle = level.world.Project(level.driver!.AlongTool(0.6f));
        hand.Up();
        Rig.Seconds(0.2);
        Press(handle);
        Assert.True(level.Screwdriver.DriverOn);
    });

    /// <summary>One that stands out shows from a little behind; one that sits deep hides its own foot at a flat angle.</summary>
    [Theory]
    [InlineData(1.8f, false, true)]
    [InlineData(1.3f, true, false)]
    public void AHeadInPlainViewIsTakenHoweverTheDeviceIsTurned(float height, bool faces, bool footShows) => Rig.Run(() =>
    {
        // Changes only the screw's height in the device's data: 1.8 stands out, 1.3 sits deep.
        var level = TestBench.Open(1, record => record.parts!.Single(part => part.id == "s1").pos![1] = height);
        var (screw, straight) = (level.byId["s1"], level.device.Rotation);
        // Tilts the device a degree at a time from 45 until one of the two tests of sight gives
        // up. The check after it tells which one did, and the screwdriver has to take the screw
        // all the same.
        for (int degrees = 45; level.Sight.FacesCamera(screw) && level.Sight.ScrewVisible(screw); degrees++)
            level.device.Rotation = Maths.AngleAxis(-degrees, level.world.cam.Node.Right) * straight;
        Assert.Equal((faces, footShows), (level.Sight.FacesCamera(screw), level.Sight.ScrewVisible(screw)));

        level.TakeDriver().TipTo(level.At("s1")).Rest(4);
        Assert.False(screw.inDevice);
    });

    [Fact]
    public void TheBladeLeversAFreePartOffAndLetsItDropBackWhenItSlips() => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        var lid = level.byId["lid"];
        var outline = level.StageRectOf(Level.WorldBounds(lid));
        // The middle of the lid's lower edge on the stage. While the screws hold the lid there is
        // no seam here to pry at.
        var seam = outline.Centre with { Y = outline.YMax };
        Assert.Null(level.Screwdriver.SeamAt(seam.X, seam.Y));
        level.TakeOut("s1", "s2");

        var hand = level.TakeDriver().TipTo(seam);
        Rig.Until(() => level.Screwdriver.drv.pry is { t: > 0.3f });
        Assert.InRange(Maths.Angle(lid.homeQuat, lid.obj.LocalRotation), 5, 8.1f);
        // A slip of 20 along the edge drops the lid exactly home. The tip is still at the seam, so
        // resting there for 1.2 s levers it off after all.
        hand.By(20, 0, frames: 2);
        Assert.Equal((lid.homePos, lid.homeQuat), (lid.obj.LocalPosition, lid.obj.LocalRotation));

        hand.Rest(1.2).Up();
        level.Still();
        Assert.True(lid is { inDevice: false, spot: not null });
    });

    [Fact]
    public void ScrewsGoBackByTheScrewdriverOrByATapOnTheirHole() => Rig.Run(() =>
    {
        var level = OnlyScrewsOut(1);
        var screw = level.byId["s1"];
        var hand = level.TakeDriver().TipTo(level.world.Project(level.Marks.Ghosts.HoleAt(screw))).Rest(0.25);
        Assert.False(screw.inDevice);
        // Together 0.4 s on the hole: 0.25 s was too short, and now the screw hangs in the device.
        hand.Rest(0.15);
        Assert.Equal(level.inner, screw.obj.Parent);
        hand.Up();
        level.Still();

        Tap(level.world.Project(level.Marks.Ghosts.HoleAt(level.byId["s2"])));
        Rig.Until(() => level.phase == Phase.Done, seconds: 2);
    });

    /// <summary>Dropped in one quick move on the head, or let go while the screw already turns; but not beside it.</summary>
    [Theory]
    [InlineData(0, 0, 0, true)]
    [InlineData(-14, -20, 0.1, true)]
    [InlineData(5, 5, 0.5, true)]
    [InlineData(0, 60, 0, false)]
    public void AScrewdriverLetGoOnAScrewFinishesThere(float dx, float dy, double rested, bool turnsOut) => Rig.Run(() =>
    {
        // The second case lands about 24 from the head and still catches it, the last one 60 away
        // and does not.
        var level = TestBench.Open(1);
        var screw = level.byId["s1"];
        level.TakeDriver().TipTo(level.At("s1") + new Vector2(dx, dy), frames: 2).Rest(rested).Up();
        Rig.Frames(2);
        Assert.Equal(turnsOut, level.Screwdriver.DriverCaught);
        Rig.Seconds(3);
        Assert.Equal((turnsOut, false, false, true), (!screw.inDevice, screw.Glows(), level.driver!.held, level.byId["s2"].inDevice));
    });

    [Fact]
    public void AScrewdriverLetGoOnAnEmptyHoleDrivesTheScrewIn() => Rig.Run(() =>
    {
        var level = OnlyScrewsOut(1);
        foreach (string? id in new[] { "s1", "s2" })
        {
            // The tip lands about 28 beside the hole, and the screw counts as in the device as
            // soon as the finger is up, before it is seen to arrive.
            level.TakeDriver().TipTo(level.world.Project(level.Marks.Ghosts.HoleAt(level.byId[id])) + new Vector2(20, 20), frames: 2).Up();
            Assert.True(level.byId[id].inDevice);
            Rig.Seconds(0.4);
            Near.Equal(level.byId[id].obj.Position, level.driver!.pos, 0.1f);
        }
        Rig.Until(() => level.phase == Phase.Done, seconds: 2);
    });

    [Fact]
    public void TheDockedScrewdriverShakesWhenOnlyScrewsAreLeft() => Rig.Run(() =>
    {
        var level = OnlyScrewsOut(0);
        // The shaking has to begin between 2.5 and 3.5 s after this, neither sooner nor later.
        Rig.Seconds(2.5);
        Assert.False(level.driver!.Shaking);
        Rig.Until(() => level.driver.Shaking, seconds: 1);
    });

    [Fact]
    public void TheDeviceSlidesToATipThatCannotReachTheEdgeAndBack() => Rig.Run(() =>
    {
        var level = TestBench.Open(1);
        var screw = level.byId["s2"];
        level.View.LessonStartZoom(1.33f);
        var beyond = level.At("s2");
        // Guards the setup: zoomed in, the screw must lie within 25 of the right edge or beyond
        // it, or the tip could reach it without any slide.
        Assert.True(beyond.X > level.world.w - 25, $"{beyond}");

        var hand = level.TakeDriver().To(new Vector2(level.world.w - 5, beyond.Y + Screwdriver.DriverTipOffset.Y));
        Rig.Until(() => !screw.inDevice, seconds: 4);
        hand.Up();
        Rig.Seconds(3);
        Assert.Equal((Vector2.Zero, Vector3.Zero), (level.View.reach, level.View.reachOff));
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheScrewdriverAtAnEdgeAllocatesNothingForTheSlide(bool rebuilding) => Rig.Run(() =>
    {
        var level = rebuilding ? OnlyScrewsOut(1) : TestBench.Open(1);
        var hand = level.TakeDriver();
        // Compares two ticks instead of asking for zero bytes, since a tick may allocate for other
        // reasons. At 100 from the edge nothing slides, at 5 the device does.
        Assert.Equal(BytesWithFingerAt(level.world.w - 100), BytesWithFingerAt(level.world.w - 5));

        long BytesWithFingerAt(float x)
        {
            hand.To(new Vector2(x, 150)).Rest(0.5);
            long before = GC.GetAllocatedBytesForCurrentThread();
            level.Tick(0.001f);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    });

    /// <summary>
    /// A level on which only screws are left to put in. The board goes in before the lid, which
    /// covers it.
    /// </summary>
    internal static Level OnlyScrewsOut(int job, Action<DeviceData>? edit = null)
    {
        var level = HandlingTests.ReadyToRebuild(job, edit);
        level.Moves.Install(level.byId["board"]).Play();
        level.Moves.Install(level.byId["lid"]).Play();
        Rig.Seconds(0.1);
        return level;
    }
}
