/*
 * Turns a built device into the record it is played by. Bake copies the recipe's settings,
 * measures the device, makes the part records, adds the job state and lets PaintPlan finish.
 * Values recorded in the recipe's derived data are reused where they still hold, and the rest is
 * measured from the nodes. The order matters: parts need the radius, and the job state needs the
 * distances that Part leaves in redo.
 */
namespace Velmora.Device;

/// <summary>Works out the record that a recipe's device is played by. Devices with a model file have theirs made by the workshop.</summary>
public static partial class JobBaker
{
    /// <summary>
    /// HeadGap and Clearance make up AutoDist: radius 2 and a part 0.5 tall going up give 0.12 * 2
    /// + 1.1 * 0.5 = 0.79.
    /// </summary>
    const float RadiusChanged = 0.001f, HeadGap = 0.12f, Clearance = 1.1f;

    public static DeviceData Bake(BuiltDevice b)
    {
        (var r, var device) = (b.recipe, b.recipe.device);
        // Rotations are taken only with exactly four numbers, and copied, so the record does not
        // share the recipe's arrays.
        var d = new DeviceData
        {
            key = r.key!,

            // What only borrows pieces of another device neither does what that does, nor pays like it.
            baseKey = r.parts.Exists(RecipeBuilder.IsBaseNode) ? RecipeLoader.BaseKey(r) : null,

            // An exploded view that was planned for other meshes would no longer fit.
            glbHash = RecipeMeshes.Files(r) is [(_, var hash), ..] ? RecipeMeshes.Short(hash) : null,
            job = r.slot ?? 0,
            name = r.name,
            nameVi = r.nameVi,
            tip = r.tip,
            tipVi = r.tipVi,
            palette = r.palette?.Where(entry => entry.Value != null).ToDictionary(entry => entry.Key, entry => entry.Value!),
            showFront = device.showFront,
            startTurnZ = device.startTurnZ,
            startRot = device.startRot is { Length: 4 } start ? [.. start] : null,
            finishRot = device.finishRot is { Length: 4 } finish ? [.. finish] : null,
            tasks = device.tasks,
            style = device.style,
            stylePart = device.stylePart,
            dirtStrength = device.dirtStrength,
            wear = device.wear,
            wearUp = string.IsNullOrEmpty(device.wearUp) ? "+y" : device.wearUp,
            paintColor = device.paintColor,
            paintWhole = device.paintWhole,
            screw = device.screw,
            viewScale = device.viewScale,
            screwScale = device.screwScale,
            stickerOnPaintSide = device.stickerOnPaintSide,
            stickerFace = device.stickerFace,
        };

        // What the editing tool measured holds only for the shape that it saw.
        bool trust = !b.geometryEdited && r.derived != null;
        // Has to run before the parts are made, because Part reads d.radius.
        Measure(d, b, trust);
        // A recorded radius of 1 against 1.0005 now is no change, so recorded distances survive
        // tiny measuring differences.
        bool resized = r.derived == null || Math.Abs(d.radius - r.derived.radius) > RadiusChanged;
        // Filled by Part and read by Game, so that both records give a recomputed part the same
        // distance.
        var redo = new Dictionary<string, float>();
        var job = new JobIds(r.job);
        d.parts = r.parts.ConvertAll(rp => Part(rp, b, d, job, redo, trust, resized));
        d.screwCount = d.parts.Count(part => part.screw);
        d.partCount = d.parts.Count - d.screwCount;
        // ConvertAll has already run for each part here, so redo is complete.
        if (r.job != null)
            d.game = Game(b, d, job, trust, redo);
        PaintPlan.Apply(d);
        return d;
    }

