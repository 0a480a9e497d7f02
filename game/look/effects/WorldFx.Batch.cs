using System.Runtime.InteropServices;

namespace Velmora.Look;

// Drawing: all sprites whose textures are in the atlas make one mesh, and the rest are drawn one by one.
public static partial class WorldFx
{
    public const int BatchPass = 1;
    public const int SliceSize = 128, MaxSlices = 48;

    const string ShaderName = "Hidden/Velmora/LookSprite";

    /// <summary>Light, and what the sun shines through, has to be brighter than white, or it would look grey on a sunlit part.</summary>
    const float Shine = 3.2f, Gleam = 1.4f;

    static readonly PropertyId AtlasId = "_Atlas", MainTex = "_MainTex", ColorId = "_Color", StyleId = "_Style";
    static readonly List<Draw> draws = [];
    static readonly List<ShaderValues> blocks = [];
    static readonly Dictionary<Texture, int> slices = [];
    static readonly List<Vector3> bPos = [], bUv = [];
    static readonly List<Vector4> bCol = [], bStyle = [];
    static readonly List<int> bTri = [];
    static Material? mat;
    static Mesh? quad, batchMesh;
    static Texture? atlas;
    static int batchQuads;
    static Material? toolBack;

    enum Matter { Light, Cloud, Thing, Grain }

    /// <summary>A sprite that isn't in the batch: <see cref="Quad"/>, drawn with pass 0.</summary>
    public readonly record struct Draw(Matrix4x4 matrix, Material material, ShaderValues mpb);

    /// <summary>Null when the last <see cref="Collect"/> put nothing into it.</summary>
    public static Mesh? BatchMesh => batchQuads > 0 ? batchMesh : null;

    public static Material? BatchMaterial => mat;

    public static Mesh Quad => quad = quad.IfAlive() ?? MakeQuad();

    /// <summary>For a camera's pass, once the scene is drawn: the effects, and the tool over them.</summary>
    /// <param name="before">A picture with smooth edges, as it is without the effects: the tool is taken from there.</param>
    public static void DrawOn(Camera camera, Texture? before = null)
    {
        var singles = Collect(camera);
        if (BatchMesh is null && singles.Count == 0)
            return;
        if (BatchMesh is { } batch)
            Gpu.Draw(batch, mat!, Matrix4x4.Identity, BatchPass);
        foreach (var (matrix, material, values) in singles)
            Gpu.Draw(Quad, material, matrix, 0, values);
        foreach (var renderer in Over)
        {
            if (renderer is not { Active: true, ForcedOff: false })
                continue;
            if (before == null)
                renderer.DrawAgain();
            else
                renderer.Draw(ToolFrom(before));
        }
    }

    static Material ToolFrom(Texture picture)
    {
        toolBack = toolBack.IfAlive() ?? new Material("Velmora/ToolBack");
        toolBack.Set("_Src", picture);
        return toolBack;
    }

    /// <summary>Fills the batch for a camera, and gives the other sprites in a list that is good until the next call.</summary>
    public static List<Draw> Collect(Camera? camera)
    {
        draws.Clear();
        batchQuads = 0;
        if (Hidden || sparks.Count == 0 || !mat.Exists() || !camera.Exists())
            return draws;

        var view = camera.Node.Rotation;
        Vector3 right = view * Vector3.Right, up = view * Vector3.Up;
        bool batched = Batched && atlas.Exists();
        SortFarFirst(camera.Node.Position, view * Vector3.Forward);
        EmptyBuffers();
        foreach (var spark in sparks)
        {
            if (!spark.tex.Exists())
                continue;
            if (batched && slices.TryGetValue(spark.tex, out int slice))
                AddQuad(spark, slice, right, up);
            else
                AddDraw(spark, view, mat);
        }
        if (batchQuads > 0)
            FillBatch();
        return draws;
    }

    /// <summary>By insertion: the list is nearly in order from the last frame, and a note stays in front of its own glow.</summary>
    static void SortFarFirst(Vector3 eye, Vector3 forward)
    {
        for (int i = 0; i < sparks.Count; i++)
        {
            var spark = sparks[i];
            spark.depth = Vector3.Dot(forward, spark.pos - eye);
            int place = i;
            for (; place > 0 && sparks[place - 1].depth < spark.depth; place--)
                sparks[place] = sparks[place - 1];
            sparks[place] = spark;
        }
    }

    static void EmptyBuffers()
    {
        bPos.Clear();
        bUv.Clear();
        bCol.Clear();
        bStyle.Clear();
        bTri.Clear();
    }

