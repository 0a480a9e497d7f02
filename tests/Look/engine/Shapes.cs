namespace Look;

/// <summary>The primitives in a few materials.</summary>
sealed class Shapes : Exhibit
{
    protected override void Show()
    {
        var eye = new Node("Camera") { Position = new Vector3(0, 8, 5) };
        eye.Add<Camera>();
        eye.LookAt(Vector3.Zero);
        new Node { Position = new(0, 0, -2) }.Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.Hex(0xEE7416))));
        new Node { Position = new(1, 0, 0) }.Add(new MeshRenderer(Primitives.Sphere, Material.Lit(Colour.Hex(0x2E7F78), clearCoat: 1)));
        new Node { Position = new(-1, 0, 0) }.Add(new MeshRenderer(Primitives.Cylinder, Material.Lit(Colour.Hex(0xE3AD4D))));
        var t = Texture.Paint(64, 64, c => c.DrawCircle(20, 20, 20, new SkiaSharp.SKPaint { Color = SkiaSharp.SKColors.Red, IsAntialias = true }));
        new Node { Position = new(0, 0, 2), Rotation = Maths.Euler(90, 180, 0) }.Add(new MeshRenderer(Primitives.Quad, new Material(Shader.SpriteName) { Texture = t }));
    }
}
