/*
 * Checks the components that KitMesh makes from a kind and its parameters. Get asks for a shape in
 * its own colours and throws if there is none; tests of slot colours call KitMesh.Get themselves.
 * The shape's mesh is checked for size, for the direction of its faces and for the places of parts
 * on a board, and its materials for colours and prints. Turned solids are tested one step lower,
 * on KitGeo.
 */
using Newtonsoft.Json.Linq;

namespace GameTests;

public class KitComponentTests
{
    /// <summary>Kind, parameters, and the box that the component fills: its lowest corner and its size, right-handed.</summary>
    public static readonly TheoryData<string, string, Vector3, Vector3> Boxes = new()
    {
        { "knob", "{r:2,h:1}", new(-2, 0, -2), new(4, 1.1f, 4) },
        { "knob", "{axis:'z',h:2}", new(-1, -1, -1.12f), new(2, 2, 2.12f) },
        { "battery", "{}", new(-0.7f, -0.7f, -2.42f), new(1.4f, 1.4f, 4.92f) },
        { "coinCell", "{h:1}", new(-1, 0, -1), new(2, 1, 2) },
        { "fan", "{size:8}", new(-4, 0, -4), new(8, 2, 8) },
        { "fan", "{size:100,blades:1}", new(-20, 0, -20), new(40, 10, 40) },
        { "blower", "{}", new(-2, 0, -2.7f), new(4, 1.06f, 4.7f) },
        { "heatsink", "{w:3,fins:1}", new(-1.5f, 0, -2), new(3, 1.5f, 4) },
        { "port", "{type:'usba'}", new(-0.65f, 0, -0.65f), new(1.3f, 0.55f, 1.3f) },
        { "port", "{type:'dc'}", new(-0.4f, 0, -0.6f), new(0.8f, 0.8f, 1.2f) },
        { "connector", "{}", new(-0.5f, 0, -0.25f), new(1, 0.3f, 0.5f) },
        { "shieldCan", "{h:1}", new(-1, 0, -1), new(2, 1, 2) },
        { "speakerDriver", "{}", new(-2, 0, -2), new(4, 1.25f, 4) },
        { "motor", "{}", new(-1.05f, 0, -0.6f), new(2.45f, 1.2f, 1.2f) },
        { "cameraModule", "{face:-1}", new(-0.54f, -0.25f, -0.54f), new(1.08f, 0.6f, 1.08f) },
        { "thumbstick", "{}", new(-1, -0.64f, -1.17f), new(2.17f, 1.76f, 2.17f) },
        { "keycapGrid", "{cols:1,rows:2,pitch:1}", new(-0.45f, 0, -0.95f), new(0.9f, 0.71f, 1.9f) },
        { "pcb", "{w:8}", new(-4, 0, -2), new(8, 0.15f, 4) },
        { "screen", "{inset:4}", new(-3, -0.02f, -2), new(6, 0.27f, 4) },
        { "display", "{corner:1,face:-1}", new(-3, 0, -2), new(6, 0.27f, 4) },
        { "pane", "{border:9}", new(-3, 0, -2), new(6, 0.2f, 4) },
        { "gasket", "{}", new(-3.35f, 0, -3.35f), new(6.7f, 0.7f, 6.7f) },
        { "memoryStick", "{}", new(-0.29f, 0, -6.5f), new(0.58f, 3.31f, 13) },
        { "pouchCell", "{}", new(-2, 0, -3.55f), new(4, 0.5f, 6.55f) },
        { "cellPack", "{rows:2}", new(-1.88f, 0, -3.25f), new(3.75f, 3.75f, 6.62f) },
        { "ribbon", "{}", new(-0.66f, 0, -2), new(1.32f, 0.12f, 4) },
        { "cable", "{points:[[0,0,0]]}", new(-2.12f, 0, -0.12f), new(4.24f, 0.72f, 0.24f) },
        { "cable", "{points:[[1,0,0],[5],'x',[1,3,0]],r:0.5}", new(0.5f, -0.5f, -0.5f), new(1, 4, 1) },
        { "heatpipe", "{}", new(-3.18f, 0, -0.18f), new(6.36f, 0.36f, 1.36f) },
        { "heater", "{turns:3}", new(-1.9f, 0, -1.95f), new(4, 0.3f, 3.85f) },
        { "belt", "{c2:[2,3],r2:0.8}", new(-2.86f, -0.06f, -0.86f), new(5.72f, 0.12f, 4.72f) },
        { "towerCooler", "{}", new(-2, 0, -4), new(4.64f, 9.5f, 8) },
        { "coil", "{h:1}", new(-3.77f, 0, -0.78f), new(6.95f, 1.04f, 1.56f) },
        { "compressor", "{}", new(-3, 0, -2.5f), new(6, 7.45f, 5) },
        { "drum", "{}", new(-4.12f, -0.12f, -2.12f), new(8.24f, 8.24f, 4.72f) },
        { "wheel", "{spokes:0}", new(-0.5f, 0, -2), new(1, 4, 4) },
        { "blades", "{n:2}", new(-2, 0, -0.4f), new(4, 0.48f, 0.8f) },
        { "propeller", "{}", new(-3, 0, -0.3f), new(6, 0.32f, 0.6f) },
        { "ratingSticker", "{}", new(-1.5f, 0, -0.75f), new(3, 0, 1.5f) },
    };

