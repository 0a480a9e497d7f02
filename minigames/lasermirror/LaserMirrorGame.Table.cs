/*
 * Paints the still scenery of the game, from the room to the tray, and holds the gradient, shadow
 * and stroke helpers that the piece painters use as well. Everything goes to g, and sizes come
 * from the layout's boxes and the cell size CS. The painters cover one another: PaintTable fills
 * the whole plate, so PaintBoard has to come after it, and PaintPlateEdge lays its gradient over
 * what is there. Two things outlive a call on the canvas: the shadow, which stays until Unshade,
 * and the current path, which many strokes and fills reuse.
 */
using static Velmora.MiniGames.LaserMirror.Palette;
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.LaserMirror;

// The room, the frame, the perforated table and the tray, and the small strokes that all painters share.
public sealed partial class LaserMirrorGame
{
    /// <summary>The canvas of the frame being drawn.</summary>
    VCanvas g = null!;

    /// <summary>The unit of small details, which grow with the cells.</summary>
    float U => CS / 44;

    static Gradient Downwards(Gradient stops, Box box) => stops.Along(0, box.y, 0, box.Bottom);

    static Gradient Across(Gradient stops, Box box) => stops.Along(box.x, 0, box.Right, 0);

    static Gradient Diagonal(Gradient stops, Box box) => stops.Along(box.x, box.y, box.Right, box.Bottom);

    /// <summary>For a round thing that is lit from the upper left. The offsets and the spot are fractions of its radius.</summary>
    static Gradient Domed(Gradient stops, Pt at, float r, float left = 0.35f, float up = 0.4f, float spot = 0.1f) =>
        stops.Between(at.x - left * r, at.y - up * r, spot * r, at.x, at.y, r);

    void RR(Box box, float r) => g.RoundRect(box.x, box.y, box.w, box.h, r);

    /// <summary>
    /// Strokes whatever path is current, so it must come straight after the shape it belongs to.
    /// </summary>
    void Outline(string css, float width) => StrokeIn(g, Css.C(css), width);

    void Outline(Box box, float r, Colour colour, float width, float[]? dashes = null)
    {
        RR(box, r);
        StrokeIn(g, colour, width, dashes);
    }

    void FillRect(Box box, Paint paint)
    {
        g.FillStyle = paint;
        g.FillRect(box.x, box.y, box.w, box.h);
    }

    /// <summary>Until <see cref="Unshade"/>, fills cast a shadow downwards.</summary>
    void Shade(float blur, float dy, float a) =>
        (g.ShadowColor, g.ShadowBlur, g.ShadowOffsetX, g.ShadowOffsetY) = (Black(a), blur * g.ShadowScale, 0, dy * g.ShadowScale);

    /// <summary>
    /// The shadow is canvas state and would otherwise fall from later fills too. PaintCase calls
    /// this itself, so PaintFrame and PaintTray needn't.
    /// </summary>
    void Unshade() => Shade(0, 0, 0);

    void Glow(Pt at, float r, int rgb, float a, Falloff mode = Falloff.Glow)
    {
        if (r <= 0 || a <= 0)
            return;
        float before = g.GlobalAlpha;
        // Multiplying lets the light fade with whatever is being drawn, and the cap keeps it from
        // exceeding the surrounding alpha. With 0.5 outside, a strength of 1.4 gives 0.5.
        g.GlobalAlpha *= MathF.Min(a, 1);
        FillRect(Box.Square(at, r), UnitStops(rgb, mode).Between(at.x, at.y, 0, at.x, at.y, r));
        g.GlobalAlpha = before;
    }

    void Pool(Pt at, float r, int rgb, float a) => Glow(at, r, rgb, a, Falloff.Pool);

    void GrainFill(Box box, float r) => Slab(g, box, r, Paint.Pat(Paint.Grain, 48));

    void Hole(Pt at, float r)
    {
        Disc(g, at, r, Css.C("#040405"));
        Bow(g, at, r, 0.15f, 0.85f, White(0.09f), MathF.Max(0.6f, 0.4f * r));
    }

