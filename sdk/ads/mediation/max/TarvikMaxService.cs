/*
 * Starts the adverts of the first mediation and ties its events to their handlers. Init chooses a
 * loader, declares the units that loader needs and calls Initialize; the rest waits for the
 * Initialized event. OnInitialized then tells the chosen loader, subscribes to the events, and
 * only after that starts the app-open, banner and full-screen adverts. The loader field steers the
 * declaring as well as the later start, so it must be set before either.
 */
using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using Tarvik.Analytics;
using Tarvik.Services;

namespace Tarvik.Ads;

/// <summary>
/// Adverts of the first mediation. Who loads the full-screen ones is settled at the start and holds for the run: the server's script, a
/// ladder of many units, or this service, with one unit of each kind.
/// </summary>
public sealed partial class TarvikMaxService : IAdsService
{
    const string MAX = AdShowReporter.MEDIATION_MAX;
    const string _KEY_FOR_SEGMENT_MAX = "key_for_segment_max";
    const int CampaignSegment = 1;

    readonly AdServiceHost host = AdServiceHost.Create("TarvikMaxEvent");
    readonly AwayMark _isShowingAds = new();
    readonly SingleShow shows;

    /// <summary>None where the settings name no network, and then nothing starts.</summary>
    readonly IAdMediation _mediation = AdNetworks.Mediation!;

    readonly SOMediationSetting _settings = SOMediationSetting.Load() ?? new();
    readonly FullScreenFormat _interstitial, _rewarded;

    /// <summary>
    /// Reads SingleUnit until Init sets it; UnitsToDeclare and OnInitialized both branch on it, so
    /// it mustn't change between them.
    /// </summary>
    Loader loader;
    float _timeBreak;

    /// <summary>
    /// Runs once for the type, so the handler is added once however many services are made. Without
    /// it a stopped run would leave its service in Current.
    /// </summary>
    static TarvikMaxService() => App.Stopped += () => Current = null;

    public TarvikMaxService()
    {
        // Built here because a field initializer can't read another instance field; the two
        // formats below need _settings for the same reason.
        shows = new(_isShowingAds.End);
        _interstitial = new FullScreenFormat(AdType.Interstitial, _settings.interstitialIdMaxAndroid);
        _rewarded = new FullScreenFormat(AdType.Reward, _settings.rewardedIdMaxAndroid);
    }

    enum Loader { SingleUnit, Ladder, Script }

    /// <summary>The one that was started.</summary>
    public static TarvikMaxService? Current { get; private set; }

    public bool IsMaxInitialized { get; private set; }

    FullScreenFormat[] Formats => [_interstitial, _rewarded];

    public void Init(Action? actionFromUser)
    {
        // A second call on the started service would add the Initialized handler again. The
        // mediation can be null in spite of its declared type, and then Current stays as it was.
        if (Current == this || _mediation == null)
            return;
        Current = this;
        // Must come before UnitsToDeclare, which reads it.
        loader = ChooseLoader();
        _timeBreak = MediationConfig.Current.timeBreak;

        // Subscribed before Initialize is called, so the event is caught however soon it comes.
        _mediation.Initialized += () => OnInitialized(actionFromUser);
        _mediation.SetUserId(MySingletonService.Instance<IZDeviceInfoRepository>().DeviceId);
        TellCampaign();
        _mediation.Initialize(UnitsToDeclare());
    }

