namespace Tarvik.UI;

/// <summary>
/// Where elements are on the screen, whatever branches of the tree they sit in: all measures are in the space of the root canvas. Shifts
/// are for an element's own position.
/// </summary>
public static partial class UIExtensions
{
    static readonly Func<float, float>[] clampedCurves =
    [
        Engine.Ease.Linear, Engine.Ease.InQuad, Engine.Ease.OutQuad, Engine.Ease.InOutQuad, Engine.Ease.InCubic, Engine.Ease.OutCubic,
        Engine.Ease.InOutCubic, Engine.Ease.InQuart, Engine.Ease.OutQuart, Engine.Ease.InOutQuart, Engine.Ease.InQuint,
        Engine.Ease.OutQuint, Engine.Ease.InOutQuint, Engine.Ease.InExpo, Engine.Ease.OutExpo, Engine.Ease.InOutExpo, Engine.Ease.InSine,
        Engine.Ease.OutSine, Engine.Ease.InOutSine, Engine.Ease.InBack, Engine.Ease.OutBack, Engine.Ease.InOutBack,
    ];

    public static Vector2 GetAnchoredPositionRelativeToCanvas(this CanvasRect rect) =>
        RootCanvas(rect) is { } canvas ? rect.PointIn(canvas, Vector2.Zero) : rect.Position;

    /// <summary>The position that puts its pivot at a point of the canvas.</summary>
    public static Vector2 CanvasToAnchoredPosition(this CanvasRect rect, Vector2 canvasPos) =>
        canvasPos + rect.Position - rect.GetAnchoredPositionRelativeToCanvas();

    /// <summary>The position that puts its pivot on the target's.</summary>
    public static Vector2 GetAnchoredPosRelativeTo(this CanvasRect rect, CanvasRect target) =>
        rect.CanvasToAnchoredPosition(target.GetAnchoredPositionRelativeToCanvas());

    public static Vector2 GetAnchoredPosCenterInCanvas(this CanvasRect rect)
    {
        var bounds = rect.GetRectBoundsInCanvas();
        return new Vector2(bounds.xMin + bounds.xMax, bounds.yMin + bounds.yMax) / 2;
    }

    /// <param name="useScale">Its own; those of its parents don't count.</param>
    /// <param name="alterAnchoredPos">Measures it as if it stood there.</param>
    public static RectBoundsCoordinate GetRectBoundsInCanvas(
        this CanvasRect rectTransform, bool useScale = true, Vector2? alterAnchoredPos = null)
    {
        var pivot = rectTransform.GetAnchoredPositionRelativeToCanvas();
        pivot += (alterAnchoredPos ?? rectTransform.Position) - rectTransform.Position;
        var scale = useScale ? rectTransform.Scale : Vector2.One;
        Vector2 min = pivot + scale * rectTransform.Area.Min, max = pivot + scale * rectTransform.Area.Max;
        return new RectBoundsCoordinate(min.X, min.Y, max.X, max.Y);
    }

    /// <summary>None when it lies under no canvas.</summary>
    public static RectBoundsCoordinate? GetRectBoundsOfCanvas(this CanvasRect rect) =>
        RootCanvas(rect)?.GetRectBoundsInCanvas(useScale: false);

    /// <summary>
    /// The shift that brings it inside the boundary, by default the screen. What is larger lies at the right or upper edge.
    /// </summary>
    public static Vector2 GetClampDeltaAnchorPosition(
        this CanvasRect rect, CanvasRect? boundaryRect = null, bool useScale = true, Vector2? alterAnchoredPos = null)
    {
        if (BoundaryOf(rect, boundaryRect) is not { } outer)
            return Vector2.Zero;
        var own = rect.GetRectBoundsInCanvas(useScale, alterAnchoredPos);
        return new Vector2(Shift(own.xMin, own.xMax, outer.xMin, outer.xMax), Shift(own.yMin, own.yMax, outer.yMin, outer.yMax));

        static float Shift(float min, float max, float outerMin, float outerMax) =>
            max > outerMax ? outerMax - max : min < outerMin ? outerMin - min : 0;
    }

    /// <summary>The shift that takes it just out of the boundary, and as much further as the offset says.</summary>
    public static Vector2 GetOffscreenDeltaAnchorPosition(
        this CanvasRect rect, Vector2 direction, Vector2 offset = default, CanvasRect? boundaryRect = null, bool useScale = true)
    {
        if (BoundaryOf(rect, boundaryRect) is not { } outer)
            return Vector2.Zero;
        var own = rect.GetRectBoundsInCanvas(useScale);
        return offset + new Vector2(
            Shift(direction.X, own.xMin, own.xMax, outer.xMin, outer.xMax), Shift(direction.Y, own.yMin, own.yMax, outer.yMin, outer.yMax));

        static float Shift(float direction, float min, float max, float outerMin, float outerMax) =>
            direction > 0 ? outerMax - min : direction < 0 ? outerMin - max : 0;
    }

    public static void ClampBoundary(this CanvasRect rect, CanvasRect? boundaryRect = null, bool useScale = true) =>
        rect.Position += rect.GetClampDeltaAnchorPosition(boundaryRect, useScale);

    public static void ClampHorizontalBoundary(this CanvasRect rect, CanvasRect? boundaryRect = null, bool useScale = true) =>
        rect.Position += rect.GetClampDeltaAnchorPosition(boundaryRect, useScale) * Vector2.UnitX;

    public static void ClampVerticalBoundary(this CanvasRect rect, CanvasRect? boundaryRect = null) =>
        rect.Position += rect.GetClampDeltaAnchorPosition(boundaryRect) * Vector2.UnitY;

    public static string? InColor(this string? content, Colour color)
    {
        if (string.IsNullOrEmpty(content))
            return content;
        string digits = Convert.ToHexString(
            [Colour.ToByte(color.R), Colour.ToByte(color.G), Colour.ToByte(color.B), Colour.ToByte(color.A)]);
        return $"<color=#{digits}>{content}</color>";
    }

    /// <summary>Also makes the gradient known to all texts.</summary>
    public static string? InColor(this string? content, TextGradient? gradient)
    {
        if (string.IsNullOrEmpty(content) || gradient == null)
            return content;
        gradient.Register();
        return $"<gradient=\"{gradient.Name}\">{content}</gradient>";
    }

    /// <summary>The number by which texts look up what a tag names; upper and lower case are alike.</summary>
    public static int GetTagValueHashCode(string value) => TextGradient.HashOf(value);

    public static void SetAlpha(this Graphic? graphic, float alpha)
    {
        if (graphic.Exists())
            graphic.Colour = graphic.Colour.WithAlpha(alpha);
    }

    /// <summary>The curve at a time that is held to 0..1.</summary>
    public static float Ease(float t, ClampEase e) =>
        (uint)e < (uint)clampedCurves.Length ? clampedCurves[(int)e](Maths.Clamp01(t)) : Maths.Clamp01(t);

    /// <summary>The highest canvas above it, or on it.</summary>
    internal static CanvasRect? RootCanvas(CanvasRect rect)
    {
        CanvasRect? root = null;
        for (var at = rect.Alive ? rect.Node : null; at != null; at = at.Parent)
            root = at.Get<Canvas>()?.Rect ?? root;
        return root;
    }

    static RectBoundsCoordinate? BoundaryOf(CanvasRect rect, CanvasRect? boundary) =>
        boundary.Exists() ? boundary.GetRectBoundsInCanvas() : rect.GetRectBoundsOfCanvas();
}
