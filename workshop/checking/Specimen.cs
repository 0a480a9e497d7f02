namespace Workshop.Checking;

/// <summary>A device in the scene, with its parts as the player will meet them once the plan has had its say.</summary>
public sealed class Specimen
{
    /// <summary>What comes out in one go: a part, with those that stay on it.</summary>
    public sealed class Piece(PartData data, Node node)
    {
        public PartData Data => data;
        public Node Node => node;
        public string Id => data.id;
        public Vector3 WayOut => data.OutEngine.Normalised;

        /// <summary>What must be out first.</summary>
        public HashSet<Piece> WaitsFor { get; } = [];

        /// <summary>The ids of the parts that stay on it.</summary>
        public List<string> Guests { get; } = [];

        public bool Includes(string? id) => id == Id || Guests.Contains(id!);
    }

    /// <param name="model">The device's own copy of its model: parts that stay on others are moved under them.</param>
    public Specimen(DeviceData data, LevelPlan.Entry? plan, Node model)
    {
        (Data, Plan, Model) = (data, plan ?? new(), model);
        var holder = DevicePose.FindDevice(model, data);
        foreach (var part in data.parts.DistinctBy(part => part.id))
        {
            // A recipe may leave it to the level.
            if (part is { dist: < 0, box: { } box })
                part.dist = JobBaker.AutoDist(box, JobBaker.Norm(part.outDir), data.radius);
            if (holder?.Find(part.id) is { } node)
                Pieces.Add(new Piece(part, node));
        }
        Link();
        foreach (string id in Plan.keep)
            PutOnHost(id);
    }

    public DeviceData Data { get; }
    public LevelPlan.Entry Plan { get; }
    public Node Model { get; }
    public List<Piece> Pieces { get; } = [];

    /// <summary>The piece that stays on the stand.</summary>
    public Piece? Base => Plan.basePart != null
        ? Find(Plan.basePart)
        : Pieces.Where(piece => !piece.Data.screw && !Pieces.Exists(other => other.WaitsFor.Contains(piece)))
            .MaxBy(piece => DeviceViewer.WorldBounds(piece.Node).Size.LengthSquared());

    /// <summary>An order in which all pieces can come out.</summary>
    public List<Piece> Order => [.. Pieces.OrderBy(piece => piece == Base).ThenBy(piece => OutBefore(piece).Count)];

    /// <summary>Null when the device does not load; the log then says why.</summary>
    public static Specimen? Load(string key, Node? parent = null) =>
        DeviceLoader.Load(key) is { template: { } template } device ? new(device.data, LevelPlan.Local(key), template.Clone(parent)) : null;

    public Piece? Find(string? id) => Pieces.Find(piece => piece.Includes(id));

    /// <summary>All that is certain to be out when this piece comes out. It holds the piece itself when they wait in a circle.</summary>
    public static HashSet<Piece> OutBefore(Piece piece)
    {
        var found = new HashSet<Piece>();
        var open = new Stack<Piece>(piece.WaitsFor);
        while (open.TryPop(out var next))
        {
            if (!found.Add(next))
                continue;
            foreach (var earlier in next.WaitsFor)
                open.Push(earlier);
        }
        return found;
    }

    void Link()
    {
        var links = Plan.needs is { Count: > 0 }
            ? Plan.Lines.Needs.SelectMany(line => line.WaitsFor.Select(other => (line.Id, other)))
            : Data.parts.SelectMany(part => part.after.Select(other => (part.id, other))).Concat(Plan.Lines.Link);
        foreach ((string id, string waitsFor) in links.Except(Plan.Lines.Unlink))
        {
            if (Find(waitsFor) is { } other)
                Find(id)?.WaitsFor.Add(other);
        }
    }

    // The host is the first part that waits for the guest.
    void PutOnHost(string id)
    {
        if (Pieces.Find(piece => piece.Id == id) is not { } guest)
            return;
        if (Pieces.Find(piece => piece != guest && !piece.Data.screw && piece.WaitsFor.Contains(guest)) is not { } host)
            return;
        guest.Node.SetParent(host.Node, keepWorldPose: true);
        host.Guests.AddRange([id, .. guest.Guests]);
        Pieces.Remove(guest);
        foreach (var piece in Pieces.Where(piece => piece.WaitsFor.Remove(guest)))
            piece.WaitsFor.UnionWith(guest.WaitsFor.Where(other => other != piece));
    }
}
