/*
 * Builds the turning parts of a device model, and the belt and gasket that run round or seal them.
 * Methods that take a Ctx read sizes and colours from it by name, with defaults, and add pieces to
 * the Build they are given, while Motor takes plain values and returns a new Build. Many round
 * pieces start as a profile of radius, height and corner softness, spun about an upright axis and
 * then laid over. Drum and Wheel are put together round the origin and lifted by their radius as
 * the last step, so that earlier steps can turn pieces about the axis.
 */
namespace Velmora.Device;

// What turns, and what runs round or seals it.
partial class KitMesh
{
    /// <summary>A mixer's blade along +x, with its tip bent back.</summary>
    static readonly Vector2[] BladeShape =
        [new(0.1f, -0.1f), new(0.7f, -0.12f), new(0.88f, -0.08f), new(1, 0.06f), new(0.96f, 0.1f), new(0.7f, 0.08f), new(0.1f, 0.1f)];

    /// <summary>Lies along x on y = 0, its shaft with a little cogwheel towards +x.</summary>
    public static Build Motor(float r, float len, KitMat can)
    {
        // Widths follow r, but the end cap, the shaft and the gaps between them are fixed lengths.
        // With len 1.6 the can ends at x = 0.8 and the shaft at 1.4, whatever r is.
        float end = len / 2, rim = 0.14f * r;
        KitMat black = KitMat.Mat(0x2a2a2d, 0.5f), brass = KitMat.Metal(0xd2b16a), steel = KitMat.Metal();
        var o = new Build();
        // A piece is laid along x first and lifted by r after that. The boxes below skip this
        // helper, so they carry r in their own height.
        void Add(KitGeo g, KitMat m, float x = 0) => o.Add(Laid(g, "x"), m, At(x, r, 0));
        Add(Turned(40, (0.85f * r, -end, 0), (r, -end, 0.04f * r), (r, end, rim), (0.42f * r, end, 0), (0.38f * r, end + 0.06f, 0.02f),
            (0.12f * r, end + 0.06f, 0)), can);
        Add(Turned(32, (0, -end - 0.15f, 0), (0.3f * r, -end - 0.15f, 0.03f), (0.34f * r, -end - 0.08f, 0),
            (0.85f * r, -end - 0.08f, 0.05f), (0.85f * r, -end, 0)), black);
        // The same sign serves two directions: it puts the copper terminals at either side in z,
        // and the black strips at the top and bottom in y. With r = 0.6 the strips lie at y =
        // 1.188 and 0.012.
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            o.Add(Block(0.22f, 0.16f * r, 0.03f), KitMat.Copper(), At(-end - 0.14f, r, 0.62f * r * side));
            o.Add(Block(0.46f * len, 0.03f * r, 0.2f * r), black, At(0, r + 0.98f * r * side, 0));
        }
        Add(Rod(0.12f * r, 0.6f, seg: 16), steel, end + 0.3f);
        Add(Toothed(0.32f * r, 0.1f * r, 10, 0.6f, 0.2f, bevel: 0.02f), brass, end + 0.38f);
        return o;
    }

    /// <summary>
    /// The ring comes standing in the xy plane, so a quarter turn about x lays it flat, and a lift
    /// by its own tube radius rests it on y = 0. The left matrix acts first: with the two swapped,
    /// the lift would be turned into a sideways shift.
    /// </summary>
    static void Gasket(Ctx c, Build o)
    {
        float tube = c.F("tube", 0.35f, 0.02f, 10);
        o.Add(KitGeo.Torus(c.F("r", 3, 0.2f, 40), tube, 12, 48), c.Main(0x55595f, 0.85f, 0),
            KitGeo.RotX(MathF.PI / 2) * KitGeo.Move(0, tube, 0));
    }

    /// <summary>Round two pulleys on the floor.</summary>
    static void Belt(Ctx c, Build o)
    {
        // Both centres are points on the floor, their Y being z in the model. If they coincide,
        // Atan2(0, 0) gives 0, so the belt still has a direction.
        Vector2 c1 = Vec2(c, "c1", new(-2, 0)), c2 = Vec2(c, "c2", new(2, 0));
        float r1 = c.F("r1", 0.8f, 0.05f, 20), r2 = c.F("r2", 0.5f, 0.05f, 20), way = MathF.Atan2(c2.Y - c1.Y, c2.X - c1.X);
        var points = new List<Vector3>();
        // Adds half a circle as 19 points, 10 degrees apart with both ends included. Inside this
        // method the name hides the Round that Drum calls to get a whole number.
        void Round(Vector2 middle, float r, float from)
        {
            for (int k = 0; k <= 18; k++)
            {
                var (sin, cos) = MathF.SinCos(from + k * MathF.PI / 18);
                points.Add(new(middle.X + r * cos, 0, middle.Y + r * sin));
            }
        }
        // Each half circle covers the side of its pulley that looks away from the other, and the
        // second starts on the side where the first stops, so the points follow the belt without
        // crossing. With the defaults the first runs from (-2, 0.8) over (-2.8, 0) to (-2, -0.8),
        // the second from (2, -0.5) over (2.5, 0) to (2, 0.5).
        Round(c1, r1, way + MathF.PI / 2);
        Round(c2, r2, way - MathF.PI / 2);
        o.Add(KitGeo.Tube(points, 80, c.F("tube", 0.06f, 0.01f, 1), 6, true), c.Main(0x1b1b1d, 0.8f, 0));
    }

    /// <summary>Lies along z with its back towards +z, and rests on y = 0.</summary>
    static void Drum(Ctx c, Build o)
    {
        float r = c.F("r", 4, 0.5f, 40), depth = c.F("depth", 4, 0.3f, 40);
        KitMat steel = KitMat.Mat(0xd6dade, 0.25f, 0.9f), hole = KitMat.Mat(0x4a4f56, 0.6f, 0.4f);
        var drum = new Build();
        // The wall is a bare open tube without thickness, so it has to be two-sided to show when
        // one looks in at the front.
        var wall = Laid(KitGeo.Cylinder(r, r, depth, 48, open: true), "z").TwoSided();
        var shell = c.Main(0xd6dade, 0.25f, 0.9f);
        drum.Add(wall, shell);
        // The back is pressed in rings round the shaft.
        float back = depth / 2, deep = 0.05f * r;
        // With r and depth both 4, back is 2 and deep 0.2: the plate's face lies at 2.05, the
        // pressed ring sinks to 1.85, and the middle stands out to 2.6.
        drum.Add(Laid(Turned(48, (0, back - 0.05f, 0), (r, back - 0.05f, 0), (r, back + 0.05f, 0.05f), (0.8f * r, back + 0.05f, deep),
            (0.74f * r, back + 0.05f - deep, deep), (0.42f * r, back + 0.05f - deep, deep), (0.36f * r, back + 0.05f, deep),
            (0.16f * r, back + 0.05f, 0.01f * r), (0.14f * r, back + 3 * deep, 0.02f * r), (0, back + 3 * deep, 0)), "z"), steel);
        // Rounds off the open front edge. The torus already stands in the xy plane, across the
        // drum's axis, so it needs no laying over as in Gasket.
        drum.Add(KitGeo.Torus(r, 0.03f * r, 8, 48), shell, At(0, 0, -depth / 2));
        for (int i = 0; i < 3; i++)
        {
            // Three ribs stand 120 degrees apart. The extra quarter turn points their 0.25 * r
            // side at the axis, and at 0.9 * r from it their outer edge sinks into the wall.
            float b = MathF.Tau * i / 3;
            var (sin, cos) = MathF.SinCos(b);
            drum.Add(RBox(0.5f, 0.25f * r, 0.9f * depth, 0.15f), KitMat.Plastic(0xe6e8ea),
                At(0.9f * r * cos, 0.9f * r * sin, 0, 0, 0, b + MathF.PI / 2));
        }

        // Rows of holes all round, seen from inside and outside.
        const int around = 24;
        // Rows lie about 0.24 * r apart, with at least one and at most six: r = 4 and depth = 4
        // give 4.17, so 4 rows.
        int rows = Math.Clamp(Round(depth / (0.24f * r)), 1, 6);
        var mark = Cyl(0.026f * r, 0.012f * r, "x", 6);
        // A mark is moved out to the wall first and then turned about the axis. Odd rows turn half
        // a step further, 7.5 of 15 degrees, which staggers the holes. Four rows at depth 4 lie at
        // z = -1.5, -0.5, 0.5 and 1.5.
        for (int i = 0; i < rows; i++)
            for (int k = 0; k < around; k++)
                drum.Add(mark, hole, At(r, 0, depth * ((i + 0.5f) / rows - 0.5f)) * KitGeo.RotZ(MathF.Tau * (k + i % 2 / 2f) / around));
        o.Add(drum, At(0, r, 0));
    }

    /// <summary>Stands on y = 0, its axle along x and its better side towards +x.</summary>
    static void Wheel(Ctx c, Build o)
    {
        float r = c.F("r", 2, 0.2f, 30), w = c.F("w", 1, 0.1f, 20);
        int spokes = c.I("spokes", 5, 0, 16);
        KitMat rim = KitMat.Alu(c.Col("rimColor", 0xb9bec5), 0.3f), tyre = c.Main(0x1c1c1e, 0.85f, 0);
        var wheel = new Build();
        wheel.Add(Turned(40, (0.66f * r, -0.4f * w, 0), (0.72f * r, -0.5f * w, 0.06f * r), (0.9f * r, -0.5f * w, 0.12f * r),
            (0.985f * r, -0.3f * w, 0.05f * r), (0.985f * r, 0.3f * w, 0.05f * r), (0.9f * r, 0.5f * w, 0.12f * r),
            (0.72f * r, 0.5f * w, 0.06f * r), (0.66f * r, 0.4f * w, 0)), tyre);
        const int blocks = 30;
        // Two rows of tread, each shifted a quarter step and in opposite directions, so they sit 6
        // degrees apart in a step of 12. The blocks are centred on 0.985 * r and 0.03 * r thick,
        // so they reach exactly r, the height by which the wheel is lifted at the end.
        for (int i = 0; i < blocks; i++)
            for (int side = -1; side <= 1; side += 2)
                wheel.Add(Box(0.1f * r, 0.26f * w, 0.03f * r), tyre,
                    At(0, 0.16f * w * side, 0.985f * r) * KitGeo.RotY(MathF.Tau * (i + side / 4f) / blocks));

        // With spokes the disc lies deep, so that they stand out before it; without them it comes
        // up level with the inner edge of the rim. The loop below then adds neither spokes nor
        // bolts, and never divides by zero.
        float face = spokes > 0 ? 0.05f * w : 0.3f * w;
        wheel.Add(Turned(40, (0, -0.3f * w, 0), (0.6f * r, -0.3f * w, 0), (0.7f * r, -0.42f * w, 0.02f * r),
            (0.7f * r, 0.44f * w, 0.02f * r), (0.62f * r, 0.44f * w, 0.02f * r), (0.58f * r, 0.3f * w, 0), (0.56f * r, face, 0.04f * r),
            (0, face, 0)), rim);
        for (int i = 0; i < spokes; i++)
        {
            var turn = KitGeo.RotY(MathF.Tau * i / spokes);
            wheel.Add(RBoxSeg(0.13f * r, 0.3f * w, 0.5f * r, 0.03f * r, 1), rim, At(0, 0.22f * w, 0.36f * r) * turn);
            wheel.Add(Cyl(0.03f * r, 0.05f * w, "y", 6), KitMat.Alu(0x7a8088), At(0, 0.4f * w, 0.17f * r) * turn);
        }
        wheel.Add(Rod(0.24f * r, 0.3f * w, soft: 0.03f * r), rim, At(0, 0.24f * w, 0));
        wheel.Add(Turned(24, (0.11f * r, 0.3f * w, 0), (0.1f * r, 0.46f * w, 0.03f * r), (0, 0.46f * w, 0)), KitMat.Alu(0x7a8088));
        wheel.Add(Rod(0.18f * r, 0.2f * w), KitMat.Alu(0x7a8088), At(0, -0.34f * w, 0));
        // The wheel was built with its axle upright and its better side up; this turn brings +y to
        // +x before the lift.
        o.Add(wheel, KitGeo.RotZ(-MathF.PI / 2) * KitGeo.Move(0, r, 0));
    }

    /// <summary>Of a mixer: every other blade sits higher and leans the other way.</summary>
    static void Blades(Ctx c, Build o)
    {
        float r = c.F("r", 2, 0.2f, 20);
        int n = c.I("n", 4, 2, 12);
        var m = c.Main(0xe6e9ec, 0.12f, 1);
        o.Add(Turned(32, (0, 0, 0), (0.18f * r, 0, 0.03f * r), (0.18f * r, 0.26f, 0.03f * r), (0.13f * r, 0.26f, 0),
            (0.13f * r, 0.4f, 0.04f * r), (0, 0.46f, 0)), m);
        // The outline ignores the detail it is asked for and gives the same seven points, scaled
        // by r.
        KitOutline shape = new(_ => [.. BladeShape.Select(p => p * r)]);
        var blade = Plate(shape, null, 0.05f, 0.02f);
        for (int i = 0; i < n; i++)
        {
            // Even blades lean by -0.3 radians at height 0.28, odd ones by 0.3 at 0.38. The lean
            // must come before the turn round the hub, so that each blade tilts about its own
            // length. With an odd n the first and last blade are neighbours of the same sort.
            int odd = i % 2;
            o.Add(blade, m, KitGeo.RotX(0.6f * odd - 0.3f) * KitGeo.RotY(-MathF.Tau * i / n) * KitGeo.Move(0, 0.28f + 0.1f * odd, 0));
        }
    }

    /// <summary>
    /// The second blade is the first turned by half a circle, not mirrored, so both keep the same
    /// pitch for one sense of rotation. They are fixed at height 0.14, below the hub's shoulder at
    /// 0.2.
    /// </summary>
    static void Propeller(Ctx c, Build o)
    {
        float r = c.F("r", 3, 0.3f, 30);
        var m = c.Main(0x2a2b2f, 0.45f, 0);
        o.Add(Turned(32, (0, 0, 0), (0.1f * r, 0, 0.01f * r), (0.1f * r, 0.2f, 0.02f * r), (0.05f * r, 0.3f, 0.02f * r), (0, 0.32f, 0)), m);
        var blade = KitGeo.Vane(0.06f * r, r, 0.16f * r, 0.13f * r, 0.55f, 0.15f, 0.018f * r);
        for (int i = 0; i < 2; i++)
            o.Add(blade, m, KitGeo.RotY(MathF.PI * i) * KitGeo.Move(0, 0.14f, 0));
    }
}
