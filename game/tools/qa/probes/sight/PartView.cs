using System.Runtime.InteropServices;

namespace Velmora.Tools;

/// <summary>A part from one side, dirty and clean, and what a person would notice between the two.</summary>
public sealed class PartView
{
    /// <summary>Pixels a side. Each is a unit of the stage, about two minutes of arc for whoever holds a phone.</summary>
    public const int Side = 480;

    /// <summary>How far two colours must lie apart, in steps of CIE 94, for an eye that isn't told where to look.</summary>
    public const float Noticed = 6;

    /// <summary>
    /// How much a patch must be off, added up over its pixels: a faint one must be nine pixels across to be noticed, a dark one four.
    /// </summary>
    public const float LeastOfPatch = 500;

    /// <summary>How far to each side an eye blends such small pixels.</summary>
    const int Blend = 1;

    /// <summary>How far round a pixel edges, glints and patterns draw the eye off a stain; a spread in lightness that hides half of it.</summary>
    const int Surroundings = 5;
    const float Hiding = 8;

    /// <summary>An even film shows only half as much as a stain: there is nothing clean within this reach to tell it from.</summary>
    const int Film = 30;

    static readonly float[] Light = [.. Enumerable.Range(0, 256).Select(level => Colour.ToLinear(level / 255f))];

    readonly Texture dirty, clean;
    readonly Func<Vector2, Vector2> onStage;
    readonly float[] off = new float[Side * Side];

    /// <param name="onStage">Where a pixel, counted from the bottom left, lies on the stage.</param>
    public PartView(Texture dirty, Texture clean, Func<Vector2, Vector2> onStage)
    {
        (this.dirty, this.clean, this.onStage) = (dirty, clean, onStage);
        Compare();
        FindPatches();
    }

    /// <summary>What looks dirty, the most striking first.</summary>
    public List<Patch> Patches { get; } = [];

    /// <summary>How many pixels look dirty.</summary>
    public int Area => Patches.Sum(patch => patch.Pixels.Count);

    /// <summary>How much of what is dirty looks it.</summary>
    public float ShareNoticed => Area / MathF.Max(1, off.Count(pixel => pixel > 0));

    /// <summary>The weight of the most striking patch.</summary>
    public float WorstBlot => Patches.Count > 0 ? Patches[0].Weight : 0;

    /// <summary>How far a pixel is off.</summary>
    public float Off(int pixel) => off[pixel];

    /// <summary>Side by side: as it is, clean, and the difference, in which what is noticed is red.</summary>
    public Texture Sheet()
    {
        var sheet = new Texture(3 * Side, Side);
        Pictures.Lay(dirty, sheet, 0, 0);
        Pictures.Lay(clean, sheet, Side, 0);
        var map = new Texture(Side, Side);
        var pixels = MemoryMarshal.Cast<byte, Colour32>(map.Edit());
        for (int i = 0; i < off.Length; i++)
            pixels[i] = Grey(off[i]);
        foreach (int pixel in Patches.SelectMany(patch => patch.Pixels))
            pixels[pixel] = new Colour32(255, Grey(off[pixel]).G, 0, 255);
        Pictures.Lay(map, sheet, 2 * Side, 0);
        return sheet;

        static Colour32 Grey(float off)
        {
            byte level = (byte)Maths.Clamp(off * 8, 0, 255);
            return new Colour32(level, level, level, 255);
        }
    }

    void Compare()
    {
        var was = MemoryMarshal.Cast<byte, Colour32>(dirty.Pixels);
        var now = MemoryMarshal.Cast<byte, Colour32>(clean.Pixels);
        var (change, colours, bustle) = (new Vector3[off.Length], new Vector3[off.Length], new Vector3[off.Length]);
        for (int i = 0; i < off.Length; i++)
        {
            var colour = colours[i] = Lab(now[i]);
            change[i] = was[i] == now[i] ? Vector3.Zero : Lab(was[i]) - colour;
            bustle[i] = new Vector3(colour.X, colour.X * colour.X, 0);
        }
        Blur(change, Blend);
        Blur(bustle, Surroundings);
        Vector3[] film = [.. change];
        Blur(film, Film);
        for (int i = 0; i < off.Length; i++)
        {
            if (change[i] == Vector3.Zero)
                continue;
            float spread = MathF.Sqrt(MathF.Max(0, bustle[i].Y - bustle[i].X * bustle[i].X));
            off[i] = Distance(colours[i], change[i] - film[i] / 2) / (1 + spread / Hiding);
        }
    }

