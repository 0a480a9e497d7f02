/*
 * Runs the claim as one routine on the owner: an optional background fade, then waves of items in
 * order of their settings' priority, then the callback. PlayClaimAnimation clears away an earlier
 * run, gives every setting its context and starts Animate, which pairs items with settings and
 * lets Play handle one wave at a time. The settings move the items and report each one back, and a
 * wave is over when all its items are reported. CancelAnimations is also called by the panel's
 * SetUp.
 */
using System.Collections;

namespace Tarvik.UI;

/// <summary>Sends the items off in waves, each item in the way that is set for its reward. One without a way stays.</summary>
public sealed class UIClaimReward_ClaimAnimation : UIClaimReward_ClaimBehaviour
{
    public float _delayBetweenItems = 0.08f, _delayBetweenWaves;

    /// <summary>The items of later waves stay out of sight until it is their turn.</summary>
    public bool _hideItemsBeforeWave = true;

    public IAnimationSetting? _defaultSetting;

    /// <summary>The first that can handle a reward has it.</summary>
    public List<IAnimationSetting?> _overrideSettings = [];

    public bool _fadeBackground;
    public List<CanvasGroup?> _backgroundCanvasGroups = [];
    public float _fadeDuration = 0.2f;

    readonly Dictionary<CanvasGroup, float> _initialCanvasGroupsAlpha = [];
    readonly List<TweenHandle> _handles = [];
    float _initialBackgroundAlpha;
    Routine? _routine;

    IEnumerable<IAnimationSetting> Settings => _overrideSettings.Prepend(_defaultSetting).OfType<IAnimationSetting>();

    public override void PlayClaimAnimation(Action onComplete)
    {
        CancelAnimations();
        if (owner?.RewardPool.IfAlive()?.ActiveItems is not { Count: > 0 } items)
        {
            onComplete();
            return;
        }
        foreach (var setting in Settings)
            setting.SetContext(owner, owner.EmitMilestone);
        _routine = owner.StartRoutine(Animate(items, onComplete));
    }

    public override void CancelAnimations()
    {
        _routine?.Stop();
        _routine = null;
        foreach (var setting in Settings)
            setting.Cancel();
        _handles.CancelAllAndClear();

        Background.SetAlpha(_initialBackgroundAlpha);
        // The stored alphas outlive a claim, so groups that were faded stay at 0 until SetUp
        // cancels for the next opening.
        foreach (var (group, alpha) in _initialCanvasGroupsAlpha)
        {
            if (group.Alive)
                group.Alpha = alpha;
        }
    }

    public IAnimationSetting? ResolveAnimationSetting(string? rewardId)
    {
        var own = string.IsNullOrEmpty(rewardId) ? null : _overrideSettings.Find(one => one?.CanHandle(rewardId) == true);
        return own ?? _defaultSetting;
    }

    IEnumerator Animate(List<UIRewardItem> items, Action onComplete)
    {
        if (_fadeBackground)
            yield return CoFadeOutUI();

        (UIRewardItem Item, IAnimationSetting Setting)[] pairs =
        [
            .. from item in items
               where item.Alive
               let setting = ResolveAnimationSetting(item.Id)
               where setting != null
               select (item, setting),
        ];
        // Only paired items are hidden here; one without a setting is not among them and stays in
        // sight.
        foreach (var (item, _) in pairs)
            item.Node.Active = !_hideItemsBeforeWave;

        // Lower numbers leave first: priorities 0, 5, 0 make two waves, the two items with 0 and
        // then the one with 5.
        foreach (var wave in pairs.GroupBy(static pair => pair.Setting.Priority).OrderBy(static wave => wave.Key))
        {
            yield return Play([.. wave]);
            if (_delayBetweenWaves > 0)
                yield return Wait.Seconds(_delayBetweenWaves);
        }
        // Forgotten before the callback, which can lead through closing to a new SetUp, and its
        // CancelAnimations would then stop the routine it is running in.
        _routine = null;
        onComplete();
    }

    IEnumerator Play((UIRewardItem Item, IAnimationSetting Setting)[] wave)
    {
        foreach (var (item, _) in wave)
            item.Node.Active |= _hideItemsBeforeWave;
        // Each setting gets all its items of the wave together, before any of them is played.
        foreach (var ofOneSetting in wave.GroupBy(static pair => pair.Setting, static pair => pair.Item))
            ofOneSetting.Key.Prepare([.. ofOneSetting]);

        int done = 0;
        for (int i = 0; i < wave.Length; i++)
        {
            wave[i].Setting.Play(wave[i].Item, () => done++);
            if (_delayBetweenItems > 0 && i < wave.Length - 1)
                yield return Wait.Seconds(_delayBetweenItems);
        }
        // A setting has to call back exactly once for each item, even when it has nothing to play;
        // without that call the wave never ends.
        while (done < wave.Length)
            yield return null;
    }

    IEnumerator CoFadeOutUI()
    {
        _initialCanvasGroupsAlpha.Clear();
        if (Background.Exists())
        {
            _initialBackgroundAlpha = Background.Colour.A;
            _handles.Add(Background.FadeAlpha(0, _fadeDuration));
        }
        foreach (var group in _backgroundCanvasGroups)
        {
            if (!group.Exists())
                continue;
            _initialCanvasGroupsAlpha[group] = group.Alpha;
            _handles.Add(group.SetAlpha(group.Alpha, 0, _fadeDuration));
        }
        while (_handles.Exists(static handle => handle.IsActive))
            yield return null;
    }
}
