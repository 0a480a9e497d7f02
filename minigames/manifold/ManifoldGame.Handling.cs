/*
 * Turns presses on the device into typing, dragging or opening, and moves the timers and
 * animations on by a frame. Down picks one target, by mode and then by device; Move and Up follow
 * whichever of wdrag, pdrag and sdrag shows that something is held. Tick waits until the board is
 * loaded, then runs the countdowns down before it moves the lid, phone, lesson, pins, wheels and
 * keys. Presses on keys are tested against the places in at, which Tick keeps easing towards the
 * keys' slots.
 */
namespace Velmora.MiniGames.Manifold;

// The pointer on keys and lid, and the frame's timers.
public sealed partial class ManifoldGame
{
    /// <summary>How far each pin has dropped: 0 in its notch, 1 in its well.</summary>
    internal ReadOnlySpan<float> Pins => pin;

    QuickClicks clicks;
    float clock, coverU;

    /// <summary>Something is held, or the phone's dial is running back.</summary>
    public bool Busy => pdrag >= 0 || sdrag || wdrag >= 0 || ret;

    public override void Down(Pt p)
    {
        card.Close();
        if (!Loaded || Won)
            return;
        // What the teaching hand has turned is back at once.
        if ((dev switch { Dev.Phone => DemoNow()?.Hand, Dev.Vali => ValiHand(), Dev.Safe => SafeHand(), _ => null }) is { Turn: not 0 })
            Dissolve();
        // A touch makes the teaching hand start over: HandTime shows it only after 0.4 quiet
        // seconds.
        lessonT = 0;
        // Both modes need the press to be on the display, or within 4 of it; elsewhere it goes on
        // to the device.
        if (mode is Mode.Code or Mode.Lock && InBox(p, DispBox, 4))
            Erase();
        else if (dev == Dev.Phone)
            GrabHole(p);
        else if (dev == Dev.Safe)
            TouchSafe(p);
        else if (dev == Dev.Vali)
            TouchSuitcase(p);
        else if (dev == Dev.Lock && !coverOpen && InBox(p, CoverBox, 4))
            OpenCover();
        else
            TouchKeys(p);
    }

    public override void Move(Pt p)
    {
        if (wdrag >= 0)
            PullWheel(p);
        else if (pdrag >= 0)
            WindHole(p);
        else if (sdrag)
            DragDial(p);
    }

    public override void Up(Pt p)
    {
        if (wdrag >= 0)
            ReleaseWheel();
        if (pdrag >= 0)
            ReleaseHole();
        if (sdrag)
            ReleaseDial();
    }

    public override void Tick(float dt, float t)
    {
        if (!Loaded)
            return;
        clock += dt;
        clicks.Tick(dt);
        card.Tick(dt);

        (btnT, wrongT, backT, lockT, redT, okT) = (Less(btnT), Less(wrongT), Less(backT), Less(lockT), Less(redT), Less(okT));
        (tickT, hookT, hitT, shakeT, popD) = (Less(tickT), Less(hookT), Less(hitT), Less(shakeT), Less(popD));
        (handleT, badT, khT) = (Less(handleT), Less(badT), Less(khT));
        foreach (float[] timers in (ReadOnlySpan<float[]>)[clickT, freeT, setT, popT, pressT])
        {
            foreach (ref float timer in timers.AsSpan())
                timer = Less(timer);
        }
        (frameT, restT) = (dt, restT + dt);

        if (RunsOut(ref clearAt))
        {
            typed.Clear();
            ForgetTurns();
        }
        if (Won)
        {
            winT += dt;
            WinSounds();
        }
        // Opening takes a third of a second; a closed lid is back at once.
        coverU = coverOpen ? MathF.Min(1, coverU + 3 * dt) : 0;
        if (RunsOut(ref beep2T))
            Snd("beep", 1, 2);
        TickPhone(dt);
        LessonTick(dt);
        SpringPins(dt);
        SettleWheels(dt);
        for (int key = 0; key < at.Length; key++)
        {
            var home = SlotPos(slot[key]);
            at[key] = new(Board.Ease(at[key].x, home.x, dt, 14), Board.Ease(at[key].y, home.y, dt, 14));
        }

        float Less(float timer) => MathF.Max(0, timer - dt);
        // Zero or more means running. True comes only in the frame that crosses below zero: 0.01
        // with dt 0.016 gives true at -0.006, then false while it stays negative, so the action
        // runs once.
        bool RunsOut(ref float timer) => timer >= 0 && (timer -= dt) < 0;
    }

    /// <summary>The springs are stiff: in one long step they would fly apart.</summary>
    void SpringPins(float dt)
    {
        // A frame of 0.016 s becomes two steps of 0.008 s.
        int steps = Math.Max(1, (int)MathF.Ceiling(dt / 0.01f));
        float h = dt / steps;
        for (int i = 0; i < count; i++)
        {
            float target = Won || i < StepsDone ? 1 : 0;
            for (int n = 0; n < steps; n++)
            {
                // The speed is updated before the place that uses it. The damping of 30 is below
                // the critical 2·√520, about 45.6, so a pin swings a little past its target and
                // Pins can leave 0 to 1 for a moment.
                pinV[i] += h * (520 * (target - pin[i]) - 30 * pinV[i]);
                pin[i] += h * pinV[i];
            }
        }
    }

    void Erase()
    {
        if (!Locked() && !Clearing && typed.Count > 0)
            typed.RemoveAt(typed.Count - 1);
    }

    void OpenCover()
    {
        coverOpen = true;
        Snd("lift", 1, 1.2f);
    }

    void TouchKeys(Pt p)
    {
        // DrawKeys paints in rising order, so the search runs backwards: where moving keys
        // overlap, the one on top takes the press.
        int key = keys.Length - 1;
        while (key >= 0 && !KeyBox(key).Holds(p))
            key--;
        if (key < 0)
            return;
        if (mode == Mode.Order)
        {
            PressOrder(key);
            return;
        }
        pressT[key] = PRESS;
        if (mode != Mode.Lock)
            Enter(keys[key]);
        // A code may have a digit twice running: then the second click is right. It doesn't begin the next code.
        else if (DemoRuns || !clicks.Again(key) || (typed.Count > 0 && keys[key] == Wanted[typed.Count]))
            LockKey(keys[key]);
    }
}
