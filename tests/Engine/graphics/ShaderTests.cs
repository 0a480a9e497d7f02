/*
 * Compiles the shaders in their variants and checks by drawn pixels which value a shader gets to
 * see. VariantsOf picks the passes and keywords that both the driver and the external validator go
 * through. The drawing tests run within Rig.Run and read back a picture or a small target; bad
 * shaders must end in a single line of the log and something still drawn.
 */
using System.Diagnostics;

namespace EngineTests;

public class ShaderTests
{
    const string Validator = "/usr/bin/glslangValidator";

    /// <summary>
    /// Each channel shows another kind of value: red a property with a default, green an array
    /// without one, blue a keyword.
    /// </summary>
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
    public void AfterDaysTheTimeOfTheShadersStillGoesOnWithEachFrame() => Rig.Run(30, 20, () =>
    {
        DeskLight.SetUp();
        // Five days in seconds, passed in one step. A float near 432,000 has steps of 1/32, so a
        // time simply kept as one could not go on by 1/64.
        Clock.FixedStep = 432_000;
        Rig.Frames();
        Clock.FixedStep = 1 / 64f;
        Rig.Picture();
        float before = Shader.Globals.GetFloat("uTime");
        Rig.Frames();
        Rig.Picture();
        Assert.Equal(1 / 64f, Shader.Globals.GetFloat("uTime") - before, 0.0001f);
    });

    [Fact]
    public void EveryVariantCompilesAndUsesAtMostSixteenTextures() => Rig.Run(() =>
    {
        Assert.True(Gpu.Start());
        // Guards the loop, which would pass without a word if there were no names.
        Assert.Contains(Shader.LitName, Shader.Names);
        foreach (string name in Shader.Names)
        {
            string file = Shader.Get(name).Source.Files[0];
            Assert.True(file.EndsWith(".glsl"), $"{name} can't be read.");
            foreach (var (pass, keywords) in VariantsOf(Shader.Get(name)))
            {
                string variant = $"{file}, pass {pass}, {string.Join(' ', ShaderKeywords.NamesOf(keywords))}";
                var program = ShaderProgram.Compile(Gpu.Gl, Shader.Get(name), pass, keywords, out string complaint);
                Assert.True(program is not null, $"{variant}: {complaint}");
                // Sixteen is the number of texture units that OpenGL guarantees to a fragment
                // shader; more would depend on the card.
                Assert.True(program.TextureCount <= 16, $"{variant} uses {program.TextureCount} textures.");
            }
        }
    });

    /// <summary>A driver forgives much that the next one refuses.</summary>
    [ValidatorFact]
    public void EveryVariantIsStrictGlsl()
    {
        var folder = Directory.CreateTempSubdirectory("velmora-shaders-");
        foreach (var shader in Shader.Names.Select(Shader.Get))
        {
            foreach (var (pass, keywords) in VariantsOf(shader))
            {
                // Pass and keywords in the name keep the variants apart, and the ending added
                // below tells the validator which stage it reads.
                string file = Path.Join(folder.FullName, $"{Path.GetFileName(shader.Source.Files[0])}-{pass}-{keywords:x}");
                var (vertex, fragment) = ShaderProgram.TextsOf(shader, pass, keywords);
                File.WriteAllText(file + ".vert", vertex);
                File.WriteAllText(file + ".frag", fragment);
            }
        }

        var start = new ProcessStartInfo(Validator, folder.GetFiles().Select(file => file.Name)) { RedirectStandardOutput = true };
        // The arguments are bare file names, which are found only from within this folder.
        start.WorkingDirectory = folder.FullName;
        using var validator = Process.Start(start)!;
        // Reading has to come before waiting: with a full pipe the validator would stop, and both
        // would wait for ever.
        string said = validator.StandardOutput.ReadToEnd();
        validator.WaitForExit();
        // Deleted before the assertion, so that the folder is gone after a failure too.
        folder.Delete(recursive: true);
        // A warning need not change the exit code, so the text is searched as well.
        Assert.True(validator.ExitCode == 0 && !said.Contains("WARNING"), said);
    }

