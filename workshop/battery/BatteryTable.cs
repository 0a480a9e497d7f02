/*
 * Rebuilds the battery puzzle's rows from a fixed list of seeds, so the table can be made again at
 * any time instead of being edited by hand. Rows generates and encodes one board for each seed,
 * and Make hands those rows to BoardTables to be written to a file.
 */
using Velmora.MiniGames.Battery;

namespace Workshop.Battery;

/// <summary>Makes the battery puzzle's table: what its generator gives for these seeds.</summary>
public static class BatteryTable
{
    /// <summary>For each tier, by the boards' fewest moves and then by their numbers of positions.</summary>
    static readonly long[][] Seeds =
    [
        [1003, 1013, 1014, 1041, 1059, 1062, 1064, 1127, 1009, 1011, 1024, 1032, 1036, 1049, 1058, 1075, 1087, 1098, 1165, 1192,
         1002, 1016, 1017, 1029, 1068, 1113, 1128, 1265],
        [101027, 101090, 101015, 101092, 101007, 101030, 101040, 101066, 101069, 101047, 101008, 101048, 101074, 101042, 101012,
         101058, 101018, 101022, 101088, 101054, 101082, 101026, 101043, 101052, 101017, 101089, 101075, 101053],
        [201026, 201085, 201045, 201100, 201042, 201019, 201020, 201057, 201010, 201034, 201107, 201047, 201069, 201046, 201079,
         201016, 201003, 201036, 201000, 201081, 201050, 201102, 201001, 201071, 201025, 201078, 201077, 201030],
        [301004, 301048, 301090, 301021, 301025, 301058, 301007, 301030, 301080, 301019, 301070, 301037, 301035, 301069, 301082,
         301029, 301078, 301013, 301039, 301072, 301086, 301073, 301005, 301083, 301055, 301000, 301079, 301033],
        [401017, 401055, 401020, 401030, 401048, 401008, 401081, 401018, 401038, 401002, 401042, 401049, 401078, 401051, 401073,
         401027, 401016, 401050, 401001, 401080, 401039, 401056, 401000, 401029, 401052, 401036, 401003, 401063],
    ];

    /// <summary>
    /// Boards are generated in parallel, and AsOrdered puts the rows back in the order of the
    /// seeds. The sequence is lazy, so going through it twice generates the boards twice.
    /// </summary>
    public static IEnumerable<string> Rows() => Seeds.SelectMany((seeds, tier) => seeds.Select(seed => (tier, seed)))
        .AsParallel().AsOrdered().Select(row => BatteryGame.Encode(BatteryGame.Generate(row.tier, row.seed)!));

    public static void Make(string file) => BoardTables.WriteTexts(file, Rows());
}
