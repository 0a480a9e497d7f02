namespace Velmora.Bench;

/// <summary>
/// The screwdriver. Callers set where it should be (docked, in the hand, on a screw, levering) and it eases there. Its tip is at
/// <see cref="root"/>, and its handle points along the model's up axis.
/// </summary>
public sealed class DriverTool
{
    public const float WiggleT = 1.2f, ShakeOne = 0.55f;

    /// <summary>Seconds for which a hand still reaches for it where it was let go.</summary>
    const float ReachedForInFlight = 0.3f;

    /// <summary>Seconds of waiting before the first wiggle, and between wiggles.</summary>
    const float WiggleAfter = 12, WiggleEvery = 9;

    /// <summary>How it lies in its slot: slanting, the handle a little raised.</summary>
    static readonly Vector3 DockAxis = new(-0.61913383f, 0.099860296f, 0.7789102f);

    public readonly Node root, model, spinner;
    readonly BenchWorld world;

    public Vector3 pos, aimPos;
    public Quaternion quat = Quaternion.Identity, aimQuat = Quaternion.Identity;

    /// <summary>Its length in the world.</summary>
    public float len = 1;

    /// <summary>It is in the hand, on a screw or levering.</summary>
    public bool held;

    /// <summary>A screw is due: after a while the tool calls for attention.</summary>
    public bool nudge;

    float spin, spinSpeed;
    float grow = 1, pop, idle;
    float shakeLeft, shakeLen;
    bool placed;

    /// <summary>Where it set out for its slot, and for how many seconds it has been on its way or there.</summary>
    (Vector3 tip, Vector3 end) leftFrom;
    float sinceLetGo = float.PositiveInfinity, sinceInHand = float.PositiveInfinity;

    /// <param name="asset">Its pieces are the children of the node that has most of them.</param>
    public DriverTool(BenchWorld world, Node? asset, Node? parent)
    {
        this.world = world;
        root = new Node("Screwdriver", parent) { Active = false };
        model = new Node("model", root);
        spinner = new Node("spinner", model);
        if (asset?.Tree().MaxBy(node => node.Children.Count) is not { Children.Count: >= 8 } pieces)
            return;

        foreach (var piece in pieces.Children.Reverse())
            piece.Clone(spinner);
        foreach (var renderer in root.AllUnder<MeshRenderer>(inactiveToo: true))
            (renderer.Shadows, renderer.ReceivesShadows) = (ShadowCasting.On, true);
    }

    /// <summary>Shown again, it appears at its target instead of flying there.</summary>
    public bool Shown
    {
        get => root.Active;
        set
        {
            placed &= root.Active;
            root.Active = value;
        }
    }

    /// <summary>A hand let it go a moment ago, and may reach for it again. What works or flies home by itself is in nobody's way.</summary>
    public bool JustLeft => sinceInHand < ReachedForInFlight;

    public bool Shaking => shakeLeft > 0;
    public bool Wiggling => Shown && idle > WiggleAfter && WigglePhase < WiggleT + 0.1f;

    /// <summary>How high its tip floats in the hand.</summary>
    public float HoverHeight => 0.12f * len;

    float WigglePhase => (idle - WiggleAfter) % WiggleEvery;

    /// <summary>A point of the tool in the world: 0 is the tip, 1 the end of the handle.</summary>
    public Vector3 AlongTool(float k) => root.Position + model.Rotation * new Vector3(0, len * k, 0);

    /// <summary>Where it lies when docked, from its tip to its handle's end; null when the stage has no slot.</summary>
    public (Vector3 start, Vector3 end, Vector3 axis, float length)? DockLine()
    {
        if (world.boosterSlots is not [var (centre, size), ..])
            return null;
        float length = 2 * size * BenchWorld.DriverScale;
        var start = centre + new Vector3(0.15f * size, 0.09f * length, -0.3f * size) - 0.55f * length * DockAxis;
        return (start, start + length * DockAxis, DockAxis, length);
    }

    public void Dock()
    {
        if (DockLine() is not var (start, _, axis, length))
            return;
        if (held)
            (leftFrom, sinceLetGo) = ((AlongTool(0), AlongTool(1)), 0);
        len = length;
        Aim(start, axis, spinning: 0);
        held = false;
    }

    /// <summary>Hovers over a point, leaning towards the player and to the right, as a right hand holds it.</summary>
    public void Hand(Vector3 at)
    {
        var camera = world.cam.Node;
        var towards = ((camera.Position - at) with { Y = 0 }).Normalised;
        var right = (camera.Right with { Y = 0 }).Normalised;
        Aim(at + new Vector3(0, HoverHeight, 0), 0.7f * towards + 0.45f * right + 0.55f * Vector3.Up, spinning: 0);
    }

    public void OnScrew(Vector3 at, Vector3 axis, float turning) => Aim(at, axis, 16 * turning);

    public void Lever(Vector3 at, Vector3 axis) => Aim(at, axis, spinning: 0);

    void Aim(Vector3 at, Vector3 axis, float spinning)
    {
        aimPos = at;
        aimQuat = FaceCam(axis);
        spinSpeed = spinning;
        held = true;
    }

