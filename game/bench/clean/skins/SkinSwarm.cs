using System.Runtime.InteropServices;

namespace Velmora.Bench;

/// <summary>The particles of one emitter, drawn as one mesh of sprites that face the eye.</summary>
public sealed class SkinSwarm : IDisposable
{
    static readonly Vector2[] Corners = [Vector2.Zero, Vector2.UnitX, Vector2.One, Vector2.UnitY];
    static readonly int[] Quad = [0, 2, 1, 0, 3, 2];

    readonly ToolSkinEmit emitter;
    readonly List<Particle> particles;
    readonly MeshRenderer renderer;
    readonly Mesh mesh;
    readonly Vector3[] places;
    readonly Vector2[] uvs;
    readonly Colour[] colours;
    readonly int[] triangles;

    /// <summary>The sprite is a sheet of four, of which each particle shows one, turned any way.</summary>
    readonly bool sheet;

    /// <summary>A streak is as long as its way in so many seconds, and so many times its width; a round sprite has neither.</summary>
    readonly (float seconds, float widths) streak;

    /// <summary>The part of a particle that is owed, or the seconds since the last burst.</summary>
    float acc;

    public SkinSwarm(ToolSkinEmit emitter, Material material, Node parent)
    {
        (this.emitter, particles) = (emitter, new(emitter.max));
        (places, uvs, colours) = (new Vector3[4 * emitter.max], new Vector2[4 * emitter.max], new Colour[4 * emitter.max]);
        triangles = [.. Enumerable.Range(0, 6 * emitter.max).Select(i => i / 6 * 4 + Quad[i % 6])];
        sheet = emitter.tex is "cloud" or "blob";
        streak = emitter.tex switch { "spark" => (0.08f, 4), "drop" => (0.015f, 1.3f), "runoff" => (0.12f, 3), _ => (0, 0) };
        mesh = new Mesh("skin fx " + emitter.tex) { Dynamic = true };
        // At its full size once, so that it never has to grow in the middle of a stroke.
        Fill(emitter.max);
        renderer = new MeshRenderer(mesh, material) { Shadows = ShadowCasting.Off, ReceivesShadows = false, ForcedOff = true };
        new Node(mesh.Name, parent).Add(renderer);
    }

    /// <param name="Flight">Seconds after which it has reached the surface, where it stays.</param>
    /// <param name="Colour">In linear light.</param>
    public record struct Particle(Vector3 Position, Vector3 Velocity, float Life, float Flight, float Size, Colour Colour)
    {
        public float Age, Roll;
        public int Tile;
    }

    public int Count => particles.Count;

    /// <summary>Downwards, in units of the world.</summary>
    public float Gravity { get; set; }

    /// <summary>How many particles this frame is worth.</summary>
    public int Due(float dt, float budget)
    {
        if (emitter.rate > 0)
        {
            int whole = (int)(acc += budget * emitter.rate * dt);
            acc -= whole;
            return whole;
        }
        if ((acc += dt) < emitter.every)
            return 0;
        acc = 0;
        return Maths.RoundEven(budget * emitter.burst);
    }

    public void Add(Particle particle)
    {
        if (sheet)
            (particle.Roll, particle.Tile) = (MathF.Tau * Chance.Value, Chance.Below(4));
        if (Count < emitter.max)
            particles.Add(particle);
    }

    public void Move(float dt, Node eye)
    {
        if (Count == 0)
            return;
        var (view, from, kept) = (eye.Rotation, eye.Position, 0);
        var all = CollectionsMarshal.AsSpan(particles);
        foreach (var old in all)
        {
            var particle = old with { Age = old.Age + dt, Velocity = old.Velocity + Vector3.Down * Gravity * dt };
            var moved = particle.Velocity * Maths.Clamp(old.Flight - old.Age, 0, dt);
            particle.Position += moved;
            // Even a slow machine shows each particle once.
            if ((particle.Age >= particle.Life && old.Age > 0) || (particle.Position.Y < 0 && particle.Velocity.Y < 0 && Gravity > 0))
                continue;
            Lay(particle, particle.Age < particle.Life ? particle.Age / particle.Life : 0.5f, moved, 4 * kept, view, from);
            all[kept++] = particle;
        }
        CollectionsMarshal.SetCount(particles, kept);
        renderer.ForcedOff = kept == 0;
        if (kept > 0)
            Fill(kept);
    }

    public void Dispose() => mesh.Destroy();

    static float OpacityAt(float lived) => lived switch
    {
        < 0.12f => lived / 0.12f,
        < 0.6f => Maths.Lerp(1, 0.85f, (lived - 0.12f) / 0.48f),
        _ => Maths.Lerp(0.85f, 0, (lived - 0.6f) / 0.4f),
    };

    float SizeAt(float lived) =>
        emitter.grow ? Maths.Lerp(Maths.Clamp01(emitter.size0 / MathF.Max(emitter.size1, 0.001f)), 1, lived)
        : emitter.tex is "cloud" or "mist" ? Maths.Lerp(0.7f, 1.25f, lived)
        : emitter.tex == "drop" ? Maths.Lerp(1, 0.35f, Maths.Smooth(lived))
        : Maths.Lerp(1, 0.7f, lived);

    void Lay(in Particle particle, float lived, Vector3 moved, int first, Quaternion view, Vector3 eye)
    {
        var (size, middle) = (particle.Size * SizeAt(lived), particle.Position);
        var (sin, cos) = MathF.SinCos(particle.Roll);
        var (along, across) = (view * new Vector3(cos, sin, 0) * size, view * new Vector3(-sin, cos, 0) * size);
        var sight = (middle - eye).Normalised;
        var seen = Maths.ProjectOnPlane(particle.Velocity, sight);
        // A jet crosses much of its way in one frame: drawn as dots, it would be a string of beads.
        bool jet = emitter is { from: SkinFrom.Nozzle, tex: "mist" };
        if ((jet || streak.widths > 0) && seen.Normalised is var way && way != Vector3.Zero)
        {
            along = jet ? moved + way * size : seen * streak.seconds + way * size * streak.widths;
            across = Vector3.Cross(sight, way) * size;
            middle -= (jet ? moved : along - way * size) / 2;
        }

        var colour = particle.Colour.WithAlpha(particle.Colour.A * OpacityAt(lived));
        for (int i = 0; i < Corners.Length; i++)
        {
            places[first + i] = middle + along * (Corners[i].X - 0.5f) + across * (Corners[i].Y - 0.5f);
            uvs[first + i] = sheet ? (Corners[i] + Corners[particle.Tile]) / 2 : Corners[i];
            colours[first + i] = colour;
        }
    }

    void Fill(int count)
    {
        mesh.SetPositions(places.AsSpan(0, 4 * count));
        mesh.SetUvs(0, uvs.AsSpan(0, 4 * count));
        mesh.SetColours(colours.AsSpan(0, 4 * count));
        mesh.SetIndices(triangles.AsSpan(0, 6 * count));
    }
}
