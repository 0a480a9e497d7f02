namespace Engine;

/// <summary>A component of a canvas's tree. Whenever one changes, its canvas is told; a canvas that hears nothing does nothing.</summary>
public abstract class CanvasPart : Component
{
    CanvasRect? rect;

    /// <summary>The rectangle on the same node; one is added if there is none.</summary>
    public CanvasRect Rect
    {
        get
        {
            if (Alive && !rect.Exists())
                rect = Node.GetOrAdd<CanvasRect>();
            return rect ??= new CanvasRect();
        }
    }

    protected override void OnCreated() => _ = Rect;
    protected override void OnEnabled() => Rearrange();
    protected override void OnDisabled() => Rearrange();
    protected override void OnCopied() => rect = null;

    private protected void Change<T>(ref T held, T value)
    {
        if (EqualityComparer<T>.Default.Equals(held, value))
            return;
        held = value;
        if (Active)
            Rearrange();
    }

    private protected void Rearrange()
    {
        for (var above = Node; above != null; above = above.Parent)
            above.Get<Canvas>()?.MarkStale();
    }
}
