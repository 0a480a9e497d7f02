/*
 * Builds a card over a full veil and lets its owner animate it. The constructor leaves the card
 * invisible, by Appear(0); the owner then runs Appear from 0 to 1, later Fade from 0 to 1, and
 * calls Destroy. A tap just calls the action it was given; closing is up to the owner.
 */
using Velmora.Flow;

namespace Velmora.UI;

/// <summary>The card that names a thing which was left inside a device, on a veil that takes every tap.</summary>
public sealed class FoundCard
{
    const int Order = 40;
    const float Height = 104, Rise = 26;

    readonly UiLayer layer = new("Found card", Order);
    readonly OpacityGroup group;
    readonly Picture card;
    /// <summary>
    /// Where the card rests; Appear measures its shift from here, so the shifts do not add up.
    /// </summary>
    readonly Rect place;

    public FoundCard(string name, float safeBottom, Action tapped)
    {
        group = layer.stage.Node.Add<OpacityGroup>();
        var veil = UiKit.Rect("veil", layer.stage, new Colour(0.08f, 0.05f, 0.12f, 0.38f), 0, 0, layer.W, layer.H);
        UiKit.Fill(veil);
        UiInput.Add(layer, veil, tapped, everywhere: true);

        // Leaves 20 on either side up to a width of 340: a layer 360 wide gives 320.
        var width = MathF.Min(layer.W - 40, 340);
        place = new Rect((layer.W - width) / 2, layer.H - safeBottom - Height - 34, width, Height);
        card = UiKit.Rect("card", layer.stage, UiKit.Hex("#f2b45a"), place.X, place.Y, width, Height, UiKit.Round(22));
        UiKit.Rect("paper", card, UiKit.Hex("#fff6e6"), 3, 3, width - 6, Height - 6, UiKit.Round(19));

        var tagWidth = MathF.Min(width - 60, 180);
        var tag = UiKit.Rect("tag", card, UiKit.Hex("#ff8fb1"), (width - tagWidth) / 2, -14, tagWidth, 30, UiKit.Round(15));
        UiKit.Txt("t", tag, 14, Colour.White, TextAnchor.MiddleCentre, 0, 0, tagWidth, 30).Text =
            Lang.T("Level.Found/Left_Inside", "Left inside!");
        UiKit.Txt("name", card, 22, UiKit.Hex("#4a2f1f"), TextAnchor.MiddleCentre, 16, 20, width - 32, 70).Text = name;
        Appear(0);
    }

    /// <summary>
    /// At 0 the card is clear and 26 below its place, at 0.5 half seen and 13 below, at 1 at rest.
    /// </summary>
    public void Appear(float k)
    {
        group.Opacity = k;
        UiKit.Place(card, place.X, place.Y + Rise * (1 - k), place.Width, place.Height);
    }

    /// <summary>
    /// Runs the other way from Appear: 0 is fully seen and 1 is gone. The card does not move.
    /// </summary>
    public void Fade(float k) => group.Opacity = 1 - k;

    public void Destroy() => layer.Destroy();
}
