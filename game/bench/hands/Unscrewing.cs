namespace Velmora.Bench;

/// <summary>Turning a screw out, under a finger or the screwdriver.</summary>
public sealed class Unscrewing(Level level) : Topic(level)
{
    /// <summary>Milliseconds that a finger rests before the screw turns, so that the start of a swipe never loosens one.</summary>
    public const float HoldWaitMs = 200;

    /// <summary>A screw's time: first it turns while it is held, then it comes out of its hole, or goes in.</summary>
    public const float HoldSeconds = 0.55f, FlightSeconds = 0.55f;

    public const string Ratchet = "SFX_Screwdiver_Ratchet";

    public Hold? hold { get; private set; }

    /// <summary>Whoever keeps the ratchet's sound going.</summary>
    public readonly HashSet<object> turning = [];

    /// <summary>Two turns, while the screw rises a quarter of its way; then it comes out by itself.</summary>
    public void TickHold()
    {
        if (hold is not { p: var screw })
            return;
        if (!screw.inDevice || screw.busy || level.lost || level.phase != Phase.Work)
        {
            CancelHold();
            return;
        }

        double now = Level.Now;
        float step = hold.live ? MathF.Min((float)(now - hold.at) / 1000, 0.2f) : 0;
        hold.at = now;
        if (!hold.live && now - hold.since < (hold.back ? BenchHands.BackDwellMs : HoldWaitMs))
            return;
        if (!hold.live)
            Bite(hold);

        float before = hold.t / HoldSeconds;
        hold.t += step;
        float k = MathF.Min(hold.t / HoldSeconds, 1);
        Loosen(screw, k);
        if (k >= 1)
            Unscrew(screw);
        else if ((int)(4 * k) > (int)(4 * before))
            HapticFeel.Buzz(5);
    }

    /// <summary>One moment of the first two turns.</summary>
    public void Loosen(Part screw, float k)
    {
        Level.Turn(screw, screw.homePos + screw.outDir * screw.dist * 0.25f * k, -720 * k);
        level.Cues.SoftGlow(screw, k);
    }

    /// <summary>A finger rests on the screw, which turns after a moment.</summary>
    public void Grip(Part screw, bool back) => hold = new Hold(screw) { back = back };

    /// <summary>The screwdriver is on the screw, which turns at once.</summary>
    public void Drive(Part screw) => Bite(hold = new Hold(screw));

    void Bite(Hold on)
    {
        on.live = true;
        Turning(on.p, true);
        HapticUtility.Play(HapticCode.H1);
    }

    /// <summary>The press was long enough for the whole of its first turns: it comes out.</summary>
    /// <param name="pressed">Milliseconds.</param>
    public bool FinishedAfter(double pressed)
    {
        if (hold is not { live: true, back: false, p: var screw } || pressed < HoldWaitMs + 1000 * HoldSeconds)
            return false;
        Unscrew(screw);
        return true;
    }

    void Unscrew(Part screw)
    {
        hold = null;
        if (level.Hands.g.mode == Mode.Hold)
            level.Hands.g.mode = Mode.None;
        ComeOut(screw, withTool: level.driver != null);
    }

    public void ComeOut(Part screw, bool withTool)
    {
        level.Cues.SoftGlow(screw, 0);
        if (withTool)
            level.Screwdriver.Follow(screw);
        _ = level.Moves.Remove(screw);
    }

    /// <summary>The ratchet sounds for as long as anybody turns.</summary>
    public void Turning(object who, bool on)
    {
        if (on && turning.Add(who) && turning.Count == 1)
            GameAudio.Play(Ratchet);
        else if (!on && turning.Remove(who) && turning.Count == 0)
            GameAudio.Stop(Ratchet);
    }

    /// <summary>Ends a press-and-hold, and lets its screw sink back.</summary>
    public void CancelHold()
    {
        var part = hold?.p;
        hold = null;
        hud.Ring(0, 0, null);
        if (part == null)
            return;
        level.Cues.SoftGlow(part, 0);
        Turning(part, false);
        if (part.inDevice && !part.busy)
            (part.obj.LocalPosition, part.obj.LocalRotation) = (part.homePos, part.homeQuat);
    }

    public bool Holding => hold != null;
}
