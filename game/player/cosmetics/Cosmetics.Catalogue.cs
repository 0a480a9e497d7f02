/*
 * Lists the cosmetic goods as fixed tables: mats, paints, skins for single props, kits and packs.
 * The tables hold no player state and run no logic. A key is unique only within its own list: navy
 * and cocoa are each both a mat and a paint, and forest is both a mat and a kit, so a key says
 * nothing without the list it belongs to. Static initialisers fill the tables in the order they
 * are written, and C# promises that order only within one file, so a static field derived from
 * them belongs below them here.
 */
namespace Velmora.Player;

// The rows: key, Vietnamese and English name, cash, adverts, look. Cash above 0 only marks what is sold for cash: the opening plan
// sets the price.
public static partial class Cosmetics
{
    /// <summary>
    /// Either number after the names may be 0: blue has both at 0, slate and green have cash but no
    /// advert, and sunset, ember, gingham and nightsky have 3 adverts and no cash. The count of
    /// colours goes with the style: Solid rows give one, Split, Check, Radial and Stars rows two,
    /// and Linear rows two or, for sunset, three. An angle is set only on Linear and Stars rows,
    /// and print only on four Solid ones: blue, slate, green and grid_purple. Rows that leave these
    /// out keep the defaults of Mat.
    /// </summary>
    public static readonly IReadOnlyList<Mat> Mats =
    [
        new("blue", "Xanh dương", "Blue", 0, 0, MatStyle.Solid, "#2b547c") { print = true },
        new("slate", "Xám đá", "Slate", 250, 0, MatStyle.Solid, "#3d444e") { print = true },
        new("green", "Xanh lá", "Green", 250, 0, MatStyle.Solid, "#127047") { print = true },
        new("orange", "Cam", "Orange", 250, 1, MatStyle.Solid, "#9d5f39"),
        new("twotone", "Hai màu", "Two-tone", 1400, 2, MatStyle.Split, "#3f6d9a", "#b8744a"),
        new("purple", "Tím", "Purple", 250, 1, MatStyle.Solid, "#574f8c"),
        new("mustard", "Vàng mù tạt", "Mustard", 300, 1, MatStyle.Solid, "#937a37"),
        new("ocean", "Xanh biển", "Ocean Blue", 300, 1, MatStyle.Solid, "#30666f"),
        new("forest", "Rừng xanh", "Forest Green", 1300, 2, MatStyle.Linear, "#548847", "#1f362a") { angle = 90 },
        new("tt_pinewood", "Thông gỗ", "Pine & wood", 1400, 2, MatStyle.Split, "#3a6d53", "#a7865a"),
        new("gh_red", "Ca-rô đỏ", "Red gingham", 1400, 2, MatStyle.Check, "#8c3841", "#c7a49c"),
        new("olive", "Xanh ô liu", "Olive", 350, 1, MatStyle.Solid, "#5f6a36"),
        new("grape", "Nho tím", "Grape Purple", 1400, 2, MatStyle.Linear, "#664995", "#984e77") { angle = 30 },
        new("tt_rust", "Cam ngọc", "Rust & teal", 1400, 2, MatStyle.Split, "#9d5f39", "#287873"),
        new("gh_lilac", "Ca-rô tím", "Lilac gingham", 1400, 2, MatStyle.Check, "#5f5490", "#b4add0"),
        new("grid_purple", "Ô kẻ tím", "Purple grid", 600, 1, MatStyle.Solid, "#a98ad8") { print = true },
        new("ink", "Đen mực", "Ink black", 400, 1, MatStyle.Solid, "#27272e"),
        new("navy", "Xanh hải quân", "Navy", 550, 1, MatStyle.Solid, "#2b395e"),
        new("sunset", "Hoàng hôn", "Sunset", 0, 3, MatStyle.Linear, "#c99553", "#bd5d57", "#703c7a") { angle = 75 },
        new("tt_plum", "Hồng mận", "Rose & plum", 1400, 2, MatStyle.Split, "#b6617c", "#574f8c"),
        new("gh_coffee", "Ca-rô cà phê", "Coffee gingham", 1400, 2, MatStyle.Check, "#5b4032", "#b3a08e"),
        new("cocoa", "Nâu sô-cô-la", "Chocolate Brown", 600, 1, MatStyle.Solid, "#5b4032"),
        new("ember", "Than hồng", "Glowing Ember", 0, 3, MatStyle.Radial, "#af7f46", "#6b2b2c"),
        new("tt_latte", "Kem ca cao", "Latte", 1400, 2, MatStyle.Split, "#b6ad97", "#5b4032"),
        new("gh_navy", "Ca-rô hải quân", "Navy gingham", 1400, 2, MatStyle.Check, "#2b395e", "#8d97ad"),
        new("steel", "Thép xanh", "Blue steel", 1400, 2, MatStyle.Linear, "#6d7d8f", "#2a313c") { angle = 90 },
        new("tt_steelsky", "Xám xanh", "Slate & sky", 1400, 2, MatStyle.Split, "#4d5662", "#437ba8"),
        new("gingham", "Ca-rô xanh", "Blue Checks", 0, 3, MatStyle.Check, "#406487", "#aab3bc"),
        new("nightsky", "Trời sao", "Starry Night", 0, 3, MatStyle.Stars, "#363061", "#191c32") { angle = 90 },
        new("tt_navyred", "Đêm đỏ", "Navy & red", 1400, 2, MatStyle.Split, "#2b395e", "#8c3841"),
    ];

