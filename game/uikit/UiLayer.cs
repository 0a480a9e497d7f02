namespace Velmora.UIKit;

/// <summary>One screen's canvas. Its unit is the stage unit, and its <see cref="stage"/> lies exactly over the bench's stage.</summary>
public sealed class UiLayer
{
    const float PlainWidth = 475;

    /// <summary>Every layer that has not been destroyed, oldest first.</summary>
    public static readonly List<UiLayer> all = [];

    public readonly Canvas canvas;
    public readonly Node root;
    public readonly CanvasRect stage;

    /// <summary>Higher draws above and wins taps.</summary>
    public readonly int order;

    static UiLayer() => App.Stopped += all.Clear;

    public UiLayer(string name, int order, Node? parent = null)
    {
        this.order = order;
        canvas = Canvas.Create(name, order, parent);
        root = canvas.Node;
        stage = UiKit.NewRect("stage", canvas);
        stage.AnchorMin = stage.AnchorMax = Vector2.Zero;
        stage.Pivot = Vector2.UnitY;
        all.Add(this);
        UiKit.Apply(this);
    }

    public bool Shown
    {
        get => root.Active;
        set => root.Active = value;
    }

    public float W => UiKit.World?.w ?? PlainWidth;
    public float H => Stage.StageH;

    /// <summary>It takes no taps: the finale has faded it out.</summary>
    public bool Deaf { get; set; }

    internal double DeafUntil { get; set; }

    /// <summary>Where the click was that opened it, in stage units; null if none did.</summary>
    internal Vector2? DeafAt { get; set; }
    internal Camera? OwnCamera { get; private set; }

    /// <summary>Has a camera draw this layer alone into its picture; none puts it back where the others are.</summary>
    public void DrawWith(Camera? cam)
    {
        OwnCamera = cam;
        UiKit.Apply(this);
    }

    public void Destroy()
    {
        Leave();
        root.Active = false;
        root.Destroy();
    }

    /// <summary>It comes softly, but takes clicks at once.</summary>
    public void FadeIn() => LayerFade.Begin(root, root.Get<OpacityGroup>()?.Opacity ?? 0, to: 1);

    /// <summary>Destroys it, which the eye sees a moment later.</summary>
    public void FadeAway()
    {
        Leave();
        LayerFade.Begin(root, root.Get<OpacityGroup>()?.Opacity ?? 1, to: 0);
    }

    void Leave()
    {
        all.Remove(this);
        UiInput.RemoveAll(this);
    }
}
