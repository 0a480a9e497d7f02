/*
 * Turns the parts of a device into flights: a direction, a number of steps, a length of step and a
 * delay for each, kept in its ExPart, with the shared times and camera values written to the
 * ExplodeCurves. The constructor's order matters, since the layers lead to the base, the base to
 * the middle and the axis, and these to the tilt, the frame and the travel. After it comes either
 * Solve, which searches for a layout with fewer clips, or Follow, which takes a ready plan, and
 * both use Conclude to settle the times.
 */
using static Velmora.Bench.ExplodeCurves;

namespace Velmora.Bench;

/// <summary>One run of the exploded view's planner. This file lays the parts out: who flies, which way, how far and when.</summary>
public sealed partial class ExplodeState
{
    const float EX_TILT = 55, EX_WIDEN = 1.25f, EX_TRAVEL_K = 0.45f, EX_SCREW_K = 0.5f, EX_OPEN_K = 0.4f;
    const float EX_STAGGER = 0.035f, EX_CASCADE_MAX = 0.2f, EX_BEAT = 0.3f, EX_CLICK = 0.4f;

    /// <summary>A flight overshoots its travel by about this much.</summary>
    const float EX_OVER_K = 1.14f;

    public readonly List<ExPart> list;

    /// <summary>The base, which the device turns about.</summary>
    public readonly ExPart? core;

    readonly Level level;
    readonly ExplodeCurves view;
    readonly LevelPlan.Finale fc;
    readonly Dictionary<Part, int> layer = [];
    readonly float R;
    readonly int maxL;
    readonly Vector3 mid, explodeAxis;

    /// <summary>
    /// halfHeight and halfWidth are half of what the camera sees at the device's distance, offX and
    /// offY where the device's middle lies in that. hi is the longest step that is tried, cap the
    /// one that the parts share.
    /// </summary>
    float halfHeight, halfWidth, widen, turnAbs, offX, offY, hi, cap, stagger;

    public ExplodeState(Level level, ExplodeCurves view, LevelPlan.Finale fc)
    {
        (this.level, this.view, this.fc, R) = (level, view, fc, level.Finale.DevR);
        list = [.. level.parts.Where(TakesPart).Select(part => new ExPart(part, fc.parts?.FindLast(entry => entry?.id == part.Id)))];
        foreach (var e in list)
            maxL = Math.Max(maxL, e.lay = Layer(e.p, 0));

        // A name that isn't found falls back on the largest part of the deepest layer that is no
        // screw; "-" asks for no base.
        core = Named(fc.basePart) ?? (fc.basePart == "-" ? null : list.Where(e => !e.screw && e.lay == maxL).MaxBy(e => e.Size));
        view.exPivot = mid = (core?.bounds ?? WorldFx.BoundsOf(level.device)).Centre;
        explodeAxis = ChooseAxis();
        view.exTiltW = Tilt();
        // Unlike the base, a name that isn't found leaves nothing to click last.
        last = fc.last != null ? Named(fc.last) : list.Where(MayClickLast).MaxBy(e => e.Size);
        Frame();
        ShareOutTravel();
    }

    /// <summary>The part that clicks back after all others, followed by its screws.</summary>
    public ExPart? last { get; private set; }

    /// <summary>The parts that glow at the snap.</summary>
    public IEnumerable<Part> Largest => list.Where(e => !e.screw).OrderByDescending(e => e.Size).Take(6).Select(e => e.p);

    /// <summary>From the camera to the lifted device.</summary>
    public float Distance => Vector3.Distance(level.world.cam.Node.Position, mid) - view.exLift;

    bool TakesPart(Part part) => part is { obj.Alive: true, inDevice: true, busy: false, obj.ActiveInScene: true }
        && part.obj.Parent == level.inner;

    ExPart? Named(string? id) => list.Find(e => e.p.Id == id);

    List<Part> Needs(Part part) => level.Order.needs.GetValueOrDefault(part) ?? [];

