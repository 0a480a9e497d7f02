using Newtonsoft.Json.Linq;
using Tarvik.Core;
using Tarvik.Services;
using Tarvik.Services.Network;

namespace Velmora.Device;

/// <summary>The game's side of the levels that the game server sends: what it has itself, and what of theirs it can play.</summary>
[Primary]
public sealed class LevelCms : IZLevelProvider
{
    const int SurveyStep = 10;

    static LevelCms() => App.Stopped += () => Played = 0;

    /// <summary>The player's job, from 1; 0 before the first.</summary>
    public static int Played { get; set; }

    /// <summary>The texts to play, by level number. A stored one that can't be played yet gives the game's own.</summary>
    internal static SortedDictionary<int, string> Stored =>
        new(ZLevelManager.GetAllLevels().ToDictionary(level => level, level => ZLevelManager.Instance.GetLevelData(level)));

    public string GetLevelData(int level) => GameLevels.LocalText(level);

    public string GetLevelParam(string levelData) => "";

    /// <summary>Can it be played now? A model that is missing is fetched, so that it can be later.</summary>
    public bool IsValidLevelData(string levelData)
    {
        string? device = DeviceOf(levelData, out string? key);
        if (key == null)
            return false;
        if (CanBuild(device))
            return true;
        LevelPacks.Want(key);
        return false;
    }

    /// <summary>The device that a level's recipe stands on; none when it builds its own, or is no level.</summary>
    public static string? DeviceOf(string levelData, out string? key)
    {
        string? recipe = LevelTxt.Decode(levelData, out var header);
        key = recipe != null && header?.key is { Length: > 0 } named ? named : null;
        return key == null ? null : GameLevels.BaseIn(recipe!, key);
    }

    public static void Note(string text) => Log.Info("[levels] CMS: " + text);

    /// <summary>Drops a copy that the game has refused.</summary>
    public static void Remove(int level) => ZLevelManager.SaveLevels(new() { [level] = "" }, null, null);

    /// <summary>A developer's way to tell the server of many levels: ten a second.</summary>
    public static async void Survey(int first, int last)
    {
        for (int level = first; level <= last; level += SurveyStep)
        {
            int to = Math.Min(level + SurveyStep - 1, last);
            Note($"đọc CMS: báo hash level {level}–{to}");
            Tell(level, to);
            await Task.Delay(1000);
        }
    }

    internal static bool CanBuild(string? device) => device == null || DeviceLoader.CanLoad(device);

    internal static void Tell(int first, int last) => new SCLevelMd5DataReq { levels = [.. Enumerable.Range(first, last - first + 1)] }.OnData();
}

/// <summary>Levels came: what becomes of each is noted, and the list is read again at the next job.</summary>
public sealed class LevelsArrived : SCMessageListener<SCLevels>
{
    public override void OnMessage(SCLevels message)
    {
        if (message.level2Data is not { Count: > 0 } texts)
        {
            LevelCms.Note($"server không gửi level nào ({message.filterId})");
            return;
        }
        foreach (var (level, text) in texts.OrderBy(pair => pair.Key))
            LevelCms.Note(Fate(level, text));
        GameLevels.Stale();
        GameLevels.Tell();
    }

    static string Fate(int level, string? text)
    {
        if (string.IsNullOrEmpty(text))
            return $"level {level}: server gỡ bản CMS, dùng bản trong app";
        string? device = LevelCms.DeviceOf(text, out string? key);
        if (key == null)
            return $"level {level}: LỖI, file hỏng hoặc không phải level .txt, dùng bản trong app";
        if (LevelCms.CanBuild(device))
            return $"level {level} {key}: đã nhận, model có sẵn, dùng từ lần vào màn sau";
        return LevelPacks.Want(key)
            ? $"level {level} {key}: đã nhận, thiếu model, đang tải zip"
            : $"level {level} {key}: LỖI, thiếu model và không có trong catalog CDN";
    }
}

/// <summary>The server asks what the player plays: it also hears of the ten levels from where the player is.</summary>
public sealed class LevelsAsked : SCMessageListener<SCLevelMd5DataReq>
{
    const int Around = 10;

    public override void OnMessage(SCLevelMd5DataReq message)
    {
        if (message.levels is not { Count: > 0 } levels)
            return;
        LevelCms.Note(levels.Count == 1 ? $"server hỏi level {levels[0]}" : $"server hỏi level {levels.Min()}–{levels.Max()}");
        int player = LevelCms.Played;
        if (levels.Count == 1 || player < 1 || levels.Contains(player))
            return;
        LevelCms.Note($"người chơi ở level {player}: báo thêm level {player}–{player + Around - 1}");
        LevelCms.Tell(player, player + Around - 1);
    }
}
