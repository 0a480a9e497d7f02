namespace Tarvik.Ads;

/// <summary>What is told of one show, in the order of the notices here. The last is either of the two below, always.</summary>
sealed class ShowNotices
{
    public required Action Opened { get; init; }
    public Action Clicked { get; init; } = () => { };
    public required Action Paid { get; init; }

    /// <summary>A reward may also come after the close.</summary>
    public Action Rewarded { get; init; } = () => { };

    public required Action Closed { get; init; }
    public required Action<AdErrorCode> Failed { get; init; }
}