    /// <summary>
    /// Odd parameters must give a usable shape: a fan of size 100 comes out 40 wide, and the cable
    /// with four points skips [5] and 'x', so the two good ones with r = 0.5 make a box 1 by 4 by
    /// 1.
    /// </summary>
    [Theory, MemberData(nameof(Boxes))]
    public void AComponentFillsItsBox(string kind, string parameters, Vector3 low, Vector3 size)
    {
        var box = Get(kind, parameters).mesh.Bounds;
        // The table is right-handed and the mesh is mirrored in x, so the lowest x of the table is
        // minus the largest x of the mesh. The size isn't affected.
        Vector3 found = new(-box.Max.X, box.Min.Y, box.Min.Z);
        // The slack grows with the component: 0.01 + 0.02 * 8 = 0.17 for one that is 8 long.
        float slack = 0.01f + 0.02f * size.Largest;
        Assert.True((found - low).Length() < slack && (box.Size - size).Length() < slack, $"{kind} {parameters}: {found}, {box.Size}");
    }

    [Fact]
    public void FacesLookTheWayTheyAreShaded()
    {
        foreach (string kind in KitMesh.Kinds)
        {
            // One set of unusual parameters serves all kinds, so that flipped, rounded and crowded
            // forms are checked as well as the defaults.
            foreach (string parameters in (string[])["{}", "{face:-1,axis:'z',corner:0.5,type:'hdmi',cols:6,rows:5}"])
            {
                var mesh = Get(kind, parameters).mesh;
                int wrong = 0;
                for (int i = 0; i < mesh.Indices.Length; i += 3)
                {
                    var (a, b, c) = (mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]);
                    // The cross product gives the side that the order of the corners faces, and
                    // the sum of the three normals the side that is lit. If they disagree, the
                    // triangle is shaded for its back.
                    var face = Vector3.Cross(mesh.Positions[b] - mesh.Positions[a], mesh.Positions[c] - mesh.Positions[a]);
                    // Triangles with next to no area have no reliable direction and are passed
                    // over.
                    if (face.Length() > 1e-6f && Vector3.Dot(face, mesh.Normals[a] + mesh.Normals[b] + mesh.Normals[c]) <= 0)
                        wrong++;
                }
                Assert.True(wrong == 0, $"{kind} {parameters}: {wrong} of {mesh.TriangleCount}");
            }
        }
    }

    [Fact]
    public void TurnedSolidsAreClosedAndCarryPicturesUnmirrored()
    {
        // The points are radius and height. The outline starts and ends at radius 0, which closes
        // the solid at the bottom and the top.
        var cone = KitGeo.Turn(24, [new(0, 0), new(1, 0), new(0.9f, 0.1f), new(0.5f, 1), new(0, 1)]);
        float volume = 0;
        for (int i = 0; i < cone.tri.Count; i += 3)
        {
            var (a, b, c) = (cone.tri[i], cone.tri[i + 1], cone.tri[i + 2]);
            // Each triangle forms a tetrahedron with the origin. Their signed volumes add up to
            // that of the solid only if there are no holes and the faces all look outwards; a gap
            // or a flipped face would change the sum.
            volume += Vector3.Dot(cone.pos[a], Vector3.Cross(cone.pos[b], cone.pos[c])) / 6;
            Vector2 ab = cone.uv[b] - cone.uv[a], ac = cone.uv[c] - cone.uv[a];
            // A positive area in uv space means that the corners run the same way round in the
            // picture, so it isn't mirrored.
            Assert.True(ab.X * ac.Y - ac.X * ab.Y > 0, $"triangle {i / 3}");
        }
        // Two slices of a round cone would hold 0.284 + 1.423 = 1.707; with 24 flat sides it is
        // about 1.1 percent less, so 1.69.
        Assert.Equal(1.68f, volume, 0.03f);
    }

    [Fact]
    public void ComponentsTakeTheSlotOrTheirOwnColours()
    {
        foreach (string kind in KitMesh.Kinds.Except(["label", "ratingSticker", "board", "pcb"]))
        {
            // Asked for a slot, a kind must have a material with that key. Without it, the colours
            // come from the parameters, and as kinds name them differently, three names are given
            // at once.
            Assert.Contains("slot", KitMesh.Get(kind, [], true, "#102030")!.mats.Select(mat => mat.Key));
            Assert.Contains(Get(kind, "{color:'#123456',wrap:'#123456',frame:'#123456'}").mats, mat => KitMesh.Hex(mat.color) == 0x123456);
        }
        // An unknown type doesn't fail: the warning names it and, after the colon, the type usbc.
        Assert.Equal("kit 'port': port type 'scart' unknown: usbc", Get("port", "{type:'scart'}").warning);
    }

    [Fact]
    public void EqualSeedsGiveEqualBoards()
    {
        // The seed is compared as a number, so 5 and 5.0 are one board, and the print is even the
        // same object rather than an equal one.
        KitShape board = Get("board", "{seed:5}"), same = Get("board", "{seed:5.0}"), other = Get("board", "{seed:6}");
        Assert.Equal(board.mesh.Positions, same.mesh.Positions);
        Assert.Same(board.mats[0].tex, same.mats[0].tex);
        Assert.NotEqual(board.mesh.VertexCount, other.mesh.VertexCount);
        Assert.False(board.mats[0].tex!.Pixels.SequenceEqual(other.mats[0].tex!.Pixels));
        // At density 0 only the bare board is left, a box of six faces with two triangles each.
        Assert.Equal(12, Get("board", "{density:0}").mesh.TriangleCount);
    }

    [Fact]
    public void ABoardKeepsItsPartsInsideAndApart()
    {
        for (int seed = 0; seed < 20; seed++)
        {
            // Density 4 crowds the board, and big changes with each seed so that both settings are
            // tried. The entry [1] is too short for an area and must do no harm.
            var board = Get("board", $"{{seed:{seed},density:4,big:{(seed % 2 == 0 ? "true" : "false")},keepOut:[[0,0,3,2],[1]]}}");
            // Points above 0.16 belong to parts, as the board itself is lower.
            Assert.All(board.mesh.Positions.ToArray().Where(place => place.Y > 0.16f), place =>
            {
                Assert.True(MathF.Abs(place.X) < 2.94f && MathF.Abs(place.Z) < 1.94f, $"{seed}: {place} is outside");
                // The area kept free is given by its centre and full size, so 3 by 2 reaches 1.5
                // and 1 to each side.
                Assert.False(MathF.Abs(place.X) < 1.5f && MathF.Abs(place.Z) < 1, $"{seed}: {place} is kept out");
            });
        }
    }

    [Fact]
    public void ThePrintLiesUnderTheParts()
    {
        const float w = 8, l = 5;
        var board = KitMesh.Get("pcb", JObject.Parse("""
            {w:8,l:5,chips:[[2,1,1.2,1],[0,0]],caps:[[-2,1,0.5,0.8,'#c23a26'],[-2,-1,0.5,0.8,7],'x']}
            """), true, "#204a2f")!;
        var print = board.mats[0].tex!;
        // The upper face uses the upper half of the print: with l = 5, z = -2.5 gives v = 1 and z
        // = 2.5 gives v = 0.5. x runs over the full width.
        Colour At(float x, float z) => print.Sample(new(0.5f + x / w, 0.75f - z / l / 2));

        Assert.Equal("#204A2F", $"{print.GetPixel(0, 0)}");
        // The chip is centred on x = 2 and 1.2 wide, so its edge is at 2.6 and this point lies
        // 0.12 beyond it, beside the chip.
        AssertNear(Colour.Hex(0xe2b856), At(2.72f, 1.1f));
        AssertNear(Colour.FromBytes(246, 244, 232), At(-2.5f, 1));
        // The second cap has the number 7 where a colour text belongs, and gets a colour all the
        // same.
        Assert.Equal([0xc23a26, 0x2c4f8f], board.mats.Where(mat => mat.metal == 0.2f).Select(mat => KitMesh.Hex(mat.color)));

        // Sampling may blend neighbouring pixels, so colours only need to be close.
        static void AssertNear(Colour expected, Colour found) =>
            Assert.True((expected.Rgb - found.Rgb).Length() < 0.12f, $"{expected}, {found}");
    }

    [Fact]
    public void StickersOfOneTextShareTheirPrint()
    {
        string text = new('x', 70);
        // Only the first 60 letters count for the print, and the face that the sticker looks to
        // doesn't, so both share one texture.
        Assert.Same(Get("ratingSticker", $"{{text:'{text}'}}").mats[0].tex,
            Get("ratingSticker", $"{{text:'{text[..60]}',face:-1}}").mats[0].tex);
    }

    /// <summary>
    /// Throwing here names the kind and its parameters, where a null would only show up later in a
    /// test.
    /// </summary>
    static KitShape Get(string kind, string parameters) =>
        KitMesh.Get(kind, JObject.Parse(parameters), false, null) ?? throw new InvalidOperationException($"{kind} {parameters} failed.");
}
