/*
 * Carries the aged look to the shader, partly in globals and partly in each material.
 * EnsureGlobals loads the two textures and then calls Refresh, which sends the overall strength.
 * SetupPart works out each box's shape values and nearby screws, and has WearOf choose two kinds
 * of wear, through Tone when Tasks is set; so Tasks must be set, and each material must hold its
 * class, before it runs. The reveal band is written to single materials, while the shine is
 * global.
 */
namespace Velmora.Look;

/// <summary>The aged look: what it writes into a part's materials, the band that makes a part new, and a finished device's shine.</summary>
public static partial class OldLook
{
    public const float MaskScale = 2.4f, ColourScale = 1.2f, AuthoredStrength = 1;

    public static readonly PropertyId ClassId = "_OldClass", BrokenId = "_OldBroken", OnlyId = "_OldOnly";

    static readonly PropertyId WearId = "_OldWear", WhereId = "_OldWhere", BoxCId = "_OldBoxC", BoxHId = "_OldBoxH", UpId = "_OldUp";
    static readonly PropertyId GrubbyId = "_OldGrubby", WashesId = "_OldWashes", SpotsId = "_OldSpots";
    static readonly PropertyId RevealId = "_OldReveal", RevealKId = "_OldRevealK";
    static readonly PropertyId ShineId = "_LookShine", ShineKId = "_LookShineK";

    static Texture? colours, mask;

    static OldLook()
    {
        WearPictures.AddPainters();
        // Static state outlives a run in the same process, so it goes back to its defaults here;
        // the textures and the table are let go and fetched again on demand.
        App.Stopped += () =>
        {
            (Enabled, PolishOnInstall, ClassDefaults, CleanToolAge, DebugClasses) = (true, true, true, false, false);
            (Strength, Boost, Force) = (0.7f, 1, 0);
            (Tasks, overrides, colours, mask) = (null, null, null, null);
        };
    }

    /// <summary>
    /// Enabled and Strength are only stored: the shader learns of a change at the next Refresh,
    /// which Force and DebugClasses call by themselves.
    /// </summary>
    public static bool Enabled { get; set; } = true;

    /// <summary>A part loses its wear when it is fitted back.</summary>
    public static bool PolishOnInstall { get; set; } = true;

    public static float Strength { get; set; } = 0.7f;

    /// <summary>For tuning: every part is at least this aged.</summary>
    public static float Force
    {
        get;
        set
        {
            field = Maths.Clamp01(value);
            Refresh();
        }
    }

    /// <summary>For tuning: each class in a colour of its own.</summary>
    public static bool DebugClasses
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    public static void EnsureGlobals()
    {
        // A destroyed texture counts as null here and is loaded again; a living one is kept.
        colours = colours.IfAlive() ?? Resources.Load<Texture>(WearPictures.ColoursPath);
        mask = mask.IfAlive() ?? Resources.Load<Texture>(WearPictures.MaskPath);
        Shader.Globals.Set("_LookOldCol", colours);
        Shader.Globals.Set("_LookOldMask", mask);
        if (Enabled && (colours == null || mask == null))
            Log.WarnOnce($"[oldlook] {WearPictures.ColoursPath} or {WearPictures.MaskPath} is missing: devices show no ageing");
        Refresh();
        ShineOff();
    }

    public static void Refresh()
    {
        // Without both textures the strength is 0, as if the look were off. EnsureGlobals
        // therefore has to fetch them before it calls this.
        float strength = Enabled && colours.Exists() && mask.Exists() ? Strength * Ageing.AgeK : 0;
        Shader.Globals.Set("_LookOld", new Vector4(strength, MaskScale, ColourScale, Force));
        Shader.Globals.Set("_LookOldB", new Vector4(AuthoredStrength * Ageing.AgeK, 0, 0, 0));
        Shader.Globals.Set("_LookOldDebug", DebugClasses ? 1 : 0);
    }

    /// <summary>How aged a part is, from 0 to 1; later jobs bring older things.</summary>
    public static float PartAmount(bool dirt, bool broken, bool screw, int jobIndex, float rnd, string? deviceKey)
    {
        // A dirty part with rnd 0.5 at job 5 gets 0.75 + 0.2 = 0.95, times 0.89, so about 0.85
        // before the shabby and device factors. Screws leave rnd out. The clamp comes last, so a
        // sum above 1 can still be brought down by a small device factor.
        float amount = (screw ? 0.85f : rnd * 0.14f + 0.68f) + (dirt ? 0.2f : 0) + (broken ? 0.25f : 0);
        amount *= Maths.Clamp01(jobIndex / 10f) * 0.22000003f + 0.78f;
        if (jobIndex >= DeviceLook.FirstShabbyJob)
            amount *= 1.4f;
        return Maths.Clamp01(amount * DeviceAmount(deviceKey));
    }

