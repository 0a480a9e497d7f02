/*
 * Boots the shop, starts a local ad network with its stage and templates, and drives it through
 * six pictures: the banner, the ad break popup, a rewarded and an interstitial advert, the consent
 * question and the inspector. Together they fill one row of the default strip. Each window shape
 * in ScreenStates is a variant with its own name and size.
 */
using Tarvik.Ads;
using Tarvik.Devkit;
using Tarvik.UI;
using Testing;

namespace Look;

/// <summary>What the local advert network puts on the screen, in each window: "adverts-phone", "adverts-wide".</summary>
sealed class AdvertsScene((string Name, int Width, int Height) window) : Exhibit
{
    /// <summary>
    /// FindScenes needs a constructor without parameters. Which window it picks does not matter, as
    /// Variants replaces this instance with one per window.
    /// </summary>
    public AdvertsScene() : this(ScreenStates.Windows[0]) { }

    public override string Name => $"adverts-{window.Name}";
    public override (int Width, int Height) Size => (window.Width, window.Height);
    public override IEnumerable<Exhibit> Variants => ScreenStates.Windows.Select(shape => new AdvertsScene(shape));

    protected override void Show()
    {
        ShopStates.Boot("en");
        var network = LocalAdNetwork.Start(new LocalAdScript());
        AdStage.Install();
        AdTemplates.Register();

        Ads.Offered = true;
        Ads.BannerRoomProvider = _ => network.MobileAds.MakeBanner("").HeightInPixels;
        network.Mediation.CreateBanner("0123456789abcdef");
        network.Mediation.ShowBanner("0123456789abcdef");
        GameFlow.Instance!.Breaks.RefitBanner();
        Rig.Seconds(2);
        AddToStrip();
        BannerCloseButtonUI.Show(50, useSafeAreaBottom: true);
        UIWrapper.OpenPopup("UIPopupAdBreak", popup => popup.Broadcast<(float, Action)>("UpdateUI", (3, () => { })));
        Rig.Seconds(1);
        AddToStrip();
        Rig.Seconds(4);

        foreach (var format in (AdType[])[AdType.Reward, AdType.Interstitial])
        {
            network.Mediation.Load(format, "0123456789abcdef");
            Rig.Until(() => network.Mediation.IsReady(format, "0123456789abcdef"));
            network.Mediation.Show(format, "0123456789abcdef");
            Rig.Seconds(1);
            AddToStrip();
            // The advert is taken to be the last UI layer, so its x is looked up only after the
            // advert has been up for a second.
            var sheet = UiLayer.all[^1];
            UiInput.Tap(UiInput.Centre(sheet, sheet.root.FindDeep("x")!.Get<CanvasRect>()!));
            Rig.Frames(3);
        }
        network.Stage!.AskConsent(_ => { });
        Rig.Seconds(0.5);
        AddToStrip();
        network.MobileAds.OpenInspector("0123-test", _ => { });
        Rig.Seconds(0.5);
        AddToStrip();
    }
}
