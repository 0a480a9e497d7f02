/*
 * Checks by simulation that a device can be taken apart and put together again, and reports in
 * lines of text. Needs maps each part to those that must come off before it; ShapeNeeds derives it
 * from the record and from what the rays met, and AuditPlanLines reads it from plan text.
 * AuditRemoval then plays the order through: TakeApart removes free and visible parts pass by
 * pass, switching their colliders off so that the next rays see what lies beneath, and PutBack
 * runs the links in reverse. AuditLevel joins these steps and can move hidden screws on the way.
 */
using System.Globalization;
using System.Text;

namespace Velmora.Bench;

using Needs = Dictionary<Part, List<Part>>;

/// <summary>
/// For whoever makes a device: asks its real shapes whether every part can be seen and taken out in its turn, and answers in text.
/// The level must be fresh and at rest. The game never runs it, and a level whose screws it has moved is only a working copy.
/// </summary>
public sealed partial class LevelAudit(Level level)
{
    /// <summary>The six axes and the eight diagonals.</summary>
    public static readonly Vector3[] AuditDirs = BuildAuditDirs();

    /// <summary>
    /// The three bits of i choose a corner of a cube: 5 is 1, 0, 1, which becomes (1, -1, 1) and is
    /// then normalised.
    /// </summary>
    static Vector3[] BuildAuditDirs() =>
    [
        Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ,
        .. Enumerable.Range(0, 8).Select(i => (new Vector3(i >> 2, i >> 1 & 1, i & 1) * 2 - Vector3.One).Normalised),
    ];

    /// <summary>The whole report. Its NEEDS and SCREWAT lines can be pasted into a plan.</summary>
    /// <param name="fix">Moves screws that are hidden onto open surface of the part that they hold.</param>
    public string AuditLevel(bool fix)
    {
        var log = new StringBuilder();
        var needs = ShapeNeeds(log);
        var moves = new Dictionary<Part, Vector3>();
        string report = AuditRemoval(needs, fix ? moves : null);
        if (moves.Count > 0)
        {
            // The rest of the first report is dropped, since it describes the device before the
            // screws had moved.
            foreach (string? line in report.Split('\n').Where(line => line.StartsWith("MOVED")))
                log.Append($"{line}\n");
            // Moved screws change what blocks what, so the links are worked out again. No log is
            // passed, or the ADD and DROP lines would come twice.
            needs = ShapeNeeds(null);
            report = AuditRemoval(needs, null);
        }
        log.Append($"{report}NEEDS {string.Join(' ', NeedsLines(needs))}\n");
        if (moves.Count > 0)
            log.Append($"SCREWAT {string.Join(' ', moves.Select(move => $"{move.Key.Id}:{V3(move.Value)}"))}\n");
        return log.ToString();
    }

    /// <summary>Tries a plan's lines, each kind separated by blanks. The screws stay where the lines put them.</summary>
    public string AuditPlanLines(string needsLines, string screwAtLines)
    {
        // Each part gets a list, even an empty one, because the removal looks up parts that no
        // line names.
        var needs = level.parts.ToDictionary(part => part, _ => new List<Part>());
        foreach (string piece in needsLines.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (PlanLines.NeedsIn(piece) is not var (headId, ids) || !level.byId.TryGetValue(headId, out var head))
                return BadName(piece);
            foreach (string id in ids)
            {
                if (!level.byId.TryGetValue(id, out var needed))
                    return BadName(id);
                needs[head].Add(needed);
            }
        }
        foreach (string piece in screwAtLines.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (PlanLines.Point(piece) is not var (id, seat) || !level.byId.TryGetValue(id, out var screw))
                return BadName(piece);
            // Both are set: the rays meet the screw where it stands, and homePos is where it is
            // seated.
            screw.obj.LocalPosition = screw.homePos = seat;
        }
        return AuditRemoval(needs, null);

        static string BadName(string piece) => $"BADNAME {piece}\n";
    }

