namespace Engine;

/// <summary>What a pass is given. It finds the camera's view set, and the scene's target unless its stage says otherwise.</summary>
public sealed class CameraFrame
{
    RenderTarget? depth;

    internal CameraFrame(Camera camera) => Camera = camera;

    public Camera Camera { get; }

    /// <summary>Linear light, with depth and several samples; its size is the camera's as <see cref="RenderQuality"/> scales it.</summary>
    public RenderTarget Scene { get; internal set; } = null!;

    /// <summary>What the camera's grade will finish: the scene, unless a pass puts something else here.</summary>
    public Texture Picture { get; set; } = null!;

    /// <summary>The screen or the camera's target.</summary>
    public RenderTarget Output { get; internal set; } = null!;

    /// <summary>The camera's pixels in the output.</summary>
    public Rect OutputRect { get; internal set; }

    /// <summary>The scene's depth as drawn so far, for a shader to read.</summary>
    public Texture CopyDepth()
    {
        Gpu.CopyDepth(Scene, RenderTarget.Reuse(ref depth, Scene.Width, Scene.Height, TextureFormat.Depth));
        return depth!;
    }

    internal void Release() => depth?.Destroy();
}
