namespace Velmora.Bench;

/// <summary>What the hand has done with a part that can't do as it is asked.</summary>
public enum Asked
{
    Click,

    /// <summary>It was pulled at, or the button rested on it.</summary>
    Pull,

    /// <summary>It was let go on the device before its turn.</summary>
    Fit,
}

/// <summary>The answers to moves that can't be made yet, or never. They only show: the move stays the player's.</summary>
public sealed class Refusals(Level level) : Topic(level)
{
    /// <summary>Seconds for which something is outlined as the answer.</summary>
    public const float TipSeconds = 3.5f;

    /// <summary>Seconds for which a part shakes before anything is explained, and those in which the device turns to show what is.</summary>
    const float Shakes = 0.45f, TurnSeconds = 0.7f;

    /// <summary>So many parts are counted where the first of them shows from here, or doesn't.</summary>
    const int MostHere = 6, MostElsewhere = 4;

    public static bool FreeGuides;

    /// <summary>Told of each move: true for a mistake.</summary>
    public Action<bool>? onMove;

    /// <summary>True while the job sheet calls for attention; no other help shows meanwhile.</summary>
    public Func<bool>? sheetNudging;

    /// <summary>Mistakes in a row.</summary>
    int mistakes;

    /// <summary>The part with which the last mistake was made, and when that was counted.</summary>
    public (Part? part, float at) Mistaken { get; private set; }

    /// <summary>The part that was last explained to be in the way, and how often in a row.</summary>
    (Part? part, int times) explained;

    /// <summary>What was last said to the hand, and the parts of which the first to move takes it off.</summary>
    (string words, Predicate<Part> heeded)? said;

    /// <summary>The last line that answered a press, by its count, and when that press was made.</summary>
    (int line, float pressedAt) answer;

    /// <summary>What must come first and can't be seen from here, until it is or a part moves.</summary>
    public Part? Sought { get; set; }

    /// <summary>The player was sent to another side, to which the device doesn't turn by itself.</summary>
    bool sendsRound;

    /// <summary>The words still say so: a hand may show the way meanwhile.</summary>
    public bool SendsRound => sendsRound && Sought != null && hud.HeadlineShown && hud.headline.Words == said?.words;

    static Refusals() => App.Stopped += () => FreeGuides = false;

    public bool GuidesOn => level.index == 0 || FreeGuides;

    /// <summary>A part goes in or comes out, as it should.</summary>
    public void NoteMove(Part part)
    {
        onMove?.Invoke(false);
        (mistakes, Sought) = (0, null);
        if (said is var (words, heeded) && heeded(part))
        {
            if (hud.headline.Words == words)
                hud.headline.Hide();
            said = null;
        }
        level.Leaning.Forget();
        level.Hints.NoteMove(part);
    }

    /// <summary>The headline that has just come up goes as soon as such a part moves.</summary>
    public void SaidUntil(Predicate<Part> heeded) => said = (hud.headline.Words, heeded);

