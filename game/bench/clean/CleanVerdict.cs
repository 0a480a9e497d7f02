namespace Velmora.Bench;

/// <summary>
/// Measures the bench part five times a second and says when it is clean: as soon as nothing is left that an eye would notice
/// (<see cref="Dirt.HasSmears"/>). It forgives more once the player scrubs without headway, and never takes the part away from under the
/// finger.
/// </summary>
public sealed class CleanVerdict(Level level) : CleaningTopic(level)
{
    /// <summary>After this many seconds of scrubbing and turning, a part is clean whatever is left.</summary>
    public const float WayOut = 150;

    const float METER_FULL = 0.005f, CLEAN_HOLD_DONE = 0.03f;
    const float MeasureEvery = 0.2f, StuckWindow = 1.5f, AskToTurnAfter = 3, AskWhereAllIsClean = 1.2f;
    const float Grace = 1.5f, LongestGrace = 8;

    /// <summary>Seconds after which a hand that stays on a full meter is told to let go, and then again.</summary>
    const float StaysOnFull = 1, Again = 4;

    /// <summary>With less than this left on the part, the tools take rims and corners along.</summary>
    const float NearlyClean = 0.25f;

    /// <summary>Who takes this share of what is left, or that of all the dirt, isn't rubbing in vain.</summary>
    const float HeadwayOfRest = 0.15f, Headway = 0.04f;

    /// <summary>Seconds of rubbing in vain after which the player needn't see to the last of it himself.</summary>
    const float InVain = 2;

    /// <summary>Seconds of rubbing, on whatever sides, after which what no longer gets less needn't be found.</summary>
    const float GivesUp = 6;

    /// <summary>From this job index on, the thresholds are those of a player who has learnt to turn the part.</summary>
    const int FirstPractised = 5;

    float measureT;
    Dirt? scrubOf;
    float lastAmt = 1, scrubWin;

    /// <summary>The least that the meter has shown as left, and the player's seconds of rubbing since.</summary>
    float shownLeft = 1, inVain;
    int rubHits;

    /// <summary>The least that was left on the part, and the seconds of rubbing since that got less.</summary>
    float least = 1, fruitless;

    /// <summary>What was left on the part when last measured.</summary>
    float lastAmount = 1;

    Part? cleanDuePart;
    float cleanDue, dueSince, dueAmt;

    /// <summary>Its meter came close enough to full while the tool was held, so it reads full and is done on release.</summary>
    Part? meterFullPart;

    /// <summary>The player's seconds since the meter of the tool in hand is full, or he was last told so.</summary>
    float fullFor;

    /// <summary>A full meter alone doesn't end the cleaning.</summary>
    public static bool LiftClean => Switches.Has("-liftclean");

    /// <summary>Seconds spent scrubbing or turning this part, and those of them without headway.</summary>
    public float scrubTime { get; private set; }
    public float stuckScrub { get; private set; }

    /// <summary>The player scrubs in vain and should turn the part.</summary>
    public bool turnAsk { get; private set; }

    bool HandsOff => !level.Hands.toolHeld && !level.Hands.scrubMode && !level.Hands.Touching;

    /// <summary>What the verdict goes by.</summary>
    /// <param name="Left">The share left on the worst side.</param>
    /// <param name="Seen">The share left on the worst side that faces the player.</param>
    /// <param name="Smeared">More than specks is left: the player's to rub off, unless he does so in vain.</param>
    public readonly record struct Reading(
        int Index, float Left, float Seen, float Stuck, float Spent, bool AllOver, bool HandsOff, bool Smeared);

    /// <summary>Once no smear is left, nothing counts as left. So these shares only decide where smears are rubbed in vain.</summary>
    public static bool CleanEnough(in Reading now)
    {
        var (index, left, stuck) = (now.Index, now.Left, now.Stuck);
        bool practised = index >= FirstPractised;
        if (now.Smeared && now.Spent <= WayOut && stuck < InVain)
            return false;
        if (now.Spent > WayOut || left <= (index == 0 ? 0.02f : practised ? 0.03f : 0.04f))
            return true;
        if (left <= 0.06f && stuck >= (index == 0 ? 2 : 3))
            return true;
        if (left <= 0.08f && stuck >= 2 && (practised ? now.Seen <= 0.025f : now.AllOver))
            return true;
        return now.HandsOff && ((index <= 2 && left <= 0.07f) || (now.Spent > 0.4f && left <= (practised ? 0.04f : 0.06f)));
    }

    /// <summary>How much of its worst zone a part that is otherwise clean may keep.</summary>
    public static float ZoneForgiven(float stuck, float spent) =>
        spent > WayOut ? float.PositiveInfinity : stuck >= 5 ? 0.3f : Dirt.ZoneDoneMax;

    /// <summary>The bench part is done as soon as the hand lets go.</summary>
    public bool IsFull => meterFullPart != null && meterFullPart == level.RepairBench.benchPart;

    public bool ReadsFull(Part part, Dirt layer) => part == meterFullPart || (!layer.HasSmears && layer.MeterLeft() < METER_FULL);

    public void NoteRubHit() => rubHits++;

    /// <summary>Little is left on the bench part.</summary>
    public bool NearlyDone => lastAmount < NearlyClean;

