namespace Velmora.Shop;

/// <summary>The offered languages in two columns, each under its own name and in its own font. It is up from its making.</summary>
public sealed class LanguagePicker
{
    public const int Order = 41;

    const float CellW = 150, CellH = 44, Gap = 10, Pad = 24, TitleH = 62;

    UiLayer? layer;

    /// <param name="pick">Gets the tapped language's code, after the picker has closed.</param>
    public LanguagePicker(Node? parent, Action<string> pick)
    {
        Dissolve.Begin();
        layer = new UiLayer("Languages", Order, parent);
        var veil = UiKit.Veil("veil", layer, UiKit.Rgba(12, 7, 3, UiKit.DarkAlpha(0.45f)));
        UiInput.Add(layer, veil, Close, everywhere: true, closes: true);
        int rows = (Lang.Shown.Count + 1) / 2;
        const float width = 2 * (Pad + CellW) + Gap;
        var controls = new SettingsControls(
            layer, StageFit.Card("card", layer, width, TitleH + rows * (CellH + Gap) - Gap + Pad, margin: 20));
        controls.Title("title", new Rect(Pad, 6, width - 2 * Pad, 50), 26, Lang.T("Settings/Language", "Language"));

        foreach (var (i, (code, _, _)) in Lang.Shown.Index())
        {
            var cell = new Rect(Pad + i % 2 * (CellW + Gap), TitleH + i / 2 * (CellH + Gap), CellW, CellH);
            var name = controls.Plate("lang " + code, cell, Lang.Native(code), 17, code == Lang.Id, () =>
            {
                Close();
                pick(code);
            });
            name.Font = TextKit.FaceOf(code);
        }
        UiInput.Settle(layer);
    }

    public void Close()
    {
        if (layer == null)
            return;
        Dissolve.Begin();
        layer.Destroy();
        layer = null;
    }
}
