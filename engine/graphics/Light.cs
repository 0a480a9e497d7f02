namespace Engine;

public enum LightKind
{
    /// <summary>Parallel light along the node's forward axis. The first active one counts.</summary>
    Sun,

    /// <summary>A cone along the node's forward axis. The first active one counts.</summary>
    Lamp,

    /// <summary>To all sides, without shadows. The strongest <see cref="Light.MostPoints"/> count, and three in the cheapest look.</summary>
    Point,
}

/// <summary>A light at its node; it shines for cameras that see the node's layer.</summary>
public sealed class Light : Component
{
    public const int MostPoints = 8;

    public LightKind Kind { get; set; } = LightKind.Point;
    public Colour Colour { get; set; } = Colour.White;

    /// <summary>How bright a white card that faces it becomes: anywhere in the sun, one unit away from a lamp or point.</summary>
    public float Intensity { get; set; } = 1;

    /// <summary>Where a lamp's or point's light ends. The sun casts shadows within this distance of its node.</summary>
    public float Range { get; set; } = 10;

    /// <summary>Of a lamp, from rim to rim in degrees.</summary>
    public float Cone { get; set; } = 90;

    /// <summary>The share of a lamp's cone over which its light fades towards the rim.</summary>
    public float SoftRim { get; set; } = 0.75f;

    public bool CastsShadows { get; set; } = true;

    /// <summary>What makes shadows soft: a lamp's radius, or the sun's radius over its distance.</summary>
    public float Size { get; set; } = 0.05f;

    /// <summary>Of the sun: the intensity of the bright sky round it, which also reaches what lies outside the panes.</summary>
    public float SkyIntensity { get; set; }

    public Colour SkyColour { get; set; } = Colour.White;

    /// <summary>Of the sun: the window that it shines through, centred on the line through its node. Null is open air.</summary>
    public WindowPanes? Panes { get; set; }
}

/// <summary>A window as the sun sees it, in world units along the right and up axes of the sun's node.</summary>
/// <param name="Bar">The width of the bars between panes.</param>
/// <param name="Blur">The width of the soft edge of each pane's light.</param>
/// <param name="Pool">The light is full at this x and y, and fades to a little at a distance of z; 0 keeps it even.</param>
public readonly record struct WindowPanes(int Columns, int Rows, Vector2 Size, float Bar, float Blur, Vector3 Pool = default);
