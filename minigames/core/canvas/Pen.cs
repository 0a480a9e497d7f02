namespace Velmora.MiniGames;

/// <summary>The small strokes that every puzzle's drawing is made of. Take them in with <c>using static</c>.</summary>
public static class Pen
{
    public static Colour Shade(float alpha) => Colour.Black.WithAlpha(alpha);

    public static Colour Light(float alpha) => Colour.White.WithAlpha(alpha);

    /// <summary>Strokes the present path, and leaves no dashes set.</summary>
    public static void StrokeIn(VCanvas ctx, Paint paint, float width, float[]? dashes = null)
    {
        ctx.StrokeStyle = paint;
        ctx.LineWidth = width;
        ctx.SetLineDash(dashes);
        ctx.Stroke();
        ctx.SetLineDash(null);
    }

    public static void AddLine(VCanvas ctx, float x, float y, float dx, float dy)
    {
        ctx.MoveTo(x, y);
        ctx.LineTo(x + dx, y + dy);
    }

    /// <summary>Begins a path that is a plus.</summary>
    public static void Cross(VCanvas ctx, Pt centre, float arm)
    {
        ctx.BeginPath();
        AddLine(ctx, centre.x - arm, centre.y, 2 * arm, 0);
        AddLine(ctx, centre.x, centre.y - arm, 0, 2 * arm);
    }

    public static void Disc(VCanvas ctx, Pt centre, float r, Paint paint)
    {
        ctx.Circle(centre.x, centre.y, r);
        ctx.FillPath(paint);
    }

    public static void Oval(VCanvas ctx, Pt centre, float rx, float ry, Paint paint, float turn = 0)
    {
        ctx.BeginPath();
        ctx.Ellipse(centre.x, centre.y, rx, ry, turn, 0, MathF.Tau);
        ctx.FillPath(paint);
    }

    /// <summary>A filled rectangle. It leaves the path alone.</summary>
    public static void Bar(VCanvas ctx, float x, float y, float w, float h, Paint paint)
    {
        ctx.FillStyle = paint;
        ctx.FillRect(x, y, w, h);
    }

    /// <summary>A filled rectangle with round corners. Its path stays, for an outline.</summary>
    public static void Slab(VCanvas ctx, float x, float y, float w, float h, float r, Paint paint)
    {
        ctx.RoundRect(x, y, w, h, r);
        ctx.FillPath(paint);
    }

    public static void Slab(VCanvas ctx, Box box, float r, Paint paint) => Slab(ctx, box.x, box.y, box.w, box.h, r, paint);

    /// <summary>Begins a path through these points.</summary>
    public static void Polyline(VCanvas ctx, params ReadOnlySpan<Pt> pts)
    {
        ctx.BeginPath();
        foreach (var p in pts)
            ctx.LineTo(p.x, p.y);
    }

    public static void Polygon(VCanvas ctx, Paint paint, params ReadOnlySpan<Pt> corners)
    {
        Polyline(ctx, corners);
        ctx.FillPath(paint);
    }

    public static void Line(VCanvas ctx, Pt from, Pt to, Paint paint, float width, float[]? dashes = null)
    {
        Polyline(ctx, from, to);
        StrokeIn(ctx, paint, width, dashes);
    }

    /// <summary>Part of a ring, clockwise between two angles given in half turns.</summary>
    public static void Bow(VCanvas ctx, Pt centre, float r, float from, float to, Paint paint, float width)
    {
        ctx.BeginPath();
        ctx.Arc(centre.x, centre.y, r, from * MathF.PI, to * MathF.PI);
        StrokeIn(ctx, paint, width);
    }

    public static void Ring(VCanvas ctx, Pt centre, float r, Paint paint, float width)
    {
        ctx.Circle(centre.x, centre.y, r);
        ctx.ClosePath();
        StrokeIn(ctx, paint, width);
    }

    /// <summary>One line of text, with y at the middle of its letters.</summary>
    public static void Txt(
        VCanvas ctx, string str, float x, float y, float size, int weight, Colour color,
        TextAlign align = TextAlign.Center, FontFace face = FontFace.SysUI)
    {
        ctx.Font = new FontSpec(face, weight, size);
        ctx.FillStyle = color;
        ctx.TextAlign = align;
        ctx.TextBaseline = TextBaseline.Middle;
        ctx.FillText(str, x, y);
        ctx.TextBaseline = TextBaseline.Alphabetic;
    }

    /// <summary>A dark pill of height h around a text.</summary>
    public static void Chip(
        VCanvas ctx, string str, float x, float y, float size, int weight, float h, float padX, Colour color, Colour? stroke)
    {
        ctx.Font = new FontSpec(FontFace.SysUI, weight, size);
        float width = ctx.MeasureText(str) + 2 * padX;
        ctx.RoundRect(x - width / 2, y - h / 2, width, h, h / 2);
        ctx.FillPath(Css.C("rgba(10,12,11,0.85)"));
        if (stroke is { } border)
            StrokeIn(ctx, border, 1.5f);
        Txt(ctx, str, x, y + 0.5f, size, weight, color);
    }

    /// <summary>Until <see cref="EndShadow"/>, a fill draws only its soft shadow. Lengths are stage units.</summary>
    public static void BeginShadow(VCanvas ctx, Colour colour, float blur, float dx, float dy)
    {
        ctx.Save();
        ctx.ShadowOnly = true;
        ctx.ShadowColor = colour;
        ctx.ShadowBlur = blur * ctx.ShadowScale;
        ctx.ShadowOffsetX = dx * ctx.ShadowScale;
        ctx.ShadowOffsetY = dy * ctx.ShadowScale;
    }

    public static void EndShadow(VCanvas ctx)
    {
        ctx.ShadowOnly = false;
        ctx.Restore();
    }
}
