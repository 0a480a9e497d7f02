/*
 * Checks that a job broken off by a restart comes back as it was, and that it starts over when its
 * memory cannot be used. The usual path is to launch at a saved index, play some steps, note poses
 * or counts, call Rig.Restart, launch again and compare. The memory file and the saved data carry
 * the state across the restart, so nothing read from the old level may be expected to live on in
 * the new one. The last two tests look at when a memory is taken and what a fault during it leaves
 * behind.
 */
using Newtonsoft.Json.Linq;

namespace GameTests;

public class RememberedJobTests
{
    /// <summary>Opens the game on box devices, as the program does.</summary>
    internal static Level Launch(Action<DeviceData>? edit = null)
    {
        var bench = BenchScene.Build(withDesk: false);
        // Fills the order with nine entries of the same box device, so indexes 0 to 8 all open it
        // and a test may pick its job freely.
        bench.assets.levels = new JObject { ["order"] = new JArray(Enumerable.Repeat(BoxDevice.Key, 9)) }.ToString();
        BenchGame.LibraryOrder = true;
        bench.loadOverride = _ => BoxDevice.Load(BoxDevice.Record().With(record => edit?.Invoke(record)));
        // The customer has been already.
        bench.Node.Add(new GameFlow(bench) { introFor = File.Exists(JobMemory.MainFile) ? -1 : Math.Max(0, Save.Data.job) }).Start();
        return Shop.ToTheBench();
    }

    /// <summary>
    /// The index counts from zero while the log counts from one: index 3 is reported as "job 4".
    /// </summary>
    static Level LaunchAt(int index)
    {
        Save.Data.job = index;
        return Launch();
    }

    /// <summary>
    /// Takes the world scale, so a part's size is compared as it appears, whatever its parent adds
    /// to it. The order is that of level.parts.
    /// </summary>
    static Xf[] Poses(Level level) => [.. level.parts.Select(part => Xf.Of(part.obj) with { scale = part.obj.WorldScale.X })];

    /// <summary>The poses that the next start must find. It shows the device in the middle of the stage, wherever it has come to stand.</summary>
    static Xf[] PosesToKeep(Level level)
    {
        level.View.ComeHome();
        Rig.Seconds(2);
        return Poses(level);
    }

    /// <summary>
    /// Pairs the poses by their place in the list, so both levels must hold the same parts in the
    /// same order.
    /// </summary>
    static void AssertStandsAs(Xf[] poses, Level level)
    {
        foreach (var (then, now) in poses.Zip(Poses(level)))
        {
            Near.Equal(then.pos, now.pos);
            Near.Equal(then.quat, now.quat);
            Assert.Equal(then.scale, now.scale, 1e-3f);
        }
    }

    [Theory]
    [InlineData(4)]
    [InlineData(5)]
    public void TheGameOpensItsOwnDevicesAsTheyWereLeft(int job) => Rig.Run(() =>
    {
        Save.Data.job = job - 1;
        var level = Shop.Open().Level!;
        // Follows the hints and stops two removals before the end, so the device is left with
        // parts both on the mat and still inside.
        while (level.Order.TornOut < level.Order.TearCount - 2)
            level.Moves.Remove(level.Hints.FindHintPart()!).Play();
        Rig.Seconds(1);
        var poses = PosesToKeep(level);

        Rig.Restart();
        level = Shop.Open().Level!;
        Assert.Equal(job - 1, level.index);
        AssertStandsAs(poses, level);
    });

    [Fact]
    public void AJobLeftInTheMiddleStandsExactlyAsItWas() => Rig.Run(() =>
    {
        // Mixes many kinds of state before the restart: a fitted part, a flipped one, a turned
        // device, mistakes and a repair tier. The step must then read "build" again.
        var level = LaunchAt(3).TornDown();
        level.Shortcuts.CheatSkipStep().Play();
        level.Moves.Install(level.byId["board"]).Play();
        level.Moves.FlipOnMat(level.byId["lid"]).Play();
        level.device.LocalRotation = Maths.Euler(20, 130, -40);
        level.stats.mistakes = 2;
        level.RepairBench.repairTiers.Add(3);
        Rig.Seconds(1);
        // The order in this tuple matters. PosesToKeep lets two seconds pass, so the summary and
        // the time have to be read after it to match what the next start finds.
        var (poses, summary, time) = (PosesToKeep(level), level.Memory.MemoryCheck(), level.time);

        Rig.Restart();
        level = Launch();
        Assert.Equal((3, "build", summary), (level.index, level.StepNow, level.Memory.MemoryCheck()));
        Assert.Equal(time, level.time, 0.02f);
        Assert.Equal([3], level.RepairBench.repairTiers);
        Assert.True(level.byId["board"] is { inDevice: true, fitted: true } && level.byId["lid"].dirtClean);
        AssertStandsAs(poses, level);

        // The second half finishes the job. Once the cash is paid, a restart must open index 4 at
        // "tear" with the same cash, not bring job index 3 back.
        level.Shortcuts.CheatSkipStep().Play();
        Shop.Until(() => Economy.Cash > 0);
        int cash = Economy.Cash;
        Rig.Restart();
        // Launch runs first in the tuple, so the step and the cash are read from the newly opened
        // level.
        Assert.Equal((4, "tear", cash), (Launch().index, BenchGame.Instance!.Level!.StepNow, Economy.Cash));
    });

