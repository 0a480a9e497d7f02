namespace Velmora.MiniGames.Tape;

// A shape is never changed: turning makes a new one. Pieces turn by quarters and are never mirrored.
public sealed partial class TapeGame
{
    const int NoTurnFits = 4;

    public static Cell C(int x, int y) => new(x, y);

    /// <summary>The shape moved to (0, 0), its squares in reading order.</summary>
    public static Sq[] Norm(IEnumerable<Sq> cells)
    {
        Sq[] squares = [.. cells];
        int left = squares.Min(q => q.x);
        int top = squares.Min(q => q.y);
        return [.. squares.Select(q => q with { x = q.x - left, y = q.y - top }).OrderBy(q => q.y).ThenBy(q => q.x)];
    }

    /// <summary>Equal for two shapes exactly when they look the same, hole included.</summary>
    public static string KeyOf(IEnumerable<Sq> cells) => string.Join(' ', Norm(cells).Select(q => $"{q.x},{q.y},{(q.h ? 1 : 0)}"));

    /// <summary>A quarter turn clockwise.</summary>
    public static Sq[] Rot(Sq[] cells) => Norm(cells.Select(q => q with { x = -q.y, y = q.x }));

    public static Sq[] Turned(Sq[] shape, int quarters) => quarters <= 0 ? shape : Turned(Rot(shape), (quarters - 1) % 4);

    /// <summary>The one, two or four turns that look different, the present one first.</summary>
    public static Sq[][] DistinctTurns(Sq[] shape) => [.. Enumerable.Range(0, 4).Select(turns => Turned(shape, turns)).DistinctBy(KeyOf)];

    public static (int w, int h) Size(Sq[] cells)
    {
        (int w, int h) size = (0, 0);
        foreach (var q in cells)
            size = (Math.Max(size.w, q.x + 1), Math.Max(size.h, q.y + 1));
        return size;
    }

    /// <summary>A quarter turn clockwise, moved to (0, 0). The cells keep their order.</summary>
    public static Cell[] RotCells(Cell[] cells)
    {
        int bottom = cells.Max(c => c.y);
        int left = cells.Min(c => c.x);
        return [.. cells.Select(c => C(bottom - c.y, c.x - left))];
    }

    public static Cell[] RotN(Cell[] cells, int k) => (k & 3) == 0 ? cells : RotN(RotCells(cells), (k & 3) - 1);

    public static (int w, int h) ShapeSize(ReadOnlySpan<Cell> cells)
    {
        (int w, int h) size = (0, 0);
        foreach (var c in cells)
            size = (Math.Max(size.w, c.x + 1), Math.Max(size.h, c.y + 1));
        return size;
    }

    /// <summary>The cells of a flat list of x, y pairs. A lone last number is ignored.</summary>
    internal static Cell[] Pairs(int[] numbers) => [.. numbers.Chunk(2).Where(pair => pair.Length == 2).Select(pair => C(pair[0], pair[1]))];

    static IEnumerable<Cell> Moved(Cell[] cells, Cell by) => cells.Select(c => C(c.x + by.x, c.y + by.y));
}