    void Screw(Pt at, float r, bool slot, bool dark)
    {
        // Drawn first and a little lower, so that only a dark sickle shows below the head.
        Disc(g, at.Moved(0, 0.25f * r), 1.06f * r, Black(0.5f));
        Disc(g, at, r, Domed(dark ? G_SCREW_DARK : G_SCREW, at, r));
        if (slot)
        {
            Line(g, at.Moved(-0.6f * r, 0.6f * r), at.Moved(0.6f * r, -0.6f * r), Css.C("#1e2227"), MathF.Max(0.6f, 0.3f * r));
            return;
        }
        g.BeginPath();
        // Six corners, 60 degrees apart, make the socket. On the empty path the first LineTo only
        // sets the starting point.
        for (int corner = 0; corner < 6; corner++)
        {
            var p = at.Toward(corner * MathF.PI / 3 + 0.3f, 0.45f * r);
            g.LineTo(p.x, p.y);
        }
        g.FillPath(Css.C("#121418"));
    }

    /// <summary>Adds to the path lines that point away from a centre, evenly all round.</summary>
    void Spokes(Pt centre, int count, float inner, float outer)
    {
        for (int i = 0; i < count; i++)
        {
            var unit = default(Pt).Toward(i * MathF.Tau / count, 1);
            AddLine(g, centre.x + inner * unit.x, centre.y + inner * unit.y, (outer - inner) * unit.x, (outer - inner) * unit.y);
        }
    }

    void PaintRoom()
    {
        // It reaches the edges of any window.
        FillRect(new(-g.Width, -g.Height, 2 * g.Width, 2 * g.Height), G_ROOM.Along(0, 0, 0, 844));
        Pool(new(331.5f, 24.322767f), 280, 0x6E46D2, 0.22f);
        Pool(new(19.5f, 725.84f), 320, 0x285AC8, 0.16f);
    }

    /// <summary>A metal case with a dark edge and a bright line inside it. It casts the shadow that is set.</summary>
    void PaintCase(Box box, Gradient metal, float shine)
    {
        Slab(g, box, 13, Downwards(metal, box));
        Unshade();
        Outline("#040506", 1.6f);
        // Box and radius shrink by the same 1.2, which keeps the two corner curves concentric.
        Outline(box.Grown(-1.2f), 11.8f, White(shine), 1);
    }

    void PaintFrame()
    {
        Shade(18, 7, 0.7f);
        PaintCase(FRAME, G_FRAME, 0.12f);
        for (int corner = 0; corner < 4; corner++)
            Screw(FRAME.Corner(corner, 5.4f), 2.1f, slot: false, dark: true);
    }

    void PaintTable()
    {
        (float x, float y, float w, float h) = PLATE;
        g.Save();
        Slab(g, PLATE, 9, Css.C("#111317"));
        // The pools reach past the plate, so the clip to its rounded shape holds their light
        // inside until Restore lifts it.
        g.Clip();
        Pool(new(x + 0.4f * w, y + 0.45f * h), 0.72f * h, 0x4A5062, 0.5f);
        Pool(new(x + 0.95f * w, y + 0.05f * h), 0.55f * w, 0x6446AA, 0.14f);
        g.Restore();
        GrainFill(PLATE, 9);

        // The board's holes go on over the table, wherever there is room.
        float r = 0.07f * CS;
        // Starts at the first row whose hole centre is not above the plate. With y 100, GY 180 and
        // CS 44 the sum is -2.32, rounded up to -2, whose centre is at 114; row -3 would be at 70.
        for (int row = (int)MathF.Ceiling((y - GY) / CS - 0.5f); row <= B.H; row++)
        {
            for (int column = -1; column <= B.W; column++)
            {
                var at = ToPx(column + 0.5f, row + 0.5f);
                // A hole needs its centre 6 inside the plate's edge, and must clear the board's
                // lip by its own radius.
                if (PLATE.Grown(-6).Holds(at) && !Grid.Grown(LIP + r).Holds(at))
                    Hole(at, r);
            }
        }
    }

