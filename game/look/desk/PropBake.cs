namespace Velmora.Look;

/// <summary>Merges the pieces of a desk prop. None is merged yet.</summary>
public static class PropBake
{
    public static void RefreshAll() { }
}
