namespace Velmora.Flow;

using Velmora.MiniGames;

// What any job may show: the style step's tips until they are learnt, and help for a player who hesitates.
public sealed partial class Lessons
{
    (string tool, string key) toolKey;

    /// <summary>Seconds of scrubbing in this job.</summary>
    float toolUsed;

    /// <summary>How the device stood when it was last looked whether what is sought shows.</summary>
    Matrix4x4 soughtFrom;

    bool turnTipOn, styleTipOn, paintTipOn, toyTipOn;
    Part? sweepPart;
    float sweepNext;

    static Lessons() => App.Stopped += () => IdleInAuto = false;

    /// <summary>Lets the early jobs' idle hints show to an automatic player too.</summary>
    public static bool IdleInAuto { get; set; }

    void TickToolTip()
    {
        if (L is not { index: >= 1, replay: false, Hands.scrubMode: true, Cleaning: { On: true, cleanTool: var tool } } || Automatic)
            return;
        toolUsed += Clock.UnscaledDelta;
        if (toolUsed <= 0.4f)
            return;
        if (tool != toolKey.tool)
            toolKey = (tool, ToolKey + tool);
        Save.SetTip(toolKey.key);
    }

    /// <summary>What is being said, and what the magnifier shows, comes first, but for the words that send the player to another side.</summary>
    void TickTurnTip()
    {
        if (L.index == 0)
            return;
        if (L.Refusals.Sought is { } sought && soughtFrom != L.inner.LocalToWorld)
        {
            soughtFrom = L.inner.LocalToWorld;
            if (!L.Sight.IsHidden(sought))
                L.Refusals.Sought = null;
        }
        var tip = Hints.WorkHint() ?? Hints.TurnToDirtHint() ?? Hints.TurnToBareHint();
        ShowTip(ref turnTipOn, tip ?? ((Hints.Answers && !L.Refusals.SendsRound) || Hints.ButtonHintOn ? null : Hints.TurnToPartHint()), null);
    }

    void TickStyleTips()
    {
        if (L.phase == Phase.Style && Hints.ColourPicked)
            Save.SetTip(ColourKey);
        if (L.phase == Phase.Style && Hints.StickerPlaced)
            Save.SetTip(StickerKey);

        (Pointer.Spare, Pointer.Touches) = (null, false);
        var due = Dock.ui is { StyleStepShown: true } card ? CardTip(card) : null;
        bool saysGoal = due is { gesture: "drag" };
        // The banner takes the place of the lesson's line, which would first step aside for it and then go.
        if (!saysGoal && Dock.ui is { GoalSaid: true })
            game.Hud.TutLineOff(null);
        Dock.ui?.GoalSaid = saysGoal;
        if (due is { } tip && Dock.ui is { } ui)
        {
            Pointer.Touches = tip.gesture == "tap" && ui.CardBeside;
            Pointer.Spare = (tip.gesture == "tap" && !ui.CardBeside ? ui.RowsBelow(tip.at) : null) ?? ui.HintLine ?? ui.ScaleRow;
            float top = ui.CardRect?.Y is { } edge ? MathF.Min(edge, ui.MeterTop ?? edge) : ui.MeterTop ?? tip.at.Y;
            ShowTip(ref styleTipOn, tip, tip.gesture == "tap" ? "tutorial_colour" : "tutorial_sticker", tip.at.Y - top + 14);
            paintTipOn = false;
            return;
        }
        ShowTip(ref styleTipOn, null, null);

        bool holdsBrush = false;
        bool told = Save.Tip(PaintKey) && !(Hints.WorkAsked && L.Styling.paintStrokes == 0);
        ShowTip(ref paintTipOn, told ? null : Hints.PaintTipHint(out holdsBrush), "tutorial_paint");
        if (holdsBrush)
            Save.SetTip(PaintKey);
    }

    /// <summary>Beside the large button nobody would look for what a finished device still does.</summary>
    void TickToyTip()
    {
        var at = Ready && GameFlow.Instance is { extras.DoneShown: true, OverlayOpen: false, SettingsOpen: false }
            ? L.Finale.Toy.InvitesAt : null;
        if (at != null)
            Pointer.Spare = GameFlow.Instance!.extras.DoneArea;
        ShowTip(ref toyTipOn, at is { } thing ? new TeachHint(thing, "", "tap") : null, null);
    }

    TeachHint? CardTip(BenchUi ui) => Hints.StyleTipDue(Save.Tip(ColourKey), Save.Tip(StickerKey)) switch
    {
        "colour" when ui.SwatchCentre(L.Styling.paintWantIx) is { } swatch =>
            new TeachHint(swatch, Lang.T("Lesson/TAP_A_Colour", "TAP a colour"), "tap"),
        "done" when ui.DoneCentre is { } done => new TeachHint(done, "", "tap"),
        // The hand would lie across what is being said about the last try.
        "sticker" when Dock.toast is not { Toasting: true } && ui.StickerCentre(0) is { } sticker => new TeachHint(
            sticker, Lang.T("Lesson/DRAG_A_Sticker_Onto_It", "DRAG a sticker onto it"), "drag", Hints.StickerDrop() - sticker, full: true),
        _ => null,
    };

    void TickIdleGlow()
    {
        bool early = L.index < Hints.FreeHintsUntil;
        if (L.index == 0 || (Automatic && !(early && IdleInAuto)))
            return;
        if (!Ready || zoomOn || Pointer.Pointing || MiniGames.IsOpen
            || GameFlow.Instance is { OverlayOpen: true } or { sheet.IsOpen: true })
        {
            if (early && !Hints.answering)
                Hints.NoteInput();
        }
        else if (!early && Hints.BlinkDue)
        {
            Hints.StartIdleBlink();
        }
        else if (early && Hints.hintIdle >= Hints.IDLE_HINT && !HasBadge(L.Queries.Hint))
        {
            Hints.StartIdleHint();
        }
    }

    /// <summary>Its badge is the next step, and calls loudly enough.</summary>
    bool HasBadge(Part? part) => part != null && L is { Order.tearDone: true, Queries.IsAssembling: false } && Level.HasIssue(part);

    /// <summary>
    /// A light runs over the next part while the player rests: in later jobs only over screws, and only if the plan asks.
    /// </summary>
    void TickEarlySweep()
    {
        var (early, blink) = (L.index <= LastEarlyJob, Hints.ScrewBlinkSeconds);
        bool on = (early || blink > 0) && Ready && L is { AtDevice: true, Hands.Touching: false } && !Hints.DemoOn
            && !(L.index == View.ZoomLessonAt && (zoomOn || !zoomTaught));
        var next = on ? L.Queries.Hint : null;
        if (next != sweepPart)
            (sweepPart, sweepNext) = (next, L.time + (early ? 6 : blink));
        if (next == null || L.time < sweepNext || L.idle < (early ? 4 : blink) || HasBadge(next)
            || !(early || (next.screw && !L.Queries.IsAssembling)))
            return;
        sweepNext = L.time + 3;
        Hints.SweepHint(next);
    }
}
