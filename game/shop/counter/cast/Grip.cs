namespace Velmora.Shop;

/// <summary>
/// The hands of who carries something: they lie before it. A worker paints them while the thing is still on its way into the arms.
/// </summary>
sealed class Grip(Cut cut)
{
    /// <summary>After all that may be see-through on what they hold.</summary>
    const int Queue = 3100;

    const float Nearer = 0.3f;

    Mesh? quad;
    Task<Texture>? picture;
    Material? material;

    public void Prepare(Func<Rect, Mesh> quadOf)
    {
        if (CastArt.HandsOf(cut.id) is var (part, paint))
            (quad, picture) = (quadOf(part), Task.Run(paint));
    }

    /// <param name="front">How near to the viewer the thing's front is.</param>
    public void Close(float front)
    {
        if (picture == null || material != null)
            return;
        material = new Material(cut.m) { Texture = picture.Result, Queue = Queue };
        material.Set("_Behind", cut.stand.Z - front - Nearer);
        Counter.Flat("hands", cut.T, quad, material);
    }

    public void Kill()
    {
        Level.Kill(material);
        Level.Kill(quad);
        if (picture is { IsCompletedSuccessfully: true })
            Level.Kill(picture.Result);
    }
}
