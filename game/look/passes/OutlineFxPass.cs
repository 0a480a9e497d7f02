namespace Velmora.Look;

/// <summary>Draws over the finished scene: the outline of issues, that of the hint, and then the effects.</summary>
public sealed class OutlineFxPass(LookFeature look)
{
    /// <summary>Pixels round the outlined things that line and glow can reach.</summary>
    const float Reach = 28;

    const float GlowRadius = 4;

    public static readonly Style Issue = new("issue", Hex(0xFF8A3D), Colour.Black, strength: 4, thickness: 1.2f, glow: 0, pulse: 2);
    public static readonly Style Hint = new("hint", Hex(0xFFD23F), Hex(0xB08A10), strength: 6, thickness: 1.6f, glow: 0.25f, pulse: 0);

    /// <summary>The line's colours, in linear light, where its thing is in view and where it is hidden; black draws none.</summary>
    public sealed record Style(string tag, Colour visible, Colour hidden, float strength, float thickness, float glow, float pulse)
    {
        public string MaskName { get; } = "Outline mask " + tag;
        public string OverlayName { get; } = "Outline overlay " + tag;

        /// <summary>Its brightness at this moment.</summary>
        public float Beat => pulse > 0 ? 0.625f + MathF.Cos(LookPost.Time * 10 / pulse) * 0.375f : 1;
    }

    static TextureFormat Format => LookPost.LdrGrade ? TextureFormat.Rgba8 : TextureFormat.RgbaHalf;

    public static Colour Hex(int rgb) => Colour.Hex(rgb).Linear;

    public void Draw(CameraFrame frame)
    {
        LookFeature.Done("Scene");
        if (!LookPost.ProbeNoOutlines)
        {
            Texture? depth = null;
            Outline(frame, Outlines.Issue, Issue, gain: 1, share: 1, ref depth);
            Outline(frame, Outlines.Hint, Hint, Maths.Clamp01(Outlines.HintGain), Outlines.HintShare, ref depth);
        }
        if (!WorldFx.Sparkling)
            return;
        Texture? before = null;
        if (frame.IsSmooth && WorldFx.Over.Count > 0)
        {
            var copy = look.Make(LookFeature.SizeOf(frame.Scene), "Before the effects", TextureFormat.RgbaHalf);
            Gpu.SetTarget(copy);
            Gpu.Copy(frame.Scene);
            before = copy;
        }
        Gpu.SetTarget(frame.Scene);
        WorldFx.DrawOn(frame.Camera, before);
        LookFeature.Done("Look FX");
    }

    static bool Shows(MeshRenderer renderer) => renderer is { Active: true, ForcedOff: false, Mesh: not null };

    /// <summary>The share of the picture that the outline can touch, which is all that gets drawn; null when nothing shows.</summary>
    static Rect? RegionOf(List<MeshRenderer> set, CameraFrame frame)
    {
        var box = Bounds.Empty;
        foreach (var renderer in set)
            box = Shows(renderer) ? box.With(renderer.Bounds) : box;
        if (box.IsEmpty)
            return null;

        var toClip = frame.Camera.View * frame.Projection;
        Vector2 least = new(float.MaxValue), most = new(float.MinValue), margin = new Vector2(Reach) / LookFeature.SizeOf(frame.Scene);
        for (int corner = 0; corner < 8; corner++)
        {
            var clip = Vector4.Transform(box.Corner(corner), toClip);
            var share = clip.AsVector2() / Math.Max(clip.W, 0.01f) / 2 + new Vector2(0.5f);
            (least, most) = (Vector2.Min(least, share), Vector2.Max(most, share));
        }
        return Rect.FromCorners(least - margin, most + margin).Within(new Rect(0, 0, 1, 1));
    }

    void Outline(CameraFrame frame, List<MeshRenderer> set, Style style, float gain, float share, ref Texture? depth)
    {
        if (RegionOf(set, frame) is not { } region)
            return;
        // A scene that moves may be finer than the window, and one that stands still isn't: the line is as wide in both.
        Vector2 whole = Vector2.Min(LookFeature.SizeOf(frame.Scene), Vector2.Round(frame.OutputRect.Size)), half = LookFeature.Halved(whole);
        var mask = DrawMask(set, style, whole, depth ??= frame.CopyDepth());
        float brightness = style.Beat * gain;

        look.Region = region;
        var down = look.Full("Outline down", LookPass.OutlineDown, Cleared(half, "Outline down", Colour.White), mask, whole);
        var edge = look.Full("Outline edge", LookPass.OutlineEdge, Cleared(half, "Outline edge"), down, half,
            c0: style.visible * brightness, c1: style.hidden * brightness);
        var line = Blurred(edge, half, style.thickness, "Outline blur x", "Outline blur y");
        var glow = LookPost.Lite ? line : Blurred(line, LookFeature.Halved(half), GlowRadius, "Outline glow x", "Outline glow y");
        look.Full(style.OverlayName, LookPass.OutlineOverlay, frame.Scene, mask, whole,
            p0: style.strength, p1: LookPost.Lite ? 0 : style.glow, c0: Colour.White.WithAlpha(share), tex: [line, glow]);
        look.Region = null;
    }

    RenderTarget DrawMask(List<MeshRenderer> set, Style style, Vector2 size, Texture depth)
    {
        var mask = Cleared(size, "Outline mask", Colour.White);
        look.Mat.Set(LookFeature.SrcId, depth);
        look.Mat.Set(LookFeature.TexSizeId, LookFeature.TexSize(size));
        foreach (var renderer in set)
        {
            if (Shows(renderer))
                Gpu.Draw(renderer.Mesh!, look.Mat, renderer.Node.LocalToWorld, (int)LookPass.OutlineMask);
        }
        LookFeature.Done(style.MaskName);
        return mask;
    }

    RenderTarget Blurred(Texture source, Vector2 size, float radius, string across, string up)
    {
        var smeared = look.Full(across, LookPass.Blur, Cleared(size, across), source, size, Vector2.UnitX, radius);
        return look.Full(up, LookPass.Blur, Cleared(size, up), smeared, size, Vector2.UnitY, radius);
    }

    /// <summary>The blurs read a little beyond the region, where an earlier frame may have drawn.</summary>
    RenderTarget Cleared(Vector2 size, string name, Colour colour = default)
    {
        var target = look.Make(size, name, Format);
        Gpu.SetTarget(target);
        Gpu.Clear(colour, depth: false);
        return target;
    }
}
