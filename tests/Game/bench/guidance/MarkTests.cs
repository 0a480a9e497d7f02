/*
 * Checks what the bench draws on a device where parts and screws belong: screw holes, the prints
 * and slots under parts, mounting plates, and the wear that goes as parts return. Each test runs
 * inside Rig.Run and opens a level, mostly through Open, whose plan text overrides hole settings
 * and whose edit changes the device record first. It then moves parts and reads the marks back
 * from level.Marks. Switches on Marks are set before Open, because marks are already made while
 * the level opens. BoardOnDirt supplies a simple box whose expected positions can be worked out by
 * hand.
 */
namespace GameTests;

public class MarkTests
{
    public static TheoryData<string> Devices()
    {
        // The keys are read inside a Rig.Run of their own, since the theory asks for its data
        // outside any test body.
        List<string> keys = [];
        Rig.Run(() => keys.AddRange(GameLevels.Keys));
        return [.. keys];
    }

    /// <summary>
    /// The edit and the plan must come in here, as the marks are built from them during opening.
    /// The short wait lets the level settle before anything is measured.
    /// </summary>
    static Level Open(string? plan = null, Action<DeviceData>? edit = null)
    {
        var level = TestBench.Open(3, edit, plan);
        level.Hints.lessonHoldStill = true;
        Rig.Seconds(0.4);
        return level;
    }

    /// <summary>The board lies flat on a dirty base, with nothing over it.</summary>
    static void BoardOnDirt(DeviceData record)
    {
        // The removal comes first, because the next line replaces whatever then stands at index 1.
        record.parts.RemoveAll(part => part.id is "lid" or "s1" or "s2");
        // Centre height 0.45 less half of the thickness 0.3 puts the underside at 0.3, so marks
        // below the board are expected just above that height.
        record.parts[1] = BoxDevice.Part("board", new(1, 0.45f, 0), new(3, 0.3f, 2), Vector3.Up);
        record.Part("base").after = ["board"];
        record.game!.parts[0].id = "base";
    }

    /// <summary>
    /// Each mark owns 61 successive vertices of its batch mesh, so vertex 61 * i is the first one
    /// of mark i, and its alpha stands for the whole mark. Inactive batches and other screws count
    /// as 0. Max throws if there are no marks at all.
    /// </summary>
    static float Opacity(Level level, string id) => level.Marks.Holes.Meshes.holeBatches!
        .SelectMany(batch => batch.Marks.Select((mark, i) => mark.screw == id && batch.Go.Active ? batch.Mesh.Colours[61 * i].A : 0)).Max();

    [Theory]
    [MemberData(nameof(Devices))]
    public void EveryDevicePassesTheHoleAuditAndNoMarkFloats(string key) => Rig.Run(() =>
    {
        var level = MatBench.Open(key, 475, 844);
        // The audit writes its findings after the bar, so a line that ends with the bar has none.
        Assert.EndsWith("|", level.Marks.Holes.Audit.HoleAudit());
        foreach (var (screw, mark) in level.Marks.Holes.holes)
        {
            var (host, head) = (level.parts.Single(part => part.obj == mark.Parent), mark.Get<HoleMark>()!.head);
            // Four points round the mark, a quarter turn apart and 0.43 head sizes from its
            // middle.
            var rim = Enumerable.Range(0, 4).Select(i => mark.Position + Maths.AngleAxis(90 * i, mark.Up) * mark.Right * 0.43f * head);
            // Only the nearest of the four points has to be close to the host, so a hole at an
            // edge may hang over on its other sides.
            Assert.InRange(rim.Min(point => Distance(host, point)) / head, 0, 0.25f);
        }
        foreach (var print in level.Marks.mountMarks)
        {
            // Pixels holds four bytes per texel with alpha last. The limit of 38 lies just under
            // the 40 that the inside of a print has, so inside and outline both count.
            var inked = Enumerable.Range(0, 112 * 112).Where(i => print.tex!.Pixels[4 * i + 3] > 38).ToList();
            // One inked texel, a third of the way through the rows, stands for the print. A print
            // without ink fails here on the index.
            int texel = inked[inked.Count / 3];
            // Turns the texel into a point on the print, from corner o along the edges a and b.
            // Texel 6328 is column 56 in row 56, and the added half takes its middle: 56.5 / 112,
            // or about 0.504 of either edge.
            var point = print.host.obj.PointToWorld(print.o + print.a * (texel % 112 + 0.5f) / 112 + print.b * (texel / 112 + 0.5f) / 112);
            Assert.InRange(Distance(print.host, point) / level.Finale.DevR, 0, 0.03f);
        }

        // The distance to the nearest collider of the part, which is 0 for a point inside one.
        static float Distance(Part part, Vector3 point) =>
            part.colliders.Min(collider => Vector3.Distance(collider.ClosestPoint(point), point));
    });

