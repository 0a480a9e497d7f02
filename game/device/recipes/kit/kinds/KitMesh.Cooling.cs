/*
 * Assembles fans, heatsinks, pipes and a compressor from simple solids, with most measures given
 * as fractions of a few sizes. Fan, Blower and Heatsink return a Build, and TowerCooler places a
 * Fan and a Heatsink inside its own. The other recipe kinds add straight to the Build they are
 * given. Neighbouring solids often overlap a little, so changing one fraction can open a gap
 * elsewhere.
 */
namespace Velmora.Device;

// What carries heat away, or makes it.
partial class KitMesh
{
    /// <summary>A square frame with blades that turn round y, standing on y = 0.</summary>
    public static Build Fan(float size, float h, KitMat frame, int blades, int bladeColor)
    {
        // Fractions of the size, measured from the middle. The screw holes lie 0.415 * 1.414 =
        // 0.587 out on the diagonal; less their radius of 0.035 that is 0.552, clear of the bore
        // at 0.46.
        const float hub = 0.16f, bore = 0.46f, corner = 0.415f;
        float s = size, flange = 0.14f * h;
        var blade = KitMat.Plastic(bladeColor);
        var o = new Build();

        var corners = Array.ConvertAll((Vector2[])[new(1, 1), new(-1, 1), new(1, -1), new(-1, -1)], at => at * corner * s);
        var round = KitOutline.Circle(0, 0, bore * s).Fixed(18);
        List<KitOutline> holes = [round, .. corners.Select(at => KitOutline.Circle(at.X, at.Y, 0.035f * s).Fixed(5))];
        var plate = Plate(KitOutline.RR(s, s, 0.12f * s).Fixed(4), holes, flange, MathF.Min(0.03f, 0.3f * flange));
        o.Add(plate, frame);
        o.Add(plate, frame, At(0, h - flange, 0));
        // The tube between the flanges starts and ends halfway into them, so no seam shows.
        o.Add(Plate(KitOutline.Circle(0, 0, 0.49f * s).Fixed(18), [round], h - flange), frame, At(0, flange / 2, 0));
        foreach (var at in corners)
            o.Add(KitGeo.Cylinder(0.06f * s, 0.06f * s, h - flange, 12, open: true), frame, At(at.X, h / 2, at.Y));

        // The motor hangs on three arms; the blades turn over them.
        o.Add(Rod(1.05f * hub * s, 0.1f * h), frame, At(0, 0.06f * h, 0));
        // An arm is 0.32s long around 0.31s, so it runs from 0.15s to 0.47s and its ends sink into
        // the motor and the ring.
        for (int i = 0; i < 3; i++)
            o.Add(Block((bore - hub + 0.02f) * s, 0.09f * h, 0.05f * s), frame,
                At(0.5f * (bore + hub) * s, 0.06f * h, 0) * KitGeo.RotY(0.5f + MathF.Tau * i / 3));

        // The rotor begins at 0.16h, above the arms, which end at about 0.105h.
        o.Add(Turned(32, (hub * s, 0.16f * h, 0), (hub * s, 0.9f * h, 0.25f * hub * s), (0, 0.9f * h, 0)), blade);
        // More blades are narrower: 9 give 1.5 / 9 = 0.167s, while 7 stay at the limit of 0.2s.
        // The pitch keeps a blade of this width within 0.6h of height and under about 37 degrees;
        // with 9 blades and h = 0.1s the sine is 0.36, or 21 degrees. Math.Max avoids dividing by
        // zero blades.
        float width = MathF.Min(0.2f * s, 1.5f * s / Math.Max(1, blades)), pitch = MathF.Asin(MathF.Min(0.6f, 0.6f * h / width));
        var vane = KitGeo.Vane(
            0.9f * hub * s, 0.975f * bore * s, 0.8f * width, 1.15f * width, pitch, 0.75f * pitch, 0.012f * s, 0.06f * s);
        for (int i = 0; i < blades; i++)
            o.Add(vane, blade, KitGeo.RotY(-MathF.Tau * i / blades) * KitGeo.Move(0, 0.52f * h, 0));
        o.Add(Rod(0.1f * s, 0.01f), KitMat.Plastic(0xe9e3d3), At(0, 0.9f * h + 0.006f, 0));
        return o;
    }

