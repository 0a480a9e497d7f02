namespace Velmora.Player;

// What the player owns and has chosen, and the ways to get more. A choice that isn't owned gives way to the default.
public static partial class Cosmetics
{
    public const string DefaultMat = "blue";

    /// <summary>The chosen kit is stored among the props' skins.</summary>
    const string KitProp = "kit";

    public static string MatColor => OwnsMat(Save.Data.matColor) ? Save.Data.matColor : DefaultMat;
    public static Mat MatNow => MatOf(MatColor)!;
    public static Kit KitNow => KitOf(Save.Data.propSkin.GetValueOrDefault(KitProp)) is { } kit && Owns(kit) ? kit : Kits[0];

    public static bool Owns(Item? item) => item is not null && (item.Free || ListOf(item).Contains(item.key));
    public static bool OwnsMat(string? key) => Owns(MatOf(key));
    public static bool OwnsPaint(string? key) => Owns(PaintOf(key));
    public static bool OwnsPack(string? key) => PackOf(key) is { } pack && (pack.price == 0 || Save.Data.packs.Contains(pack.key));

    public static List<string> OwnedPacks() => [.. packs.Select(pack => pack.key).Where(OwnsPack)];

    /// <summary>In the order in which they were got.</summary>
    public static List<Paint> OwnedPaints() => [.. Save.Data.paints.Select(PaintOf).OfType<Paint>().Distinct()];

    public static int AdsSeen(Item? item) => item is null ? 0 : Save.Data.adsSeen.GetValueOrDefault(item.Id);

    /// <summary>Null for a prop without skins.</summary>
    public static PropSkin? PropSkinNow(string prop) =>
        PropSkinOf(Save.Data.propSkin.GetValueOrDefault(prop)) is { } skin && skin.prop == prop && Owns(skin)
            ? skin
            : PropSkinOf(prop + ":base");

    /// <summary>The path of the picture on the hint button.</summary>
    public static string LensSprite() => LensSprite(PropSkinNow("lens"));

    public static string LensSprite(PropSkin? skin) =>
        skin is { Original: false } ? "Hud2d/lens/hint_lens_" + skin.key["lens:".Length..] : "Hud2d/hint_lens";

    public static void SetMatColor(string? key) => Switch(MatOf(key), from: MatNow);
    public static void SetKit(string? key) => Switch(KitOf(key), from: KitNow);

    public static void SetPropSkin(string? key)
    {
        if (PropSkinOf(key) is { } skin)
            Switch(skin, from: PropSkinNow(skin.prop));
    }

    /// <summary>Makes the item owned and, unless it is a paint, chosen.</summary>
    public static void Grant(Item item)
    {
        if (!ListOf(item).Contains(item.key))
            ListOf(item).Add(item.key);
        Save.Data.adsSeen.Remove(item.Id);
        Choose(item);
        Keep();
    }

    /// <summary>Whether it is open isn't asked: the shop offers nothing else.</summary>
    public static bool BuyWithCash(Item? item) => item is { coins: > 0 } && !Owns(item) && Till.Sell(item.Id, item.coins);

    public static bool BuyMat(string? key) => BuyWithCash(MatOf(key));
    public static bool BuyPack(string? key) => PackOf(key) is { } pack && !OwnsPack(key) && Till.Sell(PackId(key), pack.price);

    /// <param name="done">Hears, once, whether an advert was watched and whether the item is owned now.</param>
    public static void WatchAd(Item? item, Action<bool, bool>? done = null)
    {
        if (item is not { ads: > 0 } || Owns(item) || !IsOpen(item))
        {
            done?.Invoke(false, Owns(item));
            return;
        }
        Ads.ShowRewarded($"shop_{item.Kind}_{item.key.Replace(':', '_')}", earned =>
        {
            if (earned)
                CountAd(item);
            done?.Invoke(earned, earned && Owns(item));
        });
    }

    public static bool Affordable(Item? item) => item is { coins: >= 1 } && !Owns(item) && IsOpen(item) && Economy.Cash >= item.coins;
    public static bool AffordablePack(Pack pack) => pack.price >= 1 && !OwnsPack(pack.key) && IsOpen(pack) && Economy.Cash >= pack.price;

    public static IEnumerable<(string tab, string id)> AffordableAll() =>
        items.Where(Affordable).Select(item => (item.Tab, item.Id))
            .Concat(packs.Where(AffordablePack).Select(pack => ("packs", PackId(pack.key))));

    /// <summary>Sticker packs and dismissed new marks stay.</summary>
    public static void ResetShop()
    {
        var save = Save.Data;
        (save.mats, save.paints, save.propSkins, save.shopSeen) = ([], [], [], []);
        (save.propSkin, save.adsSeen, save.matColor) = ([], [], DefaultMat);
        Keep();
    }

    /// <summary>The save was replaced.</summary>
    public static void Reload() => Changed?.Invoke();

    /// <summary>Hands over the item or pack with this id, which is paid for.</summary>
    internal static void Deliver(string id)
    {
        if (Array.Find(items, item => item.Id == id) is { } item)
            Grant(item);
        foreach (var pack in packs.Where(pack => PackId(pack.key) == id && !OwnsPack(pack.key)))
        {
            Save.Data.packs.Add(pack.key);
            Keep();
        }
    }

    static List<string> ListOf(Item item) => item switch { Mat => Save.Data.mats, Paint => Save.Data.paints, _ => Save.Data.propSkins };

    static void CountAd(Item item)
    {
        // Without a network there is nothing to watch, and so nothing to count.
        if (Ads.Simulated || AdsSeen(item) + 1 >= item.ads)
        {
            Grant(item);
            return;
        }
        Save.Data.adsSeen[item.Id] = AdsSeen(item) + 1;
        Keep();
    }

    static void Switch(Item? item, Item? from)
    {
        if (item == from || !Owns(item))
            return;
        Choose(item!);
        Keep();
    }

    static void Choose(Item item)
    {
        if (item is Mat)
            Save.Data.matColor = item.key;
        else if (item is not Paint)
            Save.Data.propSkin[item is PropSkin skin ? skin.prop : KitProp] = item.key;
    }

    static void Keep()
    {
        Save.Write();
        Changed?.Invoke();
    }
}
