namespace Velmora.Shop;

/// <summary>A customer in the room: a flat picture, another for each pose.</summary>
public sealed class Cut
{
    /// <summary>The measure of a figure's movements; an adult is <see cref="ADULT"/> of them tall.</summary>
    public const float size = 7.92f, ADULT = 3.15f;

    /// <summary>A child stands on something, by this share of what it lacks in height.</summary>
    public const float ChildLift = 0.4f;

    const float Feet = -12.16f;

    /// <summary>The least way out, to the viewer's right: a portrait window sees nobody there. One step, and half a figure.</summary>
    const float Out = 14, Stride = 3.5f, HalfWidth = 3.4f;

    /// <summary>Makes up for what the picture's tone takes from pale colours.</summary>
    const float Gain = 1.12f;

    /// <summary>What stands on the ledge may reach back past a customer, and is in front of them all the same.</summary>
    public const float Behind = 4;

    public readonly string id;
    public readonly Material m = new(Counter.CutShader) { Queue = 2995 };

    /// <summary>The clock of its swaying.</summary>
    internal float t;

    readonly CastDef? def;
    readonly MeshRenderer renderer;
    float way = Out;
    readonly Dictionary<string, (Mesh Quad, Texture Picture)> poses = [];

    internal Cut(string id, Node root)
    {
        (this.id, def) = (id, CastBook.Find(id));
        float lacks = def is { stature: < 0.95f } ? 1 - def.stature : 0;
        stand = new Vector3(0, Feet + lacks * ADULT * size * ChildLift, Counter.RoomPt(Counter.STAND).Z);
        renderer = Counter.Flat("customer " + id, root, null, m);
        T.Position = stand;
        m.Set("_Gain", Gain);
        m.Set("_Behind", Behind);
        (Blink, Grip) = (new Blink(this), new Grip(this));
        SetOpacity(0);
    }

    public Node T => renderer.Node;
    public Vector3 stand { get; private set; }
    public float opacity { get; private set; }

    public string? Pose { get; private set; }

    /// <summary>On the way in or out, and not far from the door.</summary>
    internal bool NearDoor => T is { Alive: true, Active: true } && stand.X - T.Position.X > 0.35f * way;

    /// <summary>The window is wide enough to show it.</summary>
    internal bool ThroughDoor => way > Out;

    public Blink Blink { get; }

    internal Grip Grip { get; }

    /// <summary>How long they walk: nobody runs through a wide shop.</summary>
    internal float WalkSeconds => 0.9f * MathF.Sqrt(way / Out);

    /// <summary>What lies beyond, to the viewer's right, is out of the door.</summary>
    internal float Jamb { get; private set; } = float.NegativeInfinity;

    /// <summary>From there up is the face.</summary>
    internal float Chin => stand.Y + 0.825f * (def?.stature ?? 1) * ADULT * size;

    /// <summary>How high the hands hold what is carried.</summary>
    internal float Hands => def?.poses.GetValueOrDefault(CastArt.Carrying) is { } art
        ? stand.Y + (art.ay + art.dy - CastArt.HandsY(id)) * def.stature * ADULT * size / def.@ref : float.PositiveInfinity;

    internal IEnumerable<Texture> Pictures => poses.Values.Select(pose => pose.Picture);

    /// <summary>False, and nothing changes, when there is no picture of the pose.</summary>
    public bool UsePose(string? pose)
    {
        if (pose == null || def == null)
            return false;
        if (!poses.TryGetValue(pose, out var shown))
        {
            if (!def.poses.TryGetValue(pose, out var art) || CounterArt.Load($"Counter/Tex/cast/{id}/{pose}") is not { } picture)
                return false;
            float k = def.stature * ADULT * size / def.@ref, left = -(art.ax + art.dx) * k, top = (art.ay + art.dy) * k;
            Mesh QuadOf(Rect part) =>
                Counter.Quad(left + part.X * k, left + part.XMax * k, top - part.YMax * k, top - part.Y * k);
            poses[pose] = shown = (QuadOf(new Rect(0, 0, art.w, art.h)), picture);
            Blink.Prepare(pose, QuadOf);
            if (pose == CastArt.Carrying)
                Grip.Prepare(QuadOf);
        }
        if (Blink.EyesShut)
            Blink.OpenEyes();
        Blink.LieOver(pose);
        (renderer.Mesh, m.Texture, Pose) = (shown.Quad, shown.Picture, pose);
        return true;
    }

    public void SetOpacity(float a) => m.Colour = Colour.White.Scaled(LookPreset.CounterCastK).WithAlpha(opacity = a);

    internal bool IsHitBy(Ray ray, out float distance) => renderer.Bounds.IsHitBy(ray, out distance);

    /// <param name="jamb">The door's right one, behind which a figure is out of sight.</param>
    /// <param name="edge">Likewise the window's edge.</param>
    internal void GoBy(float jamb, float edge)
    {
        way = MathF.Max(Out, stand.X + MathF.Min(jamb, edge) + HalfWidth);
        m.Set("_ClipX", Jamb = -jamb);
    }

    /// <summary>Along the counter.</summary>
    internal void StandAt(float x) => stand = stand with { X = x };

    /// <summary>On the way in or out at the viewer's right: 0 is outside, 1 the counter.</summary>
    internal void Walk(float k)
    {
        const float Bob = 0.3f, Rock = 1.6f;
        float step = MathF.Sin(MathF.PI * MathF.Round(way / Stride) * k);
        T.Position = stand + new Vector3(-way * (1 - k), Bob * MathF.Abs(step), 0);
        T.LocalRotation = Maths.Euler(0, 0, Rock * step);
        SetOpacity(1);
    }

    internal void Kill()
    {
        Blink.Kill();
        Grip.Kill();
        Level.Kill(T);
        Level.Kill(m);
        foreach (var pose in poses.Values)
            Level.Kill(pose.Quad);
    }
}
