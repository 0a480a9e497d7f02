using System.Runtime.CompilerServices;

namespace Velmora.Bench;

// The device's outline on screen, as a grid of cells. A cell costs a ray, so it is decided only when the solver asks for it.
public sealed partial class Mat
{
    const float OUTLINE_CELL = 8;

    /// <summary>The room kept round the outline: by a part's real box, and by the row's guess at it.</summary>
    const float LAY_OUTLINE = 8, GuessedOutlinePad = 6;

    readonly Dictionary<long, bool> outlineCells = [];
    readonly List<RayHit> outlineHits = [];

    /// <summary>No cell outside this box is covered.</summary>
    ScrBox outlineBounds = ScrBox.Empty;

    /// <summary>
    /// How far the base will move as the shrinking device is centred again and again. Its last place counts as covered too.
    /// </summary>
    Vector3 baseDrift;

    /// <summary>The cell that refused the last candidate mostly refuses the next one too.</summary>
    (int column, int row)? lastCovered;

    public void OutlineReset()
    {
        outlineCells.Clear();
        lastCovered = null;
        baseDrift = level.SeatsBox(StaysToTheEnd) is { } rest ? world.anchor - level.inner.PointToWorld(rest.Centre) : Vector3.Zero;
        outlineBounds = ScrBox.Empty;
        foreach (var part in level.parts.Where(level.OnStand))
        {
            var box = Level.WorldBounds(part);
            outlineBounds = Projected(outlineBounds, box, Matrix4x4.Identity);
            if (StaysToTheEnd(part))
                outlineBounds = Projected(outlineBounds, box, Matrix4x4.CreateTranslation(baseDrift));
        }
    }

    bool StaysToTheEnd(Part part) => level.OnStand(part) && !level.tearDone && !level.TearSet.Contains(part);

    public bool OutlineCell(int column, int row)
    {
        var cell = row + column * 8192L;
        if (outlineCells.TryGetValue(cell, out var covered))
            return covered;
        var ray = world.RayAt((column + 0.5f) * OUTLINE_CELL, (row + 0.5f) * OUTLINE_CELL);
        return outlineCells[cell] =
            Meets(ray, level.OnStand)
                || (baseDrift != Vector3.Zero && Meets(new Ray(ray.Origin - baseDrift, ray.Direction), StaysToTheEnd));
    }

    bool Meets(Ray ray, Func<Part, bool> counts)
    {
        Rays.All(ray, outlineHits);
        foreach (var hit in outlineHits)
        {
            if (level.colliderPart.TryGetValue(hit.Collider, out var part) && counts(part))
                return true;
        }
        return false;
    }

    /// <summary>The device shows on both sides of the box: a part laid there would seem to sit in its window.</summary>
    bool InOpening(ScrBox box)
    {
        var middle = (box.y0 + box.y1) / 2;
        return box.x0 > outlineBounds.x0 && box.x1 < outlineBounds.x1
            && OutlineIn(outlineBounds.x0, middle, box.x0, middle, 0) && OutlineIn(box.x1, middle, outlineBounds.x1, middle, 0);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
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
