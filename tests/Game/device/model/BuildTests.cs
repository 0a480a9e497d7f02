/*
 * Checks the way from model data to scene objects and back: building nodes, meshes and materials,
 * capturing a built tree with ModelTxtCodec, and reading pictures out of glTF files. Build returns
 * the root node and hands out the assets it made separately, so a caller has two things to
 * release. Tests that make scene objects or read from the graphics card run inside Rig.Run, while
 * those on plain data and file bytes mostly do without it.
 */
using System.Text;

namespace GameTests;

public class BuildTests
{
    /// <summary>
    /// Makes a glTF of nothing but images. The bytes sit in the text as base64 data URIs, so no
    /// binary chunk or file beside it is needed, and a null name gives an image without a name.
    /// </summary>
    static QE_ModelGlb Gltf(params (string? name, byte[] bytes)[] images)
    {
        var list = images.Select(image => new { image.name, uri = "data:image/png;base64," + Convert.ToBase64String(image.bytes) });
        return QE_ModelGlb.Parse(Encoding.UTF8.GetBytes(Newtonsoft.Json.JsonConvert.SerializeObject(new { images = list })), null);
    }

    [Fact]
    public void TheTreeIsBuiltSwitchedOffAndOwnsWhatItShows() => Rig.Run(() =>
    {
        var root = QE_ModelBuild.Build(Models.Varied(), null, out var resources);
        Assert.False(root.Active || root.Find("n1")!.Active);
        Assert.Equal(new Vector3(1, 2, 3), root.Find("n1/n2")!.LocalPosition);

        (var first, var sharer) = (root.Find("n0")!.Get<MeshRenderer>()!, root.Find("n3")!.Get<MeshRenderer>()!);
        // n0 and n3 are separate parts in the model but use the same vertices array, and that is
        // enough for one Mesh. The materials stay with each renderer, so n3 can show "second"
        // where n0 shows "first".
        Assert.Same(first.Mesh, sharer.Mesh);
        Assert.Equal(["first", "second", "second", "second"], first.Materials.Concat(sharer.Materials).Select(material => material!.Name));
        // The model holds tangents as a mere flag, so the build has to work them out.
        Assert.False(first.Mesh!.Tangents.IsEmpty);

        // The list is taken before Destroy so that the assets can still be asked afterwards. Five
        // are gone: two meshes, two materials and one texture.
        Asset[] made = [.. resources.meshes, .. resources.materials, .. resources.textures];
        resources.Destroy();
        Assert.Equal(5, made.Count(asset => !asset.Alive));
    });

    [Fact]
    public void MaterialsGetTheValuesThatTheLookReads() => Rig.Run(() =>
    {
        Material Build(QE_ModelMaterial material) => QE_ModelBuild.BuildMaterial(material, [Texture.Black]);

        var glass = Build(new() { alphaMode = QE_ModelAlpha.Blend, baseColor = [0.214f, 0, 1, 0.3f], cull = 0 });
        Assert.Equal((3000, Blend.Alpha, false, Cull.Off, 1f),
            (glass.Queue, glass.Blend, glass.DepthWrite, glass.Cull, glass.GetFloat("_Surface")));
        // Red goes from linear to sRGB, 0.214 to about 0.5 or 7F, while alpha is not converted:
        // 0.3 × 255 is about 76, or 4C.
        Assert.Equal("#7F00FF4C", glass.Colour.ToString());

        var grille = Build(new() { alphaMode = QE_ModelAlpha.Mask, alphaCutoff = 0.4f });
        Assert.Equal((2450, 0.4f, true), (grille.Queue, grille.GetFloat("alphaCutoff"), grille.HasKeyword("_ALPHATEST_ON")));

        Assert.True(Build(new() { emissive = [0.01f, 0, 0] }).HasKeyword("_EMISSIVE"));
        // A glow of 1e-6 counts as none, and naming an emissive texture doesn't switch the keyword
        // on either.
        Assert.False(Build(new() { emissive = [1e-6f, 0, 0], emissiveTexture = new() { texture = 1 } }).HasKeyword("_EMISSIVE"));
        Assert.Null(Build(new() { shader = QE_ModelShader.Specular, baseColorTexture = new() }).GetTexture("baseColorTexture"));
    });

    [Fact]
    public void CapturingABuiltModelGivesItBack() => Rig.Run(() =>
    {
        var model = Models.Varied();
        model.materials[0] =
            new() { name = "coat", shader = QE_ModelShader.Clearcoat, clearcoat = 0.5f, roughness = 0.2f, emissive = [2, 0, 0] };
        model.materials[1].baseColor = [0, 0, 0, 0.5f];
        model.materials[0].baseColor = [0, 0, 0, 1];
        var root = QE_ModelBuild.Build(model, null, out _, texturesReadable: true);
        // Build leaves the root switched off, so it is switched on before the capture. The
        // collider has no place in the model and must cost a warning, not the whole capture.
        root.Active = true;
        root.Add<MeshCollider>();

        var result = ModelTxtCodec.Encode(root, null, asText: true);
        Assert.Null(result.Error);
        Assert.Equal(["'R': MeshCollider is not kept"], result.Warnings);
        Assert.Null(ModelTxtCodec.Check(model, ModelTxtCodec.Decode(result.Text), new(), out _));
        // Vertices are counted per node, shared meshes included: four nodes of 36 each.
        Assert.Equal((1, 4 * 36), (result.TexturesReadBack, result.VertexCount));
    });

