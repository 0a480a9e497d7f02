namespace Velmora.Bench;

/// <summary>Pale copies of parts in their seats: for the button's hints, and in the first jobs for the part that is carried back.</summary>
public sealed class SeatGhosts(Level level) : Topic(level)
{
    /// <summary>The carried part has a ghost in jobs below this index, and so many parts a job.</summary>
    const int SeatGhostUntil = 2, MostSeatGhosts = 2;

    /// <summary>So long shows the place of a part that has just missed it.</summary>
    public const float MissedSeconds = 2;

    static readonly PropertyId PulseId = "_Pulse";

    readonly HashSet<Part> seatGhostShown = [];

    /// <summary>The part that was last let go on the device, but not at its seat, and the job's time until which that is shown.</summary>
    (Part part, float until)? missed;
    Material? btnGhostDepth, btnGhostColor, seatGhostMat;
    Part? seatGhostOf;

    public Node? seatGhost { get; private set; }

    public Node MakeHintGhost(Part part)
    {
        const string ShaderName = "Velmora/HintGhost";
        btnGhostDepth ??= new(ShaderName) { Name = "hint ghost depth", Queue = 3000, DepthWrite = true, ColourMask = ColourMask.None };
        btnGhostColor ??= new(ShaderName) { Name = "hint ghost", Queue = 3001, Colour = new Colour(0.93f, 0.97f, 1) };
        var ghost = Copy("hint ghost " + part.Id, part, ("ghost depth ", btnGhostDepth), ("ghost colour ", btnGhostColor));
        tw.Run(0.35f, k => ghost.LocalScale = new Vector3(float.Lerp(0.85f, 1, k) * part.scale), Ease.OutBack);
        return ghost;
    }

    public void Pulse(float pulse) => btnGhostColor?.Set(PulseId, pulse);

    /// <summary>The last hint is over.</summary>
    public void DropHintMaterials()
    {
        btnGhostDepth?.Destroy();
        btnGhostColor?.Destroy();
        btnGhostDepth = btnGhostColor = null;
    }

    /// <summary>Whoever has looked for its seat in vain is shown that, in any job: for a moment, and when the part is next carried.</summary>
    public void ShowSeatOf(Part part) => missed = (part, level.time + MissedSeconds);

    public bool Shows(Part part) => part == seatGhostOf && seatGhost is { Active: true };

    public void TickSeatGhost()
    {
        var part = level.Carrying.dragging ?? (level.time < missed?.until ? missed?.part : null);
        bool due = level is { Rebuilding: true, lost: false } && part is { screw: false, inDevice: false } && level.Order.MayGoIn(part)
            && (part == missed?.part || (level.index < SeatGhostUntil
                && (seatGhostShown.Contains(part) || seatGhostShown.Count < MostSeatGhosts)));
        if (due && part != seatGhostOf)
            MakeSeatGhost(part!);
        seatGhost?.Active = due;
        if (!due)
            return;
        // Twins swap seats on the way.
        (seatGhost!.LocalPosition, seatGhost.LocalRotation) = (seatGhostOf!.homePos, seatGhostOf.homeQuat);
        seatGhostMat!.Colour = Colour.White.WithAlpha(0.4f + 0.12f * MathF.Sin(6 * level.time));
    }

    void MakeSeatGhost(Part part)
    {
        seatGhostMat ??= level.Own(new Material(Shader.SpriteName) { Name = "seat ghost", Queue = 3010, Cull = Cull.Back });
        Level.Kill(seatGhost);
        seatGhostShown.Add(part);
        (seatGhost, seatGhostOf) = (Copy("seat ghost " + part.Id, part, ("", seatGhostMat)), part);
    }

    Node Copy(string name, Part part, params (string prefix, Material material)[] coats)
    {
        var holder = new Node(name, level.inner)
        {
            LocalPosition = part.homePos,
            LocalRotation = part.homeQuat,
            LocalScale = new Vector3(part.scale),
            Layer = part.obj.Layer,
        };
        foreach (var shown in part.renderers.Where(renderer => renderer is { Active: true, Mesh: not null }))
        {
            Matrix4x4.Decompose(shown.Node.LocalToWorld * part.obj.WorldToLocal, out var scale, out var turn, out var place);
            foreach (var (prefix, material) in coats)
            {
                var piece = Marks.Lay(prefix + shown.Node.Name, holder, shown.Mesh!, material);
                piece.Get<MeshRenderer>()!.Materials = [.. Enumerable.Repeat(material, Math.Max(1, shown.Mesh!.SubmeshCount))];
                (piece.LocalPosition, piece.LocalRotation, piece.LocalScale) = (place, turn, scale);
            }
        }
        return holder;
    }
}
