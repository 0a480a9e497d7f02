namespace Velmora.MiniGames.Tape;

// Each piece has a square slot as wide as its longer side (its footprint), so turning it never moves the others.
public sealed partial class TapeGame
{
    const float TRAY_Y = 513;
    const float TRAY_H = 200;

    /// <summary>The strip at the tray's top that the rotate hint keeps for itself.</summary>
    const float TRAY_HINT = 18;

    const float SlotBandHeight = TRAY_H - TRAY_HINT;
    const float TrayMargins = 20;
    const float RowsHeight = SlotBandHeight - TrayMargins;
    const float LeastGap = 12;
    const int MostRows = 3;

    /// <summary>A tray cell is at most this share of a board cell: a piece always grows when it is picked up.</summary>
    const float LargestTrayShare = 0.85f;

    /// <summary>The share of the largest possible cell that evenly filled rows may come down to.</summary>
    const float NearBest = 0.92f;

    /// <summary>The side of a square in the tray.</summary>
    internal float ts = 20;

    Box[] slots = [];

    static Box TrayBox => new(B.x, TRAY_Y, B.w, TRAY_H);

    static float RowWidth => B.w - TrayMargins;

    internal Box SlotBox(int i) => i >= 0 && i < slots.Length ? slots[i] : TrayBox;

    /// <summary>The corner and the square size at which a piece comes to rest.</summary>
    internal (float x, float y, float scale) Rest(Piece piece) => Rest(piece.shape, piece.at, piece.slot);

    (float x, float y, float scale) Rest(Sq[] shape, Cell? at, int slot)
    {
        if (at is { } cell)
            return (CornerOf(cell).x, CornerOf(cell).y, s);
        (int w, int h) = Size(shape);
        var centre = SlotBox(slot).Centre;
        return (centre.x - ts * w / 2, centre.y - ts * h / 2, ts);
    }

    void LayoutTray()
    {
        slots = [];
        if (pcs.Length == 0)
            return;
        int[][] rows = ChooseRows([.. pcs.Select(piece => Size(piece.shape)).Select(size => Math.Max(size.w, size.h))]);
        ts = MathF.Min(LargestCell(rows), LargestTrayShare * s);

        float height = ts * rows.Sum(row => row.Max());
        float gap = MathF.Max((RowsHeight - height) / (rows.Length + 1), LeastGap);
        float top = TRAY_Y + TRAY_HINT + (SlotBandHeight - height - gap * (rows.Length - 1)) / 2;
        foreach (int[] row in rows)
        {
            slots = [.. slots, .. SlotsOfRow(row, top)];
            top += ts * row.Max() + gap;
        }
    }

    IEnumerable<Box> SlotsOfRow(int[] footprints, float top)
    {
        float width = ts * footprints.Sum();
        float gap = MathF.Max((RowWidth - width) / (footprints.Length + 1), LeastGap);
        float left = B.x + (B.w - width - gap * (footprints.Length - 1)) / 2;
        foreach (int footprint in footprints)
        {
            float side = ts * footprint;
            yield return new Box(left, top + (ts * footprints.Max() - side) / 2, side, side);
            left += side + gap;
        }
    }

    /// <summary>Cuts the footprints into rows, keeping their order: of the cuts with nearly the largest cell, the most even.</summary>
    static int[][] ChooseRows(int[] footprints)
    {
        int[][][] layouts =
        [
            .. Enumerable.Range(0, 1 << (footprints.Length - 1))
                .Where(cuts => int.PopCount(cuts) < MostRows)
                .Select(cuts => CutIntoRows(footprints, cuts)),
        ];
        float best = layouts.Select(LargestCell).Aggregate(0f, (largest, cell) => cell > largest + 0.01f ? cell : largest);
        return layouts.Where(rows => LargestCell(rows) >= NearBest * best).OrderBy(Unevenness).ThenByDescending(LargestCell).First();
    }

    /// <summary>Bit j of cuts ends a row after slot j.</summary>
    static int[][] CutIntoRows(int[] footprints, int cuts) =>
        [.. footprints.Index().GroupBy(slot => int.PopCount(cuts & ((1 << slot.Index) - 1)), slot => slot.Item).Select(row => row.ToArray())];

    static float LargestCell(int[][] rows) => MathF.Min(
        rows.Min(row => (RowWidth - LeastGap * (row.Length - 1)) / row.Sum()),
        (RowsHeight - LeastGap * (rows.Length - 1)) / rows.Sum(row => row.Max()));

    /// <summary>Rows of equal length count most, then a top row no shorter than the last, then few rows.</summary>
    static int Unevenness(int[][] rows) =>
        100 * (rows.Max(row => row.Length) - rows.Min(row => row.Length)) + (rows[0].Length < rows[^1].Length ? 10 : 0) + rows.Length;
}
