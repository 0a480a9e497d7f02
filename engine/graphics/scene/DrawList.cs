/*
 * Collects what a camera sees in one walk of the scene, then draws it in several ways. Gather
 * comes first: it visits the nodes, fills the lists of seen slots, shadow casters and lights,
 * works out how far each renderer is lowered, and sorts. The drawing methods only read those
 * lists. DrawDepthFirst, where it is used, belongs between Gather and DrawSeen, since it fills the
 * survey and, on a software driver, finds the hidden renderers that DrawSeen then leaves out.
 */
namespace Engine;

/// <summary>What one camera sees of the scene in one frame: the material slots in the order of their drawing, and the lights.</summary>
sealed class DrawList
{
    public const string ShadowPass = "ShadowCaster", DepthPass = "DepthOnly";

    static readonly Room UsualRoom = new();
    static readonly PropertyId UnshadowedId = "uUnshadowed", LoweringId = "uLowering";
    /// <summary>
    /// Place, the index at which an item was added to seen, breaks ties. List.Sort isn't stable, so
    /// without it equal items could swap from frame to frame.
    /// </summary>
    static readonly Comparison<Item> ByDrawOrder = static (a, b) => (a.Queue, a.Rank, a.Place).CompareTo((b.Queue, b.Rank, b.Place));

    /// <summary>
    /// The offset pushes this depth back a little, so that the same surface still passes its own
    /// LessOrEqual test when it is lit.
    /// </summary>
    static readonly ShaderValues DepthFirst = new Material(Shader.UnlitName) { Cull = Cull.Back, DepthOffset = (1, 1) };

    readonly List<Item> seen = [], casters = [];
    readonly List<Light> points = [];
    /// <summary>
    /// Each renderer with the bounds it is lowered by: its own at first, then those of the whole
    /// thing once Visit has finished that thing. Lower uses the list up and empties it.
    /// </summary>
    readonly List<(MeshRenderer Renderer, Bounds Thing)> lit = [];
    readonly Survey survey = new();
    HiddenThings? hidden;
    /// <summary>
    /// Whether hidden has been asked since the last Gather. The answers outlive the frame, so
    /// DrawDepthFirst may still read the old ones while DrawSeen waits for new ones.
    /// </summary>
    bool knowsHidden;
    Room? room;
    Camera camera = null!;
    Matrix4x4 viewProjection;
    Vector3 eye;
    /// <summary>
    /// Grows with each renderer visited, and starts from empty where a thing begins.
    /// </summary>
    Bounds ofThing;

    public Light? Sun { get; private set; }
    public Light? Lamp { get; private set; }
    public ListView<Light> Points => new(points);
    public Room Room => room ?? UsualRoom;
    public ListView<Item> Seen => new(seen);

    /// <summary>Of the sun, the sky round it, the lamp and the room.</summary>
    public Vector4 Strengths => new(Sun?.Intensity ?? 0, Sun?.SkyIntensity ?? 0, Lamp?.Intensity ?? 0, Room.Intensity);

    public void Gather(Camera viewer, Matrix4x4 worldToClip)
    {
        (camera, viewProjection, eye, knowsHidden) = (viewer, worldToClip, viewer.Node.Position, false);
        Forget();
        foreach (var root in Scene.Roots)
            Visit(root, inThing: false);
        // This waits for the end of the walk, because the room may be found last and a thing's
        // bounds are complete only after its children.
        Lower();
        seen.Sort(ByDrawOrder);
    }

    /// <summary>A camera that isn't used for a while must not hold on to all that it saw last.</summary>
    public void Forget()
    {
        seen.Clear();
        casters.Clear();
        points.Clear();
        survey.Forget();
        (Sun, Lamp, room) = (null, null, null);
    }

    public void Release() => survey.Release();