    [Fact]
    public void AHoleLiesOnThePartThatItsScrewHoldsAndShowsWhileTheScrewIsOut() => Rig.Run(() =>
    {
        var level = Open();
        var mark = level.Marks.Holes.holes[level.byId["s1"]];
        Assert.Equal(level.byId["lid"].obj, mark.Parent);
        // The lid's face is at height 1.4 and the head measures 0.5, so the mark floats 0.03 * 0.5
        // = 0.015 above the face.
        Near.Equal(new Vector3(3.2f, 1.4f + 0.03f * 0.5f, 0), level.inner.PointToLocal(mark.Position), 0.001f);
        Assert.Equal(0, Opacity(level, "s1"));

        // A finger that rests on the screw already bares its hole, and only that one. Let go this
        // early, the screw covers it again.
        var finger = Touches.Press(level.At("s1")).Rest(0.4);
        Assert.Equal((1, 0), (Opacity(level, "s1"), Opacity(level, "s2")));
        finger.Up();
        Rig.Seconds(0.5);
        Assert.Equal(0, Opacity(level, "s1"));
        level.TakeOut("s1");
        Assert.Equal(1, Opacity(level, "s1"));
        // The hole is drawn by a shared batch, so it must not add a mesh to the lid.
        Assert.Single(Level.MeshesUnder(level.byId["lid"].obj, withHidden: true), piece => !piece.node.Name.Contains("dirt"));
    });

    /// <summary>
    /// In the expected line a star matches any run of word characters and the bar is literal. The
    /// whole line has to match, which also proves that entries such as 's1:x,1' or a scale of -1
    /// lead to no finding.
    /// </summary>
    [Theory]
    [InlineData("noHoles: ['s1']", "screws 2 holes 1 minpx * | s1:OFF")]
    [InlineData("noHoleOn: ['lid', 'board', 'base']", "screws 2 holes 0 minpx 0 | s1:NOHOLE s2:NOHOLE")]
    [InlineData("holeNudge: ['s2:0.7,0', 's1:x,1']", "screws 2 holes 2 minpx * | s2:OFFAXIS0.7")]
    [InlineData("holeNudge: ['s1:0,0,-4']", "screws 2 holes 2 minpx * | s1:DEEP3.8")]
    [InlineData("holeScale: ['s1:0.2', 's2:-1']", "screws 2 holes 2 minpx * | s1:SMALL*px")]
    [InlineData("holeColor: ['s1:#66BFCC,#66BFCC', 's2:,#000']", "screws 2 holes 2 minpx * | s1:FAINT0.0* #*")]
    public void TheAuditNamesWhatAPlanHasSpoilt(string plan, string line) => Rig.Run(() =>
        Assert.Matches($"^{line.Replace("|", @"\|").Replace("*", @"\w*")}$", Open(plan).Marks.Holes.Audit.HoleAudit()));

    /// <summary>
    /// Names that occur more than once are counted, so two marks "screw hole s1 on board" read
    /// "screw hole s1 on board*2". Entries that yield no hole, such as 'lid:1,2', simply don't
    /// appear.
    /// </summary>
    [Theory]
    [InlineData("fakeHoles: ['board:1,0.5,0', 's1:0,0,0', 'lid:1,2']", "fake hole board on base")]
    [InlineData("holeAdd: ['x|base|0,0.3,0|0,0,0|0.5', 'y|base|0,0,0|0,1,0|0.5 (seat)']", "added hole x on base")]
    [InlineData("throughHolesFor: ['s1']", "screw hole s1 on board")]
    [InlineData("throughHoles: true, noHoleOn: ['base']",
        "screw hole s1 on board*2,screw hole s1 on lid,screw hole s2 on board*2,screw hole s2 on lid")]
    public void APlanAddsFurtherHoles(string plan, string names) => Rig.Run(() =>
    {
        var holes = Open(plan).Marks.Holes;
        // Without the one mark per screw, only those remain that the plan has asked for.
        var further = holes.All.Except(holes.holes.Values).CountBy(mark => mark.Name).OrderBy(each => each.Key);
        Assert.Equal(names, string.Join(",", further.Select(each => each.Key + (each.Value > 1 ? $"*{each.Value}" : ""))));
        // With all parts still in place, added holes show at once, while the others stay hidden.
        Assert.All(holes.All, mark => Assert.Equal(mark.Name.StartsWith("added"), mark.Active));
    });

