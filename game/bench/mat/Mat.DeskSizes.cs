namespace Velmora.Bench;

// How large parts lie on the desk, and what becomes of their places when the stage changes.
public sealed partial class Mat
{
    /// <summary>Parts lie on the mat a little smaller than they sit in the device.</summary>
    public const float DESK_SHRINK = 0.85f;

    /// <summary>No part is longer than this share of the mat's shorter side.</summary>
    const float LargestOnMat = 0.42f;

    /// <summary>0 would let a part lie as long as any that is truly longer, and 1 would keep their true proportions.</summary>
    const float KeptProportion = 0.2f;

    /// <summary>Parts whose lengths differ by less are taken for two of a kind, and lie equally large.</summary>
    const float Alike = 0.99f;

    /// <summary>A smaller change of size isn't worth a motion.</summary>
    const float UnnoticedChange = 0.03f;

    /// <summary>The stage that the places were chosen on.</summary>
    (float w, float h, SRect play)? fittedStage;

    public float LongestOnMat => LargestOnMat * MathF.Min(world.matArea.maxX - world.matArea.minX, world.matArea.maxZ - world.matArea.minZ);

    public float DeskScale(Part part) => UsualScale(part) * (part.spot?.Squeeze ?? 1) * part.rest.modesty;

    public float UsualScale(Part part)
    {
        float scale = level.View.trayK * part.scale;
        return part.screw ? scale : MathF.Min(scale * DESK_SHRINK, LongestOnMat / MathF.Max(part.box.Size.X, part.box.Size.Z));
    }

    /// <summary>
    /// Beside a case that had to lie short, its cover would look like a part of something larger. So it is drawn smaller, in the middle of
    /// its spot: no place depends on that. In the rebuild, each part keeps its size.
    /// </summary>
    public void KeepProportions() => Resize(OutOfProportion());

    /// <summary>The parts that have to change their size now.</summary>
    List<Part> OutOfProportion() => level.Rebuilding ? [] : Proportion();

    /// <summary>Settles how large each part is drawn on its spot, and gives those for which that has changed.</summary>
    List<Part> Proportion()
    {
        var lying = deskOrder.FindAll(part => LiesOnMat(part) && LyingAt(part) != null).ConvertAll(part => (part, lies: part.spot!.r, real: TrueReach(part)));
        return [.. lying.Where(each => Changes(each.part, Longest(each.real, each.lies) / each.lies)).Select(each => each.part)];

        float Longest(float real, float lies) => lying.Where(other => other.real > real * Alike)
            .Select(other => other.lies * MathF.Min(1, MathF.Pow(real / other.real, KeptProportion))).Append(lies).Min();

        static bool Changes(Part part, float modesty)
        {
            if (MathF.Abs(modesty - part.rest.modesty) < UnnoticedChange)
                return false;
            part.rest.modesty = modesty;
            return true;
        }
    }

    /// <summary>Half the part's length as it lies, were it as large as in the device.</summary>
    float TrueReach(Part part) => UsualFootprint(part, 0).r / UsualScale(part) * part.scale;

    void Resize(List<Part> parts) => parts.FindAll(part => !part.busy).ForEach(part => _ = Resize(part));

    async TweenTask Resize(Part part)
    {
        using var lease = part.Take();
        var (from, to) = (Xf.Of(part.obj), DeskXf(part));
        await tw.Run(0.4f, k => Level.Snap(part, to with { pos = Maths.Lerp(from.pos, to.pos, k), scale = float.Lerp(from.scale, to.scale, k) }));
        lease.Return();
    }

    /// <summary>A remembered spot tells by its size how much its part was squeezed.</summary>
    public void RecallSpot(Part part, Spot spot)
    {
        float squeeze = spot.r / UsualFootprint(part, 0).r;
        spot.Squeeze = part.screw || squeeze > 0.999f ? 1 : MathF.Max(squeeze, Places.LeastSqueeze(part));
        part.spot = spot;
    }

    /// <summary>Moves whatever no longer lies well on a new stage. Screws stay as they lie: they have gone along with their dish.</summary>
    public void FitMatToStage()
    {
        PutBack();
        sliding = null;
        FollowDish();
        if (fittedStage == (world.w, world.h, world.playRect))
            return;
        if (fittedStage == null)
            Places.RehearseSearch();
        // No ray meets a device that is out of sight, so places that are chosen meanwhile must be looked at again.
        fittedStage = level.device.Active ? (world.w, world.h, world.playRect) : null;
        Places.agreed = null;
        Places.lastSqueeze.Clear();
        LayDrop();
        ResizeScrews();

        var lying = deskOrder.Where(part => part is { screw: false, spot: not null }).Select(part => (part, was: part.spot!)).ToList();
        lying.ForEach(each => each.part.spot = null);
        bool allFit = BesideFullSize(() =>
        {
            Places.outline.OutlineReset();
            foreach (var (part, was) in lying)
            {
                var scope = Places.ScopeFor(part, UsualFootprint(part, 0).Squeezed(was.Squeeze), Places.outline, []);
                var spot = scope.fp.SpotAt(was.x, was.z, was.yaw);
                part.spot = Places.StillFree(scope, spot) ? spot : part.rest.byHand ? Places.NearHand(part, spot.At, spot.yaw, spot.Squeeze) : null;
            }
            return lying.TrueForAll(each => each.part.spot != null);
        });
        if (!allFit)
        {
            // What has lost its place would seldom find one in the gaps between the others.
            lying.ForEach(each => each.part.spot = null);
            Places.LayAllAnew([.. lying.Select(each => each.part)]);
        }
        Proportion();
    }
}
