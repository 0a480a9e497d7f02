namespace Tarvik.UI;

/// <summary>
/// Keeps an element's width and height within limits. One that is stretched with its parent keeps its margins as long as the limits allow
/// it, and then shrinks or grows around its pivot.
/// </summary>
public sealed class RectTransformSizeLimit : LayoutKeeper
{
    public bool _limitWidth, _limitHeight;
    public float _minWidth, _maxWidth = float.PositiveInfinity, _minHeight, _maxHeight = float.PositiveInfinity;

    /// <summary>The margins of a stretched element.</summary>
    public float _left, _right, _top, _bottom;

    /// <summary>Takes the margins that it is laid out with.</summary>
    public void Reset()
    {
        (_left, _bottom) = (Rect.OffsetMin.X, Rect.OffsetMin.Y);
        (_right, _top) = (-Rect.OffsetMax.X, -Rect.OffsetMax.Y);
    }

    public override void SetLayoutHorizontal()
    {
        if (_limitWidth)
            Limit(0, _left, _right, _minWidth, _maxWidth);
    }

    public override void SetLayoutVertical()
    {
        if (_limitHeight)
            Limit(1, _bottom, _top, _minHeight, _maxHeight);
    }

    protected override int State() => Rect.AreaSize.GetHashCode();

    /// <summary>Where the limits cross, the lower one holds.</summary>
    static float Clamped(float size, float min, float max) => MathF.Max(min, MathF.Min(max, size));

    void Limit(int axis, float near, float far, float min, float max)
    {
        if (Maths.Alike(Rect.AnchorMin[axis], Rect.AnchorMax[axis]))
        {
            float size = Rect.AreaSize[axis], held = Clamped(size, min, max);
            if (!Maths.Alike(size, held))
                Rect.Resize(axis, held);
            return;
        }
        if (Rect.Parent is not { } parent)
            return;

        float available = (Rect.AnchorMax[axis] - Rect.AnchorMin[axis]) * parent.AreaSize[axis] - near - far;
        float surplus = available - Clamped(available, min, max), pivot = Rect.Pivot[axis];
        if (!Maths.Alike(surplus, 0))
            (near, far) = (near + surplus * pivot, far + surplus * (1 - pivot));
        Vector2 beyond = Rect.Size, position = Rect.Position;
        (beyond[axis], position[axis]) = (-(near + far), near * (1 - pivot) - far * pivot);
        (Rect.Size, Rect.Position) = (beyond, position);
    }
}
