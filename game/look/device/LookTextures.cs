namespace Velmora.Look;

/// <summary>
/// The textures that the look draws by formula, and the noise that they are made of. They are the same on every run, so the order
/// of the throws and the grouping of the arithmetic must not change.
/// </summary>
public static partial class LookTextures
{
    const int MicroTile = 128, MicroSize = 5 * MicroTile;

    static readonly PaintedOnce<byte> WearPixels = new(WearBytes), PaintPixels = new(PaintBytes);
    [Lasts(As.Cache)] static Texture? wear, paint, micro, white, black;

    /// <summary>Red: broad blotches, green: scratches, blue: specks, alpha: finger marks and smears.</summary>
    public static Texture Wear => wear = wear.IfAlive() ?? Tiling("LookWear", WearSize, WearPixels.Take());

    /// <summary>Two fields of slopes round 0.5: broad bumps in red, brush strokes in green.</summary>
    public static Texture Paint => paint = paint.IfAlive() ?? Tiling("LookPaint", PaintSize, PaintPixels.Take());

    public static Texture Micro => micro = micro.IfAlive() ?? Tiling("LookMicro", MicroSize, MicroBytes());
    public static Texture White => white = white.IfAlive() ?? Plain("LookWhite1", 255);
    public static Texture Black => black = black.IfAlive() ?? Plain("LookBlack1", 0);

    /// <summary>What shiny things mirror. Unless a picture of it is shipped, the engine draws the room itself, and this is null.</summary>
    public static Texture? RoomEnv => Resources.Load<Texture>("Look/RoomEnvCubeUV");

    /// <summary>Gives the shaders the textures that they share.</summary>
    public static void Bind()
    {
        Shader.Globals.Set(LookIds.WearTex, Wear);
        Shader.Globals.Set(LookIds.PaintTex, Paint);
    }

    /// <summary>New dice for any number as the seed.</summary>
    public static Func<double> KitRng(double seed)
    {
        double t = seed * 2654435761;
        t += Math.Floor(t / 4294967296) * -4294967296;
        return new XorShift(double.IsFinite(t) ? (uint)t : 1).Next;
    }

    public static double JsRound(double x) => Math.Floor(x + 0.5);

    public static double Hypot(double a, double b) => Math.Sqrt(a * a + b * b);

    public static double Hash(double x, double y, double s)
    {
        uint a = unchecked((uint)(long)x * 374761393 + (uint)(long)y * 668265263 + (uint)(long)s * 1442695041);
        a = unchecked((a ^ a >> 13) * 1274126177);
        return (a ^ a >> 16) / 4294967296.0;
    }

    /// <summary>Value noise on a lattice of p by p that tiles the unit square.</summary>
    public static double VNoise(double u, double v, double p, double s)
    {
        double x = Math.Floor(u * p), y = Math.Floor(v * p), fx = u * p - x, fy = v * p - y;
        double sx = fx * fx * (3 - (fx + fx)), sy = fy * fy * (3 - (fy + fy));
        double x0 = Wrap(x, p), x1 = Wrap(x + 1, p), y0 = Wrap(y, p), y1 = Wrap(y + 1, p);
        double a = Hash(x0, y0, s), b = Hash(x1, y0, s), c = Hash(x0, y1, s), d = Hash(x1, y1, s);
        return a + (b - a) * sx + (c - a) * sy + (a - b - c + d) * sx * sy;
    }

    public static double Fbm(double u, double v, double p, int oct, double s)
    {
        double sum = 0, norm = 0, amplitude = 0.5;
        for (int i = 0; i < oct; i++, amplitude *= 0.5, p *= 2)
        {
            sum += amplitude * VNoise(u, v, p, 17 * i + s);
            norm += amplitude;
        }
        return sum / norm;
    }

    /// <summary>The tile of the micro grain: blurred noise, in whole greys from 236 to 255.</summary>
    public static float[] MicroGrey()
    {
        const int n = MicroTile;
        var dice = KitRng(7);
        float[] grey = new float[n * n], across = new float[n * n], weights = new float[n * n], blurred = new float[n * n];
        for (int i = 0; i < grey.Length; i++)
            grey[i] = (float)(Math.Floor(dice() * 20) + 236);
        double[] kernel = [.. Enumerable.Range(-4, 9).Select(i => Math.Exp(-(i * i) / 2.88))];
        double total = kernel.Aggregate((sum, k) => sum + k);
        kernel = Array.ConvertAll(kernel, k => k / total);

        for (int i = 0; i < grey.Length; i++)
        {
            across[i] = (float)Gather(i % n, l => grey[i + l]);
            weights[i] = (float)Gather(i % n, _ => 1);
        }
        // What the tile's edge cuts off the kernel is filled with the pixel's own grey.
        for (int i = 0; i < grey.Length; i++)
            blurred[i] = (float)Math.Round(Gather(i / n, l => across[i + l * n]) + (1 - Gather(i / n, l => weights[i + l * n])) * grey[i]);
        return blurred;

        double Gather(int at, Func<int, double> valueAt)
        {
            double sum = 0;
            for (int l = Math.Max(-4, -at); l <= Math.Min(4, n - 1 - at); l++)
                sum += kernel[l + 4] * valueAt(l);
            return sum;
        }
    }

    /// <summary>For whole numbers; never negative.</summary>
    static double Wrap(double k, double n) => k >= 0 && k < n ? k : (k % n + n) % n;

    static byte[] MicroBytes()
    {
        float[] grey = MicroGrey();
        byte[] bytes = new byte[MicroSize * MicroSize * 4];
        for (int i = 0; i < MicroSize * MicroSize; i++)
        {
            bytes.AsSpan(4 * i, 3).Fill((byte)grey[(MicroTile - 1 - i / MicroSize % MicroTile) * MicroTile + i % MicroTile]);
            bytes[4 * i + 3] = 255;
        }
        return bytes;
    }

    // Not anisotropic: where the wear's projection changes sides, a card would read the most texels for nothing.
    static Texture Tiling(string name, int size, byte[] pixels)
    {
        var texture = new Texture(size, size, TextureFormat.Rgba8, mips: true) { Name = name, DropsPixels = true };
        texture.Write<byte>(pixels);
        return texture;
    }

    static Texture Plain(string name, byte grey)
    {
        var texture = new Texture(1, 1, TextureFormat.Rgba8) { Name = name };
        texture.Write<byte>([grey, grey, grey, 255]);
        return texture;
    }
}
