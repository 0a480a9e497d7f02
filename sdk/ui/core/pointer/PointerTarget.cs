namespace Tarvik.UI;

/// <summary>A rectangle that takes presses. What lies behind it on any canvas gets none of them.</summary>
public sealed class PointerTarget : CanvasPart
{
    internal static readonly List<PointerTarget> active = [];

    static PointerTarget() => App.Stopped += active.Clear;

    // Points are screen pixels.
    public event Action<Vector2>? Pressed;
    public event Action<Vector2>? Released;

    /// <summary>Pressed and let go on it, without a drag in between.</summary>
    public event Action? Clicked;

    public event Action<Vector2>? DragBegan;
    public event Action<Vector2>? Dragged;
    public event Action<Vector2>? DragEnded;

    /// <summary>The wheel's notches, turned over it.</summary>
    public event Action<float>? Wheeled;

    /// <summary>It is in no group that is switched off.</summary>
    public bool Interactable
    {
        get
        {
            for (var at = Node; at != null; at = at.Parent)
            {
                if (at.Get<CanvasGroup>() is { Enabled: true, Interactable: false })
                    return false;
            }
            return true;
        }
    }

    internal bool TakesDrags => DragBegan != null || Dragged != null;
    internal bool TakesWheel => Wheeled != null;

    /// <summary>The canvas that draws it.</summary>
    internal Canvas? Canvas => Node.GetAbove<Canvas>();

    public void Click() => Clicked?.Invoke();

    internal void Tell(PointerStep step, Vector2 at)
    {
        var told = step switch
        {
            PointerStep.Press => Pressed,
            PointerStep.Release => Released,
            PointerStep.BeginDrag => DragBegan,
            PointerStep.Drag => Dragged,
            _ => DragEnded,
        };
        told?.Invoke(at);
    }

    internal void Turn(float notches) => Wheeled?.Invoke(notches);

    /// <summary>It shows there: no clip hides that point of it, and no group has faded it out.</summary>
    internal bool ShowsAt(Vector2 pixel)
    {
        if (!Rect.Covers(pixel))
            return false;
        for (var at = Node; at != null; at = at.Parent)
        {
            bool clipped = at != Node && at.Get<RectClip>() is { Enabled: true } clip && !clip.Rect.Covers(pixel);
            if (clipped || at.Get<OpacityGroup>() is { Enabled: true, Opacity: <= 0 })
                return false;
        }
        return true;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        active.Add(this);
        PointerEvents.Listen();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        active.Remove(this);
        PointerEvents.Forget(this);
    }

    protected override void OnCopied()
    {
        // Whoever listens to the template must not hear its copies.
        base.OnCopied();
        (Pressed, Released, Clicked, DragBegan, Dragged, DragEnded, Wheeled) = (null, null, null, null, null, null, null);
    }
}

enum PointerStep
{
    Press,
    Release,
    BeginDrag,
    Drag,
    EndDrag,
}
