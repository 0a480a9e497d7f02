using System.Globalization;

namespace Velmora.MiniGames.Battery;

// The ten boards that jobs play, and the table of those that a plan can ask for by number.
public sealed partial class BatteryGame
{
    public static readonly string[] SZ_NAME = ["AA", "AAA"];

    public static readonly Spec[] SPECS =
    [
        new([new(2, 0), new(2, 0), new(2, 0)], 2, 0, 5, 8, false, 0),
        new([new(3, 0), new(3, 0), new(3, 0)], 2, 0, 10, 13, false, 0),
        new([new(3, 0), new(3, 0), new(3, 0)], 1, 0, 12, 15, true, 0),
        new([new(3, 0), new(3, 0), new(3, 1), new(3, 1)], 1, 0, 14, 18, true, 0.06),
        new([new(3, 0), new(3, 0), new(3, 1), new(3, 1)], 2, 1, 15, 19, true, 0.12),
    ];

    /// <summary>The first is made by hand, and teaches.</summary>
    public static readonly Deck[] DECK =
    [
        Decode(0, "1|22|1,2,3,1,|3414x1132410", SPECS[0] with { holders = [new(2, 0), new(2, 0)], tray = 1 }),
        Decode(0, "3|222|4,3,0,3,1,5,|1636x3014505250323632"),
        Decode(1, "3|333|30,2,05,1,42,5,|0606x04626x2545454245321230621603"),
        Decode(1, "1|333|45,2,14,1,20,2,|0646x41626x22143214306054626x2643643"),
        Decode(2, "1|333|23,0,34,4,40,1,|4646x45411500122036252646x46254606x0641"),
        Decode(2, "9|333|30,0,42,2,40,5,|4606x05452540236010606x06012626x26234646x4645"),
        Decode(3, "5|3333|02,0,22,1,77,5,45,7,|0828x23012328230808x08012828x28237878x7674565856"),
        Decode(3, "3|3333|10,2,23,0,57,7,44,7,|1828x23102328230808x08017878x76744655478566848x4865"),
        Decode(4, "3|4333|20,1,22,0,57,6,56,5,1|0828x21010108013802328232828x28236868x64658477858x5874"),
        Decode(4, "56|3433|12,3,11,2,46,5,66,4,3|0818x11030128033828304868x65457546768674848x48456868x6867"),
    ];

    public static readonly BoardTable<string> MORE = new("boards/battery.json", row => (string)row[0]!);

    static readonly TieredBoards<Deck> boards = new(DECK, MORE, (tier, code) => Decode(tier, code));

    /// <summary>Of the table's decks, only the one started last keeps its distances.</summary>
    static Deck? lastMore;

    public static Deck BoardData(int b) => boards[b];

    public static int MinOf(int b) => BoardData(b).min;

    public static string NoteOf(int b)
    {
        var board = BoardData(b);
        return $"{board.holders.Length} ngăn · khay {board.tray} · {board.min} bước{(board.turns > 0 ? $" ({board.turns} quay)" : "")}"
            + (board.holders[0].size != board.holders[^1].size ? " · AA+AAA" : "");
    }

    /// <summary>
    /// Four fields parted by "|", all in single digits but the first: the seed, the count of each type, the lists parted by commas, and the
    /// solution, each move its list, the list that it goes to or "x" for a turn, and its battery.
    /// </summary>
    public static Deck Decode(int tier, string code, Spec? spec = null)
    {
        spec ??= SPECS[tier];
        string[] fields = code.Split('|');
        Kind[] types = [.. spec.holders.Zip(Digits(fields[1]), (holder, count) => new Kind(holder.size, count))];
        long seed = long.Parse(fields[0], CultureInfo.InvariantCulture);
        return new(tier, seed, spec.tray, spec.holders, types, [.. fields[2].Split(',').Select(Digits)])
        {
            solution = [.. Digits(fields[3]).Chunk(3).Select(move => new Mv(move[0], move[1], move[2]))],
        };

        static int[] Digits(string text) => [.. text.Select(digit => digit == 'x' ? -1 : digit - '0')];
    }

    public static string Encode(Deck board) => string.Join(
        '|', board.seed, string.Concat(board.types.Select(type => type.count)),
        string.Join(',', board.start.Select(list => string.Concat(list))),
        string.Concat(board.solution.Select(move => $"{move.from}{(move.Turn ? "x" : move.to)}{move.bat}")));

    public static Deck? Generate(int tier, long seed) => Batt.Generate(tier, seed, null, 3000, 0);

    /// <summary>Waits for the deck's analysis, if it is still running.</summary>
    public static Dictionary<long, int> DistOf(Deck board) => StartAnalysis(board).Result;

    /// <summary>A shortest way to a win; null when there is none.</summary>
    public static List<Mv>? Solve(Deck board, List<int>[] st) => Batt.PathFrom(board, st, DistOf(board));

    /// <summary>On a worker: the largest boards take longer than opening a game may, and less long than a first move.</summary>
    static Task<Dictionary<long, int>> StartAnalysis(Deck board) =>
        board.dist ??= Task.Run(() => Batt.Analyse(board, board.StartState(), Batt.MostPositions, 0).dist);
}
