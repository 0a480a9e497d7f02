/*
 * Apply is the way in for a whole device: it works out which meshes may be written in place, then
 * ApplyLook sets the shader's globals, loads the device's entries and lets one Deal dress the
 * parts in order. Dress draws the amounts, converts each renderer's materials and has Bake write
 * the amounts into the mesh. The key and entries of that device stay behind in static fields,
 * which NoWear uses for things added later. All random draws come from generators seeded by the
 * job index.
 */
using System.Globalization;
using Newtonsoft.Json.Linq;

namespace Velmora.Look;

/// <summary>
/// Turns the plain materials of a model into those of the device shader, and deals each part of a device its wear. The same job
/// always looks the same.
/// </summary>
public static partial class DeviceLook
{
    /// <summary>From this job on, devices arrive much more worn.</summary>
    public const int FirstShabbyJob = 5;

    /// <summary>
    /// The UV sets that hold a place (WearSet) and a normal (AgeSet) in XYZ, each with its amount
    /// in W. Rescale later rewrites W alone, so both must stay four components wide.
    /// </summary>
    const int WearSet = 1, AgeSet = 2;
    const float ScrewWear = 0.02f;

    /// <summary>
    /// Set only while Apply runs. Own takes a mesh out as it claims it, and copies any mesh that
    /// isn't in here.
    /// </summary>
    static HashSet<Mesh>? inPlace;

    /// <summary>
    /// Static state would outlast a stop and bring the last device's key, tables and meshes into
    /// the next run. A new static cache of such data needs clearing here too.
    /// </summary>
    static DeviceLook() => App.Stopped += () =>
    {
        InPlace = null;
        ForgetTables();
        ForgetWear();
        ForgetProps();
    };

    /// <summary>While a job is built: the meshes that belong to its device alone, and so may be changed in place.</summary>
    public static IReadOnlyCollection<Mesh>? InPlace { get; set; }

    /// <summary>A factor on the wear of everything.</summary>
    public static float WearAll
    {
        get => Engine.Shader.Globals.GetFloat(LookIds.WearAll);
        set => Engine.Shader.Globals.Set(LookIds.WearAll, value);
    }

    /// <summary>
    /// A negative index turns the effect off; every job from 0 up gets the same 0.5.
    /// </summary>
    public static void SetComicLevel(int index) => Engine.Shader.Globals.Set(LookIds.ComicAmt, index < 0 ? 0 : 0.5f);

    /// <summary>Never throws: a part whose look fails keeps what it has got so far.</summary>
    public static void Apply(Node? inner, DeviceData? data, int jobIndex)
    {
        if (!inner.Exists() || data == null)
            return;
        var uses = LookUtil.RenderersUnder(inner).Select(renderer => renderer.Mesh).OfType<Mesh>().CountBy(mesh => mesh);
        // A mesh shared by two renderers has to be copied even if it belongs to the device alone,
        // since each renderer bakes different places into it. Only those used once stay in the
        // set.
        inPlace = InPlace is { Count: > 0 } ? [.. uses.Where(use => use.Value == 1).Select(use => use.Key).Intersect(InPlace)] : null;
        try
        {
            ApplyLook(inner, data, jobIndex);
        }
        finally
        {
            // Cleared even after a fault, so that a later Own, such as from NoWear, makes a copy.
            inPlace = null;
        }
    }

    /// <summary>Gives a thing the look of a part of the last device, as new.</summary>
    public static void NoWear(Node? obj)
    {
        if (!obj.Exists())
            return;
        LookScene.EnsureGlobals();
        var owner = obj.GetAbove<LookOwner>() ?? obj.Add<LookOwner>();
        foreach (var renderer in LookUtil.RenderersUnder(obj))
        {
            // Materials are converted even when the rest is skipped: only the mesh work needs wear
            // and a mesh.
            if (!ConvertRenderer(renderer, lastEntries ?? [], owner, false, obj.Name, alphaKey, obj.Name) || renderer.Mesh == null)
                continue;
            var mesh = Own(renderer, owner);
            if (!dealt.ContainsKey(mesh))
            {
                mesh.SetUvs(WearSet, new Vector4[mesh.VertexCount]);
                // A unit normal along the diagonal, as 0.577 is 1/√3, with no ageing in W. A mesh
                // that was already dealt its wear keeps its baked places and normals.
                mesh.SetUvs(AgeSet, Enumerable.Repeat(new Vector4(0.577f, 0.577f, 0.577f, 0), mesh.VertexCount).ToArray());
            }
            // Sets the full amounts to 0 as well, so a later SetWear can't bring wear back.
            MakeNew(mesh);
        }
    }

