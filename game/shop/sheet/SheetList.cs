/*
 * Scrolls the part rows inside a clipped window, by drag, by the run-on after a drag and by the
 * wheel. Press starts a drag; Tick follows the pointer while it is held, then lets the speed die
 * away, and moves the rows and the bar's thumb to match. Scroll is held between 0 and Max by its
 * own setter.
 */
namespace Velmora.Shop;

/// <summary>The scrolling window on the job sheet's part rows.</summary>
sealed class SheetList
{
    public const float BarWidth = 6;

    const float Resting = 5, Friction = 4.5f;

    readonly UiLayer layer;
    readonly CanvasRect? thumb;
    float speed;
    (float Y, float Scroll)? grabbed;

    public SheetList(UiLayer layer, CanvasRect parent, Rect box, float rowsHeight, float scroll)
    {
        this.layer = layer;
        Window = UiKit.Place(UiKit.NewRect("ol", parent), box.X, box.Y, box.Width, box.Height);
        Window.Node.Add<RectClip>();
        Content = UiKit.Place(UiKit.NewRect("rows", Window), 0, 0, box.Width, rowsHeight);
        Max = MathF.Max(rowsHeight - box.Height, 0);
        // Max must be set before this, since Scroll clamps to it.
        Scroll = scroll;
        if (Max <= 0)
            return;
        float x = box.Width - BarWidth;
        UiKit.Rect("track", Window, Colour.Hex(0xD6BE96, 0.28f), x, 0, BarWidth, box.Height, UiKit.Round(3));
        thumb = UiKit.Rect(
            "thumb", Window, Colour.Hex(0xD9A868), x, 0, BarWidth, box.Height * box.Height / rowsHeight, UiKit.Round(3)).Rect;
    }

    public CanvasRect Window { get; }
    public CanvasRect Content { get; }
    public float Max { get; }
    public float Scroll { get; private set => field = Math.Clamp(value, 0, Max); }

    /// <summary>True when the press is the list's: it lies on it, and there is something to scroll.</summary>
    public bool Press(Vector2 at)
    {
        if (Max <= 0 || !UiInput.Contains(Window, at, layer))
            return false;
        (grabbed, speed) = ((at.Y, Scroll), 0);
        return true;
    }

    public void Tick(float dt, bool open)
    {
        if (grabbed is var (y, from) && MetaKit.PointerStage(out var at))
        {
            float before = Scroll;
            Scroll = from - (at.Y - y);
            // Goes half the way to this frame's speed, which evens out jerks before the run-on.
            speed += ((Scroll - before) / MathF.Max(Clock.UnscaledDelta, 0.001f) - speed) / 2;
        }
        else
        {
            grabbed = null;
            Scroll += MathF.Abs(speed) > Resting ? speed * dt : 0;
            // Either end stops the run-on. Elsewhere the loss follows the time passed and not the
            // number of frames.
            speed = Scroll <= 0 || Scroll >= Max ? 0 : speed * MathF.Exp(-Friction * dt);
        }
        if (open && MathF.Abs(Input.Wheel) > 0.01f && UiInput.Contains(Window, MetaKit.MouseStage(), layer))
            Scroll += MetaKit.Wheel();

        Content.Position = new Vector2(0, Scroll);
        // With rows 400 high in a window of 200, Max is 200 and the thumb 100 high, so a scroll of
        // 100 puts it 50 down.
        thumb?.Position = thumb.Position with { Y = -Scroll / MathF.Max(Max, 1) * (Window.Size.Y - thumb.Size.Y) };
    }
}
