namespace Velmora.Studio;

// Whole components, which several kinds put into theirs.
partial class KitMesh
{
    /// <summary>Width, height and depth of a port's body by its type.</summary>
    static readonly Dictionary<string, Vector3> PortSizes = new()
    {
        ["usbc"] = new(0.9f, 0.32f, 0.75f),
        ["usba"] = new(1.3f, 0.55f, 1.3f),
        ["hdmi"] = new(1.5f, 0.55f, 1.1f),
        ["jack"] = new(0.6f, 0.6f, 1.2f),
        ["eth"] = new(1.5f, 1.3f, 1.8f),
        ["dc"] = new(0.8f, 0.8f, 1.2f),
        ["sd"] = new(1.4f, 0.2f, 1.4f),
    };

    /// <summary>The head stands on y = 0, the shank points down. A head of unknown name is a "phillips".</summary>
    public static Build Screw(string kind, float size, KitMat m)
    {
        KitMat dark = KitMat.Mat(0x1f2124, 0.6f);
        var o = new Build();
        void Turned(float r, float h, int seg, float y, float? top = null, KitMat? mat = null) =>
            o.Add(Cyl(r, h, "y", seg, top), mat ?? m, At(0, y, 0));
        void CrossMark(float y, float l)
        {
            o.Add(Box(l, 0.04f, 0.036f), dark, At(0, y, 0));
            o.Add(Box(0.036f, 0.04f, l), dark, At(0, y, 0));
        }

        switch (kind)
        {
            case "flat":
                Turned(0.2f, 0.08f, 24, 0.04f, 0.3f);
                Turned(0.3f, 0.02f, 24, 0.09f, 0.29f);
                CrossMark(0.095f, 0.4f);
                break;
            case "button":
                Turned(0.3f, 0.06f, 22, 0.03f, 0.29f);
                o.Add(KitGeo.Sphere(0.29f, 20, 10, thetaLength: MathF.PI / 2), m, KitGeo.M(0, 0.06f, 0, sy: 0.34f));
                CrossMark(0.155f, 0.3f);
                break;
            case "slot":
                Turned(0.3f, 0.12f, 22, 0.06f, 0.28f);
                o.Add(Box(0.48f, 0.05f, 0.042f), dark, At(0, 0.11f, 0));
                break;
            case "hex" or "nut":
                Turned(0.34f, 0.04f, 24, 0.02f);
                Turned(0.27f, 0.14f, 6, 0.11f);
                if (kind == "nut") Turned(0.13f, 0.1f, 12, 0.23f);
                else Turned(0.12f, 0.01f, 6, 0.185f, mat: dark);
                break;
            default:
                Turned(0.3f, 0.09f, 20, 0.045f, 0.27f);
                if (kind != "torx") CrossMark(0.085f, 0.36f);
                else
                {
                    for (int i = 0; i < 3; i++)
                        o.Add(Box(0.28f, 0.04f, 0.045f), dark, At(0, 0.085f, 0, 0, i * MathF.PI / 3));
                }
                break;
        }
        Turned(0.12f, 0.36f, 10, -0.18f);
        if (KitGeo.Near(size, 1)) return o;
        var scaled = new Build();
        scaled.Add(o, Matrix4x4.CreateScale(size));
        return scaled;
    }

    /// <summary>Standing on y = 0 with a pointer on top, or lying along "z" with its cap towards -z.</summary>
    public static Build Knob(float r, float h, KitMat body, int indicator, string axis)
    {
        var o = new Build();
        if (axis == "z")
        {
            o.Add(Cyl(r, h, "z", 32), body);
            o.Add(Cyl(0.92f * r, 0.12f * h, "z", 32), KitMat.Alu(), At(0, 0, -h / 2 - 0.01f));
            return o;
        }
        o.Add(Cyl(r, h, "y", 32), body, At(0, h / 2, 0));
        o.Add(Cyl(0.92f * r, 0.12f * h, "y", 32), KitMat.Alu(), At(0, h + 0.01f, 0));
        o.Add(Box(0.12f * r, 0.02f, 0.6f * r), KitMat.Plastic(indicator), At(0, 1.06f * h + 0.008f, -0.4f * r));
        return o;
    }

    /// <summary>A cell along z, its plus end towards +z.</summary>
    public static Build Battery(float r, float len, KitMat wrap, int band)
    {
        var o = new Build();
        void Ring(float radius, float length, KitMat mat, float z) => o.Add(Cyl(radius, length, "z", 28), mat, At(0, 0, z));
        Ring(r, 0.8f * len, wrap, -0.08f * len);
        Ring(1.01f * r, 0.14f * len, KitMat.Mat(band, 0.35f, 0.3f), 0.39f * len);
        Ring(0.4f * r, 0.04f * len, KitMat.Metal(), 0.48f * len);
        Ring(0.9f * r, 0.04f, KitMat.Metal(), -0.48f * len);
        Ring(1.012f * r, 0.06f * len, KitMat.Mat(0xf2f0ea, 0.4f), -0.2f * len);
        return o;
    }

