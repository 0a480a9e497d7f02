namespace Velmora.Bench;

// Carrying a sticker over the device, where it holds, and sticking it on.
public sealed partial class Styling
{
    /// <summary>A sticker's radius against its size, where it meets another and where flatness is probed.</summary>
    const float StickerRadius = 0.42f;

    public static readonly PropertyId StickerId = "_Sticker";

    static readonly Colour RingGood = Colour.Hex(0x4FD14F, 0.95f), RingBad = Colour.Hex(0xFF4D4D, 0.95f);
    static readonly Colour StickerGlint = Colour.FromBytes(255, 241, 184);
    static readonly Vector2[] FlatProbes = [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY];
    static readonly Vector2[] CornerProbes = [new(0.7f, 0.7f), new(-0.7f, 0.7f), new(0.7f, -0.7f), new(-0.7f, -0.7f)];

    readonly List<Placed> placed = [];
    StickerDragState? drag;

    /// <summary>From the finger to the sticker that it holds.</summary>
    public static Vector2 StickerOffset => Input.Lift(new Vector2(0, -46));

    /// <summary>0.5 to 2.5.</summary>
    public float stickerScale { get; private set; } = 1;

    /// <summary>The picture of the sticker under the finger, while there is one.</summary>
    public Node? stickerDrag => drag?.mesh;
    public bool StickerDragging => drag != null;
    public bool StickerDragOk => drag is { spot.Ok: true };

    /// <summary>In the order in which they were stuck on.</summary>
    public IReadOnlyList<Placed> Stickers => placed;
    public int PlacedStickers => placed.Count;
    public int StickerCount => stylePart?.stickerCount ?? 0;

    /// <summary>Lenses and glass take none.</summary>
    public static bool NoStickerOn(Part? owner, RayHit hit) =>
        owner?.Id.Contains("lens", StringComparison.OrdinalIgnoreCase) == true || PaintCoat.Clear(RendererOf(hit)?.Material);

    public void StickerStart(string id, float x, float y)
    {
        if (!InStep || level.lost || stylePart == null)
            return;
        DropDrag();
        var preview = new Node("sticker drag", level.root) { Active = false };
        var ring = new Node("ring", preview) { LocalPosition = new Vector3(0, 0, -0.001f) };
        drag = new StickerDragState(
            id, preview, StickerShapes.Unlit(StickerArt.DieCut(id), Colour.White), StickerShapes.Unlit(null, RingGood));
        preview.Add(new MeshRenderer(StickerShapes.Quad, drag.mat) { Shadows = ShadowCasting.Off });
        ring.Add(new MeshRenderer(StickerShapes.Ring, drag.ringMat) { Shadows = ShadowCasting.Off });
        GameAudio.Play("lift", 1);
        StickerMove(x, y);
    }

    public void StickerMove(float x, float y)
    {
        if (drag == null || stylePart == null)
            return;
        drag.spot = SpotAt(stylePart, x, y);
        drag.mesh.Active = drag.spot != null;
        Level.ui?.GhostVisible(drag.spot == null);
        if (drag.spot is not { } spot)
            return;
        LayOn(drag.mesh, spot.Hit, StickerWorldSize(stylePart));
        drag.ringMat.Colour = spot.Ok ? RingGood : RingBad;
    }

    /// <summary>An x of -999 or less lets go where the sticker is.</summary>
    public void StickerEnd(float x, float y)
    {
        if (drag is not { } ended)
            return;
        if (x > -999)
            StickerMove(x, y);
        DropDrag();
        if (stylePart == null || ended.spot is not { } spot || !InStep)
            return;
        if (spot.Ok)
        {
            PlaceSticker(stylePart, spot.Hit, ended.id);
            return;
        }

        GameAudio.Play("error", 1);
        if (spot.Over != null)
        {
            WiggleSticker(spot.Over);
            Level.ui?.ShakeCard();
        }
        var why = spot.Over != null ? Lang.T("Sticker/Not_On_Top_Of_Another", "Not on top of another sticker")
            : spot.NoStick ? Lang.T("Sticker/Not_On_A_Lens_Or", "Not on a lens or glass")
            : Lang.T("Sticker/Find_A_Flat_Spot", "Find a flat spot");
        Refuse(why, 1600);
    }

    /// <summary>It counts for the style part, whichever part it lands on.</summary>
    public void PlaceSticker(Part style, RayHit hit, string id)
    {
        var (on, size) = (PartOfCollider(hit.Collider) ?? style, StickerWorldSize(style));
        var decal = new Node("sticker " + id, on.obj);
        LayOn(decal, hit, size);
        Stick(decal, on, id, StickerRadius * size, style.stickerWant);
        GameAudio.Play(GameAudio.Has("sticker") ? "sticker" : "place", 1);
        HapticUtility.Play(HapticCode.H2);
        WorldFx.Sparkle(hit.Point, StickerGlint, 8, 0.3f * world.radius);
        level.Memory.NoteChange();
        if (!NeedsStickers(style))
            return;
        if (++style.stickerCount == 1)
            Level.ToastMsg(Lang.T("Sticker/Lovely_Add_More_If_You", "Lovely! Add more if you like, then tap Done"), 2200);
        ShowStylePanel();
    }

    /// <summary>Whether a sticker held by a finger at this stage point would stick, and whether one is asked for.</summary>
    public (bool placeable, bool wanted) StickerProbe(float x, float y) =>
        stylePart != null && SpotAt(stylePart, x, y) is { } spot ? (spot.Ok, stylePart.stickerWant) : (false, false);

