namespace Velmora.Bench;

/// <summary>A move out of order is refused: the part shakes, and the one that is in the way is shown.</summary>
public sealed partial class Refusals(Level level) : Topic(level)
{
    /// <summary>The least share of a part that shows when it counts as seen.</summary>
    const float SeenShare = 0.45f;

    /// <summary>Told of each move: true for a slip.</summary>
    public Action<bool>? onMove;

    /// <summary>True while the job sheet calls for attention; no other help shows meanwhile.</summary>
    public Func<bool>? sheetNudging;

    /// <summary>The part that was last shown as the one to move first.</summary>
    public Part? shown { get; private set; }

    /// <summary>Slips since a part last went in, for the job sheet.</summary>
    public int misses;

    readonly HashSet<Part> askedAbout = [];

    int wrongRun;

    /// <summary>After this many missed taps in a row the device turns to the next part by itself.</summary>
    const int MISS_TURN = 5;
    int missStreak;

    public void TryRemove(Part part)
    {
        if (part.busy || !part.inDevice)
            return;
        if (level.Rebuilding)
        {
            // It is where it belongs, so the answer is what comes next.
            Guide(null);
            return;
        }
        if (level.Order.Blockers(part) is not [var blocker, ..])
        {
            wrongRun = 0;
            if (!level.Order.NoBlocker(part))
            {
                ShowWork();
                return;
            }
            _ = level.Moves.Remove(part);
            return;
        }

        if (++wrongRun > 4 && level.index > 4 && !StaysForGood(part))
        {
            wrongRun = 0;
            if (level.Hints.HintPart() is { } next && level.Sight.VisibleNow(next, 10) < SeenShare)
                _ = level.View.TurnToFace(next, 0.8f, 0);
        }
        Slip();
        if (askedAbout.Add(part))
            level.stats.asked++;
        Resist(part, blocker);
    }

    /// <summary>All that comes out is out, so the answer is the part that needs work next.</summary>
    public void ShowWork()
    {
        GameAudio.Play("tap");
        if (level.parts.Exists(static part => !part.inDevice && part.HasDirt))
            hud.Headline(Lang.T("Lesson/TAP_The_Icon_To_Clean", "TAP the icon to clean"), 2.2f);
        else if (level.Hints.HintPart() is { } next)
            Name([next], outWay: false);
        Guide(null);
    }

    /// <summary>The part shakes, and what must come out first is shown.</summary>
    public void Resist(Part part, Part blocker)
    {
        GameAudio.Play("SFX_Plastic_Shake");
        HapticUtility.Play(HapticCode.E1);
        level.Cues.Shake(part);
        if (StaysForGood(part))
        {
            ShowWhatComesOff();
            return;
        }
        var first = level.Order.FreeOnWay(part) is [_, ..] free ? free : [blocker];
        RememberWish(part, first);
        Guide(first, NamedFor(part, first));
    }

    /// <summary>The screwdriver is held on something that only looks like a screw; the nearest that it could turn is shown.</summary>
    public void SayNoScrew(Part? nearest)
    {
        if (sheetNudging?.Invoke() != true)
            hud.Headline(Lang.T("Bench/No_Screw_Here", "There is no screw here"), 1.8f);
        if (nearest != null)
            level.Hints.onDriverTip?.Invoke([nearest], DriverTipSeconds);
    }

    /// <summary>What the device is built on comes off only if it needs work itself.</summary>
    public bool StaysForGood(Part part) => !level.Order.TearSet.Contains(part) && !Level.HasIssue(part);

    public void SayItStays()
    {
        if (sheetNudging?.Invoke() != true)
            hud.Headline(Lang.T("Bench/This_Part_Stays_On", "This part stays on"), 1.8f);
    }

    /// <summary>
    /// Whoever wants off what the device is built on is told what comes off instead, by preference something that can be seen: nobody has
    /// asked for the device to be turned.
    /// </summary>
    public void ShowWhatComesOff()
    {
        var free = level.parts.FindAll(part => level.Order.TearSet.Contains(part) && level.Order.CanRemove(part));
        if (free.Count == 0)
        {
            SayItStays();
            return;
        }
        var next = level.Hints.HintPart() is { inDevice: true } hinted && free.Contains(hinted) ? hinted : free[0];
        if (!EasilyHit(next))
            next = level.Sight.EasiestToSee(free.FindAll(EasilyHit)) ?? next;
        Name([next], outWay: true);
        PointAt(next, []);
        if (EasilyHit(next))
            Show(next);
    }

    /// <summary>A part comes out or goes in, as it should.</summary>
    public void NoteMove(bool fits)
    {
        onMove?.Invoke(false);
        missStreak = 0;
        if (fits)
            misses = 0;
    }