    /// <summary>
    /// Goes by the glow colour alone; the glow picture is not looked at.
    /// </summary>
    public static bool HasGlow(Node? root) =>
        LookUtil.MaterialsUnder(root).Any(material =>
            material.Shader == Shader && material.GetColour(LookIds.EmissionColor).Rgb.Largest > 0.3f);

    /// <summary>
    /// A box with its own corners on each face has 6 × 4 = 24 vertices, so it just fits.
    /// </summary>
    public static bool PlainBox(MeshRenderer rend) => rend.Mesh is { VertexCount: < 25 };

    /// <summary>A plain white unlit thing is a modeller's marker. Asking hides it.</summary>
    public static bool HiddenHelper(MeshRenderer rend)
    {
        if (rend.Materials is not [{ } material] || !material.Shader.Name.Contains("nlit", StringComparison.Ordinal))
            return false;
        // Anything with a picture is meant to be seen. Three names are tried, since the material
        // may come from different shaders.
        if ((TextureOf(material, Source.BaseTexture) ?? TextureOf(material, LookIds.BaseMap) ?? TextureOf(material, "_MainTex")) != null)
            return false;
        var colour = material.Has(Source.Colour) ? Source.Colour : LookIds.BaseColor;
        // A material with neither colour property passes as white.
        if (material.Has(colour) && material.GetColour(colour).Rgb.Smallest < 0.99f)
            return false;
        rend.ForcedOff = true;
        rend.Shadows = ShadowCasting.Off;
        return true;
    }

    /// <summary>
    /// Writes each vertex's place and normal in the device's own space, which is mirrored like its record, with the two amounts.
    /// </summary>
    public static bool Bake(
        MeshRenderer rend, Matrix4x4 toInner, float tile, Vector3 offset, float amount, LookOwner owner, float old, Vector3 up,
        ref OldLook.MeshBox box)
    {
        // Cleared at once, so that a caller never keeps an old box when this returns false.
        box = default;
        if (rend.Mesh == null)
            return false;
        var mesh = Own(rend, owner);
        // From the mesh to the world, then into the device's space. Normals need their own matrix
        // to stay upright under uneven scaling.
        Matrix4x4 matrix = rend.Node.LocalToWorld * toInner, forNormals = matrix.ForNormals;
        ReadOnlySpan<Vector3> positions = mesh.Positions, normals = mesh.Normals;
        Vector4[] places = new Vector4[positions.Length], facings = new Vector4[positions.Length];
        var bounds = Bounds.Empty;
        float lo = float.MaxValue, hi = float.MinValue;
        for (int i = 0; i < positions.Length; i++)
        {
            // Measured in tiles: with a tile of 0.06, a vertex 0.03 from the device's origin lands
            // 0.5 from the offset. The offset differs by part, so neighbours don't show the same
            // stretch of pattern.
            var place = offset + Maths.Mirror(Vector3.Transform(positions[i], matrix)) / tile;
            // If the mesh lacks a normal for each vertex, all of them face up.
            var normal = normals.Length == positions.Length ? Vector3.TransformNormal(normals[i], forNormals).Normalised : Vector3.Up;
            places[i] = new Vector4(place, amount);
            facings[i] = new Vector4(Maths.Mirror(normal), old);
            bounds = bounds.With(place);
            lo = MathF.Min(lo, Vector3.Dot(up, place));
            hi = MathF.Max(hi, Vector3.Dot(up, place));
        }
        mesh.SetUvs(WearSet, places);
        mesh.SetUvs(AgeSet, facings);
        // Records the full amounts with a share of 1. SetAmount multiplies these, so fading never
        // loses the starting values.
        dealt[mesh] = new Dealt(amount, old, 1);
        if (places.Length == 0)
            return false;
        box = new OldLook.MeshBox(rend, bounds.Min, bounds.Max, RoundBits(places, bounds), lo, hi);
        return true;
    }

