/*
 * Plays the game from its startup steps and shoots it on the way: the first job step by step, the
 * flight of found items, and the bench in three window shapes. Moves return tasks, and the scenes
 * run frames through Rig.Until to let the game get to the state that the next step needs. The
 * first and last scenes save labelled files, while the middle one gathers a strip.
 */
using Testing;

namespace Look;

/// <summary>The first job as the game opens it, and each of its steps.</summary>
sealed class BenchJobScene : Exhibit
{
    protected override void Show()
    {
        App.RunSteps(Startup.Steps);
        var bench = BenchGame.Instance!;
        var level = bench.Level!;
        Economy.Set(340);
        bench.Hud.SetCash(340);
        Rig.Seconds(0.3);
        Shoot("start");

        Rig.Until(() => !level.Script.DeviceTurning);
        // Takes off whichever part the hints name next until the cover is out. Each removal has to
        // end before the next hint is asked for.
        while (level.byId["cover"].inDevice)
            Play(level.Moves.Remove(level.Hints.FindHintPart()!));
        Rig.Seconds(1);
        Shoot("open");

        Play(level.Shortcuts.CheatSkipTear());
        Rig.Seconds(1);
        Shoot("badges");

        Play(level.RepairBench.ToBench(level.byId["cover"]));
        var middle = bench.World.Project(bench.World.anchor) + new Vector2(40, 100);
        var finger = TouchScreen.Press(bench.World.ToScreen(middle));
        // The sine goes round a little more than once, as 27 / 4 is 6.75 and a full turn is 6.28,
        // so the finger rubs up to 60 to either side of the middle.
        for (int frame = 0; frame < 28; frame++)
        {
            finger.MoveTo(bench.World.ToScreen(middle + new Vector2(60 * MathF.Sin(frame / 4f), 0)));
            Rig.Frames();
        }
        Shoot("rub");
        finger.Lift();

        Play(level.Shortcuts.CheatSkipStep());
        Play(level.Shortcuts.CheatSkipStep());
        Rig.Until(() => level.Finale.Timeline.finaleT > 0.3f);
        Shoot("done");
    }

    static void Play(TweenTask sequence) => Rig.Until(() =>
    {
        // A found item waits for a tap.
        if (BenchGame.Instance!.Level!.FoundItems.FoundOpen && Clock.Frame % 30 == 0)
            TouchScreen.Tap(Screen.Size / 2);
        return sequence.IsCompleted;
    });
}

/// <summary>What was left in a device that the player has turned on its side: it is shown upright, and flies to the ticket.</summary>
sealed class BenchFoundScene : Exhibit
{
    protected override int StripColumns => 5;

    protected override void Show()
    {
        App.RunSteps(Startup.Steps);
        var bench = BenchGame.Instance!;
        foreach (string key in (string[])["bellclock", "instantcamera", "airfryer"])
        {
            bench.StartJob(Array.IndexOf(bench.order, key));
            var level = bench.Level!;
            Rig.Until(() => !level.Script.DeviceTurning);
            var found = level.parts.Find(FoundItems.IsFound)!;
            // Clears the way to the found item one part at a time, asking for the blockers anew
            // after each removal.
            while (level.Order.Blockers(found).Count > 0)
            {
                var removal = level.Moves.Remove(level.Order.FreeOnWay(found)[0]);
                Rig.Until(() => removal.IsCompleted);
            }
            level.device.Rotation = Maths.AngleAxis(90, level.world.cam.Node.Forward) * level.device.Rotation;
            _ = level.Moves.Remove(found);
            Rig.Until(() => level.FoundItems.FoundOpen);
            Rig.Seconds(1.7);
            AddToStrip();
            Rig.Until(() => !level.FoundItems.FoundOpen);
            // With the picture of the open item these make five, one row per device.
            for (int picture = 0; picture < 4; picture++)
            {
                Rig.Seconds(0.2);
                AddToStrip();
            }
        }
    }
}

/// <summary>The bench in a tall, a broad and a landscape window.</summary>
sealed class BenchWindowsScene : Exhibit
{
    protected override void Show()
    {
        App.RunSteps(Startup.Steps);
        foreach (var (name, width, height) in new[] { ("tall", 380, 844), ("broad", 633, 844), ("landscape", 1200, 844) })
        {
            // Run has scaled only the size that the scene started with, so each new size is
            // multiplied by Scale here.
            Screen.Resize((int)(width * Scale), (int)(height * Scale));
            Rig.Seconds(0.3);
            Shoot(name);
        }
    }
}
