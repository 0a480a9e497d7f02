using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// A texture that is drawn into. Its picture lives on the card alone: <see cref="Read"/> fetches it. Several samples are merged, and
/// mips remade, by themselves when the picture is next used.
/// </summary>
public sealed unsafe class RenderTarget : Texture
{
    /// <summary>So long after it was last asked for, nobody needs it for the next picture.</summary>
    const int FramesTillIdle = 120;

    readonly List<GlObject> owned = [];
    readonly RenderTarget? over;
    uint plainBuffer, sampledBuffer, sampledTexture, depthBuffer;
    int attachedLayer, askedForIn;
    bool needsMerging;

    /// <param name="depth">Whether it has a depth and a stencil buffer.</param>
    public RenderTarget(
        int width, int height, TextureFormat format = TextureFormat.Srgb, bool depth = true, int samples = 1, bool mips = false)
        : base(width, height, format, mips)
    {
        HasDepth = depth || format == TextureFormat.Depth;
        Samples = format == TextureFormat.Depth ? 1 : Math.Max(samples, 1);
        Wrap = TextureWrap.Clamp;
        if (format == TextureFormat.Depth)
            Filter = TextureFilter.Point;
    }

    /// <summary>An array or a volume, drawn into one layer at a time.</summary>
    public RenderTarget(TextureShape shape, int width, int height, int layers, TextureFormat format, bool mips = false)
        : base(shape, width, height, layers, format, mips) => Wrap = TextureWrap.Clamp;

    /// <summary>For a shader with several outputs: a draw fills all layers at once, over another target's depth.</summary>
    internal RenderTarget(RenderTarget over, int outputs, TextureFormat format)
        : this(TextureShape.Array, over.Width, over.Height, outputs, format) => this.over = over;

    public bool HasDepth { get; }
    public int Samples { get; } = 1;

    /// <summary>Nobody has asked <see cref="Reuse"/> for it for a while.</summary>
    public bool IsIdle => Clock.Frame - askedForIn > FramesTillIdle;

    /// <summary>The target in <paramref name="kept"/> if it is of this kind; else that one is destroyed and a new one put there.</summary>
    public static RenderTarget Reuse(
        ref RenderTarget? kept, int width, int height, TextureFormat format, bool depth = false, int samples = 1)
    {
        var wanted = (Math.Max(width, 1), Math.Max(height, 1), format, depth || format == TextureFormat.Depth, Math.Max(samples, 1));
        if (!kept.Exists() || (kept.Width, kept.Height, kept.Format, kept.HasDepth, kept.Samples) != wanted)
        {
            kept?.Destroy();
            kept = new RenderTarget(width, height, format, depth, samples);
        }
        kept.askedForIn = Clock.Frame;
        return kept;
    }

    /// <summary>Waits for the card and returns the picture as a new, readable texture; all zeros where nothing can be drawn.</summary>
    public Texture Read(int layer = 0)
    {
        var format = Format switch
        {
            TextureFormat.PackedHdr => TextureFormat.RgbaHalf,
            TextureFormat.Depth => TextureFormat.RFloat,
            _ => Format,
        };
        var picture = new Texture(Width, Height, format) { Name = Name, Wrap = TextureWrap.Clamp, Premultiplied = Premultiplied };
        if (!Alive || !Gpu.Start())
            return picture;

        var gl = Gpu.Gl;
        gl.BindFramebuffer(GLEnum.ReadFramebuffer, BufferToRead(gl, layer));
        var (_, channels, type) = picture.CardFormat;
        fixed (byte* target = picture.Edit())
            gl.ReadPixels(0, 0, (uint)Width, (uint)Height, Format == TextureFormat.Depth ? GLEnum.DepthComponent : channels, type, target);
        return picture;
    }

    /// <summary>The frame buffer that draws go into.</summary>
    internal uint BufferToDraw(GL gl, int layer = 0)
    {
        Prepare(gl, layer);
        return sampledBuffer != 0 ? sampledBuffer : plainBuffer;
    }

    /// <summary>The frame buffer that holds the finished picture.</summary>
    internal uint BufferToRead(GL gl, int layer = 0)
    {
        Prepare(gl, layer);
        if (needsMerging)
            Gpu.Blit(sampledBuffer, plainBuffer, (Width, Height), (Width, Height), ClearBufferMask.ColorBufferBit);
        needsMerging = false;
        return plainBuffer;
    }

    internal void MarkDrawn()
    {
        needsMerging = sampledBuffer != 0;
        MipsAreStale = true;
        Changes++;
    }

    internal override void Bind(GL gl)
    {
        if (needsMerging || plainBuffer == 0)
            BufferToRead(gl);
        base.Bind(gl);
    }

    /// <summary>For a shader that merges the samples in its own way.</summary>
    internal void BindSamples(GL gl) => gl.BindTexture(GLEnum.Texture2DMultisample, sampledTexture);

