/*
 * Reads the numbered tape boards from a JSON resource and looks them up by number or tier. The
 * first use of BOARDS runs ReadTable, and ReadRow builds each BoardDef through T, S and Bd.
 * Columns are taken by position, so the rows, ReadRow and the parameters of Bd must change
 * together.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.MiniGames.Tape;

public sealed partial class TapeGame
{
    /// <summary>The table's resource: a JSON list of boards, each a list of the arguments of <see cref="Bd"/>.</summary>
    public const string TablePath = "boards/tape.json";

    /// <summary>
    /// PublicationOnly doesn't keep an exception, so a failed read is tried again at the next use.
    /// Threads that race may each parse the table, but all get the one result that is published
    /// first.
    /// </summary>
    static readonly Lazy<BoardDef[]> Table = new(
        () => ReadTable(Resources.Text(TablePath) ?? throw new FileNotFoundException($"The content has no {TablePath}")),
        LazyThreadSafetyMode.PublicationOnly);

    /// <summary>Board n is entry n - 1. Level plans name boards by number, so a board keeps its place.</summary>
    public static IReadOnlyList<BoardDef> BOARDS => Table.Value;

    public static int Count => BOARDS.Count;

    /// <summary>0 to 4, or -1 for a teaching board.</summary>
    public static int TierOfBoard(int no) => BOARDS[no - 1].tier - 1;

    public static string NoteOf(int no) => BOARDS[no - 1].note;

    public static List<int> BoardsOfTier(int tier) => [.. Enumerable.Range(1, Count).Where(no => TierOfBoard(no) == tier)];

    public static int[] A(params int[] v) => v;

    public static TrayDef T(string n, int hole = -1) => new() { n = n, hole = hole };

    public static SolDef S(int i, int[] cells, int[]? holes = null) => new(i, cells, holes ?? []);

    public static BoardDef Bd(
        int tier, string skin, int w, int h, int[] patch, int[] posts, TrayDef[] tray, SolDef[] sol, string note,
        int[]? dbl = null, string? spotVi = null, string? spotEn = null, bool teach1 = false, bool fixedTray = false) => new()
        {
            tier = tier,
            wire = skin == "wire",
            W = w,
            H = h,
            patch = patch,
            posts = posts,
            tray = tray,
            sol = sol,
            note = note,
            dbl = dbl ?? [],
            spotVi = spotVi,
            spotEn = spotEn,
            teach1 = teach1,
            fixedTray = fixedTray,
        };

    public static BoardDef[] ReadTable(string json) => [.. JArray.Parse(json).Select(ReadRow)];

    static BoardDef ReadRow(JToken line)
    {
        // All 14 columns must be there, even those that Bd makes optional: a shorter row fails
        // with an index error.
        JToken[] row = [.. line];
        TrayDef[] tray = [.. row[6].Select(entry => T((string)entry[0]!, (int)entry[1]!))];
        SolDef[] sol = [.. row[7].Select(entry => S((int)entry[0]!, Numbers(entry[1]!), Numbers(entry[2]!)))];
        return Bd(
            (int)row[0], (string)row[1]!, (int)row[2], (int)row[3], Numbers(row[4]), Numbers(row[5]), tray, sol, (string)row[8]!,
            Numbers(row[9]), (string?)row[10], (string?)row[11], (bool)row[12], (bool)row[13]);

        // A JSON null has no children, so it gives an empty array and not an error.
        static int[] Numbers(JToken list) => [.. list.Children().Select(number => (int)number)];
    }
}
