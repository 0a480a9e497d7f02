namespace Velmora.Bench;

// Touches that belong to the dock, or to a cleaning or painting tool.
public sealed partial class Level
{
    /// <summary>From the finger to the tip of the tool that it holds.</summary>
    public const float TOOL_DX = -40, TOOL_DY = -96;

    const float ToolReach = 52;

    /// <summary>A stroke is under way; it is made with the tool in hand, not with the bare finger.</summary>
    public bool scrubMode, toolHeld;

    /// <summary>The finger that the dock has taken; -1 for none.</summary>
    int uiPtr = -1;

    bool BenchToolOut => Cleaning || Refinishing;

    /// <summary>True when the touch is the dock's or a tool's.</summary>
    public bool ToolDown(float x, float y)
    {
        if (ui?.Down(g.id, x, y) == true)
        {
            g.mode = Mode.None;
            uiPtr = g.id;
            return true;
        }

        var (tipX, tipY) = (x + TOOL_DX, y + TOOL_DY);
        if (BenchToolOut)
        {
            cleanTouchAt = time;
            if (!ToolHit(x, y))
                return scrubMode;
            PickToolUp();
            NewToolStartSfx();
            RefinishPickUp();
            NoteRub(tipX, tipY, fresh: true);
            ScrubAt(tipX, tipY, place: true, streak: false);
            return scrubMode;
        }

        if (phase != Phase.Style || !PaintLoaded() || !ToolHit(x, y))
            return false;
        PickToolUp();
        stylePart?.coat?.Lift();
        paintHasP = false;
        ToolOn(tipX, tipY, inner, null);
        return true;
    }

    void PickToolUp()
    {
        toolHeld = scrubMode = true;
        g.dragPart = null;
        g.mode = Mode.None;
        GameAudio.Play("lift");
    }

    public bool ToolMove(float x, float y)
    {
        if (uiPtr != -1)
        {
            ui?.Move(uiPtr, x, y);
            return true;
        }
        if (!scrubMode)
            return false;

        var finger = new Vector2(x, y);
        var toTip = toolHeld ? new Vector2(TOOL_DX, TOOL_DY) : Vector2.Zero;
        var tip = finger + toTip;
        if (phase == Phase.Style && toolHeld)
            PaintPath(tip.X, tip.Y);
        else
            Stroke(g.Last + toTip, tip);
        if (toolHeld)
            ToolFollow(tip.X, tip.Y);
        g.Last = finger;
        return true;
    }

    /// <summary>Scrubs along a move in even steps, so that a quick stroke leaves no gaps.</summary>
    void Stroke(Vector2 from, Vector2 to)
    {
        var length = Vector2.Distance(from, to);
        var samples = phase == Phase.Style ? 1 : StrokeSamples(length / ScrubStepPx());
        stampShare = OldCleanFeel ? 1 : MathF.Min(MoveTouches(length), 8) / samples;
        NoteRub(to.X, to.Y, fresh: false);
        for (var i = 1; i <= samples; i++)
        {
            var at = Vector2.Lerp(from, to, i / (float)samples);
            ScrubAt(at.X, at.Y, place: i == samples, streak: true);
        }
    }

    static int StrokeSamples(float steps) => float.IsFinite(steps) ? (int)Maths.Clamp(MathF.Ceiling(steps), 1, OldCleanFeel ? 8 : 28) : 1;

    public bool ToolUp(float x, float y)
    {
        if (uiPtr != -1 && uiPtr == g.id)
        {
            uiPtr = -1;
            ui?.Up(g.id, x, y);
            return true;
        }

        var painting = phase == Phase.Style && scrubMode && toolHeld;
        if (painting)
            PaintFlush();
        stylePart?.coat?.Lift();
        if (painting)
            PaintLiftFinish();

        if (!scrubMode)
        {
            if (phase == Phase.Style && g.mode == Mode.Pending && Vector2.Distance(g.Start, new Vector2(x, y)) < RestSlop)
                PeelAt(x, y);
            return false;
        }
        scrubMode = false;
        RefinishLetGo();
        toolHeld = false;
        return true;
    }

    public bool ToolHit(float x, float y)
    {
        var rig = phase == Phase.Style ? paintT : skinNow != null ? skinRig : RigOf(cleanTool);
        if (rig is not { visible: true })
            return false;
        if (Vector2.Distance(world.Project(rig.outer.Position), new Vector2(x, y)) < ToolReach)
            return true;
        return rig != paintT && ToolDrawn(rig) is var drawn && x >= drawn.X && x < drawn.XMax && y >= drawn.Y && y < drawn.YMax;
    }

    /// <summary>A finger that lands on the tool while another still turns the part takes the tool again, instead of pinching.</summary>
    public bool RetakeTool(float x, float y) =>
        ptrs.ContainsKey(turnId) && g.id == -1 && phase != Phase.Style && BenchToolOut && ToolHit(x, y);
}
