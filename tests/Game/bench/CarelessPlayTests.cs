using Velmora.MiniGames;

namespace GameTests;

/// <summary>
/// The scripted player works, and is disturbed and cut off again and again. VELMORA_SEEDS=N plays N seeds of each job, the first of them
/// VELMORA_FIRST_SEED.
/// </summary>
public class CarelessPlayTests
{
    const int MostRounds = 60;

    /// <summary>Stage units.</summary>
    const float MostAside = 150;

    static IEnumerable<int> Seeds => Enumerable.Range(Number("VELMORA_FIRST_SEED") ?? 0, Number("VELMORA_SEEDS") ?? 1);

    public static TheoryData<int> BoxSeeds => [.. Seeds];

    public static IEnumerable<object[]> JobsAndSeeds =>
        from seed in Seeds from job in (IEnumerable<int>)WholeJobTests.Jobs() select new object[] { job, 100 * seed + job };

    static int? Number(string variable) => int.TryParse(Environment.GetEnvironmentVariable(variable), out int number) ? number : null;

    [Theory]
    [MemberData(nameof(JobsAndSeeds))]
    public void NothingSticksOrGetsLostAndTheJobCanBeFinished(int job, int seed) => Rig.Run(() =>
    {
        Save.Data.job = job;
        PlayCarelessly(Launch(), new Random(seed));
        // While Done waits, a careless tap may have opened the shop or the album over it.
        Shop.Flow.shop.Close();
        Shop.Flow.album.Close();
        Shop.Until(() => Save.Data.job == job + 1);
        NothingWasWarnedOf();
    });

    /// <summary>What the game's first devices lack: a base that needs work, a hinged lid, and batteries that may swap seats.</summary>
    [Theory]
    [MemberData(nameof(BoxSeeds))]
    public void SoWithABaseThatGoesToTheBenchAHingeAndTwins(int seed) => Rig.Run(() =>
    {
        MediaSettings.Answer();
        var level = TestBench.Open(6, record =>
        {
            foreach (int side in new[] { -1, 1 })
            {
                record.parts.Add(BoxDevice.Part($"cell{side}", new(0, 0.55f, 2.6f * side), new(3, 0.5f, 0.6f), Vector3.Up, "lid")
                    .With(cell => cell.name = "battery"));
                record.Part("base").after.Add($"cell{side}");
            }
        }, "swing: ['lid:1,0,0:70:0,1.1,-3'], tasks: [{part: 'base', tool: 'brush'}, {part: 'board', game: 'tape'}]");
        PlayCarelessly(level, new Random(seed));
        NothingWasWarnedOf();
    });

    static void PlayCarelessly(Level level, Random dice)
    {
        int job = level.index;
        string ids = level.parts.Where(part => !FoundItems.IsFound(part)).Ids();
        bool won = false;
        level.onWin += () => won = true;
        for (int round = 0; round < MostRounds && level.phase != Phase.Done; round++)
        {
            var careless = new CarelessPlayer(level, dice);
            WorkDisturbed(level, careless, dice);
            if (level.Memory.onRemember != null && level.phase != Phase.Done && dice.Next(6) == 0)
            {
                careless.Deeds.Add("quit");
                bool nothingLeft = level is { phase: Phase.Style, StyleLeft: false }
                    || (level.Assembling && level.parts.TrueForAll(static part => part.inDevice || part.busy));
                Rig.Restart();
                level = Launch();
                Assert.Equal(0, Rig.CountLogged("could not be brought back"));
                if (Save.Data.job != job)
                {
                    // Who quits right after the last touch comes back to a job that ends by itself.
                    Assert.True(nothingLeft, $"the job was over too early, after {string.Join(", ", careless.Deeds)}");
                    return;
                }
                level.onWin += () => won = true;
            }
            if (ComesToRest(level) && Faults(level).ToList() is [_, ..] faults)
                Assert.Fail($"round {round}: {string.Join("; ", faults)}\nafter {string.Join(", ", careless.Deeds)}");
        }

        var player = new ScriptedPlayer(level) { SkipsCleaning = true };
        var playing = Routines.Start(player.Play());
        Rig.Until(() => playing.Done || won, seconds: 600);
        Assert.True(won, player.Failure);
        Assert.Equal(ids, level.parts.Where(part => part.inDevice).Ids());
    }

    /// <summary>The test box is not made in the workshop, which bakes the finales.</summary>
    static void NothingWasWarnedOf() => Assert.Empty(Rig.Lines
        .Where(line => line.Level != LogLevel.Info && !line.Text.StartsWith("[explode] testbox: no baked")).Select(line => line.Text));

    static Level Launch()
    {
        var flow = Shop.Open();
        flow.game.autoNext = false;
        return flow.Level!;
    }

    /// <summary>False when a puzzle or the finale has taken over, or a panel covers the bench, which then stands still as it is.</summary>
    static bool ComesToRest(Level level)
    {
        bool TakenOver() => MiniGames.IsOpen || level.phase == Phase.Done || BenchGame.Instance!.Frozen;

        Rig.Seconds(2.5);
        Rig.Until(() => TakenOver() || !(level.Busy || level.RepairBench.benchBusy || level.tw.Busy || level.Hints.Nudging));
        return !TakenOver();
    }

