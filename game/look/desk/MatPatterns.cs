/*
 * Works out the colour of a mat at one point, for the bench print and the shop swatch alike. The
 * constructor prepares the colours and the angle, and Fill picks a formula by style: most give a
 * share between the first two colours, while Slope and Ramp run through the whole list. Shares u
 * and v stretch with the picture, whereas x and y count pattern pixels, so that motifs keep their
 * size. Nothing changes after construction, which lets MatArt call Fill from several threads.
 */
using static Velmora.Player.Cosmetics;

namespace Velmora.Look;

/// <summary>A mat's colours in its pattern, without the grid. A mat of one colour stands in for its second itself.</summary>
public sealed class MatPatterns
{
    readonly MatStyle style;
    readonly Vector3 first, second;
    readonly Vector3[] soft;
    readonly float cos, sin;

    public MatPatterns(Cosmetics.Mat mat)
    {
        Vector3[] colours = [.. mat.Colors.Select(colour => colour.Rgb)];
        // Needs at least one colour: Aggregate throws on an empty list.
        var mean = colours.Aggregate(Vector3.Add) / colours.Length;
        (style, first, second) = (mat.style, colours[0], colours[Math.Min(1, colours.Length - 1)]);
        soft = [.. colours.Select(colour => Vector3.Lerp(colour, mean, 0.14f))];
        (sin, cos) = MathF.SinCos(mat.angle * Maths.DegToRad);
        // Weighs the mean by how bright each channel looks: pure green gives 0.72 and gets dark
        // lines, pure red 0.21 and does not.
        DarkLines = Vector3.Dot(mean, new Vector3(0.2126f, 0.7152f, 0.0722f)) > 0.55f;
    }

    /// <summary>The mat is so light that its grid is drawn dark.</summary>
    public bool DarkLines { get; }

    /// <summary>0 to 1, the same in every run.</summary>
    public static float Hash(int x, int y)
    {
        // Relies on uint arithmetic that wraps round, also for negative cells. The low 24 bits
        // over 2^24 stay below 1 and fit a float exactly; Hash(0, 0) is 0.
        uint bits = (uint)x * 374761393 + (uint)y * 668265263;
        bits = (bits ^ bits >> 13) * 1274126177;
        return ((bits ^ bits >> 16) & 0xFFFFFF) / (float)(1 << 24);
    }

    /// <param name="repeatX">After so many cells it begins again.</param>
    public static float Noise(float x, float y, int repeatX = int.MaxValue)
    {
        // Only the right neighbour wraps, so with repeatX the caller must keep x from 0 to below
        // it. In the last cell, right becomes 0 and the edges meet.
        int left = (int)MathF.Floor(x), top = (int)MathF.Floor(y), right = (left + 1) % repeatX;
        float across = Smooth(x - left), upper = float.Lerp(Hash(left, top), Hash(right, top), across);
        return float.Lerp(upper, float.Lerp(Hash(left, top + 1), Hash(right, top + 1), across), Smooth(y - top));
    }

    /// <summary>The colour at a share u, v of the picture and at pixel x, y of the pattern, both from the top left.</summary>
    public Vector3 Fill(float u, float v, float x, float y) => style switch
    {
        MatStyle.Linear => Slope(u, v),
        MatStyle.Radial => Ramp(new Vector2(u - 0.58f, (v - 0.4f) * 1.67f).Length() / 1.1f),
        MatStyle.Split => Towards(Smooth(((u - 0.5f) * 1024 + (v - 0.5f) * 1712 * 0.45f) / 10 + 0.5f)),
        MatStyle.Stripes => Towards(Smooth((MathF.Cos((cos * x + sin * y) / 110 * MathF.Tau) * 0.5f + 0.3f) / 0.6f) * 0.8f + 0.1f),
        MatStyle.Dots => Towards(Dot(x, y) * 0.75f),
        MatStyle.Check => Towards(1 - ((Band(x) + Band(y)) * 0.5f * 0.55f + 0.2f)),
        MatStyle.Wood => Towards(Wood(x, y)),
        MatStyle.Denim => Towards(Denim(x, y)),
        MatStyle.Felt => first * (1 + (Noise(x * 0.012f, y * 0.012f) - 0.5f) * 0.06f + (Noise(x * 0.035f, y * 0.035f) - 0.5f) * 0.04f),
        MatStyle.Stars => Vector3.Lerp(Slope(u, v), new Vector3(0.96f, 0.92f, 0.8f), Star(x, y)),
        _ => first,
    };

