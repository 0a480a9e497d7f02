/*
 * Answers questions about readiness and worth from the AdmobMediation layer of the asked type, and
 * runs shows through it. Show opens an ad flow and remembers the payment listener; OnPaid serves
 * that listener until the local End forgets it and closes the flow.
 */
namespace Tarvik.Ads;

/// <summary>Offers the second network's adverts where the primary mediation's are shown.</summary>
public sealed class AdmobSecondaryAdSource : ISecondaryAdSource
{
    const double NoAd = -1;

    readonly Dictionary<AdType, SecondaryAdPaid> _showingOnPaid = [];

    public bool IsReady(AdType type) => AdmobMediation.Layer(type)?.IsReady ?? false;

    public double BestRevenue(AdType type) => AdmobMediation.Layer(type)?.BestAvailableRevenue ?? NoAd;

    public string? BestAdUnitId(AdType type) => AdmobMediation.Layer(type)?.BestAdUnitId;

    public string? BestNetwork(AdType type) => AdmobMediation.Layer(type)?.BestNetwork;

    public bool Show(AdType type, string where, Action? onReward, Action? onHidden, Action? onFail, SecondaryAdPaid? onPaid)
    {
        if (AdmobMediation.Layer(type) is not { } layer)
            return false;
        AdFlowGuard.BeginAdFlow();
        if (onPaid != null)
            _showingOnPaid[type] = onPaid;
        bool shows = layer.ShowBest(where, onReward, () => End(onHidden), () => End(onFail));
        // A show that didn't start must still close the flow. The result tells the caller, so
        // onFail isn't called here.
        if (!shows)
            End(null);
        return shows;

        void End(Action? answer)
        {
            // Cleared before the answer, or an answer that starts the next show of this type would
            // have its new listener removed.
            _showingOnPaid.Remove(type);
            AdFlowGuard.EndAdFlow();
            answer?.Invoke();
        }
    }

    /// <summary>Tells the show in progress, once.</summary>
    public void OnPaid(AdType type, string mediation, string network, double revenue)
    {
        if (_showingOnPaid.Remove(type, out var onPaid))
            onPaid(mediation, network, revenue);
    }
}
