namespace Velmora.Bench;

// A press that is the dock's, a sticker's or a tool's, until it is let go.
public sealed partial class BenchHands
{
    /// <summary>From the finger to the tip of the tool that it holds.</summary>
    const float TOOL_DX = -40, TOOL_DY = -96;

    /// <summary>A stroke is under way, and so the tool is in the hand.</summary>
    public bool scrubMode { get; private set; }
    public bool toolHeld => scrubMode;

    /// <summary>What there was of the work as the stroke began.</summary>
    float workThen;

    /// <summary>When the last stroke ended that did some of the work, and the same put off by those that followed it in vain.</summary>
    double tookAt = float.NegativeInfinity, workedAt = float.NegativeInfinity;

    /// <summary>From the pointer to the tip of the tool that it holds.</summary>
    public static Vector2 ToolTipOffset => Input.Lift(new Vector2(TOOL_DX, TOOL_DY));

    /// <summary>
    /// A stroke did some of the work, and the next ones follow at once, this one too. It may have been the last that this side needed, which no hand
    /// notices so soon.
    /// </summary>
    bool RubsToAndFro => g.t - workedAt < Cleaning.RubsOnMs + StallMs;

    /// <summary>Falls with each bit that is cleaned or painted. What is sanded and sprayed isn't measured.</summary>
    float WorkLeft => level.phase == Phase.Style ? -(level.Styling.stylePart?.style.coat?.Recoloured ?? 0) : level.Cleaning.BenchDirt?.Amount() ?? 0;

    /// <summary>False where there is no taker, and so a part may have the press.</summary>
    bool GiveTo(Taker taker, Vector2 at)
    {
        g.taker = taker;
        switch (taker)
        {
            case Taker.Dock:
                Dock.ui!.Down(g.id, at.X, at.Y);
                break;
            case Taker.Sticker:
                level.Styling.Sticking.StickerDown(at.X, at.Y);
                break;
            case Taker.Work or Taker.Tool:
                TakeTool(at);
                break;
        }
        return taker != Taker.None;
    }

    void TakeTool(Vector2 finger)
    {
        var tip = finger + ToolTipOffset;
        (scrubMode, g.mode, workThen) = (true, Mode.None, WorkLeft);
        GameAudio.Play("lift");
        if (level.phase == Phase.Style)
        {
            level.Styling.BeginStroke();
            level.Cleaning.Pose.ToolOn(tip.X, tip.Y, level.inner, null);
            return;
        }
        level.Cleaning.Motors.NewToolStartSfx();
        level.Refinishing.RefinishPickUp();
        level.Cleaning.Sounds.NoteRub(tip, fresh: true);
        level.Cleaning.ScrubAt(tip.X, tip.Y, place: true, streak: false);
    }

    bool ToolMove(Vector2 finger)
    {
        if (g.taker == Taker.Dock)
        {
            Dock.ui?.Move(g.id, finger.X, finger.Y);
            return true;
        }
        bool resting = Vector2.Distance(g.Start, finger) <= RestSlop;
        if (level.Styling.Sticking.StickerTouched)
        {
            if (level.Styling.Sticking.StickerDragging || !resting)
                level.Styling.Sticking.MoveTouched(finger.X, finger.Y);
            return true;
        }
        if (!resting && LeadsOntoWork(finger))
            GiveTo(Taker.Tool, g.Start);
        if (!scrubMode)
            return false;

        var tip = finger + ToolTipOffset;
        if (level.phase == Phase.Style)
            level.Styling.PaintPath(tip.X, tip.Y);
        else
            level.Cleaning.Stroke(g.Last + ToolTipOffset, tip);
        level.Cleaning.Pose.ToolFollow(tip.X, tip.Y);
        g.Last = finger;
        return true;
    }

    bool ToolUp(Vector2 finger)
    {
        if (g.taker == Taker.Dock)
        {
            g.taker = Taker.None;
            Dock.ui?.Up(g.id, finger.X, finger.Y);
            return true;
        }
        if (level.Styling.Sticking.StickerTouched)
        {
            level.Styling.Sticking.LetGoOfTouched(finger.X, finger.Y);
            return true;
        }

        bool painting = level.phase == Phase.Style && scrubMode;
        if (painting)
            level.Styling.PaintFlush();
        level.Styling.stylePart?.style.coat?.Lift();
        if (painting)
            level.Styling.PaintLiftFinish();

        if (LeadsOntoWork(finger))
            GiveTo(Taker.Tool, g.Start);
        if (!scrubMode)
            return false;
        EndStroke(finger);
        return true;
    }

    /// <summary>The tool is out of the hand, be it that this still presses: the next one waits for a press of its own.</summary>
    public void EndStroke(Vector2 hand)
    {
        scrubMode = false;
        if (WorkLeft < workThen)
            workedAt = tookAt = Level.Now;
        else if (RubsToAndFro)
            workedAt = Cleaning.StillUnaware(tookAt);
        level.Memory.NoteChange();
        level.Cleaning.Pose.LetGo(hand);
        level.Refinishing.RefinishLetGo();
    }
}
