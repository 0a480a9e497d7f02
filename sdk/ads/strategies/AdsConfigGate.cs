using System.Collections;
using CmsConfig = Tarvik.Services.RemoteConfigCms.ZConfig;
using GameConfig = Tarvik.Services.RemoteConfig.ZConfig;

namespace Tarvik.Ads;

/// <summary>Whether the remote values have come far enough for the adverts to act on them. A source that failed has settled too.</summary>
public static class AdsConfigGate
{
    public const float DEFAULT_TIMEOUT_SECONDS = 15;
    public const float CMS_FIRST_TIMEOUT_SECONDS = 60;
    public const string ADMOB_META_CONFIG_KEY = "moMulAdmobMetaConfig";

    public static bool IsGameConfigSettled => IsSettled(GameConfig.InitState);
    public static bool IsCmsConfigSettled => IsSettled(CmsConfig.InitState);
    public static bool IsReady => IsCmsConfigSettled;
    public static bool CmsHasAdmobMetaConfig => CmsHasKey(ADMOB_META_CONFIG_KEY);
    public static bool IsAdmobConfigReady => IsCmsFirstReady(CmsHasAdmobMetaConfig);

    public static bool IsSettled(ExecState state) => state.IsDone();

    public static bool CmsHasKey(string key) => CmsConfig.Configs.ContainsKey(key);

    /// <summary>
    /// For a module that reads each key from the game server's values, and from the gateway's where those lack it: the gateway is waited
    /// for only when it is needed.
    /// </summary>
    public static bool IsCmsFirstReady(bool cmsHasAllKeys) => IsCmsConfigSettled && (cmsHasAllKeys || IsGameConfigSettled);

    /// <summary>A routine that ends when the values are there or the time is over.</summary>
    public static IEnumerator WaitUntilReady(float timeoutSeconds = DEFAULT_TIMEOUT_SECONDS) => WaitUntil(() => IsReady, timeoutSeconds);

    /// <inheritdoc cref="WaitUntilReady"/>
    public static IEnumerator WaitUntilAdmobConfigReady(float timeoutSeconds = CMS_FIRST_TIMEOUT_SECONDS) =>
        WaitUntil(() => IsAdmobConfigReady, timeoutSeconds);

    static IEnumerator WaitUntil(Func<bool> condition, float timeoutSeconds)
    {
        double deadline = Clock.Real + timeoutSeconds;
        while (!condition() && Clock.Real < deadline)
            yield return null;
    }
}
