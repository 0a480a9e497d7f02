/*
 * Builds dirt layers on simple shapes and on the devices' dirty parts, then checks where the dirt
 * lies, how it looks and whether brushing takes it off. A test gets an unbuilt layer from On,
 * makes its settings, and builds it with Built, which throws if no tool can reach the dirt, or
 * with TryBuild, which returns that answer. Settings belong before the build, while positions,
 * texels and probe pictures are read after it. The bodies run inside Rig.Run, which also takes the
 * switches and keeps the log that some tests search.
 */
using static GameTests.DirtRig;

namespace GameTests.DirtLayers;

public class DirtBuildTests
{
    static Node Block() => Part(Primitives.Cube, new Vector3(4, 1.5f, 4));

    /// <summary>
    /// The ray starts 50 units out along the given direction and comes back through the point, so
    /// the outermost dirty surface there is read. A ray that meets no dirty mesh throws here.
    /// </summary>
    static float DirtSeen(Dirt dirt, Vector3 from, Vector3 at = default) =>
        dirt.DirtAt(Touch(dirt, new Ray(at + 50 * from, -from))!.Value.Uv);

    static float DirtOn(Dirt dirt, Vector3 side) => dirt.Probe.StudioDirtByFacing(side).facing;

    /// <summary>A box without a lid.</summary>
    static Node Tub()
    {
        // The cube has side 1, so sizes are in units. For Right the wall is 4 - 3.8 = 0.2 thick
        // and centred at 1.9, which puts its outer face at 2, flush with the floor's edge.
        // Vector3.Up lifts it to stand from 0 to 2.
        var tub = Part(Primitives.Cube, new Vector3(4, 0.2f, 4));
        foreach (var way in new[] { Vector3.Right, Vector3.Left, Vector3.Forward, Vector3.Back })
            AddPiece(tub, Primitives.Cube, new Vector3(4, 2, 4) - 3.8f * Vector3.Abs(way), Enamel(Colour.White), 1.9f * way + Vector3.Up);
        return tub;
    }

    /// <summary>From its six faces, and then from the sides that the layer points to.</summary>
    static void BrushClean(Dirt dirt, float radius, float halfWidth)
    {
        // The query is lazy: DirtySide is asked anew before each of the last four rounds, after
        // the strokes before it, so those rounds go where dirt is still left. OfType drops a null
        // answer.
        foreach (var way in DirtCells.CellWay3.Concat(Enumerable.Range(0, 4).Select(_ => dirt.DirtySide()).OfType<Vector3>()))
            BrushAll(dirt, dirt.root.DirectionToWorld(Dirt.T3(way)), radius, halfWidth);
    }

    /// <summary>
    /// Both limits must hold, one for the worst spot and a looser one for the worst zone.
    /// </summary>
    static bool IsClean(Dirt dirt) => dirt.WorstLeft() <= 0.03f && dirt.ZoneWorst() <= 0.1f;

    [Fact]
    public void EveryDirtyPartOfEveryDeviceGetsALayerThatComesClean() => Rig.Run(() =>
    {
        foreach (string key in GameLevels.Keys)
        {
            foreach (var (part, record) in DirtyParts(key))
            {
                // DirtyParts hands its parts over switched off, so each is switched on before its
                // layer is built.
                part.Active = true;
                var dirt = On(part, record, key);
                string name = $"{key} {record.id}";
                Assert.True(TryBuild(dirt), $"{name} is no cleaning job");
                var shared = dirt.MeasureShared();
                // Texels that two faces share would show one patch of dirt in two places. Up to 5%
                // is let through, and the message names the mesh pairs and what held back the
                // repacking.
                Assert.True(shared.dustShare < 0.05f, $"{name} shows {shared.dustShare:P0} of its dirt twice: "
                    + $"{string.Join(", ", shared.pairs)} {shared.noRepack}");
                Assert.Equal(1, dirt.MeterLeft(), 0.001f);
                // Tough dirt takes some rubbing.
                for (int pass = 0; pass < 10 && !IsClean(dirt); pass++)
                    BrushClean(dirt, DirtSurface.BoxOf(dirt.Layout.Surfaces).Extents.Length(), 0.75f * dirt.wipeReach);
                // The loop also ends after ten passes with dirt still left, so the result has to
                // be checked once more.
                Assert.True(IsClean(dirt),
                    $"{name}: zone {dirt.ZoneWorst()}, {dirt.Debug3(default)}");
                dirt.Dispose();
            }
        }
    });

