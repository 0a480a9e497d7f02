using Tarvik.Services;

namespace Tarvik.Ads;

// The units, from the server's rows to the mediation's start.
public sealed partial class MultiCall
{
    const string _DISABLE_B2_B = "disable_b2b_ad_unit_ids";
    const string _DISABLE_RETRIES = "disable_auto_retries";
    const string _KEY_CACHE_AD_BID_FLOORS = "TARVIK_LIST_AD_BID_FLOORS";

    /// <summary>This ladder decides between two others, and takes their units too.</summary>
    const int SwitchingLadder = 3;

    /// <summary>By unit, in the order of their floors.</summary>
    public readonly OrderedDictionary<string, AdTypeMultiCall> dictionaryInterstitial = [], dictionaryRewarded = [];

    /// <summary>
    /// US dollars that an advert of the format earns for one impression. The ladders find it out, and their floors are multiples of it.
    /// </summary>
    public double valueDefaultInterstitial, valueDefaultRewarded;

    readonly HashSet<string> _hashInterstitial = [], _hashRewarded = [], _hashBanner = [], _hashAppOpen = [];

    List<AdBidFloor>? _rawAdBidFloors;
    List<AdBidFloor> _listAdBidFloors = [];
    (int Ladder, MediationType Mediation)? _filteredFor;

    /// <summary>The server has sent this run's rows, or that there are none new.</summary>
    public bool getListAdBidFloorFromServer { get; private set; }

    /// <summary>All rows: this run's or, until they come, those of the last.</summary>
    public List<AdBidFloor> RawAdBidFloors => _rawAdBidFloors ??= SaveLoadHandler.Load<List<AdBidFloor>>(_KEY_CACHE_AD_BID_FLOORS, []);

    /// <summary>Those that the run's ladder uses, from the lowest floor up.</summary>
    public List<AdBidFloor> ListAdBidFloors
    {
        get
        {
            var current = (ProviderIndex, MediationManager.Instance.CurrentMediationType);
            if (_filteredFor != current)
                (_filteredFor, _listAdBidFloors) = (current, [.. RawAdBidFloors.Where(IsForLadder).OrderBy(row => row.multiplier)]);
            return _listAdBidFloors;
        }
    }

    public void OnBidFloors(List<AdBidFloor> rows)
    {
        getListAdBidFloorFromServer = true;
        if (rows.Count > 0)
        {
            (_rawAdBidFloors, _filteredFor) = (rows, null);
            Saving.Try("the adverts' units", () => SaveLoadHandler.Save(_KEY_CACHE_AD_BID_FLOORS, rows));
        }
        AdmobMediationTarvikBridge.OnBidFloorsChanged();
        LuaAdMonetize.OnBidFloorsChanged();
    }

    public OrderedDictionary<string, AdTypeMultiCall> Entries(AdType type) =>
        type == AdType.Reward ? dictionaryRewarded : dictionaryInterstitial;

    public ref double BaseValue(AdType type) => ref type == AdType.Reward ? ref valueDefaultRewarded : ref valueDefaultInterstitial;

    /// <summary>Makes the rungs. Rows that come later are for the next run.</summary>
    public void ProcessAdUnitId()
    {
        if (dictionaryInterstitial.Count + dictionaryRewarded.Count == ListAdBidFloors.Count)
            return;
        dictionaryInterstitial.Clear();
        dictionaryRewarded.Clear();
        foreach (var row in ListAdBidFloors)
        {
            var entries = row.rewarded ? dictionaryRewarded : dictionaryInterstitial;
            entries.TryAdd(row.adUnitId!, new AdTypeMultiCall
            {
                index = entries.Count,
                adUnitId = row.adUnitId!,
                listTimeRetry = Delays(row.timeConfig),
                timeLoad = TimeUtils.UTCNow,
                multiplier = row.multiplier,
            });
        }
    }

    public void SetIdInterstitialRewarded()
    {
        foreach (var row in ListAdBidFloors)
            (row.rewarded ? _hashRewarded : _hashInterstitial).Add(row.adUnitId!);
    }

    public void SetIdBanner(string id) => _hashBanner.Add(id);

    public void SetIdAppOpen(string id) => _hashAppOpen.Add(id);

    public void AddExtraInterstitialIds(IEnumerable<string> ids) => _hashInterstitial.UnionWith(ids.Where(MaxPreInitAdUnits.Valid));

    public void AddExtraRewardedIds(IEnumerable<string> ids) => _hashRewarded.UnionWith(ids.Where(MaxPreInitAdUnits.Valid));

    /// <summary>All units that the mediation starts with.</summary>
    public string[] GetInitParams() => [.. _hashInterstitial.Union(_hashRewarded).Union(_hashBanner).Union(_hashAppOpen)];

    /// <summary>The mediation mustn't load these by itself after a show.</summary>
    public void CallBeforeInit() =>
        AdNetworks.Mediation!.SetExtra(_DISABLE_B2_B, string.Join(',', _hashInterstitial.Union(_hashRewarded)));

    /// <summary>Nor after a failure.</summary>
    public void CallAfterInit()
    {
        foreach (string id in _hashInterstitial)
            AdNetworks.Mediation!.SetUnitExtra(AdType.Interstitial, id, _DISABLE_RETRIES, "true");
        foreach (string id in _hashRewarded)
            AdNetworks.Mediation!.SetUnitExtra(AdType.Reward, id, _DISABLE_RETRIES, "true");
    }

    /// <summary>Starts the run's ladder.</summary>
    public void OnMediationInitCompleted() => Provider?.RegisterEvent();

    static bool IsForLadder(AdBidFloor row)
    {
        if (string.IsNullOrWhiteSpace(row.adUnitId))
            return false;
        if (row.MediationKind == AdBidFloor.MEDIATION_ADMOB && MediationManager.Instance.CurrentMediationType != MediationType.Admob)
            return false;
        int ladder = ProviderIndex;
        return row.multiplier == 0 || row.algorithmIds == null || row.algorithmIds.Contains(ladder)
            || (ladder == SwitchingLadder && row.algorithmIds.Exists(id => id is 0 or 1 or 2));
    }

    /// <summary>What is no number is passed over.</summary>
    static List<int> Delays(string? text)
    {
        var delays = new List<int>();
        foreach (string piece in (text ?? "").Split(','))
        {
            if (int.TryParse(piece, out int seconds))
                delays.Add(seconds);
        }
        return delays;
    }
}
