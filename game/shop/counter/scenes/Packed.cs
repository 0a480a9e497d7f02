namespace Velmora.Shop;

/// <summary>One thing on its way into the parcel.</summary>
/// <param name="above">Where it hangs over the box, at its fitted size.</param>
/// <param name="inside">Where it lies in the box, at half of that.</param>
public sealed record Packed(Node t, Vector3 pos, Vector3 scale, Vector3 above, Vector3 inside, float fit)
{
    public const float PackFitAcross = 0.8f, PackFitHigh = 1.1f;

    public static Packed PackOf(Node t, Parcel parcel, Vector3 onMat)
    {
        var bounds = WorldFx.BoundsOf(t);
        float Along(Vector3 axis) => Vector3.Dot(Vector3.Abs(axis), bounds.Size);
        static float Fit(float room, float size) => size > 0.0001f ? MathF.Min(1, room / size) : 1;

        float across = Fit(PackFitAcross * parcel.innerW, Along(parcel.root.Right));
        float deep = Fit(PackFitAcross * parcel.innerD, Along(parcel.root.Forward));
        float fit = MathF.Min(MathF.Min(across, deep), Fit(PackFitHigh * parcel.h, bounds.Size.Y));
        var offCentre = fit * (bounds.Centre - t.Position);
        var above = onMat + Vector3.Up * (1.08f * parcel.h + bounds.Extents.Y * fit) - offCentre;
        return new Packed(t, t.Position, t.LocalScale, above, onMat + Vector3.Up * 0.3f * parcel.h - offCentre / 2, fit);
    }

    /// <summary>Straight up, over the box, and down into it.</summary>
    public void Fly(float k)
    {
        if (!t.Alive)
            return;
        float d = 0.5f - 0.5f * MathF.Cos(MathF.PI * k), rest = 1 - d;
        t.Position = rest * rest * rest * pos + 3 * d * rest * (rest * (pos with { Y = above.Y }) + d * above) + d * d * d * inside;
        float fitted = float.Lerp(1, fit, Ease.OutCubic(Maths.Clamp01(k / 0.6f)));
        t.LocalScale = scale * fitted * (1 - 0.5f * Maths.Smooth(Maths.InverseLerp(0.7f, 1, k)));
    }

    public void Shrink(float k)
    {
        if (t.Alive)
            t.LocalScale = scale * fit * 0.5f * MathF.Max(0.01f, 1 - k);
    }

    public void PutBack(bool shown)
    {
        if (t.Alive)
            (t.Active, t.Position, t.LocalScale) = (shown, pos, scale);
    }
}
