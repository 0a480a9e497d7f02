/*
 * Plays the cleaning of a part on the bench from the press of a button to the words on the screen,
 * and checks dirt, sound, rotation, hints and the tool's place. Most tests call Open for a lid
 * with a chosen tool and dirt, take the tool or a bare Fingertip, sweep between points given by
 * OnPart, and read the result from the dirt layer or the bench. Others open a job's own part
 * through Fetch or BaseAtHand. Time passes only as the Rig steps frames, so the order of sweeps,
 * waits and reads is part of each test. Several tests note the rotation or the dirt first, as they
 * check a change and not a fixed value.
 */
namespace GameTests;

/// <summary>The tool in the hand, on the box device's lid.</summary>
public class StrokeTests
{
    /// <summary>
    /// The names come from CleanBench, so a tool that is added there is tested at the cursor too.
    /// MemberData needs this member to be public and static.
    /// </summary>
    public static TheoryData<string> Tools() => [.. CleanBench.ToolNames];

    /// <summary>
    /// The task is pasted into the plan's text. Open("brush") gives "exact: true, tasks: [{part:
    /// 'lid', tool: 'brush', faces: ['+y', '-y']}]", which makes two opposite sides dirty. A test
    /// that needs one clean side passes its own task. The device is torn down before Fetch puts the
    /// part on the bench.
    /// </summary>
    internal static Level Open(string tool, int index = 2, string task = "faces: ['+y', '-y']")
    {
        var level = TestBench.Open(index, plan: $"exact: true, tasks: [{{part: 'lid', tool: '{tool}', {task}}}]").TornDown();
        level.Fetch();
        return level;
    }

    /// <summary>
    /// Looks through a point of the stage to the first hit on the dirt layer and reads the dirt at
    /// that hit's place in the texture. The point has to lie on the layer: where nothing is hit,
    /// Value throws.
    /// </summary>
    static float DirtUnder(Level level, Vector2 at) =>
        level.Cleaning.BenchDirt!.DirtAt(Cleaning.FirstOnLayer(level.world.Pick(at.X, at.Y), level.Cleaning.BenchDirt)!.Value.Uv);

