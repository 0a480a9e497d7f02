namespace Velmora.UIKit;

/// <summary>What the album, the shop and the other panels share: the pointer, the wheel, cutting words, and popping in.</summary>
public static class MetaKit
{
    /// <summary>
    /// This frame's turn of the wheel in stage units; positive scrolls down. Some systems count a notch as 1, others as 120.
    /// </summary>
    public static float Wheel() => Input.Wheel * (MathF.Abs(Input.Wheel) < 10 ? -90 : -100f / 120);

    public static Vector2 MouseStage() => UiKit.World?.ToStage(Input.MousePosition) ?? -Vector2.One;

    /// <summary>Where the first finger is, else the mouse with its left button down; false while neither is pressed.</summary>
    public static bool PointerStage(out Vector2 point)
    {
        var (position, button) = Input.Primary;
        bool pressed = button.Pressed && UiKit.World != null;
        point = pressed ? UiKit.World!.ToStage(position) : default;
        return pressed;
    }

    /// <summary>The words, or as much of their beginning as fits the width together with "…".</summary>
    public static string? Ellipsis(Label t, string? s, float width)
    {
        if (string.IsNullOrEmpty(s) || UiKit.Width(t, s) <= width)
            return s;
        // Letters are counted as a reader sees them, and a right-to-left line begins at the string's end.
        int[] starts = System.Globalization.StringInfo.ParseCombiningCharacters(s);
        bool turned = RtlText.Has(s);
        string Cut(int kept) => turned ? "…" + (kept == 0 ? "" : s[starts[^kept]..].TrimStart()) : s[..starts[kept]].TrimEnd() + "…";

        int low = 0, high = starts.Length - 1;
        while (low < high)
        {
            int middle = (low + high + 1) / 2;
            (low, high) = UiKit.Width(t, Cut(middle)) <= width ? (middle, high) : (low, middle - 1);
        }
        return Cut(low);
    }

    /// <summary>
    /// One frame of a panel that rises by <paramref name="dy"/>, grows from <paramref name="s0"/>, overshoots and settles.
    /// </summary>
    public static void Pop(CanvasRect rect, Vector2 at, OpacityGroup? group, float t, float dur, float dy, float s0)
    {
        float k = UiKit.Bezier(0.2f, 1.3f, 0.4f, 1, Maths.Clamp01(t / dur));
        rect.Scale = new Vector2(s0 + (1 - s0) * k);
        rect.Position = at with { Y = at.Y - (1 - k) * dy };
        group?.Opacity = Maths.Clamp01(k);
    }
}
