using Tarvik.Analytics;
using Tarvik.Services;

namespace Tarvik.Ads;

/// <summary>
/// One full-screen show. The game server hears of its start, its revenue and, once, its end; the caller gets one answer, after the native
/// advert that may follow.
/// </summary>
public sealed class FullScreenShow
{
    public const string INTERSTITIAL_DISPLAYED = "MEDIATION_INTERSTITIAL_DISPLAYED";
    public const string REWARDED_DISPLAYED = "MEDIATION_REWARDED_DISPLAYED";
    public const string INTERSTITIAL_CLOSED = "MEDIATION_INTERSTITIAL_CLOSED";
    public const string REWARDED_CLOSED = "MEDIATION_REWARDED_CLOSED";

    const string PLACEMENT_UNKNOWN = "unknown";

    readonly string id;
    readonly string? adUnitId, creativeId;
    readonly DateTime began = TimeUtils.UTCNow;

    KvnRewardedCallbacks? answers;
    bool isOver, isHidden, isCounted;

    /// <param name="mediation">As the server is told of it.</param>
    /// <param name="creativeId">Tells this advert from the unit's others, where the network names them.</param>
    public FullScreenShow(AdType type, string? where, string? network, string mediation, string? adUnitId, string? creativeId = null)
    {
        (this.adUnitId, this.creativeId) = (adUnitId, creativeId);
        Type = type;
        Where = Placement(where);
        id = ViewId(type);
        new CSAdStart(id, type.ToString(), Where, network ?? "", mediation, adUnitId ?? "").Send();
    }

    public AdType Type { get; }
    public string Where { get; }
    public bool IsRewardReceived { get; private set; }

    int Seconds => (int)(TimeUtils.UTCNow - began).TotalSeconds;

    /// <summary>The one that the records of the advert carry.</summary>
    public static string ViewId(AdType type) => TarvikBigDataController.Ad.CurrentViewId(type) ?? Guid.NewGuid().ToString();

    /// <summary>Not so for what a network tells late, of an advert that was given up.</summary>
    public bool IsOf(AdInfo info) =>
        info.Unit == adUnitId && (string.IsNullOrEmpty(creativeId) || info.CreativeId == "" || info.CreativeId == creativeId);

    public static string Placement(string? where) => string.IsNullOrWhiteSpace(where) ? PLACEMENT_UNKNOWN : where;

    /// <summary>Puts the advert on the screen. Exactly one answer comes; a rewarded advert is done only with its reward.</summary>
    /// <param name="show">False when nothing could be shown.</param>
    /// <param name="forRewarded">An interstitial in place of a rewarded advert.</param>
    public void Run(Func<bool> show, Action? onDone, Action? onFail, bool forRewarded = false)
    {
        if (Type == AdType.Reward)
            KvnAdManager.Instance.ShowRewardedThenNative(Begin, onDone, onFail, Where);
        else
            KvnAdManager.Instance.ShowInterstitialThenNative(
                flow => Begin(new(() => { }, flow.OnDisplayFailed, flow.OnHidden)), onDone, onFail, Where);
        GameEvent.Emit(Type == AdType.Reward || forRewarded ? REWARDED_DISPLAYED : INTERSTITIAL_DISPLAYED);

        void Begin(KvnRewardedCallbacks flow)
        {
            answers = flow;
            if (!show())
                Fail();
        }
    }

    public void Paid(string? network, string mediation, double revenue) =>
        new CSAdInfo(id, Where, Type.ToString(), network ?? "", mediation, Seconds, revenue).Send();

    /// <summary>Tells the server of the end. False when it was told already.</summary>
    public bool Finish(string? network, string mediation, string? adUnitId, double revenue)
    {
        if (isOver)
            return false;
        isOver = true;
        new CSAdFinish(id, Type.ToString(), Where, network ?? "", mediation, adUnitId ?? "", revenue, Seconds).Send();
        return true;
    }

    public void Fail()
    {
        isOver = true;
        answers?.OnDisplayFailed();
    }

    public void OnRewardReceived()
    {
        IsRewardReceived = true;
        answers?.OnRewardReceived();
        CountRewarded();
    }

    public void OnHidden()
    {
        isHidden = true;
        answers?.OnHidden();
        CountRewarded();
    }

    /// <summary>The limits count a rewarded show once, after its reward and its close, which come in either order.</summary>
    void CountRewarded()
    {
        if (Type != AdType.Reward || !isHidden || !IsRewardReceived || isCounted)
            return;
        isCounted = true;
        MediationManager.Instance.AdsClosed(AdType.Reward, Where);
    }
}
