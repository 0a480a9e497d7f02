/*
 * Checks which target gets a press, and that a drag scrolls a list without clicking what lies
 * under the finger. Target makes a square in the middle of its parent, so targets overlap at
 * Middle unless moved. Touches go in through TouchScreen and take effect as frames run, which is
 * why Tap runs some before a test reads the result.
 */
using Tarvik.UI;

namespace SdkTests;

public class PointerTests
{
    static PointerTarget Target(string name, Node parent, float size = 100)
    {
        var rect = CanvasRect.Create(name, parent);
        rect.Size = new Vector2(size);
        return rect.Node.Add<PointerTarget>();
    }

    static Vector2 Middle => Screen.Size / 2;

    [Fact]
    public void TheHighestTakesThePress() => Rig.Run(() =>
    {
        var heard = new List<string>();
        Canvas low = Canvas.Create("low", 5), high = Canvas.Create("high", 9);
        PointerTarget first = Target("first", low.Node), second = Target("second", low.Node), covering = Target("covering", high.Node, 40);
        foreach (var target in (PointerTarget[])[first, second, covering])
            target.Clicked += () => heard.Add(target.Node.Name);

        Tap(Middle);
        // 40 to the side is outside the covering square, which reaches 20, but inside the others,
        // which reach 50.
        Tap(Middle + new Vector2(40, 0));
        covering.Node.Add<CanvasGroup>().Interactable = false;
        Tap(Middle);
        covering.Node.Get<CanvasGroup>()!.Alpha = 0;
        Tap(Middle);
        second.Node.Active = false;
        Tap(Middle);
        // Five taps give four names: while the covering group is not interactable, one tap at the
        // middle reaches nobody. Of the two equal squares, the later one is in front.
        Assert.Equal(["covering", "second", "second", "first"], heard);

        Assert.True(PointerEvents.Takes(Middle));
        // A limit of 7 shuts out the canvas of order 5. It is static, so it is cleared again
        // below.
        PointerEvents.OrderBelow = _ => 7;
        Tap(Middle);
        Assert.Equal((4, false), (heard.Count, PointerEvents.Takes(Middle)));
        PointerEvents.OrderBelow = null;
    });

    [Fact]
    public void AListScrollsWhenItsButtonIsDragged() => Rig.Run(() =>
    {
        CanvasRect window = CanvasRect.Create("window", Canvas.Create("canvas").Node), content = CanvasRect.Create("content", window.Node);
        (window.Size, content.Size) = (new Vector2(200, 300), new Vector2(200, 900));
        (content.AnchorMin, content.AnchorMax, content.Pivot) = (new Vector2(0.5f, 1), new Vector2(0.5f, 1), new Vector2(0.5f, 1));
        var scroll = window.Node.Add(new ScrollRect { Content = content, Horizontal = false });
        int clicks = 0;
        Target("button", content.Node, 800).Clicked += () => clicks++;

        var finger = TouchScreen.Press(Middle);
        Rig.Frames();
        finger.MoveTo(Middle + new Vector2(30, 50));
        Rig.Frames();
        Near.Equal(new Vector2(0, 50), content.Position);
        finger.MoveTo(Middle + new Vector2(0, 5000));
        Rig.Frames();
        // The content can travel 900 - 300 = 600, and 0 is the bottom end.
        Assert.Equal((600, 0), (content.Position.Y, scroll.VerticalNormalizedPosition));
        finger.Lift();
        Rig.Frames(5);
        Tap(Middle);
        // Only the tap counts, not the press that became a drag. The window now shows 600 to 900
        // of the content, and the button, from 50 to 850, still lies under its middle at 750.
        Assert.Equal(1, clicks);
    });

    static void Tap(Vector2 at)
    {
        TouchScreen.Tap(at);
        Rig.Frames(3);
    }
}
