/*
 * Shows a thing's name on a card over a veil that fills the stage and hands taps to the caller.
 * The constructor builds everything unseen; the caller then drives it with shares from 0 to 1.
 * Appear brings in the layer and lets the card rise, TellToGoOn brings in the hint, and Fade takes
 * all of it out of sight. Fade leaves the layer in being, so Destroy has to follow.
 */
using SkiaSharp;

namespace Velmora.UIKit;

/// <summary>The card that names a thing which was left inside a device, on a veil that takes every tap.</summary>
public sealed class FoundCard
{
    const int Order = 40;
    const float Height = 104, Rise = 26;

    /// <summary>
    /// Painted once and shared by later cards; Veil paints it again when the sprite is no longer
    /// alive.
    /// </summary>
    [Lasts(As.Cache)] static Sprite? veilPicture;

    readonly UiLayer layer = new("Found card", Order);
    readonly OpacityGroup group;
    readonly CanvasRect card;
    readonly Label goOn;
    /// <summary>
    /// Where the card comes to rest, measured from foot; Appear works out each position from it.
    /// </summary>
    readonly Rect place;

    public FoundCard(string name, float safeBottom, Action tapped)
    {
        group = layer.stage.Node.Add<OpacityGroup>();
        var veil = UiKit.Rect("veil", layer.stage, Colour.White, 0, 0, layer.W, layer.H, Veil());
        UiKit.Fill(veil);
        UiInput.Add(layer, veil, tapped, everywhere: true, closes: true);

        // It hangs on the middle of the lower edge, wherever a window that changes its shape puts that.
        var foot = UiKit.NewRect("foot", layer.stage);
        (foot.AnchorMin, foot.AnchorMax, foot.Size) = (new Vector2(0.5f, 0), new Vector2(0.5f, 0), Vector2.Zero);
        float width = MathF.Min(layer.W - 40, 340), wide = layer.W - 32;
        // Negative y lies above the lower edge. With safeBottom 0, the card spans -138 to -34, and
        // the hint fits below it from -30 to -4.
        place = new Rect(-width / 2, -safeBottom - Height - 34, width, Height);
        card = Paper.Note.PutStretchy("card", foot, place.X, place.Y, width, Height);

        float tagWidth = MathF.Min(width - 60, 150);
        var tag = UiKit.PlaceCentre(Paper.NewTag.PutStretchy("tag", card, 0, 0, tagWidth, 28), width / 2, 1, tagWidth, 28);
        tag.Rotation = 2;
        var news = UiKit.Txt("t", tag, 17, Colour.White, TextAnchor.MiddleCentre, 6, 0, tagWidth - 12, 28);
        UiKit.Fitted(news, Lang.T("Level.Found/Left_Inside", "Left inside!"));
        var thing = UiKit.Txt("name", card, 26, Paper.TitleInk, TextAnchor.MiddleCentre, 16, 16, width - 32, 50);
        UiKit.Fitted(thing, name).Wrap = true;
        var goes = UiKit.Txt("goes back", card, 17, Paper.BodyInk, TextAnchor.MiddleCentre, 16, 66, width - 32, 26);
        UiKit.Fitted(goes, Lang.T("Level.Found/Its_Owner_Gets_It_Back", "Its owner gets it back"));
        float below = place.YMax + 4;
        // A child of foot and not of the card, so it stays put while the card rises. Its alpha is
        // 0 until TellToGoOn raises it.
        goOn = UiKit.Txt("go on", foot, 18, Colour.White.WithAlpha(0), TextAnchor.MiddleCentre, -wide / 2, below, wide, 26);
        UiKit.Fitted(goOn, Lang.T("Comic/Tap_To_Continue", "Tap to continue"));
        Appear(0);
    }

    /// <summary>A tap closes it now.</summary>
    public void TellToGoOn(float k) => goOn.Colour = Colour.White.WithAlpha(0.85f * k);

    public void Appear(float k)
    {
        group.Opacity = k;
        // At k 0.5 the card is still 13 units below its place.
        UiKit.Place(card, place.X, place.Y + Rise * (1 - k), place.Width, place.Height);
    }

    /// <summary>
    /// Fade(0) gives the same opacity as Appear(1), so one can follow the other without a jump.
    /// </summary>
    public void Fade(float k) => group.Opacity = 1 - k;

    public void Destroy() => layer.Destroy();

    /// <summary>It leaves the thing itself in the light.</summary>
    static Sprite Veil() => veilPicture = veilPicture.IfAlive() ?? Sprite.Paint(18, 32, canvas =>
    {
        var dusk = new SKColor(20, 13, 31, 97);
        // Clear out to half the radius, then darker up to the full dusk at 8; Clamp carries the
        // dusk on to the corners.
        using var shader = SKShader.CreateRadialGradient(new SKPoint(9, 14.5f), 8, [dusk.WithAlpha(0), dusk], [0.5f, 1], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = shader };
        canvas.DrawPaint(paint);
    });
}
