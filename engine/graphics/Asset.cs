namespace Engine;

/// <summary>
/// A mesh, texture or material: a thing that many may share and one owner destroys. It can be made and filled on any thread and
/// without a graphics card; the card gets its copy when the thing is first drawn.
/// </summary>
public abstract class Asset : IAlive
{
    [Lasts(As.Count)] static int lastId;
    static List<WeakReference<Asset>>? known;

    protected Asset()
    {
        if (known is not { } all)
            return;
        lock (all)
            all.Add(new(this));
    }

    /// <summary>Never used twice in a run.</summary>
    public int Id { get; } = Interlocked.Increment(ref lastId);

    public string Name { get; set; } = "";

    /// <summary>False once destroyed. Renderers and materials then answer null for it, and nothing draws it.</summary>
    public bool Alive { get; private set; } = true;

    /// <summary>From now on <see cref="Living"/> knows each new one: for those who look for leaks.</summary>
    public static void KeepTrack() => known ??= [];

    /// <summary>All that somebody holds and nobody has destroyed; what only the collector has yet to take may be among them.</summary>
    public static List<Asset> Living()
    {
        if (known is not { } all)
            return [];
        lock (all)
        {
            all.RemoveAll(static reference => !reference.TryGetTarget(out var asset) || !asset.Alive);
            return [.. all.Select(static reference => reference.TryGetTarget(out var asset) ? asset : null).OfType<Asset>()];
        }
    }

    public void Destroy()
    {
        if (!Alive)
            return;
        Alive = false;
        Release();
    }

    public override string ToString() => $"{GetType().Name} \"{Name}\"";

    private protected virtual void Release() { }
}
