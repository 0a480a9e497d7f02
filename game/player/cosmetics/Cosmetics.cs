namespace Velmora.Player;

/// <summary>
/// Everything that the shop sells, when it opens and what the player owns of it. Ownership and choices live in the save alone, so a
/// save that is replaced is followed at once.
/// </summary>
public static partial class Cosmetics
{
    static readonly Dictionary<string, string> packIds = [];

    /// <summary>Mats, paints, prop skins and kits, in this order.</summary>
    static readonly Item[] items;

    static Cosmetics()
    {
        items = [.. Mats, .. Paints, .. PropSkins, .. Kits];
        Plan();
        foreach (var (path, paint) in KitPictures.Paths)
            Resources.AddPainter(path, paint);
        App.Stopped += () =>
        {
            PreviewDone = 0;
            previewSeen.Clear();
            dotNow.Clear();
        };
    }

    /// <summary>Something was bought or chosen, or the save was replaced. Listeners stay for the life of the process.</summary>
    public static event Action? Changed;

    public static IReadOnlyList<Pack> Packs => packs;

    public static string FreePack => Array.Find(packs, pack => pack.price == 0).key ?? "chat";

    public static Mat? MatOf(string? key) => Named(Mats, key);
    public static Paint? PaintOf(string? key) => Named(Paints, key);
    public static PropSkin? PropSkinOf(string? key) => Named(PropSkins, key);
    public static Kit? KitOf(string? key) => Named(Kits, key);

    public static Pack? PackOf(string? key)
    {
        foreach (var pack in packs)
        {
            if (pack.key == key)
                return pack;
        }
        return null;
    }

    public static string PackId(string? key) => packIds.TryGetValue(key ??= "", out string? id) ? id : packIds[key] = "pack:" + key;

    public static string PropName(string prop) => PropOf(prop).en is { } en ? Lang.T("Shop/PropName/" + prop, en) : prop;
    public static string PropWord(string prop) => PropOf(prop).en is { } en ? Lang.Word("Shop/PropName/" + prop, en) : prop;

    /// <summary>Magenta for what can't be read.</summary>
    public static Colour Hex(string? css) => Colour.TryParse(css, out var colour) ? colour.WithAlpha(1) : new Colour(1, 0, 1);

    /// <summary>A paint's finish as the shaders take it.</summary>
    public static Vector4 FxOf(PaintFx fx) => fx is >= PaintFx.Glitter and <= PaintFx.Glow ? new Vector4((int)fx, 1, 0, 0) : Vector4.Zero;

    static (string key, string vi, string en) PropOf(string prop) => Props.FirstOrDefault(entry => entry.key == prop);

    static T? Named<T>(IReadOnlyList<T> list, string? key) where T : Item
    {
        for (int i = 0; i < list.Count; i++)
        {
            if (list[i].key == key)
                return list[i];
        }
        return null;
    }
}
