/*
 * Brings the advert pool to life and carries events between the mediation, the plug-in and the two
 * formats. Bootstrap registers the slots, subscribes to the mediation and starts a routine that
 * waits for the mediation's start and the settings, then calls TryStart. Start builds the formats
 * and fills the slot map, by which a notice goes to its format or counts as one about an outside
 * unit. Runner drains the plug-in's queue every frame and pumps the formats once a second, or
 * sooner when they are dirty. The state is static, so Forget clears it when the app stops.
 */
using System.Collections;
using Tarvik.Analytics;
using CmsConfig = Tarvik.Services.RemoteConfigCms.ZConfig;
using GameConfig = Tarvik.Services.RemoteConfig.ZConfig;

namespace Tarvik.Ads;

/// <summary>
/// Starts the pool once the primary mediation runs and the settings are there, and hands the networks' notices to the two formats. The
/// mediation must know the pool's slots before it starts: one that is named later isn't used in this run.
/// </summary>
public static class DFPoolMediation
{
    const float _TICK_SECONDS = 1;
    const double LongestSettingsWait = 60;

    /// <summary>
    /// Filled by CreateFormat, one format to an id. A unit that isn't in it is treated as an
    /// outside one.
    /// </summary>
    static readonly Dictionary<string, DFPoolFormat> _bySlot = [];

    // What the mediation's latest adverts were worth before the pool had started.
    static readonly Dictionary<AdType, double> _bufferedRevenue = [];

    /// <summary>
    /// Null until Start, and afterwards for a format without valid settings.
    /// </summary>
    static DFPoolFormat? _inter, _rewarded;
    static bool _bootstrapped, _externalShowing;
    /// <summary>
    /// Volatile, as it is set on the thread that brings the settings and read in the runner's tick.
    /// </summary>
    static volatile bool _configUpdated;
    static int _nextHandle, _showDepth;

    static DFPoolMediation() => App.Stopped += Forget;

    public static bool IsRunning { get; private set; }

    /// <summary>An advert that nobody sees must wait.</summary>
    internal static bool IsAnyFullscreenShowing => _showDepth > 0 || _externalShowing;

    /// <summary>The start-up hook.</summary>
    public static void Bootstrap()
    {
        // The flag is set only after these checks pass, so a call made before there is a mediation
        // can be repeated.
        if (_bootstrapped || !DFPoolNative.IsSupported || AdNetworks.Mediation is not { } mediation)
            return;
        _bootstrapped = true;
        AdmobTakeover.Expect();
        MaxPreInitAdUnits.Register("DFPool", () => DFPoolConfigReader.IsSettled, CollectPreInitSlots);
        // Subscribed before the pool runs, so that prices told in the meantime can be buffered.
        Subscribe(mediation);
        CmsConfig.OnUpdateFromNet += OnConfigUpdated;
        GameConfig.OnUpdateFromNet += OnConfigUpdated;
        new Node(nameof(DFPoolMediation)).Add<Runner>().StartRoutine(WaitThenStart());
    }

    /// <summary>
    /// The first handle is 1. Both formats share the counter, so a handle points to one of them at
    /// most.
    /// </summary>
    internal static int NextHandle() => ++_nextHandle;

    internal static void BeginShow() => _showDepth++;

    /// <summary>
    /// Held at 0, or a surplus call would cancel out the next BeginShow and hide a show that is
    /// under way.
    /// </summary>
    internal static void EndShow() => _showDepth = Math.Max(0, _showDepth - 1);

    internal static DFPoolFormat? Format(AdType type) => type switch
    {
        AdType.Interstitial => _inter,
        AdType.Reward => _rewarded,
        _ => null,
    };

    static void CollectPreInitSlots(ICollection<string> interstitial, ICollection<string> rewarded)
    {
        var root = DFPoolConfigReader.Read();
        Collect(root?.interstitial, interstitial);
        Collect(root?.rewarded, rewarded);

        static void Collect(DFPoolFormatConfig? format, ICollection<string> ids)
        {
            if (format is not { IsValid: true })
                return;
            foreach (string id in format.ValidSlotIds)
                ids.Add(id);
        }
    }

    static IEnumerator WaitThenStart()
    {
        yield return Wait.Until(() => MaxPreInitAdUnits.IsAfterInitDone);
        // Counted from the end of the mediation's start: if that takes 10 seconds, the pool stops
        // waiting at 70.
        double deadline = Clock.Real + LongestSettingsWait;
        yield return Wait.Until(() => DFPoolConfigReader.IsSettled || Clock.Real >= deadline);
        TryStart();
    }

    /// <summary>On the thread that brought the values.</summary>
    static void OnConfigUpdated() => _configUpdated = true;

