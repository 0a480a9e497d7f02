/*
 * Chooses one advert network for the run and starts it. OnCreated listens for consent and the
 * campaign; OnStarted loads the settings and runs StartProcess, which waits for consent and then
 * takes a network that the settings allow, or lets ChooseByCampaign decide. The event handlers
 * only set fields, which the waits poll. The paths that choose end in InternalInitMediation, which
 * keeps the first choice and initialises it, unless the settings leave that to InitMediation.
 */
using System.Collections;
using Tarvik.Services;
using Tarvik.Services.RemoteConfigCms;

namespace Tarvik.Ads;

// Which network serves this run. It is settled once the player's consent is: by the campaign that the player came by, else by the game
// server. What doesn't become known in time isn't waited for.
public sealed partial class MediationManager
{
    const double _TIME_OUT = 7;

    static readonly string[] maxMarks = ["_ios_ap_", "_and_ap_"], levelPlayMarks = ["_ios_is_", "_and_is_"];

    bool _isInitialized, _isInitializedManual;
    SOMediationSetting? _setting;
    TarvikMaxService? _mediationMax;
    TarvikIronSourceService? _mediationIronSource;
    TarvikGmaService? _mediationGma;

    bool _doneUmp, _doneConfigUpdateFromNet, _doneCampaignIdAppsflyer, _doneCampaignNameAppsflyer;
    string _campaignId = "", _campaignName = "";
    double _startTime;

    /// <summary>The server has said whether a script or a ladder loads the adverts of this run, and which units.</summary>
    public static bool LuaDecided =>
        LuaAdMonetize.HasResponded
        && (!LuaAdMonetize.IsRunning || AdBidFloorsV2.HasResponded)
        && MultiCall.Instance.getListAdBidFloorFromServer;

    public static bool MaxConfigsReady => LuaDecided && AdsConfigGate.IsReady && MaxPreInitAdUnits.IsReady;

    /// <summary>Valid once the run's network was chosen.</summary>
    public MediationType CurrentMediationType { get; private set; }

    /// <summary>
    /// Services are made on first use, so a GetAdsService call before the choice can create one
    /// that the run then doesn't use.
    /// </summary>
    public TarvikMaxService MediationMax => _mediationMax ??= new TarvikMaxService();
    public TarvikIronSourceService MediationIronSource => _mediationIronSource ??= new TarvikIronSourceService();
    public TarvikGmaService MediationGma => _mediationGma ??= new TarvikGmaService();

    /// <summary>
    /// The cast accepts any number. GetAdsService and InternalInitMediation both turn an undefined
    /// value into Max.
    /// </summary>
    static MediationType ServersChoice => (MediationType)MediationConfig.Current.mediationDefault;

    /// <summary>
    /// One budget for the waits of ChooseByCampaign, counted from before the consent: if that takes
    /// 5 seconds, 2 are left for the campaign id and the config together.
    /// </summary>
    bool InTime => Clock.Time - _startTime < _TIME_OUT;

    /// <summary>The start-up hook.</summary>
    public static void AutoCreate() => _ = Instance;

    /// <summary>The run's network; until one is chosen, the one that the game server would choose.</summary>
    public IAdsService GetAdsService() => (_isInitialized ? CurrentMediationType : ServersChoice) switch
    {
        MediationType.LevelPlay => MediationIronSource,
        MediationType.Admob => MediationGma,
        _ => MediationMax,
    };

    /// <summary>Where the settings leave the start to the game, this is its word.</summary>
    public void InitMediation()
    {
        if (_isInitializedManual)
            return;
        _isInitializedManual = true;
        // With a manual start, this call and the choice may come in either order; the later of the
        // two initialises the network.
        if (_isInitialized)
            InitMediationByType(CurrentMediationType);
    }

    public void DoneUmp(bool _) => _doneUmp = true;

    /// <summary>The first one counts.</summary>
    public void OnUpdateCampaignIdFromAppsflyer(string? id)
    {
        if (!_doneCampaignIdAppsflyer)
            (_campaignId, _doneCampaignIdAppsflyer) = (id ?? "", true);
    }

    /// <inheritdoc cref="OnUpdateCampaignIdFromAppsflyer"/>
    public void OnUpdateCampaignNameFromAppsflyer(string? name)
    {
        if (!_doneCampaignNameAppsflyer)
            (_campaignName, _doneCampaignNameAppsflyer) = (name ?? "", true);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (Instance != this)
            return;
        GameEvent<string?>.Register(TarvikAppsflyerService.CAMPAIGN_NAME_EVENT, OnUpdateCampaignNameFromAppsflyer, this);
        GameEvent<string?>.Register(TarvikAppsflyerService.CAMPAIGN_ID_EVENT, OnUpdateCampaignIdFromAppsflyer, this);
        GameEvent<bool>.Register(Const.UMP_COMPLETE_EVENT, DoneUmp, this);
    }

