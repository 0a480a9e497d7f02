/*
 * Paints the parts of a board that stay put: blocks, red chips, lenses and the laser. Sizes are
 * fractions of a cell times CS, while edges and fine lines go by U. The helpers work on the
 * canvas's present path: a shape is filled, then StrokeIn or Outline strokes that same path, so no
 * other path may come between. NOSE, LENS_A, RedBody and RedWindow also place the light that is
 * later drawn over these parts, so a change here moves both.
 */
using static Velmora.MiniGames.LaserMirror.Palette;
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.LaserMirror;

// What is fixed to the board: blocks, red chips, lenses and the laser.
public sealed partial class LaserMirrorGame
{
    /// <summary>In cells: from the laser's middle to its opening, half a lens's glass, and the side of a red chip.</summary>
    const float NOSE = 0.43f, LENS_A = 0.27f, RED_W = 0.68f;

    /// <summary>
    /// Places of the fins along the laser, in cells from its middle; negative is towards the tail.
    /// </summary>
    static readonly float[] Fins = [-0.3f, -0.22f, 0.14f];

    Pt SourceC => ToPx(B.SrcX + 0.5f, B.SrcY + 0.5f);

    /// <summary>
    /// Gives a cell the same number in each frame, so its block keeps its look. The product wraps
    /// at 32 bits: cell 2 gives 1013904226, and % 997 leaves 91.
    /// </summary>
    static uint Hash(int i) => unchecked((uint)i * 2654435761) % 997;

    /// <summary>A box that is given in cells.</summary>
    Box InCells(float x, float y, float w, float h) => new(x * CS, y * CS, w * CS, h * CS);

    void PaintBlock(int i)
    {
        // Cell 2 has 91 % 3 = 1 and so gets a post. The ribbed block takes its direction from a
        // second hash, because the first has already been narrowed to one remainder.
        uint look = Hash(i) % 3;
        if (look == 0)
            PaintSquareBlock(CellC(i));
        else if (look == 1)
            PaintPost(CellC(i));
        else
            PaintRibbedBlock(CellC(i), tall: Hash(7 * i + 3) % 2 == 1);
    }

    /// <summary>Fills the present path as a block that stands on the board.</summary>
    void FillBlock(Gradient metal)
    {
        // The shadow is on for the fill alone. Left on, it would also be cast by the outline and
        // by what is painted next.
        Shade(6 * U, 3 * U, 0.6f);
        g.FillPath(metal);
        Unshade();
        Outline("#050607", U);
    }

    void PaintSquareBlock(Pt at)
    {
        var body = Box.Square(at, 0.39f * CS);
        RR(body, 4.5f * U);
        FillBlock(Diagonal(G_BLOCK0, body));
        Slab(g, body.Grown(-4 * U), 2.5f * U, Css.C("#2b2e35"));
        StrokeIn(g, Black(0.55f), U);
        var corner = body.Corner(0, 1.5f * U);
        // From the bottom left up to the corner and on to the right: a highlight on the left and
        // top edges, as if lit from there.
        Polyline(g, new Pt(corner.x, body.Bottom - 4 * U), corner, new Pt(body.Right - 4 * U, corner.y));
        StrokeIn(g, White(0.16f), U);
        Screw(body.Corner(0, 0.24f * body.w), 0.058f * CS, slot: false, dark: true);
        Screw(body.Corner(3, 0.24f * body.w), 0.058f * CS, slot: false, dark: true);
    }

    void PaintPost(Pt at)
    {
        float r = 0.33f * CS;
        // Painted before the post, whose disc then covers the tab's first 0.3r. The tab ends 0.43
        // of a cell from the middle and so stays inside the cell.
        var tab = new Box(at.x + 0.7f * r, at.y - 0.075f * CS, 0.2f * CS, 0.15f * CS);
        Slab(g, tab, 2 * U, Downwards(G_THUMB, tab));
        g.BeginPath();
        for (int rib = 1; rib <= 4; rib++)
            AddLine(g, tab.x + tab.w * (0.7f * rib / 5 + 0.3f), tab.y + U, 0, tab.h - 2 * U);
        Outline("rgba(20,22,26,0.6)", 0.7f * U);

        g.Circle(at.x, at.y, r);
        FillBlock(Domed(G_POST, at, r));
        Disc(g, at, 0.62f * r, G_POST_TOP.Between(at.x - 0.2f * r, at.y - 0.25f * r, 0.05f * r, at.x, at.y, 0.62f * r));
        StrokeIn(g, White(0.1f), U);
        g.LineCap = LineCap.Round;
        Bow(g, at, 0.86f * r, 1.05f, 1.55f, White(0.18f), 0.12f * r);
        // Put back, because the cap belongs to the shared canvas and would round the ends of later
        // strokes.
        g.LineCap = LineCap.Butt;
        Hole(at, 0.18f * r);
    }

