namespace Velmora.MiniGames.PlugMatch;

/// <summary>The square holes of a breadboard.</summary>
/// <param name="q">How far they pale into the plastic.</param>
sealed class PitLook(float q)
{
    public static readonly PitLook PIT = new(0), PIT_QUIET = new(0.42f);

    /// <summary>The sloping faces: top, right, bottom, left.</summary>
    readonly Colour[] faces = [Paled("#4b453b", q), Paled("#a8a08e", q), Paled("#cdc5b2", q), Paled("#625b4e", q)];

    readonly Colour floor = Paled("#302c25", q);
    readonly Colour clip = Css.C("#c4b183").WithAlpha(0.6f - 0.3f * q);
    readonly Colour edge = Pen.Light(0.85f - 0.3f * q);

    /// <summary>Pits of side s. A board has hundreds, so each paint is one fill for all.</summary>
    public void Draw(VCanvas ctx, ReadOnlySpan<Pt> centres, float s)
    {
        float h = s / 2;
        float inner = h - 0.26f * s;
        Vector2 from = new(-1, -1);
        foreach (var face in faces)
        {
            Vector2 to = new(-from.Y, from.X);
            ctx.BeginPath();
            foreach (var p in centres)
            {
                ctx.MoveTo(p.x + h * from.X, p.y + h * from.Y);
                ctx.LineTo(p.x + h * to.X, p.y + h * to.Y);
                ctx.LineTo(p.x + inner * to.X, p.y + inner * to.Y);
                ctx.LineTo(p.x + inner * from.X, p.y + inner * from.Y);
            }
            ctx.FillPath(face);
            from = to;
        }
        Fill(ctx, centres, Box.Square(default, inner), floor);
        if (s > 4)
            Fill(ctx, centres, new(0.4f - inner, inner - 1.1f, 2 * inner - 0.8f, 0.6f), clip);
        Fill(ctx, centres, new(-h, h, s + 0.6f, 0.7f), edge);
        Fill(ctx, centres, new(h, -h, 0.6f, s), edge);
    }

    static Colour Paled(string css, float q) => Css.Mix(css, "#f1ece2", q);

    static void Fill(VCanvas ctx, ReadOnlySpan<Pt> centres, Box box, Colour colour)
    {
        ctx.BeginPath();
        foreach (var p in centres)
            ctx.Rect(p.x + box.x, p.y + box.y, box.w, box.h);
        ctx.FillPath(colour);
    }
}
