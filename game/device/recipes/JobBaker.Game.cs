/*
 * Builds the job state that a level is played by, from the recipe's job and the measured device.
 * Game is the entry: Bake calls it once the parts are made, because it needs the final radius and
 * centre and the travel distances that were worked out anew. Tasks, Repair and Paint each turn one
 * piece of the job into its playable form, and JobIds answers which parts are broken or dirty, for
 * Game and for the part records alike.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

// What the customer wants, as the level reads it.
public static partial class JobBaker
{
    /// <summary>The colours on offer.</summary>
    static readonly (string colour, string en, string vi)[] paints =
    [
        ("#e5484d", "cherry red", "đỏ anh đào"),
        ("#5ab9f6", "sky blue", "xanh da trời"),
        ("#f5c518", "sunny yellow", "vàng nắng"),
        ("#30a46c", "mint green", "xanh bạc hà"),
        ("#8e4ec6", "grape purple", "tím nho"),
        ("#f97316", "tangerine", "cam quýt"),
        ("#f4a6c6", "bubblegum pink", "hồng kẹo"),
        ("#2b2d33", "midnight black", "đen huyền"),
        ("#f4f1ea", "milk white", "trắng sữa"),
    ];

    /// <summary>
    /// The keys are the game names that the fault tables give. A name missing here leaves the
    /// Vietnamese title null.
    /// </summary>
    static readonly Dictionary<string, string> gameVi = new()
    {
        ["traces"] = "Nối mạch",
        ["tape"] = "Dán cách điện",
        ["rotate"] = "Xoay mạch",
        ["solder"] = "Hàn một nét",
    };

    /// <summary>
    /// Indexed by a repair's tier from 0, so tier 2 reads "Khó"; a tier outside 0 to 4 gives null.
    /// </summary>
    static readonly string[] tierVi = ["Dễ", "Vừa", "Khó", "Rất khó", "Cực khó"];

    /// <summary>The parts that a job names, by what is the matter with them.</summary>
    sealed class JobIds(RecipeJob? job)
    {
        /// <summary>
        /// A null job leaves the sets empty, so no part is flagged. Repeated ids within a list
        /// collapse and count once.
        /// </summary>
        readonly HashSet<string> broken = [.. job?.brokenIds ?? []];
        readonly HashSet<string> dust = [.. job?.dirtyIds ?? []];
        readonly HashSet<string> grime = [.. job?.grimeIds ?? []];

        /// <summary>
        /// Grime implies dirty, so a part listed only under grimeIds gets both flags.
        /// </summary>
        public JobFlags FlagsOf(string id) =>
            new() { broken = broken.Contains(id), dirty = dust.Contains(id) || grime.Contains(id), grime = grime.Contains(id) };

        /// <summary>
        /// Grime wins when a part is in both lists, since a part carries a single kind of dirt.
        /// </summary>
        public string? DirtOf(string id) => grime.Contains(id) ? "grime" : dust.Contains(id) ? "dust" : null;

        /// <summary>
        /// Stands in for a job without tasks of its own. Paint and sticker are yes or no, the
        /// others are numbers.
        /// </summary>
        public JObject CountsFor(RecipeJob job) => new()
        {
            ["dirty"] = grime.Count + dust.Count,
            ["grime"] = grime.Count,
            ["broken"] = broken.Count,
            ["paint"] = job.paint.Count > 0,
            ["sticker"] = job.sticker.Count > 0,
        };
    }

    /// <summary>
    /// Needs a recipe with a job. When trust is false the shape has changed, so radius and offset
    /// come from the new measurement, and the recorded scale is corrected to keep the device's
    /// apparent size: scale 2 at radius 1 becomes 1.6 at radius 1.25.
    /// </summary>
    static JobState Game(BuiltDevice b, DeviceData d, JobIds ids, bool trust, Dictionary<string, float> redo)
    {
        (var r, var job, var known) = (b.recipe, b.recipe.job!, b.recipe.derived?.game);
        // Part ids must be present and unique, or this throws.
        var parts = r.parts.ToDictionary(part => part.id!);
        // Degrees to radians, then halved as a quaternion needs: 90 degrees gives a startQuat of
        // 0, 0, 0.7071, 0.7071.
        double halfTurn = r.device.startTurnZ * 0.017453292 * 0.5;
        return new JobState
        {
            key = r.key,
            job = r.slot ?? 0,
            mistakeLimit = job.spice.slips,
            tasks = Tasks(job, ids),
            radius = trust && known != null ? known.radius : d.radius,
            innerOffset = (trust ? known?.innerOffset : null) ?? Rounded(-Vector(d.center)),
            devicePos = known?.devicePos,
            viewport = known?.viewport,
            deviceScale = known == null ? 0 : trust || d.radius <= 0 ? known.deviceScale
                : R4(known.deviceScale * r.derived!.radius / d.radius),
            startQuat = [0, 0, R4((float)Math.Sin(halfTurn)), R4((float)Math.Cos(halfTurn))],
            paintMain = known?.paintMain ?? r.device.paintMain,
            stickerScale = known?.stickerScale ?? r.device.stickerScale ?? 1,
            repairs = job.repairs.ConvertAll(repair => Repair(repair, parts.GetValueOrDefault(repair.id ?? ""))),
            paint = job.paint.ConvertAll(request => Paint(request, r.device.paintWhole)),
            sticker = job.sticker.ConvertAll(request => new StickerRequest { part = request.part, face = request.face }),
            paints = [.. paints.Select(paint => new PaintColor { color = paint.colour, nameEn = paint.en, nameVi = paint.vi })],
            parts = r.parts.ConvertAll(rp => new LivePart
            {
                id = rp.id!,
                screw = rp.IsScrew,
                outDir = rp.outDir ?? [0, 1, 0],
                dist = redo.GetValueOrDefault(rp.id!, rp.dist),
                scale = rp.screw?.scale ?? 1,
                broken = ids.FlagsOf(rp.id!).broken,
                dirt = ids.DirtOf(rp.id!),
            }),
        };
    }

    /// <summary>
    /// Later writes replace earlier ones of the same name, so wires from the spice beats an entry
    /// in the job's tasks. Values are cloned to keep the recipe's own JSON apart from the state.
    /// </summary>
    static JObject Tasks(RecipeJob job, JobIds ids)
    {
        JObject tasks = [];
        if (job.spice.d is { } aged)
            tasks["d"] = aged;
        // Only missing tasks are replaced by counts; an empty set of tasks stays empty.
        foreach ((string name, var value) in job.tasks ?? ids.CountsFor(job))
            tasks[name] = value?.DeepClone();
        if (job.spice.wires is { } wires)
            tasks["wires"] = wires.DeepClone();
        return tasks;
    }

    /// <summary>
    /// The repair's own fault text goes before the part's. The part is null when the id matches
    /// none, and then only the repair's text is left.
    /// </summary>
    static RepairState Repair(RecipeRepair repair, RecipePart? part) => new()
    {
        id = repair.id!,
        game = repair.game,
        fallback = repair.fallback,
        tier = repair.tier,
        slot = repair.slot,
        gameVi = gameVi.GetValueOrDefault(repair.game ?? ""),
        tierVi = tierVi.ElementAtOrDefault(repair.tier),
        fault = repair.fault ?? part?.breaks,
        faultVi = repair.faultVi ?? part?.breaksVi,
        puzzle = repair.puzzle ?? 0,
    };

    /// <summary>
    /// The palette's codes are lowercase, so "#E5484D" is still found as cherry red. A colour
    /// outside the palette keeps its code but gets null names.
    /// </summary>
    static PaintRequest Paint(RecipePaint request, bool whole)
    {
        (_, string? en, string? vi) = paints.FirstOrDefault(paint => paint.colour == request.color?.ToLowerInvariant());
        return new PaintRequest
        {
            part = request.part,
            color = request.color,
            face = request.face,
            nameEn = en,
            nameVi = vi,
            whole = whole,
        };
    }
}