    /// <summary>
    /// Plain colours and effects are sold differently: the eight rows without an effect have cash
    /// above 0 and 1 advert, while each row with a PaintFx has cash 0 and 2 or 3 adverts. As the
    /// cash is only a mark, raising teal from 300 to 400 sets no new price by itself, but lowering
    /// it to 0 takes it out of what is sold for cash. The number after the effect is left out for
    /// chrome and holo, which then get what Paint itself fills in; glitter_red and metal_red write
    /// their 0 out.
    /// </summary>
    public static readonly IReadOnlyList<Paint> Paints =
    [
        new("teal", "Xanh ngọc", "Teal", 300, 1, "#14b8a6"),
        new("coral", "San hô", "Coral", 300, 1, "#ff7a66"),
        new("lavender", "Tím oải hương", "Lavender", 350, 1, "#b49cf5"),
        new("lime", "Xanh cốm", "Lime", 350, 1, "#9ad13b"),
        new("navy", "Xanh hải quân", "Navy", 400, 1, "#1f3a8a"),
        new("turmeric", "Vàng nghệ", "Turmeric", 400, 1, "#e0a526"),
        new("cocoa", "Nâu sô-cô-la", "Chocolate Brown", 450, 1, "#7b4a2e"),
        new("stone", "Xám chuột", "Stone grey", 450, 1, "#8b949e"),
        new("glitter_red", "Kim tuyến đỏ", "Red glitter", 0, 2, "#e5484d", PaintFx.Glitter, 0),
        new("glitter_pink", "Kim tuyến hồng", "Pink glitter", 0, 2, "#f4a6c6", PaintFx.Glitter, 6),
        new("glitter_purple", "Kim tuyến tím", "Purple glitter", 0, 2, "#8e4ec6", PaintFx.Glitter, 4),
        new("glitter_blue", "Kim tuyến xanh", "Blue glitter", 0, 2, "#3b82f6", PaintFx.Glitter, 1),
        new("metal_red", "Đỏ ánh kim", "Metallic red", 0, 2, "#d63a40", PaintFx.Metallic, 0),
        new("metal_black", "Đen ánh kim", "Metallic black", 0, 2, "#2b2d33", PaintFx.Metallic, 7),
        new("metal_green", "Xanh ánh kim", "Metallic green", 0, 2, "#2f9e68", PaintFx.Metallic, 3),
        new("pearl_white", "Trắng ngọc trai", "Pearl white", 0, 2, "#f4f1ea", PaintFx.Pearl, 8),
        new("pearl_pink", "Hồng ngọc trai", "Pearl pink", 0, 2, "#f4b6cf", PaintFx.Pearl, 6),
        new("gold", "Vàng bóng", "Shiny Gold", 0, 3, "#d9a520", PaintFx.Chrome, 2),
        new("chrome", "Bạc bóng", "Shiny Silver", 0, 3, "#c9ced6", PaintFx.Chrome),
        new("holo", "Cầu vồng", "Rainbow", 0, 3, "#e6e2f0", PaintFx.Holo),
        new("holo_purple", "Tím cầu vồng", "Rainbow Purple", 0, 3, "#a77be0", PaintFx.Holo, 4),
        new("glow_mint", "Xanh dạ quang", "Glow Green", 0, 3, "#39d98a", PaintFx.Glow, 3),
        new("glow_orange", "Cam dạ quang", "Glow Orange", 0, 3, "#ff8a2a", PaintFx.Glow, 5),
    ];

    /// <summary>
    /// The key is the part before the colon in the keys of PropSkins: screwdriver here goes with
    /// screwdriver:red there, so both must be spelled alike. Each of the three props has a base row
    /// in that list, and a new prop needs one too to match them. The tuples carry names only; cash,
    /// adverts and colours belong to the skins.
    /// </summary>
    public static readonly IReadOnlyList<(string key, string vi, string en)> Props =
    [
        ("screwdriver", "Tua vít", "Screwdriver"),
        ("screwdish", "Khay ốc", "Screw dish"),
        ("lens", "Kính lúp", "Magnifier"),
    ];

