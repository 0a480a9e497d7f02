/*
 * Checks where layout groups put and size their children, and how a group sizes itself to its
 * content. Group builds a canvas, a sized rect and its children, adds the layout last and runs two
 * frames; the tests then compare child sizes, or the points from Middles, with sums worked out by
 * hand. The strip test builds its own scroll view instead. A test that changes a layout's fields
 * later calls OnValidate, Layouts.Rebuild or further frames before it reads again.
 */
using Tarvik.UI;

namespace SdkTests;

public class LayoutTests
{
    static CanvasRect Group(LayoutGroup group, Vector2 size, params Vector2[] children)
    {
        var rect = CanvasRect.Create("group", Canvas.Create("canvas").Node);
        rect.Size = size;
        foreach (var child in children)
            CanvasRect.Create("child", rect.Node).Size = child;
        // The layout goes on last, so its first pass already finds the children with their sizes
        // set.
        rect.Node.Add(group);
        Rig.Frames(2);
        return rect;
    }

    /// <summary>The children's middles, from the group's upper left.</summary>
    static Vector2[] Middles(CanvasRect group) =>
    [
        .. group.Node.Children.Select(child => child.Get<CanvasRect>()!).Select(child =>
            (child.PointIn(group, child.Area.Centre) - new Vector2(group.Area.X, group.Area.YMax)) * new Vector2(1, -1)),
    ];

    static Vector2[] Equal(int count) => [.. Enumerable.Repeat(new Vector2(100), count)];

    /// <summary>
    /// Seven children of 100, 10 apart, go three to a row: 3 × 100 + 2 × 10 = 320, centred in 330,
    /// leaves 5 at each edge, so middles lie at 55, 165 and 275. The child left over sits alone at
    /// 165, in the last row, or in the first when inverted.
    /// </summary>
    [Theory]
    [InlineData(false, 6, 165, 275)]
    [InlineData(true, 0, 165, 55)]
    public void AShortRowLiesInTheMiddle(bool inverted, int alone, float x, float y) => Rig.Run(() =>
    {
        var group = Group(
            new GridLayoutAdvanced
            {
                ChildAlignment = TextAnchor.MiddleCentre,
                _spacing = new Vector2(10),
                _invertLayout = inverted,
                _childSizeFitterHorizontal = false,
                _childSizeFitterVertical = false,
            },
            new Vector2(330), Equal(7));
        Near.Equal(new Vector2(x, y), Middles(group)[alone]);
        // Inverted, child 0 has the first row to itself, so child 1 is the one that starts the
        // second row at the left.
        Near.Equal(new Vector2(55, inverted ? 165 : 55), Middles(group)[inverted ? 1 : 0]);
    });

    [Fact]
    public void AGridFillsItsContainerOrFitsItToItsContent() => Rig.Run(() =>
    {
        var padding = new Padding(10, 10, 0, 0);
        var grid = new GridLayoutAdvanced { _limitMaxCellSize = true, _maxCellSize = new Vector2(120, 0), Padding = padding };
        var group = Group(grid, new Vector2(500, 300), Equal(4));
        // Two columns share 500 less 20 of padding, 240 each, which the limit cuts to 120. A limit
        // of 0 does not bind, so the height stays 300 / 2 = 150.
        Assert.All(group.Node.Children, child => Near.Equal(new Vector2(120, 150), child.Get<CanvasRect>()!.AreaSize));

        (grid._childSizeFitterHorizontal, grid._childSizeFitterVertical) = (false, false);
        (grid._contentSizeFitterHorizontal, grid._contentSizeFitterVertical, grid._minContentSize) = (true, true, new Vector2(400, 0));
        grid.OnValidate();
        // Two rows of 100 give the height. Four children in two rows need at most 3 × 100 + 20 =
        // 320 of width, so the 400 comes from the minimum.
        Near.Equal(new Vector2(400, 200), group.AreaSize);
        (grid._customizeFixedCellSize, grid._minContentSize) = (false, Vector2.Zero);
        group.Node.Children[3].Get<CanvasRect>()!.Size = new Vector2(50, 70);
        Rig.Frames(3);
        // Without the minimum the width is three columns of 100 plus 20 of padding; the height is
        // a row of 100 over the fourth child's 70.
        Near.Equal(new Vector2(320, 170), group.AreaSize);
    });

