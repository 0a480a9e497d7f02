using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Velmora.Bench;

// The solver. It looks on the stage, row by row, and solves each candidate back to the desk.
//
// The inner loops, here and in the rest of the mat, are optimised from their first call: the first job can't wait for the runtime to
// notice them.
public sealed partial class Places
{
    /// <summary>Stage units between two rows, and between the candidates in a row.</summary>
    const float LAY_STEP = 6;

    /// <summary>A wide window's rows have more.</summary>
    const int UsualEdges = 128;
    const int MostRows = 160;

    /// <summary>The real box is never smaller than the row's guess by more than this share of its width.</summary>
    const float GuessSlack = 0.05f;

    /// <summary>A hair inside the area for parts, so that rounding on the way back to the desk loses no candidate.</summary>
    ScrBox LayArea => level.Mat.View.PartsArea.Grown(-0.5f);

    /// <summary>Finds the leftmost free place in the band's first row that has one.</summary>
    async Search<Spot?> LayScanSteps(LayScope scope, LayBand band, float yaw)
    {
        var area = LayArea with { y0 = band.top, y1 = band.bottom };
        float line = band.up ? band.bottom : band.top;
        var edges = new List<float>(UsualEdges);
        for (int rows = 0; rows < MostRows && line >= band.top && line <= band.bottom; rows++)
        {
            var row = RowAt(scope.fp, yaw, line, band.up);
            if (row.y0 < band.top - 0.5f || row.y1 > band.bottom + 0.5f || row.Width > area.Width)
                break;

            LeftEdges(row, scope.obstacles, edges);
            if (FirstInRow(scope, row, edges, yaw, band, area) is { } spot)
                return spot;
            // Filling the corners, every line counts; before that, neat rows do.
            line = NextLine(line, band.up, scope.outline != null ? [] : scope.obstacles);
            await SearchStep.Short;
        }
        return null;
    }

    /// <summary>
    /// The row's guess is tested first, which is cheap; then the box that the part would really have. The right side is filled from the right.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    Spot? FirstInRow(LayScope scope, ScrBox row, List<float> edges, float yaw, LayBand band, ScrBox area)
    {
        float barredUntil = float.MinValue;
        if (scope.Side > 0)
            edges.Reverse();
        foreach (float left in edges)
        {
            if (left < barredUntil || (left + row.Width / 2 - world.w / 2) * scope.Side < 0)
                continue;
            var guess = row with { x0 = left, x1 = left + row.Width };
            if (scope.Turning?.Hits(guess) == true)
                continue;
            if (scope.outline?.OutlineIn(guess.x0, guess.y0, guess.x1, guess.y1, GuessedOutlinePad) == true)
                barredUntil = scope.Side > 0 ? barredUntil : scope.outline.CoveredUntil + GuessedOutlinePad;
            else if (FreeSpotAt(scope, guess, yaw, band, area) is { } spot)
                return spot;
        }
        return null;
    }

    /// <summary>The footprint's box on screen, about the middle of the stage, when it stands on that line or hangs from it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    ScrBox RowAt(Footprint print, float yaw, float line, bool standing)
    {
        var (ex, ez) = Mat.Extents(print.hx, print.hz, yaw);
        var (x, z) = LaySolve(world.w / 2, line, standing, ex, ez, print.h);
        var box = level.Mat.View.ScreenBox(x, z, ex, ez, print.h);
        return standing ? box with { y0 = line - box.Height, y1 = line } : box with { y0 = line, y1 = line + box.Height };
    }

    /// <summary>Of even steps along the row and the places right beside what is in it, those that seem free; from the left.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void LeftEdges(ScrBox row, List<ScrBox> obstacles, List<float> free)
    {
        // Each obstacle in the row bars a range of left edges.
        Span<(float from, float to)> barred = stackalloc (float, float)[obstacles.Count];
        int count = 0;
        foreach (ref readonly var obstacle in CollectionsMarshal.AsSpan(obstacles))
        {
            if (row.y0 + 0.5f >= obstacle.y1 + obstacle.pad || row.y1 - 0.5f <= obstacle.y0 - obstacle.pad)
                continue;
            var (range, i) = ((from: obstacle.x0 - obstacle.pad - row.Width + 0.5f, to: obstacle.x1 + obstacle.pad), count++);
            for (; i > 0 && barred[i - 1].from > range.from; i--)
                barred[i] = barred[i - 1];
            barred[i] = range;
        }

        free.Clear();
        var (first, last) = (LayArea.x0, LayArea.x1 - row.Width + 0.5f);
        float edge = first;
        for (int i = 0; i <= count; i++)
        {
            float end = i < count ? MathF.Min(barred[i].from, last) : last;
            for (; edge <= end; edge = first + LAY_STEP * (MathF.Floor((edge + 0.5f - first) / LAY_STEP) + 1))
                free.Add(edge);
            if (i < count && edge < barred[i].to - 0.5f)
                edge = barred[i].to + 0.5f;
        }
    }

    /// <summary>A step on, or past a whole part that the line cuts: the next row then stands clear of this one.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static float NextLine(float line, bool up, List<ScrBox> obstacles)
    {
        var (next, probe) = up ? (line - LAY_STEP, line - 2) : (line + LAY_STEP, line + 2);
        foreach (var obstacle in obstacles)
        {
            if (obstacle.part != null && probe > obstacle.y0 && probe < obstacle.y1)
                next = up ? MathF.Min(next, obstacle.y0 - obstacle.pad) : MathF.Max(next, obstacle.y1 + obstacle.pad);
        }
        return next;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    Spot? FreeSpotAt(LayScope scope, ScrBox guess, float yaw, LayBand band, ScrBox area)
    {
        if (scope.outline?.InOpening(guess) == true || !level.Mat.View.ClearOfTools(guess.Grown(-GuessSlack * guess.Width)))
            return null;

        var print = scope.fp;
        var (ex, ez) = Mat.Extents(print.hx, print.hz, yaw);
        var (x, z) = LaySolve(guess.x0, band.up ? guess.y1 : guess.y0, band.up, ex, ez, print.h);
        var spot = print.SpotAt(x, z, yaw);
        return area.Grown(1).Contains(level.Mat.View.ScreenBox(spot)) && IsFree(scope, spot, band.strip) ? spot : null;
    }

    /// <summary>
    /// The centre of a footprint whose box on screen has its left edge at sx, and its bottom edge (or else its top) at sy.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public (float x, float z) LaySolve(float sx, float sy, bool bottom, float ex, float ez, float h)
    {
        const float Probe = 0.01f;
        var (x, z) = level.Mat.View.ShowingAt(sx, sy, BenchWorld.DeskTop);
        z = bottom ? z - ez : level.Mat.View.ShowingAt(sx, sy, BenchWorld.DeskTop + h).z + ez;
        for (int step = 0; step < 4; step++)
        {
            float left = level.Mat.View.ScreenBox(x, z, ex, ez, h).x0;
            if (MathF.Abs(sx - left) < 0.2f)
                break;
            float slope = (level.Mat.View.ScreenBox(x + Probe, z, ex, ez, h).x0 - left) / Probe;
            if (MathF.Abs(slope) < 0.0001f)
                break;
            x += (sx - left) / slope;
        }
        return (x, z);
    }
}
