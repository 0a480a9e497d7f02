/*
 * Keeps a running tally for each advert unit and sends it as a CSAdRequestLog when the time window
 * ends. CountRequest creates a unit's item, and CountSuccess and CountError add to it, so they do
 * nothing for a unit that was never requested. OnTick watches the deadline, while a pause or quit
 * sends early what there is. Flush takes the tallies out, opens the next window and sends the
 * message.
 */
using Tarvik.Services;
using Tarvik.Services.RemoteConfigCms;

namespace Tarvik.Ads;

/// <summary>What became of the loads of one unit since the last report.</summary>
public sealed class AdRequestLogItem
{
    public string adUnitId = "";

    /// <summary>In small letters.</summary>
    public string adType = "";

    public string decisionPolicy = "";
    public int numRequest;

    /// <summary>How often each kind of error came.</summary>
    public Dictionary<string, int> errorDetail = [];

    public List<AdSuccessInfo> adSuccessInfos = [];
}

public sealed class AdSuccessInfo
{
    /// <summary>Which request of the unit it was.</summary>
    public int index;

    /// <summary>For one impression.</summary>
    public double revenueUsd;

    /// <summary>Unix milliseconds.</summary>
    public long time;

    public string? adNetwork;
    public string? adMediation;
}

public sealed class AdRequestLogConfig : ITarvikConfigCms
{
    /// <summary>Seconds.</summary>
    public float periodLogAdRequest = LogInstance._DEFAULT_PERIOD;
}

/// <summary>Counts the loads of full-screen adverts and reports them to the game server, a window of time in one message.</summary>
public sealed class LogInstance : Component
{
    internal const float _DEFAULT_PERIOD = 30;

    const float _MIN_PERIOD = 5;
    const string _KEY_DECISION_POLICY = "decision_policy_load_ad";

    static LogInstance? instance;

    readonly List<AdRequestLogItem> _logItems = [];

    // Unix milliseconds.
    long _startTime, _nextLogTime;

    public static LogInstance Instance => instance = instance.IfAlive() ?? new Node(nameof(LogInstance)).Add<LogInstance>();

    static long Now => new DateTimeOffset(TimeUtils.UTCNow).ToUnixTimeMilliseconds();

    /// <summary>
    /// At least 5 seconds, whatever the config says: a period of 2 gives 5000 ms.
    /// </summary>
    static long PeriodMillis => (long)(MathF.Max(ZConfig.Config<AdRequestLogConfig>().periodLogAdRequest, _MIN_PERIOD) * 1000);

    public AdRequestLogItem? GetAdRequestLogItemByAdUnitId(string adUnitId) => _logItems.Find(item => item.adUnitId == adUnitId);

    public void AddAdLog(AdRequestLogItem item) => _logItems.Add(item);

    /// <param name="defaultPolicy">How loads are decided, unless the store says otherwise.</param>
    public void CountRequest(string adUnitId, AdType adType, string defaultPolicy)
    {
        if (string.IsNullOrWhiteSpace(adUnitId))
            return;
        var item = GetAdRequestLogItemByAdUnitId(adUnitId);
        if (item == null)
        {
            // The policy is read when the unit is first seen, and the item stays in the list after
            // a flush, so a later change of the stored policy doesn't reach it.
            item = new AdRequestLogItem
            {
                adUnitId = adUnitId,
                adType = adType.ToString().ToLowerInvariant(),
                decisionPolicy = SaveLoadHandler.Load(_KEY_DECISION_POLICY, defaultPolicy),
            };
            AddAdLog(item);
        }
        item.numRequest++;
    }

    public void CountSuccess(string adUnitId, double revenueUsd, string? adNetwork, string? adMediation)
    {
        var item = GetAdRequestLogItemByAdUnitId(adUnitId);
        // The index is the number of requests counted in this window: a success after the third
        // gets 3. A flush sets the count back to 0.
        item?.adSuccessInfos.Add(new AdSuccessInfo
        {
            index = item.numRequest,
            revenueUsd = revenueUsd,
            time = Now,
            adNetwork = adNetwork,
            adMediation = adMediation,
        });
    }

    public void CountError(string adUnitId, string errorCode)
    {
        if (GetAdRequestLogItemByAdUnitId(adUnitId) is { } item)
            item.errorDetail[errorCode] = item.errorDetail.GetValueOrDefault(errorCode) + 1;
    }

    protected override void OnCreated() => OpenWindow(Now);

    protected override void OnTick()
    {
        long now = Now;
        // The clock was set back to before the window began. Without a new window the old deadline
        // could lie far ahead and hold back the report.
        if (now < _startTime)
            OpenWindow(now);
        else if (now >= _nextLogTime)
            Flush(deadlineReached: true);
    }

    protected override void OnPause(bool paused)
    {
        if (paused)
            Flush(deadlineReached: false);
    }

    protected override void OnQuit() => Flush(deadlineReached: false);

    void OpenWindow(long now) => (_startTime, _nextLogTime) = (now, now + PeriodMillis);

    void Flush(bool deadlineReached)
    {
        // The start is read before OpenWindow overwrites it, as the message needs the bounds of
        // the window that ends here.
        var (start, now) = (_startTime, Now);
        var logs = TakeActive();
        // A pause with nothing counted leaves the window running. At the deadline an empty window
        // is replaced too, but no message goes out.
        if (logs.Count > 0 || deadlineReached)
            OpenWindow(now);
        if (logs.Count > 0)
            new CSAdRequestLog(logs, start, now).Send();
    }

    List<AdRequestLogItem> TakeActive()
    {
        var taken = new List<AdRequestLogItem>();
        foreach (var item in _logItems)
        {
            // Items outlive a flush with zero counts, so a unit with no news is left out of the
            // message.
            if (item is { numRequest: 0, errorDetail.Count: 0, adSuccessInfos.Count: 0 })
                continue;
            // The copy takes over the dictionary and the list themselves, and the live item gets
            // new ones. Loads counted later therefore can't alter a message that has already been
            // handed over.
            taken.Add(new AdRequestLogItem
            {
                adUnitId = item.adUnitId,
                adType = item.adType,
                decisionPolicy = item.decisionPolicy,
                numRequest = item.numRequest,
                errorDetail = item.errorDetail,
                adSuccessInfos = item.adSuccessInfos,
            });
            (item.numRequest, item.errorDetail, item.adSuccessInfos) = (0, [], []);
        }
        return taken;
    }
}
