/*
 * Paints a mirror or a prism with its mount on the canvas g, which must be set for the current
 * frame. DrawPiece moves the origin to the piece's centre, has PaintMount draw the fixed base,
 * then rotates the canvas and hands over to DrawMirrorGlass or DrawCubeGlass. Those lay the glass
 * along the horizontal axis, in lengths that scale with the cell: a size of 44 gives a pen unit of
 * 1. So position, turn and animation concern DrawPiece alone.
 */
using static Velmora.MiniGames.LaserMirror.Palette;
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.LaserMirror;

// Mirrors and prisms on their mounts. Each is drawn about the origin, for a cell of the given size.
public sealed partial class LaserMirrorGame
{
    /// <summary>Half the side of a prism's cube, in cells.</summary>
    const float CUBE_A = 0.27f;

    readonly float[] faceDashes = new float[2];

    /// <summary>While spin falls from 1 to 0, the glass swings clockwise from its other turn into this one.</summary>
    static float MirrorAngle(int o, float spin) => (o == 0 ? -MathF.PI : MathF.PI) / 4 - spin * MathF.PI / 2;

    static Box MirrorGlass(float size)
    {
        // The floor of 5 takes over in cells smaller than about 33: at 30, 0.15 * size would be
        // 4.5.
        float thickness = MathF.Max(5, 0.15f * size);
        return new(-0.42f * size, -thickness / 2, 0.84f * size, thickness);
    }

    void DrawPiece(Pt at, Piece piece, float size, float alpha = 1, float spin = 0)
    {
        g.Save();
        g.GlobalAlpha = alpha;
        g.Translate(at.x, at.y);
        PaintMount(brass: piece.K == 'b', size);
        // The mount is already painted, so it stays square to the cell and only the glass turns.
        // For turn 1 the angle goes from -45 to 45 degrees as spin falls; for turn 0 from -135,
        // which looks the same as 45, to -45.
        g.Rotate(MirrorAngle(piece.O, spin));
        if (piece.K == 's')
            DrawCubeGlass(size);
        else
            DrawMirrorGlass(size);
        g.Restore();
    }

    void PaintMount(bool brass, float size)
    {
        float a = size / 44;
        var mount = Box.Square(default, (brass ? 0.44f : 0.42f) * size);
        Shade(5 * a, 2.5f * a, 0.65f);
        Slab(g, mount, 0.08f * size, Diagonal(brass ? G_MOUNT_BRASS : G_MOUNT, mount));
        Unshade();
        Outline(brass ? "#2c1b05" : "#07080a", a);
        (float near, float far) = (mount.x + 1.5f * a, mount.Right - 3 * a);
        // Only the left and top edges get the bright line. One pair of numbers serves both axes
        // because the mount is a square about the origin.
        Polyline(g, new Pt(near, far), new Pt(near, near), new Pt(far, near));
        StrokeIn(g, brass ? Css.C("rgba(255,236,190,0.55)") : White(0.13f), a);

        for (int side = 0; side < 4; side++)
        {
            var outwards = new Vector2(Laser.DX[side], Laser.DY[side]) * size;
            var along = new Vector2(-outwards.Y, outwards.X);
            if (brass)
            {
                Screw(0.35f * outwards, 0.075f * size, slot: true, dark: false);
                continue;
            }
            for (int hole = -1; hole <= 1; hole++)
                Hole(0.3f * outwards + 0.15f * hole * along, 0.028f * size);
            // Outwards plus along points to a corner, so the four sides give each corner one
            // screw.
            Screw(0.34f * (outwards + along), 0.045f * size, slot: false, dark: true);
        }

        float r = 0.27f * size;
        Disc(g, default, r, Domed(brass ? G_TT_BRASS : G_TT, default, r, 0.3f, 0.35f));
        Outline(brass ? "#3a250a" : "#050607", a);
        g.BeginPath();
        Spokes(default, 28, 0.86f * r, 0.98f * r);
        StrokeIn(g, White(0.13f), 0.8f * a);
    }

    void DrawMirrorGlass(float size)
    {
        var glass = MirrorGlass(size);
        (float half, float thick, float a) = (glass.Right, glass.h, size / 44);
        Slab(g, -0.6f * half, -0.95f * thick, 1.2f * half, 1.9f * thick, 0.45f * thick, Css.C("#0c0d10"));
        StrokeIn(g, White(0.12f), 0.8f * a);
        Outline(glass, 0.3f * thick, Black(0.5f), 3 * a);
        // The path of the outline above is still current, so this fill and the thin line after it
        // reuse it and cover the middle of the dark stroke.
        g.FillPath(Css.C("rgba(150,210,240,0.30)"));
        Outline("rgba(210,240,255,0.9)", a);
        Slab(g, -0.92f * half, -0.21f * thick, 1.84f * half, 0.42f * thick, 0.2f * thick, Css.C("#e2ecf6"));
        Glint(new(-0.88f * half, 0), 0.88f * half, Css.C("rgba(110,130,150,0.55)"), MathF.Max(0.6f, 0.1f * thick));
        Glint(new(-0.82f * half, glass.y + 0.8f * a), -0.2f * half, White(0.95f), a);
        Disc(g, new(half - 0.32f * thick, -0.18f * thick), 0.15f * thick, White(0.85f));
    }

    void Knob(Pt at, float r)
    {
        float m = r / 2.6f;
        Disc(g, at, r, Domed(G_KNOB, at, r, 0.3f, 0.35f));
        StrokeIn(g, Black(0.6f), 0.7f * m);
        g.BeginPath();
        Spokes(at, 8, 0.55f * r, r);
        Outline("rgba(30,34,40,0.7)", 0.5f * m);
    }

    void DrawCubeGlass(float size)
    {
        float a = size / 44, rim = 2.5f * a, half = CUBE_A * size;
        Box cube = Box.Square(default, half), holder = cube.Grown(rim);
        g.Save();
        // Added to DrawPiece's 45 degrees either way, this leaves the cube square to the cell,
        // with one diagonal on the axis where a mirror's glass would lie.
        g.Rotate(MathF.PI / 4);
        Slab(g, holder, 3.5f * a, Css.C("#0c0d10"));
        StrokeIn(g, White(0.14f), 0.8f * a);
        Knob(new(-0.45f * half, holder.y), 0.06f * size);
        Knob(new(0.45f * half, holder.y), 0.06f * size);
        Slab(g, cube, rim, Css.C("rgba(150,210,240,0.24)"));
        Outline(Box.Square(default, 0.7f * half), 1.5f * a, White(0.16f), 0.8f * a);
        Outline(cube, rim, Css.C("rgba(215,242,255,0.92)"), 1.2f * a);
        Glint(new(1.5f * a - half, a - half), 0.3f * half, White(0.95f), a);
        g.Restore();

        // Half the diagonal is 1.41 * half, so 1.32 stops just short of the corners.
        Line(g, new(-1.32f * half, 0), new(1.32f * half, 0), Css.C("rgba(225,245,255,0.92)"), 2.6f * a);
        Array.Fill(faceDashes, rim);
        StrokeIn(g, Css.C("#3f9fd6"), 1.2f * a, faceDashes);
    }
}
