namespace Velmora.Look;

// What marks a success: sparkles, bursts, notes, halos and wisps.
public static partial class WorldFx
{
    /// <param name="ring">Throws them wide and lets them fall, in place of a gentle fountain.</param>
    public static void Sparkle(Vector3 at, Colour c, int count, float spread, bool ring = false)
    {
        Load();
        float size = MathF.Max(0.6f, 0.25f * spread), speed = MathF.Max(0.5f, 0.22f * spread);
        var colour = Colour.Lerp(Lin(c), Colour.White, 0.55f);
        for (int i = 0; i < Math.Min(count, PoolSize); i++)
        {
            var spark = Fresh(sparkTex, colour, at, opacity: 1);
            (spark.rotation, spark.scale) = (Off * 0.5f, Unseen);
            spark.pos = at + Scatter(ring ? 1.2f : 1, 0.4f * R) * spread;
            if (ring)
            {
                spark.v = (Heading(AnyAngle) * (5 + 11 * R) + Vector3.Up * (0.6f + 2.2f * R)) * speed;
                (spark.drag, spark.gravity, spark.size) = (0.955f, 1.2f * spread, size * (0.18f + 0.75f * R * R));
            }
            else
            {
                spark.v = Scatter(2, 1.5f + 2 * R) * speed;
                (spark.drag, spark.size) = (0.9f, size * (0.35f + 0.4f * R));
            }
            Add(spark, ring ? 0.9f + 0.9f * R : 0.7f + 0.5f * R);
        }
    }

    /// <param name="shape">1 and 2 are pairs of notes, 3 is a star, and all else a single note.</param>
    /// <param name="glow">The opacity of a glow behind it.</param>
    public static void Note(
        Vector3 at, float size, Colour c, float life, Vector3 v, int shape, float swayAmp, float swayHz, float glow = 0.35f)
    {
        if (Count > FinaleCap - 2)
            return;
        Load();
        float phase = AnyAngle;
        if (glow > 0)
            Drifting(GlowTex, c, glow, 2.3f * size);
        var picture = shape switch { 1 => Note2Tex, 2 => Note3Tex, 3 => StarTex, _ => NoteTex };
        var note = Drifting(picture, Colour.Lerp(c, Colour.White, 0.25f), 1, size);
        note.rotation = note.rot0 = Off * 0.5f;
        note.rock = 0.18f + 0.15f * R;

        Spark Drifting(Texture tex, Colour colour, float peak, float side)
        {
            var spark = Fresh(tex, Lin(colour), at);
            (spark.v, spark.note, spark.peak) = (v, true, peak);
            (spark.haloSize, spark.swayAmp, spark.swayHz, spark.swayPh) = (side, swayAmp, swayHz, phase);
            return Add(spark, life);
        }
    }

    /// <summary>Steam or air: a glow that is drawn long by as much of its motion as goes across the screen, and sways.</summary>
    public static void Wisp(
        Vector3 at, float size, float stretch, Colour c, float life, float peak, Vector3 v, float grow, float swirl, float swirlHz)
    {
        if (Count >= FinaleCap)
            return;
        var view = ViewRotation;
        var seen = (view.Inverted * v).XY;
        var axis = Vector3.Cross(view * Vector3.Forward, v).Normalised;
        float across = v.LengthSquared() > 1e-8f ? seen.Length() / v.Length() : 0;

        var wisp = AddHalo(at, size, c, life, peak, rise: 0.2f, GlowTex, v, grow, MathF.Atan2(seen.Y, seen.X));
        wisp.stretch = MathF.Max(1, Maths.Lerp(1, stretch, (across - 0.25f) * 2));
        wisp.swirlAxis = axis == Vector3.Zero ? view * Vector3.Right : axis;
        (wisp.swayAmp, wisp.swayHz, wisp.swayPh) = (swirl, swirlHz, AnyAngle);
        wisp.scale = new Vector2(0.5f * size);
    }

    /// <param name="rise">The share of its life in which it fades in.</param>
    /// <param name="tex">A soft glow unless given.</param>
    /// <param name="behind">It shines from behind all that is over the desk.</param>
    public static void Halo(
        Vector3 at, float size, Colour c, float life, float peak = 1, float rise = 0.15f, Texture? tex = null, Vector3 v = default,
        float grow = 0, float rotation = 0, bool behind = false)
    {
        if (Count < FinaleCap)
            AddHalo(at, size, c, life, peak, rise, tex ?? GlowTex, v, grow, rotation).behind = behind;
    }

    /// <summary>A widening ring, and rays that shoot out of it.</summary>
    /// <param name="behind">It shines from behind all that is over the desk.</param>
    public static void Burst(Vector3 at, float size, Colour c, bool big = true, bool behind = false)
    {
        Load();
        var colour = Lin(c);
        AddRing(at, size, colour, big ? 0.75f : 0.55f).behind = behind;
        if (big)
            AddRing(at, 0.7f * size, colour, 0.93f).behind = behind;

        var view = ViewRotation;
        int rays = big ? 14 : 9;
        for (int i = 0; i < rays; i++)
        {
            float angle = MathF.Tau * i / rays + Off * 0.3f;
            var ray = Fresh(rayTex, colour, at);
            (ray.rotation, ray.hasRay, ray.behind) = (angle, true, behind);
            (ray.rayFrom, ray.rayDir) = (at, view * new Vector3(MathF.Cos(angle), MathF.Sin(angle), 0));
            (ray.r0, ray.r1) = (0.35f * size, (0.85f + 0.4f * R) * size);
            (ray.len, ray.w) = ((big ? 0.42f : 0.3f) * size, 0.05f * size);
            Add(ray, (big ? 0.6f : 0.45f) + 0.15f * R);
        }
    }

    static Spark AddRing(Vector3 at, float size, Colour colour, float life)
    {
        var ring = Add(Fresh(ringTex, colour, at), life);
        (ring.scale, ring.ring) = (Unseen, size);
        return ring;
    }

    static Spark AddHalo(
        Vector3 at, float size, Colour c, float life, float peak, float rise, Texture tex, Vector3 v, float grow, float rotation)
    {
        Load();
        var halo = Fresh(tex, Lin(c), at);
        (halo.v, halo.rotation, halo.halo) = (v, rotation, true);
        (halo.peak, halo.haloRise, halo.haloSize, halo.haloGrow) = (peak, rise, size, grow);
        halo.scale = new Vector2(0.7f * size);
        return Add(halo, life);
    }
}
