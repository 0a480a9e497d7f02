using System.Text;
using Testing;

namespace GameTests;

public sealed class DamageTests
{
    const string Triangle = "'pos': [1, 0, 0, 0, 0, 1, 0, 0, 0]";
    const string PackedHeader =
        "{ 'parts': [{ 'id': 'sound', 'meshes': [{ 'a': 'ip' }] }, { 'id': 'a', 'kind': 'pop', 'meshes': [{ 'a': 'ip' }] }] }";

    /// <summary>Positions (1, 2, 3), (1.0001, 2.0001, 3.0001) and the same again; indices 0, 1, 2.</summary>
    static readonly byte[] PackedMesh = [9, 0xA0, 0x9C, 1, 0xC0, 0xB8, 2, 0xE0, 0xD4, 3, 2, 2, 2, 0, 0, 0, 3, 0, 2, 2];

    public static TheoryData<byte[]> DamagedFiles => new(
        Text("{ 'parts': [{ 'id': 'a', "), Text("VDM1abc"), Text("{ 'parts': 7 }"), Text("{ 'parts': [{ 'id': 'a' }] }"), Text("[]"),
        Text(new string('[', 100_000)), WithMesh(Triangle + ", 'idx': [0, 1, 3]"), WithMesh(Triangle + ", 'idx': [0, 1, -1]"),
        WithMesh(Triangle + ", 'nrm': [0, 1, 0]"), WithMesh(Triangle + ", 'decal': {}"), WithMesh(Triangle + ", 'solid': 3"),
        WithMesh(Triangle + ", 'r': [0, 0, 1]"), WithMesh("'pos': [NaN, 0, 0, 0, 0, 1, 0, 0, 1e39]"),
        WithMesh(Triangle + string.Concat(Enumerable.Repeat("}, {" + Triangle, 2000))),
        Pack("", []), Pack(PackedHeader, PackedMesh), Pack(PackedHeader, [0xFF, 0xFF, 0xFF, 0xFF, 7]),
            Pack(PackedHeader, [.. Enumerable.Repeat((byte)0x80, 40)]),
        [.. "VDM1"u8, 0xFF, 0xFF, 0xFF, 0xFF, .. "{}"u8], [.. "VDM1"u8, 0xFF, 0xFF, 0xFF, 0x7F, .. "{}"u8]);

    [Fact]
    public void ATextFileGivesDecalsWithTheirLayersAndSolids() => Rig.Run(() =>
    {
        Shelf.Put("Damage/kit", $$"""
            { 'parts': [{ 'id': 'sound' }, { 'id': 'a', 'kind': 'burn', 'meshes': [
              { {{Triangle}}, 'p': [1, 2, 3], 'decal': { 'rough': 0.9, 'ember': true } }, { {{Triangle}}, 'idx': 'none' },
                  { 'pos': [0] }] }] }
            """);
        var part = Part();
        Assert.Equal(2, Add(part, new Damage.Pick(game: "tape")));
        Assert.Equal(["damage burn 0", "damage burn halo 0", "damage burn coat 0", "damage burn 1"],
            Marks(part).Select(mark => mark.Node.Name));
        Assert.Equal([3002, 3001, 3003, 2000], Marks(part).Select(mark => mark.Material!.Queue));
        var decal = Marks(part)[0];
        Assert.Equal((new Vector3(-1, 2, 3), Vector3.Left, "#9AA2AA"),
            (decal.Node.LocalPosition, decal.Mesh!.Positions[0], Marks(part)[3].Material!.Colour.ToString()));
        Assert.Equal([0, 2, 1], decal.Mesh.Indices.ToArray());
        Assert.Equal("burn", Damage.KindsOf("kit")["a"]);

        var embers = decal.Material!;
        decal.Node.Get<DamageEmber>()!.ph = -(float)(Velmora.MiniGames.Speed.Ms / 1000);
        Rig.Frames();
        Assert.Equal(0.7f, embers.GetColour(LookIds.EmissionColor).R, 0.05f);

        var other = new Node("knob", part);
        Damage.Remove(part);
        Rig.Frames();
        Assert.Equal([other], part.Children);
        Damage.Add("kit", [], null);
        Assert.False(embers.Alive);
    });

    [Fact]
    public void APackedFileStaysInStepPastAPartThatIsSound() => Rig.Run(() =>
    {
        Shelf.Put("Damage/kit", Pack(PackedHeader, [.. PackedMesh, .. PackedMesh]));
        var part = Part();
        Assert.Equal(1, Add(part, null));
        Assert.Equal([new(-1, 2, 3), new(-1.0001f, 2.0001f, 3.0001f)], Marks(part)[0].Mesh!.Positions[..2].ToArray());
    });

    [Theory]
    [MemberData(nameof(DamagedFiles), DisableDiscoveryEnumeration = true)]
    public void ADamagedFileCostsOneLineAndThePartIsMarkedAnyway(byte[] file) => Rig.Run(() =>
    {
        Shelf.Put("Damage/kit", file);
        Rig.ExpectLog("[damage] the damage file of kit is left out");
        var part = Part();
        Assert.Equal((1, "damage joint 0", 1), (Add(part, new Damage.Pick(game: "solder")), Marks(part)[0].Node.Name, LookKit.Complaints));
        Assert.Equal((0, 1), (Add(Part(), null), LookKit.Complaints));
    });