    void PaintRibbedBlock(Pt at, bool tall)
    {
        (float w, float h) = tall ? (0.56f * CS, 0.8f * CS) : (0.8f * CS, 0.56f * CS);
        var body = new Box(at.x - w / 2, at.y - h / 2, w, h);
        RR(body, 3.5f * U);
        FillBlock(Diagonal(G_BLOCK2, body));
        // Dark lines first, then thin light ones 1.3 U further on, so each rib looks like a groove
        // with a lit edge. The five lines stand at sixths of the longer side.
        Ribs(0, Black(0.6f), 1.6f * U);
        Ribs(1.3f * U, White(0.1f), 0.8f * U);

        void Ribs(float shift, Colour colour, float width)
        {
            g.BeginPath();
            for (int rib = 1; rib <= 5; rib++)
            {
                if (tall)
                    AddLine(g, body.x + 3 * U, body.y + h * rib / 6 + shift, w - 6 * U, 0);
                else
                    AddLine(g, body.x + w * rib / 6 + shift, body.y + 3 * U, 0, h - 6 * U);
            }
            StrokeIn(g, colour, width);
        }
    }

    /// <summary>
    /// Square takes half a side, hence the division by 2.
    /// </summary>
    Box RedBody(int i) => Box.Square(CellC(i), RED_W * CS / 2);

    Box RedWindow(int i) => Box.Square(CellC(i), 0.78f * RED_W * CS / 2);

    void PaintRed(int i)
    {
        Box body = RedBody(i), window = RedWindow(i);
        for (int row = 0; row < 3; row++)
        {
            // Three pins a side, centred at 1/6, 1/2 and 5/6 of the height. They reach 0.01 of a
            // cell under the body, which is painted over them and leaves no gap.
            var pin = new Box(body.x - 0.08f * CS, body.y + body.h * (row + 0.5f) / 3 - 0.03f * CS, 0.09f * CS, 0.06f * CS);
            FillRect(pin, Css.C("#9aa1aa"));
            FillRect(pin with { x = body.Right - 0.01f * CS }, Css.C("#9aa1aa"));
        }
        Shade(5 * U, 2.5f * U, 0.6f);
        Slab(g, body, 4 * U, Css.C("#18191d"));
        Unshade();
        Outline("#040405", U);
        Slab(g, window, 3 * U, Downwards(G_RED_WIN, window));
        Outline("#2e0508", U);
        Glint(new(window.x + 2.5f * U, window.y + 2 * U), window.x + 0.55f * window.w, Css.C("rgba(255,220,220,0.45)"), U);

        (var at, float q) = (CellC(i), 0.27f * CS);
        Polyline(g, at.Moved(0, -0.62f * q), at.Moved(0.6f * q, 0.45f * q), at.Moved(-0.6f * q, 0.45f * q));
        g.FillPath(Css.C("#ffd84a"));
        Txt(g, "!", at.x, at.y + 0.08f * q, JsRound(0.2f * CS), 800, Css.C("#3a0a0e"));
    }

    void Glint(Pt from, float toX, Colour colour, float width) => Line(g, from, new(toX, from.y), colour, width);

    /// <summary>
    /// Kept apart from PaintLens because DrawLensLit draws it again on top of the glow, which would
    /// otherwise wash it out.
    /// </summary>
    void LensGlint(Pt at, float alpha)
    {
        float s = LENS_A * CS;
        Glint(at.Moved(1.5f * U - s, U - s), at.x + 0.35f * s, White(alpha), U);
    }

