namespace Velmora.Bench;

// What the finished telephone does for whoever plays with it.
public sealed partial class YellowPhone
{
    const float RingSeconds = 0.9f, RingsEvery = 1.4f, RingsBackAfter = 0.7f, TalkSeconds = 1.8f;
    const int Rings = 2;

    /// <summary>How far the handset is lifted, in the device's own units, and the degrees by which it then leans.</summary>
    static readonly Vector3 Lifted = new(-0.6f, 3.2f, 0.8f);
    const float Leans = 14;

    PhoneDial? dial;
    CurlyCord? cord;
    Part? wheel, handset;

    /// <summary>How far the handset has been picked up, from 0 to 1.</summary>
    float lift;

    /// <summary>How far the cord has fallen, from 0 to 1.</summary>
    float limp;

    /// <summary>By how much the handset has pulled the cord's end away.</summary>
    Vector3 pull;
    bool inHand, ringing;

    public override IEnumerable<Node> Playthings => new[] { wheel?.obj, handset?.obj }.OfType<Node>();

    void PrepareToPlay()
    {
        (wheel, handset) = (level.byId.GetValueOrDefault("wheel"), level.byId.GetValueOrDefault("handset"));
        if (wheel?.obj.FindDeep("yp-wheel") is { } disc)
        {
            dial = new PhoneDial(level, disc);
            dial.Dialled += () => _ = RingBack();
        }
        var curls = level.byId.GetValueOrDefault("cord")?.obj.AllUnder<MeshRenderer>().MaxBy(shown => shown.Mesh?.VertexCount);
        if (curls?.Mesh is not { } mesh)
            return;
        cord = new CurlyCord(curls, level.Own(mesh.Copy()));
        // It is touched where it lies.
        if (curls.Node.Get<MeshCollider>() is { } touched)
            touched.Mesh = curls.Mesh;
    }

    public override void Tick(float dt)
    {
        dial?.Tick(dt);
        TickCord(dt);
    }

    /// <summary>While the handset is off, the end that was plugged into it hangs down.</summary>
    void TickCord(float dt)
    {
        const float FallSeconds = 0.45f;
        if (cord == null || !level.byId.TryGetValue("cord", out var part))
            return;
        bool falls = level.phase == Phase.Work && part.inDevice && handset is { inDevice: false };
        // On the mat it has the shape in which it is modelled.
        if (falls && limp == 0)
            (_, _) = (level.Mat.RestPoses.Lay(part), RestPoses.VertsOf(part));
        float before = limp;
        limp = Maths.Clamp01(limp + (falls ? dt : -dt) / FallSeconds);
        if ((limp > 0 && cord.Swing(before > 0 ? dt : float.PositiveInfinity)) || limp != before)
            cord.Lay(Ease.InOutCubic(limp), Vector3.Zero);
        else if (limp == 0 && level.phase != Phase.Work && Pull(part) is var now && now != pull)
            cord.Lay(0, pull = now);
    }

    /// <summary>In the finale the handset flies off, and later it is picked up: the cord's end goes with it.</summary>
    Vector3 Pull(Part part)
    {
        const float Nothing = 0.001f;
        if (handset is not { obj.Alive: true } held || held.obj.FindDeep("yp-plug") is not { } plug)
            return Vector3.Zero;
        var gone = level.inner.PointToLocal(plug.Position) - held.homePos - held.homeQuat * plug.LocalPosition - (part.obj.LocalPosition - part.homePos);
        return gone.Length() < Nothing ? Vector3.Zero : gone;
    }

    public override IReadOnlyList<Node> Played(float x, float y)
    {
        switch (Touched())
        {
            case "wheel" or "dial" when dial != null:
                dial.Grab(level.Hands.g.id, new Vector2(x, y));
                return [wheel!.obj];
            case "handset" when handset != null:
                _ = PickUp();
                return [handset.obj];
            default:
                return [];
        }

        // Under the middle of the handset, where the hand points, there is a gap.
        string? Touched() => handset != null && Near(handset.obj, x, y) ? "handset" : level.Picking.DeviceHit(x, y)?.part.Id;
    }

    /// <summary>Unless another digit follows. It doesn't ring on its way home.</summary>
    async TweenTask RingBack()
    {
        await tw.Wait(RingsBackAfter);
        if (ringing || dial!.Moves)
            return;
        ringing = true;
        for (int ring = 0; ring < Rings && level.alive && !inHand && !level.Finale.Toy.Gone; ring++)
        {
            RingBell(from: 0, strokes: 7, every: 0.12f);
            level.Finale.Toy.Prodded(WorldFx.BoundsOf(level.byId["shell"].obj).Centre);
            if (level.byId.GetValueOrDefault("lamp") is { } lamp)
                level.Finale.GlowPulse(lamp, Colour.FromBytes(255, 58, 42), RingSeconds, pulses: 3, strength: 2);
            Waves("");
            _ = tw.Run(RingSeconds, k => HoldHandset(lift, rattles: k < 1), Ease.Linear);
            await tw.Wait(RingsEvery);
        }
        ringing = false;
    }

    /// <summary>Somebody is on the line if it was ringing, and otherwise only its hum.</summary>
    async TweenTask PickUp()
    {
        if (inHand)
            return;
        inHand = true;
        GameAudio.Play("lift");
        if (ringing)
            Talk();
        else
            Synth20.Tone(425, TalkSeconds, "sine", 0.03f, attack: 0.05f);
        await tw.Run(0.45f, k => HoldHandset(k, rattles: false), Ease.OutBack);
        await tw.Wait(TalkSeconds);
        await tw.Run(0.35f, k => HoldHandset(1 - k, rattles: false), Ease.InOutCubic);
        GameAudio.Play("place");
        inHand = false;
    }

    void Talk()
    {
        const int Syllables = 13;
        Waves("heart");
        for (int syllable = 0; syllable < Syllables; syllable++)
        {
            float pitch = Chance.Between(1.1f, 1.7f);
            tw.Wait((syllable + Chance.Between(0, 0.6f)) * TalkSeconds / Syllables).Then(() => GameAudio.Play("talk", 1, pitch));
        }
    }

    void HoldHandset(float high, bool rattles)
    {
        if (handset is not { obj.Alive: true } held)
            return;
        lift = high;
        float shake = rattles ? MathF.Sin(28 * MathF.PI * level.time) : 0;
        held.obj.LocalPosition = held.homePos + lift * Lifted + 0.2f * MathF.Abs(shake) * Vector3.Up;
        held.obj.LocalRotation = held.homeQuat * Maths.AngleAxis(Leans * lift + 1.5f * shake, Vector3.Forward);
    }
}
