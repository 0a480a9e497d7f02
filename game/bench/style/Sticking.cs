namespace Velmora.Bench;

/// <summary>
/// Carrying a sticker over the device, where it holds, and sticking it on. One that is on already: Sticking.Moves.cs.
/// </summary>
public sealed partial class Sticking(Level level) : Topic(level)
{
    /// <summary>A sticker's radius against its size, where it meets another and up to which its ground is probed.</summary>
    const float StickerRadius = 0.42f;

    /// <summary>How much of a sticker may hang in the air, or lie inside the walls of a pit.</summary>
    const float MostHanging = 0.33f, MostBuried = 0.4f;

    /// <summary>On whiskers and aerials, the ground ends on both sides of a sticker in more directions than this.</summary>
    const float MostNarrow = 0.6f;

    /// <summary>The least that the card's slider gives.</summary>
    public const float SmallestScale = 0.5f;

    /// <summary>How squarely a sticker must face the player to be put there or worked on.</summary>
    const float Facing = 0.3f;

    public static readonly PropertyId StickerId = "_Sticker";

    static readonly Colour RingGood = Colour.Hex(0x4FD14F, 0.95f), RingBad = Colour.Hex(0xFF4D4D, 0.95f);
    public static readonly Colour StickerGlint = Colour.FromBytes(255, 241, 184);

    public readonly List<Placed> placed = [];
    StickerDragState? drag;

    /// <summary>From the finger to the sticker that it holds.</summary>
    public static Vector2 StickerOffset => Input.Lift(new Vector2(0, -46));

    /// <summary>The scale with which the job begins.</summary>
    public float JobScale => level.data.game is { stickerScale: > 0 } job ? job.stickerScale : 1;

    /// <summary>The size of the next sticker, 0.5 to 2.5.</summary>
    public float stickerScale { get; internal set; } = 1;

    /// <summary>The picture of the sticker under the finger, while there is one.</summary>
    public Node? stickerDrag => drag?.mesh;
    public bool StickerDragging => drag != null;
    public bool StickerDragOk => drag is { spot.Ok: true };

    /// <summary>In the order in which they were stuck on.</summary>
    public IReadOnlyList<Placed> Stickers => placed;
    public int PlacedStickers => placed.Count;
    public int StickerCount => level.Styling.stylePart?.style.stickerCount ?? 0;

    /// <summary>Lenses and glass take none.</summary>
    public static bool NoStickerOn(Part? owner, RayHit hit) =>
        owner?.Id.Contains("lens", StringComparison.OrdinalIgnoreCase) == true || PaintCoat.Clear(Styling.RendererOf(hit)?.Material);

    public void StickerStart(string id, float x, float y)
    {
        if (!level.Styling.InStep || level.lost || level.Styling.stylePart == null)
            return;
        Carry(id, StickerWorldSize(level.Styling.stylePart), home: null);
        StickerMove(x, y);
    }

    public void StickerMove(float x, float y)
    {
        if (drag == null || level.Styling.stylePart == null)
            return;
        drag.spot = SpotAt(x, y, drag.size);
        drag.mesh.Active = drag.spot != null;
        Dock.ui?.GhostVisible(drag.spot == null);
        if (drag.spot is not { } spot)
            return;
        LayOn(drag.mesh, spot, drag.size);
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
        if (level.Styling is not { InStep: true, stylePart: { } style })
            return;
        if (ended.spot is { Ok: false } refused)
            SayWhyNot(refused, ended.size);
        else if (ended.home != null)
            Move(ended.home, ended.spot?.Hit);
        else if (ended.spot is { } spot)
            PlaceSticker(style, spot.Hit, ended.id);
    }

    void SayWhyNot(StickerSpot spot, float size)
    {
        GameAudio.Play("error", 1);
        if (spot.Over != null)
        {
            WiggleSticker(spot.Over);
            Dock.ui?.ShakeCard();
        }
        if (spot is { Over: null, NoStick: false } && TooBig(spot, size))
        {
            Styling.Refuse(Lang.T("Sticker/Too_Big_Here", "Too big here. Try a smaller one"), 2200);
            return;
        }
        string why = spot.Over != null ? Lang.T("Sticker/Not_On_Top_Of_Another", "Not on top of another sticker")
            : spot.NoStick ? Lang.T("Sticker/Not_On_A_Lens_Or", "Not on a lens or glass")
            : Lang.T("Sticker/Find_A_Flat_Spot", "Find a flat spot");
        Styling.Refuse(why, 1600);
    }

    /// <summary>The smallest of the card's sizes would hold there.</summary>
    bool TooBig(StickerSpot spot, float size)
    {
        float smallest = StickerWorldSize(level.Styling.stylePart!) * SmallestScale / stickerScale;
        return smallest < size && SpotOn(spot.Hit, smallest).Ok;
    }

