/*
 * Draws the colour, height and ember pictures of the kinds of damage in code. AddPainters
 * registers three painters for each motif under the "Damage/" names that Damage.Tex loads, and
 * draws nothing yet. When a painter runs, Drawn has the motif drawn by a seeded DamagePen and
 * keeps that pen in last, so the other pictures of the kind come from the same drawing. A motif
 * method is a sequence of pen calls around Middle, broad shapes before fine ones, and their order
 * decides what covers what. PutAway lets the kept pen go once the textures are made.
 */
using static Velmora.Look.DamagePen;

namespace Velmora.Look;

/// <summary>
/// The pictures of the kinds of damage. Each is one bold motif with both dark and light in it, so that it reads on a part of any
/// colour, and on one as small as a thumbnail.
/// </summary>
static class DamageArt
{
    /// <summary>
    /// The index is also part of the pen's seed, so a row put in the middle changes the pictures of
    /// all rows after it; add new ones at the end. The kind must match the name that Tex is asked
    /// for.
    /// </summary>
    static readonly (string Kind, Action<DamagePen> Draw)[] Motifs =
    [
        ("burn", Burn), ("pop", Pop), ("leak", Leak), ("cap", Cap), ("bulge", Bulge), ("corrode", Corrode), ("water", Water),
        ("rust", Rust), ("scale", Scale), ("crack", Crack), ("joint", Joint), ("scratch", Scratch), ("fray", Fray), ("torn", Torn),
        ("gunk", Gunk),
    ];

    static readonly Vector2 Middle = Vector2.Zero;

    /// <summary>A kind's textures are asked for one after the other, and are drawn together.</summary>
    static (int Motif, DamagePen Pen)? last;

    public static void AddPainters()
    {
        // Each lambda keeps its own i, since a foreach variable is new in every round. Heights are
        // linear because they are measures and not colours.
        foreach (var (i, (kind, _)) in Motifs.Index())
        {
            Add(kind + "_map", linear: false, () => Drawn(i).Map);
            Add(kind + DamageTex.BumpSuffix, linear: true, () => Drawn(i).Heights);
            Add(kind + DamageTex.EmberSuffix, linear: false, () => Drawn(i).Embers);
        }

        // A null canvas gives a null texture, which DecalMaterial takes as having no embers or no
        // heights.
        static void Add(string name, bool linear, Func<Canvas2D?> canvas) =>
            Resources.AddPainter("Damage/" + name, () => canvas() is { } drawn ? MarkPicture.From(drawn, linear, name + " (drawn)") : null);
    }

    /// <summary>Lets go of the drawing that the last textures were taken from.</summary>
    public static void PutAway() => last = null;

    static DamagePen Drawn(int motif)
    {
        // Only one motif is kept. If kinds are asked for in turn, a motif is drawn again, but from
        // the same seed, so its heights still fit its map. While last is null the comparison is
        // true as well.
        if (last?.Motif != motif)
        {
            var pen = new DamagePen(71 + motif);
            Motifs[motif].Draw(pen);
            pen.Finish();
            last = (motif, pen);
        }
        return last.Value.Pen;
    }

    static Colour Ink(int rgb, float opacity = 1) => Colour.Hex(rgb, opacity);

    /// <summary>
    /// The opacity replaces the alpha of the blend; it doesn't multiply it.
    /// </summary>
    static Colour Mix(int one, int other, float t, float opacity = 1) => Colour.Lerp(Ink(one), Ink(other), t).WithAlpha(opacity);

    /// <summary>
    /// Runs the strokes in order of i. They use the pen's random numbers one after another, so a
    /// changed count also alters what is drawn later in the motif.
    /// </summary>
    static void Times(int count, Action<int> draw)
    {
        for (int i = 0; i < count; i++)
            draw(i);
    }

