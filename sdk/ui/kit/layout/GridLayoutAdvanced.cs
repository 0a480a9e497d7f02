/*
 * Lays out children in rows of limited length, each row starting where its own width and the
 * alignment put it. The horizontal input pass refreshes the row metrics and the vertical one
 * reuses them, so it has to come second. Either layout pass arranges both axes: it finds the cell
 * size, measures the rows, places the children, and fits the container if its size could not be
 * told beforehand. The metrics and _rowHeights carry results between these steps.
 */
namespace Tarvik.UI;

/// <summary>Rows of cells, each row aligned for itself: a short one can lie in the middle, or come first.</summary>
public sealed class GridLayoutAdvanced : LayoutGroup
{
    public int _maxCellsPerRow = 3;

    /// <summary>Between cells, and between rows.</summary>
    public Vector2 _spacing;

    /// <summary>Added to where every row and the first row begin.</summary>
    public Vector2 _offset;

    /// <summary>The short row is the first.</summary>
    public bool _invertLayout;

    /// <summary>The container is as large as its content, and no smaller than a least size.</summary>
    public bool _contentSizeFitterHorizontal, _contentSizeFitterVertical;

    public Vector2 _minContentSize;

    /// <summary>The cells fill the container.</summary>
    public bool _childSizeFitterHorizontal = true, _childSizeFitterVertical = true;

    /// <summary>Once stood for both of them.</summary>
    public bool _childSizeFitter;

    public bool _limitMaxCellSize;
    public Vector2 _maxCellSize = new(200);
    public bool _customizeFixedCellSize = true;
    public Vector2 _fixedCellSize = new(100);

    List<float> _rowHeights = [];
    int _cellsPerRow, _rows, _remain;

    public int CellsPerRow => _cellsPerRow;
    public int MaxCellsPerRow => _maxCellsPerRow;

    bool FitsChildren => _childSizeFitterHorizontal || _childSizeFitterVertical;
    /// <summary>
    /// With fixed cells that don't stretch, the content size follows from counts alone, so Prefit
    /// can size the container before any child is placed.
    /// </summary>
    bool IsPrefitted => _customizeFixedCellSize && !FitsChildren;
    bool SetsWidths => _customizeFixedCellSize || _childSizeFitterHorizontal;
    bool SetsHeights => _customizeFixedCellSize || _childSizeFitterVertical;

    public void SetMaxCellsPerRow(int cells)
    {
        cells = Math.Max(1, cells);
        if (cells == _maxCellsPerRow)
            return;
        _maxCellsPerRow = cells;
        SetDirty();
    }

    /// <summary>After its settings were changed.</summary>
    public void OnValidate()
    {
        // Carries the older single switch over to the two separate ones, then clears it so that
        // this happens once and later choices stand.
        if (_childSizeFitter && !FitsChildren)
            (_childSizeFitterHorizontal, _childSizeFitterVertical, _childSizeFitter) = (true, true, false);
        Layouts.Rebuild(Rect);
    }

    public override void CalculateLayoutInputHorizontal()
    {
        base.CalculateLayoutInputHorizontal();
        RefreshGridMetrics();
        if (_contentSizeFitterHorizontal)
            Prefit(0, _cellsPerRow);
    }

    public override void CalculateLayoutInputVertical()
    {
        if (_contentSizeFitterVertical)
            Prefit(1, _rows);
    }

    public override void SetLayoutHorizontal() => Arrange();
    public override void SetLayoutVertical() => Arrange();

    protected override void OnCopied()
    {
        base.OnCopied();
        // A list of its own keeps the copy's row heights apart from those of its source.
        _rowHeights = [];
    }

    void Prefit(int axis, int cells)
    {
        if (!IsPrefitted || children.Count == 0)
            return;
        // Three cells of 100 with a spacing of 10 and 20 of padding in all need 20 + 300 + 20 =
        // 340.
        float size = Padding.Both(axis) + cells * _fixedCellSize[axis] + (cells - 1) * _spacing[axis];
        size = MathF.Max(size, _minContentSize[axis]);
        SetInput(axis, size, size);
        Rect.Resize(axis, size);
    }

    void RefreshGridMetrics()
    {
        // The field can be set directly, and a value below 1 would make the divisions by cells per
        // row fail.
        _maxCellsPerRow = Math.Max(1, _maxCellsPerRow);
        int count = children.Count;
        _cellsPerRow = Math.Clamp(count, 1, _maxCellsPerRow);
        // Rounds up: 7 children at 3 a row give 3 rows with 1 left over. With 6 there are 2 rows
        // and _remain is 3, so a full last row counts as its own remainder.
        _rows = (count + _cellsPerRow - 1) / _cellsPerRow;
        _remain = count == 0 ? 0 : count - (_rows - 1) * _cellsPerRow;
    }

    /// <summary>
    /// The short row is the first when inverted and the last otherwise.
    /// </summary>
    int GetCellsInRow(int row) => row == (_invertLayout ? 0 : _rows - 1) ? _remain : _cellsPerRow;

