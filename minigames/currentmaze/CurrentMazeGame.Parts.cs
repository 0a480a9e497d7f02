/*
 * Draws the capacitor, the CPU and the ring around the exit. BuildCpu works out the CPU's boxes
 * and contact balls once for a layout, and the draw methods only read them. What moves comes from
 * the game's state and timers: capT fills the capacitor, winT lights the chip, st drives the
 * pulses and denyT the red flash.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.CurrentMaze;

// The pictures of the two parts that matter: the capacitor and the CPU.
public sealed partial class CurrentMazeGame
{
    static readonly Gradient CapHalo = new Gradient().Stop(0, "rgba(140,210,255,0.45)").Stop(1, "rgba(140,210,255,0)");
    static readonly Gradient CpuGlow = new Gradient().Stop(0, "rgba(255,236,120,0.55)").Stop(1, "rgba(255,220,80,0)");
    /// <summary>
    /// Corners around a centre of 0, with y from -1 to 1; DrawCapacitor scales them by half the
    /// capacitor's radius.
    /// </summary>
    static readonly Pt[] Bolt =
        [new(0.25f, -1), new(-0.45f, 0.12f), new(0.02f, 0.12f), new(-0.25f, 1), new(0.45f, -0.12f), new(-0.02f, -0.12f)];

    Box cpuBox, cpuPlate;
    Pt[] cpuBalls = [];
    float cpuBallR;

    void BuildCpu()
    {
        // The CPU covers two cells by two, counted from its top left cell. With u at 40 the box is
        // 80 less 5.6 on each side, so 68.8.
        cpuBox = new Box((float)lay.OX + u * lv.CpuX, (float)lay.OY + u * lv.CpuY, 2 * u, 2 * u).Grown(-0.14f * u);
        cpuPlate = cpuBox.Grown(-0.31f * cpuBox.w);
        // A box of 68.8 gets 12 balls a row. Dividing by one more than that leaves a full pitch
        // free at both edges.
        int perRow = Math.Clamp(Maze.JsRound(cpuBox.w / 5.8), 8, 15);
        float pitch = cpuBox.w / (perRow + 1);
        cpuBallR = Math.Clamp(0.25f * pitch, 1, 2.3f);
        // The balls fill a square grid, column by column; those under the plate, or within 1.5
        // radii of it, are left out.
        cpuBalls =
        [
            .. Enumerable.Range(0, perRow * perRow)
                .Select(k => new Pt(cpuBox.x + pitch * (k / perRow + 1), cpuBox.y + pitch * (k % perRow + 1)))
                .Where(ball => !cpuPlate.Grown(1.5f * cpuBallR).Holds(ball)),
        ];
    }

    static void Glow(VCanvas ctx, Gradient glow, Pt at, float from, float to, float strength)
    {
        ctx.GlobalAlpha = strength;
        Disc(ctx, at, to, glow.Between(at.x, at.y, from, at.x, at.y, to));
        // Goes back to 1 and not to an earlier value, so a caller's own alpha would be lost.
        ctx.GlobalAlpha = 1;
    }

    void DrawCapacitor(VCanvas ctx)
    {
        Pt c = lay.Ctr(lv.Cap);
        float level = Charged ? Board.InOut(capT / 0.6f) : 0;
        bool on = level > 0;
        if (on)
            Glow(ctx, CapHalo, c, 0.6f * rc, 2.2f * rc, level);
        Disc(ctx, c.Moved(1, 2), rc, Shade(0.35f));
        Disc(ctx, c, rc, Css.C(on ? "#3d8ee0" : "#2b5f9c"));
        ctx.Save();
        // Clips to the disc just filled, because the band reaches out to 1.45 radii. Restore takes
        // the clip off again.
        ctx.Clip();
        Slab(ctx, c.x + 0.45f * rc, c.y - rc, rc, 2 * rc, 0, Css.C(on ? "rgba(220,240,255,0.85)" : "rgba(170,200,235,0.55)"));
        ctx.Restore();
        ctx.BeginPath();
        AddLine(ctx, c.x + 0.6f * rc, c.y - 0.42f * rc, 0.24f * rc, 0);
        AddLine(ctx, c.x + 0.6f * rc, c.y + 0.42f * rc, 0.24f * rc, 0);
        StrokeIn(ctx, Css.C("rgba(20,45,80,0.75)"), 1.3f);

        ctx.BeginPath();
        // Shifted left by 0.14 radii, so the bolt ends at about 0.09 and stays clear of the band,
        // which begins at 0.45.
        foreach (var corner in Bolt)
            ctx.LineTo(c.x + (0.5f * corner.x - 0.14f) * rc, c.y + 0.5f * corner.y * rc);
        ctx.FillPath(on ? Colour.White : Css.C("rgba(225,238,255,0.7)"));
        Ring(ctx, c, rc + 3.5f, Shade(0.25f), 2.2f);
        // The arc's end goes from -0.5 to 1.5 as the level rises, so the bow closes when the
        // charge is full.
        if (on)
            Bow(ctx, c, rc + 3.5f, -0.5f, 2 * level - 0.5f, Css.C("#bfe6ff"), 2.2f);
    }

    void DrawCpu(VCanvas ctx)
    {
        // Dark until winT is 0.15 and full from 0.85 on. The clamp gives exactly 1 there, which
        // the plate's colour below tests for.
        float light = Reached ? Maths.Clamp01((winT - 0.15f) / 0.7f) : 0;
        if (light > 0)
            Glow(ctx, CpuGlow, cpuBox.Centre, 0.4f * u, 1.4f * u * (1.6f + 0.15f * MathF.Sin(6 * st)), light);
        Slab(ctx, cpuBox.x + 1.5f, cpuBox.y + 2.5f, cpuBox.w, cpuBox.h, 5, Shade(0.35f));
        Slab(ctx, cpuBox, 5, Css.C("#0b0d0c"));
        StrokeIn(ctx, Light(0.14f), 1.2f);
        Discs(ctx, cpuBalls, cpuBallR, Css.C("#b99a34"));
        // The light spreads from where the track comes in.
        foreach (var ball in cpuBalls)
        {
            // At full light the reach is 1.6 widths, more than the square's diagonal of 1.41, so a
            // port at the edge lights even the farthest ball.
            if (ball.DistanceTo(lay.Port) >= cpuBox.w * light * 1.6f)
                continue;
            Disc(ctx, ball, 1.15f * cpuBallR, Css.C("#fff3a0"));
            Disc(ctx, ball, 2.4f * cpuBallR, Css.C("rgba(255,230,110,0.22)"));
        }
        Slab(ctx, cpuPlate, 3, Css.C(light == 1 ? "#ffe46b" : light > 0 ? "#f0cf55" : "#d7b444"));
        Txt(ctx, L.Tr("CHIP", "CHIP"), cpuPlate.Centre.x, cpuPlate.Centre.y + 1, MathF.Max(7, 0.3f * cpuPlate.w), 800, Css.C("#2a2206"));
    }

    void DrawExit(VCanvas ctx)
    {
        Pt exit = lay.Ctr(lv.Exit);
        // Runs from 0 to 1 every 1.6 seconds, while the ring grows from 1.1 to 2.4 pad radii and
        // fades out.
        float pulse = st % 1.6f / 1.6f;
        if (!Reached)
            Ring(ctx, exit, pr * (1.1f + 1.3f * pulse), Css.Rgba(255, 228, 107, 0.75f * (1 - pulse)), 2);
        // The sine peaks at 0.125 and 0.625, which makes two red flashes after a refused swipe.
        if (denyT <= 0.8f)
            Ring(ctx, exit, pr + 4, Css.Rgba(255, 90, 80, MathF.Sin(4 * MathF.PI * denyT)), 3);
    }
}
