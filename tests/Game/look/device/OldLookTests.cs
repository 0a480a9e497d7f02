/*
 * Follows wear from rule to picture. Classify names the stuff of a material, Tone turns authored
 * wear and the job's tasks into at most two entries, and Override and PartAmount bring in the
 * table. The later tests send a whole LookKit through Apply, then read the material's vectors or
 * compare rendered pictures. The switches are static, so a test sets those that Apply or Tone
 * reads before the call.
 */
using Testing;
using static Velmora.Look.OldClass;

namespace GameTests;

public sealed class OldLookTests
{
    /// <summary>
    /// Pairs of rows differ in one thing to show what decides. "Circuit Board" is Pcb but
    /// "keyboard" isn't, and "left foot" is Rubber but "football" isn't, so part of a word is not
    /// enough. A walnut name is overruled by a strong blue, while a brown colour gives Wood with no
    /// help from the name.
    /// </summary>
    [Theory]
    [InlineData(0x999999, 0.4f, 0.6f, "", Steel)]
    [InlineData(0x4060C0, 0.4f, 0.6f, "", PaintedMetal)]
    [InlineData(0xE3AD4D, 0.2f, 1, "", Brass)]
    [InlineData(0xE3AD4D, 0.2f, 0.2f, "", PaintedMetal)]
    [InlineData(0x2E8F48, 0.4f, 0, "Circuit Board", Pcb)]
    [InlineData(0x2E8F48, 0.4f, 0, "keyboard", ColourPlastic)]
    [InlineData(0x202020, 0.2f, 0, "lens", Glass)]
    [InlineData(0x2040E0, 0.5f, 0, "walnut case", ColourPlastic)]
    [InlineData(0xB0B8D0, 0.5f, 0, "walnut case", Wood)]
    [InlineData(0x80502A, 0.5f, 0, "case", Wood)]
    [InlineData(0x202020, 0.5f, 0, "left foot", Rubber)]
    [InlineData(0x202020, 0.5f, 0, "football", DarkPlastic)]
    [InlineData(0xC03030, 0.9f, 0, "felt", Fabric)]
    [InlineData(0xF0E8D8, 0.5f, 0, "", LightPlastic)]
    public void AClassIsGuessedFromFinishAndName(int colour, float rough, float metal, string name, OldClass expected) =>
        Rig.Run(() => Assert.Equal(expected, OldLook.Classify(Colour.Hex(colour), rough, metal, false, false, false, name, "kit", "p", 0)));

    /// <summary>
    /// Tasks are split at commas without trimming: "sponge,wire" keeps the rust, but in "sponge,
    /// wire" the second task is " wire" and isn't recognised, so grime is shown instead.
    /// </summary>
    [Theory]
    [InlineData("Rust", Steel, null, null, null)]
    [InlineData("Rust", Steel, "brush", "Dust 0.5 Top", null)]
    [InlineData("Rust", Steel, "sponge,wire", "Rust 0.9 Bottom", null)]
    [InlineData("Rust", Steel, "sponge, wire", "Grime 0.5 Inside", null)]
    [InlineData("Dust", DarkPlastic, "broken", "Faded 0.65 Top", null)]
    [InlineData("Grime", Pcb, "broken", null, null)]
    [InlineData("Burnt", PaintedMetal, "refinish", "Chipped 0.85 Edges", "Dust 0.22 Auto")]
    [InlineData("Burnt", Wood, "spray", "Burnt 0.9 Bottom", null)]
    [InlineData("Cracked", Glass, null, null, null)]
    [InlineData(null, ColourPlastic, null, "Faded 0.4 Top", null)]
    [InlineData(null, Brass, "brush", "Dust 0.5 Top", null)]
    [InlineData("Chipped", PaintedMetal, "sponge", "Grime 0.5 Inside", null)]
    [InlineData("Chipped", PaintedMetal, "sponge,refinish", "Chipped 0.9 Bottom", null)]
    public void WearLooksLikeWorkOnlyWhereTheJobHasThatWork(string? authored, OldClass stuff, string? tasks, string? first,
        string? second) => Rig.Run(() =>
    {
        // The claim is 0.9 at the Bottom in each row that has one, so "0.9 Bottom" in the result
        // means that it survived, and other text means that it was replaced.
        OldLook.Entry[] entries = authored == null ? [] : [new(Enum.Parse<WearKind>(authored), 0.9f, WearWhere.Bottom)];
        OldLook.Tone(entries, stuff, tasks, out var e0, out var e1);
        Assert.Equal((first, second), (Text(e0), Text(e1)));

        // The invariant culture keeps the decimal point on machines that write a comma.
        static string? Text(OldLook.Entry? entry) => entry is { } e ? FormattableString.Invariant($"{e.kind} {e.amount} {e.where}") : null;
    });

    [Fact]
    public void TheSwitchesChangeWhatIsShown() => Rig.Run(() =>
    {
        (OldLook.CleanToolAge, OldLook.ClassDefaults, OldLook.Boost) = (true, false, 2.2f);
        // There is no authored entry here, so the rust comes from the wire task alone.
        OldLook.Tone([], Steel, "wire", out var first, out var second);
        Assert.Equal((new OldLook.Entry(WearKind.Rust, 1, WearWhere.Edges), null), (first, second));

        OldLook.Enabled = false;
        OldLook.EnsureGlobals();
        OldLook.Force = 3;
        Assert.Equal(new Vector4(0, 2.4f, 1.2f, 1), Shader.Globals.GetVector("_LookOld"));
    });