    [Fact]
    public void APictureThatOnlyTheCardHoldsIsReadBack() => Rig.Run(16, 16, () =>
    {
        var texture = new Texture(1, 2) { DropsPixels = true };
        // The two rows differ, so a picture turned upside down would show. The 80 would show a
        // wrong colour conversion, which 0 and 255 pass through unchanged.
        texture.Write<byte>([255, 0, 0, 255, 0, 80, 0, 255]);
        var back = Texture.TryDecode(ModelTxtCodec.ReadBackPng(texture, linear: false))!;
        Assert.Equal([255, 0, 0, 255, 0, 80, 0, 255], back.Pixels.ToArray());
    });

    [Fact]
    public void ACombinedMeshKeepsMirroredFacesOutward()
    {
        var model = Models.Of(Models.Part([0, 0, 0, 1, 0, 0, 0, 1, 0], 0, 1, 2), Models.Part([0, 0, 0, 1, 0, 0, 0, 1, 0], 0, 1, 2));
        model.nodes[0].position = [50, 0, 0];
        model.nodes[1].mesh!.submeshes[0].materialIndex = 1;
        model.nodes[1].mesh!.colors = new byte[12];
        model.nodes[2].scale = [-2, 1, 1];

        var mesh = QE_ModelMeshBuilder.BuildCombinedMesh(model, out int[] materials);
        Assert.Equal([0, 1], materials);
        // Submeshes are ordered by material, so the second part, with material 0, comes first
        // though its vertices start at 3. Its scale of -2 mirrors it, and 3, 4, 5 becomes 3, 5, 4
        // to keep the face outward.
        Assert.Equal([3, 5, 4, 0, 1, 2], mesh.Indices.ToArray());
        // Vertex 4 is the mirrored part's (1,0,0) scaled by -2; the root's own shift of 50 is left
        // out. White fills in for the part that has no colours.
        Assert.Equal((new Vector3(-2, 0, 0), Vector3.UnitZ, Colour.White), (mesh.Positions[4], mesh.Normals[4], mesh.Colours[4]));
    }

    /// <summary>
    /// A sampler suffix is ignored in the match, and image_N stands for image N if that has no
    /// name. Image 0 is called "dial", so image_0 finds nothing, and without a warning. Two equal
    /// candidates are never guessed between.
    /// </summary>
    [Theory]
    [InlineData("dial_sampler-2", 0, null)]
    [InlineData("image_1", 1, null)]
    [InlineData("image_0", -1, null)]
    [InlineData("twice", -1, "2 images of that name and size")]
    [InlineData("large", -1, "is not 4×4")]
    public void ATextureFindsItsPictureByNameAndSize(string name, int image, string? warning)
    {
        byte[] png = Models.Png(4, 4);
        var file = Gltf(("dial", png), (null, png), ("twice", png), ("twice", Models.Png(4, 4, 9)), ("large", Models.Png(8, 8)));
        List<string> warnings = [];
        Assert.Equal(image, ModelTxtCodec.FindImage(new Texture(4, 4) { Name = name }, file, warnings));
        if (warning == null)
            Assert.Empty(warnings);
        else
            Assert.Contains(warning, Assert.Single(warnings));
    }

    [Fact]
    public void GlbFilesAreReadWithinTheirBounds()
    {
        byte[] json = Encoding.UTF8.GetBytes("""
            {"images":[{"bufferView":0},{"bufferView":1},{"bufferView":2}],"buffers":[{}],
             "bufferViews":[{"byteOffset":1,"byteLength":2},{"byteOffset":3,"byteLength":2},{"buffer":1}]}
            """.PadRight(200));
        // The chunk length must fit the single byte 200 written below, so the text is padded to
        // just that. The total length in the header, 65535, is wrong on purpose and must not
        // matter.
        byte[] glb = [.. "glTF"u8, 2, 0, 0, 0, 255, 255, 0, 0, 200, 0, 0, 0, .. "JSON"u8, .. json, 4, 0, 0, 0, .. "BIN\0"u8, 5, 6, 7, 8];
        var file = QE_ModelGlb.Parse(glb, null);
        // The binary chunk has four bytes. View 0 takes bytes 1 and 2, view 1 would end at byte 5,
        // and view 2 names a buffer that isn't there; the last two give null instead of throwing.
        Assert.Equal([[6, 7], null, null], Enumerable.Range(0, file.ImageCount).Select(file.ImageBytes));
        Assert.Equal("QE_ModelGlb: chunk past the end.", Assert.Throws<FormatException>(() => QE_ModelGlb.Parse(glb[..^1], null)).Message);

        Assert.True(QE_ModelGlb.SizeOf(new Texture(300, 20).EncodeJpeg(), out int width, out int height));
        Assert.Equal((300, 20), (width, height));
        // A PNG keeps its height in bytes 20 to 23, so 23 bytes are one too few.
        Assert.False(QE_ModelGlb.SizeOf(Models.Png(4, 4)[..23], out _, out _));
    }
}
