namespace Velmora.Bench;

// The road of a job: take apart, clean, repair, rebuild, style, and its end.
public sealed partial class Level
{
    /// <summary>Seconds for which the finished take-apart step is shown before the next one begins.</summary>
    const float TEAR_SHOW = 0.1f;

    public Phase phase;

    /// <summary>
    /// The parts that must come out before the bench work can start: all but the base. Fixed by the first progress update.
    /// </summary>
    public HashSet<Part>? tearSet;
    public bool tearDone;
    float tearShownAt = -1;

    /// <summary>The job's step counter, for the level log.</summary>
    public (int done, int total) Steps { get; private set; }

    /// <summary>"tear", "work", "build", "style" or "done".</summary>
    public string StepNow => phase switch
    {
        Phase.Style => "style",
        Phase.Done => "done",
        _ when !tearDone => "tear",
        _ => benchPart != null || AnyIssue ? "work" : "build",
    };

    public bool IsAssembling => Assembling;
    public bool StyleLeft => parts.Exists(part => (part.paintWant && !part.painted) || (part.stickerWant && !part.stuck));
    public bool HasStyleStep => StyleLeft;

    bool AnyIssue => parts.Exists(HasIssue);

    public bool Busy => AnyBusy || time < inputLockedUntil || dragging != null;

    /// <summary>Something on the bench moves, a turning screw aside.</summary>
    public bool Moving =>
        swayAxis != null || Stirring || parts.Exists(part => part.busy && !part.screw) || (benchPart != null && !toolHeld);

    /// <summary>The idle sway is the only motion.</summary>
    public bool IdleOnly => swayAxis != null && !Stirring && !AnyBusy && benchPart == null;

    bool Stirring =>
        spin.X != 0 || spin.Y != 0 || rotPending != Vector2.Zero || Finale.Power.spinners.Count > 0 || dragging != null
        || driver is { Wiggling: true } or { Shaking: true };
    public bool ToolWork => toolHeld || phase == Phase.Style || Cleaning.On || Refinishing.On;

    public IReadOnlySet<Part> TearSet => tearSet ?? [];
    public int TearCount => tearSet?.Count ?? 0;

    public int TornOut
    {
        get
        {
            int count = 0;
            foreach (var part in parts)
                count += !part.inDevice && tearSet?.Contains(part) == true ? 1 : 0;
            return count;
        }
    }

    public bool TornAll => TornOut == TearCount;

    /// <summary>A part that is being pulled out still counts as in the device.</summary>
    public bool CountsIn(Part part) => part.inDevice || (part == dragging && dragFromDevice);

    /// <summary>Brings the steps on the ticket up to date; called after every change of a part's place or state.</summary>
    public void UpdateProgress()
    {
        Memory.NoteChange();
        Styling.ShowStyleWish();
        tearSet ??= ChooseTearSet();
        var (tornOut, toTear) = (tearSet.Count(part => !CountsIn(part)), tearSet.Count);
        NoteTearDown(tornOut == toTear && !tearSet.Any(part => part.busy));

        var clean = Tally(part => (part.dirt != null, part.dirtClean), part => (part.refinish, part.refinished));
        var repair = Tally(part => (part.wasBroken, !part.broken));
        var style = Tally(part => (part.paintWant, part.painted), part => (part.stickerWant, part.stuck));
        int seated = parts.Count(CountsIn), found = FoundItems.foundItems.Count;

        var open = tearDone ? Hud.Check.On : Hud.Check.Todo;
        var rebuilding = phase != Phase.Work ? Hud.Check.Done : AnyIssue ? Hud.Check.Todo : open;
        var styling = phase == Phase.Done || (style.total > 0 && style.done == style.total) ? Hud.Check.Done
            : phase == Phase.Style ? Hud.Check.On : Hud.Check.Todo;
        // What was found inside has left the job, but taking it out was a step. And the base never was out.
        hud.SetCheck(
            0, !tearDone && tearShownAt < 0 ? Hud.Check.On : Hud.Check.Done, tornOut + found, toTear + found, hidden: toTear == 0);
        hud.SetCheck(1, clean.done == clean.total ? Hud.Check.Done : open, clean.done, clean.total, hidden: clean.total == 0);
        hud.SetCheck(2, repair.done == repair.total ? Hud.Check.Done : open, repair.done, repair.total, hidden: repair.total == 0);
        hud.SetCheck(3, rebuilding, toTear - tornOut, toTear, hidden: false);
        hud.SetCheck(4, styling, style.done, style.total, hidden: style.total == 0);

        Steps = (clean.done + repair.done + style.done + (tearDone ? seated + toTear : tornOut),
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

    public HashSet<Part> ChooseTearSet()
    {
        var bodies = parts.FindAll(part => !part.screw);
        var unneeded = bodies.FindAll(part => !needs.Any(entry => entry.Key != part && entry.Value.Contains(part)));
        var keep = bodies.Count > 1 ? (unneeded.Count > 0 ? unneeded : bodies).MaxBy(BaseScore) : null;
        if (plan?.basePart is { } id)
            keep = id == "-" ? null : byId.GetValueOrDefault(id) ?? keep;
        return [.. parts.Where(part => part != keep)];
    }

    void NoteTearDown(bool allOutAndStill)
    {
        tearDone |= phase != Phase.Work || TearCount == 0;
        if (tearDone || !allOutAndStill || tearShownAt >= 0)
            return;

        tearShownAt = time;
        Mat.Uncover();
        tw.Wait(TEAR_SHOW).Then(() =>
        {
            if (!alive)
                return;
            tearDone = true;
            Marks.FreshenTheSound();
            UpdateProgress();
        });
    }

    /// <summary>The last part out is still flying when it reports, so the step's end is looked for again once all is still.</summary>
    void TickTearDown(bool busy)
    {
        if (!busy && !tearDone && tearShownAt < 0 && phase == Phase.Work && TearCount > 0 && TornAll)
            UpdateProgress();
    }

    /// <summary>While the device goes back together, shows the hole of each screw that may go in now.</summary>
    public void RefreshGhosts()
    {
        bool rebuilding = phase == Phase.Work && Assembling;
        // A screw that is only settling in the dish counts too: nobody would look again once it lies still.
        foreach (var (screw, ghost) in ghosts)
            ghost.node.Active = rebuilding && !screw.inDevice && screw.obj.Parent != inner && MayGoIn(screw);
        Marks.Holes.RefreshHoles();
        Marks.Plates.RefreshMounts();
    }

    /// <summary>The follow-up of any change of a part's place or state; it may end the work phase.</summary>
    public void AfterChange()
    {
        if (!alive)
            return;
        RefreshGhosts();
        UpdateProgress();
        Recenter();
        if (phase != Phase.Work || benchPart != null || benchBusy)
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
        stats.seconds = time;
        inputLockedUntil = float.MaxValue;
        zoom = 1;

        // A fault in one of these routines is logged and ends only that routine, so the job always reaches its end.
        await Finale.ShowOff();
        if (!alive)
            return;
        await Finale.PlayFinale();
        if (!alive)
            return;

        inputLockedUntil = time;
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
        foreach (var ghost in ghosts.Values)
            ghost.node.Active = false;
        return parts.Count(part => part.broken);
    }
}