    /// <summary>Counts a wrong move. Always false, for those who answer whether a move was made.</summary>
    public bool Slip()
    {
        level.stats.mistakes++;
        onMove?.Invoke(true);
        MissStreak();
        return false;
    }

    /// <summary>Another part must go in before this one: says which.</summary>
    public void RefuseFit(Part part)
    {
        GameAudio.Play("error");
        HapticUtility.Play(HapticCode.H1);
        Slip();
        ShowFirstToFit(part);
    }

    /// <summary>Without being asked for a move: nothing is counted as a mistake.</summary>
    void ShowFirstToFit(Part part)
    {
        // Where the plan alone sets the order, nothing is missing below.
        if ((level.Order.FirstToFit(part) ?? level.Order.MissingBelow(part).FirstOrDefault() ?? level.Hints.HintPart()) is not { } first)
            return;
        Guide([first]);
        WhyNot(first, outWay: false);
    }

    /// <summary>
    /// Answers a tap on a loose part of the rebuild: it rises a little towards its seat, or what must go in first is
    /// shown.
    /// </summary>
    public async TweenTask ShowWayIn(Part part)
    {
        if (!level.Order.CanInstall(part))
        {
            ShowFirstToFit(part);
            return;
        }
        string name = Lang.Part(level.data.AssetKey, part.def.nameVi, part.def.name, NameCase.Lower, NameCase.Lower);
        hud.Headline(Lang.T("Lesson/DRAG_The_Part_Back_In", "DRAG the {[p0]} back in", name), 1.8f);
        level.Cues.FlashGold(part);
        await level.View.FaceForFit(part);
        if (!level.alive || part is not { busy: false, inDevice: false } || InHand(part))
            return;
        using var lease = part.Take();
        var rest = part.obj.Position;
        var way = level.SeatCentre(part) - level.PartCentre(part);
        await tw.Run(0.9f, k => part.obj.Position = rest + way * 0.3f * MathF.Sin(MathF.PI * k), Ease.Linear);
        lease.Return();
    }

    /// <summary>Shows the part that must be moved first, and names it.</summary>
    void WhyNot(Part first, bool outWay)
    {
        Name([first], outWay);
        Show(first);
    }

    void Name(List<Part> first, bool outWay)
    {
        if (sheetNudging?.Invoke() != true)
            hud.Headline(FirstWords(first, outWay), 1.6f + 0.6f * first.Count);
    }

    /// <summary>A screw that is to go in is shown by its hole alone: in the dish it would be looked for in the wrong place.</summary>
    void Show(Part first)
    {
        shown = first;
        if (sheetNudging?.Invoke() == true || first is { screw: true, inDevice: false })
            return;
        level.Cues.Flash(first, Cues.Gold, 1, 1, 0.14f);
        level.Cleaning.Shine.SweepOver(first.obj, 1.6f, 40);
    }

    string FirstWords(List<Part> first, bool outWay)
    {
        if (first is [{ screw: true }] && (outWay || level.Screwdriver.HolesToFill().Count > 1))
            return Lang.T("Bench/Screws_First", "Screws first");
        string names = string.Join(" + ", first.Select(part => outWay && part.screw ? Lang.Word("Art/Screws", "screws")
            : Lang.Part(level.data.AssetKey, part.def.nameVi, part.def.name, NameCase.FirstLower, NameCase.FirstLower)));
        return Wording.Capital(outWay ? Lang.T("Bench/First", "{[p0]} first", names) : Lang.T("Bench/First_2", "{[p0]} first", names));
    }

    /// <summary>A sequence, a finger or the screwdriver is moving it.</summary>
    public bool InHand(Part part) =>
        part.busy || part == level.Carrying.dragging || part == level.Unscrewing.hold?.p || part == level.Screwdriver.drv.pry?.p;

    /// <summary>Fits a part, or shows which one must go in first.</summary>
    public void TryInstall(Part part)
    {
        if (part.busy || part.inDevice)
            return;
        if (level.Order.MissingBelow(part) is not [var missing, ..])
        {
            _ = level.Moves.Install(part);
            return;
        }
        GameAudio.Play("SFX_Plastic_Shake");
        HapticUtility.Play(HapticCode.E1);
        level.Cues.Shake(part);
        Slip();
        var first = level.Order.FirstToFit(part) ?? missing;
        Guide([first]);
        WhyNot(first, outWay: false);
    }

    /// <summary>Counts a missed tap. The first three jobs have their lessons instead.</summary>
    public void MissStreak()
    {
        if (++missStreak < MISS_TURN || level.index <= 2)
            return;
        missStreak = 0;
        tw.Wait(0.5f).Then(() =>
        {
            if (level.alive && !level.lost && level.RepairBench.benchPart == null && !level.AnyBusy && !level.View.Aiming && level.Hints.HintPart() is { } part
                && !level.Sight.InView(part))
                _ = level.View.AutoTurnToFace(part, 1.1f);
        });
    }
}
