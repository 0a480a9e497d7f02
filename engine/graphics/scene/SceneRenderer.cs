namespace Engine;

/// <summary>One camera's picture from start to finish, and the targets that it needs for it.</summary>
sealed class SceneRenderer(Camera camera)
{
    readonly CameraFrame frame = new(camera);
    readonly DrawList list = new();
    RenderTarget? scene;
    Matrix4x4 projection;

    public void Draw(RenderTarget output, Rect pixels)
    {
        Vector2 size = Vector2.Round(pixels.Size * Math.Clamp(RenderQuality.Scale, 0.25f, 2));
        RenderTarget.Reuse(ref scene, (int)size.X, (int)size.Y, TextureFormat.RgbaHalf, depth: true, RenderQuality.Samples);
        (frame.Scene, frame.Picture, frame.Output, frame.OutputRect) = (scene!, scene!, output, pixels);
        projection = camera.ProjectionFor(pixels.Width / pixels.Height);

        RunPasses(RenderStage.BeforeShadows);
        list.Gather(camera, camera.View * projection);

        Aim(frame.Scene);
        Gpu.Clear(camera.Background);
        RunPasses(RenderStage.BeforeOpaque);
        Aim(frame.Scene);
        list.DrawSeen();
        RunPasses(RenderStage.AfterTransparent);

        RunPasses(RenderStage.BeforePost);
        Gpu.SetTarget(output);
        Gpu.Viewport = pixels;
        Gpu.Copy(frame.Picture);
        RunPasses(RenderStage.AfterCamera);
    }

    public void Release()
    {
        scene?.Destroy();
        frame.Release();
    }

    void RunPasses(RenderStage stage)
    {
        for (int i = 0; i < camera.Passes.Count; i++)
        {
            if (camera.Passes[i].Stage != stage)
                continue;
            Aim(stage == RenderStage.AfterCamera ? frame.Output : frame.Scene);
            Display.Guarded(camera.Passes[i].Draw, frame);
        }
    }

    void Aim(RenderTarget target)
    {
        Gpu.SetTarget(target);
        Gpu.SetView(camera.View, projection);
    }
}
