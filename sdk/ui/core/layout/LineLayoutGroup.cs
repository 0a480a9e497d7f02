/*
 * Adds up sizes and gaps to find where the line starts, then steps along its own axis; across it,
 * each child is aligned by itself.
 */
namespace Tarvik.UI;

/// <summary>One child after the other. Each keeps its size.</summary>
public abstract class LineLayoutGroup(int axis) : LayoutGroup
{
    public float Spacing { get; set => Change(ref field, value); }

    public override void SetLayoutHorizontal() => Arrange(0);
    public override void SetLayoutVertical() => Arrange(1);

    void Arrange(int along)
    {
        float needed = Math.Max(0, children.Count - 1) * Spacing;
        foreach (var child in children)
            needed += child.AreaSize[along];

        // Three children of 50 with a spacing of 10 need 170, and lie 0, 60 and 120 from here.
        float at = StartOffset(along, needed);
        foreach (var child in children)
        {
            float size = child.AreaSize[along];
            Place(child, along, along == axis ? at : StartOffset(along, size));
            at += size + Spacing;
        }
    }
}

public sealed class HorizontalLayoutGroup() : LineLayoutGroup(0);

public sealed class VerticalLayoutGroup() : LineLayoutGroup(1);
