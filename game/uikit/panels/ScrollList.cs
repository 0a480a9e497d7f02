namespace Velmora.UIKit;

/// <summary>
/// A clipped list that scrolls by drag, fling, wheel and its bar. What can be tapped in it is added with <see cref="Item"/>.
/// </summary>
public sealed class ScrollList
{
    const float DragStart = 6, Resting = 5, Friction = 4.5f, WheelEase = 22, LongestStep = 0.05f, BarWidth = 6, Fade = 18;

    /// <summary>Units a second above which nobody can aim at what passes under the pointer.</summary>
    const float TooFastToAim = 100;

    /// <summary>How much wider than it looks the bar is for the mouse, on each side.</summary>
    const float BarReach = 7;

    public readonly CanvasRect view, content, track, thumb;

    /// <summary>While set, the list does not move.</summary>
    public bool Locked;

    readonly UiLayer layer;
    readonly RectClip window;
    float contentH, y0, strayed, from, vel;

    /// <summary>Units a second at which the list has moved in the last frame, however it was moved.</summary>
    float speed;
    float? wheelTo;
    bool dragging;

    /// <summary>How far below the thumb's upper edge the bar is held.</summary>
    float? grip;

    public ScrollList(UiLayer layer, CanvasPart parent, float x, float y, float w, float h, float barX)
    {
        this.layer = layer;
        view = UiKit.Place(UiKit.NewRect("list", parent), x, y, w, h);
        window = view.Node.Add<RectClip>();
        content = UiKit.Place(UiKit.NewRect("content", view), 0, 0, w, h);
        track = UiKit.Rect("track", parent, UiKit.Rgba(214, 190, 150, 0.35f), barX, y + 8, BarWidth, h - 22, UiKit.Round(3)).Rect;
        thumb = UiKit.Rect("thumb", track, Colour.Hex(0xC98D4E), 0, 0, BarWidth, 20, UiKit.Round(3)).Rect;
        UiInput.Add(layer, view, null, Press, sub: 1);
        var bar = UiKit.Place(UiKit.NewRect("bar", track), -BarReach, 0, BarWidth + 2 * BarReach, h - 22);
        UiInput.Add(layer, bar, null, PressBar, sub: 3);
        Apply();
    }

    /// <summary>How far the content has moved up.</summary>
    public float scroll { get; set => field = Math.Clamp(value, 0, max); }

    public float max { get; private set; }

    /// <summary>The last press went far enough to count as a drag.</summary>
    public bool Moved => strayed > Input.ClickSlop(DragStart);

    public bool Coasting => !dragging && MathF.Abs(vel) > Resting;

    public void SetContentHeight(float h)
    {
        contentH = h;
        content.Size = content.Size with { Y = h };
        max = MathF.Max(0, h - view.Size.Y);
        scroll = MathF.Min(scroll, max);
        Apply();
    }

    public void Press(Vector2 point) => (strayed, dragging, y0, from, vel, wheelTo) = (0, true, point.Y, scroll, 0, null);

    /// <summary>Beside the thumb, that glides under the pointer first. A finger is too broad to mean the bar.</summary>
    void PressBar(Vector2 point)
    {
        if (!Input.ByMouse)
        {
            Press(point);
            return;
        }
        var held = UiInput.StageRect(layer, thumb);
        bool beside = point.Y < held.Y || point.Y > held.YMax;
        (grip, vel) = (beside ? held.Height / 2 : point.Y - held.Y, 0);
        wheelTo = beside ? BarAt(point) : null;
    }

    /// <summary>Where the list is when the held thumb is at the pointer.</summary>
    float BarAt(Vector2 point)
    {
        Rect whole = UiInput.StageRect(layer, track), held = UiInput.StageRect(layer, thumb);
        return Math.Clamp((point.Y - whole.Y - grip!.Value) / MathF.Max(whole.Height - held.Height, 1), 0, 1) * max;
    }

