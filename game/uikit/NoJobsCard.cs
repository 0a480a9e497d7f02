namespace Velmora.UIKit;

/// <summary>The card that says that every job is done, and leads to the album.</summary>
/// <param name="veilOrder">Under the HUD: between two jobs one goes shopping, and changes the settings.</param>
public sealed class NoJobsCard(int veilOrder)
{
    public const int Order = 24;

    const float CardW = 340, CardH = 250, BareH = 148, ButtonTop = 176, ButtonH = 52, PaperShadow = 24;

    static readonly Colour Veil = new(0, 0, 0, 0.9f), Ink = new(0.33f, 0.2f, 0.1f);
    static readonly ButtonShape Shape = new(Height: ButtonH - 5, Corner: 16, Side: 5, Rim: 3, Gleam: 2.4f, WordSize: 18);

    UiLayer? layer, veil;

    public bool Up => layer != null;

    /// <param name="album">Without it there is no button.</param>
    public void Show(Action? album)
    {
        if (Up)
            return;
        GameAudio.PanelOpen();
        veil = new UiLayer("No jobs' veil", veilOrder);
        UiInput.Add(veil, UiKit.Veil("veil", veil, Veil), null, everywhere: true);
        layer = new UiLayer("No jobs", Order);
        var card = StageFit.Card("card", layer, CardW, album != null ? CardH : BareH, margin: 8);
        var paper = UiKit.Img("paper", card, UiKit.Load("Sheet/ask_card"), 0, 0, 0, 0, sliced: true);
        UiKit.Fill(paper, -PaperShadow, -PaperShadow, -PaperShadow, -PaperShadow);

        UiKit.Fitted(
            UiKit.Txt("title", card, 26, Ink, TextAnchor.MiddleCentre, 16, 22, 308, 36),
            Lang.T("NoJobsCard/No_New_Customers_Yet", "No new customers yet"));
        var text = UiKit.Txt("text", card, 17, Ink, TextAnchor.UpperCentre, 24, 70, 292, 80, stroke: false);
        text.Wrap = true;
        TextKit.Words(
            text, Lang.T("NoJobsCard/You_Have_Finished_Every_Job", "You have finished every job for now. New customers will stop by soon."));
        if (album == null)
            return;
        string words = Lang.T("NoJobsCard/Repair_An_Old_Job", "Repair an old job");
        ThickButton.Make("album", layer, card, Shape, ButtonTones.Go, 24, ButtonTop, 292, album, words).Target.sub = 1;
    }

    public void Hide()
    {
        layer?.Destroy();
        veil?.Destroy();
        layer = veil = null;
    }
}