    [Fact]
    public void NoChangedByteThrows() => Rig.Run(() =>
    {
        Rig.ExpectLog("[damage]");
        var dice = new Random(5);
        for (int round = 0; round < 300; round++)
        {
            byte[] file = Pack(PackedHeader, [.. PackedMesh, .. PackedMesh]);
            file[^(1 + dice.Next(round % 2 == 0 ? 40 : file.Length))] = (byte)dice.Next(256);
            Shelf.Put("Damage/kit", file);
            var part = Part();
            Add(part, null);
            Assert.All(Marks(part), mark =>
                Assert.All(mark.Mesh!.Indices.ToArray(), index => Assert.InRange(index, 0, mark.Mesh.VertexCount - 1)));
        }
    });

    [Fact]
    public void AKnotMayHangBesideTheUsualMark() => Rig.Run(() =>
    {
        Shelf.Put("Damage/kit", Text($"{{ 'parts': [{{ 'id': 'a', 'cut': true, 'meshes': [{{ {Triangle}, 'solid': {{}} }}] }}] }}"));
        var part = Part();
        Assert.Equal(2, Add(part, new Damage.Pick(game: "tape")));
        Assert.Equal([ShadowCasting.On, ShadowCasting.Off], Marks(part)[..2].Select(mark => mark.Shadows));
    });

    [Theory]
    [InlineData(1.04f, 0, 1, 0)]
    [InlineData(1.06f, 1, 0, 0)]
    public void AMadeMarkLiesOnTheBroadestSide(float height, float x, float y, float z) => Rig.Run(() =>
    {
        var part = new Node("a") { Position = new Vector3(3, 4, 5), Rotation = Maths.Euler(20, 30, 40) };
        new Node("body", part) { LocalScale = new Vector3(1, height, 1) }.Add(new MeshRenderer(Primitives.Cube, LookKit.Enamel));
        new Node("body (dirt)", part) { LocalScale = new Vector3(9, 9, 1) }.Add(new MeshRenderer(Primitives.Cube, LookKit.Enamel));
        Add(part, new Damage.Pick());
        var mark = Marks(part)[0].Mesh!;
        Vector3 side = new(x, y, z), a = mark.Positions[mark.Indices[0]];
        Assert.All(mark.Positions.ToArray(), point => Assert.Equal(y > 0 ? height / 2 : 0.5f, Vector3.Dot(point, side), 1e-4f));
        Near.Equal(side, Vector3.Cross(mark.Positions[mark.Indices[1]] - a, mark.Positions[mark.Indices[2]] - a).Normalised);
    });

    [Fact]
    public void ThePlanMayNameAPictureOfAnotherKindsLibrary() => Rig.Run(() =>
    {
        foreach (string name in (string[])["star", "star_bump"])
            Shelf.Put($"Damage/Tex/pop/{name}.png", new Texture(2, 2).EncodePng());
        var plan = new LevelPlan.Entry
        {
            tasks =
            [new() { part = "b", tool = "brush" }, new() { part = "a", game = "tape", dmgTex = "star", dmgScale = 0.1f }]
        };
        var part = Part();
        Add(part, Assert.Single(Damage.PicksOf(plan)!).Value);
        var mark = Marks(part)[0];
        Assert.Equal(("damage pop 0", Assert.Single(DamageTex.All("pop"))), (mark.Node.Name, mark.Material!.Texture));
        Assert.Equal(0.5f + 0.5f / 0.3f, mark.Mesh!.Uvs<Vector2>(0).ToArray().Max(uv => MathF.Abs(uv.X - 0.5f)) + 0.5f, 1e-3f);

        Rig.ExpectLog("[damage] a: no texture \"moon\" in the fray library");
        Add(Part(), new Damage.Pick(tex: "moon", game: "tape"));
        Assert.Equal(1, LookKit.Complaints);
    });

    [Fact]
    public void EveryBrokenPartOfTheGameShowsTheMiddleOfItsMark() => Rig.Run(() =>
    {
        foreach (string key in GameLevels.Keys)
        {
            foreach (var part in MatBench.Open(key, 475, 844).parts.Where(part => part.broken))
            {
                // What hangs on a part may say enough without a picture.
                var marks = Marks(part.obj);
                Assert.NotEmpty(marks);
                if (marks.Find(mark => mark.Shadows == ShadowCasting.Off)?.Mesh is not { } mark)
                    continue;
                Vector2[] uvs = [.. mark.Indices.ToArray().Select(index => mark.UvAt(0, index))];
                float shown = uvs.Chunk(3).Sum(t => MathF.Abs((t[1] - t[0]).X * (t[2] - t[0]).Y - (t[1] - t[0]).Y * (t[2] - t[0]).X) / 2);
                // A mark that was modelled may be a close-up, as the crack in a prism is.
                float least = Damage.KindsOf(key).ContainsKey(part.Id) ? 0.01f : 0.1f;
                Assert.True(shown > least && uvs.Chunk(3).Any(t => Vector2.Distance((t[0] + t[1] + t[2]) / 3, new(0.5f)) < 0.25f),
                    $"{key}: {part.Id} shows {shown} of its mark");
            }
        }
    });

    static Node Part() => new Node("a").Add(new MeshRenderer(Primitives.Cube, LookKit.Enamel)).Node;

    static int Add(Node part, Damage.Pick? pick) => Damage.Add("kit", new() { ["a"] = part }, pick == null ? null : new() { ["a"] = pick });

    static List<MeshRenderer> Marks(Node part) => part.AllUnder<MeshRenderer>().FindAll(renderer => Damage.IsMark(renderer.Node));

    static byte[] Text(string text) => Encoding.UTF8.GetBytes(text);

    static byte[] WithMesh(string members) => Text($"{{ 'parts': [{{ 'id': 'a', 'meshes': [{{ {Triangle} }}, {{ {members} }}] }}] }}");

    static byte[] Pack(string header, byte[] stream) => [.. "VDM1"u8, .. BitConverter.GetBytes(header.Length), .. Text(header), .. stream];
}