    /// <summary>It counts for the style part, whichever part it lands on.</summary>
    public void PlaceSticker(Part style, RayHit hit, string id)
    {
        StickAt(hit, id, StickerWorldSize(style), style.style.stickerWant);
        if (!Styling.NeedsStickers(style))
            return;
        if (++style.style.stickerCount == 1)
            SayHowToEnd();
        level.Styling.ShowStylePanel();
    }

    public static void SayHowToEnd() =>
        Dock.ToastMsg(Lang.T("Sticker/Lovely_Add_More_If_You", "Lovely! Add more if you like, then tap Done"), 2200);

    /// <summary>Whether a sticker held by a finger at this stage point would stick, and whether one is asked for.</summary>
    public (bool placeable, bool wanted) StickerProbe(float x, float y) =>
        level.Styling.stylePart != null && SpotAt(x, y, StickerWorldSize(level.Styling.stylePart)) is { } spot
            ? (spot.Ok, level.Styling.stylePart.style.stickerWant) : (false, false);

    /// <summary>The nearest seated part or sticker under a stage point.</summary>
    public RayHit? DevicePick(float x, float y)
    {
        world.PickShared(x, y, out var hits);
        return FirstOnDevice(hits);
    }

    public Part? PartOfCollider(MeshCollider? c) => c == null ? null : level.colliderPart.GetValueOrDefault(c);

    public float StickerWorldSize(Part p) => p.obj.WorldScale.X * Math.Clamp(0.16f * p.box.Size.Length(), 0.5f, 6) * stickerScale;

    /// <summary>A sticker of which one with this radius would cover the middle, or that would cover its own.</summary>
    public Placed? StickerOverlap(Vector3 at, float r) =>
        placed.Find(other => other.decal.Alive && Vector3.Distance(other.decal.Position, at) < MathF.Max(other.r, r));

    Placed? StickerOf(RayHit hit) => placed.Find(sticker => sticker.decal == hit.Node);

    /// <summary>
    /// Where a sticker lies and which way it faces: as most of what is seen there does, whatever slot, screw or wire the hit is on.
    /// </summary>
    (Vector3 Point, Vector3 Normal) Settled(RayHit hit, float size)
    {
        const float Alike = 0.8f, Groove = 0.1f;
        // With fewer, most may fall between the bars of a grille, and the sticker with them.
        const int Looks = 16;
        var at = world.Project(hit.Point);
        float reach = 0.5f * StickerRadius * Vector2.Distance(at, world.Project(hit.Point + world.cam.Node.Right * size));
        var seen = Spread(Looks, reach).Select(way => DevicePick(at.X + way.X, at.Y + way.Y)).OfType<RayHit>().Prepend(hit)
            .Select(near => (near.Point, Normal: level.NormalToCamera(near))).ToList();
        var most = seen.Select(one => seen.FindAll(other => Vector3.Dot(one.Normal, other.Normal) > Alike)).MaxBy(static alike => alike.Count)!;
        var normal = most.Aggregate(Vector3.Zero, static (sum, each) => sum + each.Normal).Normalised;
        float height = most.Select(each => Vector3.Dot(each.Point - hit.Point, normal)).Order().ElementAt(most.Count / 2);
        var toCamera = level.ToCamera(hit.Point);
        return (MathF.Abs(height) > Groove * size && Vector3.Dot(normal, toCamera) > Facing
            ? hit.Point + toCamera * height / Vector3.Dot(normal, toCamera) : hit.Point, normal);
    }

    static IEnumerable<Vector2> Spread(int count, float radius) =>
        Enumerable.Range(0, count).Select(i => radius * MathF.Sqrt((i + 0.5f) / count) * Maths.Direction(2.4f * i));

    /// <summary>Facing out of the surface, its top to the top of the screen.</summary>
    public Quaternion StickerQuat(Vector3 n)
    {
        var eye = world.cam.Node;
        var across = Vector3.Cross(n, eye.Up);
        across = across.LengthSquared() < 1e-6f ? Maths.ProjectOnPlane(eye.Right, n) : across;
        return Maths.LookRotation(n, Vector3.Cross(across.Normalised, n));
    }

    RayHit? FirstOnDevice(List<RayHit> hits) =>
        hits.First(this, static (hit, styling) => styling.PartOfCollider(hit.Collider) is { inDevice: true });

    StickerSpot? SpotAt(float fingerX, float fingerY, float size)
    {
        var at = new Vector2(fingerX, fingerY) + StickerOffset;
        return DevicePick(at.X, at.Y) is { } hit ? SpotOn(hit, size) : null;
    }

