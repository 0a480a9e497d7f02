using System.Globalization;

namespace Tarvik.Ads;

/// <summary>The local network as the game's mediation.</summary>
public sealed class LocalMediation(LocalAdNetwork network) : IAdMediation
{
    const string FloorKey = "jC7Fp";

    readonly Dictionary<(AdType, string), LocalAdvert> loaded = [];
    readonly HashSet<(AdType, string)> loading = [];
    readonly Dictionary<(AdType, string), Dictionary<string, string>> extras = [];
    bool initialized, asked;

    public event Action? Initialized;
    public event Action<AdType, string, AdInfo>? Loaded, Displayed, Clicked, Hidden, RevenuePaid, RewardReceived;
    public event Action<AdType, string, AdError>? LoadFailed;
    public event Action<AdType, string, AdError, AdInfo>? DisplayFailed;

    public string CountryCode => initialized ? network.Script.country : "";

    public void Initialize(IReadOnlyCollection<string>? unitIds)
    {
        if (asked)
            return;
        asked = true;
        network.Later(network.Script.initSeconds, () =>
        {
            initialized = true;
            Initialized?.Invoke();
        });
    }

    public void SetUserId(string id)
    {
    }

    public void SetSegment(int key, int value)
    {
    }

    public void SetExtra(string key, string value)
    {
    }

    public void SetUnitExtra(AdType format, string unit, string key, string? value)
    {
        if (!extras.TryGetValue((format, unit), out var ofUnit))
            extras[(format, unit)] = ofUnit = [];
        if (value == null)
            ofUnit.Remove(key);
        else
            ofUnit[key] = value;
    }

    public void SetUnitLocalExtra(AdType format, string unit, string key, object? value)
    {
    }

    public void Load(AdType format, string unit)
    {
        var key = (format, unit);
        // One that is there already is told again.
        if (IsReady(format, unit))
        {
            network.Later(0, () => Loaded?.Invoke(format, unit, Tell(loaded[key])));
            return;
        }
        if (!loading.Add(key))
            return;
        network.Fetch(format, unit, Floor(key), (advert, error) =>
        {
            loading.Remove(key);
            if (advert == null)
            {
                LoadFailed?.Invoke(format, unit, error!);
                return;
            }
            loaded[key] = advert;
            Loaded?.Invoke(format, unit, Tell(advert));
        });
    }

    public bool IsReady(AdType format, string unit) => loaded.TryGetValue((format, unit), out var advert) && advert.Fresh;

    public void Show(AdType format, string unit, string? placement = null)
    {
        if (!loaded.Remove((format, unit), out var advert) || !advert.Fresh || network.Showing)
        {
            var code = network.Showing ? AdErrorCode.FullscreenAdAlreadyShowing : AdErrorCode.FullscreenAdNotReady;
            Fail(code, new AdInfo(unit, FormatText(format)) { Placement = placement ?? "" });
            return;
        }
        var info = Tell(advert) with { Placement = placement ?? "" };
        if (network.Happens(network.Script.showFails))
        {
            Fail(AdErrorCode.AdDisplayFailed, info);
            return;
        }
        if (network.Happens(network.Script.silent))
            return;

        bool late = network.Happens(network.Script.lateReward);
        network.Later(0, () =>
        {
            Displayed?.Invoke(format, unit, info);
            network.Present(advert, clicked: () => network.Later(0, () => Clicked?.Invoke(format, unit, info)), Closed);
        });

        void Closed(bool watched)
        {
            bool rewarded = watched && format == AdType.Reward;
            network.Later(0, () => RevenuePaid?.Invoke(format, unit, info));
            if (rewarded && !late)
                network.Later(0, () => RewardReceived?.Invoke(format, unit, info));
            network.Later(0, () => Hidden?.Invoke(format, unit, info));
            if (rewarded && late)
                network.Later(0.2, () => RewardReceived?.Invoke(format, unit, info));
        }

        void Fail(AdErrorCode code, AdInfo about) =>
            network.Later(0, () => DisplayFailed?.Invoke(format, unit, new AdError(code, "the advert can't be shown"), about));
    }

    public void CreateBanner(string unit)
    {
    }

    public void ShowBanner(string unit)
    {
    }

    public void HideBanner(string unit)
    {
    }

    public float AdaptiveBannerHeightDp(float? widthDp = null) => 50;

    public bool ShowDebugger() => initialized;

    static string FormatText(AdType format) => format switch
    {
        AdType.Interstitial => "INTER",
        AdType.Reward => "REWARDED",
        AdType.AppOpen => "APPOPEN",
        AdType.Banner => "BANNER",
        _ => format.ToString().ToUpperInvariant(),
    };

    static AdInfo Tell(LocalAdvert advert) => new(advert.Unit, FormatText(advert.Format))
    {
        NetworkName = advert.Network, NetworkPlacement = "test", CreativeId = advert.CreativeId, Revenue = advert.Revenue, Precision = "exact",
        LatencyMs = advert.LatencyMs, Waterfall = [new AdWaterfallStep(advert.Network, 1)],
    };

    double Floor((AdType, string) key) =>
        extras.TryGetValue(key, out var ofUnit) && ofUnit.TryGetValue(FloorKey, out string? text)
        && double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out double floor) ? floor : 0;
}
