namespace Tarvik.Services;

/// <summary>Remembers the player's rating, as a star index from 0 to 4. There is no store yet to hand a good one to.</summary>
public sealed class ReviewAppManager
{
    public const string KEY_LAST_REVIEWED = "tarvik.reviewapp.last_star_review";

    public static ReviewAppManager Instance { get; } = new();

    /// <summary>The component that a store's review routine runs on.</summary>
    public Component? GoPopupReview { get; set; }

    /// <summary>-1 before any rating.</summary>
    public int LastStarReview => SaveLoadHandler.Load(KEY_LAST_REVIEWED, -1);

    public void GetReview(int star) => SaveLoadHandler.Save(KEY_LAST_REVIEWED, star);
}