    /// <summary>A square frame with blades that turn round y, standing on y = 0.</summary>
    public static Build Fan(float size, float h, KitMat frame, int blades, int bladeColor)
    {
        float s = size;
        KitMat blade = KitMat.Plastic(bladeColor);
        var o = new Build();
        o.Add(KitGeo.ExtrudeY(KitOutline.RR(s, s, 0.12f * s), [KitOutline.Circle(0, 0, 0.46f * s)], h, 10, 0.03f), frame);
        o.Add(Cyl(0.16f * s, 0.8f * h, "y", 24), blade, At(0, h / 2, 0));
        for (int i = 0; i < blades; i++)
        {
            float a = MathF.Tau * i / blades;
            var (sin, cos) = MathF.SinCos(a);
            o.Add(Box(0.3f * s, 0.08f * h, 0.13f * s), blade, At(0.3f * s * cos, h / 2, 0.3f * s * sin, 0.45f, -a));
        }
        o.Add(Cyl(0.1f * s, 0.01f, "y", 20), KitMat.Plastic(0xe9e3d3), At(0, 0.9f * h + 0.006f, 0));
        return o;
    }

    /// <summary>A drum fan with its outlet towards -z, standing on y = 0.</summary>
    public static Build Blower(float r, float h, KitMat m)
    {
        KitMat lid = KitMat.Plastic(0x34363a);
        var o = new Build();
        o.Add(Cyl(r, h, "y", 36), m, At(0, h / 2, 0));
        o.Add(Box(1.1f * r, h, 0.9f * r), m, At(0.4f * r, h / 2, -0.9f * r));
        o.Add(Cyl(0.7f * r, 0.2f * h, "y", 24), lid, At(0, h + 0.05f, 0));
        for (int i = 0; i < 12; i++)
        {
            float a = MathF.Tau * i / 12;
            var (sin, cos) = MathF.SinCos(a);
            o.Add(Box(0.04f * r, 0.18f * h, 0.5f * r), lid, At(0.45f * r * cos, h + 0.05f, 0.45f * r * sin, 0, 0.5f - a));
        }
        return o;
    }

    /// <summary>Fins along z on a base, standing on y = 0.</summary>
    public static Build Heatsink(float w, float l, float h, int fins, KitMat m)
    {
        var o = new Build();
        o.Add(Box(w, 0.18f * h, l), m, At(0, 0.09f * h, 0));
        float t = MathF.Min(0.35f * w / fins, 0.12f);
        for (int i = 0; i < fins; i++)
            o.Add(Box(t, 0.82f * h, l), m, At(t / 2 - w / 2 + (w - t) * i / Math.Max(1, fins - 1), 0.59f * h, 0));
        return o;
    }

    /// <summary>Stands on y = 0 and opens towards -z.</summary>
    public static Build Port(string type, Ctx c)
    {
        if (!PortSizes.ContainsKey(type))
        {
            c.notes.Add($"port type '{type}' unknown: usbc");
            type = "usbc";
        }
        var (w, h, d) = (PortSizes[type].X, PortSizes[type].Y, PortSizes[type].Z);
        var o = new Build();
        if (type == "eth") o.Add(Box(w, h, d), c.Main(0x1c1d20, 0.45f, 0), At(0, h / 2, 0));
        else o.Add(RBox(w, h, d, 0.3f * MathF.Min(w, h)), c.Main(0xc9ced4, 0.3f, 0.85f), At(0, h / 2, 0));
        KitGeo opening = type is "jack" or "dc" ? Cyl(0.25f * w, 0.02f, "z", 14) : Box(0.8f * w, 0.5f * h, 0.02f);
        o.Add(opening, KitMat.Mat(0x16171a, 0.6f), At(0, h / 2, -d / 2 - 0.005f));
        return o;
    }

    /// <summary>The front lies on y = 0, the magnet is on top.</summary>
    public static Build Speaker(float r, float depth, KitMat frame)
    {
        var o = new Build();
        o.Add(KitGeo.ExtrudeY(KitOutline.Circle(0, 0, r, false), [KitOutline.Circle(0, 0, 0.88f * r)], 0.12f, 18), frame);
        KitGeo cone = KitGeo.Cylinder(0.3f * r, 0.88f * r, 0.6f * depth, 36, open: true).TwoSided();
        o.Add(cone, KitMat.Mat(0x2c2826, 0.9f), At(0, 0.3f * depth, 0));
        o.Add(Cyl(0.3f * r, 0.06f, "y", 28), KitMat.Mat(0x1d1b1a, 0.5f), At(0, 0.57f * depth, 0));
        o.Add(Cyl(0.45f * r, 0.45f * depth, "y", 28), KitMat.Metal(0x9ea3a9, 0.35f), At(0, 0.82f * depth, 0));
        return o;
    }

    /// <summary>Lies along x on y = 0, its shaft towards +x.</summary>
    public static Build Motor(float r, float len, KitMat can)
    {
        var o = new Build();
        void Turned(float radius, float length, int seg, KitMat mat, float x) => o.Add(Cyl(radius, length, "x", seg), mat, At(x, r, 0));
        Turned(r, len, 24, can, 0);
        Turned(0.85f * r, 0.15f, 24, KitMat.Mat(0x2a2a2d, 0.5f), -len / 2 - 0.07f);
        Turned(0.12f * r, 0.6f, 8, KitMat.Metal(), len / 2 + 0.3f);
        Turned(0.3f * r, 0.2f, 10, KitMat.Metal(0xd2b16a), len / 2 + 0.5f);
        return o;
    }
}