    /// <summary>
    /// A screw that needs nothing is in layer 0, a cover that needs the screw in 1, a board that
    /// needs the cover in 2. The depth limit ends a ring of needs, which would otherwise never
    /// return.
    /// </summary>
    int Layer(Part part, int depth)
    {
        if (layer.TryGetValue(part, out int known))
            return known;
        return depth > 64 ? 0
            : layer[part] = Needs(part).Where(need => need != part).Select(need => 1 + Layer(need, depth + 1)).DefaultIfEmpty().Max();
    }

    static Vector3? PlannedDir(ExPart e) => ExDir(e.cfg.dir) is var dir && dir.LengthSquared() > 0.0001f ? dir : null;

    static Vector3? OwnDir(ExPart e) => e.p.outDir.LengthSquared() > 0.5f ? e.p.outDir : null;

    Vector3 OutW(ExPart e) =>
        ((PlannedDir(e) ?? OwnDir(e)) is { } dir ? level.inner.DirectionToWorld(dir) : e.bounds.Centre - mid).Normalised;

    bool MayClickLast(ExPart e) => !e.screw && e != core && !e.cfg.home && e.Size > 0.2f * R && Needs(e.p).TrueForAll(need => need.screw)
        && Vector3.Dot(OutW(e), view.exToCam) > 0.35f;

    Vector3 ChooseAxis()
    {
        // Without a given axis, large parts weigh more. Two of one size that fly opposite ways
        // cancel out, and a sum of nothing leaves the direction to the camera.
        var axis = ExDir(fc.axis) is var given && given != Vector3.Zero
            ? level.inner.DirectionToWorld(given)
            : list.Where(e => !e.screw && e != core).Aggregate(Vector3.Zero, (sum, e) => sum + OutW(e) * e.Size);
        return axis.LengthSquared() > 1e-6f ? axis.Normalised : view.exToCam;
    }

    Quaternion Tilt()
    {
        if (ExDir(fc.aim) is var aim && aim != Vector3.Zero)
            return Maths.FromTo(explodeAxis, view.exCamRight * aim.X + view.exCamUp * aim.Y + view.exToCam * aim.Z);
        var (sin, cos) = MathF.SinCos(Maths.Clamp(fc.tilt ?? EX_TILT, 0, 89) * Maths.DegToRad);
        return Maths.RotateTowards(Quaternion.Identity, Maths.FromTo(explodeAxis, view.exToCam * cos + view.exCamUp * sin), 60);
    }

    Vector3 ToCam(Vector3 w) => new(Vector3.Dot(w, view.exCamRight), Vector3.Dot(w, view.exCamUp), Vector3.Dot(w, view.exToCam));

    /// <summary>
    /// A half size has no sign, so it can't go through ToCam: half (1, 2, 0) along (0.6, -0.8, 0)
    /// reaches 2.2, not -1.
    /// </summary>
    Vector3 HalfCam(Vector3 h) => new(Along(h, view.exCamRight), Along(h, view.exCamUp), Along(h, view.exToCam));

    /// <summary>How far a box of this half size reaches along a direction.</summary>
    static float Along(Vector3 half, Vector3 way) => Vector3.Dot(half, Vector3.Abs(way));

    static Vector3 Turned(Vector3 half, Quaternion turn) =>
        new Bounds(-half, half).Transformed(Matrix4x4.CreateFromQuaternion(turn)).Extents;

    void Frame()
    {
        var cam = level.world.cam;
        halfHeight = Distance * MathF.Tan(view.exFov0 / 2 * Maths.DegToRad);
        halfWidth = halfHeight * cam.Aspect;
        widen = Maths.Clamp(fc.widen > 0 ? fc.widen : EX_WIDEN, 1, 1.6f);
        if (cam.Aspect < 1)
            widen = MathF.Min(1.6f * widen, 2.4f);
        turnAbs = MathF.Abs(view.exYaw) + MathF.Min(MathF.Abs(view.exTurn), 360);
        var offset = ToCam(mid - cam.Node.Position);
        (offX, offY) = (offset.X, offset.Y);
    }

