namespace Tarvik.UI;

/// <summary>A window on content that is larger than it: dragged, flung and wheeled, and held at its ends.</summary>
public sealed class ScrollRect : CanvasPart
{
    const float Friction = 4.5f, Resting = 8, WheelStep = 60;

    public CanvasRect? Content;

    /// <summary>Unless it is set, its own rectangle.</summary>
    public CanvasRect? Viewport;

    public bool Horizontal = true, Vertical = true;

    Vector2 velocity, grabbed, shown;
    bool dragging;
    PointerTarget? target;

    /// <summary>After the content has moved, whoever moved it: where it is now, as a share of its way.</summary>
    public event Action<Vector2>? ValueChanged;

    public CanvasRect View => Viewport.IfAlive() ?? Rect;

    /// <summary>0 when the left edges meet, 1 when the right ones do.</summary>
    public float HorizontalNormalizedPosition
    {
        get => ShareOf(0);
        set => SetShare(0, value);
    }

    /// <summary>0 at the content's lower end, 1 at its upper one.</summary>
    public float VerticalNormalizedPosition
    {
        get => ShareOf(1);
        set => SetShare(1, value);
    }

    public Vector2 NormalizedPosition => new(ShareOf(0), ShareOf(1));

    public void StopMovement() => velocity = Vector2.Zero;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (target.Exists())
            return;
        target = Node.GetOrAdd<PointerTarget>();
        target.Pressed += _ => StopMovement();
        target.DragBegan += at => (dragging, grabbed) = (Active, InView(at));
        target.Dragged += Drag;
        target.DragEnded += _ => dragging = false;
        target.Wheeled += notches => Move(Allowed(Vertical ? new Vector2(0, -notches) : new Vector2(notches, 0)) * WheelStep);
    }

    protected override void OnCopied()
    {
        base.OnCopied();
        (ValueChanged, target, dragging, velocity) = (null, null, false, default);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        (dragging, velocity) = (false, default);
    }

    protected override void OnLateTick()
    {
        if (!Content.Exists())
            return;
        if (!dragging && velocity.Length() > Resting)
        {
            Move(velocity * Clock.UnscaledDelta);
            velocity *= MathF.Exp(-Friction * Clock.UnscaledDelta);
        }
        if (Content.Position == shown)
            return;
        shown = Content.Position;
        ValueChanged?.Invoke(NormalizedPosition);
    }

    Vector2 Allowed(Vector2 way) => new(Horizontal ? way.X : 0, Vertical ? way.Y : 0);

    Vector2 InView(Vector2 pixel) => View.FromScreen(pixel);

    void Drag(Vector2 at)
    {
        if (!dragging)
            return;
        Vector2 here = InView(at), way = Allowed(here - grabbed);
        grabbed = here;
        Move(way);
        velocity += (way / MathF.Max(Clock.UnscaledDelta, 0.001f) - velocity) / 2;
    }

    /// <summary>As far as the content reaches. What is smaller than the window stays at its upper left.</summary>
    void Move(Vector2 way)
    {
        if (!Content.Exists())
            return;
        for (int axis = 0; axis < 2; axis++)
        {
            var (start, end, room) = Edges(axis);
            if (way[axis] == 0 || end - start <= room)
                way[axis] = 0;
            else
                way[axis] = Math.Clamp(way[axis], MathF.Min(0, room - end), MathF.Max(0, -start));
        }
        Content.Position += way;
    }

    float ShareOf(int axis)
    {
        var (start, end, room) = Edges(axis);
        return end - start <= room ? 0 : -start / (end - start - room);
    }

    void SetShare(int axis, float share)
    {
        var (start, end, room) = Edges(axis);
        if (!Content.Exists() || end - start <= room)
            return;
        var to = Content.Position;
        to[axis] += -share * (end - start - room) - start;
        Content.Position = to;
    }

    /// <summary>Where the content begins and ends, from the window's left or lower edge, and the window's extent.</summary>
    (float Start, float End, float Room) Edges(int axis)
    {
        var window = View.Area;
        if (!Content.Exists())
            return (0, 0, window.Size[axis]);
        var area = Content.Area;
        return (Content.PointIn(View, area.Min)[axis] - window.Min[axis], Content.PointIn(View, area.Max)[axis] - window.Min[axis],
            window.Size[axis]);
    }
}
