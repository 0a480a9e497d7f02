namespace Velmora.Bench;

public enum SkinShape { Cone, Sphere, Hemisphere, Fan, Box }

public enum SkinFrom { Nozzle, Hit }

/// <summary>One kind of particle that a skin throws. Sizes and speeds are in view units: an eighth of the picture's height.</summary>
public sealed class ToolSkinEmit
{
    /// <summary>The sprite's name.</summary>
    public required string tex { get; init; }

    public float life0 { get; init; }
    public float life1 { get; init; }
    public float size0 { get; init; }
    public float size1 { get; init; }
    public float speed0 { get; init; }
    public float speed1 { get; init; }

    /// <summary>Particles a second; with none, <see cref="burst"/> come at once, <see cref="every"/> so many seconds.</summary>
    public float rate { get; init; }

    public float burst { get; init; }
    public float every { get; init; } = 0.1f;

    /// <summary>Times gravity; below 0 they rise.</summary>
    public float grav { get; init; }

    /// <summary>In degrees.</summary>
    public float spread { get; init; } = 14;

    public Colour c0 { get; init; }
    public Colour c1 { get; init; }

    /// <summary>The most that live at once.</summary>
    public int max { get; init; }

    public SkinShape shape { get; init; }
    public SkinFrom from { get; init; }

    /// <summary>Each grows from the one size to the other, instead of having a size between them.</summary>
    public bool grow { get; init; }

    /// <summary>They have the dirt's colour times <see cref="tintK"/>, and are as many as there is dirt.</summary>
    public bool dirtTint { get; init; }

    public float tintK { get; init; } = 1;
}
