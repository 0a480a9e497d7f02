namespace Tarvik.UI;

/// <summary>Keeps a strip in a list that scrolls sideways as wide as from the content's left edge to the window's right one.</summary>
public sealed class StretchRightToViewport : CanvasPart
{
    public ScrollRect? _scrollRect;

    /// <summary>Unless it is set, its own rectangle.</summary>
    public CanvasRect? _target;

    CanvasRect Target => _target.IfAlive() ?? Rect;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        (Target.AnchorMin, Target.AnchorMax) = (Target.AnchorMin with { X = 0 }, Target.AnchorMax with { X = 0 });
        Target.Pivot = Target.Pivot with { X = 0 };
        _scrollRect.IfAlive()?.ValueChanged += OnScrolled;
        Stretch();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _scrollRect.IfAlive()?.ValueChanged -= OnScrolled;
    }

    void OnScrolled(Vector2 position) => Stretch();

    void Stretch()
    {
        if (_scrollRect.IfAlive()?.Content is not { Alive: true } content)
            return;
        Target.Size = Target.Size with { X = MathF.Max(0, _scrollRect!.View.AreaSize.X - content.Position.X) };
        Target.Position = Target.Position with { X = 0 };
    }
}
