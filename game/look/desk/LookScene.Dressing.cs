/*
 * Dresses the desk, cutting mat and props, and moves their renderers between full materials and
 * cheap copies. BuildDesk and DressMat run at binding, DressProps at a job's start or, without a
 * job, at binding; SyncDesk and SyncProps run in OnTick and compare the wanted state with the
 * fields that hold the applied one. A cheap copy takes its values only when it is made. Code that
 * changes a full material must therefore drop the copy (matQuick) or first go back to the full
 * materials (UseQuickProps(false)), and the next sync makes a fresh one.
 */
namespace Velmora.Look;

// The materials of desk, mat and props: the player's choices, and the cheaper ones that go with flat shadows.
public sealed partial class LookScene
{
    public const string DeskShader = "Velmora/DeskLit", PropShader = "Velmora/PropLit";

    const string Driver = "screwdriver";
    const float GridTone = 0.82f, GridShadeK = 0.7f, GridSunK = 0.72f, BlueShadeK = 1.2f;

    /// <summary>
    /// Quick copies these besides the base map. A property set on a full material but not listed
    /// here does not reach the copy through Quick.
    /// </summary>
    static readonly PropertyId[] SharedWithQuick =
        ["_BaseMap_ST", "_BaseColor", "_Roughness", "_VertexColors", "_Calm", "_EnvScale", "_Cull", "_KeepsCool"];

    /// <summary>The cheap copy of each plain material of the props, while those are in use.</summary>
    readonly Dictionary<Material, Material> propQuick = [];

    /// <summary>The printed top and the rim.</summary>
    List<MeshRenderer> matPieces = [];

    Material? deskMat, matMat, deskQuick, matQuick;
    Mesh? edgedTop, endlessTop;
    bool deskHidden, bareNow, propsQuick;
    /// <summary>
    /// Key of the mat whose print matMat carries. It keeps the old key when PrintOf returns null,
    /// so the next SetMatPrint tries again.
    /// </summary>
    string? matShown;
    (float shade, float sun) matGains = (1, 1);

    /// <summary>The desk's top; null until bound.</summary>
    public MeshRenderer? Desk { get; private set; }

    public Node? DriverRoot => game?.Screwdriver;
    ListView<Node> PropRoots => deskProps?.Children ?? new ListView<Node>([]);

    /// <summary>Whether a prop's material looks the same in the cheap shader.</summary>
    public static bool Plain(Material material) =>
        material.GetFloat("_Surface") < 0.5f && material.GetFloat("_Comic") < 0.5f && material.GetFloat("_Metallic") <= 0.1f
        && material.GetFloat("_Cutoff") <= 0 && material.GetFloat("_Roughness") >= 0.35f
        && material.GetColour("_EmissionColor").Rgb.Largest <= 0 && material.GetFloat("_Shadowed") < 0.5f;

    public static Material PropMaterial(Material full) => Quick(full, PropShader);

    /// <summary>Marks everything under a node as taking the shadows that fall on the desk.</summary>
    public static void Shadowed(Node root)
    {
        foreach (var renderer in root.AllUnder<MeshRenderer>(inactiveToo: true))
        {
            renderer.ReceivesShadows = true;
            // With _Shadowed at 1, Plain refuses the material, so the dish keeps its full one when
            // other props go cheap.
            foreach (var material in renderer.Materials.Where(material => material?.Shader == DeviceLook.Shader))
                material!.Set("_Shadowed", 1);
        }
    }

    /// <summary>The desk is there only to lie under the mat.</summary>
    public void BuildDesk()
    {
        if (Desk is not null || cuttingMat is null)
            return;
        deskMat = DeskSurface("Desk (look)", roughness: 0.62f);
        deskMat.Set("_BaseMap", DeskBoards.Wood);
        deskMat.SetTiling("_BaseMap", DeskBoards.Tiles, Vector2.Zero);
        var wood = LookPreset.On ? Colour.FromBytes(140, 123, 92) : Colour.FromBytes(138, 116, 104);
        deskMat.Set("_BaseColor", wood.Scaled(DeskBoards.Lift));
        deskMat.Set("_VertexColors", 1);
        (edgedTop, endlessTop) = (DeskBoards.Top(endless: false), DeskBoards.Top(endless: true));
        Desk = new Node("Desk (look)", Node).Add(new MeshRenderer(endlessTop, deskMat) { Shadows = ShadowCasting.Off });
    }

