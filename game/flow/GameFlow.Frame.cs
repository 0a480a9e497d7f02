/*
 * Runs the flow's share of every frame as a list of named steps, each in its own try block.
 * ListFrameSteps builds two lists at boot: a short one for the time before a job has started, and
 * the full one. Frame picks one of them per call and runs it in order. The rest are steps with
 * more to them: waits counted in frames, dirt and recall work cut into slices, the desk's props
 * and the lessons.
 */
namespace Velmora.Flow;

// The flow's work in each step of the bench, after the motions and before the level.
public sealed partial class GameFlow
{
    /// <summary>Milliseconds a frame for dirt and restoring: in play, under a dropping day card, under a standing one.</summary>
    public const double DirtSliceMs = 16, DirtDropSliceMs = 4, DirtStillCardSliceMs = 50;

    public Node? photoFrame, deskLamp, penMug;

    /// <summary>
    /// Each wait holds the frame number from which its task may resolve.
    /// </summary>
    readonly List<(int frame, TweenTask task)> frameWaits = [];
    (string name, Action<float> run)[] launchSteps = [], frameSteps = [];

    public double DirtSlice => !dayCard.Up ? DirtSliceMs : dayCard.Dropping ? DirtDropSliceMs : DirtStillCardSliceMs;

    /// <summary>Nothing moves that a slow frame would spoil.</summary>
    public bool DirtMayStep => dayCard.Up || !counter.Playing || counter.StandsStill || SceneWaits;

    bool InScene => Cinematic || counter.Playing;

    /// <summary>
    /// Called once, from Boot. The steps in plugged are copied into the list here, so one added
    /// afterwards doesn't run.
    /// </summary>
    void ListFrameSteps()
    {
        (string, Action<float>)[] always =
        [
            ("the comic", comicTw.Tick),
            ("the comic's hint", _ => comic.Tick()),
            ("the frame waits", _ => TickFrameWaits()),
            ("the late art", _ => Openings.ArtLater()),
        ];
        (string, Action<float>) layout = ("the layout", _ => UiKit.LayoutAll()), card = ("the day card", dayCard.Tick);
        // The layout and the day card are kept out of the shared steps because the full list needs
        // them at places of their own, among the panels.
        launchSteps = [.. always, layout, card];
        frameSteps =
        [
            .. always,
            ("the Esc key", _ => ReadEscape()),
            ("the opening's watch", _ => Openings.CheckOpening()),
            ("the sliced work", _ => StepSlicedWork()),
            ("the server's save", _ => Account.Tick()),
            ("the sign-in", _ => PlayerLogin.Pump()),
            layout,
            ("the hint button", hint.Tick),
            ("the counter", counter.Tick),
            ("the talk box", _ => talk.Tick()),
            card,
            ("the turn log", _ => TurnLog.Tick(Level)),
            ("the bill", bill.Tick),
            ("the HUD's extras", extras.Tick),
            .. plugged,
            ("the day's clock", Day.Tick),
            ("the shop", shop.Tick),
            ("the notice", notice.Tick),
            ("the rating page", review.Tick),
            ("the account page", account.Tick),
            ("the shop's news", newIn.Tick),
            ("the album", album.Tick),
            ("the job's lessons", jobTuts.Tick),
            ("the job's memory", _ => Keeping.Tick()),
            ("the note on saving", unsaved.Tick),
            ("the banner", _ => Breaks.RefreshBanner()),
            ("the HUD's hiding", _ => game.Hud.StyleHide(StyleUp || CheatView.UiHidden)),
            ("the desk's props", PlaceProps),
            ("the job sheet", sheet.Tick),
            ("the settings", settings.Tick),
            ("the lessons", TickLessons),
        ];
    }

    /// <summary>A step that throws starves none of the others.</summary>
    public void Frame(float dt)
    {
        // The choice is made once per call, so a step that starts the job brings in the full list
        // from the next frame on.
        foreach (var (name, run) in jobStarted || manual ? frameSteps : launchSteps)
        {
            try
            {
                run(dt);
            }
            catch (Exception fault)
            {
                game.Caught(name, fault);
            }
        }
    }

    /// <summary>A puzzle is left by its arrow only, as a click beside its board does nothing either.</summary>
    static void ReadEscape()
    {
        if (Input.Keyboard(Key.Escape).WentDown)
            UiInput.Dismiss();
    }

    /// <summary>
    /// The task resolves in the first tick of the waits at or after that frame: asked for 2 in
    /// frame 100, it comes in frame 102. With 0 it comes at the next tick.
    /// </summary>
    public TweenTask FramesDrawn(int n)
    {
        var task = new TweenTask();
        frameWaits.Add((Clock.Frame + n, task));
        return task;
    }

    void TickFrameWaits()
    {
        // Goes backwards so that RemoveAt moves no entry still to be looked at. Of several waits
        // due together, the last added resolves first.
        for (int i = frameWaits.Count - 1; i >= 0; i--)
        {
            var (frame, task) = frameWaits[i];
            if (frame > Clock.Frame)
                continue;
            // Removed before it resolves, so code that runs on from the task can ask for new waits
            // without upsetting the index: they land at the end, behind the loop.
            frameWaits.RemoveAt(i);
            task.Resolve();
        }
    }

    void StepSlicedWork()
    {
        // A stepped clock would race on while the workers are busy, and no two runs would be alike.
        if (Clock.FixedStep != null)
        {
            // With a fixed step all the dirt and recall work is finished within this frame, with
            // no limit of time.
            Level?.Cleaning.Preparation.FinishDirt();
            Level?.Memory.StepRecall(double.PositiveInfinity);
            return;
        }
        // Dirt waits until no motion can suffer, but the recall below goes on in every frame. Each
        // is given the whole slice, so with no card up that is 16 ms apiece.
        if (DirtMayStep)
            Level?.Cleaning.Preparation.StepDirt(DirtSlice);
        Level?.Memory.StepRecall(DirtSlice);
    }

    void PlaceProps(float dt)
    {
        if (game.deskProps is not { } props)
            return;
        // Looked up by name until found and then kept; a prop that isn't there is looked for again
        // in the next frame.
        photoFrame ??= props.Find("photoframe");
        deskLamp ??= props.Find("lamp");
        penMug ??= props.Find("mug");
        photoFrame?.Active = InScene && !counter.UsesNewRoom;
        // A visit is prepared under its card.
        bool covered = Cinematic && !counter.Playing && !Openings.comingBack;
        // The desk's things are called for when the counter needs the desk, or ahead of a visit in
        // the new room while the card still covers it. The step's time goes along.
        Counter.PlaceRoomProps(deskLamp, penMug, counter.NeedsDesk || (covered && counter.UsesNewRoom), dt);
    }

    void TickLessons(float dt)
    {
        // Called in every frame while the sheet is open, not just once on opening, so SheetOpened
        // has to bear being repeated.
        if (sheet.IsOpen)
            lessons.SheetOpened();
        // During a scene the lessons stand still. The pointer and its pinch hint are put away
        // afresh in each frame, and the pointer is ticked from here instead.
        if (!InScene)
        {
            lessons.Tick(dt);
            return;
        }
        Pointer.Hide();
        Pointer.PinchHint(null);
        Pointer.Tick(dt);
    }
}