    static void Burn(DamagePen pen)
    {
        pen.Haze(Middle, new(0.82f), 0x6B3510, 0.9f);
        // Nine streaks in steps of 0.7 radians make 6.3, about one full turn.
        Times(9, i => pen.Line(Curl(Middle, i * 0.7f + pen.Between(0, 0.4f), pen.Between(0.55f, 0.85f), pen.Between(-0.9f, 0.9f)), 0.3f, 0,
            Ink(0x24150D, 0.3f)));
        pen.Haze(Middle, new(0.62f), 0x1A110D, 1);
        pen.Patch(Middle, 0.36f, 0.3f, -0.5f, (at, depth) =>
            depth < 0.09f ? Mix(0x2A211D, 0x9A9088, Mottle(at, 22)) : Mix(0x100C0B, 0x3A302B, Mottle(at, 14)));
        // Each split is drawn three times along one path: a dark red line, a wide faint glow and a
        // thin bright one. No other motif calls Glow.
        Times(7, i =>
        {
            var split = pen.Jagged(pen.Near(Middle, 0.09f), i * 0.9f, pen.Between(0.14f, 0.28f), 0.05f, 0.55f);
            pen.Line(split, 0.03f, 0, Ink(0x8A2408), -0.9f);
            pen.Glow(split, 0.075f, Ink(0xD83A08, 0.35f));
            pen.Glow(split, 0.026f, Ink(0xFF9A2E));
        });
        Times(26, _ => pen.Bead(pen.Near(Middle, 0.62f), pen.Between(0.006f, 0.018f), 0x4A423D, 0xA8A09A, 0, 0.3f));
    }

    static void Pop(DamagePen pen)
    {
        pen.Haze(Middle, new(0.6f), 0x2A1C14, 0.85f);
        // 46 rays in steps of 0.137 also close the circle. Every third may reach 0.95 and the rest
        // 0.66, which makes an uneven star.
        Times(46, i => pen.Line(Curl(Middle, i * 0.137f + pen.Between(0, 0.1f), pen.Between(0.4f, i % 3 == 0 ? 0.95f : 0.66f), 0), 0.13f,
            0, Ink(0x17110E, 0.7f)));
        Times(8, i =>
        {
            float angle = i * MathF.Tau / 8 + pen.Between(-0.15f, 0.15f);
            // A petal's base spans 0.84 radians while petals stand 0.785 apart, so that neighbours
            // meet at the root before the random shift.
            Vector2 left = Maths.Direction(angle - 0.42f) * 0.15f, right = Maths.Direction(angle + 0.42f) * 0.15f,
                tip = Maths.Direction(angle + pen.Between(-0.2f, 0.2f)) * pen.Between(0.3f, 0.42f);
            pen.Shape([left, tip, right], Ink(0xE2DED4), 0.7f);
            // Covers half of the petal with a darker tone, so that it looks folded.
            pen.Shape([(left + right) / 2, tip, right], Ink(0x8E8A86), 0.4f);
        });
        // Comes after the petals, because its radius of 0.16 has to hide their roots at 0.15.
        pen.Patch(Middle, 0.16f, 0.2f, -1, (_, depth) => Mix(0xB8642A, 0x080606, depth * 5));
        // Angles up to 7 pass a full turn of 6.28, so no direction is left out.
        Times(22, _ => pen.Bead(
            Maths.Direction(pen.Between(0, 7)) * pen.Between(0.4f, 0.85f), pen.Between(0.01f, 0.024f), 0x4A3020, 0xE0A868, 0.7f));
    }

    static void Leak(DamagePen pen)
    {
        Vector2 source = new(0, -0.26f);
        pen.Haze(source, new(0.8f, 0.6f), 0x5A3A12, 0.45f);
        (float X, float Length)[] drips = [(-0.36f, 0.62f), (-0.08f, 1.02f), (0.17f, 0.55f), (0.38f, 0.8f)];
        // All the drips are drawn once in dark and 0.032 wider, then all in their own colour. One
        // loop per drip would lay an outline over a neighbour.
        foreach (var (grown, colour) in new[] { (0.032f, 0x24120A), (0, 0x5E3410) })
        {
            foreach (var (x, length) in drips)
            {
                // The bend follows x, so drips on the two sides curve in opposite ways.
                var run = Curl(source + new Vector2(x, 0), MathF.PI / 2, length, x * 0.3f);
                pen.Line(run, 0.2f + grown, 0.07f + grown, Ink(colour), 0.4f, swell: -0.06f);
                pen.Bead(run[^1], 0.07f + grown / 2, colour, 0x8A5218, 0.9f, 0);
            }
        }
        pen.Patch(source, new Vector2(0.6f, 0.33f), 0.2f, 0.6f, (at, depth) =>
            Mix(0x2E1808, 0x7E4A16, depth * 6 - Mottle(at, 5) * depth * 4));
        // Froth, squeezed into a flat oval to suit the puddle: a spread of 0.36 becomes 0.45
        // across and 0.18 up and down.
        Times(70, _ => pen.Bead(source + pen.Near(Middle, 0.36f) * new Vector2(1.25f, 0.5f) - new Vector2(0, 0.1f),
            pen.Between(0.015f, 0.05f), 0xA89A72, 0xFBF6E2, 0, 0.3f));
    }