    [Fact]
    public void TheAuthorsAidsExplainPreviewAndRetune() => Rig.Run(() =>
    {
        var level = Open("holeSize: 1");
        var holes = level.Marks.Holes;
        // The answer has the same fields as a holeAdd entry of a plan. A zero may be printed as
        // "-0", so its sign is dropped before comparing.
        Assert.Equal("s1h|lid|3.2,1.4,0|0,1,0|0.5 (face 0.2h)", holes.Audit.HoleAddFor("s1")!.Replace("-0", "0"));
        Assert.Matches(@"^s1 head [\d.]+ \| axis: s1\(screw\)@[\d.]+ lid\(holds\)@.* \| held: lid 0.2h \(along 0.2, side 0.0\)$",
            holes.Audit.HoleWhy("s1"));
        Assert.Equal("lid: no screw", holes.Audit.HoleWhy("lid"));

        // The preview shows the hole and forces the screw's renderer off. The second pass proves
        // that both are undone.
        foreach (bool on in (bool[])[true, false])
        {
            holes.SetHolesPreview(on);
            Assert.Equal((on ? 1 : 0, on), (Opacity(level, "s2"), level.byId["s2"].renderers[0].ForcedOff));
        }
        holes.Meshes.SetHoleSetup(size: 5, dark: 1, null, null, null, off: ["s2"], null, null);
        // With s2 switched off one batch with one hole is left, so the bounds of its mesh are
        // those of the hole of s1.
        var mesh = Assert.Single(holes.Meshes.holeBatches!).Mesh;
        // A size of 5 counts as 3 only: 3 * 0.86 * 0.5 = 1.29 wide.
        Assert.Equal(3 * 0.86f * 0.5f, mesh.Bounds.Size.X, 0.001f);
        Assert.Equal(0.09f, mesh.Colours[60].Srgb.R, 0.001f);
    });

    /// <summary>
    /// On a light grey of 0.75 the plain rim is half as bright, 0.375, and the core 0.22 times,
    /// 0.165. On black, where nothing could be darker, both come out lighter than the surface.
    /// </summary>
    [Theory]
    [InlineData(0.75f, false, false, 0.375f, 0.165f)]
    [InlineData(0.75f, true, true, 0.3375f, 0.12f)]
    [InlineData(0.25f, true, false, 0.175f, 0.11f)]
    [InlineData(0.25f, false, false, 0.225f, 0.2f)]
    [InlineData(0, false, true, 0.552f, 0.351f)]
    public void TintsTakeAfterTheSurface(float grey, bool deep, bool dark, float rim, float core) => Rig.Run(() =>
    {
        var tints = HoleLooks.Tinted(new Colour(grey, grey, grey), deep, dark);
        Near.Equal(new Vector3(rim, core, 0), new Vector3(tints.rim.Colour.R, tints.core.Colour.R, 0), 0.001f);
        // A surface that differs by a mere 0.005 must get the very same tints.
        Assert.Equal(tints, HoleLooks.Tinted(new Colour(grey + 0.005f, grey, grey), deep, dark));
    });

