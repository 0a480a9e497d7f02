namespace Velmora.Bench;

// Two ways to a free place that work on the desk instead of on screen: lining parts up in rows, and packing them into the near left
// corner. They are asked when the solver has no answer.
public sealed partial class Places
{
    /// <summary>Parts whose depths differ by less than this share of the bench's radius lie in one row.</summary>
    const float ROW_TOL = 0.02f;

    /// <summary>Its first part's depth, the largest half depth in it, and the greatest x that it reaches.</summary>
    readonly record struct MatRow(float z, float half, float end);

    float RowGap => 0.06f * world.radius;

    /// <summary>The box on screen of what is left of the device, both where it stands and in the middle, to which it comes.</summary>
    public PackView MakePackView()
    {
        if (level.SeatsBox(level.OnStand) is not { } seats)
            return new PackView(null, world.playRect.y);
        var (shown, box) = (ScrBox.Empty, Bounds.Around(Vector3.Zero, seats.Size));
        foreach (var middle in new[] { world.anchor, level.device.Position })
            shown = level.Mat.View.Projected(shown, box, Maths.Trs(middle, level.device.Rotation, new Vector3(level.device.LocalScale.X)));
        return new PackView(shown, world.playRect.y);
    }

    /// <summary>Beside the parts of a row, or in a new one. A negative side keeps it on the left, a positive on the right.</summary>
    public Spot? TidyRowSpot(Part part, int side)
    {
        if (part.screw)
            return null;
        var (print, view) = (level.Mat.FootprintOf(part, 0), MakePackView());
        var spots = level.Mat.OthersOnMat(part).Where(other => !other.screw).Select(other => other.spot!).ToList();
        var flat = spots.FindAll(spot => spot.y < 0.01f * world.radius);
        var rows = RowsOf(flat);

        var twin = flat.Find(spot => MathF.Abs(spot.hx - print.hx) < 0.03f * print.r && MathF.Abs(spot.hz - print.hz) < 0.03f * print.r);
        bool turned = twin == null ? print.hx < print.hz : MathF.Abs(MathF.Sin(SquareYaw(twin.yaw))) > 0.5f;
        foreach (float yaw in turned ? [Mat.QuarterTurn, 0] : new[] { 0, Mat.QuarterTurn })
        {
            var (ex, ez) = Mat.Extents(print.hx, print.hz, yaw);
            foreach (var (x, z) in PlacesInRows(rows, flat, ex).Concat(PlacesInNewRows(rows, ex, ez)))
            {
                if (Free(x, z, ex, ez))
                    return print.SpotAt(x, z, yaw);
            }
        }
        return null;

        bool Free(float x, float z, float ex, float ez) =>
            level.Mat.WithinMat(x, z, ex, ez, slack: 0.001f) && !spots.Exists(spot => BoxesMeet(spot, x, z, ex, ez, 0.98f * RowGap))
            && level.Mat.View.OnSide(x, z, side) && level.Mat.View.LayOk(x, z, ex, ez, print.h, Level.HasIssue(part), view, strip: false);
    }

    /// <summary>The box round a foot comes nearer than the gap to a rectangle.</summary>
    static bool BoxesMeet(Foot foot, float x, float z, float ex, float ez, float gap)
    {
        var other = Mat.Extents(foot);
        return MathF.Abs(foot.x - x) < other.ex + ex + gap && MathF.Abs(foot.z - z) < other.ez + ez + gap;
    }

    bool InRow(Spot spot, MatRow row) => MathF.Abs(spot.z - row.z) < ROW_TOL * world.radius;

    /// <summary>The nearest first.</summary>
    List<MatRow> RowsOf(List<Spot> flat)
    {
        var rows = new List<MatRow>();
        foreach (var spot in flat.OrderByDescending(spot => spot.z))
        {
            var (ex, ez) = Mat.Extents(spot);
            if (rows.FindIndex(row => InRow(spot, row)) is >= 0 and var i)
                rows[i] = rows[i] with { half = MathF.Max(rows[i].half, ez), end = MathF.Max(rows[i].end, spot.x + ex) };
            else
                rows.Add(new MatRow(spot.z, ez, spot.x + ex));
        }
        return rows;
    }

    IEnumerable<(float x, float z)> PlacesInRows(List<MatRow> rows, List<Spot> flat, float ex) =>
        rows.SelectMany(row => flat.Where(spot => InRow(spot, row))
            .SelectMany(spot => EitherSide(spot.x, Mat.Extents(spot).ex + RowGap + ex))
            .OrderDescending().Select(x => (x, row.z)));

