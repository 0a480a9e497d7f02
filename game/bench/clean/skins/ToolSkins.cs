/*
 * Holds the table of tool skins, finds them by id or by plain tool, and judges where they may be
 * used. The emitters in All are built through E, which applies FxBudget while the table is made,
 * so readers get amounts already cut. Fits only asks whether a skin replaces a plain tool, and
 * SkinnedTools relies on it before taking a skin from a plan. Unfit is a separate check: it splits
 * a part's name into words, matches them against the patterns below and returns a reason in
 * Vietnamese, or null, without looking at the tool.
 */
using System.Text.RegularExpressions;
using static Velmora.Bench.SkinFrom;
using static Velmora.Bench.SkinShape;

namespace Velmora.Bench;

/// <summary>The table of tool skins, and the rules for what each may be used on.</summary>
public static partial class ToolSkins
{
    /// <summary>The share of the particles written below that is thrown.</summary>
    public const float FxBudget = 0.5f;

    /// <summary>
    /// Its opacity comes from the a0 given to E, which replaces the alpha of the parsed colour.
    /// </summary>
    const string White = "#FFFFFF";

    /// <summary>
    /// The table also uses "runoff", which has no picture here: ToolSkinFx.Mat draws it with
    /// "mist", but in a material of its own with a gain of 1 instead of 1.8.
    /// </summary>
    public static readonly string[] Sprites = ["blob", "cloud", "drop", "flare", "mist", "spark", "foamlump", "star"];