    /// <summary>Takes the device apart and puts it back in thought. Empty when all goes well.</summary>
    /// <param name="moves">When given, hidden screws are moved, and their new seats noted here.</param>
    public string AuditRemoval(Needs? needs, Dictionary<Part, Vector3>? moves)
    {
        needs ??= level.Order.needs;
        var report = new StringBuilder();
        var switchedOff = new List<MeshCollider>();
        try
        {
            TakeApart(needs, moves, report, switchedOff);
        }
        finally
        {
            // Runs even when the simulation throws, so the level gets its colliders back. The list
            // holds those that were enabled before, so one that was already off stays off.
            switchedOff.ForEach(collider => collider.Enabled = true);
        }
        PutBack(needs, report);
        return report.ToString();
    }

    void TakeApart(Needs needs, Dictionary<Part, Vector3>? moves, StringBuilder report, List<MeshCollider> switchedOff)
    {
        var owners = AuditOwners();
        var left = level.parts.FindAll(part => part.inDevice);
        for (int pass = 1; left.Count > 0; pass++)
        {
            // A part is free once nothing that it needs is left in the device.
            var free = left.FindAll(part => !needs[part].Exists(left.Contains));
            if (free.Count == 0)
            {
                // Names each remaining part with what it still waits for; two that wait for each
                // other give STUCK a<b>,b<a>.
                report.Append($"STUCK {string.Join(',', left.Select(part => $"{part.Id}<{string.Join('+', needs[part].Where(left.Contains))}>"))}\n");
                return;
            }

            var hidden = new List<(Part part, float seen, Part? by)>();
            foreach (var part in free)
            {
                // The last part has nothing left to hide it and isn't tested.
                if (left.Count > 1 && !AuditSeen(part, owners, out float seen, out var by))
                    hidden.Add((part, seen, by));
            }
            // While some free part is visible, the hidden ones wait for a later pass that may
            // uncover them. If all are hidden they are reported and taken out anyway, so each pass
            // removes something and the loop ends.
            if (hidden.Count < free.Count)
                free.RemoveAll(part => hidden.Exists(each => each.part == part));
            else
                hidden.ForEach(each => report.Append(HiddenLine(each.part, each.seen, each.by?.Id ?? "?", pass)));

            foreach (var part in free)
            {
                left.Remove(part);
                foreach (var collider in Colliders(part).ToList())
                {
                    // Later rays pass through where this part was; owners may keep its colliders,
                    // as they are no longer hit.
                    collider.Enabled = false;
                    switchedOff.Add(collider);
                }
            }
        }

        string HiddenLine(Part part, float seen, string hider, int pass)
        {
            // Without moves, or with no better spot to be found, the screw stays and is reported
            // as COVER; other parts give HIDE. The number after r is the pass.
            if (moves == null || !part.screw || !AuditMoveScrew(part, owners, out var seat))
                return Plain($"{(part.screw ? "COVER" : "HIDE")} {part.Id} r{pass} seen {seen:0.00} by {hider}\n");
            moves[part] = seat;
            return $"MOVED {part.Id} (was under {hider})\n";
        }
    }

    void PutBack(Needs needs, StringBuilder report)
    {
        var left = level.parts.ToList();
        while (left.Count > 0)
        {
            // The reverse of removal: a part fits when no part still out had to wait for it. If
            // the lid needs the screw off first, the lid goes in first and the screw after it.
            var fitting = left.FindAll(part => !left.Exists(under => needs[under].Contains(part)));
            if (left.RemoveAll(fitting.Contains) > 0)
                continue;
            report.Append($"RSTUCK {string.Join(',', left)}\n");
            return;
        }
    }

