namespace Engine;

/// <summary>
/// A mesh, texture or material: a thing that many may share and one owner destroys. It can be made and filled on any thread and
/// without a graphics card; the card gets its copy when the thing is first drawn.
/// </summary>
public abstract class Asset : IAlive
{
    static int lastId;

    /// <summary>Never used twice in a run.</summary>
    public int Id { get; } = Interlocked.Increment(ref lastId);

    public string Name { get; set; } = "";

    /// <summary>False once destroyed. Renderers and materials then answer null for it, and nothing draws it.</summary>
    public bool Alive { get; private set; } = true;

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
