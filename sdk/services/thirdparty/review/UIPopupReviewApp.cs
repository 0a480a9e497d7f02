using System.Collections;

namespace Tarvik.Services;

/// <summary>
/// The logic of a popup with five stars and two cards: one to rate on, one that says thanks. Who lays it out gives it the nodes and calls it
/// from the buttons.
/// </summary>
public class UIPopupReviewApp : Component
{
    public const string EVENT_CLOSE_POPUP = "tarvik.modules.core.ui_close_popup";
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
        transReview?.LocalScale = Vector3.Zero;
        StartRoutine(Grow(transThanks));
    }

    protected override void OnStarted() => OnClickStar(DEFAULT_STAR_REVIEW);

    protected override void OnEnabled()
    {
        transThanks?.LocalScale = Vector3.Zero;
        transReview?.LocalScale = Vector3.One;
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
            card.LocalScale = Vector3.One * (SmallScale + (1 - SmallScale) * OutBack((float)t));
            yield return null;
        }
    }

    /// <summary>Goes a little over the end, and comes back to it.</summary>
    static float OutBack(float t) => 1 + 2.70158f * MathF.Pow(t - 1, 3) + 1.70158f * MathF.Pow(t - 1, 2);
}
