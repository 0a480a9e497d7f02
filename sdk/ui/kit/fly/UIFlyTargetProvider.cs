namespace Tarvik.UI;

/// <summary>Tells flying rewards where on its screen they belong, and lets the place react when one arrives.</summary>
public sealed class UIFlyTargetProvider : Component
{
    public List<FlyTargetInfo> _targets = [];
    public UIFlyTargetProviderArriveBehaviour? _arriveBehaviour;

    public UIFlyTargetProviderArriveBehaviour? ArriveBehaviour
    {
        get
        {
            _arriveBehaviour?.SetOwner(this);
            return _arriveBehaviour;
        }
    }

    public List<FlyTargetInfo> GetTargetInfos() => [.. _targets];

    /// <summary>The nearest in the tree to the one who asks wins; among those equally near, the provider nearest on the screen.</summary>
    public void OnResolveFlyTarget(UIFlyTargetResolveContext? context)
    {
        if (string.IsNullOrEmpty(context?.Id) || FlyTargetInfo.Find(_targets, context.Id) is not { } candidate)
            return;
        if (!context.HasEmitPosition)
        {
            context.Target = context.Target.IfAlive() ?? candidate;
            return;
        }
        int steps = GetHierarchyDistance(context.EmitTransform, candidate.Node);
        float distance = Vector3.DistanceSquared(Node.WorldPlace, context.EmitPosition);
        if ((steps, distance).CompareTo((context.BestHierarchyDistance, context.BestDistanceSq)) < 0)
            (context.Target, context.BestHierarchyDistance, context.BestDistanceSq) = (candidate, steps, distance);
    }

    public void OnFlyTargetArrivedDispatch(UIFlyTargetArriveContext? context)
    {
        if (string.IsNullOrEmpty(context?.id) || !context.target.Exists() || !context.item.Exists())
            return;
        if (OwnsResolvedTarget(context.id, context.target))
            ArriveBehaviour?.OnFlyTargetArrived(context);
    }

    public bool OwnsResolvedTarget(string id, CanvasRect target) =>
        _targets.Exists(info => info.target == target && string.Equals(info.id, id, StringComparison.OrdinalIgnoreCase));

    /// <summary>
    /// The steps from one to the other by way of what they lie under together; the largest number when they share nothing.
    /// </summary>
    public static int GetHierarchyDistance(Node? from, Node? to)
    {
        int up = 0;
        for (var above = from; above != null; above = above.Parent, up++)
        {
            int down = 0;
            for (var below = to; below != null; below = below.Parent, down++)
            {
                if (below == above)
                    return up + down;
            }
        }
        return int.MaxValue;
    }

    protected override void OnEnabled()
    {
        GameEvent<UIFlyTargetResolveContext>.Register(UIModularConst.EVENT_RESOLVE_FLY_TARGET, OnResolveFlyTarget, this);
        GameEvent<UIFlyTargetArriveContext>.Register(UIModularConst.EVENT_FLY_TARGET_ARRIVED, OnFlyTargetArrivedDispatch, this);
    }

    protected override void OnDisabled()
    {
        GameEvent<UIFlyTargetResolveContext>.Unregister(UIModularConst.EVENT_RESOLVE_FLY_TARGET, OnResolveFlyTarget, this);
        GameEvent<UIFlyTargetArriveContext>.Unregister(UIModularConst.EVENT_FLY_TARGET_ARRIVED, OnFlyTargetArrivedDispatch, this);
    }
}
