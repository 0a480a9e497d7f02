namespace Velmora.Bench;

// What the brush leaves in the picture: the stamps of its flat head, or of a round one, line by line of its bristles.
public sealed partial class PaintCoat
{
    /// <summary>With more of them, a stroke is denser and takes longer to draw.</summary>
    const int BRISTLES = 14;

    /// <summary>Half of the flat head's width in radii of the brush, and its thickness against that. Larger ones paint more at once.</summary>
    const float HeadHalf = 0.8f, HeadDepth = 0.8f;

    /// <summary>A move by fewer texels counts as none. With a larger one, slow strokes of the flat head would leave no paint.</summary>
    const float LeastMove = 0.5f;

    readonly SolidPaint ink = new(Colour.White);
    readonly DabPaint dab = new();

    static Bristle NewBristle(int i)
    {
        float offset = 0.78f * (2 * (i + 0.5f) / BRISTLES - 1 + 0.05f * (Chance.Value - 0.5f));
        return new Bristle(offset, (MathF.Abs(offset) <= 0.6f ? Chance.Between(1.3f, 2) : Chance.Between(0.6f, 1.1f)) / 7);
    }

    static Vector2? HeadInTile(int side, in Matrix4x4 toRoot)
    {
        var (across, (u, v)) = (Vector3.TransformNormal(HeadAcrossWorld ?? Vector3.Zero, toRoot), TileAxes(side));
        var head = new Vector2(across[u], across[v]);
        return head.LengthSquared() > 1e-8f ? head.Normalised : null;
    }

    /// <summary>Readies a canvas for drawing in one tile.</summary>
    void Load(Canvas2D canvas, int tile, Colour colour, Comp op = Comp.SourceOver)
    {
        ink.pm = CanvasPaint.Pm(colour);
        canvas.Clip = new RectInt(tile % 3 * T, tile / 3 * T, T, T).Within(new RectInt(0, 0, canvas.W, canvas.H));
        (canvas.fillStyle, canvas.strokeStyle, canvas.op, canvas.globalAlpha, canvas.roundCap) = (ink, ink, op, 1, false);
    }

    void Draw(Stroke s, Vector2? from, Vector2 to, Canvas2D into)
    {
        Load(into, s.tile, PenColour);
        if (FlatBrush)
            DrawFlat(s, from, to, into);
        else
            DrawRound(s, from, to, into);
    }

    void DrawFlat(Stroke s, Vector2? from, Vector2 to, Canvas2D into)
    {
        var (radius, move) = (R(s.side), to - (from ?? to));
        float half = HeadHalf * radius;
        var across = s.headN ?? AcrossMove(s, move);
        var before = s.lastN ?? across;
        s.lastN = across;
        if (from is not { } start)
        {
            Disc(into, to, 0.9f * half, alpha: 0.5f);
            Disc(into, to, 0.7f * half, alpha: 1);
            return;
        }
        if (move.Length() < LeastMove)
            return;

        Band(1.1f * half, alpha: 0.35f);
        Band(half, alpha: 1);
        foreach (var (offset, width) in s.bristles)
            Line(into, start + radius * offset * before, to + radius * offset * across, radius * width);
        // A head without thickness that is drawn along its own edge would count its samples as painted and leave no mark on them.
        if (s.headN == null)
            return;
        into.BeginPath();
        into.Ellipse(to.X, to.Y, half, HeadDepth * half, MathF.Atan2(across.Y, across.X), 0, MathF.Tau);
        into.FillPath();
        Line(into, start, to, 2 * HeadDepth * half);

        void Band(float reach, float alpha)
        {
            into.globalAlpha = alpha;
            Polygon(into, start - reach * before, start + reach * before, to + reach * across, to - reach * across);
        }
    }

    /// <summary>A short move turns the head only partly.</summary>
    Vector2 AcrossMove(Stroke s, Vector2 move)
    {
        // A move of so many radii turns it as far as it can. With a larger one, the head follows a bend more slowly.
        const float TurnsWithin = 0.6f;
        if (move.Length() < LeastMove)
            return s.lastN ?? Vector2.UnitX;
        var across = new Vector2(-move.Y, move.X).Normalised;
        if (s.lastN is not { } before)
            return across;
        return (Maths.Clamp01(move.Length() / (TurnsWithin * R(s.side))) * (Vector2.Dot(across, before) < 0 ? -across : across) + before).Normalised;
    }

    void DrawRound(Stroke s, Vector2? from, Vector2 to, Canvas2D into)
    {
        float radius = R(s.side);
        if (from is not { } start || Vector2.Distance(start, to) < LeastMove)
        {
            Disc(into, to, radius, alpha: 0.45f);
            Disc(into, to, 0.8f * radius, alpha: 1);
            return;
        }
        (into.op, into.roundCap) = (Comp.DestinationOver, true);
        Line(into, start, to, 1.6f * radius);
        (into.op, into.roundCap) = (Comp.SourceOver, false);
        var along = (to - start).Normalised;
        var (across, overlap) = (new Vector2(-along.Y, along.X), MathF.Min(Vector2.Distance(start, to), 1.5f) * along);
        foreach (var (offset, width) in s.bristles)
            Line(into, start - overlap + radius * offset * across, to + radius * offset * across, radius * width);
    }

    static void Disc(Canvas2D into, Vector2 at, float radius, float alpha)
    {
        into.globalAlpha = alpha;
        into.BeginPath();
        into.Arc(at.X, at.Y, radius, 0, MathF.Tau);
        into.FillPath();
    }

    static void Line(Canvas2D into, Vector2 from, Vector2 to, float width)
    {
        into.lineWidth = width;
        into.BeginPath();
        into.MoveTo(from.X, from.Y);
        into.LineTo(to.X, to.Y);
        into.StrokePath();
    }

    static void Polygon(Canvas2D into, params ReadOnlySpan<Vector2> corners)
    {
        into.BeginPath();
        into.MoveTo(corners[0].X, corners[0].Y);
        foreach (var corner in corners[1..])
            into.LineTo(corner.X, corner.Y);
        into.FillPath();
    }

    /// <summary>So that the player's first stroke doesn't wait for the compiler.</summary>
    void Warm()
    {
        var (scratch, trial) = (new Canvas2D(96, 96), new Stroke(0, [new Bristle(0, 1 / 7f)]) { headN = Vector2.UnitX });
        Draw(trial, null, new Vector2(40, 40), scratch);
        Draw(trial, new Vector2(40, 40), new Vector2(60, 52), scratch);
    }

    /// <summary>Both in radii of the brush.</summary>
    readonly record struct Bristle(float Offset, float Width);
}
