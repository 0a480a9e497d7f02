namespace Velmora.Bench;

// The gaps that a brush leaves round edges and between the samples: before the device turns on, the paint runs over them by itself.
public sealed partial class PaintCoat
{
    /// <summary>How far a surface may lean away from a side and still show some of that side's tile.</summary>
    const float LeastLean = 0.45f;

    /// <summary>Where the paint covers for certain, however soft its edge is drawn.</summary>
    const float Opaque = 0.65f;

    /// <summary>Seconds since the gleam over a painted side began; -1 while there is none.</summary>
    float gleam = -1;

    /// <summary>
    /// For <see cref="FINISH_DUR"/> a gleam crosses the side, and the pen's paint runs with it over all that these looks meet bare.
    /// Answers where that is.
    /// </summary>
    /// <param name="apart">From one look to the next, at a distance of 1.</param>
    public List<Vector3> CoverSeen(IReadOnlyCollection<Ray> looks, float apart, string facing)
    {
        if (part == null || !Live || !Paint3D)
            return [];
        (shineFace, gleam) = (facing, 0);
        var solid = Rays.Snapshot(CollidersOf(Shown(root).Where(renderer => !Clear(renderer.Material))));
        return [.. looks.AsParallel().AsOrdered().Select(Meet).Where(seen => seen.reach > 0).AsSequential()
            .Where(seen => Cover(seen.hit, seen.reach)).Select(seen => seen.hit.Point)];

        // What is met edge-on hardly shows.
        (RayHit hit, float reach) Meet(Ray look)
        {
            const float EdgeOn = 0.25f;
            if (!solid.Nearest(look, out var hit, RayLength) || !meshes.Contains(hit.Node.Get<MeshRenderer>()!))
                return default;
            float away = Vector3.Dot(hit.Normal, look.Direction.Normalised);
            return MathF.Abs(away) < EdgeOn ? default
                : (hit with { Normal = -MathF.Sign(away) * hit.Normal }, MathF.Max(apart, 1e-6f) * hit.Distance / MathF.Abs(away));
        }
    }

    /// <returns>Whether anything was bare there.</returns>
    bool Cover(in RayHit hit, float reach)
    {
        var toRoot = ToRoot;
        var (at, normal) = (Vector3.Transform(hit.Point, toRoot), Vector3.TransformNormal(hit.Normal, toRoot).Normalised);
        bool bare = false;
        for (int side = 0; side < SIDES.Length; side++)
        {
            float lean = Vector3.Dot(normal, SideDirs[side]);
            var uv = TileUV(side, at);
            if (lean < LeastLean || (sideOnly >= 0 && side != sideOnly) || IsPainted(TexelAt(side, uv)))
                continue;
            // The others only lie under the edges, where the shader may pick them.
            bare |= side == SideOf(normal);
            float share = Maths.Clamp01((uv.X + SweepLean * uv.Y) / (1 + SweepLean));
            float radius = reach * invS[AxisOf(side)] * T, start = clock + share * FINISH_DUR / 2;
            growing.Add(new Blot(side, InPicture(side, uv), radius, PenColour, start, FINISH_DUR / 2));
        }
        foreach (ref var sample in samples.AsSpan())
        {
            if (IsBare(sample) && Vector3.Distance(sample.at, at) <= reach)
                Mark(ref sample, byte.MaxValue);
        }
        return bare;
    }

    bool IsPainted(Vector4 texel) => texel.W >= Opaque && Suits?.Invoke(PaintLike(texel.AsVector3() / texel.W)) != false;

    Vector4 TexelAt(int side, Vector2 uv)
    {
        var at = Vector2.Clamp(InPicture(side, uv), Vector2.Zero, new Vector2(ctx.W - 1, ctx.H - 1));
        return ctx.img.Row((int)at.Y)[(int)at.X];
    }

    void StepGleam(float dt)
    {
        gleam += dt;
        if (gleam < FINISH_DUR)
            ShineAt(gleam / FINISH_DUR);
        else
            (gleam, uShine, pushDue) = (-1, NoShine, true);
    }

    /// <returns>How far the band of light has come over the side, in tile widths.</returns>
    float ShineAt(float progress)
    {
        var (band, strength) = (1.65f * progress - 0.15f, 0.1f + 0.9f * MathF.Sin(MathF.PI * MathF.Min(1.1f * progress, 1)));
        (uShine, pushDue) = (new Vector4(Array.IndexOf(SIDES, shineFace ?? face), band, strength, 0), true);
        return band;
    }
}
