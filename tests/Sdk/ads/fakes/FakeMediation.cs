/*
 * Plays the advert mediation for tests: making one installs it as AdNetworks.Mediation, so the
 * code under test talks to it. Loads, shows and banner calls are only noted, and the answers come
 * as events when the test calls methods such as Fill, Refuse, Play or FailShow. What ties the two
 * sides together is the table of held adverts: a fill puts a unit's revenue there, IsReady looks
 * for it, and a show or an expiry takes it out. Events are raised directly inside those calls, so
 * handlers have run by the time the test goes on.
 */
using Tarvik.Ads;

namespace SdkTests;

/// <summary>A mediation that does what the test says, and notes what it is asked for.</summary>
sealed class FakeMediation : IAdMediation
{
    /// <summary>
    /// Revenue by format and unit. The presence of the key is what makes a unit ready, so an advert
    /// worth 0 still counts, and a second fill replaces the first.
    /// </summary>
    readonly Dictionary<(AdType, string), double> held = [];
    /// <summary>
    /// The last floor set for each unit. It stays until it is set again, so later loads repeat it;
    /// null means cleared or never set.
    /// </summary>
    readonly Dictionary<(AdType, string), string?> floors = [];

    public FakeMediation() => AdNetworks.Mediation = this;

    public event Action? Initialized;
    public event Action<AdType, string, AdInfo>? Loaded, Displayed, Clicked, Hidden, RevenuePaid, RewardReceived;
    public event Action<AdType, string, AdError>? LoadFailed;
    public event Action<AdType, string, AdError, AdInfo>? DisplayFailed;

    /// <summary>Every load, in order.</summary>
    public List<(double At, AdType Type, string Unit, string? Floor)> Loads { get; } = [];

    public List<string> Shown { get; } = [];
    public Dictionary<string, string> Extras { get; } = [];

    /// <summary>The units that it was started with; none when it was started without any.</summary>
    public IReadOnlyCollection<string>? Declared { get; private set; }

    /// <summary>What was done with it, in order.</summary>
    public List<string> Banner { get; } = [];

    /// <summary>While set, each load fails after so many seconds.</summary>
    public double? FailsAfter { get; set; }

    /// <summary>How sure the mediation is of its prices.</summary>
    public string Precision { get; set; } = "undefined";

    /// <summary>Whose adverts it has.</summary>
    public string Network { get; set; } = "net";

    public string CountryCode => "";

    public void Fill(AdType type, string unit, double revenue)
    {
        held[(type, unit)] = revenue;
        // The advert is held before the event is raised, because Info reads its revenue from there
        // and a handler may ask IsReady at once.
        Loaded?.Invoke(type, unit, Info(type, unit));
    }

    public void Refuse(AdType type, string unit) => LoadFailed?.Invoke(type, unit, new AdError(AdErrorCode.NoFill));

    /// <summary>Without a word.</summary>
    public void Expire(AdType type, string unit) => held.Remove((type, unit));

    /// <summary>The whole of a show, as networks tell it.</summary>
    public void Play(AdType type, string unit, bool rewarded = true, bool rewardFirst = true)
    {
        // Taken before the advert is removed; afterwards the lookup would give a revenue of 0.
        var info = Info(type, unit);
        held.Remove((type, unit));
        Displayed?.Invoke(type, unit, info);
        Clicked?.Invoke(type, unit, info);
        RevenuePaid?.Invoke(type, unit, info);
        // A reward is told once at most, either just before the advert hides or just after, since
        // networks differ in that order.
        if (rewarded && rewardFirst && type == AdType.Reward)
            RewardReceived?.Invoke(type, unit, info);
        Hidden?.Invoke(type, unit, info);
        if (rewarded && !rewardFirst && type == AdType.Reward)
            RewardReceived?.Invoke(type, unit, info);
    }

    /// <summary>The advert is on the screen, and nothing more is told of it.</summary>
    public void Display(AdType type, string unit)
    {
        held.Remove((type, unit));
        Displayed?.Invoke(type, unit, Info(type, unit));
    }

    public void FailShow(AdType type, string unit)
    {
        var info = Info(type, unit);
        held.Remove((type, unit));
        DisplayFailed?.Invoke(type, unit, new AdError(AdErrorCode.AdDisplayFailed), info);
    }

    public void FillBanner() => Loaded?.Invoke(AdType.Banner, "banner", Info(AdType.Banner, "banner"));

    public void RefuseBanner() => LoadFailed?.Invoke(AdType.Banner, "banner", new AdError(AdErrorCode.NoFill));

    public void Initialize(IReadOnlyCollection<string>? unitIds)
    {
        Declared = unitIds;
        Initialized?.Invoke();
    }

    public void SetUserId(string id) { }

    public void SetSegment(int key, int value) => Extras[$"segment {key}"] = $"{value}";

    public void SetExtra(string key, string value) => Extras[key] = value;

    public void SetUnitExtra(AdType format, string unit, string key, string? value)
    {
        // The floor is kept apart from the other extras so that Load can note the one in force at
        // that moment.
        if (key == MultiCall.KEY_SET_BID_FLOOR)
            floors[(format, unit)] = value;
        else
            Extras[$"{unit} {key}"] = value!;
    }

    public void SetUnitLocalExtra(AdType format, string unit, string key, object? value) { }

    public void Load(AdType format, string unit)
    {
        Loads.Add((Clock.Real, format, unit, floors.GetValueOrDefault((format, unit))));
        // The delay is read when the load begins, so changing FailsAfter later leaves failures
        // that are already under way as they are.
        if (FailsAfter is { } seconds)
            MultiCall.DelayCall(seconds, () => Refuse(format, unit));
    }

    public bool IsReady(AdType format, string unit) => held.ContainsKey((format, unit));

    /// <summary>
    /// The advert stays held until the test plays, displays or fails it.
    /// </summary>
    public void Show(AdType format, string unit, string? placement = null) => Shown.Add($"{unit} {placement}".Trim());

    public void CreateBanner(string unit) => Banner.Add("created");

    public void ShowBanner(string unit) => Banner.Add("shown");

    public void HideBanner(string unit) => Banner.Add("hidden");

    public float AdaptiveBannerHeightDp(float? widthDp = null) => 50;

    public bool ShowDebugger() => false;

    /// <summary>
    /// A unit that isn't held has a revenue of 0, as with the banner, whose fill holds nothing.
    /// </summary>
    AdInfo Info(AdType type, string unit) => new(unit, type.ToString())
    {
        NetworkName = Network,
        Revenue = held.GetValueOrDefault((type, unit)),
        Precision = Precision,
    };
}
