/*
 * Scatters dust over the surface texels of some rects. Lay is the way in: it gathers the texels,
 * measures their spacing on the part, then runs the passes in a fixed order, each over what the
 * last one left. Holes, clumps and fibres go through Mark, which finds texels by their place in
 * space; specks go through Speck, which steps through the picture instead. The passes share one
 * random source, so another order or number of draws changes the later marks.
 */
using System.Diagnostics;

namespace Velmora.Look;

/// <summary>The older dust: clumps, fluff and specks painted on the surface, round there whatever the layout stretches.</summary>
sealed class DustMarks
{
    static readonly Vector3 PaleClump = Rgb(222, 216, 204), DarkClump = Rgb(158, 148, 128);
    static readonly Vector3 Fluff = Rgb(238, 232, 218), UnderFluff = Rgb(120, 108, 88);
    static readonly Vector3 DarkSpeck = Rgb(96, 84, 64), LightSpeck = Rgb(232, 226, 214);

    readonly Dirt dirt;
    readonly PositionMap positions;
    readonly Func<float> random;
    readonly List<int> texels;
    readonly PlaceGrid grid;

    // The length of the shortest side on the part, and how many usual cells the texels would fill.
    readonly float unit, cellsFull;
    int marks;

    DustMarks(Dirt dirt, List<int> texels, float spacing, float shortestSide)
    {
        (this.dirt, this.texels, positions, random) = (dirt, texels, dirt.Positions!, dirt.rand);
        // The shortest side in texels times the spacing gives a length on the part. Even dust caps
        // the side at a third of the picture: with S 1024, a side of 512 counts as 341.
        unit = spacing * (dirt.EvenWanted ? MathF.Min(shortestSide, dirt.S / 3f) : shortestSide);
        cellsFull = texels.Count / 10922.24f;
        grid = positions.GridOf(texels, MathF.Max(12 * spacing, 0.00001f));
    }

    public static bool Lay(Dirt dirt, Rect[] rects, float strength)
    {
        var watch = Stopwatch.StartNew();
        var positions = dirt.EnsurePosMap();
        List<int> texels =
            [.. rects.SelectMany(rect => TexelMath.TexelsIn(rect, dirt.S)).Where(texel => positions.FaceNormal(texel) != default)];
        var spacings = positions.Spacings(texels.Where((_, i) => i % 3 == 0), positions.IsSingle, 3000);
        // Too little surface to measure by or pick from; nothing is painted yet, and the caller
        // learns it from false.
        if (texels.Count <= 15 || spacings.Count < 4)
            return false;

        var dust = new DustMarks(dirt, texels, TexelMath.Median(spacings), rects.Min(rect => MathF.Min(rect.Width, rect.Height)));
        if (strength >= 1)
        {
            // Holes erase whatever lies beneath, so they come after this coat and before the
            // clumps, which stay whole.
            SurfaceDust.Over(dirt, rects, 0.62f);
            dust.Holes();
        }
        dust.Clumps(strength);
        dust.Fibres(strength);
        dust.Specks(90 * strength, DarkSpeck, 0.8f, 0.55f);
        dust.Specks(260 * strength, LightSpeck, 0.55f, 0.5f);
        if (strength >= 1)
            dust.TopFilm();
        dirt.layer.TouchAll();
        dirt.Say($"dust laid in 3D over {texels.Count} texels of {rects.Length} rect(s), {dust.marks} marks, k {strength:0.##}, "
            + $"in {watch.ElapsedMilliseconds} ms");
        return true;
    }

    static Vector3 Rgb(int red, int green, int blue) => Colour.FromBytes(red, green, blue).Rgb;

    /// <summary>
    /// Two directions at right angles within the surface. Up crossed with a normal along it would
    /// give zero, so nearly vertical normals use Right.
    /// </summary>
    static (Vector3, Vector3) Tangents(Vector3 normal)
    {
        var first = Vector3.Cross(normal, MathF.Abs(normal.Y) < 0.9f ? Vector3.Up : Vector3.Right).Normalised;
        return (first, Vector3.Cross(normal, first));
    }

    int Pick() => texels[TexelMath.Pick(random, texels.Count)];

    /// <summary>
    /// Scales a number per cell to the texels there are: 21844 fill about 2 cells, so 26 gives 52
    /// marks, while 500 at 7 give 0.32, thus none.
    /// </summary>
    int Count(float inACell) => Maths.RoundEven(cellsFull * inACell);

    void Holes()
    {
        bool even = dirt.EvenWanted;
        for (int left = Count(even ? 4 : 9); left > 0; left--)
        {
            Mark(Pick(), unit * (0.16f * random() + 0.1f), colour: null, even ? 0.1f * random() + 0.1f : 0.25f * random() + 0.3f,
                squash: 0.6f * random() + 0.5f, turn: random() * MathF.PI);
        }
    }

