namespace Velmora.Look;

/// <summary>
/// The dirt on one part: a square of texels laid over the part's surfaces, painted in one look, drawn over the part, wiped by the
/// tools and measured. Its life: <see cref="Build"/>, <see cref="ReachSteps"/>, <see cref="Update"/>, <see cref="PrepareReach"/>,
/// <see cref="Show"/>, then strokes and an update a frame, until <see cref="Dispose"/>.
/// </summary>
public sealed partial class Dirt : IDisposable
{
    /// <summary>The side of the coarse grid on which the dirt is measured.</summary>
    public const int M = 64;

    /// <summary>With more than this left in its worst zone, a part is not done.</summary>
    public const float ZoneDoneMax = 0.1f;

    /// <summary>Of a full coat, the share that no eye sees any more.</summary>
    const float Unseen = 0.07f;

    /// <summary>A tool leaves nothing thinner: no trace that shows only on white, and of dust or mud no veil that would pass for clean.</summary>
    const float Trace = 0.12f, Veil = 0.25f;

    public readonly Node root;
    public readonly List<MeshRenderer> meshes;
    public readonly double seed;

    /// <summary>"dust" or "grime".</summary>
    public readonly string kind;

    /// <summary>"true" or "True": on the inner faces. "both": on both faces of a sheet. Anything else: on the outer faces.</summary>
    public readonly string? inside;

    /// <summary>Below 1, this share of the dirt stays on dark faces.</summary>
    public readonly float fade;

    public readonly bool oneSide, forceSides, dirtAll, dirtFront, sharpEdge;
    public readonly Colour? base1, base2;
    public readonly bool OldDustMeasure = OldDustArg;

    /// <summary>1 is usual, above that heavier.</summary>
    public float strength;

    /// <summary>Multiplies the strength of every stamp: tough dirt has less than 1.</summary>
    public float tough = 1;

    public DirtLook? forceLook;

    readonly Seeded.Dice dice;
    HashSet<MeshCollider>? colliders;

    public Dirt(
        Node root, IEnumerable<MeshRenderer> meshes, double seed, string? kind, bool oneSide, float strength, string? inside, float fade,
        bool forceSides, string? forceLook, string? dirtBase, string? dirtBase2, bool dirtAll, bool dirtFront, string? tool)
    {
        (this.root, this.seed, this.inside, this.oneSide, this.forceSides) = (root, seed, inside, oneSide, forceSides);
        (this.strength, this.fade, this.dirtAll, this.dirtFront) = (strength, fade, dirtAll, dirtFront);
        this.meshes = [.. meshes];
        this.kind = kind == "grime" ? "grime" : "dust";
        this.forceLook = LookTable.LookFor(tool, LookTable.ParseLook(forceLook));
        if (this.forceLook == DirtLook.Burnt && tool != "spray")
            tough = 0.5f;
        sharpEdge = tool == "scraper";
        if (WebDirtLooks.Own(this.forceLook))
            WebDirtLooks.Preload();
        (base1, base2) = (Hex(dirtBase), Hex(dirtBase2));
        (Name, OnBothFaces) = (root.Name, inside == "both" && !OldDustMeasure);
        dice = new Seeded.Dice(seed * 7 + 3);
        rand = dice.Throw;

        Layout = new DirtLayout(this);
        Density = new TexelDensity(this);
        Materials = new DirtyMaterials(this);
        Coat = new DirtCoat(this);
        Measures = new DirtMeasures(this);
        Overlay = new DirtOverlay(this);
        Reach = new ToolReach(this);
        Wiping = new DirtWiping(this);
    }

    /// <summary>The side of the layer in texels. The build chooses it.</summary>
    public int S { get; internal set; } = 256;

    public int Size => S;
    public DirtLook MainLook => forceLook ?? (kind == "grime" ? DirtLook.Grime : DirtLook.Dust);

    /// <summary>The look that it was painted in.</summary>
    public DirtLook look { get; internal set; }

    /// <summary>Declared clean by <see cref="Finish"/>.</summary>
    public bool clean { get; private set; }

    /// <summary>Rises whenever the amount of dirt changes.</summary>
    public int version { get; private set; }

    /// <summary>On the layer's own six cells, not on the part's own texture coordinates.</summary>
    public bool atlas { get; internal set; }

    /// <summary>The cells that carry dirt; none means all.</summary>
    public int[]? sides { get; internal set; }

    /// <summary>The part has a picture, but the dirt lies on a layout of its own, and on one side of that.</summary>
    public bool OneSideRepack => repack && !sidesChosen;

    /// <summary>Plain dust that nobody gave a side lies evenly all round.</summary>
    public bool EvenWanted =>
        !OldDustArg && MainLook is DirtLook.Dust or DirtLook.Dust3D && !HasPickedFace && !dirtFront && !HasHandDust;

    public double HandMs { get; set; }

    public HashSet<MeshCollider> Colliders =>
        colliders ??= [.. meshes.Select(mesh => mesh.Node.Get<MeshCollider>()).OfType<MeshCollider>()];

    internal bool repack, sidesChosen;

    /// <summary>Every random choice of the build is drawn from this, in a fixed order.</summary>
    internal readonly Func<float> rand;

