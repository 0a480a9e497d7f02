using System.Globalization;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

// Circuit boards. A place on one is measured from its middle: x across the width, z along the length.
partial class KitMesh
{
    const string BoardGreen = "#2f7a4c";

    /// <summary>More than any real board here has; what a recipe lists beyond them is left out.</summary>
    const int MostChips = 128, MostCapacitors = 256, MostKeepOuts = 256;

    /// <summary>With more parts than this, each is plainer.</summary>
    const int ManyParts = 60;

    internal const int ChipBlack = 0x1d1f22;

    /// <summary>A rectangle by its middle: a chip, or room that is taken.</summary>
    public readonly record struct BoardArea(float X, float Z, float W, float L)
    {
        public bool Touches(BoardArea other, float gap) =>
            MathF.Abs(X - other.X) < (W + other.W) / 2 + gap && MathF.Abs(Z - other.Z) < (L + other.L) / 2 + gap;
    }

    /// <summary>An upright can; blue unless it has a colour.</summary>
    public readonly record struct Capacitor(float X, float Z, float R, float H, int? Colour)
    {
        public BoardArea Area => new(X, Z, 2 * R, 2 * R);
    }

    /// <summary>A board that lays out its own parts: the same ones for the same seed.</summary>
    public static void Board(Ctx c, Build o)
    {
        const float margin = 0.15f, gap = 0.1f;
        float w = c.F("w", 6, 0.5f, 60), l = c.F("l", 4, 0.5f, 60), t = c.F("t", 0.15f, 0.03f, 1);
        float seed = c.F("seed", 1), density = c.F("density", 1, 0, 4);
        float m = Math.Clamp(MathF.Sqrt(w * l) / 7, 0.5f, 2.2f) * (c.B("big", false) ? 1.4f : 1);
        int n = Round(density * MathF.Max(MathF.Min(w * l / 6, 26), 3));
        List<BoardArea> taken = [.. Quads(c, "keepOut", MostKeepOuts).Select(AreaOf)];
        List<BoardArea> chips = [];
        List<Capacitor> capacitors = [];
        var r = Rng(seed);
        for (int attempt = 0; attempt < 3 * n && chips.Count + capacitors.Count < n; attempt++)
        {
            float x = (r() - 0.5f) * w, z = (r() - 0.5f) * l, kind = r(), size = r();
            if (kind < 0.55f)
            {
                float cw = m * (size * 1.4f + 0.5f);
                var chip = new BoardArea(x, z, cw, r() < 0.5f ? cw : m * (r() * 1.2f + 0.4f));
                if (Take(chip))
                    chips.Add(chip);
                continue;
            }
            float radius = m * (size * 0.22f + 0.12f);
            if (!Take(new(x, z, 2 * radius, 2 * radius)))
                continue;
            float height = m * (r() * 0.5f + 0.25f);
            int? colour = r() < 0.3f ? 0x2f2f2f : r() < 0.5f ? 0x8f2c2c : null;
            capacitors.Add(new(x, z, radius, height, colour));
        }
        Pcb(c, o, w, l, t, seed, chips, capacitors);
        List<(Vector2, bool)> resistors = new BoardPicture(w, l, seed, chips, capacitors).SmallParts;
        foreach (var (at, upright) in resistors.Take(Round(density * resistors.Count)))
        {
            Vector2 size = upright ? new(0.3f, 0.5f) : new(0.5f, 0.3f);
            if (Take(new(at.X - w / 2, at.Y - l / 2, size.X, size.Y)))
                AddResistor(o, At(at.X - w / 2, t, at.Y - l / 2), upright);
        }

        bool Take(BoardArea area)
        {
            bool inside = MathF.Abs(area.X) + area.W / 2 < w / 2 - margin && MathF.Abs(area.Z) + area.L / 2 < l / 2 - margin;
            if (!inside || taken.Exists(other => other.Touches(area, gap)))
                return false;
            taken.Add(area);
            return true;
        }
    }

    /// <summary>A board whose parts the recipe lists.</summary>
    static void ListedBoard(Ctx c, Build o)
    {
        List<BoardArea> chips = [.. Quads(c, "chips", MostChips).Select(AreaOf)];
        List<Capacitor> capacitors =
        [
            .. Quads(c, "caps", MostCapacitors).Select(e => new Capacitor(Num(e[0]), Num(e[1]), Num(e[2]), Num(e[3]), ColourOf(e))),
        ];
        Pcb(c, o, c.F("w", 6, 0.5f, 60), c.F("l", 4, 0.5f, 60), c.F("t", 0.15f, 0.03f, 1), c.F("seed", 1), chips, capacitors);

        static int? ColourOf(JArray e) =>
            e.Count > 4 && e[4].Type == JTokenType.String && RecipeBuilder.ParseHex((string?)e[4], out var colour) ? Hex(colour) : null;
    }

    /// <summary>The board itself, its underside on y = 0, with solid parts on a printed slab.</summary>
    public static void Pcb(Ctx c, Build o, float w, float l, float t, float seed, List<BoardArea> chips, List<Capacitor> capacitors)
    {
        string colour = c.hasSlot && RecipeBuilder.ParseHex(c.slotHex, out _) ? c.slotHex! : c.S("color", BoardGreen);
        var slab = Box(w, t, l);
        // The edges show bare board, not the picture squeezed into a line.
        for (int i = 0; i < slab.uv.Count; i++)
            slab.uv[i] = slab.nrm[i].Y == 0 ? new(0.002f) : new(slab.uv[i].X, (slab.uv[i].Y + MathF.Max(0, slab.nrm[i].Y)) / 2);
        var print = KitMat.Tex(PcbTexture(w, l, colour, seed, chips, capacitors));
        o.Add(slab, print, At(0, t / 2, 0));
        foreach (var chip in chips)
            AddChip(o, chip, w, l, t, print);
        foreach (var can in capacitors)
            AddCapacitor(o, can, t, plain: chips.Count + capacitors.Count > ManyParts);
    }

