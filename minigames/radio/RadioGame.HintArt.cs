using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Radio;

// How the rule card and the two tutorial hands look. The hand's own picture is the session's.
public sealed partial class RadioGame
{
    /// <summary>Seconds on a station that is too weak until the hand shows the antenna's button.</summary>
    const float ANT_HINT = 3;

    const float CardGap = 12;
    const float TutorLoop = 2.8f;
    const float AntHandLoop = 1.6f;

    // The teaching hand sweeps over the top of the knob.
    const float SweepLeft = 210 * Maths.DegToRad;
    const float SweepRight = 330 * Maths.DegToRad;

    internal bool ShowHand => plan.teach && !turned && !dragging && InPlay;

    internal bool AntHandNow => hasAnt && InPlay && (cardRule != null
        ? cardRule == R_ANT
        : OnWeakAntennaStation && lingerT > (antLesson && !antTapped ? 1.5f : ANT_HINT));

    /// <summary>The button that leads to the antenna's best step.</summary>
    Pt BetterAntButton => AntButton(plan.antBest < ant ? -1 : 1);

    /// <summary>From 0 at the start to 1 after length, and no further.</summary>
    static float Ramp(float t, float start, float length) => Maths.Clamp01((t - start) / length);

    void DrawCard(VCanvas ctx)
    {
        ctx.GlobalAlpha = card.Alpha;
        var spot = RuleCard.Spotlight(ctx, card.Box, 0.66f);
        float top = lastRule == R_ANT ? spot.y - RuleCard.Height - CardGap : spot.Bottom + CardGap;
        RuleCard.DrawCard(ctx, card.Label, card.Text, top);
        ctx.GlobalAlpha = 1;
    }

    void DrawTutor(VCanvas ctx)
    {
        if (n == 0)
            return;
        float b = handT % TutorLoop;
        int turn = src[0].f >= ptr ? 1 : -1;
        (float from, float to) = turn > 0 ? (SweepLeft, SweepRight) : (SweepRight, SweepLeft);

        float guide = 0.85f * (Ramp(b, 0.6f, 0.2f) - Ramp(b, 1.9f, 0.2f));
        if (guide > 0)
        {
            var colour = Yellow.WithAlpha(guide);
            GuideArc(ctx, SweepLeft, SweepRight, colour, 3.5f);
            Arrowhead(ctx, to, turn, ahead: 9, behind: 3, half: 7, colour);
        }

        var onKnob = KnobC + 38 * Maths.Direction(Maths.Lerp(from, to, Maths.Smooth(Ramp(b, 0.7f, 1.2f))));
        var at = onKnob + new Vector2(20, 46) * (1 - Maths.Smooth(2 * b));
        ShowTutHand(at.X, at.Y, Ramp(b, 0.5f, 0.2f) - Ramp(b, 1.9f, 0.2f), Ramp(b, 0, 0.3f) - Ramp(b, 2.1f, 0.7f));
    }

    void DrawAntHand()
    {
        float b = handT % AntHandLoop;
        var at = BetterAntButton;
        ShowTutHand(at.x, at.y, Ramp(b, 0.3f, 0.2f) - Ramp(b, 0.5f, 0.2f), Ramp(b, 0, 0.3f) - Ramp(b, 0.7f, 0.3f));
    }

    static void GuideArc(VCanvas ctx, float from, float to, Colour colour, float width)
    {
        ctx.LineCap = LineCap.Round;
        ctx.BeginPath();
        ctx.Arc(KnobC.x, KnobC.y, GuideRadius, from, to);
        StrokeIn(ctx, colour, width);
    }

    /// <summary>On the guide arc at this angle, pointing clockwise for a turn of +1.</summary>
    static void Arrowhead(VCanvas ctx, float angle, int turn, float ahead, float behind, float half, Colour colour)
    {
        var outward = Maths.Direction(angle);
        var along = new Vector2(-outward.Y, outward.X) * turn;
        var at = KnobC + GuideRadius * outward;
        Polygon(ctx, colour, at + ahead * along, at - behind * along + half * outward, at - behind * along - half * outward);
    }
}
