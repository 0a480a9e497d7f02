using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Velmora.Bench;

/// <summary>
/// Finds places on the mat. The solver looks on the stage, row by row, and solves each candidate back to the desk. It prefers the free
/// bands round the device, then the corners that the device's outline leaves, then the tool strip, and at last the top of other parts.
/// Each stage runs in short steps, so that it can be spread over frames.
/// </summary>
// The inner loops, here and in the rest of the mat, are optimised from their first call: the first job can't wait for the runtime to
// notice them.
public sealed partial class Places(Level level) : Topic(level)
{
    /// <summary>Stage units: the room round a part and round the device's box, and the step between candidates and between rows.</summary>
    public const float LAY_GAP = 8, LAY_DEV = 12, LAY_STEP = 6;

    const string Turned = " (turned)";

    const float StackingStep = 10;
    /// <summary>A wide window's rows have more.</summary>
    const int UsualEdges = 128;
    const int MostRows = 160, MostStackingTries = 400;

    /// <summary>The score of a place that is only better than none.</summary>
    const float LastResort = 1_000_000;

    /// <summary>The room kept round the device's outline: by a part's real box, and by the row's guess at it.</summary>
    const float LAY_OUTLINE = 8, GuessedOutlinePad = 6;

    /// <summary>The real box is never smaller than the row's guess by more than this share of its width.</summary>
    const float GuessSlack = 0.05f;

    public readonly DeviceOutline outline = new(level, bare: false), bareOutline = new(level, bare: true);

    /// <summary>What the stages of one search share. With an <c>outline</c>, the device is avoided by that and not by its box.</summary>
    public sealed record LayScope(Part p, Footprint fp, bool issue, List<ScrBox> obstacles, DeviceOutline? outline, PackView view)
    {
        public LayHold res { get; } = new();

        /// <summary>Only places on the left half of the stage count, or if it's positive on the right.</summary>
        public int Side { get; init; }

        /// <summary>What the device may come to hide counts as taken.</summary>
        public Disc? Turning { get; init; }

        public float[] yaws { get; } = fp.NearlySquare ? [0] : fp.hx >= fp.hz ? [0, Mat.QuarterTurn] : [Mat.QuarterTurn, 0];

        public LayScope Boxed(ScrBox? dev) => this with
        {
            outline = null,
            view = view with { dev = dev },
            obstacles = dev is { } box ? [.. obstacles, box with { pad = LAY_DEV }] : obstacles,
        };
    }

    /// <summary>A range of the stage's rows, scanned from its bottom when <c>up</c>.</summary>
    readonly record struct LayBand(string name, float top, float bottom, bool up = true, bool strip = false);

    /// <summary>A hair inside the area for parts, so that rounding on the way back to the desk loses no candidate.</summary>
    ScrBox LayArea => level.Mat.View.PartsArea.Grown(-0.5f);

    /// <summary>Leaves the part's place in <paramref name="res"/>, or null when there is none.</summary>
    /// <param name="side">Negative for a place on the left, if there is one, positive for the right, and 0 for any.</param>
    public IEnumerable<bool> LayoutSteps(Part part, LayHold res, int side)
    {
        res.s = null;
        if (part.screw)
            yield break;

        foreach (bool step in ShareOfMatSteps(part, res, side))
            yield return step;
        if (res.s != null)
        {
            level.Mat.layWhere[part] = res.stage.Replace(Turned, "");
            Log.Info($"[mat] lay {part.Id}: {res.stage}");
            yield break;
        }

        var scope = ScopeFor(part, FootprintAt(part, LastNotch), outline, []);
        foreach (bool step in LayOverSteps(Mat.LayFill ? scope : scope.Boxed(LayDeviceBox(rebuilt: true))))
            yield return step;
        res.s = scope.res.s;
    }

    /// <summary>Has the search compiled while the job starts, instead of in the frame in which the first part is let go.</summary>
    public void RehearseSearch()
    {
        if (level.parts is not [var any, ..])
            return;
        outline.OutlineReset();
        var scope = ScopeFor(any, new Footprint(1, 1, 0, 1, 1), outline, []) with { issue = true };
        foreach (bool _ in LayScanSteps(scope, BandsRound(null).First(), 0))
        {
        }
    }

    /// <param name="promised">Places that are kept free for parts to come.</param>
    public LayScope ScopeFor(Part part, Footprint print, DeviceOutline device, List<MatPlan.Place> promised)
    {
        var obstacles = LayObstacles(part, null);
        foreach (var (other, spot, _, _) in promised.Where(place => place.Part != part))
            AddObstacle(obstacles, other, spot);
        return new LayScope(part, print, Level.HasIssue(part), obstacles, device, new PackView(null, world.playRect.y));
    }

