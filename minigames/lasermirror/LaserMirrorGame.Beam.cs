/*
 * Draws the laser's light over a board that is already painted: the beam, the glow on pieces and
 * at the source, lit lenses and red chips that are hit. DrawLight runs it, taking the cells that
 * are hit from the trace tr and the coloured stretches from Beams(), which works them out from
 * that trace. Light is added through g.Lighter, so its state between calls matters. Stretches are
 * kept in cells, and EndsOf turns them into the game's units.
 */
using static Velmora.MiniGames.LaserMirror.Palette;
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.LaserMirror;

// The beam, and everything that it lights. All of it flickers by f, and is added to what lies beneath.
public sealed partial class LaserMirrorGame
{
    readonly float[] flowDashes = new float[2];
    Lights? lights;

    /// <summary>
    /// Kept for as long as tr is the trace it was built from, since one frame asks for it several
    /// times. A trace changed in place would go on showing the old light.
    /// </summary>
    public Lights Beams() => lights?.tr == tr ? lights : lights = new(tr, B, pieces, lensCol);

    void DrawLight()
    {
        // The product of the sines lies within -1 to 1, so f runs from 0.84 to 1. The unequal
        // speeds keep the flicker from looking regular.
        float f = 0.92f + 0.08f * MathF.Sin(29 * time) * MathF.Sin(13 * time + 1.7f);
        DrawBeam(f);
        g.Lighter = true;
        foreach ((int cell, var cols) in Beams().pieceCols)
            DrawPieceGlow(cell, f, cols);
        for (int cell = 0; cell < B.N; cell++)
        {
            if (spin[cell] > 0)
                DrawSpinRing(cell, spin[cell]);
        }
        DrawSourceGlow();
        // Off before the lenses and chips, since DrawLensLit and DrawRedLit switch it on for
        // themselves and leave it off.
        g.Lighter = false;
        foreach (int lens in tr.Lit)
            DrawLensLit(lens, f);
        foreach (int chip in tr.Red)
            DrawRedLit(chip);
    }

    (Pt From, Pt To) EndsOf(Lights.CSeg seg)
    {
        // The first stretch is moved 0.43 of a cell along the laser's direction, so that it starts
        // at the opening and not under the body.
        float nose = seg.First ? NOSE : 0;
        return (ToPx(seg.From.x + nose * Laser.DX[B.SrcD], seg.From.y + nose * Laser.DY[B.SrcD]), ToPx(seg.To.x, seg.To.y));
    }

    /// <summary>Begins a path of all the stretches of one colour.</summary>
    void PathOf(int col, float dx = 0, float dy = 0)
    {
        // One path for a colour lets its stretches be stroked together, so the wide, faint strokes
        // don't pile up where they meet. AddLine takes a start and an extent, hence the
        // differences.
        g.BeginPath();
        foreach (var seg in Beams().segs)
        {
            (var from, var to) = EndsOf(seg);
            if (seg.Col == col)
                AddLine(g, from.x + dx, from.y + dy, to.x - from.x, to.y - from.y);
        }
    }

    void DrawBeam(float f)
    {
        // Widths are set for a cell of 36, so at CS 40 k is 1.11. Once winT is 0 or more,
        // brightness swings between 1 and 1.7 and the wide strokes between 0.95k and 1.45k.
        float k = CS / 36, pulse = MathF.Sin(9 * time);
        (float wide, float bright) = winT >= 0 ? (k * (1.2f + 0.25f * pulse), 1.35f + 0.35f * pulse) : (k, 1);
        var beam = Beams();
        g.Save();
        (g.Lighter, g.LineCap) = (true, LineCap.Round);
        foreach (int col in beam.colOrder)
        {
            PathOf(col, k, 4 * k);
            StrokeIn(g, Rgb(col, 0.055f * f * bright), 24 * wide);
            PathOf(col);
            StrokeIn(g, Rgb(col, 0.08f * f * bright), 15 * wide);
        }
        foreach (var seg in beam.segs)
        {
            (var from, var to) = EndsOf(seg);
            Line(g, from, to, Rgb(seg.Col, 0.17f * f * bright), 8 * wide);
            // These go over the path that Line has left, each narrower than the last. The inner
            // two scale by k alone, so a win widens the halo and not the core.
            StrokeIn(g, Rgb(seg.Col, 0.36f * f * bright), 4.2f * wide);
            StrokeIn(g, Rgb(Hot(seg.Col).Tint, 0.6f), 2.2f * k);
            StrokeIn(g, Rgb(Hot(seg.Col).Core, 0.95f), 1.1f * k);
        }
        foreach (int col in beam.colOrder)
        {
            PathOf(col);
            Flow(3, 21, 110, Rgb(Hot(col).Tint, 0.45f), 2.6f * k);
            Flow(10, 46, 64, Rgb(col, 0.12f * bright), 6 * wide);
        }
        foreach (var seg in beam.segs)
            DrawEndGlow(seg, f, bright);
        g.Restore();

        void Flow(float dash, float gap, float speed, Colour colour, float width)
        {
            (flowDashes[0], flowDashes[1]) = (dash * k, gap * k);
            // The remainder keeps the offset within one period, after which the dashes repeat, so
            // the wrap doesn't show: at time 1 the first flow has 110 % 24 = 14. The minus sign
            // sends the dashes away from the source.
            g.LineDashOffset = -k * (time * speed % (dash + gap));
            StrokeIn(g, colour, width, flowDashes);
        }
    }

