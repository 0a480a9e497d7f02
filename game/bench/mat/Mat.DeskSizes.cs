namespace Velmora.Bench;

// How large parts lie on the desk. The device takes the middle of the stage and its parts must find room round it without covering each
// other, so a job with many or large parts shows them all smaller, and a part that still finds no room is squeezed a little more.
public sealed partial class Mat
{
    /// <summary>Parts lie on the mat a little smaller than they sit in the device.</summary>
    const float DESK_SHRINK = 0.85f;

    /// <summary>No part is longer than this share of the mat's shorter side.</summary>
    const float LargestOnMat = 0.42f;

    /// <summary>No part is made shorter than this for want of room: a finger must still find it.</summary>
    const float FingerLength = 0.75f;

    /// <summary>The shares of the free stage, and of the dish's floor, that things laid down one by one can be trusted to fill.</summary>
    const float MatFill = 0.48f, DishFill = 0.36f;

    const float SmallestFit = 0.35f, SmallestDishFit = 0.45f;

    static readonly float[] Squeezes = [1, 0.86f, 0.73f, 0.6f, 0.48f];

    /// <summary>The stage that the sizes were chosen for; and by how much this job's parts, and its screws, are shrunk on it.</summary>
    (float w, float h, SRect play)? fittedStage;
    float matFit = 1, dishFit = 1;

    public float DeskScale(Part part) => UsualScale(part) * (part.spot?.Squeeze ?? 1);

    float UsualScale(Part part) => part.screw ? level.trayK * part.scale * dishFit : ScaleAt(part, matFit);

    float ScaleAt(Part part, float fit)
    {
        var mat = world.matArea;
        var longest = LargestOnMat * MathF.Min(mat.maxX - mat.minX, mat.maxZ - mat.minZ);
        var full = level.trayK * part.scale * DESK_SHRINK;
        var fitted = Maths.Clamp(FingerLength / part.box.Size.Largest, fit * full, full);
        return MathF.Min(fitted, longest / MathF.Max(part.box.Size.X, part.box.Size.Z));
    }

    static IEnumerable<Footprint> SizesToTry(Footprint print) =>
        Squeezes.Where(by => by == 1 || 2 * print.r * by >= FingerLength).Select(print.Squeezed);

    /// <summary>A remembered spot tells by its size how much its part was squeezed.</summary>
    public void RecallSpot(Part part, Spot spot)
    {
        var squeeze = spot.r / FootprintOf(part, 0).r;
        spot.Squeeze = squeeze < 0.99f ? Squeezes.MinBy(by => MathF.Abs(by - squeeze)) : 1;
        part.spot = spot;
    }

    /// <summary>Chooses the sizes for a new stage, and moves whatever no longer lies well on it.</summary>
    public void FitMatToStage()
    {
        if (fittedStage == (world.w, world.h, world.playRect))
            return;
        if (fittedStage == null)
            RehearseSearch();
        // No ray meets a device that is out of sight, so places that are chosen meanwhile must be looked at again.
        fittedStage = level.device.Active ? (world.w, world.h, world.playRect) : null;
        (matFit, dishFit) = (MatFit(), DishFit());
        LayDrop();

        var lying = deskOrder.Where(part => part.spot != null).Select(part => (part, was: part.spot!)).ToList();
        lying.ForEach(each => each.part.spot = null);
        foreach (var (part, was) in lying.Where(each => !each.part.screw))
        {
            var spot = FootprintOf(part, 0).Squeezed(was.Squeeze).SpotAt(was.x, was.z, was.yaw);
            part.spot = StillGood(part, spot) ? spot : null;
        }
        foreach (var (part, _) in lying.OrderByDescending(each => each.was.hx * each.was.hz))
            part.spot ??= FindSpot(part);
    }

    float MatFit()
    {
        var room = MatFill * FreeStageArea();
        var laid = (level.tearSet ?? level.ChooseTearSet()).Where(part => !part.screw && !FoundItems.IsFound(part)).ToList();
        return Stepping(1, SmallestFit, -0.025f).FirstOrDefault(fit => laid.Sum(part => AreaOnStage(part, fit)) <= room, SmallestFit);
    }

    /// <summary>What the whole device, as the job first shows it, leaves of the area for parts.</summary>
    float FreeStageArea()
    {
        const float Cell = 12;
        var shown = Matrix4x4.CreateTranslation(-level.InnerBoundsLocal().Centre) * Maths.Trs(world.anchor, level.startQuat,
            new Vector3(level.baseScale));
        var taken = level.parts.ConvertAll(part => Projected(ScrBox.Empty, Corners(part), shown));
        var area = PartsArea;
        return Cell * Cell * Stepping(area.y0, area.y1 - Cell, Cell)
            .Sum(y => Stepping(area.x0, area.x1 - Cell, Cell).Count(x => !HitsAny(taken, new ScrBox(x, y, x + Cell, y + Cell))));
    }

    /// <summary>About how much of the stage a part takes, with the gap round it, lying on its flattest side.</summary>
    float AreaOnStage(Part part, float fit)
    {
        var half = part.box.Extents * ScaleAt(part, fit);
        var middling = half.X + half.Y + half.Z - half.Largest - half.Smallest;
        return ScreenBox(world.anchorOnMat.X, world.anchorOnMat.Z, half.Largest, middling, 2 * half.Smallest).Grown(LAY_GAP / 2).Area;
    }

    float DishFit()
    {
        var floor = MathF.PI * MathF.Pow(DishFloorShare * DishRadius, 2);
        var needed = level.parts.Where(part => part.screw).Select(screw => ScrewLay(screw).box.Size * level.trayK * screw.scale)
            .Sum(size => size.X * size.Z);
        return Maths.Clamp(MathF.Sqrt(DishFill * floor / needed), SmallestDishFit, 1);
    }
}