    /// <summary>The nearest seated part or sticker under a stage point.</summary>
    public RayHit? DevicePick(float x, float y)
    {
        world.PickShared(x, y, out var hits);
        return FirstOnDevice(hits);
    }

    public Part? PartOfCollider(MeshCollider? c) => c == null ? null : level.colliderPart.GetValueOrDefault(c);

    public float StickerWorldSize(Part p) => p.obj.WorldScale.X * Math.Clamp(0.16f * p.box.Size.Length(), 0.5f, 6) * stickerScale;

    /// <summary>A sticker that one of this radius would lie on.</summary>
    public Placed? StickerOverlap(Vector3 at, float r) =>
        placed.Find(other => other.decal.Alive && Vector3.Distance(other.decal.Position, at) < (other.r + r) * 0.92f);

    /// <summary>
    /// Four probes round the stage point land on the same part and find it facing nearly the same way. And the spot is no pit, in which
    /// the sticker would vanish.
    /// </summary>
    public bool FlatUnder(float x, float y, RayHit hit, Vector3 n, float size)
    {
        var along = Vector3.Cross(Vector3.Right, n);
        along = (along.LengthSquared() < 1e-6f ? Vector3.Cross(Vector3.Forward, n) : along).Normalised;
        var radius = MathF.Max(Vector2.Distance(world.Project(hit.Point), world.Project(hit.Point + along * StickerRadius * size)), 6);
        return FlatProbes.All(way => Probe(way) is { } probe && !Towers(probe)
                && PartOfCollider(probe.Collider) == PartOfCollider(hit.Collider) && Vector3.Dot(n, level.NormalToCamera(probe)) >= 0.85f)
            && !CornerProbes.Any(way => Probe(way) is { } probe && Towers(probe));

        RayHit? Probe(Vector2 way) => DevicePick(x + radius * way.X, y + radius * way.Y);

        bool Towers(RayHit probe) => Vector3.Dot(probe.Point - hit.Point, n) > 0.18f * size;
    }

    /// <summary>Facing out of the surface, with its top to the top of the screen.</summary>
    public Quaternion StickerQuat(Vector3 n)
    {
        var eye = world.cam.Node;
        var across = Vector3.Cross(n, eye.Up);
        across = across.LengthSquared() < 1e-6f ? Maths.ProjectOnPlane(eye.Right, n) : across;
        return Maths.LookRotation(n, Vector3.Cross(across.Normalised, n));
    }

    RayHit? FirstOnDevice(List<RayHit> hits)
    {
        foreach (var hit in hits)
        {
            if (PartOfCollider(hit.Collider) is { inDevice: true })
                return hit;
        }
        return null;
    }

    StickerSpot? SpotAt(Part style, float fingerX, float fingerY)
    {
        var at = new Vector2(fingerX, fingerY) + StickerOffset;
        if (DevicePick(at.X, at.Y) is not { } hit)
            return null;
        var size = StickerWorldSize(style);
        var (over, noStick) = (StickerOverlap(hit.Point, StickerRadius * size), NoStickerOn(PartOfCollider(hit.Collider), hit));
        var holds = over == null && !noStick && FlatUnder(at.X, at.Y, hit, level.NormalToCamera(hit), size);
        return new StickerSpot(hit, over, noStick, holds);
    }

    void LayOn(Node sticker, in RayHit hit, float size)
    {
        var normal = level.NormalToCamera(hit);
        sticker.Position = hit.Point + normal * StickerShapes.Lift * size;
        sticker.Rotation = StickerQuat(normal);
        sticker.LocalScale = new Vector3(size / sticker.Parent!.WorldScale.X);
    }

    /// <summary>Makes a sticker of a node that lies in its place on the part.</summary>
    void Stick(Node decal, Part on, string id, float r, bool onWant)
    {
        var mesh = StickerShapes.Draped(decal, level.parts.SelectMany(part => part.colliders));
        var material = StickerShapes.Vinyl(StickerArt.DieCut(id));
        LookPost.Stickers.Add(decal.Add(new MeshRenderer(mesh, material) { Shadows = ShadowCasting.Off, ReceivesShadows = false }));
        level.colliderPart[decal.Add(new MeshCollider { Mesh = mesh })] = on;
        placed.Add(new Placed(decal, on, id, r, onWant, level.Own(material), level.Own(mesh)));
    }

    void DropDrag()
    {
        Level.Kill(drag?.mesh);
        Level.Kill(drag?.mat);
        Level.Kill(drag?.ringMat);
        drag = null;
    }

    void DisposeStickers()
    {
        DropDrag();
        placed.Clear();
    }

    /// <summary>A sticker on the device.</summary>
    /// <param name="r">How near another may come, in the world.</param>
    /// <param name="onWant">It counts for a wish.</param>
    public sealed record Placed(Node decal, Part on, string id, float r, bool onWant, Material mat, Mesh mesh)
    {
        public bool wiggling { get; internal set; }
    }

    /// <summary>What lies under a carried sticker.</summary>
    readonly record struct StickerSpot(RayHit Hit, Placed? Over, bool NoStick, bool Ok);

    sealed record StickerDragState(string id, Node mesh, Material mat, Material ringMat)
    {
        /// <summary>None while it is off the device.</summary>
        public StickerSpot? spot;
    }
}
