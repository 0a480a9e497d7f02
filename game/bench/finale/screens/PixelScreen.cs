/*
 * Holds one small picture as a row-major array, buf, and paints simple shapes into it one over
 * another, so the order of calls decides what shows. Px and Rect clip to the picture, and the
 * shapes built on them inherit that. Row and TintRow do no clipping and need a row from 0 to h -
 * 1. Scanlines and CrtMask change rows that are already painted, so they come after the picture.
 */
namespace Velmora.Bench;

/// <summary>A small picture to draw on by hand, row 0 at the top. Whatever falls outside it is left out.</summary>
public sealed class PixelScreen(int w, int h)
{
    /// <summary>Three by five; the highest bit is the left column.</summary>
    static readonly byte[][] Digits =
    [
        [7, 5, 5, 5, 7], [2, 6, 2, 2, 7], [7, 1, 7, 4, 7], [7, 1, 3, 1, 7], [5, 5, 7, 1, 1],
        [7, 4, 7, 1, 7], [7, 4, 7, 5, 7], [7, 1, 2, 2, 2], [7, 5, 7, 5, 7], [7, 5, 7, 1, 7],
    ];

    static readonly Pixel TubeOff = (10, 12, 16);

    public readonly int w = w, h = h;
    public readonly Pixel[] buf = new Pixel[w * h];

    /// <summary>
    /// The addition and second remainder lift negative results into 0 to m - 1 for a positive m:
    /// Mod(-1, 10) goes -1, 9, 9, where % alone would stop at -1.
    /// </summary>
    public static int Mod(int a, int m) => (a % m + m) % m;

    /// <summary>
    /// The lobes lie at positive y, so y counts upward here, against the rows of a picture. The
    /// origin gives -0.125 and is inside.
    /// </summary>
    public static bool InHeart(float x, float y) => MathF.Pow(x * x + y * y - 0.5f, 3) - x * x * y * y * y <= 0;

    public Span<Pixel> Row(int y) => buf.AsSpan(y * w, w);

    public void Fill(Pixel colour) => Array.Fill(buf, colour);

    public void Px(int x, int y, Pixel colour)
    {
        // A negative coordinate turns into a huge unsigned number, so one comparison for each axis
        // rejects both sides.
        if ((uint)x < w && (uint)y < h)
            buf[y * w + x] = colour;
    }

    public void Rect(int x, int y, int width, int height, Pixel colour)
    {
        // Both ends are clipped first: x = -2 with width 5 gives columns 0 to 2. The test of left
        // < right keeps Row from being sliced backwards when nothing remains.
        var (left, right) = (Math.Max(x, 0), Math.Min(x + width, w));
        for (int row = Math.Max(y, 0); row < Math.Min(y + height, h) && left < right; row++)
            Row(row)[left..right].Fill(colour);
    }

    public void TintRow(int y, Pixel towards, float k)
    {
        foreach (ref var pixel in Row(y))
            pixel = Pixel.Mix(pixel, towards, k);
    }

    public void Ellipse(float cx, float cy, float rx, float ry, Pixel colour)
    {
        for (int y = Math.Max(0, (int)MathF.Floor(cy - ry)); y <= Math.Min(h - 1, (int)MathF.Ceiling(cy + ry)); y++)
        {
            for (int x = Math.Max(0, (int)MathF.Floor(cx - rx)); x <= Math.Min(w - 1, (int)MathF.Ceiling(cx + rx)); x++)
            {
                float across = (x + 0.5f - cx) / rx, down = (y + 0.5f - cy) / ry;
                // Roughly how many pixels the centre lies inside the edge; less than 1 gives a
                // soft rim. With both radii 4 and a centre 3.5 away it is 4 * (1 - 0.875) = 0.5,
                // half the colour.
                float inside = MathF.Min(rx, ry) * (1 - MathF.Sqrt(across * across + down * down));
                if (inside > 0)
                    buf[y * w + x] = inside >= 1 ? colour : Pixel.Mix(buf[y * w + x], colour, inside);
            }
        }
    }

    /// <summary>An ellipse with an outline.</summary>
    public void Blob(float cx, float cy, float rx, float ry, Pixel fill, Pixel line)
    {
        Ellipse(cx, cy, rx + 1.2f, ry + 1.2f, line);
        Ellipse(cx, cy, rx, ry, fill);
    }

    public void Tri(Vector2 a, Vector2 b, Vector2 c, Pixel colour)
    {
        var (least, most) = (Vector2.Min(a, Vector2.Min(b, c)), Vector2.Max(a, Vector2.Max(b, c)));
        for (int y = (int)MathF.Floor(least.Y); y <= most.Y; y++)
        {
            for (int x = (int)MathF.Floor(least.X); x <= most.X; x++)
            {
                var at = new Vector2(x + 0.5f, y + 0.5f);
                var sides = new Vector3(Maths.Side(a, b, at), Maths.Side(b, c, at), Maths.Side(c, a, at));
                // The corners may run in either turning sense: inside, the three signs agree, and
                // zero counts the edge in.
                if (sides.Smallest >= 0 || sides.Largest <= 0)
                    Px(x, y, colour);
            }
        }
    }

