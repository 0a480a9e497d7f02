namespace Velmora.Bench;

/// <summary>A move out of order is refused: the part shakes, and the one that is in the way is shown.</summary>
public sealed partial class Refusals(Level level) : Topic(level)
{
    /// <summary>Told of each move: true for a slip.</summary>
    public Action<bool>? onMove;

    /// <summary>True while the job sheet calls for attention; no other help shows meanwhile.</summary>
    public Func<bool>? sheetNudging;

    /// <summary>The part that was last shown as the one to move first.</summary>
    public Part? shown { get; private set; }

    /// <summary>Slips since a part last went in, for the job sheet.</summary>
    public int misses;

    /// <summary>The last answer in words.</summary>
    string? said;

    /// <summary>What was last said only because the device turned by itself: no answer to anything.</summary>
    string? unasked;

    public void TryRemove(Part part)
    {
        if (part.busy || !part.inDevice)
            return;
        if (level.Rebuilding)
        {
            // It is where it belongs, so the answer is what comes next, in words if the device must turn for that.
            if (level.Hints.HintPart() is { } next)
                Guide([next], named: !EasyToFind(next));
            return;
        }
        if (level.Order.Blockers(part) is not [var blocker, ..])
        {
            if (!level.Order.NoBlocker(part))
            {
                ShowWork();
                return;
            }
            _ = level.Moves.Remove(part);
            return;
        }

        if (TakesLastOff(part))
            return;
        Slip();
        Resist(part, blocker);
    }

    /// <summary>
    /// All that comes out is out, so the answer is the part that needs work next; for one that needs none, its way in or what it waits for.
    /// </summary>
    public void ShowWork(Part? asked = null)
    {
        GameAudio.Play("tap");
        if (asked is { inDevice: false, screw: false } && level.Order.MayPutBack(asked))
        {
            _ = ShowWayIn(asked);
            return;
        }
        // While the last part still falls, the next move is thought to be the first one back.
        var next = level.parts.Find(static part => !part.inDevice && part.HasDirt)
            ?? level.parts.Find(static part => !part.inDevice && Level.HasIssue(part)) ?? level.Hints.HintPart();
        if (next is { inDevice: false, HasDirt: true })
            Say(Lang.T("Lesson/TAP_The_Icon_To_Clean", "TAP the icon to clean"));
        else if (next != null)
            Name([next], outWay: false);
        Guide(next == null ? null : [next]);
    }

    /// <summary>The part shakes, and what must come out first is shown.</summary>
    public void Resist(Part part, Part blocker)
    {
        GameAudio.Play("SFX_Plastic_Shake");
        HapticUtility.Play(HapticCode.E1);
        level.Cues.Shake(part);
        if (StaysForGood(part))
        {
            ShowWhatComesOff(part);
            return;
        }
        var first = level.Order.FreeOnWay(part) is [_, ..] free ? free : [blocker];
        RememberWish(part, first);
        Guide(first, named: true);
    }

    /// <summary>The screwdriver is held on something that only looks like a screw; the nearest that it could turn is shown.</summary>
    public void SayNoScrew(Part? nearest)
    {
        Say(Lang.T("Bench/No_Screw_Here", "Nothing to unscrew here"));
        if (nearest != null)
            level.Hints.onDriverTip?.Invoke([nearest], DriverTipSeconds);
    }

    /// <summary>A fitted part comes out again only if it is pressed for a moment first.</summary>
    public void SayHoldFirst() => Say(Lang.T("Bench/HOLD_It_First_To_Take", "HOLD it first to take it out again"));

    /// <summary>What the device is built on comes off only if it needs work itself.</summary>
    public bool StaysForGood(Part part) => !level.Order.TearSet.Contains(part) && !Level.HasIssue(part);

    static string ItStays => Lang.T("Bench/This_Part_Stays_On", "This part stays on");

    /// <summary>
    /// Whoever wants off what the device is built on hears what comes first, as for every part: it is the last. At one of its straps or feet,
    /// which will never come off, that would be misleading: there it is said that it stays, and what comes next is shown only after that.
    /// </summary>
    public void ShowWhatComesOff(Part asked)
    {
        if (TakesLastOff(asked) || (said != null && said != ItStays && said != unasked && PullsAtWhatNeverComes(asked) && AnswerAgain()))
            return;
        ForgetWish();
        var free = level.parts.FindAll(part => level.Order.TearSet.Contains(part) && level.Order.CanRemove(part));
        if (free.Count == 0)
        {
            Say(ItStays);
            return;
        }
        var next = level.Hints.HintPart() is { inDevice: true } hinted && free.Contains(hinted) ? hinted : free[0];
        if (!EasyToFind(next))
            next = level.Sight.EasiestToSee(free.FindAll(EasyToFind)) ?? next;
        if (PullsAtWhatNeverComes(asked))
        {
            Say(ItStays);
            _ = ShowLater(next);
        }
        else if (HeldHalf is { } half && level.Order.FreeOnWay(half) is [_, ..] holding)
        {
            RememberWish(half, holding);
            Guide(holding, named: true);
        }
        else
        {
            Guide([next], named: true);
        }
    }

    /// <summary>With two parts left it doesn't matter at which of them one pulls: they come apart.</summary>
    bool TakesLastOff(Part asked)
    {
        if (!StaysForGood(asked) || level.parts.FindAll(part => part.inDevice && part != asked) is not [{ busy: false } last]
            || !level.Order.CanRemove(last))
            return false;
        _ = level.Moves.Remove(last);
        return true;
    }

