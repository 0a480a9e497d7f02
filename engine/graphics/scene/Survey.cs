namespace Engine;

/// <summary>
/// Lights each pixel once. A software driver runs a shader on 4 × 4 pixels for every triangle that touches them, so a finely modelled
/// thing is lit several times over. The survey notes with a cheap shader what each pixel shows of which thing; then every thing is lit
/// by one large triangle, which the stencil keeps to its pixels. A shader takes part that has both passes; one that has only the second
/// covers a surveyed thing, as dirt does.
/// </summary>
sealed class Survey
{
    public const string Pass = "Survey", LitPass = "SurveyLit";
    const int Layers = 2, MostThings = 255;

    static readonly PropertyId SurveyId = "uSurvey", ToWholeId = "uToWhole";

    readonly List<(MeshRenderer Renderer, int Slot, Material Material)> things = [];
    readonly HashSet<(int Renderer, int Slot)> taken = [];
    readonly Dictionary<(int Mesh, int Slot), int> numbers = [];
    RenderTarget? notes, scene;

    static bool IsWorthwhile => Gpu.IsSoftware && RenderQuality.Frugal && RenderQuality.Samples == 1;

    public bool Has(MeshRenderer renderer, int slot) => taken.Contains((renderer.Id, slot));

    public void Forget()
    {
        things.Clear();
        taken.Clear();
        numbers.Clear();
    }

    /// <summary>False if it can't be surveyed.</summary>
    public bool Add(MeshRenderer renderer, int slot, Material material)
    {
        if (!IsWorthwhile || things.Count == MostThings || material.Shader.FindPass(Pass) < 0)
            return false;
        things.Add((renderer, slot, material));
        taken.Add((renderer.Id, slot));
        numbers[(renderer.Mesh!.Id, slot)] = things.Count;
        return true;
    }

    public void Release() => notes?.Destroy();

    /// <summary>Draws the depth of all that was added, too.</summary>
    public void Draw(RenderTarget over)
    {
        if (things.Count == 0 || scene != over)
            Release();
        if (things.Count == 0)
            return;
        if (!notes.Exists())
            (notes, scene) = (new RenderTarget(over, Layers, TextureFormat.RgbaFloat), over);
        Gpu.SetTarget(notes);
        for (int i = 0; i < things.Count; i++)
        {
            var (renderer, slot, material) = things[i];
            Gpu.Stencil = new Stencil(Comparison.Always, i + 1, StencilChange.Replace);
            renderer.DrawSlot(slot, material, material.Shader.FindPass(Pass));
        }
        Gpu.SetTarget(over);
    }

    public void Light(in Matrix4x4 worldToClip, HiddenThings? hidden)
    {
        if (things.Count == 0)
            return;
        Shader.Globals.Set(SurveyId, notes);
        for (int i = 0; i < things.Count; i++)
        {
            if (hidden?.Has(things[i].Renderer) != true)
                Light(things[i], number: i + 1, worldToClip);
        }
    }

    /// <summary>
    /// For what is drawn after the survey: something solid in front of it takes its pixels out of it. A mark without a depth leaves them,
    /// and dirt may cover it.
    /// </summary>
    public Stencil? After(Material material) =>
        things.Count > 0 && material is { Queue: <= RenderQueue.LastOpaque, DepthWrite: true }
            ? new Stencil(Comparison.Always, 0, StencilChange.Replace) : null;

    /// <summary>Draws what covers a surveyed mesh exactly. False if this doesn't.</summary>
    public bool LightCover(MeshRenderer renderer, int slot, Material material, in Matrix4x4 worldToClip)
    {
        if (things.Count == 0 || material.Shader.FindPass(LitPass) < 0 || renderer.Mesh is not { } mesh
            || !numbers.TryGetValue((mesh.Id, slot), out int number))
            return false;
        var (under, _, ofThing) = things[number - 1];
        if (ofThing.Cull != material.Cull || under.Node.LocalToWorld != renderer.Node.LocalToWorld)
            return false;
        Light((renderer, slot, material), number, worldToClip);
        return true;
    }

    static void Light((MeshRenderer Renderer, int Slot, Material Material) thing, int number, in Matrix4x4 worldToClip)
    {
        var (renderer, _, material) = thing;
        DrawList.LightAs(renderer);
        Shader.Globals.Set(ToWholeId, renderer.Mesh!.ToWhole);
        Gpu.Scissor = AreaOf(renderer.Bounds, worldToClip);
        Gpu.Stencil = new Stencil(Comparison.Equal, number);
        Gpu.Draw(Gpu.WholeViewport, material, renderer.Node.LocalToWorld, material.Shader.FindPass(LitPass), renderer.OwnValues);
        (Gpu.Scissor, Gpu.Stencil) = (null, null);
    }

    /// <summary>The pixels of the target that a box may cover.</summary>
    static Rect AreaOf(Bounds bounds, in Matrix4x4 worldToClip)
    {
        var share = Projection.ShareOf(bounds, worldToClip);
        var size = Gpu.Viewport.Size;
        return Rect.FromCorners(Vector2.Truncate(share.Min * size) - Vector2.One, Vector2.Truncate(share.Max * size) + new Vector2(2));
    }
}
