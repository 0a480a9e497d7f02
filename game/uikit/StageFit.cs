namespace Velmora.UIKit;

/// <summary>Keeps a card in the middle of the stage or at its foot, and small enough for it, whatever becomes of the window.</summary>
public sealed class StageFit : Component
{
    CanvasRect card = null!;
    UiLayer layer = null!;
    float margin;
    bool low;

    /// <param name="margin">The room that stays free on every side.</param>
    /// <param name="low">At the foot of the stage.</param>
    public static CanvasRect Card(string name, UiLayer layer, float w, float h, float margin, bool low = false)
    {
        var card = UiKit.PlaceCentre(UiKit.NewRect(name, layer.stage), 0, 0, w, h);
        card.Node.Add(new StageFit { card = card, layer = layer, margin = margin, low = low }).OnTick();
        return card;
    }

    protected override void OnTick()
    {
        var stage = new Vector2(layer.W, layer.H);
        var room = (stage - new Vector2(2 * margin)) / card.Size;
        card.Scale = new Vector2(MathF.Min(1, MathF.Min(room.X, room.Y)));
        float foot = stage.Y - (UiKit.World?.safeBottom ?? 0) - margin - card.Size.Y * card.Scale.Y / 2;
        card.Position = new Vector2(stage.X / 2, low ? -foot : -stage.Y / 2);
    }
}
