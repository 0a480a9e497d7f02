namespace Engine;

/// <summary>What a pass is given. It finds the camera's view set, and the scene's target unless its stage says otherwise.</summary>
public sealed class CameraFrame
{
    readonly DrawList list;
    readonly Material merge = new("Hidden/MergeSamples");
    RenderTarget? depth, merged;

    internal CameraFrame(Camera camera, DrawList list) => (Camera, this.list) = (camera, list);

    public Camera Camera { get; }

    /// <summary>Linear light, with depth and several samples; its size is the camera's as <see cref="RenderQuality"/> scales it.</summary>
    public RenderTarget Scene { get; internal set; } = null!;

    /// <summary>
    /// What the camera's grade will finish: the scene, unless a pass puts something else here. A pass that has drawn the finished
    /// picture itself puts <see cref="Output"/> here.
    /// </summary>
    public Texture Picture { get; set; } = null!;

    /// <summary>The edges in the picture are smooth already.</summary>
    public bool IsSmooth { get; internal set; }

    /// <summary>The screen or the camera's target.</summary>
    public RenderTarget Output { get; internal set; } = null!;

    /// <summary>The camera's pixels in the output.</summary>
    public Rect OutputRect { get; internal set; }

    public Matrix4x4 Projection { get; internal set; }

    /// <summary>The scene's depth as drawn so far, for a shader to read.</summary>
    public Texture CopyDepth()
    {
        Gpu.CopyDepth(Scene, RenderTarget.Reuse(ref depth, Scene.Width, Scene.Height, TextureFormat.Depth));
        return depth!;
    }

    /// <summary>Draws the depth of what is solid, so that nothing behind it will be shaded.</summary>
    public void DrawDepthFirst() => list.DrawDepthFirst(Scene);

    /// <summary>Gives <see cref="Picture"/> one sample a pixel, keeping bright edges smooth. It may change the target.</summary>
    public Texture MergeSamples()
    {
        int samples = Math.Min((Picture as RenderTarget)?.Samples ?? 1, Gpu.MostSamples);
        if (samples <= 1)
            return Picture;
        merge.Set("_Samples", Picture);
        merge.Set("_Count", samples);
        Gpu.SetTarget(RenderTarget.Reuse(ref merged, Picture.Width, Picture.Height, TextureFormat.RgbaHalf));
        Gpu.Fill(merge);
        return Picture = merged!;
    }

    internal void DropIdle()
    {
        if (depth is { Alive: true, IsIdle: true })
            depth.Destroy();
    }

    internal void Release()
    {
        depth?.Destroy();
        merged?.Destroy();
    }
}
