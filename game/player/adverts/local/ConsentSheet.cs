/*
 * Puts the question and its two buttons on the card, and hands the choice to Answered once the
 * sheet has been told to go.
 */
namespace Velmora.Player;

/// <summary>Asks whether adverts may know the player. Both answers weigh the same, and either lets the game go on.</summary>
sealed class ConsentSheet : AdSheet
{
    public required Action<bool> Answered { get; init; }

    protected override float Compose()
    {
        PanelKit.Heavy(Words("title", Lang.T("Ads/Consent_Title", "Before you begin"), 26, PanelKit.Ink, 26, 34));
        var text = Words("text", Lang.T(
            "Ads/Consent_Text",
            "Can ads use data from this device to show you things you might like?\nEither way, the game stays the same."),
            17, Paper.BodyInk, 72, 25);
        // The buttons start below the measured text, so a longer translation moves them down. On a
        // card 380 wide each gets 155, with 28 at the sides and 14 between.
        float y = 72 + text.Rect.Size.Y + 22, width = (Width - 70) / 2;
        Button("no", Lang.T("Ads/Consent_No", "No, thanks"), ButtonTones.Choose, 28, y, width, () => Answer(false));
        Button("yes", Lang.T("Ads/Consent_Yes", "Yes, that's fine"), ButtonTones.Choose, Width - 28 - width, y, width, () => Answer(true));
        return y + 72;
    }

    void Answer(bool agreed)
    {
        Node.Destroy();
        Answered(agreed);
    }
}
