/*
 * Plays the refinishing of worn parts through simulated hands: sanding, spraying, rubbing runs
 * flat and drying. Inside Rig.Run a scene typically opens a level, fetches a part, has it cleaned
 * and waits for the tool before a hand takes it. Tests of late stages skip the labour with
 * RaiseAll, where 0.5 is enough to end sanding and 1 to end spraying. The 0.52 given to Coverage
 * lies just above the first, so it counts paint and not sanding. A bench rotation noted beforehand
 * shows whether a stroke was taken for a turn.
 */
namespace GameTests;

public class RefinishingTests
{
    const int Clock = 0, Phone = 1, Lamp = 2;

    /// <summary>The telephone's shell on the bench, with the can resting on one spot until the paint has run.</summary>
    static (Level, Fingertip) WithARun(float x = 0.5f, float y = -0.3f)
    {
        var level = FinishBench.WithRefinish(Phone, "shell");
        level.Fetch("shell");
        level.Cleaning.AutoCleanUp();
        // Refinishing begins only after the cleaning, and its tool has to arrive: it can be
        // grabbed once it has a place on the screen and nothing is moving any more.
        Rig.Until(() => level.Refinishing.On && level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        var can = level.TakeTool();
        // Four steps bring the can to the spot, and from then on it rests there under a hand that
        // never lets go. That is what makes the paint run.
        can.Sweep(level.WornNear(x, y), 4);
        Rig.Seconds(0.45);
        // Nearly half a second of holding has given no paint yet, so the wait for the first run
        // starts from a bare shell.
        Assert.Equal(0, level.Refinishing.CoatOf(level.RepairBench.benchPart)!.Coverage(0.52f));
        Rig.Until(() => level.Refinishing.LiveDrips == 1, seconds: 2);
        return (level, can);
    }

    /// <summary>
    /// The rows sit in pairs about the limits. Sanding at 0.8 goes on after a stall of 1.4 and ends
    /// after 1.6; 0.6 ends after 2.6, but 0.59 not even after 60. Spraying asks for more: 0.84 is
    /// too little where 0.85 will do, and 0.75 must also have an age between 7 and 8.1 behind it,
    /// however long it has stalled.
    /// </summary>
    [Theory]
    [InlineData(true, 0.985f, 0, 0, true)]
    [InlineData(true, 0.8f, 1.4f, 9, false)]
    [InlineData(true, 0.8f, 1.6f, 2, true)]
    [InlineData(true, 0.6f, 2.6f, 3, true)]
    [InlineData(true, 0.59f, 60, 60, false)]
    [InlineData(false, 0.84f, 2.6f, 9, false)]
    [InlineData(false, 0.85f, 1.6f, 2, true)]
    [InlineData(false, 0.75f, 6.1f, 7, false)]
    [InlineData(false, 0.75f, 6.1f, 8.1f, true)]
    [InlineData(false, 0.71f, 60, 60, false)]
    public void AStageEndsWithLessTheLongerItHasStalled(bool sanding, float done, float stalled, float age, bool complete) =>
        Assert.Equal(complete, Refinishing.StageComplete(sanding, done, stalled, age));

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APlayerSandsAndSpraysAPartAndItDriesLikeNew(bool mouse) => Rig.Run(() =>
    {
        FinishBench.Chip(Clock, "cover");
        var level = FinishBench.WithRefinish(Clock, "cover");
        var cover = level.Fetch("cover");
        List<string?> stages = [];
        // The condition doubles as a recorder: each poll notes the stage if it differs from the
        // last one noted. An empty list counts as null, so the time before the first stage adds
        // nothing, while the null at the end is noted before the poll returns.
        level.WorkUntil(() =>
        {
            if (stages.LastOrDefault() != level.Refinishing.refStage)
                stages.Add(level.Refinishing.refStage);
            return level.RepairBench.benchPart == null;
        }, mouse);

        Assert.Equal(["sand", "sanded", "spray", "dry", null], stages);
        Assert.True(cover.refinished && level.Refinishing.CoatOf(cover)!.Full);
        Assert.Equal((0, 0), (DeviceLook.WearLeft(cover.obj), level.stats.mistakes));
        // A W other than 0 marks a material that has a coat. No other part may have one, or the
        // paint would show there as well.
        Assert.DoesNotContain(level.parts.Where(part => part != cover).SelectMany(part => LookUtil.MaterialsUnder(part.obj)),
            material => material.GetVector(RefinishCoat.BoxId).W != 0);
    });

    /// <summary>A chipped cover under a hand that still sands it, though all is smooth already.</summary>
    static (Level Level, RefinishCoat Coat, Fingertip Hand) NearlySanded()
    {
        FinishBench.Chip(Clock, "cover");
        var level = FinishBench.WithRefinish(Clock, "cover");
        var coat = level.Refinishing.CoatOf(level.Fetch("cover"))!;
        level.Cleaning.AutoCleanUp();
        Rig.Until(() => level.Refinishing.On && level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        var hand = level.TakeTool();
        // Raised only now that the block is in the hand, so that the stage ends in the middle of a
        // press.
        coat.RaiseAll(0.5f, 1);
        return (level, coat, hand);
    }

    [Fact]
    public void TheCanWaitsUntilTheHandThatSandedPressesAnew() => Rig.Run(() =>
    {
        var (level, coat, hand) = NearlySanded();
        Rig.Until(() => level.Refinishing.refStage == "spray");
        // Still the press that sanded: it crosses the part with the spray stage on, and must leave
        // no paint. Only the sweep after LetGo and a new grip may.
        Sweep();
        Assert.Equal(0, coat.Coverage(0.52f));
        hand.LetGo();
        Rig.Seconds(0.5);
        hand = level.TakeTool();
        Sweep();
        Assert.NotEqual(0, coat.Coverage(0.52f));

        void Sweep()
        {
            hand.Sweep(level.OnPart(-0.5f, 0), 30);
            hand.Sweep(level.OnPart(0.5f, 0), 30);
        }
    });

    /// <summary>The words say so before it is there, and nobody lets go of the button to press it once more.</summary>
    [Fact]
    public void TheCanComesToWhoHasPressedAnewForIt() => Rig.Run(() =>
    {
        var (level, coat, hand) = NearlySanded();
        Rig.Until(() => level.Refinishing.refStage == "sanded");
        hand.LetGo();
        Rig.Seconds(0.6);
        hand = StyleBench.Grab(level.OnPart(-0.5f, 0));
        // The new press comes in the gap between the two tools, so there is nothing to hold yet.
        // The sweeps below never let go, and the can has to join them on its way.
        Assert.Equal(("sanded", false), (level.Refinishing.refStage, level.Hands.toolHeld));
        // The hand starts at the left, so the even sweeps go right and the odd ones back. Their
        // 120 steps also give the can time to come.
        for (int sweep = 0; sweep < 4; sweep++)
            hand.Sweep(level.OnPart(sweep % 2 == 0 ? 0.5f : -0.5f, 0), 30);
        Assert.NotEqual(0, coat.Coverage(0.52f));
    });

    [Fact]
    public void StrokesThatFollowEachOtherQuicklyTakeTheNextToolAndTurnNothing() => Rig.Run(() =>
    {
        FinishBench.Chip(Clock, "cover");
        var level = FinishBench.WithRefinish(Clock, "cover");
        level.Fetch("cover");
        level.Cleaning.AutoCleanUp();
        var (work, hand, lies) = (level.Refinishing, new Fingertip(mouse: true), level.RepairBench.Bench().Rotation);
        // Ends as soon as the can is held. The limit of 60 strokes keeps a stage that never comes
        // from hanging the test; the assertion below then fails.
        for (int stroke = 0; stroke < 60 && !(work.refStage == "spray" && level.Hands.toolHeld); stroke++)
        {
            hand.LetGo();
            Rig.Seconds(0.3);
            // Heights climb from -0.6 to 0.6 in eleven steps while the side changes with each
            // stroke. As eleven is odd, the next round takes the same height from the other side:
            // stroke 0 starts at the left, stroke 11 at the right, both at -0.6.
            var (side, height) = (stroke % 2 == 0 ? -0.7f : 0.7f, 0.12f * (stroke % 11) - 0.6f);
            // Press is stepped by hand: one MoveNext puts the button down, and the frames after it
            // let the level take notice before the hand moves.
            hand.Press(level.world.ToScreen(level.OnPart(side, height))).MoveNext();
            Rig.Frames();
            hand.Sweep(level.OnPart(-side, height), 20);
        }
        Assert.Equal(("spray", true, lies), (work.refStage, level.Hands.toolHeld, level.RepairBench.Bench().Rotation));
    });

    /// <summary>A finger takes it up anew, and shakes it.</summary>
    [Theory]
    [InlineData(true, 1)]
    [InlineData(true, 10)]
    [InlineData(false, 1)]
    public void AShakenCanSpraysAlsoInAMousesShortStrokes(bool mouse, double pause) => Rig.Run(() =>
    {
        var level = FinishBench.WithRefinish(Phone, "shell");
        var coat = level.Refinishing.CoatOf(level.Fetch("shell"))!;
        level.Cleaning.AutoCleanUp();
        Rig.Until(() => level.Refinishing.On && level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        var hand = new Fingertip(mouse);
        for (int stroke = 0; stroke < 6; stroke++)
            Stroke(0.15f * stroke - 0.4f);
        // Six strokes at heights from -0.4 to 0.35 must paint with a mouse, even with ten seconds
        // between them. A finger's must not, as each is over before the can is shaken.
        Assert.Equal(mouse, coat.Coverage(0.52f) > 0);

        void Stroke(float height)
        {
            // A mouse may press on the part itself and has the tool come to it, whereas a finger
            // has to take hold of the tool where it lies.
            hand.Press(mouse ? level.world.ToScreen(level.OnPart(-0.5f, height)) : level.world.ToScreen(level.Cleaning.Pose.ToolScreen()!.Value)).MoveNext();
            Rig.Frames();
            hand.Sweep(level.OnPart(0.5f, height), 15);
            hand.LetGo();
            Rig.Seconds(pause);
        }
    });

    /// <summary>Who pauses before the next stroke, or strokes on for a while after the work has ended under the hand.</summary>
    [Theory]
    [InlineData("sanded", true)]
    [InlineData("dry", true)]
    [InlineData("dry", false)]
    public void AStrokeWhileTheNextStepComesTurnsNothing(string comes, bool pauses) => Rig.Run(() =>
    {
        FinishBench.Chip(Clock, "cover");
        var level = FinishBench.WithRefinish(Clock, "cover");
        var (work, coat) = (level.Refinishing, level.Refinishing.CoatOf(level.Fetch("cover"))!);
        level.Cleaning.AutoCleanUp();
        // Sets which tool the hand will take: for "dry" the part is smooth at once and the can
        // comes, for "sanded" the 0 leaves it rough and the block comes. The second RaiseAll then
        // ends that stage under the hand.
        coat.RaiseAll(0.5f, comes == "dry" ? 1 : 0);
        Rig.Until(() => work.On && level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        var (hand, lies) = (level.TakeTool(), level.RepairBench.Bench().Rotation);
        coat.RaiseAll(comes == "dry" ? 1 : 0.5f, 1);
        Rig.Until(() => work.refStage == comes);
        if (pauses)
            hand.LetGo();
        // With a pause the hand has been off the part for this time. Without one it has held on,
        // and only three frames part its letting go from the next press.
        Rig.Seconds(0.7);
        hand.LetGo();
        Rig.Frames(3);
        hand.Press(level.world.ToScreen(level.OnPart(-0.5f, 0))).MoveNext();
        Rig.Frames();
        hand.Sweep(level.OnPart(0.5f, 0), 10);
        Assert.Equal(lies, level.RepairBench.Bench().Rotation);
    });

    /// <summary>A shipped job's worn part on the bench, clean, and the sanding block beside it.</summary>
    static Level WithRough(int job, string id)
    {
        var level = CleanBench.Open(job);
        level.Fetch(id);
        level.Cleaning.AutoCleanUp();
        Rig.Until(() => level.Refinishing.On && level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy);
        return level;
    }

    /// <summary>What so many looks each way find rough, but not so much that the stage would end.</summary>
    static void Sand(Refinishing work, int looks)
    {
        // The share is looked at only between rounds, so one round may carry it somewhat past 0.7.
        // The loop also ends when no look finds anything rough.
        while (work.RefinishScreenPoints(looks) is { Count: > 0 } rough && work.StageDone < 0.7f)
            rough.ForEach(at => work.RefinishAt(at.X, at.Y, place: false));
    }

    /// <summary>The desk fan's housing has edges and corners that no look finds, though they count.</summary>
    [Fact]
    public void WhereHardlyAnythingIsLeftToSandAStrokeTurnsNothing() => Rig.Run(() =>
    {
        const int Fan = 24;
        var level = WithRough(Fan, "housing");
        var work = level.Refinishing;
        Sand(work, looks: 9);
        // The finer grid finds what lay between the looks of the first.
        Sand(work, looks: 33);
        Rig.Seconds(0.3);
        var lies = level.RepairBench.Bench().Rotation;
        // From 0.6 on a long stall would end the sanding, so hardly anything is left, yet the
        // stage still runs when the stroke begins.
        Assert.InRange(work.StageDone, 0.6f, 0.79f);
        var hand = StyleBench.Grab(level.OnPart(-0.5f, 0));
        hand.Sweep(level.OnPart(0.5f, 0), 10);
        Assert.Equal(("sand", true, lies), (work.refStage, level.Hands.toolHeld, level.RepairBench.Bench().Rotation));
    });

    /// <summary>Turned a little, the chest shows a rough side so narrow that few looks miss it.</summary>
    [Fact]
    public void ANarrowSideThatIsStillRoughIsSandedAndNotTurned() => Rig.Run(() =>
    {
        const int Chest = 35;
        var level = WithRough(Chest, "chest");
        var work = level.Refinishing;
        Sand(work, looks: 33);
        var hand = new Fingertip(mouse: true);
        // The right button turns the part even where the left one would sand. The rotation to
        // compare with is therefore noted only after this turn.
        hand.Press(level.world.ToScreen(level.OnPart(0, 0)), MouseButton.Right).MoveNext();
        hand.Sweep(level.OnPart(0.3f, 0), 10);
        hand.LetGo(MouseButton.Right);
        Rig.Seconds(0.3);
        Sand(work, looks: 17);
        // 33 looks each way find what the 17 before them passed over. The stroke below runs from
        // the first of these places to the last.
        var (left, lies) = (work.RefinishScreenPoints(33), level.RepairBench.Bench().Rotation);
        Assert.False(work.EndsSoon);
        hand.Press(level.world.ToScreen(left[0])).MoveNext();
        Rig.Frames();
        hand.Sweep(left[^1], 10);
        Assert.Equal(("sand", true, lies), (work.refStage, level.Hands.toolHeld, level.RepairBench.Bench().Rotation));
    });

    /// <summary>Off a corner of the part, too far from it for a stroke. Each drag that turned nothing would keep the next from turning it, too.</summary>
    [Fact]
    public void QuickDragsBesideASandedPartTurnItBeforeLong() => Rig.Run(1280, 800, () =>
    {
        const int Chest = 35;
        var level = WithRough(Chest, "chest");
        var (hand, part) = (level.TakeTool(), level.RepairBench.benchPart!);
        level.Refinishing.CoatOf(part)!.RaiseAll(0.5f, 1);
        Rig.Until(() => level.Refinishing.refStage == "spray");
        hand.LetGo();
        // The corner lies 25 outside the part's rectangle in both directions, and the drags lead
        // farther away from it.
        var (lies, corner) = (level.RepairBench.Bench().Rotation, level.StageRectOf(Level.WorldBounds(part)).Grown(25).Min);
        for (int drag = 0; drag < 4; drag++)
        {
            Rig.Seconds(0.4);
            MouseTests.Drag(corner, new Vector2(-50, 0));
        }
        Assert.NotEqual(lies, level.RepairBench.Bench().Rotation);
    });

    /// <summary>From the first frame until it has its full strength, and again as the can is taken.</summary>
    [Fact]
    public void WhatIsStillToBeSprayedIsHatchedSoftly() => Rig.Run(() =>
    {
        var level = FinishBench.WithRefinish(Phone, "shell");
        var shown = LookUtil.MaterialsUnder(level.Fetch("shell").obj).First(material => material.GetVector(RefinishCoat.BoxId).W != 0);
        level.Cleaning.AutoCleanUp();
        List<float> strengths = [0];
        Rig.Until(() =>
        {
            // Noted before the condition is tested, so the frame in which the tool is ready
            // counts, too. The 0 at the head of the list makes the very first appearance a step
            // like the others.
            strengths.Add(shown.GetVector(RefinishCoat.KId).W);
            return level.Refinishing.On && level.Cleaning.Pose.ToolScreen() != null && !level.tw.Busy;
        });
        Assert.Equal(-1, strengths[^1], 0.02f);
        level.TakeTool();
        for (int frame = 0; frame < 30; frame++, Rig.Frames())
            strengths.Add(shown.GetVector(RefinishCoat.KId).W);
        Assert.Equal(-0.6f, strengths[^1], 0.02f);
        // With at most 0.1 a step, the way from 0 to -1 takes ten steps or more, and the one back
        // to -0.6 at least four. A sudden jump fails.
        Assert.All(strengths.Zip(strengths.Skip(1)), step => Assert.InRange(MathF.Abs(step.First - step.Second), 0, 0.1f));
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void RunsAreRubbedFlatOrDryInAsAMistake(bool rubs) => Rig.Run(() =>
    {
        var (level, can) = WithARun();
        var (work, shell) = (level.Refinishing, level.RepairBench.benchPart!);
        Rig.Seconds(1.5);
        Assert.Equal(1, work.LiveDrips);
        // The can still rests on its spot, so more runs come, but no more than the limit.
        Rig.Seconds(8);
        Assert.Equal(Refinishing.MAX_DRIPS, work.LiveDrips);
        can.LetGo();

        work.CoatOf(shell)!.RaiseAll(1, 1);
        Rig.Seconds(1);
        // Though the coat is full, live runs hold the part back from drying: the block comes back
        // for them, and the meter stops just short of the end.
        Assert.Equal(("drip", "sand", 0.99f), (work.refStage, level.Cleaning.cleanTool, Dock.ui!.ShownMeter));
        if (rubs)
            level.WorkUntil(() => shell.refinished);
        Rig.Until(() => shell.refinished);

        // Runs left to dry cost one mistake in all, stay on the part and bring no headline.
        Assert.Equal(rubs ? 0 : 1, level.stats.mistakes);
        Assert.Equal((rubs, rubs), (shell.obj.FindDeep("paint run") == null, level.hud.HeadlineShown));
    });

    /// <summary>The hand rubs on, and doesn't mean to turn the part that dries.</summary>
    [Fact]
    public void AStrokeAfterTheLastRunTurnsNothing() => Rig.Run(() =>
    {
        var (level, can) = WithARun();
        var work = level.Refinishing;
        can.LetGo();
        work.CoatOf(level.RepairBench.benchPart)!.RaiseAll(1, 1);
        Rig.Seconds(1);
        // While there are runs, the places to work on are theirs. Single also makes sure that
        // there is just one.
        var (block, lies) = (StyleBench.Grab(work.RefinishScreenPoints(2).Single()), level.RepairBench.Bench().Rotation);
        for (int stroke = 0; stroke < 4; stroke++)
        {
            block.Sweep(level.OnPart(0.5f, -0.3f), 10);
            block.Sweep(level.OnPart(0.2f, -0.3f), 10);
        }
        // The button is still down, but the block has gone with the last run, so the rest of these
        // strokes rub nothing.
        Assert.Equal(("dry", false), (work.refStage, level.Hands.toolHeld));
        block.LetGo();
        Rig.Seconds(0.3);
        StyleBench.Grab(level.OnPart(-0.5f, 0)).Sweep(level.OnPart(0.5f, 0), 10);
        Assert.Equal(("dry", lies), (work.refStage, level.RepairBench.Bench().Rotation));
    });

    [Fact]
    public void ARunIsRubbedFlatWhereItHangsOverTheEdge() => Rig.Run(() =>
    {
        var (level, can) = WithARun(0, 1);
        var work = level.Refinishing;
        can.LetGo();
        work.CoatOf(level.RepairBench.benchPart)!.RaiseAll(1, 1);
        Rig.Seconds(1.5);
        var bead = level.world.Project(level.RepairBench.benchPart!.obj.FindDeep("bead")!.Position);
        var (from, to) = (bead - new Vector2(15, 0), bead + new Vector2(15, 0));
        // None of the three points hits the part, so the strokes can only reach the run by the
        // bead that hangs beside it.
        Assert.All([from, bead, to], static at => Assert.Null(BenchGame.Instance!.Level!.Picking.PickPart(at)));
        var block = StyleBench.Grab(from);
        for (int stroke = 0; stroke < 3; stroke++)
        {
            block.Sweep(to, 10);
            block.Sweep(from, 10);
        }
        Assert.Equal(0, work.LiveDrips);
    });

    [Fact]
    public void AClickOnARunBeginsNothingAnew() => Rig.Run(() =>
    {
        var (level, can) = WithARun();
        var work = level.Refinishing;
        can.LetGo();
        work.CoatOf(level.RepairBench.benchPart)!.RaiseAll(1, 1);
        Rig.Seconds(1);
        Assert.Equal("drip", work.refStage);
        StyleBench.Click(level.world.Project(level.RepairBench.benchPart!.obj.FindDeep("paint run")!.Position));
        // Watched frame by frame, since a tool that left and came back would look right again at
        // the end.
        for (int frame = 0; frame < 150; frame++, Rig.Frames())
            Assert.Equal(("drip", "sand", true), (work.refStage, level.Cleaning.cleanTool, level.Cleaning.Pose.ToolScreen() != null));
    });

    [Fact]
    public void RunsThatHaveDriedInAreNotTheNextPartsTrouble() => Rig.Run(() =>
    {
        // Added before the level is opened, so that the handset has its own refinishing to do
        // after the shell.
        FinishBench.TasksOf(Phone).Add(new LevelPlan.Task { part = "handset", tool = "refinish" });
        var (level, can) = WithARun();
        can.LetGo();
        level.Refinishing.CoatOf(level.RepairBench.benchPart)!.RaiseAll(1, 1);
        Rig.Until(() => level.RepairBench.benchPart == null && !level.RepairBench.benchBusy);

        level.Refinishing.CoatOf(level.Fetch("handset"))!.RaiseAll(1, 1);
        Rig.Seconds(0.3);

        // The handset goes straight to drying without a "drip" stage, and the count stays at the
        // one mistake the shell's run has cost.
        Assert.Equal(("dry", 1), (level.Refinishing.refStage, level.stats.mistakes));
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ADirtyPartIsCleanedFirstAndKeepsItsWear(bool dirtLater) => Rig.Run(() =>
    {
        // Set before the level opens, which is when the dirt is prepared for the part.
        DirtPreparation.DirtLater = dirtLater;
        var level = FinishBench.WithRefinish(Lamp, "shade");
        var shade = level.Fetch("shade");
        Assert.True(level.Cleaning.On && !level.Refinishing.On);
        // No wipe texture of a useful size may exist yet: cleaning and refinishing must not share
        // one, or wiping off dirt would take wear along. WearLeft below confirms it with a full 1.
        Assert.All(LookUtil.MaterialsUnder(shade.obj).Where(material => material.Shader == DeviceLook.Shader),
            material => Assert.True(material.GetTexture(LookIds.WearWipe) is null or { Width: <= 4 }));

        level.Cleaning.AutoCleanUp();
        Rig.Until(() => level.Refinishing.On);
        Assert.Equal(1, DeviceLook.WearLeft(shade.obj));
        level.WorkUntil(() => shade.refinished);
    });

    [Fact]
    public void WhatCannotBeRefinishedIsLeftOutWithAWarning() => Rig.Run(() =>
    {
        // Both warnings are announced before the level opens, as they are logged while it does.
        // The count below rules out a third.
        Rig.ExpectLog("refinish: board is broken");
        Rig.ExpectLog("refinish: cord has no paint, plastic or wood to refinish");
        var level = FinishBench.WithRefinish(Phone, "board", "cord");

        Assert.DoesNotContain(level.parts, part => part.refinish);
        Assert.Equal(2, Rig.CountLogged("] refinish: "));
    });

    [Fact]
    public void TheSwitchAddsTheLargestSuitablePartToThoseOfThePlan() => Rig.Run(() =>
    {
        var refinished = FinishBench.WithRefinish(Phone, "wheel").parts.Where(part => part.refinish);

        // The order is that of the level's parts, so the shell stands first although the switch
        // added it to the plan's wheel.
        Assert.Equal(["shell", "wheel"], refinished.Select(part => part.Id));
    }, "-refinishauto");

    [Theory]
    [InlineData(Clock, "cover")]
    [InlineData(Phone, "dial")]
    public void TheAutomaticPlayerRefinishesAPartEvenOneThatHidesMuchOfItself(int job, string id) => Rig.Run(() =>
    {
        FinishBench.Chip(job, id);
        var level = FinishBench.WithRefinish(job, id);
        var part = level.Fetch(id);
        level.Cleaning.AutoCleanUp();
        Rig.Until(() => level.Refinishing.On);
        var bot = Bots.At(BenchGame.Instance!);

        bot.Run(bot.RefinishBench(level, part));

        // Finishing is not enough: a single missed grip or mistake fails as well, and the bot's
        // log is then the message.
        Assert.True(part.refinished && bot.misses == 0 && level.stats.mistakes == 0, $"{bot.log}");
    });
}
