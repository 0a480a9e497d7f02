/*
 * Builds the canvas that holds the viewer's text and buttons, and turns presses into button
 * actions. OnStarted calls BuildUi before the first Show, so that Show has a label to fill; with
 * buildUi off the canvas and labels stay null, and the code that uses them skips them.
 * FollowPointer hands each press to Press first: only one that misses every button starts a drag.
 * The release then goes to Release, which runs the action.
 */
namespace Velmora.Tools;

// The viewer's caption and its three buttons.
public sealed partial class DeviceViewer
{
    static readonly Vector2 ReferenceScreen = new(1080, 1920);
    static readonly Colour TextColour = new(0.965f, 0.918f, 0.824f);
    static readonly Colour ButtonColour = new(0.12f, 0.10f, 0.086f, 0.82f);

    Canvas? canvas;
    Label? label, explodeLabel;
    ViewerButton? pressed;

    /// <summary>
    /// Reads no input itself: Press looks for it under the viewer's node, so a button outside that
    /// node would get no clicks.
    /// </summary>
    sealed class ViewerButton(CanvasRect rect, Action onClick) : Component
    {
        public CanvasRect Rect => rect;
        public Action OnClick => onClick;
    }

    /// <summary>A text that fills its parent.</summary>
    public static Label MakeText(Node parent, Font font, float size, TextAnchor anchor)
    {
        var rect = CanvasRect.Create("Text", parent);
        (rect.AnchorMin, rect.AnchorMax, rect.Size) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        var shadow = new DropShadow(Colour.Black.WithAlpha(0.6f), new Vector2(1, -1));
        return rect.Node.Add(new Label { Style = new TextStyle(font, size), Anchor = anchor, Colour = TextColour, Shadow = shadow });
    }

    /// <returns>The button's text.</returns>
    public static Label MakeButton(Node parent, Font font, string text, Vector2 anchor, Action onClick)
    {
        var rect = CanvasRect.Create(text, parent);
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (anchor, anchor, new Vector2(0.5f, 0));
        (rect.Position, rect.Size) = (new Vector2(0, 70), new Vector2(300, 120));
        rect.Node.Add(new Picture { Colour = ButtonColour });
        rect.Node.Add(new ViewerButton(rect, onClick));
        var caption = MakeText(rect.Node, font, 44, TextAnchor.MiddleCentre);
        caption.Text = text;
        return caption;
    }

    public void BuildUi()
    {
        canvas = Canvas.Create("ViewerUI", parent: Node);
        // OnTick repeats this, so a resized window is followed. The scale is a geometric mean: a
        // screen of 540 by 1920 gives sqrt(0.5 * 1), about 0.71.
        FitUi();

        // The anchors stretch it across the top edge, so its width of -60 means 30 units free on
        // each side.
        var top = CanvasRect.Create("Caption", canvas.Node);
        (top.AnchorMin, top.AnchorMax, top.Pivot) = (new Vector2(0, 1), Vector2.One, new Vector2(0.5f, 1));
        (top.Position, top.Size) = (new Vector2(0, -50), new Vector2(-2 * 30, 160));
        label = MakeText(top.Node, Fonts.Sans, 40, TextAnchor.UpperCentre);

        MakeButton(canvas.Node, Fonts.Sans, "< Prev", new Vector2(0.17f, 0), Prev);
        explodeLabel = MakeButton(canvas.Node, Fonts.Sans, "Explode", new Vector2(0.5f, 0), ToggleExplode);
        MakeButton(canvas.Node, Fonts.Sans, "Next >", new Vector2(0.83f, 0), Next);
    }

    // Width and height have an equal say.
    void FitUi() => canvas?.ScaleFactor = MathF.Sqrt(Screen.Width / ReferenceScreen.X * (Screen.Height / ReferenceScreen.Y));

    /// <returns>Whether the press landed on a button.</returns>
    bool Press(Vector2 position) => (pressed = Node.AllUnder<ViewerButton>().Find(button => button.Rect.Covers(position))) != null;

    void Release(Vector2 position)
    {
        // Sliding off the button before letting go cancels the click; with nothing pressed the
        // comparison is false.
        if (pressed?.Rect.Covers(position) == true)
            pressed.OnClick();
        pressed = null;
    }
}
