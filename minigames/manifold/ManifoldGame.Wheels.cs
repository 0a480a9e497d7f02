namespace Velmora.MiniGames.Manifold;

// The suitcase's wheels under the hand: pulled, clicked on, or turned with the mouse's wheel. On its right digit a wheel clicks, and
// its bolt drops and holds it there.
public sealed partial class ManifoldGame
{
    /// <summary>From one digit of a wheel to the next. A digit in sight goes as far as it is dragged.</summary>
    internal const float RollPitch = 34;

    /// <summary>Past the digits in sight a pull runs ahead of the hand, the more the longer it is: a short one is a whole round.</summary>
    const float InSight = 1, Ahead = 3;

    /// <summary>A press that moves less is a click.</summary>
    const float ClickSlack = 5;

    /// <summary>Seconds for which a wheel's click stands written over it.</summary>
    const float ClickFor = 1.6f;

    /// <summary>Seconds for which the arrows of a wheel that was clicked on show that it can be dragged.</summary>
    const float ArrowsFor = 1.4f;

    /// <summary>
    /// Seconds after a click until the hand shows the drag again to those who have found no digit yet, and after a turn: whoever has turned a
    /// wheel knows how, and is searching.
    /// </summary>
    const float HandAgain = 1.2f, Searches = 10;

    /// <summary>How far a wheel gives when it is touched, in digits.</summary>
    const float Play = 0.14f;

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

    /// <summary>The digits that a pull upwards rolls.</summary>
    static float RolledBy(float pull)
    {
        float digits = MathF.Abs(pull) / RollPitch, beyond = MathF.Max(digits - InSight, 0);
        return MathF.CopySign(digits + Ahead * beyond * beyond, pull);
    }

    /// <summary>How far up a hand pulls to roll a wheel by so many digits.</summary>
    static float PullFor(float digits)
    {
        float far = MathF.Abs(digits), beyond = (MathF.Sqrt(1 + 4 * Ahead * MathF.Max(far - InSight, 0)) - 1) / (2 * Ahead);
        return MathF.CopySign(RollPitch * (MathF.Min(far, InSight) + beyond), digits);
    }

    bool Found(int i) => wheel[i] == B.code[i];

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
        (pressY, pullDone, pulled) = (p.y, 0, false);
        if (Found(wdrag))
            past[wdrag] = Play;
    }

    void PullWheel(Pt p)
    {
        pulled |= MathF.Abs(p.y - pressY) > ClickSlack;
        if (Found(wdrag))
            return;
        float digits = RolledBy(pressY - p.y);
        int rolled = (int)MathF.Round(digits);
        RollBy(wdrag, rolled - pullDone);
        (past[wdrag], pullDone) = (digits - rolled, rolled);
    }

    void ReleaseWheel()
    {
        if (!pulled)
            ClickWheel(wdrag, pressY - WheelBox(wdrag).Centre.y);
        (wdrag, lessonT) = (-1, pullDone != 0 ? -Searches : -HandAgain);
    }

    /// <summary>Above or below the middle, that brings the digit there into it. It also shows that a wheel can be dragged.</summary>
    void ClickWheel(int i, float down)
    {
        arrowsT[i] = ArrowsFor;
        if (MathF.Abs(down) > RollPitch / 2)
            StepWheel(i, MathF.Sign(down));
        else
            past[i] = 2 * Play;
    }

    void StepWheel(int i, int digits)
    {
        lessonT = -Searches;
        past[i] = MathF.Sign(digits) * (Found(i) ? Play : -1);
        RollBy(i, digits);
    }

    /// <summary>No further than to its right digit.</summary>
    void RollBy(int i, int digits)
    {
        for (int way = Math.Sign(digits); digits != 0 && !Found(i); digits -= way)
        {
            wheel[i] = Wrap(wheel[i] + way, 10);
            if (Found(i))
                Click(i);
        }
    }

    void Click(int i)
    {
        Array.Clear(clickT);
        clickT[i] = ClickFor;
        Used("suitcase");
        Snd("tick", 1, 1.4f);
        Buzz(10);
    }

    /// <summary>A wheel that nobody pulls, or that its bolt holds, comes to rest on its digit.</summary>
    void SettleWheels(float dt)
    {
        for (int i = 0; i < past.Length; i++)
        {
            if (i != wdrag || Found(i))
                past[i] = Board.Ease(past[i], 0, dt, 16);
        }
    }
}
