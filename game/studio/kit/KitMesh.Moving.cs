/*
 * Builds turning parts, and the belts and seals that go with them, from a recipe's named sizes.
 * Ribs and blades are placed on a circle by an angle, and the same angle turns them to fit, so the
 * two must change together. The drum is modelled around its own axis first and then lifted as a
 * whole.
 */
namespace Velmora.Studio;

// What turns, and what runs round or seals it.
partial class KitMesh
{
    static void Gasket(Ctx c, Build o)
    {
        float tube = c.F("tube", 0.35f, 0.02f, 10);
        o.Add(KitGeo.Torus(c.F("r", 3, 0.2f, 40), tube, 12, 48), c.Main(0x55595f, 0.85f, 0), KitGeo.RotX(MathF.PI / 2) * KitGeo.Move(0, tube, 0));
    }

    /// <summary>Round two pulleys on the floor.</summary>
    static void Belt(Ctx c, Build o)
    {
        Vector2 c1 = Vec2(c, "c1", new(-2, 0)), c2 = Vec2(c, "c2", new(2, 0));
        float r1 = c.F("r1", 0.8f, 0.05f, 20), r2 = c.F("r2", 0.5f, 0.05f, 20), way = MathF.Atan2(c2.Y - c1.Y, c2.X - c1.X);
        var points = new List<Vector3>();
        // Adds half a circle in 19 points. Within Belt this name hides the class's own Round.
        void Round(Vector2 middle, float r, float from)
        {
            for (int k = 0; k <= 18; k++)
            {
                var (sin, cos) = MathF.SinCos(from + k * MathF.PI / 18);
                points.Add(new(middle.X + r * cos, 0, middle.Y + r * sin));
            }
        }
        // Each half faces away from the other pulley. The first ends on the side where the second
        // begins, so the straight runs do not cross, and closing the tube adds the last of them.
        Round(c1, r1, way + MathF.PI / 2);
        Round(c2, r2, way - MathF.PI / 2);
        o.Add(KitGeo.Tube(points, 80, c.F("tube", 0.06f, 0.01f, 1), 6, true), c.Main(0x1b1b1d, 0.8f, 0));
    }

    /// <summary>Lies along z with its back towards +z, and rests on y = 0.</summary>
    static void Drum(Ctx c, Build o)
    {
        float r = c.F("r", 4, 0.5f, 40), depth = c.F("depth", 4, 0.3f, 40);
        var drum = new Build();
        // Only the back gets a disc. The inside shows through the open front, so the wall needs
        // both its faces.
        KitGeo wall = KitGeo.Cylinder(r, r, depth, 40, open: true).Apply(KitGeo.RotX(MathF.PI / 2)).TwoSided();
        drum.Add(wall, c.Main(0xd6dade, 0.25f, 0.9f));
        drum.Add(Cyl(r, 0.1f, "z", 40), KitMat.Mat(0xd6dade, 0.25f, 0.9f), At(0, 0, depth / 2));
        for (int i = 0; i < 3; i++)
        {
            float b = MathF.Tau * i / 3;
            var (sin, cos) = MathF.SinCos(b);
            drum.Add(RBox(0.5f, 0.25f * r, 0.9f * depth, 0.15f), KitMat.Plastic(0xe6e8ea), At(0.9f * r * cos, 0.9f * r * sin, 0, 0, 0, b + MathF.PI / 2));
        }
        for (int i = 0; i < 24; i++)
        {
            // Puts the dots on three rings, at 0.24 r, 0.44 r and 0.64 r.
            float e = 0.6f * r * (i % 3 / 3f + 0.4f);
            var (sin, cos) = MathF.SinCos(i);
            drum.Add(Cyl(0.12f, 0.02f, "z", 8), KitMat.Mat(0x9aa0a6, 0.4f, 0.8f), At(e * cos, e * sin, depth / 2 - 0.06f));
        }
        o.Add(drum, At(0, r, 0));
    }

    /// <summary>Stands on y = 0, its axle along x.</summary>
    static void Wheel(Ctx c, Build o)
    {
        float r = c.F("r", 2, 0.2f, 30), w = c.F("w", 1, 0.1f, 20);
        int spokes = c.I("spokes", 5, 0, 16);
        KitMat rim = KitMat.Alu(c.Col("rimColor", 0xb9bec5), 0.3f);
        // The outer radius is 0.78 r + 0.22 r = r. The ring is 0.44 r thick and is scaled to w
        // before it is turned: r = 2 with w = 1 scales by 1.14.
        o.Add(KitGeo.Torus(0.78f * r, 0.22f * r, 16, 40), c.Main(0x1c1c1e, 0.85f, 0), KitGeo.M(0, r, 0, ry: MathF.PI / 2, sz: w / (0.44f * r)));
        o.Add(Cyl(0.6f * r, 0.7f * w, "x", 32), rim, At(0, r, 0));
        // A bar crosses the hub and shows on both sides of it, so the bars share half a turn: 5
        // are 36° apart. With 0 the loop, and so its division, never runs.
        for (int i = 0; i < spokes; i++)
            o.Add(Box(0.2f * w, 0.9f * r, 0.14f * r), rim, At(0.36f * w, r, 0, MathF.PI * i / spokes));
        o.Add(Cyl(0.18f * r, 0.8f * w, "x", 16), KitMat.Alu(0x7a8088), At(0, r, 0));
    }

    /// <summary>Of a mixer: every other blade sits higher and leans the other way.</summary>
    static void Blades(Ctx c, Build o)
    {
        float r = c.F("r", 2, 0.2f, 20);
        int n = c.I("n", 4, 2, 12);
        KitMat m = c.Main(0xe6e9ec, 0.12f, 1);
        o.Add(Cyl(0.18f * r, 0.4f, "y", 16), m, At(0, 0.2f, 0));
        for (int i = 0; i < n; i++)
        {
            float a = MathF.Tau * i / n;
            var (sin, cos) = MathF.SinCos(a);
            // With an odd n the last blade matches the first: of five, blades 0 and 4 both sit
            // low.
            o.Add(Box(r, 0.05f, 0.22f * r), m, At(0.5f * r * cos, 0.3f + 0.1f * (i % 2), 0.5f * r * sin, i % 2 == 0 ? -0.3f : 0.3f, -a));
        }
    }

    static void Propeller(Ctx c, Build o)
    {
        float r = c.F("r", 3, 0.3f, 30);
        KitMat m = c.Main(0x2a2b2f, 0.45f, 0);
        o.Add(Cyl(0.1f * r, 0.25f, "y", 16), m, At(0, 0.125f, 0));
        // The tilt changes sign with the side, so either blade turned half round matches the
        // other.
        for (int s = 1; s >= -1; s -= 2)
            o.Add(RBox(r, 0.05f, 0.16f * r, 0.02f), m, At(0.5f * r * s, 0.2f, 0, 0.25f * s));
    }
}
