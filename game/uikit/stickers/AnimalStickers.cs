/*
 * Draws animals as stacks of paper pieces, from SVG paths around a centre at 0, 0 with y growing
 * downwards. Designs ties an id and a title to the method that draws the animal. Such a method
 * works from back to front: a piece covers what was laid before it, so the order of calls is part
 * of the drawing. Shape gives a piece its shadow and paper grain. Both repeats a piece mirrored
 * about x = 0, and At gives a group its own origin, scale and turn.
 */
using SkiaSharp;
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>Animals with a habit each, cut from coloured paper and laid in layers, without any outline.</summary>
sealed class AnimalStickers : StickerPack
{
    const string Rust = "#EC7A35", Coal = "#454656", Gold = "#F7BC35", Teal = "#2FA39A", Berry = "#DB4A55";
    const string Rose = "#F6A5B0", Nut = "#9A6540";

    public override string Key => "animals";
    protected override string Ink => "#33272B";

    protected override Design[] Designs =>
    [
        new("fox", "Snug fox", Fox), new("frog", "Frog in a hat", Frog), new("owl", "Bookish owl", Owl), new("cat", "Cat in a box", Cat),
        new("whale", "Spouting whale", Whale), new("hedgehog", "Hedgehog's lunch", Hedgehog), new("duck", "Duck in boots", Duck),
        new("snail", "Snail at home", Snail), new("pig", "Flying pig", Pig), new("octopus", "Captain octopus", Octopus),
    ];

    /// <summary>
    /// The shadow has to go under the fill and the fibre over it. One call casts one shadow, so
    /// parts meant to look like a single sheet come joined in one path, as the frog's head and eye
    /// bumps do.
    /// </summary>
    protected override void Shape(SKPath shape, string hex)
    {
        Easel.Shadow(shape, "#40200C", 0.34f, blur: 1.5f, 0.6f, 1.1f);
        Easel.Fill(shape, hex);
        Easel.Fibre(shape, 0.8f);
    }

    void Fox()
    {
        Both(() =>
        {
            Shape("M8 -20 L31 -41 Q38 -22 31 -6 Z", Rust);
            Shape("M18 -19 L29 -31 Q32 -21 29 -13 Z", Coal);
        });
        Shape("M8 22 L26 39 L14 42 Z", Toned(Teal, -0.15f));
        Shape("M-23 14 H23 Q25 32 0 33 Q-25 32 -23 14 Z", Teal);
        // Covers the roots of the ears and the top of the scarf. In the middle it ends at y = 25
        // and the scarf at 33, so 8 of that shows.
        Shape("M-41 4 Q-30 -25 0 -25 Q30 -25 41 4 Q20 24 0 25 Q-20 24 -41 4 Z", Rust);
        Both(() => Shape("M41 4 Q16 -10 6 13 L0 17 V25 Q20 24 41 4 Z", Cream));
        Both(() => Line("M14 7 Q19 1 24 7"));
        Shape(Oval(0, 19, 5.4f, 4.2f), Ink);
        Cheeks(27, 11, 4);
    }

    void Frog()
    {
        const string Leaf = "#78BE48";
        Both(() => Shape("M14 38 Q16 26 28 28 Q42 32 38 38 Z", Toned(Leaf, -0.16f)));
        Shape(Joined(Oval(0, 12, 37, 26), Disc(-21, -12, 13), Disc(21, -12, 13)), Leaf);
        Shape("M-22 33 Q0 17 22 33 Q0 43 -22 33 Z", "#E6F2B0");
        Both(() => Shape(Disc(21, -12, 8.6f), White));
        Eyes(19.5f, -11, 4.2f);
        Line("M-19 8 Q0 24 19 8", 2.8f);
        Cheeks(27, 11, 5);
        At(0, -18, 1, 8, () =>
        {
            Shape("M-8 0 L-10 -22 H10 L8 0 Z", Coal);
            // Follows the hat's slanting side, which goes from 8 at y = 0 to 10 at -22: at -9 that
            // is 8 + 2 * 9 / 22, about 8.8.
            Flat("M-8.2 -3 L-8.8 -9 H8.8 L8.2 -3 Z", Berry);
            Shape(Box(-14, -3, 28, 5, 2.5f), Coal);
        });
    }

