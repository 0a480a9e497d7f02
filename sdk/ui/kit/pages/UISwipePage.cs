/*
 * Keeps a current page and eases the scroll view towards it. Swipes, dots, the timer and the
 * public methods all turn pages through ScrollToPage, which only sets the target, the dot and the
 * timer; OnTick does the moving. OnTick also calls SetUp when the content's children change, and
 * rests while a drag is on. Positions are shares of the whole scrolling way, from 0 to 1.
 */
namespace Tarvik.UI;

public enum SnapMode
{
    NearestPage,
    /// <summary>
    /// Goes at most one page from the current one, however far the drag went.
    /// </summary>
    Directional,
}

public enum AutoScrollAfterManualSwipeMode
{
    KeepDefault,
    Stop,
    UseCustomDelay,
}

/// <summary>
/// Turns a scroll view into pages, one for each active child of its content: swiped, tapped by their dots, or turned by themselves.
/// </summary>
public sealed partial class UISwipePage : CanvasPart
{
    /// <summary>Unless it is set, the one on the same node.</summary>
    public ScrollRect? scrollRect;

    public Node? uiLoading;
    public Toggle? dotPrefab;
    public Node? dotsContainer;
    public ToggleGroup? dotsGroup;
    public float itemSpacing = 200;
    public SnapMode snapMode = SnapMode.Directional;

    /// <summary>The share of the way that is left, in a second.</summary>
    public float snapSpeed = 15;

    /// <summary>The least share of the whole way that turns a page.</summary>
    public float swipeThreshold = 0.05f;

    public bool autoScroll;
    public float autoScrollDelay = 3;
    public AutoScrollAfterManualSwipeMode autoScrollAfterManualSwipe;
    public float autoScrollDelayAfterManualSwipe = 5;

    readonly List<Toggle> dots = [];
    readonly List<CanvasRect> pages = [];
    readonly List<float> _snapPositions = [];
    int _currentPage;

    /// <summary>A hash of the content's children when the pages were last laid out.</summary>
    int? laidOut;

    bool dragging, loading, _hasManualPageSwipe;
    float _targetPos, _autoScrollTimer, dragStart;
    PointerTarget? swiped;

    public int CurrentPage => _currentPage;
    public int PageCount => pages.Count;

    CanvasGroup? PagesGroup => scrollRect.IfAlive()?.Node.GetOrAdd<CanvasGroup>();

    /// <summary>Lays the pages out again, and shows the first.</summary>
    public void SetUp()
    {
        if (scrollRect.IfAlive()?.Content is not { Alive: true } content)
            return;
        RefreshLayout(scrollRect!, content);
        (_currentPage, _targetPos) = (0, 0);
        scrollRect!.HorizontalNormalizedPosition = 0;
        RefreshPagination();
        scrollRect.Enabled = pages.Count >= 2;
        _autoScrollTimer = autoScrollDelay;
        if (loading)
            HideLoading();
    }

    public void NextPage() => Turn(1);

    public void PreviousPage() => Turn(-1);

    public void ScrollToPage(int index)
    {
        if (pages.Count == 0)
            return;
        _currentPage = Math.Clamp(index, 0, pages.Count - 1);
        _targetPos = _snapPositions[_currentPage];
        if (_currentPage < dots.Count)
            dots[_currentPage].SetIsOnWithoutNotify(true);
        _autoScrollTimer = GetCurrentAutoScrollDelay();
    }

    public void StopAutoScroll() => autoScroll = false;

    /// <summary>
    /// The manual setting counts only after a swipe that changed the page, and until the component
    /// is enabled again. Stop leaves autoScroll on but gives a time so large that subtracting a
    /// frame's time doesn't change it.
    /// </summary>
    public float GetCurrentAutoScrollDelay() => !_hasManualPageSwipe ? autoScrollDelay : autoScrollAfterManualSwipe switch
    {
        AutoScrollAfterManualSwipeMode.Stop => float.MaxValue,
        AutoScrollAfterManualSwipeMode.UseCustomDelay => autoScrollDelayAfterManualSwipe,
        _ => autoScrollDelay,
    };

