namespace Velmora.Bench;

// Moves that the first job shows rather than names: the screwdriver's, the brush's, and turning the dirt up.
public sealed partial class Hints
{
    enum BrushDemo { NotYet, Showing, Over }

    public readonly Demo demo = new();

    BrushDemo brushDemoState;

    /// <summary>Seconds for which the moment has been right for the brush's demo.</summary>
    float brushDemoT;
    Part? brushDemoPart, dirtyUpSeen;
    string? brushDemoLine;

    public bool DemoOn => demo.on;
    public bool DemoDone => demo.done;
    public bool BrushLessonOn => brushDemoState == BrushDemo.Showing;

    public void TickTeach20(float dt)
    {
        if (level.Hands.scrubMode)
            dirtySide = null;
        if (level.index == 0)
        {
            TickDirtyUp();
            TickBrushDemo(dt);
        }
        Ghosts.TickSeatGhost();
        hud.BadgeBlink = false;
    }

    /// <summary>The screwdriver flies to the screw, turns on it and flies back. The screw stays in for the player.</summary>
    public async TweenTask DriverDemo(Part screw, string line)
    {
        if (level.driver is not { } driver || demo.on || demo.done)
            return;
        // A finger takes it by the handle; a cursor leads its tip.
        var home = world.Project(driver.AlongTool(Input.ByMouse ? 0 : 0.7f));
        (demo.on, demo.done, demo.posed, demo.x, demo.y) = (true, true, true, home.X, home.Y);
        try
        {
            TutLine(line, 8);
            driver.Grab();
            GameAudio.Play("lift");
            await tw.Wait(0.35f);
            if (GoesOn())
                await Fly(() => world.Project(screw.obj.Position) + Screwdriver.DriverTipOffset, 0.95f, arc: 70);
            if (GoesOn())
            {
                TurnScrew(screw);
                await tw.Wait(1.5f);
                TurnScrew(null);
            }
            if (GoesOn())
                await Fly(() => home, 0.75f, arc: 50);
        }
        finally
        {
            if (level.alive && demo.on)
                GameAudio.Play("place");
            EndDriverDemo();
            TutLineOff(line);
        }

        bool GoesOn() => demo.on && level is { alive: true, AtDevice: true } && screw.inDevice;

        TweenTask Fly(Func<Vector2> goal, float seconds, float arc)
        {
            var from = new Vector2(demo.x, demo.y);
            return tw.Run(seconds, k =>
            {
                if (GoesOn() && Vector2.Lerp(from, goal(), k) is var at)
                    (demo.x, demo.y) = (at.X, at.Y - arc * MathF.Sin(MathF.PI * k));
            }, Ease.InOutCubic);
        }
    }

    void TurnScrew(Part? on) => level.Unscrewing.Turning(demo, (demo.onScrew = on) != null);

    /// <summary>It is over, or the player needs no more of it.</summary>
    public void EndDriverDemo()
    {
        TurnScrew(null);
        demo.on = demo.posed = false;
    }

    void TickBrushDemo(float dt)
    {
        if (brushDemoState == BrushDemo.NotYet)
        {
            bool due = level is { Cleaning.On: true, lost: false, Lock.InputLocked: false }
                && level.RepairBench is { benchBusy: false, taskOpen: false }
                && level is { Hands.GestureOn: false, Hands.Touching: false, Hands.toolHeld: false }
                && IFlow.Now is { StepReady: true, Cinematic: false };
            brushDemoT = due ? brushDemoT + dt : 0;
            if (brushDemoT >= 0.7f)
                StartBrushDemo();
        }
        else if (BrushLessonOn
            && (level.RepairBench.benchPart != brushDemoPart || !level.Cleaning.On || level.lost || level.Hands.toolHeld
                || level.Hands.scrubMode))
        {
            Pointer.Hide();
            BrushDemoOver();
        }
        else if (BrushLessonOn && level.Cleaning.Pose.ToolScreen() is { } tool)
        {
            var way = world.Project(Level.WorldBounds(brushDemoPart!).Centre) - tool;
            // A tool that lies on its part is shown to rub upwards.
            var shown = way.Y > -60 && !ToolLiesBeside ? new Vector2(0.3f * way.X, -140) : way;
            Pointer.PointAt(tool.X, tool.Y, null, "drag", shown, full: true);
            // Hands on a mouse take longer to begin, and the words stay until they do.
            if (Input.ByMouse)
                HoldLine(brushDemoLine!, 0.3f);
        }
    }

    void StartBrushDemo()
    {
        (brushDemoState, brushDemoT, brushDemoPart) = (BrushDemo.Showing, 0, level.RepairBench.benchPart);
        brushDemoLine = level.Cleaning.cleanTool == "sponge"
            ? Lang.T("Lesson/DRAG_The_Sponge_Over_The_Dirt", "DRAG the sponge over the dirt")
            : Lang.T("Lesson/DRAG_The_Brush_Over_The_Dirt", "DRAG the brush over the dirt");
        TutLine(brushDemoLine, 6.5f);
    }

    public void BrushDemoOver()
    {
        brushDemoState = BrushDemo.Over;
        if (brushDemoLine != null)
            TutLineOff(brushDemoLine);
    }

    /// <summary>A small part that lands with its dirt underneath is turned over, once.</summary>
    void TickDirtyUp()
    {
        if (level.RepairBench.benchPart == dirtyUpSeen || level.RepairBench.benchPart is not { busy: false } part
            || level.RepairBench.benchBusy || level.RepairBench.taskOpen)
            return;
        dirtyUpSeen = part;
        if (!part.kept && !part.def.housing && level.Cleaning.BenchDirt is { clean: false } layer && DirtFacing(part, layer) < -0.3f)
            TurnDirtUp();
    }

    /// <summary>The holder turns, so that the part stays in its middle; this takes over from any turn that it has just begun.</summary>
    void TurnDirtUp()
    {
        const float Seconds = 0.5f;
        var (holder, from, axis) = (level.RepairBench.Bench(), level.RepairBench.Bench().Rotation, world.cam.Node.Up);
        level.View.TakeOverTurn(Seconds);
        level.Cleaning.Turning.StopTurning();
        tw.Run(Seconds, k => holder.Rotation = Maths.AngleAxis(180 * k, axis) * from, Ease.InOutCubic);
    }
}
