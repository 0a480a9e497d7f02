namespace Velmora.Tools;

/// <summary>A window on content that is taller than it: dragged, flung and wheeled, and held at its ends.</summary>
public sealed class ScrollView
{
    const float Friction = 4.5f, Resting = 8;

    public readonly Block view = new("scroll"), content = new("content");

    float offset, most, from, fromY, velocity;
    bool dragging;

    public ScrollView()
    {
        view.Add(content);
        view.rect.Node.Add<RectClip>();
    }

    /// <summary>Lays the content out, and the window as high as it or as the room allows. Gives that height.</summary>
    public float Lay(float y, float width, float room)
    {
        float whole = content.Lay(0, 0, width), height = MathF.Min(whole, room);
        UiKit.Place(view.rect, 0, y, width, height);
        most = whole - height;
        Scroll(offset);
        return height;
    }

    public bool Press(Vector2 screenPoint, Vector2 at)
    {
        (from, fromY, velocity, dragging) = (offset, at.Y, 0, false);
        return view.rect.Node.ActiveInScene && view.rect.Covers(screenPoint);
    }

    public void Drag(Vector2 at, bool pressed)
    {
        dragging |= MathF.Abs(at.Y - fromY) > CheatUiKit.TapSlop;
        if (!pressed || !dragging)
            return;
        float before = offset;
        Scroll(from + fromY - at.Y);
        velocity += ((offset - before) / MathF.Max(Clock.UnscaledDelta, 0.001f) - velocity) / 2;
    }

    public void Tick(Vector2 cursor)
    {
        if (Input.Wheel != 0 && view.rect.Node.ActiveInScene && view.rect.Covers(cursor))
            (velocity, offset) = (0, offset + MetaKit.Wheel() * 2);
        if (!Input.Primary.Button.Pressed && MathF.Abs(velocity) > Resting)
        {
            offset += velocity * Clock.UnscaledDelta;
            velocity *= MathF.Exp(-Friction * Clock.UnscaledDelta);
        }
        Scroll(offset);
    }

    void Scroll(float to)
    {
        offset = Math.Clamp(to, 0, MathF.Max(0, most));
        content.rect.Position = new Vector2(0, offset);
    }
}