    /// <summary>A position p of the record lies at <paramref name="off"/> + p / <paramref name="tile"/> in the boxes' space.</summary>
    public static void SetupPart(IReadOnlyList<MeshBox>? boxes, PartData? pd, DeviceData? data, float tile, Vector3 off, Vector3 up)
    {
        if (boxes is not { Count: > 0 } || pd == null)
            return;
        var all = boxes.Aggregate(Bounds.Empty, (sum, box) => sum.With(new Bounds(box.min, box.max)));
        float lo = boxes.Min(box => box.lo), hi = boxes.Max(box => box.hi);
        // Small parts get a finer pattern, within 2.4 to 12: a largest extent of 0.5 gives 4.4,
        // and one of 0.1 would give 22 and is held at 12. The floor of 0.05 keeps a point-like
        // part from dividing by zero.
        float tiling = Maths.Clamp(2.2f / MathF.Max(all.Extents.Largest, 0.05f), MaskScale, 5 * MaskScale);
        var authored = AuthoredWear(pd);
        var screws = data != null && tile > 0 ? ScrewSpots(pd, data, tile, off) : [];

        foreach (var box in boxes.Where(box => box.r.Exists()))
        {
            // A flat mesh has a side of zero, so each half gets a tiny least size.
            Vector3 centre = (box.min + box.max) / 2, half = Vector3.Max((box.max - box.min) / 2, new Vector3(0.0001f));
            // The sum less the largest and the smallest leaves the middle half-size: (0.5, 0.2,
            // 0.01) gives 0.2, and so an edge of 0.028.
            float edge = Maths.Clamp(0.14f * (Vector3.Sum(half) - half.Largest - half.Smallest), 0.008f, 0.12f);
            // The four screws nearest to this box. Zeros fill up the rest, so the array has four
            // entries even for a part without screws.
            Vector4[] spots = [.. screws.OrderBy(spot => Vector3.DistanceSquared(spot.AsVector3(), centre)).Concat(new Vector4[4]).Take(4)];
            foreach (var material in box.r.Materials.OfType<Material>().Where(IsAged))
            {
                var (first, second) = WearOf(material, authored, pd.id);
                material.Set(WearId, new Vector4((float)first.kind, first.amount, (float)second.kind, second.amount));
                material.Set(WhereId, new Vector4((float)first.where, (float)second.where, tiling, edge));
                material.Set(BoxCId, new Vector4(centre, lo));
                material.Set(BoxHId, new Vector4(half, hi));
                material.Set(UpId, new Vector4(up, box.round));
                material.Set(SpotsId, spots);
            }
        }
    }

    public static OldClass ClassOf(Material material) => (OldClass)Maths.RoundEven(material.GetFloat(ClassId));

    /// <summary>By the part's largest piece: 1 metal, 2 glass, 3 wood, 0 anything else.</summary>
    public static int RevealKind(Node? obj)
    {
        // Size is the squared diagonal of the bounds. Pieces with another shader are left out, as
        // they hold no class to go by.
        var largest = LookUtil.RenderersUnder(obj).Where(renderer => renderer.Material?.Shader == DeviceLook.Shader)
            .MaxBy(renderer => renderer.Bounds.Size.LengthSquared());
        return largest == null ? 0 : ClassOf(largest.Material!) switch
        {
            OldClass.Steel or OldClass.Brass => 1,
            OldClass.Glass => 2,
            OldClass.Wood => 3,
            _ => 0,
        };
    }

    public static List<Material> PartMaterials(Node? obj, List<Material>? into = null)
    {
        into ??= [];
        // Except drops what the list already holds and also repeats among the new ones, so several
        // nodes can be gathered into one list without doubles.
        into.AddRange([.. LookUtil.MaterialsUnder(obj).Where(IsAged).Except(into)]);
        return into;
    }