    /// <summary>
    /// A drag that begins on the item scrolls the list; a tap counts only on what shows of it in the window. While the list still runs, a tap
    /// stops it and does no more.
    /// </summary>
    public UiInput.Target Item(CanvasPart rect, Action tap)
    {
        return UiInput.Add(layer, rect, Click, Down, InSight, sub: 2);

        bool InSight() => UiInput.StageRect(layer, rect).Overlaps(UiInput.StageRect(layer, view));

        void Down(Vector2 point)
        {
            Press(point);
            if (!Shows(point) || speed > TooFastToAim)
                UiInput.LetGo();
        }

        void Click()
        {
            if (Moved)
                return;
            EndClick();
            tap();
        }
    }

    public bool Shows(Vector2 point) => UiInput.Contains(view, point);

    /// <summary>Scrolls as little as brings an item wholly into the window.</summary>
    public void Reveal(float y, float h)
    {
        scroll = y < scroll ? y : MathF.Max(scroll, y + h - view.Size.Y);
        Apply();
    }

    public void Tick()
    {
        float step = MathF.Min(Clock.UnscaledDelta, LongestStep), before = scroll;
        if (Locked)
            (dragging, vel, wheelTo, grip) = (false, 0, null, null);
        else if (grip != null)
            DragBar(step);
        else if (dragging)
            Drag();
        else if (Coasting)
            Fling(step);
        else
            FollowWheel(step);
        speed = MathF.Abs(scroll - before) / MathF.Max(step, 0.001f);
        Apply();
    }

    /// <summary>Once scrolled, the list fades at its edges, so that what they cut looks as if it went on.</summary>
    public void Apply()
    {
        content.Position = new Vector2(0, scroll);
        window.Softness = new Vector2(0, MathF.Min(scroll, Fade));
        track.Node.Active = max > 0.5f;
        if (!track.Node.Active)
            return;
        float height = MathF.Max(18, track.Size.Y * view.Size.Y / MathF.Max(1, contentH));
        UiKit.Place(thumb, 0, (track.Size.Y - height) * scroll / max, BarWidth, height);
    }

    void Drag()
    {
        if (!MetaKit.PointerStage(out var point))
        {
            dragging = false;
            if (!Moved)
                EndClick();
            return;
        }
        float before = scroll;
        strayed = MathF.Max(strayed, MathF.Abs(point.Y - y0));
        if (strayed > DragStart)
            scroll = from - (point.Y - y0);
        if (Moved)
            UiInput.LetGo();
        vel += ((scroll - before) / MathF.Max(Clock.UnscaledDelta, 0.001f) - vel) / 2;
    }

    /// <summary>The list has followed a click that strayed; it goes back.</summary>
    void EndClick() => (scroll, vel) = (from, 0);

    void DragBar(float step)
    {
        if (!MetaKit.PointerStage(out var point))
            grip = null;
        else if (wheelTo != null)
            wheelTo = BarAt(point);
        else
            scroll = BarAt(point);
        Glide(step);
    }

    void Fling(float step)
    {
        scroll += vel * step;
        vel = scroll <= 0 || scroll >= max ? 0 : vel * MathF.Exp(-Friction * step);
    }

    void FollowWheel(float step)
    {
        vel = 0;
        var mouse = Input.MousePosition;
        if (MathF.Abs(MetaKit.Wheel()) > 0.01f && Shows(MetaKit.MouseStage()) && !UiInput.Claimed(mouse))
            wheelTo = (wheelTo ?? scroll) + MetaKit.Wheel();
        Glide(step);
    }

    void Glide(float step)
    {
        if (wheelTo is not { } wanted)
            return;
        float goal = Math.Clamp(wanted, 0, max);
        scroll += (goal - scroll) * (1 - MathF.Exp(-WheelEase * step));
        (scroll, wheelTo) = MathF.Abs(scroll - goal) < 0.5f ? (goal, null) : (scroll, (float?)goal);
    }
}