    /// <summary>The links of the record, less those between parts that don't touch, and with those that the shapes call for.</summary>
    public Needs ShapeNeeds(StringBuilder? log)
    {
        ShapeRays(out var block, out var rest, out var rays);
        var needs = NeedsOfRecord();
        foreach (var part in level.parts)
        {
            // FindAll returns a list of its own, so links can be removed from needs during the
            // loop.
            foreach (var other in needs[part].FindAll(other => !Holds(part, other)))
            {
                needs[part].Remove(other);
                log?.Append($"DROP {part.Id} needs {other.Id}\n");
            }
        }
        foreach (var part in level.parts)
        {
            // Blocked rays needed for a link: at least 4, and a quarter of a screw's rays or a
            // tenth of another part's. With 121 rays that makes 31 and 13.
            int least = Math.Max(4, (int)MathF.Ceiling((part.screw ? 0.25f : 0.1f) * rays[part]));
            // The strongest blockers go first, since a link once added can turn a weaker one into
            // a loop.
            foreach (var (blocker, count) in block[part].OrderByDescending(each => each.Value))
            {
                if (count < least || WaitsFor(needs, part, blocker))
                    continue;
                // Adding this link would close a circle and leave both parts stuck, so it is
                // logged and left out.
                if (WaitsFor(needs, blocker, part))
                {
                    log?.Append($"LOOP {part.Id} is behind {blocker.Id} ({count}/{rays[part]}) but {blocker.Id} waits for it\n");
                    continue;
                }
                needs[part].Add(blocker);
                log?.Append($"ADD {part.Id} needs {blocker.Id} ({count}/{rays[part]})\n");
            }
        }
        return needs;

        bool Holds(Part part, Part other) =>
            part.def.strict || (other.screw && part.def.after.Contains(other.Id)) || Touches(part, other) || Touches(other, part);

        // Two rays at least, in front or close behind, so a single stray hit doesn't keep a link
        // alive.
        bool Touches(Part a, Part b) => block[a].GetValueOrDefault(b) >= 2 || rest[a].GetValueOrDefault(b) >= 2;
    }

    Needs NeedsOfRecord()
    {
        // These copies hold on to the lists themselves, not their contents, so the restoring below
        // counts on LinkPartsBase setting new lists and not changing the old ones.
        Needs keptNeeds = new(level.Order.needs), keptBelow = new(level.Order.below);
        level.Order.LinkPartsBase();
        // Copied list by list, so that ShapeNeeds can edit the result without touching the level's
        // order.
        var needs = level.Order.needs.ToDictionary(each => each.Key, each => each.Value.ToList());
        foreach (var part in level.parts)
            (level.Order.needs[part], level.Order.below[part]) = (keptNeeds[part], keptBelow[part]);
        return needs;
    }

    /// <summary>
    /// Follows the links to any depth: if a needs b and b needs c, a waits for c. met keeps a
    /// circle in the links from recursing without end.
    /// </summary>
    static bool WaitsFor(Needs needs, Part part, Part other)
    {
        var met = new HashSet<Part>();
        return Reaches(part);

        bool Reaches(Part from) => needs[from].Exists(next => next == other || (met.Add(next) && Reaches(next)));
    }

    /// <summary>
    /// Sorted ordinally inside and out, so equal links give equal text whatever order they were
    /// found in; parts that need nothing are left out.
    /// </summary>
    public static List<string> NeedsLines(Needs needs) =>
    [
        .. needs.Where(each => each.Value.Count > 0)
            .Select(each => $"{each.Key.Id}:{string.Join(',', each.Value.Select(part => part.Id).Order(StringComparer.Ordinal))}")
            .Order(StringComparer.Ordinal),
    ];

    /// <summary>How large each seated screw looks, in stage units.</summary>
    public string ScrewSizes() => string.Join(' ',
        from part in level.parts
        where part.screw && part.inDevice && part.renderers.Count > 0
        let box = part.renderers.Aggregate(Bounds.Empty, (all, renderer) => all.With(renderer.Bounds))
        let rim = box.Centre + level.world.cam.Node.Right * (0.7f * box.Extents.Length())
        select Plain($"{part.Id}:{2 * Vector2.Distance(level.world.Project(rim), level.world.Project(box.Centre)):0.0}"));

    /// <summary>
    /// The invariant culture keeps the decimal point a point on any machine; a decimal comma would
    /// clash with the commas between coordinates.
    /// </summary>
    static string Plain(FormattableString text) => FormattableString.Invariant(text);

    /// <summary>
    /// Up to three decimals without trailing zeros: (0.5, 0, -1.25) gives 0.5,0,-1.25.
    /// </summary>
    static string V3(Vector3 v) => Plain($"{v.X:0.###},{v.Y:0.###},{v.Z:0.###}");
}
