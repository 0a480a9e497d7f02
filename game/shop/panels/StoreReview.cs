using Tarvik.Services;

namespace Velmora.Shop;

/// <summary>The game's way to the review module. Whatever fails there is logged and never reaches the player.</summary>
public static class StoreReview
{
    const int TopStar = 4;

    /// <summary>The player is not asked again after a rating above this.</summary>
    const int LowStar = 3;

    static bool? offered;

    static StoreReview() => App.Stopped += () => offered = null;

    /// <summary>There is a store to rate the game in.</summary>
    public static bool Offered
    {
        get => offered ??= ReviewAppManager.Instance.HasStore;
        set => offered = value;
    }

    /// <summary>The index of the last star given, from 0; -1 for none.</summary>
    public static int LastStar
    {
        get
        {
            int star = -1;
            Guarded(() => star = ReviewAppManager.Instance.LastStarReview);
            return star;
        }
    }

    public static void Five(Component? host) => Guarded(() =>
    {
        ReviewAppManager.Instance.GoPopupReview = host;
        ReviewAppManager.Instance.GetReview(TopStar);
        Log.Info("[review] 5 stars: the module opens the store's card");
    });

    public static void Low() => Guarded(() => SaveLoadHandler.Save(ReviewAppManager.KEY_LAST_REVIEWED, LowStar));

    public static void Forget() => Guarded(() => SaveLoadHandler.DeleteKey(ReviewAppManager.KEY_LAST_REVIEWED));

    static void Guarded(Action call)
    {
        try
        {
            call();
        }
        catch (Exception fault)
        {
            Log.Error("[review] the review module failed", fault);
        }
    }
}