    void Clumps(float strength)
    {
        for (int left = Count(26 * strength); left > 0; left--)
        {
            bool isPale = random() < 0.55f;
            float radius = unit * (0.2f * random() + 0.08f), alpha = (isPale ? 0.5f : 0.3f) * (dirt.EvenWanted ? 0.5f : 1);
            Mark(Pick(), radius, isPale ? PaleClump : DarkClump, alpha, squash: 0.6f * random() + 0.6f, turn: random() * MathF.PI);
        }
    }

    void Fibres(float strength)
    {
        for (int left = Count(7 * strength); left > 0; left--)
        {
            int at = Pick();
            var (first, second) = Tangents(positions.Way3(at));
            // Pick gives 0 to 6, so a tuft has 6 to 12 specks, all round one texel.
            for (int specks = TexelMath.Pick(random, 7) + 6; specks > 0; specks--)
            {
                var (sin, cos) = MathF.SinCos(random() * MathF.Tau);
                var offset = (first * cos + second * sin) * unit * 0.05f * random();
                Mark(at, unit * (0.025f * random() + 0.015f), Fluff, 0.95f, offset: offset);
            }
            // On a level face this shrinks to nothing and has no direction to normalise, so the
            // under-fluff then stays centred.
            var downhill = Maths.ProjectOnPlane(Vector3.Down, positions.Way3(at));
            Mark(at, unit * 0.05f, UnderFluff, 0.25f, 0.5f,
                offset: downhill.Length() > 0.001f ? downhill.Normalised * unit * 0.012f : default);
        }
    }

    /// <summary>
    /// The size is in texels; the number also follows the static DirtLooks.PaintDensity as it
    /// stands when this runs.
    /// </summary>
    void Specks(float inACell, Vector3 colour, float size, float alpha)
    {
        for (int left = Count(inACell * DirtLooks.PaintDensity); left > 0; left--)
            Speck(Pick(), (random() + 0.5f) * size, colour, (0.5f * random() + 0.5f) * alpha);
    }

    void TopFilm()
    {
        foreach (int texel in texels)
            TexelMath.Lay(ref dirt.Texels[texel], DirtCoat.TopFilm.Rgb,
                DirtCoat.TopFilm.A * TexelMath.Smooth(0.3f, 0.9f, positions.Way3(texel).Y));
    }

    // An ellipse on the surface; without a colour, it erases.
    void Mark(int at, float radius, Vector3? colour, float alpha, float squash = 1, float turn = 0, Vector3 offset = default)
    {
        marks++;
        Vector3 centre = positions.posMap[at] + offset, normal = positions.Way3(at);
        var (first, second) = Tangents(normal);
        var (sin, cos) = MathF.SinCos(turn);
        Vector3 along = first * cos + second * sin, across = second * cos - first * sin;
        float longest = radius * MathF.Max(1, squash);
        var layer = dirt.Texels;
        // No accepted texel lies farther: less than longest within the plane and 0.6 of it off the
        // plane make 1 + 0.36 = 1.36 squared, just below 1.37.
        foreach (var (texel, place) in grid.Near(centre, MathF.Sqrt(1.37f) * longest))
        {
            var away = place - centre;
            var flat = new Vector2(Vector3.Dot(along, away), Vector3.Dot(across, away)) / radius;
            // The circle test keeps cover above zero even if squash exceeds 1. With squash 0.6 the
            // short side ends at a flat length of 0.6, where cover is still 0.4 of alpha.
            bool isInside = flat.LengthSquared() < 1 && new Vector2(flat.X, flat.Y / squash).LengthSquared() <= 1;
            // Leaves out other walls close by: texels too far off the plane, or turned more than
            // about 72 degrees from the normal.
            if (!isInside || MathF.Abs(Vector3.Dot(normal, away)) > 0.6f * longest || Vector3.Dot(normal, positions.Way3(texel)) < 0.3f)
                continue;
            float cover = (1 - flat.Length()) * alpha;
            if (colour is { } laid)
                TexelMath.Lay(ref layer[texel], laid, cover);
            else
                layer[texel] *= 1 - cover;
        }
    }

    /// <summary>
    /// Round in the picture, not on the part. A radius of 0.5 hits only the centre texel; at 1.2
    /// the four beside it get 1 - 1/1.44 = 0.31 of alpha and the diagonals none.
    /// </summary>
    void Speck(int at, float radius, Vector3 colour, float alpha)
    {
        int around = Math.Max(1, TexelMath.Ceiling(radius));
        radius = MathF.Max(radius, 0.5f);
        for (int y = -around; y <= around; y++)
        {
            for (int x = -around; x <= around; x++)
            {
                float square = (x * x + y * y) / (radius * radius);
                if (square < 1 && TexelRings.Beside(at, (x, y), dirt.S) is >= 0 and var texel && positions.IsPlaced(texel))
                    TexelMath.Lay(ref dirt.Texels[texel], colour, (1 - square) * alpha);
            }
        }
    }
}