    [Fact]
    public void OneSeedPaintsOneDirt() => Rig.Run(() =>
    {
        // Each call makes a new block and a new layer, so the seed is the one thing that can
        // differ between two pictures.
        float[] Painted(double seed) => Built(On(Block(), "Rust", seed: seed)).Probe.Pixels;
        Assert.True(Painted(5).SequenceEqual(Painted(5)));
        Assert.False(Painted(5).SequenceEqual(Painted(6)));
    });

    /// <summary>Texels that meet on the part but lie in two cells differ no more than neighbours within a cell do.</summary>
    [Theory]
    [InlineData("Oil", -1, 0xFFFFFF)]
    [InlineData("Oil", -1, 0x101010)]
    [InlineData("Burnt", 0, 0xFFFFFF)]
    [InlineData("Dust", 4, 0xFFFFFF)]
    [InlineData("Lint", 0, 0xFFFFFF)]
    [InlineData("Packed", 2, 0xFFFFFF)]
    [InlineData("Dust", 0, 0xFFFFFF, "edges")]
    [InlineData("Soot", 0, 0xFFFFFF, "edges")]
    [InlineData("Debris", -1, 0xFFFFFF, "texture")]
    public void NoSeamOfTheLayoutShows(string look, int face, int colour, string with = "") => Rig.Run(() =>
    {
        // These settings steer the build, so they are made before Built. The word "edges" turns on
        // both lightRest and spread.
        var dirt = On(Part(Primitives.Sphere, new Vector3(3), Colour.Hex(colour)), look);
        (dirt.faceCell, dirt.lightRest, dirt.spread) = (face, with == "edges", with == "edges" ? 1 : 0);
        dirt.Texture.texName = with == "texture" ? DirtTex.SampleName : null;
        var (shown, positions) = (Built(dirt).Probe.BenchPicture, dirt.Positions!);
        // Neighbours are sought by their place on the part, not in the picture, because texels on
        // two sides of a seam can lie far apart in the picture.
        var grid = positions.GridOf(positions.Placed, 0.2f);
        List<float> across = [], within = [];
        foreach (int texel in positions.Placed)
        {
            foreach (var (other, _) in grid.Near(positions.posMap[texel], 0.05f))
                (dirt.Cells.CellOfTexel(texel) == dirt.Cells.CellOfTexel(other) ? within : across)
                    .Add(Math.Abs(Alpha(texel) - Alpha(other)));
        }
        // If neighbours within a cell differ by 3 alpha steps on average, those across a seam must
        // differ by less than 7. The extra 1 leaves room where the dirt is almost even. Average
        // throws on an empty list, so a layout without any pairs across cells fails too.
        Assert.True(across.Average() < 2 * within.Average() + 1, $"{across.Average()} across the seams, {within.Average()} within");

        // The bench picture counts its rows from the other end than the texels do. With S = 256,
        // texel 300 is column 44 of row 1 and is read from row 254.
        int Alpha(int texel) => shown[texel % dirt.S + dirt.S * (dirt.S - 1 - texel / dirt.S)].A;
    });

