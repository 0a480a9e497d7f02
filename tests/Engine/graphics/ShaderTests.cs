namespace Engine.Tests;

public class ShaderTests
{
    const string Adding = """
        #include "include/viewport.glsl"
        #keywords _BLUE
        #property float _Red = 0.2
        uniform vec4 _Greens[2];
        #ifdef FRAGMENT
        void main()
        {
            oColour = vec4(_Red, _Greens[1].y, 0, 1);
        #ifdef _BLUE
            oColour.b = 1.0;
        #endif
        }
        #endif
        """;

    [Fact]
    public void EveryVariantCompilesAndUsesAtMostSixteenTextures() => Rig.Run(() =>
    {
        Assert.True(Gpu.Start());
        Assert.Contains(Shader.LitName, Shader.Names);
        foreach (string name in Shader.Names)
        {
            string file = Shader.Get(name).Source.Files[0];
            Assert.True(file.EndsWith(".glsl"), $"{name} can't be read.");
            foreach (var (pass, keywords) in VariantsOf(Shader.Get(name)))
            {
                string variant = $"{file}, pass {pass}, {string.Join(' ', ShaderKeywords.NamesOf(keywords))}";
                ShaderProgram? program = ShaderProgram.Compile(Gpu.Gl, Shader.Get(name), pass, keywords, out string complaint);
                Assert.True(program is not null, $"{variant}: {complaint}");
                Assert.True(program.TextureCount <= 16, $"{variant} uses {program.TextureCount} textures.");
            }
        }
    });

    [Fact]
    public void AMaterialKnowsItsShadersPropertiesAndCopiesAreTheirOwn()
    {
        var material = new Material(Shader.ClearCoatName) { Colour = Colour.Hex(0x123456), Queue = 2990 };
        Assert.True(material.Has("clearcoatFactor") && material.Has("baseColorTexture_ST") && material.Shader.IsHdr("emissiveFactor"));
        Assert.False(new Material(Shader.LitName).Has("clearcoatFactor"));
        Assert.Equal((0.5f, 0f, Cull.Back), (material.GetFloat("roughnessFactor"), material.GetFloat("_Unknown"), material.Cull));

        material.Set("_Spots", [Vector4.One]);
        material.SetPass("ShadowCaster", false);
        var copy = new Material(material);
        material.Set("_Spots", [Vector4.Zero]);
        material.SetPass("ShadowCaster", true);
        Assert.Equal((Colour.Hex(0x123456), 2990), (copy.GetColour("baseColorFactor"), copy.Queue));
        Assert.Equal((Vector4.One, false), (copy.GetVectors("_Spots")[0], copy.IsPassOn("ShadowCaster")));
    }

    [Fact]
    public void OverridesComeBeforeTheMaterialAndThatBeforeGlobals() => Rig.Run(() =>
    {
        var material = new Material(Shader.FromText("adding", Adding));
        var overrides = new ShaderValues();
        var target = new RenderTarget(1, 1, TextureFormat.Rgba8);
        void Expect(float red, float green, float blue)
        {
            Gpu.SetTarget(target);
            Gpu.Fill(material, 0, overrides);
            Rig.ExpectPixel(target.Read(), 0, 0, new Colour(red, green, blue));
        }

        Shader.Globals.Set("_Red", 1);
        Shader.Globals.Set("_Greens", [Vector4.Zero, new Vector4(0.4f)]);
        Expect(0.2f, 0.4f, 0);
        material.Set("_Red", 0.6f);
        material.Set("_Greens", [Vector4.One]);
        Shader.Globals.SetKeyword("_BLUE", true);
        Expect(0.6f, 0, 1);
        overrides.Set("_Red", 0.8f);
        Expect(0.8f, 0, 1);
        overrides.Clear();
        Shader.Globals.SetKeyword("_BLUE", false);
        Expect(0.6f, 0, 0);
    });

    [Theory]
    [InlineData("missing", null), InlineData("refused", "void main() { nonsense }")]
    [InlineData("unreadable", "#property smell _Nose"), InlineData("incomplete", "#include \"nowhere.glsl\"")]
    public void ABadShaderGivesOneLineAndAStandIn(string name, string? text) => Rig.Run(16, 16, () =>
    {
        Rig.ExpectLog(name);
        new Node { Position = new Vector3(0, 0, -3) }.Add(new Camera { Background = Colour.Black, Grade = null });
        new Node().Add(new MeshRenderer(Primitives.Cube, text is null ? new Material(name) : new Material(Shader.FromText(name, text))));
        Rig.Picture();

        Assert.InRange(Rig.Picture().GetPixel(8, 8).G, 0.4f, 0.8f);
        Assert.Single(Rig.Lines);
        Assert.DoesNotContain('\n', Rig.Lines[0].Text);
    });

    static IEnumerable<(int Pass, ulong Keywords)> VariantsOf(Shader shader)
    {
        ulong all = shader.Source.Keywords;
        for (ulong subset = all; ; subset = (subset - 1) & all)
        {
            for (int pass = 0; pass < shader.PassCount; pass++)
                yield return (pass, subset);
            if (subset == 0)
                yield break;
        }
    }
}