    [Fact]
    public void AnOptionalTextureIsReadJustWhileItIsThere() => Rig.Run(8, 8, () =>
    {
        new Node { Position = new Vector3(0, 0, -2) }.Add(new Camera { Grade = null });
        var cube = new Node().Add(new MeshRenderer(Primitives.Cube, new Material(Shader.UnlitName)));
        var red = new Texture(1, 1);
        red.SetPixel(0, 0, Colour.Hex(0xFF0000));
        void Expect(Colour colour) => Rig.ExpectPixel(Rig.Picture(), 4, 4, colour);

        Expect(Colour.White);
        cube.Overrides.Set("baseColorTexture", Texture.Black);
        Expect(Colour.Black);
        cube.Overrides.Clear();
        cube.Material!.Texture = red;
        Expect(Colour.Hex(0xFF0000));
        // The material still refers to the destroyed texture, which must count as none, so the
        // cube is white again.
        red.Destroy();
        Expect(Colour.White);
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
        // Copied between two sets of changes: what the original gets afterwards must not show in
        // the copy, neither in the array nor in the passes.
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
        // Draws one pixel from the values as they stand now and reads it back.
        void Expect(float red, float green, float blue)
        {
            Gpu.SetTarget(target);
            Gpu.Fill(material, 0, overrides);
            Rig.ExpectPixel(target.Read(), 0, 0, new Colour(red, green, blue));
        }

        Shader.Globals.Set("_Red", 1);
        Shader.Globals.Set("_Greens", [Vector4.Zero, new Vector4(0.4f)]);
        // The shader's own default of 0.2 wins over the global 1, while _Greens has no default and
        // takes its 0.4 from the globals.
        Expect(0.2f, 0.4f, 0);
        material.Set("_Red", 0.6f);
        // One vector for an array of two: the second must read as zero and not keep the global
        // 0.4, hence no green below.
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
        // Drawn twice in all, so that a complaint repeated with each frame would show up as a
        // second line.
        Rig.Picture();

        // Some green, but not full: neither the black background nor a white cube would pass.
        Assert.InRange(Rig.Picture().GetPixel(8, 8).G, 0.4f, 0.8f);
        Assert.Single(Rig.Lines);
        Assert.DoesNotContain('\n', Rig.Lines[0].Text);
    });

    /// <summary>
    /// The first pass with every set of keywords. Optional textures only ever leave code out, and the other passes have little of
    /// it, so there each is tried alone, and all at once.
    /// </summary>
    static IEnumerable<(int Pass, ulong Keywords)> VariantsOf(Shader shader)
    {
        ulong optional = shader.Source.OptionalTextures.Aggregate(0UL, (all, texture) => all | texture.Keyword);
        // Zero is no power of two and has to be added by hand. Take keywords 1 and 2 and an
        // optional texture 4: this gives 4, 2, 1, 0, 4 and 7.
        ulong[] few = [.. SubsetsOf(shader.Source.Keywords).Where(ulong.IsPow2), 0, optional, shader.Source.Keywords];
        // Union drops pairs that come twice. In that example the first pass gets 0 to 4 and 7,
        // each other pass 0, 1, 2, 4 and 7.
        return SubsetsOf(shader.Source.Keywords & ~optional).Select(keywords => (0, keywords))
            .Union(few.SelectMany(keywords => Enumerable.Range(0, shader.PassCount).Select(pass => (pass, keywords))));
    }

    static IEnumerable<ulong> SubsetsOf(ulong all)
    {
        // Taking one away and masking leads to the next smaller subset: 5 gives 5, 4, 1 and then
        // 0, which ends the loop and is returned after it. Each further keyword doubles their
        // number.
        for (ulong subset = all; subset != 0; subset = (subset - 1) & all)
            yield return subset;
        yield return 0;
    }

    sealed class ValidatorFactAttribute : FactAttribute
    {
        /// <summary>
        /// A Skip of null lets the test run.
        /// </summary>
        public ValidatorFactAttribute() => Skip = File.Exists(Validator) ? null : "The package glslang-tools is not installed.";
    }
}