    /// <summary>The less is left, the further the vacuum draws it in: what remains are rims and corners, by which the hand has just passed.</summary>
    public float Suction => 1 + 0.6f * Maths.InverseLerp(NearlyClean, NearlyClean / 2, lastAmount);

    /// <summary>Some of the bench part's dirt is gone.</summary>
    public bool Begun => shownLeft < 0.97f;

    public void TurnedByPlayer() => (turnAsk, inVain) = (false, 0);

    /// <summary>The part's finish has begun.</summary>
    public void Forget(Part part)
    {
        if (meterFullPart == part)
            meterFullPart = null;
    }

    /// <param name="layer">The bench part's, while it can be cleaned.</param>
    public void Tick(float dt, Dirt? layer)
    {
        if (level.Hands.scrubMode)
            inVain += Seconds;
        WatchFull(layer != null && level.Hands.Touching && IsFull);
        Cleaning.InView.WatchView();
        measureT -= dt;
        if (measureT > 0 || layer == null)
            return;
        measureT = MeasureEvery;
        Cleaning.InView.LookAnew();
        if (layer.ShedSpecks(inVain: fruitless >= GivesUp || Cleaning.InView.RestIsHidden))
            Cleaning.InView.LookAnew();
        var (part, amount) = (level.RepairBench.benchPart!, layer.Amount());
        lastAmount = amount;
        layer.OuterFade(amount);
        if (layer != scrubOf)
            (scrubOf, lastAmt, scrubWin, rubHits, stuckScrub, scrubTime, shownLeft, inVain) = (layer, amount, 0, 0, 0, 0, 1, 0);
        if (level.Hands.scrubMode || level.Hands.Rotating)
            scrubTime += MeasureEvery;
        if (level.Hands.scrubMode)
            WatchHeadway(amount);
        if (amount < 0.85f * least || least < amount)
            (least, fruitless) = (amount, 0);
        else if (level.Hands.scrubMode)
            fruitless += MeasureEvery;
        WatchMeter(Cleaning.ShownLeft(layer));
        Judge(part, layer, amount);
        Cleaning.Glow.Measure(Cleaning.ShownLeft(layer));
        Cleaning.Tips.ForgetWhatShows();
        if (!HandsOff || part != cleanDuePart || Now < cleanDue)
        {
            Cleaning.CleanMeter(part);
            return;
        }
        (cleanDuePart, lastAmt, stuckScrub) = (null, 1, 0);
        Cleaning.CleanUp(part);
    }

    /// <summary>A part is clean once the hand lets go. Who rubs on hasn't looked at the meter.</summary>
    void WatchFull(bool isFull)
    {
        fullFor = isFull ? fullFor + Seconds : 0;
        if (fullFor < StaysOnFull)
            return;
        fullFor -= Again;
        hud.Headline(Lang.T("Clean/All_Clean_Let_Go", "All clean! Let go"), 2.4f);
    }

    void WatchHeadway(float amount)
    {
        scrubWin += MeasureEvery;
        if (scrubWin < StuckWindow)
            return;
        // Who rubs a clean side while another is dirty isn't stuck on the last specks.
        if (lastAmt - amount >= MathF.Min(Headway, HeadwayOfRest * lastAmt) || Cleaning.InView.FrontSideDone)
        {
            stuckScrub = 0;
        }
        else if (rubHits > 0)
        {
            stuckScrub += scrubWin;
        }
        (scrubWin, rubHits, lastAmt) = (0, 0, amount);
    }

    void WatchMeter(float left)
    {
        if (left <= shownLeft - 0.01f)
            (shownLeft, inVain) = (left, 0);
        turnAsk |= inVain >= AskToTurnAfter || (inVain >= AskWhereAllIsClean && Cleaning.InView.MostIsElsewhere);
    }

    void Judge(Part part, Dirt layer, float amount)
    {
        float left = layer.WorstLeft();
        float seen = level.index >= FirstPractised && stuckScrub > 0 ? Cleaning.Turning.DirtSeen(part).left : left;
        bool enough = CleanEnough(new Reading(level.index, left, seen, stuckScrub, scrubTime, part.def.dirtAll, HandsOff, layer.HasSmears));
        if (enough && layer.ZoneWorst() <= ZoneForgiven(stuckScrub, scrubTime))
            MakeDue(part, amount, left);

        if (HandsOff && part == meterFullPart)
            (cleanDuePart, cleanDue) = (part, Now);
        else if (!HandsOff && !LiftClean && !layer.HasSmears && layer.MeterLeft() <= CLEAN_HOLD_DONE)
            meterFullPart = part;
    }

    void MakeDue(Part part, float amount, float left)
    {
        if (HandsOff || part != cleanDuePart)
            (cleanDuePart, dueSince, dueAmt, cleanDue) = (part, Now, amount, HandsOff ? Now : Now + Grace);
        else if (level.Hands.scrubMode && amount < dueAmt - 0.002f && Now - dueSince < LongestGrace)
            cleanDue = Now + Grace;
        dueAmt = MathF.Min(dueAmt, amount);
        if (left <= METER_FULL)
            cleanDue = Now;
    }
}
