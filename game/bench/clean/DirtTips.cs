namespace Velmora.Bench;

/// <summary>Shows where the rest of the dirt is, to whoever rests, rubs in vain or asks: by a light, by words, or by a turn of the part.</summary>
public sealed class DirtTips(Level level) : CleaningTopic(level)
{
    /// <summary>
    /// Seconds of rest after which words name another side. With more, who takes the part for clean waits longer. Nobody can find out by looking, so
    /// they come before any light does.
    /// </summary>
    public const float SaysAfter = 1.7f;

    /// <summary>Of what shows of the part: whoever pauses in front of more dirt sees it. With a larger share, he is shown it all the same.</summary>
    const float PlainToSee = 0.2f;

    /// <summary>The player's seconds. The job's own clock lags behind where pictures are slow, and nobody waits by that.</summary>
    float clock;

    /// <summary>Since when the player has rested. It lies ahead while a light passes or the bench turns.</summary>
    float restsSince;

    /// <summary>The part on another side of which the player was told to look. None once that has come into view.</summary>
    Part? toldToTurn;

    /// <summary>Who rests has seen words about another side. He doesn't count as told yet, and is shown it again if he rests on.</summary>
    bool wordsShown;

    /// <summary>The player knows that the rest of this part lies on another side.</summary>
    public bool Told => toldToTurn != null && toldToTurn == level.RepairBench.benchPart;

    /// <summary>
    /// Only in the first job the bench turns by itself, as soon as the side in view is clean and the player has let go. In any job, whoever
    /// rubs in vain or rests in the middle of the work is shown where the rest is.
    /// </summary>
    public void Tick()
    {
        // Seconds of rest. With more of them, whoever takes the part for clean waits longer; with fewer, a hand that pauses is disturbed.
        const float TurnsAfter = 0.45f, ShowsAfter = 3;
        // Of the dirt in the dirtiest view. With a larger share, the bench turns away from more that could still be rubbed off.
        const float TurnsUnder = 0.12f;
        const float TurnSeconds = 0.6f;
        clock += Seconds;
        var (view, verdict) = (Cleaning.InView, Cleaning.Verdict);
        bool ready = Cleaning.On && !level.RepairBench.taskOpen && !level.lost && !level.Lock.InputLocked, turns = level.View.TurnsByHand;
        if (!ready || turns || level.Hands.Touching)
            (restsSince, wordsShown) = (clock, false);
        if (turns)
            verdict.TurnedByPlayer();

        float rests = clock - restsSince;
        bool midway = verdict.Begun && !Told;
        bool missesTheRest = midway && rests > ShowsAfter && (Cleaning.Glow.On || view.DirtyShare < PlainToSee);
        if (level.index == 0 && rests > TurnsAfter && (view.HoldsLessThan(TurnsUnder) || view.NothingHere))
        {
            restsSince = clock + TurnSeconds;
            Cleaning.Turning.FaceDirtySide();
        }
        else if (ready && !verdict.IsFull && (verdict.turnAsk || missesTheRest))
        {
            PointOut();
        }
        else if (midway && rests > SaysAfter && !wordsShown && view.MostIsElsewhere)
        {
            SayElsewhere();
        }
    }

    /// <summary>
    /// For who asks, the part turns to its dirt, and the last of that glows. Much of it is plain to see, and would pass for gold.
    /// </summary>
    /// <returns>Resolves when the part has turned.</returns>
    public TweenTask ShowRest()
    {
        bool turns = Cleaning.InView.LittleHere;
        if (!Cleaning.Glow.On && (!turns || Cleaning.Turning.FlipLessonHolds))
        {
            PointOut();
            return TweenTask.Done();
        }
        (restsSince, toldToTurn) = (clock, null);
        Cleaning.Verdict.TurnedByPlayer();
        Cleaning.Glow.Seek();
        return turns ? Cleaning.Turning.TurnToRest() : TweenTask.Done();
    }

    /// <summary>
    /// The drag that brings round what shows most of the dirt, a side or a corner, in stage units: for who was told of it, and rests.
    /// </summary>
    public Vector2? DragToRest()
    {
        // Seconds of rest. With more, the hand shows the way later.
        const float Calm = 0.8f;
        return Told && clock - restsSince >= Calm && Cleaning.InView.LittleHere ? Cleaning.Turning.DragToRest() : null;
    }

    /// <summary>Nobody need turn the part any longer for what has come into view.</summary>
    public void ForgetWhatShows()
    {
        if (toldToTurn != null && !Cleaning.InView.MostIsElsewhere)
            toldToTurn = null;
    }

    /// <summary>For who rests or rubs in vain, a light passes over the rest, or that glows; where it lies on another side, words say so.</summary>
    void PointOut()
    {
        restsSince = clock;
        Cleaning.Verdict.TurnedByPlayer();
        if (Cleaning.InView.MostIsElsewhere)
        {
            if (SayElsewhere() && !Cleaning.Turning.FlipLessonHolds)
                toldToTurn = level.RepairBench.benchPart;
        }
        else if (Cleaning.Glow.On)
        {
            Cleaning.Glow.Seek();
        }
        else
        {
            // The light is the stronger, the less there is: a thin rim of dust would pass for metal that shines.
            // With a larger share, the light is at its strongest sooner.
            const float Little = 0.05f;
            restsSince += DirtGlow.PassSeconds;
            Cleaning.Glow.Pass(1 + 2 * Maths.InverseLerp(PlainToSee, Little, Cleaning.InView.DirtyShare));
        }
    }

    /// <summary>
    /// The words stay until the rest shows. While the lesson on flipping is due, its hand comes to who rests, and its words to who rubs on.
    /// </summary>
    /// <returns>False where something else tells the player, or nothing need be said.</returns>
    bool SayElsewhere()
    {
        // Seconds that the words stay at most. With fewer, they go before a player who has looked away comes back to them.
        const float SaidFor = 20;
        var (part, teaches) = (level.RepairBench.benchPart!, Cleaning.Turning.FlipLessonHolds);
        if ((teaches && !level.Hands.Touching) || Cleaning.Verdict.IsFull || Cleaning.Verdict.ReadsFull(part, Cleaning.BenchDirt!))
            return false;
        string words = teaches ? Lang.T("Teach/Double_Tap_To_Flip_The_Part", "DOUBLE-TAP to flip the part")
            : Lang.T("Clean/Another_Side_Is_Still_Dirty", "Another side is still dirty");
        if (!wordsShown && !(hud.HeadlineShown && hud.headline.Words == words))
        {
            hud.Headline(words, SaidFor,
                holds: () => part == level.RepairBench.benchPart && Cleaning.InView.MostIsElsewhere && !Cleaning.Verdict.IsFull);
        }
        return wordsShown = true;
    }
}