    void DrawEndGlow(Lights.CSeg seg, float f, float bright)
    {
        var at = EndsOf(seg).To;
        // A red chip glows in its own colours, whatever the beam's, and takes no part in the win's
        // brightness.
        switch (seg.End)
        {
            case Lights.End.Piece:
                Glow(at, 0.42f * CS, seg.Col, 0.55f * f * bright, Falloff.Core);
                break;
            case Lights.End.Stop or Lights.End.Edge:
                Glow(at, 0.5f * CS, seg.Col, 0.75f * f * bright);
                Glow(at, 0.2f * CS, Hot(seg.Col).Core, 0.85f, Falloff.Core);
                break;
            case Lights.End.Red:
                Glow(at, 0.62f * CS, 0xFF5A3C, 0.75f * f);
                Glow(at, 0.2f * CS, 0xFFC8AA, 0.85f, Falloff.Core);
                break;
        }
    }

    void DrawPieceGlow(int cell, float f, List<int> cols)
    {
        // Colours share the piece: two are drawn at 0.71 each, which adds up to 1.41 and not 2. An
        // empty list gives infinity here, but then the loop draws nothing.
        float a = 1 / MathF.Sqrt(cols.Count);
        g.Save();
        g.Translate(CellC(cell).x, CellC(cell).y);
        bool prism = pieces[cell].K == 's';
        g.Rotate(MirrorAngle(pieces[cell].O, spin[cell]) + (prism ? MathF.PI / 4 : 0));
        foreach (int col in cols)
        {
            Glow(default, 0.78f * CS, col, 0.45f * f * a);
            if (prism)
            {
                Slab(g, Box.Square(default, CUBE_A * CS), 2.5f * U, Rgb(col, 0.32f * a));
                StrokeIn(g, Rgb(Hot(col).Tint, 0.85f * a), 1.4f * U);
            }
            else
            {
                Slab(g, MirrorGlass(CS), 0.3f * MirrorGlass(CS).h, Rgb(col, 0.22f * a));
                StrokeIn(g, Rgb(col, 0.8f * a), 1.5f * U);
            }
        }
        g.Restore();
    }

    /// <summary>
    /// As k falls from 1 to 0 the ring grows from 0.36 to 0.48 of a cell and fades from 0.7 to
    /// nothing.
    /// </summary>
    void DrawSpinRing(int i, float k) => Ring(g, CellC(i), (0.36f + 0.12f * (1 - k)) * CS, Rgb(RingRgb, 0.7f * k), 2 * U);

    void DrawSourceGlow()
    {
        g.Save();
        g.Translate(SourceC.x, SourceC.y);
        g.Rotate(B.SrcD * MathF.PI / 2);
        Glow(new(NOSE * CS, 0), 0.38f * CS * (1 + 0.08f * MathF.Sin(5 * time)), LASER_RGB, 0.85f, Falloff.Core);
        g.BeginPath();
        g.Ellipse(NOSE * CS, 0, 0.033f * CS, 0.125f * CS, 0, 0, MathF.Tau);
        StrokeIn(g, Rgb(LASER_RGB, 0.95f), 2 * U);
        StrokeIn(g, Rgb(Hot(LASER_RGB).Core, 0.95f), 0.8f * U);
        Glow(new(-0.455f * CS, 0), 0.2f * CS, 0xFF3C32, 0.5f + 0.2f * MathF.Sin(3 * time));
        g.Restore();
    }

    void DrawLensLit(int i, float f)
    {
        (var at, int col, float half) = (CellC(i), lensCol[i], LENS_A * CS);
        g.Lighter = true;
        // The cell number in the phase keeps the lenses from swelling in step.
        Glow(at, (1 + 0.06f * MathF.Sin(6 * time + i) + (winT >= 0 ? 0.2f : 0)) * 0.95f * CS, col, 0.5f * f);
        Slab(g, Box.Square(at, half), 2.5f * U, Rgb(col, 0.5f));
        StrokeIn(g, Rgb(Hot(col).Tint, 1), 1.6f * U);
        Glow(at, 1.25f * half, Hot(col).Tint, 0.85f, Falloff.Core);
        g.Lighter = false;
        LensGlint(at, 0.9f);
    }

    void DrawRedLit(int i)
    {
        // A hard blink: bright for half of a cycle that lasts 2π/14, about 0.45 s.
        bool bright = MathF.Sin(14 * time) > 0;
        g.Lighter = true;
        Glow(CellC(i), (bright ? 0.95f : 0.75f) * CS, 0xFF4628, bright ? 0.65f : 0.4f);
        Slab(g, RedWindow(i), 3 * U, Css.C(bright ? "rgba(255,150,90,0.45)" : "rgba(255,90,60,0.25)"));
        g.Lighter = false;
        Outline(RedBody(i).Grown(3.5f * U), 6 * U, Rgb(0xFF5A50, bright ? 1 : 0.3f), 2.5f * U);
    }
}
