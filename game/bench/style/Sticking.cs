namespace Velmora.Bench;

/// <summary>
/// Carrying a sticker over the device, where it holds, and sticking it on. One that is on already: Sticking.Moves.cs.
/// </summary>
public sealed partial class Sticking(Level level) : Topic(level)
{
    /// <summary>A sticker's radius against its size, where it meets another and up to which its ground is probed.</summary>
    const float StickerRadius = 0.42f;

    /// <summary>How many places under a sticker may be too steep, on glass, beside a ledge, or over a hole or an edge.</summary>
    const int MostLoose = 3;

    /// <summary>A sticker lies over nothing that stands out or lies deeper by more than this, against the job's usual size of one.</summary>
    const float Relief = 0.11f;

    /// <summary>
    /// Of a sticker's usual size: it takes the shape of an ornament, but over a rim that is higher it would lie crumpled.
    /// </summary>
    const float HighestRidge = 0.065f;

    /// <summary>How far above or below its middle a sticker follows the ground, against its size.</summary>
    const float Give = 0.3f;

    /// <summary>How squarely a sticker must face the player to be put there or worked on.</summary>
    const float Facing = 0.3f;

    public static readonly PropertyId StickerId = "_Sticker";

    static readonly Colour RingGood = Colour.Hex(0x4FD14F, 0.95f), RingBad = Colour.Hex(0xFF4D4D, 0.95f);
    public static readonly Colour StickerGlint = Colour.FromBytes(255, 241, 184);

    /// <summary>Out from a sticker's middle; its ground is probed in as many directions.</summary>
    static readonly Vector2[] GroundWays = [.. Ring(16, 1)];

