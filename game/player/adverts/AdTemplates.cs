using Tarvik.Ads;
using Tarvik.UI;

namespace Velmora.Player;

/// <summary>The pieces of the mediation's interface that a game brings along, by the names under which it asks for them.</summary>
public static class AdTemplates
{
    const string BreakPopup = "UIPopupAdBreak", CloseButton = "ButtonCloseBanner";
    const float ButtonSide = 30;

    public static void Register()
    {
        PopupCatalogue.AddTemplate(BreakPopup, MakeBreak);
        Resources.AddPainter(CloseButton, MakeCloseButton);
    }

    static Node MakeBreak()
    {
        var popup = UiKit.NewRect(BreakPopup, null);
        UiKit.Fill(popup);
        popup.Node.Add<UIAnimationLightPopup>();
        // The bench rests while the player reads.
        popup.Node.Add<PointerTarget>();
        popup.Node.Add<AdBreakCount>();
        var view = PanelKit.Centred("Viewport", popup, 0, 0, 0, 0);
        UiKit.Fill(view);
        return popup.Node;
    }

    static Node MakeCloseButton()
    {
        var button = UiKit.NewRect(CloseButton, null);
        button.Size = new Vector2(ButtonSide);
        button.Node.Add(new Picture { Sprite = UiKit.Load("Shop/x") });
        button.Node.Add<PointerTarget>();
        button.Node.Add<BannerCloseButtonUI>();
        button.Node.Active = false;
        return button.Node;
    }
}