    public void DrawSeen()
    {
        survey.Light(viewProjection, knowsHidden ? hidden : null);
        foreach (var item in seen)
        {
            // Left out are slots the survey has taken, and the solid slots of hidden renderers. A
            // hidden renderer's other slots, such as transparent ones, are still drawn.
            if (survey.Has(item.Renderer, item.Slot) || (knowsHidden && hidden!.Has(item.Renderer) && IsSolid(item.Material)))
                continue;
            Gpu.Stencil = survey.After(item.Material);
            // Opaque slots are drawn directly. Later queues are offered to LightCover first and
            // drawn here only if it declines.
            if (item.Queue <= RenderQueue.LastOpaque || !survey.LightCover(item.Renderer, item.Slot, item.Material, viewProjection))
                DrawLit(item.Renderer, item.Slot, item.Material);
        }
        // Both are shared state, which later draws would otherwise inherit from the last item.
        Gpu.Stencil = null;
        LightAs(null);
    }

    public static void DrawLit(MeshRenderer renderer, int slot, Material material)
    {
        LightAs(renderer);
        if (IsDrawn(material))
            renderer.DrawSlot(slot, material, 0);
    }

    /// <summary>Null for what belongs to no renderer.</summary>
    public static void LightAs(MeshRenderer? renderer)
    {
        // A ShadowDepth of 0.25 gives 0.75; no renderer counts as 1 and gives 0.
        Shader.Globals.Set(UnshadowedId, 1 - (renderer?.ShadowDepth ?? 1));
        Shader.Globals.Set(LoweringId, renderer?.Lowering ?? Vector4.Zero);
    }

    /// <summary>Draws the depth of the opaque slots where they are lit. What is lowered stays in front, though it sinks in.</summary>
    public void DrawLitDepth()
    {
        // Lowered slots go first and mark their pixels with 1; the others then draw only where
        // there is no 1, even if they are nearer. This needs a stencil that holds no 1 at the
        // start.
        foreach (bool lowered in (ReadOnlySpan<bool>)[true, false])
        {
            Gpu.Stencil = lowered ? new Stencil(Comparison.Always, 1, StencilChange.Replace) : new Stencil(Comparison.NotEqual, 1);
            foreach (var (renderer, slot, material, _, queue, _, _) in seen)
            {
                if (renderer.IsLowered == lowered && queue <= RenderQueue.LastOpaque && material.IsPassOn(DepthPass))
                    renderer.DrawSlot(slot, material, material.Shader.FindPass(DepthPass), whereLit: true);
            }
        }
        Gpu.Stencil = null;
    }

    /// <summary>
    /// Draws the depth of the front faces of solid slots, a hair behind where they will leave it themselves. A software driver, to which
    /// every triangle is dear, is then spared what lies wholly behind that.
    /// </summary>
    public void DrawDepthFirst(RenderTarget scene)
    {
        foreach (var (renderer, slot, material, _, _, _, _) in seen)
        {
            // What was hidden a frame ago hides nothing that its own cover doesn't.
            if (hidden?.Has(renderer) == true || !IsSolid(material) || !material.IsPassOn(DepthPass))
                continue;
            // What the survey accepts is drawn together by survey.Draw below; the rest is drawn at
            // once, with the values of DepthFirst in place of the material's.
            if (!survey.Add(renderer, slot, material))
                renderer.DrawSlot(slot, material, material.Shader.FindPass(DepthPass), instead: DepthFirst);
        }
        survey.Draw(scene);
        // The queries test against the depth just drawn, so they can't come earlier.
        if (Gpu.IsSoftware)
            FindHidden();
    }

    void FindHidden()
    {
        hidden ??= new HiddenThings();
        MeshRenderer? last = null;
        foreach (var item in seen)
        {
            // Slots of one renderer in the same queue share a rank and have successive places, so
            // they lie side by side after sorting, and comparing with the last renderer is enough
            // to ask once for them.
            if (item.Renderer == last || !IsSolid(item.Material))
                continue;
            last = item.Renderer;
            // With no OnlyShare the comparison with false fails, and the renderer is asked about.
            // One outside the share can't be tested, as nothing is drawn there, so Leave keeps its
            // last answer.
            if (Gpu.OnlyShare?.Overlaps(Projection.ShareOf(item.Bounds, viewProjection)) == false)
                hidden.Leave(last);
            else
                hidden.Ask(last);
        }
        hidden.HearAnswers();
        knowsHidden = true;
    }

