namespace Velmora.Bench;

/// <summary>What sets one hand tool apart from the others. Lengths are in the tool's own units unless they say otherwise.</summary>
public sealed class ToolKind(string key, string icon, Vector2 face, float size, float reach, float follow, float clearance)
{
    /// <summary>One unit of a tool's model, in radii of the device.</summary>
    public const float Unit = 0.22f;

    public static readonly ToolKind Brush = new("brush", "🧹", new(1.09f, 0.38f), 1, 1.43f, 28, 1.45f) { RestYaw = MathF.PI / 2 };
    public static readonly ToolKind Sponge = new("sponge", "🧽", new(1.3f, 0.85f), 0.8f, 1.3f, 45, 1.3f);
    public static readonly ToolKind Wire = new("wirebrush", "🪥", new(1.35f, 0.32f), 0.9f, 1.3f, 45, 1.45f);
    public static readonly ToolKind Scraper = new("scraper", "🔪", new(1.15f, 0.22f), 0.6f, 1.43f, 45, 1.2f) { RestYaw = 1.6f };
    public static readonly ToolKind Sand = new("sandblock", "🧱", new(1.25f, 0.62f), 0.8f, 1.43f, 45, 1.3f);
    public static readonly ToolKind Paint = new("paintbrush", Brush.Icon, Brush.Face, 1, 1.43f, 45, 0.75f);

    public static readonly ToolKind Vacuum =
        new("minivac", "🌀", new(1.05f, 0.44f), 0.55f, 1.38f, 45, 0.75f) { KeepsHeading = true, RestYaw = 1.9f };

    public static readonly ToolKind Air =
        new("airduster", "💨", new(1.1f, 1.1f), 0.8f, 1.2f, 11, 0.3f)
        { KeepsHeading = true, Hover = 0.22f, RestYaw = 1.4f };

    public static readonly ToolKind Spray =
        new("spraygun", "🔫", new(1.4f, 0.7f), 0.5f, 1.43f, 11, 0.3f)
        { KeepsHeading = true, Hover = 0.08f, RestYaw = 1.5f * MathF.PI };

    public static readonly ToolKind Can =
        new("spraycan", "🥫", new(1, 1), 0.8f, 1.43f, 11, 0.3f) { KeepsHeading = true, Hover = 0.08f, RestYaw = 1.4f };

    public static readonly ToolKind[] All = [Brush, Sponge, Paint, Air, Wire, Vacuum, Scraper, Spray, Can, Sand];

    /// <summary>Of its model.</summary>
    public string Key => key;

    public string Icon => icon;

    /// <summary>Half the working face: the long way, then the short way.</summary>
    public Vector2 Face => face;

    /// <summary>Of the model, against the brush.</summary>
    public float Size => size;

    /// <summary>The radius of its round stamp.</summary>
    public float Reach => reach;

    /// <summary>How fast it follows the hand, a second: its weight.</summary>
    public float Follow => follow;

    /// <summary>How far around its tip it must keep out of the part.</summary>
    public float Clearance => clearance;

    /// <summary>How far above the surface it is held, in radii of the device.</summary>
    public float Hover { get; init; } = 0.04f;

    /// <summary>Its heading while it waits, in radians.</summary>
    public float RestYaw { get; init; }

    /// <summary>It doesn't turn with the stroke.</summary>
    public bool KeepsHeading { get; init; }

    /// <summary>It works from a distance.</summary>
    public bool Blows => Hover > Brush.Hover;

    /// <summary>Any name that isn't a tool's means the brush.</summary>
    public static ToolKind Of(string? tool) => tool switch
    {
        "sponge" => Sponge,
        "air" => Air,
        "wire" => Wire,
        "vacuum" => Vacuum,
        "scraper" => Scraper,
        "spray" => Spray,
        "spraycan" => Can,
        "sand" => Sand,
        _ => Brush,
    };
}