    public void DressMat()
    {
        if ((matPieces = LookUtil.RenderersUnder(cuttingMat)) is [])
            return;
        // Must be read before SetMatPrint puts matMat on the pieces. On a second binding they
        // carry matMat already, and ??= keeps the first print.
        matPrint ??= LookUtil.MaterialsUnder(cuttingMat).Select(material => material.Texture).OfType<Texture>().FirstOrDefault();
        matMat ??= DeskSurface("Cutting mat (look)", roughness: 0.85f);
        matPieces.ForEach(piece => (piece.Shadows, piece.ReceivesShadows) = (ShadowCasting.Off, true));
        SetMatPrint();
    }

    /// <summary>Shows the mat and the props' colourways that the player has chosen.</summary>
    public void SetMatPrint()
    {
        Dressed?.Invoke();
        DressPropSkins();
        if (matMat is null)
            return;

        var mat = Cosmetics.MatNow;
        bool grid = mat.key.StartsWith("grid_", StringComparison.Ordinal);
        matMat.Set("_BaseColor", Colour.White.Scaled(grid ? GridTone : 1));
        // The light of the day is balanced for the blue one.
        matMat.Set("_KeepsCool", mat.key == Cosmetics.DefaultMat ? 0 : 1);
        // Gains for the cheap copy alone: a grid mat gets 0.7 in shade and 0.72 in sun, the
        // default mat 1.2 and 1, others 1 and 1.
        matGains = grid ? (GridShadeK, GridSunK) : (mat.key == Cosmetics.DefaultMat ? BlueShadeK : 1, 1);
        if (mat.key != matShown && PrintOf(mat) is { } print)
        {
            matShown = mat.key;
            matMat.Set("_BaseMap", print);
        }
        // The copy still has the former colour, print and gains. SyncDesk sees the null and, if
        // cheap materials are in use, makes and fits a new one at once.
        matQuick = null;
        SyncDesk();
    }

    public void DressProps()
    {
        UseQuickProps(false);
        foreach (var prop in PropRoots)
        {
            DeviceLook.ApplyProp(prop, prop.Name, rich: prop.Name == Dish);
            if (prop.Name == Dish)
                Shadowed(prop);
            PropBake.Ensure(prop);
        }
        if (DriverRoot is { } driver)
        {
            DeviceLook.ApplyProp(driver, Driver, rich: true);
            Shadowed(driver);
        }
        ApplyLamp();
        DressPropSkins();
    }

    public void DressPropSkins()
    {
        // The cheap copies would keep the old colours.
        UseQuickProps(false);
        foreach (var prop in PropRoots)
        {
            PropPaint.Apply(prop, prop.Name);
            PropBake.Refresh(prop);
        }
        PropPaint.Apply(DriverRoot, Driver);
    }

    public void SyncDesk()
    {
        bool quick = LookPost.PlanarShadows && !ProbeFullDesk;
        // Only the counter has a room to show behind the desk's far edge.
        Desk?.Mesh = LookPreset.AtCounter ? edgedTop : endlessTop;
        Pick(Desk, deskMat, ref deskQuick, quick, gains: (BlueShadeK, 1));
        foreach (var piece in matPieces)
            Pick(piece, matMat, ref matQuick, quick, matGains);
        // bareNow is assigned inside the call and read again below, so this has to come before the
        // desk's own test. If Bare ends while ProbeNoDesk holds, the props return and the desk
        // stays hidden.
        if (Bare != bareNow)
            ShowProps(!(bareNow = Bare));
        if (deskHidden == (ProbeNoDesk || bareNow))
            return;
        deskHidden = !deskHidden;
        Desk?.Enabled = !deskHidden;
        foreach (var piece in matPieces)
            piece.Enabled = !deskHidden;
    }

