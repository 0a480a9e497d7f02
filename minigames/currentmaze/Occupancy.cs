namespace Velmora.MiniGames.CurrentMaze;

/// <summary>Which units of an area are taken. A rectangle counts for every unit that it touches.</summary>
sealed class Occupancy(Box area)
{
    readonly int width = (int)area.w, height = (int)area.h;
    readonly bool[] taken = new bool[(int)area.w * (int)area.h];

    public void Mark(double x0, double y0, double x1, double y1)
    {
        (int left, int top, int right, int bottom) = Units(x0, y0, x1, y1);
        (left, right) = (Math.Max(left, 0), Math.Min(right, width));
        for (int y = Math.Max(top, 0); y < Math.Min(bottom, height) && left < right; y++)
            taken.AsSpan(y * width + left, right - left).Fill(true);
    }

    /// <summary>False, too, for what reaches out of the area.</summary>
    public bool IsFree(double x0, double y0, double x1, double y1)
    {
        (int left, int top, int right, int bottom) = Units(x0, y0, x1, y1);
        bool free = left >= 0 && top >= 0 && right <= width && bottom <= height;
        for (int y = top; y < bottom && free; y++)
            free = !taken.AsSpan(y * width + left, right - left).Contains(true);
        return free;
    }

    (int, int, int, int) Units(double x0, double y0, double x1, double y1) =>
        ((int)Math.Floor(x0 - area.x), (int)Math.Floor(y0 - area.y), (int)Math.Ceiling(x1 - area.x), (int)Math.Ceiling(y1 - area.y));
}
