namespace Velmora.Audio;

/// <summary>The feels, from the lightest touch to the celebration; E1 is a refusal.</summary>
public enum HapticCode { H0, H1, H2, H3, H4, H5, E1 = 7 }

public static class HapticUtility
{
    public static void Play(HapticCode code) { }

    public static void StopAll() { }
}

public static class HapticFeel
{
    public static void Buzz(int ms) { }

    public static void Buzz(int[] pattern) { }
}
