/*
 * Cuts the day's digits out of the calendar's digit sheet, sets them on a small strip and hangs
 * that strip on the wall as one flat picture. Draw removes the former stamp before it looks at the
 * switch, so with the switch off it just clears the wall. The material it makes has no tint yet,
 * so Tint must follow each Draw; without a stamp Tint does nothing.
 */
namespace Velmora.Shop;

/// <summary>The day's number, stamped on the shop's wall. Off unless it is switched on.</summary>
public sealed class DayStamp(Node room)
{
    public const float DayStampH = 0.78f;

    const int Width = 200, Margin = 4;

    public static bool DayStampOn;

    public static readonly Vector3 DayStampAt = new(-11.34f, 16.62f, -24.97f);

    MeshRenderer? stamp;

    static DayStamp() => App.Stopped += () => DayStampOn = false;

    public void Draw(int day)
    {
        Remove();
        day = Math.Max(1, day);
        if (!DayStampOn || CalendarDigits.Read() is not { } digits || CalendarDigits.SheetFor(day) is not { } sheet)
            return;
        int bandH = sheet.H / CalendarDigits.Bands;
        bool HasInk(int row) => sheet.Pixels.Skip(row * sheet.W).Take(sheet.W).Any(pixel => pixel.A > 8);
        // Only the sheet's lowest band is measured, and its inked rows set the height for the
        // digits of all bands. Ink in rows 10 to 49 gives a strip of 40 + 2 * 4 = 48 rows.
        int[] inked = [.. Enumerable.Range(0, bandH).Where(HasInk)];
        if (inked.Length == 0)
            return;

        var strip = new PixelSheet(Width, inked[^1] - inked[0] + 1 + 2 * Margin);
        foreach (var (digit, column, band) in digits.Set(day, Width / 2f))
            Overlay(strip, sheet, digit * digits.cell, digits.cell, column, sheet.H - bandH * (band + 1) + inked[0] - Margin);
        var picture = new Texture(strip.W, strip.H, mips: true) { Name = "day stamp", Wrap = TextureWrap.Clamp };
        picture.Write<Colour32>(strip.Pixels);

        // The width follows from the strip's shape, so pixels stay square: 48 rows give 0.39 * 200
        // / 48 = 1.625.
        float halfH = DayStampH / 2, halfW = halfH * Width / strip.H;
        var material = new Material(Counter.CutShader) { Name = "day stamp", Queue = 2993, Texture = picture };
        stamp = Counter.Flat("DayStamp", room, Counter.Quad(-halfW, halfW, -halfH, halfH), material);
        stamp.Node.LocalPosition = DayStampAt;
    }

    public void Tint(string street, bool night)
    {
        var tint = street switch
        {
            "afternoon" => new Colour(1, 0.92f, 0.84f, 0.88f),
            "evening" => new Colour(0.8f, 0.76f, 0.92f, 0.85f),
            "rain" => new Colour(0.86f, 0.82f, 0.92f, 0.85f),
            _ => new Colour(0.96f, 0.94f, 0.98f, 0.88f),
        };
        stamp?.Material?.Colour = night ? tint * Colour.From(CounterRoom.NightTint) : tint;
    }

    /// <summary>Where two digits overlap, the more solid pixel stays.</summary>
    static void Overlay(PixelSheet strip, PixelSheet sheet, int cellX, int cellW, int x, int srcY0)
    {
        // The margin can reach past the sheet's edge, so rows outside it are left empty: with
        // srcY0 at -3, y starts at 3.
        for (int y = Math.Max(0, -srcY0); y < Math.Min(strip.H, sheet.H - srcY0); y++)
        {
            for (int column = Math.Max(0, -x); column < Math.Min(cellW, strip.W - x); column++)
            {
                var ink = sheet.Pixels[(srcY0 + y) * sheet.W + cellX + column];
                if (ink.A > strip.Pixels[y * strip.W + x + column].A)
                    strip.Pixels[y * strip.W + x + column] = ink;
            }
        }
    }

    void Remove()
    {
        if (stamp == null)
            return;
        // Texture and material are made anew by each Draw, so they go along with the node.
        Level.Kill(stamp.Material?.Texture);
        Level.Kill(stamp.Material);
        Level.Kill(stamp.Mesh);
        Level.Kill(stamp.Node);
        stamp = null;
    }
}
