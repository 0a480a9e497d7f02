/*
 * Takes each advert record through its states. A script's request makes it Waiting, PumpLoads
 * starts it when it is due and makes it Loading, and the loader's notice makes it Ready or, after
 * a failure, Idle again. CheckExpired also sends a Ready record back to Idle when its loader can
 * no longer show it. Each outcome is told to the script through a hook, and the record is brought
 * up to date before that call, because the script may ask for the next load from inside it.
 */
using System.Globalization;
using KeraLua;
using Tarvik.Analytics;
using Tarvik.Services;

namespace Tarvik.Ads;

// What the script asks for, and what becomes of it.
public static partial class LuaAdMonetize
{
    const string DecisionPolicy = "client-lua";
    const string UnknownError = "unknown";

    // Beyond any game's length, and still a date.
    const double LongestDelay = 1e9;

    // Far beyond what any script needs. Records stay for the whole run, and the script is shown them all before each call.
    const int MostRecords = 500;
    const int LongestKey = 250;

    /// <summary>
    /// Numbers the accepted requests in order. When scripts are swapped, this tells the requests of
    /// the new one from those of the old.
    /// </summary>
    static long _requestSeq;
    static bool _wasOffline;
    static double _nextNetworkCheck;

    static bool IsOffline => DeviceSignals.Reachability == NetworkReachability.None;

    internal static bool RequestLoad(
        string mediation, AdType format, string? adUnitId, double floor, double delaySeconds, string? linkedAdUnitId)
    {
        // Until the takeover is decided the request is accepted, and PumpLoads holds it back.
        if (mediation == LuaAdRecord.MEDIATION_ADMOB && AdmobTakeover.IsDecided && AdmobTakeover.IsClaimed(format == AdType.Reward))
            return false;
        if (mediation == LuaAdRecord.MEDIATION_MAX && !IsMaxDeclaredAtInit(adUnitId))
            return false;
        // A request for a record that already waits replaces its floor and delay and starts the
        // wait anew. One that is loading or ready is refused.
        if (GetOrCreate(mediation, format, adUnitId, linkedAdUnitId) is not { status: LuaAdStatus.Idle or LuaAdStatus.Waiting } record)
            return false;

        // Kept apart from the floor itself, which goes on describing the last load until StartLoad
        // takes this one over.
        record.pendingFloor = Math.Max(0, floor);
        record.waitFromUtc = AdClock.UtcNow;
        // A delay of -5 becomes 0, and one of 2e9 becomes 1e9.
        record.delaySeconds = Math.Clamp(delaySeconds, 0, LongestDelay);
        record.requestSeq = ++_requestSeq;
        record.status = LuaAdStatus.Waiting;
        return true;
    }

    /// <summary>Only a request that still waits can be taken back.</summary>
    internal static bool CancelLoad(string mediation, AdType format, string? adUnitId, string? linkedAdUnitId)
    {
        if (string.IsNullOrWhiteSpace(adUnitId)
            || !Records(format).TryGetValue(LuaAdRecord.MakeKey(adUnitId.Trim(), Trimmed(linkedAdUnitId)), out var record)
            || record.mediation != mediation || record.status != LuaAdStatus.Waiting)
        {
            return false;
        }
        record.status = LuaAdStatus.Idle;
        return true;
    }

    internal static void OnAdLoaded(AdType format, string key, double eCpm, string? network, long latencyMs)
    {
        if (LoadingRecord(format, key) is not { } record)
            return;
        record.status = LuaAdStatus.Ready;
        record.eCpm = Math.Max(0, eCpm);
        record.networkName = network;
        record.loadingTime = SecondsLoading(record);
        // Ends the run of failures, so the patience counted in OnAdLoadFailed starts afresh.
        record.numRetry = 0;
        ReportLoad(record, success: true, null, latencyMs);
        if (record.IsMax)
            TarvikFirebaseLog.Log(format == AdType.Reward ? TarvikFirebaseLog.ADS_REWARD_LOAD : TarvikFirebaseLog.AD_INTER_LOAD_SUCCESS);
        Guarded(() => LogInstance.Instance.CountSuccess(record.adUnitId, record.Revenue, network, record.mediation));
        // Comes last, so that the script finds the advert Ready with its price and network filled
        // in.
        CallLoadHook(record, "LoadSuccess");
    }

