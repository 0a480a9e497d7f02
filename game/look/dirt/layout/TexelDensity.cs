namespace Velmora.Look;

/// <summary>How many texels a layer has, and how many of them a length on the part spans.</summary>
sealed class TexelDensity(Dirt dirt)
{
    readonly Dictionary<Mesh, Vector2[]> meshUvs = [];
    bool sizeChosen;

    /// <summary>Once, when the layout is final and before any image is made.</summary>
    public void ChooseSize()
    {
        if (sizeChosen)
            return;
        sizeChosen = true;
        bool planned = dirt.resWanted is 128 or 256 or 512;
        float patch = Dirt.FixedSize || dirt.HasHandDust || planned || dirt.wipeReach <= 0 ? 0 : MeanTexelsPerUnit() * dirt.wipeReach;
        var (size, reason) = patch switch
        {
            _ when Dirt.FixedSize => (256, "-dirt256"),
            _ when dirt.HasHandDust => (256, "hand-painted dust"),
            _ when planned => (dirt.resWanted, "the plan's res"),
            > 0 and < 18 => (512, "its tool's patch under 18 texels at 256"),
            > 220 => (128, "its tool's patch over 220 texels at 256"),
            _ => (256, "usual"),
        };
        if (size == 512 && !DustQuality.BigLayers)
            (size, reason) = (256, reason + ", 512 off (memory)");
        dirt.S = size;
        dirt.Say($"a {size} x {size} layer ({reason}{(patch > 0 ? $", tool patch {patch:0.#} texels at 256" : "")})");
    }

    /// <summary>Texels of a layer of 256 to a unit of the world; 0 where the UVs overlap or repeat.</summary>
    public float MeanTexelsPerUnit()
    {
        double area = 0, uvArea = 0;
        var toWorld = dirt.root.LocalToWorld;
        foreach (var surface in dirt.Layout.Surfaces)
        {
            for (int face = 0; face < surface.FaceCount; face++)
            {
                var (a, b, c) = surface.Corners(face);
                Vector3 toB = Vector3.TransformNormal(b - a, toWorld), toC = Vector3.TransformNormal(c - a, toWorld);
                float inWorld = Vector3.Cross(toB, toC).Length() / 2;
                if (inWorld > 0 && surface.UvArea(face) > 0)
                    (area, uvArea) = (area + inWorld, uvArea + surface.UvArea(face));
            }
        }
        return area <= 0 || uvArea > 1.5 ? 0 : 256 * (float)Math.Sqrt(uvArea / area);
    }

    /// <summary>Texels to a unit of the mesh's own frame.</summary>
    public static float TexelsPerObjectUnit(Mesh? mesh, int size)
    {
        if (mesh == null || DirtSurface.UvsOf(mesh) is not { Length: > 0 } uvs)
            return size;
        double area = 0, uvArea = 0;
        var places = mesh.Positions;
        for (int i = 0; i + 2 < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = (mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]);
            area += Vector3.Cross(places[b] - places[a], places[c] - places[a]).Length();
            uvArea += MathF.Abs(TexelMath.Cross(uvs[b] - uvs[a], uvs[c] - uvs[a]));
        }
        return area <= 0 || uvArea <= 0 ? size : size * (float)Math.Sqrt(uvArea / area);
    }

    /// <summary>So that the first touch allocates nothing.</summary>
    public void ReadAhead()
    {
        foreach (var surface in dirt.Layout.Surfaces)
            meshUvs[surface.Mesh] = surface.Uvs;
    }

    public float? TexelsPerUnit(in RayHit hit)
    {
        if (EdgesAt(hit, afresh: Dirt.OldTexelArrays) is not var (toB, toC, texelsToB, texelsToC))
            return null;
        float area = Vector3.Cross(toB, toC).Length() / 2, texels = MathF.Abs(TexelMath.Cross(texelsToB, texelsToC)) / 2;
        return area <= 1e-10f || texels <= 0.000001f ? null : MathF.Sqrt(texels / area);
    }

    public Vector2? TexelOffset(in RayHit hit, Vector3 offset)
    {
        if (EdgesAt(hit, afresh: false) is not var (toB, toC, texelsToB, texelsToC))
            return null;
        // By the normal, since the difference of the edges' products loses all its digits on a sliver.
        var normal = Vector3.Cross(toB, toC);
        float square = normal.LengthSquared();
        if (square <= 1e-12f)
            return null;
        float alongB = Vector3.Dot(Vector3.Cross(offset, toC), normal) / square;
        float alongC = Vector3.Dot(Vector3.Cross(toB, offset), normal) / square;
        return alongB * texelsToB + alongC * texelsToC;
    }

    /// <summary>
    /// The touch's place on the layer, and the steps of one texel to the right and down, in the part's own frame. Stamps are sized by the
    /// touched face, so only that face carries them back onto the part at their true size.
    /// </summary>
    public (Vector2 At, Vector3 Dx, Vector3 Dy)? StepsAt(in RayHit hit)
    {
        if (EdgesAt(hit, afresh: false) is not var (toB, toC, texelsToB, texelsToC))
            return null;
        float det = TexelMath.Cross(texelsToB, texelsToC);
        return MathF.Abs(det) < 1e-6f ? null : (
            TexelMath.PlaceOf(hit.Uv) * dirt.S,
            dirt.root.VectorToLocal((toB * texelsToC.Y - toC * texelsToB.Y) / det),
            dirt.root.VectorToLocal((toC * texelsToB.X - toB * texelsToC.X) / det));
    }

    // Two edges of the face that was hit: in the world, and on the layer.
    (Vector3, Vector3, Vector2, Vector2)? EdgesAt(in RayHit hit, bool afresh)
    {
        if (hit.Collider?.Mesh is not { } mesh || (uint)hit.Triangle >= (uint)mesh.TriangleCount)
            return null;
        if (afresh || !meshUvs.TryGetValue(mesh, out var uvs))
            uvs = meshUvs[mesh] = DirtSurface.UvsOf(mesh);
        if (uvs.Length == 0)
            return null;
        var (a, b, c) = (mesh.Indices[3 * hit.Triangle], mesh.Indices[3 * hit.Triangle + 1], mesh.Indices[3 * hit.Triangle + 2]);
        var places = mesh.Positions;
        var toTexels = new Vector2(dirt.S, -dirt.S);
        Vector3 toB = hit.Node.VectorToWorld(places[b] - places[a]), toC = hit.Node.VectorToWorld(places[c] - places[a]);
        return (toB, toC, (uvs[b] - uvs[a]) * toTexels, (uvs[c] - uvs[a]) * toTexels);
    }
}
