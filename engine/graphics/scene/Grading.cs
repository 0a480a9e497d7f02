/*
 * Finishes a frame in one chain of full-screen fills. Draw first brings the picture to one sample
 * a pixel, then makes a tight glow from it and a wide one from the tight, and at last combines
 * them with the grade's numbers and the haze in the camera's part of the output. The targets
 * between the steps are fields, reused from frame to frame until Release destroys them.
 */
namespace Engine;

/// <summary>Turns a camera's light into its finished picture, as its <see cref="Grade"/> says.</summary>
sealed class Grading
{
    /// <summary>
    /// Indices handed to Gpu.Fill, so they must follow the order of the passes in Hidden/Bloom.
    /// </summary>
    const int BrightPass = 0, ShrinkPass = 1, BlurPass = 2;

    // The glow is made at fixed heights, so that it is equally wide in a window of any size.
    const int TightHeight = 422, WideHeight = 105;

    readonly Material merge = new("Hidden/MergeSamples"), bloom = new("Hidden/Bloom"), finish = new("Hidden/Grade");
    RenderTarget? merged, tight, tightSpare, wide, wideSpare;

    public void Draw(CameraFrame frame, Grade grade, Matrix4x4 view, Matrix4x4 projection)
    {
        Texture picture = Merged(frame.Picture);
        bool blooms = RenderQuality.Bloom && grade.Bloom > 0;
        if (blooms)
        {
            bloom.Set("_Exposure", grade.Exposure);
            Glow(BrightPass, picture, Math.Min(TightHeight, picture.Height), ref tight, ref tightSpare);
            // At most half the tight one's height. A picture 1080 high gives 422 and 105; one 200
            // high gives 200 and 100.
            Glow(ShrinkPass, tight!, Math.Min(WideHeight, tight!.Height / 2), ref wide, ref wideSpare);
        }

        finish.Set("_Src", picture);
        // Without bloom the slots get null, so they don't keep an earlier frame's glow.
        finish.Set("_TightBloom", blooms ? tight : null);
        finish.Set("_WideBloom", blooms ? wide : null);
        finish.Set("_Exposure", grade.Exposure);
        finish.Set("_Bloom", grade.Bloom);
        finish.Set("_Contrast", grade.Contrast);
        finish.Set("_Saturation", grade.Saturation);
        finish.Set("_Vignette", grade.Vignette);
        finish.Set("_SunShafts", grade.SunShafts);
        PlaceHaze(grade, view, projection);
        Gpu.SetTarget(frame.Output);
        Gpu.Viewport = frame.OutputRect;
        Gpu.Fill(finish);
    }

    public void Release()
    {
        foreach (RenderTarget? target in (RenderTarget?[])[merged, tight, tightSpare, wide, wideSpare])
            target?.Destroy();
    }

    Texture Merged(Texture picture)
    {
        int samples = Math.Min((picture as RenderTarget)?.Samples ?? 1, Gpu.MostSamples);
        if (samples <= 1)
            return picture;
        merge.Set("_Samples", picture);
        merge.Set("_Count", samples);
        Gpu.SetTarget(RenderTarget.Reuse(ref merged, picture.Width, picture.Height, TextureFormat.RgbaHalf));
        Gpu.Fill(merge);
        return merged!;
    }

    /// <summary>
    /// Projects the haze's centre and radius to shares of the picture. At or behind the eye, where
    /// W isn't positive, the division means nothing, and zeros are sent instead.
    /// </summary>
    void PlaceHaze(Grade grade, Matrix4x4 view, Matrix4x4 projection)
    {
        Vector4 clip = Vector4.Transform(grade.HazeAt, view * projection);
        bool shows = clip.W > 0 && grade.HazeRadius > 0;
        // From -1..1 to 0..1: x = 2 with W = 4 gives 0.75.
        Vector2 middle = clip.AsVector2() / clip.W / 2 + new Vector2(0.5f);
        // With M11 = 1.5, a radius of 2 and W = 6 this is 0.25 across; its inverse, 4, is what the
        // shader gets.
        Vector2 radii = new Vector2(projection.M11, projection.M22) * grade.HazeRadius / clip.W / 2;
        finish.Set("_HazeColour", shows ? grade.Haze.Rgb * grade.Haze.A : default);
        finish.Set("_HazeEllipse", shows ? new Vector4(middle, 1 / radii.X, 1 / radii.Y) : default);
    }

    void Glow(int pass, Texture source, int height, ref RenderTarget? glow, ref RenderTarget? spare)
    {
        // Multiplies before dividing, as these are integers: 422 * 1920 / 1080 = 750.
        int width = height * source.Width / source.Height;
        Run(pass, source, RenderTarget.Reuse(ref glow, width, height, TextureFormat.PackedHdr), Vector2.Zero);
        // Blurs along x into the spare, then along y back into the glow, because a target can't be
        // read while it is drawn to. The step is one texel.
        Run(BlurPass, glow!, RenderTarget.Reuse(ref spare, width, height, TextureFormat.PackedHdr), new Vector2(1f / glow!.Width, 0));
        Run(BlurPass, spare!, glow, new Vector2(0, 1f / glow.Height));
    }

    void Run(int pass, Texture from, RenderTarget to, Vector2 step)
    {
        bloom.Set("_Src", from);
        bloom.Set("_Step", step);
        Gpu.SetTarget(to);
        Gpu.Fill(bloom, pass);
    }
}
