namespace Engine;

/// <summary>
/// A node's place on a canvas, y up. It hangs between two anchors, which are shares of its parent's rectangle, and turns and scales
/// about its pivot. The node's own pose in the world plays no part.
/// </summary>
public sealed class CanvasRect : CanvasPart
{
    static readonly Vector2 middle = new(0.5f);

    public Vector2 AnchorMin { get; set => Change(ref field, value); } = middle;
    public Vector2 AnchorMax { get; set => Change(ref field, value); } = middle;

    /// <summary>As a share of its own size.</summary>
    public Vector2 Pivot { get; set => Change(ref field, value); } = middle;

    /// <summary>Of the pivot, from its place between the anchors.</summary>
    public Vector2 Position { get; set => Change(ref field, value); }

    /// <summary>Beyond what the anchors span: with both anchors in one point, its size.</summary>
    public Vector2 Size { get; set => Change(ref field, value); } = new(100);

    public Vector2 Scale { get; set => Change(ref field, value); } = Vector2.One;

    /// <summary>Degrees, anticlockwise.</summary>
    public float Rotation { get; set => Change(ref field, value); }

    /// <summary>Degrees about its upright axis, as a card is turned over: it gets narrower, and then shows mirrored.</summary>
    public float Turn { get; set => Change(ref field, value); }

    /// <summary>The lower left corner from the lower left anchor; setting it leaves the opposite corner where it is.</summary>
    public Vector2 OffsetMin
    {
        get => Position - Size * Pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>The upper right corner from the upper right anchor.</summary>
    public Vector2 OffsetMax
    {
        get => Position + Size * (Vector2.One - Pivot);
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>The rectangle in its own space, whose origin is the pivot.</summary>
    public Rect Area => Locate().Area;

    /// <summary>From its own space to the canvas's pixels.</summary>
    public Matrix3x2 ToScreen => Locate().ToScreen;

    /// <summary>The upright box around it, in pixels.</summary>
    public Rect ScreenBox => Locate().ScreenBox;

    public CanvasRect? Parent => Alive ? Node.Parent?.Get<CanvasRect>() : null;

    /// <summary>A new node with a rectangle.</summary>
    public static CanvasRect Create(string name, Node? parent) => new Node(name, parent) { Layer = parent?.Layer ?? 0 }.Add<CanvasRect>();

    public void SetOffsets(Vector2 min, Vector2 max)
    {
        Size = max - min;
        Position = min + Size * Pivot;
    }

    /// <summary>A point of its own space in another rectangle's.</summary>
    public Vector2 PointIn(CanvasRect other, Vector2 point)
    {
        // Below the other rectangle, the way round by the screen would only add rounding errors.
        if (Alive && other.Alive && Node.IsUnder(other.Node))
            return Vector2.Transform(point, Locate(top: other).ToScreen);
        return other.FromScreen(Vector2.Transform(point, ToScreen));
    }

    public Vector2 FromScreen(Vector2 pixel) =>
        Matrix3x2.Invert(ToScreen, out var back) ? Vector2.Transform(pixel, back) : new(float.NaN);

    /// <summary>Whether a point of the screen lies on it; edges count.</summary>
    public bool Covers(Vector2 pixel) => Area.Contains(FromScreen(pixel));

    internal Placement Inside(in Placement parent)
    {
        var room = parent.Area.Size;
        var size = room * (AnchorMax - AnchorMin) + Size;
        var origin = parent.Area.Min + room * Vector2.Lerp(AnchorMin, AnchorMax, Pivot) + Position;
        var scale = new Vector2(Scale.X * MathF.Cos(float.DegreesToRadians(Turn)), Scale.Y);
        var toParent = Matrix3x2.CreateScale(scale) * Matrix3x2.CreateRotation(float.DegreesToRadians(Rotation));
        toParent.Translation = origin;
        return new Placement(new Rect(-size * Pivot, size), toParent * parent.ToScreen);
    }

    internal override void OnRearranged() => Rearrange();

    protected override void OnCreated()
    {
        // In a cloned node, a part that comes before this copy has made a rectangle of its own.
        if (Node.Get<CanvasRect>() is { } first && first != this)
            first.DestroyNow();
    }

    /// <summary>Its place on the screen, or in the space of <paramref name="top"/>.</summary>
    Placement Locate(CanvasRect? top = null)
    {
        if (this == top)
            return new Placement(Area, Matrix3x2.Identity);
        if (Parent is { } parent)
            return Inside(parent.Locate(top));
        return Alive && Node.Get<Canvas>() is { } canvas ? canvas.Whole : Inside(new Placement(default, Matrix3x2.Identity));
    }
}

/// <summary>A rectangle in its own space, and the way from there to the pixels.</summary>
readonly record struct Placement(Rect Area, Matrix3x2 ToScreen)
{
    public bool Turned => ToScreen.M12 != 0 || ToScreen.M21 != 0;

    /// <summary>The upright box around it, in pixels.</summary>
    public Rect ScreenBox
    {
        get
        {
            var half = Area.Size / 2;
            var reach = Vector2.Abs(ToScreen.X * half.X) + Vector2.Abs(ToScreen.Y * half.Y);
            return new Rect(Vector2.Transform(Area.Centre, ToScreen) - reach, 2 * reach);
        }
    }
}
