namespace Velmora.Bench;

/// <summary>
/// The crank ratchets round once, and a capsule hops out of the chute. Whoever clicks it opens it, and whoever then turns the wheel again
/// gets another; what was in the last one takes to the water.
/// </summary>
public sealed class GachaponShow(Level level) : DeviceShow(level)
{
    const float ClickEvery = 0.16f, CrankSeconds = 1, RollSeconds = 0.7f, HopSeconds = 0.6f, OpenSeconds = 3, Radius = 1.3f, Water = 8.12f, Sits = 2;
    const string CapsuleName = "show capsule", PrizesProp = "capsuletoys";

    static readonly int[] Shells = [0xFF8FBD, 0x7CC7F2, 0xF7B84B, 0x8FD694, 0xB79CED];

    /// <summary>What lies in the capsules, one after the other.</summary>
    static readonly string[] Prizes = ["duck", "whale", "crab"];

    /// <summary>Where each of them stays, beside the boat.</summary>
    static readonly Vector3[] Moorings = [new(-5.2f, Water, 7.9f), new(5.1f, Water, 8.2f), new(-7.2f, Water, 5.1f)];

    readonly Node?[] afloat = new Node?[Prizes.Length];
    Node? capsule, lid, prizes;
    Material? shell;
    int served;
    bool opened;

    public override IReadOnlyList<string> Playthings => opened ? ["helm"] : [CapsuleName, "helm"];

    public override string Spoked => "helm";

    public override void Prepare() => Props.Prepare(PrizesProp);

    public override float Touched(Part part)
    {
        if (part.Id != "helm" || capsule == null)
            return 0;
        if (!opened)
        {
            _ = Hop(capsule);
            return HopSeconds;
        }
        _ = Serve();
        return CrankSeconds + RollSeconds;
    }

    public override bool Played(float x, float y)
    {
        if (capsule == null || opened || !CapsuleAt(x, y))
            return false;
        opened = true;
        _ = Open(capsule);
        return true;
    }

    /// <summary>It lies before the device, and not behind it.</summary>
    bool CapsuleAt(float x, float y)
    {
        const float Beside = 8;
        var (middle, radius) = (capsule!.Position, Radius * capsule.WorldScale.X);
        var camera = world.cam.Node;
        float shown = Vector2.Distance(world.Project(middle), world.Project(middle + radius * camera.Right));
        return Vector2.Distance(world.Project(middle), new Vector2(x, y)) <= shown + Beside
            && !(level.Picking.DeviceHit(x, y) is var (_, point)
                && Vector3.Distance(camera.Position, point) < Vector3.Distance(camera.Position, middle) - 2 * radius);
    }

    protected override async TweenTask Play()
    {
        await Wait(0.3f);
        await Serve();
    }

    async TweenTask Serve()
    {
        if (opened && afloat[Lying] == null)
            _ = PutAfloat(Lying);
        for (int click = 0; click < 6; click++)
            Synth20.Noise(0.03f, 1500, 4, 0.14f, at: ClickEvery * click);
        await ShowTurn(ShowFind("crank"), 'y', 1, CrankSeconds, Maths.Smooth);

        Synth20.Noise(0.09f, 500, 1, 0.12f);
        var egg = capsule ??= Capsule();
        Close();
        shell!.Set(LookIds.BaseColor, Rgb(Shells[served++ % Shells.Length]));
        await ShowLoop(RollSeconds, (_, k, _) => Roll(egg, k));
        Synth20.Tune(0.1f, "triangle", 0.055f, 1.5f, 0, (79, 1), (84, 1), (88, 1), (91, 2));
        ShowSparkle(egg, 0xFFD1E6, 10, 0.4f);
    }

    /// <summary>The chute is taken: the capsule there asks to be opened first.</summary>
    async TweenTask Hop(Node egg)
    {
        var lies = egg.LocalPosition;
        Synth20.Noise(0.03f, 1500, 4, 0.14f);
        await ShowLoop(HopSeconds, (_, k, _) => egg.LocalPosition = lies + 1.5f * (1 - k) * MathF.Abs(float.SinPi(2 * k)) * Vector3.Up);
        ShowSparkle(egg, 0xFFD1E6, 10, 0.4f);
    }