    /// <summary>
    /// A band of light across <paramref name="dir"/>, in the world; what it has passed looks new for as long as it is on.
    /// </summary>
    public static void SetReveal(IReadOnlyList<Material> mats, Vector3 dir, float pos, float width, float glow, int kind, bool on)
    {
        for (int i = 0; i < mats.Count; i++)
        {
            mats[i].IfAlive()?.Set(RevealId, new Vector4(dir, pos));
            // Turning the band off only sets the last number to 0; the wear values stay untouched,
            // so the worn look comes back.
            mats[i].IfAlive()?.Set(RevealKId, new Vector4(MathF.Max(width, 0.0001f), glow, kind, on ? 1 : 0));
        }
    }

    public static void ShineOff() => Shader.Globals.Set(ShineKId, Vector4.Zero);

    public static void SetShine(Vector3 dir, float pos, float width, float strength, float pulse)
    {
        Shader.Globals.Set(ShineId, new Vector4(dir, pos));
        Shader.Globals.Set(ShineKId, new Vector4(MathF.Max(width, 0.0001f), MathF.Max(strength, 0), MathF.Max(pulse, 0), 0));
    }

    static bool IsAged(Material material) => material.Shader == DeviceLook.Shader && ClassOf(material) != OldClass.None;

    /// <summary>
    /// Entries of an unknown kind are dropped, and an unknown place becomes Auto. An entry with
    /// amount 0 stays, and so still keeps the class's defaults away.
    /// </summary>
    static Entry[] AuthoredWear(PartData part) =>
    [
        .. from wear in (part.wear ?? []).OfType<WearData>()
           let kind = Parse(wear.kind, WearKind.None)
           where kind != WearKind.None
           select new Entry(kind, wear.amount > 0 ? MathF.Min(wear.amount, 1) : 0, Parse(wear.@where, WearWhere.Auto), wear.@on),
    ];

    /// <summary>
    /// Finds the screws that hold the part or that its "after" list names, each as a place with a
    /// radius in the fourth number. A screw whose box is 2 wide has radius 1, which at tile 10
    /// gives 1 * 1.3 / 10 = 0.13.
    /// </summary>
    static Vector4[] ScrewSpots(PartData part, DeviceData data, float tile, Vector3 off)
    {
        return [.. data.parts.Where(other => other is { screw: true, pos.Length: >= 3 })
            .Where(screw => screw.holds == part.id || part.after?.Contains(screw.id) == true)
            .Select(screw => new Vector4(off + new Vector3(screw.pos) / tile, Maths.Clamp(RadiusOf(screw) * 1.3f / tile, 0.012f, 0.2f)))];

        static float RadiusOf(PartData screw) => screw.box is { min.Length: >= 3, max.Length: >= 3 } box
            ? MathF.Max(0.6f, (new Vector3(box.max) - new Vector3(box.min)).Largest / 2)
            : 0.6f;
    }

    /// <summary>Settles the material's class and its mark of a fault as well, since both depend on the entries.</summary>
    static (Entry First, Entry Second) WearOf(Material material, Entry[] authored, string partId)
    {
        var cls = ClassOf(material);
        // A claim counts only if the claimed class can carry the entry's wear. On LightPlastic,
        // Rust on "metal" makes it Steel, but Yellowed on "metal" leaves it as it is. Later
        // entries start from the class that earlier ones settled.
        foreach (var entry in authored)
        {
            if (Claim(entry.on, cls) is var claimed && Suits(entry.kind, claimed))
                cls = claimed;
        }
        // Written back because ClassOf reads it from the material later, for instance to choose
        // the kind of reveal.
        material.Set(ClassId, (float)cls);
        // With no job laid out, the fitting entries are shown as written, without Tone's
        // softening, and the class's defaults only if none fits.
        if (Tasks == null)
        {
            var shown = Array.FindAll(authored, entry => entry.ShowsOn(cls)) is { Length: > 0 } fitting ? fitting : DefaultsOf(cls);
            return (shown.ElementAtOrDefault(0), shown.ElementAtOrDefault(1));
        }

        string? tasks = Tasks.GetValueOrDefault(partId);
        Tone(authored, cls, tasks, out var first, out var second);
        if (!Has(tasks, "spray"))
            material.Set(BrokenId, 0);
        material.Set(GrubbyId, Grubby(tasks) ? 1 : 0);
        material.Set(WashesId, Washes(tasks) ? 1 : 0);
        // A missing entry becomes the default one, with kind None and amount 0.
        return (first ?? default, second ?? default);
    }

    /// <summary>
    /// A mesh's box in the device's wear space, with the bits of the axes that it is round about and its reach along "up".
    /// </summary>
    public readonly record struct MeshBox(MeshRenderer r, Vector3 min, Vector3 max, int round, float lo, float hi);
}
