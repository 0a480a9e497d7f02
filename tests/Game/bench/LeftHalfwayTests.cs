/*
 * Leaves jobs at many moments, starts the game again with Rig.Restart and compares what comes back
 * with what was there. Most tests note their numbers before the restart, since the old level can't
 * be asked afterwards, then open the job again and wait where parts may still be moving. A normal
 * restart lets the game remember what it has; the crash tests first take away the handler
 * onRemember, so only what was remembered before counts. Edits to records and plans are no part of
 * the memory, so the launch helpers make them anew for each start.
 */
using Newtonsoft.Json.Linq;
using Velmora.MiniGames;
using Velmora.Tools;

namespace GameTests;

/// <summary>Whoever closes the window finds the job again as it was: played by hand, closed and opened at many moments.</summary>
public class LeftHalfwayTests
{
    /// <summary>
    /// The moments stand in the order in which a job reaches them, because the test goes on from
    /// each restored level to the next moment. "finished" must stay last, as the test returns
    /// there. "rubbed" does not ask for a steady memory, so the job is left there in the middle of
    /// cleaning.
    /// </summary>
    static readonly (string name, Func<Level, bool> reached)[] Moments =
    [
        ("apart", level => level is { Order.TornOut: >= 2, AnyBusy: false, Memory.Steady: true }),
        ("rubbed", level => level.Cleaning.On && level.Cleaning.CleanLeft < 0.6f),
        ("clean", level => level is { Order.tearDone: true, RepairBench.benchPart: null } && level.parts.Exists(part => part.dirtClean)
            && level.Memory.Steady),
        ("rebuilt", level => level.Moves.Refits >= 2 && level.Memory.Steady),
        ("finished", level => level.phase == Phase.Done && Shop.Flow.extras.DoneShown),
    ];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void AJobIsTakenUpWhereItWasLeft(int job) => Rig.Run(() =>
    {
        // Jobs are counted from 1 in the rows and from 0 in the shop.
        var level = Shop.Open(job - 1).Level!;
        foreach (var (name, reached) in Moments)
        {
            level.WorkUntil(() => reached(level));
            // What goes by the dirt that is left is measured five times a second.
            Rig.Seconds(0.3);
            // Taken before the restart, and after the pause that brings CleanLeft up to date.
            // Without that pause an old measure would be compared with a fresh one.
            var (before, dirt, found) = (new JobSnapshot(level), level.Cleaning.CleanLeft, level.FoundItems.foundItems.Count);

            Rig.Restart();
            // A finished job has nothing left to play, so the shop is started instead of opened.
            // It must show the same job as done again, not begin the next one.
            if (name == "finished")
            {
                level = Shop.Start().Level!;
                Shop.Until(() => Shop.Flow.extras.DoneShown);
                Assert.Equal((job - 1, Phase.Done), (Shop.Flow.JobIndex, Shop.Flow.Level!.phase));
                return;
            }
            level = Shop.Open().Level!;
            // Restored parts may still be moving when the level opens, so nothing is compared
            // before the memory is steady.
            Rig.Until(() => level.Memory.Steady);
            Assert.Equal((job - 1, found), (level.index, level.FoundItems.foundItems.Count));
            Assert.Equal(dirt, level.Cleaning.CleanLeft, 0.02f);
            // Changes lists the differences between two snapshots, and an empty list passes. The
            // list goes into the message with the name of the moment, since one run goes through
            // several moments.
            Assert.True(before.Changes(new JobSnapshot(level)) is [], $"{name}: {string.Join("; ", before.Changes(new JobSnapshot(level)))}");
        }
    });