    static void Cap(DamagePen pen)
    {
        pen.Haze(new(0.06f, 0.08f), new(0.8f), 0x2A1A0C, 0.7f);
        pen.Patch(new(0.26f, 0.34f), new Vector2(0.46f, 0.38f), 0.3f, 0.3f, (_, depth) => Mix(0x40220A, 0xA8661C, depth * 4));
        // The strip left of -0.34 is the pale stripe on the sleeve. The disc drawn next has radius
        // 0.41, which leaves a ring of this one 0.11 wide.
        pen.Patch(Middle, 0.52f, 0, 0.5f, (at, depth) =>
            at.X < -0.34f ? Mix(0x77808C, 0xD8DCE0, depth * 12) : Mix(0x0E1630, 0x2C4488, depth * 9));
        // Subtracting X + Y makes the side towards negative x and y the lighter one, as if lit
        // from there.
        pen.Patch(Middle, 0.41f, 0, 1, (at, depth) => Mix(0x5E6268, 0xF4F4F0, depth * 1.1f - (at.X + at.Y) * 0.7f + 0.15f));
        Times(4, i =>
        {
            var vent = pen.Jagged(Middle, 0.5f + i * MathF.PI / 2, 0.33f, 0.07f, 0.12f);
            // The white copy goes first and slightly aside, so that only a thin bright edge shows
            // beside the dark vent.
            pen.Line(Moved(vent, 0.012f, 0.012f), 0.13f, 0.01f, Ink(0xFFFFFF, 0.8f));
            pen.Line(vent, 0.12f, 0.01f, Ink(0x1E120A), 0.1f);
        });
        Times(16, _ => pen.Bead(pen.Near(new(0.03f, 0.04f), 0.13f), pen.Between(0.025f, 0.06f), 0x4A2608, 0xC8822A, 0.6f, 0.25f));
    }

    static void Bulge(DamagePen pen)
    {
        Vector2 radii = new(0.68f, 0.54f);
        // A larger, shifted shadow under the swelling lifts it off the part.
        pen.Patch(new(0.1f, 0.12f), radii * 1.12f, 0.04f, 0, (_, depth) => Ink(0x140C08, 0.6f * Maths.Smooth(depth * 4)));
        // The opacity rises from the rim to 0.82 at most, so the part's own colour still shows
        // through the swelling.
        pen.Patch(Middle, radii, 0.05f, 1, (at, depth) =>
            Mix(0x30281F, 0xD0C8B8, 0.25f + depth * 0.75f - (at.X + at.Y) * 0.55f, Maths.Smooth(depth * 9) * 0.82f));
        Times(18, i =>
        {
            // Creases start at 0.86 of the rim and head outwards, which makes the skin around the
            // swelling look pulled.
            var rim = Maths.Direction(i * MathF.Tau / 18 + pen.Between(0, 0.2f)) * radii;
            var crease = Curl(rim * 0.86f, MathF.Atan2(rim.Y, rim.X), pen.Between(0.16f, 0.3f), pen.Between(-0.4f, 0.4f));
            pen.Line(Moved(crease, -0.012f, -0.012f), 0, 0, Ink(0xFFFFFF, 0.5f), swell: 0.025f);
            pen.Line(crease, 0, 0, Ink(0x20160E, 0.55f), -0.2f, swell: 0.025f);
        });
        var seam = pen.Jagged(new(-0.36f, 0.08f), -0.22f, 0.72f, 0.08f, 0.25f);
        pen.Line(seam, 0.01f, 0.01f, Ink(0xFFFFFF, 0.9f), swell: 0.11f);
        pen.Line(seam, 0, 0, Ink(0x1C120C), 0.2f, swell: 0.075f);
    }

