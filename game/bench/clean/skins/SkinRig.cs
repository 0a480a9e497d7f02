namespace Velmora.Bench;

/// <summary>The rig of a skin, with what was measured of its model at rest, in the space of its inner node.</summary>
public sealed class SkinRig
{
    static readonly string[] NodeNames = ["trigger", "fluff", "spinpivot", "orifice", "slot", "lip", "tilt", "tip"];

    public readonly ToolSkin skin;
    public readonly ToolRig rig;

    /// <summary>Times the size of a plain tool's unit: it makes up for how large the model happens to be.</summary>
    public readonly float size;

    public readonly Vector3 restPosition, restScale;

    /// <summary>From the working end to where the hand is.</summary>
    public readonly Vector3 handle;

    /// <summary>Of a gun: the way it shoots, and the way from that line to its body.</summary>
    public readonly Vector3 aimAxis, bodyOffset;

    readonly Dictionary<string, (Node node, Quaternion rest)> nodes = [];

    /// <summary>A cloth's colours while it is clean.</summary>
    readonly List<(Material material, Colour clean)> colours = [];

    public SkinRig(ToolSkin skin, ToolRig rig)
    {
        (this.skin, this.rig, restPosition, restScale) = (skin, rig, rig.inner.LocalPosition, rig.inner.LocalScale);
        foreach (var node in rig.outer.Tree())
        {
            if (node.Name.Split('.')[0] is var name && NodeNames.Contains(name))
                nodes.TryAdd(name, (node, node.LocalRotation));
        }
        if (rig.body.Find(shown => shown.Node.Name.StartsWith("lens"))?.Node is { } lens)
            nodes.TryAdd("orifice", (lens, lens.LocalRotation));
        if (skin.mode == "circle")
        {
            var tinted = rig.body.SelectMany(shown => shown.Materials).OfType<Material>().Where(each => each.Has(LookIds.BaseColor));
            colours.AddRange(tinted.Distinct().Select(material => (material, material.GetColour(LookIds.BaseColor))));
        }

        var whole = BoxOf(rig.body, rig.outer);
        size = SizeOf(skin, whole.IsEmpty ? 3 : whole.Size.Largest);
        var middle = BoxOf(rig.body, rig.inner).Centre;
        Vector3? tilt = Named("tilt") is { } axis ? rig.inner.DirectionToLocal(axis.Up) : null;
        handle = HandleOf(middle, tilt);
        var mouth = PlaceOf("orifice") ?? Vector3.Zero;
        aimAxis = -tilt ?? (mouth - middle).Normalised;
        bodyOffset = Maths.ProjectOnPlane(middle - mouth, aimAxis);
    }

    /// <summary>Where its particles leave it, in the world.</summary>
    public Vector3 Nozzle => (Named("orifice") ?? Named("slot") ?? Named("lip") ?? WorkingEnd ?? rig.outer).Position;

    public Node? WorkingEnd => (skin.mode == "grind" ? Named("spinpivot") : null) ?? Named("tip");

    /// <param name="longest">The longest side of the model's box.</param>
    public static float SizeOf(ToolSkin skin, float longest) =>
        skin.setupSize * Maths.Clamp(3.2f / MathF.Max(longest, 0.3f), 0.5f, 2.5f) * skin.size * 0.85f;

    public Node? Named(string name) => nodes.GetValueOrDefault(name).node.IfAlive();

    /// <summary>Turns a node from its rest by these degrees, if the model has it.</summary>
    public void Turn(string name, float x, float y, float z) => Named(name)?.LocalRotation = nodes[name].rest * Maths.Euler(x, y, z);

    /// <summary>Shows how much dirt a cloth has soaked up.</summary>
    public void Soil(Colour dirt, float share)
    {
        foreach (var (material, clean) in colours)
            material.IfAlive()?.Set(LookIds.BaseColor, Colour.Lerp(clean, dirt.Scaled(0.55f).WithAlpha(clean.A), share));
    }

    static Bounds BoxOf(IEnumerable<MeshRenderer> meshes, Node space) => meshes.Aggregate(
        Bounds.Empty, (box, shown) => box.With(shown.Mesh!.Bounds.Transformed(shown.Node.LocalToWorld * space.WorldToLocal)));

    Vector3? PlaceOf(string name) => Named(name) is { } node ? rig.inner.PointToLocal(node.Position) : null;

    Vector3 HandleOf(Vector3 middle, Vector3? tilt)
    {
        if (skin.mode == "flick" && tilt is { } stick)
            return stick;
        var battery = BoxOf(rig.body.Where(shown => shown.Node.Name.StartsWith("battery")), rig.inner);
        if (skin.mode == "grind" && !battery.IsEmpty && PlaceOf("spinpivot") is { } disc)
            return (battery.Centre - disc).Normalised;
        // A body that lies right over its working end has no way to hang, and would spin round with every wobble.
        return middle.XZ.Length() > 0.25f * MathF.Abs(middle.Y) + 0.3f ? middle.Normalised : Vector3.Back;
    }
}
