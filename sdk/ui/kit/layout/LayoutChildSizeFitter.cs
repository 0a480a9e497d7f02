namespace Tarvik.UI;

/// <summary>Gives the children of the layout group on its node the size at which they fill it.</summary>
public sealed class LayoutChildSizeFitter : CanvasPart
{
    /// <summary>Unless it is set, the one on the same node.</summary>
    public LayoutGroup? _layoutGroup;

    protected override void OnLateTick()
    {
        int count = 0;
        foreach (var child in Node.Children)
            count += child.ActiveInScene ? 1 : 0;
        if (count == 0 || (_layoutGroup.IfAlive() ?? Node.Get<LayoutGroup>()) is not { } group)
            return;

        var size = SizeIn(group, count);
        if (size.X <= 0 || size.Y <= 0)
            return;
        // Else the grid puts its own back before the picture.
        (group as GridLayoutGroup)?.CellSize = size;
        foreach (var child in Node.Children)
        {
            if (child.Get<CanvasRect>() is not { } rect)
                continue;
            if (Vector2.Distance(rect.AreaSize, size) >= 0.001f)
            {
                rect.Resize(0, size.X);
                rect.Resize(1, size.Y);
            }
            MatchParentSizeRatio.UpdateAllUnder(child);
        }
    }

    Vector2 SizeIn(LayoutGroup group, int count)
    {
        var inner = Rect.AreaSize - new Vector2(group.Padding.Both(0), group.Padding.Both(1));
        switch (group)
        {
            case GridLayoutGroup grid:
                int columns = Math.Max(1, grid.ConstraintCount), rows = (count + columns - 1) / columns;
                return (inner - grid.Spacing * new Vector2(columns - 1, rows - 1)) / new Vector2(columns, rows);
            case HorizontalLayoutGroup row:
                return inner with { X = (inner.X - row.Spacing * (count - 1)) / count };
            case VerticalLayoutGroup column:
                return inner with { Y = (inner.Y - column.Spacing * (count - 1)) / count };
            default:
                return Vector2.Zero;
        }
    }
}