    static void Corrode(DamagePen pen)
    {
        foreach (var (centre, radius) in new (Vector2, float)[] { (new(-0.14f, -0.06f), 0.46f), (new(0.36f, 0.3f), 0.27f),
            (new(0.4f, -0.42f), 0.14f) })
        {
            pen.Haze(centre, new(radius * 1.6f), 0x33280F, 0.8f);
            pen.Patch(centre, radius, 0.4f, 0.4f, (at, depth) => Mix(0x14503F, 0x3FB59A, depth * 3 * Mottle(at, 16) + 0.1f));
            // The number grows with the area, so all three spots are equally dense: radius 0.46
            // gets 131 beads, 0.27 gets 45 and 0.14 gets 12.
            Times((int)(radius * radius * 620), _ =>
            {
                var at = pen.Near(centre, radius * 0.85f);
                // The limit is drawn anew for each bead. Within 0.1 of the radius a bead is pale,
                // beyond 0.65 it is green, and between them pale ones grow rarer outwards.
                bool salt = Vector2.Distance(at, centre) < radius * pen.Between(0.1f, 0.65f);
                pen.Bead(at, pen.Between(0.014f, 0.046f), salt ? 0x7FC4B4 : 0x1F7A68, salt ? 0xF2FFF6 : 0x6FDCC0, 0, 0.35f);
            });
        }
    }

    static void Water(DamagePen pen)
    {
        foreach (var (centre, radius) in new (Vector2, float)[] { (new(-0.04f, 0), 0.72f), (new(-0.1f, 0.04f), 0.52f),
            (new(-0.16f, 0.02f), 0.3f) })
        {
            // Depth is a share of the radius, so multiplying by it gives the tide lines one width
            // on every ring. The dark line ends at a depth of 0.022 on the ring of 0.72, and at
            // 0.053 on that of 0.3.
            pen.Patch(centre, radius, 0.17f, -0.1f, (at, depth) => (depth * radius) switch
            {
                < 0.016f => Ink(0x5A3C1A, 0.8f),
                < 0.042f => Ink(0xF4EEDC, 0.45f + 0.5f * Mottle(at, 18)),
                var inside => Ink(0x9A7C48, 0.14f + 0.4f * MathF.Exp(-inside * 14)),
            });
        }
        Times(11, i =>
        {
            var at = pen.Near(new(0.14f, 0.05f), 0.62f);
            // The first three drops are large, the other eight small.
            float radius = i < 3 ? pen.Between(0.08f, 0.12f) : pen.Between(0.03f, 0.055f);
            pen.Patch(at, radius, 0.08f, 0.8f, (place, depth) =>
                Mix(0x17415E, 0xBFE8F8, depth * 1.6f + (place.Y - at.Y) / radius * 0.5f, 0.85f));
            // The glint sits up and left of the drop's centre by a share of its radius, so it fits
            // drops of any size.
            pen.Patch(at - new Vector2(0.35f * radius), radius * 0.24f, 0, 0, (_, _) => Colour.White);
        });
    }

    static void Rust(DamagePen pen)
    {
        pen.Haze(new(0, -0.08f), new(0.85f, 0.7f), 0x74360F, 0.7f);
        // The runs start at y = 0, inside the patch that is drawn next, which hides their upper
        // ends.
        Times(12, _ => pen.Line(Curl(new(pen.Between(-0.5f, 0.5f), 0), MathF.PI / 2, pen.Between(0.5f, 0.92f), 0),
            pen.Between(0.05f, 0.14f), 0, Ink(0x6A300E, 0.4f)));
        pen.Patch(new(0, -0.12f), new Vector2(0.6f, 0.45f), 0.38f, 0.25f,
            (at, depth) => depth < 0.05f ? Ink(0x4A2210)
                : Mix(0xB05A1C, 0x401C0E, depth * 0.7f + 0.6f * Mottle(at, 9) + 0.5f * Mottle(at, 34) - 0.4f));
        Times(22, _ => pen.Patch(pen.Near(new(0, -0.12f), 0.42f), pen.Between(0.03f, 0.09f), 0.4f, 0.7f, (_, depth) =>
            Mix(0xC8742A, 0x4A2010, depth * 4)));
        Times(40, _ => pen.Bead(pen.Near(Middle, 0.82f), pen.Between(0.008f, 0.026f), 0xA8561A, 0x40200E, 0, 0.3f));
    }

