using System.Diagnostics.CodeAnalysis;
using System.Text.RegularExpressions;
using Newtonsoft.Json.Linq;

namespace Velmora.UIKit;

/// <summary>Makes rectangles, pictures and texts, and places them in stage units from their parent's top left, y down.</summary>
public static partial class UiKit
{
    /// <summary>From CSS pixels to a font size.</summary>
    public const float Adjust = 1.2847966f;

    /// <summary>The scene layer of the interface while a camera draws it.</summary>
    public const int UiLayerIndex = 5;

    const float BoldStroke = 0.55f;
    const float ArtDensity = Easel.PixelsPerUnit * Sprite.PlainDensity;

    static readonly Dictionary<string, Sprite?> loaded = [];
    static Camera? shotCam;

    static UiKit()
    {
        Painters.Register();
        App.Stopped += () =>
        {
            (World, shotCam) = (null, null);
            loaded.Clear();
        };
    }

    public static Stage? World { get; private set; }

    public static void Init(Stage? world) => World = world;

    public static void Apply(UiLayer l)
    {
        l.canvas.Camera = l.OwnCamera ?? shotCam;
        if (l.canvas.Camera != null)
            SetLayer(l.root, UiLayerIndex);
        Layout(l);
    }

    /// <summary>Lays a layer's stage over the bench's. It changes nothing, and so costs nothing, while the window stays as it is.</summary>
    public static void Layout(UiLayer l)
    {
        if (World == null)
            return;
        l.canvas.ScaleFactor = World.pxPerStage;
        l.stage.Size = new Vector2(World.w, World.h);
        if (l.canvas.Camera == null)
        {
            l.stage.Position = new Vector2(World.screenRect.X, World.screenRect.YMax) / World.pxPerStage;
            return;
        }
        l.stage.Position = new Vector2(0, World.h);
        SetLayer(l.root, UiLayerIndex);
    }

    public static void LayoutAll()
    {
        foreach (var layer in UiLayer.all)
            Layout(layer);
    }

    /// <summary>Has a camera draw all layers into its picture; none puts them back over the screen.</summary>
    public static void DrawWith(Camera? cam)
    {
        shotCam = cam;
        foreach (var layer in UiLayer.all)
            Apply(layer);
    }

    public static void SetLayer(Node node, int layer) => node.SetLayerOfTree(layer);

    public static CanvasRect NewRect(string name, CanvasPart? parent) => CanvasRect.Create(name, parent?.Node);

    public static CanvasRect Place(CanvasPart r, float x, float y, float w, float h) => Pin(r.Rect, Vector2.UnitY, x, y, w, h);

    public static CanvasRect PlaceCentre(CanvasPart r, float cx, float cy, float w, float h) =>
        Pin(r.Rect, new Vector2(0.5f), cx, cy, w, h);

