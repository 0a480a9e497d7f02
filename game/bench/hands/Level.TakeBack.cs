namespace Velmora.Bench;

// Taking a part out again that was fitted already. It needs a long press, since a quick swipe over it turns the device.
public sealed partial class Level
{
    /// <summary>Milliseconds for which a fitted part must be pressed before it can be taken back out.</summary>
    const float BackDwellMs = 450;
    /// <summary>The fitted part under the finger, and the milliseconds at which that landed.</summary>
    public Part? backPart;
    public float backSince;

    /// <summary>It has been pressed long enough.</summary>
    public bool backArmed;

    /// <summary>True when the finger now holds a screw; a press on any other part is only noted.</summary>
    public bool BackDown(float x, float y)
    {
        ClearBack();
        if (!TakeBackOn || !AtDevice || InputLocked || !Assembling || Badges.BadgeHit(x, y) != null)
            return false;

        if (ScrewAt(x, y, CanTakeBack) is { } screw)
        {
            hold = new Hold(screw) { back = true };
            g.dragPart = null;
            g.mode = Mode.Hold;
            return true;
        }
        if (ResolveTake(x, y) is { screw: false } part && CanTakeBack(part) && FacesCamera(part))
            (backPart, backSince) = (part, Now);
        return false;
    }

    /// <summary>True when the move pulled the part out.</summary>
    public bool BackMove(float x, float y, float moved)
    {
        if (backPart is not { } part || moved <= RestSlop || g.mode != Mode.Pending)
            return false;
        bool pulls = (backArmed || parts.Count(other => other.inDevice) == 1) && CanTakeBack(part);
        ClearBack();
        if (pulls)
            PullOut(part, x, y);
        return pulls;
    }

    public void ClearBack()
    {
        backArmed = false;
        if (backPart is not { } part)
            return;
        backPart = null;
        SoftGlow(part, 0);
        if (part is { inDevice: true, busy: false })
            part.obj.LocalPosition = part.homePos;
    }

    /// <summary>A fitted part that is pressed lifts a little, trembles, and ticks when it is ready to be taken back out.</summary>
    void TickBack()
    {
        if (backPart is not { } part)
            return;
        if (g.mode != Mode.Pending || !part.inDevice || part.busy || Fingers != 1)
        {
            ClearBack();
            return;
        }

        float pressed = Maths.Clamp01((Now - backSince) / BackDwellMs);
        float lifted = Maths.InverseLerp(0.2f, 1, pressed);
        float tremble = backArmed ? 0 : Maths.InverseLerp(0.6f, 1, lifted) * radius * 0.0025f * MathF.Sin(0.09f * Now);
        float travel = Ease.OutCubic(lifted) * (0.06f * MathF.Abs(part.dist) + 0.01f * radius);
        part.obj.LocalPosition = part.homePos + (travel + tremble) * part.outDir;
        SoftGlow(part, 0.8f * lifted);

        if (backArmed || pressed < 1)
            return;
        backArmed = true;
        GameAudio.Play("tick", 1, 1.2f);
        HapticUtility.Play(HapticCode.H2);
    }
}