    /// <summary>
    /// True for what covers all behind it: no cut-out or blending queue, the usual depth test and
    /// writing, and front faces that are drawn. Both the early depth and the skipping of hidden
    /// slots rest on this.
    /// </summary>
    static bool IsSolid(Material material) =>
        material is { Queue: < RenderQueue.Cutout, DepthWrite: true, DepthTest: Comparison.LessOrEqual } && material.Cull != Cull.Front
        && IsDrawn(material);

    public void DrawCasters(in Matrix4x4 worldToLight)
    {
        foreach (var item in casters)
        {
            if (IsInLight(item, worldToLight))
                item.Renderer.DrawSlot(item.Slot, item.Material, item.Material.Shader.FindPass(ShadowPass), whereLit: true);
        }
    }

    /// <summary>A number that stays the same as long as a light's depth map would.</summary>
    public int StateOfCasters(in Matrix4x4 worldToLight)
    {
        // HashCode is seeded anew in each process, so the result can be compared within a run but
        // not stored. Casters are added in the order of the walk, which counts too.
        var state = new HashCode();
        state.Add(worldToLight);
        foreach (var item in casters)
        {
            if (item.Renderer.Mesh is not { } mesh || !IsInLight(item, worldToLight))
                continue;
            state.Add((mesh.Id, mesh.Version, item.Slot, item.Material.Id));
            state.Add(item.Renderer.LocalToLit);
            // The holes of a cut-out depend on values and textures, which are not watched.
            if (item.Queue >= RenderQueue.Cutout)
                state.Add(Gpu.DrawCount);
        }
        return state.ToHashCode();
    }

    /// <summary>
    /// An inactive node ends its whole branch. A layer the camera doesn't see drops just the node's
    /// own components; its children are still visited.
    /// </summary>
    void Visit(Node node, bool inThing)
    {
        if (!node.Active)
            return;
        // Only the outermost LitAsOne begins a thing; inside one, a nested LitAsOne matters for
        // GoesAlong alone.
        var (own, around) = (node.Get<LitAsOne>(), ofThing);
        var thing = inThing ? null : own;
        int first = lit.Count;
        if (thing is not null)
            ofThing = Bounds.Empty;

        foreach (var component in node.Components)
        {
            if (!component.Active || !camera.Sees(node.Layer))
                continue;
            if (component is MeshRenderer { ForcedOff: false, Mesh: not null } renderer)
                Add(renderer);
            else if (component is Light light)
                Add(light);
            else
                room ??= component as Room;
        }
        foreach (var child in node.Children)
            Visit(child, inThing || thing is not null);

        // If the list held three entries before this node and five now, entries 3 and 4 are this
        // thing's parts and get its common bounds, so that they are lowered as one. A thing that
        // stands gets empty bounds instead.
        for (int i = first; thing is not null && i < lit.Count; i++)
            lit[i] = (lit[i].Renderer, thing.Stands ? Bounds.Empty : ofThing);
        // Restores the bounds from before this branch, so what goes along doesn't widen the thing,
        // though it is still lowered with it.
        if (inThing && own is { GoesAlong: true })
            ofThing = around;
    }

    void Lower()
    {
        var largestHeld = Bounds.Empty;
        foreach (var (renderer, thing) in lit)
        {
            // Sparks may fly further apart than the thing is wide that they fly off.
            if (renderer.Shadows != ShadowCasting.Off && Room.IsHeld(thing) && thing.Size.Largest > largestHeld.Size.Largest)
                largestHeld = thing;
        }
        // With factor k this is (-eye, 1) * (k - 1). For eye (1, 2, 3) and k = 1.1 it is (-0.1,
        // -0.2, -0.3, 0.1). A factor of 1, or an orthographic camera, gives zero: not lowered.
        foreach (var (renderer, thing) in lit)
            renderer.Lowering = new Vector4(-eye, 1) * (camera.Orthographic ? 0 : Room.LoweringOf(thing, largestHeld, eye) - 1);
        lit.Clear();
    }

