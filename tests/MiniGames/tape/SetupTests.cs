/*
 * Checks what is settled before the first move: how shapes turn, which look each piece gets, which
 * board a job opens, how the tray is laid out and when a custom puzzle takes the table's place.
 * The static MiniGames settings must be in place before Start, so cases that start a job set them
 * first, directly or through Player's constructor. Custom builds a small sound puzzle, which is
 * played as it is or spoiled in one place, stored under "tape" and opened by job 1001.
 */
using static Velmora.MiniGames.Tape.TapeGame;

namespace MiniGameTests;

public class SetupTests
{
    [Fact]
    public void ShapesTurnClockwiseAndKeepTheirHole() => Rig.Run(() =>
    {
        // A turn takes (x, y) to (-y, x) and shifts the result back to zero: (0,0), (1,0), (0,1)
        // become (1,0), (1,1), (0,0). RotCells keeps the cells in that order, while the keys list
        // them row by row, with a 1 at the hole.
        var corner = ShapeOf(T("V3", 1));
        Assert.Equal("0,0,0 1,0,1 0,1,0", KeyOf(corner));
        Assert.Equal("0,0,0 1,0,0 1,1,1", KeyOf(Rot(corner)));
        Assert.Equal(corner, Rot(Rot(Rot(Rot(corner)))));
        Assert.Equal(new Sq(0, 2, true, 3), ShapeOf(T("J4", 3)).Single(q => q.h));

        Cell[] cells = [C(0, 0), C(1, 0), C(0, 1)];
        Assert.Equal([C(1, 0), C(1, 1), C(0, 0)], RotCells(cells));
        Assert.Equal(RotN(cells, 3), RotN(cells, -1));
    });

    /// <summary>
    /// Repeats are allowed: in the second row Z4 and L4 are both term, and the fifth I2 of the
    /// third row is a cap again.
    /// </summary>
    [Theory]
    [InlineData("I2 V3 I4 T4", "cap term bat header")]
    [InlineData("S4 Z4 J4 L4", "coil term header term")]
    [InlineData("I2 I2 I2 I2 I2", "cap led res bat cap")]
    [InlineData("odd odd odd odd", "term header coil term")]
    public void PiecesOfATrayLookDifferentWhereTheyCan(string tray, string looks) => Rig.Run(() =>
        Assert.Equal(looks, string.Join(' ', KindsFor(tray.Split(' ').Select(name => T(name))))));

    /// <summary>
    /// A forced 400 is held to the last board, 349, but a forced -1 opens board 3 and is not raised
    /// to 1. Teaching follows the job, so job 3 still teaches on board 349.
    /// </summary>
    [Theory]
    [InlineData(3, 0, -1, 0, 1)]
    [InlineData(1, 0, -1, 0, 2)]
    [InlineData(4, 0, -1, 0, 164)]
    [InlineData(5, 0, -1, 0, 15)]
    [InlineData(10, 0, 1, 0, 70)]
    [InlineData(150, 0, -1, 0, 64)]
    [InlineData(1, 1, -1, 0, 3)]
    [InlineData(1, -1, -1, 0, 213)]
    [InlineData(7, 0, 4, 0, 120)]
    [InlineData(3, 0, -1, 400, 349)]
    [InlineData(2, 0, -1, -1, 3)]
    public void AJobFindsItsBoard(int job, int variant, int tier, int forced, int board) => Rig.Run(() =>
    {
        (MiniGames.Board, MiniGames.Tier) = (forced, tier);
        var game = new TapeGame();
        game.Start(job, variant);
        Assert.Equal((board, job == 3), (game.Number, game.Teaching));
    });

    /// <summary>Dealt by chance, a long board may be for anything.</summary>
    [Theory]
    [InlineData(114, true)]
    [InlineData(0, false)]
    public void AWireBoardShowsACordOnlyWhereAPlanNamesIt(int named, bool cord) => Rig.Run(() =>
    {
        (MiniGames.Board, MiniGames.Tier) = (named, Tiers.MAX);
        var game = new TapeGame();
        game.Start(1, 0);
        Assert.Equal((114, cord), (game.Number, game.ShowsCord));
    });

    [Fact]
    public void StartingTurnsComeFromAFixedSequence() => Rig.Run(() =>
    {
        var random = RngFor("rotate", 1, 0);
        // Each draw is a whole number divided by 2^32. Multiplying gives that number back exactly,
        // so the sequence is compared without rounding.
        Assert.Equal([2166718407, 1246057891, 3066670784], Enumerable.Range(0, 3).Select(_ => (long)(random() * 4294967296)));
    });

