using Silk.NET.OpenGL;

namespace Engine;

// The context, what it can do, and the translation of draw states into the driver's.
public static partial class Gpu
{
    const GLEnum DedicatedKilobytes = (GLEnum)0x9047;

    static readonly string[] SoftwareDrivers = ["llvmpipe", "softpipe", "Software", "Basic Render"];

    static bool triedOffScreen;

    /// <summary>What the driver calls itself; "" until something was drawn or a window is open.</summary>
    public static string Name { get; private set; } = "";

    /// <summary>The drawing interface and its version; "" as long as <see cref="Name"/> is.</summary>
    public static string Api { get; private set; } = "";

    /// <summary>The card's own memory; 0 where the driver doesn't tell.</summary>
    public static int MemoryMegabytes { get; private set; }

    /// <summary>The processor draws, for want of a card.</summary>
    public static bool IsSoftware { get; private set; }

    /// <summary>Buffers, textures and the like that the card holds; for finding leaks.</summary>
    public static int ObjectCount => GlObject.Count;

    internal static GlContext? Context { get; private set; }
    internal static GL Gl => Context!.Gl;
    internal static int MostSamples { get; private set; }
    internal static int HighestAnisotropy { get; private set; }
    internal static bool CanMirrorOnce { get; private set; }

    /// <summary>
    /// Whether anything can be drawn. Without a window, the first call opens an off-screen context, so that a run that takes no
    /// picture never pays for one.
    /// </summary>
    public static bool Start()
    {
        if (Context is null && !triedOffScreen)
        {
            triedOffScreen = true;
            if (GlContext.OffScreen() is { } context)
                Adopt(context);
            else
                Log.Warn($"[graphics] there is no OpenGL 4.1 ({GlContext.Failure}): nothing can be drawn");
        }
        DeleteFreed();
        return Context is not null;
    }

    /// <summary>Lets go of the card's copies of what is no longer there. A run that takes pictures seldom must not keep them until the next.</summary>
    internal static void DeleteFreed()
    {
        if (Context is not null)
            GlObject.DeleteFreed(Gl);
    }

    /// <summary>Only a software driver holds enough for a shader to be worth it.</summary>
    internal static void DropUnusedShaders()
    {
        if (Context is not null && IsSoftware)
            Shader.DropUnused(Gl);
    }

    /// <summary>Waits until the card has drawn all that it was given; for measuring.</summary>
    public static void Finish() => Context?.Gl.Finish();

    /// <summary>The first call that the driver has refused since the last asking, if any. It waits for the driver: for tests.</summary>
    public static string? TakeError() => Context?.Gl.GetError() is { } error and not GLEnum.NoError ? error.ToString() : null;

    internal static void Adopt(GlContext context)
    {
        Context = context;
        Name = Gl.GetStringS(GLEnum.Renderer);
        IsSoftware = SoftwareDrivers.Any(Name.Contains);
        Api = "OpenGL " + Gl.GetStringS(GLEnum.Version);
        MemoryMegabytes = Gl.IsExtensionPresent("NVX_gpu_memory_info") ? Gl.GetInteger(DedicatedKilobytes) / 1024 : 0;
        MostSamples = Math.Min(Gl.GetInteger(GLEnum.MaxSamples), Gl.GetInteger(GLEnum.MaxColorTextureSamples));
        // Where a flat face is seen edge-on, a software driver would read billions of texels for a single pixel.
        HighestAnisotropy = !IsSoftware && Gl.IsExtensionPresent("EXT_texture_filter_anisotropic") ? 16 : 1;
        CanMirrorOnce = Gl.IsExtensionPresent("ARB_texture_mirror_clamp_to_edge");
        Gl.PixelStore(GLEnum.UnpackAlignment, 1);
        Gl.PixelStore(GLEnum.PackAlignment, 1);
        Gl.Enable(GLEnum.FramebufferSrgb);
        Gl.Enable(GLEnum.DepthTest);
    }

    /// <summary>Undoes what the last draw may have left in the way of a copy or a clearing.</summary>
    internal static void AllowAllWrites()
    {
        Gl.Disable(GLEnum.ScissorTest);
        Gl.ColorMask(true, true, true, true);
        Gl.DepthMask(true);
    }

    internal static void Blit(uint from, uint to, (int Width, int Height) size, (int Width, int Height) newSize, ClearBufferMask what)
    {
        AllowAllWrites();
        Gl.BindFramebuffer(GLEnum.ReadFramebuffer, from);
        Gl.BindFramebuffer(GLEnum.DrawFramebuffer, to);
        Gl.BlitFramebuffer(0, 0, size.Width, size.Height, 0, 0, newSize.Width, newSize.Height, what, BlitFramebufferFilter.Nearest);
    }

    /// <summary>
    /// Shows a finished picture as a screenshot does. A shader writes the sRGB numbers: drivers disagree on whether a plain copy converts
    /// them, and refuse one when the player has forced smoothing on the window.
    /// </summary>
    internal static void CopyToWindow(RenderTarget picture)
    {
        toWindow ??= new Material("Hidden/ToWindow");
        toWindow.Set(SourceId, picture);
        (Target, Stencil) = (null, null);
        if (toWindow.Shader.Variant(Gl, 0, 0) is not { } program || !WholeViewport.Bind(Gl))
            return;
        program.Use(Gl, toWindow, null, Matrix4x4.Identity);
        ApplyStates(toWindow.Shader.Source.Passes[0], toWindow, null, mirrored: false);
        Gl.BindFramebuffer(GLEnum.Framebuffer, 0);
        // Beyond the picture, too: the window may have grown since.
        Gl.Viewport(0, 0, 2 * (uint)picture.Width, 2 * (uint)picture.Height);
        Gl.Disable(GLEnum.ScissorTest);
        Gl.Disable(GLEnum.FramebufferSrgb);
        Gl.DrawArrays(GLEnum.Triangles, 0, 3);
        Gl.Enable(GLEnum.FramebufferSrgb);
    }

