using Newtonsoft.Json.Linq;

namespace Velmora.Shop;

/// <summary>The settings card's boxes, found by their class words, from the card's own corner. The first is the card.</summary>
sealed class SettingsBoxes(JArray boxes)
{
    readonly (string Class, float Font, Rect Box)[] all =
    [
        .. boxes.Select(box => ((string?)box["cls"] ?? "", (float?)box["font"] ?? 0,
            new Rect(UiKit.Box(box).Min - UiKit.Box(boxes[0]).Min, UiKit.Box(box).Size))),
    ];

    public Vector2 CardSize => all[0].Box.Size;

    public Rect? Title => all.Where(box => box is { Class: "", Font: 30 }).Select(box => (Rect?)box.Box).FirstOrDefault();

    public Rect? Find(string cls, int nth = 0) => all.Where(box => box.Class == cls).Select(box => (Rect?)box.Box).ElementAtOrDefault(nth);

    /// <summary>The boxes that follow a "seg", as far as they are its segments.</summary>
    public Rect[] Segments(int nth)
    {
        int first = all.Index().Where(box => box.Item.Class == "seg").Select(box => box.Index + 1).ElementAtOrDefault(nth);
        return first == 0 ? [] : [.. all.Skip(first).TakeWhile(box => box.Class is "" or "on").Select(box => box.Box)];
    }
}
