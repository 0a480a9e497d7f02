/*
 * Turns decks into one-line texts and back, and gives access to them by number. Decode reads the
 * ready decks here and the rows of the table; Encode writes the same form. BoardData is the way in
 * for the methods that take a number, while Generate and Solve pass on to Rules with fixed limits.
 */
using System.Globalization;

namespace Velmora.MiniGames.PlugMatch;

// The ten decks that jobs play, and the table of those that a plan can ask for by number.
public sealed partial class PlugMatchGame
{
    /// <summary>
    /// A character's value is its index, so one character holds 0 to 35.
    /// </summary>
    const string Digits = "0123456789abcdefghijklmnopqrstuvwxyz";

    /// <summary>A cell's letter, from <see cref="Deck.NoSocket"/> up.</summary>
    const string CellLetters = "._01234";

    /// <summary>Two a tier. The first teaches; the others are the generator's.</summary>
    public static readonly Deck[] BOARDS =
    [
        Rules.Tutorial(),
        Decode("0 2 33 _1__00__1 1010 4173 4 15413478"),
        Decode("1 18 34 ____001_1.2. 01021 37a14 6 35781346a43a"),
        Decode("1 35 43 __11__02._0. 21100 15a73 6 a6523a637617"),
        Decode("2 19 43 10__20__.__. 0102 2165 8 176a7621a9549560"),
        Decode("2 26 43 .00._21_____ 0021 69a5 8 a45145921a67a671"),
        Decode("3 56 44 ._2__01_._10..3. 301102 2617ae 10 7527a91a6b56e47e9542"),
        Decode("3 75 35 ._._0_21_03_.1. 013021 145da9 10 17487bd7a65a8d7497b9"),
        Decode("4 5 44 .__0__41__2_103. 4012301 849db6a 14 d591b96d9e8956954217ac6a5623"),
        Decode("4 3 45 ._.._04_1____302..1. 2130104 9485bae 14 81561568e6a74a5d8e9faiba75a8"),
    ];

    public static readonly BoardTable<string> MORE = new("boards/plugmatch.json", row => (string)row[0]!);

    /// <summary>
    /// Must stay below BOARDS and MORE: static fields are set in the order of the text, and this
    /// one takes both as they are at that moment.
    /// </summary>
    static readonly TieredBoards<Deck> boards = new(BOARDS, MORE, (_, code) => Decode(code));

    public static Deck BoardData(int b) => boards[b];

    /// <summary>Tier, seed, size, cells, the plugs' colours and cells, the fewest moves, the solution. Cords are the tier's.</summary>
    public static Deck Decode(string s)
    {
        // In "0 2 33 _1__00__1 1010 4173 4 15413478" the nine cells at width 3 make three rows.
        // Plugs of colours 1, 0, 1, 0 start in cells 4, 1, 7, 3, and the moves are 1 to 5, 4 to 1,
        // 3 to 4 and 7 to 8.
        string[] fields = s.Split(' ');
        int tier = B36(fields[0][0]);
        int seed = int.Parse(fields[1], CultureInfo.InvariantCulture);
        // The index is shifted by NoSocket: '.' gives -2, '_' gives -1 and '0' gives colour 0.
        int[] cells = [.. fields[3].Select(letter => CellLetters.IndexOf(letter) + Deck.NoSocket)];
        // Only the width is read from the size. The fewest moves are not read either, as Min
        // counts the solution. Cords come from the tier, so changing a tier's groups changes its
        // stored decks.
        return new(tier, seed, B36(fields[2][0]), cells, [.. fields[4].Select(B36)], [.. fields[5].Select(B36)], Rules.TIERS[tier].Groups)
        {
            Solution = [.. fields[7].Chunk(2).Select(move => (B36(move[0]), B36(move[1])))],
        };
    }

    public static string Encode(Deck d)
    {
        string cells = string.Concat(d.Cells.Select(cell => CellLetters[cell - Deck.NoSocket]));
        string solution = Written(d.Solution.SelectMany(move => new[] { move.From, move.To }));
        // Keeps the order that Decode expects, with numbers written the same way in each language.
        return FormattableString.Invariant(
            $"{d.Tier} {d.Seed} {d.Cols}{d.Rows} {cells} {Written(d.Colors)} {Written(d.Start)} {d.Min} {solution}");

        static string Written(IEnumerable<int> numbers) => string.Concat(numbers.Select(n => Digits[n]));
    }

    public static Deck? Generate(int tier, int seed) => Rules.Generate(tier, seed, 250000);

    public static List<(int From, int To)>? Solve(Deck b, int[] at) => Rules.Solve(b, at, 600000);

    public static int MinOf(int b) => BoardData(b).Min;

    public static string NoteOf(int b)
    {
        var d = BoardData(b);
        string groups = string.Join(" + ", d.Groups.Select(group => Named(group.Members.Length, group.Ring)));
        return $"{d.Cols}×{d.Rows} · {d.Plugs} phích · {d.Colors.Distinct().Count()} màu · {groups} · {d.Min} bước";

        // The ring is tested first, so only an open group of two is called a pair.
        static string Named(int plugs, bool ring) => ring ? $"vòng {plugs}" : plugs == 2 ? "cặp" : $"chuỗi {plugs}";
    }

    /// <summary>
    /// Gives -1 for a character outside Digits, without an exception.
    /// </summary>
    static int B36(char c) => Digits.IndexOf(c);
}
