/*
 * Spawns what a cleaning stroke throws up. Dust makes clouds and falling grains directly through
 * Puff, while DirtFly works from a recipe: BitOf or Grit describes a bit in lengths of the
 * effect's size, AddBit scales it and adds it to the live sprites, and Throw gives it a new
 * heading and varies its bulk. BlowAway may override that throw, and AimHit comes last because it
 * predicts a collision from the final velocity and life. Tick then moves the bits by the fields
 * set here.
 */
namespace Velmora.Look;

// Dirt that a tool wipes off: it clouds up, or flies, glances off what is in its way and lands.
public static partial class WorldFx
{
    /// <summary>Flying bits give way to the tools' own effects from this many sprites on.</summary>
    const int MostForFlying = 90;

    /// <summary>
    /// A kind without an arm of its own gets the soot recipe in BitOf and a reach of 1.
    /// </summary>
    public enum FlyKind { Dust, Lint, Wet, Rust, Soot, Suds, Flake, Peel }

    /// <param name="fling">Scales the throw; above 1 it narrows it too.</param>
    public static void Dust(Vector3 at, Vector3 dir, float size, float fling)
    {
        if (CleanFull)
            return;
        Load();
        var ahead = Flat(dir) * fling;
        // A fling up to 1 leaves the scatter whole, 1.5 gives 0.8, and from 2 on it stays at 0.6.
        float scatter = 1 - 0.4f * Maths.Clamp01(fling - 1);
        for (int left = 5 + (int)(3 * R); left > 0; left--)
        {
            var colour = R < 0.5f ? Bytes(217, 196, 160) : Bytes(230, 214, 184);
            var v = ahead * (0.5f + 0.9f * R) + Scatter(0.6f, 0.35f + 0.5f * R) * scatter;
            float side = (0.75f + 0.5f * R) * (0.16f + 0.14f * R) * 1.45f;
            Puff(colour, (0.5f + 0.2f * R) * 0.85f, at + Scatter(0.3f, 0.05f) * size, v * size, side * size,
                life: (0.9f + 0.6f * R) * 1.25f, grow: (0.35f + 0.3f * R) * 1.4f * size);
        }
        // These darker grains have gravity and no growth, so they drop out of the cloud; the
        // narrowing by fling doesn't touch them.
        for (int i = 0; i < 4; i++)
        {
            var v = ahead * (1.2f + 1.6f * R) + Scatter(1, 1 + 1.4f * R);
            Puff(Bytes(156, 133, 100), 0.9f, at + Scatter(0.3f, 0.05f) * size, v * size, (0.03f + 0.03f * R) * size,
                life: 0.45f + 0.35f * R, gravity: 7 * size, grow: 0);
        }
    }

    /// <summary>
    /// Null and unlisted looks become Dust. Suds and Peel never come from here, so a caller has to
    /// name them itself.
    /// </summary>
    public static FlyKind FlyOf(string? look) => look switch
    {
        "lint" or "webgrime" => FlyKind.Lint,
        "lampgrime" or "glue" or "coffee" or "oil" or "sticky" => FlyKind.Wet,
        "rust" or "blackrust" or "rustpatch" => FlyKind.Rust,
        "burnt" or "soot" => FlyKind.Soot,
        "mold" or "moldy" or "blackmold" or "grime" or "packed" or "debris" or "mud" => FlyKind.Flake,
        _ => FlyKind.Dust,
    };

    /// <param name="blown">They fly far along the stroke and don't land.</param>
    /// <param name="force">0 to 1.</param>
    /// <param name="outward">From the part's middle to the wiped point; the bits fan out that way.</param>
    public static void DirtFly(
        Vector3 at, Vector3 dir, float size, Colour col, FlyKind kind, int n, bool blown = false, float force = 0.5f,
        Vector3 outward = default)
    {
        // The limit is tested once, before any bit is added, so one call can still carry the count
        // past it.
        if (n < 1 || CleanFull || Count > MostForFlying)
            return;
        Load();
        var ahead = Flat(dir);
        // Marks where this call's bits begin, so that the second loop leaves older sprites alone.
        // It relies on new sprites going to the end of the list.
        int first = Count;
        for (int i = 0; i < n; i++)
        {
            AddBit(at, ahead, size, BitOf(kind, col));
            if (kind == FlyKind.Dust)
                AddBit(at, ahead, size, Grit(col));
        }

        // Outward weighs more than the stroke. When it has almost no horizontal length it gives no
        // direction, and the stroke alone decides.
        var fan = outward.XZ.LengthSquared() > 1e-6f ? (0.55f * ahead + 0.75f * Flat(outward)).Normalised : ahead;
        for (int i = first; i < Count; i++)
        {
            Throw(sparks[i], fan, Reach(kind), Maths.Clamp01(force));
            // Has to follow Throw: it replaces the velocity but keeps the size that Throw gave.
            if (blown)
                BlowAway(sparks[i], ahead, size);
            AimHit(sparks[i]);
        }
    }

