namespace Velmora.MiniGames.Manifold;

// The suitcase's wheels under the hand: pulled, clicked on, or turned with the mouse's wheel. A wheel catches on its right digit, so
// that a hand which goes on for a moment after the click still stands on it.
public sealed partial class ManifoldGame
{
    /// <summary>From one digit of a wheel to the next. The wheel keeps to the hand, so that a digit goes as far as it is dragged.</summary>
    internal const float RollPitch = 34;

    /// <summary>A pull that is longer than the digits in sight runs ahead of the hand: a whole round ends on the board.</summary>
    const float InSight = 2, Ahead = 1.6f;

    /// <summary>A press that moves less is a click.</summary>
    const float ClickSlack = 5;

    /// <summary>Seconds for which a wheel's click stands written over it, its digit keeps a mark, and the wheel itself is caught.</summary>
    const float ClickFor = 3, MarkFor = 9, CatchFor = 0.7f;

    int wdrag = -1;
    bool pulled;

    /// <summary>Where the hand pressed, where its pull began (anew after a catch), and the digits rolled since then.</summary>
    float pressY, pullY;
    int pullDone;

    /// <summary>By wheel: what is left of its catch, and how far its picture is past its digit.</summary>
    float[] catchT = [], past = [];

    public override void Scroll(Pt p, int notches)
    {
        if (WheelAt(p) is not (>= 0 and var i))
            return;
        card.Close();
        // As on a page: what stands below comes up when the wheel is rolled down.
        StepWheel(i, -notches);
    }

    static float Stretched(float digits, float by)
    {
        float far = MathF.Abs(digits);
        return MathF.CopySign(MathF.Min(far, InSight) + MathF.Max(far - InSight, 0) * by, digits);
    }

    /// <summary>How far up a hand pulls to roll a wheel by so many digits.</summary>
    static float PullFor(float digits) => RollPitch * Stretched(digits, 1 / Ahead);

    int WheelAt(Pt p)
    {
        int i = dev == Dev.Vali ? wheel.Length - 1 : -1;
        while (i >= 0 && !InBox(p, WheelBox(i), 6))
            i--;
        return i;
    }

    void TouchSuitcase(Pt p)
    {
        if (InBox(p, ValiBtn, 6))
        {
            PressOpen();
            return;
        }
        wdrag = WheelAt(p);
        if (wdrag < 0)
            return;
        (pressY, pullY, pullDone, pulled) = (p.y, p.y, 0, false);
        Used("suitcase");
    }

    void PullWheel(Pt p)
    {
        pulled |= MathF.Abs(p.y - pressY) > ClickSlack;
        float digits = Stretched((pullY - p.y) / RollPitch, Ahead);
        int rolled = (int)MathF.Round(digits);
        if (catchT[wdrag] > 0 || RollBy(wdrag, rolled - pullDone))
            (pullY, pullDone) = (p.y, 0);
        else
            (past[wdrag], pullDone) = (digits - rolled, rolled);
    }

    /// <summary>A click above or below the middle brings the digit there into it.</summary>
    void ReleaseWheel()
    {
        float down = pressY - WheelBox(wdrag).Centre.y;
        if (!pulled && MathF.Abs(down) > RollPitch / 2)
            StepWheel(wdrag, MathF.Sign(down));
        wdrag = -1;
    }

    void StepWheel(int i, int digits)
    {
        Used("suitcase");
        if (catchT[i] > 0)
            return;
        RollBy(i, digits);
        past[i] = -MathF.Sign(digits);
    }

    /// <summary>Says whether the wheel came to its right digit, where it stays.</summary>
    bool RollBy(int i, int digits)
    {
        for (int way = Math.Sign(digits); digits != 0; digits -= way)
        {
            wheel[i] = Wrap(wheel[i] + way, 10);
            if (wheel[i] != B.code[i])
                continue;
            Click(i);
            return true;
        }
        return false;
    }

    void Click(int i)
    {
        // The mark leads back to the digit of this wheel; those set before are done.
        Array.Clear(clickT);
        Array.Clear(markT);
        (clickT[i], markT[i], catchT[i]) = (ClickFor, MarkFor, CatchFor);
        Snd("tick", 1, 1.4f);
        Buzz(10);
    }

    /// <summary>A wheel that nobody pulls, or that is caught, comes to rest on its digit.</summary>
    void SettleWheels(float dt)
    {
        for (int i = 0; i < past.Length; i++)
        {
            if (i != wdrag || catchT[i] > 0)
                past[i] = Board.Ease(past[i], 0, dt, 16);
        }
    }
}
