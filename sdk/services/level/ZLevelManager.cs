using System.Globalization;
using Tarvik.Services.Network;

namespace Tarvik.Services;

/// <summary>
/// The levels that the game server has sent, as files of the player's folder: they come before the game's own when the game can play them.
/// </summary>
public sealed partial class ZLevelManager(IZLevelProvider levelProvider) : MySingleton<ZLevelManager>
{
    public const string LEVEL_DATA_EXTENSION = ".data";
    public const string LEVEL_PARAM_EXTENSION = ".param";
    public const string LEVEL_DIFFICULTY_EXTENSION = ".difficulty";

    /// <summary>An event with the pair (filter id, variant).</summary>
    public const string LEVEL_AB_INFORMATION = "tarvik.modules.level.core_level_ab_information";

    public const int LEVEL_DIFFICULTY_EASY = 0;
    public const int LEVEL_DIFFICULTY_HARD = 1;
    public const int LEVEL_DIFFICULTY_EXTREME = 2;

    const int ReplySeconds = 5;

    public string? FilterID => AbLevelInfo.Instance.filterID;
    public string? AbVariant => AbLevelInfo.Instance.abVariant;

    static string Folder => Files.InData("tarvik", "server_levels");

    /// <summary>The start-up hook: modules ask for the player's level by this request.</summary>
    public static void RegisterEventBus() => GameRequest<int>.Register(GameDataConst.EVENT_GET_LEVEL, () => LevelData.Instance.level);

    public static string GetFilePath(int level, string fileExtension) => Path.Join(Folder, level.ToString(CultureInfo.InvariantCulture) + fileExtension);

    /// <summary>An empty content deletes the file. Any thread may call.</summary>
    public static void Save(int level, string? content, string extension)
    {
        string path = GetFilePath(level, extension);
        if (content == "")
            Files.Delete(path);
        else if (ReadFile(level, extension) != (content ?? ""))
            Files.Write(path, content ?? "");
    }

    /// <inheritdoc cref="Save"/>
    public static void SaveLevels(Dictionary<int, string?>? level2Data, Dictionary<int, string?>? level2Param, Dictionary<int, int>? level2Difficulty)
    {
        foreach (var (level, data) in level2Data ?? [])
            Save(level, data, LEVEL_DATA_EXTENSION);
        foreach (var (level, param) in level2Param ?? [])
            Save(level, param, LEVEL_PARAM_EXTENSION);
        foreach (var (level, difficulty) in level2Difficulty ?? [])
            Save(level, difficulty.ToString(CultureInfo.InvariantCulture), LEVEL_DIFFICULTY_EXTENSION);
    }

    /// <summary>Easy when the server hasn't said.</summary>
    public static int GetLevelDifficulty(int level) =>
        int.TryParse(ReadFile(level, LEVEL_DIFFICULTY_EXTENSION), CultureInfo.InvariantCulture, out int difficulty) ? difficulty : LEVEL_DIFFICULTY_EASY;

    /// <summary>The numbers of all levels that the server has sent, in order.</summary>
    public static int[] GetAllLevels()
    {
        if (!Directory.Exists(Folder))
            return [];
        var names = Directory.GetFiles(Folder, "*" + LEVEL_DATA_EXTENSION).Select(Path.GetFileNameWithoutExtension);
        return [.. names.Select(NumberOf).OfType<int>().Order()];
    }

    public void SaveAbInformation(string? filterID, string? abVariant)
    {
        var info = AbLevelInfo.Instance;
        (info.filterID, info.abVariant) = (filterID, abVariant);
        info.Save();
        GameEvent<(string?, string?)>.Emit(LEVEL_AB_INFORMATION, (filterID, abVariant));
    }

    public string GetLevelData(int level) =>
        AskProvider(() => ReadFile(level, LEVEL_DATA_EXTENSION) is { } sent && levelProvider.IsValidLevelData(sent) ? sent : levelProvider.GetLevelData(level));

    public string GetLevelParam(int level) =>
        ReadFile(level, LEVEL_PARAM_EXTENSION) ?? AskProvider(() => levelProvider.GetLevelParam(GetLevelData(level)));

    public string GetLevelDataMd5(int level) => Md5Utils.GetMd5First5Char(GetLevelData(level));

    /// <summary>The server's content takes the place of the current level's.</summary>
    public void ForcePlayLevel(string? levelData) => Save(LevelData.Instance.level, levelData, LEVEL_DATA_EXTENSION);

    /// <summary>Asks the server whether it knows this content.</summary>
    public void VerifyLevel(string levelData, Action<bool> onResult) => new CSLevelVerifyReq { md5LevelData = Md5Utils.GetMd5First5Char(levelData) }
        .AddSCListener<SCLevelVerifyRsp>((_, _, success) => onResult(success), ReplySeconds).Send();

    static string AskProvider(Func<string> question)
    {
        try
        {
            return question();
        }
        catch (Exception fault)
        {
            Log.Error("[level] the game's levels can't be read", fault);
            return "";
        }
    }

    static string? ReadFile(int level, string extension)
    {
        try
        {
            return File.ReadAllText(GetFilePath(level, extension));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    static int? NumberOf(string? name) => int.TryParse(name, CultureInfo.InvariantCulture, out int number) ? number : null;
}