    /// <summary>
    /// Shows the lens unlit but already in its colour from lensCol; DrawLensLit adds to this once
    /// the beam passes.
    /// </summary>
    void PaintLens(int i)
    {
        (var at, int colour, float r, float s) = (CellC(i), lensCol[i], 0.39f * CS, LENS_A * CS);
        Shade(5 * U, 2.5f * U, 0.6f);
        Disc(g, at, r, Domed(G_LENS_POST, at, r));
        Unshade();
        Outline("#040506", U);
        Ring(g, at, r - 2.5f * U, White(0.07f), U);
        Pool(at, 0.95f * r, colour, 0.12f);

        var glass = Box.Square(at, s);
        Slab(g, Box.Square(at.Moved(0, 2 * U), s + U), 3.5f * U, Black(0.45f));
        Slab(g, glass, 2.5f * U, Diagonal(UnitStops(colour, Falloff.Glass), glass));
        StrokeIn(g, Rgb(Whiter(colour, 0.45f), 0.9f), 1.3f * U);
        Outline(Box.Square(at, 0.68f * s), 1.5f * U, Rgb(Whiter(colour, 0.6f), 0.3f), 0.8f * U);
        LensGlint(at, 0.85f);
        Disc(g, glass.Corner(0, 2.5f * U), 1.1f * U, White(0.9f));
    }

    /// <summary>Only the shadow of a box turned by d quarter turns: it falls straight down, however the box is then drawn.</summary>
    void CastTurned(int d, Box box, float r, float blur, float dy, float a)
    {
        // One quarter turn takes a point (x, y) to (-y, x), as g.Rotate does with π/2. The body's
        // box at -0.45, -0.21, sized 0.76 by 0.42, becomes -0.21, -0.45, sized 0.42 by 0.76. With
        // d 0 the box is left as it is.
        for (int quarter = 0; quarter < d; quarter++)
            box = new(-box.Bottom, box.x, box.h, box.w);
        BeginShadow(g, Black(a), blur, 0, dy);
        Slab(g, box, r, Colour.Black);
        EndShadow(g);
    }

    void PaintSource()
    {
        // Boxes are laid out around the laser's middle as if it points right, direction 0; the
        // rotation does the rest.
        Box foot = InCells(-0.17f, -0.39f, 0.34f, 0.78f), body = InCells(-0.45f, -0.21f, 0.76f, 0.42f);
        float angle = B.SrcD * MathF.PI / 2;
        g.Save();
        g.Translate(SourceC.x, SourceC.y);
        CastTurned(B.SrcD, foot, 4 * U, 6 * U, 3 * U, 0.6f);
        g.Save();
        g.Rotate(angle);
        Slab(g, foot, 4 * U, Across(G_SRC_POST, foot));
        Outline("#040506", U);
        Hole(new(0, -0.315f * CS), 0.038f * CS);
        Hole(new(0, 0.315f * CS), 0.038f * CS);
        // Takes back the rotation, since CastTurned turns the body's box itself and would
        // otherwise turn it twice.
        g.Restore();

        CastTurned(B.SrcD, body, 0.08f * CS, 7 * U, 3.5f * U, 0.65f);
        g.Rotate(angle);
        Slab(g, body, 0.08f * CS, Downwards(G_SRC_BODY, body));
        StrokeIn(g, Colour.Black, U);
        foreach (float fin in Fins)
        {
            // A dark line with a light one U beside it makes a fin look cut in.
            Band(fin * CS, 0.205f * CS, Black(0.7f), 1.2f * U);
            Band(fin * CS + U, 0.2f * CS, White(0.12f), 0.7f * U);
        }
        Slab(g, InCells(-0.5f, -0.135f, 0.07f, 0.27f), 2 * U, Css.C("#141518"));
        StrokeIn(g, Colour.Black, 0.7f * U);
        Band(-0.455f * CS, 0.19f * CS, Css.C("#d0302c"), 1.6f * U);

        // The nose runs from 0.3 to 0.43 of a cell, so its front edge is at NOSE, where the
        // opening is painted and the beam begins.
        Box clamp = InCells(-0.06f, -0.235f, 0.12f, 0.47f), nose = InCells(0.3f, -0.16f, 0.13f, 0.32f);
        Slab(g, clamp, 2 * U, Across(G_SRC_CLAMP, clamp));
        Outline("#040506", 0.8f * U);
        Screw(new(0, -0.24f * CS), 0.05f * CS, slot: true, dark: false);
        Slab(g, nose, 2 * U, Downwards(G_SRC_NOSE, nose));
        StrokeIn(g, Colour.Black, 0.8f * U);
        Oval(g, new(NOSE * CS, 0), 0.028f * CS, 0.12f * CS, Css.C("#020203"));
        g.Restore();

        void Band(float x, float half, Colour colour, float width) => Line(g, new(x, -half), new(x, half), colour, width);
    }
}