    void Owl()
    {
        const string Plum = "#8468B8";
        Shape("M-29 -40 L-13 -30 Q0 -34 13 -30 L29 -40 Q32 -20 32 6 Q32 38 0 38 Q-32 38 -32 6 Q-32 -20 -29 -40 Z", Plum);
        Shape(Oval(0, 18, 20, 18), "#CDBBEB");
        Both(() =>
        {
            // Reaches 0.4 past the middle, so the two gold rims meet; the smaller disc leaves a
            // ring 2.8 wide.
            Shape(Disc(13, -12, 13.4f), Gold);
            Shape(Disc(13, -12, 10.6f), Cream);
        });
        Eyes(12, -10, 4.6f);
        Shape("M-5 -3 H5 L0 7 Z", Rust);
        Both(() => Shape("M0 18 L22 10 V33 L0 40 Z", Cream));
        // Starts 3 lower than the pages and ends 3 further out, which leaves a strip of them
        // showing along the top.
        Both(() => Shape("M0 21 L25 14 V36 L0 42 Z", Berry));
        Both(() => Shape("M31 0 Q42 18 21 29 Q18 14 31 0 Z", Toned(Plum, -0.22f)));
    }

    void Cat()
    {
        Line("M26 12 Q42 4 35 -10 Q32 -18 38 -22", 7, Coal);
        Shape("M-29 14 V-12 L-27 -38 L-11 -26 Q-2 -28 7 -26 L23 -38 L25 -12 V14 Z", Coal);
        // The body runs from -29 to 25, so its middle is at -2. Moving the origin there makes Both
        // mirror the face about the cat, not about the sticker.
        At(-2, 0, 1, 0, () =>
        {
            Both(() => Shape("M14 -24 L22 -31 L23 -19 Z", Rose));
            Both(() => Shape(Oval(12, -11, 7, 6), "#D5E86A"));
            Both(() => Flat(Oval(12, -11, 2.2f, 5)));
            Flat("M-3 -5 H3 L0 -1 Z", Rose);
            Both(() => Line("M0 -1 Q3 4 6 1 M15 -1 L24 -2 M15 2 L23 4", 1.3f, Cream));
        });
        Shape("M-31 9 H29 L27 39 H-29 Z", "#D9A566");
        Shape("M-31 9 L-41 21 H-6 L-1 9 L5 21 H39 L29 9 Z", "#EBC088");
        Line("M14 35 V27 M11 30 L14 27 L17 30", 1.8f, Berry);
        Shape(Oval(-16, 9, 6, 5), Cream);
        Shape(Oval(12, 9, 6, 5), Cream);
    }

    void Whale()
    {
        const string Sea = "#4A8FD6";
        // Serves as both the fill and the clip for the belly, whose own path runs past it to x =
        // -44 and y = 40.
        const string Body = "M-41 14 C-41 -18 4 -20 16 8 Q24 16 27 2 Q16 -2 17 -13 Q27 -12 30 -6 Q34 -13 42 -12 Q43 -2 35 2 "
            + "Q36 37 -8 37 Q-41 37 -41 14 Z";
        At(-14, -12, 1, 0, () => Both(() => Shape("M0 0 Q0 -28 12 -27 Q22 -24 16 -15 Q6 -20 0 0 Z", "#8FDCF0")));
        Shape(Body, Sea);
        Within(Body, () => Shape("M-44 20 Q-20 28 -4 23 Q10 22 18 40 H-44 Z", "#D9F0F7"));
        Shape("M-2 20 Q12 18 12 32 Q0 32 -2 20 Z", Toned(Sea, -0.22f));
        Eye(-18, 10, 3.2f);
        Flat(Oval(-11, 17, 4.6f, 3), Rose);
        Line("M-34 15 Q-29 21 -23 18", 2);
        Shape(Heart(15, -29, 6.4f), Berry);
    }

    void Hedgehog()
    {
        Shape(Oval(-12, 35, 6, 4), Coal);
        Shape(Oval(18, 35, 6, 4), Coal);
        // Cuts the spines off at y = 33; otherwise they would reach 12 + 35 = 47 and hide the
        // feet, which are already drawn.
        Within("M-50 -50 H50 V33 H-50 Z", () => At(7, 12, 1, 0, () =>
        {
            Shape(Burst(15, 27, 35), Toned(Nut, -0.25f));
            // Fifteen spikes stand 24 degrees apart, so a turn of 12 puts these in the gaps of the
            // larger ring.
            At(0, 0, 0.74f, 12, () => Shape(Burst(15, 25, 35), Nut));
        }));
        Shape("M-39 17 Q-24 14 -17 2 Q2 0 3 18 Q4 33 -10 33 Q-30 32 -39 17 Z", "#F7DDB5");
        Shape(Disc(-38, 17, 4), Ink);
        Eye(-18, 16, 2.8f);
        Flat(Oval(-11, 23, 4.6f, 3.2f), Rose);
        Line("M-28 23 Q-24 27 -20 25", 1.8f);
        Line("M11 -31 L12 -39", 2.2f, Nut);
        Shape("M12 -36 Q18 -44 25 -38 Q19 -33 12 -36 Z", "#78BE48");
        Shape(Joined(Oval(6, -22, 9, 11), Oval(15, -22, 9, 11)), Berry);
    }