    public void ShowLoading() => SetLoading(true);

    public void HideLoading() => SetLoading(false);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        scrollRect = scrollRect.IfAlive() ?? Node.Get<ScrollRect>();
        dotsGroup = dotsGroup.IfAlive() ?? dotsContainer.IfAlive()?.GetOrAdd<ToggleGroup>();
        (_hasManualPageSwipe, _autoScrollTimer) = (false, autoScrollDelay);
        // Enabling again must not subscribe a second time, or each swipe would be handled twice.
        if (swiped.Exists() || !scrollRect.Exists())
            return;
        swiped = scrollRect.Node.GetOrAdd<PointerTarget>();
        swiped.DragBegan += _ => (dragging, dragStart) = (true, scrollRect.HorizontalNormalizedPosition);
        swiped.DragEnded += _ => EndSwipe();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // A drag cut off by disabling may not report its end, and OnTick would then stay at rest.
        dragging = false;
    }

    protected override void OnTick()
    {
        if (scrollRect.IfAlive()?.Content is not { Alive: true } content)
            return;
        // Order, identity and active state make up the hash, so adding, hiding or reordering a
        // page lays them out again. Sizes aren't in it: after a change of size alone, SetUp has to
        // be called.
        var children = new HashCode();
        foreach (var page in content.Node.Children)
            children.Add((page.Id, page.Active));
        int state = children.ToHashCode();
        // While loading, laidOut stays as it was, so a change made meanwhile is picked up on the
        // first tick after it.
        if (!loading && state != laidOut)
        {
            laidOut = state;
            SetUp();
        }
        if (pages.Count < 2 || dragging)
            return;

        float position = scrollRect!.HorizontalNormalizedPosition, way = _targetPos - position;
        // At a speed of 15 and 60 frames a second, each frame covers a quarter of what is left.
        // The clamp keeps a long frame from overshooting.
        if (MathF.Abs(way) > 0.0001f)
            scrollRect.HorizontalNormalizedPosition = position + way * Maths.Clamp01(Clock.Delta * snapSpeed);
        if (!autoScroll)
            return;
        _autoScrollTimer -= Clock.Delta;
        if (_autoScrollTimer <= 0)
            NextPage();
    }

    /// <summary>
    /// A copy must subscribe to its own pointer target and lay out its own pages, so it forgets
    /// both marks.
    /// </summary>
    protected override void OnCopied()
    {
        base.OnCopied();
        (swiped, laidOut) = (null, null);
    }

    void Turn(int by)
    {
        // Wraps at both ends; adding the count keeps the remainder from being negative. From page
        // 0 of 3, one back is (0 - 1 + 3) % 3 = 2.
        if (pages.Count >= 2)
            ScrollToPage((_currentPage + by + pages.Count) % pages.Count);
    }

    void SetLoading(bool on)
    {
        loading = on;
        uiLoading.IfAlive()?.Active = on;
        PagesGroup?.Alpha = on ? 0 : 1;
    }

    void EndSwipe()
    {
        dragging = false;
        scrollRect!.StopMovement();
        if (pages.Count < 2)
            return;
        float position = scrollRect.HorizontalNormalizedPosition, moved = position - dragStart;
        // With snap positions 0, 0.5 and 1, a drag from 0 to 0.08 stays on page 0 under
        // NearestPage, but turns to page 1 under Directional, as 0.08 is over the threshold of
        // 0.05.
        int page = snapMode == SnapMode.NearestPage
            ? Enumerable.Range(0, pages.Count).MinBy(i => MathF.Abs(_snapPositions[i] - position))
            : _currentPage + (MathF.Abs(moved) > swipeThreshold ? MathF.Sign(moved) : 0);
        // Unlike Turn, a swipe beyond the first or last page stays there.
        page = Math.Clamp(page, 0, pages.Count - 1);
        // Set before ScrollToPage, which changes _currentPage and picks the next delay by this
        // flag.
        _hasManualPageSwipe |= page != _currentPage;
        ScrollToPage(page);
    }
}
