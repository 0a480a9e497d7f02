namespace Velmora.Bench;

/// <summary>A move out of order is refused: the part shakes, and what is in the way is outlined.</summary>
public sealed class Refusals(Level level) : Topic(level)
{
    /// <summary>Seconds for which something is outlined as the answer.</summary>
    public const float TipSeconds = 3.5f;

    /// <summary>The index of the last job in which more than words and an outline explain a refusal.</summary>
    const int LastExplainedJob = 2;

    public static bool FreeGuides;

    /// <summary>Told of each move: true for a slip.</summary>
    public Action<bool>? onMove;

    /// <summary>True while the job sheet calls for attention; no other help shows meanwhile.</summary>
    public Func<bool>? sheetNudging;

    /// <summary>In a row: parts that were refused, and slips of any kind.</summary>
    int refused, missStreak;

    /// <summary>The part that was last explained to be in the way, and how often in a row.</summary>
    (Part? part, int times) explained;

    /// <summary>The part that the last words named.</summary>
    (Part part, string? words)? named;

    /// <summary>What the player was told of by name, as it can't be seen from here, until it is or a part moves.</summary>
    public Part? Sought { get; private set; }

    static Refusals() => App.Stopped += () => FreeGuides = false;

    public bool GuidesOn => level.index == 0 || FreeGuides;

    /// <summary>A part goes in or comes out, as it should.</summary>
    public void NoteMove(Part part)
    {
        onMove?.Invoke(false);
        (refused, missStreak, Sought) = (0, 0, null);
        if (named is var (first, words) && first == part && hud.headline.Words == words)
            hud.headline.Hide();
        if (part.screw)
            level.Taps.HideHoldTip();
        level.Leaning.Forget();
        level.Hints.NoteMove(part);
    }

    /// <summary>A part that is pulled at in vain shakes, and what holds it lights up, as after a click. It is no mistake.</summary>
    public void AnswerPull(Part part)
    {
        Refuse(part);
        Guide(HeldBy(part), first => WhyNot(part, first, outWay: true, turns: false));
    }

    void Refuse(Part part)
    {
        GameAudio.Play("SFX_Plastic_Shake");
        HapticUtility.Play(HapticCode.E1);
        level.Cues.Shake(part);
    }

    void Name(Part first, bool outWay)
    {
        hud.Answer(First(first, outWay), 1.8f);
        named = (first, hud.headline.Words);
        Sought = IsHidden(first) ? first : null;
    }

    public void Found() => Sought = null;

    /// <summary>What is in its way, as far as that can be moved now.</summary>
    List<Part> HeldBy(Part part) => level.Order.FreeOnWay(part) is [_, ..] free ? free : level.Order.Blockers(part);

    /// <summary>Something still holds the part in the device.</summary>
    public void RefuseRemoval(Part part)
    {
        Refuse(part);
        refused++;
        if (refused > 4 && level.index > 4)
            ShowNext();
        Slip();
        Guide(HeldBy(part), first => WhyNot(part, first, outWay: true));
    }

    /// <summary>Another part must go in before this one.</summary>
    public void RefuseFit(Part part)
    {
        GameAudio.Play("error");
        HapticUtility.Play(HapticCode.H1);
        Slip();
        // Where the plan alone sets the order, nothing is missing below.
        if ((level.Order.FirstToFit(part) ?? level.Order.MissingBelow(part).FirstOrDefault() ?? level.Hints.HintPart()) is not { } first)
            return;
        Guide([first]);
        WhyNot(part, first, outWay: false);
    }

    /// <summary>Whoever is refused again and again is shown the next move.</summary>
    void ShowNext()
    {
        refused = 0;
        if (level.Hints.HintPart() is { } next && level.Sight.VisibleNow(next, 10) < 0.45f)
            _ = level.View.TurnToFace(next, 0.8f, 0);
    }

    void Slip()
    {
        level.stats.mistakes++;
        onMove?.Invoke(true);
        MissStreak();
    }