    [Theory]
    [InlineData("false", false, true)]
    [InlineData("True", true, false)]
    [InlineData("both", true, true)]
    public void AHollowPartIsDirtyOnTheSideThatIsAskedFor(string inside, bool within, bool outside) => Rig.Run(() =>
    {
        var dirt = Built(On(Tub(), inside: inside));
        // From above the ray drops through the open top onto the floor's inner side; from below it
        // meets the underside.
        Assert.Equal((within, outside), (DirtSeen(dirt, Vector3.Up) > 0.2f, DirtSeen(dirt, Vector3.Down) > 0.2f));
        // This ray starts inside the tub and meets a wall's inner face; the next one comes from
        // outside and meets an outer face.
        Assert.True(dirt.Inward(Touch(dirt, new Ray(Vector3.Up, Vector3.Right))!.Value));
        Assert.False(dirt.Inward(Touch(dirt, new Ray(new Vector3(9, 1, 0), Vector3.Left))!.Value));
    });

    [Fact]
    public void DirtUnderAnotherMeshIsCutUnlessThatIsGlassAndWithoutAnyItIsNoJob() => Rig.Run(() =>
    {
        // The lid spans 0.8 to 1.0 in height, just clear of the block's top at 0.75, and leaves a
        // rim uncovered. The layer therefore stays a job even where the middle is cut.
        Assert.Equal((true, false), Covered(new Vector3(2.5f, 0.2f, 2.5f), isGlass: false));
        Assert.Equal((true, true), Covered(new Vector3(2.5f, 0.2f, 2.5f), isGlass: true));
        // A cube of side 9 encloses the whole block, which leaves no dirt within reach.
        Assert.False(Covered(new Vector3(9), isGlass: false).IsJob);

        static (bool IsJob, bool IsDirtyUnder) Covered(Vector3 lid, bool isGlass)
        {
            var part = Block();
            // The layer takes its meshes before the lid is added, so the lid counts as another
            // mesh and gets no dirt of its own.
            var dirt = On(part);
            var material = Enamel(Colour.White);
            if (isGlass)
                material.MakeTransparent();
            AddPiece(part, Primitives.Cube, lid, material, at: new Vector3(0, 0.9f, 0));
            // The build must come first, and a tuple is evaluated from left to right. Touch casts
            // at the layer's own meshes, so the ray passes the lid and reads the block beneath.
            return (TryBuild(dirt), DirtSeen(dirt, Vector3.Up) > 0.1f);
        }
    });

    [Fact]
    public void ASideThatIsHiddenHandsItsDirtToOneThatShows() => Rig.Run(() =>
    {
        var part = Block();
        var dirt = On(part, "Rust");
        // Cell 1 is the bottom and cell 0 the top.
        dirt.faceCell = 1;
        // This piece reaches from -1.6 up to -0.6 and is wider than the block, so the block's
        // bottom at -0.75 is buried in it.
        AddPiece(part, Primitives.Cube, new Vector3(4.6f, 1, 4.6f), Enamel(Colour.White), at: new Vector3(0, -1.1f, 0));
        Assert.Equal([0], Built(dirt).sides!);
        // The dirt that moved to the top is whole: nothing has been wiped yet.
        Assert.Equal((Vector3.Up, 1), (dirt.DirtySide(), dirt.WorstLeft()));
    });

    /// <summary>
    /// Each row holds the words, the look, and a text that the log must contain, or null where no
    /// text is asked for.
    /// </summary>
    public static TheoryData<string, string, string?> Ways => new()
    {
        { "", "Dust", "the inner side texel by texel" },
        { "-olddust", "Dust", null },
        { "-olddust", "Dust3D", "dust laid in 3D" },
        { "-olddust face", "Dust3D", "facing fade by the smooth ways:" },
        { "-olddust", "Debris", null },
        { "-hardcut -norays -oldpad -oldback -oldgloss -oldtpu", "Glue", null },
        { "-noreach -oldwear -oldupload -oldcompose", "Rust", null },
        { "-oldscraper -bladeface -wipe3dscale 1.2", "Rust", null },
        { "face", "Dust", "the even dust laid by the texels' ways" },
        { "face", "Sand", "dust spilt over the plan face's edge" },
        { "face light", "Oil", "kept as spots round the dirty face's edges" },
        { "face light lightTex", "Oil", ", texture sample, soft" },
        { "face spread", "Coffee", "dust stains spread from the picked faces' edges" },
        { "tex", "Rust", "drawn from the texture rust/sample" },
        { "depthSplit", "Rust", null },
        { "ownUv", "Rust", null },
        { "ownUv split", "Rust", "inner and outer faces on their own halves" },
        { "insideOnly", "Rust", null },
    };

