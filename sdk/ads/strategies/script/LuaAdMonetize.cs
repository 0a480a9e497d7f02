using System.Text.RegularExpressions;
using KeraLua;

namespace Tarvik.Ads;

/// <summary>
/// The server's advert script: where one came in time and has units to load, it steers the loading of full-screen adverts in this run, in
/// the ladders' place. All but <see cref="Post"/>, <see cref="ApplyScript"/> and <see cref="OnBidFloorsChanged"/> is for the main thread.
/// </summary>
public static partial class LuaAdMonetize
{
    const float _TICK_SECONDS = 0.25f;

    // Each call has its own limits, but many may come in one frame. Together they may take this many seconds at once, and this share of the time.
    const double LongestCalls = 0.5;
    const double ShareOfTime = 0.05;

    static readonly Lock _queueLock = new();
    static readonly Dictionary<string, ILuaAdLoader> _loaders = [];
    static readonly Dictionary<string, LuaAdRecord> _inter = [], _reward = [];
    static readonly Dictionary<string, DateTime> _mediationReadyUtc = [];

    // In the order in which the script heard them.
    static readonly List<string> _initCalls = [];

    // What the script is to hear once it has time again. Most of it answers what the script has asked for, so it can't grow for ever.
    static readonly Queue<(string Function, Func<Lua, int>? Arguments)> _putOff = [];

    static List<Action> _queue = [], _drain = [];
    static bool _bootstrapped, _maxInitDone, _bidFloorHasAdmob, _admobInitRequested, _admobInitDone;
    static double _callSeconds, _calledAt;
    static bool? _luaMode;
    static HashSet<string>? _maxIdsAtInit;

    static LuaAdMonetize() => App.Stopped += Forget;

    public static string? ScriptId => _scriptId;

    /// <summary>A script runs.</summary>
    public static bool IsRunning => _host != null;

    /// <summary>The server has answered with a script, or with none, in this run.</summary>
    public static bool HasResponded => _responded;

    /// <summary>The script steers the loads of this run.</summary>
    public static bool IsLuaMode => _luaMode == true;

    /// <summary>It is settled whether the script or the ladders steer this run.</summary>
    public static bool IsModeLocked => _luaMode != null;

    static bool AdmobReady => _admobInitDone || AdmobMediation.SdkInitialized;

    static IEnumerable<LuaAdRecord> AllRecords => _inter.Values.Concat(_reward.Values);

    /// <summary>The start-up hook.</summary>
    public static void Bootstrap()
    {
        if (_bootstrapped || AdNetworks.Mediation is not { } mediation)
            return;
        _bootstrapped = true;
        foreach (var loader in new ILuaAdLoader[] { new LuaMaxLoader(mediation), new LuaAdmobLoader(AdNetworks.MobileAds) })
            _loaders[loader.Mediation] = loader;
        new Node(nameof(LuaAdMonetize)).Add<Runner>();
        LoadCachedScript();
    }

    /// <summary>From any thread: done on the main thread, in a later frame.</summary>
    public static void Post(Action? action)
    {
        // Without a network, nobody would ever do it.
        if (action == null || !AdNetworks.Present)
            return;
        lock (_queueLock)
            _queue.Add(action);
    }

    /// <summary>Settles, once a run, whether the script steers it. The mediation asks when it starts.</summary>
    public static bool LockMode()
    {
        if (_luaMode is { } settled)
            return settled;
        _luaMode = IsRunning;
        if (IsRunning)
        {
            SyncBidFloors();
            if (HasLuaAdUnits())
                return true;
            (_luaMode, _bidFloorHasAdmob) = (false, false);
        }
        DropHost();
        return false;
    }

    /// <summary>The units that the mediation declares at its start. Others aren't loaded later.</summary>
    public static string[] MaxAdUnitIds()
    {
        string[] ids =
        [
            .. AllRecords.Where(record => record.IsMax).Select(record => record.adUnitId)
                .Concat(MaxIdInScript.Matches(_scriptText ?? "").Select(match => match.Groups[1].Value))
                .Where(id => !string.IsNullOrWhiteSpace(id)).Select(id => id.Trim()).Distinct(),
        ];
        _maxIdsAtInit ??= [.. ids];
        return ids;
    }

    public static bool IsMaxDeclaredAtInit(string? adUnitId) =>
        _maxIdsAtInit == null || (!string.IsNullOrWhiteSpace(adUnitId) && _maxIdsAtInit.Contains(adUnitId.Trim()));

    public static bool HasLuaAdUnits() => AllRecords.Any() || MaxIdInScript.IsMatch(_scriptText ?? "");

    /// <summary>The mediation has started, with the script steering.</summary>
    public static void OnMaxSdkInitialized()
    {
        _maxInitDone = true;
        if (_loaders.GetValueOrDefault(LuaAdRecord.MEDIATION_MAX) is LuaMaxLoader loader)
        {
            foreach (var record in AllRecords.Where(record => record.IsMax))
                loader.DisableAutoRetry(record.format, record.adUnitId);
        }
        NotifyInit("OnInitMaxSuccess");
        if (_bidFloorHasAdmob)
            InitAdmob();
    }

