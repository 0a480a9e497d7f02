/*
 * Paints the wall's calendar page for one day and gives the dates that the shop writes elsewhere.
 * Draw starts from a fresh copy of the blank page, blits the digits on it, lets CalendarWords add
 * month, day name, week letters and the ring round today's letter, and then hands the pixels to
 * the face. Digits and words are each left out if their data did not load. Pixel rows run from the
 * bottom up while the layout counts from the top, so each step has to convert between them.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Shop;

/// <summary>The tear-off calendar on the shop's wall. It is always October, there and on all that the shop dates.</summary>
public sealed class WallCalendar(MeshRenderer face)
{
    const float DayNameWidth = 116, LetterWidth = 40;

    readonly CalendarDigits? digits = CalendarDigits.Read();
    readonly JObject? words = UiKit.Json("Counter/calendar_words");
    /// <summary>
    /// Kept from one Draw to the next: ShowOn makes it the first time and afterwards just writes
    /// new pixels into it.
    /// </summary>
    Texture? calTex;

    /// <summary>A day as the bill and the album write it. It has no year: in most, the days have other names than on the wall.</summary>
    public static string Date(int day) => Lang.T("Art/Date", "{[p0]}, OCTOBER {[p1]}", DayName(CalendarDigits.WeekDay(day)), day);

    public void Draw(int day)
    {
        // Without the blank page the face keeps what it showed before.
        if (PixelSheet.Load("Counter/calendar_page") is not { } page)
            return;
        if (digits != null && CalendarDigits.SheetFor(day) is { } sheet)
        {
            // A band is as high as the page, and band 0 is the topmost. The cells have to be
            // exactly that high, for Blit drops a cell that leaves the sheet.
            foreach (var (digit, column, band) in digits.Set(day, digits.centreX))
                page.Blit(sheet, digit * digits.cell, digits.cell, column, sheet.H - page.H * (band + 1));
        }
        if (words != null)
            CalendarWords(page, words, CalendarDigits.WeekDay(day));
        page.ShowOn(face, ref calTex, "calendar");
    }

    /// <summary>In reading order.</summary>
    static string DayName(int weekDay) => weekDay switch
    {
        0 => Lang.Word("Art/Day_0", "SUNDAY"),
        1 => Lang.Word("Art/Day_1", "MONDAY"),
        2 => Lang.Word("Art/Day_2", "TUESDAY"),
        3 => Lang.Word("Art/Day_3", "WEDNESDAY"),
        4 => Lang.Word("Art/Day_4", "THURSDAY"),
        5 => Lang.Word("Art/Day_5", "FRIDAY"),
        _ => Lang.Word("Art/Day_6", "SATURDAY"),
    };

    /// <summary>Rows in the layout count from the top of the page.</summary>
    static void CalendarWords(PixelSheet page, JObject layout, int weekDay)
    {
        JToken month = layout["month"]!, name = layout["day"]!, week = layout["letters"]!;
        float[] centres = week["centres"]!.ToObject<float[]>()!;
        string[] letters = Lang.T("Art/Day_Letters", "S M T W T F S").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // A line that runs from the right comes turned already: this brings Sunday back to the first place.
        if (Terms.IsRightToLeft(Lang.Id))
            Array.Reverse(letters);
        // The layout names the last row of a line, and Rows adds 1 to make it an end: top 10 and
        // bottom 19 become 10 and 20, a height of 10.
        var (nameRows, letterRows) = (Rows(name, "top", "bottom"), Rows(week, "ltop", "lbottom"));

        // All lines are baked into one map of coverage without colour, so the ink of a pixel is
        // chosen afterwards by where it lies.
        float[] coverage = TextBake.Coverage(page.W, page.H, board =>
        {
            Line(board, Lang.T("Art/October", "OCTOBER"), "OCTOBER", page.W / 2f, Rows(month, "top", "bottom"), page.W - 24);
            Line(board, LevelLang.Rtl(Lang.Id, DayName(weekDay)), "MONDAY", page.W / 2f, nameRows, DayNameWidth);
            foreach (var (letter, centre) in letters.Zip(centres))
                Line(board, letter, "T", centre, letterRows, LetterWidth);
        });

        var (monthInk, nameInk, letterInk, sundayInk) = (Ink(month, "color"), Ink(name, "color"), Ink(week, "color"), Ink(week, "sunday"));
        int head = (int)layout["head"]!;
        for (int i = 0; i < coverage.Length; i++)
        {
            int x = i % page.W, y = page.H - 1 - i / page.W;
            if (coverage[i] <= 0.004f)
                continue;
            // Rows above head belong to the month, those within 8 of the day's name to the name,
            // and the rest to the letters. There a pixel nearer to the first centre than to the
            // second is Sunday's.
            var ink = y < head ? monthInk
                : y >= nameRows.Top - 8 && y < nameRows.Bottom + 8 ? nameInk
                : MathF.Abs(x - centres[0]) <= MathF.Abs(x - centres[1]) ? sundayInk : letterInk;
            page.Lay(i, ink, coverage[i]);
        }
        Ring(page, layout["ring"]!, new Vector2(centres[weekDay], page.H - 0.5f - (letterRows.Top + letterRows.Bottom) / 2));
    }

    static (float Top, float Bottom) Rows(JToken line, string top, string bottom) => ((float)line[top]!, (float)line[bottom]! + 1);

    static Colour Ink(JToken line, string key) => UiKit.Hex((string)line[key]!);

    static void Line(CanvasRect board, string text, string sample, float cx, (float Top, float Bottom) rows, float maxW)
    {
        var words = UiKit.Txt("w", board, 20, Colour.White, TextAnchor.MiddleCentre, 0, 0, maxW, board.Size.Y);
        words.Wrap = false;
        // The sample sets the size, not the text itself, so the name of each weekday comes out
        // equally high unless it is too wide. A text of 145 in a width of 116 is then scaled by
        // 0.8.
        UiKit.SetSize(words, WordArt.SizeFor(words, sample, rows.Bottom - rows.Top));
        TextKit.Words(words, text);
        // Scaled rather than set smaller, because letters have a smallest size.
        float fit = MathF.Min(1, maxW / MathF.Max(1, UiKit.Width(words, text)));
        float inkMiddle = WordArt.Glyphs(words, out float lo, out float hi) ? (lo + hi) / 2 + board.Size.Y / 2 : 0;
        UiKit.PlaceCentre(words, cx, (rows.Top + rows.Bottom) / 2 + inkMiddle * fit, maxW, board.Size.Y).Scale = new Vector2(fit);
    }

    static void Ring(PixelSheet page, JToken ring, Vector2 centre)
    {
        float radius = (float)ring["r"]!, half = (float)ring["stroke"]! / 2;
        var ink = Ink(ring, "color");
        for (int i = 0; i < page.Pixels.Length; i++)
        {
            float distance = Vector2.Distance(new Vector2(i % page.W + 0.5f, i / page.W + 0.5f), centre);
            // The radius is the ring's outer edge, so the stroke's middle lies half a stroke
            // further in. With r 10 and stroke 2, a distance of 9 gets full ink, 10 gets half and
            // 10.5 none.
            if (Maths.Clamp01(half + 0.5f - MathF.Abs(distance - (radius - half))) is > 0 and float share)
                page.Lay(i, ink, share);
        }
    }
}
