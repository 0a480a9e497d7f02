namespace Velmora.Flow;

/// <summary>
/// Teaches each gesture of the bench when it is first needed. It follows whichever job is on the bench, and reads all it needs anew in
/// each frame, so nothing that the player does can leave it behind. Later steps overrule what earlier ones did to the hand.
/// </summary>
public sealed partial class Lessons(BenchGame game)
{
    public const string ZoomKey = "mendry.zoomTaught", TurnKey = "mendry.turnTaught", ToolKey = "mendry.toolTaught.";
    public const string ColourKey = "mendry.colourTaught", StickerKey = "mendry.stickerTaught", PaintKey = "mendry.paintTaught";

    /// <summary>The player has zoomed with the wheel, and needn't be told of it.</summary>
    const string ZoomedKey = "mendry.zoomed";

    /// <summary>The last job, from 0, that is guided at all.</summary>
    const int LastEarlyJob = 2;

    const float Job2StartZoom = 0.8f;

    public Func<bool>? SheetLessonDue;

    Level? job;
    Action<string>? topWords;

    Level L => job!;
    Hints Hints => L.Hints;

    static bool StepReady => GameFlow.Instance?.StepReady ?? true;
    static bool Cine => GameFlow.Instance?.Cinematic ?? false;

    /// <summary>The job is the player's, and no scene plays.</summary>
    static bool Ready => StepReady && !Cine;

    bool Automatic => L.autoMode || WhoPlays.AutoRun;
    bool DriverTaught => L.driver is { Shown: true };

    /// <summary>The job sheet may give its own lesson now.</summary>
    public bool CalmForTip() =>
        job is { Order.tearDone: true, Queries.IsAssembling: true, phase: Phase.Work, lost: false, Hands.GestureOn: false, AnyBusy: false }
        && zoomTaught && !zoomOn && StepReady && L.Order.TornOut > 1;

    public void Prepare(Level? lv)
    {
        if (lv != job)
            NewJob(lv);
    }

    void NewJob(Level? lv)
    {
        job = lv;
        Pointer.Reset();
        game.Hud.TutLineOff(null);
        game.Hud.headline.Named = null;
        (zoomTaught, zoomOn, dbl, benchFlipOn) = (false, false, new Tip(), false);
        (rebuildSteps, rebuildPart, rebuildWords, rebuildText, toolUsed) = (0, null, null, default, 0);
        // Nothing here may keep the last job's model in memory.
        (ftuePart, sweepPart, turnedFor, aim) = (null, null, null, default);
        Pointer.TopWords = topWords = null;
        if (lv == null)
            return;

        lv.Memory.Memories.Add(new("lessons", SaveTaught, LoadTaught));
        lv.Hints.onDriverTip = lv.Hints.PointOut;
        topWords = text => lv.Hints.TeachLine(text, 0.35f);
        if (lv.index != View.ZoomLessonAt)
            return;
        // Fingers have a gesture of their own.
        zoomTaught = !Input.ByTouch && Save.Tip(ZoomedKey);
        if (!zoomTaught)
            lv.View.LessonStartZoom(Job2StartZoom);
    }

    public void SheetOpened()
    {
        job?.Hints.SheetOpened();
        Pointer.Hide();
    }

    public void Tick(float dt)
    {
        Pointer.Tick(dt);
        Prepare(game.IfAlive()?.Level is { alive: true } level ? level : null);
        if (job == null)
            return;
        (Pointer.Quiet, Pointer.TopWords) = (Script20.QuietHand(L.index), topWords);
        if (GameFlow.Instance is { Paused: true } or { Cinematic: true, BoxWait: false })
            return;

        TickZoomTip(dt);
        TickDblTip();
        L.View.FlipLessonUp = dbl.on || FlipsLate;
        L.View.TurnLocked = L.index == View.FlipLessonAt
            && (dbl.on || (L.View.flipAt < 0 && !dbl.done && !L.Queries.IsAssembling && L.phase == Phase.Work));
        TickBenchFlipTip();
        TickScrewRing();
        if (L is { index: <= LastEarlyJob, Script: OldLamp lamp })
        {
            TickLampTip(lamp);
            TickBulbTip(lamp);
        }
        OldLamp.LampHoldDark = null;
        TickRebuildWords();
        TickTutorial();
        TickToolTip();
        TickTurnTip();
        TickStyleTips();
        TickToyTip();
        TickIdleGlow();
        TickEarlySweep();
    }

    Vector2 At(Vector3 point) => game.World.Project(point);

    /// <summary>Points the hand, and notes that the player has met this step; without a hint, hides the hand.</summary>
    static void Show(TeachHint? hint, string? step = null, float? above = null)
    {
        if (hint is not { } h)
        {
            Pointer.Hide();
            return;
        }
        if (step != null)
            FtueLog.Step(step);
        Pointer.PointAt(h.at.X, h.at.Y, h.text, h.gesture, h.dir, h.full, above, h.brush);
    }

    /// <summary>For a tip that shares the hand with others: it hides the hand only if it was the one to show it.</summary>
    static void ShowTip(ref bool on, TeachHint? hint, string? step, float? above = null)
    {
        if (hint != null || on)
            Show(hint, step, above);
        on = hint != null;
    }
}
