namespace Velmora.Gameplay;

// The device's outline on screen, as a grid of cells. A cell costs a ray, so it is decided only when the solver asks for it.
public sealed partial class Level
{
    const float OUTLINE_CELL = 8;

    /// <summary>The room kept round the outline: by a part's real box, and by the row's guess at it.</summary>
    const float LAY_OUTLINE = 8, GuessedOutlinePad = 6;

    readonly Dictionary<long, bool> outlineCells = [];
    readonly List<RayHit> outlineHits = [];

    /// <summary>No cell outside this box is covered.</summary>
    ScrBox outlineBounds = ScrBox.Empty;

    /// <summary>The cell that refused the last candidate mostly refuses the next one too.</summary>
    (int column, int row)? lastCovered;

    public void OutlineReset()
    {
        outlineCells.Clear();
        lastCovered = null;
        outlineBounds = parts.Where(OnStand).SelectMany(part => part.colliders).Where(collider => collider.Alive)
            .Aggregate(ScrBox.Empty, (box, collider) => Projected(box, collider.Bounds, Matrix4x4.Identity));
    }

    public bool OutlineCell(int column, int row)
    {
        var cell = row + column * 8192L;
        if (outlineCells.TryGetValue(cell, out var covered))
            return covered;
        Rays.All(world.RayAt((column + 0.5f) * OUTLINE_CELL, (row + 0.5f) * OUTLINE_CELL), outlineHits);
        foreach (var hit in outlineHits)
            covered |= colliderPart.TryGetValue(hit.Collider, out var part) && OnStand(part);
        return outlineCells[cell] = covered;
    }

    public bool OutlineIn(float x0, float y0, float x1, float y1, float pad)
    {
        if (outlineBounds.IsEmpty)
            return false;
        var (left, right) = (Cell(MathF.Max(x0 - pad, outlineBounds.x0)), Cell(MathF.Min(x1 + pad, outlineBounds.x1)));
        var (top, bottom) = (Cell(MathF.Max(y0 - pad, outlineBounds.y0)), Cell(MathF.Min(y1 + pad, outlineBounds.y1)));
        if (lastCovered is { } last && last.column >= left && last.column <= right && last.row >= top && last.row <= bottom)
            return true;

        for (var row = top; row <= bottom; row++)
        {
            for (var column = right; column >= left; column--)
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
}
