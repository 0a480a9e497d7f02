/*
 * Holds the static state of the second network: the config, the runner and one AdmobFullscreenAds
 * for each format. Initialize stores the config and refreshes the ad units; the first refresh that
 * finds units and a network creates both formats and starts the network. Its completion sets
 * SdkInitialized, lets the formats load and then runs the waiting callbacks. Forget undoes all of
 * it when the app stops or the runner is destroyed, after which Initialize may be called again.
 */
namespace Tarvik.Ads;

/// <summary>Starts the second network once there are ad units for it, and keeps its two formats informed.</summary>
public static class AdmobMediation
{
    const string _RunnerName = "[AdmobMediation]";

    static readonly List<Action> _onSdkInitialized = [];
    static AdmobMediationRunner? _runner;
    static AdmobMediationConfig? _config;
    static bool _initializeRequested;

    static AdmobMediation() => App.Stopped += Forget;

    public static bool SdkInitialized { get; private set; }
    public static AdmobFullscreenAds? Interstitial { get; private set; }
    public static AdmobFullscreenAds? Rewarded { get; private set; }

    /// <summary>What runs the second network's routines.</summary>
    public static Component Runner => _runner.IfAlive() ?? (_runner = new Node(_RunnerName).Add<AdmobMediationRunner>());

    public static AdmobFullscreenAds? Layer(AdType type) => type switch
    {
        AdType.Interstitial => Interstitial,
        AdType.Reward => Rewarded,
        _ => null,
    };

    /// <summary>Without ad units it starts when there are some.</summary>
    public static void Initialize(AdmobMediationConfig? config, Action? onInitialized)
    {
        // Done before the early return, so that a repeated Initialize still has its callback
        // queued or run, though its config is ignored.
        AddOnSdkInitialized(onInitialized);
        if (_initializeRequested)
            return;
        // A copy, because the record's fields are mutable and the caller's later changes must not
        // reach the formats.
        _config = config == null ? new() : config with { };
        RefreshRemoteConfig();
    }

    /// <summary>At once when the network has started already.</summary>
    public static void AddOnSdkInitialized(Action? callback)
    {
        if (callback != null && !SdkInitialized)
            _onSdkInitialized.Add(callback);
        else
            callback?.Invoke();
    }

    public static void RemoveOnSdkInitialized(Action callback) => _onSdkInitialized.Remove(callback);

    /// <summary>The ad units may have changed.</summary>
    public static void RefreshRemoteConfig()
    {
        // The store comes first, since the formats read their units from it while they handle the
        // update.
        AdmobRemoteConfigStore.Reload();
        Interstitial?.OnRemoteConfigUpdated();
        Rewarded?.OnRemoteConfigUpdated();
        if (!_initializeRequested && _config is { } config && AdmobRemoteConfigStore.HasAnyFullscreenAdUnit)
            Start(config);
    }

    static void Start(AdmobMediationConfig config)
    {
        // _initializeRequested stays false here, so the next refresh tries again.
        if (AdNetworks.MobileAds is not { } network)
            return;
        // Set before network.Initialize, because OnInitializationComplete ignores a completion
        // while this is false, even one that comes within the call.
        _initializeRequested = true;
        Interstitial = new(Runner, AdmobAdFormat.Interstitial, config);
        Rewarded = new(Runner, AdmobAdFormat.Rewarded, config);
        // Only ever turns the setting on; a config with false leaves another caller's true in
        // place.
        network.EventsOnMainThread |= config.raiseAdEventsOnMainThread;
        network.Initialize(_ => OnInitializationComplete());
    }

    static void OnInitializationComplete()
    {
        // Drops a second completion, and one that arrives after Forget while nothing was started
        // anew.
        if (SdkInitialized || !_initializeRequested)
            return;
        SdkInitialized = true;
        Interstitial?.OnSdkInitialized();
        Rewarded?.OnSdkInitialized();
        // SdkInitialized is already true, so a callback added from within one of these runs at
        // once and isn't queued. The copy keeps the loop apart from changes to the list.
        Action[] waiting = [.. _onSdkInitialized];
        _onSdkInitialized.Clear();
        Array.ForEach(waiting, KvnAdManager.SafeInvoke);
    }

    static void Forget()
    {
        Interstitial?.Dispose();
        Rewarded?.Dispose();
        (_runner, _config, Interstitial, Rewarded) = (null, null, null, null);
        _initializeRequested = SdkInitialized = false;
        _onSdkInitialized.Clear();
    }

    sealed class AdmobMediationRunner : Component
    {
        protected override void OnDestroyed()
        {
            // A runner that was already replaced or forgotten must not tear down the state of its
            // successor.
            if (_runner == this)
                Forget();
        }
    }
}
