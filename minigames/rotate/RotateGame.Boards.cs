using System.Globalization;
using Newtonsoft.Json.Linq;

namespace Velmora.MiniGames.Rotate;

// The table of boards, and the rules that each brings.
public sealed partial class RotateGame
{
    /// <param name="Pt">0 for the teaching board, else its tier + 1.</param>
    /// <param name="Idx">Its place among the boards of that tier. With Pt it seeds the starting turns.</param>
    /// <param name="T">The board, as <see cref="Parse"/> reads it.</param>
    /// <param name="Spot">The letter of the tile that a card points out when the board is first met; a blank for none.</param>
    public sealed record BoardDef(int Pt, int Idx, string T, string Note, char Spot, string? SpotVi, string? SpotEn);

    /// <summary>The table's resource: a JSON list of boards, each a list of the arguments of <see cref="B"/>.</summary>
    public const string TablePath = "boards/rotate.json";

    public static readonly string[] RULES = ["usb", "screw", "jumper"];

    public static readonly BoardTable<BoardDef> BOARDS = new(TablePath, ReadRow);

    public static int BoardCount => BOARDS.Count;

    public static BoardDef B(int pt, int idx, string t, string note, char spot = ' ', string? vi = null, string? en = null) =>
        new(pt, idx, t, note, spot, vi, en);

    public static BoardDef BoardOf(int b) => BOARDS.Numbered(b);

    public static int[] BoardsOfTier(int pt) => BOARDS.NumbersOf(board => board.Pt == pt);

    /// <summary>Below 0: the teaching board.</summary>
    public static int[] TierBoards(int tier) => BoardsOfTier(Math.Clamp(tier, -1, Tiers.MAX) + 1);

    public static int TierOfBoard(int b) => BoardOf(b).Pt - 1;

    public static string NoteOf(int b) => BoardOf(b).Note;

    /// <summary>
    /// Rows are parted by "/" and cells by blanks. A cell is ".." or a letter and its solved mask in hexadecimal: P the battery,
    /// U the USB port, o and c their lamps, x a jumper, s a screwed wire, w a wire.
    /// </summary>
    /// <exception cref="FormatException">A cell is neither.</exception>
    public static (int C, int R, Part?[] cells) Parse(string str)
    {
        string[][] rows = [.. str.Split('/').Select(row => row.Trim().Split(' ', StringSplitOptions.RemoveEmptyEntries))];
        return (rows[0].Length, rows.Length, [.. rows.SelectMany(row => row).Select(ParseCell)]);
    }

    /// <summary>The rule words of a board or, without one, those that every board of the tier has.</summary>
    public static HashSet<string> PlanRules(int tier, int board)
    {
        if (board > 0)
            return RulesOf(Math.Min(board, BoardCount));
        int[] boards = TierBoards(tier);
        return boards is [] ? [] : [.. RULES.Where(rule => boards.All(b => RulesOf(b).Contains(rule)))];
    }

    public static HashSet<string> RulesOf(int b)
    {
        if (b <= 0 || b > BoardCount)
            return [];
        string[] tokens = BoardOf(b).T.Split([' ', '/'], StringSplitOptions.RemoveEmptyEntries);
        return [.. tokens.SelectMany(token => RULES.Where(rule => token[0] == TokenOf(rule)))];
    }

    public static char TokenOf(string rule) => rule switch { "usb" => 'U', "screw" => 's', _ => 'x' };

    static Part? ParseCell(string token)
    {
        if (token == "..")
            return null;
        if (token.Length < 2 || !char.IsLetter(token[0]))
            throw new FormatException($"'{token}' is no cell of a board");
        char letter = token[0];
        return new Part
        {
            kind = letter switch { 'P' or 'U' => Kind.Src, 'o' or 'c' => Kind.Led, 'x' => Kind.Cross, _ => Kind.Wire },
            sol = int.Parse(token.AsSpan(1, 1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture),
            owner = letter is 'c' or 'U' ? 1 : 0,
            screw = letter == 's',
            fix = letter is 'P' or 'U' or 'x' or 's',
        };
    }

    static BoardDef ReadRow(JToken[] row) =>
        B((int)row[0], (int)row[1], (string)row[2]!, (string)row[3]!, (char)row[4], (string?)row[5], (string?)row[6]);
}
