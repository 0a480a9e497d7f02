namespace Velmora.Bench;

// The sanding block, which works with every contact, and the can, which sprays in every frame for which it is held.
public sealed partial class Refinishing
{
    /// <summary>Coats a second, in the middle of the jet.</summary>
    const float SPRAY_RATE = 3;

    /// <summary>In radii of the device.</summary>
    const float SPRAY_R = 0.32f, SAND_R = 0.3f;

    /// <summary>
    /// Seconds for which the can stays shaken. Each press of a mouse takes it up anew, and short strokes would be all shaking. With fewer, so they
    /// would for whoever looks at the work in between.
    /// </summary>
    const float StaysShaken = 30;

    /// <summary>Stage units within which the can counts as held still.</summary>
    const float StillWithin = 16;

    /// <summary>The contacts of this frame's stroke, among which its paint is shared.</summary>
    readonly List<RefPt> refPath = [];

    Node? canNose;
    Vector3 lastRub;
    Vector2 refStillXY;
    float refStillAt, refSprayFrom, refShake, refShakeLen = 1, letGoAt;
    float refHissAt = -99, refLastFx = -99, lastDust = -99;
    bool refHissing;

    /// <summary>How often the can was picked up since the part came to the bench.</summary>
    int refShakes;

    Vector3 CanNose => canNose.IfAlive()?.Position ?? Cleaning.CleanRig?.outer.PointToWorld(1.6f * Vector3.Up) ?? Vector3.Up;

    /// <summary>The can shows what is in it.</summary>
    void PaintCan(RefinishCoat coat)
    {
        if (Cleaning.CleanRig is not { } can || can.Kind != ToolKind.Can)
            return;
        canNose = can.outer.Tree().Find(node => node.Name.StartsWith("nozzle"));
        bool light = Vector3.Dot(coat.tint.Rgb, new Vector3(0.299f, 0.587f, 0.114f)) > 0.75f;
        var (stripe, cap) = coat.kind == RefinishCoat.Kind.Varnish
            ? (new Colour(0.36f, 0.2f, 0.09f), new Colour(0.93f, 0.9f, 0.84f))
            : (light ? new Colour(0.2f, 0.22f, 0.26f) : new Colour(0.97f, 0.96f, 0.93f), coat.tint.Scaled(0.88f));
        can.Dress("label", coat.tint);
        can.Dress("stripe", stripe);
        can.Dress("actuator", cap);
        can.Dress("capring", cap);
    }

    public void RefinishPickUp()
    {
        if (!On)
            return;
        (refStillAt, refStillXY, refHissing) = (Now, Cleaning.lastTip, false);
        if (Tool != "spraycan")
        {
            GameAudio.Play(RubSounds.Or("sand", "scrub"), 1);
            return;
        }
        bool first = refShakes++ == 0;
        float shakes = first ? 0.62f : 0.36f;
        // It goes on where it was cut short.
        if (!first && Input.ByMouse && Now - letGoAt < StaysShaken)
            shakes = MathF.Max(0, refSprayFrom - letGoAt);
        refSprayFrom = Now + shakes;
        if (shakes == 0)
            return;
        refShake = refShakeLen = shakes;
        GameAudio.Play("rattle", first ? 1 : 0.69f, Chance.Between(0.96f, 1.05f));
    }

    public void RefinishLetGo()
    {
        letGoAt = Now;
        refPath.Clear();
        if (refHissing)
            GameAudio.Play("tick", 1);
        refHissing = false;
    }

    /// <summary>One contact of the block or the can at a stage point.</summary>
    /// <param name="place">The drawn tool goes there too.</param>
    public void RefinishAt(float x, float y, bool place)
    {
        if (level.RepairBench.benchPart is not { } part || CoatOf(part) is not { } coat)
            return;
        var tip = new Vector2(x, y);
        world.PickShared(x, y, out var hits);
        if (place)
            Cleaning.PlaceTool(tip, part, hits);
        var met = FirstOn(part, hits);
        // A run may hang over the part's edge.
        if (met == null && !(refStage == "drip" && ReachesRun(tip)))
            return;

        Cleaning.Feel.NoteDirt();
        if (place)
            Cleaning.Feel.FeelTip(x, y);
        if (met is not { } hit)
        {
            Sand(coat, default, tip, stroke: default);
            return;
        }
        var stroke = hit.Point - lastRub;
        lastRub = hit.Point;
        if (PointOf(coat, hit) is not { } point)
            return;
        if (refStage == "spray")
            refPath.Add(point);
        else
            Sand(coat, point, tip, stroke);
    }

