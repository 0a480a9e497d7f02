using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Tape;

// How the rule card and the tutorial hand look. The hand's own picture is the session's.
public sealed partial class TapeGame
{
    // The phases of a gesture, in seconds.
    const float HandFadeIn = 0.35f;
    const float HandPress = 0.22f;
    const float HandRelease = 0.2f;
    const float HandFadeOut = 0.3f;
    const float HandPause = 0.55f;
    const float TapSeconds = 0.48f;
    const float TapTravel = 0.12f;
    const float TapHeld = 0.08f;

    static readonly float[] TrailDots = [2, 9];

    static float CycleOf(HandMove m) => HandFadeIn + HandPress + m.move + HandRelease + HandFadeOut + HandPause;

    /// <summary>From 0 at the start to 1 after length, and no further.</summary>
    static float Ramp(float t, float start, float length) => Maths.Clamp01((t - start) / length);

    void DrawGuidance(VCanvas ctx)
    {
        if (Won || demoOn)
            return;
        card.Draw(ctx);
        if (!card.Up && hand != null)
            DrawHand(ctx, hand, handT);
    }

    internal static void DrawHand(VCanvas ctx, HandMove m, float t)
    {
        if (!m.drag && m.taps >= 2)
        {
            ShowTaps(m, t);
            return;
        }

        float u = t % CycleOf(m);
        float arrives = HandFadeIn + HandPress + m.move;
        float alpha = Ramp(u, 0, HandFadeIn) - Ramp(u, arrives + HandRelease, HandFadeOut);
        float press = Ramp(u, HandFadeIn, HandPress) - Ramp(u, arrives, HandRelease);
        float progress = m.drag ? Ramp(u, HandFadeIn + HandPress, m.move) : 0;
        var at = Along(m, progress);
        if (m.drag && alpha > 0)
            DrawTrail(ctx, m, progress, alpha);
        ShowTutHand(at.x, at.y, press, alpha);
    }

    static void ShowTaps(HandMove m, float t)
    {
        float ends = HandFadeIn + TapSeconds * m.taps;
        float u = t % (ends + HandFadeOut + HandPause);
        float inTap = u < ends ? (u - HandFadeIn) % TapSeconds : 0;
        float press = Ramp(inTap, 0, TapTravel) - Ramp(inTap, TapTravel + TapHeld, TapTravel);
        ShowTutHand(m.pts[0].x, m.pts[0].y, press, Ramp(u, 0, HandFadeIn) - Ramp(u, ends, HandFadeOut));
    }

    /// <summary>Dots along the way still ahead of the hand, and a ring where it lets go.</summary>
    static void DrawTrail(VCanvas ctx, HandMove m, float progress, float alpha)
    {
        var at = Along(m, progress);
        ctx.Save();
        ctx.GlobalAlpha = alpha;
        ctx.BeginPath();
        ctx.MoveTo(at.x, at.y);
        float walked = 0;
        for (int i = 1; i < m.pts.Length; i++)
        {
            walked += Dist(m.pts[i - 1], m.pts[i]);
            if (walked >= progress * m.len)
                ctx.LineTo(m.pts[i].x, m.pts[i].y);
        }
        ctx.LineCap = LineCap.Round;
        // The dots stay where they are while the hand passes over them.
        ctx.LineDashOffset = progress * m.len;
        StrokeIn(ctx, Css.C("rgba(255,240,200,0.55)"), 3, TrailDots);
        Ring(ctx, m.pts[^1], 18, Css.C("rgba(255,211,106,0.8)"), 2.5f);
        ctx.Restore();
    }

    /// <summary>The point at share k of the path's length.</summary>
    static Pt Along(HandMove m, float k)
    {
        float left = m.len * k;
        for (int i = 1; i < m.pts.Length && m.len > 0; i++)
        {
            float length = Dist(m.pts[i - 1], m.pts[i]);
            if (left <= length || i == m.pts.Length - 1)
                return Vector2.Lerp(m.pts[i - 1], m.pts[i], length > 0 ? MathF.Min(left / length, 1) : 1);
            left -= length;
        }
        return m.pts[0];
    }
}
