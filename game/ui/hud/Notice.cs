/*
 * Shows one text at a time on a plate that is sized to fit it. Show sets the words, the size and
 * the seconds left; Tick counts those down, moves presence towards 1 or 0 and takes the plate's
 * opacity and position from it. Hide only ends the time, and the fade itself needs further calls
 * of Tick.
 */
namespace Velmora.UI;

/// <summary>A short message on a dark plate in the middle of the stage. It rises into place, and fades when its time is up.</summary>
public sealed class Notice
{
    const float FadeSeconds = 0.22f, Padding = 20;

    readonly UiLayer layer;
    readonly CanvasRect plate;
    readonly OpacityGroup fade;
    readonly Label text;
    float top, secondsLeft, presence;

    public Notice(string name, UiLayer layer, float css)
    {
        this.layer = layer;
        plate = Paper.Toast.PutStretchy(name, layer.stage, 0, 0, 0, 0);
        fade = plate.Node.Add<OpacityGroup>();
        text = UiKit.Txt("text", plate, css, Colour.Hex(0xF6EAD2), TextAnchor.MiddleCentre, 0, 0, 0, 0, stroke: false);
        TextKit.SetWrap(text, true);
        plate.Node.Active = false;
    }

    /// <summary>
    /// False as soon as the time is up, though the plate may still be fading.
    /// </summary>
    public bool Shown => secondsLeft > 0;

    /// <summary>What it says, or said last.</summary>
    public string Words { get; private set; } = "";

    public void Show(string words, float seconds, float top)
    {
        (Words, secondsLeft, this.top) = (UiKit.StripEmoji(words) ?? "", seconds, top);
        TextKit.Words(text, Words);
        // The text wraps at the layer's width less 80; with its padding, the plate then still
        // leaves 20 free on either side.
        var width = MathF.Min(UiKit.Width(text, Words) + 1, layer.W - 4 * Padding);
        var height = MathF.Max(UiKit.Height(text, Words, width) + 14, 40);
        plate.Size = new Vector2(width + 2 * Padding, height);
        UiKit.Place(text, Padding, 0, width, height);
        WordArt.CentreGlyphs(text, height / 2);
    }

    /// <summary>
    /// It never shortens the time: with 3 seconds left, Keep(1) changes nothing.
    /// </summary>
    public void Keep(float seconds) => secondsLeft = MathF.Max(secondsLeft, seconds);

    public void Hide() => secondsLeft = 0;

    public void Tick(float dt)
    {
        secondsLeft = MathF.Max(0, secondsLeft - dt);
        presence = Maths.MoveTowards(presence, Shown ? 1 : 0, dt / FadeSeconds);
        plate.Node.Active = presence > 0;
        fade.Opacity = presence;
        // Position counts y upwards, so the plate starts 8 units below its place and rises.
        plate.Position = new Vector2((layer.W - plate.Size.X) / 2, -top - 8 * (1 - Ease.OutBack(presence)));
    }
}
