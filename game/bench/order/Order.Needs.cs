namespace Velmora.Bench;

// The order in which a device comes apart and goes back together.
public sealed partial class Order
{
    /// <summary>For each part, the parts that must be out of the device before it may come out.</summary>
    public readonly Dictionary<Part, List<Part>> needs = [];

    /// <summary>For each part, the parts that lie under it: they must be in the device before it may go in.</summary>
    public readonly Dictionary<Part, List<Part>> below = [];

    /// <summary>Builds the graph from the plan's lines, or else from the records and the seats.</summary>
    public void LinkParts()
    {
        if (!PlanNeeds())
            LinkPartsBase();
    }

    /// <summary>Keeps the links of the records that the seats back, and adds deeper parts that would block the way out.</summary>
    public void LinkPartsBase()
    {
        foreach (var part in level.parts)
        {
            var direct = ListedBefore(part).ToList();
            if (part.screw || part.def.strict)
            {
                needs[part] = direct;
                continue;
            }
            var backed = direct.FindAll(other => other.screw || Touch(other, part) || InWay(other, part));
            foreach (var other in Deeper(direct))
            {
                if (other != part && !other.screw && !backed.Contains(other) && InWay(other, part))
                    backed.Add(other);
            }
            needs[part] = backed;
        }
        LinkBelow();
    }

    public IEnumerable<Part> ListedBefore(Part part) => part.def.after.Where(level.byId.ContainsKey).Select(id => level.byId[id]);

    List<Part> Deeper(List<Part> direct)
    {
        var found = new List<Part>();
        var open = new Stack<Part>(direct);
        while (open.TryPop(out var part))
        {
            foreach (var next in ListedBefore(part))
            {
                if (found.Contains(next))
                    continue;
                found.Add(next);
                open.Push(next);
            }
        }
        return found;
    }

    void LinkBelow()
    {
        foreach (var part in level.parts)
            below[part] = level.parts.FindAll(other => needs.TryGetValue(other, out var waits) && waits.Contains(part));
    }

    /// <summary>The part's box at its seat, in the inner node's frame.</summary>
    public static Bounds HomeBox(Part part) => Bounds.Around(part.box.Centre + part.homePos, part.box.Size);

    /// <summary>Boxes that only touch intersect too.</summary>
    static bool Intersects(Bounds a, Bounds b) => a.Overlaps(b);

    static float Far(Bounds box, Vector3 way) => Vector3.Dot(box.Centre, way) + Vector3.Dot(box.Extents, Vector3.Abs(way));

    bool Touch(Part other, Part part) => Intersects(HomeBox(other).Grown(0.03f * level.radius), HomeBox(part));

    bool InWay(Part other, Part part)
    {
        var way = part.outDir;
        var (blocker, box) = (HomeBox(other), HomeBox(part));
        if (Far(blocker, way) <= Far(box, way) + 0.001f)
            return false;

        // Slimmer across the way, so that a neighbour which merely stands beside the part isn't in it.
        var slim = box.Size - 2 * 0.12f * box.Size * (Vector3.One - Vector3.Abs(way));
        return Intersects(Bounds.Around(box.Centre, slim).With(Bounds.Around(box.Centre + 4 * level.radius * way, slim)), blocker);
    }

    /// <summary>
    /// Takes the whole graph from the plan. False, with the graph untouched, when the plan has none or a line is unusable.
    /// </summary>
    bool PlanNeeds()
    {
        if (level.plan is not { needs: { Count: > 0 } texts } plan)
            return false;

        var planned = level.parts.ToDictionary(part => part, _ => new List<Part>());
        string? bad = texts.Find(text => PlanLines.NeedsIn(text ?? "") is not var (id, _) || !level.byId.ContainsKey(id));
        if (bad != null)
            Log.Warn($"[{level.data.key}] plan needs: unknown part in '{bad}', the links worked out instead");
        if (bad != null || !plan.Lines.Needs.All(line => TakeNeeds(planned[level.byId[line.Id]], line.WaitsFor)))
            return false;

        if (!planRelinked)
        {
            foreach (var (part, id) in planUnlinked)
            {
                if (level.byId.TryGetValue(id, out var unlinked) && planned.TryGetValue(part, out var waits))
                    waits.Remove(unlinked);
            }
        }
        foreach (var part in level.parts)
            needs[part] = planned[part];
        LinkBelow();
        return true;
    }

