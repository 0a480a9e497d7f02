/*
 * Runs a ladder on the primary mediation that starts loading again when the network returns.
 * RegisterEvent first has the base start both formats, then starts a routine that polls IsOffline.
 * When one check finds the device offline and the next finds it online, each format is told to
 * resume.
 */
using System.Collections;
using Tarvik.Analytics;

namespace Tarvik.Ads;

public sealed class MultiCallMaxProvider8 : MultiCallMaxProviderParent
{
    public static bool IsOffline => DeviceSignals.Reachability == NetworkReachability.None;

    public override int GetIndex => 8;

    public override void RegisterEvent()
    {
        base.RegisterEvent();
        MainGameObj.Instance.StartRoutine(WatchNetwork());
    }

    protected override FormatLadder MakeLadder(AdType type) => new MultiCallMaxProvider8Format(this, type);

    /// <summary>The formats find out by themselves that it is gone; here they hear that it is back.</summary>
    IEnumerator WatchNetwork()
    {
        // Read before the first wait, so a run that starts offline also notices the first return.
        bool wasOffline = IsOffline;
        while (true)
        {
            yield return Wait.RealSeconds(MultiCallMaxProvider8Config.Current.NetworkCheckInterval);
            bool isBack = wasOffline && !IsOffline;
            wasOffline = IsOffline;
            if (!isBack)
                continue;
            // The override replaces retries that were planned before the return. The cast holds
            // because MakeLadder builds only this type.
            foreach (var type in new[] { AdType.Interstitial, AdType.Reward })
                ((MultiCallMaxProvider8Format)Ladder(type)).Resume(0, overridePendingRetry: true);
        }
    }
}
