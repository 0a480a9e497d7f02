namespace Velmora.Tools;

/// <summary>Squares in rows, as large as lets all of them fit: five columns where that will do, at most twelve.</summary>
/// <param name="Left">From the left edge of the room to the first column.</param>
readonly record struct CellGrid(int Columns, float Cell, float Gap, float Left)
{
    const int Fewest = 5, Most = 12;
    const float LargestCell = 64, SmallestCell = 18, WideGap = 7, Gap8 = 6, NarrowGap = 4;

    public float Step => Cell + Gap;
    public float TextSize => Math.Clamp(Maths.RoundEven(0.42f * Cell), 9, 16);

    public static CellGrid For(int items, float width, float height)
    {
        for (int columns = Fewest; ; columns++)
        {
            float gap = columns == Fewest ? WideGap : columns <= 8 ? Gap8 : NarrowGap;
            float cell = MathF.Min((width - gap * (columns - 1)) / columns, LargestCell);
            int rows = Math.Max(1, (items + columns - 1) / columns);
            bool fits = (cell + gap) * rows <= height;
            if (!fits && columns < Most)
                continue;
            if (!fits)
                cell = MathF.Max(height / rows - gap, SmallestCell);
            return new CellGrid(columns, cell, gap, (width - gap * (columns - 1) - cell * columns) / 2);
        }
    }
}
