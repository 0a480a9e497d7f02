namespace Tarvik.UI;

/// <summary>A template under the name by which it is asked for.</summary>
public sealed class PrefabEntry : ITemplateSettings
{
    public string key = "";
    public Node? prefab;
}

/// <summary>Fills a container: first with what was laid out there, then with copies of its templates.</summary>
public sealed class PoolHandler : Component
{
    /// <summary>For those who ask for no key, or for one that nobody set.</summary>
    public Node? _prefab;

    public List<PrefabEntry> _alternativePrefabs = [];
    public List<Node> _initialPrefabs = [];

    Dictionary<string, Node>? _prefabMap;

    /// <summary>What is handed out now, in the order in which it was.</summary>
    public List<Node> Items { get; private set; } = [];

    /// <summary>Takes what lies under it: all of it to reuse, the first also as the template.</summary>
    public void Reset()
    {
        _initialPrefabs = [.. Node.Children];
        _prefab = _initialPrefabs.FirstOrDefault();
    }

    public Node? GetPrefab(string? key) =>
        !string.IsNullOrEmpty(key) && Map().TryGetValue(key, out var keyed) ? keyed : _prefab;

    /// <summary>Hands out so many. It doesn't take back those from before: <see cref="Clear"/> does.</summary>
    public void Init(int amount)
    {
        int reused = Reuse(amount);
        if (amount < reused)
            return;
        for (int i = reused; i < amount; i++)
            Add(ObjectPool.Spawn(_prefab, _prefab.IfAlive()?.Parent));
        if (_prefab.Exists() && !_initialPrefabs.Contains(_prefab))
            _prefab.Active = false;
    }

    public void Init(int amount, Func<int, string?> keySelector)
    {
        for (int i = Reuse(amount); i < amount; i++)
            Spawn(keySelector(i));
    }

    /// <summary>Beside the key's template.</summary>
    public Node? Spawn(string? key)
    {
        var template = GetPrefab(key);
        return Add(ObjectPool.Spawn(template, template.IfAlive()?.Parent));
    }

    public void SpawnItemInAddition(int count)
    {
        for (int i = 0; i < count; i++)
            Add(ObjectPool.Spawn(_prefab, null));
    }

    public void Despawn(Node? item)
    {
        if (item == null)
            return;
        Items.Remove(item);
        if (item.Get<PoolMember>() != null)
            ObjectPool.Despawn(item);
        else if (item.Alive)
            item.Active = false;
    }

    public void Clear()
    {
        for (int i = Items.Count - 1; i >= 0; i = Math.Min(i, Items.Count) - 1)
            Despawn(Items[i]);
        Items.Clear();
    }

    public void DeactivateSources()
    {
        foreach (var source in (Node?[])[_prefab, .. Map().Values, .. _initialPrefabs])
        {
            if (source.Exists())
                source.Active = false;
        }
    }

    /// <summary>Dead ones come first.</summary>
    public void SyncItemsToSiblingOrder() => Items = [.. Items.OrderBy(static item => item.Alive ? item.SiblingIndex : -1)];

    protected override void OnCreated() => Map();

    protected override void OnCopied() => (Items, _prefabMap) = ([], null);

    /// <summary>The number of those that were laid out here. Of them no more than the amount stay out.</summary>
    int Reuse(int amount)
    {
        Node[] own = [.. _initialPrefabs.Where(static item => item.Exists())];
        foreach (var item in own)
        {
            Items.Add(item);
            item.Active = true;
        }
        for (int i = own.Length - 1; i >= Math.Max(amount, 0); i--)
            Despawn(own[i]);
        return own.Length;
    }

    Node? Add(Node? item)
    {
        if (item != null)
            Items.Add(item);
        return item;
    }

    Dictionary<string, Node> Map()
    {
        if (_prefabMap != null)
            return _prefabMap;
        _prefabMap = [];
        foreach (var entry in _alternativePrefabs)
        {
            if (entry.prefab.Exists() && entry.key != "")
                _prefabMap[entry.key] = entry.prefab;
        }
        return _prefabMap;
    }
}
