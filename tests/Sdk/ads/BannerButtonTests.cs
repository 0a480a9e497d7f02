/*
 * Checks which canvas the banner's close button is put on, how high it stands, and that it is
 * reused after hiding but made anew once its canvas is destroyed.
 */
using Tarvik.Ads;

namespace SdkTests;

public class BannerButtonTests
{
    [Fact]
    public void TheButtonStandsAboveTheBannerOnTheTopmostCanvas() => Rig.Run(() =>
    {
        BannerCloseButtonUI.Hide();
        Resources.AddPainter("ButtonCloseBanner", static () => CanvasRect.Create("ButtonCloseBanner", null).Node);

        // The order 10 wins: 30 is inactive and 20 has a camera, so both are passed over.
        Canvas low = Canvas.Create("low", 5), high = Canvas.Create("high", 10), hidden = Canvas.Create("hidden", 30);
        high.ScaleFactor = 2;
        hidden.Node.Active = false;
        Canvas.Create("seen by a camera", 20).Camera = new Node("Eye").Add<Camera>();
        BannerCloseButtonUI.Show(100, useSafeAreaBottom: true);
        var button = high.Node.Find("ButtonCloseBanner (Runtime)")!;
        // The height is divided by the canvas's scale and 8 is added: 100 / 2 + 8 = 58, and below
        // 60 / 2 + 8 = 38.
        Assert.Equal((true, new Vector2(-16, 58)), (button.ActiveInScene, button.Get<CanvasRect>()!.Position));
        BannerCloseButtonUI.Hide();
        Assert.False(button.Active);
        BannerCloseButtonUI.Show(60, useSafeAreaBottom: true);
        Assert.Equal((true, new Vector2(-16, 38)), (button.ActiveInScene, button.Get<CanvasRect>()!.Position));

        // With its canvas goes the button, and a new one is made.
        high.Node.DestroyNow();
        BannerCloseButtonUI.Show(60, useSafeAreaBottom: true);
        Assert.NotNull(low.Node.Find("ButtonCloseBanner (Runtime)"));
    });
}
