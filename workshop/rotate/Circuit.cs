using static Velmora.MiniGames.Rotate.RotateGame;

namespace Workshop.Rotate;

/// <summary>A solved board: a tree of wires from each source, whose dead ends are its lamps.</summary>
public sealed class Circuit(int cols, int rows)
{
    public const int Jumper = 15;

    public readonly int Cols = cols;
    public readonly int Rows = rows;

    /// <summary>Of each cell: its letter in the board's text; '.' when it is empty.</summary>
    public readonly char[] Letters = [.. new string('w', cols * rows)];

    public readonly int[] Masks = new int[cols * rows];

    /// <summary>Of each cell: the source that feeds it; -1 for empty cells and jumpers.</summary>
    public readonly int[] Colours = [.. Enumerable.Repeat(-1, cols * rows)];

    public IEnumerable<int> Cells => Enumerable.Range(0, Masks.Length);

    public string Text => string.Join('/', Cells.Select(Token).Chunk(Cols).Select(row => string.Join(' ', row)));

    /// <summary>The same for boards whose wires are turned or mirrored copies of each other.</summary>
    public string Likeness => Enumerable.Range(0, 8).Select(WiresSeenFrom).Min(StringComparer.Ordinal)!;

    /// <summary>The designer's summary.</summary>
    public string Note
    {
        get
        {
            (int Count, string What)[] items =
                [(2 * Count("U"), "nguồn"), (Count("oc"), "đèn"), (Count("x"), "cầu nhảy"), (Count("s"), "ô bắt vít")];
            return $"{Cols}×{Rows}" + string.Concat(items.Where(item => item.Count > 0).Select(item => $" · {item.Count} {item.What}"));
        }
    }

    /// <summary>Without its <see cref="Colours"/>.</summary>
    public static Circuit Read(string text)
    {
        var (cols, rows, parts) = Parse(text);
        var circuit = new Circuit(cols, rows);
        foreach ((int i, string token) in text.Split([' ', '/'], StringSplitOptions.RemoveEmptyEntries).Index())
            (circuit.Letters[i], circuit.Masks[i]) = (token[0], parts[i]?.sol ?? 0);
        return circuit;
    }

    public int Count(string letters) => Letters.Count(letters.Contains);

    /// <summary>The cell in direction d of the game's directions; -1 beyond the grid.</summary>
    public int Next(int i, int d) => Beside(i, DIRS[d].dx, DIRS[d].dy, Cols, Rows);

    /// <summary>How many of a cell's four neighbours have one of these letters; beyond the grid all is empty.</summary>
    public int Around(int i, string letters) =>
        Enumerable.Range(0, 4).Count(d => letters.Contains(Next(i, d) < 0 ? '.' : Letters[Next(i, d)]));

    string Token(int i) => Letters[i] == '.' ? ".." : $"{Letters[i]}{Masks[i]:X}";

    string WiresSeenFrom(int view)
    {
        (bool mirror, bool flip, bool swap) = ((view & 1) != 0, (view & 2) != 0, (view & 4) != 0);
        char[] seen = new char[Masks.Length];
        foreach (int i in Cells)
        {
            (int x, int y) = (mirror ? Cols - 1 - i % Cols : i % Cols, flip ? Rows - 1 - i / Cols : i / Cols);
            int mask = mirror ? Swapped(Masks[i], E, W) : Masks[i];
            mask = flip ? Swapped(mask, N, S) : mask;
            seen[swap ? y + Rows * x : x + Cols * y] = (char)('a' + (swap ? Swapped(Swapped(mask, N, W), S, E) : mask));
        }
        return $"{(swap ? Rows : Cols)}{new string(seen)}";

        static int Swapped(int mask, int a, int b) => Bits(mask & (a | b)) == 1 ? mask ^ (a | b) : mask;
    }
}