    /// <summary>Words with a hyphen are switches, the others a plan's settings.</summary>
    [Theory]
    [MemberData(nameof(Ways))]
    public void EveryWayOfBuildingGivesDirtThatCanBeCleaned(string words, string look, string? line) => Rig.Run(() =>
    {
        // Whole words are compared, so "-bladeface" does not count as "face", nor "lightTex" as
        // "light".
        bool Has(string word) => words.Split(' ').Contains(word);
        // The first match wins: "ownUv split" gets the tub, since it needs inner and outer faces,
        // and "ownUv" alone gets the sphere.
        var part = Has("split") || Has("insideOnly") ? Tub() : Has("ownUv") ? Part(Primitives.Sphere, new Vector3(4)) : Block();
        var dirt = On(part, look, inside: Has("insideOnly") ? "true" : "false");
        (dirt.faceCell, dirt.lightRest, dirt.spread) = (Has("face") ? 0 : -1, Has("light"), Has("spread") ? 1 : 0);
        (dirt.lightTexName, dirt.lightSoft) = Has("lightTex") ? (DirtTex.SampleName, true) : (null, false);
        (dirt.depthSplit, dirt.ownUv, dirt.splitInOut, dirt.insideOnly) =
            (Has("depthSplit"), Has("ownUv"), Has("split"), Has("insideOnly"));
        dirt.Texture.texName = Has("tex") ? DirtTex.SampleName : null;
        Built(dirt);
        Assert.Equal(1, dirt.MeterLeft(), 0.001f);
        Assert.True(line == null || Rig.CountLogged(line) > 0, string.Join('\n', Rig.Lines));
        Assert.DoesNotContain(Rig.Lines, logged => logged.Level != LogLevel.Info);
        // The pattern is negated so that NaN is caught as well, because it fails both comparisons.
        Assert.DoesNotContain(dirt.Probe.Pixels, channel => channel is not (>= 0 and <= 1.001f));
        // The radius of 3.2 goes past the farthest corners, about 2.9 from the block's centre and
        // 3.0 from the tub's. There is one round here, not up to ten, hence the looser limit
        // below.
        BrushClean(dirt, 3.2f, 0.8f);
        Assert.True(dirt.WorstLeft() < 0.06f, dirt.Debug3(default));
    }, words.Split(' '));

    /// <summary>Dust keeps to what slants: nobody looks for it on a wall.</summary>
    [Theory]
    [InlineData("spill", false)]
    [InlineData("spill", true, "-olddust")]
    [InlineData("light", true)]
    [InlineData("spread", true)]
    public void WhatGoesOverADirtyFacesEdgeStaysNearIt(string kind, bool downTheWall, string switches = "") => Rig.Run(() =>
    {
        var dirt = On(Part(Primitives.Cube, new Vector3(4)), kind == "spill" ? "Sand" : "Oil");
        (dirt.faceCell, dirt.lightRest, dirt.lightAmount, dirt.spread) = (0, kind == "light", 1, kind == "spread" ? 1 : 0);
        var positions = Built(dirt).Positions!;
        // Adds up the dirt on the texels whose height lies strictly between the two bounds.
        float Between(float lowest, float highest) =>
            positions.Placed.Where(texel => positions.posMap[texel].Y > lowest && positions.posMap[texel].Y < highest)
                .Sum(texel => dirt.Texels[texel].W);
        // The cube's top is at 2, so a band that ends at 1.97 leaves the top face out and sees the
        // wall just below its edge.
        Assert.Equal(downTheWall, Between(1.5f, 1.97f) > 1);
        // The band starts below the cube's bottom at -2, so it takes in the underside and the
        // lower walls, which must hold no dirt at all.
        Assert.Equal(0, Between(-3, 0.5f));
    }, switches.Split(' '));