    /// <summary>The box round all parts, in the device's axes.</summary>
    public static Box3Data DeviceBox(BuiltDevice b)
    {
        List<Vector3> corners = [];
        foreach (var rp in b.recipe.parts)
        {
            // A recorded box is used only for parts in asBase; others are measured from their
            // node, and a part with neither is skipped.
            var box = b.asBase.Contains(rp.id!) && rp.derived?.box is { } known ? known
                : b.keyNode.Find(rp.id) is { } node ? PartBox(node, rp.IsScrew) : null;
            if (box is not { min: { } min, max: { } max })
                continue;
            (var low, var high, var pos) = (Vector(min), Vector(max), Vector(rp.pos));
            // A part without size would otherwise add its bare position and stretch the box. A
            // flat part still has a diagonal and counts.
            bool empty = Vector3.DistanceSquared(low, high) < 1e-10f && min[0] == 0 && max[0] == 0;
            if (!empty)
                corners.AddRange([low + pos, high + pos]);
        }
        // Aggregate throws on an empty list. The zero box leads to a centre and radius of zero in
        // Measure.
        if (corners.Count == 0)
            return new Box3Data { min = [0, 0, 0], max = [0, 0, 0] };
        return new Box3Data { min = Numbers(corners.Aggregate(Vector3.Min)), max = Numbers(corners.Aggregate(Vector3.Max)) };
    }

    /// <summary>Round the part's own origin, in the device's axes. A screw's is without its scale, which the record gives.</summary>
    public static Box3Data PartBox(Node node, bool screw) =>
        RecipeBuilder.BoxIn(node, node.WorldToLocal * Maths.Trs(Vector3.Zero, node.LocalRotation, screw ? Vector3.One : node.LocalScale));

    /// <summary>Far enough to clear the seat, with a little air.</summary>
    public static float AutoDist(Box3Data box, Vector3 outDir, float radius) =>
        HeadGap * radius + Clearance * Vector3.Dot(Vector3.Abs(outDir), Vector(box.max) - Vector(box.min));

    /// <summary>Whether a part's travel follows from its size, because the recipe says so or because the tool's did.</summary>
    public static bool DistAuto(RecipePart rp, Recipe r)
    {
        if (rp.distAuto is { } given)
            return given;
        // Without a recorded box and distance nothing can be compared, so the recipe's distance is
        // taken as set by hand.
        if (rp.derived is not { box: { } box, dist0: { } before } || r.derived == null)
            return false;
        float scale = rp.screw == null ? 1 : rp.derived.scale0 ?? rp.screw.scale;
        // Uses the recorded radius, not the new one, to ask whether the old distance came from the
        // same formula.
        float after = scale * AutoDist(box, Norm(rp.outDir), r.derived.radius);
        // The tolerance is 0.002 up to a distance of 1 and grows with it beyond: 0.01 at 5. If the
        // formula gives 0.67, a recorded 0.671 is automatic and 0.68 is not.
        return Math.Abs(after - before) < 0.002f * Math.Max(1, before);
    }

    /// <summary>Up for none, and for one that is too short to point anywhere.</summary>
    public static Vector3 Norm(float[]? v)
    {
        // An array of fewer than three numbers becomes zero in Vector, and so ends as up too.
        var direction = v == null ? Vector3.UnitY : Vector(v);
        if (direction.LengthSquared() <= 1e-12f)
            return Vector3.UnitY;
        // Lengths above 1e-6 and up to 1e-5 give zero, so callers cannot count on a unit vector.
        return direction.Length() <= 1e-5f ? Vector3.Zero : Vector3.Normalize(direction);
    }

    /// <summary>To four decimals, half to even.</summary>
    public static float R4(float v) => (float)(Math.Round(v * 1e4) / 1e4);

    static void Measure(DeviceData d, BuiltDevice b, bool trust)
    {
        if (trust)
        {
            (d.center, d.radius, d.bounds) = (b.recipe.derived!.center, b.recipe.derived.radius, b.recipe.derived.bounds);
            return;
        }
        // The radius is half the box's diagonal: a box of 3 by 4 by 0 gives 2.5.
        d.bounds = DeviceBox(b);
        (var low, var high) = (Vector(d.bounds.min), Vector(d.bounds.max));
        d.center = Rounded((low + high) / 2);
        d.radius = R4(Vector3.Distance(low, high) / 2);
    }

