using System.Diagnostics;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

/// <summary>Puts a kit piece into a device while it is built. A kind that nobody knows becomes a plain box of the piece's size.</summary>
public static class KitStub
{
    const float GlassAlpha = 0.26f, Opaque = 0.999f;

    /// <summary>On the node of every kit piece. Material overrides leave such nodes alone.</summary>
    public sealed class Marker : Component
    {
        public string? kind;
    }

    /// <summary>
    /// How long a device's pieces may take together before the recipe is given up. Well-made ones need a tenth of a second, and a machine
    /// that is busy with other things many times that.
    /// </summary>
    public static TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(15);

    /// <summary>The shader of a model's materials, so that the device look ages, paints and lights kit pieces as well.</summary>
    [field: Lasts(As.Cache)] public static Shader Lit => field ??= Shader.Get(Shader.LitName);

    public static Node Make(RecipePiece pc, RecipePart rp, Recipe r, Node parent, BuiltDevice b)
    {
        if (Stopwatch.GetElapsedTime(b.started) > Patience)
            throw new InvalidDataException("its pieces take too long to make");
        var rm = pc.mat is { } slot ? rp.mats.Find(mat => mat.slot == slot) : null;
        if (KitMesh.Get(pc.kind, pc.p, rm != null, r.Resolve(rm?.color)) is not { } shape)
            return Stub(pc, rp, r, parent, b, rm);
        b.shapes.Add(shape);
        if (shape.warning != null)
            b.warnings.Add($"{rp.id}: {shape.warning}");

        Material? ofSlot = null;
        Material[] materials = [.. shape.mats.Select(km => km.slot ? ofSlot ??= SlotMaterial(rp, r, rm, b) : Fixed(km, rp, b))];
        var node = NewNode(pc, rp, parent);
        node.Add(new MeshRenderer(shape.mesh, materials));
        RecipeBuilder.Place(node, pc.at, pc.rot, RecipePart.ScaleOf(pc.scale));
        return node;
    }

    public static Node Stub(RecipePiece pc, RecipePart rp, Recipe r, Node parent, BuiltDevice b, RecipeMat? rm)
    {
        b.warnings.Add($"{rp.id}: kit piece '{pc.kind}' stubbed as a box");
        var node = NewNode(pc, rp, parent);
        node.Add(new MeshRenderer(Primitives.Cube, SlotMaterial(rp, r, rm, b)));
        RecipeBuilder.Place(node, pc.at, pc.rot, new Vector3(P(pc.p, "w", 1), P(pc.p, "h", 1), P(pc.p, "l", P(pc.p, "d", 1))));
        return node;
    }

    /// <summary>Coloured by the recipe; mid grey when it says nothing.</summary>
    public static Material SlotMaterial(RecipePart rp, Recipe r, RecipeMat? rm, BuiltDevice b)
    {
        if (!RecipeBuilder.ParseHex(r.Resolve(rm?.color), out var colour))
            colour = new Colour(0.5f, 0.5f, 0.5f);
        (float rough, float metal) = RecipeBuilder.FinishOf(rm, 0.5f, 0);
        float alpha = rm?.alpha ?? (rm?.preset == "glass" ? GlassAlpha : 1);
        var material = NewMaterial(rm == null ? $"{rp.id}.kit" : $"{rp.id}.m{rm.slot}", colour.WithAlpha(alpha), rough, metal, b);
        if (RecipeBuilder.ParseHex(rm?.glow, out var glow))
        {
            RecipeBuilder.SetLinear(material, "emissiveFactor", glow.Linear);
            material.SetKeyword("_EMISSIVE", true);
        }
        return material;
    }

    public static Material Fixed(KitMat km, RecipePart rp, BuiltDevice b)
    {
        var colour = km.hasTex ? Colour.White : km.color;
        var material = NewMaterial($"{rp.id}.kit.fixed", colour.WithAlpha(km.alpha), km.rough, km.metal, b);
        if (km.tex.Exists())
        {
            material.Set("baseColorTexture", km.tex);

            // A printed board is solid, and ages, casts its shadow and takes dirt like one.
            if (km.HasGaps)
                Transparent(material);
        }
        if (km.twoSided)
            material.Cull = Cull.Off;
        return material;
    }

    public static void Transparent(Material m)
    {
        m.MakeTransparent();
        m.SetTag("RenderType", "Transparent");
    }

    /// <summary>A number among a piece's parameters.</summary>
    public static float P(JObject? p, string k, float d) =>
        p?[k] is { Type: JTokenType.Integer or JTokenType.Float } value ? (float)value : d;

    static Node NewNode(RecipePiece pc, RecipePart rp, Node parent)
    {
        var node = new Node($"{rp.id}.kit.{pc.kind}", parent);
        node.Add(new Marker { kind = pc.kind });
        return node;
    }

    static Material NewMaterial(string name, Colour srgb, float rough, float metal, BuiltDevice b)
    {
        var material = new Material(Lit) { Name = name };
        b.made.Add(material);
        RecipeBuilder.SetLinear(material, "baseColorFactor", srgb.Linear);
        material.Set("roughnessFactor", rough);
        material.Set("metallicFactor", metal);
        if (srgb.A < Opaque)
            Transparent(material);
        return material;
    }
}