    StickerSpot SpotOn(RayHit hit, float size)
    {
        var (point, normal) = Settled(hit, size);
        var footing = new StickerGround(point, StickerQuat(normal), size, Surface, cells: 20).Footing();
        int glass = footing.Held.Count(ground => NoStickerOn(PartOfCollider(ground.Collider), ground));
        var on = footing.Held.Select(ground => PartOfCollider(ground.Collider)).OfType<Part>().GroupBy(static part => part)
            .MaxBy(static ground => ground.Count())?.Key;
        var over = StickerOverlap(point, StickerRadius * size);
        bool noStick = 2 * glass > footing.Held.Count;
        bool ok = over == null && !noStick && Vector3.Dot(normal, level.ToCamera(point)) > Facing
            && footing is { Hanging: <= MostHanging, Buried: <= MostBuried, Narrow: <= MostNarrow };
        return new StickerSpot(hit, point, normal, on ?? PartOfCollider(hit.Collider), over, noStick, ok);
    }

    void Carry(string id, float size, Placed? home)
    {
        DropDrag();
        var preview = new Node("sticker drag", level.root) { Active = false };
        var ring = new Node("ring", preview) { LocalPosition = new Vector3(0, 0, -0.001f) };
        drag = new StickerDragState(
            id, size, home, preview, StickerShapes.Unlit(StickerArt.DieCut(id), Colour.White), StickerShapes.Unlit(null, RingGood));
        preview.Add(new MeshRenderer(StickerShapes.Quad, drag.mat) { Shadows = ShadowCasting.Off });
        ring.Add(new MeshRenderer(StickerShapes.Ring, drag.ringMat) { Shadows = ShadowCasting.Off });
        GameAudio.Play("lift", 1);
        Dock.toast?.Hide();
    }

    void LayOn(Node sticker, in StickerSpot spot, float size)
    {
        sticker.Position = spot.Point + spot.Normal * StickerShapes.Lift * size;
        sticker.Rotation = StickerQuat(spot.Normal);
        sticker.LocalScale = new Vector3(size / sticker.Parent!.WorldScale.X);
    }

    void StickAt(in RayHit hit, string id, float size, bool onWant)
    {
        var spot = SpotOn(hit, size);
        var on = spot.On ?? level.Styling.stylePart!;
        var decal = new Node("sticker " + id, on.obj);
        LayOn(decal, spot, size);
        Stick(decal, on, id, onWant);
        GameAudio.Play(GameAudio.Has("sticker") ? "sticker" : "place", 1);
        HapticUtility.Play(HapticCode.H2);
        WorldFx.Sparkle(hit.Point, StickerGlint, 8, 0.3f * world.radius);
        level.Memory.NoteChange();
    }

    /// <summary>Makes a sticker of a node that lies in its place on the part.</summary>
    public void Stick(Node decal, Part on, string id, bool onWant)
    {
        const float Touching = 1.15f;
        var (mesh, material) = (StickerShapes.Draped(decal, Surface), StickerShapes.Vinyl(StickerArt.DieCut(id)));
        var sticker = new Placed(decal, on, id, onWant, level.Own(material), level.Own(mesh));
        // Over those that it meets.
        foreach (var other in placed)
        {
            if (other.decal.Alive && Vector3.Distance(other.decal.Position, decal.Position) < Touching * (other.r + sticker.r))
                material.Queue = Math.Max(material.Queue, other.mat.Queue + 1);
        }
        LookPost.Stickers.Add(decal.Add(new MeshRenderer(mesh, material) { Shadows = ShadowCasting.Off, ReceivesShadows = false }));
        // Or the device would make room for it.
        decal.Add<Decal>();
        level.colliderPart[decal.Add(new MeshCollider { Mesh = mesh })] = on;
        placed.Add(sticker);
    }

    IEnumerable<MeshCollider> Surface => level.parts.SelectMany(static part => part.colliders);

    /// <summary>One that came from the device is back in its place.</summary>
    void DropDrag()
    {
        if (drag is not { } dropped)
            return;
        drag = null;
        Level.Kill(dropped.mesh);
        Level.Kill(dropped.mat);
        Level.Kill(dropped.ringMat);
        if (dropped.home is not { decal.Alive: true } home)
            return;
        home.decal.Active = true;
        placed.Add(home);
    }

    public void DisposeStickers()
    {
        DropDrag();
        placed.Clear();
    }

    /// <summary>A sticker on the device.</summary>
    /// <param name="onWant">It counts for a wish.</param>
    public sealed record Placed(Node decal, Part on, string id, bool onWant, Material mat, Mesh mesh)
    {
        /// <summary>How near another may come, in the world. It grows with the device as the player looks closely.</summary>
        public float r => StickerRadius * decal.WorldScale.X;

        public bool wiggling { get; internal set; }
    }

    /// <summary>What lies under a carried sticker.</summary>
    readonly record struct StickerSpot(RayHit Hit, Vector3 Point, Vector3 Normal, Part? On, Placed? Over, bool NoStick, bool Ok);

    /// <param name="home">The sticker on the device that is being moved; null for one from the card.</param>
    sealed record StickerDragState(string id, float size, Placed? home, Node mesh, Material mat, Material ringMat)
    {
        /// <summary>None while it is off the device.</summary>
        public StickerSpot? spot;
    }
}