    [Theory]
    [InlineData("")]
    [InlineData("-olddust -nospill")]
    public void ADirtySideThinsOutWhereItSlantsAway(string switches) => Rig.Run(() =>
    {
        var dirt = On(Part(Primitives.Sphere, new Vector3(4)), "Soot");
        dirt.faceCell = 0;
        var positions = Built(dirt).Positions!;
        // An average, not a sum, because the bands compared hold different numbers of texels.
        float Between(float lowest, float highest) =>
            positions.Placed.Where(texel => positions.posMap[texel].Y > lowest && positions.posMap[texel].Y < highest)
                .Average(texel => dirt.Texels[texel].W);
        // The lower, steeper band must hold some dirt, but less: if the upper one averaged 0.5, it
        // would have to lie between 0.025 and 0.35.
        Assert.InRange(Between(0.65f, 0.85f) / Between(1.4f, 1.7f), 0.05f, 0.7f);
        Assert.Equal(0, Between(-2, 0), 0.001f);
    }, switches.Split(' '));

    [Fact]
    public void DirtAllOverIsAnEvenCoatOnTheRecordsBaseColours() => Rig.Run(() =>
    {
        var part = Part(Primitives.Cube, new Vector3(4), Colour.Hex(0x2040C0));
        AddPiece(part, Primitives.Cube, Vector3.One, Enamel(Colour.Hex(0x818080)), at: 2.5f * Vector3.Up);
        // The constructor is called directly because On passes no base colours and leaves dirtAll
        // off.
        var dirt = new Dirt(
            part, part.AllUnder<MeshRenderer>(), 1, "grime", false, 1, "both", 1, false, null, "#ff0000", "#808080", dirtAll: true, false,
            null);
        dirt.noTrim = true;
        Built(dirt);
        // Each side is read 1.2 away from its middle. From above, that clears the small cube on
        // top, which reaches 0.5 to each side.
        float[] sides = [.. DirtCells.CellWay3.Select(way => DirtSeen(dirt, way, at: Maths.Perpendicular(way).Normalised * 1.2f))];
        // The faintest side needs at least 0.2 and at least 80% of the strongest: with a strongest
        // of 0.9, that is 0.72.
        Assert.InRange(sides.Min(), MathF.Max(0.2f, 0.8f * sides.Max()), 1);
        Assert.Equal([Colour.Hex(0xFF0000), Colour.Hex(0x808080)], dirt.meshes.Select(mesh => mesh.Material!.GetColour(LookIds.BaseColor)));
    });

    [Fact]
    public void DarkSidesKeepOnlyTheFade() => Rig.Run(() =>
    {
        // On black, a fade of 0.4 leaves 0.4 of the dirt that a fade of 1 gives; on white the fade
        // may change the reading by no more than 1.
        Assert.Equal(0.4f, Left(Colour.Black, 0.4f) / Left(Colour.Black, 1), 0.02f);
        Assert.Equal(Left(Colour.White, 1), Left(Colour.White, 0.4f), 1f);

        static float Left(Colour colour, float fade)
        {
            var dirt = On(Part(Primitives.Cube, new Vector3(4, 0.2f, 4), colour), "Oil", fade: fade);
            dirt.faceCell = 0;
            return DirtOn(Built(dirt), Vector3.Up);
        }
    });

    [Theory]
    [InlineData("Rust")]
    [InlineData("Dust")]
    public void ADarkSideThatTakesOverAHiddenOnesDirtKeepsOnlyTheFadeToo(string look) => Rig.Run(() =>
    {
        Assert.Equal(0.4f, Left(0.4f) / Left(1), 0.02f);

        float Left(float fade)
        {
            var part = Part(Primitives.Cube, new Vector3(4, 1.5f, 4), Colour.Black);
            var dirt = On(part, look, fade: fade);
            dirt.faceCell = 1;
            // The bottom that was picked is buried in this piece, so its dirt goes to the black
            // top, which is the side read below.
            AddPiece(part, Primitives.Cube, new Vector3(4.6f, 1, 4.6f), Enamel(Colour.White), at: new Vector3(0, -1.1f, 0));
            return DirtOn(Built(dirt), Vector3.Up);
        }
    });