    /// <summary>How far from the middle of the frame a box gets, sideways, while the device turns.</summary>
    float Reach(Vector3 at, Vector3 half)
    {
        if (turnAbs >= 180)
            return MathF.Max(half.X, half.Z) + at.XZ.Length() + MathF.Abs(offX);
        float most = 0;
        for (float degrees = 0; degrees <= turnAbs + 0.1f; degrees += 10)
        {
            var (sin, cos) = MathF.SinCos(degrees * Maths.DegToRad);
            most = MathF.Max(most, cos * half.X + sin * half.Z + MathF.Abs(offX) + MathF.Abs(at.X * cos) + MathF.Abs(at.Z * sin));
        }
        return most;
    }

    /// <summary>
    /// With steps of this length the part stays in the frame, or sticks out no further than it does at home. On a wide stage the
    /// camera makes room (<see cref="KeepOnStage"/>).
    /// </summary>
    bool FitsOne(ExPart e, float step)
    {
        if (!level.world.Narrow)
            return true;
        // The overshoot is in it, since a part that fits at the end of its flight could still
        // leave the frame at the peak.
        var end = e.homeC + e.dirC * e.steps * step * EX_OVER_K;
        return Within(Reach(end, e.half), Reach(e.homeC, e.half), 0.82f * halfWidth)
            && Within(end.Y + offY + e.half.Y, e.homeC.Y + offY + e.half.Y, 0.74f * halfHeight)
            && Within(e.half.Y - offY - end.Y, e.half.Y - offY - e.homeC.Y, 0.66f * halfHeight);

        // With a room of 1 and widen 1.25 a part may reach 1.25; one that reaches 1.4 at home may
        // stay at 1.4.
        bool Within(float reach, float atHome, float room) => reach <= MathF.Max(room * widen, atHome + 0.0001f);
    }

    float LongestStep(ExPart e)
    {
        if (FitsOne(e, hi))
            return hi;
        // A step of fits is known to fit, for at 0 the part is at home, and one of fails is known
        // not to. After 16 halvings they are hi / 65536 apart, and the side that fits is returned.
        var (fits, fails) = (0f, hi);
        for (int halving = 0; halving < 16; halving++)
        {
            float step = (fits + fails) / 2;
            (fits, fails) = FitsOne(e, step) ? (step, fails) : (fits, step);
        }
        return fits;
    }

    Vector3 FlightOf(ExPart e) => e == core && PlannedDir(e) == null ? -explodeAxis : OutW(e);

    /// <summary>All parts share one length of step; one that can hardly move doesn't shorten it for the others.</summary>
    void ShareOutTravel()
    {
        // With R = 1, no spread given and layers 0 to 2, a step is 0.5 at most, so the 3 steps of
        // an outermost part make 1.5.
        hi = (fc.spread > 0 ? fc.spread : 1) * 1.5f * R / (maxL + 1);
        foreach (var e in list)
        {
            float steps = e == core ? fc.baseOut ?? 0.8f : maxL - e.lay + 1 + (e.screw ? 0.4f : 0);
            e.steps = e.cfg.home ? 0 : MathF.Max(0, steps + e.cfg.push) * (e.cfg.scale > 0 ? e.cfg.scale : 1);
            e.dirC = ToCam(view.exTiltW * FlightOf(e));
            e.homeC = ToCam(view.exTiltW * (e.bounds.Centre - mid));
            e.half = HalfCam(Turned(e.bounds.Extents, view.exTiltW)) + new Vector3(0.03f * e.bounds.Extents.Length());
            e.own = LongestStep(e);
        }

        // With hi 0.5, a part that manages 0.4 shortens the step for all, while one that manages
        // 0.2 shortens only its own, in the next loop.
        cap = list.Where(e => e.steps > 0 && e.own >= 0.6f * hi).Select(e => e.own).Append(hi).Min();
        // The stagger makes the deepest layer wait 0.2 s at most: with maxL 8 it is 0.025 s for
        // each layer in place of 0.035.
        stagger = Maths.Clamp(fc.stagger ?? EX_STAGGER, 0, maxL > 0 ? EX_CASCADE_MAX / maxL : float.MaxValue);
        foreach (var e in list)
        {
            e.eff = MathF.Min(cap, e.own) * (fc.near > 0 ? fc.near : EX_TRAVEL_K) * (e.screw ? EX_SCREW_K : 1);
            e.delay = UsualDelay(e);
            e.slot0 = level.inner.VectorToLocal(FlightOf(e) * e.steps * e.eff);
        }
    }

