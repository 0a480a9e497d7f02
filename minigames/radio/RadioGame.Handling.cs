namespace Velmora.MiniGames.Radio;

// What the finger does: it turns the knob, drags along the dial, or taps the antenna's buttons.
public sealed partial class RadioGame
{
    public const float PTR_LO = 87.7f;
    public const float PTR_HI = 108.3f;

    /// <summary>MHz for each stage unit dragged along the dial.</summary>
    public const float GEAR = 0.027027028f;

    /// <summary>MHz for each radian of the knob.</summary>
    public const float KNOB_GEAR = 1.6392959f;

    const float KnobReach = 98;
    const float DialReach = 10;
    const float ButtonReach = 30;

    /// <summary>Nearer the knob's centre than this, a finger turns it less than the angle that it sweeps.</summary>
    const float KnobLever = 70;

    /// <summary>So near the knob's centre, the knob doesn't follow the finger: it would spin.</summary>
    const float KnobHub = 12;

    /// <summary>MHz for each notch of the mouse's wheel. The narrowest station is green over two.</summary>
    const float Notch = 0.1f;

    /// <summary>The glow of the left and the right button: 1 at a press, falling to 0.</summary>
    readonly float[] btnPress = new float[2];

    internal bool dragging;
    bool knobDrag;
    float lastX;
    Vector2 lastP;
    internal float knobAng;
    bool edgeWarned;
    bool turned;

    public override void Down(Pt p)
    {
        card.TakesTouch();
        if (!InPlay || (hasAnt && (TapAntenna(p, -1) || TapAntenna(p, +1))))
            return;

        knobDrag = Vector2.Distance(p, KnobC) <= KnobReach;
        dragging = knobDrag || DialB.Grown(DialReach).Holds(p);
        (lastP, lastX) = (p, p.x);
        edgeWarned = false;
    }

    public override void Move(Pt p)
    {
        if (!dragging || !InPlay)
            return;
        float dx = knobDrag ? TurnKnob(p) * KNOB_GEAR / GEAR : p.x - lastX;
        (lastP, lastX) = (p, p.x);
        if (dx != 0)
            Turn(dx);
    }

    public override void Up(Pt p) => (dragging, knobDrag) = (false, false);

    public override void Scroll(Pt p, int notches)
    {
        if (!InPlay || dragging || Vector2.Distance(p, KnobC) > KnobReach)
            return;
        card.TakesTouch();
        edgeWarned = false;
        Turn(notches * Notch / GEAR);
    }

    void ResetHandling()
    {
        Array.Clear(btnPress);
        (dragging, knobDrag, edgeWarned, turned) = (false, false, false, false);
        knobAng = 0;
    }

    bool TapAntenna(Pt p, int dir)
    {
        if (Vector2.Distance(p, AntButton(dir)) > ButtonReach)
            return false;
        antTapped = true;
        if (cardRule == R_ANT)
            CloseCard();
        StepAnt(dir);
        return true;
    }

    /// <summary>
    /// Turns the knob with the finger, and gives the angle that counts for the needle: less near the centre, and up to a fifth less while a
    /// station comes in.
    /// </summary>
    float TurnKnob(Vector2 p)
    {
        Vector2 arm = p - (Vector2)KnobC, last = lastP - (Vector2)KnobC;
        float length = arm.Length(), swept = last.X * arm.Y - last.Y * arm.X;
        if (MathF.Min(length, last.Length()) > KnobHub)
            knobAng += MathF.Atan2(swept, Vector2.Dot(last, arm));
        return length < 1 ? 0 : swept / length / MathF.Max(length, KnobLever) * (1 - 0.2f * Clarity);
    }

    void Turn(float dx)
    {
        turned = true;
        float wanted = ptr + dx * GEAR;
        float reached = Math.Clamp(wanted, PTR_LO, PTR_HI);
        if (reached != wanted && !edgeWarned)
        {
            edgeWarned = true;
            MiniHaptics.Vibrate(15);
        }
        MovePointer(reached);
    }

    void MovePointer(float to)
    {
        Clicks(MathF.Abs(to - ptr));
        SlidePointer(to);
    }

    /// <summary>The knob turns along, unless the finger is turning it.</summary>
    void SlidePointer(float to)
    {
        if (!knobDrag)
            knobAng += (to - ptr) / KNOB_GEAR;
        ptr = to;
    }

    void StepAnt(int dir)
    {
        btnPress[dir < 0 ? 0 : 1] = 1;
        if (ant + dir is < 0 or >= ANT_STEPS)
        {
            MiniAudio.Play("tap");
            MiniHaptics.Vibrate(15);
            return;
        }

        ant += dir;
        lingerT = 0;
        MiniAudio.Play("tick");
        MiniHaptics.Vibrate(8);
    }
}