    /// <summary>
    /// Called by the waiting routine and again after each settings update. IsRunning makes a second
    /// start impossible, while a start that came to nothing can be tried again.
    /// </summary>
    static void TryStart()
    {
        if (IsRunning || AdNetworks.Mediation is not { } mediation)
            return;
        try
        {
            Start(mediation);
        }
        catch (Exception fault)
        {
            Log.Error("[DFPool] the pool couldn't start", fault);
        }
        // Told after a failed start too. Start may have created a format before it threw, hence
        // the check of IsRunning for both.
        AdmobTakeover.Resolve(IsRunning && _inter != null, IsRunning && _rewarded != null);
    }

    static void Start(IAdMediation mediation)
    {
        // Returns without a fault when there are no settings or the slot list isn't locked yet,
        // leaving IsRunning false.
        if (DFPoolConfigReader.Read() is not { } root || !MaxPreInitAdUnits.IsLocked)
            return;
        // Must come before CreateFormat, which makes a slot for each id that is left.
        KeepPreInitSlots(root.interstitial, rewarded: false);
        KeepPreInitSlots(root.rewarded, rewarded: true);
        if (!root.HasAnyFormat || !DFPoolNative.Init(TestFlagInfoRepository.IsTestBuild, root.adValueInMicros))
            return;

        _inter = CreateFormat(AdType.Interstitial, root.interstitial, root, mediation);
        _rewarded = CreateFormat(AdType.Reward, root.rewarded, root, mediation);
        DFPoolNative.AdLoaded += OnNativeLoaded;
        // A failure whose handle neither format owns is dropped.
        DFPoolNative.AdFailed += (handle, code, _, responseId) => FormatOfHandle(handle)?.OnNativeFailed(handle, code, responseId);
        DFPoolNative.AdPaid += (slot, _, micros, _, precision, source) => Route(slot)?.OnNativePaid(slot, micros, precision, source);
        SecondaryAdSource.Register(new DFPoolSource());
        // Set after all that can fail above, so an exception leaves the pool not running. From
        // here OnLoaded passes prices on instead of buffering them.
        IsRunning = true;
        foreach (var (type, revenue) in _bufferedRevenue)
            Format(type)?.OnExternalRevenue(revenue);
    }

    static void KeepPreInitSlots(DFPoolFormatConfig? format, bool rewarded)
    {
        if (format == null)
            return;
        foreach (string id in format.ValidSlotIds.Where(id => !MaxPreInitAdUnits.IsRegistered(id, rewarded)))
        {
            Log.Warn($"[DFPool] slot {(rewarded ? "rewarded" : "inter")} {id} KHÔNG được khai trước MAX init (config về muộn / đổi giữa phiên) -> bỏ, không load");
        }
        format.maxSlotIds = [.. format.ValidSlotIds.Where(id => MaxPreInitAdUnits.IsRegistered(id, rewarded))];
    }

    static DFPoolFormat? CreateFormat(AdType type, DFPoolFormatConfig? config, DFPoolConfigData root, IAdMediation mediation)
    {
        if (config is not { IsValid: true })
            return null;
        var format = new DFPoolFormat(type, config, root, mediation);
        // SlotIds builds a new array, so DropSlot may shorten the format's list inside the loop.
        foreach (string id in format.SlotIds)
        {
            // Interstitial is created first, so it keeps a slot that both formats name, and
            // rewarded loses it.
            if (!_bySlot.TryAdd(id, format))
            {
                Log.Warn($"[DFPool] slot {id} khai trùng giữa hai format -> bỏ qua");
                format.DropSlot(id);
                continue;
            }
            ExternalMaxAdUnits.Claim(id);
            // Done before the format is handed out, so the extra is in place before the first pump
            // can load the unit.
            mediation.SetUnitLocalExtra(type, id, "dfpool_slot_id", id);
        }
        return format;
    }

    static void Subscribe(IAdMediation mediation)
    {
        mediation.Loaded += (type, unit, info) => Heed(() => OnLoaded(type, unit, info));
        mediation.LoadFailed += (_, unit, _) => Heed(() => Route(unit)?.OnMaxLoadFailed(unit));
        mediation.Displayed += (type, unit, _) => Heed(() => OnShown(type, unit, true, format => format.OnMaxDisplayed(unit)));
        mediation.DisplayFailed += (type, unit, error, _) =>
            Heed(() => OnShown(type, unit, false, format => format.OnMaxDisplayFailed(unit, error)));
        mediation.Hidden += (type, unit, _) => Heed(() => OnShown(type, unit, false, format => format.OnMaxHidden(unit)));
        mediation.Clicked += (_, unit, _) => Heed(() => Route(unit)?.OnMaxClicked(unit));
        mediation.RewardReceived += (_, unit, _) => Heed(() => Route(unit)?.OnMaxReward(unit));
        mediation.RevenuePaid += (type, unit, info) => Heed(() => OnRevenuePaid(type, unit, info));
    }

