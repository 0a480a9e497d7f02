/*
 * Checks how dirt looks are painted, chosen and loaded. Painted and Cover serve the look that is
 * drawn by seed and amount. The texture tests bake pictures with DirtTex.BakeSample and find them
 * again by name through DirtTex.Load or LookTexture.FindTex. Resources.Folders and
 * DirtLooks.PaintDensity are static settings, so a test sets them before the call that depends on
 * them.
 */
namespace GameTests.DirtLayers;

public class LookTests
{
    /// <summary>
    /// A new canvas and new dice are made in each call, so two calls with equal arguments can
    /// differ only if the look draws on something besides its seed.
    /// </summary>
    static Canvas2D Painted(DirtLook look, double seed = 3, float amount = 1)
    {
        var canvas = new Canvas2D(96, 96);
        DirtLooks.Paint(look, canvas, Seeded.Rng(seed), new Rect(0, 0, 96, 96), amount);
        return canvas;
    }

    /// <summary>
    /// The mean alpha over the canvas, from 0 for bare to 1 for fully covered.
    /// </summary>
    static float Cover(Canvas2D canvas) => canvas.img.Pixels.ToArray().Average(pixel => pixel.W);

    [Fact]
    public void EveryLookIsItsSeedsAloneAndGrowsWithItsAmount() => Rig.Run(() =>
    {
        WebDirtLooks.Preload();
        // Dust and mud have their shape from the part's.
        foreach (var look in Enum.GetValues<DirtLook>().Except([DirtLook.Dust3D, DirtLook.Mud]))
        {
            var whole = Painted(look);
            Assert.True(whole.Px.SequenceEqual(Painted(look).Px), $"{look} changes");
            Assert.False(whole.Px.SequenceEqual(Painted(look, seed: 4).Px), $"{look} ignores its seed");
            Assert.True(Cover(Painted(look, amount: 0.3f)) < Cover(whole), $"{look} ignores its amount");
            // An amount above 1 may not push a channel out of range, apart from 0.001 for
            // rounding.
            Assert.All(Painted(look, amount: 1.5f).Px, channel => Assert.InRange(channel, 0, 1.001f));
            Assert.Equal(Comp.SourceOver, whole.op);
        }
        Assert.Equal(0, Cover(Painted(DirtLook.Dust3D)));
    });

    [Fact]
    public void ARustPatchIsRaggedAndNoSquare() => Rig.Run(() =>
    {
        // One patch of the greatest size, in the middle.
        var (canvas, rolls) = (new Canvas2D(100, 100), new Queue<float>([0.5f, 0.5f, 1]));
        float Roll() => rolls.TryDequeue(out float roll) ? roll : 0.5f;
        WebDirtLooks.Paint(DirtLook.RustPatch, canvas, Roll, new Rect(0, 0, 100, 100), 0.04f);
        Assert.True(canvas.img.Alpha(45, 45) > 0.9f);
        // This pixel is 24 from the middle on both axes, so about 34 away along the diagonal. A
        // square patch would fill it, and a roundish one leaves it bare.
        Assert.True(canvas.img.Alpha(26, 26) < 0.05f);
    });

    /// <summary>
    /// A known plan wins, whatever its case, and an unknown one such as "nonsense" is passed over
    /// for the tool. A sponge gives Grime, but Coffee on the coffee device. Without plan or tool
    /// the kind decides, and there case does matter: "Grime" falls back to Dust.
    /// </summary>
    [Theory]
    [InlineData("wire", "Lint", "dust", "oil", DirtLook.Lint)]
    [InlineData("wire", "GRIME", "dust", null, DirtLook.WebGrime)]
    [InlineData("wire", "spongegrime", "dust", null, DirtLook.Grime)]
    [InlineData("wire", "nonsense", "dust", "oil", DirtLook.Rust)]
    [InlineData("sponge", "", "dust", "coffee", DirtLook.Coffee)]
    [InlineData("sponge", null, "dust", "rust", DirtLook.Grime)]
    [InlineData("cloth", null, "dust", "8", DirtLook.Burnt)]
    [InlineData(null, null, "grime", null, DirtLook.Grime)]
    [InlineData(null, null, "Grime", null, DirtLook.Dust)]
    public void ThePlanGoesBeforeTheToolAndTheToolBeforeTheDevice(string? tool, string? plan, string kind, string? device, DirtLook look) =>
        Assert.Equal(look, LookTable.LookOfTask(tool, plan, kind, device));

    /// <summary>
    /// The first roll is a 32-bit number divided by 2 to the 32nd. It is compared exactly, because
    /// another start would change each picture painted from a stored seed.
    /// </summary>
    [Fact]
    public void TheDiceBeginWhereSavedSeedsExpectThem() => Assert.Equal((float)(270369 / 4294967296.0), Seeded.Rng(0)());

