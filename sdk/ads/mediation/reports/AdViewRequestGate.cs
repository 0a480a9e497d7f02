/*
 * Holds one state per AdType in a table behind one lock, and lets an analytics event through only
 * when that state changes. Open marks the kind as waiting and reports a request, and Close ends
 * the wait. Between the two, ReportLoadGaveUp passes one failure on. Stopping the app empties the
 * table, so each kind starts closed again.
 */
using Tarvik.Analytics;

namespace Tarvik.Ads;

/// <summary>
/// However often an advert of a kind is loaded, one request is recorded until it was shown or failed to. Any thread may call.
/// </summary>
public static class AdViewRequestGate
{
    public const string ALGORITHM_SINGLE = "single";
    public const string ALGORITHM_LUA = "lua";
    public const string ALGORITHM_META_ADMOB = "meta_admob";
    public const string ALGORITHM_DFPOOL = "dfpool";

    static readonly Lock _lock = new();
    static readonly Dictionary<AdType, GateState> _stateByType = [];

    static AdViewRequestGate() => App.Stopped += () =>
    {
        lock (_lock)
            _stateByType.Clear();
    };

    /// <summary>False when a request is open already.</summary>
    public static bool Open(AdType type, string adMediation, string adAlgorithm)
    {
        lock (_lock)
        {
            var state = Get(type);
            if (state.IsOpen)
                return false;
            (state.IsOpen, state.GaveUpReported) = (true, false);
        }
        // Sent after the lock is released, so that analytics work doesn't hold up other threads at
        // the gate.
        TarvikBigDataController.Ad.OnRequested(type, adMediation: adMediation, adAlgorithm: adAlgorithm);
        return true;
    }

    public static void Close(AdType type)
    {
        lock (_lock)
            Get(type).IsOpen = false;
    }

    /// <summary>Recorded once a request.</summary>
    public static void ReportLoadGaveUp(AdType type, string errorCode)
    {
        lock (_lock)
        {
            var state = Get(type);
            // A failure with no open request, or a second one in the same request, is dropped. The
            // next Open clears the mark.
            if (!state.IsOpen || state.GaveUpReported)
                return;
            state.GaveUpReported = true;
        }
        TarvikBigDataController.Ad.OnLoadFailed(type, errorCode);
    }

    /// <summary>
    /// The id " 7 " gives "lua_7", and a blank or missing one plain "lua".
    /// </summary>
    public static string LuaAlgorithm(string? scriptId) =>
        string.IsNullOrWhiteSpace(scriptId) ? ALGORITHM_LUA : $"{ALGORITHM_LUA}_{scriptId.Trim()}";

    public static string MultiCallAlgorithm(int providerIndex) => $"multicall_{providerIndex}";

    static GateState Get(AdType type) =>
        _stateByType.TryGetValue(type, out var state) ? state : _stateByType[type] = new GateState();

    sealed class GateState
    {
        public bool IsOpen, GaveUpReported;
    }
}
