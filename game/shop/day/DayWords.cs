/*
 * Chooses a day's title, icon and subtitle and lays them out. Of picks the words, and both public
 * ways of placing them go through the private Put, which hands back the three parts so that
 * PutInTheMiddle can centre them once the subtitle's width is known.
 */
namespace Velmora.Shop;

/// <summary>What the day card and the comic's caption say of a day.</summary>
/// <param name="Icon">"sun", "rain", "wrench" or "afternoon".</param>
public readonly record struct DayWords(string Title, string Icon, string Subtitle)
{
    static readonly Colour Shade = Colour.Hex(0x462C34, 0.55f);

    public static DayWords Of(int day, bool rainy, bool afternoon)
    {
        string title = day == 1 ? Lang.T("Day/The_First_Day", "The first day") : Lang.T("Day/Day", "Day {[p0]}", day);
        // The order decides: a rainy afternoon says Afternoon with the rain icon, and a rainy
        // first morning says Opening day with the wrench. The icon's name is both a key in
        // DayCard's layout and the end of the picture's path, so a new one needs an entry in each.
        return afternoon ? new(title, rainy ? "rain" : "afternoon", Lang.T("Day/Afternoon", "Afternoon"))
            : day == 1 ? new(title, "wrench", Lang.T("Day/Opening_Day", "Opening day"))
            : rainy ? new(title, "rain", Lang.T("Day/Rainy", "Rainy"))
            : new(title, "sun", Lang.T("Day/Morning", "Morning"));
    }

    /// <param name="ink">On paper; without it they are white, with a shade.</param>
    public void Put(CanvasPart parent, Rect title, Rect icon, Rect subtitle, Colour? ink = null) =>
        Put(parent, title, icon, subtitle, scale: 1, ink);

    /// <summary>Larger, and in the middle of a wide stage.</summary>
    public void PutInTheMiddle(CanvasPart parent, float stageWidth, Rect title, Rect subtitle)
    {
        const float Scale = 1.25f, IconSide = 29, IconGap = 7;
        var (day, icon, sub) = Put(
            parent, title with { X = 0, Width = stageWidth, Y = title.Y - 2 }, new Rect(0, subtitle.Y + 1, IconSide, IconSide),
            subtitle with { Y = subtitle.Y + 1, Width = stageWidth / 2, Height = IconSide }, Scale, ink: null);
        day.Anchor = TextAnchor.MiddleCentre;
        // Icon, gap and text are centred as one row: on a stage 800 wide with text of 100, left is
        // (800 - 29 - 7 - 100) / 2 = 332, and the text runs from 368 to 468.
        float left = (stageWidth - IconSide - IconGap - UiKit.Width(sub, Subtitle)) / 2;
        UiKit.Place(icon.Rect, left, subtitle.Y + 1, IconSide, IconSide);
        UiKit.Place(sub.Rect, left + IconSide + IconGap, subtitle.Y + 1, stageWidth / 2, IconSide);
    }

    (Label Day, Picture Icon, Label Sub) Put(CanvasPart parent, Rect title, Rect icon, Rect subtitle, float scale, Colour? ink)
    {
        var day = Line("day", parent, 32 * scale, ink ?? Colour.White, title, Title);
        UiKit.Stroke(day, ink ?? Colour.White, 0.45f);
        var pale = (ink ?? Colour.White).WithAlpha(0.92f);
        var emoji = UiKit.Shot("emoji", parent, UiKit.Load("Day/emoji_" + Icon), icon);
        emoji.Colour = pale;
        var sub = Line("sub", parent, 18 * scale, pale, subtitle, Subtitle);
        // Depends on whether an ink was given, not on its colour: white passed as ink gets no
        // shadow.
        if (ink == null)
            Array.ForEach([day, sub], line => UiKit.TextShadow(line, Shade, 0, 1.5f));
        return (day, emoji, sub);
    }

    static Label Line(string name, CanvasPart parent, float css, Colour ink, Rect box, string words) =>
        UiKit.Fitted(UiKit.Txt(name, parent, css, ink, TextAnchor.MiddleLeft, box.X, box.Y, box.Width, box.Height, stroke: false), words);
}
