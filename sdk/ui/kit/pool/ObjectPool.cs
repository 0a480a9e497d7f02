namespace Tarvik.UI;

/// <summary>One pool for each template, for the whole run. What goes back is handed out again instead of being destroyed.</summary>
public static class ObjectPool
{
    const int DEFAULT_POOL_SIZE = 3;

    static readonly Dictionary<Node, Pool> s_pools = [];

    static ObjectPool() => App.Stopped += s_pools.Clear;

    /// <summary>An active copy with the template's scale; none when the template is gone.</summary>
    public static Node? Spawn(Node? template, Node? parent)
    {
        if (!template.Exists())
            return null;
        if (!s_pools.TryGetValue(template, out var pool))
            s_pools[template] = pool = new Pool(template, DEFAULT_POOL_SIZE);
        var clone = pool.Get(parent);
        if (clone.Parent != parent)
            Move(clone, parent);
        clone.OwnScale = template.OwnScale;
        return clone;
    }

    public static T? Spawn<T>(T? component, Node? parent) where T : Component =>
        component.Exists() ? Spawn(component.Node, parent)?.Get<T>() : null;

    /// <summary>What no pool has made is destroyed.</summary>
    public static void Despawn(Node? thing)
    {
        if (!thing.Exists())
            return;
        if (thing.Get<PoolMember>() is { } member)
            member.Return();
        else
            thing.Destroy();
    }

    /// <summary>To another parent, without moving on the screen.</summary>
    internal static void Move(Node thing, Node? parent)
    {
        var place = thing.WorldPlace;
        thing.SetParent(parent, keepWorldPose: thing.Get<CanvasRect>() == null);
        if (thing.Get<CanvasRect>() != null)
            thing.WorldPlace = place;
    }
}

public static class ObjectPoolExtensions
{
    public static void DespawnAllAndClear<T>(this List<T>? things) where T : Component
    {
        foreach (var thing in things ?? [])
        {
            if (thing.Exists())
                ObjectPool.Despawn(thing.Node);
        }
        things?.Clear();
    }
}
