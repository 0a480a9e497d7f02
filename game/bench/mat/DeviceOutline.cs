using System.Runtime.CompilerServices;

namespace Velmora.Bench;

/// <summary>The device's outline on screen, as a grid of cells. A cell costs a ray, so it is decided only when it is asked for.</summary>
/// <param name="bare">Only what stays on the stand to the end counts.</param>
/// <param name="ahead">Where that will stand at the end counts, too.</param>
public sealed class DeviceOutline(Level level, bool bare, bool ahead = true)
{
    public const float OUTLINE_CELL = 8;

    readonly Dictionary<long, bool> outlineCells = [];

    /// <summary>The shapes of what stands now, and of what stays to the end.</summary>
    RaySnapshot? now, atEnd;

    /// <summary>No cell outside this box is covered.</summary>
    ScrBox bounds = ScrBox.Empty;

    /// <summary>How far the base will move as the shrinking device is centred again and again. Its last place counts too.</summary>
    Vector3 baseDrift;

    /// <summary>The cell that refused the last candidate mostly refuses the next one too.</summary>
    (int column, int row)? lastCovered;

    public bool Bare => bare;

    /// <summary>The right edge of the cell that last refused a box: it refuses every box in that row which begins before it.</summary>
    public float CoveredUntil => MathF.Min((lastCovered!.Value.column + 1) * OUTLINE_CELL, bounds.x1);

    public void OutlineReset()
    {
        outlineCells.Clear();
        lastCovered = null;
        baseDrift = ahead && level.SeatsBox(StaysToTheEnd) is { } rest ? level.world.anchor - level.inner.PointToWorld(rest.Centre) : Vector3.Zero;
        (now, atEnd) = (bare ? null : ShapesOf(level.OnStand), bare || baseDrift != Vector3.Zero ? ShapesOf(StaysToTheEnd) : null);
        bounds = ScrBox.Empty;
        foreach (var part in level.parts.Where(level.OnStand))
        {
            var box = Level.WorldBounds(part);
            if (!bare)
                bounds = level.Mat.View.Projected(bounds, box, Matrix4x4.Identity);
            if (StaysToTheEnd(part))
                bounds = level.Mat.View.Projected(bounds, box, Matrix4x4.CreateTranslation(baseDrift));
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool OutlineCell(int column, int row)
    {
        long cell = row + column * 8192L;
        if (outlineCells.TryGetValue(cell, out bool covered))
            return covered;
        var ray = level.world.RayAt((column + Within(row)) * OUTLINE_CELL, (row + Within(column)) * OUTLINE_CELL);
        return outlineCells[cell] = now?.Nearest(ray, out _) == true || atEnd?.Nearest(new Ray(ray.Origin - baseDrift, ray.Direction), out _) == true;

        // What stands now may have a rod, which must not pass between the rays.
        float Within(int other) => ahead ? 0.5f : other % 2 == 0 ? 0.25f : 0.75f;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool OutlineIn(float x0, float y0, float x1, float y1, float pad)
    {
        if (bounds.IsEmpty)
            return false;
        var (left, right) = (Cell(MathF.Max(x0 - pad, bounds.x0)), Cell(MathF.Min(x1 + pad, bounds.x1)));
        var (top, bottom) = (Cell(MathF.Max(y0 - pad, bounds.y0)), Cell(MathF.Min(y1 + pad, bounds.y1)));
        if (lastCovered is { } last && last.column >= left && last.column <= right && last.row >= top && last.row <= bottom)
            return true;

        for (int row = top; row <= bottom; row++)
        {
            for (int column = right; column >= left; column--)
            {
                if (!OutlineCell(column, row))
                    continue;
                lastCovered = (column, row);
                return true;
            }
        }
        return false;

        static int Cell(float stage) => (int)MathF.Floor(stage / OUTLINE_CELL);
    }

    /// <summary>The device shows where the silhouette is, or nearer to it than the gap.</summary>
    public bool Meets(Silhouette shape, float gap)
    {
        for (float y = shape.Box.y0 - gap; y < shape.Box.y1 + gap + OUTLINE_CELL; y += OUTLINE_CELL)
        {
            float row = MathF.Min(y, shape.Box.y1 + gap);
            var (left, right) = shape.SpanAt(row);
            if (OutlineIn(left - gap, row, right + gap, row, 0))
                return true;
        }
        return false;
    }

    /// <summary>More than that share of the silhouette lies under the device.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool Hides(Silhouette shape, float share)
    {
        float allowed = 0;
        for (float y = shape.Box.y0; y < shape.Box.y1; y += OUTLINE_CELL)
        {
            var (left, right) = shape.SpanAt(y);
            allowed += share * MathF.Ceiling((right - left) / OUTLINE_CELL);
        }
        for (float y = shape.Box.y0; y < shape.Box.y1; y += OUTLINE_CELL)
        {
            var (left, right) = shape.SpanAt(y);
            for (float x = left; x < right; x += OUTLINE_CELL)
            {
                if (OutlineIn(x, y, x, y, 0) && --allowed < 0)
                    return true;
            }
        }
        return false;
    }

    /// <summary>
    /// The device shows on both sides of the box: a part laid there would seem to sit in its window. On a wide stage, with room enough beside
    /// the device, what shows above and below it makes a bay that stays free, too.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool InOpening(ScrBox box)
    {
        var (x, y) = ((box.x0 + box.x1) / 2, (box.y0 + box.y1) / 2);
        bool inRow = box.x0 > bounds.x0 && box.x1 < bounds.x1
            && OutlineIn(bounds.x0, y, box.x0, y, 0) && OutlineIn(box.x1, y, bounds.x1, y, 0);
        return inRow || level.world.Wide && box.y0 > bounds.y0 && box.y1 < bounds.y1
            && OutlineIn(x, bounds.y0, x, box.y0, 0) && OutlineIn(x, box.y1, x, bounds.y1, 0);
    }

    bool StaysToTheEnd(Part part) => level.OnStand(part) && !level.Order.tearDone && !level.Order.TearSet.Contains(part);

    RaySnapshot ShapesOf(Func<Part, bool> counts) =>
        Rays.Snapshot(level.colliderPart.Where(each => each.Key.Node.ActiveInScene && counts(each.Value)).Select(each => each.Key), forWorker: false);
}