    /// <summary>The turn that lays the tool along an axis with its face to the camera.</summary>
    public Quaternion FaceCam(Vector3 axis)
    {
        var view = Maths.ProjectOnPlane((world.cam.Node.Position - aimPos).Normalised, axis.Normalised);
        return Maths.LookRotation(view.LengthSquared() < 1e-6f ? Vector3.Forward : view, axis.Normalised);
    }

    public void LeaveHand() => sinceInHand = 0;

    /// <summary>It pops as it is picked up.</summary>
    public void Grab() => pop = 1;

    public void Shake(int times)
    {
        if (Shown && !held && !Shaking)
            shakeLeft = shakeLen = Math.Max(1, times) * ShakeOne;
    }

    /// <summary>Whether a finger at this stage point takes it.</summary>
    public bool Hit(float x, float y) => TipTakenBy(new Vector2(x, y)) != null;

    /// <summary>The same at its slot, to which it is on its way if it isn't there.</summary>
    public bool HitInSlot(float x, float y) =>
        Shown && (DockLine() is var (tip, end, _, _) ? Takes(new Vector2(x, y), tip, end) : !held && Hit(x, y));

    /// <summary>
    /// Where its tip showed to a finger that takes it here; null for one that misses. Whoever reaches for the tool as it flies home
    /// presses where it was a moment ago, or somewhere on its way.
    /// </summary>
    public Vector2? TipTakenBy(Vector2 finger)
    {
        const int Steps = 6;
        if (!Shown)
            return null;
        var (tip, end) = (AlongTool(0), AlongTool(1));
        if (Takes(finger, tip, end))
            return world.Project(tip);
        if (DockLine() is var (slotTip, slotEnd, _, _) && Takes(finger, slotTip, slotEnd))
            return world.Project(slotTip);
        for (int step = 1; step <= Steps && !held && sinceLetGo < ReachedForInFlight; step++)
        {
            float back = step / (float)Steps;
            var (tipThen, endThen) = (Vector3.Lerp(tip, leftFrom.tip, back), Vector3.Lerp(end, leftFrom.end, back));
            if (Takes(finger, tipThen, endThen))
                return world.Project(tipThen);
        }
        return null;
    }

    /// <summary>A cursor that misses it by more than a hand trembles means the mat, unless it still flies home.</summary>
    bool Takes(Vector2 finger, Vector3 tip, Vector3 end)
    {
        const float FingerReach = 34, CursorReach = 22;
        float reach = Input.ByMouse && !held && sinceLetGo >= ReachedForInFlight ? CursorReach : FingerReach;
        var from = world.Project(Vector3.Lerp(tip, end, 0.15f));
        var shaft = world.Project(Vector3.Lerp(tip, end, 0.95f)) - from;
        float along = Maths.Clamp01(Vector2.Dot(finger - from, shaft) / MathF.Max(1, shaft.LengthSquared()));
        return Vector2.Distance(finger - from, along * shaft) < reach;
    }

    public void Tick(float dt)
    {
        if (!Shown)
            return;
        idle = held || !nudge ? 0 : idle + dt;
        sinceLetGo += dt;
        sinceInHand += dt;
        float share = placed ? 1 - MathF.Exp(-20 * dt) : 1;
        placed = true;
        root.Position = pos = Maths.Lerp(pos, aimPos, share);
        model.Rotation = quat = Maths.Slerp(quat, aimQuat, share);
        CallForAttention(dt);

        grow += (1 - MathF.Exp(-14 * dt)) * ((held ? 1.08f : 1) - grow);
        pop = MathF.Max(0, pop - dt / 0.22f);
        model.LocalScale = new Vector3(len * grow * (1 + 0.1f * MathF.Sin(pop * MathF.PI)));
        spin = (spin + spinSpeed * dt) % MathF.Tau;
        spinner.LocalRotation = Maths.AngleAxis(-spin * Maths.RadToDeg, Vector3.Up);
    }

    void CallForAttention(float dt)
    {
        if (idle > WiggleAfter && WigglePhase < WiggleT)
        {
            var (sway, swell) = Beat(WigglePhase / WiggleT);
            Rock(-0.06f * sway * swell, 0.03f * swell);
        }
        if (Shaking && !held)
        {
            shakeLeft = MathF.Max(0, shakeLeft - dt);
            var (sway, swell) = Beat((shakeLen - shakeLeft) % ShakeOne / ShakeOne);
            Rock(0.07f * sway, 0.022f * swell);
        }
    }

    /// <summary>Two sways to and fro that swell and fade within one beat.</summary>
    static (float sway, float swell) Beat(float share) =>
        (MathF.Sin(share * MathF.PI) * MathF.Sin(4 * share * MathF.PI), MathF.Sin(share * MathF.PI));

    void Rock(float radians, float lift)
    {
        model.LocalRotation *= Maths.AngleAxis(radians * Maths.RadToDeg, Vector3.Forward);
        root.Position += Vector3.Up * lift * len;
    }
}
