/*
 * Gives the game its remote settings as static properties over a short-lived cache. A property
 * calls Read, which returns the kept record of that config type or gets one through Ask; the
 * property then limits numbers, trims text or drops links that Browser refuses. When ZConfig
 * throws or has nothing, a new record with its defaults goes through the same limits, so callers
 * needn't handle a missing config.
 */
using Tarvik.Services.RemoteConfigCms;

namespace Velmora.Player;

/// <summary>The game's only reader of remote configuration. Whatever the server sends, what comes out here is in range.</summary>
public static class RemoteValues
{
    const double KeptSeconds = 10;

    static readonly Dictionary<Type, (object Record, double ReadAt)> cache = [];
    static bool hooked;

    /// <summary>
    /// The end of a run drops the records and resets hooked, so that the next run's first read
    /// subscribes to ZConfig again.
    /// </summary>
    static RemoteValues() => App.Stopped += () =>
    {
        cache.Clear();
        hooked = false;
    };

    public static bool HintOn => Read<HintRemoteConfig>().enableHint;
    public static int LevelShowHint => Math.Max(2, Read<HintRemoteConfig>().levelShowHint);
    public static int FreeHintNum => Math.Max(0, Read<HintRemoteConfig>().freeHintNum);
    public static int HintGiftEvery => Math.Max(0, Read<HintRemoteConfig>().hintGiftEvery);

    public static bool SkipLevelOn => Read<SkipRemoteConfig>().enableSkipLevel;
    public static int LevelShowSkip => Math.Max(2, Read<SkipRemoteConfig>().levelShowSkip);
    public static int SkipFinePercent => Math.Max(0, Read<SkipRemoteConfig>().skipFinePercent);
    public static bool SkipMiniOn => Read<SkipRemoteConfig>().enableSkipMini;
    public static bool SkipMiniCashOn => Read<SkipRemoteConfig>().enableSkipMiniCash;
    public static int LevelShowSkipMini => Math.Max(1, Read<SkipRemoteConfig>().levelShowSkipMini);

    /// <summary>
    /// Zero or less becomes 0.01 and 25 becomes 10. Math.Clamp would let NaN through and turn
    /// infinity into 10, so the finite test comes first and gives 1 for both.
    /// </summary>
    public static float SoundMaster =>
        Read<SoundRemoteConfig>().soundMaster is var master && float.IsFinite(master) ? Math.Clamp(master, 0.01f, 10) : 1;

    public static bool ExplodeFinaleOn => Read<FinaleRemoteConfig>().enableExplodeFinale;

    /// <summary>After which cleaned part an advert may come: 0 the last, 1 the first, 2 each.</summary>
    public static int InterCleanedMode => Trimmed(Read<StepAdsRemoteConfig>().interCleanedMode).ToLowerInvariant() switch
    {
        "first" => 1,
        "all" => 2,
        _ => 0,
    };

    public static bool InterAssembledNoStyle => Read<StepAdsRemoteConfig>().interAssembledNoStyle;

    public static int NoAdsMinLevel => Math.Max(1, Read<NoAdsRemoteConfig>().noads_min_level);

    public static bool ReviewOn => Read<ReviewRemoteConfig>().enableReview;
    public static int ReviewFirstLevel => Math.Max(2, Read<ReviewRemoteConfig>().review_first_level);
    public static int ReviewEvery => Math.Max(0, Read<ReviewRemoteConfig>().review_every);
    public static int ReviewMax => Math.Max(0, Read<ReviewRemoteConfig>().review_max);

    public static bool SaveProgressOn => Read<SaveProgressRemoteConfig>().enableSaveProgress;

    public static string FbPageUrl => WebLink(Read<SocialRemoteConfig>().fbPageUrl);
    public static string FbGroupUrl => WebLink(Read<SocialRemoteConfig>().fbGroupUrl);
    public static string CustomerCareUrl => WebLink(Read<SocialRemoteConfig>().customerCareUrl);
    public static string CustomerCareId => Trimmed(Read<SocialRemoteConfig>().customerCareId);
    public static int SocialReward => Math.Max(0, Read<SocialRemoteConfig>().socialReward);

    public static bool BlueMatOn => Read<MatRemoteConfig>().enableBlueMat;

    static string Trimmed(string? text) => text?.Trim() ?? "";

    /// <summary>
    /// Tests the trimmed text and returns the same, so stray spaces don't cost a link; null or a
    /// refused link gives "".
    /// </summary>
    static string WebLink(string? text) => Browser.Accepts(Trimmed(text)) ? Trimmed(text) : "";

    static T Read<T>() where T : class, new()
    {
        double now = Clock.Real;
        // Each config type ages on its own: read at 100, a record serves until just before 110. An
        // update from the net empties the cache sooner.
        if (cache.TryGetValue(typeof(T), out var kept) && now - kept.ReadAt < KeptSeconds)
            return (T)kept.Record;
        if (!hooked)
            ZConfig.OnUpdateFromNet += cache.Clear;
        hooked = true;

        // Defaults are kept like a real answer, so a config that fails is asked for, and warned
        // about, once per ten seconds and not at each property read.
        var record = Ask<T>() ?? new T();
        cache[typeof(T)] = (record, now);
        return record;
    }

    static T? Ask<T>() where T : class, new()
    {
        try
        {
            return ZConfig.Config<T>();
        }
        catch (Exception fault)
        {
            Log.Warn($"[remote] {typeof(T).Name} not readable, the defaults stand: {fault.Message}");
            return null;
        }
    }
}
