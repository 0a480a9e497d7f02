using System.Collections;
using Tarvik.UI;

namespace Tarvik.Services;

/// <summary>
/// The logic of a popup with five stars and two cards: one to rate on, one that says thanks. Who lays it out gives it the nodes and calls it
/// from the buttons.
/// </summary>
public class UIPopupReviewApp : Component
{
    public const string EVENT_CLOSE_POPUP = UI.Const.EVENT_CLOSE_POPUP;
    public const int DEFAULT_STAR_REVIEW = 4;

    const float GrowSeconds = 0.2f;
    const float SmallScale = 0.9f;

    int _reviewIndex;

    /// <summary>In order; those that count for the rating are shown.</summary>
    public Node[] goStars = [];

    public Node? transReview;
    public Node? transThanks;

    public virtual void OnClickStar(int index)
    {
        _reviewIndex = index;
        for (int i = 0; i < goStars.Length; i++)
            goStars[i].Active = i <= index;
    }

    /// <summary>Asks whoever hosts the popup to close it.</summary>
    public virtual void Exit() => GameEvent<Node>.Emit(EVENT_CLOSE_POPUP, Node);

    public virtual void Confirm()
    {
        ReviewAppManager.Instance.GetReview(_reviewIndex);
        transReview?.OwnScale = Vector3.Zero;
        StartRoutine(Grow(transThanks));
    }

    protected override void OnStarted() => OnClickStar(DEFAULT_STAR_REVIEW);

    protected override void OnEnabled()
    {
        transThanks?.OwnScale = Vector3.Zero;
        transReview?.OwnScale = Vector3.One;
        ReviewAppManager.Instance.GoPopupReview = this;
    }

    protected override void OnDisabled()
    {
        ReviewAppManager.Instance.OnReviewDone?.Invoke();
        ReviewAppManager.Instance.GoPopupReview = null;
    }

    static IEnumerator Grow(Node? card)
    {
        for (double start = Clock.Real, t = 0; t < 1 && card.Exists();)
        {
            t = Math.Min(1, (Clock.Real - start) / GrowSeconds);
            card.OwnScale = Vector3.One * (SmallScale + (1 - SmallScale) * Ease.OutBack((float)t));
            yield return null;
        }
    }
}
