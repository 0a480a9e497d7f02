namespace Velmora.Look;

/// <summary>
/// Paints the page round a stage that doesn't fill the window, right after the stage's camera. While that camera rests, the one on
/// this node does it, which the bench keeps on whenever some of the screen is uncovered.
/// </summary>
public sealed class PageBackdrop(Camera? stage) : Component
{
    public const string ShaderName = "Hidden/Velmora/PageBackdrop";

    public readonly Camera? stage = stage;

    /// <summary>The target's rows run from the top.</summary>
    public bool flip;

    Camera own = null!;

    /// <summary>Null until a page was needed.</summary>
    public Material? Mat { get; private set; }

    /// <summary>Readies the page round this share of a target, or of the screen. False when there is nothing to draw.</summary>
    public bool Prepare(RenderTarget? target, Rect viewport)
    {
        if (viewport is { X: <= 0, Y: <= 0, Width: >= 1, Height: >= 1 })
            return false;
        Mat ??= Shader.Find(ShaderName) is { } shader ? new Material(shader) : null;
        if (Mat is null)
            return false;
        var size = target is null ? Screen.Size : LookFeature.SizeOf(target);
        Mat.Set("_PageSize", size);
        Mat.Set("_StageRect", new Vector4(viewport.X * size.X, viewport.Y * size.Y, viewport.Width * size.X, viewport.Height * size.Y));
        Mat.Set("_TopDown", flip ? 1 : 0);
        return true;
    }

    public void DrawNow(RenderTarget target)
    {
        var before = Gpu.Target;
        if (stage.Exists())
            Draw(target, stage.Viewport);
        if (before is not null)
            Gpu.SetTarget(before);
    }

    protected override void OnCreated() =>
        own = Node.Add(new Camera { Layers = 0, DrawOrder = -100, Background = Colour.Hex(0x2A1F18), Grade = null, DrawsShadows = false });

    protected override void OnEnabled()
    {
        stage?.AddPass(RenderStage.AfterCamera, OnEnd);
        own.AddPass(RenderStage.AfterCamera, StandIn);
    }

    protected override void OnDisabled()
    {
        stage?.RemovePass(OnEnd);
        own.RemovePass(StandIn);
    }

    protected override void OnDestroyed() => Mat?.Destroy();

    /// <summary>A picture that is taken of the stage alone fills its target, and has no page.</summary>
    void OnEnd(CameraFrame frame)
    {
        var size = LookFeature.SizeOf(frame.Output);
        Draw(frame.Output, new Rect(frame.OutputRect.Min / size, frame.OutputRect.Size / size));
    }

    void StandIn(CameraFrame frame)
    {
        if (stage is { Active: false })
            DrawNow(frame.Output);
    }

    void Draw(RenderTarget target, Rect viewport)
    {
        if (!Prepare(target, viewport))
            return;
        Gpu.SetTarget(target);
        Gpu.Fill(Mat!);
        LookFeature.Done("Page backdrop");
    }
}
