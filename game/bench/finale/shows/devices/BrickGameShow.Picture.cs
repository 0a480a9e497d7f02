namespace Velmora.Bench;

using Velmora.MiniGames;
using Shape = (int x, int y)[];

// The liquid crystal, line for line as the model's screen is printed: the game goes on in the very picture in which it froze.
public sealed partial class BrickGameShow
{
    const float Pitch = FallingBlocks.Pitch, BrickSize = FallingBlocks.CellPx;

    /// <summary>The middle of all that stands beside the well, and of the place for the sun or a word.</summary>
    const float Beside = 199, Lowest = 238;

    /// <summary>Which of a figure's bars are lit: from the top clockwise, and the middle one last.</summary>
    static readonly string[] Figures = ["012345", "12", "01346", "01236", "1256", "02356", "023456", "012", "0123456", "012356"];

    /// <summary>From a figure's middle.</summary>
    static readonly (float x, float y, bool lies)[] Bars =
        [(0, -13, true), (7, -6.5f, false), (7, 6.5f, false), (0, 13, true), (-7, 6.5f, false), (-7, -6.5f, false), (0, 0, true)];

    static readonly Colour Lcd = Rgb(0xA9B98F), Faint = Rgb(0x9AAB80), Ink = Rgb(0x0A0F08);

    /// <summary>All that changes the picture.</summary>
    (Shape, Shape, int, int, int, int, int, bool, string?) Shown => (piece, next, px, py, Score, Gap, clearing.Count, Blinks, Word);

    bool Blinks => (int)(clearT / 0.09f) % 2 == 1;

    /// <summary>In the place of the sun; empty while it blinks.</summary>
    string? Word => resting && !Demo ? "PAUSE" : !Demo || ownersGame ? null : leftAlone / DemoBlink % 2 >= 1.4f ? ""
        : quiet && (int)(leftAlone / (2 * DemoBlink)) % 2 == 1 ? "PLAY" : "DEMO";

    /// <summary>The well's column at a place in the world; null beside the well.</summary>
    int? ColumnAt(Vector3 at)
    {
        if (level.Finale.Screens.litScreens is not [{ Renderer: { Mesh.Bounds: var box } screen }, ..])
            return null;
        var right = screen.Node.DirectionToLocal(Right);
        float across = 0.5f + Vector3.Dot(screen.Node.PointToLocal(at) - box.Centre, right) / Vector3.Dot(Vector3.Abs(right), box.Size);
        int column = (int)MathF.Floor((FallingBlocks.SrcW * across - FallingBlocks.Cell0) / Pitch);
        return column is >= 0 and < Columns ? column : null;
    }

    void Draw(VCanvas canvas)
    {
        canvas.FillStyle = Lcd;
        canvas.FillRect(0, 0, FallingBlocks.SrcW, FallingBlocks.SrcH);
        foreach (bool lit in (bool[])[false, true])
        {
            canvas.BeginPath();
            for (int cell = 0; cell < Rows * Columns; cell++)
            {
                var (row, column) = (cell / Columns, cell % Columns);
                if (lit == (clearing.Contains(row) ? Blinks : grid[row][column]))
                    Brick(canvas, FallingBlocks.Cell0, FallingBlocks.Cell0, column, row);
            }
            Number(canvas, Score, 56, lit);
            Number(canvas, Record, 122, lit);
            canvas.FillPath(lit ? Ink : Faint);
        }

        canvas.BeginPath();
        foreach (var (x, y) in piece.Where(block => py + block.y >= 0))
            Brick(canvas, FallingBlocks.Cell0, FallingBlocks.Cell0, px + x, py + y);
        float wide = Pitch * next.Max(block => block.x) + BrickSize;
        foreach (var (x, y) in next)
            Brick(canvas, Beside - wide / 2, 177, x, y);
        canvas.FillPath(Ink);

        (canvas.StrokeStyle, canvas.LineWidth) = (Ink, 1.4f);
        canvas.RoundRect(8, 8, 132, 259, 2);
        canvas.Stroke();
        Write(canvas, "SCORE", 26, Ink);
        Write(canvas, "BEST", 92, Ink);
        Write(canvas, "NEXT", 160, Ink);
        if (Word is not { } word)
            DrawSun(canvas);
        else if (word != "")
            DrawOffer(canvas, word);
    }

    static void Brick(VCanvas canvas, float left, float top, int column, int row) =>
        canvas.Rect(left + Pitch * column, top + Pitch * row, BrickSize, BrickSize);

    /// <summary>Its lit bars, or the others. A fifth figure makes all of them a little narrower.</summary>
    static void Number(VCanvas canvas, int number, float y, bool lit)
    {
        const float Apart = 22, Room = 4.5f;
        string figures = $"{number:0000}";
        float size = MathF.Min(1, Room / figures.Length);
        foreach (var (place, figure) in figures.Index())
        {
            float x = Beside + size * Apart * (place - (figures.Length - 1) / 2f);
            foreach (var (bar, (dx, dy, lies)) in Bars.Index())
            {
                if (lit == Figures[figure - '0'].Contains((char)('0' + bar)))
                    Bar(canvas, new(x + size * dx, y + dy), lies ? new(size, 0) : new(0, 1), lies ? new(0, 1) : new(size, 0));
            }
        }
    }

    /// <summary>Pointed at both ends.</summary>
    static void Bar(VCanvas canvas, Vector2 centre, Vector2 along, Vector2 across)
    {
        const float Tip = 6, Shoulder = 3.8f, Half = 2.2f;
        ReadOnlySpan<(float, float)> corners =
            [(-Tip, 0), (-Shoulder, -Half), (Shoulder, -Half), (Tip, 0), (Shoulder, Half), (-Shoulder, Half)];
        foreach (var (far, aside) in corners)
        {
            var at = centre + far * along + aside * across;
            if (far == -Tip)
                canvas.MoveTo(at.X, at.Y);
            else
                canvas.LineTo(at.X, at.Y);
        }
        canvas.ClosePath();
    }

    static void DrawSun(VCanvas canvas)
    {
        canvas.BeginPath();
        canvas.Arc(Beside, Lowest, 8, 0, MathF.Tau);
        canvas.FillPath(Ink);
        canvas.BeginPath();
        for (int ray = 0; ray < 8; ray++)
        {
            var (sin, cos) = MathF.SinCos(ray * MathF.Tau / 8);
            canvas.MoveTo(Beside + 12.5f * cos, Lowest + 12.5f * sin);
            canvas.LineTo(Beside + 17 * cos, Lowest + 17 * sin);
        }
        canvas.LineWidth = 2.6f;
        canvas.Stroke();
    }

    /// <summary>In light letters on dark, so that it isn't taken for one more figure.</summary>
    static void DrawOffer(VCanvas canvas, string word)
    {
        canvas.RoundRect(Beside - 46, Lowest - 16, 92, 32, 3);
        canvas.FillPath(Ink);
        Write(canvas, word, Lowest, Lcd, 1.4f);
    }

    static void Write(VCanvas canvas, string word, float y, Colour ink, float size = 1)
    {
        (canvas.FillStyle, canvas.Font, canvas.TextAlign) = (ink, new FontSpec(FontFace.SysUI, 800, 15.6f * size), TextAlign.Center);
        canvas.FillText(word, Beside, y + 5.5f * size, 0.4f, 1.1f * size);
    }
}
