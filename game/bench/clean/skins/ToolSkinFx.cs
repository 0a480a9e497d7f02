namespace Velmora.Bench;

/// <summary>The particles of a job's skins: one swarm for each emitter, thrown from the nozzle or from the contact.</summary>
public sealed class ToolSkinFx(Node parent) : IDisposable
{
    const float Gravity = 9.81f;

    static readonly PropertyId GainId = "_Gain";

    readonly Node root = new("tool skin fx", parent);
    readonly ToolSkinArt art = ToolSkinArt.Load(ToolSkinArt.Shared)!;
    readonly Dictionary<ToolSkinEmit, SkinSwarm> systems = [];
    readonly Dictionary<string, Material> mats = [];

    /// <summary>How many particles there are.</summary>
    public int Alive => systems.Values.Sum(swarm => swarm.Count);

    public void Warm(ToolSkin s) => Array.ForEach(s.fx, emitter => SwarmOf(emitter));

    /// <summary>Throws one frame's particles.</summary>
    /// <param name="unit">The length in the world of one unit of the emitters' sizes and speeds.</param>
    /// <param name="dirtHere">How much dirt is under the tool, 0 to 1.</param>
    /// <param name="air">The tool works without touching anything.</param>
    public void Tick(ToolSkin s, float dt, Vector3 nose, Vector3 hit, Vector3 n, float unit, Colour dirtCol, float dirtHere, bool air)
    {
        if (dt <= 0 || (s.hot && (air || dirtHere < SkinStrokes.Bare)))
            return;
        foreach (var emitter in s.fx)
        {
            var swarm = SwarmOf(emitter);
            swarm.Gravity = Gravity * emitter.grav * unit;
            int count = swarm.Due(dt, budget: DustQuality.Fly ? 1 : 0.5f);
            if (air && emitter.from == SkinFrom.Hit)
                continue;
            if (emitter.dirtTint)
                count = (int)(count * dirtHere + 0.9999f * Chance.Value);
            for (int i = 0; i < count; i++)
                swarm.Add(EmitOne(emitter, unit, nose, hit, n, dirtCol, air));
        }
    }

    /// <summary>Moves all particles on, and turns them to the eye.</summary>
    public void Move(float dt, Node eye)
    {
        foreach (var swarm in systems.Values)
            swarm.Move(dt, eye);
    }

    public void Dispose()
    {
        foreach (var material in mats.Values)
            material.Destroy();
        foreach (var swarm in systems.Values)
            swarm.Dispose();
        mats.Clear();
        systems.Clear();
        root.DestroyNow();
    }

    public static SkinSwarm.Particle EmitOne(ToolSkinEmit e, float k, Vector3 nose, Vector3 hit, Vector3 n, Colour dirtCol, bool air)
    {
        var (life, speed) = (Chance.Between(e.life0, e.life1), k * Chance.Between(e.speed0, e.speed1));
        float size = k * (e.grow ? e.size1 : Chance.Between(e.size0, e.size1));
        var (any, stray) = (Chance.Direction, e.spread / 180 * Chance.Value);
        var (at, way, flight) = (nose, Vector3.Zero, float.PositiveInfinity);
        if (e.from == SkinFrom.Hit)
        {
            (way, var offset) = Leaving(e.shape, n, any, stray);
            at = hit + k * offset;
        }
        else
        {
            float distance = Vector3.Distance(nose, hit);
            way = Maths.Towards(distance > Maths.NoLength ? hit - nose : -n, any, stray);
            speed = MathF.Max(speed, distance / MathF.Max(0.8f * life, 0.05f));
            float margin = air ? 0 : size / 2;
            // A growing jet is born all along its way, so that it is whole from its first frame.
            float ahead = e is { shape: SkinShape.Cone, grow: true } ? 0.85f * Chance.Value : 0;
            if (e is { shape: SkinShape.Cone, grow: true })
                size *= 0.6f + 0.4f * ahead;
            at += way * distance * ahead;
            flight = (1 - ahead) * distance / MathF.Max(speed, 1e-4f);
            life = MathF.Min(life, MathF.Max((1 - ahead) * distance - margin, 0.01f) / MathF.Max(speed, 1e-4f));
        }

        var colour = Colour.Lerp(e.c0, e.c1, Chance.Value);
        if (e.dirtTint)
            colour = dirtCol.Scaled(e.tintK).WithAlpha(colour.A);
        return new SkinSwarm.Particle(at, way * speed, MathF.Max(life, 0.05f), flight, MathF.Max(size, 1e-4f), colour.Linear);
    }

    /// <summary>The way in which a particle leaves the surface, and where it starts, in units from the contact.</summary>
    static (Vector3 way, Vector3 offset) Leaving(SkinShape shape, Vector3 n, Vector3 any, float stray)
    {
        switch (shape)
        {
            case SkinShape.Cone:
                return (Maths.Towards(n, any, stray), 0.05f * n);
            case SkinShape.Sphere:
                return ((0.6f * n + any).Normalised, 0.1f * any + 0.05f * n);
            case SkinShape.Hemisphere:
                var outward = Vector3.Dot(any, n) < 0 ? -any : any;
                return (outward, 0.15f * outward);
            case SkinShape.Fan:
                var level = Maths.ProjectOnPlane(any, n);
                level = level.LengthSquared() < 1e-4f ? Maths.Perpendicular(n) : level.Normalised;
                return ((level + n * Chance.Between(0.1f, 0.45f)).Normalised, 0.05f * n);
            default:
                var inBox = new Vector3(Chance.Value, Chance.Value, Chance.Value) - new Vector3(0.5f);
                return ((n + 0.6f * any).Normalised, 0.6f * inBox + 0.1f * n);
        }
    }

    SkinSwarm SwarmOf(ToolSkinEmit e) => systems.GetValueOrDefault(e) ?? (systems[e] = new SkinSwarm(e, Mat(e.tex), root));

    Material Mat(string tex)
    {
        if (mats.TryGetValue(tex, out var known))
            return known;
        var material = mats[tex] = new Material(art.fxShader) { Name = "tool skin fx " + tex };
        material.Texture = art.SpriteNamed(tex == "runoff" ? "mist" : tex);
        // Light, and what the sun shines through, has to be brighter than white, or it would look grey on a sunlit part.
        material.Set(GainId, tex switch { "spark" or "flare" or "star" => 3, "runoff" or "blob" => 1, _ => 1.8f });
        return material;
    }
}