    /// <summary>Stretches over the parent, leaving these insets.</summary>
    public static CanvasRect Fill(CanvasPart r, float l = 0, float t = 0, float rr = 0, float b = 0)
    {
        var rect = r.Rect;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.Zero, Vector2.One, new Vector2(0.5f));
        rect.SetOffsets(new Vector2(l, b), new Vector2(-rr, -t));
        return rect;
    }

    public static Picture Img(string name, CanvasPart parent, Sprite? s, float x, float y, float w, float h, bool sliced = false) =>
        Place(NewRect(name, parent), x, y, w, h).Node.Add(new Picture { Sprite = s, Sliced = sliced });

    public static Picture Shot(string name, CanvasPart parent, Sprite? s, Rect box) =>
        Img(name, parent, s, box.X, box.Y, box.Width, box.Height);

    /// <summary>A tinted picture, sliced when its sprite has a border; without a sprite, a plain rectangle.</summary>
    public static Picture Rect(string name, CanvasPart parent, Colour c, float x, float y, float w, float h, Sprite? s = null)
    {
        var picture = Img(name, parent, s, x, y, w, h, sliced: s != null && s.Border != default);
        picture.Colour = c;
        return picture;
    }

    /// <summary>A colour over the whole stage, whatever its size becomes.</summary>
    public static Picture Veil(string name, UiLayer layer, Colour c)
    {
        const float beyond = -3000;
        var veil = Rect(name, layer.stage, c, 0, 0, 0, 0);
        Fill(veil, beyond, beyond, beyond, beyond);
        return veil;
    }

    /// <summary>Sets words that must stay in their box: they shrink to that share of their size, and then end in "…".</summary>
    public static Label Fitted(Label t, string? words, float smallest = 0.6f)
    {
        (t.ShrinkTo, t.Ellipsis) = (t.Size * smallest, true);
        TextKit.Words(t, words);
        return t;
    }

    /// <summary>
    /// What was worded for a finger, or for a mouse, must be made anew: the player has changed over, and no press gets lost now.
    /// </summary>
    public static bool Misworded(bool byTouch) => byTouch != Input.ByTouch && Input.Primary.Button == default;

    /// <summary>An empty text of a size in CSS pixels; bold unless <paramref name="stroke"/> is off.</summary>
    public static Label Txt(
        string name, CanvasPart parent, float css, Colour col, TextAnchor anchor, float x, float y, float w, float h, bool stroke = true)
    {
        var text = TextKit.New(Place(NewRect(name, parent), x, y, w, h).Node, FontSize(css), col, anchor);
        if (stroke)
            TextKit.Stroke(text, col, BoldStroke);
        return text;
    }

    public static void SetSize(Label t, float cssPx) => t.Size = FontSize(cssPx);

    public static void Stroke(Label t, Colour col, float px) => TextKit.Stroke(t, col, px);

    public static void TextShadow(Label t, Colour col, float dx, float dy) => TextKit.Shadow(t, col, dx, dy);

    public static float Width(Label t, string? s) => TextKit.Width(t, s);

    public static float Height(Label t, string? s, float width) => TextKit.Height(t, s, width);

    public static void LineHeight(Label t, float px) => TextKit.LineAdvance(t, px);

    public static DropShadow PictureShadow(Graphic g, Colour col, float dx, float dy) =>
        g.Shadow = new DropShadow(col, new Vector2(dx, -dy));

    /// <summary>The painted sprite at a path, else the picture file there at three pixels a unit, else none and a warning.</summary>
    public static Sprite? Load(string path)
    {
        if (loaded.GetValueOrDefault(path) is { Alive: true } known)
            return known;
        var sprite = Resources.Load<Sprite>(path);
        if (sprite == null && Resources.Load<Texture>(path) is { } texture)
            sprite = new Sprite(texture) { Density = ArtDensity };
        if (sprite == null)
            Log.Warn("[ui] missing sprite " + path);
        return loaded[path] = sprite;
    }

    public static JObject? Json(string path) => Resources.Text(path) is { } text ? JObject.Parse(text) : null;

    /// <summary>A layout's "x", "y", "w" and "h"; what is missing is 0.</summary>
    public static Rect Box(JToken? box) =>
        new((float?)box?["x"] ?? 0, (float?)box?["y"] ?? 0, (float?)box?["w"] ?? 0, (float?)box?["h"] ?? 0);

    /// <summary>Drops emoji and pictorial signs, all but "→".</summary>
    [return: NotNullIfNotNull(nameof(s))]
    public static string? StripEmoji(string? s) => string.IsNullOrEmpty(s) ? s : Spaces.Replace(Emoji.Replace(s, ""), " ").Trim();

    /// <summary>Colours the gestures of a hint, which are written in capitals.</summary>
    [return: NotNullIfNotNull(nameof(s))]
    public static string? HintRich(string? s) => string.IsNullOrEmpty(s) ? s : Gesture.Replace(s, $"<color={HintVerbHex}>$0</color>");

    [GeneratedRegex(@"[\uD800-\uDBFF][\uDC00-\uDFFF]|[\u200D\uFE0F\u2190\u2191\u2193-\u21FF\u2600-\u27BF\u2B00-\u2BFF]")]
    private static partial Regex Emoji { get; }

    [GeneratedRegex("  +")]
    private static partial Regex Spaces { get; }

    [GeneratedRegex(@"\p{Lu}{2,}(?:(?:\s*[-–]\s*|\s+(?:\d+\s+)?)\p{Lu}{2,})*")]
    private static partial Regex Gesture { get; }

    static float FontSize(float css) => MathF.Max(1, MathF.Round(css * Adjust));

    static CanvasRect Pin(CanvasRect rect, Vector2 pivot, float x, float y, float w, float h)
    {
        rect.AnchorMin = rect.AnchorMax = Vector2.UnitY;
        (rect.Pivot, rect.Position, rect.Size) = (pivot, new Vector2(x, -y), new Vector2(w, h));
        return rect;
    }
}
