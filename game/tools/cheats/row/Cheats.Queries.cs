namespace Velmora.Tools;

// Where automatic players find the controls, in stage units.
public sealed partial class Cheats
{
    public Vector2 PrevCentre => CentreOf("prev");
    public Vector2 NextCentre => CentreOf("next");
    public Vector2 LvCentre => CentreOf("lvno");
    public Vector2 CashCentre => flow.album.CashCentre ?? default;

    /// <summary>A control of the row by its name.</summary>
    public CanvasRect? Hit(string name) => layer != null && row.Alive ? row.Node.Find(name)?.Get<CanvasRect>() : null;

    /// <summary>The cell of the job with that index in the open picker.</summary>
    public Vector2? PickCentre(int job) =>
        pick?.stage.Node.Find($"job {job + 1}")?.Get<CanvasRect>() is { } cell ? UiInput.Centre(pick, cell) : null;

    Vector2 CentreOf(string name) => Hit(name) is { } control ? UiInput.Centre(layer!, control) : default;
}