    // Lime grows in terraces, each inside the last.
    static void Scale(DamagePen pen)
    {
        pen.Haze(Middle, new(0.86f, 0.74f), 0xE8E2CE, 0.6f);
        // Terrace sizes fall from 1 to 0.24 in steps of 0.19, while each centre moves a little, so
        // that the steps are wider on one side. The two light tones take turns to keep neighbours
        // apart.
        Times(5, i => pen.Patch(new(0.04f * i - 0.04f, -0.03f * i), new Vector2(0.68f, 0.56f) * (1 - 0.19f * i), 0.26f, 0.2f + 0.2f * i,
            (at, depth) => Mix(0x5E4E30, i % 2 == 0 ? 0xD8D4C6 : 0xB8AE94, depth * (11 - 1.5f * i) - 0.1f)
                .Scaled(0.9f + 0.12f * Mottle(at, 40))));
        Times(60, _ => pen.Bead(pen.Near(Middle, 0.84f) * new Vector2(1, 0.85f), pen.Between(0.01f, 0.035f), 0xA8966A, 0xFFFCF0, 0, 0.3f));
    }

    static void Crack(DamagePen pen)
    {
        var main = pen.Jagged(new(-0.74f, -0.5f), 0.6f, 1.85f, 0.13f, 0.5f);
        List<(List<Vector2> Line, float From, float Swell)> cracks = [(main, 0, 0.065f)];
        Times(5, i =>
        {
            // Branches leave from points 3, 5, 7, 9 and 11, so the main crack must have at least
            // twelve points. They turn 1.05 radians to alternate sides, and their twigs 0.35.
            var branch = pen.Jagged(main[3 + 2 * i], 0.6f + (i % 2 - 0.5f) * 2.1f, pen.Between(0.25f, 0.55f), 0.08f, 0.5f);
            cracks.Add((branch, 0.034f, 0));
            cracks.Add((pen.Jagged(branch[2], 0.6f + (i % 2 - 0.5f) * 0.7f, 0.16f, 0.05f, 0.5f), 0.016f, 0));
        });
        // Stain, light edge and dark core are each drawn for all cracks before the next. Crack by
        // crack, a light edge would cut through a dark core where two meet.
        cracks.ForEach(crack => pen.Line(crack.Line, crack.From * 3, 0.01f, Ink(0x20140C, 0.16f), swell: crack.Swell * 2.4f));
        cracks.ForEach(crack => pen.Line(Moved(crack.Line, 0.008f, 0.014f), crack.From, 0.008f, Ink(0xFFF8EA, 0.9f), 0.2f, crack.Swell));
        cracks.ForEach(crack => pen.Line(crack.Line, crack.From, 0.006f, Ink(0x160F0B), -0.8f, crack.Swell));
    }

    // Two sound joints, so that the one between them is seen to have failed.
    static void Joint(DamagePen pen)
    {
        pen.Haze(Middle, new(0.62f), 0x3A200A, 0.9f);
        foreach (float side in (float[])[-1, 1])
        {
            // Multiplying both coordinates by side places the two sound joints opposite each other
            // through the middle.
            Vector2 at = new(0.62f * side, -0.2f * side);
            pen.Line([Middle, at], 0.13f, 0.13f, Ink(0x5A3414));
            pen.Line([Middle, at], 0.09f, 0.09f, Ink(0xD8904A), 0.1f);
            pen.Bead(at, 0.19f, 0x6A3C16, 0xE0A058, 0, 0);
            pen.Bead(at, 0.135f, 0x6E747C, 0xEEF0F2, 1, 0);
        }
        pen.Patch(Middle, 0.37f, 0.06f, 0.15f, (at, depth) => Mix(0x3A200C, 0xB87434, depth * 10 * Mottle(at, 12)));
        pen.Patch(Middle, 0.29f, 0.14f, 0.8f, (at, depth) => Mix(0x4A4C50, 0xB4B4B0, depth * 1.5f + 0.6f * Mottle(at, 30) - 0.2f));
        // 19 points at 0.345 radians reach 6.21, so the ring almost closes. The changing radius
        // makes it look broken and not drawn with a compass.
        List<Vector2> ring = [.. Enumerable.Range(0, 19).Select(i => Maths.Direction(i * 0.345f) * pen.Between(0.15f, 0.185f))];
        pen.Line(Moved(ring, 0.01f, 0.012f), 0.02f, 0.02f, Ink(0xFFFFFF, 0.8f), swell: 0.04f);
        pen.Line(ring, 0.02f, 0.02f, Ink(0x0E0B0A), -0.7f, swell: 0.04f);
        // The spurs leave from ring points 2, 8 and 14 at those points' own angles, so they run
        // outwards. Index and angle must be changed together.
        Times(3, i => pen.Line(pen.Jagged(ring[2 + 6 * i], (2 + 6 * i) * 0.345f, 0.2f, 0.05f, 0.4f), 0.035f, 0, Ink(0x0E0B0A), -0.5f));
        pen.Bead(Middle, 0.065f, 0x5A3414, 0xE8A860, 0.8f, 0);
    }