    static void ApplyLook(Node inner, DeviceData data, int jobIndex)
    {
        LookScene.EnsureGlobals();
        OldLook.EnsureGlobals();
        WearAll = 1;
        SetComicLevel(jobIndex);
        (OldLook.Boost, OldLook.Strength) = jobIndex >= FirstShabbyJob ? (2.2f, 1.05f) : (1, 0.7f);
        OldLook.Refresh();
        // Must be set before the first Dress, because converting a part looks up its alpha mask by
        // this key.
        alphaKey = data.AssetKey ?? "";
        lastEntries = Entries("devices", alphaKey);
        Prune();

        var deal = new Deal(inner, data, jobIndex, lastEntries);
        foreach (var part in data.parts)
        {
            // Caught for each part, so one that fails doesn't stop those after it.
            try
            {
                // A part without a node makes no draws, so adding or removing a node shifts the
                // dice of all parts that follow.
                if (inner.Find(part.id) is { } node)
                    deal.Dress(part, node);
            }
            catch (Exception fault)
            {
                Log.ErrorOnce($"[look] a part of {data.key} can't be given its wear", fault);
            }
        }
    }

    /// <summary>Bits 1, 2 and 4: the mesh is round about x, y and z. A box's corners reach 2.</summary>
    static int RoundBits(Vector4[] places, Bounds bounds)
    {
        if (places.Length < 12)
            return 0;
        // The floor on the half size keeps a flat mesh from dividing by zero.
        Vector3 centre = bounds.Centre, half = Vector3.Max(bounds.Extents, new Vector3(Maths.NoLength)), most = default;
        foreach (var place in places)
        {
            // Each axis sums the squares of the other two. For a cylinder along y, x² + z² stays
            // near 1, so bit 2 is set, while y² + z² reaches 2 at the rim and bit 1 stays clear.
            var q = (place.AsVector3() - centre) / half;
            q *= q;
            most = Vector3.MaxNative(most, new Vector3(q.Y + q.Z, q.X + q.Z, q.X + q.Y));
        }
        return (most.X < 1.25f ? 1 : 0) | (most.Y < 1.25f ? 2 : 0) | (most.Z < 1.25f ? 4 : 0);
    }

    /// <summary>The dealing of one device's wear. The order of the draws decides how every job looks.</summary>
    sealed class Deal(Node inner, DeviceData data, int jobIndex, JArray entries)
    {
        readonly LookOwner owner = inner.GetOrAdd<LookOwner>();
        /// <summary>
        /// Two separate generators, so that a change in how often one is drawn from leaves the
        /// other's results alone.
        /// </summary>
        readonly Func<double> wearDice = LookTextures.KitRng(jobIndex * 4241.0 + 77), ageDice = LookTextures.KitRng(jobIndex * 7919.0 + 13);
        /// <summary>
        /// The game's radius wins if it is above 0. The floor of 0.001 keeps Bake from dividing by
        /// zero.
        /// </summary>
        readonly float tile = MathF.Max(data.game?.radius is > 0 and var radius ? (float)radius : data.radius, 0.001f) * 0.6f;
        readonly Vector3 up = OldLook.UpOf(data.wearUp);
        readonly double strength = StrengthOf(data);

