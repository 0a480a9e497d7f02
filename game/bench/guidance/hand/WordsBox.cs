/*
 * Shows a hint's words as a row of separately wrapping labels in one box, and finds that box a
 * spot near the point the hand shows. SetWords splits the text at runs of capitals, and LayOut
 * then measures, narrows and places the labels and sizes the box. Place has to come after that,
 * since it and Drop work from the box's size. Both count from the point with down as positive, and
 * the sign is turned only in the final position.
 */
using System.Text.RegularExpressions;
using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>The dark box beside the hand: a row of pieces, with the gesture's capitals set apart, each wrapping in its own width.</summary>
sealed partial class WordsBox
{
    const float SayFont = 15, SayLine = 19.5f, SayPadX = 12, SayPadY = 4, Gap = 5;

    /// <summary>It keeps this far from the stage's sides.</summary>
    const float Margin = 12;

    readonly List<Label> sayItems = [];
    string? sayWords;

    public WordsBox(CanvasRect hand, JObject layout)
    {
        Box = UiKit.Place(UiKit.NewRect("say", hand), 0, 0, 0, 0);
        bool painted = (float?)layout["sayShot"]?["pad"] < 0;
        var back = painted
            ? UiKit.Rect("bg", Box, Colour.White, 0, 0, 0, 0, UiKit.Load("Tutorial/say"))
            : UiKit.Rect("bg", Box, UiKit.HintBg.WithAlpha(UiKit.DarkAlpha(UiKit.HintBg.A)), 0, 0, 0, 0, UiKit.Round(10));
        UiKit.Fill(back);
    }

    public CanvasRect Box { get; }
    public bool Shown => Box.Node.Active;

    static float StageWidth => UiKit.World?.w ?? 475;

    /// <summary>
    /// The group makes Split keep the capitals too: "PINCH to zoom" gives "", "PINCH" and " to
    /// zoom", which SetWords trims and rids of empty pieces.
    /// </summary>
    [GeneratedRegex(@"(\p{Lu}{2,})")]
    private static partial Regex Runs { get; }

    [GeneratedRegex(@"^\p{Lu}{2,}$")]
    private static partial Regex Capitals { get; }

    /// <summary>
    /// What may join two runs of capitals and share their colour, such as the hyphen in
    /// "DOUBLE-TAP".
    /// </summary>
    [GeneratedRegex(@"^[-–\d\s]+$")]
    private static partial Regex Joint { get; }

    /// <summary>
    /// Makes the next SetWords lay its text out anew, even if it is the same.
    /// </summary>
    public void Forget() => sayWords = null;

    public void SetWords(string text)
    {
        Box.Node.Active = text != "";
        if (text == sayWords)
            return;
        sayWords = text;
        // Labels are reused, so a shorter text must not leave old ones showing; LayOut turns on
        // those it needs.
        foreach (var item in sayItems)
            item.Node.Active = false;
        if (text != "")
            LayOut([.. Runs.Split(text).Select(piece => piece.Trim()).Where(piece => piece != "")]);
    }

    void LayOut(string[] pieces)
    {
        var (natural, least) = (new float[pieces.Length], new float[pieces.Length]);
        foreach (var (i, piece) in pieces.Index())
        {
            var item = Item(i);
            item.Colour = IsCapital(i) || (IsCapital(i - 1) && IsCapital(i + 1) && Joint.IsMatch(piece)) ? UiKit.HintVerb : UiKit.HintInk;
            TextKit.Words(item, piece);
            natural[i] = MathF.Ceiling(UiKit.Width(item, piece)) + 2;
            least[i] = piece.Split(' ').Max(word => MathF.Ceiling(UiKit.Width(item, word))) + 2;
        }

        // A stage 350 wide gives 350 - 24 - 43 = 283; from 387 upwards the limit stays 320.
        var (limit, gaps) = (Maths.Clamp(StageWidth - 2 * SayPadX - 43, 240, 320), Gap * (pieces.Length - 1));
        float[] widths = Shrunk(natural, least, limit - gaps);
        var heights = pieces.Select((piece, i) => SayLine * Math.Max(1, TextKit.Lines(sayItems[i], piece, widths[i] + 0.5f))).ToList();
        var row = new Vector2(gaps + widths.Sum(), heights.DefaultIfEmpty().Max());
        Box.Size = new Vector2(MathF.Min(limit, row.X) + 2 * SayPadX, row.Y + 2 * SayPadY);

        // Where the longest words alone exceed the limit, the row is wider than the box and sticks
        // out evenly on both sides.
        float x = (Box.Size.X - row.X) / 2;
        for (int i = 0; i < pieces.Length; i++)
        {
            UiKit.Place(sayItems[i], x, (row.Y - heights[i]) / 2 + SayPadY, widths[i] + 0.5f, heights[i]).Node.Active = true;
            x += widths[i] + Gap;
        }

        bool IsCapital(int i) => i >= 0 && i < pieces.Length && Capitals.IsMatch(pieces[i]);
    }