    /// <summary>
    /// Ids must be unique, or building byId throws. The motion and mode strings steer code
    /// elsewhere: SkinnedTools treats the motions "air" and "spray" as blowing, and the modes
    /// "grind", "polish", "dwell" and "steam" have cases there. In E, the values after the SkinFrom
    /// are hex1, burst and every: the sandblower's null, 6, 0.34f with rate 0 means one colour and
    /// 6 * 0.5 = 3 particles every 0.34 s.
    /// </summary>
    public static readonly ToolSkin[] All =
    [
        new("vs2steam", "Máy xịt hơi nước", "Steam cleaner", ["sponge", "spray"], "brush", "steam")
        {
            // The wet flag does two jobs: SkinTick wets the dirt, and Unfit refuses the skin for
            // electronics. After the budget, the nozzle's cloud comes at 40 a second with at most
            // 80 alive. The two Hit emitters throw nothing while the tool is off the part.
            rk = 1.25f, size = 2, setupRot = new(-25, 11, 0), icon = "♨️", loop = "steamloop", loudness = 0.6f, pitchRise = 0.06f,
            wet = true,
            fx =
            [
                E("cloud", 0.25f, 0.45f, 0.5f, 1.1f, 2.5f, 3.5f, White, 0.5f, 80, 160, -0.1f, Cone, Nozzle, grow: true, spread: 8),
                E("cloud", 0.6f, 1.1f, 0.6f, 1.2f, 0.7f, 1.4f, White, 0.55f, 80, 160, -0.25f, Fan, Hit),
                E("runoff", 0.5f, 0.9f, 0.04f, 0.07f, 0.3f, 0.8f, White, 0.7f, 24, 50, 2, Box, Hit, tint: 0.75f),
            ],
        },
        new("washgun", "Súng nước", "Water gun", ["spray", "sponge"], "spray", "jet")
        {
            sk = 1.3f, size = 2.1f, setupRot = new(0, -176, 0), aimed = true, icon = "💦", loop = "water", loudness = 1, wet = true,
            fx =
            [
                E("mist", 0.3f, 0.3f, 0.45f, 0.8f, 31, 31, White, 1, 900, 320, 0, Cone, Nozzle, grow: true, spread: 0.3f),
                E("cloud", 0.6f, 0.6f, 0.3f, 0.9f, 31, 31, White, 0.1f, 120, 160, -0.3f, Cone, Nozzle, grow: true, spread: 1),
                E("flare", 0.08f, 0.14f, 0.9f, 1.4f, 0, 0, "#F2FAFF", 0.85f, 24, 60, 0, Sphere, Hit),
                E("cloud", 0.6f, 0.9f, 0.6f, 1.3f, 0.5f, 1, White, 0.18f, 14, 60, -0.3f, Hemisphere, Hit),
                E("runoff", 0.5f, 0.9f, 0.05f, 0.09f, 0.4f, 1, White, 0.75f, 40, 80, 2.2f, Box, Hit, tint: 0.75f),
            ],
        },
        new("washduster", "Chổi phủi bụi (lông gà)", "Feather duster", ["brush"], "brush", "flick")
        {
            sk = 1.3f, size = 1.6f, face = new(0.55f, 1.9f), icon = "🪶", takes = "duster", takeGap = 0.18f,
            fx =
            [
                E("cloud", 0.25f, 1, 2, 3, 0.1f, 1, "#D8B875", 0.1f, 20, 25, -0.3f, Hemisphere, Hit),
                E("cloud", 1.2f, 2, 1.4f, 2.6f, 0.5f, 1.4f, "#D2CABA", 0.38f, 22, 120, -0.15f, Hemisphere, Hit),
                E("blob", 1.6f, 2.6f, 0.08f, 0.16f, 0.6f, 1.6f, "#E6E1D6", 0.95f, 10, 60, 0.12f, Hemisphere, Hit),
            ],
        },
        new("microfiber", "Khăn sợi nhỏ", "Microfibre cloth", ["sponge"], "sponge", "circle")
        {
            rk = 1.15f, face = new(1.4f, 1), icon = "🧻", gameSfx = "sponge",
        },
        new("washgrinder", "Máy mài", "Angle grinder", ["wire"], "vacuum", "grind")
        {
            sk = 1.1f, size = 1.6f, setupRot = new(62, -39, 0), face = new(1.1f, 0.9f), icon = "⚙️", loop = "grinder", loudness = 0.9f,
            pitchRise = 0.2f, hot = true,
            fx =
            [
                E("flare", 0.1f, 0.1f, 3, 3, 0, 0, "#FF8A20", 1, 0, 1000, 0, Sphere, Hit, burst: 2, every: 0.06f),
                E("flare", 0.1f, 0.1f, 0.5f, 0.8f, 0, 0, "#FFE08A", 1, 0, 1000, 0, Sphere, Hit, burst: 2, every: 0.04f),
                E("spark", 0.6f, 1.2f, 0.14f, 0.28f, 3, 6, "#FF5B00", 1, 520, 3000, 2.2f, Cone, Hit, "#FFD24A", spread: 40),
                E("spark", 0.4f, 0.8f, 0.08f, 0.13f, 2, 4, "#FF8038", 1, 1000, 1500, 1.5f, Cone, Hit, "#FFF0B0", spread: 60),
                E("cloud", 0.8f, 1.5f, 0.8f, 1.6f, 0.4f, 0.9f, "#8A8580", 0.22f, 14, 120, -0.25f, Hemisphere, Hit),
                E("blob", 0.5f, 1, 0.05f, 0.11f, 2, 4, White, 1, 40, 150, 3, Hemisphere, Hit, tint: 0.85f),
            ],
        },
        new("washfoam", "Súng phun bọt", "Foam gun", ["sponge", "spray"], "spray", "jet")
        {
            rk = 1.2f, sk = 1.1f, size = 1.25f, face = new(1.2f, 1.2f), aimed = true, loop = "foam", loudness = 0.7f, wet = true,
            fx =
            [
                E("foamlump", 0.6f, 0.6f, 0.3f, 0.75f, 1, 1, "#FFE7D3", 1, 90, 140, 0, Cone, Nozzle, grow: true, spread: 2),
                E("foamlump", 0.25f, 0.5f, 0.35f, 0.7f, 0.2f, 0.6f, "#FFE7D3", 1, 40, 120, 0, Hemisphere, Hit),
                Runoff(),
            ],
        },
        new("washpolisher", "Máy đánh bóng", "Polisher", ["sponge", "wire"], "vacuum", "polish")
        {
            rk = 1.1f, sk = 0.9f, size = 1.15f, setupRot = new(33, 11, 0), loop = "polisher", loudness = 0.75f, pitchRise = 0.22f,
            fx =
            [
                E("star", 1, 2, 0.6f, 0.8f, 0, 1, White, 1, 7, 1000, 0, Cone, Hit, spread: 40),
                E("cloud", 0.3f, 0.6f, 0.3f, 0.6f, 2.5f, 4, White, 0.25f, 30, 150, -0.05f, Cone, Hit, spread: 88),
                E("spark", 0.3f, 0.6f, 0.03f, 0.06f, 3, 5, White, 0.95f, 70, 200, 1, Cone, Hit, "#F4EEDF", spread: 88),
            ],
        },
        new("vs2wiper", "Gạt nước kính", "Window wiper", ["sponge"], "scraper", "swipe")
        {
            rk = 1.35f, sk = 1.2f, size = 1.2f, face = new(1.9f, 0.3f), takes = "squeak", takeGap = 0.25f, wet = true, fx = [Runoff()],
        },
        new("squeegee", "Gạt cao su", "Squeegee", ["sponge"], "scraper", "swipe")
        {
            yaw = 180, face = new(1.8f, 0.22f), gameSfx = "scrape", wet = true, fx = [Runoff()],
        },
        new("vs2lint", "Cây lăn bụi", "Lint roller", ["brush", "sponge"], "scraper", "roll")
        {
            rk = 1.2f, size = 1.2f, face = new(1.6f, 0.6f), takes = "crackle", takeGap = 0.2f,
        },
        new("vs2laser", "Súng laser tẩy gỉ", "Rust laser", ["wire"], "air", "laser")
        {
            rk = 1.1f, sk = 1.6f, setupSize = 1.7f, face = new(0.5f, 0.5f), aimed = true, loop = "laserloop", loudness = 0.6f, hot = true,
            fx =
            [
                E("mist", 0.12f, 0.12f, 0.12f, 0.18f, 31, 31, "#FF3020", 1, 600, 220, 0, Cone, Nozzle, grow: true, spread: 0.05f),
                E("flare", 0.06f, 0.1f, 1.2f, 1.6f, 0, 0, "#FFD0B0", 1, 0, 400, 0, Sphere, Hit, burst: 2, every: 0.05f),
                E("spark", 0.3f, 0.7f, 0.08f, 0.14f, 2, 4, "#FF7020", 1, 300, 800, 1.5f, Cone, Hit, "#FFE090", spread: 70),
                E("cloud", 0.8f, 1.4f, 0.6f, 1.2f, 0.4f, 0.8f, "#8A8580", 0.22f, 12, 80, -0.25f, Hemisphere, Hit),
            ],
        },
        new("tweezers", "Nhíp gắp", "Tweezers", ["vacuum"], "vacuum", "pick")
        {
            rk = 0.8f, sk = 2, yaw = 210, face = new(0.4f, 0.3f), gameSfx = "brush",
        },
        new("metalpolish", "Kem đánh bóng kim loại", "Metal polish", ["wire"], "sponge", "circle")
        {
            face = new(1.2f, 1.2f), gameSfx = "sponge",
        },
        new("heatgun", "Máy thổi nhiệt", "Heat gun", ["scraper"], "air", "dwell")
        {
            rk = 1.5f, sk = 0.9f, yaw = 90, face = new(1.2f, 1.2f), gameSfx = "air",
            fx = [E("cloud", 0.4f, 0.8f, 0.5f, 1, 0.5f, 1.2f, "#FFB070", 0.16f, 20, 60, -0.4f, Hemisphere, Hit)],
        },
        new("docpad", "Túi bột làm sạch giấy", "Document pad", ["brush"], "sponge", "dab")
        {
            rk = 1.3f, sk = 1.2f, face = new(1.4f, 1), gameSfx = "sponge",
        },
        new("spatula", "Dao bay cạy bùn", "Mud spatula", ["sponge", "brush", "scraper"], "scraper", "pry")
        {
            model = "mudspatula", face = new(1.5f, 0.3f), gameSfx = "scrape",
        },
        new("crustscraper", "Dao cạo cặn cháy", "Crust scraper", ["spray"], "scraper", "pry")
        {
            sk = 1.1f, yaw = 180, face = new(1.5f, 0.3f), gameSfx = "scrape",
        },
        new("sandblower", "Bóng thổi cát", "Bulb blower", ["air", "brush"], "air", "puff")
        {
            rk = 1.2f, sk = 1.3f, yaw = 180, face = new(0.45f, 1.6f),
            fx = [E("cloud", 0.4f, 0.8f, 0.8f, 1.6f, 3, 6, White, 0.8f, 0, 120, -0.1f, Hemisphere, Hit, null, 6, 0.34f, tint: 0.7f)],
        },
    ];