    /// <summary>
    /// Answers a press that is refused, once: the part shakes, then what must come first is named and lights up. What never comes off says so.
    /// A line that comes up meanwhile is about something newer, and stays.
    /// </summary>
    /// <param name="made">The headline's count and the job's time when the press was made, if that wasn't just now.</param>
    public async TweenTask Answer(Part part, Asked asked, (int line, float at)? made = null)
    {
        const int FirstJobs = 2, MostFlashes = 2, MostMistakes = 4;
        var press = level.Hands.g;
        // Who held the part before pulling at it has been told. A click is only answered later.
        if (asked != Asked.Click && press.answered)
            return;
        press.answered |= asked != Asked.Click;

        bool goesIn = asked == Asked.Fit, stays = !goesIn && !level.Order.TearSet.Contains(part) && !Level.HasIssue(part);
        var (at, held) = (level.time, InWay(part, goesIn).Count > 0);
        var (line, pressedAt) = made ?? (hud.headline.Count, at);
        GameAudio.Play(goesIn ? "error" : "SFX_Plastic_Shake");
        HapticUtility.Play(goesIn ? HapticCode.H1 : HapticCode.E1);
        if (!goesIn)
        {
            level.Cues.Shake(part);
            // Nobody waits for the bench's clock where that crawls.
            await tw.Wait(Shakes * BenchGame.Instance!.TimeShare);
        }
        // The second of two slow clicks has turned the device, and that was meant.
        if (asked == Asked.Click && level.View.FlipAt >= at)
            return;

        // Who pulls has only felt that it doesn't give, and a mouse asks anywhere on the device where a part belongs.
        if (asked == Asked.Click ? !stays : goesIn && level.Carrying.OverHome(part, tight: true))
            NoteMistake(part);

        if (SaidSince(line, pressedAt))
            return;
        // What held it may have come out since.
        var inWay = InWay(part, goesIn);
        if (!MayGuide || (held && inWay.Count == 0) || Easiest(inWay) is not { } first)
            return;
        // In the first jobs an outline alone isn't understood, the first times.
        bool simply = false;
        if (sheetNudging?.Invoke() != true)
        {
            explained = (first, first == explained.part ? explained.times + 1 : 1);
            simply = level.index <= FirstJobs && explained.times <= MostFlashes;
            Sought = level.Sight.IsHidden(first) ? first : null;
            string? own = goesIn ? null : level.Script.WhyItStays(part, press.Start);
            // What the device is built on comes last, to be worked on. Until then nobody would say that it comes off.
            bool staysOn = stays || (!goesIn && !first.screw && !level.Order.tearDone && !level.Order.TearSet.Contains(part));
            string why = Why(first, staysOn, goesIn, oneScrew: inWay.Count(static part => part.screw) < 2);
            hud.Answer(own ?? (staysOn || goesIn ? why : WithCount(why, part, first)), 1.8f);
            SaidUntil(static _ => true);
            answer = (hud.headline.Count, pressedAt);
        }
        if (simply)
        {
            level.Cues.Flash(first, Cues.Gold, 1, 1, 0.14f);
            level.Cleaning.Shine.SweepOver(first.obj, 1.6f, 40);
        }
        // Whoever goes on guessing is shown the next move.
        bool stuck = mistakes > MostMistakes && level.index > FirstJobs;
        if (stuck)
            mistakes = 0;
        var turnTo = stuck ? level.Hints.HintPart() : simply && asked != Asked.Pull ? first : null;
        sendsRound = turnTo == null && Sought != null;
        if (goesIn)
            await tw.Wait(Shakes);
        await Light(first, inWay, turnTo);
    }

    /// <summary>
    /// Another line is up than at the press, and not just the answer to a press before that, nor how to turn to what that named: this only waited for
    /// the hand to rest.
    /// </summary>
    bool SaidSince(int line, float pressedAt) =>
        hud.HeadlineShown && hud.headline.Count != line && hud.headline.Lesson != Hints.TurnWords
            && !(hud.headline.Count == answer.line && answer.pressedAt <= pressedAt);

    /// <summary>Two clicks on a part are one mistake.</summary>
    void NoteMistake(Part part)
    {
        const float OneTry = 1;
        if (part == Mistaken.part && level.time - Mistaken.at < OneTry)
            return;
        Mistaken = (part, level.time);
        mistakes++;
        level.stats.mistakes++;
        onMove?.Invoke(true);
    }

    /// <summary>What must be moved before the part, as far as that can be done now.</summary>
    List<Part> InWay(Part part, bool goesIn) =>
        goesIn ? (level.Order.FirstToFit(part) ?? level.Order.MissingBelow(part).FirstOrDefault()) is { } first ? [first] : []
            : level.Order.FreeOnWay(part) is [_, ..] free ? free : level.Order.Blockers(part);

