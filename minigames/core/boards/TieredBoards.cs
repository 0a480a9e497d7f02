namespace Velmora.MiniGames;

/// <summary>The boards of a <see cref="TieredGame"/> by number. Those of the table are decoded when they are first asked for.</summary>
/// <param name="decode">Makes a board from its tier and its text.</param>
public sealed class TieredBoards<T>(T[] builtIn, BoardTable<string> more, Func<int, string, T> decode)
    where T : class
{
    readonly T?[] boards = [.. builtIn, .. new T?[TieredGame.BoardTotal - TieredGame.BoardCount]];

    /// <summary>A number outside the boards gives the first or the last one.</summary>
    public T this[int b]
    {
        get
        {
            b = Math.Clamp(b, 1, TieredGame.BoardTotal);
            return boards[b - 1] ??= decode(TieredGame.TierOfBoard(b), more.Numbered(b - TieredGame.BoardCount));
        }
    }
}
