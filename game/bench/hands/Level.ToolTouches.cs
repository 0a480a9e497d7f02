namespace Velmora.Bench;

// Touches that belong to the dock, to a sticker, or to a cleaning or painting tool.
public sealed partial class Level
{
    /// <summary>From the finger to the tip of the tool that it holds.</summary>
    public const float TOOL_DX = -40, TOOL_DY = -96;

    const float ToolReach = 52;

    /// <summary>A stroke is under way; it is made with the tool in hand, not with the bare finger.</summary>
    public bool scrubMode, toolHeld;

    /// <summary>The finger that the dock has taken; -1 for none.</summary>
    int uiPtr = -1;

    /// <summary>From the pointer to the tip of the tool that it holds.</summary>
    public static Vector2 ToolTipOffset => Input.Lift(new Vector2(TOOL_DX, TOOL_DY));

    bool BenchToolOut => Cleaning.On || Refinishing.On;

    /// <summary>True when the touch is the dock's, a sticker's or a tool's.</summary>
    public bool ToolDown(float x, float y)
    {
        if (ui?.Down(g.id, x, y) == true)
        {
            g.mode = Mode.None;
            uiPtr = g.id;
            return true;
        }

        var (tipX, tipY) = (x + ToolTipOffset.X, y + ToolTipOffset.Y);
        if (BenchToolOut)
        {
            Cleaning.Turning.NoteTouch();
            if (!ToolHit(x, y))
                return scrubMode;
            PickToolUp();
            Cleaning.Motors.NewToolStartSfx();
            Refinishing.RefinishPickUp();
            Cleaning.Sounds.NoteRub(new Vector2(tipX, tipY), fresh: true);
            Cleaning.ScrubAt(tipX, tipY, place: true, streak: false);
            return scrubMode;
        }

        if (Styling.StickerDown(x, y))
        {
            g.mode = Mode.None;
            return true;
        }
        if (phase != Phase.Style || !Styling.PaintLoaded() || !ToolHit(x, y))
            return false;
        PickToolUp();
        Styling.BeginStroke();
        Cleaning.Pose.ToolOn(tipX, tipY, inner, null);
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
        if (Styling.StickerTouched)
        {
            if (Styling.StickerDragging || Vector2.Distance(g.Start, new Vector2(x, y)) > RestSlop)
                Styling.MoveTouched(x, y);
            return true;
        }
        if (!scrubMode)
            return false;

        var finger = new Vector2(x, y);
        var toTip = toolHeld ? ToolTipOffset : Vector2.Zero;
        var tip = finger + toTip;
        if (phase == Phase.Style && toolHeld)
            Styling.PaintPath(tip.X, tip.Y);
        else
            Cleaning.Stroke(g.Last + toTip, tip);
        if (toolHeld)
            Cleaning.Pose.ToolFollow(tip.X, tip.Y);
        g.Last = finger;
        return true;
    }

    public bool ToolUp(float x, float y)
    {
        if (uiPtr != -1 && uiPtr == g.id)
        {
            uiPtr = -1;
            ui?.Up(g.id, x, y);
            return true;
        }

        if (Styling.StickerTouched)
        {
            Styling.LetGoOfTouched(x, y);
            return true;
        }

        bool painting = phase == Phase.Style && scrubMode && toolHeld;
        if (painting)
            Styling.PaintFlush();
        Styling.stylePart?.coat?.Lift();
        if (painting)
            Styling.PaintLiftFinish();

        if (!scrubMode)
            return false;
        scrubMode = false;
        if (toolHeld)
            Cleaning.Pose.LetGo(new Vector2(x, y));
        Refinishing.RefinishLetGo();
        toolHeld = false;
        return true;
    }

    public bool ToolHit(float x, float y)
    {
        var rig = Cleaning.Pose.RigNow;
        if (rig is not { visible: true })
            return false;
        if (Vector2.Distance(world.Project(rig.outer.Position), new Vector2(x, y)) < ToolReach
            || Cleaning.Pose.TakesInFlight(new Vector2(x, y), ToolReach))
            return true;
        // A finger takes the paint brush at its hair; a cursor is aimed, and most often at the handle.
        return (rig != Cleaning.Tools.paintT || Input.ByMouse) && Cleaning.Pose.ToolDrawn(rig).Contains(new Vector2(x, y));
    }

    /// <summary>A finger that lands on the tool while another still turns the part takes the tool again, instead of pinching.</summary>
    public bool RetakeTool(float x, float y) =>
        ptrs.ContainsKey(turnId) && g.id == -1 && phase != Phase.Style && BenchToolOut && ToolHit(x, y);
}
