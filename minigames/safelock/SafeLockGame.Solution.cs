using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.SafeLock;

// The perfect run: as a demo, for automatic players, and under the practice board's teaching hand.
public sealed partial class SafeLockGame
{
    /// <summary>Where the hand taps.</summary>
    const float TAP_X = 239, TAP_Y = 341;

    double demoDur;

    public bool Demoing { get; private set; }

    public override float DemoStart()
    {
        if (!Loaded)
            return 1;
        run = Safe.NewRun(deck, practice: false);
        missT = shakeT = -1;
        note.Clear();
        Demoing = touched = ticksOn = true;
        DemoTap();
        demoDur = Safe.Play(deck, 0, null).T;
        return (float)demoDur;
    }

    public override void Demo(float k)
    {
        if (Demoing && !run.Over)
            AdvanceDemo(demoDur * Maths.Clamp01(k) - run.T, finish: k >= 1);
    }

    /// <summary>Taps in the first half of the window, which leaves the second for the touch to arrive in.</summary>
    public override (Pt Press, Pt Release)? NextTouch()
    {
        if (!Loaded || Demoing || Safe.Current(run) is not { } mark)
            return null;
        var at = new Pt(TAP_X, TAP_Y + DY);
        return run.Waiting || (Safe.Ahead(run, mark) >= 0 && IsLit(mark)) ? (at, at) : null;
    }

    /// <summary>Wins at once, for checks.</summary>
    public bool PlaySolution()
    {
        if (Demoing)
            Demo(1);
        for (int pass = 0; pass < 4000 && Loaded && !Won && !Demoing; pass++)
        {
            for (double remaining = run.Waiting ? 0 : TimeToCenter; remaining > 1e-12; remaining -= 0.05)
                StepTime((float)Math.Min(0.05, remaining));
            Tap();
        }
        return Won;
    }

    static void ShowHand(float press, float alpha) => ShowTutHand(TAP_X, TAP_Y + DY - 6 * press, press, alpha);

    void DemoTap()
    {
        Handle(Safe.Tap(run));
        handT = 0;
    }

    /// <summary>Every tap falls on its mark's centre, wherever in the frame that lies.</summary>
    void AdvanceDemo(double dt, bool finish)
    {
        double th0 = run.Th;
        for (int tap = 0; tap < 64 && !run.Over && (finish || (dt > 0 && TimeToCenter <= dt)); tap++)
        {
            double wait = TimeToCenter;
            Safe.Advance(run, wait);
            dt -= wait;
            DemoTap();
        }
        Safe.Advance(run, dt);
        TickSound(th0);
    }

    void DrawDemoHand()
    {
        if (Demoing && winT < 0)
            ShowHand(handT >= 0 ? 1 - handT / HandTime : 0, handT >= 0 ? 0.92f : 0.6f);
    }

    /// <summary>The hand goes down in the quarter second before the needle reaches the gold.</summary>
    void DrawTutorial(VCanvas ctx)
    {
        if (touched || !run.Practice)
            return;
        double toCentre = TimeToCenter, halfWindow = Safe.Lim(deck) / Safe.Closing(run);
        if (Math.Abs(toCentre) <= halfWindow)
            Ring(ctx, OnDial(Safe.Current(run)!.A, RT), 19.8f + 2 * MathF.Sin(20 * clock), Colour.White, 3);
        ShowHand(Maths.Clamp01(1 - 4 * (float)(toCentre - halfWindow)), 0.95f);
    }
}
