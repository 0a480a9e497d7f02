/*
 * Draws ten household gadgets with small faces, in flat colour under one even ink line. Shape is
 * the common finish for the solid parts, Face places the same eyes, cheeks and smile at a chosen
 * spot and scale, and Flat adds details without an outline. A drawing method works from back to
 * front, and parts often run a few units under the next one so that their joins are hidden. Moving
 * one part can therefore uncover the end of another.
 */
using SkiaSharp;
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>Things from the shop's shelves with little faces: flat pastels in an even plum line.</summary>
sealed class GadgetStickers : StickerPack
{
    const string Pink = "#FFB3C1", Mint = "#A5E5CE", Sky = "#A9D8F5", Butter = "#FFE391", Lilac = "#CDB9F2", Peach = "#FFC29A";

    public override string Key => "gadgets";
    protected override string Ink => "#5B3A5E";

    /// <summary>
    /// The ids become part of the sticker ids as Key_Id, for example gadgets_camera, so renaming
    /// one changes the id callers see.
    /// </summary>
    protected override Design[] Designs =>
    [
        new("camera", "Camera", Camera), new("radio", "Radio", Radio), new("toaster", "Toaster", Toaster),
        new("tv", "Television", Television), new("cassette", "Cassette", Cassette), new("battery", "Battery", Battery),
        new("clock", "Alarm clock", Clock), new("robot", "Robot", Robot), new("phone", "Telephone", Telephone), new("plug", "Plug", Plug),
    ];

    /// <summary>
    /// The outline comes last, over fill and shading, and has the same 2.6 as the default of Line,
    /// so loose strokes match the edges of solid parts.
    /// </summary>
    protected override void Shape(SKPath shape, string hex)
    {
        Easel.Fill(shape, hex);
        Easel.InnerShadow(shape, Toned(hex, -0.1f), 1, blur: 0.2f, -2.6f, -2.6f);
        Easel.Line(shape, Ink, 1, 2.6f);
    }

    /// <summary>
    /// At full size the face reaches 18.3 to either side (14.5 plus a cheek of 3.8), which tells
    /// what scale a part can hold: at 0.72 it is 13.2, inside the camera's lens of 15.5. The
    /// strokes shrink along with it.
    /// </summary>
    void Face(float x, float y, float scale = 1) => At(x, y, scale, 0, () =>
    {
        Eyes(9, 0, 2.7f);
        Cheeks(14.5f, 5, 3.8f);
        Line("M-3.4 3.4 Q0 7.4 3.4 3.4", 2.2f);
    });

    void Camera() => At(0, 2, 1, -7, () =>
    {
        Shape(Box(-31, -28, 13, 9, 3), "#FF8A8A");
        Shape("M-13 -20 L-8 -31 H12 L17 -20 Z", Cream);
        Shape(Box(-39, -22, 78, 52, 11), Cream);
        // Retraces the lower corners of the body, radius 11 at y 30, so the two must change
        // together.
        Shape("M-39 -7 H39 V19 A11 11 0 0 1 28 30 H-28 A11 11 0 0 1 -39 19 Z", Mint);
        Shape(Box(23, -17, 10, 6, 2), Butter);
        Shape(Disc(1, 5, 21), Pink);
        Shape(Disc(1, 5, 15.5f), Sky);
        Face(1, 3.4f, 0.72f);
        Shape(Twinkle(31, -33, 8), Butter);
    });

    void Radio()
    {
        Line("M20 -17 L33 -35");
        Shape(Disc(34, -36, 4), Pink);
        Shape("M-22 -16 V-22 Q-22 -30 -14 -30 H4 Q12 -30 12 -22 V-16 H6 V-24 H-16 V-16 Z", Cream);
        // Placed before the body, which hides the top 3 units of the feet.
        Both(() => Shape(Box(18, 29, 11, 8, 3), Lilac));
        Shape(Box(-39, -17, 78, 49, 12), Peach);
        Shape(Disc(-15, 7.5f, 18), Cream);
        Face(-15, 6, 0.85f);
        Shape(Box(9, -9, 24, 13, 4), Sky);
        Line("M15 -5 V0 M21 -5 V0 M27 -5 V0", 1.6f);
        Shape(Disc(14, 17, 5), Mint);
        Shape(Disc(28, 17, 5), Pink);
    }

    void Toaster()
    {
        // The slice goes first, and the body drawn later covers its lower end, so it seems to
        // stand in the slot.
        At(-2, -19, 1, -7, () =>
        {
            Shape("M-18 18 V-5 C-27 -9 -22 -20 -10 -20 H10 C22 -20 27 -9 18 -5 V18 Z", "#E9AE6E");
            Flat("M-13 18 V-8 C-19 -11 -16 -15 -9 -15 H9 C16 -15 19 -11 13 -8 V18 Z", "#FFEBC2");
            Face(0, -4, 0.62f);
        });
        Shape(Box(30, 4, 11, 7, 3), Pink);
        Shape("M-36 33 V12 Q-36 -6 -18 -6 H14 Q32 -6 32 12 V33 Z", Sky);
        Shape(Box(-39, 30, 74, 9, 4), Cream);
        Line("M-29 12 Q-28 3 -21 1", 2.6f, White);
        Face(-2, 13, 1.1f);
    }