    /// <summary>
    /// The tap on the bare mat comes first and must leave both the part and its rotation exactly as
    /// they were, so the half turn that is measured later can only come from the two taps on the
    /// part.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ATapBesideThePartDoesNothingAndTwoOnItTurnItOver(bool mouse) => Rig.Run(() =>
    {
        var level = Open("brush");
        var (lid, bench, bare) = (level.RepairBench.benchPart!, level.RepairBench.Bench(), new Vector2(20, 160));
        var before = bench.Rotation;
        Touches.Tap(bare);
        Rig.Seconds(2);
        Assert.Equal((lid, before), (level.RepairBench.benchPart, bench.Rotation));
        if (mouse)
            SureHandsTests.DoubleClick(level.OnPart(0, 0));
        else
            Touches.DoubleTap(level.OnPart(0, 0));
        Rig.Seconds(2);
        Assert.Equal(lid, level.RepairBench.benchPart);
        // An angle between two rotations can't be more than 180, so this asks for a half turn that
        // is at most one degree short.
        Assert.InRange(Maths.Angle(before, bench.Rotation), 179, 180);
    });

    /// <summary>The gun washes; a new finish is what a refinish gives.</summary>
    [Theory]
    [InlineData("brush")]
    [InlineData("spray")]
    public void APartThatIsCleanIsCalledSpotless(string tool) => Rig.Run(() =>
    {
        var level = Open(tool);
        level.Cleaning.AutoCleanUp();
        Rig.Until(() => level.hud.headline.Words != "", seconds: 2);
        Assert.Equal("Spotless!", level.hud.headline.Words);
    });

    /// <summary>
    /// Asks GameAudio for the live sounds and keeps the names of those whose Left is below zero. A
    /// sound with zero or more there is dropped, so it can't stand in for a tool's bed.
    /// </summary>
    static List<string> Sounding()
    {
        List<(string Name, string, float, float, float, float Left)> live = [];
        GameAudio.Live(live);
        return [.. live.Where(sound => sound.Left < 0).Select(sound => sound.Name)];
    }

    [Theory]
    [InlineData("brush", "brush_bed")]
    [InlineData("sponge", "sponge_bed")]
    [InlineData("air", "air_bed")]
    [InlineData("wire", "wire_bed")]
    [InlineData("vacuum", "vac_bed")]
    [InlineData("scraper", "scrape_bed_plastic")]
    [InlineData("spray", "SFX_Spray")]
    public void AToolWipesTheSideInViewSoundsWhileItWorksAndThrowsDirt(string tool, string sound) => Rig.Run(() =>
    {
        var level = Open(tool);
        var hand = level.TakeTool();
        // Six strokes from y -0.3 to 0.2 rub only a band in the middle, so that the side is begun
        // but not finished.
        for (int stroke = 0; stroke < 6; stroke++)
            hand.Sweep(level.OnPart(stroke % 2 == 0 ? -0.5f : 0.5f, 0.1f * stroke - 0.3f), 15);
        var sides = level.Cleaning.Turning.SidesNow(level.RepairBench.benchPart!);
        // The side that faces the player most must have lost something and kept something. The one
        // that faces him least must still have its full 1, which shows that no stroke went through
        // the lid.
        Assert.InRange(sides.MaxBy(side => side.facing).left, 0.05f, 0.97f);
        Assert.Equal(1, sides.MinBy(side => side.facing).left, 0.001f);
        Assert.Contains(sound, Sounding());
        Assert.True(WorldFx.Peak > 0);

        hand.LetGo();
        Rig.Seconds(1.5);
        Assert.DoesNotContain(sound, Sounding());
    });

    /// <summary>
    /// The sound is checked before the pause as well, or its absence afterwards would prove
    /// nothing. After the pause the button is still down but the hand doesn't move, so a sound that
    /// is heard then was left over.
    /// </summary>
    [Theory]
    [InlineData("brush", "brush_bed")]
    [InlineData("vacuum", "vac_bed")]
    [InlineData("spray", "SFX_Spray")]
    public void NoToolSoundsOnWhenAMinimisedGameIsBack(string tool, string sound) => Rig.Run(() =>
    {
        var level = Open(tool);
        var hand = level.TakeTool();
        for (int stroke = 0; stroke < 4; stroke++)
            hand.Sweep(level.OnPart(stroke % 2 == 0 ? -0.5f : 0.5f, 0), 15);
        Assert.Contains(sound, Sounding());

        App.SetPaused(true);
        Assert.DoesNotContain(sound, Sounding());
        App.SetPaused(false);
        Rig.Frames();
        Assert.DoesNotContain(sound, Sounding());
    });

    /// <summary>
    /// One point lies on the lid and the other is a fixed place on the stage. The second of rest
    /// lets the tool catch up with the cursor before its tip is measured, to half a unit.
    /// </summary>
    [Theory]
    [MemberData(nameof(Tools))]
    public void WithAMouseTheTipIsAtTheCursor(string tool) => Rig.Run(() =>
    {
        var level = Open(tool);
        var hand = level.TakeTool();
        foreach (var at in new[] { level.OnPart(0.3f, -0.2f), new Vector2(40, 200) })
        {
            hand.Sweep(at, 10);
            Rig.Seconds(1);
            Assert.InRange(Vector2.Distance(level.Cleaning.Pose.ToolScreen()!.Value, at), 0, 0.5f);
        }
    });

    /// <summary>
    /// A picture reports only where the mouse is, so a fast stroke must be filled in between two
    /// places. The test compares the dirt along a line before and after a single step across the
    /// whole stage.
    /// </summary>
    [Theory]
    [InlineData("scraper")]
    [InlineData("vacuum")]
    [InlineData("brush")]
    public void AMouseThatCrossesTheStageInOneFrameLeavesNoGaps(string tool) => Rig.Run(() =>
    {
        var level = Open(tool, task: "face: '+y', look: 'soot'");
        var hand = level.TakeTool();
        // A stroke in the corner, from which the tool learns its stamp's width.
        hand.Sweep(level.OnPart(-0.6f, 0.45f), 10);
        hand.Sweep(level.OnPart(-1.2f, 0.45f), 10);
        float x = level.OnPart(0, 0).X;
        // The hand goes round the lid: off to the left, up to y 5, then across to above the
        // middle. A straight way there could wipe the line that is to be measured.
        hand.Sweep(new Vector2(level.OnPart(-1.2f, 0).X, 5), 10);
        hand.Sweep(new Vector2(x, 5), 10);
        Rig.Seconds(0.3);
        // Sixty points from -0.3 to 0.29 of the part, a hundredth apart, so that a gap between two
        // stamps would show.
        Vector2[] line = [.. Enumerable.Range(-30, 60).Select(i => level.OnPart(0, i / 100f))];
        float[] before = Array.ConvertAll(line, at => DirtUnder(level, at));

        hand.Sweep(new Vector2(x, 835), 1);
        // The share of its own dirt that each point has kept, as the soot needn't be even: 0.8
        // before and 0.2 after is 0.25. The worst point decides, and the message lists them all to
        // show where a gap lies.
        var kept = line.Select((at, i) => DirtUnder(level, at) / before[i]).ToList();
        Assert.True(kept.Max() < 0.5f, string.Join(" ", kept.Select(share => $"{share:0.00}")));
    });

    /// <summary>
    /// Calls ScrubAt directly, without a hand, since the steps must be finer than a sweep would
    /// make them. Twenty calls on one spot must leave the amount at exactly 1. After that the blade
    /// creeps 0.2 units a call.
    /// </summary>
    [Fact]
    public void TheBladeTakesNothingAtRestAndEverythingUnderTheSlowestPush() => Rig.Run(() =>
    {
        var level = Open("scraper", task: "face: '+y', look: 'soot'");
        var (from, to) = (level.OnPart(0, 0), level.OnPart(0, -0.2f));
        for (int i = 0; i < 20; i++)
            level.Cleaning.ScrubAt(from.X, from.Y, place: true, streak: true);
        Assert.Equal(1, level.Cleaning.BenchDirt!.Amount());
        for (float y = from.Y; y > to.Y; y -= 0.2f)
            level.Cleaning.ScrubAt(from.X, y, place: true, streak: true);
        // Halfway along the push the whole blade has passed, so next to nothing may be left. The
        // ends aren't measured, as the blade may have covered them only in part.
        Assert.InRange(DirtUnder(level, (from + to) / 2), 0, 0.02f);
        // The line is written only with the switch that is passed at the end, and must come once
        // for the whole push, not once for each call.
        Assert.Equal(1, Rig.CountLogged("[blade] lid: on the part half"));
    }, "-bladelog");

    /// <summary>
    /// The second value does two things. It goes to Rig.Run split at its spaces, so "-scraperk 2"
    /// arrives as a switch and its number, and the body compares it to set the oval spray or to
    /// dispose of the tools.
    /// </summary>
    [Theory]
    [InlineData("scraper", "-oldscraper")]
    [InlineData("scraper", "-scraperk 2")]
    [InlineData("spray", "oval")]
    [InlineData("sponge", "no model")]
    public void TheOtherWaysToStampWipeToo(string tool, string way) => Rig.Run(() =>
    {
        var level = Open(tool, task: "face: '+y', look: 'soot'");
        StampTuning.SprayOval = way == "oval";
        if (way == "no model")
            level.Cleaning.Tools.Dispose();
        var middle = level.OnPart(0, 0);
        float before = DirtUnder(level, middle);
        // Steps of 2 from -30 to 30 make 31 calls that pass over the middle. At least half of the
        // dirt there must go, whichever way the stamp is made.
        for (int y = -30; y <= 30; y += 2)
            level.Cleaning.ScrubAt(middle.X, middle.Y + y, place: true, streak: true);
        Rig.Frames();
        Assert.InRange(DirtUnder(level, middle), 0, before / 2);
    }, way.Split(' '));

    /// <summary>
    /// Air goes on working while the hand is still, unlike the blade. The first half checks that
    /// the amount falls without a stroke. The second makes sure that this stops once the hand is
    /// off the part, and doesn't go on at the last place it touched.
    /// </summary>
    [Fact]
    public void TheAirDusterBlowsWhereItRestsAndNotWhereItLeftThePart() => Rig.Run(() =>
    {
        var level = Open("air");
        var (hand, layer) = (level.TakeTool(), level.Cleaning.BenchDirt!);
        hand.Sweep(level.OnPart(0, 0), 3);
        float left = layer.Amount();
        Rig.Seconds(0.3);
        Assert.True(layer.Amount() < left);

        hand.Sweep(level.OnPart(0.5f, -0.3f), 1);
        // A single step takes the hand from the lid to the corner of the stage. The amount is read
        // after it, so that only the second of rest that follows is measured.
        hand.Sweep(new Vector2(level.world.w - 5, 5), 1);
        left = layer.Amount();
        Rig.Seconds(1);
        Assert.Equal(left, layer.Amount());
    });

    /// <summary>
    /// The plan asks for the sponge and HandOver then brings the wire. Listening begins before the
    /// first stroke, and 90 steps in two sweeps may sound the error just once.
    /// </summary>
    [Fact]
    public void TheWrongToolWipesNothingAndIsToldSoOnce() => Rig.Run(() =>
    {
        var level = Open("sponge");
        level.Cleaning.HandOver("wire");
        Rig.Seconds(1);
        var (heard, hand) = (Touches.Listen(), level.TakeTool());
        hand.Sweep(level.OnPart(-0.5f, 0), 30);
        hand.Sweep(level.OnPart(0.5f, 0), 60);
        Assert.Equal((1, 1), (level.Cleaning.BenchDirt!.Amount(), heard.Count(sound => sound == "error")));
    });

    /// <summary>No button is down then, the right one neither. Who rubs on is told to let go.</summary>
    [Fact]
    public void APartIsCleanOnceTheHandLetsGoAndStaysAsItLies() => Rig.Run(() =>
    {
        var level = Open("brush");
        var (lid, hand, bench) = (level.RepairBench.benchPart!, level.TakeTool(), level.RepairBench.Bench());
        // The lid is tipped by 70 degrees first, so that a part which is put straight at the end
        // would be noticed.
        var lies = bench.Rotation = Maths.AngleAxis(70, level.world.cam.Node.Right) * bench.Rotation;
        // Nearly all the dirt is taken off at once, and the strokes only have to bring the part
        // over the line. It is clean by then, yet cleaning stays on while the button is down.
        level.Cleaning.BenchDirt!.Finish(0.98f);
        for (int stroke = 0; stroke < 40; stroke++)
            hand.Sweep(level.OnPart(stroke % 2 == 0 ? -0.3f : 0.3f, 0), 9);
        Assert.Equal((true, "All clean! Let go"), (level.Cleaning.On, level.hud.headline.Words));

        // The right button goes down before the left one comes up, so there is no moment without a
        // button. Cleaning may end only when the right one is let go too.
        hand.Press(hand.At, MouseButton.Right).MoveNext();
        Rig.Frames();
        hand.LetGo();
        Rig.Seconds(1);
        Assert.True(level.Cleaning.On);
        hand.LetGo(MouseButton.Right);
        Rig.Until(() => !lid.HasDirt, seconds: 1);
        Assert.Same(lid, level.RepairBench.benchPart);
        Assert.InRange(Maths.Angle(lies, bench.Rotation), 0, 1);
    });

    /// <summary>
    /// With this switch, letting go ends the cleaning but leaves the part's dirt in place. CleanUp
    /// must be called to take the dirt off, send the part from the bench and report it. The test
    /// walks through these states in that order.
    /// </summary>
    [Fact]
    public void WithItsSwitchACleanPartWaitsForTheHandThenMovesOn() => Rig.Run(() =>
    {
        var level = Open("brush");
        var (lid, hand, cleaned) = (level.RepairBench.benchPart!, level.TakeTool(), new List<Part>());
        // This sets the callback anew and keeps no earlier one, so the list shows only what the
        // cleaning itself reports.
        level.Cleaning.onPartCleaned = cleaned.Add;
        level.Cleaning.BenchDirt!.Finish(0.98f);
        Rig.Seconds(12);
        Assert.True(level.Cleaning.On);

        hand.LetGo();
        Rig.Seconds(0.3);
        Assert.True(!level.Cleaning.On && lid.HasDirt);
        level.Cleaning.CleanUp(lid);
        Rig.Until(() => level.RepairBench.benchPart == null);
        Assert.Equal([lid], cleaned);
        Assert.Equal(0, DeviceLook.WearLeft(lid.obj));
    }, "-liftclean");

    /// <summary>Who rubs in vain for three seconds; not who rests before plenty of dirt, however slow the pictures are. The part stays as it is.</summary>
    [Theory]
    [InlineData(true, 0.02f)]
    [InlineData(false, 0.02f)]
    [InlineData(false, 0.2f)]
    public void WhoRubsInVainIsShownTheRest(bool rubs, float frame) => Rig.Run(() =>
    {
        var level = Open("brush");
        var (hand, bench) = (level.TakeTool(), level.RepairBench.Bench());
        // Ten strokes from y -1 to -0.1 clean one half of the side. The other half stays dirty,
        // and the rubbing below goes on at -0.9, where little is left to take.
        for (int stroke = 0; stroke < 10; stroke++)
            hand.Sweep(level.OnPart(stroke % 2 == 0 ? -1 : 1, 0.1f * stroke - 1), 20);
        var before = bench.Rotation;
        if (!rubs)
            hand.LetGo();
        // From here on a step of the clock is as long as the test says. At 0.2 seconds there are
        // only five pictures a second, and a wait that counted pictures instead of time would go
        // wrong.
        Clock.FixedStep = frame;
        // The two calls run from left to right and the time adds up. Nothing may gleam in the
        // first 2 seconds, and in the 4 after them only for the hand that rubs.
        Assert.Equal((false, rubs), (GleamsWithin(seconds: 2), GleamsWithin(seconds: 4)));
        GleamsWithin(seconds: 12);
        Assert.Equal(before, bench.Rotation);

        bool GleamsWithin(float seconds)
        {
            bool gleams = false;
            // Level.Now counts in milliseconds, hence the 1000. The look comes after each step and
            // is gathered up, so one gleaming picture is enough even if the light has gone again
            // at the end.
            for (double until = Level.Now + 1000 * seconds; Level.Now < until; gleams |= Gleams())
            {
                // The hand turns back each time it has passed the middle, which keeps it in a
                // narrow strip. Without a hand the frames only pass.
                if (rubs)
                    hand.Sweep(level.OnPart(hand.At.X > level.world.ToScreen(level.OnPart(0, 0)).X ? -0.1f : 0.1f, -0.9f), 10);
                else
                    Rig.Frames();
            }
            return gleams;
        }

        // Other materials on the bench may not have "_Glint", so each is asked for it before the
        // value is read.
        bool Gleams() =>
            bench.AllUnder<MeshRenderer>().Any(shown => shown.Material is { } dirt && dirt.Has("_Glint") && dirt.GetFloat("_Glint") > 0);
    });

    /// <summary>
    /// Rubs one narrow strip until scrubTime is past CleanVerdict.WayOut. More than nine tenths of
    /// the dirt are still there, so only the time can have let the part through. Even then cleaning
    /// stays on until the hand lets go.
    /// </summary>
    [Fact]
    public void RubbingInVainEndsAtLast() => Rig.Run(() =>
    {
        var level = Open("brush");
        var hand = level.TakeTool();
        for (int stroke = 0; level.Cleaning.Verdict.scrubTime <= CleanVerdict.WayOut; stroke++)
            hand.Sweep(level.OnPart(stroke % 2 == 0 ? -0.1f : 0.1f, 0), 60);
        Assert.True(level.Cleaning.On && level.Cleaning.CleanLeft > 0.9f);
        Assert.True(Rig.CountLogged("[cleanprof] testbox brush lid: 6") > 100);
        hand.LetGo();
        Rig.Until(() => !level.byId["lid"].HasDirt, seconds: 1);
    }, "-cleanprof");

    /// <summary>
    /// Later jobs forgive less: with 0.03 left, index 0 says no and index 1 yes, but index 5
    /// refuses 0.035. Dirt that is spread all over, a hand that is off and time spent all move the
    /// line: at index 3, 0.06 fails with 2 and 9 but 0.08 passes once allOver is set. After 151
    /// even a full 1 passes. Smears make it stricter, so that 0.01 fails until stuck has risen.
    /// Seen equals left in each case.
    /// </summary>
    [Theory]
    [InlineData(0, 0.03f, 0, 0, false, false, false)]
    [InlineData(1, 0.03f, 0, 0, false, false, true)]
    [InlineData(5, 0.035f, 0, 0, false, false, false)]
    [InlineData(0, 0.06f, 2, 9, false, false, true)]
    [InlineData(3, 0.06f, 2, 9, false, false, false)]
    [InlineData(3, 0.08f, 2, 9, true, false, true)]
    [InlineData(5, 0.08f, 2, 9, true, false, false)]
    [InlineData(2, 0.07f, 0, 0, false, true, true)]
    [InlineData(3, 0.07f, 0, 9, false, true, false)]
    [InlineData(3, 0.06f, 0, 9, false, true, true)]
    [InlineData(5, 0.05f, 0, 9, false, true, false)]
    [InlineData(9, 1, 0, 151, false, false, true)]
    [InlineData(1, 0.01f, 0, 9, false, true, false, true)]
    [InlineData(1, 0.05f, 3, 9, false, true, true, true)]
    [InlineData(9, 1, 0, 151, false, false, true, true)]
    public void TheJobSetsWhatIsForgiven(
        int index, float left, float stuck, float spent, bool allOver, bool handsOff, bool clean, bool smeared = false) =>
        Assert.Equal(clean, CleanVerdict.CleanEnough(new(index, left, Seen: left, stuck, spent, allOver, handsOff, smeared)));

    /// <summary>
    /// ZoneForgiven gives the largest share of a zone that may stay, and it grows with both times.
    /// A quarter is too much at stuck 3 and passes at 6. For 0.9 a stuck time of 60 doesn't help
    /// while spent is 140, but at 151 it is let through.
    /// </summary>
    [Theory]
    [InlineData(0.1f, 0, 30, true)]
    [InlineData(0.25f, 3, 30, false)]
    [InlineData(0.25f, 6, 30, true)]
    [InlineData(0.9f, 60, 140, false)]
    [InlineData(0.9f, 60, 151, true)]
    public void TheLastOfAZoneIsForgivenInTime(float zone, float stuck, float spent, bool clean) =>
        Assert.Equal(clean, zone <= CleanVerdict.ZoneForgiven(stuck, spent));

    /// <summary>
    /// One face is dirty in each case, so SidesNow must give exactly one side, and that side must
    /// look at the player almost squarely. The dirt in the middle shows that it is really in sight.
    /// </summary>
    [Theory]
    [InlineData("+y")]
    [InlineData("-y")]
    [InlineData("-x")]
    [InlineData("+x")]
    [InlineData("+z")]
    [InlineData("-z")]
    public void APartComesWithItsDirtySideInView(string face) => Rig.Run(() =>
    {
        var level = Open("brush", index: 6, task: $"face: '{face}', view: '{face}'");
        var side = Assert.Single(level.Cleaning.Turning.SidesNow(level.RepairBench.benchPart!));
        Assert.True(side.facing > 0.95f && DirtUnder(level, level.OnPart(0, 0)) > 0.05f);
        Assert.Equal((1, side.name), level.Cleaning.Turning.DirtSeen(level.RepairBench.benchPart!));

        // DirtSeen has run just above, so whatever a first call sets up isn't counted. This second
        // call may not allocate a single byte.
        long before = GC.GetAllocatedBytesForCurrentThread();
        level.Cleaning.Turning.DirtSeen(level.RepairBench.benchPart!);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    });

    /// <summary>
    /// Only the upper side is dirty, and AutoTurnOver takes it out of sight. In the first job the
    /// bench has brought it back after 3 seconds, while at index 2 no dirt is seen until
    /// AutoTurnDirty is called.
    /// </summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(2, false)]
    public void OnlyInTheFirstJobDoesTheBenchTurnByItself(int index, bool turns) => Rig.Run(() =>
    {
        var level = Open("brush", index, task: "face: '+y'");
        level.Cleaning.Turning.AutoTurnOver();
        Rig.Seconds(3);
        Assert.Equal(turns, level.Cleaning.Turning.DirtSeen(level.RepairBench.benchPart!).left > 0);
        level.Cleaning.Turning.AutoTurnDirty();
        Rig.Seconds(0.6);
        Assert.NotEmpty(level.Cleaning.Audit.DirtyScreenPoints(9));
    });

    /// <summary>A finger turns the part there, and so does a cursor where nothing is left to clean.</summary>
    [Theory]
    [InlineData(true, false, true)]
    [InlineData(true, true, false)]
    [InlineData(false, false, false)]
    public void ACursorOnADirtyPartBringsTheTool(bool mouse, bool done, bool rubs) => Rig.Run(() =>
    {
        var level = Open("brush");
        var (bench, layer) = (level.RepairBench.Bench(), level.Cleaning.BenchDirt!);
        // Here the side in view is wiped clean and the tool let go, with 2 seconds for it all to
        // settle. The rotation and the amount are read only after that, so this work doesn't count
        // as the cursor's.
        if (done)
        {
            var cleans = level.TakeTool();
            for (int row = 0; !level.Cleaning.InView.NothingHere; row++)
                cleans.Sweep(level.OnPart(row % 2 == 0 ? -1.2f : 1.2f, row % 20 / 10f - 1), 12);
            cleans.LetGo();
            Rig.Seconds(2);
        }
        var (before, dirt) = (bench.Rotation, layer.Amount());
        var hand = new Fingertip(mouse);
        hand.Press(level.world.ToScreen(level.OnPart(0, -0.2f))).MoveNext();
        Rig.Frames();
        hand.Sweep(level.OnPart(0.4f, 0), 20);
        // The three go together. Either the tool is held, dirt comes off and the part lies still,
        // or the hand has no tool, the dirt stays and the part turns by a degree or more.
        Assert.Equal((rubs, rubs, rubs), (level.Hands.toolHeld, layer.Amount() < dirt, Maths.Angle(before, bench.Rotation) < 1));
        hand.LetGo();
    });

    /// <summary>It begins so far right of the part, and goes so far to the right and down.</summary>
    [Theory]
    [InlineData(8, -120, 0, false)]
    [InlineData(27, -120, 40, false)]
    [InlineData(8, 60, 20, false)]
    [InlineData(27, 0, 90, false)]
    [InlineData(27, 0, 90, false, "rubs on")]
    [InlineData(27, 0, 90, true, "done")]
    [InlineData(27, 0, 90, true, "told")]
    [InlineData(45, -120, 0, true)]
    public void AStrokeThatBeginsAtTheRimTurnsThePartOnlyWhenThisSideIsDone(float beside, float right, float down, bool turns, string? when = null) => Rig.Run(() =>
    {
        var level = Open("brush");
        var bench = level.RepairBench.Bench();
        if (when != null)
        {
            var cleans = level.TakeTool();
            for (int row = 0; !level.Cleaning.InView.NothingHere; row++)
                cleans.Sweep(level.OnPart(row % 2 == 0 ? -1.2f : 1.2f, row % 20 / 10f - 1), 12);
            cleans.LetGo();
            // The wait decides the case. After 0.2 seconds a press still counts as rubbing on, and
            // after 0.7 it may turn the part. "told" waits further until the tip has been given.
            Rig.Seconds(when == "rubs on" ? 0.2 : 0.7);
            if (when == "told")
                Rig.Until(() => level.Cleaning.Tips.Told);
        }
        var (before, at) = (bench.Rotation, level.OnPart(0, 0));
        // Walks to the right from the middle, one unit at a time, until no part is picked. Thus
        // beside counts from the true rim: 8 and 27 units still belong to a dirty side, while 45
        // is far enough out to turn it.
        while (level.Picking.PickPart(at) != null)
            at.X++;
        MouseTests.Drag(at + new Vector2(beside, 0), new Vector2(right, down));
        Assert.Equal(turns, Maths.Angle(before, bench.Rotation) > 5);
    });

    /// <summary>What is left glows from 85 % on the meter, and the more so for who has asked, until he rubs on.</summary>
    [Fact]
    public void TheLastOfTheDirtGlows() => Rig.Run(() =>
    {
        var level = Open("brush");
        var layer = level.Cleaning.BenchDirt!;
        // The order matters, as GlowWith only takes dirt away: first down to 0.2, where nothing
        // glows yet, then to 0.12, which is past the 0.15 that 85 % leaves.
        Assert.Equal((0, true), (GlowWith(left: 0.2f), GlowWith(left: 0.12f) is > 0.2f and < 1.4f));
        level.Hints.ShowWork();
        Rig.Seconds(1);
        // Who asks gets more than the quiet glow's upper bound of 1.4. The short rub that follows
        // must bring it back under that bound but not put it out.
        Rig.Until(() => Glow(level) > 1.5f, seconds: 3);
        MouseTests.Drag(level.OnPart(0, 0), new Vector2(5, 0));
        Rig.Seconds(1);
        Assert.InRange(Glow(level), 0.1f, 1.4f);

        float GlowWith(float left)
        {
            // Thins the layer one row of Dirt.M texels at a time, so row 2 goes from 2 * Dirt.M to
            // just before 3 * Dirt.M. AmountChanged has to follow each row, because the loop asks
            // ShownLeft before the next.
            for (int row = 0; row < Dirt.M && Cleaning.ShownLeft(layer) > left; row++)
            {
                for (int texel = row * Dirt.M; texel < (row + 1) * Dirt.M; texel++)
                    layer.Wiping.Thin(texel, 1);
                layer.AmountChanged();
            }
            Rig.Seconds(1);
            return Glow(level);
        }
    });

    /// <summary>It shows the last of a side. Over one that is full of dirt it would flare.</summary>
    [Fact]
    public void ThePassingLightEndsAsThePartIsTurned() => Rig.Run(() =>
    {
        var level = Open("brush");
        level.Cleaning.Glow.Pass(1);
        // The light must be seen first, or the zero at the end could also mean that it had never
        // begun.
        Rig.Seconds(0.8);
        Assert.True(Glow(level) > 0);
        var hand = new Fingertip(mouse: true);
        hand.Press(level.world.ToScreen(level.OnPart(0, 0)), MouseButton.Right).MoveNext();
        Rig.Frames();
        hand.Sweep(hand.At + new Vector2(60, 0), 20);
        Assert.Equal(0, Glow(level));
    });

    /// <summary>
    /// The brightest "_Glint" on the bench, where a material without one counts as 0. Max throws on
    /// an empty row, so there must be at least one mesh on the bench.
    /// </summary>
    static float Glow(Level level) => level.RepairBench.Bench().AllUnder<MeshRenderer>()
        .Max(shown => shown.Material is { } dirt && dirt.Has("_Glint") ? dirt.GetFloat("_Glint") : 0);

    /// <summary>
    /// Three short presses come one after the other, the second 27 units to the side of the first
    /// and the third 14 below it. Time alone would make pairs of them, so the distance has to keep
    /// them apart. The double click at the end shows that two on one spot still turn the part.
    /// </summary>
    [Fact]
    public void TwoDabsOnNeighbouringSpecksDoNotTurnThePartOver() => Rig.Run(() =>
    {
        var level = Open("brush");
        var (bench, at) = (level.RepairBench.Bench(), level.OnPart(0, 0));
        var before = bench.Rotation;
        foreach (var speck in new[] { at, at + new Vector2(27, 0), at + new Vector2(0, 14) })
            MouseTests.Drag(speck, Vector2.Zero, steps: 1);
        Rig.Seconds(1);
        Assert.Equal(before, bench.Rotation);
        SureHandsTests.DoubleClick(at + new Vector2(27, 0));
        Rig.Seconds(1);
        Assert.InRange(Maths.Angle(before, bench.Rotation), 179, 180);
    });

    /// <summary>Who rubs in short strokes has begun the next one before he sees that the part is clean.</summary>
    [Theory]
    [InlineData(0.1, false)]
    [InlineData(0.5, false)]
    [InlineData(0.7, true)]
    public void WhoRubsOnAsThePartGetsCleanLeavesItAsItLies(double after, bool turns) => Rig.Run(() =>
    {
        var level = Open("brush");
        var bench = level.RepairBench.Bench();
        // Leaves so little that cleaning ends by itself. The wait that follows starts at that
        // moment, so a drag after 0.1 or 0.5 seconds is taken for rubbing, and one after 0.7 is a
        // turn.
        level.Cleaning.BenchDirt!.Finish(0.98f);
        Rig.Until(() => !level.Cleaning.On);
        var before = bench.Rotation;
        Rig.Seconds(after);
        MouseTests.Drag(level.OnPart(-0.3f, 0), new Vector2(80, 0), steps: 6);
        Assert.Equal(turns, Maths.Angle(before, bench.Rotation) > 5);
    });

    /// <summary>The lid lies on the mat again, and the device stands where it was rubbed. Whoever pulls on at that means it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoRubsOnAsTheDeviceComesBackDoesNotTurnItAtOnce(bool rubsOn) => Rig.Run(() =>
    {
        var level = TestBench.Open(2, plan: "exact: true, tasks: [{part: 'lid', tool: 'brush'}]").TornDown();
        // The base is put back before the lid is fetched, so that the device has something to show
        // and to drag when it comes back.
        level.Moves.Install(level.byId["base"]).Play();
        level.Still();
        level.Fetch();
        level.Cleaning.BenchDirt!.Finish(0.98f);
        Rig.Until(() => !level.Cleaning.On);
        var at = level.OnPart(-0.3f, 0);
        // The hand keeps dragging at the lid's old place until the device is there, so the last
        // rub is fresh when it appears. Without rubbing, the loop is skipped.
        while (rubsOn && !level.device.Active)
            MouseTests.Drag(at, new Vector2(80, 0), steps: 6);
        Rig.Until(() => level.device.Active);
        Rig.Seconds(0.1);
        // ToList makes the eight drags happen here, one after the other. The first may turn the
        // device only for a hand that had rested, but the last must always do it, or rubbing on
        // would lock the device for good.
        var turned = Enumerable.Range(0, 8).Select(_ => Turns()).ToList();
        Assert.Equal((!rubsOn, true), (turned[0], turned[^1]));

        bool Turns()
        {
            var before = level.device.Rotation;
            MouseTests.Drag(level.At("base"), new Vector2(80, 0), steps: 6);
            bool turns = Maths.Angle(before, level.device.Rotation) > 5;
            Rig.Seconds(0.1);
            return turns;
        }
    });

    /// <summary>Their dirty lining is a mesh of its own, behind an outer wall that is clean.</summary>
    [Theory]
    [InlineData(2, "shade", 0, 1, 0)]
    [InlineData(15, "bowl", 0, -1, 0)]
    [InlineData(15, "bowl", 0, 0, -1)]
    public void NoDirtComesOffThroughAWall(int index, string id, float x, float y, float z) => Rig.Run(() =>
    {
        var part = Fetch(index, id, out var level);
        var bench = level.RepairBench.Bench();
        // Turns the bench so that the given direction of the part points at the camera. With (0,
        // 1, 0) the player looks straight at the shade's upper end.
        bench.Rotation = Level.ThreeFromTo(part.obj.DirectionToWorld(new(x, y, z)), level.ToCamera(bench.Position)) * bench.Rotation;
        var hand = level.TakeTool();
        // Zigzags over the whole view, quickly back to the left and slowly across. The lining's
        // amount must stay at exactly 1, although it lies right behind the wall that is rubbed.
        for (float row = -0.9f; row < 1; row += 0.1f)
        {
            hand.Sweep(level.OnPart(-0.9f, row), 3);
            hand.Sweep(level.OnPart(0.9f, row), 12);
        }
        Assert.Equal(1, level.Cleaning.BenchDirt!.Amount());
    });

    /// <summary>The second job teaches to turn a part over. Its hand only comes once the tool is let go.</summary>
    [Fact]
    public void WhoeverRubsOnWhereAllIsCleanIsToldWithinTwoSeconds() => Rig.Run(() =>
    {
        var (level, hand) = BaseAtHand();
        for (int row = 0; !level.Cleaning.InView.NothingHere; row++)
            hand.Sweep(level.OnPart(row % 2 == 0 ? -1.2f : 1.2f, row % 20 / 10f - 1), 12);
        // Ten more strokes over the side that is already clean. The hand never lets go, so the
        // words must come while it still rubs.
        for (int stroke = 0; stroke < 10; stroke++)
            hand.Sweep(level.OnPart(stroke % 2 == 0 ? -0.2f : 0.2f, 0), 12);
        Assert.Equal((true, "DOUBLE-CLICK to flip the part"), (level.hud.HeadlineShown, level.hud.headline.Words));
    });

    /// <summary>The telephone's base shines but for its corners, while its back is still dusty.</summary>
    [Fact]
    public void WhoeverTakesHalfAPartForCleanIsToldWithinTwoSeconds() => Rig.Run(new NoWindow(1280, 800), () =>
    {
        var (level, hand) = BaseAtHand();
        // The sweeps stop at 0.8 to each side and leave the rim as it was. The check below makes
        // sure that the part is neither nearly clean nor hardly touched.
        for (float row = -0.8f; row < 0.85f; row += 0.1f)
        {
            hand.Sweep(level.OnPart(-0.8f, row), 3);
            hand.Sweep(level.OnPart(0.8f, row), 12);
        }
        Assert.InRange(Cleaning.ShownLeft(level.Cleaning.BenchDirt!), 0.16f, 0.7f);
        hand.LetGo();
        Rig.Seconds(2);
        // Pointing is asked first, so that a gesture left over from a hand that is no longer shown
        // comes out as an empty string and fails.
        Assert.Equal(("doubletap", "DOUBLE-CLICK to flip the part"), (Pointer.Pointing ? Pointer.Gesture : "", level.hud.headline.Words));
    });

    /// <summary>
    /// Takes the base off in the second job and waits until the tool has a place on the screen and
    /// no movement runs, since TakeTool has to find the tool at rest. The cursor is put in the
    /// corner first, where it touches nothing.
    /// </summary>
    static (Level, Fingertip) BaseAtHand()
    {
        var level = CleanBench.Open(1);
        Input.ReportMouseMove(new Vector2(5, 5));
        _ = level.Moves.Remove(level.byId["base"]);
        Rig.Until(() => level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        return (level, level.TakeTool());
    }

    /// <summary>
    /// Both cases last 30 times 12 steps, once with the button down and once with the hand off.
    /// Either way the bench must not turn by itself, so the rotation is compared exactly.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhereOnlyAnotherSideIsStillDirtyWordsSaySo(bool rubsOn) => Rig.Run(() =>
    {
        var level = Open("brush");
        var (bench, hand) = (level.RepairBench.Bench(), level.TakeTool());
        var before = bench.Rotation;
        for (int row = 0; !level.Cleaning.InView.NothingHere; row++)
            hand.Sweep(level.OnPart(row % 2 == 0 ? -1.2f : 1.2f, row % 20 / 10f - 1), 12);
        if (!rubsOn)
            hand.LetGo();
        for (int stroke = 0; stroke < 30; stroke++)
        {
            if (rubsOn)
                hand.Sweep(level.OnPart(stroke % 2 == 0 ? -0.2f : 0.2f, 0), 12);
            else
                Rig.Frames(12);
        }
        Assert.Equal(("Another side is still dirty", before), (level.hud.headline.Words, bench.Rotation));
        // The words are right only if the side in view is nearly clean, so no more than 0.05 of
        // its dirt may be left.
        Assert.InRange(level.Cleaning.Turning.SidesNow(level.RepairBench.benchPart!).MaxBy(side => side.facing).left, 0, 0.05f);

        // The hand shows a way that leads there.
        if (rubsOn)
            hand.LetGo();
        FollowTheHandToDirt(level);
        Rig.Frames();
        Assert.False(level.hud.headline is { Shown: true, Words: "Another side is still dirty" });
    });

    /// <summary>
    /// Does what the hint's hand shows until most of the dirt is no longer elsewhere. Each round
    /// reads a new hint, as the way depends on how the part lies now. A fourth drag fails the test,
    /// so a hint that leads round in circles can't loop for ever.
    /// </summary>
    static void FollowTheHandToDirt(Level level)
    {
        for (int drags = 0; level.Cleaning.InView.MostIsElsewhere; drags++)
        {
            Rig.Seconds(1);
            Assert.True(drags < 3 && level.Hints.TurnToDirtHint() is { gesture: "turn" });
            var way = level.Hints.TurnToDirtHint()!.Value;
            Touches.Press(way.at).To(way.at + way.dir).Rest(0.2).Up();
            Rig.Seconds(1);
        }
    }

    /// <summary>Both sides of the brick game's back are dusty. On the one in view, only a spot is left.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void UnderTheHandThatAsksForATurnAPressOnDirtCleans(bool onDirt) => Rig.Run(() =>
    {
        const float Spot = 12;
        var level = CleanBench.Open(job: 3);
        var part = level.Fetch("back");
        var (bench, layer, dirty) = (level.RepairBench.Bench(), level.Cleaning.BenchDirt!, level.OnPart(0.4f, 0.2f));
        // The direction to the camera is taken into the part's own space, where the texels'
        // normals are.
        var (toPlayer, patches) = (part.obj.DirectionToLocal(level.ToCamera(part.obj.Position)), layer.Measures.Zones.PreparePatches()!);
        foreach (int texel in Enumerable.Range(0, DirtMeasures.Count).Where(patches.LiesOnThePart))
        {
            // Cleans what faces the player or lies sideways to him and is more than 12 units from
            // the chosen spot. A side wall has a product of 0 and is cleaned, while the far side,
            // near -1, keeps its dirt. That far side is why a turn is asked for.
            if (Vector3.Dot(patches.NormalOf(texel), toPlayer) > -0.5f
                && Vector2.Distance(level.world.Project(part.obj.PointToWorld(patches.PlaceOf(texel))), dirty) > Spot)
                layer.Wiping.Thin(texel, 1);
        }
        layer.AmountChanged();
        MouseTests.Move(Touches.BareMat);
        Rig.Until(() => Pointer.TurnAsked != null, seconds: 10);
        var (lies, left) = (bench.Rotation, layer.Amount());
        MouseTests.Drag(onDirt ? dirty : level.OnPart(-0.4f, 0.2f), new Vector2(60, 0));
        // On dirt the amount falls and the part lies still. Elsewhere on the same side it is the
        // other way round: nothing comes off and the part turns.
        Assert.Equal((onDirt, onDirt), (layer.Amount() < left, bench.Rotation == lies));
    });

    /// <summary>Its other sides have ten times as much, but nobody could overlook this.</summary>
    [Fact]
    public void NoHandAsksForATurnWhileACoolersEdgeIsPlainlyDusty() => Rig.Run(() =>
    {
        const int GamingPc = 19;
        var level = CleanBench.Open(GamingPc);
        var part = level.Fetch("cooler");
        var (bench, layer) = (level.RepairBench.Bench(), level.Cleaning.BenchDirt!);
        var (toPlayer, patches) = (part.obj.DirectionToLocal(level.ToCamera(part.obj.Position)), layer.Measures.Zones.PreparePatches()!);
        foreach (int texel in Enumerable.Range(0, DirtMeasures.Count).Where(patches.LiesOnThePart))
        {
            // Only what clearly faces the player is cleaned. The walls that stand almost edge-on,
            // below 0.1, keep their dirt and come into view with the turn below.
            if (Vector3.Dot(patches.NormalOf(texel), toPlayer) > 0.1f)
                layer.Wiping.Thin(texel, 1);
        }
        layer.AmountChanged();
        MouseTests.Move(Touches.BareMat);
        Rig.Until(() => Pointer.TurnAsked != null, seconds: 10);
        // The hand has to ask first, and only then is the part turned by 30 degrees. So the test
        // shows that a question already put is withdrawn once enough dirt is in sight.
        bench.Rotation = Maths.AngleAxis(30, level.world.cam.Node.Up) * bench.Rotation;
        Rig.Seconds(2);
        Assert.InRange(level.Cleaning.InView.DirtyShare, 0.1f, 0.2f);
        Assert.Null(Pointer.TurnAsked);
    });

    /// <summary>The storm lantern's frame, of which only is left what no straight view shows.</summary>
    [Fact]
    public void TheHandLeadsToDirtThatShowsOnlyAtASlant() => Rig.Run(() =>
    {
        var level = CleanBench.Open(job: 27);
        level.Fetch("frame");
        var layer = level.Cleaning.BenchDirt!;
        // Cleans every texel that the first six views list. One may be in several of them, and
        // Distinct thins it only once. What is left is in none of the six.
        foreach (int texel in layer.Measures.views![..6].SelectMany(texels => texels).Distinct())
            layer.Wiping.Thin(texel, 1);
        layer.AmountChanged();
        // Somebody who looks from above does see it.
        level.Cleaning.Turning.AutoTurnOver();
        Rig.Until(() => level.Hints.TurnToDirtHint() != null, seconds: 10);
        FollowTheHandToDirt(level);
        // Turning the part until the dirt shows must not count as cleaning it.
        Assert.True(level.Cleaning.On);
    });

    /// <summary>Turned over, the storm lantern's frame shows another clean side.</summary>
    [Fact]
    public void ADoubleClickOnACleanSideShowsTheRestAndSoDoesTheMagnifier() => Rig.Run(() =>
    {
        var level = CleanBench.Open(job: 27);
        level.Fetch("frame");
        var (layer, bench) = (level.Cleaning.BenchDirt!, level.RepairBench.Bench());
        foreach (int texel in layer.Measures.views![..6].SelectMany(texels => texels).Distinct())
            layer.Wiping.Thin(texel, 1);
        layer.AmountChanged();
        MouseTests.Move(Touches.BareMat);
        // The angle is chosen so that the side in view has nothing left, which is checked below.
        // It is kept in stood to start the second half from the same place.
        var stood = bench.Rotation = Maths.AngleAxis(150, level.world.cam.Node.Up) * bench.Rotation;
        Rig.Seconds(0.5);
        Assert.True(level.Cleaning.InView.NothingHere);
        level.RepairBench.FlipBenchPart();
        Rig.Seconds(1);
        Assert.False(level.Cleaning.InView.NothingHere);

        // So does the magnifier, whose turn isn't the player's: who asks again has seen it.
        bench.Rotation = stood;
        Rig.Seconds(0.5);
        // Both must hold before the magnifier is used, or the check at the end would pass without
        // it having done a thing.
        Assert.True(level.Cleaning.InView.NothingHere && level.Hints.ShowsWork);
        level.Hints.ShowWork();
        Rig.Seconds(Hints.SeenAfter + 0.1);
        Assert.Equal((false, false), (level.Cleaning.InView.NothingHere, level.Hints.ShowsWork));
    });

    /// <summary>Whoever can't wait presses where the dirt will be, and rubs as soon as the part lies still.</summary>
    [Fact]
    public void AButtonThatIsDownBeforeTheDirtyPartLiesStillRubsIt() => Rig.Run(() =>
    {
        var level = TestBench.Open(3, plan: "exact: true, tasks: [{part: 'lid', tool: 'brush', faces: ['+y', '-y']}]").TornDown();
        _ = level.RepairBench.ToBench(level.byId["lid"]);
        // The part must be on the bench and can be picked at its middle, but needn't lie still
        // yet. The press has to fall into this gap.
        Rig.Until(() => level.RepairBench.benchPart != null && level.Picking.PickPart(level.OnPart(0, 0)) != null);
        var hand = new Fingertip(mouse: true);
        hand.Press(level.world.ToScreen(level.OnPart(0, 0))).MoveNext();
        // Makes sure that the press really came early. Once the bench is at rest this would be an
        // ordinary stroke.
        Assert.True(level.RepairBench.benchBusy);
        for (int stroke = 0; stroke < 10; stroke++)
            hand.Sweep(level.OnPart(stroke % 2 == 0 ? -0.4f : 0.4f, 0), 12);
        Assert.True(level.Hands.toolHeld && level.Cleaning.BenchDirt!.Amount() < 0.99f);
        hand.LetGo();
    });

    /// <summary>
    /// A finger has to take hold of the tool itself, unlike a mouse, whose cursor brings it. A
    /// press on the dirty lid therefore finds no tool, and the drag turns the part by 20 to 120
    /// degrees with its dirt untouched.
    /// </summary>
    [Fact]
    public void AFingerThatMissesTheToolTurnsThePart() => Rig.Run(() =>
    {
        var level = Open("brush");
        var (bench, hand) = (level.RepairBench.Bench(), new Fingertip());
        var before = bench.Rotation;
        hand.Press(level.world.ToScreen(level.OnPart(-0.3f, 0))).MoveNext();
        Rig.Frames(20);
        hand.MoveTo(level.world.ToScreen(level.OnPart(0.3f, 0)));
        Rig.Frames(20);
        Assert.False(level.Hands.toolHeld);
        Assert.Equal(1, level.Cleaning.BenchDirt!.Amount());
        Assert.InRange(Maths.Angle(before, bench.Rotation), 20, 120);
    });

    /// <summary>A shadow in a hollow would pass for dirt.</summary>
    [Fact]
    public void ThePartAndItsDirtHaveSofterShadowsWhileItIsOnTheBench() => Rig.Run(() =>
    {
        var level = Open("brush");
        var lid = level.RepairBench.benchPart!;
        Assert.All(Depths(), depth => Assert.InRange(depth, 0.1f, 0.5f));
        level.RepairBench.PutBack().Play();
        Rig.Seconds(1);
        Assert.All(Depths(), depth => Assert.Equal(1, depth));

        // Asked anew at each call, so the same function reads the depths on the bench and after
        // the part has gone back. Hidden meshes are looked at too, but only those that receive
        // shadows.
        IEnumerable<float> Depths() =>
            lid.obj.AllUnder<MeshRenderer>(inactiveToo: true).Where(shown => shown.ReceivesShadows).Select(shown => shown.ShadowDepth);
    });

    /// <summary>
    /// The hand's point is past the edge and hits nothing, while the sponge still covers the rim.
    /// Dirt must come off there by the tool's width and not by what lies under its middle.
    /// </summary>
    [Fact]
    public void ASpongeWhoseMiddleHasLeftThePartStillWipesItsRim() => Rig.Run(() =>
    {
        var level = Open("sponge", task: "face: '+y', look: 'soot'");
        Vector2 rim = level.OnPart(0, 0), middle = rim, step = new(0, 1);
        // Goes down from the middle until the layer is no longer hit, so rim is the first point
        // outside it. The reads are taken 4 units back inside, as DirtUnder needs a hit.
        while (Cleaning.FirstOnLayer(level.world.Pick(rim.X, rim.Y), level.Cleaning.BenchDirt!) != null)
            rim += step;
        var hand = level.TakeTool();
        hand.Sweep(rim + 6 * step, 1);
        float before = DirtUnder(level, rim - 4 * step), far = DirtUnder(level, middle);
        // The strokes stay 6 units outside, which is 10 from the point that is measured. That
        // point must lose half its dirt, and the middle of the lid none at all.
        for (int stroke = 0; stroke < 8; stroke++)
            hand.Sweep(rim + new Vector2(stroke % 2 == 0 ? -12 : 12, 6), 6);
        Assert.InRange(DirtUnder(level, rim - 4 * step), 0, before / 2);
        Assert.Equal(far, DirtUnder(level, middle));
    });

    /// <summary>A job's own dirty part, on the repair bench with its tool beside it.</summary>
    static Part Fetch(int index, string id, out Level level)
    {
        // A lambda can't capture an out parameter, so the level gets a second name for the wait
        // below.
        var opened = level = CleanBench.Open(index);
        var part = level.byId[id];
        _ = level.RepairBench.ToBench(part);
        // ToBench only starts the move. The tool must have its place and the movements must be
        // over before a test takes it.
        Rig.Until(() => opened.Cleaning.Pose.ToolScreen() != null && !opened.tw.Busy);
        Rig.Seconds(0.5);
        return part;
    }

    /// <summary>Dirty walls and edges that can be seen a little from everywhere must not pass for a dirty side.</summary>
    [Fact]
    public void AFanThatIsCleanInFrontCountsAsClean() => Rig.Run(() =>
    {
        var fan = Fetch(19, "cooler", out var level);
        var hand = level.TakeTool();
        // Wipes row by row, 0.15 apart and a little past the edges, and stops as soon as nothing
        // is to be seen. The slow way is the one to the right, with 30 steps against 4 back.
        for (float row = -1.05f; row <= 1.05f && !level.Cleaning.InView.NothingHere; row += 0.15f)
        {
            hand.Sweep(level.OnPart(-1.05f, row), 4);
            hand.Sweep(level.OnPart(1.05f, row), 30);
        }
        Assert.True(level.Cleaning.InView.NothingHere);
        // The side's own measure may still find up to 0.2, from walls that are seen at a slant.
        // NothingHere must hold all the same.
        Assert.InRange(level.Cleaning.Turning.SidesNow(fan).MaxBy(side => side.facing).left, 0, 0.2f);
    });

    /// <summary>
    /// A finger that lets go can press the same spot again and go on if it is quick. After 0.5
    /// seconds the tool is taken there, but after 4 it has flown home and the press finds nothing.
    /// The second round lets go of the tool that the first took again.
    /// </summary>
    [Fact]
    public void WhoGoesOnAtOnceTakesTheToolAsItFliesBack() => Rig.Run(() =>
    {
        var level = Open("brush");
        var hand = level.TakeTool(mouse: false);
        hand.Sweep(level.OnPart(-0.3f, 0), 20);
        var at = hand.At;
        foreach (var (spot, rest, takes) in new[] { (at, 0.5, true), (at, 4, false) })
        {
            hand.LetGo();
            Rig.Seconds(rest);
            hand.Press(spot).MoveNext();
            Rig.Frames();
            Assert.Equal(takes, level.Hands.toolHeld);
        }
    });

    /// <summary>
    /// The place is measured once as the tool first waits and again after each of two strokes that
    /// end at different spots. It has to be level with the middle of the stage, below the part and
    /// above the meter, and the same each time to within 6 units.
    /// </summary>
    [Theory]
    [InlineData("brush")]
    [InlineData("sponge")]
    [InlineData("air")]
    [InlineData("wire")]
    [InlineData("vacuum")]
    [InlineData("scraper")]
    [InlineData("spray")]
    public void AToolComesToRestAboveTheDockWhereItHidesNothingOfThePart(string tool) => Rig.Run(() =>
    {
        var level = Open(tool);
        Rig.Seconds(2);
        var (pose, part) = (level.Cleaning.Pose, level.StageRectOf(Level.WorldBounds(level.RepairBench.benchPart!)));
        var first = Drawn();
        Assert.Equal(level.world.w / 2, first.Centre.X, 6f);
        // The air duster's thin spout may touch its edge.
        Assert.True(first.Y > part.YMax - 10 && first.YMax < Dock.ui!.MeterTop, $"{first} {part}");
        foreach (var (x, y) in new[] { (-0.4f, -0.3f), (0.3f, 0.4f) })
        {
            var hand = level.TakeTool();
            hand.Sweep(level.OnPart(x, y), 15);
            hand.Sweep(level.OnPart(-x, y), 15);
            hand.LetGo();
            Rig.Seconds(3);
            Assert.InRange(Vector2.Distance(first.Centre, Drawn().Centre), 0, 6);
        }

        // Reads the rig as it is now, so each call gives the present place. The rectangle is made
        // smaller by 10, so that its outermost edge doesn't decide.
        Rect Drawn() => pose.ToolDrawn(pose.RigNow!).Grown(-10);
    });

    /// <summary>
    /// Watches 60 frames from the first in which the tool is visible, since it must be clear of the
    /// meter while it pops in and not just once it rests.
    /// </summary>
    [Theory, InlineData("brush"), InlineData("scraper")]
    public void InAWideWindowAToolPopsInClearOfItsMeter(string tool) => Rig.Run(new NoWindow(1280, 800) { Unseen = true }, () =>
    {
        var level = TestBench.Open(2, plan: $"exact: true, tasks: [{{part: 'lid', tool: '{tool}'}}]").TornDown();
        _ = level.RepairBench.ToBench(level.byId["lid"]);
        var pose = level.Cleaning.Pose;
        Rig.Until(() => pose.RigNow is { visible: true });
        for (int frame = 0; frame < 60; frame++, Rig.Frames())
            Assert.InRange(pose.ToolDrawn(pose.RigNow!).Grown(-10).X, (level.world.w + DockMeter.Width) / 2, level.world.w);
    });

    /// <summary>
    /// Measures the tool's own points and not a box around it, as the box of a tool that lies askew
    /// reaches lower than the tool. Y grows downwards, so the largest is the foot, and it may hang
    /// at most 20 units above the meter.
    /// </summary>
    [Theory, InlineData("washgun"), InlineData("washgrinder")]
    public void ALargeToolThatLiesAskewWaitsCloseAboveTheMeter(string skin) => Rig.Run(() =>
    {
        var level = FinishBench.WithSkin(3, skin);
        level.Fetch();
        Rig.Seconds(2);
        float foot = MatAudit.Points(level.Cleaning.Pose.RigNow!.outer).Max(point => level.world.Project(point).Y);
        Assert.InRange(Dock.ui!.MeterTop!.Value - foot, 0, 20);
    });

    /// <summary>
    /// Pieces has no bed to listen for, so there the rate of the strokes tells that it works. In
    /// the other modes the bed must be among the live sounds. Both must be gone after a rest with
    /// the button still down.
    /// </summary>
    [Theory]
    [InlineData(StrokeKnobs.Kind.Flow)]
    [InlineData(StrokeKnobs.Kind.Pieces)]
    [InlineData(StrokeKnobs.Kind.Loop)]
    [InlineData(StrokeKnobs.Kind.Steady)]
    public void TheSpongeIsHeardInEachModeAndFallsSilentAtRestOrWithItsJob(StrokeKnobs.Kind mode) => Rig.Run(() =>
    {
        var level = Open("sponge");
        Strokes.Of("sponge")!.Mode = mode;
        var hand = level.TakeTool();
        hand.Sweep(level.OnPart(-0.5f, 0), 20);
        hand.Sweep(level.OnPart(0.5f, 0), 20);
        Assert.True(mode == StrokeKnobs.Kind.Pieces ? Strokes.Rate() > 2 : Sounding().Contains("sponge_bed"));
        Rig.Seconds(1.5);
        Assert.True(Strokes.Rate() == 0 && !Sounding().Contains("sponge_bed"));

        hand.Sweep(level.OnPart(-0.5f, 0), 20);
        // The new job starts while the sponge is in the middle of its work and nobody has let go.
        // Its bed must not go on into that job.
        BenchGame.Instance!.StartJob(3);
        Rig.Seconds(0.5);
        Assert.DoesNotContain("sponge_bed", Sounding());
    });

    [Fact]
    public void TheVacuumsCupFillsWithWhatItTakes() => Rig.Run(() =>
    {
        var level = Open("vacuum", task: "face: '+y'");
        level.Cleaning.BenchDirt!.Finish(0.5f);
        Rig.Frames(2);
        // The cup holds nine tenths of the share that was taken. With half of the dirt gone that
        // is 0.45, within 0.01. The two frames before it let the cup follow the layer.
        Assert.Equal(0.9f * (1 - level.Cleaning.BenchDirt!.Amount()), level.Cleaning.Cup.vacFill, 0.01f);
        var bed = level.Cleaning.CleanRig!.outer.FindDeep("vac dust")!;
        Assert.InRange(2 * bed.LocalScale.Y / bed.Parent!.Get<MeshRenderer>()!.Mesh!.Bounds.Size.Y, 0.58f, 0.64f);
    });

    /// <summary>
    /// Steps the pose by hand, without a stroke on a part. Sixty steps of 1/60 make one second of
    /// movement, after which the tuft must lag behind and be stretched. Two seconds without
    /// movement must bring it back to 0. Both ways of posing have to pass on the same brush, so the
    /// second begins where the first came to rest.
    /// </summary>
    [Fact]
    public void ThePaintBrushsHairTrailsBehindItsStrokeAndComesToRest() => Rig.Run(() =>
    {
        var brush = TestBench.Open().Cleaning.Tools.paintT!;
        Assert.Equal(2, brush.tip.Length);
        foreach (bool older in new[] { false, true })
        {
            PaintBrushPose.OldPaintBrush = older;
            for (int frame = 0; frame < 60; frame++)
                PaintBrushPose.Step(brush, 1 / 60f, on: true, new Vector3(9, 0, 0), new Vector3(40, 0, 0));
            Assert.True(brush.tuftZ < -0.4f && brush.tuftS > 1.1f && brush.strokeV.Length() <= 40);
            for (int frame = 0; frame < 120; frame++)
                PaintBrushPose.Step(brush, 1 / 60f, on: false, Vector3.Zero, Vector3.Zero);
            Assert.Equal(0, PaintBrushPose.PaintBrushNow(brush).tuftZ, 0.01f);
        }
    });
}
