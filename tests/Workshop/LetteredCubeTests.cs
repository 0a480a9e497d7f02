namespace WorkshopTests;

/// <summary>
/// Each face of the cube has a dot printed at its lower left, where its UVs begin, and an F raised at its upper left. If mesh, texture,
/// picture or ray were mirrored anywhere on the way from the right-handed file, one of them would be found elsewhere.
/// </summary>
public class LetteredCubeTests
{
    const int Pixels = 200;
    const float PanelSide = 1.8f;

    [Theory]
    [InlineData(0, 0, 1, "front"), InlineData(0, 0, -1, "back"), InlineData(1, 0, 0, "right")]
    [InlineData(-1, 0, 0, "left"), InlineData(0, 1, 0, "top"), InlineData(0, -1, 0, "bottom")]
    public void MeshTexturePictureAndRayAgree(float x, float y, float z, string face) => Rig.Run(Pixels, Pixels, () =>
    {
        foreach (var renderer in GlbFile.Load(Resources.FileOf("look/cube.glb")!).AllUnder<MeshRenderer>())
        {
            renderer.Node.Add(new MeshCollider { Mesh = renderer.Mesh });
            foreach (var material in renderer.Materials)
                material!.Shader = Shader.Get(Shader.UnlitName);
        }
        var eye = new Node { Position = Maths.Mirror(new Vector3(x, y, z)) * 5 };
        eye.LookAt(Vector3.Zero, y == 0 ? Vector3.Up : Vector3.Back * y);
        var camera = eye.Add(new Camera { Orthographic = true, OrthographicSize = 1, Grade = null });
        var picture = Rig.Picture();

        Vector2 dot = new(-0.65f, -0.62f), acrossFromDot = new(0.75f, -0.3f);
        foreach (var place in new[] { dot, acrossFromDot })
        {
            var hit = Pick(camera, place);
            var print = hit.Node.Get<MeshRenderer>()!.Materials[hit.Collider.Mesh!.SubmeshOfTriangle(hit.Triangle)]!.Texture!;
            Assert.Contains(face, print.Name);
            Assert.True(Vector2.Distance(place / PanelSide + new Vector2(0.5f), hit.Uv) < 0.01f, $"{place} has the UV {hit.Uv}.");
            Assert.True(Vector3.Dot(hit.Normal, eye.Forward) < -0.99f);

            var printed = print.Sample(hit.Uv);
            Assert.Equal(place == dot, printed is { R: > 0.75f, G: > 0.55f, B: < 0.4f });
            Rig.ExpectPixel(picture, (int)PixelOf(place).X, (int)PixelOf(place).Y, printed, tolerance: 16);
        }

        var stemOfF = new Vector2(-0.63f, 0.52f);
        Assert.True(Pick(camera, stemOfF).Distance < Pick(camera, stemOfF with { X = -stemOfF.X }).Distance - 0.03f);
    });

    static Vector2 PixelOf(Vector2 onFace) => (onFace + Vector2.One) / 2 * Pixels;

    static RayHit Pick(Camera camera, Vector2 onFace)
    {
        Assert.True(Rays.Nearest(camera.ScreenToRay(PixelOf(onFace)), out var hit));
        return hit;
    }
}