    /// <summary>
    /// Only the whole key, prop and skin together, tells a row apart, as red, pink, black and gold
    /// turn up under all three props. Each prop opens with a base row at 0 cash and 0 adverts; the
    /// others have either cash and 1 advert, or no cash and 2 or 3 adverts. Screwdriver rows after
    /// the base add a second colour and a ShaftFinish, which dish and lens rows leave out. The key
    /// need not fit the shown name: screwdriver:gold is Midnight Blue with a gold shaft, and
    /// screwdriver:solidgold is the golden one.
    /// </summary>
    public static readonly IReadOnlyList<PropSkin> PropSkins =
    [
        new("screwdriver:base", "Nguyên bản", "Original", 0, 0, ""),
        new("screwdriver:red", "Đỏ tươi", "Bright Red", 300, 1, "#d3322c", PropFx.Gloss, "#1d1e22", ShaftFinish.Steel),
        new("screwdriver:mint", "Xanh bạc hà", "Mint Green", 320, 1, "#7fcfb2", PropFx.None, "#f1ede4", ShaftFinish.Chrome),
        new("screwdriver:blue", "Xanh đậm", "Dark Blue", 340, 1, "#22396b", PropFx.None, "#ec7a2c", ShaftFinish.Steel),
        new("screwdriver:pink", "Hồng", "Pink", 360, 1, "#f095bd", PropFx.Gloss, "#f6eef1", ShaftFinish.Chrome),
        new("screwdriver:green", "Xanh rừng", "Forest Green", 380, 1, "#2f6a46", PropFx.None, "#c49a62", ShaftFinish.Steel),
        new("screwdriver:white", "Trắng sứ", "Porcelain White", 400, 1, "#f0ece3", PropFx.Gloss, "#4a4e57", ShaftFinish.Chrome),
        new("screwdriver:black", "Đen nhám", "Matte black", 420, 1, "#2a2b30", PropFx.None, "#45474e", ShaftFinish.BlackOxide),
        new("screwdriver:candy", "Đỏ bóng", "Glossy Red", 0, 2, "#c41a30", PropFx.Gloss, "#f3eee6", ShaftFinish.Chrome),
        new("screwdriver:gold", "Xanh đêm", "Midnight Blue", 0, 2, "#1c2747", PropFx.Gloss, "#141519", ShaftFinish.Gold),
        new("screwdriver:carbon", "Đen carbon", "Carbon Black", 0, 2, "#2a2c31", PropFx.Carbon, "#c9302c", ShaftFinish.BlackOxide),
        new("screwdriver:rosegold", "Vàng hồng", "Rose gold", 0, 3, "#e2a48f", PropFx.Metallic, "#f4ece6", ShaftFinish.RoseGold),
        new("screwdriver:pearl", "Tím ngọc trai", "Pearl Purple", 0, 3, "#f3e9f2", PropFx.Pearl, "#b9a5d1", ShaftFinish.Chrome),
        new("screwdriver:titanium", "Xanh kim loại", "Metallic Blue", 0, 3, "#2c5f9f", PropFx.Metallic, "#1d1e22", ShaftFinish.Titanium),
        new("screwdriver:rainbow", "Cầu vồng", "Rainbow", 0, 3, "#41464f", PropFx.Metallic, "#18191d", ShaftFinish.Rainbow),
        new("screwdriver:solidgold", "Vàng ròng", "Solid gold", 0, 3, "#e3ad3c", PropFx.Metallic, "#b07a1e", ShaftFinish.Gold),
        new("screwdish:base", "Nguyên bản", "Original", 0, 0, ""),
        new("screwdish:red", "Đỏ", "Red", 250, 1, "#d9443f"),
        new("screwdish:blue", "Xanh dương", "Blue", 275, 1, "#3b7dd8"),
        new("screwdish:green", "Xanh lá", "Green", 300, 1, "#3fa36b"),
        new("screwdish:yellow", "Vàng", "Yellow", 325, 1, "#f0c33c"),
        new("screwdish:pink", "Hồng", "Pink", 350, 1, "#f08fb5"),
        new("screwdish:black", "Đen", "Black", 375, 1, "#2b2d33"),
        new("screwdish:white", "Trắng", "White", 400, 1, "#f0ece4"),
        new("screwdish:gold", "Vàng kim", "Gold", 0, 2, "#d4a24a", PropFx.Metallic),
        new("screwdish:chrome", "Bạc bóng", "Shiny Silver", 0, 2, "#cfd5dc", PropFx.Metallic),
        new("screwdish:pearl", "Trắng ngọc trai", "Pearl White", 0, 3, "#f3e9f2", PropFx.Pearl),
        new("screwdish:candy", "Hồng bóng", "Glossy Pink", 0, 3, "#ff5f8f", PropFx.Gloss),
        new("lens:base", "Nguyên bản", "Original", 0, 0, ""),
        new("lens:silver", "Bạc", "Silver", 250, 1, "#2b2420"),
        new("lens:navy", "Xanh đậm", "Dark Blue", 275, 1, "#24335a"),
        new("lens:red", "Đỏ sẫm", "Dark Red", 300, 1, "#8e1420", PropFx.Gloss),
        new("lens:mint", "Xanh ngọc", "Jade Green", 325, 1, "#3f9a6e"),
        new("lens:pink", "Hồng nhạt", "Light Pink", 350, 1, "#e6b4c4", PropFx.Gloss),
        new("lens:black", "Đen", "Black", 0, 2, "#2a2c30", PropFx.Metallic),
        new("lens:rosegold", "Vàng hồng", "Rose Gold", 0, 2, "#efe6e8", PropFx.Metallic),
        new("lens:gold", "Vàng kim", "Gold", 0, 3, "#d4a52a", PropFx.Metallic),
    ];

