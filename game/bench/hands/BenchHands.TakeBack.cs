namespace Velmora.Bench;

// Taking a part out again that was fitted already. It needs a long press, since a quick swipe over it turns the device.
public sealed partial class BenchHands
{
    /// <summary>Milliseconds for which a fitted part must be pressed before it can be taken back out.</summary>
    public const float BackDwellMs = 450;

    /// <summary>The fitted part under the finger.</summary>
    public Part? backPart { get; private set; }

    /// <summary>It has been pressed long enough.</summary>
    bool backArmed;

    void PressFitted(Part part)
    {
        if (!level.Lock.HandsOff && level.Order.CanTakeBack(part) && level.Sight.FacesCamera(part))
            backPart = part;
    }

    /// <summary>A swipe ends the press: the part comes along if it is ready, or if nothing else is left to turn.</summary>
    bool ComesBack(Part part)
    {
        bool comes = part == backPart && (backArmed || level.parts.Count(static other => other.inDevice) == 1)
            && level.Order.CanTakeBack(part);
        ClearBack();
        return comes;
    }

    void ClearBack()
    {
        backArmed = false;
        if (backPart is not { } part)
            return;
        backPart = null;
        level.Cues.SoftGlow(part, 0);
        if (part is { inDevice: true, busy: false })
            part.obj.LocalPosition = part.homePos;
    }

    /// <summary>A fitted part that is pressed lifts a little, trembles, and ticks when it is ready to be taken back out.</summary>
    public void TickBack()
    {
        if (backPart is not { inDevice: true, busy: false } part || g.mode != Mode.Pending || Fingers != 1)
        {
            ClearBack();
            return;
        }

        float pressed = Maths.Clamp01((float)(Level.Now - g.t) / BackDwellMs);
        float lifted = Maths.InverseLerp(0.2f, 1, pressed);
        float tremble = backArmed ? 0 : Maths.InverseLerp(0.6f, 1, lifted) * level.radius * 0.0025f * (float)Math.Sin(0.09 * Level.Now);
        float travel = Ease.OutCubic(lifted) * (0.06f * MathF.Abs(part.dist) + 0.01f * level.radius);
        part.obj.LocalPosition = part.homePos + (travel + tremble) * part.outDir;
        level.Cues.SoftGlow(part, 0.8f * lifted);

        if (backArmed || pressed < 1)
            return;
        backArmed = true;
        GameAudio.Play("tick", 1, 1.2f);
        HapticUtility.Play(HapticCode.H2);
    }
}
