namespace Tarvik.Ads;

/// <summary>Native adverts in the publisher's own frames, shown after an interstitial or a rewarded advert.</summary>
public sealed partial class KvnAdManager : Component
{
    static KvnAdManager? _instance;

    static KvnAdManager() => App.Stopped += () => (_instance, _fullScreenSignalCount) = (null, 0);

    public static KvnAdManager Instance => _instance.IfAlive() ?? (_instance = new Node("KvnAdManager").Add<KvnAdManager>());

    /// <summary>The start-up hook.</summary>
    public static void AutoCreate() => _ = Instance;

    /// <summary>Waits for the server's settings, then loads. Whenever a mediation has started.</summary>
    public void InitKvnAd()
    {
    }
}
