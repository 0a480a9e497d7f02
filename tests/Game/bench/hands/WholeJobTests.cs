/*
 * Starts the game by its own startup steps, or through the shop with its story, and lets a
 * ScriptedPlayer work through whole jobs. Launch and LaunchWithStory put the job into the save
 * before the start, because the level is chosen from there. Play runs the player's routine until
 * it ends or fails, and PlayToTheEnd adds checks on the device, the bill, the cash and the log.
 * Other tests break into that path with a restart, taps on blocked parts, random fingers or a game
 * without a display. A restart or a scribble can replace the level, so the old reference must be
 * dropped after either.
 */
using System.Collections;

namespace GameTests;

/// <summary>The game as it ships, played by touch.</summary>
public class WholeJobTests
{
    /// <summary>
    /// The order matters: the index in this list also picks the player's habits, and only the first
    /// window has its pictures drawn.
    /// </summary>
    static readonly (int width, int height)[] Windows = [(475, 844), (360, 800), (768, 1024), (1280, 720)];

    public static TheoryData<int> Jobs()
    {
        // The number of jobs is read inside a rig run and carried out in a local, so a new job
        // gets its cases by itself. Three jobs would give 0, 1 and 2.
        int count = 0;
        Rig.Run(() => count = GameLevels.Count);
        return [.. Enumerable.Range(0, count)];
    }

    static Level Launch(int? job = null)
    {
        if (job != null)
            Save.Data.job = job.Value;
        App.RunSteps(Startup.Steps);
        return BenchGame.Instance!.Level!;
    }

    /// <summary>Only with the story is a job remembered.</summary>
    static Level LaunchWithStory(int job)
    {
        Save.Data.job = job;
        return Shop.Open().Level!;
    }

    /// <summary>
    /// Runs the player as a routine until it is done, or until enough() tells it to stop early. A
    /// player that is stuck fails after 600 seconds of the rig, and one that gives up reports its
    /// own reason.
    /// </summary>
    static void Play(ScriptedPlayer player, Func<bool>? enough = null)
    {
        var playing = Routines.Start(player.Play(enough));
        Rig.Until(() => playing.Done, seconds: 600);
        Assert.True(player.Failure == null, player.Failure);
    }

    static void PlayToTheEnd(Level level, ScriptedPlayer player)
    {
        int cash = Economy.Cash;
        // Stays null until the look has taken place, so the comparison with an empty list also
        // fails when the level never came to Done.
        List<string>? astray = null;
        // Has to start before the player does, so that it is already watching when the phase
        // changes and sees the parts before the finale moves them.
        Routines.Start(LookBeforeTheFinale());
        Play(player);
        Assert.True(player.Finished);
        Assert.Equal([], astray!);
        Rig.Seconds(1);
        Assert.All(level.parts, part =>
        {
            Assert.True(part.inDevice && part.obj.Parent == level.inner && !Level.HasIssue(part), part.Id);
            // A handheld that plays by itself may be pressing one of its keys just now.
            Rig.Until(() => Vector3.Distance(part.homePos, part.obj.LocalPosition) < 1e-3f, seconds: 1);
        });

        Shop.Until(() => GameFlow.Instance!.bill.Up);
        Assert.Equal((level.index + 1, 0, 0), (Save.Data.job, level.stats.mistakes, Watchdog.WatchdogFires));
        Assert.True(Economy.Cash > cash);
        Assert.Equal(level.parts.Count(part => part.wasBroken), level.stats.replaced);
        // Warnings and errors in the log fail the job even when it was finished, and their texts
        // appear in the failure.
        Assert.Empty(Rig.Lines.Where(line => line.Level != LogLevel.Info).Select(line => line.Text));

        // A device that has come alive may leave a lamp on and a record turned.
        IEnumerator LookBeforeTheFinale()
        {
            while (level.phase != Phase.Done)
                yield return null;
            astray = [.. level.parts.Where(part => part.Glows() || Maths.Angle(part.homeQuat, part.obj.LocalRotation) > 0.5f)
                .Select(part => part.Id)];
        }
    }

    /// <summary>In each window the player has other habits. Pictures for later, such as the album's, are drawn in the first.</summary>
    [Theory]
    [MemberData(nameof(Jobs))]
    public void EveryJobIsPlayedThroughInEveryWindow(int job)
    {
        // Each window is a game of its own. Window 0 is played plainly, 1 holds the screws, 2
        // pries, and 3 holds the screws and follows whims. The whims are seeded with the job, so a
        // failure can be repeated.
        foreach (var (i, (width, height)) in Windows.Index())
        {
            Rig.Run(new NoWindow(width, height) { Unseen = i > 0 }, () =>
            {
                var level = Launch(job);
                PlayToTheEnd(level, new ScriptedPlayer(level)
                {
                    SkipsCleaning = true,
                    HoldsScrews = i % 2 == 1,
                    Pries = i == 2,
                    Whim = i == 3 ? new Random(job) : null,
                });
            });
        }
    }

