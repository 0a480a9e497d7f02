namespace Velmora.Bench;

/// <summary>The head spins ever faster, and a cloud of floss grows round it, as often as its knob is turned.</summary>
public sealed class CottonCandyShow(Level level) : DeviceShow(level)
{
    const float Growing = 0.8f, Speck = 0.02f;

    /// <summary>The height of the bowl's floor and the radius inside its wall, in the record's units.</summary>
    const float Floor = 8.4f, Wall = 5.2f;

    const float SpinSeconds = 3.4f;

    /// <summary>Of clouds in the heap, the lowest first: how many, how far out (1: at the wall), how high up, and when they come.</summary>
    static readonly (int Count, float Far, float Up, float Start)[] Rings = [(7, 1, 0.9f, 0.3f), (3, 0.6f, 2.2f, 1.3f), (1, 0, 3.2f, 2.3f)];

    /// <summary>Of the cloud on the stick: its body, and the threads round it.</summary>
    static readonly string[] Layers = ["sample.floss", "sample.floss-wisps"];

    List<(Node Node, float Size, float Start)> clouds = [];

    /// <summary>The heap grows, or springs back from a finger.</summary>
    bool moves;

    public override IReadOnlyList<string> Playthings => ["knob"];

    /// <summary>The speed knob spins a fresh heap.</summary>
    public override float Touched(Part part)
    {
        if (part.Id is not ("knob" or "head") || clouds is [])
            return 0;
        _ = Spin();
        return SpinSeconds;
    }

    /// <summary>The heap is soft: it gives under a finger, and springs back.</summary>
    public override bool Tapped(Vector2 at)
    {
        if (clouds.Find(cloud => cloud.Node.Active && IsOn(cloud.Node, at)).Node is not { } touched)
            return false;
        if (!moves)
            _ = Spring(touched);
        return true;
    }

    /// <summary>On the round middle of a cloud, and not on something that stands before it.</summary>
    bool IsOn(Node cloud, Vector2 at)
    {
        const float Round = 0.4f;
        var (box, eye) = (WorldFx.BoundsOf(cloud), world.cam.Node.Position);
        return Vector2.Distance(world.Project(box.Centre), at) < Round * level.StageRectOf(box).Size.X
            && !(level.Picking.DeviceHit(at.X, at.Y) is var (_, point) && Vector3.Distance(eye, point) < Vector3.Distance(eye, box.Centre));
    }

    async TweenTask Spring(Node touched)
    {
        const float Seconds = 0.9f, Gives = 0.2f, Swings = 5;
        Synth20.Noise(0.2f, 700, 0.6f, 0.05f, attack: 0.05f);
        ShowSparkle(touched, 0xFFC4DC, 12, 0.35f);
        moves = true;
        await ShowLoop(Seconds, (_, k, _) =>
        {
            float given = Gives * MathF.Sin(Swings * MathF.PI * k) * (1 - k) * (1 - k);
            foreach (var (cloud, size, _) in clouds)
                cloud.LocalScale = new Vector3(size * (1 - (cloud == touched ? 1 : 0.5f) * given));
        });
        moves = false;
    }

    protected override async TweenTask Play()
    {
        await Wait(0.3f);
        MeshRenderer[] floss =
            [.. Layers.Select(name => ShowFind(name)?.Get<MeshRenderer>()).OfType<MeshRenderer>().Where(layer => layer.Mesh != null)];
        if (floss is not [])
            clouds = [.. Rings.SelectMany(ring => Enumerable.Range(0, ring.Count).Select(i => Cloud(ring, i, floss)))];
        await Spin();
    }

    async TweenTask Spin()
    {
        Synth20.Noise(3.2f, 400, 0.6f, 0.05f, attack: 0.5f);
        Synth20.Tone(140, 3.2f, "sawtooth", 0.012f, attack: 0.5f, cutoff: 500);
        var head = ShowFind("head");
        var rest = head?.LocalRotation ?? Quaternion.Identity;
        moves = true;
        await ShowLoop(SpinSeconds, (t, _, _) =>
        {
            head?.LocalRotation = rest * Maths.AngleAxis(-6 * t * t * Maths.RadToDeg, Vector3.Up);
            foreach (var (cloud, size, start) in clouds)
            {
                cloud.Active = t > start;
                cloud.LocalScale = new Vector3(size * MathF.Max(Speck, Ease.OutCubic(Maths.Clamp01((t - start) / Growing))));
            }
        });
        head?.LocalRotation = rest;
        moves = false;
        Synth20.Tune(0.11f, "triangle", 0.05f, 1.5f, 0, (76, 1), (81, 1), (84, 1), (88, 2));
    }

    /// <summary>The cloud on the stick once more, as far from the wall as it is large.</summary>
    (Node Node, float Size, float Start) Cloud((int Count, float Far, float Up, float Start) ring, int i, MeshRenderer[] floss)
    {
        float size = Chance.Between(5.4f, 6.2f), far = (Wall - 0.46f * size) * ring.Far;
        var (sin, cos) = MathF.SinCos(MathF.Tau * i / ring.Count + ring.Up);
        var cloud = new Node("show floss", level.inner)
        {
            Layer = level.inner.Layer,
            LocalPosition = Maths.Mirror(new Vector3(cos * far, Floor + 0.5f * size + ring.Up, sin * far)),
            LocalRotation = Maths.Euler(Chance.Between(-60, 60), Chance.Between(0, 360), Chance.Between(-60, 60)),
            LocalScale = new Vector3(Speck),
        };
        var bounds = floss[^1].Mesh!.Bounds;
        foreach (var layer in floss)
        {
            new Node("wool", cloud) { Layer = cloud.Layer, LocalPosition = -bounds.Centre }
                .Add(new MeshRenderer(layer.Mesh!, layer.Material!));
        }
        return (cloud, size / bounds.Size.Largest, ring.Start + 0.1f * i);
    }
}
