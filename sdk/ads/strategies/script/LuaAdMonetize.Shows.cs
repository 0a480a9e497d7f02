namespace Tarvik.Ads;

public static partial class LuaAdMonetize
{
    /// <summary>What a show would take now; none while one is on.</summary>
    /// <param name="showType">Interstitial or Reward.</param>
    public static LuaAdRecord? PeekBest(AdType showType, bool allowInterForReward) => null;

    public static bool HasReady(AdType showType, bool allowInterForReward) => PeekBest(showType, allowInterForReward) != null;

    /// <summary>US dollars for one impression; 0 when none is ready.</summary>
    public static double BestReadyRevenue(AdType format, string mediation, LuaAdRecord? except = null) => 0;

    /// <summary>False when there is no advert to show: then none of the callbacks runs.</summary>
    public static bool Show(
        AdType showType, string? where, bool allowInterForReward, Action? onDisplayed, Action? onReward, Action? onHidden, Action? onFail,
        Action<AdType, string?, double, LuaPaidDetail>? onPaid) => false;

    /// <summary>Asks the script whether an interstitial may be shown here.</summary>
    public static bool IsShowInterstitial(string? where, FieldMap? param, bool defaultValue) => defaultValue;

    public static bool IsShowRewarded(string? where, FieldMap? param, bool defaultValue) => defaultValue;
}