    /// <summary>Has a sprite glance off the first surface in its straight way. One ray now spares one in every frame.</summary>
    public static void AimHit(Spark s)
    {
        float speed = s.v.Length();
        // A sprite at rest has no direction, and one without a lifetime has no moment to store, so
        // max must be set before this call.
        if (speed < 1e-4f || s.max <= 0)
            return;
        var way = s.v / speed;
        // Looks at most 0.7 seconds ahead along a straight line at the present speed; gravity and
        // drag are left out.
        if (!Rays.Nearest(new Ray(s.pos + way * 0.002f, way), out var hit, speed * MathF.Min(s.max, 0.7f), RayOptions.NoTriggers))
            return;
        // hitT is the life left at impact: with a max of 1.3, a speed of 2 and a hit 0.5 away, it
        // is 1.3 - 0.25 = 1.05. Very near or grazing hits are dropped, which keeps a bit from
        // glancing at once off the surface it starts on.
        if (hit.Distance > 0.004f && Vector3.Dot(way, hit.Normal) < -0.05f)
            (s.hitT, s.hitN) = (s.max - hit.Distance / speed, hit.Normal);
    }

    /// <summary>
    /// Setting Grow is what makes a bit a cloud, as dust and soot do. Soot's negative gravity makes
    /// it rise, since TickPuff subtracts gravity.
    /// </summary>
    static Bit BitOf(FlyKind kind, Colour col) => kind switch
    {
        FlyKind.Dust => new(col, 0.5f + 0.15f * R, new Vector2(0.42f + 0.2f * R),
            Speed: 0.5f + 0.6f * R, Lift: 0.35f + 0.3f * R, Life: 0.9f + 0.5f * R, Grow: 0.35f + 0.2f * R),
        FlyKind.Lint => new(col, 0.85f, new Vector2(0.16f + 0.1f * R, 0.032f),
            Speed: 0.4f + 0.5f * R, Lift: 0.6f + 0.4f * R, Life: 1.4f + 0.6f * R, Gravity: 1.6f, Spin: Off * 5),
        FlyKind.Wet => new(Darker(col, 0.4f), 0.95f, Oblong(0.06f + 0.05f * R, 1 + 0.5f * R),
            Speed: 1.4f + 1.4f * R, Lift: 0.6f + 0.6f * R, Life: 0.8f + 0.5f * R, Jitter: 0.8f, Gravity: 9),
        FlyKind.Rust => new(Colour.Lerp(col, new Colour(0.62f, 0.3f, 0.13f), 0.3f), 1, Oblong(0.07f + 0.06f * R, 0.8f + 0.6f * R),
            Speed: 0.8f + 1.4f * R, Lift: 1.1f + 1.4f * R, Life: 1.2f + 0.7f * R, Jitter: 1.2f, Gravity: 12, Spin: Off * 14),
        FlyKind.Suds => new(Darker(col, 0.18f), 0.97f, Oblong(0.1f + 0.08f * R, 1.05f + 0.3f * R),
            Speed: 2 + 1.6f * R, Lift: 0.25f + 0.35f * R, Life: 1.3f + 0.5f * R, Jitter: 0.5f, Gravity: 15, Spin: Off * 3, Tex: GrimeTex()),
        FlyKind.Flake => new(col, 0.97f, Oblong(0.11f + 0.09f * R, 0.8f + 0.6f * R),
            Speed: 1 + 1.4f * R, Lift: 1 + 1.2f * R, Life: 1.3f + 0.6f * R, Jitter: 1, Gravity: 10, Spin: Off * 12, Tex: FlakeTex()),
        FlyKind.Peel => new(Darker(col, 0.05f), 1, new Vector2(1.1f + 0.4f * R, 0.75f + 0.25f * R) * (0.16f + 0.11f * R),
            Speed: 1.6f + 1.2f * R, Lift: 0.35f + 0.35f * R, Life: 1.4f + 0.5f * R, Jitter: 0.4f, Gravity: 18,
            Spin: MathF.CopySign(0.8f + 1.4f * R, Off), Tex: PlasticTex()),
        _ => new(Colour.Lerp(col, new Colour(0.42f, 0.4f, 0.38f), 0.35f), 0.3f + 0.1f * R, new Vector2(0.36f + 0.16f * R),
            Speed: 0.25f + 0.3f * R, Lift: 0.5f + 0.3f * R, Life: 1.3f + 0.6f * R, Gravity: -0.9f, Grow: 0.45f + 0.25f * R),
    };

