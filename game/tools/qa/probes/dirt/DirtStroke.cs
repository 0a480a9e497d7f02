/*
 * Wipes dirt off a shape by casting a ray at it for each touch and scrubbing where the ray hits.
 * Look chooses the side to work on and the axes across it, and Touch uses these until the next
 * look, so the first call must be touch 0 of a frame that is a multiple of 40. All chance comes
 * from the Random passed in, so the same seed on the same dirt gives the same stroke.
 */
namespace Velmora.Tools;

/// <summary>A scripted cleaning stroke, the same on every run: it wanders over the shape's dirtiest side, and looks again every 40 frames.</summary>
sealed class DirtStroke
{
    const int FramesBetweenLooks = 40;

    readonly Node shape;
    readonly Dirt dirt;
    readonly Random rng;
    readonly MeshCollider collider;
    readonly Vector3 centre;
    /// <summary>
    /// The length of the bounds' extents, so rays that start 3 radii out begin outside the shape,
    /// and 6 radii take them right through it. Reach and wipe sizes scale with it too.
    /// </summary>
    readonly float radius;
    Vector3 view, across, up;
    float drift;

    public DirtStroke(Node shape, Dirt dirt, Random rng)
    {
        (this.shape, this.dirt, this.rng, collider) = (shape, dirt, rng, shape.Get<MeshCollider>()!);
        var box = shape.Get<MeshRenderer>()!.Bounds;
        (centre, radius) = (box.Centre, box.Extents.Length());
    }

    void Look()
    {
        // With no dirty side to go to, any direction will do, so the touches go on and the work a
        // frame stays comparable.
        view = dirt.DirtySide() is { } side ? (shape.Rotation * Dirt.T3(side)).Normalised : AnyWay();
        // When the view is nearly along Y, the cross product with Y would be close to zero, so X
        // takes its place.
        across = Vector3.Cross(view, MathF.Abs(view.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX).Normalised;
        up = Vector3.Cross(view, across).Normalised;
        drift = rng.NextSingle();
    }

    Vector3 AnyWay()
    {
        var (sin, cos) = MathF.SinCos(MathF.Tau * rng.NextSingle());
        // A y drawn evenly from -1 to 1, with s as the circle's radius at that height, spreads
        // directions evenly over the sphere: y = 0.6 gives s = 0.8.
        float y = 2 * rng.NextSingle() - 1, s = MathF.Sqrt(1 - y * y);
        return new Vector3(s * cos, y, s * sin);
    }

    public void Touch(string tool, int frame, int touch, DirtResult result)
    {
        if (touch == 0 && frame % FramesBetweenLooks == 0)
            Look();
        // With 8 touches a frame the last is at 0.77 and the next frame starts at 0.9, so the path
        // hardly jumps. x crosses from -0.8 to 0.8 in about 5 frames while y swings slowly.
        float a = 0.9f * frame + 0.11f * touch;
        float x = ToAndFro(0.35f * a, 1.6f) - 0.8f, y = 0.6f * MathF.Sin(MathF.Tau * (0.04f * a + drift));
        result.Touches++;
        var ray = new Ray(centre + 0.7f * radius * (across * x + up * y) + 3 * radius * view, -view);
        if (!collider.Cast(ray, out var hit, 6 * radius))
        {
            result.Misses++;
            return;
        }

        var (wide, deep) = tool == "sponge" ? (0.18f * radius, 0.12f * radius) : (0.3f * radius, 0.08f * radius);
        // The reach must be set before the scrubbing and cleared after it. A miss returns before
        // this, so it leaves nothing to clear.
        dirt.SetReach(hit, 1.3f * (tool == "air" ? 0.2f * radius : MathF.Max(wide, deep)));
        if (tool == "air")
            Blow(hit);
        else
            Rub(tool, hit, wide, deep);
        dirt.ClearReach();
    }

    /// <summary>
    /// A zigzag from 0 up to length and back. With a length of 1.6, t = 1 gives 1, t = 2 gives 1.2
    /// and t = 3.2 is at 0 again.
    /// </summary>
    static float ToAndFro(float t, float length)
    {
        float at = t - MathF.Floor(t / (2 * length)) * 2 * length;
        return length - MathF.Abs(at - length);
    }

    /// <summary>In texels of the layer.</summary>
    float WipeRadius(string tool, in RayHit hit)
    {
        float share = tool switch { "sponge" => 1.3f, "air" => 1.2f, _ => 1.43f }, fine = dirt.S / 256f;
        if (dirt.TexelsPerUnit(hit) is not { } density || radius <= 0)
            return fine * (tool == "sponge" ? 28 : 26);
        // Radius 1 and 160 texels a unit give a brush about 50 texels. The upper limit grows with
        // the layer, 110 at 256 and 220 at 512, while the lower one stays at 18.
        return MathF.Max(18, MathF.Min(110 * fine, 0.22f * radius * share * density));
    }

    /// <summary>A puff, and a weaker one beside it.</summary>
    void Blow(in RayHit hit)
    {
        float size = 1.4f * WipeRadius("air", hit);
        dirt.Scrub(hit.Uv, size, 1);
        // The second puff is placed by dividing by the density, so without a usable one there is
        // just the first.
        if (dirt.TexelsPerUnit(hit) is not (> 1e-4f and var density))
            return;
        var beside = Maths.ProjectOnPlane(across, hit.Normal).Normalised * (0.9f * size / density);
        // The offset is in texels, so dividing by the layer's size makes it uv. Its y is turned
        // round because it runs against v.
        if (dirt.TexelOffset(hit, beside) is { } off)
            dirt.Scrub(hit.Uv + new Vector2(off.X, -off.Y) / dirt.S, 0.7f * size, 0.5f);
    }

    void Rub(string tool, in RayHit hit, float wide, float deep)
    {
        // The two half axes of the wiped patch, laid flat on the surface and turned into texels.
        // If either can't be found, a plain round scrub stands in.
        var a = dirt.TexelOffset(hit, Maths.ProjectOnPlane(across, hit.Normal).Normalised * wide);
        var b = dirt.TexelOffset(hit, Maths.ProjectOnPlane(up, hit.Normal).Normalised * deep);
        float size = WipeRadius(tool, hit);
        if (a is not { } u || b is not { } v)
            dirt.Scrub(hit.Uv, size, 1);
        else if (tool == "sponge")
            dirt.ScrubShape(hit.Uv, Short(u), Short(v), round: 0.45f, feather: 0.9f, streaks: 0, strength: 0.5f, share: 1, blade: false);
        else
            dirt.ScrubShape(hit.Uv, Short(u), Short(v), round: 1, feather: 0.4f, streaks: 0.15f, strength: 3, share: 1, blade: false);

        // Keeps the direction but limits the length to 2.5 times the wipe radius: at a size of 20,
        // an offset of 80 texels becomes 50.
        Vector2 Short(Vector2 half) => half.Length() is var length && length > 2.5f * size ? half * (2.5f * size / length) : half;
    }
}
