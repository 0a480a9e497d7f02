using static Velmora.MiniGames.Css;
using static Velmora.MiniGames.Pen;
using static Velmora.MiniGames.Scratch;

namespace Velmora.MiniGames.Manifold;

/// <summary>The wells, plates, papers and little signs that all the locks are drawn with. Take them in with <c>using static</c>.</summary>
static class LockPen
{
    public static Gradient Stops(this Gradient gradient, string from, string to) => gradient.Stop(0, from).Stop(1, to);

    public static Gradient Fading(this Gradient gradient, Colour from) => gradient.Stop(0, from).Stop(1, from.WithAlpha(0));

    public static void Outline(VCanvas ctx, Box box, float r, Colour colour, float width)
    {
        ctx.RoundRect(box.x, box.y, box.w, box.h, r);
        StrokeIn(ctx, colour, width);
    }

    /// <summary>Saves the state and clips all that follows, text too, until it is restored.</summary>
    public static void BeginClip(VCanvas ctx, Box box, float r)
    {
        ctx.Save();
        ctx.RoundRect(box.x, box.y, box.w, box.h, r);
        ctx.Clip();
        ctx.ClipsText = true;
    }

    /// <summary>Saves the state; until it is restored, fills cast a black shadow.</summary>
    public static void BeginCast(VCanvas ctx, float shade, float blur, float dx, float dy)
    {
        ctx.Save();
        (ctx.ShadowColor, ctx.ShadowBlur, ctx.ShadowOffsetX, ctx.ShadowOffsetY) = (Shade(shade), blur, dx, dy);
    }

    public static void Recess(VCanvas ctx, Box box, float r, string floor, float depth)
    {
        (float x, float y, float w, float h) = box;
        float side = 0.6f * depth;
        Slab(ctx, box, r, C(floor));
        BeginClip(ctx, box, r);
        Bar(ctx, x, y, w, depth, Linear(0, y, 0, y + depth).Fading(Shade(0.72f)));
        Bar(ctx, x, y, side, h, Linear(x, 0, x + side, 0).Fading(Shade(0.4f)));
        Bar(ctx, x + w - side, y, side, h, Linear(x + w, 0, x + w - side, 0).Fading(Shade(0.3f)));
        Bar(ctx, x, y + h - 4, w, 4, Linear(0, y + h, 0, y + h - 4).Fading(Light(0.07f)));
        ctx.Restore();
        Bar(ctx, x + 0.7f * r, y + h, w - 1.4f * r, 1.5f, Light(0.14f));
    }

    public static void Raised(VCanvas ctx, Box box, float r, Paint face, float blur, float dropY, float shade)
    {
        BeginCast(ctx, shade, blur, 0, dropY);
        Slab(ctx, box, r, face);
        ctx.Restore();
        Bar(ctx, box.x + 0.8f * r, box.y + 1, box.w - 1.6f * r, 1.3f, Light(0.22f));
    }

    public static void CheckMark(VCanvas ctx, float x, float y, float s, Colour colour)
    {
        Polyline(ctx, new(x - 0.36f * s, y + 0.02f * s), new(x - 0.1f * s, y + 0.28f * s), new(x + 0.38f * s, y - 0.32f * s));
        StrokeRound(ctx, colour, MathF.Max(1.6f, 0.16f * s));
    }

    public static void CrossMark(VCanvas ctx, float x, float y, float s, Colour colour)
    {
        ctx.BeginPath();
        AddLine(ctx, x - 0.3f * s, y - 0.32f * s, 0.6f * s, 0.64f * s);
        AddLine(ctx, x + 0.3f * s, y - 0.32f * s, -0.6f * s, 0.64f * s);
        StrokeRound(ctx, colour, MathF.Max(1.6f, 0.15f * s));
    }

    /// <param name="dir">1 for clockwise, -1 for the other way.</param>
    public static void TurnArrow(VCanvas ctx, float x, float y, float r, int dir, Colour colour)
    {
        float from = (dir > 0 ? -0.35f : -0.25f) * MathF.PI, to = from + 1.6f * MathF.PI;
        ctx.BeginPath();
        ctx.Arc(x, y, r, from, to);
        StrokeRound(ctx, colour, MathF.Max(1.4f, 0.28f * r));

        float angle = dir > 0 ? to : from, along = angle + MathF.PI / 2, size = 0.75f * r * dir;
        Pt end = new Pt(x, y).Toward(angle, r), foot = end.Toward(along, -0.2f * size);
        Polygon(ctx, colour, end.Toward(along, size), foot.Toward(angle, 0.7f * size), foot.Toward(angle, -0.7f * size));
    }

    /// <summary>Three brass wheels that run in each other, side by side.</summary>
    /// <param name="turn">Of the first, in radians.</param>
    public static void DrawGears(VCanvas ctx, Pt middle, float turn)
    {
        Gear(ctx, middle.Moved(-42, 0), 16, turn);
        Gear(ctx, middle, 12, MathF.PI / 12 - turn * 16 / 12);
        Gear(ctx, middle.Moved(39, 0), 14, turn * 16 / 14);
    }