    /// <summary>
    /// Props need LookPost.Lite as well, so with flat shadows alone the desk and mat go cheap while
    /// the props stay full.
    /// </summary>
    public void SyncProps() => UseQuickProps(LookPost.Lite && LookPost.PlanarShadows && !ProbeFullProps);

    static Material LookMaterial(string name, float roughness)
    {
        var material = new Material(DeviceLook.Shader) { Name = name };
        material.Set("_Roughness", roughness);
        material.Set("_Metallic", 0);
        return material;
    }

    static Material DeskSurface(string name, float roughness)
    {
        var material = LookMaterial(name, roughness);
        material.Set("_Desk", 1);
        return material;
    }

    static Material Quick(Material full, string shader)
    {
        var quick = new Material(shader) { Name = full.Name + " quick" };
        quick.Set("_BaseMap", full.GetTexture("_BaseMap"));
        foreach (var id in SharedWithQuick.Where(full.Has))
            quick.Set(id, full.GetVector(id));
        return quick;
    }

    /// <summary>
    /// Puts one material in every slot of the renderer. The gains are read only while the copy is
    /// being made, so new gains take effect only after the caller's field has been set to null.
    /// </summary>
    static void Pick(MeshRenderer? renderer, Material? full, ref Material? fast, bool quick, (float shade, float sun) gains)
    {
        if (renderer is null || full is null)
            return;
        if (quick && fast is null)
        {
            fast = Quick(full, DeskShader);
            fast.Set("_ShadeK", gains.shade);
            fast.Set("_SunK", gains.sun);
        }
        Array.Fill(renderer.Materials, quick ? fast : full);
    }

    /// <summary>Null when it can't be had; the old print then stays.</summary>
    Texture? PrintOf(Cosmetics.Mat mat)
    {
        if (mat.key == Cosmetics.DefaultMat)
            return matPrint;
        return mat.print ? MatPrints.Load(mat.art is "" ? mat.key : mat.art) : MatArt.Bench(mat, matPrint);
    }

    /// <summary>Forced off, not disabled: the pieces of a baked prop must stay hidden afterwards. The dish stays, for its screws.</summary>
    void ShowProps(bool shown)
    {
        foreach (var renderer in deskProps?.AllUnder<MeshRenderer>(inactiveToo: true) ?? [])
        {
            // Of the dish, only the renderers that AoPool picks out are switched.
            if (PropOf(renderer.Node)?.Name != Dish || LookUtil.AoPool(renderer))
                renderer.ForcedOff = !shown;
        }
    }

    void UseQuickProps(bool wanted)
    {
        if (wanted != propsQuick && deskProps is not null)
            SwapPropMaterials(deskProps, propsQuick = wanted);
    }

    void SwapPropMaterials(Node root, bool toQuick)
    {
        // Turned round, so that each copy leads back to its full material. Every full material has
        // a copy of its own, so no key comes twice.
        var fullOf = propQuick.ToDictionary(pair => pair.Value, pair => pair.Key);
        propQuick.Clear();
        // A renderer may have been disabled while it carried a copy, so the way back takes
        // disabled ones too.
        foreach (var renderer in root.AllUnder<MeshRenderer>(inactiveToo: true).Where(renderer => renderer.Enabled || !toQuick))
        {
            foreach (ref var slot in renderer.Materials.AsSpan())
            {
                // On the way back, a material that is no copy stays. On the way there the full
                // material is the key, so slots that share a material share its copy, and one that
                // is not Plain is kept.
                if (slot is not null && !toQuick)
                    slot = fullOf.GetValueOrDefault(slot, slot);
                else if (slot?.Shader == DeviceLook.Shader && Plain(slot))
                    slot = propQuick[slot] = propQuick.GetValueOrDefault(slot) ?? PropMaterial(slot);
            }
        }
    }
}
