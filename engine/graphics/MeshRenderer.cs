namespace Engine;

public enum ShadowCasting { Off, On, ShadowsOnly }

/// <summary>
/// Shows a mesh at its node. Material i draws submesh i, and further materials draw the last submesh again. Meshes and materials are
/// shared, never copied behind the caller's back; what should differ for this renderer alone goes into <see cref="Overrides"/>.
/// </summary>
public sealed class MeshRenderer : Component
{
    Material?[] materials = [];

    public MeshRenderer() { }

    public MeshRenderer(Mesh? mesh, params Material?[] materials) => (Mesh, Materials) = (mesh, materials);

    /// <summary>Null once destroyed.</summary>
    public Mesh? Mesh
    {
        get => field.IfAlive();
        set;
    }

    /// <summary>The list itself: writing to a slot changes the renderer. A slot whose material was destroyed reads as null.</summary>
    public Material?[] Materials
    {
        get
        {
            foreach (ref var material in materials.AsSpan())
                material = material.IfAlive();
            return materials;
        }
        set => materials = [.. value];
    }

    /// <summary>The first slot.</summary>
    public Material? Material
    {
        get => materials.Length > 0 ? materials[0].IfAlive() : null;
        set
        {
            if (materials.Length == 0)
                materials = new Material?[1];
            materials[0] = value;
        }
    }

    /// <summary>Hides it without touching <see cref="Component.Enabled"/>, which somebody else may own.</summary>
    public bool ForcedOff { get; set; }

    public ShadowCasting Shadows { get; set; } = ShadowCasting.On;

    /// <summary>How deep the shadows are that fall on it, 0 to 1.</summary>
    public float ShadowDepth { get; set; } = 1;

    public bool ReceivesShadows
    {
        get => ShadowDepth > 0;
        set => ShadowDepth = value ? 1 : 0;
    }

    /// <summary>Values that hold for this renderer, whatever its materials say.</summary>
    public ShaderValues Overrides => OwnValues ??= new ShaderValues();

    /// <summary>The box in the world round the mesh's own box; without a mesh, a point at the node.</summary>
    public Bounds Bounds => (Mesh?.Bounds ?? default).Transformed(Node.LocalToWorld);

    /// <summary>The last frame in which it lay in a drawing camera's view.</summary>
    public int SeenInFrame { get; internal set; } = -1;

    /// <summary>From its mesh to where the last camera's lights took it to be; see <see cref="Room.HeldHeight"/>.</summary>
    public Matrix4x4 LocalToLit => IsLowered ? Node.LocalToWorld * WorldToLit : Node.LocalToWorld;

    /// <summary>Raised when its picture is another, of which the old one may leave no trace: it is then seen as if it had moved.</summary>
    public int Pictures { get; set; }

    /// <summary>A point p is lit at p + p * w + xyz.</summary>
    internal Vector4 Lowering { get; set; }

    /// <summary>It is held up, and lit as if it were further along the line of sight.</summary>
    public bool IsLowered => Lowering.W != 0;

    internal Matrix4x4 WorldToLit => Matrix4x4.CreateScale(1 + Lowering.W) * Matrix4x4.CreateTranslation(Lowering.AsVector3());

    internal ShaderValues? OwnValues { get; private set; }

    /// <summary>Draws all slots with a pass of their own materials, for a feature's pass; those that lack it are left out.</summary>
    public void Draw(string pass)
    {
        for (int slot = 0; slot < materials.Length; slot++)
        {
            if (materials[slot] is { } material && material.IsPassOn(pass))
                DrawSlot(slot, material, material.Shader.FindPass(pass));
        }
    }

    /// <summary>Draws it once more, lit as the camera that is drawing has lit it, for a pass that must have it on top.</summary>
    public void DrawAgain()
    {
        Gpu.Nearer = 2;
        for (int slot = 0; slot < materials.Length; slot++)
        {
            if (materials[slot].IfAlive() is { } material)
                DrawList.DrawLit(this, slot, material);
        }
        Gpu.Nearer = 0;
        DrawList.LightAs(null);
    }

    /// <summary>Draws the whole mesh with another material, as a mask or an outline does.</summary>
    public void Draw(Material material, int pass = 0)
    {
        if (Alive && Mesh is { } mesh)
            Gpu.Draw(mesh, material, Node.LocalToWorld, pass, OwnValues);
    }

    internal void DrawSlot(int slot, Material material, int pass, bool whereLit = false, ShaderValues? instead = null)
    {
        if (!Alive || Mesh is not { SubmeshCount: > 0 } mesh)
            return;
        var stretch = mesh.SubmeshAt(Math.Min(slot, mesh.SubmeshCount - 1));
        Gpu.Draw(mesh, stretch, material, whereLit ? LocalToLit : Node.LocalToWorld, pass, instead ?? OwnValues);
    }

    protected override void OnCopied()
    {
        materials = [.. materials];
        var original = OwnValues;
        OwnValues = null;
        if (original is not null)
            Overrides.CopyFrom(original);
    }
}