    [Theory]
    [InlineData("sand")]
    [InlineData("spray")]
    [InlineData("done")]
    public void ANewFinishGoesOnWhereItWas(string left) => Rig.Run(() =>
    {
        // Called before and after the restart, so both starts see the same chipped shell and the
        // same task.
        static Level Launch()
        {
            FinishBench.Chip(4, "shell");
            // Launch runs twice in a test, and a task that is still in the plan must not be added
            // a second time.
            if (!FinishBench.TasksOf(4).Exists(task => task.tool == "refinish"))
                FinishBench.TasksOf(4).Add(new() { part = "shell", tool = "refinish" });
            return Shop.Open(4).Level!;
        }
        var level = Launch().TornDown();
        var part = level.byId["shell"];
        // With the dirt gone beforehand, the bench can go on to refinishing the shell without a
        // cleaning step.
        Cleaned(level, part);
        _ = level.RepairBench.ToBench(part);
        Rig.Until(() => level.Refinishing.On);
        // Reads the variables level and part when it is called. After the restart both point to
        // the new objects, so the same function measures the restored coat. For "sand" it takes
        // the sanded share, for the other two rows the covered share.
        float Laid() => level.Refinishing.CoatOf(part)!.Coverage(left == "sand" ? Refinishing.Sanded : Refinishing.Covered);
        // Stops in the named stage once more than 8 percent is laid, so there is something to
        // lose. The "done" row waits for the whole finish instead.
        level.WorkUntil(() => left == "done" ? part.refinished : level.Refinishing.refStage == left && Laid() > 0.08f);
        float laid = Laid();

        Rig.Restart();
        level = Launch();
        part = level.byId["shell"];
        // A finished shell does not return to refinishing, so waiting for it in the "done" row
        // would never end.
        Rig.Until(() => left == "done" || level.Refinishing.On);
        Assert.Equal((left == "done", left == "done" ? null : left), (part.refinished, level.Refinishing.refStage));
        Assert.Equal(laid, Laid(), 0.01f);
    });

    /// <summary>
    /// Makes the part clean without any play. The layer and the flag are set together, so that
    /// neither contradicts the other.
    /// </summary>
    static void Cleaned(Level level, Part part)
    {
        level.Cleaning.WipeLayer(part);
        part.dirtClean = true;
    }

    [Fact]
    public void WhatWasFoundStaysFound() => Rig.Run(() =>
    {
        // The find belongs to the device's record, so both starts need the same edit. Only the
        // fact that it was found comes from the memory.
        static Level Launch() => RememberedJobTests.Launch(record => record.Part("board").found = new FoundData { en = "A coin" });
        var level = Launch();
        level.TakeOut("s1", "s2", "lid", "board");
        Rig.Seconds(2);

        Rig.Restart();
        level = Launch();
        // The board has moved from the parts to the finds. That leaves s1, s2 and lid as the three
        // taken out, while the base is still inside.
        Assert.Equal(("base,lid,s1,s2", "board"), (level.parts.Ids(), Assert.Single(level.FoundItems.foundItems).id));
        Assert.Equal(3, level.Order.TornOut);
    });

    /// <summary>Quick hands have always something in the air.</summary>
    [Theory]
    [InlineData("s2 lid", 3)]
    [InlineData("s2 lid board", 4)]
    public void WhatIsOnItsWayArrivesBeforeTheGameEnds(string moves, int takenOut) => Rig.Run(() =>
    {
        Save.Data.job = 3;
        var level = RememberedJobTests.Launch(record => record.Part("board").found = new FoundData { en = "A coin" });
        level.TakeOut("s1");
        foreach (string id in moves.Split(' '))
        {
            _ = level.Moves.Remove(level.byId[id]);
            // A pause of 0.3 seconds is too short for a part to arrive, so several are in the air
            // together. The check for an unsteady memory below proves that the restart really
            // falls into that time.
            Rig.Seconds(0.3);
        }
        Assert.False(level.Memory.Steady);

        Rig.Restart();
        level = RememberedJobTests.Launch(record => record.Part("board").found = new FoundData { en = "A coin" });
        // A find leaves the parts, so it has to be added to those taken out. The second row gives
        // s1, s2 and lid as 3 and the board as 1, together 4.
        Assert.Equal(takenOut, level.Order.TornOut + level.FoundItems.foundItems.Count);
    });

