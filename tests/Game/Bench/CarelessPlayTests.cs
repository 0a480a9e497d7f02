/*
 * Plays a job in rounds. In each, WorkDisturbed lets random deeds loose on the scripted player,
 * the bench gets time to settle, and Faults compares it with where everything should be.
 * Afterwards an undisturbed player has to finish the job, with nothing but information in the log.
 * The test, WorkDisturbed and CarelessPlayer share one Random, so a seed repeats its play only
 * while the draws keep their number and order.
 */
using Velmora;
using Velmora.Flow;
using Velmora.Gameplay;
using Velmora.Qa;

namespace GameTests.Bench;

using Velmora.MiniGames;

/// <summary>The scripted player works, and is disturbed and cut off again and again. VELMORA_SEEDS=N plays N seeds of each job.</summary>
public class CarelessPlayTests
{
    const int MostRounds = 60;

    public static TheoryData<int, int> JobsAndSeeds()
    {
        // An unset or unreadable variable means 1. With 2, seeds 0 to 9 are played, and seed 7
        // falls to job 2.
        var seeds = int.TryParse(Environment.GetEnvironmentVariable("VELMORA_SEEDS"), out var asked) ? asked : 1;
        var rows = new TheoryData<int, int>();
        for (var seed = 0; seed < 5 * seeds; seed++)
            rows.Add(seed % 5, seed);
        return rows;
    }

    [Theory]
    [MemberData(nameof(JobsAndSeeds))]
    public void NothingSticksOrGetsLostAndTheJobCanBeFinished(int job, int seed) => Rig.Run(() =>
    {
        Save.Data.job = job;
        App.RunSteps(Startup.Steps);
        BenchGame.Instance!.autoNext = false;
        var level = BenchGame.Instance.Level!;
        var dice = new Random(seed);
        var careless = new CarelessPlayer(level, dice);

        for (var round = 0; round < MostRounds && level.phase != Phase.Done; round++)
        {
            // The step goes in among the deeds so that the failure message shows where each of
            // them happened.
            careless.Deeds.Add("| " + level.StepNow);
            WorkDisturbed(level, careless, dice);
            Rig.Seconds(3.5);
            // An open mini-game or a finished job leaves no resting bench to judge.
            if (MiniGames.IsOpen || level.phase == Phase.Done)
                continue;
            Rig.Until(() => !level.Busy && !level.benchBusy);
            Rig.Seconds(0.7);
            if (Faults(level).ToList() is [_, ..] faults)
                Assert.Fail($"round {round}: {string.Join("; ", faults)}\nafter {string.Join(", ", careless.Deeds.TakeLast(14))}");
        }

        var player = new ScriptedPlayer(level);
        var playing = Routines.Start(player.Play(enough: () => level.phase == Phase.Done));
        // The job number may move on before the routine ends, so either stops the wait. It must
        // then be exactly one higher.
        Rig.Until(() => playing.Done || Save.Data.job > job, seconds: 600);
        Assert.True(Save.Data.job == job + 1, player.Failure);
        Assert.Empty(Rig.Lines.Where(line => line.Level != LogLevel.Info).Select(line => line.Text));
    });

    /// <summary>One or two deeds at a time fall into the scripted player's moves; at the end all hands let go at once.</summary>
    static void WorkDisturbed(Level level, CarelessPlayer careless, Random dice)
    {
        var finger = new Fingertip(mouse: dice.Next(3) == 0);
        var work = Routines.Start(new ScriptedPlayer(level, finger) { HoldsScrews = dice.Next(3) == 0, Pries = dice.Next(3) == 0 }.Play());
        Rig.Frames(dice.Next(30, 400));
        // Half the time the work stops first, so the deeds meet a bench that nobody is working at.
        if (dice.Next(2) == 0)
        {
            work.Stop();
            CarelessPlayer.LetGo(finger);
        }
        for (var deeds = dice.Next(1, 8); deeds > 0; deeds--)
        {
            var deed = Routines.Start(careless.Fidget());
            // One deed in four gets a second beside it, begun up to 19 frames later; both must end
            // before the next.
            if (dice.Next(4) == 0)
            {
                Rig.Frames(dice.Next(20));
                var second = Routines.Start(careless.Fidget(beside: true));
                Rig.Until(() => second.Done);
            }
            Rig.Until(() => deed.Done);
            Rig.Frames(dice.Next(15));
        }
        // The routine stops before the finger is lifted, or it could go on moving that finger.
        work.Stop();
        CarelessPlayer.LetGo(finger);
        careless.LetGo();
    }

    /// <summary>What is wrong with a bench that has been left alone for a while.</summary>
    static IEnumerable<string> Faults(Level level)
    {
        var world = level.world;
        if (Level.WatchdogFires > 0)
            yield return "the watchdog: " + Level.WatchdogLast;
        // An open task excuses busy hands only; the other signs count regardless.
        if (level.HandsBusy && !level.taskOpen || level.GestureOn || level.Holding || level.Scrubbing || level.backPart != null)
            yield return "a hand is still at work";
        // Either the part on the bench or the whole device is on show, and it has to be at the
        // anchor in its zoomed size.
        var (shown, size) = level.benchPart is { } onBench ? (level.Bench(), level.BenchFit(onBench)) : (level.device, level.baseScale);
        if (!shown.Active || Vector3.Distance(shown.Position, world.anchor) > 0.02f || MathF.Abs(shown.LocalScale.X / (size * level.zoom) - 1) > 0.01f)
            yield return $"the {shown.Name} is at {shown.Position} in size {shown.LocalScale.X}, not at {world.anchor} in {size * level.zoom}";
        if (level.zoom is < 0.7f or > 2.4f)
            yield return $"the zoom is {level.zoom}";

        foreach (var part in level.parts.Where(part => !part.busy))
        {
            var (now, due) = (part.obj, part.inDevice ? level.DeviceXf(part, approach: false)
                : part == level.benchPart ? level.BenchXf(part) : level.DeskXf(part));
            // While the device is nudged its parts may be out of place, but their turn and size
            // are still checked.
            var nudged = level.Nudging && part.inDevice;
            if ((!nudged && Vector3.Distance(now.Position, due.pos) > 0.01f) || Maths.Angle(now.Rotation, due.quat) > 0.5f
                || MathF.Abs(now.WorldScale.X / due.scale - 1) > 0.01f)
            {
                yield return $"{part} (in {part.inDevice}) is at {now.Position} x{now.WorldScale.X}, not at {due.pos} x{due.scale}, {Maths.Angle(now.Rotation, due.quat)} deg";
            }
            // What follows concerns loose parts on the desk, and only while no part is on the
            // bench.
            if (part.inDevice || level.benchPart != null)
                continue;
            // The area begins below the top inset, so a part hidden behind that strip counts as
            // out of sight.
            if (!now.ActiveInScene || !new Rect(0, world.topInset, world.w, world.h - world.topInset).Contains(world.Project(level.PartCentre(part))))
                yield return $"{part} is out of sight at {world.Project(level.PartCentre(part))} of {world.w}x{world.h}";
            // The dish is taken as a circle half the box's width in radius, and height is ignored.
            if (part.screw && Vector2.Distance(now.Position.XZ, world.ScrewBoxCentre.XZ) > (world.screwBox.maxX - world.screwBox.minX) / 2)
                yield return $"{part} is not in the dish";
        }
    }
}