    /// <summary>
    /// Each kit except original sets the same seven colours, an effect and a metal. The original
    /// sets none of them and lives on the defaults of Kit, so changing those defaults changes its
    /// look and not that of the others. A new kit that forgets a member would quietly mix in the
    /// original's value. The key retro also stands in Retired, but that list is about packs:
    /// holding kits against it would drop one that is still offered.
    /// </summary>
    public static readonly IReadOnlyList<Kit> Kits =
    [
        new("original", "Nguyên bản", "Original", 0, 0),
        new("pastel", "Pastel", "Pastel", 900, 2)
        {
            main = "#f27fb4", handle = "#5ccab0", dark = "#8d72d8", light = "#fff6e8",
            bristle = "#ffd46e", foam = "#ff9fca", pad = "#5ccab0", fx = PropFx.Gloss, metal = KitMetal.Lilac,
        },
        new("forest", "Xanh rừng", "Forest Green", 1100, 2)
        {
            main = "#2f6b45", handle = "#a8723e", dark = "#3d2b1d", light = "#ece0c2",
            bristle = "#d2ae74", foam = "#a3c46e", pad = "#2f6b45", fx = PropFx.None, metal = KitMetal.Bronze,
        },
        new("retro", "Đỏ cổ điển", "Retro Red", 1300, 2)
        {
            main = "#d42f2f", handle = "#26282e", dark = "#1d1e22", light = "#f3ecda",
            bristle = "#f3ecda", foam = "#e2453c", pad = "#1d1e22", fx = PropFx.Gloss, metal = KitMetal.Chrome,
        },
        new("neon", "Màu neon", "Neon Colors", 0, 3)
        {
            main = "#6a2cf0", handle = "#ff3da8", dark = "#16141f", light = "#36f0e4",
            bristle = "#36f0e4", foam = "#b8ff3a", pad = "#ff3da8", fx = PropFx.Gloss, metal = KitMetal.Black,
        },
        new("royal", "Vàng hoàng gia", "Royal gold", 0, 4)
        {
            main = "#e6b04a", handle = "#1c2654", dark = "#15161b", light = "#f6efdc",
            bristle = "#f3e6c4", foam = "#f0c75a", pad = "#1c2654", fx = PropFx.Metallic, metal = KitMetal.Gold,
        },
    ];

    /// <summary>
    /// These rows differ in shape from the other lists: a symbol follows the names, then a single
    /// number, 0 for chat and rising from 125 to 375. None of the keys is in Retired, and a new
    /// pack must not take one from there, since an old save may still list it and would then seem
    /// to hold the new pack. The field being readonly fixes only the array, not its elements, so
    /// code inside the class must leave them alone.
    /// </summary>
    static readonly Pack[] packs =
    [
        new("chat", "Emoji", "Emojis", "💬", 0),
        new("gadgets", "Đồ công nghệ xinh", "Cute Gadgets", "📷", 125),
        new("kidmoods", "Cảm xúc nhóc tì", "Kid Moods", "😆", 200),
        new("animals", "Thú cưng vui nhộn", "Funny Animals", "🦊", 250),
        new("shopbadges", "Huy hiệu tiệm sửa", "Repair Shop Badges", "🔧", 325),
        new("comic", "Lời hét truyện tranh", "Comic Shouts", "💥", 375),
    ];

    /// <summary>Packs that are no longer offered. An old save may still list them, to no effect.</summary>
    public static readonly IReadOnlyList<string> Retired = ["sodas", "pastel90", "neon90", "retro", "seacats", "tapes", "happy"];
}
