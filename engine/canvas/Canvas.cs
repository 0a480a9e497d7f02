using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A layer of pictures and texts over the scene, drawn parents first and siblings in their order. A canvas under another keeps
/// its place and opacity in that tree, but is drawn at its own sort order and unclipped. Nothing on a canvas takes input.
/// </summary>
public sealed class Canvas : CanvasPart
{
    static readonly List<Canvas> all = [];

    List<PlacedGraphic> graphics = [];
    Placement arrangedFor;
    bool stale = true;

    /// <summary>Every canvas, lowest first.</summary>
    public static ListView<Canvas> All => new(all);

    /// <summary>Higher draws later; equal ones in the order of their creation.</summary>
    public int SortOrder
    {
        get;
        set
        {
            field = value;
            if (Alive)
                Enlist();
        }
    }

    /// <summary>Pixels to a canvas unit.</summary>
    public float ScaleFactor { get; set; } = 1;

    /// <summary>When set, the canvas spans this camera's picture and is drawn with it instead of over the screen.</summary>
    public Camera? Camera
    {
        get => field.IfAlive();
        set
        {
            field = value;
            value?.RemovePass(DrawWithCamera);
            value?.AddPass(RenderStage.AfterCamera, DrawWithCamera);
        }
    }

    /// <summary>It isn't there for pictures that are taken of the screen.</summary>
    public bool OnlyForTheEye { get; set; }

    /// <summary>How often its tree has been walked.</summary>
    public int Arrangements { get; private set; }

    /// <summary>What it draws, from back to front.</summary>
    public IEnumerable<Graphic> Graphics
    {
        get
        {
            Arrange();
            return graphics.Select(placed => placed.Graphic);
        }
    }

    internal Placement Whole => new(new Rect(default, Pixels / ScaleFactor), Matrix3x2.CreateScale(ScaleFactor));

    Vector2 Pixels => Camera?.PixelRect.Size ?? Screen.Size;

    /// <summary>A new node with a canvas.</summary>
    public static Canvas Create(string name, int sortOrder = 0, Node? parent = null) =>
        CanvasRect.Create(name, parent).Node.Add(new Canvas { SortOrder = sortOrder });

    /// <summary>Makes now the meshes that the next drawn frame would make. It needs no graphics card.</summary>
    public static void PrepareAll()
    {
        foreach (var canvas in all)
        {
            if (!canvas.Active)
                continue;
            canvas.Arrange();
            foreach (ref var placed in CollectionsMarshal.AsSpan(canvas.graphics))
                placed.Graphic.Prepare(placed.Place.Area);
        }
    }

    /// <summary>Draws one rectangle and all below it, spread over a target. The tree need not be on a canvas.</summary>
    public static void DrawTree(CanvasRect root, RenderTarget target, Colour? background = null)
    {
        var pixels = new Vector2(target.Width, target.Height);
        Gpu.SetTarget(target);
        Gpu.Clear(background);
        CanvasPen.Shared.Draw(CollectionsMarshal.AsSpan(Flatten(root, pixels)), pixels);
        target.Premultiplied = true;
    }

    /// <summary>The graphics of a tree, with its root spread over that many pixels.</summary>
    internal static List<PlacedGraphic> Flatten(CanvasRect root, Vector2 pixels)
    {
        var area = root.Area;
        var found = new List<PlacedGraphic>();
        var place = new Placement(area, Matrix3x2.CreateTranslation(-area.Min) * Matrix3x2.CreateScale(pixels / area.Size));
        Walk(root.Node, place, 1, Clipping.None, found, top: null);
        return found;
    }

    internal void MarkStale() => stale = true;

    internal override void OnRearranged() => MarkStale();

    protected override void OnCreated()
    {
        base.OnCreated();
        all.Add(this);
        Enlist();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Enlist();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Display.RemoveOverlay(DrawOverScreen);
    }

    protected override void OnDestroyed() => all.Remove(this);

    protected override void OnCopied()
    {
        base.OnCopied();
        graphics = [];
        MarkStale();
    }

    /// <summary>Each canvas is an overlay of its own, so that other overlays can lie between two.</summary>
    static void Enlist()
    {
        all.Sort(static (a, b) => (a.SortOrder, a.Id).CompareTo((b.SortOrder, b.Id)));
        foreach (var canvas in all.Where(canvas => canvas.Active))
        {
            Display.RemoveOverlay(canvas.DrawOverScreen);
            Display.AddOverlay(canvas.SortOrder, canvas.DrawOverScreen);
        }
    }

    static void DrawWithCamera(CameraFrame frame)
    {
        Gpu.Viewport = frame.OutputRect;
        foreach (var canvas in all)
            canvas.DrawFor(frame.Camera);
    }

    void DrawOverScreen(RenderTarget screen)
    {
        if (!OnlyForTheEye || !Display.Capturing)
            DrawFor(null);
    }

    void DrawFor(Camera? camera)
    {
        if (!Active)
            return;
        Arrange();
        var top = FindTop();
        if (top.Camera == camera)
            CanvasPen.Shared.Draw(CollectionsMarshal.AsSpan(graphics), top.Pixels);
    }

    void Arrange()
    {
        var top = FindTop();
        if (top != this)
        {
            top.Arrange();
            return;
        }
        var whole = Whole;
        if (!stale && whole == arrangedFor)
            return;
        (stale, arrangedFor) = (false, whole);
        Arrangements++;
        foreach (var canvas in all)
        {
            if (canvas.Node.IsUnder(Node))
                canvas.graphics.Clear();
        }
        Walk(Node, whole, 1, Clipping.None, graphics, this);
    }

    Canvas FindTop()
    {
        var highest = Rect;
        while (highest.Parent is { } parent)
            highest = parent;
        return highest.Node.Get<Canvas>() ?? this;
    }

    static void Walk(Node node, in Placement place, float opacity, Clipping clipping, List<PlacedGraphic> found, Canvas? top)
    {
        if (node.Get<Canvas>() is { Active: true } nested && top != null && nested != top)
            (found, clipping) = (nested.graphics, Clipping.None);
        if (node.Get<OpacityGroup>() is { Enabled: true } group)
            opacity *= Maths.Clamp01(group.Opacity);

        var shapeClip = node.Get<ShapeClip>() is { Enabled: true } clip ? clip : null;
        if (node.Get<Graphic>() is { Enabled: true } graphic && shapeClip?.ShowsShape != false)
            found.Add(new PlacedGraphic(graphic, place, opacity, clipping));
        if (node.Get<RectClip>() is { Enabled: true } rectClip)
            clipping = clipping.To(place, rectClip.Softness);
        if (shapeClip != null && node.Get<Picture>() is { } shape)
            clipping = clipping.To(shape, place);

        foreach (var child in node.Children)
        {
            bool switchedOff = !child.Active || child.Get<Canvas>() is { Enabled: false };
            if (!switchedOff && child.Get<CanvasRect>() is { } rect)
                Walk(child, rect.Inside(place), opacity, clipping, found, top);
        }
    }
}