    /// <summary>
    /// Letters are lowered and lose their accents, other runs become one dash, and dashes at the
    /// ends go. Underscores stay, and a title with nothing left becomes "tex". The long title is
    /// cut so that neither its last word nor a hanging dash remains.
    /// </summary>
    [Theory]
    [InlineData("  Bụi bẩn Đỏ! ", "bui-ban-do")]
    [InlineData("___", "___")]
    [InlineData("../..", "tex")]
    [InlineData(null, "tex")]
    [InlineData("aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa b", "aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa")]
    public void ATitleBecomesAFileName(string? title, string name) => Assert.Equal(name, DirtTex.SafeName(title));

    [Fact]
    public void ASampleRepeatsWithoutASeam() => Rig.Run(() =>
    {
        // Dust is thickest at its edges and its corners differ, so an unblended square would show.
        byte[] file = DirtTex.BakeSample(DirtLook.Dust, 64, 9);
        // The density for painting on parts must not alter a baked sample. It is static, so it is
        // put back to 0 afterwards.
        DirtLooks.PaintDensity = 4;
        Assert.Equal(file, DirtTex.BakeSample(DirtLook.Dust, 64, 9));
        DirtLooks.PaintDensity = 0;
        var sample = Texture.TryDecode(file)!;
        // Step adds up the colour change from one column to the next over 64 rows. Step(63) is the
        // join past the last column, and it may be at most twice the mean of the 63 steps inside.
        Assert.True(Step(63) < 2 * Enumerable.Range(0, 63).Average(Step));

        float Step(int x) => Enumerable.Range(0, 64).Sum(y => Vector4.Distance(sample.GetPixel(x, y).Rgba, sample.GetPixel(x + 1, y).Rgba));
    });

    [Fact]
    public void TheLibraryLooksInOtherFoldersButNeverOutsideItself() => Rig.Run(() =>
    {
        string content = Directory.CreateTempSubdirectory().FullName;
        Resources.Folders = [Path.Join(content, "inside")];
        // Asked for before the file exists. The same request succeeds further down, so a miss must
        // not be remembered.
        Assert.Null(DirtTex.Load(DirtLook.Dust, "flakes"));
        string folder = Directory.CreateDirectory(Path.Join(content, "inside", DirtTex.Root, "rust")).FullName;
        File.WriteAllBytes(Path.Join(folder, "flakes.png"), DirtTex.BakeSample(DirtLook.Rust, 8, 1));
        // A real picture outside the library, so that the null for the climbing path cannot come
        // from an unreadable file.
        File.Copy(Path.Join(folder, "flakes.png"), Path.Join(content, "secret.png"));

        Assert.Null(DirtTex.Load(DirtLook.Rust, "dust/flakes"));
        // A bare name is looked for in the other looks' folders too, while a name with a folder is
        // sought just there. Both ways must end at the same texture object.
        Assert.Same(DirtTex.Load(DirtLook.Oil, "rust/flakes"), Assert.IsType<Texture>(DirtTex.Load(DirtLook.Dust, "flakes")));
        Assert.Null(DirtTex.Load(DirtLook.Rust, "../../../secret"));
        Assert.Equal(["flakes", "sample"], DirtTex.All(DirtLook.Rust).Select(texture => texture.Name));
        Directory.Delete(content, recursive: true);
    });

    [Fact]
    public void FlyingDirtTakesTheTexturesColoursAndTheTint() => Rig.Run(() =>
    {
        var part = new Node("lid");
        var shown = new Node("skin", part) { LocalScale = new Vector3(2, 3, 6) }.Add(new MeshRenderer(Primitives.Cube));
        var texture = new LookTexture { texName = "nothing" };
        // The message has to be announced before the call that logs it.
        Rig.ExpectLog("no texture \"nothing\" in the rust library");
        texture.FindTex(DirtLook.Rust, part, [shown]);
        Assert.False(texture.TryLookPick(out _));

        texture.texName = DirtTex.SampleName;
        texture.FindTex(DirtLook.Rust, part, [shown]);
        // The size is the diagonal of the shown box: the root of 4 + 9 + 36 is 7.
        Assert.Equal(7, texture.texPartSize, 0.001f);
        Assert.True(texture.TryLookPick(out var rust) && rust.R > rust.B);
        // The tint is set after FindTex and still takes effect, so it is applied when the colour
        // is asked for.
        texture.texTint = new Colour(0, 0, 1);
        Assert.True(texture.TryLookColour(out var blue) && blue.B > 4 * blue.R);
    });
}
