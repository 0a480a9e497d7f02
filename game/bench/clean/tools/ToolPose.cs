namespace Velmora.Bench;

/// <summary>
/// Where the tool is: it pops in, waits, flies after the hand with its own weight, keeps out of the part and turns with
/// the stroke.
/// </summary>
public sealed class ToolPose(Level level) : CleaningTopic(level)
{
    const float PopSeconds = 0.28f, PaintBrushSize = 0.3f;

    /// <summary>Seconds for which the tool stays at the work after it was last put there.</summary>
    const float Lingers = 0.3f;

    /// <summary>A waiting tool's lean, and the stage units between its body and the dock.</summary>
    const float REST_TILT = 0.45f, RestGap = 8;

    /// <summary>Where a tool's clearance is probed.</summary>
    static readonly Vector2[] ClearOffsets =
        [new(0, 0), new(1, 0), new(-1, 0), new(0, 1), new(0, -1), new(0.7f, 0.7f), new(-0.7f, 0.7f), new(0.7f, -0.7f), new(-0.7f, -0.7f)];

    readonly float BRUSH_TURN = Level.ArgF("-brushturn", 18);

    /// <summary>Wiping touches a second of a moving tool.</summary>
    readonly float TOUCH_RATE = Level.ArgF("-touchrate", 30);

    readonly List<MeshCollider> clearCols = [];

    /// <summary>The stage point that the target was found for.</summary>
    Vector2 aim;

    /// <summary>The tool's smoothed speed, in the device files' space.</summary>
    Vector3 brushVel;
    float toolPop = 1;

    double toolMoveAt;

    /// <summary>Where the hand let go of the tool, until it is back at its place.</summary>
    Vector2? letGoAt;

    public Vector3 brushTarget { get; private set; }

    /// <summary>Seconds for which the tool still follows its target.</summary>
    public float brushActive { get; private set; }

    /// <summary>
    /// How the tool is turned while it wipes. Where the drawn one is still on its way to the hand, it lies across the stroke already, or
    /// the hand's first strokes would leave streaks.
    /// </summary>
    public Quaternion TurnAtWork(ToolRig rig)
    {
        const float Behind = 24;
        var stroke = Cleaning.stroke;
        // Under a finger the tool is lifted over what is in its way, which isn't being late.
        var drawn = Input.ByMouse ? rig.outer.Position : rig.outer.Position with { Y = brushTarget.Y };
        bool isBehind = Vector2.Distance(world.Project(drawn), Cleaning.lastTip) > Behind;
        return isBehind && stroke != default && !MotionOf(rig).KeepsHeading
            ? ToolRig.Euler3(0, MathF.Atan2(stroke.X, stroke.Y), 0) : rig.outer.Rotation;
    }

    /// <summary>Of one of its units, in the world, however far it has popped in.</summary>
    public float SizeAtWork(ToolRig rig) => Cleaning.Stamps.ToolSizeK(rig) * ToolKind.Unit * R;

    /// <summary>Half the width of the paint brush's hair where it touches the work, in the world, however far it has popped in; 0 without a brush.</summary>
    public float PaintHeadHalf => (Cleaning.Tools.paintT?.hairHalf ?? 0) * PaintBrushSize * R;

    /// <summary>The share of its size to which the tool has popped in.</summary>
    float Grown => 0.2f + 0.8f * Ease.OutCubic(toolPop);

    /// <summary>The rig that is out, or would be.</summary>
    public ToolRig? RigNow => level.phase == Phase.Style ? Cleaning.Tools.paintT : Cleaning.CleanRig;

    /// <summary>Where the tool is on the stage, once it is there to be taken.</summary>
    public Vector2? ToolScreen() => RigNow is { visible: true } rig && toolPop >= 1 ? world.Project(rig.outer.Position) : null;

