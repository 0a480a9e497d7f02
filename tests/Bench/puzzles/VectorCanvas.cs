/*
 * Times a synthetic frame of 2,000 small shapes on one canvas and one mesh, both reused from call
 * to call. Frame places each shape by arithmetic on its index, so every frame draws the same
 * picture, and Shape switches between eight kinds that use fills, shadows, strokes, dashes, text
 * and clipping. The canvas is reset at the start of a frame and built into the mesh at its end.
 */
using Testing;
using Velmora.MiniGames;

namespace Bench;

/// <summary>A busy frame of the mini-games' canvas, from the first call to the filled mesh.</summary>
sealed class VectorCanvas : Bench.Budget
{
    const int Shapes = 2000;

    /// <summary>
    /// The gradient and the dashes are made once, because the frame itself must not allocate.
    /// </summary>
    static readonly Gradient Ball = new Gradient().Stop(0, Board.GoldHi).Stop(1, Board.Copper);
    static readonly float[] Dashes = [4, 3];

    public override IEnumerable<Bench.Row> Measure()
    {
        Cost cost = default;
        Rig.Run(() =>
        {
            using var ctx = new VCanvas(new MiniFonts());
            var mesh = new Mesh { Dynamic = true };
            cost = Time(() => Frame(ctx, mesh), callsInARound: 10, rounds: 40);
        });
        yield return new("2,000 shapes on the vector canvas", 4, cost.Milliseconds, Bytes: cost.Bytes, MustNotAllocate: true);
    }

    static void Frame(VCanvas ctx, Mesh mesh)
    {
        ctx.Reset();
        for (int i = 0; i < Shapes; i++)
        {
            // Shapes leave shadows, dashes, clips and transforms behind; Restore undoes them
            // before the next one.
            ctx.Save();
            // Shape 11 lands at x = 407 % 390 = 17 and y = 583.
            ctx.Translate(i * 37 % 390, i * 53 % 844);
            ctx.Rotate(i * 0.1f);
            // Each kind comes up 250 times, with radii from 6 to 18.
            Shape(ctx, i % 8, 6 + i % 13);
            ctx.Restore();
        }
        ctx.Build(mesh);
    }

    static void Shape(VCanvas ctx, int kind, float r)
    {
        ctx.BeginPath();
        ctx.LineWidth = 3;
        switch (kind)
        {
            case 0:
                ctx.Circle(0, 0, r);
                ctx.FillPath(Ball.Between(-2, -2, 1, 0, 0, r));
                break;
            case 1:
                ctx.ShadowColor = Css.C("rgba(0,0,0,0.5)");
                ctx.ShadowBlur = 8;
                ctx.RoundRect(-r, -r, 3 * r, 2 * r, 5);
                ctx.FillPath(Ball.Along(0, -r, 0, r));
                break;
            case 2:
                ctx.LineCap = LineCap.Round;
                ctx.MoveTo(0, 0);
                ctx.QuadraticCurveTo(r, -r, 2 * r, 0);
                ctx.Stroke();
                break;
            case 3:
                ctx.SetLineDash(Dashes);
                ctx.Rect(0, 0, r, r);
                ctx.Stroke();
                break;
            case 4:
                ctx.FillText("IC-74", 0, 0);
                break;
            case 5:
                ctx.RoundRect(-r, -r, 2 * r, 2 * r, 3);
                ctx.Clip();
                // Twice as tall as the clip and reaching past its right side, so the clip has
                // edges to cut.
                ctx.FillRect(0, -2 * r, 2 * r, 4 * r);
                break;
            case 6:
                // An L with an inner corner, so the fill has to cope with a concave outline. As a
                // span the points need no array on the heap.
                foreach (var p in (ReadOnlySpan<Pt>)[new(0, 0), new(2, 0), new(2, 1), new(1, 1), new(1, 3), new(0, 3)])
                    ctx.LineTo(p.x * r, p.y * r);
                ctx.Fill();
                break;
            default:
                ctx.Circle(0, 0, r);
                ctx.Stroke();
                break;
        }
    }
}