    /// <summary>The win still shows, or the solution that was paid for.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APuzzleThatIsDecidedLeavesItsPartMended(bool skipped) => Rig.Run(() =>
    {
        Save.Data.job = 3;
        var level = RememberedJobTests.Launch().TornDown();
        _ = level.RepairBench.ToBench(level.byId["board"]);
        Rig.Until(() => MiniGameView.Current != null);
        Rig.Seconds(1);
        var session = MiniGameView.Current!.Session;
        // Ends the puzzle from inside, by the paid solution or by a win, without playing it.
        if (skipped)
            session.Skip();
        else
            session.Game.Won = true;
        Rig.Seconds(0.5);
        // Half a second later the board still counts as broken, so the restart falls between the
        // decision and the mending. Without this check the test could pass on a board mended long
        // before.
        Assert.True(level.byId["board"].broken);

        Rig.Restart();
        Assert.False(RememberedJobTests.Launch().byId["board"].broken);
    });

    /// <summary>Nobody tells a game that it crashes.</summary>
    [Fact]
    public void AScrewInTheAirIsRememberedAtOnce() => Rig.Run(() =>
    {
        Save.Data.job = 3;
        var level = RememberedJobTests.Launch();
        _ = level.Moves.Remove(level.byId["s1"]);
        // After a tenth of a second the screw is still flying, so the memory has to note where it
        // is going and not where it is.
        Rig.Seconds(0.1);
        level.Memory.Remember();
        // Stands for the crash: with the handler gone, closing can add nothing to what Remember
        // has just noted.
        level.Memory.onRemember = null;

        Rig.Restart();
        level = RememberedJobTests.Launch();
        Assert.Equal((1, "s1"), (level.Order.TornOut, level.Mat.deskOrder.Ids()));
        // A screw remembered in flight must lie within the screws' box on the mat, not hang where
        // it was last seen.
        Assert.InRange(level.byId["s1"].obj.Position.X, level.world.screwBox.minX, level.world.screwBox.maxX);
    });

    [Fact]
    public void ACrashLosesNoStrokeAfterWhichTheToolWasLetGo() => Rig.Run(() =>
    {
        var level = Shop.Open(0).Level!;
        level.WorkUntil(() => level.Cleaning.On && level.Cleaning.CleanLeft < 0.6f);
        var (part, left) = (level.RepairBench.benchPart!.Id, level.Cleaning.BenchDirt!.Amount());
        // The second gives the memory time to note the stroke by itself. No call to Remember is
        // made here, unlike in the test above.
        Rig.Seconds(1);
        level.Memory.onRemember = null;

        Rig.Restart();
        level = Shop.Open().Level!;
        Rig.Until(() => level.Memory.Steady);
        // The part must be back on the bench with the same amount of dirt. A part laid on the mat
        // would have lost its place in the work.
        Assert.Equal(part, level.RepairBench.benchPart?.Id);
        Assert.Equal(left, level.Cleaning.BenchDirt!.Amount(), 0.01f);
    });

    /// <summary>What an earlier version of the game has left on the disk.</summary>
    [Fact]
    public void AMemoryWithoutTheNewerMembersIsTakenUp() => Rig.Run(() =>
    {
        Save.Data.job = 3;
        RememberedJobTests.Launch().TakeOut("s1");
        Rig.Seconds(2);
        Rig.Restart();
        var file = JObject.Parse(File.ReadAllText(JobMemory.MainFile));
        // Remove returns false for a name that isn't there. The check keeps the test from passing
        // on an untouched file once a member has another name.
        foreach (string? member in new[] { "found", "bench", "lessons" })
            Assert.True(((JObject)file["kept"]!).Remove(member));
        File.WriteAllText(JobMemory.MainFile, file.ToString());

        Assert.Equal(1, RememberedJobTests.Launch().Order.TornOut);
        // The count of parts alone would not show that some of the memory was given up, so the log
        // must hold no such message either.
        Assert.Equal(0, Rig.CountLogged("could not be brought back"));
    });

    /// <summary>The second job teaches to flip, the third to zoom.</summary>
    [Fact]
    public void NoLessonIsGivenTwice() => Rig.Run(() =>
    {
        var level = Shop.Open(2).Level!;
        // Waits for the lesson to begin and then to end. Only a lesson that was given in full can
        // be given twice.
        Rig.Until(() => level.Hints.lessonHoldStill);
        Rig.Until(() => !level.Hints.lessonHoldStill);
        level.TakeOut("s0");
        Rig.Seconds(2);

        Rig.Restart();
        level = Shop.Open().Level!;
        // At least one part is still out, so the job was really taken up. In a job begun anew the
        // lesson would be due again.
        Assert.False(level.parts.TrueForAll(part => part.inDevice));
        // Looks at each of 300 frames, since a lesson may begin late and a single check at the end
        // could miss it.
        for (int frame = 0; frame < 300; frame++)
        {
            Rig.Frames();
            Assert.False(level.Hints.lessonHoldStill);
        }
    });
}
