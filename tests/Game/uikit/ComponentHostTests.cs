/*
 * Checks that the SDK's popups and the game's own layers share one order for presses. Both cover
 * the point pressed, and the one that hears it adds its name to a list.
 */
using Tarvik.UI;

namespace GameTests;

public class ComponentHostTests
{
    /// <summary>A popup of the SDK over a panel of the game, and one under it. Neither press reaches the job.</summary>
    [Theory]
    [InlineData(40, "popup")]
    [InlineData(900, "panel")]
    public void APressGoesToWhateverLiesHigher(int panelOrder, string expected) => Rig.Run(() =>
    {
        var bench = Screens.Bench();
        ComponentHost.Start();
        var heard = new List<string>();
        var panel = new UiLayer("panel", panelOrder);
        UiInput.Add(panel, UiKit.Place(UiKit.NewRect("veil", panel.stage), 0, 0, 475, 844), () => heard.Add("panel"));
        var room = CanvasRect.Create("popup", null);
        (room.AnchorMin, room.AnchorMax) = (Vector2.Zero, Vector2.One);
        var popup = room.Node;
        popup.Add<PointerTarget>().Clicked += () => heard.Add("popup");
        UIWrapper.OpenPopup(popup);
        Rig.Frames();

        // One press as a click in canvas units, one as a touch, which needs the same point in
        // screen coordinates.
        Screens.Click(new Vector2(200, 400));
        TouchScreen.Tap(UiKit.World!.ToScreen(new Vector2(200, 400)));
        Rig.Frames(3);
        Assert.Equal([expected, expected], heard);
        Assert.Empty(bench.Level!.Hands.ptrs);
        UIWrapper.CloseAllPopup();
        Screens.Click(new Vector2(200, 400));
        // With the popup closed, the panel hears the press whatever its order.
        Assert.Equal("panel", heard[^1]);
    });
}