    /// <summary>In so long a frame a short wait is over within the pass that began it: a loop round one would never end.</summary>
    [Theory]
    [MemberData(nameof(Jobs))]
    public void EveryJobIsPlayedThroughAtTenFramesASecond(int job) => Rig.Run(() =>
    {
        var level = Launch(job);
        // Set only after the launch, so the startup steps still run at the usual pace.
        Clock.FixedStep = 0.1f;
        PlayToTheEnd(level, new ScriptedPlayer(level) { SkipsCleaning = true });
    });

    [Theory]
    [MemberData(nameof(Jobs))]
    public void EveryJobIsPlayedThroughWithTheMouse(int job) => Rig.Run(() =>
    {
        var level = Launch(job);
        PlayToTheEnd(level, new ScriptedPlayer(level, new Fingertip(mouse: true)));
    });

    [Theory]
    [InlineData(3, "tear")]
    [InlineData(3, "work")]
    [InlineData(4, "build")]
    public void AJobLeftInTheMiddleStandsAsItWasAndCanBeFinished(int job, string step) => Rig.Run(() =>
    {
        var level = LaunchWithStory(job);
        // Stops only with an empty repair bench, so no part is in the middle of a repair when the
        // game is left. The progress asked for differs by step: half of the parts to tear out,
        // rounded down (3 of 7), one part whose dirt is gone, or three refits.
        Play(new ScriptedPlayer(level), enough: () => level.StepNow == step && level.RepairBench.benchPart == null && step switch
        {
            "tear" => level.Order.TornOut >= level.Order.TearCount / 2,
            "work" => level.parts.Exists(part => part.dirtClean && part.dirt != null),
            _ => level.Moves.Refits >= 3,
        });
        // Wherever it has come to stand, the next start shows it in the middle of the stage.
        level.View.ComeHome();
        Rig.Seconds(2);
        var (before, summary) = (Standing(level), level.Memory.MemoryCheck());

        Rig.Restart();
        // The old level went with the restart, so the variable must point to the new one before
        // anything is compared.
        level = Shop.Open().Level!;
        Rig.Seconds(1);
        Assert.Equal((job, step, summary), (level.index, level.StepNow, level.Memory.MemoryCheck()));
        // Parts are paired by their order in the list. The state text begins with the part's id,
        // so a changed order would show there.
        foreach (var (was, now) in before.Zip(Standing(level)))
        {
            Assert.Equal(was.state, now.state);
            Near.Equal(was.position, now.position, 0.01f);
            Near.Equal(was.turn, now.turn);
            Near.Equal(was.size, now.size);
        }
        PlayToTheEnd(level, new ScriptedPlayer(level));

        static List<(string state, Vector3 position, Quaternion turn, Vector3 size)> Standing(Level level) => level.parts.ConvertAll(part =>
            ($"{part.Id} {part.inDevice} {Level.NextNeed(part)}", part.obj.Position, part.obj.Rotation, part.obj.WorldScale));
    });

    /// <summary>Before anything is out, and again half way.</summary>
    [Theory]
    [MemberData(nameof(Jobs))]
    public void InEveryJobABlockedPartStaysAndOneThatIsInItsWayIsShown(int job) => Rig.Run(() =>
    {
        var level = Launch(job);
        Rig.Seconds(1.5);
        Refused(level);
        // Goes on with whatever can be removed until half are out, rounded down: with nine to tear
        // out it stops at four.
        while (level.Order.TornOut < level.Order.TearCount / 2)
            level.TakeOut(level.parts.Find(level.Order.CanRemove)!.Id);
        Rig.Seconds(3);
        Refused(level);
    });

    /// <summary>
    /// Finds a point where a tap would be refused, taps it, and checks what the game shows, what it
    /// charges, and that no part has come out.
    /// </summary>
    static void Refused(Level level)
    {
        var (out0, slips) = (level.Order.TornOut, level.stats.mistakes);
        // A grid of 20 by 20 points, 12 apart, round the middle of the device: offsets run from
        // -120 to 108 each way.
        var grid = Enumerable.Range(0, 400).Select(i => level.Hints.DeviceScreenCentre() + 12 * new Vector2(i % 20 - 10, i / 20 - 10));
        // TapOutcome foretells a tap, and "slip:" marks one on a blocked part. If no point gives
        // that, the result is the default (0, 0) and there is nothing to check.
        var at = grid.FirstOrDefault(point => level.Picking.TapOutcome(point.X, point.Y, old: false).StartsWith("slip:"));
        // The first job begins with a lesson, which takes no taps while it shows the screwdriver.
        if (at == default || level is { index: 0, Lock.InputLocked: true })
            return;
        var blocked = level.Picking.AimAt(at.X, at.Y).part!;
        int lines = level.hud.headline.Count;
        Touches.Tap(at);
        Rig.Until(() => level.parts.Exists(part => part.Glows()) || HasNewLesson(), seconds: 2);
        if (!HasNewLesson())
        {
            var shown = level.parts.FindAll(part => part.Glows());
            // Glowing parts must all be free ones on the way to the blocked part. At least one has
            // to be in sight, unless the game is itself seeking one.
            Assert.Subset(level.Order.FreeOnWay(blocked).ToHashSet(), shown.ToHashSet());
            Assert.True(shown.Exists(part => !level.Sight.IsHidden(part)) || level.Refusals.Sought != null, $"{shown.Ids()} is out of sight");
        }
        Rig.Seconds(2);
        // A refusal costs a mistake only if the part has to come out or needs work. A tap on a
        // sound part that can stay in is refused without charge.
        int wrong = level.Order.TearSet.Contains(blocked) || Level.HasIssue(blocked) ? 1 : 0;
        Assert.Equal((slips + wrong, out0), (level.stats.mistakes, level.Order.TornOut));

        // One that begins meanwhile has the say.
        bool HasNewLesson() => level.hud.headline.Lesson != null && level.hud.headline.Count > lines;
    }