    [Fact]
    public void TheTableOverrulesClassesAndScalesADevice() => Rig.Run(() =>
    {
        Shelf.Put("Look/oldlook.json",
            "{ 'kit': { 'amount': 0.5, 'a': 'wood', 'a/1': '3', 'b': 'cheese', 'c': '99' }, 'low': { 'amount': -1 } }");
        // The key "a/1" beats "a" for material 1, and its "3" is read as the enum's number. An
        // unknown name and a number outside the enum both give null, which leaves the class to be
        // guessed.
        Assert.Equal([Wood, Brass, null, null],
            new[] { ("a", 0), ("a", 1), ("b", 0), ("c", 0) }.Select(at => OldLook.Override("kit", at.Item1, at.Item2)));
        // 0.95 * 0.78 * 0.5 = 0.3705.
        Assert.Equal((0.68f + 0.07f + 0.2f) * 0.78f * 0.5f, OldLook.PartAmount(true, false, false, 0, 0.5f, "kit"), 1e-5f);
        // The result stays within 0 and 1: a negative table amount ends at 0, and a device without
        // an entry stops at 1 even with a large input.
        Assert.Equal((0, 1), (OldLook.PartAmount(true, true, false, 20, 0, "low"), OldLook.PartAmount(true, true, false, 20, 0, "other")));
    });

    [Fact]
    public void APartGetsItsClaimItsWearAndItsFourNearestScrews() => Rig.Run(() =>
    {
        var kit = new LookKit();
        // The unknown kind is skipped without costing the part its second entry, whose amount of 7
        // is cut to 1 and whose "on" sets the class.
        var lid = kit.Add("lid", describe: part =>
            part.wear = [new() { kind = "nonsense" }, new() { kind = "rust", amount = 7, where = "screws", on = "paint" }]);
        // Out of order on purpose: the spots must come back sorted by distance, with the fifth
        // screw, at 15, left out.
        foreach (int x in (int[])[9, 3, 6, 12, 15])
            kit.Data.parts.Add(new PartData { id = "s" + x, screw = true, holds = "lid", pos = [x, 0, 0] });
        // Nearer than the rest, but it holds another part and so must not count.
        kit.Data.parts.Add(new PartData { id = "other", screw = true, holds = "base", pos = [0, 0, 0] });
        kit.Apply();

        var material = lid.Material!;
        Assert.Equal((PaintedMetal, new Vector4(1, 1, 0, 0), 4),
            (OldLook.ClassOf(material), material.GetVector("_OldWear"), material.GetVector("_OldWhere").X));
        float middle = material.GetVector("_OldBoxC").X;
        // Spots are stored around the box's centre, so that is taken off first; x of 3, 6, 9 and
        // 12 then gives 1, 2, 3 and 4.
        Assert.Equal([1, 2, 3, 4], material.GetVectors("_OldSpots").ToArray().Select(spot => MathF.Round(spot.X - middle, 3)));
    });

    [Fact]
    public void WearIsSeenAndGoesBehindTheSweepAndUnderAWipe() => Rig.Run(64, 64, () =>
    {
        DeskLight.SetUp();
        var kit = new LookKit();
        var box = kit.Add("box", describe: part => part.wear = [new() { kind = "dust", amount = 1, where = "all" }]);
        // Stretched into a wide slab so that the sampled pixels lie on it.
        box.Node.LocalScale = new Vector3(30, 1, 30);
        kit.Apply(job: 9);
        var worn = Rig.Picture();
        // Takes effect on the next picture without another Apply.
        DeviceLook.WearAll = 0;
        var asNew = Rig.Picture();
        DeviceLook.WearAll = 1;
        Assert.True(Vector3.Distance(worn.GetPixel(8, 32).Rgb, asNew.GetPixel(8, 32).Rgb) > 0.1f);

        // The world's x grows to the left.
        OldLook.SetReveal(OldLook.PartMaterials(box.Node), Vector3.Left, 0, 0.5f, 0, OldLook.RevealKind(box.Node), on: true);
        var half = Rig.Picture();
        // The sweep has passed pixel 8, which looks new again, but not pixel 56, which keeps its
        // wear.
        Rig.ExpectPixel(half, 8, 32, asNew.GetPixel(8, 32));
        Rig.ExpectPixel(half, 56, 32, worn.GetPixel(56, 32));

        // A white wipe clears the wear that the sweep has left.
        DeviceLook.SetWearWipe(box.Material, LookTextures.White);
        Rig.ExpectPixel(Rig.Picture(), 56, 32, asNew.GetPixel(56, 32));
    });

    /// <summary>
    /// The same chipped claim is drawn twice: with no task it may change a channel by 0.1 at most,
    /// with "refinish" it must change one by at least 0.3.
    /// </summary>
    [Theory]
    [InlineData(null, 0.01f, 0.1f)]
    [InlineData("refinish", 0.3f, 1)]
    public void WhatNobodyCleansIsOnlyALittleDull(string? task, float least, float most) => Rig.Run(64, 64, () =>
    {
        DeskLight.SetUp();
        var kit = new LookKit();
        var box = kit.Add("box", Material.Lit(Colour.Hex(0xF4EBDD), roughness: 0.4f),
            part => part.wear = [new() { kind = "chipped", amount = 1, where = "all" }]);
        box.Node.LocalScale = new Vector3(30, 1, 30);
        // Keyed by part id, and set before Apply so that the tasks are there when the wear is
        // chosen.
        OldLook.Tasks = task == null ? [] : new() { ["box"] = task };
        kit.Apply(job: 9);
        var worn = Rig.Picture();
        DeviceLook.WearAll = 0;
        var asNew = Rig.Picture();
        // The largest change of a single colour channel at any pixel.
        float change = (from x in Enumerable.Range(0, 64)
                        from y in Enumerable.Range(0, 64)
                        select Vector3.Abs(worn.GetPixel(x, y).Rgb - asNew.GetPixel(x, y).Rgb).Largest).Max();
        Assert.InRange(change, least, most);
    });
}
