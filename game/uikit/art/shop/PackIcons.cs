/*
 * Paints the small icons that stand for the sticker packs. Icons pairs a key with a painter, and
 * Paths turns each pair into a resource path and a function that paints the picture when it is
 * called. The painters know nothing of the picture's size: they draw round the origin, and Paths
 * shifts, enlarges and tilts the easel for them. Within a painter the order of the calls is the
 * stacking order.
 */
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>The sign of each sticker pack, drawn round the origin in a box 28 units high.</summary>
static class PackIcons
{
    const string Dark = "#5A3418", White = "#FFFFFF";

    /// <summary>
    /// A key becomes part of the path, so "chat" is found as "Shop/ic_chat"; renaming a key renames
    /// the resource.
    /// </summary>
    static readonly (string Key, Action<Easel> Paint)[] Icons =
        [("chat", Chat), ("gadgets", Camera), ("kidmoods", Kid), ("animals", Fox), ("shopbadges", Badge), ("comic", Bang)];

    public static IEnumerable<(string Path, Func<Sprite> Paint)> Paths =>
        Icons.Select(icon => ("Shop/ic_" + icon.Key, (Func<Sprite>)(() => Sprite.Paint(52, 32, canvas =>
        {
            var easel = new Easel(canvas);
            // The middle of the 52 by 32 picture. Enlarged by 1.08, the 28 units of height become
            // 30.2, so a taller icon would soon touch the edge.
            using (easel.At(26, 16, 1.08f, degrees: -5))
                icon.Paint(easel);
        }))));

    static void Chat(Easel easel)
    {
        easel.Body("M-8 -12 H8 Q17 -12 17 -3 V-1 Q17 8 8 8 H-1 L-10 13 L-8.6 8 Q-17 7.6 -17 -1 V-3 Q-17 -12 -8 -12 Z",
            "#235F96", "#8CC6F0", "#4F9BD8");
        // A stroke 0.1 long is nearly all end cap, so it shows as a dot about as wide as the
        // stroke, here 4.4.
        easel.Strokes("M-8 -2 h0.1 M0 -2 h0.1 M8 -2 h0.1", White, 1, 4.4f);
    }

    static void Camera(Easel easel)
    {
        // The button goes first, since the body starts at -8.5 and covers its lower 2.5 units.
        easel.Body(Box(-11, -12, 9, 6, 2), "#9C3324", "#EE7B66", "#D9523F");
        easel.Body(Box(-17, -8.5f, 34, 21, 5), "#23776D", "#7FD6C2", "#45A996");
        easel.Patch(Box(-16.4f, -2, 32.8f, 8, 0), "#FBF3E1");
        easel.Body(Disc(1, 2, 8), "#3B4252", White, "#C9D0D6");
        easel.Body(Disc(1, 2, 4.8f), "#1B2B4A", "#5877B4", "#2B3F6E");
        easel.Strokes("M-0.6 0.4 h0.1", White, 0.9f, 2.2f);
        easel.Strokes("M12.4 -5 h0.1", "#FFDF66", 1, 3);
    }

    static void Kid(Easel easel)
    {
        // The ears reach from 10.2 to 15.8 sideways; the head, of radius 12.4, is painted over
        // their inner part.
        easel.Body(Disc(-13, 2.5f, 2.8f) + Disc(13, 2.5f, 2.8f), "#B9784A", "#F8CFA6", "#EDB584");
        easel.Body(Disc(0, 1, 12.4f), "#B9784A", "#FBD9B4", "#F0BC8C");
        easel.Body("M-12.6 -1 C-14 -16 14 -16 12.6 -1 Q8 -3 5 -7 Q0 -3 -5 -6 Q-8 -2.6 -12.6 -1 Z", Dark, "#96603A", "#74431F");
        easel.Strokes("M-7 -0.6 L-3.6 1.2 L-7 3 M7 -0.6 L3.6 1.2 L7 3", Dark, 1, 1.3f);
        easel.Patch("M-4.6 5.4 H4.6 A4.6 5 0 0 1 -4.6 5.4 Z", "#A8382C");
        easel.Strokes("M-9 6 h0.1 M9 6 h0.1", "#F08F84", 0.7f, 3.6f);
    }

    static void Fox(Easel easel)
    {
        easel.Body("M-13 -1 L-13 -13 L-3 -7 H3 L13 -13 V-1 L17 4 Q8 13 0 13 Q-8 13 -17 4 Z", "#A5481A", "#F8A458", "#E2772A");
        easel.Patch("M-16 4.2 Q-6 0 0 9 Q6 0 16 4.2 Q8 12.4 0 12.4 Q-8 12.4 -16 4.2 Z", "#FFF6E6");
        easel.Patch("M-11 -9.6 L-6.4 -6.6 L-11 -3.6 Z M11 -9.6 L6.4 -6.6 L11 -3.6 Z", "#7C3512");
        easel.Strokes("M-5.6 1.4 h0.1 M5.6 1.4 h0.1 M-0.4 9 h0.8", Dark, 1, 3);
    }

    static void Badge(Easel easel)
    {
        easel.Body("M-20 -5 H20 L16.6 0 L20 5 H-20 L-16.6 0 Z", "#9C3324", "#EE7B66", "#D9523F");
        easel.Body(Cog(teeth: 12, root: 11.4f, tip: 13.4f), "#A87A16", "#FFDF66", "#E8B232");
        // With a radius of 9.2 against the cog's root of 11.4, a gold ring at least 2.2 wide stays
        // visible.
        easel.Patch(Disc(0, 0, 9.2f), "#FFF6DE");
        Signs.Paint(easel, "fix", 0, 0, 18);
    }

    static void Bang(Easel easel)
    {
        const string burst = "M0 -13 L4 -7 L12 -11.6 L11 -4.6 L20 -2.6 L12.6 2 L17 9.6 L7.6 7.6 L4 13.4 L-1 8 L-9 12.6 L-9 5.6 L-19 4.6 "
            + "L-12 -0.6 L-17 -8.6 L-6.6 -6.6 Z";
        easel.Body(burst, "#9C3324", "#F0765F", "#DB4F3B");
        // The same outline shrunk towards the origin leaves a red border that is wider at the
        // points: 6.4 units at the tip on the right, about 2.6 in the notch beside the top point.
        using (easel.At(0, 0, 0.68f))
            easel.Patch(burst, "#FFDF66");
        easel.Strokes("M0.8 -4.6 L0.2 0.6 M-0.1 4.2 h0.1", "#9C3324", 1, 2.4f);
    }
}