    public readonly List<Placed> placed = [];
    readonly List<RayHit> groundHits = [];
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
        LayOn(drag.mesh, spot.Hit, spot.Normal, drag.size);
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
            SayWhyNot(refused);
        else if (ended.home != null)
            Move(ended.home, ended.spot?.Hit);
        else if (ended.spot is { } spot)
            PlaceSticker(style, spot.Hit, ended.id);
    }

    void SayWhyNot(StickerSpot spot)
    {
        GameAudio.Play("error", 1);
        if (spot.Over != null)
        {
            WiggleSticker(spot.Over);
            Dock.ui?.ShakeCard();
        }
        string why = spot.Over != null ? Lang.T("Sticker/Not_On_Top_Of_Another", "Not on top of another sticker")
            : spot.NoStick ? Lang.T("Sticker/Not_On_A_Lens_Or", "Not on a lens or glass")
            : Lang.T("Sticker/Find_A_Flat_Spot", "Find a flat spot");
        Styling.Refuse(why, 1600);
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

    public float StickerWorldSize(Part p) => UsualSize(p) * stickerScale;

    static float UsualSize(Part p) => p.obj.WorldScale.X * Math.Clamp(0.16f * p.box.Size.Length(), 0.5f, 6);

    /// <summary>A sticker that one of this radius would lie on.</summary>
    public Placed? StickerOverlap(Vector3 at, float r) =>
        placed.Find(other => other.decal.Alive && Vector3.Distance(other.decal.Position, at) < (other.r + r) * 0.92f);

    Placed? StickerOf(RayHit hit) => placed.Find(sticker => sticker.decal == hit.Node);

    /// <summary>
    /// Nearly all of a sticker would lie on the device, most of it on one part, and the ground bends no more than vinyl does: it has no
    /// knob, ledge or gap. A pit's walls tower over it, so none vanishes there. Its edge doesn't stray over that of another part.
    /// </summary>
    /// <param name="beside">Another sticker that is in the way.</param>
    public bool FlatUnder(RayHit hit, Vector3 n, float size, out Placed? beside)
    {
        const int Steps = 4;
        const float From = 1.5f, Steepest = 0.5f, Step = StickerRadius / Steps;
        var (owner, loose, own, covered, towers, strays) = (PartOfCollider(hit.Collider), 0, 0, 0, false, false);
        beside = null;
        var (turn, ledge) = (Maths.LookRotation(n, Maths.Perpendicular(n)), Relief * JobScale * UsualSize(level.Styling.stylePart!) / size);
        foreach (var way in GroundWays)
        {
            var outward = turn * new Vector3(way, 0);
            var (height, rise) = (0f, RiseOf(hit));
            for (int i = 1; i <= Steps; i++)
            {
                Rays.All(new Ray(hit.Point + size * (i * Step * outward + From * n), -n), groundHits, 2 * From * size);
                if (FirstOnDevice(groundHits) is not { } ground)
                {
                    loose++;
                    continue;
                }
                var (part, inner) = (PartOfCollider(ground.Collider), (height, rise));
                (height, rise) = (From - ground.Distance / size, RiseOf(ground));
                float jump = height - inner.height - Step * (rise + inner.rise) / 2;
                bool isGlass = NoStickerOn(part, ground);
                if (StickerOf(ground) is { } other)
                    (beside, covered) = (other, covered + 1);
                bool holds = !isGlass && MathF.Abs(jump) <= ledge && MathF.Abs(height) <= Give
                    && MathF.Abs(Vector3.Dot(ground.Normal, n)) >= Steepest;
                strays |= i == Steps && !holds && !isGlass && part != owner;
                towers |= !isGlass && height - inner.height > 1.5f * ledge;
                loose += holds ? 0 : 1;
                own += holds && part == owner ? 1 : 0;
            }

            // How steeply the ground rises outward.
            float RiseOf(in RayHit ground) =>
                Math.Clamp(-Vector3.Dot(ground.Normal, outward) / Vector3.Dot(ground.Normal, n), -2, 2);
        }
        beside = covered > MostLoose ? beside : null;
        return !towers && !strays && loose <= MostLoose && own > 0.6f * Steps * GroundWays.Length;
    }

    /// <summary>How the ground faces on the whole, whatever small relief the hit lies on.</summary>
    Vector3 GroundNormal(RayHit hit, float size)
    {
        var (normal, at) = (level.NormalToCamera(hit), world.Project(hit.Point));
        float reach = 0.5f * StickerRadius * Vector2.Distance(at, world.Project(hit.Point + world.cam.Node.Right * size));
        var sum = normal;
        foreach (var way in Ring(8, reach))
        {
            if (DevicePick(at.X + way.X, at.Y + way.Y) is { } near && level.NormalToCamera(near) is var beside
                && Vector3.Dot(beside, normal) > 0.3f)
                sum += beside;
        }
        return sum.Normalised;
    }

    static IEnumerable<Vector2> Ring(int count, float radius) => Enumerable.Range(0, count).Select(i =>
    {
        var (sin, cos) = MathF.SinCos(i * MathF.Tau / count);
        return radius * new Vector2(cos, sin);
    });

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
        var normal = GroundNormal(hit, size);
        bool isFlat = FlatUnder(hit, normal, size, out var beside);
        var over = StickerOverlap(hit.Point, StickerRadius * size) ?? StickerOf(hit) ?? beside;
        bool noStick = NoStickerOn(PartOfCollider(hit.Collider), hit);
        bool ok = isFlat && over == null && !noStick && Vector3.Dot(normal, level.ToCamera(hit.Point)) > Facing
            && new StickerGround(hit.Point, StickerQuat(normal), size, Surface, cells: 20) is var ground
            && !ground.Overhangs() && ground.Ridge() * size <= HighestRidge * UsualSize(level.Styling.stylePart!);
        return new StickerSpot(hit, normal, over, noStick, ok);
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

    void LayOn(Node sticker, in RayHit hit, Vector3 normal, float size)
    {
        sticker.Position = hit.Point + normal * StickerShapes.Lift * size;
        sticker.Rotation = StickerQuat(normal);
        sticker.LocalScale = new Vector3(size / sticker.Parent!.WorldScale.X);
    }

    void StickAt(in RayHit hit, string id, float size, bool onWant)
    {
        var on = PartOfCollider(hit.Collider) ?? level.Styling.stylePart!;
        var decal = new Node("sticker " + id, on.obj);
        LayOn(decal, hit, GroundNormal(hit, size), size);
        Stick(decal, on, id, StickerRadius * size, onWant);
        GameAudio.Play(GameAudio.Has("sticker") ? "sticker" : "place", 1);
        HapticUtility.Play(HapticCode.H2);
        WorldFx.Sparkle(hit.Point, StickerGlint, 8, 0.3f * world.radius);
        level.Memory.NoteChange();
    }

    /// <summary>Makes a sticker of a node that lies in its place on the part.</summary>
    public void Stick(Node decal, Part on, string id, float r, bool onWant)
    {
        var (mesh, material) = (StickerShapes.Draped(decal, Surface), StickerShapes.Vinyl(StickerArt.DieCut(id)));
        LookPost.Stickers.Add(decal.Add(new MeshRenderer(mesh, material) { Shadows = ShadowCasting.Off, ReceivesShadows = false }));
        // Or the device would make room for it.
        decal.Add<Decal>();
        level.colliderPart[decal.Add(new MeshCollider { Mesh = mesh })] = on;
        placed.Add(new Placed(decal, on, id, r, onWant, level.Own(material), level.Own(mesh)));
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
    /// <param name="r">How near another may come, in the world.</param>
    /// <param name="onWant">It counts for a wish.</param>
    public sealed record Placed(Node decal, Part on, string id, float r, bool onWant, Material mat, Mesh mesh)
    {
        public bool wiggling { get; internal set; }
    }

    /// <summary>What lies under a carried sticker.</summary>
    readonly record struct StickerSpot(RayHit Hit, Vector3 Normal, Placed? Over, bool NoStick, bool Ok);

    /// <param name="home">The sticker on the device that is being moved; null for one from the card.</param>
    sealed record StickerDragState(string id, float size, Placed? home, Node mesh, Material mat, Material ringMat)
    {
        /// <summary>None while it is off the device.</summary>
        public StickerSpot? spot;
    }
}
