namespace Engine;

/// <summary>One camera's picture from start to finish, and the targets that it needs for it.</summary>
sealed class SceneRenderer(Camera camera)
{
    readonly CameraFrame frame = new(camera);
    readonly DrawList list = new();
    readonly Occlusion occlusion = new();
    readonly Grading grading = new();
    RenderTarget? scene;
    Matrix4x4 projection;

    Colour Background => camera.Background.Linear.Scaled(camera.Background.A).Srgb;

    public void Draw(RenderTarget output, Rect pixels)
    {
        // A backdrop as large as the window needs no scene of that size.
        if (camera is { Layers: 0, Grade: null, Passes.Count: 0 } && output.Format == TextureFormat.Srgb)
        {
            Gpu.SetTarget(output);
            Gpu.Viewport = pixels;
            Gpu.Clear(Background, depth: false);
            return;
        }

        float scale = Math.Min(RenderQuality.Scale, MathF.Sqrt(RenderQuality.MostPixels / (pixels.Width * pixels.Height)));
        Vector2 size = Vector2.Round(pixels.Size * Math.Clamp(scale, 0.1f, 2));
        RenderTarget.Reuse(ref scene, (int)size.X, (int)size.Y, TextureFormat.RgbaHalf, depth: true, RenderQuality.Samples);
        (frame.Scene, frame.Picture, frame.Output, frame.OutputRect) = (scene!, scene!, output, pixels);
        projection = camera.ProjectionFor(pixels.Width / pixels.Height);

        RunPasses(RenderStage.BeforeShadows);
        list.Gather(camera, camera.View * projection);
        PrepareLight();

        Aim(frame.Scene);
        Gpu.Clear(Background);
        RunPasses(RenderStage.BeforeOpaque);
        Aim(frame.Scene);
        if (RenderQuality.Frugal)
            list.DrawDepthFirst();
        list.DrawSeen();
        RunPasses(RenderStage.AfterTransparent);

        RunPasses(RenderStage.BeforePost);
        Finish();
        RunPasses(RenderStage.AfterCamera);
    }

    public void Release()
    {
        scene?.Destroy();
        frame.Release();
        occlusion.Release();
        grading.Release();
    }

    void PrepareLight()
    {
        Lighting.Publish(list);
        ShadowMaps.Prepare(list, camera.DrawsShadows);
        if (camera.DrawsShadows && RenderQuality.AmbientOcclusion && !RenderQuality.Frugal)
            occlusion.Measure(list, frame.Scene, camera.View, projection);
        else
            Occlusion.TurnOff();
    }

    void Finish()
    {
        if (camera.Grade is { } grade)
        {
            grading.Draw(frame, grade, camera.View, projection);
            return;
        }
        Gpu.SetTarget(frame.Output);
        Gpu.Viewport = frame.OutputRect;
        Gpu.Copy(frame.Picture);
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