    [Fact]
    public void SwappedSeatsAndSolvedStagesAreKeptToo() => Rig.Run(() =>
    {
        // Adds two equal parts on opposite sides, at x 3 and x -3, and a second repair stage for
        // the board. Both launches need this same edit, or the device would differ from the
        // remembered one.
        static void TwoOfEach(DeviceData record)
        {
            record.parts.AddRange(
                BoxDevice.Part("a", new(3, 0.5f, 2.6f), new(1), Vector3.Up), BoxDevice.Part("b", new(-3, 0.5f, 2.6f), new(1), Vector3.Up));
            record.game!.repairs.Add(new() { id = "board", game = "solder" });
        }
        Save.Data.job = 3;
        var puzzles = new HeldPuzzles();
        var level = Launch(TwoOfEach).TornDown();
        level.Order.SwapSeats(level.byId["a"], level.byId["b"]);
        level.Moves.Install(level.byId["a"]).Play();
        _ = level.RepairBench.ToBench(level.byId["board"]);
        puzzles.Await();
        puzzles.Answer(Velmora.MiniGames.MiniGameResult.Fixed);
        // Waiting for the second puzzle makes sure that the first stage has been counted before
        // the restart.
        puzzles.Await();

        Rig.Restart();
        level = Launch(TwoOfEach);
        // Part "a" was defined at x 3, so -3 shows that the swap outlived the restart.
        Assert.Equal(-3, level.byId["a"].obj.LocalPosition.X);
        Assert.Equal(("solder", 1), (level.RepairBench.CurrentRepair(level.byId["board"])!.game, level.RepairBench.repairTiers.Count));
    });

    /// <summary>Where the plan names no base, the part that is left last is worked on too, and never lies on the mat.</summary>
    [Fact]
    public void AJobLeftWithItsLastPartOnTheBenchComesBack() => Rig.Run(() =>
    {
        static Level LaunchWithoutBase()
        {
            TestBench.SetPlans($"{{lv: 1, key: '{BoxDevice.Key}', basePart: '-', tasks: [{{part: 'base', tool: 'sponge'}}]}}");
            return Launch();
        }
        Save.Data.job = 3;
        var level = LaunchWithoutBase();
        level.TakeOut("s1", "s2", "lid", "board");
        // Removing the last part also brings it to the bench; no call to ToBench is needed.
        _ = level.Moves.Remove(level.byId["base"]);
        Rig.Seconds(3);
        Assert.Equal("base", level.RepairBench.benchPart?.Id);

        Rig.Restart();
        level = LaunchWithoutBase();
        Rig.Until(() => level.Cleaning.On);
        // The five parts taken out are s1, s2, lid, board and base.
        Assert.Equal((5, true, "base"), (level.Order.TornOut, level.Order.tearDone, level.RepairBench.benchPart?.Id));
    });

    [Fact]
    public void AJobWithNothingButAWishComesBack() => Rig.Run(() =>
    {
        static void OnlyASticker(DeviceData record)
        {
            record.game!.parts.Clear();
            record.game.sticker.Add(new() { part = "lid", face = "+y" });
        }
        Save.Data.job = 3;
        var level = Launch(OnlyASticker);
        Rig.Until(() => level.phase == Phase.Style);
        // The two mistakes are the mark to look for after the restart. UpdateProgress reports a
        // change, and the three seconds leave time for the memory to be taken.
        level.stats.mistakes = 2;
        level.UpdateProgress();
        Rig.Seconds(3);

        Rig.Restart();
        level = Launch(OnlyASticker);
        Rig.Until(() => level.phase == Phase.Style);
        Assert.Equal(2, level.stats.mistakes);
    });

