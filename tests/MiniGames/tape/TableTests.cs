/*
 * Holds the built-in table of boards to its rules and tries out the check that guards it.
 * VerifyBoards returns a list of faults, empty for a sound table; it is run on the table itself
 * and on six small boards, five of them spoiled on purpose. CountWays is tried separately through
 * Ways, which builds a 4 by 2 board for each question. The last cases turn to TapeLevel, which
 * makes a level from a job number, and to TapeSolvable, which judges it.
 */
using static Velmora.MiniGames.Tape.TapeGame;

namespace MiniGameTests;

public class TableTests
{
    [Fact]
    public void EveryBoardHasExactlyOneWay() => Rig.Run(() => Assert.Empty(VerifyBoards()));

    [Theory]
    [InlineData(1, 0, "4:53", 1, 3, 0, 0, 13, 16)]
    [InlineData(2, 35, "4:1 5:72", 0, 4, 0, 0, 15, 18)]
    [InlineData(3, 18, "4:1 5:8 6:64", 0, 3, 1, 2, 14, 20)]
    [InlineData(4, 19, "5:3 6:6 7:64", 0, 3, 2, 3, 15, 24)]
    [InlineData(5, 16, "8:8 9:62", 2, 4, 2, 4, 24, 30)]
    public void ATierKeepsToItsRanges(
        int tier, int wires, string pieces, int leastPosts, int mostPosts,
        int leastDoubles, int mostDoubles, int leastCells, int mostCells) => Rig.Run(() =>
    {
        BoardDef[] boards = [.. BOARDS.Where(board => board.tier == tier)];
        Assert.Equal(wires, boards.Count(board => board.wire));
        // Each entry is a tray size and the number of boards that have it: "4:1 5:72" is one board
        // with 4 pieces and 72 with 5.
        Assert.Equal(pieces, string.Join(' ', boards.CountBy(board => board.tray.Length).Select(n => $"{n.Key}:{n.Value}").Order()));
        Assert.All(boards, board =>
        {
            Assert.InRange(board.posts.Length, leastPosts, mostPosts);
            Assert.InRange(board.dbl.Length, leastDoubles, mostDoubles);
            Assert.InRange(board.patch.Length, leastCells, mostCells);
            Assert.Empty(board.posts.Intersect(board.dbl));
            Assert.Equal(board.sol.OrderBy(x => x.cells[0]), board.sol);
        });
    });

    [Fact]
    public void TheTableHasItsMixAndNoBoardTwice() => Rig.Run(() =>
    {
        // Entries are alike when both n and hole agree. No board has more than 2 alike, and 159
        // boards have such a pair.
        int[] mostAlike = [.. BOARDS.Select(board => board.tray.CountBy(entry => (entry.n, entry.hole)).Max(alike => alike.Value))];
        Assert.Equal((159, 2), (mostAlike.Count(alike => alike == 2), mostAlike.Max()));
        Assert.Equal(335, BOARDS.Count(board => board.posts.Length > 0));
        Assert.Equal(13, BOARDS.Count(board => board.note.Contains(" · 2 chỗ rách · ")));
        Assert.Equal("8×6 · 6 miếng · 2 ô ×2", NoteOf(304));
        Assert.Equal([1, 264, 265, 266, 267, 268, 269], BoardsOfTier(-1));
        // Likeness writes a board in eight ways, two mirrorings by four quarter turns, and returns
        // the text that sorts first. Boards that differ just by turning or mirroring therefore
        // give the same text.
        Assert.Distinct(BOARDS.Select(Likeness));

        // The same for a burn with its posts and ×2 cells, however it is turned or mirrored.
        static string? Likeness(BoardDef b) => new[] { 1, -1 }
            .Select(flip => Norm(b.patch.Select(c => new Sq(flip * (c % b.W), c / b.W, b.posts.Contains(c), b.dbl.Contains(c) ? 2 : 1))))
            .SelectMany(burn => Enumerable.Range(0, 4).Select(quarters => string.Join(' ', Turned(burn, quarters))))
            .Min(StringComparer.Ordinal);
    });

