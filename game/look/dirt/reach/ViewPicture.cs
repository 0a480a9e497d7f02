using System.Runtime.CompilerServices;

namespace Velmora.Look;

/// <summary>A small depth picture of a part from one view, which tells what of the layer that view shows.</summary>
sealed class ViewPicture
{
    const int Side = 128, Around = Side / 32;
    const float Nothing = float.MinValue;

    /// <summary>A face that looks less towards the eye is seen from its edge, and so not at all.</summary>
    public const float LeastFacing = 0.1f;

    public readonly Vector3 towardsEye;

    readonly Vector3 centre, right, up;
    readonly float radius;
    readonly float[] depth = new float[Side * Side];
    readonly Vector2?[] dirtyUv = new Vector2?[Side * Side];

    /// <param name="box">Round all that will be drawn, in the part's own frame.</param>
    public ViewPicture(DirtView view, Bounds box)
    {
        (centre, radius) = (box.Centre, MathF.Max(0.001f, box.Extents.Length()));
        var basis = DirtView.Basis(view.Way);
        (towardsEye, right, up) = (Dirt.T3(view.Way), Dirt.T3(basis.Right), Dirt.T3(basis.Up));
        Array.Fill(depth, Nothing);
    }

    /// <summary>A dirty mesh shows only its front; any other hides what lies behind it from both sides.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Draw(DirtSurface surface, bool isDirty)
    {
        for (int face = 0; face < surface.FaceCount; face++)
        {
            if (isDirty && Vector3.Dot(surface.Winding(face), towardsEye) <= 0)
                continue;
            var corners = surface.Corners(face);
            var (a, b, c) = (Project(corners.A), Project(corners.B), Project(corners.C));
            var (uvA, uvB, uvC) = surface.UvsOf(face);
            foreach (var (x, y, weights) in new TriangleCover(a.XY, b.XY, c.XY, side: Side))
            {
                float near = Vector3.Dot(weights, new Vector3(a.Z, b.Z, c.Z));
                if (near <= depth[x + y * Side])
                    continue;
                depth[x + y * Side] = near;
                dirtyUv[x + y * Side] = isDirty ? uvA * weights.X + uvB * weights.Y + uvC * weights.Z : null;
            }
        }
    }

    /// <summary>The texels of the measuring grid that it shows.</summary>
    public int[] MeasureTexels(bool hasDeadSpot)
    {
        bool[] seen = new bool[DirtMeasures.Count];
        foreach (var pixel in dirtyUv)
        {
            if (pixel is not { } uv)
                continue;
            int u = Folded(uv.X), v = Folded(uv.Y);
            if (!hasDeadSpot || v < 253 || u > 2)
                seen[Math.Min(Dirt.M - 1, u * Dirt.M / 255) + Dirt.M * Math.Min(Dirt.M - 1, (255 - v) * Dirt.M / 255)] = true;
        }
        return DirtMeasures.Listed(seen);

        // Repeats fall together, and 1 stays 1.
        static int Folded(float value) => Colour.ToByte(value - MathF.Floor(0.9999f * value));
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool Shows(PositionMap positions, int texel)
    {
        float facing = positions.FaceNormal(texel) is var normal && normal != default ? Vector3.Dot(normal, towardsEye) : 1;
        if (facing < LeastFacing)
            return false;
        float slope = MathF.Sqrt(MathF.Max(0, 1 - facing * facing)) / facing;
        if (Shows(positions.posMap[texel], slope))
            return true;
        foreach (var place in positions.IsSingle(texel) ? [] : positions.PlacesOf(texel))
        {
            if (Shows(place, slope))
                return true;
        }
        return false;
    }

    Vector3 Project(Vector3 place)
    {
        var offset = place - centre;
        var across = new Vector2(Vector3.Dot(offset, right), Vector3.Dot(offset, up)) / radius;
        return new Vector3((across + Vector2.One) * (Side / 2), Vector3.Dot(offset, towardsEye));
    }

    // What is seen only through a narrow hole does not count.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    bool Shows(Vector3 place, float slope)
    {
        var seen = Project(place);
        int x = TexelMath.Floor(seen.X), y = TexelMath.Floor(seen.Y);
        if ((uint)x >= Side || (uint)y >= Side || IsCovered(x + y * Side, seen.Z, slope))
            return false;
        float rim = seen.Z + radius / 16;
        // Its own pixel, which the loops pass too, doesn't count.
        int higher = depth[x + y * Side] > rim ? -1 : 0;
        for (int row = Math.Max(y - Around, y % Around); row <= y + Around && row < Side; row += Around)
        {
            for (int column = Math.Max(x - Around, x % Around); column <= x + Around && column < Side; column += Around)
                higher += depth[column + row * Side] > rim ? 1 : 0;
        }
        return higher < 6;
    }

    // Within a pixel a slanted face rises by its slope: it must not hide itself, but what lies under an edge is hidden.
    bool IsCovered(int pixel, float nearness, float slope) =>
        depth[pixel] > nearness + 2 * radius / Side * MathF.Max(2, 1 + slope);
}
