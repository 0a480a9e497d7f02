/*
 * Supplies the colours and gradients that paint the bench. The fixed gradients are built once,
 * from offsets and colours alone, so one object can serve shapes of different places and sizes.
 * Those that depend on a light's colour come from UnitStops, which builds one for each pair of
 * colour and falloff when it is first asked for, and later hands back the same object. A caller
 * that changed its stops would change them for the others too.
 */
namespace Velmora.MiniGames.LaserMirror;

/// <summary>The colours of the optical bench. Each gradient is kept, and moved to the shape that it fills.</summary>
static class Palette
{
    /// <summary>
    /// How one colour fades from offset 0 to offset 1. A new value needs its own arm in UnitStops,
    /// or it gets the stops of Glass.
    /// </summary>
    public enum Falloff
    {
        /// <summary>
        /// Falls quickly from alpha 0.8 to 0.3 at offset 0.45, then more slowly to nothing.
        /// </summary>
        Glow,

        /// <summary>A glow with a white middle.</summary>
        Core,
        /// <summary>
        /// One even fade from opaque to nothing.
        /// </summary>
        Pool,
        /// <summary>
        /// Still has an alpha of 0.14 at its rim, so the edge of the shape stays visible.
        /// </summary>
        Glass,
    }

    public const int LASER_RGB = 0xFF3B3B;

    /// <summary>The lenses' colours, in reading order.</summary>
    public static readonly int[] PALETTE = [0x3EF0FF, 0xFF4FD8, 0xFFB347, 0x4F7DFF, 0x9DFF4F];

    public static readonly Gradient G_ROOM = Stops((0, "#16142e"), (0.5f, "#0c0b18"), (1, "#060609"));
    public static readonly Gradient G_FRAME = Stops((0, "#3c414d"), (0.5f, "#262a33"), (1, "#17191f"));
    public static readonly Gradient G_LIP = Stops((0, "#3b404a"), (1, "#16181d"));
    public static readonly Gradient G_PLATE = Stops((0, "#23262e"), (1, "#111216"));
    public static readonly Gradient G_SHADE_T = Stops((0, "rgba(0,0,0,0.6)"), (1, "rgba(0,0,0,0)"));
    public static readonly Gradient G_SHADE_L = Stops((0, "rgba(0,0,0,0.45)"), (1, "rgba(0,0,0,0)"));
    /// <summary>
    /// Runs the other way from the two shades: clear at 0 and dark at 1.
    /// </summary>
    public static readonly Gradient G_VIGNETTE = Stops((0, "rgba(0,0,0,0)"), (1, "rgba(0,0,0,0.4)"));
    public static readonly Gradient G_SCREW_DARK = Stops((0, "#959ca6"), (1, "#2a2e34"));
    public static readonly Gradient G_SCREW = Stops((0, "#f2f4f7"), (0.55f, "#a3abb5"), (1, "#4a515a"));
    public static readonly Gradient G_BLOCK0 = Stops((0, "#585e69"), (1, "#1b1d22"));
    public static readonly Gradient G_THUMB = Stops((0, "#c9ced5"), (1, "#4b5159"));
    public static readonly Gradient G_POST = Stops((0, "#626875"), (1, "#191b1f"));
    public static readonly Gradient G_POST_TOP = Stops((0, "#3a3e46"), (1, "#0e0f12"));
    public static readonly Gradient G_BLOCK2 = Stops((0, "#4f5560"), (1, "#191b1f"));
    public static readonly Gradient G_RED_WIN = Stops((0, "#f0505a"), (1, "#7a1420"));
    public static readonly Gradient G_LENS_POST = Stops((0, "#3a3e47"), (1, "#111215"));
    public static readonly Gradient G_SRC_POST = Stops((0, "#2a2e36"), (1, "#14161a"));
    public static readonly Gradient G_SRC_BODY =
        Stops((0, "#08090b"), (0.22f, "#4c515b"), (0.38f, "#23262c"), (0.75f, "#0d0e11"), (1, "#050506"));
    public static readonly Gradient G_SRC_CLAMP = Stops((0, "#3a3e46"), (1, "#1a1c20"));
    public static readonly Gradient G_SRC_NOSE = Stops((0, "#2a2d33"), (0.3f, "#6a707b"), (1, "#0e0f11"));
    public static readonly Gradient G_TRAY = Stops((0, "#25282f"), (1, "#121318"));
    public static readonly Gradient G_TRAY_IN = Stops((0, "rgba(0,0,0,0.65)"), (1, "rgba(0,0,0,0)"));
    public static readonly Gradient G_MOUNT_BRASS = Stops((0, "#e2ad57"), (0.5f, "#b07a2c"), (1, "#6a4313"));
    public static readonly Gradient G_MOUNT = Stops((0, "#383d47"), (1, "#16181d"));
    public static readonly Gradient G_TT_BRASS = Stops((0, "#4a3a22"), (1, "#1c140a"));
    public static readonly Gradient G_TT = Stops((0, "#363b46"), (1, "#101216"));
    public static readonly Gradient G_KNOB = Stops((0, "#f4f6f8"), (1, "#5b626c"));

