namespace Engine;

/// <summary>How a camera turns light into a picture.</summary>
public sealed record Grade
{
    public float Exposure { get; set; } = 1;

    /// <summary>Added round mid grey.</summary>
    public float Contrast { get; set; } = 0.24f;

    public float Saturation { get; set; } = 1.13f;

    /// <summary>Scales the glow round what is brighter than white.</summary>
    public float Bloom { get; set; } = 1;

    /// <summary>How much darker, towards brown, the corners are.</summary>
    public float Vignette { get; set; }

    /// <summary>The strength of the shafts of daylight that slant in from the upper left.</summary>
    public float SunShafts { get; set; }

    /// <summary>Lit air round a point of the world, as under a lamp; the alpha is its strength.</summary>
    public Colour Haze { get; set; }

    public Vector3 HazeAt { get; set; }

    /// <summary>In world units.</summary>
    public float HazeRadius { get; set; } = 1;
}