    static void AddQuad(Spark s, int slice, Vector3 right, Vector3 up)
    {
        var (sin, cos) = MathF.SinCos(s.rotation);
        Vector3 u = (right * cos + up * sin) * (s.scale.X / 2), w = (up * cos - right * sin) * (s.scale.Y / 2);
        Vector4 colour = new(s.color.Rgb, s.opacityNow), style = StyleOf(s);
        int first = bPos.Count;
        bPos.AddRange(s.pos - u - w, s.pos + u - w, s.pos + u + w, s.pos - u + w);
        bUv.AddRange(new Vector3(0, 0, slice), new Vector3(1, 0, slice), new Vector3(1, 1, slice), new Vector3(0, 1, slice));
        bCol.AddRange(colour, colour, colour, colour);
        bStyle.AddRange(style, style, style, style);
        bTri.AddRange(first, first + 2, first + 1, first, first + 3, first + 2);
        batchQuads++;
    }

    static void FillBatch()
    {
        batchMesh = batchMesh.IfAlive() ?? new Mesh("LookFxBatch") { Dynamic = true };
        batchMesh.SetPositions(CollectionsMarshal.AsSpan(bPos));
        batchMesh.SetUvs(0, CollectionsMarshal.AsSpan(bUv));
        batchMesh.SetUvs(1, CollectionsMarshal.AsSpan(bCol));
        batchMesh.SetUvs(2, CollectionsMarshal.AsSpan(bStyle));
        batchMesh.SetIndices(CollectionsMarshal.AsSpan(bTri));
    }

    static void AddDraw(Spark s, Quaternion view, Material material)
    {
        if (blocks.Count == draws.Count)
            blocks.Add(new ShaderValues());
        var block = blocks[draws.Count];
        block.Set(MainTex, s.tex);
        block.Set(ColorId, new Vector4(s.color.Rgb, s.opacityNow));
        block.Set(StyleId, StyleOf(s));
        var turn = view * Quaternion.CreateFromAxisAngle(Vector3.Forward, s.rotation);
        draws.Add(new Draw(Maths.Trs(s.pos, turn, new Vector3(s.scale, 1)), material, block));
    }

    /// <summary>For the shader: what the sprite is made of, its brightness, how parts hide it, and its roll.</summary>
    static Vector4 StyleOf(Spark s)
    {
        var (matter, brightness) =
            s.tex == puffTex ? (s.grow is null or 0 ? (Matter.Grain, 1) : (Matter.Cloud, Gleam))
            : s.tex == sparkTex || s.tex == ringTex || s.tex == rayTex || s.tex == starTex ? (Matter.Light, Shine)
            : s.note && s.tex != glowTex || s.bubble is not null ? (Matter.Thing, Gleam)
            : (s.halo || s.note ? Matter.Light : Matter.Thing, 1);
        return new Vector4((float)matter, brightness, s.behind ? -1 : s.floor is null ? 0 : 1, s.rotation);
    }

    static void RegisterLiveTextures()
    {
        if (!Batched || sparks.Count == 0)
            return;
        EnsureAtlas();
        foreach (var spark in sparks)
            Register(spark.tex);
    }

    static void EnsureAtlas()
    {
        if (atlas.Exists())
            return;
        slices.Clear();
        atlas = new Texture(TextureShape.Array, SliceSize, SliceSize, MaxSlices, TextureFormat.Srgb, mips: true)
        {
            Name = "LookFxAtlas",
            Wrap = TextureWrap.Clamp,
            KeepsAllMips = true,
            DropsPixels = true,
        };
        mat?.Set(AtlasId, atlas);
    }

    /// <summary>The atlas holds plain sRGB pictures; any other kind is left to be drawn singly.</summary>
    static void Register(Texture? texture)
    {
        if (texture is not { Alive: true, Format: TextureFormat.Srgb, Premultiplied: false } or RenderTarget)
            return;
        if (slices.Count == MaxSlices || slices.ContainsKey(texture))
            return;
        var fitted = (texture.Width, texture.Height) == (SliceSize, SliceSize) ? texture : texture.Resized(SliceSize, SliceSize);
        atlas!.Write(0, 0, SliceSize, SliceSize, fitted.Pixels, layer: slices.Count);
        slices.Add(texture, slices.Count);
    }

    static Mesh MakeQuad()
    {
        var mesh = new Mesh("LookFxQuad");
        mesh.SetPositions([new(-0.5f, -0.5f, 0), new(0.5f, -0.5f, 0), new(0.5f, 0.5f, 0), new(-0.5f, 0.5f, 0)]);
        mesh.SetUvs(0, [Vector2.Zero, Vector2.UnitX, Vector2.One, Vector2.UnitY]);
        mesh.SetIndices([0, 2, 1, 0, 3, 2]);
        return mesh;
    }

    static void ForgetBatch()
    {
        foreach (var asset in (Asset?[])[mat, quad, batchMesh, atlas])
            asset?.Destroy();
        (mat, quad, batchMesh, atlas, batchQuads) = (null, null, null, null, 0);
        slices.Clear();
        blocks.Clear();
        draws.Clear();
    }
}
