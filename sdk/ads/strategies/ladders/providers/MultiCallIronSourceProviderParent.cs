namespace Tarvik.Ads;

/// <summary>
/// A ladder on the second mediation, which has no adverts of its own yet: only the <see cref="SecondaryAdSource"/> can make it ready.
/// </summary>
public abstract class MultiCallIronSourceProviderParent : MultiCallProvider
{
    public override MediationType MediationType => MediationType.LevelPlay;

    protected override void RegisterNotices()
    {
    }

    protected override bool IsReady(AdType type, string adUnitId) => false;

    protected override void Request(AdType type, AdTypeMultiCall rung, double? floor)
    {
    }

    protected override void Show(AdType type, string adUnitId, string where)
    {
    }
}
