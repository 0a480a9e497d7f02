using static Velmora.Player.Cosmetics;
using static Velmora.UIKit.PanelKit;

namespace Velmora.Shop;

/// <summary>Lays out one tab of the shop: which cards it shows, in what order, in rows under their headings.</summary>
sealed class ShopShelves(ShopPanel shop, ShopCards cards, CanvasRect content, float width)
{
    const float Gap = 12, RowGap = 14;

    /// <summary>Where the shelf with the first new thing begins, on a tab that has several.</summary>
    public float? NewShelf { get; private set; }

    int WideColumns => Math.Max(1, (int)((width + Gap) / 312));

    /// <summary>Gives the y at which the cards end.</summary>
    public float Fill() => shop.View switch
    {
        "packs" => Rows(ShownPacks(), WideColumns, PacksNote(), cards.PackCardH, cards.PackCard),
        "kits" => Rows(Shown(Kits), WideColumns, KitsNote(), cards.ItemCardH, cards.ItemCard),
        "props" => Cosmetics.Props.Aggregate(-8f, (bottom, prop) => PropGrid(prop.key, bottom + 18)),
        "paints" => GridOrNone(Shown(Paints), PaintsNote()),
        _ => GridOrNone(Shown(Mats), 10),
    };

    Item[] Shown(IEnumerable<Item> items) => [.. items.Where(item => Offers(item.opens, Owns(item)))
        .OrderBy(item => Place(item.Id, item.Free, IsNew(item), Owns(item), item.opens))];

    Pack[] ShownPacks() => [.. Packs.Where(pack => Offers(pack.opens, OwnsPack(pack.key)))
        .OrderBy(pack => Place(PackId(pack.key), pack.price < 1, IsNew(pack), OwnsPack(pack.key), pack.opens))];

    /// <summary>
    /// What is free comes first, then what is new, then all else that can be had, then what is locked, by the job at which it opens. In the
    /// collection all keep the catalogue's order.
    /// </summary>
    (int Rank, int Opens) Place(string id, bool free, bool isNew, bool owned, int opens) =>
        free || shop.Collection ? (-1, 0)
        : isNew || shop.newShown.Contains(id) ? (0, 0)
        : owned || JobsDone >= opens ? (1, 0)
        : (2, opens);

    /// <summary>Not what opens after more jobs than there are: nobody could ever have it.</summary>
    bool Offers(int opens, bool owned) => owned || (!shop.Collection && opens <= Math.Max(JobsDone, GameLevels.JobCount));

    float PacksNote() => Note(Lang.T("Shop/In_Your_Box_When_A", "In your box when a customer asks for stickers."));

    float PaintsNote() =>
        Note(Lang.T("Shop/On_Your_Palette_When_A", "On your palette when a customer asks for paint."));

    float KitsNote() => Note(Lang.T(
        "Shop/Each_Kit_Dresses_All_Your",
        "Each kit dresses all your cleaning tools: brush, sponge, air duster, wire brush, mini vacuum, "
        + "scraper, spray gun, sanding block."));

    /// <summary>Gives the y at which the cards begin.</summary>
    float Note(string words)
    {
        var note = Lines("note", content, words, 14, Sub, 22, 10, width - 4, 17, TextKit.FromStart(words, TextAnchor.UpperLeft));
        return MathF.Max(note.Rect.Size.Y, 36) + 18;
    }

    float PropGrid(string prop, float y)
    {
        string name = PropName(prop);
        Line("head " + prop, content, name, 19, Ink, new Rect(22, y, width - 4, 28), anchor: TextKit.FromStart(name, TextAnchor.MiddleLeft));
        float bottom = Grid(Shown(PropSkins.Where(skin => skin.prop == prop)), y + 32);
        NewShelf ??= cards.FirstNew == null ? null : y;
        return bottom;
    }

    float GridOrNone(Item[] items, float y)
    {
        if (items is not [])
            return Grid(items, y);
        string words = Lang.T("Shop/Nothing_Here_Yet_Have_A", "Nothing here yet: have a look in the shop!");
        return y + 20 + Lines("none", content, words, 16, Sub, 22, y + 20, width - 4, 20).Rect.Size.Y;
    }

    float Grid(Item[] items, float y) =>
        Rows(items, Math.Max(1, (int)((width + Gap) / (MathF.Max(128, 0.22f * width) + Gap))), y, cards.ItemCardH, cards.ItemCard);

    float Rows<T>(T[] things, int columns, float y, Func<T, float, float> heightOf, Action<T, Rect> card)
    {
        float w = (width - Gap * (columns - 1)) / columns;
        foreach (var row in things.Chunk(columns))
        {
            float h = row.Max(thing => heightOf(thing, w));
            foreach (var (column, thing) in row.Index())
                card(thing, new Rect(20 + (w + Gap) * column, y, w, h));
            y += h + RowGap;
        }
        return y - RowGap;
    }
}
