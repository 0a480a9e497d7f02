using System.Globalization;

namespace Velmora.Shop;

/// <summary>
/// How a day's number is set. A sheet holds the ten digits side by side, in four bands as high as the page, each a quarter of a pixel
/// further to the right than the one above it.
/// </summary>
/// <param name="widths">Numbers whose width is not the sum of their digits' advances.</param>
public sealed record CalendarDigits(int cell, float[] advance, Dictionary<string, float>? widths, float centreX)
{
    public const int Bands = 4;

    static Texture? shown;

    static CalendarDigits() => App.Stopped += () => shown = null;

    public static CalendarDigits? Read() => UiKit.Json("Counter/calendar")?.ToObject<CalendarDigits>();

    /// <summary>0 is Sunday; the shop's first day is a Monday.</summary>
    public static int WeekDay(int day) => (day % 7 + 7) % 7;

    /// <summary>Keeps the one colour that was asked for last: the sheets are large.</summary>
    public static PixelSheet? SheetFor(int day)
    {
        string path = "Counter/calendar_digits_" + (WeekDay(day) == 0 ? "red" : "ink");
        var picture = CounterArt.Load(path);
        if (shown != picture)
            shown?.Destroy();
        shown = picture;
        return PixelSheet.Load(path);
    }

    /// <summary>The column and the band for a cell whose left edge falls there.</summary>
    public static (int Column, int Band) Snap(float edge)
    {
        int column = (int)MathF.Floor(edge), band = Maths.RoundEven((edge - column) * Bands);
        return band == Bands ? (column + 1, 0) : (column, band);
    }

    public IEnumerable<(int Digit, int Column, int Band)> Set(int day, float centre)
    {
        string text = Math.Abs(day).ToString(CultureInfo.InvariantCulture);
        float x = centre - (widths != null && widths.TryGetValue(text, out float width) ? width : text.Sum(c => advance[c - '0'])) / 2;
        foreach (int digit in text.Select(c => c - '0'))
        {
            var (column, band) = Snap(x + (advance[digit] - cell) / 2);
            yield return (digit, column, band);
            x += advance[digit];
        }
    }
}
