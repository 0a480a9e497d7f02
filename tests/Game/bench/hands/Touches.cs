/*
 * Turns stage points into finger input and runs frames after each step, so that the game has
 * reacted when a call returns. Press gives a finger that To, By and Rest hand on, and Up ends the
 * chain. Points stay in stage units until World.ToScreen converts them for TouchScreen, so a
 * BenchGame must be running.
 */
namespace GameTests;

/// <summary>A test's fingers on the simulated screen, in stage points. Each call runs the frames that it takes.</summary>
static class Touches
{
    static BenchWorld World => BenchGame.Instance!.World;

    /// <summary>A place at which a finger takes nothing.</summary>
    public static Vector2 BareMat => new(60, 690);

    public static Vector2 At(this Level level, string id) =>
        level.byId[id] is { screw: true } screw ? World.Project(screw.obj.Position) : level.Picking.GrabPoint(level.byId[id]);

    /// <summary>Where the finger must be for the part that it carries to hang over its seat.</summary>
    public static Vector2 OverSeat(this Level level, string id) =>
        World.Project(level.SeatCentre(level.byId[id])) + new Vector2(0, Carrying.LIFT_PX);

    public static TouchScreen.Finger Press(Vector2 at)
    {
        var finger = TouchScreen.Press(World.ToScreen(at));
        Rig.Frames();
        return finger;
    }

    public static TouchScreen.Finger To(this TouchScreen.Finger finger, Vector2 goal, int frames = 6)
    {
        // The start is fixed once, so four frames stand at 1/4, 2/4, 3/4 and then exactly on the
        // goal.
        var from = finger.Position;
        for (int frame = 1; frame <= frames; frame++)
        {
            finger.MoveTo(Vector2.Lerp(from, World.ToScreen(goal), frame / (float)frames));
            Rig.Frames();
        }
        return finger;
    }

    public static TouchScreen.Finger By(this TouchScreen.Finger finger, float dx, float dy, int frames = 6) =>
        finger.To(World.ToStage(finger.Position) + new Vector2(dx, dy), frames);

    public static TouchScreen.Finger Rest(this TouchScreen.Finger finger, double seconds)
    {
        Rig.Seconds(seconds);
        return finger;
    }

    public static void Up(this TouchScreen.Finger finger)
    {
        finger.Lift();
        Rig.Frames();
    }

    public static void Tap(Vector2 at) => Press(at).Up();

    public static void DoubleTap(Vector2 at)
    {
        Tap(at);
        Tap(at);
    }

    public static TouchScreen.Finger TakeDriver(this Level level)
    {
        Rig.Seconds(0.4);
        var finger = Press(World.Project(level.driver!.AlongTool(0.6f)));
        Assert.True(level.Screwdriver.DriverOn);
        return finger;
    }

    /// <summary>
    /// The driver's tip hangs off the finger by DriverTipOffset, so the finger goes to the tip's
    /// goal plus that offset.
    /// </summary>
    public static TouchScreen.Finger TipTo(this TouchScreen.Finger finger, Vector2 tip, int frames = 4) =>
        finger.To(tip + Screwdriver.DriverTipOffset, frames);

    public static void Still(this Level level)
    {
        // Frames run first, so that what was just begun can raise Busy before the wait looks at
        // it.
        Rig.Frames();
        Rig.Until(() => !level.Busy);
    }

    /// <summary>Every sound from now on.</summary>
    public static List<string> Listen()
    {
        // The list is live: it fills while the game plays, so read it after the action.
        var heard = new List<string>();
        GameAudio.Heard += heard.Add;
        return heard;
    }

    public static bool Glows(this Part part) => part.renderers.Exists(renderer => renderer.Overrides.IsSet(Cues.EmissiveId));
}