    void Duck()
    {
        Line("M-6 20 V28 M9 20 V28", 3, Rust);
        // Both toes point left, so the boot is moved to its second place, not mirrored with Both.
        foreach (int x in (int[])[-6, 11])
            At(x, 0, 1, 0, () => Shape("M-5 26 H5 V41 H-11 Q-12 35 -5 34 Z", Berry));
        Shape("M-24 -17 Q-40 -20 -41 -14 Q-38 -7 -22 -9 Z", Rust);
        Shape(Joined(Disc(-11, -15, 17), "M-22 -2 Q10 -6 22 -3 L37 -12 Q42 23 4 23 Q-26 23 -22 -2 Z"), "#FFD54A");
        Shape("M0 3 Q14 1 25 2 Q22 16 10 15 Q0 13 0 3 Z", "#F2B02E");
        Eye(-17, -16, 2.8f);
        Flat(Oval(-10, -9, 4.4f, 3), Rose);
        Shape("M-31 -24 L-24 -29 Q-22 -42 -8 -40 Q3 -38 3 -27 L11 -17 Q-8 -27 -31 -24 Z", Teal);
        Shape(Drop(22, -26, 3.6f), "#7CC8F0");
    }

    void Snail()
    {
        const string Skin = "#B9CF6A";
        Line("M-31 0 L-36 -14 M-24 0 L-21 -15", 2.8f, Skin);
        Shape("M-39 10 A11 12 0 0 1 -17 8 V24 H26 L42 36 H-22 Q-39 36 -39 10 Z", Skin);
        foreach (int x in (int[])[-36, -21])
        {
            Shape(Disc(x, -17, 5.6f), Cream);
            Eye(x, -17, 2.6f);
        }
        Line("M-34 12 Q-29 18 -23 12", 2);
        Shape(Box(21, -34, 7, 16, 1), Coal);
        Shape(Disc(11, 6, 24), "#F29A5C");
        // The first three arcs are half circles between points on x = 11, with half the distance
        // as radius: from 2 to 16 is 14, so 7. Move a point and the radius has to follow.
        Line("M11 8 A3 3 0 0 1 11 2 A7 7 0 0 1 11 16 A11.5 11.5 0 0 1 11 -7 A15.5 15.5 0 0 1 22 20", 2.8f, Cream);
        Shape("M-14 -10 L11 -35 L37 -10 Q11 -17 -14 -10 Z", Berry);
        Shape(Disc(11, -21, 3.8f), Gold);
    }

    void Pig()
    {
        Both(() => Shape("M20 0 Q22 -26 42 -30 Q44 -20 38 -17 Q43 -10 36 -6 Q38 3 20 8 Z", "#BFE3F7"));
        Both(() => Shape(Box(8, 26, 10, 14, 4), Toned(Rose, -0.14f)));
        Both(() => Shape("M8 -20 Q14 -34 25 -30 Q27 -20 22 -12 Z", Toned(Rose, -0.14f)));
        Shape(Oval(0, 6, 29, 28), Rose);
        Shape("M-25 -9 Q0 -17 25 -9 L22 -14 Q0 -23 -22 -14 Z", Nut);
        Both(() =>
        {
            Shape(Disc(9, -16, 8), Nut);
            Shape(Disc(9, -16, 5.4f), "#8FDCF0");
        });
        Eyes(14, 3, 2.9f);
        Shape(Oval(0, 13, 11.5f, 8.4f), "#EE7F93");
        Both(() => Flat(Oval(4, 13, 1.8f, 3), "#9C3F55"));
        Line("M-5 25 Q0 28 5 25", 1.8f);
    }

    void Octopus()
    {
        const string Coral = "#F2745F";
        // Three arms, mirrored to six. They start above y = 22, where the head drawn next ends, so
        // it hides their upper ends.
        Both(() =>
        {
            Line("M18 8 Q36 18 37 0", 8, Toned(Coral, -0.14f));
            Line("M13 14 Q22 38 35 27", 8.4f, Coral);
            Line("M4 16 Q3 38 14 37", 8.4f, Coral);
        });
        Shape(Oval(0, -2, 26, 24), Coral);
        Eyes(10, 1, 3.4f);
        Both(() => Flat(Oval(17, 8, 4.4f, 3), Rose));
        Line("M-5 8 Q0 14 5 8", 2.4f);
        At(0, -19, 1, -8, () =>
        {
            Shape("M-12 -2 L0 -22 L12 -2 Z", "#DDEBF2");
            Shape("M-25 -10 L0 -5 L25 -10 L17 4 H-17 Z", "#5C9BD8");
        });
    }
}
