/*
 * Keeps one Notice on a layer of its own, so a new message replaces the last; it counts down and
 * fades only while Tick is called.
 */
namespace Velmora.UI;

/// <summary>One short message at a time, under the device.</summary>
public sealed class BenchToast
{
    const int Order = 11;

    readonly UiLayer layer;
    readonly Notice note;

    public BenchToast(Node? parent)
    {
        layer = new UiLayer("Toast", Order, parent);
        note = new Notice("note", layer, css: 21);
    }

    public bool Toasting => note.Shown;
    public string Words => note.Words;

    /// <summary>
    /// Without atTop, the message starts 220 units above the layer's lower edge.
    /// </summary>
    public void Show(string text, float ms, float? atTop) => note.Show(text, ms / 1000, atTop ?? layer.H - 220);

    public void Hide() => note.Hide();

    public void Layout() => UiKit.Layout(layer);

    public void Tick(float dt) => note.Tick(dt);
}