    static void Scratch(DamagePen pen)
    {
        Times(26, _ => pen.Line(Curl(pen.Near(new(-0.3f, 0.2f), 0.5f), pen.Between(-0.9f, -0.5f), pen.Between(0.2f, 0.8f), 0.3f), 0, 0,
            Ink(0xFFFBF0, 0.5f), swell: 0.011f));
        Times(5, i =>
        {
            // The fifth gouge crosses the other four, which run nearly side by side.
            var gouge = i == 4 ? Curl(new(-0.4f, -0.5f), 0.75f, 1.15f, 0.4f, 30)
                : Curl(new(-0.74f + 0.13f * i, 0.26f + 0.12f * i), -0.9f, pen.Between(1.1f, 1.55f), 0.45f, 30);
            gouge = gouge.ConvertAll(point => pen.Near(point, 0.005f));
            float width = i == 4 ? 0.026f : pen.Between(0.035f, 0.06f);
            // A wide dark copy to one side and a narrow bright one to the other make the gouge
            // look like a groove with a lit wall.
            pen.Line(Moved(gouge, -0.008f, -0.012f), 0, 0, Ink(0x1E1610, 0.9f), -0.8f, width * 1.15f);
            pen.Line(Moved(gouge, 0.004f, 0.006f), 0, 0, Ink(0xFFFAEE), -0.4f, width * 0.7f);
        });
    }

    static void Fray(DamagePen pen)
    {
        pen.Haze(Middle, new(0.72f, 0.64f), 0x1C120C, 0.9f);
        pen.Haze(Middle, new(0.5f, 0.44f), 0x0C0806, 1);
        // Two opposite headings give the two ends of one cable, each beginning 0.3 from the
        // middle, so a gap of 0.6 lies between them.
        foreach (float heading in (float[])[-0.3f, MathF.PI - 0.3f])
        {
            Vector2 way = Maths.Direction(heading), across = new(-way.Y, way.X), end = way * 0.3f;
            var wire = Curl(end, heading, 0.66f, 0.45f);
            pen.Line(Moved(wire, 0.02f, 0.04f), 0.24f, 0.2f, Ink(0x100A08, 0.4f));
            pen.Line(wire, 0.22f, 0.19f, Ink(0x4A120C), 0.5f);
            pen.Line(Moved(wire, 0, -0.008f), 0.17f, 0.14f, Ink(0xA82E20), 0.8f);
            pen.Line(Moved(wire, -0.008f, -0.045f), 0.035f, 0.02f, Ink(0xF08A70, 0.7f), 1);
            Times(13, i =>
            {
                // Runs from -1 to 1 over the thirteen strands. It sets where a strand starts and
                // which way it leans and bends, so the bundle fans out while it heads back into
                // the gap.
                float spread = (i - 6) / 6f;
                var strand =
                    Curl(end + way * 0.04f + across * spread * 0.07f, heading + MathF.PI - spread * 0.3f, pen.Between(0.2f, 0.42f),
                    -spread * pen.Between(0.5f, 1.7f));
                pen.Line(strand, 0.036f, 0.02f, Ink(0x3A1A0A), 0.3f);
                pen.Line(strand, 0.02f, 0.01f, Mix(0xF59A4A, 0xFFEAC0, pen.Between(0, 1)), 0.6f);
            });
            Times(5, i =>
            {
                // Five teeth of torn sleeve: each is rooted a little up the cable and points
                // towards the gap, over the roots of the strands.
                var root = end + way * 0.07f + across * (i - 2) * 0.045f;
                pen.Shape([root - across * 0.035f, root - way * pen.Between(0.1f, 0.17f) + across * (i - 2) * 0.02f,
                    root + across * 0.035f], Ink(0x8A2418), 0.8f);
            });
        }
    }

