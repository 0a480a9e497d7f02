namespace Velmora.Flow;

/// <summary>The server's copy of the save. There is no server yet.</summary>
public static class CloudSave
{
    /// <summary>The save has been written.</summary>
    public static void Dirty()
    {
    }

    /// <summary>The save has been loaded. While <see cref="Save.Damaged"/>, ask for the server's copy before any upload, then clear that.</summary>
    public static void Follow(SaveData save)
    {
    }
}

/// <summary>The hints that the player owns. None are given yet.</summary>
public static class Boosters
{
    public static void Reset()
    {
    }
}

/// <summary>The photos of finished repairs. None are taken yet.</summary>
public static class AlbumStore
{
    public static void Clear()
    {
    }
}

/// <summary>The welcome-back talk. Nobody talks yet.</summary>
public static class Welcome
{
    public static void ResetSession()
    {
    }
}
