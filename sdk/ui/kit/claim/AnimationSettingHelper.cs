/*
 * Finds where a claimed reward flies to, announces its arrival, and fades items out and back.
 * Target and arrival both go through game events, so the screens that answer need not be known
 * here. The caller owns the dictionary of noted opacities: it passes the same one to the fades and
 * then to RestoreAlphas.
 */
namespace Tarvik.UI;

/// <summary>What the ways in which rewards leave have in common.</summary>
public static class AnimationSettingHelper
{
    /// <summary>The element that the item's reward flies to, as far as any screen has one.</summary>
    public static CanvasRect? ResolveFlyTarget(UIRewardItem? item)
    {
        if (!item.Exists() || string.IsNullOrEmpty(item.Id))
            return null;
        var context = new UIFlyTargetResolveContext
        {
            Id = item.Id,
            HasEmitPosition = true,
            EmitPosition = item.Node.WorldPlace,
            EmitTransform = item.Node,
        };
        GameEvent<UIFlyTargetResolveContext>.Emit(UIModularConst.EVENT_RESOLVE_FLY_TARGET, context);
        // Read right after the event, so a listener has to set the target before it returns.
        return context.Target;
    }

    public static void EmitFlyTargetArrived(UIRewardItem? item, CanvasRect? flyTarget)
    {
        if (!item.Exists() || string.IsNullOrEmpty(item.Id) || !flyTarget.Exists())
            return;
        GameEvent<UIFlyTargetArriveContext>.Emit(
            UIModularConst.EVENT_FLY_TARGET_ARRIVED, new UIFlyTargetArriveContext { id = item.Id, target = flyTarget, item = item });
    }

    /// <summary>Notes the group's opacity, the first time.</summary>
    public static CanvasGroup GetOrAddCanvasGroup(Component item, Dictionary<CanvasGroup, float>? savedAlphas)
    {
        var group = item.Node.GetOrAdd<CanvasGroup>();
        // An entry already there is kept: with 1 noted, a second fade that begins at 0.4 still
        // leads back to 1.
        savedAlphas?.TryAdd(group, group.Alpha);
        return group;
    }

    public static TweenHandle FadeOut(Component item, float duration, Dictionary<CanvasGroup, float>? savedAlphas) =>
        GetOrAddCanvasGroup(item, savedAlphas).SetAlphaTo(0, duration);

    public static void RestoreAlphas(Dictionary<CanvasGroup, float>? savedAlphas)
    {
        foreach (var (group, alpha) in savedAlphas ?? [])
        {
            if (group.Alive)
                group.Alpha = alpha;
        }
        // Emptied so that the next fade notes the opacity of that time.
        savedAlphas?.Clear();
    }
}
