namespace Engine;

/// <summary>
/// Draws the scene as seen along its node's forward axis. Screen points are pixels from the bottom left; viewport points run from
/// 0, 0 (bottom left) to 1, 1 over the camera's own rectangle. The z of either is the distance ahead, negative behind the camera.
/// </summary>
public sealed class Camera : Component
{
    static readonly List<Camera> cameras = [];

    List<(RenderStage Stage, Action<CameraFrame> Draw)> passes = [];
    SceneRenderer? onScreen, onRequest;

    /// <summary>The active ones, in the order in which they became so.</summary>
    public static ListView<Camera> All => new(cameras);

    /// <summary>The active camera that draws to the screen last, and so lies on top.</summary>
    public static Camera? Main
    {
        get
        {
            Camera? main = null;
            foreach (var camera in cameras)
            {
                if (camera.Target is null && (main is null || main.DrawsBefore(camera)))
                    main = camera;
            }
            return main;
        }
    }

    /// <summary>From the bottom edge to the top edge, in degrees.</summary>
    public float FieldOfView { get; set; } = 38;

    public bool Orthographic { get; set; }

    /// <summary>Half the height that an orthographic camera sees.</summary>
    public float OrthographicSize { get; set; } = 5;

    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 300;

    /// <summary>Its share of the screen or target, from the bottom left.</summary>
    public Rect Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>May be see-through; the picture is then premultiplied.</summary>
    public Colour Background { get; set; } = Colour.Hex(0x2A1F18);

    /// <summary>A bit for each layer that it sees.</summary>
    public int Layers { get; set; } = ~0;

    /// <summary>Cameras with lower numbers draw first.</summary>
    public int DrawOrder { get; set; }

    /// <summary>Where it draws each frame in place of the screen.</summary>
    public RenderTarget? Target
    {
        get => field.IfAlive();
        set;
    }

    /// <summary>The tone of the picture; null leaves the light as it is, cut off at white.</summary>
    public Grade? Grade { get; set; } = new();

    /// <summary>Off for a quick picture of a single thing: no shadows and no ambient occlusion.</summary>
    public bool DrawsShadows { get; set; } = true;

    /// <summary>How deep the ambient occlusion is; 0 saves measuring it.</summary>
    public float Occlusion { get; set; } = 1;

    /// <summary>
    /// While nothing moves, the picture grows finer over some frames and then isn't drawn again. It must hide all that lies behind it.
    /// </summary>
    public bool ExposesLong { get; set; }

    /// <summary>The last picture took nothing but light of earlier frames, and so says nothing about what the scene costs.</summary>
    public bool StandsStill => onScreen?.StandsStill == true;

    public Rect PixelRect => PixelsIn(Target is { } target ? new Vector2(target.Width, target.Height) : Screen.Size);
    public float Aspect => PixelRect.Width / PixelRect.Height;
    public Matrix4x4 View => Projection.ViewFrom(Node);

    internal ListView<(RenderStage Stage, Action<CameraFrame> Draw)> Passes => new(passes);

    /// <summary>Half the width and height that it sees: at distance 1, or everywhere when orthographic.</summary>
    Vector2 HalfView => new Vector2(Aspect, 1) * (Orthographic ? OrthographicSize : MathF.Tan(FieldOfView * Maths.DegToRad / 2));

    public Matrix4x4 ProjectionFor(float aspect) => Orthographic
        ? Projection.Orthographic(-OrthographicSize * aspect, OrthographicSize * aspect, -OrthographicSize, OrthographicSize, Near, Far)
        : Projection.Perspective(FieldOfView, aspect, Near, Far);

    public bool Sees(int layer) => (Layers >> layer & 1) != 0;

    public Vector3 WorldToViewport(Vector3 point)
    {
        var seen = Node.DirectionToLocal(point - Node.Position);
        return new Vector3(seen.XY / (HalfView * (Orthographic ? 2 : 2 * seen.Z)) + new Vector2(0.5f), seen.Z);
    }

