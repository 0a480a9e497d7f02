namespace Tarvik.Services;

/// <summary>Remembers the player's rating, as a star index from 0 to 4, and takes a good one to the store.</summary>
public sealed class ReviewAppManager : ZSingleton<ReviewAppManager>
{
    public const string EVENT_OPEN_POPUP_NAME = UI.Const.EVENT_OPEN_POPUP_NAME;
    public const string KEY_LAST_REVIEWED = "tarvik.reviewapp.last_star_review";

    const string PopupName = "UIPopup_ReviewApp";
    const int OPEN_NATIVE_REVIEW = 0;
    const int OPEN_URL = 1;

    readonly SOReviewAppConfig settings = SOReviewAppConfig.Load() ?? new SOReviewAppConfig();
    readonly ReviewAppConfig _config;

    public ReviewAppManager() => _config = settings.typeRemoteConfig == 0
        ? RemoteConfigCms.ZConfig.Config<ReviewAppConfig>()
        : RemoteConfig.ZConfig.Config<ReviewAppConfig>();

    /// <summary>There is a store to rate the game in.</summary>
    public bool HasStore => Browser.Accepts(settings.storeHost);

    /// <summary>A platform with a store that can show its card over the game sets it.</summary>
    public IStoreReviewFlow Flow { get; set; } = new NoStoreReviewFlow();

    /// <summary>The component for which the card is shown.</summary>
    public Component? GoPopupReview { get; set; }

    /// <summary>When the module's own popup has closed.</summary>
    public Action? OnReviewDone { get; set; }

    /// <summary>-1 before any rating.</summary>
    public int LastStarReview => SaveLoadHandler.Load(KEY_LAST_REVIEWED, -1);

    /// <summary>Asks whoever hosts the module's popup to open it.</summary>
    public void Show(Action? onReviewDone)
    {
        OnReviewDone = onReviewDone;
        GameEvent<string>.Emit(EVENT_OPEN_POPUP_NAME, PopupName);
    }

    public void GetReview(int star)
    {
        SaveLoadHandler.Save(KEY_LAST_REVIEWED, star);
        if (!HasStore || star < _config.filterMinStarReview)
            return;
        if (_config.typeReviewApp == OPEN_NATIVE_REVIEW)
            OpenNativeRate();
        else if (_config.typeReviewApp == OPEN_URL)
            OpenUrl();
    }

    public void OpenUrl() => Browser.Open($"{settings.storeHost.TrimEnd('/')}/store/apps/details?id={Uri.EscapeDataString(SdkSettings.Current.packageName)}");

    /// <summary>Where the card can't be shown, the page opens.</summary>
    public void OpenNativeRate() => Flow.Show(shown => MainThread.Post(() =>
    {
        if (shown)
            Log.Info("Launch Flow Operation done!");
        else
            OpenUrl();
    }));
}
