/*
 * Builds small models in memory for tests, and packs and unpacks the streams of the binary form.
 * Ring makes a detailed mesh, Part a bare one, and Of hangs such parts under one root, so the part
 * at index i sits in node i + 1. Varied relies on that numbering when it changes single nodes.
 * Blob and Streams are opposites over one layout: five header bytes, a table of StreamCount
 * lengths, then the streams' bytes in the same order.
 */
namespace GameTests;

/// <summary>Small models for the tests of coding, building and loading.</summary>
static class Models
{
    /// <summary>A root called R, and under it a node for each part.</summary>
    public static QE_ModelData Of(params QE_ModelPart[] parts) => new()
    {
        name = "M",
        materials = [new() { name = "first" }, new() { name = "second", baseColor = [0.5f, 0.2f, 0.1f, 1] }],
        nodes = [new() { name = "R" }, .. parts.Select((part, i) => new QE_ModelNode { name = $"n{i}", parent = 0, mesh = part })],
    };

    public static QE_ModelPart Part(float[] vertices, params int[] indices) =>
        new() { name = "mesh", vertices = vertices, submeshes = [new() { indices = indices }] };

    /// <summary>A bumpy ring with every channel, two materials, and a seam where vertices share their positions.</summary>
    public static QE_ModelPart Ring(int steps = 12, Matrix4x4? transform = null)
    {
        var matrix = transform ?? Matrix4x4.Identity;
        var random = new Random(7);
        List<float> vertices = [], normals = [], uvs = [];
        List<byte> colours = [];
        List<int> indices = [];
        for (int i = 0; i <= steps; i++)
        {
            for (int j = 0; j <= steps; j++)
            {
                // The remainder brings the last row and column back to angle 0, so their positions
                // equal the first ones exactly, where a full Tau would leave a rounding error.
                var turn = Matrix4x4.CreateRotationY(MathF.Tau * (i % steps) / steps);
                var outward = new Vector3(MathF.Cos(MathF.Tau * (j % steps) / steps), MathF.Sin(MathF.Tau * (j % steps) / steps), 0);
                // The bump is a product modulo 5: i = 2 and j = 4 give 8 % 5 = 3, so a radius of
                // 1.09. Vectors are rows here, so the turn acts before the matrix.
                var point = Vector3.Transform(new Vector3(3, 0, 0) + outward * (1 + i % steps * (j % steps) % 5 * 0.03f), turn * matrix);
                var normal = Vector3.TransformNormal(outward, turn * matrix).Normalised;
                vertices.AddRange(point.X, point.Y, point.Z);
                normals.AddRange(normal.X, normal.Y, normal.Z);
                uvs.AddRange((float)i / steps, (float)j / steps);
                colours.AddRange([(byte)random.Next(256), (byte)(i % steps), 0, 255]);
                // A row has steps + 1 vertices, so at + steps + 1 is the same place in the next
                // row. The last row and column start no square.
                int at = i * (steps + 1) + j;
                if (i < steps && j < steps)
                    indices.AddRange(at, at + steps + 1, at + 1, at + 1, at + steps + 1, at + steps + 2);
            }
        }
        // The first 12 indices are two squares for material 0, and the rest goes to material 1.
        return new QE_ModelPart
        {
            name = "ring",
            vertices = [.. vertices],
            normals = [.. normals],
            uv0 = [.. uvs],
            uv1 = [.. uvs.Select(value => -3 * value)],
            colors = [.. colours],
            submeshes = [new() { indices = [.. indices[..12]] }, new() { materialIndex = 1, indices = [.. indices[12..]] }],
        };
    }

    /// <summary>A little of everything that the format can hold.</summary>
    public static QE_ModelData Varied()
    {
        var ring = Ring(5);
        var model = Of(ring, Ring(5, Matrix4x4.CreateScale(-1, 1, 1)), ring, ring.WithMaterials([1, 1]));
        // Nodes 1 and 3 share this one ring, so a single flag serves both; node 4 is set for
        // itself.
        ring.tangents = model.nodes[4].mesh!.tangents = true;
        model.nodes[2].active = false;
        // Puts node 3 below the inactive node 2, so the tree is deeper than Of makes it.
        model.nodes[3].parent = 2;
        (model.nodes[3].position, model.nodes[3].rotation, model.nodes[3].scale) = ([1, 2, 3], [0, 1, 0, 0], [0.5f, 1, 1]);
        model.textures.Add(new() { name = "print", format = QE_ModelImageFormat.Png, bytes = Png(8, 4), width = 8, height = 4, wrapU = 1 });
        model.materials[1].baseColorTexture = new() { st = [2, 3, 0.25f, 0.5f], texCoord = 1 };
        model.materials[1].emissiveTexture = new();
        return model;
    }

    public static byte[] Png(int width, int height, byte shade = 200)
    {
        var texture = new Texture(width, height);
        texture.Edit().Fill(shade);
        return texture.EncodePng();
    }

    public static byte[][] Streams(byte[] blob)
    {
        // Reading starts at 5, behind the header, and the array takes in the whole table of
        // lengths before any stream's bytes are read.
        var reader = new QE_ModelBinary.Reader(blob, 5, blob.Length);
        int[] lengths = [.. Enumerable.Range(0, QE_ModelBinary.StreamCount).Select(_ => reader.Var())];
        return [.. lengths.Select(reader.Bytes)];
    }

    /// <summary>A blob of these streams, and empty ones after them.</summary>
    public static byte[] Blob(params byte[][] streams)
    {
        var writer = new QE_ModelBinary.Writer(0);
        writer.Bytes([.. "QEM"u8, 7, 11]);
        // Expects at most StreamCount streams: the table has no room for the length of a further
        // one.
        for (int i = 0; i < QE_ModelBinary.StreamCount; i++)
            writer.Var(streams.ElementAtOrDefault(i)?.Length ?? 0);
        foreach (byte[] stream in streams)
            writer.Bytes(stream);
        return writer.ToArray();
    }
}