        public void Dress(PartData part, Node node)
        {
            // The live state, where there is one, replaces the job's flags entirely.
            var (broken, dirty) = data.Live(part.id) is { } live ? (live.broken, !string.IsNullOrEmpty(live.dirt))
                : (part.job?.broken == true, part.job is { dirty: true } or { grime: true });
            // The factor for broken parts applies only to clean ones. A draw of 0.5 gives 0.14, or
            // 0.182 if broken; at strength 1, WearK makes that 0.546, and a shabby job 0.819.
            // Dirty parts and screws skip this draw, which moves the later ones.
            double level = dirty ? 0.35 : (part.screw ? 0.08 : wearDice() * 0.08 + 0.1) * (broken ? 1.3 : 1);
            var offset = new Vector3((float)(wearDice() * 9), (float)(wearDice() * 9), (float)(wearDice() * 9));
            float amount = (float)Math.Min(1.2, strength * level * (dirty ? 1 : Ageing.WearK));
            if (jobIndex >= FirstShabbyJob)
                amount = MathF.Min(amount * 1.5f, 1.6f);
            // Drawn even for screws, whose result is thrown away below: leaving it out would
            // change the ageing of later parts.
            float old = OldLook.PartAmount(dirty, broken, part.screw, jobIndex, (float)ageDice(), data.key);
            if (part.screw)
                (amount, old) = (MathF.Min(amount, ScrewWear), 0);
            else if (OldLook.IsNobodys(part.id))
                (amount, old) = (0, MathF.Min(old, Ageing.UntaskedAge));

            List<OldLook.MeshBox> boxes = [];
            foreach (var renderer in LookUtil.RenderersUnder(node))
            {
                // HiddenHelper hides what it recognises, so the cheap test has to stand before it:
                // larger meshes of ordinary parts must not be asked.
                if ((part.screw || PlainBox(renderer)) && HiddenHelper(renderer))
                    continue;
                bool wears = ConvertRenderer(renderer, entries, owner, broken, $"{part.id} {part.name}", data.key, part.id);
                if (part.screw)
                    PolishIfDark(renderer);
                // The factors for the part and for the single renderer multiply: 0.5 and 2 cancel
                // out. They come after the caps, so a plan may exceed those.
                float factor = AgeFactor(part.id) * AgeFactor($"{part.id}/{renderer.Node.Name}");
                OldLook.MeshBox box = default;
                if (wears && Bake(renderer, inner.WorldToLocal, tile, offset, amount * factor, owner, old * factor, up, ref box))
                    boxes.Add(box);
            }
            OldLook.SetupPart(boxes, part, data, tile, offset, up);
            // The texture that Lay returns is handed to the owner. Screws, and parts where nothing
            // was baked, get none.
            if (!part.screw && boxes.Count > 0)
                owner.textures.Add(EdgeField.Lay(boxes));
        }

        static double StrengthOf(DeviceData data)
        {
            var given = data.game?.tasks?["d"] ?? data.tasks?["d"];
            double difficulty = given is JValue { Value: long or double } ? (double)given : 0;
            // Difficulty moves the first factor from 0.62 at 0 to 1 at 0.7. With 0.35, a
            // dirtStrength of 0.25 and a wear of 1, the result is 0.81 × 0.5 = 0.405.
            double strength = (Math.Min(difficulty / 0.7, 1) * 0.38 + 0.62) * Math.Sqrt(Math.Min(data.dirtStrength, 1)) * data.wear;
            // The comparison also fails for NaN, which the root of a negative dirtStrength gives,
            // so that ends as 0 too.
            return strength >= 0 ? strength : 0;
        }

        // A dark screw would be lost in its hole without a glint.
        static void PolishIfDark(MeshRenderer renderer)
        {
            foreach (var material in renderer.Materials)
            {
                // The weights give the colour's luminance; above 0.3 a screw is bright enough and
                // is left alone.
                if (material?.Has(LookIds.BaseColor) != true
                    || Vector3.Dot(material.GetColour(LookIds.BaseColor).Rgb, new Vector3(0.2126f, 0.7152f, 0.0722f)) > 0.3f)
                    continue;
                if (material.Has(LookIds.Roughness))
                    material.Set(LookIds.Roughness, MathF.Min(material.GetFloat(LookIds.Roughness), 0.3f));
                if (material.Has(LookIds.Metallic))
                    material.Set(LookIds.Metallic, MathF.Max(material.GetFloat(LookIds.Metallic), 0.7f));
            }
        }

        /// <summary>From the plan's lines "part:factor" and "part/renderer:factor".</summary>
        float AgeFactor(string name)
        {
            float product = 1;
            foreach (var (named, factor) in LevelPlan.For(data.key)?.Lines.Age ?? [])
            {
                // Lines that repeat a name multiply. A factor that is negative, NaN or 1000 and
                // over is ignored, and without a plan the product stays 1.
                if (named == name && factor is >= 0 and < 1e3f)
                    product *= factor;
            }
            return product;
        }
    }
}