    [Fact]
    public void WaysAreCountedWithoutOrderAndWithoutSwapsOfEqualPieces() => Rig.Run(() =>
    {
        // A square of four cells takes two I2 side by side or one above the other: 2 ways.
        // Exchanging the equal pieces would make it 4 and is not counted. With a limit of 1 the
        // count stops at 1.
        Assert.Equal(2, Ways([0, 1, 4, 5], [], [], 9, T("I2"), T("I2")));
        Assert.Equal(1, Ways([0, 1, 4, 5], [], [], 1, T("I2"), T("I2")));
        // The O4 cannot lie in a single row and stays in the tray, so a finish need not use every
        // piece.
        Assert.Equal(1, Ways([0, 1, 2, 3], [], [], 9, T("I2"), T("I2"), T("O4")));
        // Cell 1 must be covered twice, so the pieces overlap there: one lies on 0 and 1, the
        // other on 1 and 2.
        Assert.Equal(1, Ways([0, 1, 2], [], [1], 9, T("I2"), T("I2")));
        Assert.Equal(2, Ways([0, 1, 2, 3], [], [], 9, T("I1"), T("I3")));
        // The post at 1 needs the hole of the I3 over it. That puts the I3 on 0 to 2 and leaves 3
        // for the I1.
        Assert.Equal(1, Ways([0, 1, 2, 3], [1], [], 9, T("I1"), T("I3", 1)));
        Assert.Equal(0, Ways([0, 1], [1], [], 9, T("I2")));
        // With nothing to cover, laying nothing is the one way.
        Assert.Equal(1, Ways([], [], [], 9, T("I2")));

        static int Ways(int[] patch, int[] posts, int[] dbl, int limit, params TrayDef[] tray) =>
            Quiet([Bd(1, "pack", 4, 2, patch, posts, tray, [], "", dbl)], 1).CountWays(limit);
    });

    [Fact]
    public void TheCheckNamesWhatIsWrongWithABoard() => Rig.Run(() =>
    {
        // Two I2 end to end fill the top row. Each later entry spoils a copy, and faults are
        // numbered by place in the table. In board 4 the second piece goes on cells 1 and 2, meets
        // the first on cell 1 and is refused, which leaves 2 of 4 cells covered.
        var sound = Bd(1, "pack", 4, 2, [0, 1, 2, 3], [], [T("I2"), T("I2")], [S(0, [0, 1]), S(1, [2, 3])], "");
        BoardDef[] table =
        [
            sound,
            sound with { tray = [T("I2"), T("I2"), T("I4")] },
            sound with { sol = [S(0, [0, 1]), S(0, [2, 3])] },
            sound with { sol = [S(0, [0, 1]), S(1, [1, 2])] },
            sound with { tray = [T("I2"), T("V3")] },
            sound with { patch = [0, 1, 4, 5], tray = [T("O4")], sol = [S(0, [0, 1, 4, 5])], fixedTray = true },
        ];
        Assert.Equal(
            [
                "tape: boards per tier 0,6,0,0,0,0, wanted 7,53,73,73,73,70",
                "tape board 2: 3 tray pieces, the solution lays 2",
                "tape board 2: 2 ways to finish, wanted 1",
                "tape board 3: solution piece 0",
                "tape board 3: the solution covers 2/4",
                "tape board 4: piece 1 refused (That overlaps a piece)",
                "tape board 4: the solution covers 2/4",
                "tape board 5: piece 1 (V3) cannot turn into its solution",
                "tape board 5: the solution covers 2/4",
                "tape board 5: 0 ways to finish, wanted 1",
                "tape board 6: a set tray needs taps 0, wanted 1",
            ],
            VerifyBoards(table));
    });

    [Theory]
    [InlineData(3, "led 0,1 0,0 at 3,1 turned 0; cap 0,1 0,0 at 4,2 turned 0; chip 1,0 1,1 0,0 0,1 at 1,0 turned 0")]
    [InlineData(2, "term 0,0 0,1 1,1 at 0,2 turned 1; header 1,0 1,1 1,2 0,1 at 1,1 turned 0; cap 0,0 1,0 at 0,1 turned 0; " +
        "chip 1,2 0,2 1,1 0,1 1,0 0,0 at 3,1 turned 3")]
    public void ASeedAlwaysGivesTheSameLevel(int job, string pieces) => Rig.Run(() =>
        Assert.Equal(pieces, string.Join("; ", TapeLevel(job, -1).pieces
            .Select(p => $"{p.kind} {string.Join(' ', p.@base)} at {p.at} turned {p.trayRot}"))));

    [Fact]
    public void EveryJobHasALevelThatCanBeSolved() => Rig.Run(() =>
    {
        for (int job = 1; job <= Tiers.JOBS; job++)
        {
            (int n, var pieces) = TapeLevel(job, -1);
            Assert.True(TapeSolvable(n, pieces), $"job {job}");
            Assert.Distinct(pieces.Select(piece => piece.kind));
            // The first piece added a second time must make the level unsolvable, which shows that
            // TapeSolvable can also say no.
            Assert.False(TapeSolvable(n, [.. pieces, pieces[0]]));
        }
    });
}
