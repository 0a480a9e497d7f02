/*
 * Supplies boards by number and turns them into text and back. BoardData looks a number up in
 * boards, which joins the built-in DECK with the rows of MORE, decoded by DecodeMore. Encode
 * writes the same seven fields that DecodeMore reads, so a change to one needs the same change in
 * the other. Solve and Generate hand over to Laser with fixed limits, and NoteOf sums a board up
 * in a line.
 */
namespace Velmora.MiniGames.LaserMirror;

// The ten boards that jobs play, and the table of those that a plan can ask for by number.
public sealed partial class LaserMirrorGame
{
    /// <summary>The first one teaches; the others are the generator's.</summary>
    public static readonly Level[] DECK =
    [
        new(0, 11, 5, 5, 4, 3, 2, "..L............#...S.....", [], 1, 0, "2,3,m,1", [1, 7, 10, 6, 0, 1, 2, 1]),
        new(0, 17, 6, 6, 0, 4, 0, "...#.....L......#..###..S......#....",
            [], 2, 0, "5,4,m,0 5,1,m,1", [1, 29, 43, 28, 0, 2, 3, 0]),
        new(1, 6, 6, 7, 1, 6, 3, "..##.#...L...#....#...L.....L........S....",
            [], 3, 0, "1,5,m,0 4,5,m,0 4,1,m,1", [1, 131, 196, 10, 0, 3, 4, 1]),
        new(1, 4, 6, 7, 5, 1, 2, "#.#..#.....SL............L..##.#..#...L...",
            [], 3, 0, "0,1,m,0 0,4,m,1 2,4,m,1", [1, 169, 253, 16, 0, 3, 5, 2]),
        new(2, 17, 7, 7, 0, 4, 0, ".L....#....L......B#.L....#.SB..#.#........###...",
            [18, 1, 29, 1], 3, 0, "1,4,b,0 1,2,m,0 4,2,b,0 4,0,m,1 0,0,m,0", [1, 181, 276, 3, 0, 3, 6, 0]),
        new(2, 8, 7, 7, 2, 0, 1, "..SLL.....##..B.....#.#..#.......#.......#BL...#.",
            [14, 1, 42, 0], 3, 0, "2,6,m,0 0,6,b,1 0,2,b,0 5,2,m,0 5,0,m,1", [1, 306, 474, 1, 0, 3, 6, 2]),
        new(3, 26, 7, 8, 0, 5, 0, ".B...L.....#...L....##...L.....#..#S...###...L#.........",
            [1, 1], 3, 1, "3,5,m,1 3,7,m,0 1,7,m,1 1,3,s,0 1,0,b,0", [1, 4858, 7335, 169, 0, 4, 7, 0]),
        new(3, 15, 7, 8, 0, 4, 0, "#.#..#...#......L...B.#.....S..........L#...#.....L..#..",
            [20, 0], 3, 1, "4,4,m,1 4,6,m,1 1,4,s,1 6,6,m,0 6,2,b,1", [1, 9593, 14534, 385, 0, 4, 8, 1]),
        new(4, 40, 8, 8, 7, 3, 2, "..L...B.#.......#........X##.#.S....LL..L...............#.#..#X.",
            [6, 0], 4, 1, "6,3,m,1 6,0,b,1 4,0,s,0 4,6,m,0 0,6,m,1 0,4,m,0", [1, 12427, 21148, 373, 1638, 5, 8, 12]),
        new(4, 33, 8, 8, 1, 0, 1, ".S.......B.....LL#.#........#...#..L....#...L.##X..X.........#.#",
            [9, 0], 4, 1, "1,1,b,1 5,1,s,1 5,5,m,0 3,5,m,1 3,3,m,1 0,3,m,1", [1, 23540, 37814, 182, 1898, 5, 10, 43]),
    ];

    public static readonly BoardTable<string> MORE = new("boards/laser.json", row => (string)row[0]!);

    /// <summary>
    /// Must stay below DECK and MORE: static fields are set in the order of the text, and above
    /// them it would be given nulls.
    /// </summary>
    static readonly TieredBoards<Level> boards = new(DECK, MORE, DecodeMore);

    public static Level BoardData(int b) => boards[b];

    public static Solved Solve(Level level) => Laser.Solve(level, 3_000_000, 20, int.MaxValue);

    /// <summary>
    /// A tier out of range is moved to the nearest one. The result can be null, so a caller has to
    /// check it.
    /// </summary>
    public static Level? Generate(int tier, int seed) => Laser.Generate(Math.Clamp(tier, 0, Tiers.MAX), seed, 300, 1_500_000);

    public static string NoteOf(int b)
    {
        var level = BoardData(b);
        (int Count, string Word)[] extras =
            [(level.TrayS, "lăng kính"), (level.Bolt.Count(turn => turn >= 0), "vít"), (Laser.CountOf(level.Cells, 'X'), "chip đỏ")];
        string listed = string.Concat(extras.Where(extra => extra.Count > 0).Select(extra => $" · {extra.Count} {extra.Word}"));
        return $"{level.W}×{level.H} · {level.TrayM} gương{listed} · {level.MinMoves} bước";
    }

    /// <summary>Parted by ";": seed, source, cells, bolts, tray, solution and the generator's figures. The size is the tier's.</summary>
    public static Level DecodeMore(int tier, string s)
    {
        string[] f = s.Split(';');
        int[] source = Numbers(f[1]), tray = Numbers(f[4]);
        // Puts commas between the characters, so "23m1" becomes "2,3,m,1", the form used in DECK.
        // One character for a coordinate means that X and Y can't go beyond 9.
        string solution = string.Join(' ', f[5].Split(' ').Select(spot => string.Join(',', spot.ToCharArray())));
        // The text holds neither tier nor size, so it must be read with a tier whose size is the
        // board's own.
        return new(
            tier, Level.Number(f[0]), Laser.TIERS[tier].W, Laser.TIERS[tier].H, source[0], source[1], source[2], f[2],
            Numbers(f[3]), tray[0], tray[1], solution, Numbers(f[6]));

        // Both separators give one flat list: "18:1,29:1" becomes 18, 1, 29, 1, cell and turn by
        // turns. An empty field, as on a board without bolts, gives an empty array.
        static int[] Numbers(string field) =>
            Array.ConvertAll(field.Split([',', ':'], StringSplitOptions.RemoveEmptyEntries), Level.Number);
    }

    /// <summary>
    /// Missing stats are written as an empty last field, which is read back as an empty array and
    /// not as null.
    /// </summary>
    public static string Encode(Level b) => string.Join(
        ';', b.Seed, $"{b.SrcX},{b.SrcY},{b.SrcD}", b.CellString,
        string.Join(',', b.Bolt.Index().Where(bolt => bolt.Item >= 0).Select(bolt => $"{bolt.Index}:{bolt.Item}")), $"{b.TrayM},{b.TrayS}",
        string.Join(' ', b.Solution.Select(spot => $"{spot.X}{spot.Y}{spot.K}{spot.O}")), string.Join(',', b.Stats ?? []));
}
