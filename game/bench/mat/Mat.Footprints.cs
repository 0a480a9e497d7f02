using System.Runtime.CompilerServices;

namespace Velmora.Bench;

// How much of the mat a part takes, and what it would lie on.
public sealed partial class Mat
{
    public const float QuarterTurn = MathF.PI / 2;

    /// <summary>Nothing is laid nearer than this to the mat's front edge.</summary>
    const float MatRim = 0.1f;

    /// <summary>The air between stacked parts.</summary>
    public float StackGap => 0.004f * world.radius;

    /// <summary>Half the box along the desk's axes that holds a turned rectangle.</summary>
    public static (float ex, float ez) Extents(float hx, float hz, float yaw)
    {
        var (sin, cos) = (MathF.Abs(MathF.Sin(yaw)), MathF.Abs(MathF.Cos(yaw)));
        return (cos * hx + sin * hz, sin * hx + cos * hz);
    }

    public static (float ex, float ez) Extents(Foot foot) => Extents(foot.hx, foot.hz, foot.yaw);

    public static float Hyp(float a, float b) => MathF.Sqrt(a * a + b * b);

    public Footprint FootprintOf(Part part) =>
        UsualFootprint(part, part.screw ? Chance.Value * MathF.Tau : (Chance.Value - 0.5f) * 0.9f);

    /// <summary>The searches come here: how often they run must not show in the game's dice.</summary>
    public Footprint FootprintOf(Part part, float yaw) => UsualFootprint(part, yaw).Squeezed(Places.SqueezeOf(part));

    public Footprint UsualFootprint(Part part, float yaw)
    {
        var half = DeskLay(part).box.Extents * UsualScale(part);
        return new Footprint(MathF.Max(half.X, half.Z), 2 * half.Y, yaw, half.X, half.Z);
    }

    /// <summary>How deep two turned rectangles overlap; 0 when they are apart or just touch.</summary>
    public static float OverlapDepth(Foot a, Foot b)
    {
        float least = float.MaxValue;
        foreach (float heading in (ReadOnlySpan<float>)[a.yaw, a.yaw + QuarterTurn, b.yaw, b.yaw + QuarterTurn])
        {
            var (nx, nz) = (MathF.Cos(heading), -MathF.Sin(heading));
            float depth = R(a, nx, nz) + R(b, nx, nz) - MathF.Abs((b.x - a.x) * nx + (b.z - a.z) * nz);
            if (depth <= 0)
                return 0;
            least = MathF.Min(least, depth);
        }
        return least;

        static float R(Foot foot, float nx, float nz)
        {
            var (sin, cos) = MathF.SinCos(foot.yaw);
            return foot.hx * MathF.Abs(cos * nx - sin * nz) + foot.hz * MathF.Abs(sin * nx + cos * nz);
        }
    }

    /// <summary>The spot of a part that lies there now: not of one in the hand or on the repair bench.</summary>
    Spot? LyingAt(Part part) => part == level.Carrying.dragging || part == level.RepairBench.benchPart ? null : part.spot;

    /// <summary>The other parts that lie on the mat itself, the dish aside.</summary>
    public IEnumerable<Part> OthersOnMat(Part part) =>
        deskOrder.Where(other => other != part && LyingAt(other) is { baseY: BenchWorld.DeskTop });

    float HeightOver(Spot under) => under.y + under.h + StackGap;

    /// <summary>How deep a foot overlaps the other parts on a surface, in all, and the lift at which it would rest on them.</summary>
    public (float depth, float top) StackAt(Part part, Foot foot, float baseY)
    {
        var (depth, top) = (0f, 0f);
        foreach (var other in deskOrder)
        {
            if (other != part && LyingAt(other) is { } spot && spot.baseY == baseY && OverlapDepth(foot, spot) is > 0 and var overlap)
                (depth, top) = (depth + overlap, MathF.Max(top, HeightOver(spot)));
        }
        return (depth, top);
    }

    public bool Crowded(Part part, Foot foot) => StackAt(part, foot, BenchWorld.DeskTop).depth > 0;

    /// <summary>The spot with the lift that the parts under it ask.</summary>
    public Spot OnTopAt(Part part, Footprint print, float x, float z, float yaw) =>
        print.SpotAt(x, z, yaw, StackAt(part, print.FootAt(x, z, yaw), BenchWorld.DeskTop).top);

    /// <summary>The height of the mat under a rectangle; null where it is off the mat, near a prop, or unasked in the tool strip.</summary>
    public float? SurfaceAt(float x, float z, float ex, float ez, bool strip) =>
        WithinMat(x, z, ex, ez, slack: 0.01f) && (strip || !View.InToolStrip(x, z, ex, ez)) && !NearProp(x, z, ex, ez)
        ? BenchWorld.DeskTop : null;

    /// <summary>The stage's area for parts, less what of it lies beyond the mat: on a tall screen the mat ends above the tools.</summary>
    public DeskRect MatRoom => world.matArea with { maxZ = MathF.Min(world.matArea.maxZ, world.matPos.Z + world.matD / 2 - MatRim) };

    public bool WithinMat(float x, float z, float ex, float ez, float slack)
    {
        var mat = MatRoom;
        return x - ex >= mat.minX - slack && x + ex <= mat.maxX + slack && z - ez >= mat.minZ - slack && z + ez <= mat.maxZ + slack;
    }

    /// <summary>
    /// On the mat as it is drawn, and clear of the props. The room that the searches share out is as narrow as the stage's near edge.
    /// </summary>
    public bool OnBareMat(float x, float z, float ex, float ez) =>
        MathF.Abs(x + world.matPos.X) + ex <= world.matW / 2 - MatRim && MathF.Abs(z - world.matPos.Z) + ez <= world.matD / 2 - MatRim
        && !NearProp(x, z, ex, ez);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool NearProp(float x, float z, float ex, float ez)
    {
        foreach (var prop in world.obstacles)
        {
            if (Hyp(MathF.Max(0, MathF.Abs(prop.x - x) - ex), MathF.Max(0, MathF.Abs(prop.z - z) - ez)) < 1.15f * prop.radius)
                return true;
        }

        View.KnowView();
        var rectangle = new Bounds(new Vector3(x - ex, 0, z - ez), new Vector3(x + ex, MatView.TallestPart, z + ez));
        foreach (var box in View.propBoxes)
        {
            if (box.Overlaps(rectangle))
                return true;
        }
        return false;
    }
}