    /// <summary>How many pins a chip has on either side, and how far apart.</summary>
    internal static (int Count, float Pitch) PinsOf(BoardArea chip)
    {
        int pins = (int)Math.Clamp(chip.L * 0.8f / 0.2f, 2, 10);
        return (pins, chip.L * 0.8f / pins);
    }

    static void AddChip(Build o, BoardArea chip, float boardW, float boardL, float t, KitMat print)
    {
        const float h = 0.16f;
        var (x, z, w, l) = chip;
        o.Add(RBoxSeg(w, h, l, 0.03f, 1), KitMat.Mat(ChipBlack, 0.45f), At(x, t + h / 2, z));
        var (pins, pitch) = PinsOf(chip);
        var pin = Box(w + 0.16f, 0.03f, 0.5f * pitch);
        for (int i = 0; i < pins; i++)
            o.Add(pin, KitMat.Metal(0xb8bcc2, 0.4f), At(x, t + 0.015f, z - 0.4f * l + pitch * (i + 0.5f)));

        // What stands on the lid is in the board's picture, under the chip.
        if (MathF.Abs(x) + w / 2 > boardW / 2 || MathF.Abs(z) + l / 2 > boardL / 2)
            return;
        var lid = KitGeo.FacePlane(Within(w, 0.03f), Within(l, 0.03f), 1);
        for (int i = 0; i < lid.uv.Count; i++)
            lid.uv[i] = new(0.5f + (x + lid.pos[i].X) / boardW, 0.75f - (z + lid.pos[i].Z) / boardL / 2);
        o.Add(lid, print, At(x, t + h + 0.002f, z));
    }

    static void AddCapacitor(Build o, Capacitor can, float t, bool plain)
    {
        int seg = plain ? 8 : 16;
        var (x, z, r, h, colour) = can;
        o.Add(Turned(seg, (0.9f * r, 0, 0), (r, 0.04f * h, 0), (r, 0.12f * h, 0), (0.93f * r, 0.17f * h, 0), (r, 0.22f * h, 0),
            (r, h, 0.14f * r), (0.8f * r, h, 0)), KitMat.Mat(colour ?? 0x2c4f8f, 0.4f, 0.2f), At(x, t, z));
        o.Add(Cyl(0.82f * r, 0.02f, "y", seg), KitMat.Metal(), At(x, t + h - 0.005f, z));
        if (plain)
            return;
        for (int i = 0; i < 2; i++)
            o.Add(Box(1.2f * r, 0.01f, 0.06f * r), KitMat.Mat(ChipBlack, 0.45f),
                At(x, t + h + 0.004f, z, 0, MathF.PI / 4 + i * MathF.PI / 2));
        o.Add(Block(0.04f * r, 0.66f * h, 0.5f * r), KitMat.Mat(0xe9e3d3, 0.45f), At(x - 0.97f * r, t + 0.58f * h, z));
    }

    static void AddResistor(Build o, Matrix4x4 at, bool upright)
    {
        if (upright)
            at = KitGeo.RotY(MathF.PI / 2) * at;
        o.Add(Block(0.4f, 0.1f, 0.18f), KitMat.Metal(0xb8bcc2, 0.4f), At(0, 0.05f, 0) * at);
        o.Add(Block(0.26f, 0.11f, 0.19f), KitMat.Mat(upright ? ChipBlack : 0xb98a56, 0.45f), At(0, 0.055f, 0) * at);
    }

    /// <summary>The picture on a board, shared by all boards that are printed alike.</summary>
    public static Texture PcbTexture(float bw, float bl, string colour, float seed, List<BoardArea> chips, List<Capacitor> capacitors)
    {
        string chipKey = string.Join(';', chips.Select(chip => Numbers(chip.X, chip.Z, chip.W, chip.L)));
        string capacitorKey = string.Join(';', capacitors.Select(can => Numbers(can.X, can.Z, can.R)));
        string key = string.Create(CultureInfo.InvariantCulture, $"{bw:0.###}|{bl:0.###}|{colour}|{seed}|{chipKey}|{capacitorKey}");
        return boards.Get(key, () =>
        {
            if (!RecipeBuilder.ParseHex(colour, out var board))
                board = Colour.Parse(BoardGreen);
            return new BoardPicture(bw, bl, seed, chips, capacitors).Paint(board);
        });

        static string Numbers(params float[] values) =>
            string.Join(',', values.Select(value => value.ToString("0.####", CultureInfo.InvariantCulture)));
    }

    /// <summary>The direction to the left of the way from a to b, where y grows downwards.</summary>
    public static Vector2 PcbNormal(Vector2 a, Vector2 b)
    {
        var way = b - a;
        float length = way.Length();
        return new Vector2(-way.Y, way.X) / (length > 0 ? length : 1);
    }

    /// <summary>The entries of at least four elements.</summary>
    static IEnumerable<JArray> Quads(Ctx c, string k, int most) => (c.A(k) ?? []).OfType<JArray>().Where(e => e.Count >= 4).Take(most);

    static BoardArea AreaOf(JArray e) => new(Num(e[0]), Num(e[1]), Num(e[2]), Num(e[3]));
}
