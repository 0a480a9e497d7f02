/*
 * Builds a message card with one button over a dimming veil, and takes both down again. Show puts
 * the veil and the card on two layers of their own, picks the words by reason and wires the button
 * to the caller's action. The two layer fields are the only state: they are set together and
 * cleared together. Neither the button nor a tap on the veil calls Hide, so the owner must.
 */
namespace Velmora.UIKit;

/// <summary>The card that says why nobody comes, and leads to the album.</summary>
/// <param name="veilOrder">Under the HUD: between two jobs one goes shopping, and changes the settings.</param>
public sealed class NoJobsCard(int veilOrder)
{
    public const int Order = 24;

    const float CardW = 340, CardH = 250, ButtonTop = 176, ButtonH = 52, PaperShadow = 24;

    static readonly Colour Veil = new(0, 0, 0, 0.35f), Ink = new(0.33f, 0.2f, 0.1f);
    /// <summary>
    /// Make adds Side to Height, so 47 + 5 gives the full ButtonH of 52; the button then ends at
    /// 176 + 52 = 228 of the card's 250.
    /// </summary>
    static readonly ButtonShape Shape = new(Height: ButtonH - 5, Corner: 16, Side: 5, Rim: 3, Gleam: 2.4f, WordSize: 18);

    UiLayer? layer, veil;

    public bool Up => layer != null;

    /// <param name="album">Opens it.</param>
    public void Show(NoJobs why, Action album)
    {
        // A second call changes nothing, not even the reason; to show another one, call Hide
        // first.
        if (Up)
            return;
        GameAudio.PanelOpen();
        Dissolve.Begin();
        veil = new UiLayer("No jobs' veil", veilOrder);
        // With no click and everywhere set, the veil swallows taps that would otherwise reach
        // lower layers.
        UiInput.Add(veil, UiKit.Veil("veil", veil, Veil), null, everywhere: true);
        layer = new UiLayer("No jobs", Order);
        // Children are placed in unscaled card units; on a stage 320 wide the whole card shrinks
        // to (320 - 28) / 340, about 0.86.
        var card = StageFit.Card("card", layer, CardW, CardH, margin: 14, low: true);
        var paper = UiKit.Img("paper", card, UiKit.Load("Sheet/ask_card"), 0, 0, 0, 0, sliced: true);
        UiKit.Fill(paper, -PaperShadow, -PaperShadow, -PaperShadow, -PaperShadow);

        var (title, words) = Words(why);
        UiKit.Fitted(UiKit.Txt("title", card, 26, Ink, TextAnchor.MiddleCentre, 16, 22, 308, 36), title);
        var text = UiKit.Txt("text", card, 17, Ink, TextAnchor.UpperCentre, 24, 70, 292, 80, stroke: false);
        text.Wrap = true;
        TextKit.Words(text, words);
        string again = Lang.T("NoJobsCard/Repair_An_Old_Job", "Repair an old job");
        ThickButton.Make("album", layer, card, Shape, ButtonTones.Go, 24, ButtonTop, 292, album, again).Target.sub = 1;
        // Nobody asked for the card, so for a moment it ignores presses close to the last one.
        UiInput.Settle(layer, byItself: true);
    }

    /// <summary>
    /// AllDone has no arm of its own: it falls to the default, as would an undefined value.
    /// </summary>
    static (string Title, string Text) Words(NoJobs why) => why switch
    {
        NoJobs.MoreWillCome => (Lang.T("NoJobsCard/No_New_Customers_Yet", "No new customers yet"),
            Lang.T("NoJobsCard/You_Have_Finished_Every_Job", "You have finished every job for now. New customers will stop by soon.")),
        NoJobs.WontOpen => (Lang.T("NoJobsCard/This_Job_Wont_Open", "This job won't open"),
            Lang.T("NoJobsCard/Something_Is_Wrong_With_It", "Something is wrong with it.\nStarting the game again may help.")),
        _ => (Lang.T("NoJobsCard/All_Done", "All done!"),
            Lang.T("NoJobsCard/The_Whole_Street_Has_Stopped_By", "The whole street has stopped by.\nTime for a coffee and the album!")),
    };

    public void Hide()
    {
        // Clearing the fields makes Up false, so that Show can build anew; a repeated call does
        // nothing.
        layer?.Destroy();
        veil?.Destroy();
        layer = veil = null;
    }
}
