namespace Velmora.Bench;

// Neat places for parts that are put down by hand: square to the mat, on a grid or along a side of the screen.
public sealed partial class Places
{
    /// <summary>The grid's step as a share of the bench's radius, and how many steps from the drop it is searched.</summary>
    const float NeatStep = 0.05f;
    const int NeatRings = 48;

    /// <summary>Shares of the stage's width from its side: the edge is tried before the band inside it.</summary>
    static readonly (float from, float to)[] SideBands = [(0.03f, 0.12f), (0.12f, 0.42f)];

    public static float SquareYaw(float yaw) => MathF.Round(yaw / Mat.QuarterTurn) * Mat.QuarterTurn;

    /// <summary>The nearest free cell of a grid round the device. A negative side keeps it on the left, a positive on the right.</summary>
    public Spot? NeatSpot(Part part, Vector3 at, float yaw, int side)
    {
        if (part.screw)
            return null;
        var print = level.Mat.FootprintOf(part, 0);
        var (ex, ez) = Mat.Extents(print.hx, print.hz, yaw);
        var (origin, step) = (world.anchorOnMat.XZ, NeatStep * world.radius);
        var cell = Vector2.Round((at.XZ - origin) / step);
        var dev = level.parts.Where(other => other != part && other.inDevice).SelectMany(other => other.renderers)
            .Where(renderer => renderer is { Alive: true, Enabled: true })
            .Aggregate(ScrBox.Empty, (box, renderer) => level.Mat.View.Projected(box, renderer.Bounds, Matrix4x4.Identity));

        for (int ring = 0; ring <= NeatRings; ring++)
        {
            var places = SquareRing(ring).Select(offset => origin + step * (cell + offset))
                .OrderBy(place => Vector2.Distance(place, at.XZ));
            foreach (var place in places)
            {
                if (Free(place.X, place.Y))
                    return print.SpotAt(place.X, place.Y, yaw);
            }
        }
        return null;

        bool Free(float x, float z) =>
            level.Mat.SurfaceAt(x, z, ex, ez, strip: false) != null && level.Mat.View.OnSide(x, z, side)
            && (dev.IsEmpty
                ? level.Mat.View.FromDevice(x, z) >= level.Mat.View.KeepOut(ex, ez) + 0.01f
                : !dev.Grown(10).Hits(level.Mat.View.ScreenBox(x, z, ex, ez, print.h)))
            && !level.Mat.Crowded(part, print.FootAt(x, z, yaw, room: 0.03f * world.radius))
                && level.Mat.View.OnScreen(x, z, ex, ez, print.h, tools: false)
            && !level.Mat.View.HiddenByProps(x, z, ex, ez, print.h);
    }

    static IEnumerable<Vector2> SquareRing(int ring)
    {
        for (int x = -ring; x <= ring; x++)
        {
            for (int z = -ring; z <= ring; z += Math.Abs(x) == ring ? 1 : 2 * ring)
                yield return new Vector2(x, z);
        }
    }

    /// <summary>
    /// The highest free place along the left side of the screen (a negative side) or the right, lying lengthwise if it can.
    /// </summary>
    public Spot? TidySpot(Part part, int side, float yaw)
    {
        if (part.screw)
            return null;
        var print = level.Mat.FootprintOf(part, 0);
        float square = SquareYaw(yaw);
        var (across, along) = Mat.Extents(print.hx, print.hz, square);
        float[] yaws = across <= along ? [square, square + Mat.QuarterTurn] : [square + Mat.QuarterTurn, square];
        return SideBands.SelectMany(band => yaws.SelectMany(turn => SpotsAlongSide(print, turn, side < 0, band))).FirstOrDefault(Free);

        bool Free(Spot spot)
        {
            var (ex, ez) = Mat.Extents(spot);
            return level.Mat.SurfaceAt(spot.x, spot.z, ex, ez, strip: false) != null
                && level.Mat.View.FromDevice(spot.x, spot.z) >= level.Mat.View.KeepOut(ex, ez) + 0.01f
                && !level.Mat.Crowded(part, print.FootAt(spot.x, spot.z, spot.yaw, room: 0.05f * world.radius))
                && level.Mat.View.OnScreen(spot.x, spot.z, ex, ez, spot.h, tools: false)
                    && !level.Mat.View.HiddenByDevice(spot.x, spot.z, spot.h)
                && !level.Mat.View.HiddenByProps(spot.x, spot.z, ex, ez, spot.h);
        }
    }

    /// <summary>Row by row, from the side inwards, the spots whose outer edge shows in the band.</summary>
    IEnumerable<Spot> SpotsAlongSide(Footprint print, float yaw, bool left, (float from, float to) band)
    {
        var (ex, ez) = Mat.Extents(print.hx, print.hz, yaw);
        foreach (float y in MatView.Stepping(world.playRect.y + 16, world.toolRect.y - 8, 8))
        {
            foreach (float share in MatView.Stepping(band.from, band.to, 0.02f))
            {
                float x = FromSide(share * world.w);
                var edge = world.GroundAt(x, y, BenchWorld.DeskTop);
                var inwards = (world.GroundAt(x + (left ? 1 : -1), y, BenchWorld.DeskTop) - edge).Normalised;
                if (inwards == Vector3.Zero)
                    continue;
                var centre = edge + inwards * (MathF.Abs(inwards.X) > MathF.Abs(inwards.Z) ? ex : ez);
                if (FromSide(world.Project(centre).X) > 0.45f * world.w)
                    break;
                yield return print.SpotAt(centre.X, centre.Z, yaw);
            }
        }

        float FromSide(float x) => left ? x : world.w - x;
    }

    /// <summary>How badly a layout hides its parts, behind the device or under each other. Those with work left weigh most.</summary>
    public float PileUp(IReadOnlyList<(Spot spot, Part? part)> layout, PackView? view)
    {
        float sum = 0f;
        foreach (var (i, (spot, part)) in layout.Index())
        {
            var (ex, ez) = Mat.Extents(spot);
            var box = level.Mat.View.ScreenBox(spot.x, spot.z, ex, ez, spot.h);
            if (view?.dev?.Inter(box) / box.Area is > 0.08f and var hidden)
                sum += hidden * spot.r * Weight(part, sound: 6);
            foreach (var later in layout.Skip(i + 1))
                sum += Mat.OverlapDepth(spot, later.spot) * Weight(later.spot.y < spot.y ? later.part : part, sound: 1);
        }
        return sum;

        static float Weight(Part? part, float sound) => part != null && Level.HasIssue(part) ? 1000 : sound;
    }
}
