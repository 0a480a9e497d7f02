/*
 * Paints one frame of the board in layers, from the background up to the iron and the teaching
 * hand. Draw fixes the order, and its helpers turn the stroke's state (pts, lines, hist, cur,
 * progI, progT) and the effects' state (heat, laying, ghosts, sparks, puffs) into shapes. They
 * share one canvas, so a helper that changes GlobalAlpha or Lighter sets it back before the next
 * one draws. Moving a call in Draw changes what covers what.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Solder;

// The board and what lies on it, from the bottom up.
public sealed partial class SolderGame
{
    static readonly float[] TrackDashes = [6, 7];
    static readonly Colour Yellow = Css.C("#ffd84a");
    static readonly Gradient IronGlow = new Gradient().Stop(0, "#ffaa50").Stop(1, "rgba(255,120,40,0)");

    public override void Draw(VCanvas ctx, float t)
    {
        // Swings between 0 and 1, once for every 2π/5 (about 1.26) of t.
        float pulse = 0.5f + 0.5f * MathF.Sin(5 * t);
        Board.DrawPCB(ctx, Board.PANEL, "JOINT-SET");
        DrawDots(ctx);
        ctx.Save();
        ctx.LineCap = LineCap.Round;
        foreach (var line in lines)
            DrawTrack(ctx, line);
        DrawIronGlow(ctx);
        DrawBeads(ctx, t);
        if (RuleOn)
            DrawRuleHighlight(ctx, pulse);
        DrawLineMarks(ctx);
        // Joints come after tracks and solder, so they cover the line ends that meet in them.
        for (int i = 0; i < pts.Count; i++)
            Joint(ctx, pts[i], jointK[i], i == cur && held && !Won ? 1 : 0, jointPop[i]);
        DrawParticles(ctx);
        // The ring goes out as soon as a stroke has begun, because cur is then 0 or more.
        if (teach && !Won && cur < 0)
            Ring(ctx, pts[TutJoint], 24 + 5 * pulse, Css.Rgba(255, 216, 74, 0.45f + 0.45f * pulse), 3);
        DrawStandAndIron(ctx, t);
        ctx.Restore();
        ShowTutHand(tutAt.X, tutAt.Y, tutPress, tutAlpha);
    }

    /// <summary>
    /// The direction from a to b turned a quarter: (0,0) to (10,0) gives (0,1), and swapping the
    /// ends gives (0,-1), so a lane's side depends on which end comes first. Equal points would
    /// give NaN; FaultOf refuses such lines in custom puzzles.
    /// </summary>
    static Vector2 Normal(Vector2 a, Vector2 b) => Vector2.Normalize(new Vector2(a.Y - b.Y, b.X - a.X));

    void DrawDots(VCanvas ctx)
    {
        const float r = 1.6f;
        var panel = Board.PANEL;
        float step = grid.sp / 2;
        ctx.BeginPath();
        for (float y = First(grid.oy, panel.y + 30); y < panel.Bottom - 90; y += step)
        {
            for (float x = First(grid.ox, panel.x + 24); x < panel.Right - 24; x += step)
            {
                // Starting a new subpath at the arc's first point keeps the dots from being joined
                // by lines, so one fill can paint them all.
                ctx.MoveTo(x + r, y);
                ctx.Arc(x, y, r, 0, MathF.Tau);
            }
        }
        ctx.FillPath(Board.SilkDim);

        // The first grid position at or after edge. C#'s % keeps the sign of its left side, hence
        // the second one: origin 10, edge 54 and step 20 give -44 % 20 = -4, then 16, so 70, which
        // is 10 + 3 * 20.
        float First(float origin, float edge) => edge + ((origin - edge) % step + step) % step;
    }

    void DrawTrack(VCanvas ctx, Line line)
    {
        (Vector2 a, Vector2 b) = (pts[line.a], pts[line.b]);
        if (line.k == Kind.Twice)
        {
            Pen.Line(ctx, a, b, Css.C("rgba(0,0,0,0.25)"), 26);
            Pen.Line(ctx, a, b, Css.C("rgba(201,138,75,0.32)"), 22);
        }
        else
        {
            Pen.Line(ctx, a, b, Board.CopperDim, 12);
        }
        foreach (float lane in Lanes(line))
            Pen.Line(ctx, a + Normal(a, b) * lane, b + Normal(a, b) * lane, Board.Copper, 3, TrackDashes);
    }

    void DrawIronGlow(VCanvas ctx)
    {
        if (heat <= 0.02f)
            return;
        // Radius 30 at rest and 42 while solder flows; the opacity reaches 0.44 when heat and
        // laying are both 1.
        float r = 30 + 12 * laying;
        ctx.GlobalAlpha = 0.14f * heat + 0.3f * laying;
        Bar(ctx, ironX - r, ironY - r, 2 * r, 2 * r, IronGlow.Between(ironX, ironY, 2, ironX, ironY, r));
        ctx.GlobalAlpha = 1;
    }

    void DrawBeads(VCanvas ctx, float t)
    {
        foreach (var ghost in ghosts)
        {
            ctx.GlobalAlpha = ghost.k;
            DrawSolder(ctx, ghost.a, ghost.b, 1, ghost.off, 0, t);
        }
        ctx.GlobalAlpha = 1;
        // Finished steps lie over the fading ghosts and under the piece still being laid.
        foreach (var step in hist)
            DrawSolder(ctx, pts[step.from], pts[step.to], 1, LaneFrom(lines[step.i], step.lane, step.from), lines[step.i].heat, t);
        if (meltT > 0)
            DrawMelt(ctx);
        if (!hasProg || cur < 0)
            return;
        var line = lines[progI];
        // The lane is the number of passes already made, held to the last one: with Need 2, done 0
        // gives lane 0, while done 1 and done 2 both give lane 1.
        DrawSolder(ctx, pts[cur], pts[line.Other(cur)], progT, LaneFrom(line, Math.Min(line.done, line.Need - 1), cur), 1, t);
    }

    void DrawMelt(VCanvas ctx)
    {
        ctx.GlobalAlpha = meltT;
        Pen.Line(ctx, melt - 20 * meltWay, melt + 20 * meltWay, Css.C("rgba(255,150,60,0.5)"), 13);
        Pen.Line(ctx, melt - 14 * meltWay, melt + 14 * meltWay, Css.C("#fffcf0"), 5);
        ctx.GlobalAlpha = 1;
    }

    void DrawRuleHighlight(VCanvas ctx, float pulse)
    {
        foreach (var line in lines)
        {
            // RuleTick ends the lesson once one line of this kind has been run, and the highlight
            // then leaves the others too.
            if (line.k == ruleKind && line.done < 1)
                Pen.Line(ctx, pts[line.a], pts[line.b], Css.Rgba(255, 216, 74, 0.25f + 0.35f * pulse), 14 + 6 * pulse);
        }
    }

    void DrawLineMarks(VCanvas ctx)
    {
        for (int i = 0; i < lines.Count; i++)
        {
            var line = lines[i];
            Pt middle = Vector2.Lerp(pts[line.a], pts[line.b], 0.5f);
            if (line.k == Kind.Diode)
                DrawDiode(ctx, pts[line.a], pts[line.b], i == blockedE ? blockedT : 0);
            else if (line.k == Kind.Twice && line.done <= 1 && !Won)
                Chip(ctx, line.done == 0 ? "×2" : "×1", middle.x, middle.y, 13, 800, 22, 7, Yellow, Css.C("rgba(231,196,99,0.6)"));
        }
    }

    void DrawParticles(VCanvas ctx)
    {
        foreach (var puff in puffs)
        {
            float d = puff.life / puff.max;
            // d falls from 1 to 0. The last factor fades the smoke in over the first 15% of its
            // life: at d = 0.94 it is 0.4, so the opacity is about 0.075.
            Disc(ctx, new Pt(puff.x, puff.y), puff.r, Css.Rgba(230, 232, 228, 0.2f * d * MathF.Min(1, (1 - d) / 0.15f)));
        }
        ctx.Lighter = true;
        foreach (var spark in sparks)
        {
            float g = spark.life / spark.max;
            var at = new Vector2(spark.x, spark.y);
            var colour = g > 0.6f ? Css.Rgba(255, 250, 220, g) : Css.Rgba(255, 150 + 100 * g, 70, g);
            // The tail points back along the velocity, as long as 0.025 s of flight: 5 units at
            // speed 200.
            Pen.Line(ctx, at, at - 0.025f * new Vector2(spark.vx, spark.vy), colour, 0.8f + 1.1f * g);
        }
        ctx.Lighter = false;
    }
}
