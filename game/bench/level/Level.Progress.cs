namespace Velmora.Bench;

// The road of a job: take apart, clean, repair, rebuild, style, and its end.
public sealed partial class Level
{
    public Phase phase;

    /// <summary>The job's step counter, for the level log.</summary>
    public (int done, int total) Steps { get; private set; }

    /// <summary>"tear", "work", "build", "style" or "done".</summary>
    public string StepNow => phase switch
    {
        Phase.Style => "style",
        Phase.Done => "done",
        _ when !Order.tearDone => "tear",
        _ => RepairBench.benchPart != null || AnyIssue ? "work" : "build",
    };

    public bool StyleLeft =>
        parts.Exists(part => (part.style.paintWant && !part.style.painted) || (part.style.stickerWant && !part.style.stuck));

    bool AnyIssue => parts.Exists(HasIssue);

    /// <summary>The device is on its stand and the job is being worked on.</summary>
    public bool AtDevice => phase == Phase.Work && RepairBench.benchPart == null && !lost;

    public bool Busy => AnyBusy || Lock.InputLocked || Carrying.dragging != null;

    /// <summary>Something on the bench moves, a turning screw aside.</summary>
    public bool Moving =>
        View.swayAxis != null || Stirring || parts.Exists(part => part.busy && !part.screw)
        || (RepairBench.benchPart != null && !Hands.toolHeld);

    /// <summary>The idle sway is the only motion.</summary>
    public bool IdleOnly => View.swayAxis != null && !Stirring && !AnyBusy && RepairBench.benchPart == null;

    bool Stirring =>
        View.spin.X != 0 || View.spin.Y != 0 || View.rotPending != Vector2.Zero || Finale.Power.spinners.Count > 0
        || Carrying.dragging != null || driver is { Wiggling: true } or { Shaking: true };

    public bool ToolWork => Hands.toolHeld || phase == Phase.Style || Cleaning.On || Refinishing.On;

    /// <summary>Brings the steps on the ticket up to date; called after every change of a part's place or state.</summary>
    public void UpdateProgress()
    {
        Memory.NoteChange();
        Styling.ShowStyleWish();
        var tearSet = Order.FixedTearSet();
        var (tornOut, toTear) = (tearSet.Count(part => !Order.CountsIn(part)), tearSet.Count);
        Order.NoteTearDown(tornOut == toTear && !tearSet.Any(part => part.busy));

        var clean = Tally(part => (part.dirt != null, part.dirtClean), part => (part.refinish, part.refinished));
        var repair = Tally(part => (part.wasBroken, !part.broken));
        var style = Tally(part => (part.style.paintWant, part.style.painted), part => (part.style.stickerWant, part.style.stuck));
        int seated = parts.Count(Order.CountsIn), found = FoundItems.foundItems.Count;

        var open = Order.tearDone ? Hud.Check.On : Hud.Check.Todo;
        var rebuilding = phase != Phase.Work ? Hud.Check.Done : AnyIssue ? Hud.Check.Todo : open;
        var styling = phase == Phase.Done || (style.total > 0 && style.done == style.total) ? Hud.Check.Done
            : phase == Phase.Style ? Hud.Check.On : Hud.Check.Todo;
        // What was found inside has left the job, but taking it out was a step.
        var tearing = !Order.tearDone && Order.tearShownAt < 0 ? Hud.Check.On : Hud.Check.Done;
        hud.SetCheck(0, tearing, tornOut + found, toTear + found, hidden: toTear == 0);
        hud.SetCheck(1, clean.done == clean.total ? Hud.Check.Done : open, clean.done, clean.total, hidden: clean.total == 0);
        hud.SetCheck(2, repair.done == repair.total ? Hud.Check.Done : open, repair.done, repair.total, hidden: repair.total == 0);
        // What has never left the device hasn't been put back.
        hud.SetCheck(3, rebuilding, toTear - tornOut, toTear, hidden: false);
        hud.SetCheck(4, styling, style.done, style.total, hidden: style.total == 0);

        Steps = (clean.done + repair.done + style.done + (Order.tearDone ? seated + toTear : tornOut),
            clean.total + repair.total + style.total + parts.Count + toTear);
    }