    /// <summary>After a moment, points at one of these parts, or without any at the next part of the job.</summary>
    public async TweenTask Guide(List<Part> targets)
    {
        await tw.Wait(Shakes);
        if (MayGuide && Easiest(targets) is { } part)
            await Light(part, targets, turnTo: null);
    }

    bool MayGuide => level is { alive: true, lost: false, RepairBench.benchPart: null };

    /// <summary>
    /// What comes off on the side in view is found most easily, then what shows from here at all. Without any, it is the next part of the job.
    /// </summary>
    Part? Easiest(List<Part> parts)
    {
        var shown = parts.FindAll(part => !level.Sight.IsHidden(part));
        var onThisSide = shown.FindAll(level.Sight.FacesCamera);
        return level.Sight.EasiestToSee(onThisSide.Count > 0 ? onThisSide : shown.Count > 0 ? shown : parts) ?? level.Hints.HintPart();
    }

    /// <param name="turnTo">The device may turn to show this part.</param>
    async TweenTask Light(Part part, List<Part> others, Part? turnTo)
    {
        if ((turnTo ?? (GuidesOn ? part : null)) is { } hidden && !level.Sight.InView(hidden))
        {
            if (level.View.HandComes)
                _ = TurnOnceTheHandRests(hidden);
            else
                await level.View.TurnUnasked(hidden, TurnSeconds);
        }
        if (!level.alive)
            return;
        if (GuidesOn)
        {
            level.Cleaning.Shine.Sweep(part);
            level.Cues.FlashGold(part);
            if (part is { inDevice: true, screw: false })
                level.Hands.PointPart(part, 5);
        }
        // Where a screw is in the way, the others are, too.
        level.Hints.onDriverTip?.Invoke([part, .. others.Where(other => other != part && other.screw && part.screw)], TipSeconds);
    }

    /// <summary>As long as the part glows, and unless the player goes on.</summary>
    async TweenTask TurnOnceTheHandRests(Part hidden)
    {
        const float Step = 0.1f;
        int landed = level.Hands.LessonDowns;
        for (float waited = 0; waited < TipSeconds && level.alive && level.View.HandComes; waited += Step)
            await tw.Wait(Step);
        if (level.alive && level.Hands.LessonDowns == landed && !level.Sight.InView(hidden))
            await level.View.TurnUnasked(hidden, TurnSeconds);
    }

    /// <summary>Whoever would be sent on more than once hears at once how much there is to do, unless that is half the device.</summary>
    string WithCount(string why, Part asked, Part first)
    {
        int all = level.Order.PartsOnWay(asked), most = Sought == null ? MostHere : MostElsewhere;
        return !first.screw && all > 1 && all <= most ? Lang.T("Bench/One_Of_Several", "{[p0]} (1 of {[p1]})", why, all) : why;
    }

    string Why(Part part, bool stays, bool goesIn, bool oneScrew)
    {
        bool behind = !goesIn && Sought == part && !level.Sight.FacesCamera(part);
        string name = part.screw ? oneScrew ? Lang.Word("Art/Screw", "screw") : Lang.Word("Art/Screws", "screws")
            : Lang.Part(level.data.AssetKey, part.def.nameVi, part.def.name, NameCase.FirstLower, NameCase.FirstLower);
        // Much of what stays is no case to the eye, but a gear, a bird or a foot: so it is not named, but what comes off.
        return Wording.Capital(behind && stays ? Lang.T("Bench/Next_On_Another_Side", "This stays on. Next: {[p0]}, on another side", name)
            : stays ? Lang.T("Bench/Stays_On", "This stays on. Next: {[p0]}", name)
            : goesIn ? Lang.T("Bench/First_2", "{[p0]} first", name)
            : behind ? Lang.T("Bench/First_On_Another_Side", "{[p0]} first, on another side", name)
            : part.screw && !oneScrew ? Lang.T("Bench/Screws_First", "Screws first") : Lang.T("Bench/First", "{[p0]} first", name));
    }
}
