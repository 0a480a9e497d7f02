namespace Velmora.Bench;

/// <summary>A special tool that stands in for plain cleaning tools, with a model, a stroke, sounds and particles of its own.</summary>
/// <param name="replaces">The plain tools that it may stand in for.</param>
/// <param name="motion">The plain tool that it moves like.</param>
/// <param name="mode">How its stroke wipes.</param>
public sealed record ToolSkin(string id, string vi, string en, string[] replaces, string motion, string mode)
{
    /// <summary>The name of its rig, if that isn't its id.</summary>
    public string? model { get; init; }

    /// <summary>Degrees added to its heading while it waits.</summary>
    public float yaw { get; init; }

    /// <summary>It is pointed at the part from a distance.</summary>
    public bool aimed { get; init; }

    /// <summary>The game's sound that it rubs or bites with.</summary>
    public string? gameSfx { get; init; }

    /// <summary>Times the stroke's radius.</summary>
    public float rk { get; init; } = 1;

    /// <summary>Times the stroke's strength.</summary>
    public float sk { get; init; } = 1;

    public float size { get; init; } = 1;
    public float setupSize { get; init; } = 1;

    /// <summary>Degrees that set the model upright in its rig.</summary>
    public Vector3 setupRot { get; init; }

    public Vector2 face { get; init; } = new(1.1f, 1.1f);
    public string? icon { get; init; }

    /// <summary>The sound that runs while it works.</summary>
    public string? loop { get; init; }

    /// <summary>The set of single sounds that its strokes make.</summary>
    public string? takes { get; init; }

    public float loudness { get; init; } = 0.55f;

    /// <summary>How far the loop winds up while the tool is held.</summary>
    public float pitchRise { get; init; }

    /// <summary>The least seconds between two takes.</summary>
    public float takeGap { get; init; } = 0.16f;

    public bool wet { get; init; }

    /// <summary>It makes dirt glow, and its particles fly from dirt only.</summary>
    public bool hot { get; init; }

    public ToolSkinEmit[] fx { get; init; } = [];

    public string Model => string.IsNullOrEmpty(model) ? id : model;
    public bool TurnedBySetup => setupRot.LengthSquared() >= 1e-10f;

    public bool Replaces(string? tool) => tool != null && replaces.Contains(tool);
}