    [Fact]
    public void HandPaintedDustMovesWhatItHoldsAndAddsItsSide() => Rig.Run(() =>
    {
        // The left half of the top's cell is emptied, and the cell of the bottom is filled.
        byte[] target = new byte[256 * 256], hold = new byte[256 * 256];
        // Runs over the first 128 rows. Columns 0 to 41 are held at 0 and columns 86 to 169 at
        // 200; "and" binds tighter than "or" in the pattern. Columns 42 to 85 have a target but no
        // hold, so the layer's own dust should remain there.
        for (int texel = 0; texel < 256 * 128; texel++)
            (target[texel], hold[texel]) = ((byte)(texel % 256 < 42 ? 0 : 200), (byte)(texel % 256 is < 42 or > 85 and < 170 ? 255 : 0));
        var dirt = On(Block());
        (dirt.faceCell, dirt.resWanted, dirt.handDust) = (0, 512, DirtHand.Resolve(DirtHand.Encode(256, target, hold)));
        // The painted picture's side of 256 wins over the 512 that was wanted.
        Assert.Equal(256, Built(dirt).S);
        // The top was picked, and the paint held in the bottom's cell adds side 1.
        Assert.Equal([0, 1], dirt.sides!);
        Assert.Equal(0, DirtSeen(dirt, Vector3.Up, at: Vector3.Right));
        // This half is not held, so it shows the usual amount for 1.6, the strength that On gives
        // by default.
        Assert.Equal(SurfaceDust.DustAmountFor(1.6f), DirtSeen(dirt, Vector3.Up, at: Vector3.Left), 0.01f);
        Assert.Equal(200 / 255f, DirtSeen(dirt, Vector3.Down), 0.01f);
    });

    [Fact]
    public void HandDustSurvivesItsFileAndRefusesWhatIsDamagedOrOutsideItsFolder() => Rig.Run(() =>
    {
        // The bytes wrap at 256 while a row is 300 wide, so row 1 starts with 44 and a shift by a
        // row would show.
        byte[] plane = [.. Enumerable.Range(0, 300 * 300).Select(texel => (byte)texel)];
        string inline = DirtHand.Encode(300, plane, plane)!;
        Directory.CreateDirectory(Path.Join(Files.DataFolder, DirtHand.HandDir));
        File.WriteAllBytes(Path.Join(Files.DataFolder, DirtHand.HandDir, "clock-lid.bytes"), DirtHand.ToFile(inline)!);
        // The content is valid, so a refusal can come from the place alone.
        File.WriteAllBytes(Path.Join(Files.DataFolder, "secret.bytes"), DirtHand.ToFile(inline)!);
        var folders = Resources.Folders;
        // The folders are shared state, so they are swapped just for the two lookups and put back
        // before any assertion can fail.
        Resources.Folders = [Files.DataFolder];
        var (found, outside) = (DirtHand.Resolve(DirtHand.NameFor("clock", "lid")), DirtHand.Resolve("../../secret"));
        Resources.Folders = folders;

        Assert.True(DirtHand.Decode(found, out int side, out byte[]? target, out byte[]? hold));
        Assert.True(side == 300 && target.SequenceEqual(plane) && hold.SequenceEqual(plane));
        Assert.Null(outside);
        // A side of 8 needs 64 bytes, which the second plane has and the first has not.
        Assert.Null(DirtHand.Encode(8, plane, new byte[64]));
        // The text starts with its side, "300". Cutting three characters and writing 7 or 301
        // gives a side that does not fit the data. Decode must answer false to each of these, not
        // throw.
        foreach (string damaged in new[] { "", ":AAAA", "7" + inline[3..], "301" + inline[3..], "300:%%%", "300:////" })
            Assert.False(DirtHand.Decode(damaged, out _, out _, out _), damaged);
    });
}