    [Fact]
    public void ARestartShowsTheSameStart() => Rig.Run(() =>
    {
        var player = new Player(120);
        string Start() => string.Join('|', player.Game.pcs.Select(p => $"{KeyOf(p.shape)} {p.pos} {p.at}")) + player.Game.glints[1];
        string first = Start();
        player.LayRight(0, 1);
        player.Game.Start(7, 0);
        Assert.Equal(first, Start());
        Assert.Equal((36f, 51f, 197.5f), (player.Game.s, player.Game.ox, player.Game.oy));
    });

    [Fact]
    public void TeachingBoardsStartWithAPieceToTurn() => Rig.Run(() =>
    {
        Assert.Equal(2, Quiet(1).Bot()[0].taps);
        Assert.Equal([1, 0, 0], Quiet(269).Bot().Select(step => step.taps));
    });

    [Theory]
    [InlineData("I2 O4 I4 I3", "4", 28.545f)]
    [InlineData("I2 O4 I4 I3 T4", "2 3", 25)]
    [InlineData("I2 I3 O4 T4 L4", "1 4", 28.545f)]
    [InlineData("I3 I2 O4 I4 T4", "5", 21.571f)]
    [InlineData("I3 I3 I3 T4 T4 T4 L4 L4 L4", "5 4", 20.133f)]
    [InlineData("I2", "1", 41.65f)]
    public void TheTrayTakesEvenRowsWhereTheyCostLittle(string tray, string rows, float cell) => Rig.Run(() =>
    {
        TrayDef[] pieces = [.. tray.Split(' ').Select(name => T(name))];
        var game = Quiet([Bd(1, "pack", 6, 6, [7], [], pieces, [], "")], 1);
        Box[] slots = [.. pieces.Select((_, i) => game.SlotBox(i))];
        // CountBy keeps the order in which rows are first met. Five pieces can give 2 3, 1 4 or 5,
        // as the split depends on their shapes and not just on their number.
        Assert.Equal(rows, string.Join(' ', slots.CountBy(slot => MathF.Round(slot.Centre.y)).Select(row => row.Value)));
        Assert.Equal(cell, game.ts, 0.001f);
        Assert.All(slots, slot => Assert.True(slot is { x: >= 19.9f, Right: <= 370.1f, y: >= 531, Bottom: <= 713 }, $"{slot}"));
    });

    [Fact]
    public void ACustomPuzzleIsPlayedWithoutLessons() => Rig.Run(() =>
    {
        CustomPuzzle.Store("tape", Custom());
        var player = new Player(0, "post,double", job: 1001);
        Assert.Equal((0, null), (player.Game.Number, player.Game.lesson));
        Assert.Equal([Kind.led, Kind.term], player.Game.pcs.Select(piece => piece.kind));
        Assert.Equal([1, 2], player.Game.Bot().Select(step => step.taps));
        player.LayRight(0, 1);
        Assert.True(player.Game.Won);
    });

    [Theory]
    [InlineData("unknown kind")]
    [InlineData("1 to 16 pieces")]
    [InlineData("no cells")]
    [InlineData("off the grid")]
    [InlineData("overlap")]
    [InlineData("its side")]
    public void ABrokenCustomPuzzleGivesWayToTheTable(string fault) => Rig.Run(() =>
    {
        var puzzle = Custom();
        var part = puzzle.pieces![0];
        // The switch is there for its assignments; the cast to object gives its unlike arms a
        // common type. With atX 3 the led reaches column 4, while the grid ends at column 3. With
        // atY 1 it shares (1,1) with the term.
        _ = fault switch
        {
            "unknown kind" => part.kind = "3",
            "1 to 16 pieces" => puzzle.pieces = [],
            "no cells" => part.cells = [1],
            "off the grid" => part.atX = 3,
            "overlap" => part.atY = 1,
            _ => (object)(puzzle.n = 0),
        };
        CustomPuzzle.Store("tape", puzzle);
        Rig.ExpectLog(fault);
        Assert.InRange(new Player(0, job: 1001).Game.Number, 1, Count);
    });

    /// <summary>
    /// Cells are x,y pairs added to atX and atY: the led lies on (1,0) and (2,0), the term on
    /// (1,1), (1,2) and (2,2). The trayRot values 1 and 2 are also the taps expected from Bot.
    /// </summary>
    static Puzzle Custom() => new()
    {
        number = 1001,
        n = 4,
        pieces =
        [
            new TapePart { kind = "led", cells = [0, 0, 1, 0], atX = 1, trayRot = 1 },
            new TapePart { kind = "term", cells = [0, 0, 0, 1, 1, 1], atX = 1, atY = 1, trayRot = 2 },
        ],
    };
}