    public void Ear(Vector2 tip, Vector2 left, Vector2 right, Pixel fur, Pixel inner, Pixel line)
    {
        var middle = (tip + left + right) / 3;
        Tri(Out(tip), Out(left), Out(right), line);
        Tri(tip, left, right, fur);
        Tri(Vector2.Lerp(tip, middle, 0.25f), Vector2.Lerp(left, middle, 0.45f), Vector2.Lerp(right, middle, 0.45f), inner);

        Vector2 Out(Vector2 corner) => corner + (corner - middle).Normalised * 1.6f;
    }

    public void Line(float x0, float y0, float x1, float y1, Pixel colour)
    {
        // One step for each pixel of the longer axis leaves no gaps. A line without length has 0
        // steps and still draws its one pixel.
        int steps = (int)MathF.Ceiling(MathF.Max(MathF.Abs(x1 - x0), MathF.Abs(y1 - y0)));
        for (int i = 0; i <= steps; i++)
        {
            float along = steps == 0 ? 0 : (float)i / steps;
            Px(Maths.RoundEven(float.Lerp(x0, x1, along)), Maths.RoundEven(float.Lerp(y0, y1, along)), colour);
        }
    }

    public void Digit(int x, int y, int digit, Pixel ink, Pixel shadow)
    {
        for (int cell = 0; cell < 15; cell++)
        {
            var (column, row) = (cell % 3, cell / 3);
            if ((Digits[Mod(digit, 10)][row] >> 2 - column & 1) == 0)
                continue;
            // The shadow falls on a cell that the loop reaches later, so ink there covers it and
            // not the reverse.
            Px(x + column + 1, y + row + 1, shadow);
            Px(x + column, y + row, ink);
        }
    }

    /// <summary>In white, with at least so many digits.</summary>
    public void Number(int x, int y, int number, int digits, Pixel shadow)
    {
        while (number >= Math.Pow(10, digits))
            digits++;
        // Each place passes all the digits down to its own, and Digit keeps the last by Mod: 27 in
        // three places passes 0, 2 and 27, drawn as 027.
        for (int place = 0; place < digits; place++)
            Digit(x + 4 * place, y, number / (int)Math.Pow(10, digits - 1 - place), Pixel.White, shadow);
    }

    public void NoteGlyph(int x, int y, Pixel colour)
    {
        Rect(x, y + 4, 3, 2, colour);
        Rect(x + 2, y, 1, 5, colour);
        Rect(x + 3, y, 2, 1, colour);
        Px(x + 4, y + 1, colour);
    }

    /// <summary>Eight pixels a row; the highest bit is the left one.</summary>
    public void Sprite8(ReadOnlySpan<byte> rows, int x, int y, Pixel colour)
    {
        for (int bit = 0; bit < 8 * rows.Length; bit++)
        {
            if ((rows[bit / 8] >> 7 - bit % 8 & 1) != 0)
                Px(x + bit % 8, y + bit / 8, colour);
        }
    }

    /// <summary>A smile-shaped stroke.</summary>
    public void FaceCup(int x, int y, int width, Pixel colour) => Bow(x, y, y + 2, width, colour);

    public void FaceCap(int x, int y, int width, Pixel colour) => Bow(x, y + 2, y, width, colour);

    public void FaceOpen(int x, int y, int width, int look, bool shut, Pixel colour)
    {
        if (shut)
            Rect(x + 2, y + 2, width - 4, 2, colour);
        else
            Rect(x + width / 2 + look - 2, y - 1, 4, 5, colour);
    }

    /// <summary>A picture tube opens from a bright line, in its first 0.3 s.</summary>
    public void CrtMask(float time)
    {
        if (time >= 0.3f)
            return;
        // The opening grows with the square of the time: at 0.15 s a picture 96 high has open =
        // 12, so rows farther than 12 from the middle are dark and the outermost two on each side
        // glow.
        int open = Maths.RoundEven(MathF.Pow(time / 0.3f, 2) * h * 0.5f);
        for (int y = 0; y < h; y++)
        {
            int fromMiddle = Math.Abs(y - h / 2);
            if (fromMiddle > open)
                Row(y).Fill(TubeOff);
            else if (fromMiddle >= open - 1)
                TintRow(y, Pixel.White, 0.8f);
        }
    }

    public void Scanlines(float dark = 0.1f)
    {
        for (int y = 0; y < h; y += 3)
            TintRow(y, Pixel.Black, dark);
    }

    void Bow(int x, int endsY, int middleY, int width, Pixel colour)
    {
        Rect(x, endsY, 2, 2, colour);
        Rect(x + 2, middleY, width - 4, 2, colour);
        Rect(x + width - 2, endsY, 2, 2, colour);
    }
}
