using static Velmora.MiniGames.Css;
using static Velmora.MiniGames.Pen;
using static Velmora.MiniGames.Scratch;

namespace Velmora.MiniGames.Manifold;

// What a clockwork lock lies on: the planks of an old chest, bound in brass.
public sealed partial class ManifoldGame
{
    const int Planks = 5;

    static readonly Gradient Brass = new Gradient().Stop(0, "#e3bd74").Stop(0.5f, "#b98c43").Stop(1, "#7d5a26");

    /// <summary>By plank: how much light it takes, and the veins of its grain, from its upper left corner.</summary>
    static readonly (float Light, Pt[][] Veins)[] Grain = GrowPlanks(new Random(12));

    /// <summary>A suitcase's or a safe's lock has wheels in it, and no circuit.</summary>
    bool Clockwork => dev is Dev.Vali or Dev.Safe;

    static (float, Pt[][])[] GrowPlanks(Random dice)
    {
        const int Veins = 7, Steps = 18;
        float tall = Board.PANEL.h / Planks;
        return [.. Enumerable.Range(0, Planks).Select(_ => (dice.NextSingle(), Enumerable.Range(0, Veins).Select(Vein).ToArray()))];

        // It runs along the plank, and bends a little round what has been a twig.
        Pt[] Vein(int vein)
        {
            float y = tall * (vein + 0.3f + 0.4f * dice.NextSingle()) / Veins, twig = Board.PANEL.w * dice.NextSingle();
            float bend = 7 * (dice.NextSingle() - 0.5f), phase = MathF.Tau * dice.NextSingle();
            return [.. Enumerable.Range(0, Steps + 1).Select(step =>
            {
                float x = Board.PANEL.w * step / Steps, near = (x - twig) / 45;
                return new Pt(x, y + 1.2f * MathF.Sin(phase + x / 60) + bend * MathF.Exp(-near * near));
            })];
        }
    }

    static void DrawChest(VCanvas ctx, Box box)
    {
        Board.DrawFrame(ctx, box, Brass);
        ctx.Save();
        ctx.RoundRect(box.x, box.y, box.w, box.h, 14);
        ctx.Clip();
        float tall = box.h / Planks;
        for (int plank = 0; plank < Planks; plank++)
            DrawPlank(ctx, box with { y = box.y + plank * tall, h = tall }, plank);
        var middle = box.Centre;
        Bar(ctx, box.x, box.y, box.w, box.h, Radial(middle, 0.3f * box.h, middle, 0.68f * box.h).Stop(0, Shade(0)).Stop(1, Shade(0.5f)));
        for (int corner = 0; corner < 4; corner++)
            DrawCornerBrass(ctx, box.Corner(corner, 0), corner % 2 == 0 ? 1 : -1, corner < 2 ? 1 : -1);
        ctx.Restore();
        ctx.RoundRect(box.x, box.y, box.w, box.h, 14);
        StrokeIn(ctx, C("#1f130a"), 2.5f);
    }

    static void DrawPlank(VCanvas ctx, Box plank, int number)
    {
        var (light, veins) = Grain[number];
        Bar(ctx, plank.x, plank.y, plank.w, plank.h, Downwards(plank)
            .Stop(0, Colour.Lerp(C("#80552f"), C("#936539"), light)).Stop(1, Colour.Lerp(C("#6a4425"), C("#7a502c"), light)));
        ctx.Save();
        ctx.Translate(plank.x, plank.y);
        foreach (var vein in veins)
        {
            Polyline(ctx, vein);
            StrokeIn(ctx, Rgba(52, 28, 10, 0.2f), 1.6f);
        }
        ctx.Restore();
        Bar(ctx, plank.x, plank.y, plank.w, 1.5f, Light(0.12f));
        Bar(ctx, plank.x, plank.Bottom - 3, plank.w, 3, C("#2a190c"));
    }

    /// <summary>A plate over a corner, with the way from there into the board.</summary>
    static void DrawCornerBrass(VCanvas ctx, Pt corner, int right, int down)
    {
        const float Side = 46;
        ctx.Save();
        ctx.Translate(corner.x, corner.y);
        ctx.Scale(right, down);
        Polygon(ctx, Shade(0.35f), new(0, 0), new(Side + 3, 0), new(0, Side + 5));
        Polygon(ctx, Linear(0, 0, Side / 2, Side / 2).Stop(0, "#f0cf8c").Stop(0.6f, "#b98c43").Stop(1, "#8a6429"),
            new(0, 0), new(Side, 0), new(0, Side));
        Line(ctx, new(Side, 0), new(0, Side), C("#5f431a"), 1.5f);
        Disc(ctx, new(14, 14), 4.5f, C("#6e4e20"));
        Disc(ctx, new(13.5f, 13.5f), 3.6f, C("#f3d79a"));
        ctx.Restore();
    }
}