    private protected override void Release()
    {
        base.Release();
        foreach (var part in owned)
            part.Free();
    }

    void Prepare(GL gl, int layer)
    {
        if (plainBuffer == 0)
            Create(gl);
        if (layer == attachedLayer)
            return;
        gl.BindFramebuffer(GLEnum.Framebuffer, plainBuffer);
        AttachTexture(gl, layer);
    }

    void Create(GL gl)
    {
        if (over is not null)
        {
            CreateOver(gl, over);
            return;
        }
        bool written = HasPixels;
        int samples = Math.Min(Samples, Gpu.MostSamples);
        BindStorage(gl);
        plainBuffer = Own(ObjectIdentifier.Framebuffer, gl.GenFramebuffer());
        gl.BindFramebuffer(GLEnum.Framebuffer, plainBuffer);
        for (int layer = Depth - 1; layer >= 0; layer--)
        {
            AttachTexture(gl, layer);
            Wipe(gl, colour: !written);
        }

        if (samples > 1)
        {
            sampledBuffer = Own(ObjectIdentifier.Framebuffer, gl.GenFramebuffer());
            gl.BindFramebuffer(GLEnum.Framebuffer, sampledBuffer);
            AttachSamples(gl, samples);
        }
        if (HasDepth && Format != TextureFormat.Depth)
            AttachDepth(gl, samples > 1 ? samples : 0);
        if (gl.CheckFramebufferStatus(GLEnum.Framebuffer) != GLEnum.FramebufferComplete)
            Log.Warn($"[graphics] the driver refuses to draw into {this}, {Width} x {Height} {Format}: it stays empty");
        Wipe(gl, colour: samples > 1);
    }

    /// <summary>Its layers stay as they are until drawn, and so take no memory where nothing ever is.</summary>
    void CreateOver(GL gl, RenderTarget owner)
    {
        owner.Prepare(gl, 0);
        BindStorage(gl);
        plainBuffer = Own(ObjectIdentifier.Framebuffer, gl.GenFramebuffer());
        gl.BindFramebuffer(GLEnum.Framebuffer, plainBuffer);
        Span<GLEnum> outputs = stackalloc GLEnum[Depth];
        for (int layer = 0; layer < Depth; layer++)
        {
            outputs[layer] = GLEnum.ColorAttachment0 + layer;
            gl.FramebufferTextureLayer(GLEnum.Framebuffer, outputs[layer], CardName, 0, layer);
        }
        gl.DrawBuffers(outputs);
        gl.FramebufferRenderbuffer(GLEnum.Framebuffer, GLEnum.DepthStencilAttachment, GLEnum.Renderbuffer, owner.depthBuffer);
    }

    /// <summary>A card's new memory holds whatever was there before.</summary>
    static void Wipe(GL gl, bool colour)
    {
        Gpu.AllowAllWrites();
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit | (colour ? ClearBufferMask.ColorBufferBit : 0));
    }

    void AttachTexture(GL gl, int layer)
    {
        attachedLayer = layer;
        if (Format == TextureFormat.Depth)
        {
            gl.FramebufferTexture2D(GLEnum.Framebuffer, GLEnum.DepthStencilAttachment, CardKind, CardName, 0);
            gl.DrawBuffer(GLEnum.None);
            gl.ReadBuffer(GLEnum.None);
        }
        else if (Shape == TextureShape.Flat)
        {
            gl.FramebufferTexture2D(GLEnum.Framebuffer, GLEnum.ColorAttachment0, CardKind, CardName, 0);
        }
        else
        {
            gl.FramebufferTextureLayer(GLEnum.Framebuffer, GLEnum.ColorAttachment0, CardName, 0, layer);
        }
    }

    void AttachSamples(GL gl, int samples)
    {
        sampledTexture = Own(ObjectIdentifier.Texture, gl.GenTexture());
        BindSamples(gl);
        gl.TexImage2DMultisample(GLEnum.Texture2DMultisample, (uint)samples, CardFormat.Stored, (uint)Width, (uint)Height, true);
        gl.FramebufferTexture2D(GLEnum.Framebuffer, GLEnum.ColorAttachment0, GLEnum.Texture2DMultisample, sampledTexture, 0);
    }

    void AttachDepth(GL gl, int samples)
    {
        depthBuffer = Own(ObjectIdentifier.Renderbuffer, gl.GenRenderbuffer());
        gl.BindRenderbuffer(GLEnum.Renderbuffer, depthBuffer);
        gl.RenderbufferStorageMultisample(GLEnum.Renderbuffer, (uint)samples, GLEnum.Depth24Stencil8, (uint)Width, (uint)Height);
        gl.FramebufferRenderbuffer(GLEnum.Framebuffer, GLEnum.DepthStencilAttachment, GLEnum.Renderbuffer, depthBuffer);
    }

    uint Own(ObjectIdentifier kind, uint name)
    {
        owned.Add(new GlObject(kind, name));
        return name;
    }
}