    static float[] EitherSide(float middle, float distance) => [middle + distance, middle - distance];

    IEnumerable<(float x, float z)> PlacesInNewRows(List<MatRow> rows, float ex, float ez)
    {
        var along = MatView.Stepping(level.Mat.MatRoom.maxX - ex, level.Mat.MatRoom.minX + ex, -0.04f * world.radius);
        if (rows.Count > 0)
            along = along.Prepend(rows.Max(row => row.end) - ex);
        return NewRowDepths(rows, ez).OrderDescending().SelectMany(z => along.Select(x => (x, z)));
    }

    /// <summary>Before the rows, behind them, and in each space between two that is deep enough.</summary>
    IEnumerable<float> NewRowDepths(List<MatRow> rows, float ez)
    {
        if (rows.Count == 0)
        {
            yield return level.Mat.MatRoom.maxZ - ez - 0.04f * world.radius;
            yield break;
        }
        yield return rows.Max(row => row.z + row.half) + RowGap + ez;
        yield return rows.Min(row => row.z - row.half) - RowGap - ez;
        foreach (var (near, far) in rows.Zip(rows.Skip(1)))
        {
            float start = far.z + far.half + RowGap;
            if (near.z - near.half - RowGap - start >= 2 * ez)
                yield return start + ez;
        }
    }

    public Spot? PackedSpot(Part part)
    {
        var others = level.Mat.OthersOnMat(part).Select(other => (Foot)other.spot!).ToList();
        return PackPlace(part, others, 0.05f * world.radius, MakePackView()) is var (x, z, yaw)
            ? level.Mat.FootprintOf(part, 0).SpotAt(x, z, yaw) : null;
    }

    /// <summary>The free place nearest to the mat's near left corner; among the tools only when there is no other.</summary>
    public (float x, float z, float yaw)? PackPlace(Part part, List<Foot> others, float gap, PackView view)
    {
        var print = level.Mat.FootprintOf(part, 0);
        float room = 0.999f * gap;
        var free = (print.NearlySquare ? [0] : new[] { 0, Mat.QuarterTurn }).SelectMany(yaw => PackCandidates(print, yaw, others, gap))
            .Where(place => !others.Exists(other => InTheWay(other, place.x, place.z, place.yaw)))
            .OrderBy(place => place.cost).ToList();

        foreach (bool strip in (ReadOnlySpan<bool>)[false, true])
        {
            foreach (var (x, z, yaw, _) in free)
            {
                var (ex, ez) = Mat.Extents(print.hx, print.hz, yaw);
                if (level.Mat.View.LayOk(x, z, ex, ez, print.h, Level.HasIssue(part), view, strip))
                    return (x, z, yaw);
            }
        }
        return null;

        bool InTheWay(Foot other, float x, float z, float yaw)
        {
            var (ex, ez) = Mat.Extents(print.hx, print.hz, yaw);
            return BoxesMeet(other, x, z, ex, ez, room)
                && (Square90(other.yaw) || Mat.OverlapDepth(print.FootAt(x, z, yaw, room), other) > 0);
        }
    }

    static bool Square90(float yaw) => MathF.Abs(MathF.Sin(2 * yaw)) < 1e-6f;

    IEnumerable<(float x, float z, float yaw, float cost)> PackCandidates(Footprint print, float yaw, List<Foot> others, float gap)
    {
        var mat = level.Mat.MatRoom;
        var (ex, ez) = Mat.Extents(print.hx, print.hz, yaw);
        var xs = Lines(mat.minX + ex, mat.maxX - ex, others.SelectMany(other => EitherSide(other.x, Mat.Extents(other).ex + gap + ex)));
        var zs = Lines(mat.minZ + ez, mat.maxZ - ez, others.SelectMany(other => EitherSide(other.z, Mat.Extents(other).ez + gap + ez)));
        return zs.SelectMany(z => xs.Select(x => (x, z, yaw, mat.maxZ - (z - ez) + 0.12f * (mat.maxX - (x + ex)))));

        List<float> Lines(float least, float greatest, IEnumerable<float> besideOthers) =>
        [
            .. MatView.Stepping(greatest, least, -0.08f * world.radius).Append(least).Concat(besideOthers).Distinct()
                .Where(line => line >= least - 0.001f && line <= greatest + 0.001f),
        ];
    }
}