    [Fact]
    public void APrintHasItsPartsOutlineAndShowsUntilItsHostIsClean() => Rig.Run(() =>
    {
        // Set before the level opens, as the expected log line is written while the print is made.
        Marks.MarkDebug = "board";
        var level = Open(edit: BoardOnDirt);
        Rig.ExpectLog("[marks dbg] board d=(0.00, 1.00, 0.00) span=3.00");
        var print = Assert.Single(level.Marks.mountMarks);
        // The middle of the print lies under the middle of the board, 0.012 above the underside at
        // 0.3.
        Near.Equal(new Vector3(1, 0.312f, 0), print.o + (print.a + print.b) / 2, 0.002f);
        // The edges span the board's footprint, 3 * 2 = 6.
        Assert.Equal(6, print.a.Length() * print.b.Length(), 0.01f);
        // The first texel is in the middle, the second in the same row near the edge: the outline
        // is stronger than the inside.
        Assert.Equal((40, 100), (print.tex!.Pixels[4 * (56 * 112 + 56) + 3], print.tex.Pixels[4 * (56 * 112 + 1) + 3]));
        Assert.False(print.go!.Active);
        // The print was made during opening, so the sweep has nothing left to do.
        Assert.Empty(level.Marks.MountMarkSteps());

        level.TakeOut("board");
        Assert.True(print.go.Active);
        // Thick dirt would hide it.
        Assert.Equal(print.go, print.host.obj.AllUnder<MeshRenderer>().MaxBy(shown => shown.Material!.Queue)!.Node);
        level.Cleaning.WipeLayer(print.host);
        // The print goes only when a frame has run after the wipe.
        Rig.Frames();
        Assert.False(print.go.Active);
    });

    [Fact]
    public void TheSweepComesInSmallStepsAndDoesNotMindWhatTheDeviceDoesMeanwhile() => Rig.Run(() =>
    {
        // Keeps the level from making its prints while it opens, so that the loop below can go
        // through the sweep step by step.
        Marks.MountMarksOn = false;
        var level = Open(edit: BoardOnDirt);
        int steps = 0;
        // Between steps the device is turned, shrunk and switched off. The print must still come
        // out where the undisturbed one lies, so no step may rely on the device's pose in the
        // world.
        foreach (int _ in level.Marks.MountMarkSteps())
        {
            (level.device.Rotation, level.device.LocalScale) = (Maths.Euler(++steps * 7, 30, 0), new Vector3(0.2f));
            level.device.Active = false;
        }
        var print = Assert.Single(level.Marks.mountMarks);
        Near.Equal(new Vector3(1, 0.312f, 0), print.o + (print.a + print.b) / 2, 0.002f);
        Assert.Equal(1 + 28 + 28 + 1, steps);
    });

    [Fact]
    public void ASlotAndAPlateLieOnTheFaceUnderTheirPart() => Rig.Run(() =>
    {
        Marks.MountMarks = true;
        // No part is called 'nothing', and that entry must not disturb the other.
        var level = Open("slots: ['board', 'nothing']", BoardOnDirt);
        var slot = level.byId["base"].obj.Find("slot board on base")!.Get<MeshRenderer>()!.Mesh!.Bounds;
        Near.Equal(new Vector3(1, 0.313f, 0), slot.Centre, 0.002f);
        // The board's 3 by 2 grown by 6 percent gives 3.18 by 2.12, and the same 0.306 is added
        // both ways. The slot is flat, so its height is 0.
        Near.Equal(new Vector3(3.18f + 0.306f, 0, 2.12f + 0.306f), slot.Size, 0.002f);

        level.TakeOut("board");
        var plate = level.Marks.Plates.mounts[level.byId["board"]];
        Assert.Equal((true, 9), (plate.Active, plate.AllUnder<MeshRenderer>().Count));
        level.Moves.Install(level.byId["board"]).Play();
        Assert.False(plate.Active);
    });

    /// <summary>
    /// The result has to be the same with the sweeping effect and without it.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheFirstPartBackTakesTheAgeOffTheBaseAndEachPartLosesItsOwnInItsSeat(bool sweeping) => Rig.Run(() =>
    {
        var level = MatBench.Open("brickgame", 475, 844);
        Shine.RestoreFx = sweeping;
        MatBench.TakeApart(level);
        Rig.Until(() => level.Order.tearDone);
        // What the device covers hops aside.
        Rig.Seconds(1);
        level.Still();
        // Single also checks that just one part has stayed in the device.
        var (stayed, next) = (level.parts.Single(part => part.inDevice), level.parts.First(level.Order.CanInstall));
        var others = level.parts.FindAll(part => part != stayed && part != next && DeviceLook.WearLeft(part.obj) > 0);
        // Without wear at the start, the zeros below would prove nothing.
        Assert.True(DeviceLook.WearLeft(stayed.obj) > 0 && others.Count > 0);

        level.Moves.Install(next).Play();
        Rig.Seconds(1);
        Assert.Equal((0, 0), (DeviceLook.WearLeft(stayed.obj), DeviceLook.WearLeft(next.obj)));
        Assert.All(others, part => Assert.True(DeviceLook.WearLeft(part.obj) > 0));
    });
}
