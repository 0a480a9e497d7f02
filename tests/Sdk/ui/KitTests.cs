/*
 * Checks the helpers that the interface is built on: placing and limiting rectangles, colouring
 * text, pooling nodes and passing a state to a group. Make creates a rectangle of given position
 * and size, on a canvas of its own when no parent is given. Most checks are exact geometry or node
 * states worked out from those numbers, read at once or after a few frames where a component acts
 * by itself.
 */
using Tarvik.UI;

namespace SdkTests;

public class KitTests
{
    static CanvasRect Make(string name, CanvasRect? parent, float x, float y, float width, float height)
    {
        var rect = CanvasRect.Create(name, (parent ?? Canvas.Create("canvas").Rect).Node);
        (rect.Position, rect.Size) = (new Vector2(x, y), new Vector2(width, height));
        return rect;
    }

    [Fact]
    public void ElementsAreBroughtInsideTheScreenAndJustOutOfIt() => Rig.Run(() =>
    {
        var shifted = Make("shifted", null, 50, 0, 200, 200);
        // The parent sits 50 right of the centre, so subtracting 50 undoes that. Adding 30 and
        // taking off half the width, 50, puts the right edge 30 beyond the screen, hence the
        // expected shift of -30.
        var rect = Make("rect", shifted, Screen.Width / 2f - 50 + 30 - 50, 0, 100, 40);
        Near.Equal(new Vector2(-30, 0), rect.GetClampDeltaAnchorPosition());
        rect.ClampBoundary();
        Assert.Equal(Screen.Width, rect.GetRectBoundsInCanvas().xMax, 2);

        // Moving left out of the boundary stops as soon as the right edge touches the boundary's
        // left edge.
        rect.Position += rect.GetOffscreenDeltaAnchorPosition(new Vector2(-1, 0), boundaryRect: shifted);
        Assert.Equal(shifted.GetRectBoundsInCanvas().xMin, rect.GetRectBoundsInCanvas().xMax, 2);
        (rect.Position, rect.Size) = (Vector2.Zero, new Vector2(300, 40));
        // At 300 wide the element cannot fit into 200; the right edges are then aligned and it
        // overhangs on the left.
        rect.ClampBoundary(shifted);
        Assert.Equal(shifted.GetRectBoundsInCanvas().xMax, rect.GetRectBoundsInCanvas().xMax, 2);
        rect.Position = rect.GetAnchoredPosRelativeTo(shifted);
        Near.Equal(Vector2.Zero, rect.Position);
    });

    [Fact]
    public void TextsAreColoured() => Rig.Run(() =>
    {
        Assert.Equal("<color=#FF0000FF>Win</color>", "Win".InColor(new Colour(1, 0, 0)));
        Assert.Equal("", "".InColor(Colour.White));
        Assert.Equal(UIExtensions.GetTagValueHashCode("gold"), UIExtensions.GetTagValueHashCode("GOLD"));
        var gold = new TextGradient("Gold", Colour.White, Colour.White, Colour.Black, Colour.Black);
        var label = Canvas.Create("canvas").Node.Add(new Label { Text = "Win".InColor(gold)! });
        // The tag is not counted as text: "Win" gives three characters, and the gradient is
        // carried by the glyph.
        Assert.Equal((3, gold), (label.Layout.Characters, label.Layout.Glyphs[0].Gradient));
        // Progress is limited to 0 to 1 before or after easing, so even InBack, which dips below
        // zero, gives 0 at -1.
        Assert.Equal((1, 0), (UIExtensions.Ease(1.5f, ClampEase.OutQuad), UIExtensions.Ease(-1, ClampEase.InBack)));
    });