    internal static void OnAdLoadFailed(AdType format, string key, string? error, long latencyMs)
    {
        if (LoadingRecord(format, key) is not { } record)
            return;
        // The first word alone serves as the code: "timeout after 5 s" gives "timeout". A missing
        // or blank error gives an empty code, which is counted as "unknown" below.
        string code = (error ?? "").Trim().Split(' ')[0];
        ReportLoad(record, success: false, code, latencyMs);
        if (record.IsMax && format == AdType.Interstitial)
            TarvikFirebaseLog.Log(TarvikFirebaseLog.AD_INTER_LOAD_FAILED, error ?? "", 0);
        Guarded(() => LogInstance.Instance.CountError(record.adUnitId, code == "" ? UnknownError : code));
        FailLoad(record, error, measureLoading: true);

        // One try for each whole number in the list: "2,4,8" gives 3, so giving up is reported
        // from the third failure on, provided no other advert of this format is ready. A list
        // without numbers gives 0, and nothing is reported.
        int patience = (record.timeConfig ?? "").Split(',').Count(delay => int.TryParse(delay, CultureInfo.InvariantCulture, out _));
        if (patience > 0 && record.numRetry >= patience && !Records(format).Values.Any(IsHeld))
            AdViewRequestGate.ReportLoadGaveUp(format, code);
    }

    /// <summary>Whether to try again is for the script to say.</summary>
    static void FailLoad(LuaAdRecord record, string? error, bool measureLoading)
    {
        // Must precede the hook: RequestLoad accepts only Idle or Waiting records, so a retry from
        // inside the hook would otherwise be refused.
        record.status = LuaAdStatus.Idle;
        record.eCpm = 0;
        if (measureLoading)
            record.loadingTime = SecondsLoading(record);
        record.lastError = error;
        record.numRetry++;
        CallLoadHook(record, "LoadFail");
    }

    /// <summary>"OnInterstitialLoadFail", "OnRewardedShowSuccess" and so on.</summary>
    static void CallLoadHook(LuaAdRecord record, string notice)
    {
        // The script gets the unit id and the linked id, in that order; the returned 2 has to
        // match the number of values pushed.
        CallLua($"On{(record.format == AdType.Reward ? "Rewarded" : "Interstitial")}{notice}", PushIds);

        int PushIds(Lua lua)
        {
            lua.PushString(record.adUnitId);
            lua.PushString(record.linkedAdUnitId);
            return 2;
        }
    }

    static void WatchNetwork()
    {
        // Unscaled time keeps the checks going at the same pace when the game is slowed or paused.
        if (Clock.UnscaledTime < _nextNetworkCheck)
            return;
        _nextNetworkCheck = Clock.UnscaledTime + MultiCallMaxProvider8Config.Current.NetworkCheckInterval;
        if (IsOffline == _wasOffline)
            return;
        // The two differ at this point, so flipping the flag is the same as storing the new state,
        // without asking the device again.
        _wasOffline = !_wasOffline;
        // Only the way back from offline is told. A return before MAX is ready is noted without a
        // call.
        if (!_wasOffline && IsLuaMode && _maxInitDone)
            CallLua("OnNetworkBack");
    }

    static void PumpLoads()
    {
        if (!IsRunning || !IsLuaMode)
            return;
        var now = AdClock.UtcNow;
        // Works on a copy, because a load that fails at once calls the script, which may add
        // records meanwhile.
        foreach (var record in AllRecords.Where(record => record is { status: LuaAdStatus.Waiting, isShowing: false }).ToArray())
        {
            // What an earlier one has told the script may have changed the later ones.
            if (record.status != LuaAdStatus.Waiting || !MediationReady(record.mediation, now) || now < record.DueUtc
                || !_loaders.TryGetValue(record.mediation, out var loader))
            {
                continue;
            }
            // The record stays Waiting and is looked at again on the next pass.
            if (!record.IsMax && !AdmobTakeover.IsDecided)
                continue;
            // The format was claimed after the request had been accepted. The request is dropped,
            // and no hook is called.
            if (!record.IsMax && AdmobTakeover.IsClaimed(record.format == AdType.Reward))
                record.status = LuaAdStatus.Idle;
            else
                StartLoad(record, loader, now);
        }
    }