    /// <summary>Whatever is done to the screen, nothing sticks, nothing is lost, and the job can still be finished.</summary>
    [Theory]
    [MemberData(nameof(Jobs))]
    [InlineData(23, 147)] // leaves a lens where the projector will stand
    public void AJobSurvivesRandomTouches(int job, int? seed = null) => Rig.Run(() =>
    {
        var level = Launch(job);
        // The seed is fixed by the case, so the same touches come again on each run.
        var dice = new Random(seed ?? job);
        level = Scribble(level, dice);
        Play(new ScriptedPlayer(level), enough: () => level.Order.TornOut >= level.Order.TearCount / 2);
        level = Scribble(level, dice);
        Play(new ScriptedPlayer(level), enough: () => level.StepNow == "build");
        level = Scribble(level, dice);

        var player = new ScriptedPlayer(level);
        Play(player);
        Assert.True(player.Finished);
        Assert.Empty(Rig.Lines.Where(line => line.Level != LogLevel.Info).Select(line => line.Text));
    });

    /// <summary>The job on the bench afterwards: who picks another language in the settings gets it anew.</summary>
    static Level Scribble(Level level, Random dice)
    {
        var fingers = new TouchScreen.Finger?[3];
        for (int move = 0; move < 400 && level.alive && !level.RepairBench.taskOpen; move++)
        {
            // Eight moves in ten go to the first finger, the rest to the second or third.
            int which = dice.Next(10) < 8 ? 0 : dice.Next(1, 3);
            var aim = level.parts[dice.Next(level.parts.Count)];
            // Half of the rolls (4 to 7) aim at a part. The others aim at a random point, the
            // screwdriver, a seat or a hole, one in eight each.
            var at = dice.Next(8) switch
            {
                0 => new Vector2(level.world.w * dice.NextSingle(), level.world.h * dice.NextSingle()),
                1 => level.world.Project(level.driver!.AlongTool(0.6f)),
                2 => level.OverSeat(aim.Id),
                3 => level.world.Project(level.Marks.Ghosts.HoleAt(aim)) + Screwdriver.DriverTipOffset,
                _ => level.At(aim.Id),
            };
            // A finger that is up is pressed. One that is down is lifted if it is an extra one;
            // the first finger is lifted or dragged with equal chance.
            if (fingers[which] is not { Pressed: true } finger)
                fingers[which] = Touches.Press(at);
            else if (which > 0 || dice.Next(2) == 0)
                finger.Up();
            else
                finger.To(at, dice.Next(1, 10));
            // Three times in four the next move follows at once; otherwise up to 49 frames pass,
            // so touches meet animations at many stages.
            Rig.Frames(dice.Next(4) == 0 ? dice.Next(50) : 0);
            if (which > 0 && dice.Next(4) > 0)
                fingers[which]!.Up();
        }
        foreach (var finger in fingers)
            finger?.Up();

        // The cash display, the ticket and its gear are buttons too.
        Rig.Frames(2);
        // A stray tap may have opened one of these, and the player that comes next needs the bench
        // uncovered.
        var flow = GameFlow.Instance!;
        flow.shop.Close();
        flow.album.Close();
        flow.settings.Close();
        flow.sheet.SetOpen(false);
        return BenchGame.Instance!.Level!;
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void WithoutADisplayTheGamePlaysItsJobAndSaysHowThatWent(bool jammed, int exitCode) => Rig.Run(120, 213, () =>
    {
        App.RunSteps(Startup.WithStory);
        // A flow that is locked for good keeps the job from going on, which must end in exit code
        // 1 and a picture of where it stuck.
        if (jammed)
            BenchGame.Instance!.Flow = new StandInFlow { Locked = () => true };
        string folder = Files.InData("pictures");
        Routines.Start(UnseenPlay.Play(folder));
        Rig.Until(() => App.QuitRequested, seconds: 600);

        Assert.Equal(exitCode, App.ExitCode);
        // Directory.GetFiles promises no order, so the names are sorted. The pattern then checks
        // the sequence of the pictures, with cleaning and puzzle allowed either way round.
        string pictures = string.Join(" ", Directory.GetFiles(folder).Select(Path.GetFileName).Order());
        Assert.Matches(jammed
            ? "start.*stuck"
            : "comic.*customer.*start.*unscrewing.*apart.*(cleaning.*puzzle|puzzle.*cleaning).*fitting.*finished.*done.*bill", pictures);
    });
}