    static void Torn(DamagePen pen)
    {
        var rip = pen.Jagged(new(-0.74f, 0.34f), -0.42f, 1.6f, 0.06f, 0.5f);
        // Moves the rip's points aside by a sine that is 0 at both ends and 1 halfway, so the lips
        // close at the ends. A negative opening gives the other lip, and each call has its own
        // random edge.
        List<Vector2> Lip(float opening) =>
            [.. rip.Select((point, i) =>
                point + Maths.Direction(-2) * opening * MathF.Sin(MathF.PI * i / (rip.Count - 1)) * pen.Between(0.75f, 1.1f))];
        List<Vector2> upper = Lip(0.22f), lower = Lip(-0.16f);
        pen.Haze(Middle, new(0.8f, 0.5f), 0x20160E, 0.4f);
        // One lip forwards and the other backwards make a closed outline. The wider pale pair goes
        // first and remains as a torn border around the dark hole.
        pen.Shape([.. Lip(0.33f), .. Enumerable.Reverse(Lip(-0.25f))], Ink(0xF0E6D0), 0.5f);
        pen.Shape([.. upper, .. Enumerable.Reverse(lower)], Ink(0x18110D), -0.9f);
        // Two points are skipped at each end, where the hole is almost shut; this also keeps
        // lower[i + 1] in range. Fibres grow into the hole from both lips, since 1.15 is about -2
        // plus half a turn.
        for (int i = 2; i < rip.Count - 2; i++)
        {
            pen.Line(Curl(upper[i], 1.15f + pen.Between(-0.5f, 0.5f), pen.Between(0.04f, 0.15f), pen.Between(-1, 1)), 0.02f, 0.004f,
                Ink(0xF0E6D0), 0.3f);
            pen.Line(Curl(lower[i], -2 + pen.Between(-0.5f, 0.5f), pen.Between(0.04f, 0.12f), pen.Between(-1, 1)), 0.02f, 0.004f,
                Ink(0xD8CAB0), 0.3f);
            if (i % 6 == 2)
                pen.Line([upper[i], rip[i] + new Vector2(0.03f, 0), lower[i + 1]], 0.02f, 0.02f, Ink(0xF0E6D0), 0.2f, swell: -0.008f);
        }
    }

    static void Gunk(DamagePen pen)
    {
        pen.Haze(Middle, new(0.8f), 0x3A2C0C, 0.5f);
        Times(8, i =>
        {
            // Eight threads at steps of 0.8 go once around. The bead at the last point gives each
            // one a blob at its tip.
            var thread = Curl(Middle, i * 0.8f + pen.Between(0, 0.4f), pen.Between(0.55f, 0.8f), pen.Between(-0.6f, 0.6f));
            pen.Line(thread, 0.3f, 0.04f, Ink(0x3A300C), 0.4f, swell: -0.1f);
            pen.Bead(thread[^1], pen.Between(0.04f, 0.085f), 0x30260A, 0x8A7A22, 0.9f);
        });
        pen.Patch(Middle, 0.46f, 0.25f, 0.9f, (at, depth) => Mix(0x30260A, 0x94842A, depth * 2.4f * (0.4f + Mottle(at, 5))));
        Times(9, _ => pen.Bead(pen.Near(Middle, 0.32f), pen.Between(0.03f, 0.09f), 0x54480F, 0xB0A03A, 0.9f));
        Times(7, _ => pen.Line(Curl(pen.Near(Middle, 0.4f), pen.Between(0, 7), 0.22f, pen.Between(-3, 3)), 0.01f, 0.004f,
            Ink(0xD8D0C0, 0.85f)));
        // A single curved shine, drawn last so that nothing dulls it, makes the lump look wet.
        pen.Line(Curl(new(-0.33f, -0.04f), -1.35f, 0.34f, 1), 0, 0, Ink(0xFFFFFF, 0.75f), swell: 0.04f);
    }
}