    /// <summary>Each piece gives way in proportion to its width, but none becomes narrower than its longest word.</summary>
    static float[] Shrunk(float[] natural, float[] least, float room)
    {
        float[] widths = [.. natural];
        var open = Enumerable.Range(0, natural.Length).ToList();
        for (bool shrinking = natural.Sum() > room; shrinking && open.Count > 0;)
        {
            // Pieces at their least width stay there, and the rest share the whole excess afresh.
            // Natural 60 and 300, least 60 and 80, room 310: the first pass pins the 60, the
            // second cuts 300 to 250.
            open.ForEach(i => widths[i] = natural[i]);
            float share = (widths.Sum() - room) / open.Sum(i => natural[i]);
            open.ForEach(i => widths[i] = MathF.Max(natural[i] * (1 - share), least[i]));
            shrinking = open.RemoveAll(i => widths[i] <= least[i]) > 0;
        }
        return widths;
    }

    /// <summary>
    /// LayOut asks for indices in rising order, so a new label lands at index i.
    /// </summary>
    Label Item(int i)
    {
        if (i < sayItems.Count)
            return sayItems[i];
        var item = UiKit.Txt("item", Box, SayFont, UiKit.HintInk, TextAnchor.MiddleCentre, 0, 0, 0, 0);
        item.Wrap = true;
        UiKit.LineHeight(item, SayLine);
        sayItems.Add(item);
        return item;
    }

    /// <summary>Finds a place that is clear of the point, the hand's way, the dock and the stage's edges.</summary>
    /// <param name="hand">What the hand takes, from the point.</param>
    public void Place(Vector2 point, Vector2? drag, float? above, Rect hand)
    {
        var (size, stage) = (Box.Size, new Vector2(StageWidth, BenchWorld.StageH));
        var (down, aside) = (above is { } rise ? -MathF.Round(rise) - size.Y : Drop(point, drag), 0f);
        if (above == null && Dock.ui is { DockVisible: true } dock && dock.DockTop - 6 is var top && point.Y < top)
        {
            bool atTheSide = !Pointer.OldHintPlace && point.Y > top - 140 && MathF.Abs(point.X - stage.X / 2) > 0.15f * stage.X;
            if (atTheSide || top < point.Y + down + size.Y)
            {
                // The box ends at the dock's top edge and stands beside the point, towards the
                // middle of the stage, with 44 units between.
                down = MathF.Min(top - size.Y - point.Y, Pointer.OldHintPlace ? -16 - size.Y : float.MaxValue);
                aside = Pointer.OldHintPlace ? 0 : (size.X / 2 + 44) * (point.X > stage.X / 2 ? -1 : 1);
            }
        }

        float middle = point.X + aside;
        // At most one term counts while the box fits: 200 wide with its middle at 40, it moves 72
        // right, to begin at 12.
        float inwards = MathF.Min(0, stage.X - Margin - size.X / 2 - middle) + MathF.Max(0, size.X / 2 - middle + Margin);
        var box = new Rect(new Vector2(aside - size.X / 2 + MathF.Round(inwards), down), size);
        if (box.Grown(8).Contains(Vector2.Zero) || box.Overlaps(hand) || point.Y + box.YMax > stage.Y - 4)
            box.Y = MathF.Min(-30, hand.Y - 4) - size.Y;
        // The stage's top edge has the last word, even over keeping clear of the hand.
        Box.Position = new Vector2(box.X, -MathF.Max(box.Y, 4 - point.Y));
    }

    /// <summary>From the point down to the box's top edge.</summary>
    float Drop(Vector2 point, Vector2? drag)
    {
        float height = Box.Size.Y;
        bool low = point.Y > 0.62f * BenchWorld.StageH && (!Pointer.WordsBelow || point.Y + 94 + height >= BenchWorld.StageH - 8);
        if (!low)
            return drag is { } way ? MathF.Max(0, way.Y) + 98 : 94;
        // This spans the point's own height, so the check in Place lifts the box above the point
        // unless it was pushed aside.
        if (drag is not { Y: < 0 and var rise })
            return 20 - height;
        // Over the end of an upward drag, or 84 below that end where the box would come too near
        // the top inset.
        return point.Y + rise - 30 - height < (UiKit.World?.topInset ?? 143) + 4 ? rise + 84 : rise - 30 - height;
    }
}
