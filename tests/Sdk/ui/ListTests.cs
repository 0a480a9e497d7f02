/*
 * Checks that a scrolling list keeps items only for what is near its window and reuses them as it
 * moves. Make builds window, content, pool and list, and lets a test change the settings before
 * Init. Bind, handed to Init, notes which index each node last stood for; InSight and Top read
 * those notes and the list's own lookup after a scroll or jump.
 */
using Tarvik.UI;

namespace SdkTests;

public class ListTests
{
    /// <summary>
    /// Recycled nodes stay in here with their old index, which is why InSight looks only at active
    /// ones.
    /// </summary>
    readonly Dictionary<Node, int> shown = [];
    int binds;

    RecycleScrollView Make(float height, Action<RecycleScrollView>? set = null)
    {
        var window = CanvasRect.Create("window", Canvas.Create("canvas").Node);
        window.Size = new Vector2(400, height);
        var content = CanvasRect.Create("content", window.Node);
        var pool = content.Node.Add(new PoolHandler { _prefab = CanvasRect.Create("item", content.Node).Node });
        var list = window.Node.Add(new RecycleScrollView
        {
            _scrollRect = window.Node.Add(new ScrollRect { Content = content }),
            _pool = pool,
            _layout = LayoutType.Vertical,
        });
        set?.Invoke(list);
        return list;
    }

    void Bind(int index, Node item) => (shown[item], binds) = (index, binds + 1);

    int[] InSight() => [.. shown.Where(pair => pair.Key.Active).Select(pair => pair.Value).Order()];

    static float Top(RecycleScrollView list, int index) =>
        list.TryGetVisible(index, out var item) ? -item.Get<CanvasRect>()!.Position.Y : float.NaN;

    [Fact]
    public void OnlyWhatIsInSightExists() => Rig.Run(() =>
    {
        var list = Make(1000);
        list.Init(1000, Bind);
        // The pool holds more items than are bound: binding waits until an item is needed.
        Assert.Equal((11, 8), (list._pool!.Items.Count, binds));
        Assert.Equal(Enumerable.Range(0, 8), InSight());

        list._scrollRect!.Content!.Position = new Vector2(0, 600);
        Rig.Frames(2);
        Assert.Equal(Enumerable.Range(1, 10), InSight());
        // Items are 200 apart, as 6 starts at 1200. Of 1 to 10 only 8, 9 and 10 are new, so 8 + 3
        // = 11 binds: those that stayed in range are not bound again.
        Assert.Equal((1200, 11), (Top(list, 6), binds));

        // An index past the end goes to the last item, and below, one under zero goes to the
        // first.
        list.JumpToIndex(5000);
        Assert.Equal(999, InSight()[^1]);
        Assert.Equal(0, list._scrollRect.VerticalNormalizedPosition, 4);
        list.ScrollToIndex(-5, 0.4f);
        Rig.Seconds(0.5);
        Assert.Equal(0, list._scrollRect.Content.Position.Y);
        list.SetCount(0);
        Assert.Empty(InSight());
    });

    [Fact]
    public void AReversedListOfDifferentSizesShowsWhatCoversIt() => Rig.Run(() =>
    {
        RecycleScrollView list = Make(100, list =>
            (list._fixedCellSize, list._buffer, list._verticalDirection) = (false, 0, VerticalDirection.BottomToTop));
        list.Init(3, Bind, index => index == 0 ? 500 : 10);
        // The order runs from the bottom, so the last index has the top: 2 at 0, 1 at 10, 0 at 20.
        Assert.Equal((20, 10, 0), (Top(list, 0), Top(list, 1), Top(list, 2)));
        list._scrollRect!.Content!.Position = new Vector2(0, 300);
        Rig.Frames(2);
        // The window spans 300 to 400 and item 0 spans 20 to 520, so neither of its ends is in
        // view, yet it must be shown.
        Assert.Equal([0], InSight());
    });

    [Fact]
    public void AGridFillsItsLastLineFromTheLeft() => Rig.Run(() =>
    {
        RecycleScrollView list = Make(1000, list =>
            (list._layout, list._maxCellsPerRow, list._cellSize, list._gridSpacing) =
                (LayoutType.Grid, 3, new Vector2(100), new Vector2(10, 0)));
        list.Init(10, Bind);
        Assert.True(list.TryGetVisible(9, out var last));
        // Index 9 is alone in the fourth row, 3 × 100 down. A full row is 320 wide, so its left
        // column has its middle at -160 + 50 = -110.
        Near.Equal(new Vector2(-110, -300), last!.Get<CanvasRect>()!.Position);
    });

    [Fact]
    public void EachKindOfItemIsRecycledApart() => Rig.Run(() =>
    {
        var list = Make(400);
        var special = CanvasRect.Create("special", list._pool!.Node).Node;
        list._pool.Node.Get<PoolHandler>()!.DestroyNow();
        list._pool = list._scrollRect!.Content!.Node.Add(new PoolHandler
        {
            _prefab = list._scrollRect.Content.Node.Find("item"),
            _alternativePrefabs = [new PrefabEntry { key = "special", prefab = special }],
        });
        list.Init(200, Bind, index => index % 10 == 0 ? "special" : null);
        for (int index = 0; index < 200; index += 7)
        {
            list.JumpToIndex(index);
            // The special item is the first of each ten. It has to be there only when the jump
            // lands at most three past it.
            Assert.True(list.TryGetVisible(index / 10 * 10, out var item) || index % 10 > 3);
            foreach (var (node, bound) in shown.Where(pair => pair.Key.Active))
                Assert.Equal(bound % 10 == 0 ? "special" : "item", node.Name);
            Assert.True(item is null || item.Name == "special");
        }
        // Bounds the pool after all the jumps, which fails if items are made anew instead of
        // reused.
        Assert.InRange(list._pool.Items.Count, 6, 16);
    });
}