    /// <summary>
    /// Each row gives a path below "kept" and the JSON to put there. The rows cover unknown ids,
    /// wrong types, lists of the wrong length, values that are no usable number, such as 1e39,
    /// which is beyond the largest float, and values that clash with a job where just s1 is out.
    /// </summary>
    [Theory]
    [InlineData("parts[1].id", "'gone'")]
    [InlineData("mat[0].id", "7")]
    [InlineData("mat[0].spot[2]", "NaN")]
    [InlineData("mat", "{}")]
    [InlineData("device", "[0, 0, 0, 1]")]
    [InlineData("device", "[0, 0, 0, 0, 0, 0, 0]")]
    [InlineData("job.time", "'soon'")]
    [InlineData("parts", "[3]")]
    [InlineData("job.time", "NaN")]
    [InlineData("job.time", "1e39")]
    [InlineData("job.time", "-1")]
    [InlineData("job.replaced", "2147483647")]
    [InlineData("job.tearDone", "true")]
    [InlineData("mat[0].spot[0]", "1e30")]
    [InlineData("mat[0].spot[1]", "90")]
    [InlineData("mat[0].spot[7]", "-3")]
    [InlineData("device[5]", "500")]
    [InlineData("parts[0].wear", "NaN")]
    [InlineData("parts[?(@.id == 'board')]", "{id: 'board', done: ['repair']}")]
    public void ADamagedMemoryStartsTheJobOverWithOneLine(string place, string damage) => Rig.Run(() =>
    {
        // With s1 out, a job brought back would show one part torn out; the zero expected below
        // therefore proves a fresh start. The cash of 55 must survive, though the job does not.
        LaunchAt(3).TakeOut("s1");
        Economy.Set(55);
        Rig.Restart();
        var file = JObject.Parse(File.ReadAllText(JobMemory.MainFile));
        file["kept"]!.SelectToken(place)!.Replace(JToken.Parse(damage));
        File.WriteAllText(JobMemory.MainFile, file.ToString());

        var level = Launch();
        Assert.Equal((3, 0, 55), (level.index, level.Order.TornOut, Economy.Cash));
        Assert.Equal(1, Rig.CountLogged("[memory]"));
        Rig.ExpectLog("[memory] job 4: could not be brought back, it starts over");
        // The job that starts over must still be able to remember itself.
        Assert.NotNull(level.Memory.onRemember);
    });

    [Theory]
    [InlineData(3, "moved seat")]
    [InlineData(3, "-noresume")]
    public void OtherJobsStartFromTheirBeginning(int index, string change) => Rig.Run(() =>
    {
        LaunchAt(index).TakeOut("s1");
        Rig.Restart();
        Switches.Set([.. Switches.All, change]);
        // In the first case the lid's seat is 0.02 higher than when the job was left, and that
        // small change in the device data is enough to start the job over.
        var level = Launch(record => record.Part("lid").pos![1] += change == "moved seat" ? 0.02f : 0);
        Assert.Equal((index, 0), (level.index, level.Order.TornOut));
    });

    /// <summary>
    /// Of several -job switches the last readable number wins: 2 gives way to 5, "x" is passed
    /// over, and job 5 is index 4. The cash stays, whereas -fresh clears both job and cash.
    /// </summary>
    [Theory]
    [InlineData("-job 2 -job 5 -job x", 4, 55)]
    [InlineData("-fresh", 0, 0)]
    public void TheCommandLineChoosesTheJob(string switches, int index, int cash) => Rig.Run(() =>
    {
        LaunchAt(3);
        Economy.Set(55);
        Rig.Restart();
        Switches.Set([.. Switches.All, .. switches.Split(' ')]);
        Assert.Equal((index, cash), (Launch().index, Economy.Cash));
    });

    [Fact]
    public void OnAnotherStageThePartsAreLaidOutAnew() => Rig.Run(() =>
    {
        LaunchAt(3).TornDown();
        Rig.Restart();
        // The stage changes size between the two runs, so the old spots no longer fit. The parts
        // must stay out of the device but lie within the new width, and the screw within the new
        // screw box.
        Screen.Resize(1300, 700);
        var level = Launch();
        Assert.Equal(4, level.Mat.deskOrder.Count);
        Assert.All(level.Mat.deskOrder, part => Assert.InRange(level.world.Project(part.obj.Position).X, 0, level.world.w));
        Assert.InRange(level.byId["s1"].spot!.x, level.world.screwBox.minX, level.world.screwBox.maxX);
    });

    [Fact]
    public void AMemoryIsTakenOnlyAfterAChangeWhileSteadyAndOnceASecond() => Rig.Run(() =>
    {
        var level = TestBench.Open();
        var takenAt = new List<float>();
        level.Memory.onRemember = _ => takenAt.Add(MathF.Round(level.time, 1));
        // The rounds begin at 0, 0.3, 0.6, 3 and 4 seconds. The first change is taken at 0; those
        // at 0.3 and 0.6 wait together until 1. The change at 3 finds the lid busy and waits until
        // it is freed at 4. No change follows, so the last three seconds add nothing.
        foreach (var (seconds, busy) in new[] { (0.3, false), (0.3, false), (2.4, false), (1, true), (3, false) })
        {
            level.UpdateProgress();
            level.byId["lid"].Free();
            if (busy)
                level.byId["lid"].Take();
            Rig.Seconds(seconds);
        }
        Assert.Equal([0, 1, 4], takenAt);
    });

    [Fact]
    public void AFaultWhileRememberingStaysThere() => Rig.Run(() =>
    {
        var level = LaunchAt(3);
        level.TakeOut("s1");
        Assert.True(level.Memory.Remember());
        string kept = File.ReadAllText(JobMemory.MainFile);
        // This entry throws as its state is gathered. Pausing tries to remember the job with s2
        // out, fails, and must leave the file from the earlier success untouched, with the fault
        // going no further than the log.
        level.Memory.Memories.Add(new("faulty", () => throw new InvalidOperationException("torn page"), _ => { }));
        level.TakeOut("s2");
        App.SetPaused(true);
        Assert.Equal(kept, File.ReadAllText(JobMemory.MainFile));
        Rig.ExpectLog("[memory] job 4: could not be remembered: torn page");
    });
}
