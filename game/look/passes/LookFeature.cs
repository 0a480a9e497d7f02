namespace Velmora.Look;

/// <summary>The look's passes on one camera, in their order, and what they share: the material and the targets between them.</summary>
public sealed class LookFeature : IDisposable
{
    public const string ShaderName = "Hidden/Velmora/LookPost";

    public static readonly PropertyId SrcId = "_Src", TexSizeId = "_TexSize", DirId = "_Dir", CoeffsId = "_Coeffs";
    public static readonly PropertyId P0 = "_Param0", P1 = "_Param1", C0 = "_Color0", C1 = "_Color1";
    public static readonly PropertyId[] TexIds = ["_Tex1", "_Tex2", "_Tex3", "_Tex4", "_Tex5"];

    readonly Camera camera;
    readonly Grade? ownGrade;
    readonly Dictionary<string, RenderTarget> targets = [];
    readonly ShaderValues inputs = new();
    readonly PlanarShadows.Pass planarPass;
    readonly (RenderStage Stage, Action<CameraFrame> Draw)[] stages;

    static LookFeature() => App.Stopped += () => Drawn = null;

    LookFeature(Camera camera, Shader shader)
    {
        (this.camera, ownGrade, Mat) = (camera, camera.Grade, new Material(shader));
        planarPass = new PlanarShadows.Pass(Mat);
        stages =
        [
            (RenderStage.BeforeShadows, BeforeShadows),
            (RenderStage.BeforeOpaque, BeforeOpaque),
            (RenderStage.AfterTransparent, new OutlineFxPass(this).Draw),
            (RenderStage.BeforePost, new GradePass(this).Draw),
        ];
        camera.Grade = null;
        foreach (var (stage, draw) in stages)
            camera.AddPass(stage, draw);
    }

    /// <summary>Hears the name of each step of a picture when it has been drawn; for measuring.</summary>
    public static event Action<string>? Drawn;

    public Material Mat { get; }

    /// <summary>While set, <see cref="Full"/> draws only this share of its target.</summary>
    public Rect? Region { get; set; }

    /// <summary>Null without the look's shader; the camera then stays as it is.</summary>
    public static LookFeature? Create(Camera camera) => Shader.Find(ShaderName) is { } shader ? new LookFeature(camera, shader) : null;

    public static Vector2 SizeOf(Texture texture) => new(texture.Width, texture.Height);

    public static Vector2 Halved(Vector2 size) => Vector2.Max(Vector2.Round(size / 2), Vector2.One);

    public static Vector4 TexSize(Vector2 size) => new(size, 1 / Math.Max(size.X, 1), 1 / Math.Max(size.Y, 1));

    /// <summary>
    /// The target of that name, which is kept while frames ask for it; its content is whatever was last drawn there, or nothing.
    /// </summary>
    public RenderTarget Make(Vector2 size, string name, TextureFormat format, bool depth = false)
    {
        var kept = targets.GetValueOrDefault(name);
        var target = targets[name] = RenderTarget.Reuse(ref kept, (int)size.X, (int)size.Y, format, depth);
        target.Name = name;
        return target;
    }

    /// <summary>One pass of the look's shader over a whole target, which it gives back.</summary>
    public RenderTarget Full(
        string name, LookPass pass, RenderTarget dst, Texture? src, Vector2 srcSize, Vector2 dir = default, float p0 = 0, float p1 = 0,
        Colour c0 = default, Colour c1 = default, ReadOnlySpan<float> coeffs = default, ReadOnlySpan<Texture> tex = default)
    {
        inputs.Set(SrcId, src);
        for (int i = 0; i < TexIds.Length; i++)
            inputs.Set(TexIds[i], i < tex.Length ? tex[i] : null);
        inputs.Set(TexSizeId, TexSize(srcSize));
        inputs.Set(DirId, dir);
        inputs.Set(P0, p0);
        inputs.Set(P1, p1);
        inputs.Set(C0, c0);
        inputs.Set(C1, c1);
        if (!coeffs.IsEmpty)
            inputs.Set(CoeffsId, coeffs);

        Gpu.SetTarget(dst);
        if (Region is { } share)
            Gpu.Scissor = share.Scaled(SizeOf(dst));
        Gpu.Fill(Mat, (int)pass, inputs);
        Done(name);
        return dst;
    }

    public void Dispose()
    {
        foreach (var (_, draw) in stages)
            camera.RemovePass(draw);
        camera.Grade = ownGrade;
        foreach (var target in targets.Values)
            target.Destroy();
        planarPass.Dispose();
        Mat.Destroy();
    }

    internal static void Done(string name) => Drawn?.Invoke(name);

    void BeforeShadows(CameraFrame frame)
    {
        DropIdle();
        camera.Occlusion = LookPost.AoOn ? LookPost.AoBlend / LookPost.UsualAoBlend : 0;
        camera.ExposesLong = LookPost.LongExposure && !LookPost.KeyOn;
        PlanarShadows.Sync();
        if (LookPost.PlanarShadows && camera.DrawsShadows)
            planarPass.Draw(camera);
    }

    /// <summary>An outline, a sticker or a photo needs targets as large as the window or larger, and most of a job has none of these.</summary>
    void DropIdle()
    {
        foreach (var (name, target) in targets)
        {
            if (!target.IsIdle)
                continue;
            target.Destroy();
            targets.Remove(name);
        }
    }

    static void BeforeOpaque(CameraFrame frame)
    {
        Done("Depth maps and occlusion");
        if (LookPost.KeyOn)
        {
            Gpu.Clear(LookPost.KeyColor.WithAlpha(0), depth: false);
            Done("Look key clear");
        }
        if (LookPost.DepthFirst && !LookPost.ProbeNoDepthFirst)
        {
            frame.DrawDepthFirst();
            Done("Look depth first");
        }
    }
}