    void PaintBoard()
    {
        Box lip = Grid.Grown(LIP), plate = Grid.Grown(1);
        Shade(6, 2, 0.55f);
        Slab(g, lip, 7, Downwards(G_LIP, lip));
        Unshade();
        Outline("#040506", 1);
        Outline(lip.Grown(-1), 6, White(0.09f), 1);

        Pt lit = ToPx(0.35f * B.W, 0.3f * B.H), middle = Grid.Centre;
        Slab(g, plate, 4, G_PLATE.Between(lit.x, lit.y, 10, middle.x, middle.y, 0.85f * MathF.Max(Grid.w, Grid.h)));
        g.Save();
        // The two strips of shade have square corners, so they are clipped to the plate's rounded
        // shape.
        g.Clip();
        Box top = plate with { h = 11 }, left = plate with { w = 9 };
        FillRect(top, Downwards(G_SHADE_T, top));
        FillRect(left, Across(G_SHADE_L, left));
        g.Restore();
        GrainFill(plate, 4);

        PaintGridLines();
        for (int cell = 0; cell < B.N; cell++)
        {
            Disc(g, CellC(cell), 0.128f * CS, Black(0.28f));
            Hole(CellC(cell), 0.08f * CS);
        }
    }

    void PaintGridLines()
    {
        g.BeginPath();
        // Only the inner lines: a board 6 cells wide gets 5.
        for (int column = 1; column < B.W; column++)
            AddLine(g, GX + column * CS, GY, 0, Grid.h);
        for (int row = 1; row < B.H; row++)
            AddLine(g, GX, GY + row * CS, Grid.w, 0);
        // One stroke for all the lines, so that the translucent white isn't doubled where they
        // cross.
        StrokeIn(g, White(0.03f), 1);

        float arm = 0.07f * CS;
        g.BeginPath();
        for (int column = 1; column < B.W; column++)
        {
            for (int row = 1; row < B.H; row++)
            {
                (float x, float y) = ToPx(column, row);
                AddLine(g, x - arm, y, 2 * arm, 0);
                AddLine(g, x, y - arm, 0, 2 * arm);
            }
        }
        StrokeIn(g, White(0.11f), 1);
    }

    void PaintPlateEdge()
    {
        (float x, float y) = PLATE.Centre;
        // The gradient runs from the largest circle that fits the plate to just past its corners,
        // which lie at 0.5 of the diagonal. Inside that circle the first stop's colour holds.
        Slab(g, PLATE, 9, G_VIGNETTE.Between(x, y, 0.5f * MathF.Min(PLATE.w, PLATE.h), x, y, 0.55f * float.Hypot(PLATE.w, PLATE.h)));
        Outline("#050608", 1.6f);
    }

    void PaintTray()
    {
        Shade(12, 4, 0.6f);
        PaintCase(TRAY, G_TRAY, 0.08f);
        foreach (char kind in Slots)
        {
            Box slot = SlotBox(kind), well = Box.Square(SlotC(kind), TILE / 2);
            if (kind != Slots[0])
            {
                // A dark line with a faint bright one beside it reads as a groove. The first slot
                // has none on its left.
                Line(g, new(slot.x, slot.y + 10), new(slot.x, slot.Bottom - 10), Black(0.6f), 1);
                Line(g, new(slot.x + 1, slot.y + 10), new(slot.x + 1, slot.Bottom - 10), White(0.06f), 1);
            }
            Slab(g, well, 11, Css.C("#0a0b0e"));
            GrainFill(well, 11);
            // Fills the well's path again. The gradient ends 12 below the top, and the last stop's
            // colour goes on from there.
            g.FillPath(Downwards(G_TRAY_IN, well with { h = 12 }));
            Line(g, new(well.x + 9, well.Bottom + 0.5f), new(well.Right - 9, well.Bottom + 0.5f), White(0.07f), 1);
        }
    }
}