    static float Smooth(float t) => Maths.Smooth(Maths.Clamp01(t));

    static float Dot(float x, float y)
    {
        // Every other row moves by half a cell. A dot is full up to 10.5 from its centre and gone
        // at 13.5.
        float shift = (int)MathF.Floor(y / 64) % 2 == 0 ? 0 : 32;
        return 1 - Smooth((new Vector2(Maths.Repeat(x + shift, 64) - 32, Maths.Repeat(y, 64) - 32).Length() - 10.5f) / 3);
    }

    /// <summary>
    /// 1 within 22 of the middle of each 96, 0 from 26 on. Two of them give Check three main
    /// shares: 0.8, 0.525 and 0.25.
    /// </summary>
    static float Band(float place) => 1 - Smooth((MathF.Abs(Maths.Repeat(place, 96) - 48) - 22) / 4);

    static float Wood(float x, float y)
    {
        float drift = Noise(x * 0.004f, y * 0.0012f) * 4 + Noise(x * 0.012f, y * 0.003f) / 2;
        float ring = 0.5f - 0.5f * MathF.Cos((x * 0.01f + drift) * MathF.Tau);
        return Noise(x * 0.05f, y * 0.0035f) * 0.18f + ring * ring * 0.5f + 0.12f;
    }

    static float Denim(float x, float y) => (MathF.Sin((y * 0.6f + x) / 12 * MathF.Tau) * 0.5f + 0.5f) * 0.12f
        + (Noise(x * 0.004f, y * 0.004f) * 0.7f + Noise(x * 0.011f, y * 0.011f) * 0.3f) * 0.5f + 0.1f;

    /// <summary>One cell in five holds a star.</summary>
    static float Star(float x, float y)
    {
        const int Cell = 56;
        int column = (int)MathF.Floor(x / Cell), row = (int)MathF.Floor(y / Cell);
        float luck = Hash(column, row);
        if (luck <= 0.8f)
            return 0;
        // Only the pixel's own cell is looked at, so the centre keeps 10 from its borders; the
        // core reaches 1.3 * 3.5 = 4.55 at most.
        var star = new Vector2(column * Cell + 10 + Hash(column + 91, row) * 36, row * Cell + 10 + Hash(column, row + 57) * 36);
        float away = Vector2.Distance(star, new Vector2(x, y)), size = (luck - 0.8f) / 0.2f * 1.5f + 2;
        float glow = Maths.Clamp01(1 - away / (size * 3.2f)), core = 1 - Smooth((away - size * 0.4f) / (size * 0.9f));
        return (Hash(column + 7, row + 3) * 0.35f + 0.65f) * (glow * glow * 0.08f + core * 0.4f);
    }

    Vector3 Towards(float share) => Vector3.Lerp(first, second, share);

    /// <summary>
    /// The divisor makes the outermost corners land on 0 and 1 at any angle.
    /// </summary>
    Vector3 Slope(float u, float v) => Ramp(((u - 0.5f) * cos + (v - 0.5f) * sin) / (MathF.Abs(cos) + MathF.Abs(sin)) + 0.5f);

    Vector3 Ramp(float share)
    {
        if (soft.Length == 1)
            return soft[0];
        float place = Maths.Clamp01(share) * (soft.Length - 1);
        // At share 1 the place is the last index; the limit keeps i + 1 in range and the blend
        // then gives the last colour. Three colours at 0.75 give place 1.5, between the second and
        // third.
        int i = Math.Min(soft.Length - 2, (int)place);
        return Vector3.Lerp(soft[i], soft[i + 1], Smooth(place - i));
    }
}
