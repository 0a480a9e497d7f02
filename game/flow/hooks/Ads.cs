namespace Velmora.Flow;

/// <summary>Rewarded adverts. There are none to show, so every reward is given at once, as when adverts are switched off.</summary>
public static class Ads
{
    public static bool Ready => true;

    /// <summary>There is an advert network, so what an advert earns carries its sign.</summary>
    public static bool Offered => false;

    /// <summary>The last request failed for want of an advert.</summary>
    public static bool NoAdToShow => false;

    /// <summary>Whether the limits of this placement leave room for one more.</summary>
    public static bool Allowed(string placement) => true;

    public static void ShowRewarded(string placement, Action<bool> done) => done(true);
}
