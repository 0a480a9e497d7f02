namespace Engine;

/// <summary>How a camera turns light into a picture.</summary>
public sealed record Grade
{
    public const float UsualContrast = 0.24f, UsualSaturation = 1.13f;

    public float Exposure { get; set; } = 1;

    /// <summary>Added round mid grey.</summary>
    public float Contrast { get; set; } = UsualContrast;

    public float Saturation { get; set; } = UsualSaturation;
}