    /// <summary>
    /// Must stay below All, since static fields are initialised in the order of the text and this
    /// one reads All. Ids are matched with their case: "WashGun" finds nothing.
    /// </summary>
    static readonly Dictionary<string, ToolSkin> byId = All.ToDictionary(skin => skin.id);

    /// <summary>The skin to try out on every part that it fits.</summary>
    public static string? TestSkin => Switches.Value("-toolskin");

    /// <summary>
    /// The \b on both sides asks for whole words: "LED strip" matches, "ledge" does not. A match
    /// forbids, so a word missing here lets a skin through.
    /// </summary>
    [GeneratedRegex(@"\b(board|pcb|logic|mainboard|module|controller|batter(y|ies)|cells?|screen|display|lcd|oled|monitor|speakers?|buzzer"
        + @"|mic|microphone|sensors?|psu|power|supply|charger|keypad|keyboard|keys|membrane|buttons|leds?)\b", RegexOptions.IgnoreCase)]
    private static partial Regex Elec { get; }

    /// <summary>
    /// Works the other way round from Elec: the wipers need a match, so a word missing here forbids
    /// them.
    /// </summary>
    [GeneratedRegex(@"\b(lens|glass|window|dome|visor|canopy|jar|jug|porthole|capsule|mirror|windscreen|windshield|bowl|globe|cloche"
        + @"|clear)\b", RegexOptions.IgnoreCase)]
    private static partial Regex Glass { get; }