    /// <summary>
    /// The tool flies back from where the hand let go of it. Who goes on at once presses there, somewhere on its way, or already where
    /// it will lie.
    /// </summary>
    public bool TakesInFlight(Vector2 at, float within)
    {
        if (RigNow is not { visible: true } rig || level.Hands.toolHeld || letGoAt is not { } from)
            return false;
        var way = world.Project(rig.outer.Position) - from;
        float along = Maths.Clamp01(Vector2.Dot(at - from, way) / MathF.Max(way.LengthSquared(), 1));
        return Vector2.Distance(at, from + along * way) < within;
    }

    public bool FliesHome => letGoAt != null && !level.Hands.toolHeld;

    /// <summary>The hand has let go of the tool at a stage point.</summary>
    public void LetGo(Vector2 hand) => letGoAt = hand;

    /// <summary>How many wiping touches a move of this length is worth: a slow rub counts by its time, a fast one by its way.</summary>
    public float MoveTouches(float d)
    {
        float byTime = (float)Math.Min(Clock.UnscaledTime - toolMoveAt, 0.05) * TOUCH_RATE;
        toolMoveAt = Clock.UnscaledTime;
        return MathF.Max(byTime, d / 18 + byTime / 2);
    }

    /// <summary>Sends the tool to a stage point, just above what is there of a thing.</summary>
    /// <param name="hits">Of a pick at that point; null picks anew.</param>
    public void ToolOn(float x, float y, Node obj, List<RayHit>? hits)
    {
        var kind = level.phase == Phase.Style ? ToolKind.Paint : ToolKind.Of(Tool);
        if (hits == null)
            world.PickShared(x, y, out hits);
        (aim, brushActive) = (new Vector2(x, y), Lingers);
        if (hits.First(obj, static (hit, obj) => hit.Node.IsUnder(obj)) is { } touched)
        {
            var normal = level.NormalToCamera(touched);
            var away = kind.Blows ? Vector3.Lerp(normal, level.ToCamera(touched.Point), 0.75f).Normalised : normal;
            brushTarget = touched.Point + away * kind.Hover * R;
            return;
        }
        var box = WorldFx.BoundsOf(obj);
        brushTarget = world.GroundAt(x, y, (box.Size != Vector3.Zero ? box.Max.Y : level.RepairBench.Bench().Position.Y) + kind.Hover * R);
    }

    /// <summary>Sends the tool to a place in the world that was found for this stage point.</summary>
    public void ToolAt(Vector2 point, Vector3 target) => (aim, brushTarget, brushActive) = (point, target, Lingers);

    /// <summary>Follows the hand where no contact has just placed the tool.</summary>
    public void ToolFollow(float x, float y)
    {
        if (brushActive <= Lingers - 0.05f)
            (aim, brushTarget, brushActive) = (new Vector2(x, y), world.GroundAt(x, y, level.RepairBench.Bench().Position.Y), Lingers);
    }

    /// <summary>Lifts a point until a tool of that half size clears the thing under it.</summary>
    public Vector3 ToolClear(Vector3 t, Node obj, float half)
    {
        clearCols.Clear();
        obj.AddAllUnder(clearCols);
        float height = t.Y;
        foreach (var collider in clearCols)
        {
            if (!collider.Active)
                continue;
            foreach (var offset in ClearOffsets)
            {
                var above = t + new Vector3(offset.X * half, 2 * R, offset.Y * half / 2);
                if (collider.Cast(new Ray(above, Vector3.Down), out var hit, 4 * R))
                    height = MathF.Max(height, hit.Point.Y + 0.01f * R);
            }
        }
        return t with { Y = height };
    }

    /// <summary>The stage rectangle in which a finger takes the tool.</summary>
    public Rect ToolDrawn(ToolRig b)
    {
        var drawn = b.body.Where(shown => shown.Active).Select(shown => level.StageRectOf(shown.Bounds)).ToList();
        return drawn.Count == 0 ? default : drawn.Aggregate((all, one) => all.With(one)).Grown(10);
    }

