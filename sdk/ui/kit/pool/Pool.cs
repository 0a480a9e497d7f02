namespace Tarvik.UI;

/// <summary>A component that is told before its node goes back to the pool.</summary>
public interface IPoolable
{
    void OnDespawned();
}

/// <summary>The idle copies of one template. The one that has waited longest goes out first.</summary>
public sealed class Pool(Node prefab, int capacity)
{
    readonly Queue<Node> _pool = new(capacity);
    readonly HashSet<Node> _inPool = new(capacity);

    public Node Get(Node? parent)
    {
        Node? clone = null;
        // Copies may have been destroyed while they were idle.
        while (clone == null && _pool.TryDequeue(out var idle))
        {
            _inPool.Remove(idle);
            clone = idle.IfAlive();
        }
        if (clone == null)
        {
            clone = Templates.Clone(prefab, parent);
            (clone.Get<PoolMember>() ?? clone.Add<PoolMember>()).pool = this;
        }
        clone.Active = true;
        return clone;
    }

    /// <summary>A second return does nothing.</summary>
    public void Return(Node? clone)
    {
        if (!clone.Exists() || !_inPool.Add(clone))
            return;
        foreach (var poolable in clone.Components.OfType<IPoolable>().ToArray())
            poolable.OnDespawned();
        clone.Active = false;
        _pool.Enqueue(clone);
    }

    /// <summary>Destroys the idle ones.</summary>
    public void Clear()
    {
        foreach (var idle in _pool)
            idle.Destroy();
        _pool.Clear();
        _inPool.Clear();
    }
}

/// <summary>Marks what a pool has made.</summary>
public sealed class PoolMember : Component
{
    public Pool? pool;

    public void Return() => pool?.Return(Node);
}