    IEnumerable<bool> FreePlaceSteps(LayScope scope, MatPlan.Way packing)
    {
        var dev = LayDeviceBox(rebuilt: true);
        var steps = LayBandsSteps(scope.Boxed(dev), BandsRound(dev), "");
        if (!Mat.LayFill)
            return steps;
        steps = steps.Concat(LayBandsSteps(scope, BandsRound(null), "fill "));
        float top = world.toolRect.y;
        if (packing != MatPlan.Way.Roomy)
            top -= RowAt(scope.fp, scope.yaws[^1], top, standing: true).Height;
        var strip = LayBandsSteps(scope, [new LayBand("strip", top, level.Mat.View.StripBottom, strip: true)], "");
        return packing == MatPlan.Way.StripFirst ? strip.Concat(steps) : steps.Concat(strip);
    }

    IEnumerable<LayBand> BandsRound(ScrBox? dev)
    {
        var (top, bottom) = (LayArea.y0, LayArea.y1);
        if (dev is { } box)
        {
            // The near corners of a wide stage come last.
            bottom = MathF.Min(bottom, level.Mat.View.StripTop);
            var (above, under) = (box.y0 - LAY_DEV, box.y1 + LAY_DEV);
            if (bottom - under > 8)
                yield return new LayBand("bottom", under, bottom);
            if (above - top > 8)
                yield return new LayBand("top", top, above, up: false);
            yield return new LayBand("side", MathF.Max(above, top), MathF.Min(under, bottom));
        }
        yield return new LayBand("open", top, LayArea.y1);
    }

    IEnumerable<bool> LayBandsSteps(LayScope scope, IEnumerable<LayBand> bands, string tag)
    {
        foreach (var band in bands)
        {
            foreach (float yaw in scope.yaws)
            {
                if (scope.res.s != null)
                    yield break;
                scope.res.stage = tag + band.name + (yaw == scope.yaws[0] ? "" : Turned);
                foreach (bool step in LayScanSteps(scope, band, yaw))
                    yield return step;
            }
        }
    }