    void Television()
    {
        Line("M-3 -24 L-15 -37 M3 -24 L17 -36 M-22 30 L-27 39 M22 30 L27 39", 3);
        Shape(Disc(-16, -38, 3.6f), Butter);
        Shape(Disc(18, -37, 3.6f), Mint);
        Shape("M-9 -20 A9 8 0 0 1 9 -20 Z", Cream);
        Shape(Box(-38, -21, 76, 53, 12), Pink);
        Shape(Box(-31, -14, 47, 39, 12), "#D9F5EE");
        // The screen starts at -31 and is 47 wide, so its middle is -7.5, not the middle of the
        // set.
        Face(-7.5f, 3, 1.05f);
        Shape(Disc(27, -7, 5), Butter);
        Line("M23 7 H31 M23 13 H31 M23 19 H31", 2.2f);
    }

    void Cassette() => At(0, 0, 1, 8, () =>
    {
        Shape(Box(-39, -26, 78, 52, 7), Lilac);
        Shape(Box(-32, -20, 64, 32, 4), Cream);
        // Flat has no outline, and these stripes come after the label's. They stop at 30.6 because
        // the label's line, centred on 32, reaches in to 30.7.
        Flat("M-30.6 -15 H30.6 V-12 H-30.6 Z", Pink);
        Flat("M-30.6 -12 H30.6 V-9 H-30.6 Z", Butter);
        Shape("M-21 26 L-17 17 H17 L21 26 Z", Mint);
        Both(() => Shape(Disc(15, -2, 7.4f), White));
        // The eyes share their centres with the reels. They are set wider than the 9 of Face, so
        // this face is put together by hand.
        Eyes(15, -2, 3.6f);
        Cheeks(26, 6, 3.6f);
        Line("M-4 3 Q0 8 4 3", 2.2f);
    });

    void Battery() => At(0, 1, 1, 10, () =>
    {
        Line("M-20 8 Q-34 8 -34 -5 M20 8 Q34 8 34 -5", 3);
        Both(() => Shape(Disc(34, -8, 4.4f), Cream));
        Shape(Box(-8, -40, 16, 10, 3), Cream);
        Shape(Box(-21, -33, 42, 70, 9), Mint);
        // Repeats the body's upper corners, radius 9 at y -33, to lie exactly on its edge.
        Shape("M-21 -6 V-24 A9 9 0 0 1 -12 -33 H12 A9 9 0 0 1 21 -24 V-6 Z", Peach);
        Shape("M3 -29 L-7 -17 H-1 L-3 -10 L7 -22 H1 Z", Butter);
        Face(0, 11);
    });

    void Clock()
    {
        Line("M-17 28 L-24 38 M17 28 L24 38 M0 -24 V-32 M-5 -33 H5", 3.4f);
        // At stands inside Both, so the place and the tilt of the bell are mirrored too. The other
        // way round, the bell would be mirrored about its own middle and stay on one side.
        Both(() => At(21, -22, 1, 38, () => Shape("M-14 3 A14 13 0 0 1 14 3 Z", Butter)));
        Both(() => Line("M37 -30 Q41 -25 41 -19", 2.2f));
        Shape(Disc(0, 5, 30), "#FF9C94");
        Shape(Disc(0, 5, 23), Cream);
        // The hands meet 5 above the centre of the dial, which leaves room for the face below.
        Line("M-7 -7 L0 0 L10 -10", 2.6f);
        Face(0, 11, 0.95f);
    }

    void Robot()
    {
        Line("M0 -24 V-32");
        Shape(Heart(0, -35, 6.4f), "#FF8A8A");
        Both(() => Shape(Box(29, -9, 10, 19, 4), Butter));
        Shape("M-20 39 V31 Q-20 22 -11 22 H11 Q20 22 20 31 V39 Z", Lilac);
        Shape(Box(-32, -24, 64, 48, 14), Sky);
        Shape(Box(-24, -16, 48, 31, 10), Cream);
        Face(0, -3, 1.15f);
        foreach (var (x, hex) in new[] { (-9, Pink), (0, Butter), (9, Mint) })
            Flat(Disc(x, 31.5f, 2.8f), hex);
    }

    void Telephone()
    {
        // The prongs reach down to -4 and the body starts at -7, so their lower ends disappear
        // behind it.
        Shape("M-16 -4 V-16 H-8 V-9 H8 V-16 H16 V-4 Z", Cream);
        Shape("M-18 -7 H18 Q24 -7 26 0 L34 28 Q35 35 28 35 H-28 Q-35 35 -34 28 L-26 0 Q-24 -7 -18 -7 Z", Butter);
        Shape(Disc(0, 14, 16.5f), Cream);
        Face(0, 12.4f, 0.76f);
        At(0, -22, 1, -7, () =>
            Shape("M-38 8 Q-40 -13 0 -13 Q40 -13 38 8 Q37 12 24 11 Q20 10 20 -1 Q0 -5 -20 -1 Q-20 10 -24 11 Q-37 12 -38 8 Z", Pink));
    }

    void Plug()
    {
        const string Lead = "M-12 15 C-15 40 10 42 22 28 C32 14 14 8 15 22 C16 34 32 38 38 30";
        // Ink at 8 under pink at 3.2 leaves an edge of 2.4 on either side. The start of the lead
        // lies under the collar of the plug, so moving or turning the plug means moving this point
        // as well.
        Line(Lead, 8);
        Line(Lead, 3.2f, Pink);
        At(-6, -7, 1, 14, () =>
        {
            Both(() => Shape(Box(6, -33, 8, 20, 3.6f), Butter));
            Shape(Box(-7, 16, 14, 12, 3), Cream);
            Shape("M-23 -11 H23 V2 Q23 21 0 21 Q-23 21 -23 2 Z", Lilac);
            Shape(Box(-27, -18, 54, 9, 4), Cream);
            Face(0, 2);
        });
        Shape(Twinkle(32, -18, 8), Mint);
    }
}
