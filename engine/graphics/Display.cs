namespace Engine;

/// <summary>
/// The picture on the screen: off-screen pictures first, then the cameras, then the overlays. A window draws it every frame; without
/// one it is drawn only when somebody asks for it, so drawing must not change the game.
/// </summary>
public static class Display
{
    static readonly List<(int Order, Action<RenderTarget> Draw, Func<bool>? Covers)> overlays = [];
    static RenderTarget? screen, enlarged;
    static int drawnIn = -1;

    static Display() => App.Stopped += static () =>
    {
        drawnIn = -1;
        overlays.Clear();
        Preparing = null;
    };

    /// <summary>Starts each drawn frame: the place to fill targets that it shows. Listeners are dropped when the run ends.</summary>
    public static event Action? Preparing;

    /// <summary>
    /// Drawn after the cameras, lower orders first, until it is removed or the run ends. It finds the screen's target (sRGB, with
    /// cleared depth and stencil) set, and a view whose units are pixels from the bottom left.
    /// </summary>
    /// <param name="covers">While it answers true, the overlay hides the whole screen, and nothing under it is drawn.</param>
    public static void AddOverlay(int order, Action<RenderTarget> draw, Func<bool>? covers = null) =>
        overlays.Insert(overlays.FindLastIndex(overlay => overlay.Order <= order) + 1, (order, draw, covers));

    public static void RemoveOverlay(Action<RenderTarget> draw) => overlays.RemoveAll(overlay => overlay.Draw == draw);

    /// <summary>A picture is being taken: what only leads the eye over a change on the screen is left out.</summary>
    internal static bool Capturing { get; private set; }

    /// <summary>Draws the game as it is now and returns the opaque picture.</summary>
    /// <param name="scale">Times the screen's size, for a picture with finer detail than the screen shows.</param>
    public static Texture Capture(int scale = 1)
    {
        int shownIn = drawnIn;
        Capturing = true;
        try
        {
            return Opaque(Draw(scale));
        }
        finally
        {
            (Capturing, drawnIn) = (false, shownIn);
        }
    }

    /// <summary>
    /// What this frame has put on the screen, for a watcher of it: drawn again, a flash might be gone. Where the frame wasn't drawn, the
    /// same as <see cref="Capture"/>.
    /// </summary>
    public static Texture CaptureShown() => Opaque(drawnIn == Clock.Frame && screen.Exists() ? screen : Draw());

    /// <summary>
    /// Gives away what the last frame has put on the screen. None where no frames are drawn, or when the window has another size by now.
    /// </summary>
    public static RenderTarget? TakeShown()
    {
        if (drawnIn < Clock.Frame - 1 || !screen.Exists() || (screen.Width, screen.Height) != (Screen.Width, Screen.Height))
            return null;
        var shown = screen;
        screen = null;
        return shown;
    }

    /// <summary>Writes <see cref="Capture"/> as a PNG file, making its folder if need be. False without OpenGL.</summary>
    public static bool SaveScreenshot(string file) => SaveScreenshot(file, 1);

    /// <inheritdoc cref="SaveScreenshot(string)"/>
    public static bool SaveScreenshot(string file, int scale)
    {
        if (!Gpu.Start())
            return false;
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, Capture(scale).EncodePng());
        return true;
    }

    /// <summary>Brings up to date what is drawn only when a picture needs it. A camera that draws by itself needs it too.</summary>
    public static void Prepare()
    {
        if (!Gpu.Start())
            return;
        foreach (var prepare in Delegate.EnumerateInvocationList(Preparing))
            Guarded(static call => call(), prepare);
    }

    /// <summary>Draws the game as it is now into the screen's target, which is valid until the next time.</summary>
    public static RenderTarget Draw(int scale = 1)
    {
        ref var kept = ref scale == 1 ? ref screen : ref enlarged;
        var target =
            RenderTarget.Reuse(ref kept, scale * Screen.Width, scale * Screen.Height, TextureFormat.Srgb, depth: true);
        if (!Gpu.Start())
            return target;

        if (scale == 1)
            drawnIn = Clock.Frame;
        using var drawing = FrameCost.Time(FramePart.Drawing);
        Prepare();
        Gpu.SetTarget(target);
        Gpu.Clear(Colour.Black);
        int cover = overlays.FindLastIndex(static overlay => overlay.Covers?.Invoke() == true);
        using (FrameCost.Time(FramePart.Cameras))
        {
            for (var camera = Camera.After(null); cover < 0 && camera is not null; camera = Camera.After(camera))
                Guarded(static pair => pair.camera.Draw(pair.target), (camera, target));
        }

        using var canvases = FrameCost.Time(FramePart.Canvases);
        for (int i = Math.Max(cover, 0); i < overlays.Count; i++)
        {
            Gpu.SetTarget(target);
            Gpu.Clear(null);
            Gpu.SetView(Matrix4x4.Identity, Projection.Orthographic(0, Screen.Width, 0, Screen.Height, -1, 1));
            Guarded(overlays[i].Draw, target);
        }
        return target;
    }

    static Texture Opaque(RenderTarget drawn)
    {
        var picture = drawn.Read();
        var pixels = picture.Edit();
        for (int alpha = 3; alpha < pixels.Length; alpha += 4)
            pixels[alpha] = 255;
        return picture;
    }

    /// <summary>What fails is left out of the picture; the rest is still drawn.</summary>
    internal static void Guarded<T>(Action<T> draw, T subject)
    {
        try
        {
            draw(subject);
        }
        catch (Exception fault)
        {
            Log.ErrorOnce("[graphics] something could not be drawn", fault);
        }
    }
}