    /// <summary>An eye is less exact about strong colours than about greys.</summary>
    static float Distance(Vector3 colour, Vector3 change)
    {
        var (hue, off) = (new Vector2(colour.Y, colour.Z), new Vector2(change.Y, change.Z));
        float strength = hue.Length();
        float stronger = strength > 0 ? Vector2.Dot(off, hue) / strength : off.Length();
        float turned = MathF.Sqrt(MathF.Max(0, off.LengthSquared() - stronger * stronger));
        return new Vector3(change.X, stronger / (1 + 0.045f * strength), turned / (1 + 0.015f * strength)).Length();
    }

    /// <summary>Gives each pixel the mean of the square that reaches so far to each side.</summary>
    static void Blur(Vector3[] picture, int reach)
    {
        var line = new Vector3[Side + 2 * reach + 1];
        foreach (var (step, next) in ((int, int)[])[(1, Side), (Side, 1)])
        {
            for (int row = 0; row < Side; row++)
            {
                for (int i = 0; i < line.Length - 1; i++)
                    line[i + 1] = line[i] + picture[row * next + Math.Clamp(i - reach, 0, Side - 1) * step];
                for (int i = 0; i < Side; i++)
                    picture[row * next + i * step] = (line[i + 2 * reach + 1] - line[i]) / (2 * reach + 1);
            }
        }
    }

    static Vector3 Lab(Colour32 colour)
    {
        var (r, g, b) = (Light[colour.R], Light[colour.G], Light[colour.B]);
        float x = Root((0.4124f * r + 0.3576f * g + 0.1805f * b) / 0.9505f);
        float y = Root(0.2126f * r + 0.7152f * g + 0.0722f * b);
        float z = Root((0.0193f * r + 0.1192f * g + 0.9505f * b) / 1.089f);
        return new Vector3(116 * y - 16, 500 * (x - y), 200 * (y - z));

        static float Root(float light) => light > 0.008856f ? MathF.Cbrt(light) : 7.787f * light + 16 / 116f;
    }

    void FindPatches()
    {
        bool[] met = new bool[off.Length];
        for (int start = 0; start < off.Length; start++)
        {
            if (met[start] || off[start] < Noticed)
                continue;
            List<int> pixels = [];
            Reach(start);
            for (int next = 0; next < pixels.Count; next++)
            {
                var (x, y) = (pixels[next] % Side, pixels[next] / Side);
                if (x > 0)
                    Reach(pixels[next] - 1);
                if (x < Side - 1)
                    Reach(pixels[next] + 1);
                if (y > 0)
                    Reach(pixels[next] - Side);
                if (y < Side - 1)
                    Reach(pixels[next] + Side);
            }
            if (pixels.Sum(pixel => off[pixel]) is >= LeastOfPatch and var weight)
                Patches.Add(new Patch(this, pixels, weight));

            void Reach(int pixel)
            {
                if (met[pixel] || off[pixel] < Noticed)
                    return;
                met[pixel] = true;
                pixels.Add(pixel);
            }
        }
        Patches.Sort((one, other) => other.Weight.CompareTo(one.Weight));
    }

    /// <summary>Pixels side by side that look dirty.</summary>
    /// <param name="Weight">How far they are off, added up.</param>
    public sealed record Patch(PartView View, List<int> Pixels, float Weight)
    {
        /// <summary>Stage points all over it.</summary>
        public List<Vector2> Spots()
        {
            const int Every = 4;
            var spots = Pixels.FindAll(pixel => pixel % Side % Every == 0 && pixel / Side % Every == 0);
            return (spots.Count > 0 ? spots : Pixels)
                .ConvertAll(pixel => View.onStage(new Vector2(pixel % Side + 0.5f, pixel / Side + 0.5f)));
        }
    }
}
