namespace Tarvik.UI;

/// <summary>Places its children like the dark squares of a chessboard.</summary>
public sealed class OffsetGridLayout : LayoutGroup
{
    /// <summary>Of which every other is used.</summary>
    public int _slotsPerRow = 5;

    public Vector2 _spacing;

    /// <summary>Otherwise every cell is as large as the first child.</summary>
    public bool _customizeFixedCellSize = true;

    public Vector2 _fixedCellSize = new(150, 200);

    /// <summary>Like the light squares.</summary>
    public bool _invertOffset;

    /// <summary>The container is as large as the grid.</summary>
    public bool _sizeFitter;

    Vector2 _cellSize;
    int _rows;

    public int Rows => _rows;

    public bool IsValidSlot(int slotIndex) => (slotIndex / _slotsPerRow + slotIndex % _slotsPerRow) % 2 == (_invertOffset ? 1 : 0);

    public override void SetLayoutHorizontal() => Arrange();
    public override void SetLayoutVertical() => Arrange();

    void Arrange()
    {
        if (children.Count == 0)
            return;
        _slotsPerRow = Math.Max(1, _slotsPerRow);
        _cellSize = _customizeFixedCellSize ? _fixedCellSize : children[0].AreaSize;
        _rows = NextSlots().Take(children.Count).Last() / _slotsPerRow + 1;

        Vector2 step = _cellSize + _spacing, needed = step * new Vector2(_slotsPerRow, _rows) - _spacing;
        var start = new Vector2(StartOffset(0, needed.X), StartOffset(1, needed.Y));
        foreach (var (child, slot) in children.Zip(NextSlots()))
        {
            Place(child, 0, start.X + step.X * (slot % _slotsPerRow), _cellSize.X);
            Place(child, 1, start.Y + step.Y * (slot / _slotsPerRow), _cellSize.Y);
        }
        if (!_sizeFitter)
            return;
        Rect.Resize(0, needed.X + Padding.Both(0));
        Rect.Resize(1, needed.Y + Padding.Both(1));
    }

    IEnumerable<int> NextSlots()
    {
        for (int slot = 0; ; slot++)
        {
            if (IsValidSlot(slot))
                yield return slot;
        }
    }
}
