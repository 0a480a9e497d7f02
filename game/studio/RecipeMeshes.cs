namespace Velmora.Studio;

/// <summary>The mesh pieces that recipes build with. There are none to load yet.</summary>
public static class RecipeMeshes
{
    public static List<string> Missing(Recipe r) => [];

    public static bool OwnMissing(Recipe r) => false;

    /// <summary>Gives the number of pieces that could not be loaded.</summary>
    public static Task<int> Preload(Recipe r, string key) => Task.FromResult(0);
}