    // A unit's id, written out.
    [GeneratedRegex("""["']([0-9a-fA-F]{16})["']""")]
    private static partial Regex MaxIdInScript { get; }

    static void InitAdmob()
    {
        if (_admobInitRequested || _admobInitDone)
            return;
        _admobInitRequested = true;
        if (AdmobMediation.SdkInitialized)
            Ready();
        else
            AdNetworks.MobileAds?.Initialize(_ => Post(Ready));

        static void Ready()
        {
            _admobInitDone = true;
            NotifyInit("OnInitAdmobSuccess");
        }
    }

    static void NotifyInit(string name)
    {
        if (_initCalls.Contains(name))
            return;
        _initCalls.Add(name);
        CallLua(name);
    }

    static void ReplayInitCalls()
    {
        foreach (string name in _initCalls.ToArray())
            CallLua(name);
    }

    /// <inheritdoc cref="LuaScriptHost.Call"/>
    static bool CallLua(string function, Func<Lua, int>? arguments, out object? result)
    {
        result = null;
        if (_host?.Has(function) != true || !HasTime(LongestCalls))
            return false;
        // Of the processor, so that a busy machine doesn't take time from an honest script.
        var began = ThreadTime.Now;
        Guarded(() => _context?.Sync(_inter, _reward, IsOffline));
        bool answered = _host.Call(function, arguments, out result);
        _callSeconds += (ThreadTime.Now - began).TotalSeconds;
        return answered;
    }

    /// <summary>A notice. It waits while the script's time is spent.</summary>
    static void CallLua(string function, Func<Lua, int>? arguments = null)
    {
        _putOff.Enqueue((function, arguments));
        if (_putOff.Count == 1)
            TellPutOff(LongestCalls);
    }

    static void TellPutOff(double spent)
    {
        while (_putOff.Count > 0 && HasTime(spent))
        {
            var (function, arguments) = _putOff.Dequeue();
            CallLua(function, arguments, out _);
        }
    }

    /// <param name="spent">Seconds of calls that may lie behind.</param>
    static bool HasTime(double spent)
    {
        _callSeconds = Math.Max(0, _callSeconds - ((Clock.Real - _calledAt) * ShareOfTime));
        _calledAt = Clock.Real;
        return _callSeconds <= spent;
    }

    /// <summary>A delay that was asked for before the network was ready counts from the moment when it is.</summary>
    static bool MediationReady(string mediation, DateTime now)
    {
        if (_mediationReadyUtc.ContainsKey(mediation))
            return true;
        if (mediation == LuaAdRecord.MEDIATION_MAX ? !_maxInitDone : !AdmobReady)
            return false;
        _mediationReadyUtc[mediation] = now;
        foreach (var record in AllRecords)
        {
            if (record.status == LuaAdStatus.Waiting && record.mediation == mediation && record.waitFromUtc < now)
                record.waitFromUtc = now;
        }
        return true;
    }

    static void CancelWaiting(Func<LuaAdRecord, bool> match)
    {
        foreach (var record in AllRecords)
        {
            if (record.status == LuaAdStatus.Waiting && match(record))
                record.status = LuaAdStatus.Idle;
        }
    }

    static Dictionary<string, LuaAdRecord> Records(AdType format) => format == AdType.Reward ? _reward : _inter;

    static void Guarded(Action? action)
    {
        try
        {
            action?.Invoke();
        }
        catch (Exception fault)
        {
            Log.Error("[ads] a step of the advert script failed", fault);
        }
    }

    static void Forget()
    {
        lock (_queueLock)
            _queue.Clear();
        _loaders.Clear();
        _inter.Clear();
        _reward.Clear();
        _mediationReadyUtc.Clear();
        _initCalls.Clear();
        _bootstrapped = _maxInitDone = _bidFloorHasAdmob = _admobInitRequested = _admobInitDone = false;
        (_luaMode, _maxIdsAtInit) = (null, null);
        (_callSeconds, _calledAt) = (0, 0);
        ForgetScript();
        ForgetLoads();
        ForgetShow();
    }

    /// <summary>What is posted meanwhile runs in the next frame.</summary>
    static void Drain()
    {
        lock (_queueLock)
            (_queue, _drain) = (_drain, _queue);
        foreach (var action in _drain)
            Guarded(action);
        _drain.Clear();
    }

    sealed class Runner : Component
    {
        double _nextTick;

        protected override void OnTick()
        {
            Drain();
            if (Clock.UnscaledTime < _nextTick)
                return;
            _nextTick = Clock.UnscaledTime + _TICK_SECONDS;
            // Half of the time stays free for questions, which can't wait.
            TellPutOff(LongestCalls / 2);
            WatchNetwork();
            PumpLoads();
            CheckExpired();
            WatchShow();
        }
    }
}
