namespace Tarvik.UI;

public static class UIModularConst
{
    public const string EVENT_RESOLVE_FLY_TARGET = "RequestFlyTarget";
    public const string EVENT_FLY_TARGET_ARRIVED = "RequestFlyTarget.Arrived";
    public const string EVENT_CLOSE_POPUP = Const.EVENT_CLOSE_POPUP;
}

/// <summary>Where a reward flies to.</summary>
public sealed class FlyTargetInfo : ITemplateSettings
{
    public string id = "";
    public CanvasRect? target;

    /// <summary>The first with that id, in upper or lower case, whose target exists.</summary>
    internal static CanvasRect? Find(List<FlyTargetInfo> infos, string? id) =>
        infos.Find(info => info.target.Exists() && string.Equals(info.id, id, StringComparison.OrdinalIgnoreCase))?.target;
}

/// <summary>A question to all providers. Each leaves its answer here when it is better than what it finds.</summary>
public sealed class UIFlyTargetResolveContext
{
    public string? Id;
    public bool HasEmitPosition;
    public Vector3 EmitPosition;
    public Node? EmitTransform;
    public int BestHierarchyDistance = int.MaxValue;
    public float BestDistanceSq = float.MaxValue;
    public CanvasRect? Target;
}

public sealed class UIFlyTargetArriveContext
{
    public string? id;
    public CanvasRect? target;
    public UIRewardItem? item;
}
