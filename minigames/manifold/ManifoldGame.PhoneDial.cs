namespace Velmora.MiniGames.Manifold;

// The rotary phone: a hole is wound clockwise to the finger stop, and the dial runs back.
public sealed partial class ManifoldGame
{
    /// <summary>The angle at which a hole meets the stop, and the radius of the circle of holes.</summary>
    public const float STOP = 45, HOLE_R = 66;

    const float HolePitch = 27;
    const float HoleCatch = 22;
    const float RunBack = 330, DemoRunBack = 1200;
    const float FreeFor = 0.7f, HitFor = 0.35f, ShakeFor = 0.2f;

    /// <summary>The dial's own demonstration starts after this rest.</summary>
    const float DemoWait = 3;

    /// <summary>How far the dial is wound.</summary>
    internal float theta;

    /// <summary>The digit of the held hole; -1 for none.</summary>
    int pdrag = -1;

    /// <summary>This drag has reached the stop; the dial is running back; some drag on this board has reached the stop.</summary>
    bool pdragHit, ret, reached;

    float pdragLast, hookT, hitT, shakeT, popD, tickT, demoT, demoWait = DemoWait;

    /// <summary>The pulses of a digit.</summary>
    public static int HoleK(int d) => d == 0 ? 10 : d;

    /// <summary>How far a hole turns before it meets the stop.</summary>
    public static float HoleMax(int d) => 50 + HolePitch * HoleK(d);

    public static float HoleAng(int d) => STOP - HoleMax(d);

    public Pt HoleAt(int d, float wound = 0) => OnCircle(DialC, HOLE_R, HoleAng(d) + wound);

    void ResetPhone()
    {
        (theta, pdrag, pdragHit, ret, reached) = (0, -1, false, false, false);
        (hookT, hitT, shakeT, popD, tickT, demoT, demoWait) = (0, 0, 0, 0, 0, 0, DemoWait);
    }

    /// <summary>Where a digit is printed its hole is taken, and a dial that still runs back is there at once: a quick hand loses no digit.</summary>
    void GrabHole(Pt p)
    {
        if (Locked() || Clearing)
            return;
        int digit = Enumerable.Range(0, 10).MinBy(d => HoleAt(d).DistanceTo(p));
        if (HoleAt(digit).DistanceTo(p) < HoleCatch)
            (pdrag, pdragHit, ret, theta, demoT, pdragLast) = (digit, false, false, 0, 0, AngOf(p, DialC));
    }

    void WindHole(Pt p)
    {
        float angle = AngOf(p, DialC), before = theta;
        theta = Math.Clamp(theta + Nrm(angle - pdragLast), 0, HoleMax(pdrag));
        pdragLast = angle;
        bool sticks = B.kind == Kind.Log && Array.IndexOf(order, pdrag) >= next;
        if (sticks && (int)(theta / 18) != (int)(before / 18))
        {
            Snd("tick", 1, 0.55f);
            shakeT = MathF.Max(shakeT, 0.12f);
        }
        if (pdragHit || theta < HoleMax(pdrag) - 3)
            return;

        (pdragHit, reached, hitT, shakeT) = (true, true, HitFor, ShakeFor);
        Snd("snap", 1, 1.25f);
        Buzz(18);
        if (mode == Mode.Order)
        {
            FreeHole(pdrag);
            return;
        }
        Enter(pdrag);
        popD = HitFor;
    }

    void ReleaseHole()
    {
        if (!pdragHit && theta > 6)
        {
            Say(L.Tr("Kéo tới móc chặn", "Drag to the finger stop"));
            (hookT, demoWait) = (1.2f, 0.8f);
        }
        (pdrag, ret) = (-1, true);
    }

    void TickPhone(float dt)
    {
        if (ret && pdrag < 0)
        {
            float before = theta;
            theta = MathF.Max(0, theta - dt * (DemoRuns ? DemoRunBack : RunBack));
            ret = theta > 0;
            if ((int)(theta / HolePitch) != (int)(before / HolePitch) || (before > 0 && !ret))
            {
                tickT = 0.12f;
                Snd("tick", 1, 1.2f);
                Buzz(4);
            }
        }
        bool taught = dev == Dev.Phone && ((B.first && teach) || (Lesson == "dial" && lessonCard));
        demoT = taught && !reached && pdrag < 0 && !Won && !DemoRuns ? demoT + dt : 0;
    }
}