    public void TickBrush(float dt)
    {
        bool painting = level.Styling.PaintLoaded();
        var rig = painting ? Cleaning.Tools.paintT : Cleaning.CleanRig;
        Cleaning.Tools.HideRigs(keep: rig);
        Cleaning.Cup.TickVacFill();
        if (rig == null)
            return;
        if (!painting && !Cleaning.On && !level.Refinishing.On)
        {
            if (rig.visible)
                Dissolve.Within(world.PixelsOf(rig.outer));
            rig.Show(false);
            return;
        }

        Grow(rig, painting, dt);
        if (!rig.visible)
            Appear(rig, painting);
        var before = rig.outer.Position;
        if (level.Hands.toolHeld)
            brushActive = MathF.Max(brushActive, 0.05f);
        if (brushActive > 0)
            Follow(rig, painting ? level.inner : level.RepairBench.benchPart?.obj, dt);
        else
            Float(rig, painting, dt);

        var moved = Maths.Mirror(rig.outer.Position - before);
        brushVel = Vector3.Lerp(brushVel, moved / MathF.Max(dt, 0.001f), Closing(10, dt));
        Head(rig, painting, dt);
        Bend(rig, painting, moved, dt);
    }

    void Grow(ToolRig rig, bool painting, float dt)
    {
        toolPop = MathF.Min((rig.visible ? toolPop : 0) + dt / PopSeconds, 1);
        float size = painting ? PaintBrushSize : Cleaning.Stamps.ToolSizeK(rig) * ToolKind.Unit;
        rig.outer.LocalScale = new Vector3(Grown * R * size);
        if (!painting)
            return;
        foreach (var hair in rig.tip)
        {
            foreach (var material in hair.Materials)
                material?.Set(LookIds.BaseColor, Colour.Hex(Styling.PAINTS[level.Styling.paintPick].hex));
        }
    }

    void Appear(ToolRig rig, bool painting)
    {
        const float Settled = 1;
        (brushVel, rig.strokeV, rig.strokeA) = (default, default, default);
        if (!level.Hands.toolHeld)
            brushActive = 0;
        if (!painting)
            rig.yaw = RestYaw(rig);
        rig.outer.Rotation = ToolRig.Euler3(0, rig.yaw, 0);
        // What it covers depends on its pose and its place: it is measured as it will lie, and once more there.
        for (int look = 0; look < 2; look++)
        {
            Bend(rig, painting, Vector3.Zero, Settled);
            rig.outer.Position = RestPoint(rig, painting);
        }
        rig.Show(true);
    }

    Vector3 RestPoint(ToolRig rig, bool painting)
    {
        var (dock, height) = (Dock.ui?.DockTop ?? world.h - 120, 0.75f * R + BenchWorld.DeskTop);
        if (painting)
            return Dock.ui is { CardBeside: true, CardRect: { } card } ? UnderCard(rig, card, height) : world.GroundAt(world.w - 84, dock - 14, height);
        var (now, body) = (world.Project(rig.outer.Position), GrownBody(rig));
        if (BesideMeter(body.Width) is { } beside)
        {
            beside += now - body.Centre;
            return world.GroundAt(beside.X, beside.Y, height);
        }
        // A skin may be large and lie askew: held up by the box round it, it would cover its part.
        float foot = rig.Kind == null ? now.Y + (rig.FootOnStage(world) - now.Y) / Grown : body.YMax;
        return world.GroundAt(now.X + world.w / 2 - body.Centre.X, now.Y + dock - RestGap - foot, height);
    }

    /// <summary>What the tool will cover of the stage when it has popped in: its place is free for all of it from the start.</summary>
    Rect GrownBody(ToolRig rig)
    {
        var (tip, body) = (world.Project(rig.outer.Position), level.StageRectOf(rig.BodyBox));
        return new Rect(tip + (body.Min - tip) / Grown, body.Size / Grown);
    }

