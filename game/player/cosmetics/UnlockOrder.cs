/*
 * Lists cosmetic items in tiers, one tier per job count, as plain data with no logic of its own.
 * Each entry pairs an item's id with its base price. The part of the id before the first colon
 * tells the kind: kit, pack, paint or prop; a prop's id has one part more, for its variant. An id
 * stands in one place only, so an item has one opening job and one price.
 */
namespace Velmora.Player;

/// <summary>After how many jobs each item but the mats opens, and its price before scaling; 0 for what only adverts unlock.</summary>
static class UnlockOrder
{
    /// <summary>
    /// Tiers run in rising order of Job: 4, 10, then every five up to 145. Within one kind the
    /// prices above 0 never fall from tier to tier, as with the kits at 350, 450 and 550. The tier
    /// at 10, for example, has kit:pastel at 350, while its paint and its prop carry 0, which marks
    /// them as advert items, not as free ones.
    /// </summary>
    public static readonly (int Job, (string Id, int Price)[] Entries)[] Jobs =
    [
        (4, [("pack:gadgets", 125)]),
        (10, [("kit:pastel", 350), ("paint:glitter_blue", 0), ("prop:screwdriver:candy", 0)]),
        (15, [("paint:coral", 200), ("prop:screwdish:red", 200), ("kit:neon", 0), ("pack:kidmoods", 200)]),
        (20, [("kit:forest", 450), ("prop:lens:silver", 225), ("paint:glitter_pink", 0)]),
        (25, [("prop:screwdriver:red", 250), ("kit:royal", 0), ("paint:glitter_purple", 0), ("pack:animals", 250)]),
        (30, [("kit:retro", 550), ("paint:teal", 275), ("prop:screwdish:chrome", 0)]),
        (35, [("paint:glitter_red", 0), ("prop:screwdriver:carbon", 0)]),
        (40, [("paint:metal_black", 0), ("prop:lens:black", 0), ("pack:shopbadges", 325)]),
        (45, [("paint:lavender", 350), ("prop:screwdish:blue", 350)]),
        (50, [("prop:screwdriver:mint", 375), ("paint:metal_green", 0)]),
        (55, [("paint:metal_red", 0), ("prop:screwdriver:gold", 0), ("pack:comic", 375)]),
        (60, [("paint:lime", 400), ("prop:lens:navy", 400)]),
        (65, [("prop:screwdish:green", 425), ("paint:pearl_pink", 0)]),
        (70, [("paint:navy", 450), ("prop:screwdriver:blue", 450)]),
        (75, [("paint:pearl_white", 0), ("prop:screwdish:gold", 0)]),
        (80, [("paint:chrome", 0), ("prop:screwdriver:pearl", 0)]),
        (85, [("paint:turmeric", 500), ("prop:lens:red", 500)]),
        (90, [("prop:screwdriver:pink", 550), ("paint:glow_mint", 0)]),
        (95, [("prop:screwdish:yellow", 550), ("paint:glow_orange", 0), ("prop:lens:rosegold", 0)]),
        (100, [("paint:cocoa", 600), ("prop:screwdriver:rainbow", 0)]),
        (105, [("paint:gold", 0), ("prop:screwdish:candy", 0)]),
        (110, [("prop:screwdriver:green", 650), ("paint:holo", 0)]),
        (115, [("paint:stone", 650), ("prop:screwdish:pink", 650)]),
        (120, [("prop:lens:mint", 650), ("paint:holo_purple", 0)]),
        (125, [("prop:screwdriver:white", 700), ("prop:screwdriver:rosegold", 0)]),
        (130, [("prop:screwdish:black", 700), ("prop:lens:gold", 0)]),
        (135, [("prop:screwdish:pearl", 0), ("prop:screwdriver:solidgold", 0)]),
        (140, [("prop:lens:pink", 750), ("prop:screwdriver:black", 750)]),
        (145, [("prop:screwdish:white", 800), ("prop:screwdriver:titanium", 0)]),
    ];
}
