/*
 * Fills a table from part kind to a function that reads sizes from the recipe, with defaults and
 * ranges, and adds geometry and material to the given Build. Plain solids are made in place, while
 * "shell" leads to Shell, which joins walls, a plate and screw marks. Shell takes the plate's
 * openings from Holes, which turns the recipe's list into outlines and limits their number.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

partial class KitMesh
{
    const int Grey = 0x9aa0a6, MostScrewHoles = 200;

    static partial void AddBasics(OrderedDictionary<string, Action<Ctx, Build>> kinds)
    {
        kinds["box"] = (c, o) =>
            o.Add(Box(c.F("w", 2, 0.02f, 80), c.F("h", 1, 0.02f, 80), c.F("d", 2, 0.02f, 80)), c.Main(Grey, 0.45f, 0));

        // Without "r" the radius is passed on as null and not as 0.2, so RBox settles the rounding
        // itself.
        kinds["rbox"] = (c, o) => o.Add(
            RBox(c.F("w", 2, 0.02f, 80), c.F("h", 1, 0.02f, 80), c.F("d", 2, 0.02f, 80), c.Has("r") ? c.F("r", 0.2f, 0.001f, 40) : null),
            c.Main(Grey, 0.45f, 0));

        kinds["cyl"] = (c, o) =>
        {
            float r = c.F("r", 1, 0.01f, 40);
            float? rTop = c.Has("rTop") ? c.F("rTop", r, 0, 40) : null;
            o.Add(Cyl(r, c.F("h", 1, 0.01f, 80), c.S("axis", "y"), c.I("seg", 28, 3, 64), rTop), c.Main(Grey, 0.45f, 0));
        };

        kinds["sphere"] = (c, o) =>
        {
            bool half = c.B("half", false);
            int around = c.I("wSeg", 20, 6, 48), down = c.I("hSeg", 12, 4, 32);
            // A half stops at the equator and is open below, so Close adds a flat cap. Rings have
            // around + 1 points, so the last one starts at down * (around + 1): 12 * 21 = 252 by
            // default.
            var ball = KitGeo.Sphere(c.F("r", 1, 0.01f, 40), around, down, thetaLength: half ? MathF.PI / 2 : MathF.PI);
            if (half)
                ball.Close(down * (around + 1), 1, around, Vector3.Zero, -Vector3.UnitY);
            o.Add(ball, c.Main(Grey, 0.45f, 0), KitGeo.M(0, 0, 0, sy: c.F("squash", 1, 0.05f, 4)));
        };

        kinds["torus"] = (c, o) =>
        {
            float arc = c.F("arc", MathF.Tau, 0.1f, MathF.Tau);
            var ring = KitGeo.Torus(c.F("r", 1, 0.02f, 40), c.F("tube", 0.2f, 0.005f, 10), 12, 48, arc);
            o.Add(ring, c.Main(Grey, 0.45f, 0), Axis(c.S("axis", "y")));
        };

        kinds["slab"] = (c, o) =>
        {
            // The usual bevel follows the height up to a limit: h = 0.1 gives 0.03, while h = 0.3
            // gives 0.09, cut to 0.08.
            float h = c.F("h", 0.3f, 0.01f, 10), bevel = c.Has("bevel") ? c.F("bevel", 0.08f, 0, 2) : MathF.Min(0.3f * h, 0.08f);
            var plate = Slab(c.F("w", 4, 0.05f, 80), h, c.F("l", 4, 0.05f, 80), c.F("r", 0.5f, 0.01f, 40), bevel);
            o.Add(plate, c.Main(Grey, 0.45f, 0));
        };

        kinds["shell"] = Shell;

        kinds["label"] = (c, o) => AddLabel(
            o, c.S("text", "POWER"), c.F("w", 3, 0.1f, 40), c.F("l", 0.8f, 0.05f, 20), Matrix4x4.Identity,
            c.S("color", "#e8e4da"), c.S("bg", null), c.F("face", 1) < 0 ? -1 : 1, c.I("weight", 700, 300, 900));

        kinds["screw"] = (c, o) =>
        {
            int colour = c.Col("color", 0xb9bec6);
            // A slot's material wins over "painted", and "color" then has no effect.
            var m = c.hasSlot ? KitMat.Slot : c.B("painted", false) ? KitMat.Mat(colour, 0.38f, 0.25f) : KitMat.Metal(colour, 0.42f);
            o.Add(Screw(c.S("head", "phillips"), c.F("size", 1, 0.3f, 6), m), Matrix4x4.Identity);
        };
    }

    /// <summary>A housing: walls, a plate with openings that closes the top or is the floor, and dark marks where screws go in.</summary>
    public static void Shell(Ctx c, Build o)
    {
        float w = c.F("w", 10, 0.5f, 80), l = c.F("l", 6, 0.5f, 80), r = c.F("r", 1, 0.01f, 40), h = c.F("h", 2, 0.1f, 40);
        float wall = c.F("wall", 0.22f, 0.05f, 2), plate = c.F("plate", 0.22f, 0.05f, 2), s = c.F("screwSize", 1, 0.3f, 4);
        float bevel = c.Has("bevel") ? c.F("bevel", 0.1f, 0, 2) : MathF.Min(MathF.Min(0.4f * wall, 0.2f * h), 0.14f);
        bool top = c.B("top", true);
        var m = c.Main(Grey, 0.5f, 0);

        // Walls that leave no room between them are one block.
        float most = MathF.Min(w, l) / 2;
        var outside = KitOutline.RR(w, l, r).Fixed(24);
        List<KitOutline>? room = wall < most ? [KitOutline.RRInset(w, l, r, wall).Fixed(24)] : null;
        // The walls are 0.01 shorter than h and keep away from the plate's outer face, so the two
        // faces never share a plane. With h = 2 they span 0 to 1.99 under a top plate, or 0.01 to
        // 2 over a floor.
        o.Add(KitGeo.ExtrudeY(outside, room, h - 0.01f, 24, bevel), m, At(0, top ? 0 : 0.01f, 0));

        // The plate ends in the middle of the walls.
        var edge = KitOutline.RRInset(w, l, r, MathF.Min(wall, most) / 2);
        var holes = Holes(c);
        if (holes.Count <= 40)
            (edge, holes) = (edge.Fixed(12), holes.ConvertAll(hole => hole.Fixed(12)));
        o.Add(KitGeo.ExtrudeY(edge, holes, plate, 12, MathF.Min(0.3f * plate, 0.05f)), m, At(0, top ? h - plate : 0, 0));

        var mark = Cyl(0.36f * s, 0.02f * s, "y", 28);
        // Malformed entries are dropped before Take counts, so they don't use up the limit. The
        // marks sit 0.006 * s outside the plate's face, as they are laid on it and cut nothing.
        foreach (var hole in (c.A("screwHoles") ?? []).OfType<JArray>().Where(hole => hole.Count >= 2).Take(MostScrewHoles))
            o.Add(mark, KitMat.Mat(0x26282c, 0.7f), At(Num(hole[0]), top ? h + 0.006f * s : -0.006f * s, Num(hole[1])));
    }

    /// <summary>The openings of a shell's plate.</summary>
    public static List<KitOutline> Holes(Ctx c)
    {
        var holes = new List<KitOutline>();
        foreach (var p in (c.A("holes") ?? []).OfType<JObject>())
        {
            if (holes.Count >= KitOutline.MostHoles)
                break;
            // Each entry gets its own Ctx, so its sizes are read with ranges like a part's. Notes
            // must still go to the outer c.
            var hole = new Ctx(p, null, false);
            string kind = hole.S("kind", "circle");
            // Positions have no range, as they may be negative; a missing one counts as 0.
            float Place(string k) => hole.T(k) is { } value ? Num(value) : 0;
            float x = Place("x"), z = Place("z");
            switch (kind)
            {
                case "circle":
                    holes.Add(KitOutline.Circle(x, z, hole.F("r", 0.3f, 0.01f, 40)));
                    break;
                case "rr":
                    holes.Add(KitOutline.RR(hole.F("w", 1, 0.02f, 80), hole.F("l", 1, 0.02f, 80), hole.F("r", 0.1f, 0.01f, 40), x, z));
                    break;
                case "grille":
                    holes.AddRange(KitOutline.Grille(x, z, hole.F("w", 2, 0.05f, 80), hole.F("l", 2, 0.05f, 80),
                        hole.F("pitch", 0.4f, 0.05f, 10), hole.F("r", 0.12f, 0.01f, 5), hole.B("round", false)));
                    break;
                case "slots":
                    holes.AddRange(KitOutline.Slots(x, z, hole.F("w", 2, 0.05f, 80), hole.F("l", 1, 0.05f, 80),
                        hole.I("n", 4, 1, 60), hole.F("slotW", 0.15f, 0.02f, 5), hole.B("alongX", true)));
                    break;
                default:
                    c.notes.Add($"hole kind '{kind}' skipped");
                    break;
            }
        }
        // The check in the loop runs before an entry is read, and one grille can add many openings
        // at once, so the list may still overshoot and is cut here.
        return holes.Count > KitOutline.MostHoles ? holes[..KitOutline.MostHoles] : holes;
    }
}
