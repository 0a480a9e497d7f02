namespace Engine;

/// <summary>The picture's size in pixels. Screen points count from the bottom left, y up.</summary>
public static class Screen
{
    public const int DefaultWidth = 475;
    public const int DefaultHeight = 844;

    public static int Width { get; private set; } = DefaultWidth;
    public static int Height { get; private set; } = DefaultHeight;
    public static Vector2 Size => new(Width, Height);
    public static float Aspect => (float)Width / Height;

    /// <summary>What no notch covers: on a desktop, everything.</summary>
    public static Rect SafeArea => new(0, 0, Width, Height);

    public static float Dpi { get; set; } = 96;
    public static float RefreshRate { get; set; } = 60;

    /// <summary>A size without area, which a window can report while it is hidden, leaves the last one standing.</summary>
    public static void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0)
        {
            Log.WarnOnce($"[window] its size is {width} x {height}: the last size stands");
            return;
        }
        (Width, Height) = (width, height);
    }
}
