/*
 * Checks which finish a part gets from its material and wear, and how a RefinishCoat records paint
 * or sanding on its surface. AddBox builds boxes with wear coordinates, CoatOn puts a coat over
 * them, and the tests stamp it and read back levels, coverage and material values. Stamps and
 * levels are in wear space, which is half the part's own size here, so positions have to be
 * converted with that in mind.
 */
using static Velmora.Look.OldClass;
using Kind = Velmora.Bench.RefinishCoat.Kind;

namespace GameTests;

public class RefinishCoatTests
{
    /// <summary>A box whose wear space is the world at half its size.</summary>
    static Material AddBox(Node part, Vector3 size, OldClass made)
    {
        var mesh = Primitives.Cube.Copy();
        // The positions are scaled first because the wear coordinates below are read from them;
        // the other way round they would miss the size.
        mesh.SetPositions([.. mesh.Positions.ToArray().Select(corner => corner * size)]);
        mesh.SetUvs(1, [.. mesh.Positions.ToArray().Select(corner => new Vector4(corner / 2, 1))]);
        mesh.SetUvs(2, [.. mesh.Normals.ToArray().Select(normal => new Vector4(normal, 1))]);
        var material = new Material(DeviceLook.Shader!);
        material.Set(OldLook.ClassId, (float)made);
        var box = new Node("box", part);
        box.Add(new MeshRenderer(mesh, material));
        box.Add(new MeshCollider { Mesh = mesh });
        return material;
    }

    /// <summary>
    /// The colliders are gathered here, so the boxes must exist by then. An AddBox among the
    /// arguments is in time, since arguments are evaluated before the body.
    /// </summary>
    static RefinishCoat CoatOn(Node part, bool sand, params Material[] targets) =>
        new(part, Kind.Paint, sand, Colour.White, targets, part.AllUnder<MeshCollider>(), seed: 3);

    [Theory]
    [InlineData(PaintedMetal, null, 0, null, true, Kind.Paint, true)]
    [InlineData(LightPlastic, null, 0, null, true, Kind.Plastic, false)]
    [InlineData(PaintedMetal, "chipped", 0.7f, "Paint", true, Kind.Paint, false)]
    [InlineData(PaintedMetal, "Chipped", 0.71f, null, true, Kind.Paint, true)]
    [InlineData(PaintedMetal, "chipped", 0.9f, "metal", false, Kind.Paint, false)]
    [InlineData(PaintedMetal, "rust", 0.9f, null, true, Kind.Paint, false)]
    [InlineData(DarkPlastic, "rust", 0.9f, null, false, Kind.Plastic, false)]
    [InlineData(Wood, "chipped", 0.1f, "wood", true, Kind.Varnish, true)]
    [InlineData(Wood, "water", 0.5f, null, true, Kind.Varnish, false)]
    [InlineData(ColourPlastic, "water", 0.5f, null, false, Kind.Plastic, false)]
    [InlineData(Steel, null, 0, null, false, Kind.Paint, false)]
    public void MaterialAndWearDecideTheFinish(OldClass made, string? wear, float amount, string? on, bool suits, Kind kind, bool sand) =>
        Rig.Run(() =>
        {
            var part = new Node("part");
            AddBox(part, Vector3.One, made);
            var record = new PartData { wear = wear == null ? [] : [new WearData { kind = wear, amount = amount, on = on }] };

            Assert.Equal((suits, kind, sand), (RefinishCoat.Suits(part, record, out var coat, out bool sands, out _, null), coat, sands));
        });

    [Fact]
    public void OnlyTheClassOfTheLargestMeshIsRefinished() => Rig.Run(() =>
    {
        var part = new Node("part");
        // Brass is the largest box but takes no finish. Among the rest the painted box of size 3
        // beats the plastic one of size 2, so both painted materials become targets. The tint
        // comes from the larger of them, without its alpha of 0.5.
        AddBox(part, new Vector3(5), Brass);
        AddBox(part, new Vector3(2), LightPlastic);
        Material[] painted = [AddBox(part, new Vector3(1), PaintedMetal), AddBox(part, new Vector3(3), PaintedMetal)];
        painted[1].Set(LookIds.BaseColor, new Colour(0, 0, 1, 0.5f));
        List<Material> targets = [];

        RefinishCoat.Suits(part, null, out _, out _, out var tint, targets);

        Assert.Equal(painted, targets);
        Assert.Equal(new Colour(0, 0, 1), tint);
    });

