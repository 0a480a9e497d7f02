using Tarvik.UI;

namespace Tarvik.Ads;

/// <summary>A small button above the bottom banner, on the topmost canvas. A tap on it does nothing more.</summary>
public sealed class BannerCloseButtonUI : CanvasPart
{
    const string ResourcePath = "ButtonCloseBanner";

    static BannerCloseButtonUI? _instance;

    /// <summary>In canvas units, from the right edge and from the banner.</summary>
    public float marginX = 16, marginY = 8;

    bool _useSafeAreaBottom = true;
    Canvas? _targetCanvas;

    static BannerCloseButtonUI() => App.Stopped += () => _instance = null;

    /// <summary>Made on first use; nothing shows while its template is missing.</summary>
    public static void Show(float bannerHeightPx, bool useSafeAreaBottom)
    {
        if (!_instance.Exists() && Make() is not { } made)
            return;
        _instance!._useSafeAreaBottom = useSafeAreaBottom;
        _instance.ShowAbove(bannerHeightPx);
    }

    public static void Hide() => _instance.IfAlive()?.Node.Active = false;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (_instance == this)
            _instance = null;
    }

    static BannerCloseButtonUI? Make()
    {
        if (Resources.Load<Node>(ResourcePath) is not { } template)
            return null;
        var node = Templates.Clone(template);
        node.Name = template.Name + " (Runtime)";
        _instance = node.GetOrAdd<BannerCloseButtonUI>();
        _instance.FindCanvas();
        return _instance;
    }

    /// <summary>The highest of those that lie on the screen itself, else the highest of all.</summary>
    static Canvas? TopCanvas()
    {
        Canvas? top = null;
        foreach (var canvas in Canvas.All)
        {
            bool isRoot = canvas.Active && canvas.Node.Parent?.GetAbove<Canvas>() == null;
            if (isRoot && (top == null || Rank(canvas).CompareTo(Rank(top)) > 0))
                top = canvas;
        }
        return top;

        static (bool, int) Rank(Canvas canvas) => (canvas.Camera == null, canvas.SortOrder);
    }

    void FindCanvas()
    {
        _targetCanvas = TopCanvas();
        if (_targetCanvas != null)
            Node.SetParent(_targetCanvas.Node);
    }

    void ShowAbove(float bannerHeightPx)
    {
        if (!_targetCanvas.Exists())
            FindCanvas();
        if (!_targetCanvas.Exists())
        {
            Node.Active = false;
            return;
        }
        float lift = _useSafeAreaBottom ? Screen.SafeArea.Y : 0;
        float scale = _targetCanvas.ScaleFactor > 0 ? _targetCanvas.ScaleFactor : 1;
        Rect.AnchorMin = Rect.AnchorMax = Rect.Pivot = new Vector2(1, 0);
        Rect.Position = new Vector2(-marginX, (bannerHeightPx + lift) / scale + marginY);
        Node.Active = true;
    }
}