    Node Capsule()
    {
        var made = new Node(CapsuleName, level.inner) { Layer = level.inner.Layer };
        shell = ShowMat(Rgb(Shells[0]), 0.35f, 0);
        lid = ShowPiece("top", ShowMeshes.Hemisphere(true), shell, made, Vector3.Zero, new Vector3(Radius));
        ShowPiece("bottom", ShowMeshes.Hemisphere(false), ShowMat(Rgb(0xFAF6EF), 0.35f, 0), made, Vector3.Zero, new Vector3(Radius));
        prizes = Props.Load(PrizesProp, made);
        return made;
    }

    /// <summary>The number of the prize in the capsule that lies there.</summary>
    int Lying => (served - 1) % Prizes.Length;

    static void Choose(Node? prizes, int chosen)
    {
        foreach (var (number, name) in Prizes.Index())
            prizes?.FindDeep(name)?.Active = number == chosen;
        prizes?.Active = true;
    }

    async TweenTask PutAfloat(int prize)
    {
        if (prizes == null || Props.Load(PrizesProp, level.inner) is not { } swimmer)
            return;
        afloat[prize] = swimmer;
        Choose(swimmer, prize);
        prizes.Active = false;
        var (from, size) = (level.inner.PointToLocal(prizes.Position), prizes.LocalScale.X);
        await ShowLoop(0.6f, (_, k, _) =>
        {
            swimmer.LocalPosition = Vector3.Lerp(from, Moorings[prize], k) + 3 * float.SinPi(k) * Vector3.Up;
            swimmer.LocalScale = new Vector3(float.Lerp(size, Sits, k));
            swimmer.LocalRotation = Maths.AngleAxis(360 * Maths.Smooth(k), Vector3.Up);
        });
    }

    /// <summary>The next one comes closed.</summary>
    void Close()
    {
        opened = false;
        (lid!.LocalPosition, lid.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        prizes?.Active = false;
    }

    /// <summary>Its lid hops off and stays leaning at its side; the prize comes up to be looked at, and then sits in it.</summary>
    async TweenTask Open(Node egg)
    {
        GameAudio.Play("pop");
        Choose(prizes, Lying);
        var (lay, mine) = (egg.LocalRotation, served);
        Synth20.Tune(0.09f, "triangle", 0.055f, 1.5f, 0.25f, (76, 1), (79, 1), (84, 1), (88, 1), (91, 2));
        _ = Wait(0.7f).Then(() => ShowSparkle(prizes, 0xFFF1B8, 16, 0.5f));
        await ShowLoop(OpenSeconds, (t, _, _) =>
        {
            // The next one has come already.
            if (served != mine)
                return;
            float off = Ease.OutCubic(Between(t, 0.2f, 0.7f));
            egg.LocalRotation = Maths.Slerp(lay, Quaternion.Identity, Maths.Smooth(Between(t, 0, 0.35f)));
            lid!.LocalPosition = new Vector3(-1.7f * off, 0.2f * off + 1.6f * float.SinPi(off), -0.9f * off);
            lid.LocalRotation = Maths.AngleAxis(110 * off, Vector3.Forward);
            float near = Maths.Smooth(Between(t, 0.3f, 0.9f)) - Maths.Smooth(Between(t, 2.4f, OpenSeconds));
            if (prizes != null)
                Present(prizes, egg, Between(t, 0.25f, 0.5f), near, t);
        });

        static float Between(float t, float from, float to) => Maths.Clamp01((t - from) / (to - from));
    }

    /// <param name="grown">From nothing to the size at which it sits in its half.</param>
    /// <param name="near">How far it has come up to the player.</param>
    void Present(Node prize, Node egg, float grown, float near, float t)
    {
        // It stands before the boat, and above its rim.
        const float Shown = 5.6f, Way = 13, Lift = 1.6f;
        var toPlayer = egg.DirectionToLocal(level.ToCamera(egg.Position)).Normalised;
        prize.LocalPosition = near * (Way * toPlayer + Lift * Vector3.Up);
        prize.LocalScale = new Vector3(MathF.Max(grown * float.Lerp(Sits, Shown, near), 0.01f));
        prize.LocalRotation = Maths.AngleAxis(360 * (1 - Maths.Smooth(Maths.Clamp01(t / 1.4f))) + 14 * near * MathF.Sin(3 * t), Vector3.Up);
    }

    static void Roll(Node capsule, float k)
    {
        float gone = Ease.OutCubic(k);
        capsule.LocalPosition = new Vector3(0, 9.4f + 2.2f * float.SinPi(k) + 0.8f * gone, 7 + 2.6f * gone);
        capsule.LocalRotation = ToolRig.Euler3(MathF.PI / 2, 4 * k, 0);
    }
}