    /// <summary>The first four bytes of the text's MD5.</summary>
    internal static int EncodeStringToInt(string text) =>
        BinaryPrimitives.ReadInt32LittleEndian(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    /// <summary>
    /// The script goes first. The ladder needs at least one bid floor, no mobile data and a device
    /// that isn't low-end: three floors on mobile data still give SingleUnit.
    /// </summary>
    static Loader ChooseLoader()
    {
        if (LuaAdMonetize.LockMode())
            return Loader.Script;
        var ladders = MultiCall.Instance;
        return ladders.ListAdBidFloors.Count > 0 && !ladders.IsUseMobileData && !ladders.IsLowEndDevice ? Loader.Ladder : Loader.SingleUnit;
    }

    /// <summary>In the first run that knows of a new campaign.</summary>
    void TellCampaign()
    {
        string campaign = GameData4Appsflyer.Instance.campaignID ?? "";
        // Nothing to tell without a campaign, or when it's the one saved by an earlier run.
        if (campaign == "" || campaign == SaveLoadHandler.Load(_KEY_FOR_SEGMENT_MAX, ""))
            return;
        _mediation.SetSegment(CampaignSegment, EncodeStringToInt(campaign));
        // Saved after the segment is set: if SetSegment throws, the campaign stays unsaved and the
        // next run tells it again.
        Saving.Try("the adverts' campaign", () => SaveLoadHandler.Save(_KEY_FOR_SEGMENT_MAX, campaign));
    }

    /// <summary>What the mediation must know before it starts; none when it finds the units out by itself.</summary>
    IReadOnlyCollection<string>? UnitsToDeclare()
    {
        // Comes before the first look at the unit lists below.
        MaxPreInitAdUnits.Lock();
        if (loader == Loader.Ladder)
            return UnitsOfLadder();
        if (loader == Loader.SingleUnit && !MaxPreInitAdUnits.HasAny)
            return null;

        // The script's units, or the valid ones of the two formats, are joined with the units
        // known before the start. Union drops duplicates, so a unit named in both lists is
        // declared once.
        string[] loaded = loader == Loader.Script
            ? [.. LuaAdMonetize.MaxAdUnitIds().Union(MaxPreInitAdUnits.All)]
            : [.. MaxPreInitAdUnits.All.Union(Formats.Select(format => format.Unit).Where(MaxPreInitAdUnits.Valid))];
        if (loaded.Length > 0)
            _mediation.SetExtra("disable_b2b_ad_unit_ids", string.Join(',', loaded));
        // Banner and app-open units join only now, so they are declared but stay out of the extra
        // set above.
        string[] all = [.. loaded.Union(new[] { BannerUnit, AppOpenUnit }.Where(MaxPreInitAdUnits.Valid))];
        return all.Length > 0 ? all : null;
    }

    /// <summary>
    /// Hands the ladder its ids first, then lets it prepare, and takes the list to declare last.
    /// Banner and app-open ids are passed on only where the settings name them.
    /// </summary>
    string[] UnitsOfLadder()
    {
        var ladders = MultiCall.Instance;
        if (_settings.UseBannerMax)
            ladders.SetIdBanner(BannerUnit);
        if (_settings.UseAppOpenMax)
            ladders.SetIdAppOpen(AppOpenUnit);
        ladders.SetIdInterstitialRewarded();
        ladders.ProcessAdUnitId();
        ladders.AddExtraInterstitialIds(MaxPreInitAdUnits.Interstitial);
        ladders.AddExtraRewardedIds(MaxPreInitAdUnits.Rewarded);
        ladders.CallBeforeInit();
        return ladders.GetInitParams();
    }

    void OnInitialized(Action? actionFromUser)
    {
        // A repeated event would subscribe the handlers again, and each advert event would then be
        // handled twice.
        if (IsMaxInitialized)
            return;
        if (loader == Loader.Ladder)
            MultiCall.Instance.CallAfterInit();
        else
            DisableAutoRetriesForPreInitUnits();
        // Set before others are notified, so whoever asks in answer to the news already sees true.
        IsMaxInitialized = true;
        MaxPreInitAdUnits.MarkAfterInitDone();
        if (loader == Loader.Script)
            LuaAdMonetize.OnMaxSdkInitialized();
        else
            AdmobMediationTarvikBridge.NotifyMaxInitialized();

        // Before the first loads, so that no result arrives unheard.
        Listen();
        if (_settings.UseAppOpenMax)
            StartAppOpen();
        if (_settings.UseBannerMax)
        {
            LoadBanner();
            HideBanner(fromInit: true);
        }
        // Both formats are loaded once here. ReplaceLost gets a test and a remedy: a format that
        // counts as loaded while the mediation says its unit isn't ready is loaded again.
        foreach (var format in Formats)
        {
            Load(format);
            host.ReplaceLost(() => format.IsLoaded && !_mediation.IsReady(format.Type, format.Unit), () => Load(format));
        }
        // The caller's action runs once listening and loading have begun, and before the ladder
        // hears that the start is complete.
        actionFromUser?.Invoke();
        if (loader == Loader.Ladder)
            MultiCall.Instance.OnMediationInitCompleted();
    }

    /// <summary>Whoever loads a unit tries again by himself.</summary>
    void DisableAutoRetriesForPreInitUnits()
    {
        // The formats' own units are included only for the single-unit loader with units known
        // before the start; those known units themselves are treated below for the script too.
        if (loader == Loader.SingleUnit && MaxPreInitAdUnits.HasAny)
        {
            foreach (var format in Formats.Where(format => format.IsEnabled))
                Disable(format.Type, format.Unit);
        }
        foreach (string unit in MaxPreInitAdUnits.Interstitial)
            Disable(AdType.Interstitial, unit);
        foreach (string unit in MaxPreInitAdUnits.Rewarded)
            Disable(AdType.Reward, unit);

        void Disable(AdType type, string unit) => _mediation.SetUnitExtra(type, unit, "disable_auto_retries", "true");
    }

    /// <summary>
    /// Called once, behind the guard in OnInitialized. Displayed, Clicked and RewardReceived pass
    /// through HeedShow, which gets the type and unit and hands a format on to the handler; the
    /// other events go straight to theirs.
    /// </summary>
    void Listen()
    {
        _mediation.Loaded += OnLoaded;
        _mediation.LoadFailed += OnLoadFailed;
        _mediation.Displayed += (type, unit, info) => HeedShow(type, unit, info, format => OnDisplayed(format, info));
        _mediation.Clicked += (type, unit, info) => HeedShow(type, unit, info, format => OnClicked(format, info));
        _mediation.DisplayFailed += OnDisplayFailed;
        _mediation.RewardReceived += (type, unit, info) => HeedShow(type, unit, info, format => OnRewardReceived(format, info));
        _mediation.Hidden += OnHidden;
        _mediation.RevenuePaid += OnRevenuePaid;
    }
}