    void Sand(RefinishCoat coat, RefPt point, Vector2 tip, Vector3 stroke)
    {
        float build = Cleaning.Feel.scrubBuild;
        float amount = (0.07f + 0.1f * build) * MathF.Max(Cleaning.stampShare, 0.6f);
        if (refStage == "sand")
            coat.Stamp(point.wp, point.wn, point.perWorld * R * SAND_R, amount, cap: 0.5f);
        else
            RubDrips(coat, tip, amount);
        Cleaning.Sounds.SandRub((0.4f + 0.5f * build) / 0.9f, tip);

        if (Now - lastDust <= 0.05f || stroke.LengthSquared() <= 1e-7f || (refStage == "sand" && coat.LevelAt(point.wp, point.wn) >= 0.49f))
            return;
        lastDust = Now;
        WorldFx.SandDust(point.world, stroke, 0.16f * R, coat.tint, build);
    }

    static RayHit? FirstOn(Part part, List<RayHit> hits) =>
        hits.First(part, static (hit, part) => part.colliders.Contains(hit.Collider));

    RefPt? PointOf(RefinishCoat coat, in RayHit hit) => coat.WearAt(hit, out var wp, out var wn, out float perWorld)
        ? new RefPt(wp, wn, hit.Point, level.NormalToCamera(hit), perWorld)
        : null;

    /// <summary>What of the bench part lies under a stage point.</summary>
    RefPt? SprayPoint(RefinishCoat coat, Vector2 at)
    {
        world.PickShared(at.X, at.Y, out var hits);
        return FirstOn(level.RepairBench.benchPart!, hits) is { } hit ? PointOf(coat, hit) : null;
    }

    void TickCan(RefinishCoat coat, float dt)
    {
        if (Tool == "spraycan" && Cleaning.CleanRig is { } can)
            Shake(can.inner, dt);
        if (On && refStage == "spray" && level.Hands.toolHeld && level.Hands.scrubMode && Now >= refSprayFrom)
            SprayTick(coat, dt);
        refPath.Clear();
        refHissing &= level.Hands.toolHeld;
    }

    void Shake(Node can, float dt)
    {
        if (refShake <= 0 || !level.Hands.toolHeld)
        {
            can.LocalPosition = Vector3.Zero;
            return;
        }
        refShake = MathF.Max(0, refShake - dt);
        var (angle, left) = ((refShakeLen - refShake) * 8.5f * MathF.Tau, refShake / refShakeLen);
        can.LocalPosition = Vector3.Up * MathF.Sqrt(left) * MathF.Sin(angle) * 0.45f;
        can.LocalRotation *= Maths.Euler(left * MathF.Sin(angle + 0.6f) * 9, 0, 0);
    }

    void SprayTick(RefinishCoat coat, float dt)
    {
        float sprayed = Now - refSprayFrom;
        if (refPath.Count == 0 && SprayPoint(coat, Cleaning.lastTip) is { } under)
            refPath.Add(under);
        float paint = Maths.Lerp(0.7f, 1, sprayed / 0.35f) * SPRAY_RATE * dt;
        foreach (var point in refPath)
            coat.Stamp(point.wp, point.wn, point.perWorld * R * SPRAY_R, paint / refPath.Count, cap: 1);

        RefPt? last = refPath.Count > 0 ? refPath[^1] : null;
        Hiss(sprayed, onPart: last != null);
        if (Now - refLastFx > 0.035f)
        {
            refLastFx = Now;
            var target = last?.world ?? Cleaning.CleanRig?.outer.Position ?? Cleaning.Pose.brushTarget;
            WorldFx.Aerosol(target, CanNose, R * SPRAY_R * 1.15f, coat.tint, Maths.Clamp01(sprayed / 0.6f));
        }

        if (last is not { } spot || Vector2.Distance(Cleaning.lastTip, refStillXY) > StillWithin)
        {
            (refStillXY, refStillAt) = (Cleaning.lastTip, Now);
        }
        else if (Now - refStillAt > 1 && LiveDrips < MAX_DRIPS && coat.LevelAt(spot.wp, spot.wn) > 0.97f)
        {
            MakeDrip(spot, coat);
            refStillAt = Now + 0.6f;
        }
    }

    /// <summary>The pitch sinks as the can cools.</summary>
    void Hiss(float sprayed, bool onPart)
    {
        if (refHissing && Now - refHissAt <= 0.15f)
            return;
        float pitch = Maths.Lerp(1.05f, 0.95f, sprayed / 3.5f) + Chance.Between(-0.02f, 0.02f);
        if (refHissing)
            GameAudio.Play(RubSounds.Or("aerosol", "spray"), onPart ? 1 : 0.76f, pitch);
        else
            GameAudio.Play(RubSounds.Or("aerosol_on", "air_on"), 1);
        (refHissing, refHissAt) = (true, Now);
    }
}
