namespace Velmora.MiniGames.Manifold;

// The suitcase's wheels: pulled, clicked on, or turned with the mouse's wheel. On its right digit a wheel clicks, and rolls on.
public sealed partial class ManifoldGame
{
    /// <summary>From one digit of a wheel to the next: the strip keeps to the hand.</summary>
    internal const float RollPitch = 34;

    /// <summary>A press that moves less is a click.</summary>
    const float ClickSlack = 5;

    /// <summary>Seconds for which a wheel's click stands written over it.</summary>
    const float ClickFor = 1.6f;

    int wdrag = -1;
    bool pulled;

    /// <summary>Where the hand pressed, and the digits that it has rolled since then.</summary>
    float pressY;
    int pullDone;

    /// <summary>By wheel: how far its picture is past its digit.</summary>
    float[] past = [];

    public override void Scroll(Pt p, int notches)
    {
        if (WheelAt(p) is not (>= 0 and var i))
            return;
        card.Close();
        // As on a page: what stands below comes up when the wheel is rolled down.
        StepWheel(i, -notches);
    }

    bool IsRight(int i) => wheel[i] == B.code[i];

    /// <summary>Of two wheels that lie under the hand, the first. -1: none.</summary>
    int WheelAt(Pt p)
    {
        for (int i = 0; i < wheel.Length; i++)
        {
            if (InBox(p, WheelBox(i), 6))
                return i;
        }
        return -1;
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
        (pressY, pullDone, pulled) = (p.y, 0, false);
    }

    void PullWheel(Pt p)
    {
        pulled |= MathF.Abs(p.y - pressY) > Input.ClickSlop(ClickSlack);
        float digits = (pressY - p.y) / RollPitch;
        int rolled = (int)MathF.Round(digits);
        RollBy(wdrag, rolled - pullDone);
        (past[wdrag], pullDone) = (digits - rolled, rolled);
    }

    /// <summary>
    /// A click above or below the middle brings the digit there into it. The second of two doesn't take the wheel past its right one: a
    /// hand that always clicks twice would pass every other digit.
    /// </summary>
    void ReleaseWheel()
    {
        float down = pressY - WheelBox(wdrag).Centre.y;
        if (!pulled && MathF.Abs(down) > RollPitch / 2 && !(clicks.Again(wdrag) && IsRight(wdrag)))
            StepWheel(wdrag, MathF.Sign(down));
        wdrag = -1;
    }

    void StepWheel(int i, int digits)
    {
        past[i] = -MathF.Sign(digits);
        RollBy(i, digits);
    }

    /// <summary>Digit by digit, so that a quick hand passes none in silence.</summary>
    void RollBy(int i, int digits)
    {
        for (int way = Math.Sign(digits); digits != 0; digits -= way)
        {
            wheel[i] = Wrap(wheel[i] + way, 10);
            Used("suitcase");
            if (!IsRight(i))
                continue;
            Array.Clear(clickT);
            clickT[i] = ClickFor;
            Snd("tick", 1, 1.4f);
            Buzz(10);
        }
    }

    /// <summary>A wheel that nobody pulls comes to rest on its digit.</summary>
    void SettleWheels(float dt)
    {
        for (int i = 0; i < past.Length; i++)
        {
            if (i != wdrag)
                past[i] = Board.Ease(past[i], 0, dt, 16);
        }
    }
}
