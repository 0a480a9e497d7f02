/*
 * Builds parts that carry or make heat from a recipe's named sizes, each read with a usual value
 * and limits. Every builder adds simple shapes to the Build it is given, and many offsets are
 * fractions of the sizes, so that shapes still meet when a recipe changes them. Curved pipes share
 * one tube helper, so a change to its smoothness shows in more than one part.
 */
namespace Velmora.Studio;

// What carries heat away, or makes it.
partial class KitMesh
{
    static void HeatPipe(Ctx c, Build o) =>
        o.Add(Pipe(Line(c, new(-3, 0.18f, 0), new(0, 0.18f, 0), new(3, 0.18f, 1)), c.F("r", 0.18f, 0.03f, 3)), c.Main(0xc77b45, 0.32f, 0.9f));

    /// <summary>A flat spiral.</summary>
    static void Heater(Ctx c, Build o)
    {
        float r = c.F("r", 2, 0.2f, 30), turns = c.F("turns", 2.5f, 0.5f, 10), tube = c.F("tube", 0.12f, 0.02f, 2);
        var points = new List<Vector3>();
        for (int k = 0; k <= 80; k++)
        {
            // Winds from 35% of the radius out to all of it: r = 2 runs from 0.7 to 2. The height
            // equals the tube's radius, so the spiral rests on y = 0.
            float t = k / 80f, reach = r * (0.35f + 0.65f * t);
            var (sin, cos) = MathF.SinCos(turns * t * MathF.Tau);
            points.Add(new(reach * cos, tube, reach * sin));
        }
        o.Add(KitGeo.Tube(points, 160, tube, 8, false), c.Main(0x6b6f74, 0.4f, 0.8f));
    }

    /// <summary>A stack of fins on a copper base, with its fan at the +x side.</summary>
    static void TowerCooler(Ctx c, Build o)
    {
        float s = c.F("size", 8, 1, 40), h = c.F("h", 10, 1, 60);
        o.Add(Box(0.5f * s, 0.3f, 0.5f * s), KitMat.Copper(), At(0, 0.15f, 0));
        o.Add(Heatsink(0.4f * s, s, 0.9f * h, 18, c.Main(0xaeb4bb, 0.4f, 0.9f)), At(0, 0.3f, 0));
        for (int i = -1; i <= 1; i++)
        {
            float x = 0.15f * s * i;
            o.Add(Pipe([new(x, 0.3f, 0), new(x, 0.5f * h, 0), new(x, 0.95f * h, 0)], 0.12f), KitMat.Copper());
        }
        // The fan's middle is level with that of the fins, which start at 0.3 and are 0.9 h high.
        o.Add(Fan(s, 0.25f * s, KitMat.Plastic(0x1e1f22), 9, 0x2a2b2f), At(0.33f * s, 0.45f * h + 0.3f, 0, 0, 0, MathF.PI / 2));
    }

    /// <summary>A block of thin fins with one tube that winds through it.</summary>
    static void Coil(Ctx c, Build o)
    {
        float w = c.F("w", 6, 0.5f, 60), h = c.F("h", 3, 0.3f, 40), l = c.F("l", 1.5f, 0.2f, 20);
        o.Add(Box(w, h, l), c.Main(0x8d949b, 0.5f, 0.6f), At(0, h / 2, 0));

        KitMat fin = KitMat.Alu(c.Col("finColor", 0xc9ced4), 0.45f);
        // Four to a unit of width, so w = 6 gives 24. The minimum of 8 also keeps fins - 1 from
        // being zero below.
        int fins = Math.Clamp(Round(4 * w), 8, 60);
        for (int i = 0; i < fins; i++)
            o.Add(Box(0.04f, 1.04f * h, 1.04f * l), fin, At(w * i / (fins - 1) - w / 2, h / 2, 0));

        // A height of 6 gives five tubes, 1.2 apart.
        int tubes = Math.Max(2, Round(h / 1.2f));
        float step = h / tubes;
        for (int i = 0; i < tubes; i++)
            o.Add(Cyl(0.14f, 1.06f * w, "x", 10), KitMat.Copper(), At(0, step * (i + 0.5f), i % 2 == 0 ? -0.25f * l : 0.25f * l));

        // The bends join tubes that lie at different depths, so they lean.
        var across = new Vector2(step, 0.5f * l);
        // Half a ring, as wide as the distance between neighbouring tubes: a step of 1.2 and l =
        // 1.5 give 1.42, so a radius of 0.71.
        KitGeo bend = KitGeo.Torus(across.Length() / 2, 0.14f, 8, 16, MathF.PI).Apply(KitGeo.RotZ(-MathF.PI / 2));
        for (int j = 1; j < tubes; j++)
        {
            float lean = MathF.Atan2(across.Y, across.X) * (j % 2 == 0 ? -1 : 1);
            // The half ring bulges towards +x, so one at the -x end is turned half round.
            Matrix4x4 end = KitGeo.RotX(lean) * (j % 2 == 0 ? Matrix4x4.Identity : KitGeo.RotY(MathF.PI));
            o.Add(bend, KitMat.Copper(), end * KitGeo.Move(j % 2 == 0 ? 0.53f * w : -0.53f * w, step * j, 0));
        }
    }

    static void Compressor(Ctx c, Build o)
    {
        float r = c.F("r", 2.5f, 0.3f, 20), h = c.F("h", 6, 0.5f, 40);
        KitMat shell = c.Main(0x1d1f22, 0.4f, 0.4f);
        o.Add(Cyl(r, 0.75f * h, "y", 32), shell, At(0, 0.375f * h, 0));
        // Flattened to a height of 0.25 h, so that the dome ends at h: 4.5 + 1.5 = 6 for the usual
        // sizes.
        o.Add(KitGeo.Sphere(r, 32, 12, thetaLength: MathF.PI / 2), shell, KitGeo.M(0, 0.75f * h, 0, sy: 0.25f * h / r));
        o.Add(Cyl(0.18f, 0.5f * h, "y", 28), KitMat.Copper(), At(0.6f * r, 0.95f * h, 0));
        o.Add(Cyl(0.18f, 0.4f * h, "y", 28), KitMat.Copper(), At(-0.5f * r, 0.9f * h, 0.3f * r));
        o.Add(Box(2.4f * r, 0.2f, 1.2f * r), KitMat.Metal(0x5a5f66, 0.5f), At(0, 0.1f, 0));
        AddLabel(o, c.S("text", "R600a"), 1.2f * r, 0.4f * r, At(0, 0.5f * h, r + 0.01f, MathF.PI / 2), "#f2f2ee", null, 1, 700);
    }

    static KitGeo Pipe(List<Vector3> points, float r) => KitGeo.Tube(points, 40, r, 10, false, "catmullrom", 0.1f);
}