    static PartData Part(RecipePart rp, BuiltDevice b, DeviceData d, JobIds job, Dictionary<string, float> redo, bool trust, bool resized)
    {
        (string id, bool screw, var way) = (rp.id!, rp.IsScrew, Norm(rp.outDir));
        // Null for parts outside asBase, which makes scale, box, distance and rotation below fall
        // back to the recipe or the node.
        var known = b.asBase.Contains(id) ? rp.derived : null;
        float scale = known?.scale0 ?? rp.screw?.scale ?? 1;
        var box = known?.box
            ?? (b.keyNode.Find(id) is { } node ? PartBox(node, screw) : new Box3Data { min = [0, 0, 0], max = [0, 0, 0] });
        // A distance is worked out anew only if it follows from size and either the device's
        // radius changed or the part has no usable record. A screw's box lacks its scale, so the
        // scale is applied here; other boxes include theirs.
        if (!trust && DistAuto(rp, b.recipe) && (resized || known == null))
            redo[id] = R4(AutoDist(box, way, d.radius) * (screw ? scale : 1));

        // The distance comes from redo first, then the record, then the recipe. Screws get no
        // fault games or hints.
        return new PartData
        {
            id = id,
            name = rp.name,
            nameVi = rp.nameVi,
            screw = screw,
            holds = rp.screw?.holds,
            screwLook = rp.screw?.look,
            after = [.. rp.after],
            strict = rp.strict,
            outDir = rp.outDir ?? [0, 1, 0],
            outGiven = rp.outGiven,
            dist = redo.TryGetValue(id, out float dist) ? dist : known?.dist0 ?? rp.dist,
            twist = rp.twist,
            faceToFit = rp.faceToFit,
            pos = rp.pos ?? [0, 0, 0],
            rot = rp.rot ?? [0, 0, 0],
            quat = known?.quat ?? Array.ConvertAll(RecipeBuilder.ThreeQuat(rp.rot), part => R4((float)part)),
            box = box,
            scale = scale,
            dirt = rp.dirt,
            dirtInside = rp.dirtInside ?? false,
            dirtKind = rp.dirtKind,
            dirtFade = rp.dirtFade,
            dirtSides = rp.dirtSides,
            dirtLook = rp.dirtLook,
            dirtBase = rp.dirtBase,
            dirtBase2 = rp.dirtBase2,
            dirtAll = rp.dirtAll,
            dirtFront = rp.dirtFront,
            dirtNodes = [.. rp.dirtNodes],
            breaks = rp.breaks,
            breaksVi = rp.breaksVi,
            housing = rp.housing,
            merged = [.. rp.merged],
            glow = rp.glow,
            spin = rp.spin,
            found = rp.found,
            wear = rp.wear,
            job = rp.derived?.job0 ?? job.FlagsOf(id),
            faultGames = screw ? [] : FaultGames(rp.name, rp.breaks),
            faultHints = screw ? [] : FaultHints(rp.name, rp.breaks),
            turns = screw ? 3 : rp.twist ? 1 : 0,
            outSeconds = screw ? 0.55f : rp.twist ? 0.5f : 0.35f,
            headTop = screw ? known?.headTop ?? HeadTop(rp, box, way, scale) : null,
        };
    }

    static float[] HeadTop(RecipePart rp, Box3Data box, Vector3 way, float scale)
    {
        // The furthest corner along the way out takes, on each axis, the side that the way points to.
        (var low, var high) = (Vector(box.min), Vector(box.max));
        // For a box from 0 to 2 in height, up reaches 2 and down reaches 0.
        float reach = Vector3.Dot(Vector3.Max(low * way, high * way), Vector3.One);
        // The clamp keeps the head from falling behind the part's origin. At height 3 with scale
        // 0.5 and reach 2, the top is at 4.
        return Rounded(Vector(rp.pos) + scale * Math.Max(0, reach) * way);
    }

    /// <summary>
    /// Null and short arrays give zero; numbers after the third are ignored.
    /// </summary>
    static Vector3 Vector(float[]? v) => v is [var x, var y, var z, ..] ? new Vector3(x, y, z) : default;

    static float[] Numbers(Vector3 v) => [v.X, v.Y, v.Z];

    static float[] Rounded(Vector3 v) => [R4(v.X), R4(v.Y), R4(v.Z)];
}
