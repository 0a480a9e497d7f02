using System.Globalization;

namespace Velmora.Device;

// How everything in a recipe reads rotations, colours and surfaces.
public static partial class RecipeBuilder
{
    /// <summary>0.6 of one step in 255.</summary>
    const float ColourTolerance = 0.0023529413f;

    public static readonly IReadOnlyDictionary<string, (float rough, float metal)> Presets = new Dictionary<string, (float, float)>
    {
        ["plastic"] = (0.45f, 0),
        ["mat"] = (0.55f, 0),
        ["glossy"] = (0.32f, 0),
        ["rubber"] = (0.85f, 0),
        ["metal"] = (0.3f, 0.85f),
        ["alu"] = (0.38f, 0.9f),
        ["chrome"] = (0.12f, 1),
        ["copper"] = (0.32f, 0.9f),
        ["glass"] = (0.02f, 0),
    };

    /// <summary>
    /// The right-handed quaternion x, y, z, w of up to three angles in radians: about x, then the turned y, then the turned z.
    /// </summary>
    public static double[] ThreeQuat(float[]? rot)
    {
        (double, double) Half(int axis) => Math.SinCos((rot?.ElementAtOrDefault(axis) ?? 0) / 2.0);
        (double sx, double cx) = Half(0);
        (double sy, double cy) = Half(1);
        (double sz, double cz) = Half(2);
        return [sx * cy * cz + cx * sy * sz, cx * sy * cz - sx * cy * sz, cx * cy * sz + sx * sy * cz, cx * cy * cz - sx * sy * sz];
    }

    /// <summary><see cref="ThreeQuat"/> in engine space.</summary>
    public static Quaternion Euler(float[]? rot)
    {
        double[] q = ThreeQuat(rot);
        return Maths.Mirror(new Quaternion((float)q[0], (float)q[1], (float)q[2], (float)q[3]));
    }

    /// <summary>Reads exactly "#rrggbb"; anything else leaves white.</summary>
    public static bool ParseHex(string? hex, out Colour c)
    {
        c = Colour.White;
        if (hex is not ['#', _, _, _, _, _, _])
            return false;
        if (!int.TryParse(hex.AsSpan(1), NumberStyles.AllowHexSpecifier, null, out int rgb))
            return false;
        c = Colour.Hex(rgb);
        return true;
    }

    public static string Hex(Colour srgb) => srgb.WithAlpha(1).ToString().ToLowerInvariant();

    /// <summary>Alpha is not compared.</summary>
    public static bool SameColour(Colour a, Colour b) =>
        Math.Abs(a.R - b.R) <= ColourTolerance && Math.Abs(a.G - b.G) <= ColourTolerance && Math.Abs(a.B - b.B) <= ColourTolerance;
}
