namespace Velmora.Tools;

/// <summary>What probes do with the pictures that they take; rows count from the bottom.</summary>
public static class Pictures
{
    /// <summary>A small screen is taken twice as large, so that its letters can be judged.</summary>
    public static int FineScale => Screen.Height < 1200 ? 2 : 1;

    /// <summary>How bright a box is, from 0 to 255, by one pixel in 36; -1 where no pixel is looked at.</summary>
    /// <param name="x0">This and the others are shares of the picture.</param>
    public static double BrightnessOf(Texture picture, float x0, float y0, float x1, float y1) => Mean(
        picture,
        RectInt.FromEdges(
            (int)(picture.Width * x0), (int)(picture.Height * y0), (int)(picture.Width * x1), (int)(picture.Height * y1)),
        step: 6);

    /// <summary>The same of the square that reaches so many pixels to each side.</summary>
    public static double BrightnessAround(Texture picture, Vector2 centre, int reach) => Mean(
        picture,
        new RectInt(Maths.RoundEven(centre.X) - reach, Maths.RoundEven(centre.Y) - reach, 2 * reach + 1, 2 * reach + 1)
            .Within(new RectInt(0, 0, picture.Width, picture.Height)),
        step: 1);

    /// <summary>A copy of a box that lies inside the picture.</summary>
    public static Texture Cut(Texture picture, RectInt box)
    {
        var part = new Texture(box.Width, box.Height, picture.Format);
        for (int row = 0; row < box.Height; row++)
            Put(part, 0, row, RowOf(picture, box.X, box.Y + row, box.Width));
        return part;
    }

    /// <summary>Lays one picture into another, with its lower left corner there.</summary>
    public static void Lay(Texture picture, Texture sheet, int x, int y)
    {
        for (int row = 0; row < picture.Height; row++)
            Put(sheet, x, y + row, RowOf(picture, 0, row, picture.Width));
    }

    static ReadOnlySpan<byte> RowOf(Texture picture, int x, int y, int width) =>
        picture.Pixels.Slice(4 * (y * picture.Width + x), 4 * width);

    static void Put(Texture picture, int x, int y, ReadOnlySpan<byte> row) => picture.Write(x, y, row.Length / 4, 1, row);

    static double Mean(Texture picture, RectInt box, int step)
    {
        var pixels = picture.Pixels;
        double sum = 0;
        int count = 0;
        for (int y = box.YMin; y < box.YMax; y += step)
        {
            for (int x = box.XMin; x < box.XMax; x += step, count++)
            {
                var pixel = pixels.Slice(4 * (y * picture.Width + x), 4);
                sum += 0.2126 * pixel[0] + 0.7152 * pixel[1] + 0.0722 * pixel[2];
            }
        }
        return count > 0 ? sum / count : -1;
    }
}
