/*
 * Holds the built-in boards and the table of further ones, and turns boards into one line of text
 * and back. BoardData looks a board up by number through the tiered table, and MinMoves and NoteOf
 * read what it returns. DecodeMore serves both the built-in list and the table, so a change to the
 * text format touches it, Encode and the stored rows together.
 */
using System.Globalization;

namespace Velmora.MiniGames.CurrentMaze;

// The ten boards that jobs play, and the table of those that a plan can ask for by number.
public sealed partial class CurrentMazeGame
{
    /// <summary>Two a tier. The first is drawn by hand and teaches; the others are the generator's.</summary>
    public static readonly Level[] BOARDS =
    [
        new(0, 0, 4, 5, "000002003d56a00a801c", 2, 0, 16, 5, -1, [3, 3]),
        DecodeMore(0, "33,2,1,26,14,-1,35556b600aaa008ab754a8a3681dc8,03233"),
        DecodeMore(1, "7,2,1,46,3,-1,355434b600968a001e3d554ab6020a8b5c3e3d43ca955c1c,0233333"),
        DecodeMore(1, "9,1,1,45,9,-1,354376a0088aa0016ab574bea081e8b74096a9557c955494,20103032"),
        DecodeMore(2, "32,4,2,78,30,-1,23636176bc9e95e8b42a00a2b5de008aa37f775e9ca8a96a35c3d5deb60a020aa95c3d5e9555d41c,0322323331"),
        DecodeMore(2, "30,4,2,74,30,-1,35577556b57e956aa0aa00beb5ea008aa0a9557e9697568a1f5f4a1e3d48096ab77635e88889d494,32233333011"),
        DecodeMore(3, "39,4,2,98,41,-1,375743556a8095c36ab55600a9ca34a00a169e3c21d5e3e95e362a"
            + "a960bc9fca0a3c35c296a96835e3cb681d6aa3ca176a89c1d5c9d4,3202133323012"),
        DecodeMore(3, "28,2,2,90,31,-1,3574235569695ca20a2a003dd4aaa008363ca9617c9d497e097754"
            + "3e955ca02a96375d7cb5dc955d683743574a2a96a2a3c9d49dc9d4,13131332322032"),
        DecodeMore(4, "41,1,2,125,12,17,2355743576a942b5e2aaa00a96aaaaa00b7caabeb56a96abcaa29d49ea0a9f437"
            + "5e81e2a3c83e36abca20a9ea894a9696a9435c0b69c029561e9556a15d5c155dc,0311303331131032232"),
        DecodeMore(4, "14,1,2,120,41,17,3555763556a155eaa15ea003ca976aa00b6b48aa941c9e23c835560abd74a1696"
            + "9d4a2a3c2a3569ebc09e80b5c9756835e023c295d695e83e363d56a1c9c9d55dc,013333022322030212332"),
    ];

    public static readonly BoardTable<string> MORE = new("boards/currentmaze.json", row => (string)row[0]!);

    /// <summary>
    /// Static fields are set in the order of the text, so this has to stand below BOARDS and MORE,
    /// or it would be handed nulls.
    /// </summary>
    static readonly TieredBoards<Level> boards = new(BOARDS, MORE, DecodeMore);
    [Lasts(As.Cache)] static readonly Dictionary<Level, Layout> Layouts = [];

    public static Level BoardData(int b) => boards[b];

    /// <summary>
    /// The constructor runs only when the board has no layout yet; later calls get the same object
    /// back.
    /// </summary>
    public static Layout LayoutOf(Level b) => Layouts[b] = Layouts.GetValueOrDefault(b) ?? new Layout(b);

    /// <summary>Seed, the CPU's column and row, start, exit, capacitor, openings, solution. The size is the tier's.</summary>
    public static Level DecodeMore(int tier, string s)
    {
        string[] fields = s.Split(',');
        int[] n = [.. fields[..6].Select(field => int.Parse(field, CultureInfo.InvariantCulture))];
        var spec = Maze.SPECS[tier];
        // For "33,2,1,26,14,-1,…,03233" this gives seed 33, the CPU at column 2 and row 1, start
        // 26, exit 14, no capacitor, and the swipes 0, 3, 2, 3, 3. A swipe is one digit, and a
        // field that is missing or no number throws.
        return new(tier, n[0], spec.C, spec.R, fields[6], n[1], n[2], n[3], n[4], n[5], [.. fields[7].Select(digit => digit - '0')]);
    }

    /// <summary>
    /// Writes the fields in the order in which DecodeMore reads them. The tier isn't among them, so
    /// whoever stores the text must keep it too.
    /// </summary>
    public static string Encode(Level b) =>
        FormattableString.Invariant($"{b.Seed},{b.CpuX},{b.CpuY},{b.Start},{b.Exit},{b.Cap},{b.M},{string.Concat(b.Solution)}");

    public static Level? Generate(int tier, int seed) => Maze.Generate(tier, seed, 150);

    public static Maze.Route? Solve(Level b, int from, bool charged) => Maze.Solve(b, from, charged);

    /// <summary>
    /// Counts the swipes of the stored solution and searches for nothing.
    /// </summary>
    public static int MinMoves(int b) => BoardData(b).Solution.Length;

    /// <summary>
    /// The first hand-drawn board reads "4×5 · 2 bước". Cell 0 is a valid place for a capacitor, so
    /// only a negative number means none.
    /// </summary>
    public static string NoteOf(int b) =>
        $"{BoardData(b).C}×{BoardData(b).R} · {MinMoves(b)} bước{(BoardData(b).Cap >= 0 ? " · tụ điện" : "")}";
}
