namespace Engine;

/// <summary>
/// What the painted pictures at the resources' paths look like from outside: in a run for the rules alone, one that was painted before
/// in this process gets its pixels only when somebody reads them.
/// </summary>
static class Moulds
{
    /// <summary>By the painter.</summary>
    [Lasts(As.Cache)] static readonly Dictionary<Func<object?>, Func<Func<object?>, object>> known = [];

    public static object? Make(Func<object?> paint)
    {
        if (!App.Unseen)
            return paint();
        if (known.TryGetValue(paint, out var mould))
            return mould(paint);
        object? painted = paint();
        if (MouldOf(painted) is { } found)
            known[paint] = found;
        return painted;
    }

    /// <summary>Only of pictures that nobody is expected to read, and of sprites that have a picture to themselves.</summary>
    static Func<Func<object?>, object>? MouldOf(object? painted)
    {
        if (painted is Texture { DropsPixels: true } texture && texture.GetType() == typeof(Texture))
        {
            var like = texture.Mould();
            return paint => like(() => (Texture)paint()!);
        }
        if (painted is not Sprite { Texture: { DropsPixels: true } whole } sprite || sprite.Region.Size != new Vector2(whole.Width, whole.Height))
            return null;
        var (name, border, pivot, density, under) = (sprite.Name, sprite.Border, sprite.Pivot, sprite.Density, whole.Mould());
        return paint => new Sprite(under(() => ((Sprite)paint()!).Texture)) { Name = name, Border = border, Pivot = pivot, Density = density };
    }
}
