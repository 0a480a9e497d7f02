namespace Velmora.Look;

/// <summary>
/// The stage: a portrait space 844 units high (origin top left, y down) laid over the screen, with the bench camera fitted to it.
/// The camera looks at the world's origin from <see cref="benchPos"/>, so smaller z is farther up the screen and x grows to the left.
/// </summary>
public sealed partial class BenchWorld(Camera cam)
{
    public const float DesignH = 844, DesignW = 474.75f;

    /// <summary>The width of the fixed stage that a landscape window gets.</summary>
    const float PcW = 390;

    /// <summary>A narrow screen gets a taller stage, not a narrower one.</summary>
    public static bool KeepDesignWidth = true;
    public static float StageH = DesignH;

    /// <summary>Pixels at the top and bottom that stand in for the screen's own safe area.</summary>
    public static (float top, float bottom)? SimInsets;

    /// <summary>Pixels kept free for a banner at the bottom; it counts from the next fit.</summary>
    public static float BannerPx;

    public readonly Camera cam = cam;
    public Vector3 benchPos = new(0, 26, 12);

    public float w = 475, h = StageH;

    /// <summary>Where the stage lies on the screen, in pixels from the bottom left.</summary>
    public Rect screenRect;
    public float pxPerStage = 1;

    /// <summary>The stage is the fixed one of a landscape window.</summary>
    public bool pcStage;

    /// <summary>The height of the band that the HUD takes at the top.</summary>
    public float topInsetBase = 142.8165f;

    /// <summary>What a notch takes at the top, and what a bar and the banner take at the bottom.</summary>
    public float safeTop, safeBottom;

    readonly List<RayHit> pickBuf = new(128);

    static BenchWorld() => App.Stopped += () => (StageH, SimInsets, BannerPx) = (DesignH, null, 0);

    public static float StageExtra => StageH - DesignH;

    /// <summary>The camera's field of view at rest, in degrees.</summary>
    public float Lens => w / h < 0.62f ? 38 : 30;
    public float topInset => topInsetBase + safeTop;

    public static Rect SafeArea =>
        SimInsets is var (top, bottom) ? new Rect(0, bottom, Screen.Width, Screen.Height - top - bottom) : Screen.SafeArea;

    /// <summary>Fits the stage and the camera to a screen, and lays the desk out anew.</summary>
    public void Fit(int screenW, int screenH, bool forcePc)
    {
        var screen = new Vector2(Math.Max(screenW, 1), Math.Max(screenH, 1));
        pcStage = forcePc || screen.X >= screen.Y;
        pxPerStage = screen.Y / DesignH;
        if (pcStage || KeepDesignWidth)
            pxPerStage = MathF.Min(pxPerStage, screen.X / (pcStage ? PcW : DesignW));
        w = pcStage ? PcW : Math.Max(320, Maths.RoundEven(screen.X / pxPerStage));
        h = StageH = !pcStage && KeepDesignWidth ? MathF.Max(DesignH, screen.Y / pxPerStage) : DesignH;

        var (top, bottom) = SimInsets ?? (Screen.Height - Screen.SafeArea.YMax, Screen.SafeArea.Y);
        bool inset = !pcStage && screenH >= 1;
        safeTop = inset ? MathF.Max(0, top) / pxPerStage : 0;
        safeBottom = ((inset ? MathF.Max(0, bottom) : 0) + BannerPx) / pxPerStage;

        var size = new Vector2(w, h) * pxPerStage;
        screenRect = new Rect((screen - size) / 2, size);
        cam.Viewport = new Rect(screenRect.Min / screen, size / screen);
        cam.FieldOfView = Lens;
        cam.Node.Position = benchPos;
        cam.Node.LookAt(Vector3.Zero);
        LayoutAtBench();
    }

    public Vector2 ToStage(float sx, float sy) => new Vector2(sx - screenRect.X, screenRect.YMax - sy) / pxPerStage;
    public Vector2 ToStage(Vector2 screen) => ToStage(screen.X, screen.Y);

    public Vector2 ToScreen(float x, float y) => new(screenRect.X + pxPerStage * x, screenRect.YMax - pxPerStage * y);
    public Vector2 ToScreen(Vector2 stage) => ToScreen(stage.X, stage.Y);

    /// <summary>The stage point at which a point of the world shows.</summary>
    public Vector2 Project(Vector3 point)
    {
        var screen = cam.WorldToScreen(point);
        return ToStage(screen.Z < 0 ? -screen.XY : screen.XY);
    }

    public Vector2 Project(float x, float y, float z) => Project(new Vector3(x, y, z));

    public Ray RayAt(float x, float y) => cam.ScreenToRay(ToScreen(x, y));

    /// <summary>The point of the world, at that height, which shows at a stage point.</summary>
    public Vector3 GroundAt(float x, float y, float height)
    {
        var ray = RayAt(x, y);
        return ray.At((height - ray.Origin.Y) / ray.Direction.Y);
    }

    /// <summary>Everything under a stage point, nearest first.</summary>
    public List<RayHit> Pick(float x, float y)
    {
        var hits = new List<RayHit>();
        Rays.All(RayAt(x, y), hits);
        return hits;
    }

    /// <summary>Like <see cref="Pick"/> without allocating: the list is everybody's, and good only until the next call.</summary>
    public int PickShared(float x, float y, out List<RayHit> hits) => Rays.All(RayAt(x, y), hits = pickBuf);
}
