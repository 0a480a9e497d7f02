/*
 * Serves the boards by number, describes them, and turns them to and from one line of text. The
 * text leaves out the solution, the press limit and the odds, which Decode works out again by
 * running the solver. DECK is decoded when the class is set up, while codes from the table go
 * through the function given to TieredBoards.
 */
using System.Globalization;

namespace Velmora.MiniGames.LightBoard;

// The ten boards that jobs play, and the table of those that a plan can ask for by number.
public sealed partial class LightBoardGame
{
    /// <summary>
    /// A digit's place is its value, so the cracked switch "i" in DECK is cell 18. One digit for a
    /// cell allows cells 0 to 35.
    /// </summary>
    const string Base36 = "0123456789abcdefghijklmnopqrstuvwxyz";

    /// <summary>The first one teaches.</summary>
    public static readonly Deck[] DECK =
    [
        Decode("0 4 33 ccccccccc - - 111010010 100"),
        Decode("0 1 33 ccccccccc - - 100101011 0"),
        Decode("1 2 44 cccccccccccccccc - - 1110011100001101 19"),
        Decode("1 3 44 cccccccccccccccc - - 1011111000100110 0"),
        Decode("2 1 44 xxxxxxxxxxxxxxxx - - 0001110110000011 0"),
        Decode("2 1 44 kkkkkkkkkkkkkkkk - - 0010010110000000 0"),
        Decode("3 1 44 clccclclccclclcl - - 0010001111011101 0"),
        Decode("3 1 44 xkxxxkxkxxxkxkxk - - 0100000110001111 0"),
        Decode("4 1 54 xxcxccccxcccxxcxxxcc i 9 10101111010111101101 0"),
        Decode("4 1 55 klkklkkllkllkklklkkkklkkk 1 9 1010000011101111010101110 0"),
    ];

    public static readonly BoardTable<string> MORE = new("boards/lightboard.json", row => (string)row[0]!);

    /// <summary>
    /// Initialisers run from top to bottom, so this has to stay below DECK and MORE, or it would be
    /// given nulls.
    /// </summary>
    static readonly TieredBoards<Deck> boards = new(DECK, MORE, (_, code) => Decode(code));

    public static Deck BoardData(int b) => boards[b];

    public static int MinOf(int b) => BoardData(b).Min;

    public static int LimitOf(int b) => BoardData(b).Limit;

    /// <summary>
    /// Takes any position, not just the start. Null when no presses solve it.
    /// </summary>
    public static int[]? Solve(Deck b, int[] lit) => Leds.Solve(b, lit)?.Sol;

    public static Deck? Generate(int tier, int seed) => Leds.Generate(tier, seed);

    public static string KindVi(char k) => k switch { 'k' => "con mã", 'l' => "hàng-cột", 'x' => "chéo", _ => "chữ thập" };

    public static string NoteOf(int b)
    {
        var deck = BoardData(b);
        (int Count, string Word)[] broken = [(deck.Dead.Length, "nứt"), (deck.Stuck.Length, "chập")];
        // An unbroken board gives an empty third part, which is dropped below so that no dot
        // stands alone.
        string[] parts =
        [
            $"{deck.Cols}×{deck.Rows}", string.Join(" + ", deck.Pat.Distinct().Select(KindVi)),
            string.Join(", ", broken.Where(part => part.Count > 0).Select(part => $"{part.Count} {part.Word}")), $"{deck.Min} lượt",
        ];
        return string.Join(" · ", parts.Where(part => part != ""));
    }

    /// <summary>
    /// Parted by blanks: tier, seed, columns and rows, kinds, cracked switches and shorted lamps (cells in base 36, or "-"), the lamps at
    /// the start, and the greedy players' percentage.
    /// </summary>
    public static Deck Decode(string s)
    {
        string[] f = s.Split(' ');
        var deck = new Deck(Number(f[0]), Number(f[1]), f[2][0] - '0', f[2][1] - '0', f[3], Cells36(f[4]), Cells36(f[5]), f[6]);
        // Solved reads the result at once, so the text must describe a solvable board. The tier's
        // margin goes into the limit, so a change to TIERS also moves the limits of stored boards.
        return Leds.Solved(deck, Leds.Solve(deck, Leds.StartLit(deck))!, Leds.TIERS[deck.Tier].Margin) with { Greedy = Number(f[7]) };

        static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
    }

    public static string Encode(Deck b)
    {
        // Decode reads one character for the columns and one for the rows, so neither may pass 9.
        return string.Join(' ', b.Tier, b.Seed, $"{b.Cols}{b.Rows}", b.Pat, Text(b.Dead), Text(b.Stuck), b.Start, b.Greedy);

        static string Text(int[] cells) => cells is [] ? "-" : string.Concat(cells.Select(cell => Base36[cell]));
    }

    public static int[] Cells36(string s) => s == "-" ? [] : [.. s.Select(digit => Base36.IndexOf(digit))];
}