    bool TakeNeeds(List<Part> waits, string[] ids)
    {
        if (Array.Find(ids, id => !level.byId.ContainsKey(id)) is { } unknown)
        {
            Log.Warn($"[{level.data.key}] plan needs: unknown part '{unknown}', the links worked out instead");
            return false;
        }
        foreach (string id in ids)
            Level.AddOnce(waits, level.byId[id]);
        return true;
    }

    bool NoneMissingBelow(Part part)
    {
        if (!below.TryGetValue(part, out var under))
            return true;
        foreach (var other in under)
        {
            if (!other.inDevice)
                return false;
        }
        return true;
    }

    /// <summary>
    /// A chain is rebuilt one joint at a time: the next piece may join only when every joint already closed is screwed.
    /// Null for a part that belongs to no joint.
    /// </summary>
    public bool? ChainAllows(Part part) => part.screw ? ChainAllowsScrew(part.Id) : ChainAllowsPiece(part.Id);

    bool? ChainAllowsScrew(string id)
    {
        foreach (var (a, b, screws) in level.plan?.Lines.ChainJoints ?? [])
        {
            if (Array.IndexOf(screws, id) >= 0)
                return InPlace(a) && InPlace(b);
        }
        return null;
    }

    bool? ChainAllowsPiece(string id)
    {
        bool inChain = false, begun = false, joins = false, joinsWithoutScrews = false, screwMissing = false;
        foreach (var (a, b, screws) in level.plan?.Lines.ChainJoints ?? [])
        {
            var (aIn, bIn) = (InPlace(a), InPlace(b));
            bool mine = a == id || b == id;
            inChain |= mine;
            begun |= aIn || bIn;
            joins |= (a == id && bIn) || (b == id && aIn);
            joinsWithoutScrews |= mine && screws.Length == 0 && (aIn || bIn);
            screwMissing |= aIn && bIn && AnyOut(screws);
        }
        if (!inChain)
            return null;
        return !begun || (joins && (joinsWithoutScrews || !screwMissing));
    }

    bool InPlace(string id) => level.byId.TryGetValue(id, out var part) && part.inDevice && !part.busy;

    /// <summary>Whether one of these parts is out of the device; unknown ids don't count.</summary>
    bool AnyOut(string[] ids)
    {
        foreach (string id in ids)
        {
            if (level.byId.TryGetValue(id, out var part) && !part.inDevice)
                return true;
        }
        return false;
    }

    /// <summary>The parts that can come out at once on the way to freeing this one.</summary>
    public List<Part> FreeOnWay(Part part) => Walk(part, Blockers).FindAll(next => Blockers(next).Count == 0);

    /// <summary>How many parts come out before this one, screws aside.</summary>
    public int PartsOnWay(Part part) => Walk(part, Blockers).Count(static next => !next.screw);

    /// <summary>The parts that can go in at once on the way to fitting this one.</summary>
    List<Part> FitsOnWay(Part part) => Walk(part, MissingBelow).FindAll(next => MissingBelow(next).Count == 0);

    /// <summary>All that a part waits for, each after what it waits for itself.</summary>
    static List<Part> Walk(Part start, Func<Part, List<Part>> waitsFor)
    {
        var order = new List<Part>();
        var visited = new HashSet<Part> { start };
        Visit(start);
        return order;

        void Visit(Part part)
        {
            foreach (var next in waitsFor(part).Where(visited.Add))
            {
                Visit(next);
                order.Add(next);
            }
        }
    }

    /// <summary>How deep a part sits; its size breaks ties.</summary>
    public float BaseScore(Part part) =>
        part.box.Size.Length()
            + 1000 * level.parts.Count(other => other != part && below.TryGetValue(other, out var under) && under.Contains(part));

    /// <summary>For whoever writes a plan: the links, as "part:waitsFor", that the seats don't back.</summary>
    public List<string> LooseNeeds(bool wayOnly) =>
    [
        .. from part in level.parts
           where !part.screw && !part.def.strict && needs.ContainsKey(part)
           from other in needs[part]
           where !other.screw && (wayOnly || !Touch(other, part)) && !InWay(other, part)
           select $"{part.Id}:{other.Id}",
    ];

    /// <summary>Those who waited for the part now wait for what it waited for: a cover must not close over an empty case.</summary>
    public static void CloseGap(Dictionary<Part, List<Part>> waits, Part gone)
    {
        waits.Remove(gone, out var inherited);
        foreach (var (part, list) in waits)
        {
            if (list.Remove(gone))
                list.AddRange([.. (inherited ?? []).Where(other => other != part && !list.Contains(other))]);
        }
    }
}