    /// <summary>
    /// ToPlan leaves out the parts that keep to this at full scale, and Follow lets them keep it.
    /// </summary>
    float UsualDelay(ExPart e) => stagger * e.lay + e.cfg.delay;

    IEnumerable<ExPart> LastScrews => last == null ? [] : list.Where(e => e.screw && Needs(last.p).Contains(e.p));

    void Timeline()
    {
        view.exDmax = list.Select(e => e.delay).DefaultIfEmpty().Max();
        view.exBackAt = view.exDmax + EX_POP_AT + EX_OUT + view.exHold + (last == null ? 0.5f : 0);
        // exBackAt holds exDmax already, so the longest delay counts once for leaving and once
        // more for coming back.
        float restHome = view.exSnapAt = view.exDmax + view.exBackAt + EX_BACK;
        list.ForEach(e => e.clickAt = -1);
        if (last == null)
            return;
        (last.clickAt, last.clickLen) = (restHome + EX_BEAT, EX_CLICK);
        // Counted from restHome, the last part clicks from 0.3 to 0.7 s; of three screws the third
        // starts at 0.78 and ends at 0.93.
        foreach (var (k, screw) in LastScrews.Index())
            (screw.clickAt, screw.clickLen) = (restHome + EX_BEAT + EX_CLICK + 0.04f * k, 0.15f);
        view.exSnapAt = list.Where(e => e.clickAt >= 0).Max(e => e.clickAt + e.clickLen);
    }

    /// <summary>Settles the times for good, and opens the camera by a part of what the layout would need.</summary>
    void Conclude()
    {
        // A part that ended up without travel has nothing to click. This comes before Timeline,
        // which then drops the clicks and lengthens the hold by 0.5 s.
        if (last?.Travel <= 0)
            last = null;
        Timeline();
        float need = 0;
        foreach (var e in list)
        {
            var end = e.homeC + e.dirC * e.Travel;
            need = MathF.Max(need, 1.04f * MathF.Max(Reach(end, e.half) / halfWidth, (MathF.Abs(end.Y + offY) + e.half.Y) / halfHeight));
        }
        // A need of 1.5 with widen 1.25 counts as 1.25 and opens the view by 1 + 0.4 * 0.25 = 1.1.
        view.exFovOpen = Widened(view.exFov0, 1 + EX_OPEN_K * (Maths.Clamp(need, 1, widen) - 1));
    }

    /// <summary>Takes delays, scales and the desk lift from a plan that was worked out beforehand.</summary>
    public void Follow(FinalePlans.Plan plan)
    {
        foreach (var e in list)
        {
            if (plan.parts?.GetValueOrDefault(e.p.Id) is [var delay, var scale, ..])
                (e.delay, e.scale) = (delay, scale);
            SetHinge(e, e.bounds.Transformed(level.inner.WorldToLocal));
        }
        Conclude();
        (view.exTable, view.exTableRise, view.exTableFall) = (plan.table * R, plan.rise, plan.fall);
    }

    /// <summary>
    /// The text is an axis, a colon and degrees. The pivot counts in half sizes of the box: 0 is
    /// its middle, 1 its face. Without a usable axis or angle the part stays unhinged.
    /// </summary>
    static void SetHinge(ExPart e, Bounds box)
    {
        int colon = e.cfg.hinge?.LastIndexOf(':') ?? -1;
        if (colon < 0)
            return;
        var (axis, degrees) = (ExDir(e.cfg.hinge![..colon]).Normalised, Number(e.cfg.hinge[(colon + 1)..]));
        if (axis != Vector3.Zero && MathF.Abs(degrees) > 0.1f)
            (e.hingeAxis, e.hingeDeg, e.hingePivot) = (axis, degrees, box.Centre + box.Extents * ExDir(e.cfg.pivot));
    }
}
