namespace Velmora.UIKit;

/// <summary>Keeps a card in the middle of the stage, and small enough for it, whatever becomes of the window.</summary>
public sealed class StageFit : Component
{
    CanvasRect card = null!;
    UiLayer layer = null!;
    float margin;

    /// <param name="margin">The room that stays free on every side.</param>
    public static CanvasRect Card(string name, UiLayer layer, float w, float h, float margin)
    {
        var card = UiKit.PlaceCentre(UiKit.NewRect(name, layer.stage), 0, 0, w, h);
        card.Node.Add(new StageFit { card = card, layer = layer, margin = margin }).OnTick();
        return card;
    }

    protected override void OnTick()
    {
        var stage = new Vector2(layer.W, layer.H);
        var room = (stage - new Vector2(2 * margin)) / card.Size;
        card.Position = new Vector2(stage.X, -stage.Y) / 2;
        card.Scale = new Vector2(MathF.Min(1, MathF.Min(room.X, room.Y)));
    }
}