    /// <summary>In a wide window the tool waits beside its meter: there it hides nothing of the part, and nobody begins a drag to turn that.</summary>
    Vector2? BesideMeter(float width)
    {
        const float Gap = 24;
        if (!world.Wide || Dock.ui is not { } dock)
            return null;
        // In a window of 4:3 the largest lies closer, or it would reach out of the picture.
        float middle = MathF.Min((world.w + DockMeter.Width + width) / 2 + Gap, world.w - width / 2);
        return new Vector2(middle, dock.MeterY + DockMeter.Height / 2);
    }

    /// <summary>The whole brush, tip and handle.</summary>
    Vector3 UnderCard(ToolRig rig, Rect card, float height)
    {
        const float Below = 76;
        var place = new Vector2(card.Centre.X, card.YMax + Below) + world.Project(rig.outer.Position) - GrownBody(rig).Centre;
        return world.GroundAt(place.X, place.Y, height);
    }

    float RestYaw(ToolRig rig) => (rig.Kind?.RestYaw ?? 0) + Cleaning.Skins.SkinRestYaw(rig);

    /// <summary>A skin moves like the plain tool that it names as its motion, or else like the sponge.</summary>
    ToolKind MotionOf(ToolRig rig) => rig.Kind
        ?? ToolKind.Of(Cleaning.Skins.skinNow?.motion is ("air" or "spray" or "vacuum" or "brush") and var like ? like : "sponge");

    void Follow(ToolRig rig, Node? obstacle, float dt)
    {
        brushActive -= dt;
        var target = brushTarget;
        if (obstacle != null)
            target = ToolClear(target, obstacle, rig.outer.LocalScale.X * (rig.Kind ?? ToolKind.Sponge).Clearance);
        // Lifting moves the tip up the screen, which only a finger hides.
        if (Input.ByMouse)
            target = world.GroundAt(aim.X, aim.Y, target.Y);
        rig.outer.Position = Vector3.Lerp(rig.outer.Position, target, Closing(MotionOf(rig).Follow, dt));
    }

    void Float(ToolRig rig, bool painting, float dt)
    {
        var bobbing = RestPoint(rig, painting) + Vector3.Up * 0.04f * R * MathF.Sin(2.4f * Now);
        rig.outer.Position = Vector3.Lerp(rig.outer.Position, bobbing, Closing(5, dt));
        if (Vector3.Distance(rig.outer.Position, bobbing) < 0.1f * R)
            letGoAt = null;
        if (!painting)
            rig.yaw += MathF.IEEERemainder(RestYaw(rig) - rig.yaw, MathF.Tau) * Closing(8, dt);
    }

    void Head(ToolRig rig, bool painting, float dt)
    {
        if (painting)
        {
            rig.yaw -= rig.yaw * Closing(8, dt);
        }
        else if (brushActive > 0 && brushVel.Length() > 0.4f * R && !MotionOf(rig).KeepsHeading)
        {
            // The tool may face either way along the stroke, so it never swings round at a reversal.
            float turn = MathF.IEEERemainder(MathF.Atan2(brushVel.X, brushVel.Z) - rig.yaw, MathF.PI);
            rig.yaw += turn * Closing(rig.Kind == ToolKind.Brush && !Cleaning.OldCleanFeel ? BRUSH_TURN : 8, dt);
        }
        rig.outer.Rotation = ToolRig.Euler3(0, rig.yaw, 0);
    }

    void Bend(ToolRig rig, bool painting, Vector3 moved, float dt)
    {
        var (working, radius) = (brushActive > 0, MathF.Max(R, 0.001f));
        var ownSpeed = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -rig.yaw) * brushVel / radius;
        if (painting)
        {
            PaintBrushPose.Step(rig, dt, working, moved / radius, ownSpeed);
            return;
        }
        var (lean, restTilt) = working ? (MathF.Min(0.05f * ownSpeed.Length(), 0.35f), 0f) : (0f, REST_TILT);
        Cleaning.Feel.CleanToolPose(rig, dt, lean, restTilt, ownSpeed);
        if (rig.Kind == null)
            Cleaning.Skins.SkinPose(rig, dt);
    }
}
