using Newtonsoft.Json.Linq;

namespace Velmora.Device;

// Solids with the limits and the ways up that all kinds share.
partial class KitMesh
{
    const int MostPoints = 64;

    /// <summary>A rounded box; without a radius, its edges take their share of the smallest side.</summary>
    public static KitGeo RBox(float w, float h, float d, float? r = null) => RBoxSeg(w, h, d, r ?? 0.3f * new Vector3(w, h, d).Smallest, 3);

    public static KitGeo RBoxSeg(float w, float h, float d, float r, int segments) =>
        KitGeo.RoundedBox(w, h, d, segments, MathF.Max(0.001f, MathF.Min(r, 0.5f * new Vector3(w, h, d).Smallest - 0.001f)));

    public static KitGeo Box(float w, float h, float d) => KitGeo.Box(w, h, d);

    /// <summary>A closed cylinder or cone. Its top end points along the axis: "x", "z", and else up.</summary>
    public static KitGeo Cyl(float r, float h, string axis, int seg, float? rTop = null) => Laid(KitGeo.Cylinder(rTop ?? r, r, h, seg), axis);

    /// <summary>Lays a ring, which is made round the z axis, round another: "x", "z", and else y.</summary>
    public static Matrix4x4 Axis(string axis) => axis switch
    {
        "x" => KitGeo.RotY(MathF.PI / 2),
        "z" => Matrix4x4.Identity,
        _ => KitGeo.RotX(MathF.PI / 2),
    };

    /// <summary>A lying plate with round corners and softened edges, centred on the origin.</summary>
    public static KitGeo Slab(float w, float h, float l, float r, float bevel)
    {
        float corner = MathF.Max(0.01f, MathF.Min(r, MathF.Min(w, l) / 2 - 0.01f));
        return KitGeo.ExtrudeY(KitOutline.RR(w, l, corner), null, h, 12, bevel).Apply(KitGeo.Move(0, -h / 2, 0));
    }

    public static Matrix4x4 At(float x, float y, float z, float rx = 0, float ry = 0, float rz = 0) => KitGeo.M(x, y, z, rx, ry, rz);

    /// <summary>Adds a printed plane that lies on the floor before it is placed.</summary>
    public static void AddLabel(Build o, string text, float w, float l, Matrix4x4 at, string color, string? bg, float face, int weight) =>
        o.Add(KitGeo.FacePlane(w, l, face), KitMat.Tex(LabelTex(text, w, l, color, bg, weight)), at);

    /// <summary>The first [x, y, z] entries of an array; other entries are left out.</summary>
    public static List<Vector3> Points(Ctx c, string k)
    {
        var entries = (c.A(k) ?? []).OfType<JArray>().Where(e => e.Count >= 3);
        return [.. entries.Take(MostPoints).Select(e => new Vector3(Num(e[0]), Num(e[1]), Num(e[2])))];
    }

    public static Vector2 Vec2(Ctx c, string k, Vector2 d) => c.A(k) is { Count: >= 2 } e ? new(Num(e[0]), Num(e[1])) : d;

    /// <summary>A number in an array. What is none fails the whole piece.</summary>
    public static float Num(JToken token)
    {
        float value = (float)token;
        return float.IsNaN(value) ? throw new FormatException($"{token} is no number.") : Math.Clamp(value, -Unbounded, Unbounded);
    }
}
