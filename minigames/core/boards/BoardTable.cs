using System.Collections;
using Newtonsoft.Json.Linq;

namespace Velmora.MiniGames;

/// <summary>
/// A game's boards, read on first use from a JSON list with one list of values for each. Board n is entry n - 1; level plans name
/// boards by number, so a board keeps its place.
/// </summary>
public sealed class BoardTable<T>(string path, Func<JToken[], T> read) : IReadOnlyList<T>
{
    readonly Lazy<T[]> rows = new(
        () => [.. JArray.Parse(Resources.Text(path) ?? throw new FileNotFoundException($"The content has no {path}"))
        .Select(row => read([.. row]))],
        LazyThreadSafetyMode.PublicationOnly);

    public int Count => rows.Value.Length;

    public T this[int index] => rows.Value[index];

    /// <summary>A number outside the table gives its first or its last board.</summary>
    public T Numbered(int board) => this[Math.Clamp(board, 1, Count) - 1];

    public int[] NumbersOf(Func<T, bool> wanted) => [.. Enumerable.Range(1, Count).Where(board => wanted(this[board - 1]))];

    public IEnumerator<T> GetEnumerator() => ((IEnumerable<T>)rows.Value).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
