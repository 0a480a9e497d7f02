namespace Tarvik.UI;

/// <summary>Places the active children of its node. It notices by itself when one of them, or its own size, has changed.</summary>
public abstract class LayoutGroup : LayoutKeeper
{
    protected readonly List<CanvasRect> children = [];

    public Padding Padding { get; set => Change(ref field, value); }
    public TextAnchor ChildAlignment { get; set => Change(ref field, value); } = TextAnchor.UpperLeft;

    /// <summary>What it asks of a group around it; below 0, nothing.</summary>
    public Vector2 MinSize { get; private set; } = new(-1);

    /// <inheritdoc cref="MinSize"/>
    public Vector2 PreferredSize { get; private set; } = new(-1);

    public virtual void CalculateLayoutInputHorizontal()
    {
        children.Clear();
        foreach (var child in Node.Children)
        {
            if (child.Active && child.Get<CanvasRect>() is { } rect && child.Get<IgnoreLayout>() is not { Enabled: true })
                children.Add(rect);
        }
    }

    public virtual void CalculateLayoutInputVertical()
    {
    }

    protected void SetDirty()
    {
        if (Active)
            Layouts.Mark(Rect);
    }

    protected void Change<T>(ref T held, T value)
    {
        if (EqualityComparer<T>.Default.Equals(held, value))
            return;
        held = value;
        SetDirty();
    }

    /// <summary>0 for the start of an axis, 1 for its end.</summary>
    protected float AlignmentOn(int axis) => (axis == 0 ? (int)ChildAlignment % 3 : (int)ChildAlignment / 3) / 2f;

    /// <summary>Where things that need so much room together begin, from the container's left or upper edge.</summary>
    protected float StartOffset(int axis, float required) =>
        Padding.Before(axis) + (Rect.AreaSize[axis] - required - Padding.Both(axis)) * AlignmentOn(axis);

    protected void SetInput(int axis, float min, float preferred)
    {
        Vector2 least = MinSize, wanted = PreferredSize;
        (least[axis], wanted[axis]) = (min, preferred);
        (MinSize, PreferredSize) = (least, wanted);
    }

    /// <summary>At a distance from the container's left or upper edge, on request with a size.</summary>
    protected static void Place(CanvasRect child, int axis, float at, float? size = null)
    {
        Vector2 min = child.AnchorMin, max = child.AnchorMax, position = child.Position;
        float extent = size ?? child.AreaSize[axis];
        min[axis] = max[axis] = axis;
        (child.AnchorMin, child.AnchorMax) = (min, max);
        child.Resize(axis, extent);
        position[axis] = axis == 0 ? at + extent * child.Pivot.X : -at - extent * (1 - child.Pivot.Y);
        child.Position = position;
    }

    protected override int State()
    {
        var state = new HashCode();
        state.Add(Rect.AreaSize);
        foreach (var child in Node.Children)
        {
            if (!child.Active || child.Get<CanvasRect>() is not { } rect)
                continue;
            state.Add(child.Id);
            state.Add(rect.AreaSize);
        }
        return state.ToHashCode();
    }
}