    /// <summary>One or two deeds at a time fall into the scripted player's moves; at the end all hands let go at once.</summary>
    static void WorkDisturbed(Level level, CarelessPlayer careless, Random dice)
    {
        var finger = new Fingertip(mouse: dice.Next(3) == 0);
        var work = Routines.Start(new ScriptedPlayer(level, finger) { HoldsScrews = dice.Next(3) == 0, Pries = dice.Next(3) == 0 }.Play());
        Rig.Frames(dice.Next(30, 400));
        if (dice.Next(2) == 0)
        {
            work.Stop();
            CarelessPlayer.LetGo(finger);
        }
        for (int deeds = dice.Next(1, dice.Next(4) == 0 ? 60 : 8); deeds > 0; deeds--)
        {
            var deed = Routines.Start(careless.Fidget());
            if (dice.Next(4) == 0)
            {
                Rig.Frames(dice.Next(20));
                var second = Routines.Start(careless.Fidget(beside: true));
                Rig.Until(() => second.Done);
            }
            Rig.Until(() => deed.Done);
            Rig.Frames(dice.Next(15));
        }
        work.Stop();
        CarelessPlayer.LetGo(finger);
        careless.LetGo();
    }

    /// <summary>What is wrong with a bench that has been left alone for a while.</summary>
    static IEnumerable<string> Faults(Level level)
    {
        if (Watchdog.WatchdogFires > 0)
            yield return "the watchdog: " + Watchdog.WatchdogLast;
        if (level.Hands.HandsBusy || level.Hands.GestureOn || level.Unscrewing.Holding || level.Hands.Scrubbing
            || level.Hands.backPart != null)
            yield return "a hand is still at work";
        if (level.View.zoom is < 0.7f or > 2.4f)
            yield return $"the zoom is {level.View.zoom}";
        var (shown, size) = level.RepairBench.benchPart is { } onBench
            ? (level.RepairBench.Bench(), level.RepairBench.BenchFit(onBench)) : (level.device, level.View.baseScale);
        // The style step moves the device up, clear of its card.
        var middle = level.world.anchor + (level.phase == Phase.Style ? level.View.reachOff : Vector3.Zero);
        // While parts come and go the device stays where it is, and what is left of it may stand a little aside.
        var (here, there) = (level.world.Project(shown.Position), level.world.Project(middle));
        // So does what the wheel has brought nearer, so that the cursor stays on it.
        if (level.View.StandsAside || (shown == level.device && level.phase == Phase.Work && Vector2.Distance(here, there) < MostAside))
            middle = shown.Position;
        if (!shown.Active || !StandsAt(shown, new Xf(middle, shown.Rotation, size * level.View.zoom)))
            yield return $"the {shown.Name} stands at {here} instead of {there}, or in another size";
        foreach (var part in level.parts.Where(part => part.inDevice || level.RepairBench.benchPart == null
            || part == level.RepairBench.benchPart))
        {
            foreach (string fault in Faults(level, part))
                yield return $"{part} {fault}";
        }
    }

    static IEnumerable<string> Faults(Level level, Part part)
    {
        bool loose = !part.inDevice && part != level.RepairBench.benchPart;
        var due = loose ? level.Mat.DeskXf(part) : part.inDevice ? level.DeviceXf(part, approach: false) : level.RepairBench.BenchXf(part);
        if (!StandsAt(part.obj, due))
            yield return $"is at {part.obj.Position} in size {part.obj.WorldScale.X}, not at {due.pos} in {due.scale}";
        bool hinted = part == level.Hints.idleHinted || level.Hints.alsoHinted.Contains(part) || level.Hints.ButtonHintedAll.Contains(part);
        if (!hinted && part.renderers.Exists(renderer => renderer.Overrides.IsSet(Cues.EmissiveId)))
            yield return "still glows";
        if (!loose)
            yield break;

        var (world, spot) = (level.world, part.spot!);
        var at = world.Project(level.PartCentre(part));
        float top = level.hud.FreeFrom(at.X, at.X);
        if (!part.obj.ActiveInScene || !new Rect(0, top, world.w, world.h - top).Contains(at))
            yield return $"is out of sight, at {at} of {world.w} x {world.h}";
        float dishRadius = (world.screwBox.maxX - world.screwBox.minX) / 2;
        if (part.screw && Vector2.Distance(part.obj.Position.XZ, world.ScrewBoxCentre.XZ) > dishRadius)
            yield return "is not in the dish";
        var met = level.Mat.deskOrder.Where(other => other != part).Select(other => other.spot!)
            .Where(other => other.baseY == spot.baseY && other.y <= spot.y && Mat.OverlapDepth(spot, other) > 0);
        if (MathF.Abs(spot.y - met.Select(under => under.y + under.h + level.Mat.StackGap).Append(0).Max()) > 0.01f)
            yield return "floats, or lies in another part";
    }

    static bool StandsAt(Node node, Xf due) =>
        Vector3.Distance(node.Position, due.pos) < 0.02f && Maths.Angle(node.Rotation, due.quat) < 0.5f
        && MathF.Abs(node.WorldScale.X / due.scale - 1) < 0.01f;
}
