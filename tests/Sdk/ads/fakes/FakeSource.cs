/*
 * Plays an extra advert source whose readiness follows from the worth the test sets for each
 * format, and which keeps the callbacks of the latest show for the test to call.
 */
using Tarvik.Ads;

namespace SdkTests;

/// <summary>An extra source of adverts that are worth what the test says, and end when it says so.</summary>
sealed class FakeSource : ISecondaryAdSource
{
    public Dictionary<AdType, double> Worth { get; } = [];
    public List<string> Shown { get; } = [];
    public bool Refuses { get; set; }
    public bool Throws { get; set; }

    public (Action? Reward, Action? Hidden, Action? Fail, SecondaryAdPaid? Paid) Answers { get; private set; }

    public bool IsReady(AdType type) => BestRevenue(type) >= 0;

    /// <summary>
    /// A format without a worth gives -1 and so is not ready, while a worth of 0 is. With Throws
    /// set, IsReady throws too.
    /// </summary>
    public double BestRevenue(AdType type) => Throws ? throw new InvalidOperationException("no source") : Worth.GetValueOrDefault(type, -1);

    public string? BestAdUnitId(AdType type) => "extra " + type;

    public string? BestNetwork(AdType type) => "extra";

    public bool Show(AdType type, string where, Action? onReward, Action? onHidden, Action? onFail, SecondaryAdPaid? onPaid)
    {
        Shown.Add($"{type} {where}");
        // Kept even when the show is refused.
        Answers = (onReward, onHidden, onFail, onPaid);
        return !Refuses;
    }
}
