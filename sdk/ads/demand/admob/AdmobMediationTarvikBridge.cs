namespace Tarvik.Ads;

/// <summary>Installs the second network beside the primary mediation.</summary>
public static class AdmobMediationTarvikBridge
{
    static bool _maxInitialized, _bidFloorDirty;

    static AdmobMediationTarvikBridge() => App.Stopped += () => (_maxInitialized, _bidFloorDirty) = (false, false);

    /// <summary>Once, before the primary mediation starts. The network itself starts when all that it competes with is known.</summary>
    public static void InstallAndInitialize(AdmobMediationConfig? config, Action? onInitialized)
    {
    }

    /// <summary>The primary mediation has started, with ladders.</summary>
    public static void NotifyMaxInitialized() => _maxInitialized = true;

    /// <summary>New bid-floor rows have come: the ad units are read anew, once a frame at most.</summary>
    public static void OnBidFloorsChanged() => _bidFloorDirty = true;
}
