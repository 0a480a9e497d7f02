/*
 * Names the kinds of damage, gives their surface values, and finds their textures in the
 * resources, one folder per kind. Kinds, the names and Surface are all drawn from Table, so a new
 * row there reaches each of them. Load, Bump and Ember build a file name and pass it to Get, which
 * owns the cache; FindKind and All go through Load and so pass over height maps and ember masks.
 * The cache lives until Forget, which also runs when App.Stopped fires.
 */
namespace Velmora.Look;

/// <summary>The kinds of damage, and the library of further pictures that a level's plan may ask for by name.</summary>
public static class DamageTex
{
    public const string Root = "Damage/Tex", BumpSuffix = "_bump", EmberSuffix = "_ember";

    const float UsualRough = 0.55f, UsualBump = 0.35f;

    static readonly (string Key, string Vi, string En, float Rough, float Bump)[] Table =
    [
        ("burn", "Cháy", "Burn", 1, 0.35f),
        ("pop", "Nổ", "Blown", 0.9f, 0.5f),
        ("leak", "Rò rỉ", "Leak", 0.7f, 0.75f),
        ("cap", "Tụ phồng", "Capacitor", 0.5f, 0.5f),
        ("bulge", "Phồng", "Swollen", 0.5f, 0.38f),
        ("corrode", "Ăn mòn", "Corroded", 0.85f, 0.75f),
        ("water", "Ngấm nước", "Water", 0.6f, 0.38f),
        ("rust", "Gỉ sét", "Rust", 0.9f, 0.6f),
        ("scale", "Cặn", "Scale", 0.95f, 0.75f),
        ("crack", "Nứt", "Crack", 0.6f, 0.63f),
        ("glass", "Vỡ kính", "Glass", 0.25f, 0.38f),
        ("joint", "Mối hàn", "Solder joint", 0.6f, 0.75f),
        ("scratch", "Trầy xước", "Scratch", 0.4f, 0.25f),
        ("fray", "Sờn dây", "Frayed", 0.6f, 0.5f),
        ("torn", "Rách", "Torn", 0.8f, 0.5f),
        ("glitch", "Lỗi màn", "Screen fault", 0.3f, 0),
        ("gunk", "Dính bẩn", "Gunk", 0.5f, 0.63f),
    ];

    /// <summary>Faults that have a name and no mark.</summary>
    static readonly (string Key, string Vi, string En)[] OtherFaults =
    [
        ("bare", "Hở lõi", "Bare core"), ("cut", "Đứt", "Cut"), ("tangle", "Rối dây", "Tangled"), ("tuner", "Lệch núm", "Tuner"),
        ("stuck", "Kẹt", "Stuck"), ("leds", "Đèn hỏng", "LEDs"), ("relay", "Rơ-le", "Relay"), ("swap", "Lắp nhầm", "Swapped"),
    ];

    /// <summary>
    /// Static initialisers run from top to bottom, so this must stay below Table and OtherFaults.
    /// ToDictionary throws on a repeated key, so a fault may stand in just one of the two tables.
    /// </summary>
    static readonly Dictionary<string, (string Vi, string En)> names =
        Table.Select(kind => (kind.Key, kind.Vi, kind.En)).Concat(OtherFaults)
            .ToDictionary(fault => fault.Key, fault => (fault.Vi, fault.En));

    static readonly Dictionary<string, Texture?> cache = [];

    static DamageTex() => App.Stopped += Forget;

    /// <summary>
    /// Keeps the order of Table, which decides the winner in FindKind when two kinds have a picture
    /// of one name. OtherFaults stay out: "cut" has a name, but Known("cut") is false.
    /// </summary>
    public static IReadOnlyList<string> Kinds { get; } = [.. Table.Select(kind => kind.Key)];

    public static bool Known([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] string? kind) => kind != null && Kinds.Contains(kind);

    /// <summary>The mark of a part that this puzzle mends.</summary>
    public static string KindForGame(string? game) => PuzzleLooks.DamageOf(game);

    /// <summary>
    /// A failed Find gives a default tuple whose Key is null, so testing Key tells a hit from a
    /// miss. Null and unknown kinds get 0.55 and 0.35.
    /// </summary>
    public static (float Rough, float Bump) Surface(string? kind) =>
        Array.Find(Table, row => row.Key == kind) is { Key: not null } found ? (found.Rough, found.Bump) : (UsualRough, UsualBump);

    public static Texture? Get(string? kind, string? file)
    {
        if (string.IsNullOrEmpty(kind) || string.IsNullOrEmpty(file))
            return null;
        string path = $"{Root}/{kind}/{file}";
        // A failed load is stored as null too, so a missing file is asked for once and not again
        // until Forget.
        if (!cache.TryGetValue(path, out var texture))
            cache[path] = texture = Resources.Load<Texture>(path);
        // A small mark has places beyond its picture, which must not show it again.
        texture?.Wrap = TextureWrap.Clamp;
        return texture;
    }

    /// <summary>A height map or ember mask, which is no picture of its own.</summary>
    public static bool IsAux(string? n) =>
        n != null && (n.EndsWith(BumpSuffix, StringComparison.Ordinal) || n.EndsWith(EmberSuffix, StringComparison.Ordinal));

    public static Texture? Load(string? kind, string? name) => IsAux(name) ? null : Get(kind, name);

    /// <summary>
    /// Calls Get directly, since Load turns these suffixes away: "rust" and "a" lead to
    /// Damage/Tex/rust/a_bump.
    /// </summary>
    public static Texture? Bump(string? kind, string? name) => Get(kind, name + BumpSuffix);

    public static Texture? Ember(string? kind, string? name) => Get(kind, name + EmberSuffix);

    /// <summary>The first kind whose library has a picture of this name.</summary>
    public static string? FindKind(string? name) => Kinds.FirstOrDefault(kind => Load(kind, name) != null);

    public static string? NameVi(string? kind) => kind != null && names.TryGetValue(kind, out var name) ? name.Vi : kind;

    public static string? NameEn(string? kind) => kind != null && names.TryGetValue(kind, out var name) ? name.En : kind;

    /// <summary>
    /// Files that differ only in extension count once. Load gives null for height maps and masks,
    /// and OfType drops those nulls.
    /// </summary>
    public static List<Texture> All(string kind) =>
    [
        .. Resources.List($"{Root}/{kind}").Select(Path.GetFileNameWithoutExtension).Distinct().Order(StringComparer.OrdinalIgnoreCase)
            .Select(name => Load(kind, name)).OfType<Texture>(),
    ];

    public static void Forget() => cache.Clear();
}