    /// <summary>
    /// A match allows the lint roller. Soft shares many of these words but forbids the water and
    /// foam guns, so a new word may have to go into both lists: "strap" is in each, with opposite
    /// effect.
    /// </summary>
    [GeneratedRegex(@"\b(fabric|cloth|felt|cushions?|pads?|plush|fur|velvet|seats?|straps?|foam|curtain|carpet|rug|mat|sofa|pillow|liner"
        + @"|bag|pouch|leather)\b", RegexOptions.IgnoreCase)]
    private static partial Regex Fabric { get; }

    /// <summary>
    /// The document pad needs a match. As whole words count, "paper tray" passes and "wallpaper"
    /// does not.
    /// </summary>
    [GeneratedRegex(@"\b(paper|card|cards|book|letter|ticket|photo|map|label|manual|envelope|page|poster)\b", RegexOptions.IgnoreCase)]
    private static partial Regex Paper { get; }

    /// <summary>
    /// Stops only "washgun" and "washfoam"; the other wet skins are not tested against it.
    /// </summary>
    [GeneratedRegex(@"\b(wood|wooden|fabric|cloth|felt|leather|paper|card|book|letter|strap|cushion|pad|plush|fur|velvet)\b",
        RegexOptions.IgnoreCase)]
    private static partial Regex Soft { get; }

    /// <summary>
    /// Depends on case, unlike the patterns above: with IgnoreCase any two letters would match and
    /// words would fall apart. "glassDome" becomes "glass Dome", while a run of capitals such as in
    /// "LCDPanel" stays whole.
    /// </summary>
    [GeneratedRegex("([a-z])([A-Z])")]
    private static partial Regex CamelHump { get; }

