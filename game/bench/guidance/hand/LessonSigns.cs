namespace Velmora.Bench;

/// <summary>The ring round the next screw and the arrow that asks for a turn. Each is made when it is first shown.</summary>
sealed class LessonSigns(UiLayer layer)
{
    const float RingSide = 46, RingPeriod = 1.4f;

    Picture? screwRing, turnArrow;
    float screwRingT;

    public Vector2? RingAt { get; private set; }

    public void ScrewRing(Vector2? at, Colour colour)
    {
        RingAt = at;
        screwRing?.Node.Active = at != null;
        if (at is not { } point)
            return;
        screwRing ??= Make("screw ring", GesturePictures.ScrewRing);
        screwRingT += Clock.UnscaledDelta;
        screwRing.Colour = colour;
        UiKit.PlaceCentre(screwRing, point.X, point.Y, RingSide, RingSide).Scale =
            new Vector2(1.05f + 0.2f * MathF.Cos(MathF.Tau * screwRingT / RingPeriod));
    }

    public bool ArrowShown => turnArrow?.Node.Active == true;

    public void TurnArrow(Vector2? at, float lean)
    {
        turnArrow?.Node.Active = at != null;
        if (at is not { } point)
            return;
        turnArrow ??= Make("turn arrow", GesturePictures.TurnArrow);
        turnArrow.Colour = Colour.White.WithAlpha(0.9f);
        UiKit.PlaceCentre(turnArrow, point.X + 3 * lean, point.Y + 42, 220, 85).Rotation = 4 * lean;
    }

    /// <summary>Its shadow keeps a white sign readable on a white device.</summary>
    Picture Make(string name, Sprite sprite)
    {
        var sign = UiKit.Img(name, layer.stage, sprite, 0, 0, 0, 0);
        UiKit.PictureShadow(sign, UiKit.Rgba(20, 12, 6, 0.7f), 0.7f, 1.4f);
        return sign;
    }
}