    public Vector3 ViewportToWorld(Vector3 point)
    {
        var across = (point.XY - new Vector2(0.5f)) * HalfView * (Orthographic ? 2 : 2 * point.Z);
        return Node.Position + Node.DirectionToWorld(new Vector3(across, point.Z));
    }

    public Vector3 WorldToScreen(Vector3 point)
    {
        var inViewport = WorldToViewport(point);
        return new Vector3(PixelRect.Min + inViewport.XY * PixelRect.Size, inViewport.Z);
    }

    public Vector3 ScreenToWorld(Vector3 point) => ViewportToWorld(new Vector3(ScreenToViewport(point.XY), point.Z));

    public Vector2 ScreenToViewport(Vector2 point) => (point - PixelRect.Min) / PixelRect.Size;

    /// <summary>Starts on the near plane.</summary>
    public Ray ViewportToRay(Vector2 point)
    {
        var direction = Orthographic ? Vector3.Forward : new Vector3((point * 2 - Vector2.One) * HalfView, 1);
        return new Ray(ViewportToWorld(new Vector3(point, Near)), Node.DirectionToWorld(direction));
    }

    /// <inheritdoc cref="ViewportToRay"/>
    public Ray ScreenToRay(Vector2 point) => ViewportToRay(ScreenToViewport(point));

    /// <summary>Lets a feature draw at a stage of each picture of this camera, after the passes added before it.</summary>
    public void AddPass(RenderStage stage, Action<CameraFrame> draw) => passes.Add((stage, draw));

    public void RemovePass(Action<CameraFrame> draw) => passes.RemoveAll(pass => pass.Draw == draw);

    /// <summary>Draws once, now, over a whole target; the camera need not be enabled.</summary>
    public void DrawInto(RenderTarget target)
    {
        if (Alive && target.Alive && Gpu.Start())
            (onRequest ??= new SceneRenderer(this)).Draw(target, new Rect(0, 0, target.Width, target.Height));
    }

    /// <summary>Takes over from the screen, as large as it was shown there, with all the light that has been gathered.</summary>
    public void GoOnIn(RenderTarget target)
    {
        if (Alive && target.Alive && Gpu.Start())
            (onScreen ??= new SceneRenderer(this)).Draw(target, new Rect(0, 0, target.Width, target.Height));
    }

    /// <summary>Frees the buffers that <see cref="DrawInto"/> keeps for its next picture.</summary>
    public void ReleaseSpareBuffers()
    {
        onRequest?.Release();
        onRequest = null;
    }

    /// <summary>The active camera that draws next after that one, or the first.</summary>
    internal static Camera? After(Camera? previous)
    {
        Camera? next = null;
        foreach (var camera in cameras)
        {
            if ((previous is null || previous.DrawsBefore(camera)) && (next is null || camera.DrawsBefore(next)))
                next = camera;
        }
        return next;
    }

    internal void Draw(RenderTarget screen)
    {
        var output = Target ?? screen;
        (onScreen ??= new SceneRenderer(this)).Draw(output, PixelsIn(new Vector2(output.Width, output.Height)));
    }

    protected override void OnEnabled() => cameras.Add(this);
    protected override void OnDisabled() => cameras.Remove(this);

    protected override void OnCopied()
    {
        passes = [.. passes];
        Grade = Grade is null ? null : Grade with { };
        onScreen = onRequest = null;
    }

    protected override void OnDestroyed()
    {
        onScreen?.Release();
        onRequest?.Release();
    }

    bool DrawsBefore(Camera other) => DrawOrder != other.DrawOrder ? DrawOrder < other.DrawOrder : Id < other.Id;

    Rect PixelsIn(Vector2 size)
    {
        Vector2 min = Vector2.Round(Viewport.Min * size), max = Vector2.Round(Viewport.Max * size);
        return Rect.FromCorners(min, Vector2.Max(max, min + Vector2.One));
    }
}
