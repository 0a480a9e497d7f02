/*
 * Draws the ground of a board as a cable, which Draw uses instead of the burn when ShowsCord is
 * true. DrawCord works from back to front, and each burnt cell becomes a stretch of bare core
 * whose colour follows its row. Burnt and OpenSide decide where insulation and torn jacket show.
 * The steps read the patch, the grid size and its place on the stage, so a board must be laid out
 * first; only the print and the scratch gradient are rewritten here.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Tape;

// The other look of a long board: a flat mains cable whose jacket is burnt through, one core to a row.
public sealed partial class TapeGame
{
    /// <summary>A plan names a "wire" board for a cord, so that is what it shows. One that is dealt may be for anything, and shows a burn.</summary>
    internal bool ShowsCord => board is { wire: true } && named;

    /// <summary>The green and yellow core.</summary>
    const string Earth = "gy";

    static readonly string[] ThreeCores = ["#8a5a2b", "#2f6fd1", Earth];
    static readonly string[] FourCores = ["#8a5a2b", "#25262a", "#80858c", Earth];

    static readonly Gradient Jacket = new Gradient().Stop(0, "#16171a").Stop(0.28f, "#45484f").Stop(0.55f, "#2a2c31").Stop(1, "#101113");
    static readonly Gradient BareCopper = new Gradient().Stop(0, "#f3b47a").Stop(0.5f, "#c77b3a").Stop(1, "#8a4f1f");
    static readonly Gradient Glint = new Gradient().Stop(0, "rgba(255,252,240,0.525)").Stop(1, "rgba(255,252,240,0)");
    /// <summary>
    /// Refilled for each sleeve, so it must be used up before the next call to Ins.
    /// </summary>
    [Lasts(As.Scratch)] static readonly Gradient Sleeve = new();

    (int Cores, string Top, string Foot) cordPrint;

    void DrawCord(VCanvas ctx, float t)
    {
        DrawJacket(ctx);
        foreach (int cell in patch)
            DrawCore(ctx, cell);
        // Must follow the cores, since each fills its whole cell and would cover the inner half of
        // the torn line.
        DrawTornEdges(ctx);
        DrawGrid(ctx);
        DrawGlints(ctx, t);
        DrawPowerLamp(ctx);
    }

    void DrawJacket(VCanvas ctx)
    {
        float top = oy - 12;
        float foot = oy + H * s + 12;
        // Restore drops the shadow again, or the print below would cast one too.
        ctx.Save();
        ctx.ShadowColor = Css.C("rgba(0,0,0,0.5)");
        ctx.ShadowBlur = 12;
        ctx.ShadowOffsetY = 6;
        ctx.FillStyle = Jacket.Along(0, top, 0, foot);
        ctx.FillRect(B.x + 2, top, B.w - 4, foot - top);
        ctx.Restore();

        // The strings are built only when the number of rows changes, not in each frame. Cores
        // starts at 0, so the first cord drawn builds them.
        if (cordPrint.Cores != H)
            cordPrint = (H, $"H05VV-F  {H}G 1,5mm²  300/500V", $"H05VV-F  {H}G 1,5mm²");
        Txt(ctx, cordPrint.Top, B.x + 14, top + 7, 9, 700, Css.C("rgba(235,240,245,0.35)"), TextAlign.Left, FontFace.Mono);
        Txt(ctx, cordPrint.Foot, B.Right - 14, foot - 7, 9, 700, Css.C("rgba(235,240,245,0.25)"), TextAlign.Right, FontFace.Mono);
    }

    void DrawCore(VCanvas ctx, int cell)
    {
        var corner = CornerOf(cell);
        ctx.FillStyle = Css.C("#0d0e10");
        ctx.FillRect(corner.x, corner.y, s, s);

        var copper = new Box(corner.x, corner.y + 0.3f * s, s, 0.4f * s);
        ctx.Save();
        RR(ctx, copper.x, copper.y, copper.w, copper.h, 0);
        ctx.FillPath(BareCopper.Along(0, copper.y, 0, copper.Bottom));
        ctx.Clip();
        ctx.BeginPath();
        // Strands lean right by 0.32 of a cell, so they start left of the cell to fill its left
        // edge, and the clip trims the rest. With s = 50 they begin at -20, -15 and so on up to
        // 45.
        for (float strand = -0.4f * s; strand < s; strand += 5)
            AddLine(ctx, copper.x + strand, copper.Bottom, 0.32f * s, -copper.h);
        StrokeIn(ctx, Css.C("rgba(255,214,160,0.55)"), 1);
        ctx.Restore();

        (int x, int y) = (cell % W, cell / W);
        // Any height but 3 uses the four colours, and the remainder repeats them: row 4 looks like
        // row 0.
        string[] cores = H == 3 ? ThreeCores : FourCores;
        // Insulation is left only where the burn ends. A cell with no burnt neighbour in its row
        // keeps both stumps, with copper bare from 0.32 to 0.68 of its width.
        if (!Burnt(x - 1, y))
            Ins(ctx, corner, cores[y % cores.Length], 0, 0.32f);
        if (!Burnt(x + 1, y))
            Ins(ctx, corner, cores[y % cores.Length], 0.68f, 1);
    }

    /// <summary>What is left of a core's insulation, from one share of the cell's width to another.</summary>
    void Ins(VCanvas ctx, Pt corner, string col, float fx0, float fx1)
    {
        float top = corner.y + 0.16f * s;
        float height = 0.68f * s;
        RR(ctx, corner.x + fx0 * s, top, (fx1 - fx0) * s, height, 0.45f * height);
        if (col != Earth)
        {
            ctx.FillPath(Css.C(col));
            // Without ClearStops each sleeve would add its stops to those of the one before.
            Sleeve.ClearStops().Stop(0, "rgba(255,255,255,0.25)").Stop(0.3f, col).Stop(1, "rgba(0,0,0,0.35)");
            ctx.FillPath(Sleeve.Along(0, top, 0, top + height));
            return;
        }

        ctx.FillPath(Css.C("#3aa655"));
        ctx.Save();
        ctx.Clip();
        ctx.BeginPath();
        // The stripes slant right by the sleeve's height, so they run from -0.6 to 1.5 cells to
        // cover a stump at either end; the clip cuts off what lies outside.
        for (int stripe = -2; stripe <= 5; stripe++)
            AddLine(ctx, corner.x + 0.3f * s * stripe, top + height, height, -height);
        StrokeIn(ctx, Css.C("#e8d23a"), 0.12f * s);
        ctx.Restore();
    }

    void DrawTornEdges(VCanvas ctx)
    {
        ctx.BeginPath();
        foreach (int cell in patch)
        {
            for (int side = 0; side < 4; side++)
            {
                // The pattern matches only an open side. Four seeds are set aside for each cell,
                // so side 2 of cell 7 has seed 30 and no other side shares it.
                if (OpenSide(cell, side) is var (from, to))
                    Zig(ctx, from, to, 4 * cell + side);
            }
        }
        ctx.LineJoin = LineJoin.Round;
        StrokeIn(ctx, Css.C("#7d828c"), 2);
        ctx.LineJoin = LineJoin.Miter;
    }

    /// <summary>Adds a jagged line, always the same for one seed.</summary>
    static void Zig(VCanvas ctx, Vector2 from, Vector2 to, int seed)
    {
        const int teeth = 6;
        var way = to - from;
        var aside = Vector2.Normalize(new Vector2(-way.Y, way.X));
        ctx.MoveTo(from.X, from.Y);
        for (int i = 1; i <= teeth; i++)
        {
            // The remainder gives a share from -0.5 to just under 0.5, so a point strays at most
            // 2.5 units. Seed 0 with i = 1 leaves 134, which is about 0.075, or 0.4 units.
            float stray = (seed * 9301 + 49297 * i) % 233 / 233f - 0.5f;
            var point = from + way * i / teeth + aside * 5 * stray;
            ctx.LineTo(point.X, point.Y);
        }
    }

    void DrawGlints(VCanvas ctx, float t)
    {
        foreach ((int cell, float phase) in glints)
        {
            // One layer of tape is enough to hide the glint, even on a cell that needs two.
            if (Won || Counts(null)[cell] > 0)
                continue;
            Pt at = CornerOf(cell) + new Vector2(0.62f, 0.35f) * s;
            ctx.GlobalAlpha = MathF.Sin(1.3f * t + phase);
            ctx.BeginPath();
            ctx.Ellipse(at.x, at.y, 4, 9, 0, 0, MathF.Tau);
            ctx.FillPath(Glint.Between(at.x, at.y, 0, at.x, at.y, 9));
            // Put back to full, or the next glint's neighbours in the frame, such as the lamp,
            // would be faded.
            ctx.GlobalAlpha = 1;
        }
    }

    void DrawPowerLamp(VCanvas ctx)
    {
        Txt(ctx, L.Tr("ĐIỆN", "POWER"), B.x + 40, oy - 27.5f, 10, 800, Css.C("rgba(244,236,220,0.55)"), TextAlign.Left);
        var lamp = new Pt(B.x + 30, oy - 28);
        // The lamp is red until the win, then green from half opaque at glow 0 to full at glow 1,
        // with a halo that grows in along with it.
        Disc(ctx, lamp, 4, Won ? Css.Rgba(95, 208, 104, 0.5f + 0.5f * glow) : Css.C("rgba(255,90,100,0.9)"));
        if (Won)
            Disc(ctx, lamp, 10, Css.Rgba(95, 208, 104, 0.25f * glow));
    }
}
