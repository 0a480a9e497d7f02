namespace Tarvik.UI;

public enum LayoutType
{
    Horizontal,
    Vertical,
    Grid,
}

public enum HorizontalDirection
{
    LeftToRight,
    RightToLeft,
}

public enum VerticalDirection
{
    TopToBottom,
    BottomToTop,
}

/// <summary>
/// A list of any length with no more objects than fit in its window and a few lines around it. What leaves the window is bound again to the
/// data that enters it. A line is one step along the way that the list scrolls: an item, or a row of a grid.
/// </summary>
public sealed partial class RecycleScrollView : Component
{
    public ScrollRect? _scrollRect;

    /// <summary>Its templates sit under the scroll view's content.</summary>
    public PoolHandler? _pool;

    public LayoutType _layout;
    public HorizontalDirection _horizontalDirection;
    public VerticalDirection _verticalDirection;

    /// <summary>Otherwise a flat list asks for each item's size, or measures its template.</summary>
    public bool _fixedCellSize = true;

    public Vector2 _cellSize = new(200);
    public float _spacing;
    public Vector2 _gridSpacing;

    /// <summary>Lines that are kept before and after the visible ones.</summary>
    public int _buffer = 2;

    /// <summary>A list shorter than its window lies in the window's middle.</summary>
    public bool _centerWhenFits;

    public Padding _padding;

    /// <summary>The way that a grid scrolls: 0 across, 1 down.</summary>
    public int _gridScrollAxis = 1;

    /// <summary>Cells in a grid's line.</summary>
    public int _maxCellsPerRow = 2;

    Action<int, Node>? _onBind;
    Func<int, float>? _mainSizeProvider;
    Func<int, string?>? _keySelector;
    int _count;
    Routine? _scrollRoutine;
    bool _hooked;

    /// <summary>The lists below hold, for items of different sizes, where each begins and how long it is.</summary>
    float[]? _starts;

    float[]? _sizes;
    float _body, _minMain = 1, _autoMain = -1;

    public bool IsHorizontal => MainAxis == 0;
    public float ItemMainSize => MainSize;
    public float MainSpacingValue => MainSpacing;

    int MainAxis => _layout == LayoutType.Grid ? _gridScrollAxis : (int)_layout;
    int CrossAxis => 1 - MainAxis;
    bool IsGrid => _layout == LayoutType.Grid;
    bool Keyed => _keySelector != null;
    bool Variable => !IsGrid && !_fixedCellSize && _mainSizeProvider != null;

    bool ReverseMain => IsHorizontal
        ? _horizontalDirection == HorizontalDirection.RightToLeft
        : _verticalDirection == VerticalDirection.BottomToTop;

    float MainSize => _fixedCellSize ? _cellSize[MainAxis] : AutoMain;
    float MainSpacing => IsGrid ? _gridSpacing[MainAxis] : _spacing;
    float CrossSpacing => IsGrid ? _gridSpacing[CrossAxis] : 0;
    float Step => MainSize + MainSpacing;
    int Cols => IsGrid ? Math.Max(1, _maxCellsPerRow) : 1;
    int Lines => (_count + Cols - 1) / Cols;
    float MainStart => _padding.Before(MainAxis);
    float MainPadding => _padding.Both(MainAxis);
    CanvasRect? Content => _scrollRect.IfAlive()?.Content.IfAlive();
    float ViewportMain => _scrollRect.IfAlive()?.View.AreaSize[MainAxis] ?? 0;
    float BodyMain => Variable ? _body : Lines < 1 ? 0 : Step * Lines - MainSpacing;

    float ScrollOffset
    {
        get => Content is { } content ? IsHorizontal ? -content.Position.X : content.Position.Y : 0;
        set
        {
            if (Content is { } content)
                content.Position = IsHorizontal ? content.Position with { X = -value } : content.Position with { Y = value };
        }
    }

    /// <summary>The template's own measure, taken once.</summary>
    float AutoMain
    {
        get
        {
            if (_autoMain > 0)
                return _autoMain;
            float measured = _pool.IfAlive()?.GetPrefab("").IfAlive()?.Get<CanvasRect>() is { } template
                ? template.AreaSize[MainAxis] is > 0 and var size ? size : template.Size[MainAxis]
                : 0;
            return _autoMain = measured > 0 ? measured : _cellSize[MainAxis];
        }
    }

    public void Init(int count, Action<int, Node> onBind, Func<int, float>? mainSizeProvider = null) =>
        Init(count, onBind, null, mainSizeProvider);

    /// <param name="keySelector">The template of each item; the items of each are recycled apart.</param>
    public void Init(int count, Action<int, Node> onBind, Func<int, string?>? keySelector, Func<int, float>? mainSizeProvider = null)
    {
        (_onBind, _keySelector, _mainSizeProvider, _autoMain) = (onBind, keySelector, mainSizeProvider, -1);
        if (!_hooked && _scrollRect.Exists())
        {
            _scrollRect.ValueChanged += _ => Refresh();
            _hooked = true;
        }
        if (Content is { } content)
        {
            (content.AnchorMin, content.AnchorMax, content.Pivot) = IsHorizontal
                ? (Vector2.Zero, Vector2.UnitY, new Vector2(0, 0.5f))
                : (Vector2.UnitY, Vector2.One, new Vector2(0.5f, 1));
        }
        ScrollOffset = 0;
        SetCount(count);
    }

    public void SetCount(int count)
    {
        _count = Math.Max(0, count);
        Layouts.RebuildMarked();
        MeasureItems();
        if (Content is { } content)
        {
            Vector2 size = default;
            size[MainAxis] = MathF.Max(0, BodyMain + MainPadding);
            content.Size = size;
        }
        if (Keyed)
            RecycleAll();
        else
            FillPool();
        Refresh();
    }

    public void SetScrollEnabled(bool on)
    {
        if (!_scrollRect.Exists())
            return;
        if (IsHorizontal)
            _scrollRect.Horizontal = on;
        else
            _scrollRect.Vertical = on;
    }

    protected override void OnCopied()
    {
        (_onBind, _keySelector, _mainSizeProvider, _scrollRoutine, _hooked, _slotIndex) = (null, null, null, null, false, null);
        (_activeByIndex, _freeByKey, _keyOf, _removeBuffer) = ([], [], [], []);
    }

    void MeasureItems()
    {
        (_starts, _sizes) = (null, null);
        if (!Variable)
            return;
        (_starts, _sizes, _minMain) = (new float[_count + 1], new float[_count], float.MaxValue);
        float sum = 0;
        for (int i = 0; i < _count; i++)
        {
            float size = MathF.Max(0, _mainSizeProvider!(i));
            (_sizes[i], _starts[i], _minMain) = (size, sum, MathF.Min(_minMain, size));
            sum += size + MainSpacing;
        }
        _starts[_count] = sum;
        _body = _count == 0 ? 0 : sum - MainSpacing;
        if (_minMain is <= 0 or float.MaxValue)
            _minMain = 1;
    }
}