    bool PullsAtWhatNeverComes(Part asked) => !level.Hands.LooksLoose(asked) && AtWhatNeverComes;

    /// <summary>Only a thin thing is meant by a press that has just missed it.</summary>
    bool AtWhatNeverComes => level.Hands.g.Start is var at && (level.Picking.PickPart(at) is not { } touched
        || level.Picking.MeansWhatStays(touched, at) || level.Picking.PieceAt(touched, at) != null);

    /// <summary>Who has undone the screws and pulls at one half of the case wants it open: something still holds the other half.</summary>
    Part? HeldHalf => level.parts.Exists(static part => part is { screw: true, inDevice: false })
        ? level.parts.Find(part => part is { inDevice: true, def.housing: true } && level.Order.TearSet.Contains(part) && !level.Order.CanRemove(part))
        : null;

    async TweenTask ShowLater(Part next)
    {
        const float Reading = 2;
        float askedAt = level.View.touchedAt;
        await tw.Wait(Reading);
        if (!level.alive || level.View.touchedAt != askedAt || !next.inDevice)
            return;
        TakeBackWords();
        Guide([next]);
    }

    /// <summary>A part comes out or goes in, as it should.</summary>
    public void NoteMove(bool fits)
    {
        onMove?.Invoke(false);
        TakeBackWords();
        if (fits)
            misses = 0;
    }

    /// <summary>After an act that succeeds, the last answer would read as a scolding for that.</summary>
    public void TakeBackWords()
    {
        if (said != null)
            hud.HeadlineOff(said);
        said = null;
    }

    /// <summary>Nobody reads while the device turns.</summary>
    void KeepWords(float seconds)
    {
        if (said == hud.headline.Words)
            hud.headline.Keep(seconds);
    }

    /// <summary>What is said of a part stays up as long as that glows.</summary>
    public void TickWords()
    {
        if (level.Hints.answering)
            KeepWords(1);
    }

    void Say(string words)
    {
        if (sheetNudging?.Invoke() == true)
            return;
        said = words;
        hud.Answer(words, 1.8f);
    }

    /// <summary>
    /// Whoever clicks beside everything, or on what always stays, may have missed the answer, or lost it from sight when the device turned.
    /// False if there was none.
    /// </summary>
    public bool AnswerAgain()
    {
        if (!level.Hints.GlowOn())
            return false;
        if (said != null)
            Say(said);
        return true;
    }

    /// <summary>Counts a wrong move. Always false, for those who answer whether a move was made.</summary>
    public bool Slip()
    {
        level.stats.mistakes++;
        onMove?.Invoke(true);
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
        PointAt([first]);
    }

    /// <summary>A loose part of the rebuild whose turn hasn't come shakes, and what must go in first is shown. False if it may go in.</summary>
    public bool RefusesWayIn(Part part)
    {
        if (!level.Rebuilding || part.inDevice || level.DueIn.Follows(part))
            return false;
        if (!part.screw && !InHand(part))
        {
            GameAudio.Play("SFX_Plastic_Shake");
            HapticUtility.Play(HapticCode.E1);
            level.Cues.Shake(part);
        }
        ShowFirstToFit(part);
        return true;
    }

    /// <summary>The loose part that was last shown its way in, and when.</summary>
    (Part part, float at)? shownWayIn;

    /// <summary>
    /// Answers a tap on a loose part of the rebuild: it rises a little towards its seat, or what must go in first is shown. A click puts it
    /// in, as a click takes parts out, and so does a second tap.
    /// </summary>
    public async TweenTask ShowWayIn(Part part)
    {
        const float AsksAgain = 10;
        if (Input.ByMouse && (level.Lock.InputLocked || !level.Order.CanInstall(part)) && level.DueIn.Follows(part))
        {
            level.DueIn.Add(part);
            return;
        }
        if (!level.Order.CanInstall(part))
        {
            ShowFirstToFit(part);
            return;
        }
        if (Input.ByMouse || (shownWayIn is var (asked, at) && asked == part && level.time - at < AsksAgain))
        {
            shownWayIn = null;
            await level.Moves.Fit(part);
            return;
        }
        shownWayIn = (part, level.time);
        string name = Lang.Part(level.data.AssetKey, part.def.nameVi, part.def.name, NameCase.Lower, NameCase.Lower);
        Say(Lang.T("Lesson/DRAG_The_Part_Back_In", "DRAG the {[p0]} back in", name));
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

    void Name(List<Part> first, bool outWay) => Say(FirstWords(first, outWay));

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
        if (first.TrueForAll(static part => part.screw) && (outWay || level.Screwdriver.HolesToFill().Count > 1))
            return Lang.T("Bench/Screws_First", "Screws first");
        string names = Names(first, outWay);
        return Wording.Capital(outWay ? Lang.T("Bench/First", "{[p0]} first", names) : Lang.T("Bench/First_2", "{[p0]} first", names));
    }

    string Names(List<Part> parts, bool outWay) =>
        string.Join(" + ", parts.DistinctBy(Kind).Select(part => outWay && part.screw ? Lang.Word("Art/Screws", "screws")
            : Lang.Part(level.data.AssetKey, part.def.nameVi, part.def.name, NameCase.FirstLower, NameCase.FirstLower)));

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
}
