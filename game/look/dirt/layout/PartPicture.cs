namespace Velmora.Look;

/// <summary>The picture on a part's first material, and whether its coordinates can carry the dirt as well.</summary>
sealed class PartPicture(Texture texture, List<DirtSurface> surfaces, int layerSize)
{
    public const int MinPictureTexels = 4096;

    const float Solid = 0.98f;

    // It is judged as an image of this size. Only the pixels that are asked for are read.
    readonly int width = Math.Min(Math.Max(texture.Width, layerSize), 1024), height = Math.Min(Math.Max(texture.Height, layerSize), 1024);

    /// <summary>Its mean light, from 64 samples.</summary>
    public float BaseLum => Enumerable.Range(0, 64).Average(sample =>
    {
        var pixel = At((int)((sample % 8 + 0.5f) * width / 8), (int)((sample / 8 + 0.5f) * height / 8));
        var shown = pixel.Rgb * (texture.Premultiplied ? 1 : pixel.A);
        return DirtyMaterials.Luminance(new Colour(MathF.Pow(shown.X, 2.2f), MathF.Pow(shown.Y, 2.2f), MathF.Pow(shown.Z, 2.2f)));
    });

    public bool Opaque()
    {
        for (int pixel = 0; pixel < width * height; pixel += 7)
        {
            if (At(pixel % width, pixel / width).A < Solid)
                return false;
        }
        return true;
    }

    /// <summary>Opaque at least at the corners of the part's faces.</summary>
    public bool OpaqueUnder() => surfaces.SelectMany(surface => surface.Uvs).Select(TexelMath.PlaceOf)
        .All(place => At(Math.Min((int)(place.X * width), width - 1), Math.Min((int)(place.Y * height), height - 1)).A >= Solid);

    /// <summary>Half of what the part uses of its picture is used again far away on the part.</summary>
    public bool Overlapped()
    {
        const int side = 64;
        if (!surfaces.TrueForAll(surface => surface.HasUvs))
            return false;
        float far = 0.08f * DirtSurface.BoxOf(surfaces).Size.Length();
        var first = new Vector3?[side * side];
        bool[] distant = new bool[side * side];
        foreach (var surface in surfaces)
        {
            for (int face = 0; face < surface.FaceCount; face++)
            {
                var (a, b, c) = surface.Corners(face);
                var (uvA, uvB, uvC) = surface.UvsOf(face);
                foreach (var (x, y, weights) in new TriangleCover(uvA * side, uvB * side, uvC * side, widest: 256))
                {
                    int at = TexelMath.Wrapped(x, y, side);
                    var place = TriangleCover.Mix(weights, a, b, c);
                    distant[at] |= Vector3.DistanceSquared(first[at] ??= place, place) > far * far;
                }
            }
        }
        int covered = first.Count(place => place != null);
        return covered >= 1 && distant.Count(true) >= covered / 2;
    }

    /// <summary>How many of its pixels the part gets, at the density of its thinnest large mesh.</summary>
    public int PictureTexels()
    {
        var sums = surfaces.Where(surface => surface.HasUvs)
            .Select(surface => (Uv: Sum(surface, surface.UvArea), Area: Sum(surface, surface.Area))).ToList();
        double area = sums.Sum(sum => sum.Area), share = sums.Sum(sum => sum.Uv);
        foreach (var sum in sums.Where(sum => area > 0 && sum.Area / area >= 0.1))
            share = Math.Min(share, sum.Uv * area / sum.Area);
        return (int)Math.Min(share * texture.Width * texture.Height, int.MaxValue);

        static double Sum(DirtSurface surface, Func<int, float> ofFace) =>
            Enumerable.Range(0, surface.FaceCount).Sum(face => (double)ofFace(face));
    }

    // Row 0 is the top.
    Colour At(int x, int y) => texture.GetPixel(x * texture.Width / width, texture.Height - 1 - y * texture.Height / height);
}
