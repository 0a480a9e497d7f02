using System.Collections;

namespace Tarvik.Ads;

/// <summary>One rewarded show: the caller's advert, the native one after it, then exactly one answer.</summary>
/// <param name="showNative">Calls the action that it is given when the native advert is over, or at once without one.</param>
public sealed class KvnRewardedNativeFlow(
    KvnShowRewardedDelegate? showRewarded, Action<Action> showNative, Action? onSuccess, Action? onFailed)
{
    /// <summary>Some networks tell of the reward only after the close.</summary>
    internal const float RewardGraceSeconds = 1;

    bool _rewardReceived, _nativeStarted, _finished;
    double hiddenAt;

    /// <summary>The caller's advert has given a sign of life.</summary>
    public bool Answered => _rewardReceived || _nativeStarted || _finished;

    public void Start()
    {
        try
        {
            if (showRewarded == null)
                OnDisplayFailed();
            else
                showRewarded(new(OnRewardReceived, OnDisplayFailed, OnHidden));
        }
        catch (Exception fault)
        {
            Log.Error("[KVN] a rewarded advert couldn't be shown", fault);
            OnDisplayFailed();
        }
    }

    public void OnRewardReceived() => _rewardReceived = true;

    public void OnDisplayFailed() => FinishFailed();

    /// <summary>Ends it, whatever its adverts do.</summary>
    public void FinishSuccess() => Finish(onSuccess);

    /// <inheritdoc cref="FinishSuccess"/>
    public void FinishFailed() => Finish(onFailed);

    public void OnHidden()
    {
        if (_finished || _nativeStarted)
            return;
        (_nativeStarted, hiddenAt) = (true, Clock.Real);
        showNative(() => KvnAdManager.Instance.StartRoutine(AwaitReward()));
    }

    IEnumerator AwaitReward()
    {
        while (!_rewardReceived && Clock.Real < hiddenAt + RewardGraceSeconds)
            yield return null;
        if (_rewardReceived)
            FinishSuccess();
        else
            FinishFailed();
    }

    void Finish(Action? answer)
    {
        if (_finished)
            return;
        _finished = true;
        KvnAdManager.Instance.RunAfterHideOverlay(answer);
    }
}