    static void StartLoad(LuaAdRecord record, ILuaAdLoader loader, DateTime now)
    {
        // Set before the loader is called, since LoadingRecord ignores notices for a record in any
        // other state, even one that comes during the call.
        record.status = LuaAdStatus.Loading;
        (record.networkName, record.lastError) = (null, null);
        (record.eCpm, record.loadingTime) = (0, 0);
        record.floor = record.pendingFloor;
        record.startLoadUtc = now;
        record.adAlgorithm = AdViewRequestGate.LuaAlgorithm(ScriptId);
        try
        {
            AdViewRequestGate.Open(record.format, record.mediation, record.adAlgorithm);
            Guarded(() => LogInstance.Instance.CountRequest(record.adUnitId, record.format, DecisionPolicy));
            loader.Load(record);
        }
        catch (Exception fault)
        {
            Log.Error("[ads] a load for the advert script failed", fault);
            // A loader that throws counts as a failed load, so the record doesn't stay Loading and
            // the script can ask again.
            FailLoad(record, $"exception {fault.Message}", measureLoading: true);
        }
    }

    /// <summary>A network may take back what it has loaded.</summary>
    static void CheckExpired()
    {
        if (!IsRunning)
            return;
        // The time of the load itself is kept, as nothing was being loaded now. An advert on
        // screen isn't held, so it can't expire here.
        foreach (var record in AllRecords.Where(record => IsHeld(record) && !CanShow(record)).ToArray())
            FailLoad(record, "expired", measureLoading: false);
    }

    /// <summary>
    /// Gives null for a blank id, for a mediation without a loader, and when one of the limits or a
    /// clash of ids forbids a new record.
    /// </summary>
    static LuaAdRecord? GetOrCreate(string mediation, AdType format, string? adUnitId, string? linkedAdUnitId)
    {
        if (string.IsNullOrWhiteSpace(adUnitId) || !_loaders.ContainsKey(mediation))
            return null;
        string id = adUnitId.Trim();
        string? linked = Trimmed(linkedAdUnitId);
        string key = LuaAdRecord.MakeKey(id, linked);
        var records = Records(format);
        if (records.TryGetValue(key, out var known))
            return known.mediation == mediation ? known : null;
        if (records.Count >= MostRecords || key.Length > LongestKey)
            return null;
        // Within a format a unit belongs to one mediation, whatever it is linked with, and it
        // can't serve both formats.
        if (UsedByOtherFormat(format, id) || records.Values.Any(record => record.adUnitId == id && record.mediation != mediation)
            || (mediation == LuaAdRecord.MEDIATION_MAX && IsUsedByOtherModule(id)))
        {
            return null;
        }

        var added = new LuaAdRecord { format = format, mediation = mediation, adUnitId = id, linkedAdUnitId = linked };
        // A pair made after the rows came takes their values from the unit's own record. Rows that
        // come later reach it through Take.
        if (linked != null && records.TryGetValue(id, out var unpaired))
            added.CopyBidFloorInfo(unpaired);
        return records[key] = added;
    }

    /// <summary>None for a notice that comes too late.</summary>
    static LuaAdRecord? LoadingRecord(AdType format, string key) =>
        Records(format).GetValueOrDefault(key) is { status: LuaAdStatus.Loading } record ? record : null;

    static bool IsHeld(LuaAdRecord record) => record is { status: LuaAdStatus.Ready, isShowing: false };

    static bool CanShow(LuaAdRecord record) => _loaders.GetValueOrDefault(record.mediation)?.IsReady(record) == true;

    /// <summary>
    /// Zero when no load has started, or when the clock has been set back since.
    /// </summary>
    static double SecondsLoading(LuaAdRecord record) =>
        record.startLoadUtc is { } start ? Math.Max(0, (AdClock.UtcNow - start).TotalSeconds) : 0;

    static string? Trimmed(string? id) => string.IsNullOrWhiteSpace(id) ? null : id.Trim();

    static double? Positive(double value) => value > 0 ? value : null;

    /// <summary>
    /// Zero or less for tier, floor or estimate is reported as no value. MAX loads leave out the
    /// floor but still carry ecpmFloor, and network and estimate go only with a success.
    /// </summary>
    static void ReportLoad(LuaAdRecord record, bool success, string? error, long latencyMs) => Guarded(() =>
        TarvikBigDataController.Ad.OnLoadResult(new AdLoadResultParam
        {
            adType = record.format,
            adUnitId = record.adUnitId,
            adMediation = record.mediation,
            success = success,
            adAlgorithm = record.adAlgorithm,
            networkName = success ? record.networkName : null,
            tier = Positive(record.multiplier),
            floor = record.IsMax ? null : Positive(record.floor),
            ecpmFloor = Math.Max(record.floor, 0),
            estimatedEcpm = success ? Positive(record.eCpm) : null,
            errorMess = error,
            loadingMs = latencyMs,
        }));

    static void ForgetLoads() => (_requestSeq, _wasOffline, _nextNetworkCheck) = (0, false, 0);
}
