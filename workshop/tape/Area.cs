using System.Collections.Concurrent;
using Velmora.MiniGames;
using Velmora.MiniGames.Tape;

namespace Workshop.Tape;
/// <summary>The rectangle that a board's damage spans. A set of its cells is one number: bit y * W + x stands for cell (x, y).</summary>
public sealed class Area
{
    /// <summary>A way to lay a piece: its cells, and the one under its hole.</summary>
    public readonly record struct Fit(ulong Cells, ulong Hole);

    static readonly ConcurrentDictionary<(int, int), Area> Known = new();

    readonly ConcurrentDictionary<(string, int), Fit[]> fits = new();
    readonly ulong firstColumn;
    readonly ulong lastColumn;

    Area(int w, int h)
    {
        (W, H) = (w, h);
        All = Block(0, 0, w, h);
        firstColumn = Block(0, 0, 1, h);
        lastColumn = Block(w - 1, 0, 1, h);
    }

    public int W { get; }
    public int H { get; }
    public ulong All { get; }

    public static Area Of(int w, int h) => Known.GetOrAdd((w, h), _ => new Area(w, h));

    public static int Count(ulong cells) => BitOperations.PopCount(cells);

    public static int First(ulong cells) => BitOperations.TrailingZeroCount(cells);

    public static IEnumerable<int> Bits(ulong cells)
    {
        for (; cells != 0; cells &= cells - 1)
            yield return First(cells);
    }

    /// <summary>Things sorted by their first cell, for searches that always cover the first bare one.</summary>
    public static T[][] ByFirstCell<T>(IEnumerable<T> things, Func<T, ulong> cellsOf)
    {
        var sorted = new T[64][];
        Array.Fill(sorted, []);
        foreach (var group in things.GroupBy(thing => First(cellsOf(thing))))
            sorted[group.Key] = [.. group];
        return sorted;
    }

    /// <summary>Nothing for a cell outside.</summary>
    public ulong At(int x, int y) => x >= 0 && x < W && y >= 0 && y < H ? 1UL << (y * W + x) : 0;

    public ulong Block(int left, int top, int w, int h)
    {
        ulong cells = 0;
        for (int i = 0; i < w * h; i++)
            cells |= At(left + i % w, top + i / w);
        return cells;
    }

    /// <summary>The cells that share a side with one of these.</summary>
    public ulong Beside(ulong cells) => ((cells & ~lastColumn) << 1 | (cells & ~firstColumn) >> 1 | cells << W | cells >> W) & All;

    public ulong Mirrored(ulong cells, bool across, bool down)
    {
        ulong image = 0;
        for (; cells != 0; cells &= cells - 1)
        {
            (int y, int x) = Math.DivRem(First(cells), W);
            image |= At(across ? W - 1 - x : x, down ? H - 1 - y : y);
        }
        return image;
    }

    /// <summary>Mirrored along the diagonal: cells of the area H wide and W high.</summary>
    public ulong Transposed(ulong cells) => Bits(cells).Aggregate(0UL, (image, bit) => image | 1UL << (bit % W * H + bit / W));

    /// <summary>Every place and turn of a tray piece in the empty area.</summary>
    public Fit[] FitsOf(string shape, int hole) => fits.TryGetValue((shape, hole), out var known)
        ? known
        : fits[(shape, hole)] = [.. TapeGame.DistinctTurns(TapeGame.ShapeOf(TapeGame.T(shape, hole))).SelectMany(Places)];

    IEnumerable<Fit> Places(TapeGame.Sq[] turn)
    {
        (int w, int h) = TapeGame.Size(turn);
        ulong cells = turn.Aggregate(0UL, (all, q) => all | At(q.x, q.y));
        ulong hole = turn.Where(q => q.h).Select(q => At(q.x, q.y)).FirstOrDefault();
        return Bits(Block(0, 0, Math.Max(W - w + 1, 0), Math.Max(H - h + 1, 0))).Select(shift => new Fit(cells << shift, hole << shift));
    }
}
