namespace Velmora.Look;

/// <summary>How old things look: the numbers that wear, dirt and damage marks share.</summary>
public static class Ageing
{
    /// <summary>On the strength of the aged look as a whole.</summary>
    public const float AgeK = 1.1f;

    /// <summary>The chipping that every painted, plastic or wooden edge has.</summary>
    public const float EdgeChip = 0.2f;

    /// <summary>The most wear, and the most dust, that a part shows when no task of the job deals with it.</summary>
    public const float UntaskedCap = 0.65f, UntaskedDust = 0.22f;

    /// <summary>
    /// The most that a part looks aged when no task of the job deals with it: a little dull, which the band of light at "All fixed!" turns
    /// into a gleam.
    /// </summary>
    public const float UntaskedAge = 0.2f;

    /// <summary>On the wear of parts that are not dirty.</summary>
    public const float WearK = 3;

    public const float DirtK = 1.5f, DirtMax = 2, DirtGlowMax = 1.2f;
    public const float DamageContrast = 1.3f, DamageHalo = 0.6f;

    /// <summary>The strength of a device's dirt as it is shown; never less than asked for.</summary>
    public static float Dirt(float s) => MathF.Max(s, MathF.Min(DirtK * s, DirtMax));
}
