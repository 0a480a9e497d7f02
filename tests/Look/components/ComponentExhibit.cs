/*
 * Sets up a stage of 300 by 380 units for scenes of interface components, and offers helpers to
 * build and film them. Show makes the layer and its desk and then calls the subclass's Play, so
 * Layer and Stage can be used from Play on but not in a constructor. Box is the base of Card and
 * Sign; positions in these helpers are middles, measured right and down from the parent's upper
 * left.
 */
using Tarvik.UI;

namespace Look;

/// <summary>A small stage in the game's paper look, on which the SDK's interface components are shown at work.</summary>
abstract class ComponentExhibit : Exhibit
{
    protected const float Width = 300, Height = 380;

    public override (int Width, int Height) Size => ((int)Width, (int)Height);

    protected UiLayer Layer { get; private set; } = null!;

    protected CanvasRect Stage => Layer.stage;

    protected abstract void Play();

    protected override void Show()
    {
        Layer = new UiLayer("Components", 10);
        Layer.canvas.ScaleFactor = Scale;
        (Stage.Position, Stage.Size) = (new Vector2(0, Height), new Vector2(Width, Height));
        UiKit.Rect("desk", Stage, UiKit.Hex("#3A6A96"), 0, 0, Width, Height);
        Play();
    }

    /// <summary>
    /// Each number is the wait before its picture, counted from the one before: Film(6, 9, 25)
    /// takes them after 6, 15 and 40 frames.
    /// </summary>
    protected void Film(params int[] framesBetweenPictures)
    {
        foreach (int frames in framesBetweenPictures)
        {
            Testing.Rig.Frames(frames);
            AddToStrip();
        }
    }

    /// <summary>An element that turns and grows about its middle, which lies so far from its parent's upper left.</summary>
    protected static CanvasRect Box(string name, CanvasPart parent, float x, float y, float width, float height)
    {
        var box = CanvasRect.Create(name, parent.Node);
        // Anchored to the upper left, where y still points up, so y is negated: a box at (150,
        // 230) gets the position (150, -230).
        box.AnchorMin = box.AnchorMax = Vector2.UnitY;
        (box.Position, box.Size) = (new Vector2(x, -y), new Vector2(width, height));
        return box;
    }

    protected static CanvasRect Card(string name, CanvasPart parent, Piece piece, float x, float y, float width, float height)
    {
        var box = Box(name, parent, x, y, width, height);
        // The paper is a child of the box like its contents, and IgnoreLayout keeps a layout group
        // from placing it among them.
        piece.Put("paper", box, 0, 0, width, height).Node.Add<IgnoreLayout>();
        return box;
    }

    protected static Label Words(CanvasPart parent, string text, float css, Colour ink, float x, float y, float width, float height)
    {
        // Txt wants the upper left corner, so half the size comes off: a 220 by 40 label about
        // (120, 34) starts at (10, 14).
        var label = UiKit.Txt(
            "words", parent, css, ink, TextAnchor.MiddleCentre, x - width / 2, y - height / 2, width, height, stroke: false);
        TextKit.Words(label, text);
        return label;
    }

    protected static Picture Sign(CanvasPart parent, string sign, float x, float y, float size) =>
        Box("sign", parent, x, y, size, size).Node.Add(new Picture { Sprite = Signs.Picture(sign, size, size) });
}