    /// <summary>Counts the pieces of work of some kinds over all parts.</summary>
    (int done, int total) Tally(params ReadOnlySpan<Func<Part, (bool asked, bool done)>> kinds)
    {
        int done = 0, total = 0;
        foreach (var kind in kinds)
        {
            foreach (var work in parts.Select(kind).Where(work => work.asked))
                (done, total) = (done + (work.done ? 1 : 0), total + 1);
        }
        return (done, total);
    }

    /// <summary>The follow-up of any change of a part's place or state; it may end the work phase.</summary>
    public void AfterChange()
    {
        if (!alive)
            return;
        Marks.Ghosts.RefreshGhosts();
        UpdateProgress();
        View.Recenter();
        if (phase != Phase.Work || RepairBench.benchPart != null || RepairBench.benchBusy)
            return;

        parts.Find(part => !part.inDevice && !part.busy && !part.told && HasIssue(part))?.told = true;
        if (AllSeatedAndSound)
            _ = StyleLeft ? EnterStyle() : Finish();
    }

    bool AllSeatedAndSound => parts.TrueForAll(part => part.inDevice && !part.busy && !HasIssue(part));

    public bool AllHomeStill => parts.TrueForAll(part => part.inDevice && !part.busy);

    /// <summary>
    /// A device without an issue can't be taken apart, so nothing would ever end its job. Called when play begins, and again when the
    /// dirt is ready, since dirt that no tool can reach is dropped.
    /// </summary>
    public void EndIfNothingToDo()
    {
        if (phase == Phase.Work && !Cleaning.Preparation.Pending && Memory.recallWork == null && AllSeatedAndSound)
            AfterChange();
    }

    public async TweenTask EnterStyle() => await Styling.StyleStep();

    /// <summary>Ends the job: showcase, power-on, celebration, then <see cref="onWin"/>. A stage that fails is left out.</summary>
    public async TweenTask Finish()
    {
        if (phase == Phase.Done)
            return;
        Memory.Remember();
        phase = Phase.Done;
        Cues.EndFlashes();
        stats.seconds = time - awayFor;
        Lock.LockInput(Finale);
        View.EndZoom();

        // A fault in one of these routines is logged and ends only that routine, so the job always reaches its end.
        await Finale.ShowOff();
        if (!alive)
            return;
        await Finale.PlayFinale();
        if (!alive)
            return;

        Lock.Unlock(Finale);
        try
        {
            Finale.HideUi(false);
        }
        finally
        {
            onWin();
        }
    }

    /// <summary>For pictures of the damage: hides all but the broken parts, and counts those.</summary>
    public int IsolateBroken()
    {
        foreach (var part in parts.Where(part => !part.broken))
            part.obj.Active = false;
        foreach (var ghost in Marks.Ghosts.ghosts.Values)
            ghost.node.Active = false;
        return parts.Count(part => part.broken);
    }

    public bool AnyBusy => parts.Exists(part => part.busy);

    public bool AnyInDevice => parts.Exists(part => part.inDevice);

    /// <summary>Nothing is left to clean or mend: the device is going back together.</summary>
    public bool Assembling => RepairBench.benchPart == null && !AnyIssue;

    public bool Rebuilding => phase == Phase.Work && Assembling;

    public static bool HasIssue(Part part) => part.broken || part.HasDirt || part.HasRefinish;

    /// <summary>A part is cleaned first, then mended, then refinished.</summary>
    public static string? NextNeed(Part part) => part.HasDirt ? "dirt" : part.broken ? "broken" : part.HasRefinish ? "refinish" : null;
}