    /// <summary>Others listen to the same notice, so a fault ends here.</summary>
    static void Heed(Action notice) => SingleShow.Guard(notice, () => { });

    static bool IsFullScreen(AdType type) => type is AdType.Interstitial or AdType.Reward;

    /// <summary>The mediation's own units, and others' whose price may be used.</summary>
    static bool TellsPrices(string unit) => !ExternalMaxAdUnits.IsExternal(unit) || ExternalMaxAdUnits.IsPriceAnchor(unit);

    static DFPoolFormat? Route(string unit) => _bySlot.GetValueOrDefault(unit);

    /// <summary>
    /// Gives null before the start, and for a handle that its format no longer owns.
    /// </summary>
    static DFPoolFormat? FormatOfHandle(int handle) =>
        _inter?.OwnsHandle(handle) == true ? _inter : _rewarded?.OwnsHandle(handle) == true ? _rewarded : null;

    /// <summary>
    /// A pool slot's notice goes to its format. Of the others, only full-screen units with a usable
    /// price above zero count. Before the start the newest price overwrites the last: after 0.01
    /// and then 0.03, only 0.03 is replayed.
    /// </summary>
    static void OnLoaded(AdType type, string unit, AdInfo info)
    {
        if (Route(unit) is { } format)
            format.OnMaxLoaded(unit, info);
        else if (!IsFullScreen(type) || !TellsPrices(unit) || info.Revenue <= 0)
            return;
        else if (IsRunning)
            Format(type)?.OnExternalRevenue(info.Revenue);
        else
            _bufferedRevenue[type] = info.Revenue;
    }

    /// <summary>
    /// For outside units only the display sets the flag. Both a failed display and the hiding clear
    /// it, or flushes would be held back for good.
    /// </summary>
    static void OnShown(AdType type, string unit, bool displayed, Action<DFPoolFormat> notice)
    {
        if (Route(unit) is { } format)
            notice(format);
        else if (IsFullScreen(type))
            _externalShowing = displayed;
    }

    static void OnRevenuePaid(AdType type, string unit, AdInfo info)
    {
        // No check for full-screen types is needed below, as Format gives null for the rest.
        // Unlike loads, impressions before the start aren't kept.
        if (Route(unit) is { } format)
            format.OnMaxRevenuePaid(unit, info);
        else if (IsRunning && TellsPrices(unit))
            Format(type)?.OnExternalImpression(info.Revenue, info.Precision);
    }

    static void OnNativeLoaded(int handle, double valueUsd, string source, string responseId)
    {
        if (FormatOfHandle(handle) is { } format)
            format.OnNativeLoaded(handle, valueUsd, source, responseId);
        else
            // It answers a request that was given up.
            DFPoolNative.DestroyAd(handle);
    }

    /// <summary>
    /// DFPoolNative drops its event handlers on the same App.Stopped, so a later Start can add them
    /// again without hearing each notice twice.
    /// </summary>
    static void Forget()
    {
        _bySlot.Clear();
        _bufferedRevenue.Clear();
        (_inter, _rewarded) = (null, null);
        _bootstrapped = _externalShowing = _configUpdated = IsRunning = false;
        _nextHandle = _showDepth = 0;
    }

    sealed class Runner : Component
    {
        double _nextTick;

        protected override void OnTick()
        {
            // Drained first, so that a pump in this same tick already sees the new adverts.
            DFPoolNative.Drain();
            if (_configUpdated)
            {
                // Cleared before TryStart, so an update that arrives during the start is kept for
                // the next tick. One that comes before the mediation is ready may be dropped, as
                // WaitThenStart reads the settings later anyway.
                _configUpdated = false;
                if (MaxPreInitAdUnits.IsAfterInitDone)
                    TryStart();
            }
            // What a pause has held back may still be told.
            float seconds = KvnAdManager.IsAway ? 0 : Math.Min(Clock.UnscaledDelta, _TICK_SECONDS);
            // A frame counts for one second at most, so a 5-second stall adds 1 to the silence and
            // not 5.
            _inter?.WatchShows(seconds);
            _rewarded?.WatchShows(seconds);
            if (!IsRunning || Clock.UnscaledTime < _nextTick)
                return;
            // Counted from now and not from the missed time, so a long stall is followed by one
            // pump instead of several.
            _nextTick = Clock.UnscaledTime + _TICK_SECONDS;
            _inter?.Pump();
            _rewarded?.Pump();
        }

        protected override void OnLateTick()
        {
            // Acts on a notice in the same frame instead of up to a second later. Pump clears the
            // mark as it begins, so a change made during the round brings another one.
            if (_inter is { IsDirty: true })
                _inter.Pump();
            if (_rewarded is { IsDirty: true })
                _rewarded.Pump();
        }

        protected override void OnPause(bool paused)
        {
            // Adverts may have expired during the pause, so the next tick pumps at once.
            if (!paused)
                _nextTick = 0;
        }
    }
}
