using Testing;

namespace GameTests;

public sealed class DeviceLookTests
{
    const string EnamelEntry = "'c': [1, 1, 1, 1], 'r': 0.5, 'm': 0";

    static Material White => Material.Lit(Colour.White);

    [Theory]
    [InlineData(0, 1)]
    [InlineData(5, 1.5)]
    public void WearIsDealtByTheJobsDice(int job, double factor) => Rig.Run(() =>
    {
        var kit = new LookKit();
        kit.Data.parts.Add(new PartData { id = "missing" });
        var broken = kit.Add("a", describe: part => part.job = new() { broken = true });
        var dirty = kit.Add("b", describe: part => part.job = new() { grime = true });
        var screw = kit.Add("s", Material.Lit(Colour.Hex(0x202020)), part => part.screw = true);
        kit.Apply(job);

        var dice = LookTextures.KitRng(job * 4241 + 77);
        Assert.Equal(0.62 * (dice() * 0.08 + 0.1) * 1.3 * 3 * factor, LookKit.Shown(broken).Worn, 1e-5);
        var offset = new Vector3((float)dice(), (float)dice(), (float)dice()) * 9;
        Near.Equal(offset + Maths.Mirror(broken.Mesh!.Positions[0]) / 3, broken.Mesh.Uvs<Vector4>(1)[0].AsVector3());
        Near.Equal(broken.Mesh.Uvs<Vector4>(1)[0].AsVector3(), Vector3.Transform(broken.Mesh.Positions[0], broken.Mesh.Copy().ToWhole));
        Assert.Equal(0.62 * 0.35 * factor, LookKit.Shown(dirty).Worn, 1e-5);
        Assert.Equal((0.02f, 0), LookKit.Shown(screw));
        Assert.Equal((0.3f, 0.7f), (screw.Material!.GetFloat(LookIds.Roughness), screw.Material.GetFloat(LookIds.Metallic)));
    });

    [Fact]
    public void ThePlanScalesTheWearOfPartsAndPieces() => Rig.Run(() =>
    {
        Shelf.Put("LevelPlan.json", "[{ 'lv': 1, 'key': 'kit', 'age': ['a:0', 'b/knob:2', 'b:x', 'b:NaN', 'b', null] }]");
        var kit = new LookKit();
        MeshRenderer a = kit.Add("a"), b = kit.Add("b"), knob = new Node("knob", b.Node).Add(new MeshRenderer(Primitives.Cube, White));
        kit.Apply();
        Assert.Equal((0, 0), LookKit.Shown(a));
        Assert.True(LookKit.Shown(b).Worn > 0);
        Assert.Equal((2 * LookKit.Shown(b).Worn, 2 * LookKit.Shown(b).Aged), LookKit.Shown(knob));
    });

    [Fact]
    public void WearFadesWithoutGarbageAndAMendedPartIsNewForGood() => Rig.Run(() =>
    {
        var kit = new LookKit();
        var part = kit.Add("a", describe: record => record.job = new() { broken = true });
        kit.Apply();
        var full = LookKit.Shown(part);
        Assert.Equal(0.55f, part.Material!.GetFloat(LookIds.Roughness), 1e-5f);

        DeviceLook.SetWear(part.Node, 0.9f);
        long before = GC.GetAllocatedBytesForCurrentThread();
        DeviceLook.SetWear(part.Node, 0.6f);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        var rebuilt = part.Mesh!.Unshared();
        DeviceLook.Remesh(part.Mesh, rebuilt);
        part.Mesh = rebuilt;
        DeviceLook.WearFader(part.Node)(0.25f);
        Assert.Equal(0.45f, DeviceLook.WearLeft(part.Node), 1e-5f);
        Assert.Equal(full.Aged * 0.45f, LookKit.Shown(part).Aged, 1e-5f);

        DeviceLook.Renew(part.Node);
        DeviceLook.SetWear(part.Node, 1);
        Assert.Equal(((0, 0), "#3366CC", 0.4f),
            (LookKit.Shown(part), part.Material.Colour.ToString(), part.Material.GetFloat(LookIds.Roughness)));
    });

