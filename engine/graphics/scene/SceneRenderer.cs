/*
 * Draws one camera into a rectangle of an output target. Draw only clears that rectangle for a
 * bare backdrop; otherwise DrawScene renders into a separate scene target and Finish brings the
 * picture to the output. Both ways end with the AfterCamera passes. The one CameraFrame carries
 * targets, projection and picture between the steps and to the passes, so the order of the steps
 * matters.
 */
namespace Engine;

/// <summary>One camera's picture from start to finish, and the targets that it needs for it.</summary>
sealed class SceneRenderer
{
    readonly Camera camera;
    readonly CameraFrame frame;
    readonly DrawList list = new();
    readonly Occlusion occlusion = new();
    readonly LongExposure exposure = new();
    readonly Material grading = new("Hidden/Grade");
    RenderTarget? scene;

    public SceneRenderer(Camera camera) => (this.camera, frame) = (camera, new CameraFrame(camera, list));

    /// <summary>
    /// Multiplied by its alpha in linear light, then encoded again.
    /// </summary>
    Colour Background => camera.Background.Linear.Scaled(camera.Background.A).Srgb;

    /// <summary>The last picture was made of earlier frames' light alone.</summary>
    public bool StandsStill => exposure.IsComplete;

    public void Draw(RenderTarget output, Rect pixels)
    {
        (frame.Output, frame.OutputRect, frame.Projection) = (output, pixels, camera.ProjectionFor(pixels.Width / pixels.Height));
        if (IsPlainBackdrop() && output.Format == TextureFormat.Srgb)
        {
            AimAtOutput();
            Gpu.Clear(Background, depth: false);
        }
        else
        {
            DrawScene(pixels.Size);
            Finish();
        }
        RunPasses(RenderStage.AfterCamera);
        list.Forget();
    }

    public void Release()
    {
        scene?.Destroy();
        frame.Release();
        occlusion.Release();
        exposure.Release();
        list.Release();
    }

    /// <summary>A backdrop as large as the window needs no scene of that size.</summary>
    bool IsPlainBackdrop()
    {
        // With no layers, no grade and no pass before AfterCamera, nothing would be seen but the
        // clear colour. A camera without passes qualifies too.
        bool plain = camera is { Layers: 0, Grade: null };
        foreach (var pass in camera.Passes)
            plain &= pass.Stage == RenderStage.AfterCamera;
        return plain;
    }

    void DrawScene(Vector2 pixels)
    {
        // The root turns a ratio of areas into one of sides: with MostPixels at 2073600, a window
        // of 3840 × 2160 gets 0.5, so 1920 × 1080. The lower clamp of 0.1 wins over MostPixels.
        float scale = Math.Min(RenderQuality.Scale, MathF.Sqrt(RenderQuality.MostPixels / (pixels.X * pixels.Y)));
        var size = Vector2.Round(pixels * Math.Clamp(scale, 0.1f, 2));
        RenderTarget.Reuse(ref scene, (int)size.X, (int)size.Y, TextureFormat.RgbaHalf, depth: true, RenderQuality.Samples);
        (frame.Scene, frame.Picture) = (scene!, scene!);
        frame.DropIdle();

        // Comes before lighting, shadows and occlusion, which all read the gathered list.
        list.Gather(camera, camera.View * frame.Projection);
        Lighting.Publish(list);
        RunPasses(RenderStage.BeforeShadows);
        using (FrameCost.Time(FramePart.Shadows))
            ShadowMaps.Prepare(list, camera.DrawsShadows);
        if (camera is { DrawsShadows: true, Occlusion: > 0 } && RenderQuality.AmbientOcclusion)
            occlusion.Measure(list, frame.Scene, camera.View, frame.Projection, camera.Occlusion);
        else
            Occlusion.TurnOff();

        if (camera.ExposesLong)
            exposure.Watch(list, camera.View * frame.Projection, pixels);
        else
            exposure.Forget();
        // Once the exposure is complete the scene isn't drawn at all, and the picture comes from
        // Take below. Watch or Forget has to run first, as they bring the exposure up to date with
        // this frame.
        if (!exposure.IsComplete)
            DrawSeen();
        frame.IsSmooth = exposure.Holds;
        // Scene changes along with Picture, so that the later passes draw onto the exposure's
        // result. The next DrawScene sets both back to the scene target.
        if (exposure.Holds)
            frame.Picture = frame.Scene = exposure.Take(frame.Scene, pixels);
        RunPasses(RenderStage.AfterTransparent);
        RunPasses(RenderStage.BeforePost);
    }

    void DrawSeen()
    {
        var projection = frame.Projection;
        // The exposure's projection holds only while the scene is drawn. The finally block puts
        // the plain one back even if drawing throws, since later passes aim with it.
        frame.Projection = exposure.Aim(projection, frame.Scene, frame.OutputRect);
        Gpu.OnlyShare = exposure.MissingIn(frame.Scene);
        try
        {
            Aim(frame.Scene);
            Gpu.Clear(Background);
            RunPasses(RenderStage.BeforeOpaque);
            // Aimed again because a pass may have left another target or view behind.
            Aim(frame.Scene);
            list.DrawSeen();
        }
        finally
        {
            (Gpu.OnlyShare, frame.Projection) = (null, projection);
        }
    }

    void Finish()
    {
        // The picture is already in place if a pass has made the output itself the picture.
        if (frame.Picture == frame.Output)
            return;
        if (camera.Grade is not { } grade)
        {
            AimAtOutput();
            Gpu.Copy(frame.Picture);
            return;
        }
        grading.Set("_Src", frame.MergeSamples());
        grading.Set("_Grade", new Vector3(grade.Exposure, grade.Contrast, grade.Saturation));
        AimAtOutput();
        Gpu.Fill(grading);
    }

    void AimAtOutput()
    {
        Gpu.SetTarget(frame.Output);
        Gpu.Viewport = frame.OutputRect;
    }

    void RunPasses(RenderStage stage)
    {
        for (int i = 0; i < camera.Passes.Count; i++)
        {
            if (camera.Passes[i].Stage != stage)
                continue;
            // Done anew for each pass, so that none depends on the target or view that the one
            // before it left.
            Aim(stage == RenderStage.AfterCamera ? frame.Output : frame.Scene);
            Display.Guarded(camera.Passes[i].Draw, frame);
        }
    }

    void Aim(RenderTarget target)
    {
        Gpu.SetTarget(target);
        Gpu.SetView(camera.View, frame.Projection);
    }
}
