namespace Tarvik.Services;

/// <summary>The store's own rating card, over the game.</summary>
public interface IStoreReviewFlow
{
    /// <summary>Asks for the card and then shows it. The answer is false when either fails; nobody learns whether the player rated.</summary>
    void Show(Action<bool> onDone);
}

/// <summary>A desktop has none.</summary>
public sealed class NoStoreReviewFlow : IStoreReviewFlow
{
    public void Show(Action<bool> onDone) => onDone(false);
}

public sealed class SOReviewAppConfig
{
    /// <summary>0 for the game server's remote values, else the gateway's.</summary>
    public int typeRemoteConfig;

    /// <inheritdoc cref="ReviewAppConfig.typeReviewApp"/>
    public int typeReviewApp;

    /// <inheritdoc cref="ReviewAppConfig.filterMinStarReview"/>
    public int filterMinStarReview = 3;

    /// <summary>The store's web address, without a path. Without one there is no store to rate the game in.</summary>
    public string storeHost = "";

    public static SOReviewAppConfig? Load() => Settings.Read<SOReviewAppConfig>("SO_ZCM_ReviewApp_Config");
}

/// <summary>How a rating goes on. Both sources of remote values may say.</summary>
public sealed class ReviewAppConfig : RemoteConfig.ITarvikConfig, RemoteConfigCms.ITarvikConfigCms
{
    /// <summary>0 for the store's card, 1 for its page.</summary>
    public int typeReviewApp = SOReviewAppConfig.Load()?.typeReviewApp ?? 0;

    /// <summary>Lower ratings don't reach the store.</summary>
    public int filterMinStarReview = SOReviewAppConfig.Load()?.filterMinStarReview ?? 0;
}