    public static ToolSkin? Get(string? id) => id == null ? null : byId.GetValueOrDefault(id);

    /// <summary>
    /// Comparing with true turns the null of an unknown skin into false; a null tool is false as
    /// well, through Replaces.
    /// </summary>
    public static bool Fits(string? tool, string? skin) => Get(skin)?.Replaces(tool) == true;

    /// <summary>
    /// Evaluated as it is read, in the order of the table; a null tool yields nothing.
    /// </summary>
    public static IEnumerable<ToolSkin> For(string? tool) => All.Where(skin => skin.Replaces(tool));

    /// <summary>For those who write plans: why a skin must not be used on a part of that name; null when it may.</summary>
    public static string? Unfit(string? skin, string? partName)
    {
        if (Get(skin) is not { } found)
            return "không có trong game";
        // An underscore counts as a letter for \b, so "battery_cover" would not match Elec until
        // it is split. "frontGlass_2" becomes "front Glass 2". A null name has no words: the skins
        // that need a match are then refused.
        string words = CamelHump.Replace((partName ?? "").Replace('_', ' '), "$1 $2");
        // Comes before the rules for single skins, so its reason wins: the wet "vs2wiper" is
        // refused on a "glass screen" for the word "screen", although Glass matches. The three
        // named skins are not wet and are listed for that reason.
        if ((found.wet || skin is "washpolisher" or "heatgun" or "spatula") && Elec.IsMatch(words))
            return "không dùng cho đồ điện tử (luật 4.18, 4.20)";
        // Each guard covers both ids before it, and a skin whose guard fails drops to the last
        // case, null. "vs2lint" on "seatCushion" gives null, as "seat" is in Fabric; on "lid" it
        // gives the refusal.
        return skin switch
        {
            "washgun" or "washfoam" when Soft.IsMatch(words) => "súng nước/bọt không dùng cho gỗ, vải, da, giấy",
            "vs2wiper" or "squeegee" when !Glass.IsMatch(words) => "chỉ dùng cho kính",
            "vs2lint" when !Fabric.IsMatch(words) => "chỉ dùng cho vải, nệm",
            "docpad" when !Paper.IsMatch(words) => "chỉ dùng cho giấy, thẻ",
            _ => null,
        };
    }

    /// <summary>An emitter, cut down to the budget. With a <paramref name="tint"/> it has the dirt's colour times that.</summary>
    public static ToolSkinEmit E(string tex, float life0, float life1, float size0, float size1, float speed0, float speed1, string hex0,
        float a0, float rate, int max, float grav, SkinShape shape, SkinFrom from, string? hex1 = null, float burst = 0, float every = 0.1f,
        bool grow = false, float spread = 14, float tint = 0) => new()
        {
            tex = tex,
            life0 = life0,
            life1 = life1,
            size0 = size0,
            size1 = size1,
            speed0 = speed0,
            speed1 = speed1,
            c0 = Colour.Parse(hex0).WithAlpha(a0),
            c1 = Colour.Parse(hex1 ?? hex0).WithAlpha(a0),
            rate = rate * FxBudget,
            max = Math.Max(8, Maths.RoundEven(max * FxBudget)),
            burst = burst > 0 ? MathF.Max(1, burst * FxBudget) : 0,
            every = every,
            grav = grav,
            shape = shape,
            from = from,
            grow = grow,
            spread = spread,
            dirtTint = tint > 0,
            tintK = tint > 0 ? tint : 1,
        };

    /// <summary>
    /// Each call makes a new emitter, and ToolSkinFx keeps a swarm for each emitter object, so
    /// skins that use this do not share a limit. The budget leaves 15 a second and at most 30
    /// alive. The tint also scales the count by the dirt under the tool, so a clean spot gives next
    /// to no runoff.
    /// </summary>
    static ToolSkinEmit Runoff() => E("runoff", 0.5f, 0.9f, 0.05f, 0.09f, 0.4f, 1, White, 0.7f, 30, 60, 2.2f, Box, Hit, tint: 0.75f);
}