    /// <summary>A drum fan with its outlet towards -z, standing on y = 0.</summary>
    public static Build Blower(float r, float h, KitMat m)
    {
        const float inlet = 0.62f;
        var dark = KitMat.Plastic(0x34363a);
        var o = new Build();
        o.Add(Plate(Scroll(r).Fixed(18), [KitOutline.Circle(0, 0, inlet * r).Fixed(18)], h, MathF.Min(0.05f * r, 0.2f * h)), m);
        o.Add(Washer(inlet * r, 0.72f * r, h - 0.02f * r, 0.05f * r, 0.015f * r), m);
        o.Add(Rod(0.65f * r, 0.08f * h), dark, At(0, 0.06f * h, 0));
        o.Add(Turned(28, (0.26f * r, 0.08f * h, 0), (0.24f * r, 0.82f * h, 0.08f * r), (0, 0.86f * h, 0)), dark);
        o.Add(Washer(0.55f * r, 0.6f * r, 0.8f * h, 0.06f * h, 0), dark);
        // The order matters: a blade is turned aslant about its own middle, then moved out to
        // 0.52r, and only then carried round the drum.
        var aslant = KitGeo.RotY(0.6f) * KitGeo.Move(0, 0.46f * h, 0.52f * r);
        for (int i = 0; i < 24; i++)
            o.Add(Box(0.03f * r, 0.76f * h, 0.2f * r), dark, aslant * KitGeo.RotY(MathF.Tau * i / 24));

        // The outlet, with two ribs across it.
        o.Add(Box(0.94f * r, 0.74f * h, 0.02f * r), KitMat.Mat(0x16171a, 0.8f), At(0.4f * r, h / 2, -1.345f * r));
        for (int i = -1; i <= 1; i += 2)
            o.Add(Block(0.04f * r, 0.74f * h, 0.04f * r), m, At((0.4f + 0.16f * i) * r, h / 2, -1.35f * r));
        return o;
    }

    /// <summary>Fins along z on a base, standing on y = 0.</summary>
    public static Build Heatsink(float w, float l, float h, int fins, KitMat m)
    {
        var o = new Build();
        o.Add(Block(w, 0.18f * h, l), m, At(0, 0.09f * h, 0));
        // A fin fills at most 0.35 of its share of the width, so gaps remain between fins.
        float t = MathF.Min(0.35f * w / fins, 0.12f);
        var fin = RBoxSeg(t, 0.84f * h, l, 0.35f * t, 1);
        for (int i = 0; i < fins; i++)
            o.Add(fin, m, At(t / 2 - w / 2 + (w - t) * i / Math.Max(1, fins - 1), 0.58f * h, 0));
        return o;
    }

    /// <summary>
    /// Without a usable line in the recipe, the pipe runs through these three points.
    /// </summary>
    static void HeatPipe(Ctx c, Build o) =>
        o.Add(Wire(Line(c, new(-3, 0.18f, 0), new(0, 0.18f, 0), new(3, 0.18f, 1)), 40, c.F("r", 0.18f, 0.03f, 3), 10, "catmullrom", 0.1f),
            c.Main(0xc77b45, 0.32f, 0.9f));

    /// <summary>A flat spiral, both ends in ceramic sleeves.</summary>
    static void Heater(Ctx c, Build o)
    {
        float r = c.F("r", 2, 0.2f, 30), turns = c.F("turns", 2.5f, 0.5f, 10), tube = c.F("tube", 0.12f, 0.02f, 2);
        var points = new List<Vector3>();
        for (int k = 0; k <= 80; k++)
        {
            // The spiral grows from 0.35r to r. Its height equals the wire's radius, so the wire
            // rests on y = 0.
            float t = k / 80f, reach = r * (0.35f + 0.65f * t);
            var (sin, cos) = MathF.SinCos(turns * t * MathF.Tau);
            points.Add(new(reach * cos, tube, reach * sin));
        }
        o.Add(Wire(points, 120, tube), c.Main(0x6b6f74, 0.4f, 0.8f));
        // The sleeves follow the spiral's own points, so they bend with it. The outer points lie
        // farther apart, so fewer of them still make a longer sleeve.
        foreach (var end in (ReadOnlySpan<List<Vector3>>)[points[..5], points[^4..]])
            o.Add(Wire(end, 8, 1.35f * tube, 12), KitMat.Mat(0xf3e2ba, 0.5f));
    }

    /// <summary>A stack of fins on a copper base, with its fan at the +x side.</summary>
    static void TowerCooler(Ctx c, Build o)
    {
        float s = c.F("size", 8, 1, 40), h = c.F("h", 10, 1, 60);
        o.Add(Block(0.5f * s, 0.3f, 0.5f * s), KitMat.Copper(), At(0, 0.15f, 0));
        o.Add(Heatsink(0.4f * s, s, 0.9f * h, 18, c.Main(0xaeb4bb, 0.4f, 0.9f)), At(0, 0.3f, 0));
        // The pipes start on the copper base at 0.3 and end at 0.95h, while the fins end at 0.9h +
        // 0.3. They therefore show above the fins only when h is over 6: at h = 10 they reach 9.5
        // and the fins 9.3.
        for (int i = -1; i <= 1; i++)
            o.Add(Rod(0.12f, 0.95f * h - 0.3f, seg: 12), KitMat.Copper(), At(0.15f * s * i, 0.475f * h + 0.15f, 0));
        o.Add(Fan(s, 0.25f * s, KitMat.Plastic(0x1e1f22), 9, 0x2a2b2f), At(0.33f * s, 0.45f * h + 0.3f, 0, 0, 0, MathF.PI / 2));
    }

