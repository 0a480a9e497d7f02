namespace Velmora.MiniGames.Radio;

// What time does: the signal under the pointer, the hold that catches a station, and the notes to a player who lingers.
public sealed partial class RadioGame
{
    /// <summary>Seconds in the green that catch a station.</summary>
    public const float HOLD = 1;

    const float ANT_WARN_GAP = 6;

    /// <summary>Above this level the player is on a source, and not merely near it.</summary>
    const float Audible = 0.3f;

    const float PopSeconds = 0.6f;
    const float ButtonGlowSeconds = 0.18f;

    internal bool[] caught = [];

    /// <summary>Each station's flash: 1 at its catch, falling to 0.</summary>
    float[] pop = [];

    internal float ptr;
    internal int ant;
    float antShown;

    // The level under the pointer, the source that makes it (or -1), and the level as the flickering meter has it.
    internal float lvl;
    internal int dom;
    float shown;

    internal float holdT;
    internal int holdSrc;
    float lingerT;
    int lingerSrc;
    bool warnedWhistle;
    bool warnedCaught;
    float antWarnAt;
    float clock;
    float handT;

    public int Caught => caught.AsSpan().Count(true);

    /// <summary>How clearly a station comes in, 0 to 1.</summary>
    internal float Clarity => Won ? 1 : IsStation(dom) ? Maths.Clamp01((lvl - 0.2f) / 0.6f) : 0;

    float WhistleK => OnWhistle ? Maths.Clamp01((lvl - 0.1f) / 0.45f) : 0;

    bool OnWhistle => dom >= n;

    bool OnNewStation => IsStation(dom) && !caught[dom];

    bool OnWeakAntennaStation => OnNewStation && src[dom].antenna && lvl is > Audible and < GREEN;

    bool Holding => holdSrc >= 0 && holdT > 0;

    /// <summary>The puzzle is the player's to work on.</summary>
    bool InPlay => !Won && !demoOn;

    public override void Tick(float dt, float t)
    {
        Advance(dt, t);
        Sound(dt);
    }

    /// <summary>Noise from 0 up to 1, always the same for the same k.</summary>
    static float Hash(int k)
    {
        uint h = unchecked((uint)k * 2654435761);
        h = unchecked((h ^ (h >> 15)) * 0x85EBCA77);
        return ((h & 0xFFFFFF) ^ (h >> 13)) / 16777216f;
    }

    bool IsStation(int i) => i >= 0 && i < n;

    void ResetTuning()
    {
        caught = new bool[src.Count];
        pop = new float[src.Count];
        ptr = plan.start;
        antShown = ant = plan.ant0;
        shown = lvl = LevelOf(plan, ptr, ant, out dom);
        DropHold();
        (lingerT, lingerSrc) = (0, -2);
        (warnedWhistle, warnedCaught, antWarnAt) = (false, false, -99);
        (clock, handT) = (0, 0);
    }

    void Advance(float dt, float t)
    {
        handT += dt;
        clock += dt;
        tickCool -= dt;
        Fade(pop, dt / PopSeconds);
        Fade(btnPress, dt / ButtonGlowSeconds);
        antShown = Board.Ease(antShown, ant, dt, 14);

        if (InPlay)
            Attract(dt);
        lvl = LevelOf(plan, ptr, ant, out dom);
        if (InPlay)
            Hold(dt);
        // The hold may just have won the game.
        if (InPlay)
        {
            Linger(dt);
            LessonTick(dt);
        }

        float flicker = (Hash((int)(18 * t) * 7 + 3) - 0.5f) * 0.07f * (1 - Clarity);
        shown = Board.Ease(shown, lvl + flicker, dt, 14);
    }

    static void Fade(float[] glows, float by)
    {
        foreach (ref float glow in glows.AsSpan())
            glow = MathF.Max(glow - by, 0);
    }

    void Attract(float dt)
    {
        for (int i = 0; i < n; i++)
        {
            if (!caught[i] && MathF.Abs(src[i].f - ptr) < plan.magnet)
                SlidePointer(Board.Ease(ptr, src[i].f, dt, dragging ? 0.8f : 5));
        }
    }

    /// <summary>A hold outlives a short slip out of the green: it only drains, twice as fast as it fills.</summary>
    void Hold(float dt)
    {
        if (!OnNewStation || lvl < GREEN)
        {
            holdT -= 2 * dt;
            if (holdT <= 0)
                DropHold();
            return;
        }

        if (dom != holdSrc)
            (holdT, holdSrc) = (0, dom);
        holdT += dt;
        if (holdT >= HOLD)
            Catch(dom, quiet: false);
    }

    void DropHold() => (holdT, holdSrc) = (0, -1);

    /// <summary>A quiet catch is the demo's: it is seen and heard, but says nothing and doesn't win.</summary>
    void Catch(int i, bool quiet)
    {
        caught[i] = true;
        pop[i] = 1;
        DropHold();
        // The time spent catching it is no lingering: "already caught" would at once take the place of the good news.
        lingerT = 0;
        MiniAudio.Play("switch");
        MiniHaptics.Vibrate(22);
        QueueChime();
        if (quiet)
            return;

        Won = Caught == n;
        if (Won)
            return;
        if (src[i].InPair && lessonsLeft.Contains(R_NEAR))
            (nearDue, nearAt) = (true, src[i].f);
        Flash(CaughtText(src[i].f, n - Caught), true);
    }

    void Linger(float dt)
    {
        lingerT = dom == lingerSrc && lvl > Audible ? lingerT + dt : 0;
        lingerSrc = dom;

        // A whistle card that still waits behind another card will say it.
        if (OnWhistle && lingerT > 2 && !warnedWhistle && !lessonsLeft.Contains(R_WHISTLE))
        {
            warnedWhistle = true;
            Flash(WhistleText, true);
        }
        else if (OnWeakAntennaStation && lingerT > 1.5f && clock - antWarnAt >= ANT_WARN_GAP)
        {
            antWarnAt = clock;
            Flash(TooWeakText, true);
        }
        else if (IsStation(dom) && caught[dom] && lvl >= GREEN && lingerT > 1.2f && !warnedCaught)
        {
            warnedCaught = true;
            Flash(AlreadyCaughtText, true);
        }
    }
}