    /// <summary>A tooth takes as much of the rim on every wheel, so that any two of them fit.</summary>
    static void Gear(VCanvas ctx, Pt at, int teeth, float turn)
    {
        const float Depth = 2.4f;
        float r = 1.5f * teeth, pitch = MathF.Tau / teeth;
        Disc(ctx, at.Moved(1.5f, 3), r, Shade(0.4f));
        ctx.BeginPath();
        for (int tooth = 0; tooth < teeth; tooth++)
        {
            Corner(tooth - 0.3f, -Depth);
            Corner(tooth - 0.16f, Depth);
            Corner(tooth + 0.16f, Depth);
            Corner(tooth + 0.3f, -Depth);
        }
        ctx.ClosePath();
        ctx.FillPath(Radial(at.Moved(-0.3f * r, -0.4f * r), 1, at, r + Depth).Stop(0, "#fff0b8").Stop(0.5f, "#e2b64c").Stop(1, "#a07624"));
        Ring(ctx, at, 0.72f * r, Css.Rgba(96, 66, 20, 0.6f), 1.2f);
        for (int hole = 0; hole < 5; hole++)
            Disc(ctx, at.Toward(turn + hole * MathF.Tau / 5, 0.45f * r), 0.14f * r, C("#3a2c1c"));
        Disc(ctx, at, 0.16f * r, C("#8d97a3"));

        void Corner(float place, float height)
        {
            var corner = at.Toward(turn + place * pitch, r + height);
            ctx.LineTo(corner.x, corner.y);
        }
    }

    /// <summary>A triangle that points right, or down.</summary>
    public static void Pointer(VCanvas ctx, float x, float y, float s, Colour colour, bool down)
    {
        if (down)
            Polygon(ctx, colour, new(x - 0.5f * s, y - 0.3f * s), new(x + 0.5f * s, y - 0.3f * s), new(x, y + 0.4f * s));
        else
            Polygon(ctx, colour, new(x - 0.3f * s, y - 0.45f * s), new(x + 0.4f * s, y), new(x - 0.3f * s, y + 0.45f * s));
    }

    public static void BackspaceKey(VCanvas ctx, float x, float y, Colour colour)
    {
        Polyline(ctx, new(x - 10, y), new(x - 4, y - 7), new(x + 10, y - 7), new(x + 10, y + 7), new(x - 4, y + 7));
        ctx.ClosePath();
        AddLine(ctx, x - 1, y - 3.5f, 7, 7);
        AddLine(ctx, x + 6, y - 3.5f, -7, 7);
        StrokeRound(ctx, colour, 2);
    }

    /// <summary>A note taped on askew. It leaves the canvas turned with it, for what is written on it.</summary>
    public static void PaperAt(VCanvas ctx, Box box, float radians, string colour)
    {
        TurnAbout(ctx, box.Centre, radians);
        BeginCast(ctx, 0.45f, 6, 0, 3);
        Bar(ctx, box.x, box.y, box.w, box.h, C(colour));
        ctx.Restore();
        Bar(ctx, box.Centre.x - 22, box.y - 6, 44, 13, Light(0.5f));
    }

    public static void TurnAbout(VCanvas ctx, Pt centre, float radians)
    {
        ctx.Translate(centre.x, centre.y);
        ctx.Rotate(radians);
        ctx.Translate(-centre.x, -centre.y);
    }

    /// <summary>Handwriting, smaller where it would be wider than its room.</summary>
    public static void Hand(
        VCanvas ctx, string text, float x, float y, float size, Colour colour, TextAlign align = TextAlign.Left, float room = 400) =>
        Txt(ctx, text, x, y, Fitted(ctx, text, new(FontFace.Hand, 400, size), room), 400, colour, align, FontFace.Hand);

    /// <summary>The font's size, or the smaller one at which the text just fills its room.</summary>
    public static float Fitted(VCanvas ctx, string text, FontSpec font, float room) =>
        font.Size * MathF.Min(1, room / ctx.Fonts.Measure(text, font));

    /// <summary>A word on a dark pill, starting at x.</summary>
    public static void DrawTag(VCanvas ctx, string text, float x, float y)
    {
        Slab(ctx, x - 7, y - 9, ctx.Fonts.Measure(text, new(FontFace.SysUI, 800, 12)) + 14, 18, 9, Rgba(15, 13, 11, 0.88f));
        Txt(ctx, text, x, y + 0.5f, 12, 800, Board.Glow, TextAlign.Left);
    }

    public static void StrokeRound(VCanvas ctx, Colour colour, float width, float[]? dashes = null)
    {
        ctx.Save();
        (ctx.LineCap, ctx.LineJoin) = (LineCap.Round, LineJoin.Round);
        StrokeIn(ctx, colour, width, dashes);
        ctx.Restore();
    }
}
