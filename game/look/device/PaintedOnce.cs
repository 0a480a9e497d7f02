namespace Velmora.Look;

/// <summary>
/// Pixels that code paints for a texture that then lives on the card alone. Runs for the rules alone follow one another in a process, and
/// each asks for them again; a player's run lets go of them.
/// </summary>
sealed class PaintedOnce<T>(Func<T[]> paint)
{
    [Lasts(As.Cache)] T[]? kept;

    public T[] Take()
    {
        var pixels = kept ?? paint();
        kept = App.Unseen ? pixels : null;
        return pixels;
    }
}
