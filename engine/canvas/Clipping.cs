namespace Engine;

/// <summary>Hides what its node's children draw outside its rectangle.</summary>
public sealed class RectClip : CanvasPart
{
    /// <summary>Over how many units the picture fades before the left and right (x) and the lower and upper (y) edges.</summary>
    public Vector2 Softness { get; set => Change(ref field, value); }
}

/// <summary>Shows its node's children only where the node's own <see cref="Picture"/> is opaque.</summary>
public sealed class ShapeClip : CanvasPart
{
    /// <summary>Whether that picture is drawn too.</summary>
    public bool ShowsShape { get; set => Change(ref field, value); } = true;
}

/// <summary>
/// What limits a graphic. The nearest rectangle and the nearest shape cut exactly, however they are turned;
/// those further out cut by their upright boxes.
/// </summary>
readonly record struct Clipping
{
    public static readonly Clipping None = new() { Box = new Rect(-1e6f, -1e6f, 2e6f, 2e6f) };

    public bool Cuts { get; private init; }

    /// <summary>What all of them leave, in pixels.</summary>
    public Rect Box { get; private init; }

    public Placement Frame { get; private init; }
    public Vector2 Softness { get; private init; }
    public Picture? Shape { get; private init; }
    public Placement ShapePlace { get; private init; }

    public Clipping To(in Placement frame, Vector2 softness) =>
        this with { Cuts = true, Box = Box.Within(frame.ScreenBox), Frame = frame, Softness = softness };

    public Clipping To(Picture shape, in Placement place) =>
        (Cuts ? this with { Box = Box.Within(place.ScreenBox) } : To(place, default)) with { Shape = shape, ShapePlace = place };
}
