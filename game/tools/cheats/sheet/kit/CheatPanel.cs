namespace Velmora.Tools;

/// <summary>
/// The canvas of the cheat button and its sheet. It reads the pointer itself, since no touch that it claims reaches the game's own
/// interface.
/// </summary>
public sealed class CheatPanel
{
    /// <summary>The screen on which a panel unit is a pixel.</summary>
    static readonly Vector2 Reference = new(1080, 1920);

    /// <summary>Pixels to a unit at least, or the words could not be read in a small window.</summary>
    const float LeastScale = 0.6f;

    public readonly Canvas canvas;

    /// <summary>Highest last. Their places are the owner's to set.</summary>
    public readonly List<Block> layers = [];

    Vector2 screen;
    Block? pressed;
    TextField? focus;
    ScrollView? scrolling;

    public CheatPanel(string name, int sortingOrder, Node parent) => canvas = Canvas.Create(name, sortingOrder, parent);

    /// <summary>Something may have another size now: the owner lays it out again.</summary>
    public bool Stale { get; set; } = true;

    /// <summary>In panel units.</summary>
    public Vector2 Size => Screen.Size / canvas.ScaleFactor;

    public void Add(Block layer)
    {
        layers.Add(layer);
        layer.rect.Node.SetParent(canvas.Node);
    }

    /// <summary>From screen pixels, y up, to panel units, y down.</summary>
    public Vector2 ToPanel(Vector2 screenPoint) => new Vector2(screenPoint.X, Screen.Height - screenPoint.Y) / canvas.ScaleFactor;

    public Rect ToPanel(Rect screenArea) =>
        new(ToPanel(new Vector2(screenArea.X, screenArea.YMax)), screenArea.Size / canvas.ScaleFactor);

    public void Tick(ScrollView? list)
    {
        var share = Screen.Size / Reference;
        float scale = MathF.Max(LeastScale, MathF.Sqrt(share.X * share.Y));
        Stale |= Screen.Size != screen;
        (screen, canvas.ScaleFactor) = (Screen.Size, scale);
        ReadPointer(list);
        Stale |= focus?.ReadKeys() == true;
        list?.Tick(Input.MousePosition);
    }

    public void Focus(TextField? field)
    {
        focus?.Blur();
        focus = field;
    }

    void ReadPointer(ScrollView? list)
    {
        var (position, button) = Input.Primary;
        var at = ToPanel(position);
        if (button.WentDown)
        {
            Focus(null);
            pressed = layers.Select(layer => layer.At(position)).LastOrDefault(hit => hit != null);
            pressed?.down?.Invoke(at);
            scrolling = list?.Press(position, at) == true ? list : null;
        }
        if (pressed != null && button.Pressed)
        {
            if (!pressed.rect.Covers(position))
                pressed.leave?.Invoke();
            pressed.move?.Invoke(at);
        }
        scrolling?.Drag(at, button.Pressed);
        if (button.Pressed)
            return;
        (var released, pressed) = (pressed, null);
        if (released == null)
            return;
        released.up?.Invoke(at);
        Stale = true;
    }
}
