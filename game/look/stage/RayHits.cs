namespace Velmora.Look;

public static class RayHits
{
    /// <summary>
    /// The nearest of some hits that passes. What it goes by is handed on to the question, so that asking in every frame allocates nothing.
    /// </summary>
    public static RayHit? First<T>(this List<RayHit> hits, T by, Func<RayHit, T, bool> passes)
    {
        foreach (var hit in hits)
        {
            if (passes(hit, by))
                return hit;
        }
        return null;
    }
}