    /// <summary>The dirt itself, premultiplied. While a step's task runs, only that task may touch it.</summary>
    internal Canvas2D layer = null!;

    internal string Name { get; }
    internal DirtLayout Layout { get; }
    internal TexelDensity Density { get; }
    internal DirtyMaterials Materials { get; }
    internal DirtCoat Coat { get; }
    internal DirtMeasures Measures { get; }
    internal DirtOverlay Overlay { get; }
    internal ToolReach Reach { get; }
    internal DirtWiping Wiping { get; }
    internal DirtPicture? Picture { get; set; }
    internal WearMap? Wear { get; set; }

    /// <summary>Where each texel lies on the part; none until somebody needs it.</summary>
    internal PositionMap? Positions { get; private set; }

    internal DirtCells Cells => new(Layout.bigCell, S);
    internal Span<Vector4> Texels => layer.img.Pixels;

    /// <summary>The alpha below which nothing is seen.</summary>
    internal float Film => Unseen * FullCoat;

    /// <summary>The alpha below which a tool leaves nothing.</summary>
    internal float LeastLeft => (IsDust || MainLook == DirtLook.Mud ? Veil : Trace) * FullCoat;

    float FullCoat => Coat.Dust.uniformDust ? Coat.Dust.dustAmount : 1;
    internal bool IsDust => MainLook is DirtLook.Dust or DirtLook.Dust3D;
    internal bool HasPickedFace => faceCell >= 0 || faceCells is { Length: > 0 };
    internal bool HasHandDust => !string.IsNullOrEmpty(handDust);
    internal bool OnBothFaces { get; }

    /// <summary>Floats in (0, 1], the same for the same seed.</summary>
    public static Func<float> Rng(double seed) => Seeded.Rng(seed);

    public static Colour? Hex(string? text) => Colour.TryParse(text, out var colour) ? colour : null;

    /// <summary>Between the part's own frame and the frame of ways and cells, whose x is negated; its own inverse.</summary>
    public static Vector3 T3(Vector3 vector) => Maths.Mirror(vector);

    /// <summary>The meshes that the part's record names for its dirt, else its broadest one.</summary>
    public static List<MeshRenderer> MeshesOf(Node obj, PartData def) => DirtyMeshes.MeshesOf(obj, def);

    /// <summary>Forces a look, if there is one of that name.</summary>
    public void SetLook(string? look)
    {
        forceLook = LookTable.ParseLook(look) ?? forceLook;
        if (WebDirtLooks.Own(forceLook))
            WebDirtLooks.Preload();
    }

    /// <summary>Lays out and paints the layer, a slice a step. A step that hands back a task must be waited for before the next.</summary>
    public IEnumerable<Task?> Build() => new DirtBuild(this).Steps();

    /// <summary>Trims the dirt to what a player can reach, and tells whether a cleaning job is left. Stepped like the build.</summary>
    public IEnumerable<Task?> ReachSteps(Action<bool> done) => new ReachCheck(this).Steps(done);

    /// <summary>Puts the overlay on the part.</summary>
    public void Show()
    {
        Coat.DropFacingMask();
        Density.ReadAhead();
        Overlay.Show();
    }

    /// <summary>Once a frame: keeps the overlay in step with the part, and shows what the wipes have changed.</summary>
    public void Update()
    {
        Overlay.SyncCovers();
        Picture?.Update();
    }

    /// <summary>Takes away this share of what is left; 1 makes the part clean. <see cref="Update"/> shows it.</summary>
    public void Finish(float k)
    {
        float share = Maths.Clamp01(k);
        Materials.GiveGlossBack(share);
        foreach (ref var texel in Texels)
            texel *= 1 - share;
        layer.TouchAll();
        Wear?.Whiten(share);
        AmountChanged();
        clean |= k >= 1;
    }

    /// <summary>The haze on the sides without dirt shows only while the part is out of the device.</summary>
    public void DropHaze()
    {
        if (Picture?.DropHaze() == true)
            Update();
    }

    /// <summary>Hides the dirt without wiping it, to look under it.</summary>
    public void Peek(bool on)
    {
        Picture?.Peek(on);
        Update();
    }

    /// <summary>Fades the copy of the dirt on the outside of a sheet, by the amount that is left.</summary>
    public void OuterFade(float amt) => Overlay.Outside.OuterFade(amt);

    /// <summary>May be called after any step of the build whose task is done. The part gets its own meshes and materials back.</summary>
    public void Dispose()
    {
        Overlay.Dispose();
        Picture?.Dispose();
        Wear?.Dispose();
        (Picture, Wear) = (null, null);
        Materials.Restore();
        Layout.Restore();
        Coat.DropFacingMask();
        ImagePool.Give(layer?.img);
        // A finish that is still under way must not fade what is by then another layer's image.
        layer = new Canvas2D(1, 1);
    }

    internal PositionMap EnsurePosMap() => Positions ??= new PositionMap(Layout.Surfaces, S, Name);

    internal void AmountChanged()
    {
        version++;
        Picture?.Invalidate();
    }

    internal void Say(string what) => Log.Info($"[dirt] {Name}: {what}");
    internal void Warn(string what) => Log.Warn($"[dirt] {Name}: {what}");
}
