/*
 * Builds ports, connectors, shields, speakers, camera modules, memory sticks and flat or round
 * leads from layered solids. Port and Speaker return a Build for callers to place; the other
 * builders read a recipe and add to the Build they are given. Port takes its body size from
 * PortSizes by type, while the others scale with recipe sizes and derive the number of pins, vents
 * or wires from them. Cable gets its path from Line, which falls back to fixed points.
 */
namespace Velmora.Device;

// What is soldered, plugged or pressed on a board.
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

    /// <summary>Stands on y = 0 and opens towards -z.</summary>
    public static Build Port(string type, Ctx c)
    {
        // An unknown type must be replaced before the lookup below, which would throw. The new
        // value then also steers the later choices by type.
        if (!PortSizes.ContainsKey(type))
        {
            c.notes.Add($"port type '{type}' unknown: usbc");
            type = "usbc";
        }
        var (w, h, d) = (PortSizes[type].X, PortSizes[type].Y, PortSizes[type].Z);
        var body = type == "eth" ? c.Main(0x1c1d20, 0.45f, 0) : c.Main(0xc9ced4, 0.3f, 0.85f);
        KitMat dark = KitMat.Mat(0x16171a, 0.6f), gold = KitMat.Metal(0xd9b65a);
        var o = new Build();
        if (type is "jack" or "dc")
        {
            float bore = 0.25f * w;
            // The body stops at -0.3d, and the ring in front of it forms the round mouth. The
            // black disc on the body's front is the bottom of the bore.
            o.Add(RBoxSeg(w, h, 0.8f * d, 0.06f, 2), dark, At(0, h / 2, 0.1f * d));
            o.Add(Laid(Washer(bore, 0.48f * w, 0, 0.3f * d, 0.03f), "z"), body, At(0, h / 2, -d / 2));
            o.Add(Cyl(bore, 0.02f, "z", 24), KitMat.Mat(0x0c0d0f, 0.9f), At(0, h / 2, -0.3f * d));
            // The pin runs from -0.48d to -0.24d: rooted in the body and ending just short of the
            // mouth.
            if (type == "dc")
                o.Add(Rod(0.3f * bore, 0.24f * d, "z", seg: 16), gold, At(0, h / 2, -0.36f * d));
            return o;
        }

        float wall = type == "eth" ? 0.12f : 0.045f, corner = type == "usbc" ? 0.48f * h : type == "eth" ? 0.03f : 0.07f;
        // Both outlines lose the wall's thickness, corners included, so the rim is even all round.
        // For usbc the radius goes from 0.154 to 0.109.
        KitOutline rim = KitOutline.RR(w, h, corner).Fixed(4), mouth = KitOutline.RR(w - 2 * wall, h - 2 * wall, corner - wall).Fixed(4);
        // Plate builds upwards, so the tube is laid over towards -z and moved to d / 2, which
        // makes it span the whole depth.
        o.Add(Plate(rim, [mouth], d, 0.3f * wall).Apply(KitGeo.RotX(-MathF.PI / 2)), body, At(0, h / 2, d / 2));
        // The dark filling is slightly wider than the mouth, so its edges are buried in the walls.
        // It starts at 0.15d and leaves 0.65d of open depth in front.
        o.Add(Box(w - 1.9f * wall, h - 1.9f * wall, 0.3f * d), dark, At(0, h / 2, 0.3f * d));
        o.Add(Box(w - 1.9f * wall, h - 1.9f * wall, 0.04f), body, At(0, h / 2, 0.48f * d - 0.02f));
        // The tongue with its contacts, which a plug slides over.
        float tongue = type switch { "sd" => 0.03f, "usbc" or "hdmi" => 0.1f, _ => 0.14f };
        float y = h * type switch { "sd" => 0.3f, "usba" or "eth" => 0.62f, _ => 0.5f };
        // The tongue starts 0.15d behind the opening, and its rear end is buried in the filling,
        // so it doesn't float.
        o.Add(Block(0.74f * w, tongue, 0.7f * d), KitMat.Plastic(type == "usba" ? 0x3e8fd0 : 0x4a4d54), At(0, y, 0));
        int contacts = type switch { "usba" => 4, "usbc" => 6, _ => 8 };
        // The contacts are 0.02 thicker than the tongue and so stand out above and below it. Four
        // of them sit at -0.2475w, -0.0825w, 0.0825w and 0.2475w.
        for (int i = 0; i < contacts; i++)
            o.Add(Box(0.36f * w / contacts, tongue + 0.02f, 0.5f * d), gold, At(0.66f * w * ((i + 0.5f) / contacts - 0.5f), y, -0.03f * d));
        if (type == "eth")
        {
            foreach (int side in (ReadOnlySpan<int>)[-1, 1])
                o.Add(Block(0.2f, 0.1f, 0.05f), KitMat.Plastic(side < 0 ? 0x67b23a : 0xe5a93b), At(0.5f * side, h - 0.07f, -d / 2));
        }
        return o;
    }

    /// <summary>An open tray with a row of pins; it stands on y = 0.</summary>
    static void Connector(Ctx c, Build o)
    {
        // The wall follows the shorter side, so the opening keeps at least 0.72 of either measure
        // and can't close up.
        float w = c.F("w", 1, 0.1f, 20), l = c.F("l", 0.5f, 0.1f, 20), h = c.F("h", 0.3f, 0.05f, 5), wall = 0.14f * MathF.Min(w, l);
        var m = c.Main(0xf2efe6, 0.45f, 0);
        KitOutline outside = KitOutline.RR(w, l, 0.03f).Fixed(1), inside = KitOutline.RR(w - 2 * wall, l - 2 * wall, 0.02f).Fixed(1);
        o.Add(Plate(outside, [inside], h, MathF.Min(0.02f, 0.2f * wall)), m);
        // The floor ends in the middle of the walls and begins 0.01h above the underside.
        o.Add(Box(w - wall, 0.3f * h, l - wall), m, At(0, 0.16f * h, 0));
        // The number of pins follows the tray's shape: at the default size 0.86 / 0.25 = 3.44
        // gives 3. The limit of 2 also covers trays that are longer than wide.
        int pins = Math.Clamp(Round((w - 2 * wall) / (0.5f * l)), 2, 40);
        float pitch = (w - 2 * wall) / pins;
        for (int i = 0; i < pins; i++)
            o.Add(Block(0.34f * pitch, 0.55f * h, 0.34f * pitch), KitMat.Metal(0xd9b65a), At(pitch * (i - (pins - 1) / 2f), 0.55f * h, 0));
    }

    /// <summary>A pressed lid with a raised field and vents; it stands on y = 0.</summary>
    static void ShieldCan(Ctx c, Build o)
    {
        float w = c.F("w", 2, 0.2f, 30), l = c.F("l", 2, 0.2f, 30), h = c.F("h", 0.25f, 0.05f, 5), m = MathF.Min(w, l);
        var steel = c.Main(0xbfc4ca, 0.35f, 0.85f);
        o.Add(RBoxSeg(w, 0.84f * h, l, 0.04f, 2), steel, At(0, 0.42f * h, 0));
        o.Add(Plate(KitOutline.RR(w - 0.24f * m, l - 0.24f * m, 0.08f * m).Fixed(3), null, 0.3f * h, 0.12f * h), steel, At(0, 0.7f * h, 0));
        // A square lid has 3 vents to a row, one twice as wide as long has 6. At least 3 are
        // needed because the spacing divides by vents - 1.
        int vents = Math.Clamp(Round(w / m * 3), 3, 12);
        for (int i = 0; i < vents; i++)
            for (int side = -1; side <= 1; side += 2)
                o.Add(Cyl(0.035f * m, 0.01f, "y", 12), KitMat.Mat(0x26282c, 0.7f),
                    At((w - 0.44f * m) * (i / (vents - 1f) - 0.5f), h, (l / 2 - 0.24f * m) * side));
    }

    /// <summary>Looks down: the front lies on y = 0, the magnet is on top.</summary>
    public static Build Speaker(float r, float depth, KitMat frame)
    {
        const int arms = 6;
        // The rim's thickness is limited to 0.12 so that a deep speaker doesn't get a heavy front.
        // The seat is the height at which the magnet begins.
        float rim = MathF.Min(0.12f, 0.3f * depth), seat = 0.56f * depth;
        KitMat paper = KitMat.Mat(0x2c2826, 0.9f), steel = KitMat.Metal(0x9ea3a9, 0.35f);
        var o = new Build();
        o.Add(Washer(0.84f * r, r, 0, rim, 0.3f * rim), frame);
        o.Add(Washer(0.42f * r, 0.56f * r, seat - 0.5f * rim, rim, 0.3f * rim), frame);
        float run = 0.42f * r, rise = seat - 0.5f * rim;
        // An arm reaches further only into the inner ring: at the other end it would come out of the rim's front.
        float further = 0.05f * r, length = new Vector2(run, rise).Length() + further;
        // The shift towards -x puts the extra length at the inner end, and the slope then lifts
        // that end. With r = 1 and depth = 1 the arm is 0.653 + 0.05 = 0.703 long.
        var arm = Block(length, 0.5f * rim, 0.2f * r).Apply(At(-further / 2, 0, 0) * KitGeo.RotZ(-MathF.Atan2(rise, run)));
        for (int i = 0; i < arms; i++)
            o.Add(arm, frame, At(0.73f * r, 0.5f * rim + rise / 2, 0) * KitGeo.RotY(MathF.Tau * i / arms));

        // Roll, cone and dust cap, as one sees them through the grille.
        o.Add(KitGeo.Torus(0.8f * r, 0.07f * r, 12, 48), KitMat.Rubber(0x1d1b1a),
            KitGeo.RotX(MathF.PI / 2) * KitGeo.M(0, 0.4f * rim, 0, sy: 0.6f));
        // Both ends are open and both sides are drawn, so the cone can be seen from the front and
        // from behind.
        o.Add(KitGeo.Cylinder(0.3f * r, 0.76f * r, 0.8f * seat, 40, open: true).TwoSided(), paper, At(0, 0.4f * rim + 0.4f * seat, 0));
        // The half sphere is turned over to bulge towards the front, and flattened to half its
        // height.
        o.Add(KitGeo.Sphere(0.32f * r, 32, 8, thetaLength: MathF.PI / 2), KitMat.Mat(0x3a3431, 0.5f),
            KitGeo.M(0, 0.78f * seat, 0, MathF.PI, sy: 0.5f));

        // The magnet goes slightly beyond depth. Its three parts cover 0 to 0.3, 0.15 to 0.85 and
        // 0.78 to 1 of the height above the seat, so they overlap and leave no gap.
        float top = 1.045f * depth;
        o.Add(Rod(0.5f * r, 0.3f * (top - seat), soft: 0.02f * r), steel, At(0, seat + 0.15f * (top - seat), 0));
        o.Add(Rod(0.45f * r, 0.7f * (top - seat)), KitMat.Mat(0x2b2b2e, 0.7f), At(0, seat + 0.5f * (top - seat), 0));
        o.Add(Rod(0.45f * r, 0.22f * (top - seat), soft: 0.02f * r), steel, At(0, top - 0.11f * (top - seat), 0));
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            o.Add(Block(0.06f * r, 0.02f * r, 0.16f * r), KitMat.Metal(0xd9b65a), At(0.08f * r * side, seat, 0.64f * r));
        return o;
    }

    /// <summary>Looks up, or down from under its housing.</summary>
    static void CameraModule(Ctx c, Build o)
    {
        float r = c.F("r", 0.45f, 0.05f, 10);
        o.Add(RBox(2.4f * r, 0.35f, 2.4f * r, 0.06f), c.Main(0x1b1c1f, 0.5f, 0), At(0, 0.175f, 0));
        var lens = new Build();
        lens.Add(Turned(40, (r, 0, 0), (r, 0.25f, 0.04f * r), (0.86f * r, 0.25f, 0.03f * r), (0.8f * r, 0.17f, 0), (0.74f * r, 0.17f, 0)),
            KitMat.Alu(0x8d939a));
        lens.Add(Turned(32, (0.76f * r, 0.17f, 0), (0.72f * r, 0.22f, 0.02f * r), (0.5f * r, 0.13f, 0.02f * r), (0, 0.13f, 0)),
            KitMat.Mat(0x14151a, 0.35f));
        // The scale makes the glass 0.1 high whatever its radius, so it always reaches from 0.12
        // to 0.22, below the ring's edge at 0.25.
        lens.Add(KitGeo.Sphere(0.52f * r, 32, 8, thetaLength: MathF.PI / 2), KitMat.Mat(0x14203a, 0.05f, 0.8f),
            KitGeo.M(0, 0.12f, 0, sy: 0.1f / (0.52f * r)));
        // Looking down, the lens is turned over at y = 0 and hangs from the body's underside;
        // otherwise it stands on the body's top at 0.35. A face of 0 counts as up.
        o.Add(lens, c.F("face", 1) < 0 ? KitGeo.RotX(MathF.PI) : At(0, 0.35f, 0));
    }

    /// <summary>Stands on its contacts, along z.</summary>
    static void MemoryStick(Ctx c, Build o)
    {
        float l = c.F("l", 13, 1, 40), h = c.F("h", 3.2f, 0.3f, 10);
        var spreader = c.Main(0x1e2228, 0.4f, 0.9f);
        o.Add(Block(0.12f, h, l, 0.01f), KitMat.Mat(0x234a2f, 0.6f), At(0, h / 2, 0));
        o.Add(RBox(0.5f, 0.75f * h, 0.96f * l, 0.08f), spreader, At(0, 0.55f * h, 0));
        // The ribs are 0.08 thicker than the spreader, so they stand out 0.04 on both of its
        // sides.
        for (int i = -2; i <= 2; i++)
            o.Add(RBoxSeg(0.58f, 0.07f * h, 0.8f * l, 0.03f, 1), spreader, At(0, (0.55f + 0.12f * i) * h, 0));
        o.Add(RBoxSeg(0.52f, 0.18f, 0.9f * l, 0.06f, 2), KitMat.Plastic(c.Col("accent", 0xd94c4c)), At(0, h + 0.02f, 0));
        // The notch is one contact left out, a little off the middle. For l = 13 there are 54
        // places, and 54 * 4 / 7 in whole numbers is 30.
        int fingers = Math.Clamp(Round(l / 0.24f), 4, 80), notch = fingers * 4 / 7;
        float pitch = 0.92f * l / fingers;
        var finger = Box(0.14f, 0.3f, 0.62f * pitch);
        for (int i = 0; i < fingers; i++)
            if (i != notch)
                o.Add(finger, KitMat.Metal(0xd9b65a), At(0, 0.17f, pitch * (i - (fingers - 1) / 2f)));
    }

    /// <summary>Flat along z, its plug at the +z end.</summary>
    static void Ribbon(Ctx c, Build o)
    {
        float w = c.F("w", 1.2f, 0.1f, 20), l = c.F("l", 4, 0.3f, 60);
        // One wire per 0.15 of width, so 1.2 gives 8; the pitch is then recomputed to fill the
        // width exactly.
        int wires = Math.Clamp(Round(w / 0.15f), 3, 40);
        float pitch = w / wires;
        KitMat m = c.Main(0xd9a441, 0.4f, 0.2f), black = KitMat.Mat(0x1d1f22, 0.5f);
        // The wires lie a little above the plug's underside, and the contacts stand out of them.
        var wire = RBoxSeg(1.02f * pitch, 0.03f, l, 0.014f, 2);
        for (int i = 0; i < wires; i++)
            o.Add(wire, m, At(pitch * (i - (wires - 1) / 2f), 0.025f, 0));
        o.Add(RBoxSeg(1.1f * w, 0.12f, 0.35f, 0.03f, 2), black, At(0, 0.06f, l / 2 - 0.17f));
        // The bare contacts are at the end away from the plug. They top out at 0.05, above the
        // wires' 0.04, and reach 0.02 beyond the wires' ends.
        for (int i = 0; i < wires; i++)
            o.Add(Box(0.4f * pitch, 0.03f, 0.16f), KitMat.Metal(0xd9b65a), At(pitch * (i - (wires - 1) / 2f), 0.035f, -l / 2 + 0.06f));
    }

    /// <summary>
    /// The number of segments grows with the points, so a long path stays smooth: the usual three
    /// give 30.
    /// </summary>
    static void Cable(Ctx c, Build o)
    {
        var points = Line(c, new(-2, 0.12f, 0), new(0, 0.6f, 0), new(2, 0.12f, 0));
        o.Add(Wire(points, Math.Max(12, 10 * points.Count), c.F("r", 0.12f, 0.02f, 3)), c.Main(0x222326, 0.6f, 0));
    }

    /// <summary>The points that a recipe gives, or these when they make no line.</summary>
    static List<Vector3> Line(Ctx c, params Vector3[] usual) => Points(c, "points") is { Count: >= 2 } points ? points : [.. usual];
}
