using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// Drawing by hand, on the main thread: choose a target, set the view, draw meshes with materials. What draws every frame does so
/// from a hook of <see cref="Display"/> or a camera's pass, because only frames that are seen call those.
/// </summary>
public static unsafe partial class Gpu
{
    const int TrianglesHeldBack = 25_000;

    static readonly PropertyId ViewId = "uView", ProjectionId = "uProjection", ViewProjectionId = "uViewProjection";
    static readonly PropertyId CameraPositionId = "uCameraPosition", ViewportId = "uViewportRect", TimeId = "uTime";
    static readonly PropertyId SourceId = "_Src", HowId = "_How";

    static Material? copying, toWindow;
    static ShaderProgram? lastProgram;
    static int targetLayer, heldBack;

    public static RenderTarget? Target { get; private set; }

    /// <summary>Pixels of the target, from the bottom left, that the view is spread over; nothing outside is touched.</summary>
    public static Rect Viewport { get; set; }

    /// <summary>Pixels of the target, from the bottom left, outside which nothing is drawn or cleared.</summary>
    public static Rect? Scissor { get; set; }

    /// <summary>Needs a target with depth.</summary>
    public static Stencil? Stencil { get; set; }

    /// <summary>The only share of any target that is drawn and cleared.</summary>
    internal static Rect? OnlyShare { get; set; }

    /// <summary>Brings what is drawn nearer by its own slope over so many pixels, over a depth that comes from a coarser target.</summary>
    internal static float Nearer { get; set; }

    // Since the process began.
    public static long DrawCount { get; private set; }
    public static long TriangleCount { get; private set; }

    /// <summary>Draws that would look different at another moment.</summary>
    public static long TimedDraws { get; private set; }

    /// <summary>How often a draw had another shader than the one before.</summary>
    public static long ShaderChanges { get; private set; }

    [field: Lasts(As.Cache)] internal static Mesh WholeViewport => field ??= MakeWholeViewport();

    /// <summary>Draws go there from now on: over its whole area, without scissor or stencil.</summary>
    public static void SetTarget(RenderTarget target, int layer = 0)
    {
        (Target, targetLayer) = (target, layer);
        (Viewport, Scissor, Stencil) = (new Rect(0, 0, target.Width, target.Height), null, null);
    }

    /// <summary>Gives shaders uView, uProjection, uViewProjection and uCameraPosition; see <see cref="Projection"/>.</summary>
    public static void SetView(Matrix4x4 view, Matrix4x4 projection)
    {
        Shader.Globals.Set(ViewId, view);
        Shader.Globals.Set(ProjectionId, projection);
        Shader.Globals.Set(ViewProjectionId, view * projection);
        Shader.Globals.Set(CameraPositionId, view.Inverted.Translation);
        // A float is too coarse for days. All that swings by whole radians a second, or by tenths of a turn, is back where it was after 710 s.
        Shader.Globals.Set(TimeId, (float)(Clock.UnscaledTime % 710));
    }

    /// <param name="colour">In sRGB for a target that holds light; Rgba8, Rg8 and R8 get the numbers as they are.</param>
    /// <param name="depth">Whether depth and stencil are cleared too.</param>
    public static void Clear(Colour? colour, bool depth = true)
    {
        if (!Target.Exists() || !Start())
            return;
        BindTarget(Target.BufferToDraw(Gl, targetLayer));
        bool holdsLight = Target.Format is TextureFormat.Srgb or TextureFormat.RgbaHalf or TextureFormat.PackedHdr;
        var stored = (holdsLight ? colour?.Linear : colour) ?? default;
        Gl.ClearColor(stored.R, stored.G, stored.B, stored.A);
        Gl.ColorMask(true, true, true, true);
        Gl.DepthMask(true);
        var what = colour is null ? 0 : ClearBufferMask.ColorBufferBit;
        Gl.Clear(depth ? what | ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit : what);
    }