    /// <summary>Finds the leftmost free place in the band's first row that has one.</summary>
    IEnumerable<bool> LayScanSteps(LayScope scope, LayBand band, float yaw)
    {
        var area = LayArea with { y0 = band.top, y1 = band.bottom };
        float line = band.up ? band.bottom : band.top;
        var edges = new List<float>(UsualEdges);
        for (int rows = 0; rows < MostRows && line >= band.top && line <= band.bottom; rows++)
        {
            var row = RowAt(scope.fp, yaw, line, band.up);
            if (row.y0 < band.top - 0.5f || row.y1 > band.bottom + 0.5f || row.Width > area.Width)
                yield break;

            LeftEdges(row, scope.obstacles, edges);
            if ((scope.res.s = FirstInRow(scope, row, edges, yaw, band, area)) != null)
                yield break;
            // Filling the corners, every line counts; before that, neat rows do.
            line = NextLine(line, band.up, scope.outline != null ? [] : scope.obstacles);
            yield return true;
        }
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

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    bool IsFree(LayScope scope, Spot spot, bool strip)
    {
        var (ex, ez) = Mat.Extents(spot);
        var box = level.Mat.View.ScreenBox(spot.x, spot.z, ex, ez, spot.h);
        return !HitsAny(scope.obstacles, box.Grown(-0.2f)) && !OnOutline(scope, box, LAY_OUTLINE)
            && !(scope.issue && BadgeCovers(spot, scope.obstacles))
            && level.Mat.View.PackFits(spot.x, spot.z, ex, ez, spot.h, scope.issue, scope.view, strip)
            && !level.Mat.View.HiddenByProps(spot.x, spot.z, ex, ez, spot.h)
            && (scope.outline is { Bare: true } || !level.Mat.View.HiddenByDevice(spot.x, spot.z, spot.h));
    }

    /// <summary>Its badge would hide another part, or be pushed aside, onto whatever lies there, by the HUD or another badge.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    bool BadgeCovers(Spot spot, List<ScrBox> obstacles)
    {
        var badge = level.Badges.Over(spot);
        if (level.Badges.PushedDown(badge))
            return true;
        foreach (var obstacle in obstacles)
        {
            if (obstacle.badge ? badge.Grown(2 * Badges.Spare).Hits(obstacle) : obstacle.part != null && badge.Hits(obstacle))
                return true;
        }
        return false;
    }

    bool OnOutline(LayScope scope, ScrBox box, float pad) =>
        scope.outline is { } device && (device.OutlineIn(box.x0, box.y0, box.x1, box.y1, pad) || device.InOpening(box));

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static bool HitsAny(List<ScrBox> obstacles, ScrBox box)
    {
        foreach (ref readonly var obstacle in CollectionsMarshal.AsSpan(obstacles))
        {
            if (obstacle.Hits(box))
                return true;
        }
        return false;
    }

    /// <summary>No room is left: finds the place on top of other parts that covers least of what matters.</summary>
    IEnumerable<bool> LayOverSteps(LayScope scope)
    {
        var candidates = new List<(float left, float line, float yaw, float score)>();
        foreach (bool step in ScoreStackingSteps(scope, candidates))
            yield return step;

        var print = scope.fp;
        foreach (var (tried, (left, line, yaw, _)) in candidates.OrderBy(candidate => candidate.score).Take(MostStackingTries).Index())
        {
            if (tried % 16 == 15)
                yield return true;
            var (ex, ez) = Mat.Extents(print.hx, print.hz, yaw);
            var (x, z) = LaySolve(left, line, bottom: true, ex, ez, print.h);
            var spot = level.Mat.OnTopAt(scope.p, print, x, z, yaw);
            if (!ShowsOnPile(spot) || OnOutline(scope, level.Mat.View.ScreenBox(x, z, ex, ez, print.h), LAY_OUTLINE)
                || !level.Mat.View.LayOk(x, z, ex, ez, print.h, scope.issue, scope.view, strip: false))
                continue;

            scope.res.s = spot;
            level.Mat.layWhere[scope.p] = "stack";
            Log.Info($"[mat] lay {scope.p.Id}: no room, on top (y {spot.y:0.000})");
            yield break;
        }
    }

    IEnumerable<bool> ScoreStackingSteps(LayScope scope, List<(float left, float line, float yaw, float score)> candidates)
    {
        var area = LayArea;
        var ranks = new Dictionary<Part, int>();
        foreach (float yaw in scope.yaws)
        {
            foreach (float line in MatView.Stepping(area.y1, area.y0, -StackingStep))
            {
                yield return true;
                var row = RowAt(scope.fp, yaw, line, standing: true);
                if (row.y0 < area.y0)
                    break;
                foreach (float left in MatView.Stepping(area.x0, area.x1 - row.Width, StackingStep))
                {
                    var box = row with { x0 = left, x1 = left + row.Width };
                    if (CoverScore(scope, box, ranks) is { } score && !OnOutline(scope, box, GuessedOutlinePad))
                        candidates.Add((left, line, yaw, score + 0.5f * (area.y1 - line) + (yaw == scope.yaws[0] ? 0 : 50)));
                }
            }
        }
    }

    /// <summary>How bad it is to lie there; null where nothing may lie.</summary>
    float? CoverScore(LayScope scope, ScrBox box, Dictionary<Part, int> ranks)
    {
        float score = 0f;
        foreach (var obstacle in scope.obstacles)
        {
            if (obstacle.part == null && obstacle.Hits(box))
                return null;
            if (obstacle.part is not { } under || obstacle.Inter(box) is not (> 0 and var covered))
                continue;
            if (covered > 0.6f * obstacle.Area)
                score += LastResort;
            if (Mat.LayFill && level.Mat.RebuildRank(under, ranks) < level.Mat.RebuildRank(scope.p, ranks))
                score += LastResort;
            score += covered * (Level.HasIssue(under) ? 4 : 1);
        }
        return score;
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

    /// <summary>
    /// The box on screen of what is left of the device; with <paramref name="rebuilt"/>, also of the whole that it will be.
    /// </summary>
    public ScrBox? LayDeviceBox(bool rebuilt)
    {
        var box = ScrBox.Empty;
        foreach (var part in level.parts.Where(level.OnStand))
            box = level.Mat.View.Projected(box, Corners(part), level.inner.LocalToWorld);

        if (rebuilt && level.SeatsBox(_ => true) is { } whole)
        {
            var atAnchor = Matrix4x4.CreateTranslation(-whole.Centre) * (level.inner.LocalToWorld with { Translation = world.anchor });
            foreach (var part in level.parts)
                box = level.Mat.View.Projected(box, Corners(part), atAnchor);
        }
        return box.IsEmpty ? null : box;
    }

    static Bounds Corners(Part part) => Bounds.Around(part.homePos + part.box.Centre * part.scale, part.box.Size * part.scale);

    /// <summary>
    /// What a part must keep clear of on screen: the others and their badges, the device's box if given, and the hint button.
    /// </summary>
    public List<ScrBox> LayObstacles(Part part, ScrBox? dev)
    {
        var obstacles = new List<ScrBox>();
        foreach (var other in level.Mat.deskOrder.Where(other => other != part && other != level.Carrying.dragging && Mat.LiesOnMat(other)))
            AddObstacle(obstacles, other, other.spot!);
        if (dev is { } box)
            obstacles.Add(box with { pad = LAY_DEV });
        level.Mat.View.KnowView();
        obstacles.Add(level.Mat.View.hintButton with { pad = LAY_GAP });
        return obstacles;
    }

    void AddObstacle(List<ScrBox> obstacles, Part part, Spot spot)
    {
        obstacles.Add(level.Mat.View.ScreenBox(spot) with { pad = LAY_GAP, part = part });
        if (Level.HasIssue(part))
            obstacles.Add(level.Badges.Over(spot) with { badge = true });
    }
}
