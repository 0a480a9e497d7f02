/*
 * Gives each child the size of one cell and finds its column and row from its index, with the
 * horizontal pass setting x and the vertical pass y.
 */
namespace Tarvik.UI;

/// <summary>Rows of equal cells, from the upper left.</summary>
public sealed class GridLayoutGroup : LayoutGroup
{
    public Vector2 CellSize { get; set => Change(ref field, value); } = new(100);
    public Vector2 Spacing { get; set => Change(ref field, value); }

    /// <summary>Cells in a row.</summary>
    public int ConstraintCount { get; set => Change(ref field, value); } = 2;

    public override void SetLayoutHorizontal() => Arrange(0);
    public override void SetLayoutVertical() => Arrange(1);

    void Arrange(int axis)
    {
        int columns = Math.Clamp(children.Count, 1, Math.Max(1, ConstraintCount));
        // Rounds up, so 5 children in 2 columns make (5 + 1) / 2 = 3 rows; columns is at least 1
        // even for an empty group.
        int lines = axis == 0 ? columns : (children.Count + columns - 1) / columns;
        float step = CellSize[axis] + Spacing[axis], start = StartOffset(axis, step * lines - Spacing[axis]);
        for (int i = 0; i < children.Count; i++)
            Place(children[i], axis, start + step * (axis == 0 ? i % columns : i / columns), CellSize[axis]);
    }
}
