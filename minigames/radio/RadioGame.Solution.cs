/*
 * Plays the board to its end in two ways that share Round's order of stations. For the demo,
 * DemoStart turns the uncaught stations into a list of timed acts, and Demo, given the progress k
 * from 0 to 1, begins, steps and finishes them in turn, on the same pointer, antenna and hold
 * fields that play uses. NextTouch moves nothing itself: it gives one touch for its caller to
 * make, or null when there is none to make.
 */
namespace Velmora.MiniGames.Radio;

// The puzzle solving itself: the demo for a player who skips, and the automatic player's touches.
public sealed partial class RadioGame
{
    bool demoOn;
    internal List<Act>? acts;
    float actsTotal;

    public override float DemoStart()
    {
        demoOn = true;
        (dragging, knobDrag, nearDue) = (false, false, false);
        CloseCard();
        DropHold();

        acts = [];
        // Follows the pointer from station to station for the durations alone; BeginAct reads the
        // real start of each move.
        float at = ptr;
        foreach (int i in Round())
        {
            var station = src[i];
            // A move of 4 MHz takes 0.2 + 0.3 = 0.5, and from 10 MHz on it stays at 0.8.
            acts.Add(new Act { kind = ActKind.Move, to = station.f, dur = MathF.Min(0.05f * MathF.Abs(station.f - at), 0.5f) + 0.3f });
            at = station.f;
            if (station.antenna)
                acts.Add(new Act { kind = ActKind.Antenna, to = plan.antBest, dur = 0.12f * Math.Abs(plan.antBest - ant) + 0.1f });
            acts.Add(new Act { kind = ActKind.Hold, st = i, dur = 0.55f });
        }
        actsTotal = MathF.Max(acts.Sum(act => act.dur), 0.01f);
        // The acts' durations are shares of the whole, not real seconds: a sum of 1.5 is still
        // reported as 2, and Demo scales k by actsTotal.
        return Math.Clamp(actsTotal, 2, 4.2f);
    }

    public override void Demo(float k)
    {
        if (acts == null)
            DemoStart();
        float left = Maths.Clamp01(k) * actsTotal;
        foreach (var act in acts!)
        {
            // With acts of 0.5 and 0.55, k = 0.6 gives left = 0.63: the first act has u = 1.26 and
            // is finished, and the second gets 0.13 / 0.55, about 0.24.
            float u = k >= 1 ? 1 : left / act.dur;
            // Taken off before the check for done, because finished acts still use up their share
            // of the time.
            left -= act.dur;
            if (act.done)
                continue;
            if (u < 0)
                break;
            if (!act.begun)
                BeginAct(act);
            if (u < 1)
            {
                StepAct(act, u);
                break;
            }
            FinishAct(act);
        }

        if (k < 1)
            return;
        // Settles the end state whatever the acts reached, so a jump straight to k = 1 wins too.
        Array.Fill(caught, true, 0, n);
        DropHold();
        Won = true;
    }

    /// <summary>Drags the dial to the next station, turns the antenna if that needs it, and then waits for the hold.</summary>
    public override (Pt Press, Pt Release)? NextTouch()
    {
        if (!InPlay || Round() is not [var next, ..])
            return null;
        // The antenna comes before the drag, one tap for each call, since off its best step the
        // station's peak is 0.60 at most and can't reach GREEN.
        if (src[next].antenna && ant != plan.antBest)
            return (BetterAntButton, BetterAntButton);
        if (LevelOf(plan, ptr, ant, out int loudest) >= GREEN && loudest == next)
            return null;

        // A drag counts by its length, not its place, so it is centred on the dial. 1 MHz is 37
        // units, 18.5 to each side; a way longer than the dial takes several touches.
        float half = Math.Clamp((src[next].f - ptr) / GEAR, -DialB.w, DialB.w) / 2;
        var middle = DialB.Centre;
        return (middle with { x = middle.x - half }, middle with { x = middle.x + half });
    }

    IEnumerable<int> Uncaught() => Enumerable.Range(0, n).Where(i => !caught[i]);

    /// <summary>The stations still to catch, from the end of the band that is nearer the pointer.</summary>
    List<int> Round()
    {
        List<int> order = [.. Uncaught()];
        // With stations at 90, 98 and 105 and the pointer at 100, the upper end is nearer, so the
        // order is 105, 98, 90.
        if (order.Count >= 2 && MathF.Abs(ptr - src[order[0]].f) > MathF.Abs(ptr - src[order[^1]].f))
            order.Reverse();
        return order;
    }

    void BeginAct(Act a)
    {
        a.begun = true;
        switch (a.kind)
        {
            case ActKind.Move:
                a.from = ptr;
                break;
            case ActKind.Antenna:
                (a.from, a.steps) = (ant, Math.Abs((int)a.to - ant));
                break;
            case ActKind.Hold:
                holdSrc = a.st;
                break;
        }
    }

    void StepAct(Act a, float u)
    {
        switch (a.kind)
        {
            case ActKind.Move:
                MovePointer(Maths.Lerp(a.from, a.to, Maths.Smooth(u)));
                break;
            case ActKind.Antenna:
                // The extra half step brings the last step in before the act ends: 3 steps fall at
                // u of about 0.29, 0.57 and 0.86.
                int wanted = (int)a.from + Math.Sign(a.to - a.from) * Math.Min(a.steps, (int)((a.steps + 0.5f) * u));
                if (wanted != ant)
                    StepAnt(Math.Sign(wanted - ant));
                break;
            case ActKind.Hold:
                (holdT, holdSrc) = (u, a.st);
                break;
        }
    }

    void FinishAct(Act a)
    {
        a.done = true;
        switch (a.kind)
        {
            case ActKind.Move:
                MovePointer(a.to);
                break;
            case ActKind.Antenna:
                // Sets the step outright, in case k jumped and StepAnt, which goes one step a
                // call, fell behind.
                ant = (int)a.to;
                break;
            case ActKind.Hold when !caught[a.st]:
                Catch(a.st, quiet: true);
                break;
        }
    }
}
