using System.Collections;
using Tarvik.Analytics;

namespace Tarvik.Ads;

public sealed class MultiCallMaxProvider8 : MultiCallMaxProviderParent
{
    /// <summary>Loads may have been lost since the formats were last resumed.</summary>
    bool wasOffline;

    public override int GetIndex => 8;

    /// <summary>Whoever finds it so can give up: all is loaded again when the network is back.</summary>
    public bool IsOffline() => DeviceSignals.Reachability == NetworkReachability.None && (wasOffline = true);

    public override void RegisterEvent()
    {
        base.RegisterEvent();
        MainGameObj.Instance.StartRoutine(WatchNetwork());
    }

    protected override FormatLadder MakeLadder(AdType type) => new MultiCallMaxProvider8Format(this, type);

    IEnumerator WatchNetwork()
    {
        while (true)
        {
            yield return Wait.RealSeconds(MultiCallMaxProvider8Config.Current.NetworkCheckInterval);
            if (IsOffline() || !wasOffline)
                continue;
            wasOffline = false;
            foreach (var type in new[] { AdType.Interstitial, AdType.Reward })
                ((MultiCallMaxProvider8Format)Ladder(type)).Resume(0, overridePendingRetry: true);
        }
    }
}