    /// <summary>All triangles of a mesh.</summary>
    public static void Draw(Mesh mesh, Material material, Matrix4x4 model, int pass = 0, ShaderValues? overrides = null) =>
        Draw(mesh, new Submesh(0, mesh.Indices.Length), material, model, pass, overrides);

    /// <summary>Any stretch of a mesh's indices.</summary>
    public static void Draw(Mesh mesh, Submesh stretch, Material material, Matrix4x4 model, int pass = 0, ShaderValues? overrides = null)
    {
        int count = Math.Min(stretch.Count, mesh.Indices.Length - stretch.First);
        if (count <= 0 || stretch.First < 0 || (uint)pass >= material.Shader.PassCount || !material.Alive || !Target.Exists() || !Start())
            return;
        ulong keywords = material.Keywords | Shader.Globals.Keywords | (overrides?.Keywords ?? 0) | material.LackedTextures(overrides);
        if (material.Shader.Variant(Gl, pass, keywords) is not { } program || !mesh.Bind(Gl))
            return;

        // Preparing a target disturbs the bound textures, and binding a texture may disturb the bound target: hence this order.
        uint buffer = Target.BufferToDraw(Gl, targetLayer);
        Shader.Globals.Set(ViewportId, new Vector4(Viewport.X, Viewport.Y, Viewport.Width, Viewport.Height));
        program.Use(Gl, material, overrides, model);
        BindTarget(buffer);
        ApplyStates(material.Shader.Source.Passes[pass], material, overrides, mirrored: model.GetDeterminant() < 0);
        Gl.DrawElements(GLEnum.Triangles, (uint)count, GLEnum.UnsignedInt, (void*)(stretch.First * sizeof(int)));
        DrawCount++;
        TriangleCount += count / 3;
        TimedDraws += program.ReadsTime ? 1 : 0;
        ShaderChanges += program == lastProgram ? 0 : 1;
        lastProgram = program;
        HandOver(count / 3);
    }

    /// <summary>One triangle over the whole viewport, for a shader that includes "include/viewport.glsl".</summary>
    public static void Fill(Material material, int pass = 0, ShaderValues? overrides = null) =>
        Draw(WholeViewport, material, Matrix4x4.Identity, pass, overrides);

    /// <summary>Spreads a texture over the viewport, replacing what is there.</summary>
    /// <param name="holdsSrgb">The source is of a linear format but its numbers are sRGB, as those of the vector canvas are.</param>
    public static void Copy(Texture source, bool upsideDown = false, bool holdsSrgb = false)
    {
        copying ??= new Material("Hidden/Copy");
        copying.Set(SourceId, source);
        copying.Set(HowId, new Vector2(upsideDown ? 1 : 0, holdsSrgb ? 1 : 0));
        Fill(copying);
    }

    /// <summary>Spreads the depth of a target over another, such as a depth target that a shader can read.</summary>
    public static void CopyDepth(RenderTarget from, RenderTarget to)
    {
        if (!from.Alive || !to.Alive || !Start())
            return;
        uint source = from.BufferToDraw(Gl), goal = to.BufferToDraw(Gl);
        Blit(source, goal, (from.Width, from.Height), (to.Width, to.Height), ClearBufferMask.DepthBufferBit);
    }

    /// <summary>A software driver sorts triangles on this thread; its others, which fill them, rest until handed some.</summary>
    static void HandOver(int triangles)
    {
        if (!IsSoftware || (heldBack += triangles) < TrianglesHeldBack)
            return;
        heldBack = 0;
        Gl.Flush();
    }

    static Mesh MakeWholeViewport()
    {
        var triangle = new Mesh("Whole viewport");
        triangle.SetPositions([new(-1, -1, 0), new(-1, 3, 0), new(3, -1, 0)]);
        triangle.SetIndices([0, 1, 2]);
        return triangle;
    }
}
