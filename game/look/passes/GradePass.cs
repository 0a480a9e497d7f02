namespace Velmora.Look;

/// <summary>The last of the look's passes: bloom, the mask of the stickers, and the one draw that turns light into the picture.</summary>
public sealed class GradePass(LookFeature look)
{
    /// <summary>The pass with which a sticker's material writes its cover into the red channel.</summary>
    public const string StickerPass = "StickerMask";

    const float CheapBloomK = 0.27f;

    readonly Bloom bloom = new(look);
    readonly ShaderValues inputs = new();

    public void Draw(CameraFrame frame)
    {
        if (LookPost.ProbeNoGrade)
            return;
        var scene = (RenderTarget)frame.MergeSamples();
        LookFeature.Done("Samples merged");
        Vector2 size = LookFeature.SizeOf(scene), wanted = frame.OutputRect.Size;
        DrawBloom(scene);
        DrawStickerMask(frame);

        bool upscales = (LookPost.UpscaleInGrade || LookPost.ProbeUpscaleInGrade) && wanted.X > size.X + 2;
        SetInputs(scene, !frame.IsSmooth, upscales ? LookPost.UpscaledSharp : LookPost.DrawnSharp, wanted.X / Math.Max(wanted.Y, 1));
        // Only a picture that is still to be enlarged needs a stop on the way.
        bool final = upscales || size.X >= wanted.X;
        var graded = final ? frame.Output : look.Make(size, "Look graded", LookPost.LdrGrade ? TextureFormat.Srgb : TextureFormat.RgbaHalf);
        Gpu.SetTarget(graded);
        if (final)
            Gpu.Viewport = frame.OutputRect;
        Gpu.Fill(look.Mat, (int)LookPass.Grade, inputs);
        frame.Picture = graded;
        LookFeature.Done("Look grade");
    }

    void DrawBloom(RenderTarget scene)
    {
        (Texture? wide, Texture? tight) = (null, null);
        bloom.Fade(LookPost.BloomActive);
        if (bloom.Share > 0 && LookPost.CheapBloom)
            (wide, tight) = bloom.DrawCheap(scene);
        else if (bloom.Share > 0)
            bloom.DrawFull(scene);
        inputs.Set("_BloomTex", wide);
        inputs.Set("_BloomTight", tight);
        inputs.Set("_BloomK", wide is null ? 0 : CheapBloomK * bloom.Share);
        inputs.Set("_BloomTightK", tight is null ? 0 : bloom.TightW * CheapBloomK * bloom.Share);
    }

    void DrawStickerMask(CameraFrame frame)
    {
        RenderTarget? mask = null;
        LookPost.Stickers.RemoveAll(static sticker => !sticker.Exists());
        if (LookPost.Stickers.Exists(static sticker => sticker.Active))
        {
            mask = look.Make(LookFeature.SizeOf(frame.Scene), "Sticker mask", TextureFormat.Rgba8, depth: true);
            // One on the far side of the device must leave no trace on this one.
            Gpu.CopyDepth(frame.Scene, mask);
            Gpu.SetTarget(mask);
            Gpu.Clear(Colour.Clear, depth: false);
            foreach (var sticker in LookPost.Stickers)
            {
                if (sticker.Active)
                    sticker.Draw(StickerPass);
            }
            LookFeature.Done("Sticker mask");
        }
        inputs.Set("_StkMask", mask);
        inputs.Set("_StkOn", mask is null ? 0 : 1);
    }

    void SetInputs(Texture scene, bool isJagged, float sharp, float aspect)
    {
        inputs.Set(LookFeature.SrcId, scene);
        inputs.Set(LookFeature.TexSizeId, LookFeature.TexSize(LookFeature.SizeOf(scene)));
        // Keywords, since a software driver pays for a branch that isn't taken.
        inputs.SetKeyword("_SMOOTH_EDGES", isJagged && LookPost.Fxaa && !LookPost.ProbeNoFxaa);
        inputs.SetKeyword("_SHARPEN", sharp != 0);
        inputs.Set("_Sharp", sharp);
        inputs.Set("_Grain", LookPost.NoGrain ? 0 : 1);
        inputs.Set("_Key", LookPost.KeyOn ? LookPost.KeyColor.WithAlpha(1).Rgba : Vector4.Zero);
        inputs.Set("_Tone", new Vector2(Grade.UsualContrast, Grade.UsualSaturation));
        inputs.Set("_Exposure", LookPost.Exposure * (1 + LookPost.Kick));
        inputs.Set("_Aspect", aspect);
        inputs.Set("_Amount", LookPost.Amount);
        inputs.Set("_Warm", LookPost.Warm);
        inputs.Set("_Low", LookPost.Low);
        inputs.Set("_Time2", LookPost.Time % 100);
    }
}
