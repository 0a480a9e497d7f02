/*
 * Lays out rows of balls on a mat to compare materials under one light. Roughness rises from row
 * to row while the three columns differ in kind of material, and a cube and a cylinder stand in
 * front with the default finish.
 */
namespace Look;

/// <summary>The primitives in the bench's light: from smooth to rough in plastic, enamel and brass.</summary>
sealed class Shapes : Exhibit
{
    protected override void Show()
    {
        DeskLight.SetUp();
        Place(Primitives.Cube, Material.Lit(Colour.Hex(0x2B547C), 0.6f), new Vector3(0, -0.5f, 0), new Vector3(30, 1, 30));
        var ball = new Vector3(1.6f);
        for (int row = 0; row < 5; row++)
        {
            // Five rows run from roughness 0.1 at z = -6 to 0.78 at z = 3.6.
            float roughness = 0.1f + row * 0.17f, z = row * 2.4f - 6;
            Place(Primitives.Sphere, Material.Lit(Colour.Hex(0xE9DCBF), roughness), new Vector3(3, 0.8f, z), ball);
            Place(Primitives.Sphere, Material.Lit(Colour.Hex(0xEE7416), roughness, clearCoat: 1), new Vector3(0, 0.8f, z), ball);
            Place(Primitives.Sphere, Material.Lit(Colour.Hex(0xE3AD4D), roughness, metal: 1), new Vector3(-3, 0.8f, z), ball);
        }
        Place(Primitives.Cube, Material.Lit(Colour.Hex(0x2E7F78)), new Vector3(2, 0.75f, 6.8f), new Vector3(1.5f));
        Place(Primitives.Cylinder, Material.Lit(Colour.Hex(0xC8683A)), new Vector3(-1.5f, 1, 6.8f), new Vector3(1.5f, 1, 1.5f));
    }

    /// <summary>
    /// Heights count from the desk top: a ball 1.6 across with its centre at 0.8 just touches the
    /// mat.
    /// </summary>
    static void Place(Mesh mesh, Material material, Vector3 overDesk, Vector3 size) =>
        new Node { Position = overDesk + Vector3.Up * DeskLight.DeskTop, LocalScale = size }.Add(new MeshRenderer(mesh, material));
}
