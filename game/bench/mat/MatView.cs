using System.Runtime.CompilerServices;

namespace Velmora.Bench;

/// <summary>
/// What the searches know of the tools and the props. It is found out once for each view, so that a candidate costs only box tests.
/// </summary>
public sealed partial class MatView(Level level) : Topic(level)
{
    const int DockPoints = 25;

    /// <summary>Whatever of a prop is higher than this, such as the lamp's shade, parts can lie under.</summary>
    public const float TallestPart = 2.5f;
    const float PropMargin = 0.15f;

    /// <summary>The stage's size and the camera, and where the dish stands.</summary>
    public readonly record struct StageView(float Width, float Height, Vector3 Eye, Quaternion Turn, float FieldOfView, DeskRect Dish);

    StageView knownView;

    /// <summary>From the world to the stage, but for the division by depth.</summary>
    Matrix4x4 toStage;

    public ScrBox toolDish { get; private set; }
    public ScrBox toolSlot { get; private set; }
    public ScrBox hintButton { get; private set; }
    readonly List<Vector2> toolLine = [];

    /// <summary>The box round the screwdriver's line.</summary>
    ScrBox toolReach;

    /// <summary>The stage's discs only say where a prop was put; these hold its real shape, handle and all.</summary>
    public readonly List<Bounds> propBoxes = [];

    /// <summary>Whether a prop shows in a cell of the screen, for the cells that have been asked for.</summary>
    readonly Dictionary<long, bool> propCells = [];

    public StageView ViewKey =>
        new(world.w, world.h, world.cam.Node.LocalPosition, world.cam.Node.LocalRotation, world.cam.FieldOfView, world.screwBox);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void KnowView()
    {
        if (ViewKey == knownView)
            return;
        knownView = ViewKey;
        var half = new Vector3(world.w / 2, world.h / 2, 1);
        toStage = world.cam.View * world.cam.ProjectionFor(world.w / world.h)
            * Matrix4x4.CreateTranslation(1, -1, 0) * Matrix4x4.CreateScale(half with { Y = -half.Y });
        MeasureTools();
        MeasureProps();
    }

    /// <summary>As <see cref="BenchWorld.GroundAt"/>, but without a camera's ray: a search asks for each candidate.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public (float x, float z) ShowingAt(float sx, float sy, float height)
    {
        KnowView();
        ref readonly var m = ref toStage;
        var across = new Vector3(m.M11 - sx * m.M14, m.M31 - sx * m.M34, height * (m.M21 - sx * m.M24) + m.M41 - sx * m.M44);
        var down = new Vector3(m.M12 - sy * m.M14, m.M32 - sy * m.M34, height * (m.M22 - sy * m.M24) + m.M42 - sy * m.M44);
        var meeting = Vector3.Cross(across, down);
        return (meeting.X / meeting.Z, meeting.Y / meeting.Z);
    }

    void MeasureTools()
    {
        var dish = world.screwBox;
        float rim = world.screwFloor + 0.2f * (dish.maxX - dish.minX);
        var around = new Bounds(new Vector3(dish.minX, BenchWorld.DeskTop, dish.minZ), new Vector3(dish.maxX, rim, dish.maxZ));
        toolDish = ScrBox.Empty.With(around, toStage) with { pad = ToolMargin };
        toolSlot = world.boosterSlots is [var (centre, size), ..]
            ? ScreenBox(centre.X, centre.Z, size / 2, size / 2, 0) with { pad = ToolMargin }
            : ScrBox.Empty;
        var hint = world.Project(world.hintSpot);
        hintButton = ScrBox.Empty.With(hint + HintButton.From).With(hint + HintButton.To);

        toolLine.Clear();
        toolReach = ScrBox.Empty;
        if (level.driver?.DockLine() is not var (start, end, _, _))
            return;
        for (int i = 0; i < DockPoints; i++)
            toolLine.Add(world.Project(Vector3.Lerp(start, end, i / (DockPoints - 1f))));
        toolReach = toolReach.With(toolLine[0]).With(toolLine[^1]);
    }

    void MeasureProps()
    {
        propCells.Clear();
        propBoxes.Clear();
        foreach (var collider in level.propColliders.Where(collider => collider is { Alive: true, Mesh: not null }))
        {
            var (low, toWorld) = (Bounds.Empty, collider.Node.LocalToWorld);
            foreach (var vertex in collider.Mesh!.Positions)
            {
                if (Vector3.Transform(vertex, toWorld) is { Y: < TallestPart } point)
                    low = low.With(point);
            }
            if (!low.IsEmpty)
                propBoxes.Add(low.Grown(PropMargin));
        }
    }
}