    static void BindTarget(uint buffer)
    {
        Gl.BindFramebuffer(GLEnum.DrawFramebuffer, buffer);
        var (x, y, width, height) = WholePixels(Viewport);
        Gl.Viewport(x, y, width, height);
        var drawn = Scissor?.Within(Viewport) ?? Viewport;
        if (OnlyShare is { } only)
            drawn = drawn.Within(only.Scaled(new Vector2(Target!.Width, Target.Height)));
        (x, y, width, height) = WholePixels(drawn);
        Gl.Enable(GLEnum.ScissorTest);
        Gl.Scissor(x, y, width, height);
        Target!.MarkDrawn();
    }

    static void ApplyStates(ShaderPass pass, Material material, ShaderValues? overrides, bool mirrored)
    {
        float State(PropertyId id) => pass.Fixed.TryGet(id, out var value) || (overrides?.TryGet(id, out value) ?? false)
            ? value.Numbers.X
            : material.GetFloat(id);

        var blend = new Blend((BlendFactor)State(DrawState.SourceBlend), (BlendFactor)State(DrawState.TargetBlend));
        ApplyBlend(blend, (BlendOperation)State(DrawState.BlendOperation));

        var cull = (Cull)State(DrawState.Cull);
        Switch(GLEnum.CullFace, cull != Cull.Off);
        Gl.CullFace(cull == Cull.Front ? GLEnum.Front : GLEnum.Back);
        // In a left-handed world the front of a triangle is seen clockwise.
        Gl.FrontFace(mirrored ? GLEnum.Ccw : GLEnum.CW);

        Gl.DepthFunc(Driver((Comparison)State(DrawState.DepthTest)));
        Gl.DepthMask(State(DrawState.DepthWrite) != 0);
        float factor = State(DrawState.OffsetFactor) - Nearer, units = State(DrawState.OffsetUnits);
        Switch(GLEnum.PolygonOffsetFill, factor != 0 || units != 0);
        Gl.PolygonOffset(factor, units);

        var mask = (ColourMask)State(DrawState.ColourMask);
        bool Writes(ColourMask channel) => (mask & channel) != 0;
        Gl.ColorMask(Writes(ColourMask.Red), Writes(ColourMask.Green), Writes(ColourMask.Blue), Writes(ColourMask.Alpha));
        ApplyStencil();
    }

    static void ApplyBlend(Blend blend, BlendOperation operation)
    {
        Switch(GLEnum.Blend, blend != Blend.Opaque || operation != BlendOperation.Add);
        // Alpha is not multiplied by itself, so that what is drawn into a clear target comes out premultiplied.
        var ofAlpha = blend.Source == BlendFactor.SourceAlpha ? GLEnum.One : Driver(blend.Source);
        Gl.BlendFuncSeparate(Driver(blend.Source), Driver(blend.Target), ofAlpha, Driver(blend.Target));
        Gl.BlendEquation(operation switch
        {
            BlendOperation.Subtract => GLEnum.FuncSubtract,
            BlendOperation.ReverseSubtract => GLEnum.FuncReverseSubtract,
            BlendOperation.Min => GLEnum.Min,
            BlendOperation.Max => GLEnum.Max,
            _ => GLEnum.FuncAdd,
        });
    }

    static void ApplyStencil()
    {
        Switch(GLEnum.StencilTest, Stencil is not null);
        if (Stencil is not { } stencil)
            return;
        Gl.StencilFunc(Driver(stencil.Test), stencil.Reference, 0xFF);
        Gl.StencilOp(GLEnum.Keep, GLEnum.Keep, stencil.Change switch
        {
            StencilChange.Replace => GLEnum.Replace,
            StencilChange.Increment => GLEnum.Incr,
            StencilChange.Decrement => GLEnum.Decr,
            StencilChange.Zero => GLEnum.Zero,
            _ => GLEnum.Keep,
        });
    }

    static void Switch(GLEnum feature, bool on)
    {
        if (on)
            Gl.Enable(feature);
        else
            Gl.Disable(feature);
    }

    static GLEnum Driver(Comparison comparison) =>
        comparison is >= Comparison.Never and <= Comparison.Always ? GLEnum.Never + (comparison - Comparison.Never) : GLEnum.Always;

    static GLEnum Driver(BlendFactor factor) => factor switch
    {
        BlendFactor.Zero => GLEnum.Zero,
        BlendFactor.TargetColour => GLEnum.DstColor,
        BlendFactor.SourceColour => GLEnum.SrcColor,
        BlendFactor.OneMinusTargetColour => GLEnum.OneMinusDstColor,
        BlendFactor.SourceAlpha => GLEnum.SrcAlpha,
        BlendFactor.OneMinusSourceColour => GLEnum.OneMinusSrcColor,
        BlendFactor.TargetAlpha => GLEnum.DstAlpha,
        BlendFactor.OneMinusTargetAlpha => GLEnum.OneMinusDstAlpha,
        BlendFactor.OneMinusSourceAlpha => GLEnum.OneMinusSrcAlpha,
        _ => GLEnum.One,
    };

    static (int X, int Y, uint Width, uint Height) WholePixels(Rect rect)
    {
        int x = Maths.RoundHalfUp(rect.X), y = Maths.RoundHalfUp(rect.Y);
        return (x, y, (uint)Math.Max(Maths.RoundHalfUp(rect.XMax) - x, 0), (uint)Math.Max(Maths.RoundHalfUp(rect.YMax) - y, 0));
    }
}
