/*
 * Turns one change of a resource into an analytics entry and sends it. The public methods choose
 * the flow, Source for a gain and Sink for a loss, and Send fills in the player's level, the place
 * and the item.
 */
using Tarvik.Analytics;
using Tarvik.Core;
using Detail = System.Collections.Generic.Dictionary<string, object?>;

namespace Tarvik.Services;

/// <summary>Reports changes of resources to analytics. Without a place the scene is the place; without an item the place is the item.</summary>
public static class ResourceLog
{
    public static void LogAdd(
        string resourceId, int amount, long valueBefore, long valueAfter, string? where, string? itemId, Detail? detail, ZParam? param) =>
        Send(FlowType.Source, resourceId, amount, valueBefore, valueAfter, where, itemId, detail, param);

    public static void LogRemove(
        string resourceId, int amount, long valueBefore, long valueAfter, string? where, string? itemId, Detail? detail, ZParam? param) =>
        Send(FlowType.Sink, resourceId, amount, valueBefore, valueAfter, where, itemId, detail, param);

    public static void LogSet(
        string resourceId, int valueChanged, long valueBefore, long valueAfter, string? where, string? itemId, Detail? detail, ZParam? param)
    {
        var flow = valueChanged < 1 ? FlowType.Sink : FlowType.Source;
        // Widened first, since Math.Abs of the lowest int throws. A change of -70 is sent as a
        // Sink of 70.
        Send(flow, resourceId, Math.Abs((long)valueChanged), valueBefore, valueAfter, where, itemId, detail, param);
    }

    static void Send(
        FlowType flow, string resourceId, long amount, long before, long after, string? where, string? itemId, Detail? detail, ZParam? param)
    {
        // Asks whether anyone answers before requesting; with no responder the level is 0.
        int level = GameRequest<int>.HasResponder(GameDataConst.EVENT_GET_LEVEL) ? GameRequest<int>.Request(GameDataConst.EVENT_GET_LEVEL) : 0;
        // Only a scene name is normalised, "Main Menu" to "main_menu"; a place from the caller is
        // sent as given.
        string place = where.NullIfEmpty() ?? Scene.Name.Trim().Replace(' ', '_').ToLowerInvariant();
        string item = itemId.NullIfEmpty() ?? place.NullIfEmpty() ?? "Unknown";
        // A param from the caller is sent untouched, so the place isn't written into it.
        param ??= new ResourceParam { resourceWhere = place };
        new ExtendResourceLog(flow, place, resourceId, item, amount, before, after, level, detail, param).Send();
    }
}
