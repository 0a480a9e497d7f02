namespace Velmora.Flow;

/// <summary>How much the dust may cost. There is no dust yet.</summary>
public static class DustQuality
{
    public static void Apply()
    {
    }

    public static string Describe() => "Dust: -";
}
