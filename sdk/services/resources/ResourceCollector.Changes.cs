/*
 * Changes amounts by resource id and reports what was accepted. Each change runs in the same
 * order: find the resource, let it decide, log the values before and after, then call
 * _onResourceChange. The resource's own OnChanged is raised inside its Add, Remove, Set or Reset,
 * so its listeners hear of a change before the log and the collector's listeners do. ListenEvents
 * opens the same paths to code that knows only the event names.
 */
using Tarvik.Analytics;
using Tarvik.Core;
using Detail = System.Collections.Generic.Dictionary<string, object?>;

namespace Tarvik.Services;

// The logged changes. One that the resource refuses, or of an unknown id, does nothing and tells nobody.
public sealed partial class ResourceCollector
{
    Action<string, int, string?>? _onResourceChange;

    /// <summary>The callback hears the resource id, the signed change and the caller's data.</summary>
    public void AddResourceChangeListener(Action<string, int, string?> callback) => _onResourceChange += callback;

    public void RemoveResourceChangeListener(Action<string, int, string?> callback) => _onResourceChange -= callback;

    public void ListenEvents()
    {
        // A request for an unknown id logs an error and answers 0, from a DefaultResource. The add
        // and remove events below ignore such an id silently.
        GameRequest<string, object?>.Register(GameDataConst.EVENT_RESOURCE_GET, GetResourceValueInCollector);
        GameEvent<(string id, int amount, string? data, string? where, string? itemId, Detail? detail)>.Register(
            GameDataConst.EVENT_RESOURCE_ADD, e => ResourceAdd(e.id, e.amount, e.data, e.where, e.itemId, e.detail));
        GameEvent<(string id, int amount, string? data, string? where, string? itemId, Detail? detail)>.Register(
            GameDataConst.EVENT_RESOURCE_REMOVE, e => ResourceRemove(e.id, e.amount, e.data, e.where, e.itemId, e.detail));
    }

    public void ResourceAdd(string resourceId, int amount,
        string? data = null, string? where = null, string? itemId = null, Detail? detail = null, ZParam? param = null)
    {
        if (!_resourcesMap.TryGetValue(resourceId, out var resource) || !resource.Add(amount, data))
            return;
        // Read once the addition is done, and the value before is worked back from it: 150 after
        // adding 50 gives 100.
        long after = ValueOf(resource);
        ResourceLog.LogAdd(resourceId, amount, after - amount, after, where, itemId, detail, param);
        _onResourceChange?.Invoke(resourceId, amount, data);
    }

    public void ResourcesAdd(
        IEnumerable<(string resourceId, int amount, string? data)> gains, string? where = null, Detail? detail = null, ZParam? param = null)
    {
        // Each gain stands alone: a refused one doesn't stop or undo the others. The place also
        // serves as the item.
        foreach (var (resourceId, amount, data) in gains)
            ResourceAdd(resourceId, amount, data, where, itemId: where, detail, param);
    }

    public void ResourceRemove(string resourceId, int amount,
        string? data = null, string? where = null, string? itemId = null, Detail? detail = null, ZParam? param = null)
    {
        if (!_resourcesMap.TryGetValue(resourceId, out var resource) || !resource.Remove(amount, data))
            return;
        long after = ValueOf(resource);
        ResourceLog.LogRemove(resourceId, amount, after + amount, after, where, itemId, detail, param);
        _onResourceChange?.Invoke(resourceId, -amount, data);
    }

    public void ResourceSet(string resourceId, int value,
        string? data = null, string? where = null, string? itemId = null, Detail? detail = null, ZParam? param = null)
    {
        if (!_resourcesMap.TryGetValue(resourceId, out var resource))
            return;
        // Must be read before Set, which overwrites the amount.
        long before = ValueOf(resource);
        int change = resource.Set(value, data);
        // Zero means a refused value or one equal to the present amount. Neither is logged or
        // passed on here, though AResource.Set has by then called OnChanged with 0.
        if (change == 0)
            return;
        ResourceLog.LogSet(resourceId, change, before, ValueOf(resource), where, itemId, detail, param);
        _onResourceChange?.Invoke(resourceId, change, data);
    }

    public void ResourceReset(string resourceId, string? where = null, string? itemId = null, Detail? detail = null, ZParam? param = null)
    {
        if (!_resourcesMap.TryGetValue(resourceId, out var resource))
            return;
        long before = ValueOf(resource);
        int taken = resource.Reset();
        if (taken < 1)
            return;
        // Logged as a removal: with 30 held, the log gets 30 taken, 30 before and 0 after, and the
        // listeners hear -30.
        ResourceLog.LogRemove(resourceId, taken, before, ValueOf(resource), where, itemId, detail, param);
        _onResourceChange?.Invoke(resourceId, -taken, null);
    }

    /// <summary>
    /// Get is asked when GetInt gives less than 1, because a class may override Get alone and
    /// inherit a GetInt of 0. With a Get of 5L that yields 5; a Get that is neither int nor long
    /// falls back to GetInt.
    /// </summary>
    static long ValueOf(AResource resource) => resource.GetInt >= 1 ? resource.GetInt : resource.Get switch
    {
        int number => number,
        long number => number,
        _ => resource.GetInt,
    };
}