    /// <summary>
    /// The parent is 1000 wide and the limit 600, leaving 400 to share out. A pivot of 0.5 puts 200
    /// on each side. A pivot of 0 would leave nothing on the left, but the margin of 10 is kept, so
    /// the right gets 390.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 200, 200)]
    [InlineData(0, 10, 390)]
    public void AStretchedElementGrowsNoWiderThanItMay(float pivot, float left, float right) => Rig.Run(() =>
    {
        var rect = Make("rect", Make("parent", null, 0, 0, 1000, 100), 0, 0, 100, 100);
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.Zero, Vector2.One, new Vector2(pivot, 0.5f));
        rect.Node.Add(new RectTransformSizeLimit { _limitWidth = true, _maxWidth = 600, _left = 10, _right = 10 });
        Rig.Frames(2);
        // OffsetMax is negative when the right edge lies inside the parent, so the margin is
        // compared with its sign turned.
        Near.Equal(new Vector3(600, left, -right), new Vector3(rect.Area.Width, rect.OffsetMin.X, rect.OffsetMax.X));
    });

    [Fact]
    public void WithFixedAnchorsTheLowerLimitWins() => Rig.Run(() =>
    {
        var rect = Make("rect", null, 0, 0, 300, 100);
        var limit = rect.Node.Add(new RectTransformSizeLimit { _limitWidth = true, _minWidth = 100, _maxWidth = 200 });
        Rig.Frames(2);
        Assert.Equal(200, rect.Size.X);
        (limit._minWidth, limit._maxWidth) = (400, 200);
        // The layout is called directly, so the new limits apply without waiting for a frame.
        limit.SetLayoutHorizontal();
        Assert.Equal(400, rect.Size.X);
    });

    [Fact]
    public void CopiesComeBackInTheOrderInWhichTheyWentHome() => Rig.Run(() =>
    {
        var template = Make("token", null, 0, 0, 10, 10).Node;
        template.Add(new UIRewardStub { face = CanvasRect.Create("face", template).Node.Add<Picture>() });
        template.Active = false;
        Node[] copies = [.. Enumerable.Range(0, 3).Select(_ => ObjectPool.Spawn(template, template.Parent)!)];
        // A component reference to a child must be redirected to the child of the copy.
        Assert.All(copies, copy => Assert.True(copy.Get<UIRewardStub>()!.face!.Node.Parent == copy));
        copies[0].OwnScale = Vector3.Zero;
        // The first copy is sent home twice. If both counted, it would be handed out twice and two
        // users would share one node.
        foreach (var copy in (Node[])[copies[0], copies[0], copies[1], copies[2]])
            ObjectPool.Despawn(copy);
        // A copy destroyed while at home is passed over, so the third follows the first.
        copies[1].DestroyNow();
        Assert.Equal(copies[0], ObjectPool.Spawn(template, template.Parent));
        Assert.Equal(Vector3.One, copies[0].OwnScale);
        Assert.Equal(copies[2], ObjectPool.Spawn(template, template.Parent));
    });

    sealed class UIRewardStub : Component
    {
        public Picture? face;
    }

    [Fact]
    public void AContainerUsesWhatWasLaidOutFirst() => Rig.Run(() =>
    {
        var row = Make("row", null, 0, 0, 10, 10);
        Node[] own = [.. Enumerable.Range(0, 3).Select(i => CanvasRect.Create($"{i}", row.Node).Node)];
        var handler = row.Node.Add<PoolHandler>();
        // Called once the three children exist, so that Init can use them before making copies.
        handler.Reset();
        handler.Init(2);
        Assert.Equal(((true, true, false), 2), ((own[0].Active, own[1].Active, own[2].Active), handler.Items.Count));
        handler.Clear();
        handler.Init(5);
        // The three existing children are used again and two copies are added. Clear only hides,
        // which is why the row has five children and not more.
        Assert.Equal((5, 5, true), (handler.Items.Count, row.Node.Children.Count, own[0].Active));
        handler.Clear();
        Assert.Empty(handler.Items);
        Assert.All(row.Node.Children, child => Assert.False(child.Active));
    });

    [Fact]
    public void AStateReachesItsGroup() => Rig.Run(() =>
    {
        var card = Make("card", null, 0, 0, 10, 10);
        var hidden = CanvasRect.Create("hidden", card.Node).Node;
        hidden.Active = false;
        // Each handler gets its own copy of this list, whose index is the state number.
        Colour[] colours = [Colour.White, Colour.Black, Colour.Hex(0xFF0000)];
        Picture Add(Node node, string group, bool passes)
        {
            var picture = node.Get<Picture>() ?? node.Add<Picture>();
            node.Add(new ImageStateHandler { _colors = [.. colours], groupId = group, applyForChildren = passes });
            return picture;
        }
        Picture own = Add(card.Node, "x", passes: true), below = Add(hidden, "x", passes: false);
        var other = Add(CanvasRect.Create("other", card.Node).Node, "y", passes: false);
        // Two that pass on, on one node, must not call each other for ever.
        Add(card.Node, "x", passes: true);
        // State 0 shows the hidden node and state 1 has no group at all.
        var group = card.Node.Add(new ObjectStateHandler { groupId = "x", _objectGroups = [new() { gameObjects = [hidden] }, null] });

        card.Node.Get<StateHandler>()!.SetState(2);
        // The node below is inactive and must still be coloured; the one with group id "y" must
        // not change.
        Assert.Equal((colours[2], colours[2], Colour.White), (own.Colour, below.Colour, other.Colour));
        group.SetState(0);
        Assert.True(hidden.Active);
        // State 5 lies past both lists: the pictures show the third colour and the grouped node is
        // hidden.
        card.Node.Get<StateHandler>()!.SetState(5);
        Assert.Equal((colours[2], false), (own.Colour, hidden.Active));
    });
}
