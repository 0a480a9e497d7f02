namespace Velmora.Bench;

/// <summary>Looks things up among the stickers of the <see cref="StyleArt"/> sheet.</summary>
public static class StickerArt
{
    public static readonly (string key, string icon)[] Packs =
    [
        ("gadgets", "📷"), ("kidmoods", "😆"), ("animals", "🦊"), ("shopbadges", "🔧"), ("comic", "💥"), ("happy", "😉"), ("chat", "💬"),
        ("sodas", "🥤"), ("pastel90", "🎀"), ("neon90", "🕹\uFE0F"), ("retro", "📱"), ("seacats", "🐱"), ("tapes", "📼"),
    ];

    static readonly string[] OffInChat = ["catface", "screw"];

    public static IEnumerable<string> Ids => All.Select(sticker => sticker.id);

    static IEnumerable<StyleArt.Sticker> All => StyleArt.Instance?.stickers ?? [];

    public static List<string> PackIds(string pack) =>
        [.. from sticker in All where sticker.pack == pack && !(pack == "chat" && OffInChat.Contains(sticker.id)) select sticker.id];

    public static string PackIcon(string pack) => Array.Find(Packs, row => row.key == pack).icon ?? "✨";

    public static string Name(string id) => StyleArt.Instance?.GetSticker(id)?.name is { Length: > 0 } name ? name : id;

    public static Sprite? Icon(string? id) => StyleArt.Instance?.GetSticker(id)?.sprite;

    /// <summary>Paints these on all cores, so that a pack's first showing doesn't stall the frame.</summary>
    public static void PaintAhead(IEnumerable<string> ids) => BeginPainting(ids).Wait();

    /// <summary>Lets workers paint these while the game goes on.</summary>
    public static Task BeginPainting(IEnumerable<string> ids)
    {
        var stickers = ids.Distinct().Select(id => StyleArt.Instance?.GetSticker(id)).ToList();
        return Task.Run(() => Parallel.ForEach(stickers, sticker => _ = sticker?.sprite));
    }

    public static Texture? DieCut(string? id) => Icon(id)?.Texture;
}
