namespace Velmora.Device;

/// <summary>The level texts that the publisher's content service has sent. There is no server yet, so there are none.</summary>
public static class LevelCms
{
    static LevelCms() => App.Stopped += Stored.Clear;

    /// <summary>By level number.</summary>
    internal static SortedDictionary<int, string> Stored { get; } = [];

    /// <summary>Drops a copy that the game has refused.</summary>
    public static void Remove(int level) => Stored.Remove(level);
}