    [Fact]
    public void OnlyWhatIsTheDevicesAloneIsChangedAndAllGoesWithIt() => Rig.Run(() =>
    {
        var kit = new LookKit();
        Mesh own = Primitives.Cube.Copy(), twice = Primitives.Cube.Copy();
        var shared = White;
        MeshRenderer a = kit.Add("a", shared, mesh: own), b = kit.Add("b", shared, mesh: twice);
        var unlisted = new Node("extra", kit.Inner).Add(new MeshRenderer(twice, shared));
        var marker = kit.Add("marker", new Material(Shader.UnlitName));
        DeviceLook.InPlace = [own, twice];
        kit.Apply();
        Rig.Frames();
        Assert.Equal((true, false, shared, true), (a.Mesh == own, twice.HasUvs(1), unlisted.Material, marker.ForcedOff));

        Asset[] made = [own, b.Mesh!, a.Material!, b.Material!, a.Material!.GetTexture("_OldEdges")!];
        kit.Inner.Clone().DestroyNow();
        Assert.All(made, asset => Assert.True(asset.Alive));
        kit.Inner.DestroyNow();
        Assert.All(made, asset => Assert.False(asset.Alive));
    });

    [Fact]
    public void AMaterialKeepsItsKindOfSurface() => Rig.Run(() =>
    {
        var kit = new LookKit();
        Material glass = White, glow = Material.Lit(Colour.Black), atlas = Material.Lit(Colour.White, 0.9f), cutOut = White;
        glass.MakeTransparent();
        glow.MakeTransparent();
        (atlas.Name, atlas.Texture) = ("Case_Atlas", new Texture(8, 8) { Name = "t_sampler1" });
        atlas.Set("emissiveTexture", new Texture(8, 8) { Name = "t_sampler22" });
        atlas.Set("emissiveFactor", Colour.White);
        cutOut.Set("_AlphaClip", 1);
        MeshRenderer[] parts = [.. new[] { glass, glow, atlas, cutOut }.Select((material, i) => kit.Add("p" + i, material))];
        kit.Apply();

        Assert.Equal((Blend.Alpha, 3000, OldClass.Glass, false),
            (Of(0).Blend, Of(0).Queue, OldLook.ClassOf(Of(0)), Of(0).IsPassOn("DepthOnly")));
        Assert.Equal(Blend.Additive, Of(1).Blend);
        Assert.Equal((0.4f, OldClass.ColourPlastic, Cull.Off), (Of(2).GetFloat(LookIds.Roughness), OldLook.ClassOf(Of(2)), Of(2).Cull));
        Assert.False(DeviceLook.HasGlow(kit.Inner));
        Assert.Equal((2450, true), (Of(3).Queue, Of(3).HasKeyword(LookIds.AlphaTestKeyword)));

        Material Of(int part) => parts[part].Material!;
    });

    [Fact]
    public void TheTablesGiveFinerValuesEvenToARecolouredMaterial() => Rig.Run(() =>
    {
        Shelf.Put("Look/materials.json", $$"""
            { 'devices': { 'other': [7], 'kit': [{ {{EnamelEntry}}, 'map': true, 'ior': 9 },
              { {{EnamelEntry}}, 'ior': 1.7, 'sheenC': [1, 1, 1] },
              { {{EnamelEntry}}, 'ior': 1.2 }] } }
            """);
        Shelf.Put("Look/alphamaps.json", "{ 'kit': [{ 'r': 0.5, 'tex': 'mask', 'wrap': false, 'repeat': [2, 3] }] }");
        Shelf.Put("mask.png", new Texture(2, 2).EncodePng());
        var kit = new LookKit();
        Material edited = Material.Lit(Colour.Hex(0xFF0000)), veil = White;
        edited.Name = "edited";
        RecipeBuilder.EditedFrom[edited.Name] = White;
        veil.MakeTransparent();
        MeshRenderer matched = kit.Add("a", edited), plain = kit.Add("b"), masked = kit.Add("c", veil);
        kit.Apply();

        Assert.Equal((1.7f, 0.2f, "#FF0000"),
            (Ior(matched), matched.Material!.GetColour(LookIds.SheenColor).A, matched.Material.Colour.ToString()));
        Assert.Equal((OldClass.Fabric, 1.5f), (OldLook.ClassOf(matched.Material), Ior(plain)));
        Assert.Equal((TextureWrap.Clamp, new Vector4(2, 3, 0, 0)),
            (masked.Material!.GetTexture(LookIds.AlphaMap)!.Wrap, masked.Material.GetTiling(LookIds.AlphaMap)));
    });

