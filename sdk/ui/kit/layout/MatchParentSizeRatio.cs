namespace Tarvik.UI;

/// <summary>Keeps an element at a share of its parent's size. An axis at 0 is left alone.</summary>
public sealed class MatchParentSizeRatio : CanvasPart
{
    public Vector2 sizeRatio = Vector2.One;

    /// <summary>Those below it follow.</summary>
    public bool applyForChildren;

    public static void UpdateAllUnder(Node node)
    {
        foreach (var match in node.AllUnder<MatchParentSizeRatio>(inactiveToo: true))
            match.UpdateSize();
    }

    public void UpdateSize()
    {
        if (Rect.Parent is not { } parent)
            return;
        for (int axis = 0; axis < 2; axis++)
        {
            if (sizeRatio[axis] > 0)
                Rect.Resize(axis, parent.AreaSize[axis] * sizeRatio[axis]);
        }
        if (!applyForChildren)
            return;
        foreach (var child in Node.Children)
            UpdateAllUnder(child);
    }
}