    [Fact]
    public void AStampRaisesOneSideOfAThinWallUpToItsCap() => Rig.Run(() =>
    {
        var part = new Node("part") { Rotation = Maths.Euler(0, 40, 0), LocalScale = new Vector3(2) };
        var coat = CoatOn(part, sand: true, AddBox(part, new Vector3(4, 0.02f, 4), PaintedMetal));
        Assert.True(part.GetUnder<MeshCollider>()!.Cast(new Ray(part.PointToWorld(new Vector3(1, 3, 0.5f)), Vector3.Down), out var hit));
        Assert.True(coat.WearAt(hit, out var at, out var up, out float perWorld));
        // The ray meets the top at (1, 0.01, 0.5) in the part's space, which halves to this point.
        // The part's scale of 2 and the halving together make 0.25 wear units per world unit.
        Assert.True(Vector3.Distance(at, new Vector3(0.5f, 0.005f, 0.25f)) < 1e-4f);
        Assert.Equal(0.25f, perWorld, 4);

        Assert.True(coat.Stamp(at, up, 0.3f, 0.0001f, cap: 0.5f) > 0);
        // Even a tiny stamp raises the level by one whole step of 255, and a huge one stops at the
        // cap, 128 of 255. At the cap a further stamp reports 0.
        Assert.Equal(1 / 255f, coat.LevelAt(at, up), 4);
        coat.Stamp(at, up, 0.3f, 100, cap: 0.5f);
        Assert.Equal(128 / 255f, coat.LevelAt(at, up), 3);
        Assert.Equal(0, coat.Stamp(at, up, 0.1f, 1, cap: 0.5f));
        // The wall is just 0.01 thick in wear space, well within the radius of 0.3, so the
        // direction has to keep the far side clean. The point 0.45 to the left is out of reach.
        Assert.Equal(0, coat.LevelAt(at, -up));
        Assert.Equal(0, coat.LevelAt(at + 0.45f * Vector3.Left, up));
    });

    [Fact]
    public void CoverageCountsWhatFacesTheCameraAndIsOpenToTheOutside() => Rig.Run(() =>
    {
        var part = new Node("part");
        var outside = AddBox(part, new Vector3(2), PaintedMetal);
        var coat = CoatOn(part, sand: false, outside, AddBox(part, new Vector3(1), PaintedMetal));
        var camera = new Node("camera") { Position = 20 * Vector3.Up }.Add<Camera>();
        // The box within is a fifth of all the surface.
        Assert.InRange(coat.SampleCount, 470, 550);
        Assert.Equal((1, 0), (coat.Coverage(Refinishing.Sanded), coat.Coverage(Refinishing.Covered)));

        // The top's centre is at 0.5 in wear space and its corners are 0.71 away, so a radius of
        // 0.85 covers the whole face. From above that is everything in view, but about a sixth of
        // the outside.
        coat.Stamp(Vector3.Up / 2, Vector3.Up, 0.85f, 1000, cap: 1);

        Assert.Equal(1, coat.Coverage(camera, Refinishing.Covered));
        Assert.InRange(coat.Coverage(Refinishing.Covered), 0.1f, 0.3f);
        Assert.All(coat.Below(Refinishing.Covered, 50), point => Assert.True(point.Y < 0.999f));
        Assert.Equal(50, coat.Below(Refinishing.Covered, 50).Count);
    });

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 2)]
    public void OnlyAFinishedCoatOutlastsItsOwner(bool finished, float shown) => Rig.Run(() =>
    {
        var part = new Node("part");
        var material = AddBox(part, Vector3.One, PaintedMetal);
        var coat = CoatOn(part, sand: true, material);
        coat.Bind();
        // Fetched before Dispose, so that the test can see the texture itself is gone in both
        // cases. What SetFull leaves behind is the 2 in the material's box vector.
        var grid = material.GetTexture(RefinishCoat.MapId)!;
        coat.RaiseAll(0.5f, 0.5f);
        coat.Flush();
        Assert.Equal((RefinishCoat.MAXN, 64), (grid.Depth, grid.Pixels[^1]));

        if (finished)
            coat.SetFull();
        coat.Dispose();

        Assert.False(grid.Alive);
        Assert.Equal(shown, material.GetVector(RefinishCoat.BoxId).W);
    });
}