    [Theory]
    [InlineData("materials", "{ 'devices': { 'kit': [{ 'r': ", 1.5f)]
    [InlineData("materials", "{ 'devices': { 'kit': [7, { 'r': null }, { 'c': [1] }, { 'ior': 1e39 }, { 'map': 'x' }, { " + EnamelEntry
        + ", 'ior': 2 }] } }", 2)]
    [InlineData("materials", "{ 'devices': { 'kit': [{ " + EnamelEntry + ", 'sheenC': [NaN, {}, 1], 'ior': 99999999999999999999999 }] } }",
        1.5f)]
    [InlineData("materials", "deep", 1.5f)]
    [InlineData("alphamaps", "<html>", 1.5f)]
    [InlineData("alphamaps", "{ 'kit': [{ 'r': 0.5, 'tex': {} }, { 'r': 0.5, 'repeat': [] }, { 'r': 0.5, 'tex': '../../secret' }] }", 1.5f)]
    [InlineData("oldlook", "[1", 1.5f)]
    public void ADamagedTableCostsItsOwnEntriesAndOneLine(string table, string text, float ior) => Rig.Run(() =>
    {
        Shelf.Put($"Look/{table}.json", text == "deep" ? "{ 'devices': { 'kit': " + new string('[', 200_000) : text);
        Rig.ExpectLog("look]");
        var kit = new LookKit();
        var veil = White;
        veil.MakeTransparent();
        var part = kit.Add("a", White);
        kit.Add("b", veil);
        kit.Add("c", veil);
        kit.Apply();
        Assert.Equal((1, ior), (LookKit.Complaints, Ior(part)));
        Assert.True(LookKit.Shown(part).Aged > 0);
    });

    [Fact]
    public void PropsAreTonedByNameAndOnlyOnce() => Rig.Run(() =>
    {
        MeshRenderer mug = Prop("mug"), lamp = Prop("lamp");
        Assert.Equal((DeviceLook.PropDeep, 0.65f, 0),
            (Red(mug), mug.Material!.GetFloat(LookIds.Roughness), mug.Material.GetFloat(LookIds.Wear)));
        DeviceLook.CounterLampLift = 1.3f;
        DeviceLook.PropsAtCounter(true);
        Assert.Equal(0.85f * 1.3f, Red(lamp), 1e-4f);
        DeviceLook.PropsAtCounter(false);
        Assert.Equal(0.85f, Red(lamp));

        static float Red(MeshRenderer prop) => MathF.Round(prop.Material!.Colour.R, 4);

        static MeshRenderer Prop(string name)
        {
            var prop = new Node(name).Add(new MeshRenderer(Primitives.Cube, White));
            DeviceLook.ApplyProp(prop.Node, name, rich: false);
            DeviceLook.ApplyProp(prop.Node, name, rich: false);
            return prop;
        }
    });

    [Theory]
    [InlineData("brush")]
    [InlineData("sponge")]
    [InlineData("airduster")]
    [InlineData("wirebrush")]
    [InlineData("minivac")]
    [InlineData("scraper")]
    [InlineData("spraygun")]
    [InlineData("spraycan")]
    [InlineData("sandblock")]
    public void AKitRepaintsEachToolAndCanBeTakenOff(string name) => Rig.Run(() =>
    {
        var tool = Props.Load(name)!;
        DeviceLook.ApplyProp(tool, name, rich: false);
        string[] own = Finishes();
        const string pink = "#ff00aa";
        KitPaint.Apply(tool, name, new Cosmetics.Kit("k", "", "", 0, 0)
        {
            main = pink,
            handle = pink,
            dark = pink,
            light = pink,
            bristle = pink,
            foam = pink,
            pad = pink,
            fx = Cosmetics.PropFx.Pearl,
            metal = Cosmetics.KitMetal.Gold,
        });
        Assert.Contains(Finishes(), finish => finish.StartsWith("#FF00AA"));
        KitPaint.Apply(tool, name, new Cosmetics.Kit("original", "", "", 0, 0));
        Assert.Equal(own, Finishes());

        string[] Finishes() =>
            [.. LookUtil.MaterialsUnder(tool).Select(m => $"{m.Colour} {m.GetFloat(LookIds.Metallic)} {m.GetFloat(LookIds.Iridescence)}")];
    });

    static float Ior(MeshRenderer renderer) => renderer.Material!.GetFloat(LookIds.Ior);
}
