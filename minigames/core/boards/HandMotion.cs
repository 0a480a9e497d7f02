namespace Velmora.MiniGames;

/// <summary>The teaching hand's round: it fades in, presses, moves or holds, lets go, fades out and waits.</summary>
/// <param name="Travel">How far it has come on its way, from 0 to 1.</param>
public readonly record struct HandMotion(float Alpha, float Press, float Travel)
{
    public const float H_LEAD = 0.35f, H_PRESS = 0.22f, H_REL = 0.2f, H_OUT = 0.3f, H_GAP = 0.55f;

    static readonly float[] TrailDots = [2, 9];

    /// <summary>The seconds of a round in which the hand stays down for <paramref name="move"/> seconds.</summary>
    public static float Cycle(float move) => H_LEAD + H_PRESS + move + H_REL + H_OUT + H_GAP;

    public static HandMotion At(float seconds, float move)
    {
        float now = seconds % Cycle(move);
        float lifts = H_LEAD + H_PRESS + move;
        return new(Ramp(0, H_LEAD) - Ramp(lifts + H_REL, H_OUT), Ramp(H_LEAD, H_PRESS) - Ramp(lifts, H_REL), Ramp(H_LEAD + H_PRESS, move));

        float Ramp(float start, float length) => Maths.Clamp01((now - start) / length);
    }

    public void Show(Pt at) => MiniGame.ShowTutHand(at.x, at.y, Press, Alpha);

    /// <summary>The hand at the start of a dotted trail, which ends in a ring where it will let go.</summary>
    public void ShowDrag(VCanvas ctx, ReadOnlySpan<Pt> trail, float ring)
    {
        ctx.Save();
        (ctx.GlobalAlpha, ctx.LineCap) = (Alpha, LineCap.Round);
        Pen.Polyline(ctx, trail);
        Pen.StrokeIn(ctx, Css.C("rgba(255,240,200,0.55)"), 3, TrailDots);
        Pen.Ring(ctx, trail[^1], ring, Css.C("rgba(255,211,106,0.8)"), 2.5f);
        ctx.Restore();
        Show(trail[0]);
    }
}