    /// <summary>
    /// Inverted, the rows after the first begin behind the short one: with 7 children at 3 a row,
    /// row 0 holds index 0, row 1 starts at 1 and row 2 at 4.
    /// </summary>
    int GetIndex(int row, int column) => column + (!_invertLayout || row == 0 ? row * _cellsPerRow : _remain + (row - 1) * _cellsPerRow);

    /// <summary>At which the cells fill the container.</summary>
    Vector2 CalculateCellSize()
    {
        var gaps = new Vector2(_cellsPerRow - 1, _rows - 1);
        var padding = new Vector2(Padding.Both(0), Padding.Both(1));
        // A width of 320 less 20 of padding and two gaps of 15 leaves 270, or 90 for each of 3
        // cells. The divisor for rows is kept at 1 or more.
        var size = (Rect.AreaSize - padding - _spacing * gaps) / new Vector2(_cellsPerRow, Math.Max(1, _rows));
        if (_limitMaxCellSize && _childSizeFitterHorizontal && _maxCellSize.X > 0)
            size.X = MathF.Min(size.X, _maxCellSize.X);
        if (_limitMaxCellSize && _childSizeFitterVertical && _maxCellSize.Y > 0)
            size.Y = MathF.Min(size.Y, _maxCellSize.Y);
        return size;
    }

    void Arrange()
    {
        if (children.Count == 0)
            return;
        RefreshGridMetrics();
        var fitted = CalculateCellSize();
        var cell = _customizeFixedCellSize ? _fixedCellSize : children[0].AreaSize;
        // Null for an axis means that neither a fixed size nor stretching applies to it.
        ArrangeGrid(
            SetsWidths ? _childSizeFitterHorizontal ? fitted.X : cell.X : null,
            SetsHeights ? _childSizeFitterVertical ? fitted.Y : cell.Y : null);
        if (!IsPrefitted)
            FitContentSize();
    }

    /// <summary>Where no width or height is given, each child keeps its own.</summary>
    void ArrangeGrid(float? width, float? height)
    {
        // ComputeRowHeights must run before the loop: besides the total that sets the start, it
        // fills _rowHeights, which the loop reads.
        float y = StartOffset(1, ComputeRowHeights(height)) + _offset.Y;
        for (int row = 0; row < _rows; row++)
        {
            float x = StartOffset(0, GetRowContentWidth(row, width)) + _offset.X;
            for (int column = 0; column < GetCellsInRow(row); column++)
            {
                var child = children[GetIndex(row, column)];
                Place(child, 0, x, width);
                // Aligns a child within its row: one 60 high in a row of 100 has 40 to spare, and
                // an alignment of 0.5 moves it 20 along.
                float room = MathF.Max(0, _rowHeights[row] - (height ?? child.AreaSize.Y));
                Place(child, 1, y + AlignmentOn(1) * room, height);
                // Comes after both axes are placed, because the elements below take their share of
                // the size the child has now.
                MatchParentSizeRatio.UpdateAllUnder(child.Node);
                // Reads the width after Place, so a width that was just given counts.
                x += child.AreaSize.X + _spacing.X;
            }
            y += _rowHeights[row] + _spacing.Y;
        }
    }

    float ComputeRowHeights(float? height)
    {
        // Rebuilt on each call; a given height is used for the whole row and the children aren't
        // measured.
        _rowHeights.Clear();
        float sum = MathF.Max(0, _rows - 1) * _spacing.Y;
        for (int row = 0; row < _rows; row++)
        {
            float highest = height ?? 0;
            for (int column = 0; column < GetCellsInRow(row) && height == null; column++)
                highest = MathF.Max(highest, children[GetIndex(row, column)].AreaSize.Y);
            _rowHeights.Add(highest);
            sum += highest;
        }
        return sum;
    }

    float GetRowContentWidth(int row, float? width)
    {
        int cells = GetCellsInRow(row);
        float sum = Math.Max(0, cells - 1) * _spacing.X;
        for (int column = 0; column < cells; column++)
            sum += width ?? children[GetIndex(row, column)].AreaSize.X;
        return sum;
    }

    void FitContentSize()
    {
        // Measures the children at the sizes they have after placement, which is why this follows
        // ArrangeGrid.
        var before = Rect.AreaSize;
        if (_contentSizeFitterHorizontal)
        {
            float widest = Enumerable.Range(0, _rows).Max(row => GetRowContentWidth(row, null));
            Rect.Resize(0, MathF.Max(widest + Padding.Both(0), _minContentSize.X));
        }
        if (_contentSizeFitterVertical)
            Rect.Resize(1, MathF.Max(ComputeRowHeights(null) + Padding.Both(1), _minContentSize.Y));
        // A container that changed size needs another pass, since starts and stretched cells
        // depend on it. The tolerance keeps rounding from asking for passes without end.
        if (Vector2.Distance(before, Rect.AreaSize) > 0.01f)
            SetDirty();
    }
}
