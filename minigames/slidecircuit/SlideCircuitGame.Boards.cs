/*
 * Keeps the game's boards as short text codes and turns them into decks and back. BoardData looks
 * a deck up by number in the tiered table, which decodes the codes from the JSON file through
 * Decode; Encode writes the same format. NoteOf sums a board up in Vietnamese, while Solve and
 * Generate pass on to Circuit with this game's limits.
 */
using System.Globalization;

namespace Velmora.MiniGames.SlideCircuit;

// The ten boards that jobs play, and the table of those that a plan can ask for by number.
public sealed partial class SlideCircuitGame
{
    /// <summary>The character at position v stands for the tile v.</summary>
    public const string CODES = "0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ-_";

    /// <summary>The first one teaches, and is the only one made by hand.</summary>
    public static readonly Deck[] BOARDS =
    [
        Decode("0,3,3,W1,E1,0,2|65aa.a9ca|52"),
        Decode("0,24,3,W2,E1,0,5|3.556a99a|03458"),
        Decode("1,19,4,W2,E3,0,7|636a6a663a.ca3aa|edc89ab"),
        Decode("1,17,4,W0,E3,0,9|c965a3c6ca.5c3a9|bfedc8459"),
        Decode("2,7,4,W1,E3,0,11|6s3a936.96c9qa35|ba673267bfe"),
        Decode("2,6,4,W0,E3,0,13|as59c35a5caja9.a|a9dea956aed98"),
        Decode("3,29,4,W0,E2;S1,0,15|c5den5acc3a5993.|edc8956abfedc89"),
        Decode("3,1,4,W0,E1;S1,0,17|accsa693ce.5335d|6210459a621598cde"),
        Decode("4,2,4,W1,E2;S0,1,19|66qc6a3dG.5399e6|5489dea659dc89aedc8"),
        Decode("4,16,4,W3,E1;S2,1,21|65aeaaa6.a59ap7B|401267bfeab732159a654"),
    ];

    public static readonly BoardTable<string> MORE = new("boards/slidecircuit.json", row => (string)row[0]!);

    /// <summary>
    /// Static fields are set in textual order, so this must stay below BOARDS and MORE, which it
    /// takes.
    /// </summary>
    static readonly TieredBoards<Deck> boards = new(BOARDS, MORE, (_, code) => Decode(code));

    public static Deck BoardData(int b) => boards[b];

    public static int MinOf(int b) => BoardData(b).Min;

    public static string NoteOf(int b)
    {
        var deck = BoardData(b);
        int screws = ScrewsOf(deck);
        // Parts that don't apply are null and drop out in the join. The fourth tier's second board
        // gives "4×4 · đèn + mô-tơ · 1 ốc · 17 bước".
        string?[] words =
        [
            $"{deck.N}×{deck.N}", deck.Loads.Length > 1 ? "đèn + mô-tơ" : "đèn", screws > 0 ? $"{screws} ốc" : null,
            deck.Fuse ? "cầu chì" : null, $"{deck.Min} bước", b == 1 ? "hướng dẫn" : null,
        ];
        return string.Join(" · ", words.OfType<string>());
    }

    public static Port P(char side, int i) => new(side, i);

    /// <summary>
    /// Null covers both an unwinnable board and a search that hit a limit; a board already won
    /// gives an empty array.
    /// </summary>
    public static int[]? Solve(Deck d, int[] cells, int cap) => Circuit.Solve(d, cells, cap, 99)?.Solution;

    public static Deck? Generate(int tier, int seed) => Circuit.Generate(tier, seed, 3000, 0);

    /// <summary>"tier,seed,side,battery,loads,fuse,moves|cells|solution": cells in <see cref="CODES"/>, moves in hexadecimal.</summary>
    public static Deck Decode(string row)
    {
        string[] parts = row.Split('|'), head = parts[0].Split(',');
        return new(
            Number(head[0]), Number(head[1]), Number(head[2]), PortOf(head[3]), [.. head[4].Split(';').Select(PortOf)], head[5] == "1",
            Values(parts[1]), Number(head[6]), Values(parts[2]));

        static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
        static Port PortOf(string text) => P(text[0], Number(text[1..]));
        // The gap's '.' is not in CODES, so IndexOf gives the -1 that marks it. An 's' is 28, a
        // corner of 12 plus FIX; a 'G' is 42, a straight of 10 plus FUSE.
        static int[] Values(string text) => [.. text.Select(code => CODES.IndexOf(code))];
    }

    /// <summary>
    /// Fields must keep the order that Decode reads. What only the generator fills, such as Solved
    /// and Screws, is not written.
    /// </summary>
    public static string Encode(Deck d)
    {
        string head = string.Join(',', d.Tier, d.Seed, d.N, d.Power, string.Join(';', d.Loads), d.Fuse ? 1 : 0, d.Min);
        return $"{head}|{Text(d.Start)}|{Text(d.Solution)}";

        static string Text(int[] values) => string.Concat(values.Select(value => value < 0 ? '.' : CODES[value]));
    }

    /// <summary>
    /// Counts marks on the start board, since a decoded deck has no Screws.
    /// </summary>
    static int ScrewsOf(Deck deck) => deck.Start.Count(cell => Circuit.Has(cell, Circuit.FIX));
}
