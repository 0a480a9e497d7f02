using static Velmora.MiniGames.Tape.TapeGame.Kind;

namespace Velmora.MiniGames.Tape;

public sealed partial class TapeGame
{
    /// <summary>The board's area on the stage. The tray lies under it.</summary>
    public static readonly Box B = new(10, 118, 370, 385);

    /// <summary>The squares of each shape as x, y pairs. Their order counts: a tray entry names its punched square by its place.</summary>
    public static readonly IReadOnlyDictionary<string, int[]> SHAPES = new Dictionary<string, int[]>
    {
        ["I1"] = [0, 0],
        ["I2"] = [0, 0, 1, 0],
        ["I3"] = [0, 0, 1, 0, 2, 0],
        ["V3"] = [0, 0, 1, 0, 0, 1],
        ["O4"] = [0, 0, 1, 0, 0, 1, 1, 1],
        ["I4"] = [0, 0, 1, 0, 2, 0, 3, 0],
        ["T4"] = [0, 0, 1, 0, 2, 0, 1, 1],
        ["S4"] = [1, 0, 2, 0, 0, 1, 1, 1],
        ["Z4"] = [0, 0, 1, 0, 1, 1, 2, 1],
        ["L4"] = [0, 0, 0, 1, 0, 2, 1, 2],
        ["J4"] = [1, 0, 1, 1, 1, 2, 0, 2],
        ["T5"] = [0, 0, 1, 0, 2, 0, 1, 1, 1, 2],
        ["I5"] = [0, 0, 1, 0, 2, 0, 3, 0, 4, 0],
        ["I6"] = [0, 0, 1, 0, 2, 0, 3, 0, 4, 0, 5, 0],
    };

    /// <summary>The looks that a shape may wear, first choice first.</summary>
    static readonly Dictionary<string, Kind[]> KIND_OF = new()
    {
        ["I1"] = [led, cap],
        ["I2"] = [cap, led, res, bat],
        ["I3"] = [res, bat, header],
        ["V3"] = [term, header, coil],
        ["O4"] = [chip, header, term],
        ["I4"] = [bat, res, header],
        ["T4"] = [header, term, coil],
        ["S4"] = [coil, term, header],
        ["Z4"] = [coil, term, header],
        ["L4"] = [term, coil, header],
        ["J4"] = [coil, term, header],
        ["T5"] = [header, term, coil],
        ["I5"] = [res, bat, header],
        ["I6"] = [res, bat, header],
    };

    /// <summary>A body's colour at its top and at its foot.</summary>
    static readonly Dictionary<Kind, (string Light, string Dark)> KIND = new()
    {
        [chip] = ("#4b505d", "#22252d"),
        [res] = ("#f2d6a6", "#c79e64"),
        [cap] = ("#62a4f4", "#2b5fb6"),
        [bat] = ("#ffbd57", "#e07a14"),
        [led] = ("#ff8080", "#c7303a"),
        [header] = ("#f7f0e1", "#cfc1a2"),
        [term] = ("#83d873", "#3c983a"),
        [coil] = ("#a08ce6", "#5a46a8"),
    };

    /// <summary>What generated levels are made of. Any change here changes the level of every seed.</summary>
    static readonly ShapeDef[] TAPE_SHAPES =
    [
        new(cap, [C(0, 0), C(0, 1)], 0),
        new(led, [C(0, 0), C(0, 1)], 0),
        new(res, [C(0, 0), C(0, 1), C(0, 2)], 0),
        new(bat, [C(0, 0), C(0, 1), C(0, 2)], 0),
        new(chip, [C(0, 0), C(1, 0), C(0, 1), C(1, 1)], 0),
        new(term, [C(0, 0), C(0, 1), C(1, 1)], 1),
        new(header, [C(0, 0), C(1, 0), C(2, 0), C(1, 1)], 1),
        new(chip, [C(0, 0), C(1, 0), C(0, 1), C(1, 1), C(0, 2), C(1, 2)], 1),
        new(coil, [C(0, 0), C(1, 0), C(1, 1), C(2, 1)], 2),
        new(term, [C(0, 0), C(0, 1), C(0, 2), C(1, 2)], 2),
    ];

    public static Sq[] ShapeOf(TrayDef p) => Norm(Pairs(p.cells ?? SHAPES[p.n]).Select((c, id) => new Sq(c.x, c.y, id == p.hole, id)));

    /// <summary>A look for each piece, different from the others' wherever its shape allows.</summary>
    public static Kind[] KindsFor(IEnumerable<TrayDef> tray)
    {
        List<Kind> given = [];
        foreach (var entry in tray)
        {
            var choices = KIND_OF.GetValueOrDefault(entry.n) ?? KIND_OF["V3"];
            given.Add(entry.kind ?? choices.Except(given).FirstOrDefault(choices[0]));
        }
        return [.. given];
    }
}
