/*
 * Shows a ball on a mat with a label, and repaints the ball when the label is pressed. The start
 * step adds PaintShop to a node; OnCreated builds the scene, and OnTick watches the pointer.
 */
using Engine;

return App.Run(new Window("Paint shop"), new StartStep("scene", () => new Node("Shop").Add<PaintShop>()));

public sealed class PaintShop : Component
{
    /// <summary>
    /// A field, because OnTick recolours the very material that the ball was given.
    /// </summary>
    readonly Material enamel = Material.Lit(Colour.Hex(0xEE7416), roughness: 0.35f, clearCoat: 1);
    readonly Label label = new() { Text = "Paint it!", Size = 40, Colour = Colour.Hex(0xFBF3E1) };

    protected override void OnCreated()
    {
        DeskLight.SetUp();
        var mat = new Node("Mat") { LocalScale = new Vector3(60, 2 * DeskLight.DeskTop, 60) };
        mat.Add(new MeshRenderer(Primitives.Cube, Material.Lit(Colour.Hex(0x2B547C), roughness: 0.6f)));
        var ball = new Node("Ball") { Position = new Vector3(0, 2.1f, 0), LocalScale = new Vector3(4) };
        ball.Add(new MeshRenderer(Primitives.Sphere, enamel));

        var place = CanvasRect.Create("Label", Canvas.Create("Interface").Node);
        place.AnchorMin = place.AnchorMax = new Vector2(0.5f, 0.15f);
        place.Size = new Vector2(220, 60);
        place.Node.Add(label);
    }

    protected override void OnTick()
    {
        var (position, button) = Input.Primary;
        // Press and place must agree in the same tick, so a press that slides onto the label later
        // does nothing.
        if (!button.WentDown || !label.Rect.Covers(position))
            return;
        enamel.Colour = Colour.Hex(0x2E7F78);
        label.Text = "Lovely!";
    }
}