    static Bit Grit(Colour col) => new(Darker(col, 0.4f), 0.95f, new Vector2(0.055f + 0.045f * R),
        Speed: 0.8f + 1.2f * R, Lift: 0.8f + R, Life: 0.9f + 0.6f * R, Jitter: 1, Gravity: 7);

    /// <summary>
    /// Scales the horizontal speed in Throw and leaves the lift alone.
    /// </summary>
    static float Reach(FlyKind kind) => kind switch
    {
        FlyKind.Dust => 0.75f,
        FlyKind.Lint => 0.7f,
        FlyKind.Wet or FlyKind.Rust => 1.15f,
        FlyKind.Soot => 0.55f,
        FlyKind.Suds => 1.25f,
        _ => 1,
    };

    static Colour Darker(Colour colour, float by) => Colour.Lerp(colour, Colour.Black, by);

    static Vector2 Oblong(float height, float widthOverHeight) => new(height * widthOverHeight, height);

    /// <summary>
    /// Null survives the scaling: a bit without Grow keeps a null grow, which gives it a floor here
    /// and makes it a chunk in Throw.
    /// </summary>
    static void AddBit(Vector3 at, Vector3 ahead, float size, in Bit bit)
    {
        var spark = FromPool();
        (spark.tex, spark.color, spark.opacity, spark.opacityNow) = (bit.Tex ?? puffTex, Lin(bit.Colour), bit.Opacity, bit.Opacity);
        (spark.pos, spark.rotation, spark.scale) = (at + Scatter(0.25f, 0.04f) * size, AnyAngle, bit.Scale * size);
        (spark.v, spark.spin) = ((ahead * bit.Speed + Scatter(bit.Jitter, bit.Lift)) * size, bit.Spin);
        (spark.gravity, spark.grow, spark.floor) = (bit.Gravity * size, bit.Grow * size, bit.Grow is null ? Floor : null);
        // Gives it the weaker drag in TickPuff and a shrinking end.
        spark.shrinkOut = true;
        Add(spark, bit.Life);
    }

    /// <summary>Makes the bits of one wipe unlike: one chunk in four is much larger, and flies higher and longer.</summary>
    static void Throw(Spark s, Vector3 fan, float reach, float force)
    {
        bool chunk = s.grow is null;
        float kick = chunk && R < 0.25f ? 1.5f + 1.6f * R : 0.75f + 0.5f * R;
        // Only the horizontal speed and the lift are taken from AddBit's velocity; the fan
        // replaces its heading. Size is already in that speed.
        float speed = s.v.XZ.Length() * (0.45f + 1.45f * force) * 1.3f * reach;
        // Maps a kick of 0.75 to 3.1 onto 0 to 1; a kick of 2 gives about 0.53, hence a factor
        // near 1.17.
        if (chunk)
            speed *= 0.85f + 0.6f * Maths.Clamp01((kick - 0.75f) / 2.35f);
        s.v = Maths.AngleAxis(Off * 30, Vector3.Up) * fan * speed + Vector3.Up * (s.v.Y * (0.7f + 0.5f * force));
        // scale0 must change too, because TickPuff's last shrink starts from it. A kick of 2 makes
        // a chunk 5.2 times as large.
        s.scale0 = s.scale *= chunk ? 2.6f * kick : 1.4f;
        if (!chunk)
        {
            s.grow *= 0.9f;
            // life and max change together, so the sprite still counts as newly born.
            s.life = s.max *= 0.6f;
        }
        else if (kick > 1.2f)
        {
            s.v.Y *= 1.3f;
            s.gravity *= 0.7f;
            s.life = s.max *= 1.5f;
        }
    }

    static void BlowAway(Spark s, Vector3 ahead, float size)
    {
        s.v = (ahead * (6.5f + 4.5f * R) + Vector3.Up * (0.4f + 0.6f * R)) * size;
        s.gravity *= 0.25f;
        // Without a floor Land isn't called, so the bit doesn't turn by its spin either.
        s.floor = null;
        s.life = s.max *= 0.8f;
    }

    /// <summary>One bit of dirt, in lengths of the effect's size. One that grows is a cloud; all others land.</summary>
    readonly record struct Bit(
        Colour Colour, float Opacity, Vector2 Scale, float Speed, float Lift, float Life, float Jitter = 0, float? Gravity = null,
        float Spin = 0, float? Grow = null, Texture? Tex = null);
}