    /// <summary>
    /// The first sun and the first lit lamp found are kept. A sun counts even at zero intensity;
    /// lamps and points don't.
    /// </summary>
    void Add(Light light)
    {
        if (light.Kind == LightKind.Sun)
            Sun ??= light;
        else if (light is { Kind: LightKind.Lamp, Intensity: > 0 })
            Lamp ??= light;
        else if (light is { Kind: LightKind.Point, Intensity: > 0 })
            points.Insert(CountStronger(light.Intensity), light);
    }

    /// <summary>
    /// Keeps points from strong to weak, equals in order of arrival: 3 goes into 5, 3, 3, 1 at
    /// index 3. Lighting relies on this when it cuts the list short.
    /// </summary>
    int CountStronger(float intensity)
    {
        int place = 0;
        while (place < points.Count && points[place].Intensity >= intensity)
            place++;
        return place;
    }

    void Add(MeshRenderer renderer)
    {
        var bounds = renderer.Bounds;
        ofThing = ofThing.With(bounds);
        lit.Add((renderer, bounds));
        // A renderer out of view still goes on to lit and casters, since its shadow may fall into
        // view.
        bool isSeen = renderer.Shadows != ShadowCasting.ShadowsOnly && IsInView(bounds, viewProjection);
        if (isSeen)
            renderer.SeenInFrame = Clock.Frame;
        // The square is enough for sorting. Negated, it puts far things first: at distances 10 and
        // 2 the ranks are -100 and -4.
        float distance = Vector3.DistanceSquared(bounds.Centre, eye);
        var materials = renderer.Materials;
        for (int slot = 0; slot < materials.Length; slot++)
        {
            if (materials[slot] is not { } material)
                continue;
            bool opaque = material.Queue <= RenderQueue.LastOpaque;
            // Opaque things go from small to large, which puts what stands on the desk before the desk and spares hidden pixels.
            var item = new Item(renderer, slot, material, bounds, material.Queue, opaque ? bounds.Size.Largest : -distance, seen.Count);
            if (isSeen)
                seen.Add(item);
            if (opaque && renderer.Shadows != ShadowCasting.Off && material.IsPassOn(ShadowPass))
                casters.Add(item);
        }
    }

    static bool IsDrawn(Material material) => material.IsPassOn(material.Shader.Source.Passes[0].Name);

    /// <summary>
    /// Bounds are where the renderer is seen. A lowered one is lit elsewhere, so WorldToLit is
    /// applied first, which with row vectors means on the left.
    /// </summary>
    static bool IsInLight(in Item item, in Matrix4x4 worldToLight) =>
        IsInView(item.Bounds, item.Renderer.IsLowered ? item.Renderer.WorldToLit * worldToLight : worldToLight);

    /// <summary>
    /// False only if all eight corners lie outside the same clip plane. With w = 1 and x from 1.5
    /// to 2, w - x is at most -0.5, so the box is out; with x from 0.5 to 2 it stays. Some boxes
    /// near the corners of the view pass though nothing of them shows, which costs a draw but loses
    /// nothing.
    /// </summary>
    static bool IsInView(Bounds bounds, in Matrix4x4 worldToClip)
    {
        Vector3 mostInsideOfLeast = new(float.MinValue), mostInsideOfGreatest = mostInsideOfLeast;
        for (int corner = 0; corner < 8; corner++)
        {
            var clip = Vector4.Transform(bounds.Corner(corner), worldToClip);
            mostInsideOfLeast = Vector3.MaxNative(mostInsideOfLeast, new Vector3(clip.W) + clip.AsVector3());
            mostInsideOfGreatest = Vector3.MaxNative(mostInsideOfGreatest, new Vector3(clip.W) - clip.AsVector3());
        }
        return mostInsideOfLeast.Smallest >= 0 && mostInsideOfGreatest.Smallest >= 0;
    }

    public readonly record struct Item(MeshRenderer Renderer, int Slot, Material Material, Bounds Bounds, int Queue, float Rank, int Place);
}
