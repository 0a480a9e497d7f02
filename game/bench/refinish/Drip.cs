namespace Velmora.Bench;

/// <summary>A run of paint: a glossy streak with a bead at its lower end, which grows downhill until it is rubbed flat.</summary>
public sealed class Drip
{
    const float GrowSeconds = 1.4f, ShrinkSeconds = 0.25f;
    const float WetRoughness = 0.06f, DryRoughness = 0.22f;

    /// <summary>Thick paint is darker than a thin coat of it.</summary>
    const float Thick = 0.8f;

    static readonly Colour Varnish = new(0.62f, 0.36f, 0.12f);

    public readonly Part part;

    /// <summary>Where it began.</summary>
    public readonly RefPt at;

    readonly Node t, body, bulb;
    readonly Material m;
    readonly float r;

    /// <summary>Seconds since it appeared, and since it was rubbed away; that is -1 until then.</summary>
    float age, gone = -1;

    /// <summary>What is still to be rubbed away, from 1.</summary>
    float left = 1;

    /// <param name="r">Its width in the world.</param>
    /// <param name="screenUp">On a level surface it runs down the screen.</param>
    public Drip(Part part, RefPt at, RefinishCoat coat, float r, Vector3 screenUp)
    {
        (this.part, this.at, this.r) = (part, at, r);
        var normal = at.n.Normalised;
        var downhill = Maths.ProjectOnPlane(Vector3.Down, normal);
        if (downhill.LengthSquared() < 0.04f)
            downhill = Maths.ProjectOnPlane(-screenUp, normal);
        t = new Node("paint run") { Position = at.world + normal * r * 0.12f, Rotation = Maths.LookRotation(downhill, normal) };
        t.SetParent(part.obj, keepWorldPose: true);

        m = new Material(DeviceLook.Shader!) { Name = "paint run" };
        m.Set(LookIds.BaseColor, coat.kind == RefinishCoat.Kind.Varnish ? Varnish : coat.tint.Scaled(Thick));
        m.Set(LookIds.Roughness, WetRoughness);
        m.Set(LookIds.Metallic, 0);
        m.Set(LookIds.Clearcoat, 1);
        m.Set(LookIds.ClearcoatRoughness, 0.04f);
        (body, bulb) = (Blob("run"), Blob("bead"));
        PoseDrip();
    }

    /// <summary>It has not been rubbed away.</summary>
    public bool Live => gone < 0 && t.Alive;

    public Vector3 Position => t.Position;
    public Vector3 Bead => (bulb.IfAlive() ?? t).Position;

    /// <returns>False once nothing is left of it.</returns>
    public bool Tick(float dt)
    {
        age += dt;
        if (gone >= 0)
            gone += dt;
        if (!t.Alive || gone > ShrinkSeconds)
        {
            Destroy();
            return false;
        }
        if (age < GrowSeconds + 0.2f || gone >= 0)
            PoseDrip();
        return true;
    }

    public void Rub(float share)
    {
        left -= share;
        PoseDrip();
        if (left <= 0)
            Vanish();
    }

    public void Vanish() => gone = MathF.Max(gone, 0);

    public void Dry(float k) => m.IfAlive()?.Set(LookIds.Roughness, Maths.Lerp(WetRoughness, DryRoughness, k));

    public void Destroy()
    {
        t.DestroyNow();
        m.Destroy();
    }

    Node Blob(string name)
    {
        var blob = new Node(name, t) { Layer = part.obj.Layer };
        blob.Add(new MeshRenderer(Primitives.Sphere, m) { Shadows = ShadowCasting.Off });
        return blob;
    }

    void PoseDrip()
    {
        float unit = t.WorldScale.X is > 0.000001f and var scale ? r / scale : r;
        float width = Maths.Lerp(0.2f, 1, left) * (gone >= 0 ? Maths.Clamp01(1 - gone / ShrinkSeconds) : 1) * unit;
        float grown = Maths.Smooth(age / GrowSeconds);
        body.LocalScale = width * new Vector3(1.1f, 0.42f, 1.4f + 1.8f * grown);
        body.LocalPosition = width * new Vector3(0, 0, 0.9f * grown);
        bulb.LocalScale = width * new Vector3(0.95f + 0.3f * grown, 0.6f, 0.95f + 0.35f * grown);
        bulb.LocalPosition = width * new Vector3(0, 0.05f, 0.7f + 1.9f * grown);
    }
}