    void MissStreak()
    {
        const int MISS_TURN = 5;
        missStreak++;
        if (missStreak < MISS_TURN || level.index <= 2)
            return;
        missStreak = 0;
        tw.Wait(0.5f).Then(() =>
        {
            if (level.alive && level.AtDevice && !level.AnyBusy && level.Hints.HintPart() is { } next && !level.Sight.InView(next))
                _ = level.View.AutoTurnToFace(next, 1.1f);
        });
    }

    /// <summary>Nothing of the part can be seen from here. One that is to go back is looked for at its seat.</summary>
    internal bool IsHidden(Part part) => part.inDevice && !part.screw
        ? !Sight.FaceSamples(part).Exists(point => level.Picking.PickPart(world.Project(point)) == part)
        : (part.inDevice || level.Assembling) && !level.Sight.InView(part);

    /// <summary>After a moment, points at one of these parts, or without any at the next part of the job.</summary>
    /// <param name="told">Is given that part.</param>
    public void Guide(List<Part> targets, Action<Part>? told = null)
    {
        // What shows from here is found most easily.
        var seen = targets.FindAll(part => !IsHidden(part));
        _ = GuideTo(level.Sight.EasiestToSee(seen.Count > 0 ? seen : targets) ?? level.Hints.HintPart(), targets, told);
    }

    async TweenTask GuideTo(Part? chosen, List<Part> targets, Action<Part>? told)
    {
        await tw.Wait(0.45f);
        if (!level.alive || level.lost || level.RepairBench.benchPart != null || (chosen ?? level.Hints.HintPart()) is not { } part)
            return;
        told?.Invoke(part);
        if (GuidesOn)
        {
            if (level.index > 0 && (part.inDevice || level.Assembling) && !level.Sight.InView(part) && level.time - level.View.flipAt > 0.8f)
                await level.View.TurnToFace(part, 0.6f, 0);
            if (!level.alive)
                return;
            level.Cleaning.Shine.Sweep(part);
            level.Cues.FlashGold(part);
            if (part is { inDevice: true, screw: false })
                level.Hands.PointPart(part, 5);
        }
        // Where a screw is in the way, the others are, too.
        level.Hints.onDriverTip?.Invoke([part, .. targets.Where(other => other != part && other.screw && part.screw)], TipSeconds);
    }

    /// <summary>Names what must be moved first, whenever the hand asks. In the first jobs that also flashes, the first times in a row.</summary>
    /// <param name="part">What was asked for.</param>
    /// <param name="turns">The device may turn to show it.</param>
    void WhyNot(Part part, Part first, bool outWay, bool turns = true)
    {
        const int InWords = 3;
        if (sheetNudging?.Invoke() == true)
            return;
        // "First" would promise that what stays in the device for good comes after it. But what can't be seen must be named.
        if (!outWay || level.Order.TearSet.Contains(part) || Level.HasIssue(part) || IsHidden(first))
            Name(first, outWay);
        explained = (first, first == explained.part ? explained.times + 1 : 1);
        if (level.index > LastExplainedJob || explained.times >= InWords)
            return;
        level.Cues.Flash(first, Cues.Gold, 1, 1, 0.14f);
        level.Cleaning.Shine.SweepOver(first.obj, 1.6f, 40);
        // Not from under the hand, which may have gone on.
        if (turns && !level.Sight.InView(first) && !level.Hands.Touching)
            _ = level.View.AutoTurnToFace(first, 0.7f);
    }

    string First(Part part, bool outWay)
    {
        if (outWay && part.screw)
            return Lang.T("Bench/Screws_First", "Screws first");
        string name = Lang.Part(level.data.AssetKey, part.def.nameVi, part.def.name, NameCase.FirstLower, NameCase.FirstLower);
        return Wording.Capital(outWay ? Lang.T("Bench/First", "{[p0]} first", name) : Lang.T("Bench/First_2", "{[p0]} first", name));
    }
}