    [Fact]
    public void AnOffsetGridUsesEveryOtherSlot() => Rig.Run(() =>
    {
        var grid = new OffsetGridLayout { _fixedCellSize = new Vector2(10), _sizeFitter = true };
        var group = Group(grid, new Vector2(100), Equal(8));
        // A row has five slots of 10. The first row uses the slots at 5, 25 and 45, the next those
        // at 15 and 35, so eight children fill rows of 3, 2 and 3.
        Assert.Equal([5, 25, 45, 15, 35, 5, 25, 45], Middles(group).Select(middle => (int)MathF.Round(middle.X)));
        Assert.Equal((3, new Vector2(50, 30)), (grid.Rows, group.AreaSize));
        grid._invertOffset = true;
        Layouts.Rebuild(group);
        // Inverted, the rows hold 2, 3, 2 and 1, which makes four.
        Assert.Equal((4, 15), (grid.Rows, (int)MathF.Round(Middles(group)[0].X)));
        (grid._slotsPerRow, grid._invertOffset) = (0, false);
        Layouts.Rebuild(group);
        // Zero slots act as one. The shifted rows then have no slot to use, so eight children take
        // eight rows with seven empty ones between them.
        Assert.Equal(15, grid.Rows);
    });

    [Fact]
    public void ChildrenFillTheirGroup() => Rig.Run(() =>
    {
        var row = new HorizontalLayoutGroup { Spacing = 20, Padding = new Padding(10, 10, 5, 5) };
        var group = Group(row, new Vector2(500, 100), Equal(3));
        var inner = CanvasRect.Create("inner", group.Node.Children[0]);
        inner.Node.Add(new MatchParentSizeRatio { sizeRatio = new Vector2(0.5f, 0) });
        group.Node.Add<LayoutChildSizeFitter>();
        Rig.Frames(3);
        // Of the 500, padding takes 20 and two gaps take 40, which leaves 440 for three children.
        Near.Equal(new Vector2(440 / 3f, 90), group.Node.Children[2].Get<CanvasRect>()!.AreaSize, 0.01f);
        // Half the parent's width; the ratio of 0 leaves the height at its 100.
        Near.Equal(new Vector2(220 / 3f, 100), inner.AreaSize, 0.01f);
        Near.Equal(new Vector2(10 + 440 / 3f * 2.5f + 40, 50), Middles(group)[2], 0.01f);

        var late = CanvasRect.Create("late", group.Node.Children[1]);
        late.Node.Add<MatchParentSizeRatio>();
        Rig.Frames();
        Near.Equal(new Vector2(440 / 3f, 90), late.AreaSize, 0.01f);
    });

    [Fact]
    public void ChildrenFillAGridInEachPicture() => Rig.Run(() =>
    {
        var group = Group(new GridLayoutGroup { Spacing = new Vector2(20) }, new Vector2(500, 300), Equal(4));
        group.Node.Add<LayoutChildSizeFitter>();
        // Looks after each single frame, so that a size which swings between two values cannot
        // slip through.
        for (int frame = 0; frame < 4; frame++)
        {
            Rig.Frames();
            Assert.All(group.Node.Children, child => Near.Equal(new Vector2(240, 140), child.Get<CanvasRect>()!.AreaSize));
        }
    });

    [Fact]
    public void AStripReachesTheWindowsEdge() => Rig.Run(() =>
    {
        CanvasRect window = CanvasRect.Create("window", Canvas.Create("canvas").Node), content = CanvasRect.Create("content", window.Node);
        (window.Size, content.Size) = (new Vector2(1080, 200), new Vector2(3000, 200));
        (content.AnchorMin, content.AnchorMax, content.Pivot) = (new Vector2(0, 0.5f), new Vector2(0, 0.5f), new Vector2(0, 0.5f));
        var scroll = window.Node.Add(new ScrollRect { Content = content });
        var strip = CanvasRect.Create("strip", content.Node);
        strip.Node.Add(new StretchRightToViewport { _scrollRect = scroll });
        content.Position = new Vector2(-300, 0);
        Rig.Frames(2);
        // The content's left edge lies 300 left of the window's, so the strip needs 300 + 1080 to
        // reach the right edge.
        Assert.Equal(1380, strip.AreaSize.X);
    });
}
