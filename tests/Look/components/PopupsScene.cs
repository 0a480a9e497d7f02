/*
 * Registers two popups with one manager, opens the first, lays the second over it and closes the
 * second again, filming after each step. Popup builds each as an inactive node, so nothing shows
 * until the manager opens it by name.
 */
using Tarvik.UI;

namespace Look;

/// <summary>A popup comes in, a second lies over it and leaves again.</summary>
sealed class PopupsScene : ComponentExhibit
{
    protected override int StripColumns => 6;

    protected override void Play()
    {
        var manager = new Node("manager").Add(new UIManager { rootStorePopup = Stage });
        manager.popups.Add(Popup("first", "A parcel for you", "radio", 20));
        manager.popups.Add(Popup("second", "Open it now?", "target", -40));
        manager.OpenPopup("first");
        Film(2, 4, 6, 8);
        manager.OpenPopup("second");
        Film(3, 5, 12);
        manager.ClosePopup("second");
        Film(2, 5, 4, 4, 6);
    }

    UIPopup Popup(string name, string words, string sign, float down)
    {
        var popup = CanvasRect.Create(name, Stage.Node);
        (popup.AnchorMin, popup.AnchorMax, popup.Size) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        // The cards differ by 60 in height (20 against -40) and are 130 high, so they overlap by
        // 70 and the first stays partly visible.
        var card = Card("Viewport", popup, Paper.Card, Width / 2, Height / 2 + down, 220, 130);
        Words(card, words, 24, Paper.TitleInk, 110, 34, 200, 40);
        Sign(card, sign, 110, 84, 60);
        popup.Node.Add<UIAnimationLightPopup>();
        popup.Node.Active = false;
        return popup.Node.Add<UIPopup>();
    }
}
