namespace Velmora.Bench;

// How a player who pauses or brushes in vain is shown what is still bare.
public sealed partial class Styling
{
    /// <summary>The player's seconds since the hand was last busy, and those of brushing since it last gave anything another colour.</summary>
    float restsFor, inVain;
    int recolouredThen;

    /// <summary>On how many sides the player has looked since then for what the words speak of, and seen nothing bare.</summary>
    int soughtInVain;
    bool turned;

    /// <summary>The player was told that the rest lies on another side, and has neither turned there nor found work here since.</summary>
    public bool Told { get; private set; }

    /// <summary>The drag that brings round the side with the most bare spots, in stage units: for who was told of it, and rests.</summary>
    public Vector2? DragToBare()
    {
        // Seconds of rest. With more, the hand shows the way later.
        const float Calm = 0.8f;
        return Told && restsFor >= Calm && !paintCanDone && PaintLoaded()
            ? level.View.DragFor(SideInWorld(SideToShow(WetCoat!))) : null;
    }

    /// <summary>The job's clock lags behind where pictures are slow, and nobody waits by that.</summary>
    void TickRest()
    {
        const float LongestFrame = 0.5f;
        // Seconds of rest. With more, the last flecks close later.
        const float LooksAfter = 0.9f;
        float seconds = MathF.Min(Clock.UnscaledDelta, LongestFrame);
        bool rested = restsFor >= LooksAfter;
        restsFor = level.Hands.Touching || level.View.TurnsByHand ? 0 : restsFor + seconds;
        // Turned, the device shows another side there, and whoever rests before that one is helped anew.
        if (level.View.TurnsByHand)
            (brushedArea, paintSpotsShown, turned) = (null, false, true);
        // By now the paint has crept as far as it will; and turned round, the part may show that only specks were left.
        if (!rested && restsFor >= LooksAfter && !paintCanDone)
        {
            soughtInVain += Told && turned ? 1 : 0;
            PaintLiftFinish();
            (brushedArea, turned) = (null, false);
        }
        inVain = level.View.TurnsByHand ? 0 : level.Hands.toolHeld ? inVain + seconds : inVain;
    }

    void WatchBare(PaintCoat coat)
    {
        // With longer ones, whoever takes the part for painted waits longer.
        const float PauseSeconds = 2.5f, VainSeconds = 3;
        if (coat.Recoloured != recolouredThen)
            (recolouredThen, inVain, soughtInVain, Told) = (coat.Recoloured, 0, 0, false);
        if (paintPick < 0 || paintCanDone)
            return;
        if (Told)
        {
            Told = NothingHere(coat);
        }
        else if (inVain >= VainSeconds)
        {
            inVain = 0;
            TellToTurn(coat);
        }
        else if (!paintSpotsShown && restsFor >= PauseSeconds)
        {
            paintSpotsShown = true;
            TellToTurn(coat);
            _ = PaintSpotHint(coat);
        }
    }

    /// <summary>Nobody is sent away while the eye still finds bare places here, nor told so any longer once it does.</summary>
    void TellToTurn(PaintCoat coat)
    {
        Told = NothingHere(coat) && !ShowsPatch(coat);
        if (Told)
            hud.Headline(Lang.T("Paint/Another_Side_Still_Needs_Paint", "Another side still needs paint"), 2.4f, () => Told);
    }

    /// <summary>Some bare spots twinkle, twice; those that can be seen, if there are any.</summary>
    async TweenTask PaintSpotHint(PaintCoat coat)
    {
        Twinkle();
        await tw.Wait(0.7f);
        if (InStep && !paintCanDone && level.time - paintLastStrokeAt >= 3)
            Twinkle();

        void Twinkle()
        {
            var dry = coat.DryOn(MayShow).FindAll(point => InSight(coat, point, facing: 0.35f));
            dry = dry.Count > 0 ? dry : coat.Dry();
            for (int i = 0; i < Math.Min(dry.Count, 7); i++)
                WorldFx.Sparkle(dry[(i * 7919 + dry.Count / 3) % dry.Count], new Colour(1, 0.97f, 0.85f), 1, 0.04f * world.radius);
        }
    }
}
