namespace Velmora.UIKit;

/// <summary>A space 844 units high, its origin at the top left and y down, laid over the screen. All screens are placed on it.</summary>
public class Stage
{
    public const float DesignH = 844, DesignW = 474.75f;

    /// <summary>The width of the fixed stage that "-pc" gives.</summary>
    const float PcW = 390;

    /// <summary>
    /// A window is filled that is maximised on a display of 16:9, whose bars make it wider than that; beyond, the page shows at its sides.
    /// </summary>
    const float Widest = 1690;

    /// <summary>A narrow screen gets a taller stage, not a narrower one.</summary>
    public static bool KeepDesignWidth = true;
    public static float StageH = DesignH;

    /// <summary>Pixels at the top and bottom that stand in for the screen's own safe area.</summary>
    public static (float top, float bottom)? SimInsets;

    /// <summary>Pixels kept free for a banner at the bottom; it counts from the next fit.</summary>
    public static float BannerPx;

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

    static Stage() => App.Stopped += () => (StageH, SimInsets, BannerPx) = (DesignH, null, 0);

    public static float StageExtra => StageH - DesignH;

    public static Rect SafeArea =>
        SimInsets is var (top, bottom) ? new Rect(0, bottom, Screen.Width, Screen.Height - top - bottom) : Screen.SafeArea;

    public float topInset => topInsetBase + safeTop;

    /// <summary>Of the whole window, in stage units: where that is wider than the widest stage, it is more than <see cref="w"/>.</summary>
    public Vector2 WindowSize { get; private set; } = new(475, DesignH);

    public Vector2 ToStage(float sx, float sy) => new Vector2(sx - screenRect.X, screenRect.YMax - sy) / pxPerStage;
    public Vector2 ToStage(Vector2 screen) => ToStage(screen.X, screen.Y);

    public Vector2 ToScreen(float x, float y) => new(screenRect.X + pxPerStage * x, screenRect.YMax - pxPerStage * y);
    public Vector2 ToScreen(Vector2 stage) => ToScreen(stage.X, stage.Y);

    /// <summary>Lays the stage over a screen of that size.</summary>
    protected void FitStage(int screenW, int screenH, bool forcePc)
    {
        var screen = new Vector2(Math.Max(screenW, 1), Math.Max(screenH, 1));
        pcStage = forcePc;
        pxPerStage = screen.Y / DesignH;
        if (pcStage || KeepDesignWidth)
            pxPerStage = MathF.Min(pxPerStage, screen.X / (pcStage ? PcW : DesignW));
        w = pcStage ? PcW : Math.Clamp(Maths.RoundEven(screen.X / pxPerStage), 320, Widest);
        h = StageH = !pcStage && KeepDesignWidth ? MathF.Max(DesignH, screen.Y / pxPerStage) : DesignH;

        var (top, bottom) = SimInsets ?? (Screen.Height - Screen.SafeArea.YMax, Screen.SafeArea.Y);
        bool inset = !pcStage && screenH >= 1;
        safeTop = inset ? MathF.Max(0, top) / pxPerStage : 0;
        safeBottom = ((inset ? MathF.Max(0, bottom) : 0) + BannerPx) / pxPerStage;

        var size = new Vector2(w, h) * pxPerStage;
        screenRect = new Rect((screen - size) / 2, size);
        WindowSize = screen / pxPerStage;
    }
}
