/*
 * Draws what the signal drives, at SpeakerC: DrawSpeaker for the radio, DrawLampBulb for the power
 * supply, both on DrawHousing. Clarity brings out rings, music notes and light, its lack brings
 * crackle and flicker, and WhistleK adds the whine or the ripple. Nothing is stored between
 * frames: each motion is worked out from the time t, and the jitter comes from Hash of a stepped
 * t. The order of the calls is the order of the layers, and some helpers leave canvas settings
 * behind for the next.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Radio;

// What the signal drives: a radio's speaker, or a power supply's bulb.
public sealed partial class RadioGame
{
    /// <summary>
    /// Shared by all frames: the colour stops are fixed, and Between just places them for each
    /// disc.
    /// </summary>
    static readonly Gradient SpeakerHousing = new Gradient().Stop(0, "#2f4a3e").Stop(1, "#16251e");
    static readonly Gradient SpeakerCone = new Gradient().Stop(0, "#4f6158").Stop(1, "#26342d");
    static readonly Gradient BulbHousing = new Gradient().Stop(0, "#2c4339").Stop(1, "#15221c");
    static readonly Gradient BulbGlow = new Gradient().Stop(0, new Colour(1, 0.85f, 0.45f, 0.55f)).Stop(1, new Colour(1, 0.7f, 0.3f, 0));
    static readonly Gradient BulbDark = new Gradient().Stop(0, new Colour(0.55f, 0.5f, 0.42f)).Stop(1, new Colour(0.32f, 0.3f, 0.26f));
    static readonly Gradient BulbLit = new Gradient().Stop(0, Colour.White).Stop(1, new Colour(1, 0.86f, 0.5f));
    static readonly Gradient BulbRippling = new Gradient().Stop(0, Colour.White).Stop(1, new Colour(1, 0.6f, 0.25f));

    Pt SpeakerC => new(SpkX, SpkY);

    void DrawSpeaker(VCanvas ctx, float t)
    {
        var s = SpeakerC;
        for (int ring = 0; ring < 2; ring++)
        {
            // The two rings are half a cycle apart, so one is halfway out as the other starts.
            // Each grows from 52 to 62 in about 1.1 s while it fades.
            float age = (0.9f * t + 0.5f * ring) % 1;
            float alpha = 0.45f * Clarity * (1 - age);
            if (alpha > 0.01f)
                Ring(ctx, s, 52 + 10 * age, Board.Glow.WithAlpha(alpha), 2);
        }

        DrawHousing(ctx, SpeakerHousing, 0.35f);
        // The cone swings by 2% at most, 0.88 of its 44, and stands still when there is neither
        // station nor whistle.
        float r = 44 * (1 + 0.02f * MathF.Max(Clarity, WhistleK) * MathF.Sin(22 * t));
        Disc(ctx, s, r, SpeakerCone.Between(s.x - 0.3f * r, s.y - 0.3f * r, 0.1f * r, s.x, s.y, r));
        // The grille moves with the cone. The margin of 5 is more than a hole's radius of 1.6, so
        // no hole crosses the rim.
        DrawGrille(ctx, r - 5);

        // Set once for the strokes of the crackle, the notes and the whine below.
        ctx.LineCap = LineCap.Round;
        ctx.LineJoin = LineJoin.Miter;
        DrawCrackle(ctx, t);
        if (Clarity > 0.15f)
            DrawMusic(ctx, t);
        if (WhistleK > 0.05f)
            DrawWhine(ctx, t);
    }

    void DrawHousing(VCanvas ctx, Gradient body, float shadow)
    {
        var s = SpeakerC;
        Disc(ctx, new Pt(s.x + 1, s.y + 2), SPK_R, Shade(shadow));
        Disc(ctx, s, SPK_R, body.Between(s.x - 15, s.y - 15, 5, s.x, s.y, SPK_R));
    }

    void DrawGrille(VCanvas ctx, float reach)
    {
        const float hole = 1.6f;
        ctx.BeginPath();
        for (int row = -6; row <= 6; row++)
        {
            for (int column = -6; column <= 6; column++)
            {
                // Odd rows shift by half a column, which staggers the holes. The test against 0
                // also holds for negative rows, where row % 2 is -1.
                var off = new Vector2(6.4f * column + (row % 2 == 0 ? 0 : 3.2f), 5.6f * row);
                if (off.Length() > reach)
                    continue;
                // Moves to where the arc begins; otherwise a line would join this hole to the last
                // one in the shared path.
                ctx.MoveTo(SpkX + off.X + hole, SpkY + off.Y);
                ctx.Arc(SpkX + off.X, SpkY + off.Y, hole, 0, MathF.Tau);
            }
        }
        ctx.FillPath(Css.C("#121417"));
    }

    void DrawCrackle(VCanvas ctx, float t)
    {
        // Five sparks on an empty band, three under a full whistle, none at full Clarity.
        int sparks = (int)MathF.Round(5 * (1 - Clarity) * (1 - 0.4f * WhistleK));
        ctx.BeginPath();
        for (int i = 0; i < sparks; i++)
        {
            // The seed changes seven times a second, so a spark stands still in between. For up to
            // five sparks, 7 * i + 1 stays below 31, so no two share a seed.
            int seed = 31 * (int)(7 * t) + 7 * i;
            var outward = Maths.Direction(MathF.Tau * Hash(seed));
            var across = new Vector2(-outward.Y, outward.X);
            float distance = 58 + 9 * Hash(seed + 1);
            // Five points, 3 inward and 3 outward by turns and 2.6 apart sideways, make one
            // zigzag.
            for (int j = 0; j < 5; j++)
                Extend(ctx, j == 0, SpeakerC + outward * (distance + (j % 2 == 0 ? -3 : 3)) + across * 2.6f * (j - 2));
        }
        StrokeIn(ctx, Board.Ink.WithAlpha(0.38f), 1.5f);
    }

    void DrawMusic(VCanvas ctx, float t)
    {
        for (int i = 0; i < 4; i++)
        {
            float age = (0.55f * t + 0.25f * i) % 1;
            // Fades in over the first fifth of the way and out over the whole: at age 0.1 it is
            // 0.9 * 0.5 = 0.45 of Clarity.
            float alpha = (1 - age) * Clarity * MathF.Min(5 * age, 1);
            if (alpha <= 0.02f)
                continue;
            float x = SpkX + (i % 2 == 0 ? -1 : 1) * (37.5f + 40 * age);
            float y = SpkY - 17.5f - 30 * age + 4 * MathF.Sin(3 * t + i);
            // The sides go by odd and even, the twins by half, so each side gets one single and
            // one twin note.
            DrawNote(ctx, x, y, 1 - 0.2f * age, Css.Rgba(255, 225, 140, alpha), twin: i >= 2);
        }
    }

    static void DrawNote(VCanvas ctx, float x, float y, float s, Colour c, bool twin)
    {
        // The note is drawn around its own head at (0, 0); Restore must follow, or later drawing
        // would be shifted and scaled as well.
        ctx.Save();
        ctx.Translate(x, y);
        ctx.Scale(s, s);
        Head(0, 0);
        if (twin)
            Head(11, -2);

        Polyline(ctx, [new(4, -1), new(4, -15)]);
        if (twin)
        {
            // The second stem runs 14 up from (15, -3) and so ends at (15, -17), where the beam
            // ends.
            AddLine(ctx, 15, -3, 0, -14);
        }
        else
        {
            ctx.MoveTo(4, -15);
            ctx.QuadraticCurveTo(11, -12, 9, -6);
        }
        StrokeIn(ctx, c, 1.8f);
        if (twin)
        {
            // The beam is a path of its own because its stroke is wider than the stems'.
            Polyline(ctx, [new(4, -15), new(15, -17)]);
            StrokeIn(ctx, c, 3.2f);
        }
        ctx.Restore();

        void Head(float hx, float hy)
        {
            ctx.BeginPath();
            ctx.Ellipse(hx, hy, 4.6f, 3.4f, -0.45f, 0, MathF.Tau);
            ctx.FillPath(c);
        }
    }

    void DrawWhine(VCanvas ctx, float t)
    {
        ctx.BeginPath();
        for (int side = -1; side <= 1; side += 2)
        {
            for (int j = 0; j <= 24; j++)
            {
                float u = j / 24f;
                // The wave runs from 56 to 90 beside the centre, and its height falls from 4 to 2.
                // As t and u are added in the phase, the ripples travel inward.
                Extend(ctx, j == 0, new Pt(SpkX + side * (56 + 34 * u), SpkY - 6 + 4 * (1 - 0.5f * u) * MathF.Sin(30 * t + 18 * u)));
            }
        }
        StrokeIn(ctx, new Colour(1, 0.62f, 0.25f, 0.85f * WhistleK), 2);
    }

    /// <summary>
    /// A fresh point starts a new stroke within the same path, so separate sparks or sides aren't
    /// joined.
    /// </summary>
    static void Extend(VCanvas ctx, bool fresh, Pt to)
    {
        if (fresh)
            ctx.MoveTo(to.x, to.y);
        else
            ctx.LineTo(to.x, to.y);
    }

    void DrawLampBulb(VCanvas ctx, float t)
    {
        const float radius = 31;
        var s = SpeakerC;
        DrawHousing(ctx, BulbHousing, 0.3f);
        // A new value nine times a second, which matters less as the station comes in and not at
        // all at full Clarity.
        float flicker = (Hash((int)(9 * t)) - 0.5f) * 0.25f * (1 - Clarity);
        // Clamped because flicker and ripple can push the sum past either end, and b serves as an
        // alpha and as a blend.
        float b = Maths.Clamp01(0.08f + 0.92f * Clarity + flicker + 0.3f * WhistleK * MathF.Sin(40 * t));

        // The lit glass fades in over the dark: a gradient whose stops changed would need a new ramp in every frame.
        ctx.GlobalAlpha = b;
        if (b > 0.05f)
            Disc(ctx, s, 95, BulbGlow.Between(s.x, s.y, 10, s.x, s.y, 95));
        Glass(BulbDark, 1);
        Glass(WhistleK > 0.05f ? BulbRippling : BulbLit, b);
        // Glass leaves its own alpha set, so this must come before the filament, which shows b by
        // its colour instead.
        ctx.GlobalAlpha = 1;

        Polyline(ctx, [new(s.x - 9, s.y + 6), new(s.x - 4, s.y - 5), new(s.x, s.y + 3), new(s.x + 4, s.y - 5), new(s.x + 9, s.y + 6)]);
        StrokeIn(ctx, Colour.Lerp(new Colour(0.25f, 0.2f, 0.15f, 0.8f), new Colour(1, 0.95f, 0.8f), b), 1.6f);
        Disc(ctx, new Pt(s.x - 0.38f * radius, s.y - 0.4f * radius), 0.16f * radius, Light(0.4f));

        void Glass(Gradient glass, float alpha)
        {
            ctx.GlobalAlpha = alpha;
            Disc(ctx, s, radius, glass.Between(s.x, s.y - 2, 1, s.x, s.y, radius));
        }
    }
}
