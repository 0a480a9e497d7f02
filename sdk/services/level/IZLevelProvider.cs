namespace Tarvik.Services;

/// <summary>A game's own levels, which the server's may replace.</summary>
public interface IZLevelProvider : IMySingleton
{
    string GetLevelData(int level);

    /// <summary>Whether a content that the server sent can be played.</summary>
    bool IsValidLevelData(string levelData);

    string GetLevelParam(string levelData);
}

/// <summary>Serves a game that has none.</summary>
public sealed class ZLevelProviderTmp : IZLevelProvider
{
    public string GetLevelData(int level) => "";

    public bool IsValidLevelData(string levelData) => false;

    public string GetLevelParam(string levelData) => "";
}
