namespace Tarvik.UI;

// Darkens the screen but for a few elements, and lets nothing else take presses. There is one highlight at a time.
public static partial class UIExtensions
{
    static Node? _activeHighlight;

    public static void Highlight(
        CanvasRect? target, float darkAlpha = 0.85f, int sortingOrder = 30000, float fadeDuration = 0.2f,
        bool dismissOnClickBackground = false, Action? onDismiss = null) =>
        Highlight([target], darkAlpha, sortingOrder, fadeDuration, dismissOnClickBackground, onDismiss);

    /// <param name="targets">They show over the dark in the order in which they are drawn.</param>
    /// <param name="darkAlpha">How dark it gets.</param>
    /// <param name="sortingOrder">The dark's own; the targets lie right above.</param>
    /// <param name="fadeDuration">In real seconds.</param>
    /// <param name="dismissOnClickBackground">Any tap ends it, also one on a target.</param>
    /// <param name="onDismiss">After such a tap.</param>
    public static void Highlight(
        IReadOnlyList<CanvasRect?>? targets, float darkAlpha = 0.85f, int sortingOrder = 30000, float fadeDuration = 0.2f,
        bool dismissOnClickBackground = false, Action? onDismiss = null)
    {
        var roots = targets?.Select(static target => target.Exists() ? RootCanvas(target) : null) ?? [];
        if (roots.FirstOrDefault(static root => root != null) is not { } host)
            return;
        ClearHighlight();

        var overlay = StretchFull("HighlightOverlay", host.Node, sortingOrder);
        overlay.Node.Add(new Picture { Colour = Colour.Black.WithAlpha(darkAlpha) });
        var group = overlay.Node.Add<CanvasGroup>();
        overlay.Node.Add<HighlightHandle>().Setup(targets!, group, sortingOrder + 1, fadeDuration);
        if (dismissOnClickBackground)
            AddDismissCatcher(overlay, sortingOrder + targets!.Count + 1, onDismiss);
        _activeHighlight = overlay.Node;
    }

    public static void ClearHighlight() => ClearHighlight(_activeHighlight);

    public static void ClearHighlight(Node? overlay)
    {
        if (!overlay.Exists())
            return;
        if (overlay == _activeHighlight)
            _activeHighlight = null;
        if (overlay.Get<HighlightHandle>() is { } handle)
            handle.FadeOutAndDestroy();
        else
            overlay.Destroy();
    }

    /// <summary>Over all of its parent, taking every press.</summary>
    static CanvasRect StretchFull(string name, Node parent, int order)
    {
        var rect = CanvasRect.Create(name, parent);
        (rect.AnchorMin, rect.AnchorMax, rect.Size) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        rect.Node.Add(new Canvas { SortOrder = order });
        rect.Node.Add<PointerTarget>();
        return rect;
    }

    static void AddDismissCatcher(CanvasRect overlay, int order, Action? onDismiss)
    {
        var catcher = StretchFull("HighlightDismissCatcher", overlay.Node, order);
        catcher.Node.Get<PointerTarget>()!.Clicked += () =>
        {
            ClearHighlight();
            onDismiss?.Invoke();
        };
    }
}
