using System.Globalization;

namespace Velmora.Bench;

// The palette: nine built-in paints, those that the player owns, and last the job's own colour. Also the words for sides and parts.
public sealed partial class Styling
{
    /// <summary>One paint of the palette; <c>hex</c> is 0xRRGGBB, <c>baseIx</c> the built-in colour that it counts as.</summary>
    public sealed record Paint(int hex, string css, string name, int baseIx)
    {
        public Vector4 fx;
        public string? vi;
    }

    public static readonly Paint[] BasePaints =
    [
        .. CardArt.PotColours.Zip(
            [
                "cherry red", "sky blue", "sunny yellow", "mint green", "grape purple", "tangerine", "bubblegum pink", "midnight black",
                "milk white",
            ],
            (css, name) => (css, name)).Select((pot, i) => new Paint(Convert.ToInt32(pot.css[1..], 16), pot.css, pot.name, i)),
    ];

    /// <summary>The sky blue pot had this colour once, and levels that were made then still ask for it.</summary>
    const int FormerSkyBlue = 0x3B82F6;

    static Paint[] palette = BasePaints;
    static Paint[]? jobPalette;

    /// <summary>How many paints the save listed when the palette was last made.</summary>
    static int paletteFrom;

    /// <summary>The palette that this job's indices count in.</summary>
    Paint[] numbered = BasePaints;

    /// <summary>It never shrinks while the game runs.</summary>
    public static Paint[] PAINTS
    {
        get
        {
            if (Save.Data.paints.Count > paletteFrom)
                TakeOwnedPaints();
            return JobPaint == null ? palette : jobPalette ??= [.. palette, JobPaint];
        }
    }

    /// <summary>A colour of the job's plan that is neither built in nor owned.</summary>
    public static Paint? JobPaint
    {
        get;
        set => (field, jobPalette) = (value, null);
    }

    /// <summary>The palette's colours, no two alike: a coat tells its paints apart by them.</summary>
    public static int[] CoatHexes()
    {
        HashSet<int> used = [];
        return Array.ConvertAll(PAINTS, paint =>
        {
            var (id, blue) = (paint.hex, paint.hex & 255);
            for (int tries = 1; !used.Add(id) && tries <= 40; tries++)
                id = paint.hex - blue + Math.Clamp(blue + (blue >= 128 ? -2 : 2) * tries, 0, 255);
            return id;
        });
    }

    public static Vector4[] CoatFx() => Array.ConvertAll(PAINTS, paint => paint.fx);

    /// <summary>-1 for what is no colour.</summary>
    public static int HexOf(string? css) =>
        uint.TryParse(css?.TrimStart('#'), NumberStyles.AllowHexSpecifier, null, out uint hex) && hex <= 0xFFFFFF ? (int)hex : -1;

    /// <summary>A side's word, for use inside another text.</summary>
    public static string FaceWord(string? f) => f switch
    {
        "+y" => Lang.Word("Paint/Back", "back"),
        "-y" => Lang.Word("Paint/Front", "front"),
        "+x" => Lang.Word("Paint/Right_Side", "right side"),
        "-x" => Lang.Word("Paint/Left_Side", "left side"),
        "+z" => Lang.Word("Paint/Bottom_Edge", "bottom edge"),
        _ => Lang.Word("Paint/Top_Edge", "top edge"),
    };

    public static List<string> OwnedPacks() => Cosmetics.OwnedPacks();

    public string? JobFace(Part? p) => level.data.game?.paint?.Find(wish => wish.part == p?.Id)?.face;

    public string WantColourName() => PaintWords.ColourWord(paintWantIx);

    public string PaintName(Part p) => Lang.Part(level.data.AssetKey, p.def.nameVi, p.def.name, NameCase.FirstLower, NameCase.FirstLower);

    /// <summary>All that takes the part's paint: two parts by their names, more of them by that of the device.</summary>
    string PaintedName(Part p) => SharesPaint(p) switch
    {
        [] => PaintName(p),
        [var other] => Lang.Word("Paint/This_And_That", "{[p0]} and {[p1]}", PaintName(p), PaintName(other)),
        _ => JobInfo.TicketWords(level.data.key) is { } device
            ? Lang.Part(level.data.AssetKey, device.vi, device.en, NameCase.FirstLower, NameCase.FirstLower) : PaintName(p),
    };

    /// <summary>What takes the part's paint besides it.</summary>
    List<Part> SharesPaint(Part p) => [.. (level.plan?.paintMore ?? []).Select(PartNamed).OfType<Part>().Where(other => other != p)];

    /// <summary>A paint that is bought comes in before the job's own, so every index follows its paint.</summary>
    public void PaintsChanged()
    {
        var (before, now) = (numbered, PAINTS);
        if (before == now)
            return;
        numbered = now;
        (paintWantIx, paintPick) = (PlaceNow(paintWantIx), PlaceNow(paintPick));
        foreach (var coat in level.parts.Select(part => part.style.coat).OfType<PaintCoat>())
        {
            coat.SetColors(CoatHexes());
            coat.penFx = CoatFx();
            coat.Renumber(PlaceNow);
        }
        level.Memory.NoteChange();
        if (styleTab == PaintTab)
            ShowStylePanel();

        int PlaceNow(int place) => Array.IndexOf(now, before.ElementAtOrDefault(place));
    }

    static void TakeOwnedPaints()
    {
        var owned = Cosmetics.OwnedPaints().Select(sold => new Paint(sold.Hex24, sold.css, sold.en, sold.baseIx) { fx = sold.FxVector });
        (palette, paletteFrom, jobPalette) = ([.. palette.Union(owned)], Save.Data.paints.Count, null);
    }

    static int PlaceOfColour(int hex) =>
        hex == FormerSkyBlue ? BasePaints[1].baseIx : Array.FindIndex(PAINTS, paint => paint.hex == hex);

    /// <summary>The plan's colour holds. Without one, about every third job asks for one of the player's own paints.</summary>
    int WantedPaint(PaintRequest wish)
    {
        if (level.plan is { paintColor: { Length: > 0 } css } plan)
        {
            var (hex, names) = (HexOf(css), plan.paintName ?? []);
            if (hex >= 0 && PlaceOfColour(hex) < 0)
                JobPaint = new Paint(hex, $"#{hex:x6}", names.ElementAtOrDefault(1) ?? css, -1) { vi = names.FirstOrDefault() ?? css };
            return PlaceOfColour(hex);
        }
        uint extra = (uint)(PAINTS.Length - BasePaints.Length);
        uint roll = ((uint)level.index * 2654435761) ^ (extra * 40503);
        return extra > 0 && roll % 100 <= 32 ? BasePaints.Length + (int)(roll / 100 % extra) : PlaceOfColour(HexOf(wish.color));
    }
}
