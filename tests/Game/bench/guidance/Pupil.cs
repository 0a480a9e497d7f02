using Testing;

namespace GameTests;

/// <summary>A player who does just what the lessons' hand shows, and nothing more. For use inside <c>Rig.Run</c>.</summary>
sealed class Pupil(Level level, bool mouse)
{
    readonly Fingertip finger = new(mouse);

    /// <summary>Remembers from move to move which of them were in vain.</summary>
    ScriptedPlayer? alone;

    /// <summary>The hand or the zoom's arrows are on the stage.</summary>
    public static bool Taught => Pointer.Pointing || Pointer.PinchAt != null;

    public static Level Launch(int job, bool mouse = false)
    {
        Save.Data.job = job;
        App.RunSteps(Startup.Steps);
        if (mouse)
            Input.ReportMouseMove(new Vector2(5, 5));
        return BenchGame.Instance!.Level!;
    }

    public static void Run(System.Collections.IEnumerator move)
    {
        var running = Routines.Start(move);
        Rig.Until(() => running.Done, seconds: 600);
    }

    /// <summary>Waits as long as a lesson may take to come up.</summary>
    public void Look()
    {
        Rig.Until(() => level.phase == Phase.Done || level.RepairBench.taskOpen || level.FoundItems.FoundOpen
            || !(level.Busy || level.Script.DeviceTurning));
        Rig.Seconds(level.time < 3 ? 2.5 : 1);
        Rig.Until(() => !level.Hints.DemoOn);
        Rig.Seconds(0.4);
    }

    /// <summary>Where the lessons are silent, the scripted player makes one move.</summary>
    public void GoOnAlone()
    {
        int asked = 0;
        alone ??= new ScriptedPlayer(level, finger);
        Run(alone.Play(enough: () => asked++ > 0));
        if (alone.Failure != null)
            throw new InvalidOperationException(alone.Failure);
    }

    public void Follow()
    {
        var (at, way) = (Pointer.Target, Pointer.DragBy);
        if (Pointer.PinchAt is { } middle)
        {
            Zoom(middle);
            return;
        }
        switch (Pointer.Gesture)
        {
            case "drag" or "turn":
                Run(finger.Press(OnScreen(at)));
                Run(finger.Slide(OnScreen(at + way), 0.8f));
                Run(finger.Lift());
                break;
            case "hold":
                Hold(at);
                break;
            case "doubletap":
                Run(finger.Tap(OnScreen(at)));
                Run(finger.Tap(OnScreen(at)));
                break;
            default:
                Run(finger.Tap(OnScreen(at)));
                break;
        }
        Rig.Seconds(0.8);
    }

    /// <summary>The screwdriver's lesson goes on with the ring, once the tool is in hand.</summary>
    void Hold(Vector2 at)
    {
        Run(finger.Press(OnScreen(at)));
        Rig.Seconds(0.2);
        if (Pointer.ScrewRingAt is { } ring)
            Run(finger.Slide(OnScreen(ring + Screwdriver.DriverTipOffset), 0.5f));
        Rig.Seconds(1.2);
        Run(finger.Lift());
    }

    void Zoom(Vector2 middle)
    {
        if (mouse)
        {
            finger.Mouse.Wheel(2);
        }
        else
        {
            var second = new Fingertip();
            Run(finger.Press(OnScreen(middle - new Vector2(50))));
            Run(second.Press(OnScreen(middle + new Vector2(50))));
            Run(second.Slide(OnScreen(middle + new Vector2(80)), 0.4f));
            second.LetGo();
            Run(finger.Lift());
        }
        Rig.Seconds(0.8);
    }

    Vector2 OnScreen(Vector2 stage) => level.world.ToScreen(stage);
}
