/*
 * Carries one item's tokens. Start launches Play, which spawns them all, starts a Fly routine for
 * each in turn, and waits until arrived has reached their number before it despawns them and calls
 * back. A token that is lost, or whose target is gone, has to be counted too, or that wait would
 * not end. Stop ends the routines and despawns the tokens without a callback; the tweens lie in
 * the setting's handles, which the setting cancels itself.
 */
using System.Collections;

namespace Tarvik.UI;

/// <summary>The tokens of one item, from their burst to the last one's arrival.</summary>
sealed class TokenRun(TokenFlyAnimationSetting setting, UIClaimRewards panel, UIRewardItem item, CanvasRect target)
{
    readonly List<Routine> routines = [];
    readonly List<CanvasRect> tokens = [];
    bool firstHasStarted;
    int arrived;

    public void Start(Action onComplete) => routines.Add(panel.StartRoutine(Play(item.Node.WorldPlace, onComplete)));

    public void Stop()
    {
        routines.ForEach(static routine => routine.Stop());
        routines.Clear();
        tokens.DespawnAllAndClear();
    }

    IEnumerator Play(Vector3 from, Action onComplete)
    {
        SpawnTokens(from);
        for (int i = 0; i < tokens.Count; i++)
        {
            setting._handles.Add(tokens[i].Node.ScaleTo(
                1, setting._spawnScaleDuration, setting._spawnScaleEase, setting._delayScalePerToken * i));
            routines.Add(panel.StartRoutine(Fly(tokens[i])));
            yield return Wait.Seconds(setting._delayScalePerToken);
        }
        while (arrived < tokens.Count)
            yield return null;
        tokens.DespawnAllAndClear();
        onComplete();
    }

    void SpawnTokens(Vector3 from)
    {
        var template = setting._tokenPrefab!;
        for (int i = 0; i < setting._tokenCount; i++)
        {
            // A failed spawn is left out, and Play counts by the list and not by _tokenCount: if 8
            // of 10 come, it waits for 8, and if none comes it goes straight on to the callback.
            if (ObjectPool.Spawn(template, template.Node.Parent ?? panel.Node) is not { } token)
                continue;
            token.Node.WorldPlace = from + new Vector3(Chance.InUnitCircle * setting._spawnSpread, 0);
            token.Node.OwnScale = Vector3.Zero;
            tokens.Add(token);
        }
        template.Node.Active = false;
        setting.Emit(UIClaimRewardEventType.TokenSpawn, item, target);
        setting._quantityFloat?.Play(from, item, setting._handles);
    }

    IEnumerator Fly(CanvasRect token)
    {
        // This starts after the token's turn in Play: the tenth has its turn at about 0.18, flies
        // at 0.18 + 0.15 + 0.1 = 0.43 and lands at 1.23.
        yield return Wait.Seconds(setting._spawnScaleDuration + setting._pauseBeforeFly);
        if (!token.Alive || !target.Alive)
        {
            arrived++;
            yield break;
        }
        // The flag belongs to the run, so this milestone comes once for each item, from the first
        // token that can still fly.
        if (!firstHasStarted)
            setting.Emit(UIClaimRewardEventType.FirstTokenStartFly, item, target);
        firstHasStarted = true;
        setting.Emit(UIClaimRewardEventType.EachTokenStartFly, item, target);

        var flight = token.Node.MoveTo(
            target.Node.WorldPlace, setting._tokenFlyDuration, setting._tokenFlyEase, onComplete: () => Arrive(token));
        setting._handles.Add(flight);
        setting._handles.Add(token.Node.ScaleTo(setting._tokenFlyEndScale, setting._tokenFlyDuration, setting._tokenFlyEase));
        while (flight.IsActive)
            yield return null;
        // One that was destroyed on its way counts as arrived.
        if (!token.Alive)
            arrived++;
    }

    void Arrive(CanvasRect token)
    {
        ObjectPool.Despawn(token.Node);
        setting.Emit(UIClaimRewardEventType.EachTokenReachTarget, item, target);
        AnimationSettingHelper.EmitFlyTargetArrived(item, target);
        arrived++;
    }
}
