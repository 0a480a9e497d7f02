/*
 * Tests how puzzles are read, merged, generated and checked. CustomPuzzle writes a file into the
 * player's folder and reloads, after which Puzzles must find the new records. Verify returns a
 * list of faults in a fixed order, empty for a sound puzzle. One test goes the whole way, from the
 * generator through the file to a game played to its end.
 */
using Newtonsoft.Json;

namespace MiniGameTests;

public class CustomPuzzleTests
{
    [Fact]
    public void EverythingThatShipsPassesTheSelfCheck() => Rig.Run(() => Assert.Empty(MiniGameVerify.VerifyAll()));

    [Fact]
    public void ThePlayersFileLiesOverTheShippedOneAndTheLaterPuzzleStands() => Rig.Run(() =>
    {
        // With no custom puzzles stored, numbering begins at 1001.
        Assert.Equal(1001, Puzzles.NextNumber("tape"));
        string content = Files.InData("test content");
        Files.Write(Path.Join(content, "MiniGamePuzzles/tape.json"),
            "{puzzles: [{number: 1007, name: 'kept'}, {number: 1005, name: 'old'}]}");
        // The folder goes in front, so its tape.json is found as the shipped file.
        Resources.Folders = [content, .. Resources.Folders];
        CustomPuzzle.Write("tape",
            "{puzzles: [{number: 1009}, {number: 1005, name: 'first'}, null, {number: 1005, name: 'last'}, {number: 7}]}");

        // Both files are merged and sorted by number, and the null entry is dropped. Of the three
        // records numbered 1005 the last in the player's file wins.
        Assert.Equal([7, 1005, 1007, 1009], Puzzles.File("tape").puzzles.Select(puzzle => puzzle.number));
        // Number 7 is listed in the file, yet Find doesn't hand it out. The next free number is
        // one above the highest, 1009.
        Assert.Equal(("last", null, 1010), (Puzzles.Find("tape", 1005)!.name, Puzzles.Find("tape", 7), Puzzles.NextNumber("tape")));

        // A file that can't be parsed is logged and left out as a whole, so the shipped 1005 comes
        // back.
        CustomPuzzle.Write("tape", "{puzzles: [{number: 'x'");
        Assert.Equal("old", Puzzles.Find("tape", 1005)!.name);
        Rig.ExpectLog("[MiniGames] puzzles from ");
    });

    /// <summary>
    /// With a seed of -1 the puzzle is copied from an existing job, and tape's 250 becomes job 100.
    /// Other seeds generate one, and the source records job and seed.
    /// </summary>
    [Theory]
    [InlineData("traces", 10, -1, "copy:10")]
    [InlineData("tape", 250, -1, "copy:100")]
    [InlineData("rotate", 14, 5, "seed:14:5")]
    [InlineData("solder", 3, 77, "seed:3:77")]
    public void AGeneratedPuzzleIsSoundAndPlaysFromItsFile(string game, int job, long seed, string source) => Rig.Run(() =>
    {
        var puzzle = Puzzles.Clone(Puzzles.FromGenerator(game, job, seed));
        Assert.Equal(source, puzzle.source);
        Assert.Empty(Puzzles.Verify(game, puzzle));

        CustomPuzzle.Store(game, puzzle);
        List<MiniGameResult> results = [];
        // The request names a job as well, but the puzzle number takes precedence and becomes the
        // session's job.
        MiniGames.Open(new MiniGameRequest { Game = game, Job = 14, Puzzle = CustomPuzzle.Number, Done = results.Add });
        Assert.Equal(CustomPuzzle.Number, MiniGameView.Current!.Session.Job);
        var player = AutoPlayer.Play(MiniGameView.Current, dragFrames: 4);
        // The player is moved one step at a time until it is done; only then does it matter
        // whether the game has closed.
        Rig.Until(() => !player.MoveNext() && !MiniGames.IsOpen);
        Assert.Equal([MiniGameResult.Fixed], results);
    });

    /// <summary>
    /// A path is a starting cell followed by moves. In '0L,4RRR' on a board of 4, the first leaves
    /// cell 0 to the left, to -1,0, and the second fills the second row, so 1 + 4 = 5 of 16 cells
    /// are used. The faults must come in just this order.
    /// </summary>
    [Theory]
    [InlineData("traces", "n: 9, paths: '0RLR'",
        "board 9×9: 4…8|1 pairs: 2…8|cell 0,0 used twice|cell 1,0 used twice|the paths fill 2 of 81 cells")]
    [InlineData("traces", "n: 4, paths: '0L,4RRR'", "cell -1,0 off the board|the paths fill 5 of 16 cells")]
    [InlineData("traces", "n: 4, paths: '0RRRRRRR,8RRRRRRR'", "no solution")]
    [InlineData("tape", "n: 4, pieces: [{kind: 'led', cells: [0,0, 1,0, 2,0, 9], atX: 3}, {kind: 'led'}]",
        "two parts of one kind (colour)|led off the board")]
    [InlineData("rotate", "cols: 9, rows: 1, solved: [1]", "board 9×1: 2…8|tiles: cols × rows each")]
    [InlineData("rotate", "cols: 2, rows: 2, src: 4, solved: [2,8,0,0], tiles: [5,8,0,0]",
        "the source is off the board|tile 0: not a turn of its solved tile")]
    [InlineData("rotate", "cols: 2, rows: 2, solved: [2,1,0,0], tiles: [2,8,0,0]",
        "the solution does not light every tile|it starts solved")]
    [InlineData("solder", "pts: [10,200, 60,200, 200,400, 300,400], edges: [0,1, 2,3]",
        "2 lines: at least 3|no one-stroke path|joint 0 off the board (x 20…370, y 150…610)|joints 0,1 closer than 90")]
    [InlineData("solder", "pts: [50,200, 350,200, 200,240], edges: [0,1, 1,2, 2,0]", "joint 2 on line 0-1")]
    [InlineData("solder", "pts: [50,200], edges: [0,0, 0,0, 0,4]", "line 0-4: no such joint")]
    [InlineData("tape", "n: 4, pieces: [{kind: '99', cells: [0,0]}, {kind: 'led', cells: [1,0]}]", "unreadable: kind 99")]
    [InlineData("simon", "", "no game simon")]
    public void TheCheckNamesARecordsFaults(string game, string record, string faults) =>
        Assert.Equal(faults.Split('|'), Puzzles.Verify(game, JsonConvert.DeserializeObject<Puzzle>($"{{{record}}}")!));

    [Fact]
    public void WhatCannotBeReadOrMadeIsSaidSo()
    {
        // Verify turns an unreadable record into a fault, whereas the generator throws for a game
        // it doesn't know.
        Assert.StartsWith("unreadable: ", Puzzles.Verify("traces", new Puzzle { n = 4 }).Single());
        Assert.Equal("game rewire", Assert.Throws<ArgumentException>(() => Puzzles.FromGenerator("rewire", 1, 1)).Message);
    }
}