    protected override void OnStarted()
    {
        GameData4Mediation.Instance.SyncVersion();
        GetProvider()?.InitFromManager();
        // Read as well as subscribed to, since an update that came before the subscription would
        // otherwise go unnoticed.
        _doneConfigUpdateFromNet = AdsConfigGate.IsCmsConfigSettled;
        ZConfig.OnUpdateFromNet += () => _doneConfigUpdateFromNet = true;
        _setting = SOMediationSetting.Load();
        StartRoutine(StartProcess());
    }

    IEnumerator StartProcess()
    {
        _startTime = Clock.Time;
        // This wait has no time limit: until DoneUmp is called, with either value, no network is
        // chosen.
        yield return Wait.Until(() => _doneUmp);
        // Without settings, or with neither network switched on, nothing is chosen and
        // GetAdsService stays with the server's choice.
        switch (_setting)
        {
            case { useMax: true, useIronSource: true }:
                yield return ChooseByCampaign();
                break;
            case { useMax: true }:
                yield return WaitInReal(() => MaxConfigsReady);
                // LevelPlay isn't switched on here, so a server that asks for it gets Max.
                InternalInitMediation(ServersChoice == MediationType.Admob ? MediationType.Admob : MediationType.Max);
                break;
            case { useIronSource: true }:
                yield return WaitInReal(() => MultiCall.Instance.getListAdBidFloorFromServer && AdsConfigGate.IsReady);
                InternalInitMediation(MediationType.LevelPlay);
                break;
        }
    }

    static Wait WaitInReal(Func<bool> condition)
    {
        // Each call has its own seven seconds of real time, unlike InTime, which the consent may
        // have used up.
        double began = Clock.Real;
        return Wait.Until(() => condition() || Clock.Real - began >= _TIME_OUT);
    }

    IEnumerator ChooseByCampaign()
    {
        yield return Wait.Until(() => _doneCampaignIdAppsflyer || !InTime);
        // Shuts out an id that arrives late, so _campaignId can't change during the steps below.
        _doneCampaignIdAppsflyer = true;
        if (_campaignName == "")
        {
            yield return Wait.Until(() => _doneConfigUpdateFromNet || !InTime);
            if (_campaignId != "")
            {
                // The list comes from the config, hence the wait before it. A listed id settles on
                // LevelPlay without asking for the campaign's name.
                if (MediationConfig.Current.appsflyerCampaignIdsForIronSource.Split(';').Contains(_campaignId))
                {
                    InternalInitMediation(MediationType.LevelPlay);
                    yield break;
                }
                yield return LookCampaignUp();
            }
        }

        // The marks are in lower case, so the name must be too: "Summer_AND_IS_01" contains
        // "_and_is_" and gives LevelPlay. A name with marks of both networks goes to Max, which is
        // tested first.
        string name = _campaignName.ToLowerInvariant();
        if (maxMarks.Any(name.Contains))
        {
            InternalInitMediation(MediationType.Max);
        }
        else if (levelPlayMarks.Any(name.Contains))
        {
            InternalInitMediation(MediationType.LevelPlay);
        }
        else
        {
            // Needed when the name was known from the start and the config wait above was skipped;
            // otherwise it passes at once.
            yield return Wait.Until(() => _doneConfigUpdateFromNet || !InTime);
            InternalInitMediation(ServersChoice);
        }
    }

    /// <summary>Asks the publisher for the name of the campaign. Without an answer in time there is none.</summary>
    IEnumerator LookCampaignUp()
    {
        // The lookup is given a full seven seconds, whatever is left of InTime. Without a name the
        // caller falls back on the server's choice.
        var lookup = AppsflyerCampaignInfo.Ask(_campaignId, TimeSpan.FromSeconds(_TIME_OUT));
        yield return lookup;
        if (lookup.Result?.campName is { } name)
            (_campaignName, _doneCampaignNameAppsflyer) = (name, true);
    }

    /// <summary>The first choice of a run stands.</summary>
    void InternalInitMediation(MediationType type)
    {
        if (_isInitialized)
            return;
        (_isInitialized, CurrentMediationType) = (true, Enum.IsDefined(type) ? type : MediationType.Max);
        // With a manual start the choice is only recorded here, unless InitMediation was called
        // already.
        if (_setting is { manualInit: false } || _isInitializedManual)
            InitMediationByType(CurrentMediationType);
    }

    void InitMediationByType(MediationType type)
    {
        if (type == MediationType.Max)
            AdmobMediationTarvikBridge.InstallAndInitialize(new AdmobMediationConfig(), null);
        // The choice is recorded before this runs, so GetAdsService returns the chosen network.
        // Native adverts begin only once that network reports that it is ready.
        GetAdsService().Init(() =>
        {
            onInitialized?.Invoke();
            KvnAdManager.Instance.InitKvnAd();
        });
    }
}