    [Lasts(As.Cache)] static readonly Dictionary<(int Rgb, Falloff Mode), Gradient> unitStops = [];

    /// <summary>
    /// The clamp lets a fade run past its ends: an alpha of 1.2 becomes 1, and -0.1 becomes 0.
    /// </summary>
    public static Colour Rgb(int rgb, float a) => Colour.Hex(rgb, Maths.Clamp01(a));

    public static Colour Black(float a) => Pen.Shade(a);

    public static Colour White(float a) => Pen.Light(a);

    /// <summary>
    /// Moves each channel the share k of its way to 255. 0xFF3B3B at 0.5 gives 0xFF9D9D: 255 stays,
    /// and 59 becomes 157. Keep k from 0 to 1, or a channel leaves its eight bits and spoils its
    /// neighbours.
    /// </summary>
    public static int Whiter(int rgb, float k)
    {
        return Ch(rgb >> 16 & 255) << 16 | Ch(rgb >> 8 & 255) << 8 | Ch(rgb & 255);

        // The cast cuts off the fraction, so adding 0.5 first rounds to the nearest whole number.
        int Ch(int v) => (int)((255 - v) * (double)k + v + 0.5);
    }

    /// <summary>A light's colour where it is bright, and at its very middle.</summary>
    public static (int Tint, int Core) Hot(int rgb) => (Whiter(rgb, 0.5f), Whiter(rgb, 0.85f));

    public static Gradient UnitStops(int rgb, Falloff mode)
    {
        if (unitStops.TryGetValue((rgb, mode), out var kept))
            return kept;
        // Stored before it has its stops, which works because Stop adds them to this same object.
        var made = unitStops[(rgb, mode)] = new();
        return mode switch
        {
            Falloff.Glow => made.Stop(0, Rgb(rgb, 0.8f)).Stop(0.45f, Rgb(rgb, 0.3f)).Stop(1, Rgb(rgb, 0)),
            Falloff.Core => made.Stop(0, Colour.White).Stop(0.1f, Rgb(rgb, 0.95f)).Stop(0.35f, Rgb(rgb, 0.3f)).Stop(1, Rgb(rgb, 0)),
            Falloff.Pool => made.Stop(0, Rgb(rgb, 1)).Stop(1, Rgb(rgb, 0)),
            _ => made.Stop(0, Rgb(rgb, 0.42f)).Stop(1, Rgb(rgb, 0.14f)),
        };
    }

    static Gradient Stops(params (float Offset, string Css)[] stops) =>
        stops.Aggregate(new Gradient(), (gradient, stop) => gradient.Stop(stop.Offset, stop.Css));
}