    /// <summary>A block of thin fins with one tube that winds through it.</summary>
    static void Coil(Ctx c, Build o)
    {
        float w = c.F("w", 6, 0.5f, 60), h = c.F("h", 3, 0.3f, 40), l = c.F("l", 1.5f, 0.2f, 20);
        o.Add(Box(w, h, l), c.Main(0x8d949b, 0.5f, 0.6f), At(0, h / 2, 0));

        var fin = KitMat.Alu(c.Col("finColor", 0xc9ced4), 0.45f);
        // The lower limit of 8 also keeps fins - 1 from being zero below.
        int fins = Math.Clamp(Round(4 * w), 8, 60);
        var sheet = Box(0.04f, 1.04f * h, 1.04f * l);
        for (int i = 0; i < fins; i++)
            o.Add(sheet, fin, At(w * i / (fins - 1) - w / 2, h / 2, 0));

        int tubes = Math.Max(2, Round(h / 1.2f));
        float step = h / tubes;
        var tube = Rod(0.14f, 1.06f * w, "x", seg: 12);
        for (int i = 0; i < tubes; i++)
            o.Add(tube, KitMat.Copper(), At(0, step * (i + 0.5f), i % 2 == 0 ? -0.25f * l : 0.25f * l));

        // The bends join tubes that lie at different depths, so they lean.
        var across = new Vector2(step, 0.5f * l);
        // A half ring whose diameter is the distance between neighbouring tubes: a step of 1.2 and
        // a depth of 0.75 give 1.415, so a radius of 0.71.
        var bend = KitGeo.Torus(across.Length() / 2, 0.14f, 10, 16, MathF.PI).Apply(KitGeo.RotZ(-MathF.PI / 2));
        for (int j = 1; j < tubes; j++)
        {
            bool right = j % 2 == 0;
            var end = KitGeo.RotX(MathF.Atan2(across.Y, across.X) * (right ? -1 : 1)) * KitGeo.RotY(right ? 0 : MathF.PI);
            // The tubes end at 0.53w on either side. The height step * j is halfway between tubes
            // j - 1 and j.
            o.Add(bend, KitMat.Copper(), end * KitGeo.Move(right ? 0.53f * w : -0.53f * w, step * j, 0));
        }
    }

    /// <summary>Stands on y = 0 with its label towards +z.</summary>
    static void Compressor(Ctx c, Build o)
    {
        float r = c.F("r", 2.5f, 0.3f, 20), h = c.F("h", 6, 0.5f, 40), seam = 0.62f * h;
        KitMat shell = c.Main(0x1d1f22, 0.4f, 0.4f), copper = KitMat.Copper();
        o.Add(Turned(48, (0, 0.04f * h, 0), (0.96f * r, 0.04f * h, 0.2f * r), (0.96f * r, seam, 0), (r, seam, 0.02f * r),
            (r, seam + 0.04f * h, 0.02f * r), (0.96f * r, seam + 0.04f * h, 0), (0.95f * r, 0.8f * h, 0.2f * r),
            (0.6f * r, 0.98f * h, 0.3f * r), (0, h, 0)), shell);
        // The pipe starts inside the shell, which hides its root. Scaling x keeps its sign, so the
        // upper end bends away from the middle on either side.
        void Bent(float x, float z, float from, float to) => o.Add(
            Wire([new(x, from, z), new(x, to - 0.1f * h, z), new(x * 1.1f, to, z), new(x * 1.5f, to, z)], 24, 0.18f), copper);
        Bent(0.6f * r, 0, 0.7f * h, 1.2f * h);
        Bent(-0.5f * r, 0.3f * r, 0.7f * h, 1.1f * h);
        o.Add(RBoxSeg(2.4f * r, 0.2f, 1.2f * r, 0.06f, 2), KitMat.Metal(0x5a5f66, 0.5f), At(0, 0.1f, 0));
        for (int i = 0; i < 4; i++)
            o.Add(Rod(0.12f * r, 0.36f), KitMat.Rubber(0x2b2c30),
                At(i < 2 ? -1.04f * r : 1.04f * r, 0.14f, i % 2 == 0 ? -0.42f * r : 0.42f * r));
        AddLabel(o, c.S("text", "R600a"), 1.2f * r, 0.4f * r, At(0, 0.4f * h, r + 0.01f, MathF.PI / 2), "#f2f2ee", null, 1, 700);
    }

    /// <summary>A circle with a straight duct that leaves it towards -z.</summary>
    static KitOutline Scroll(float r) => new(div =>
    {
        List<Vector2> o = [new(0.95f * r, 1.35f * r), new(-0.15f * r, 1.35f * r)];
        // The angles are chosen to meet the duct's sides: cos(90° + 0.151 rad) = -0.15 and
        // cos(0.318) = 0.95. Blower centres its outlet between these two, at 0.4r, so they have to
        // change together.
        KitOutline.Arc(o, 0, 0, r, MathF.PI / 2 + 0.151f, MathF.Tau + 0.318f, false, 2 * div);
        return o;
    });
}
