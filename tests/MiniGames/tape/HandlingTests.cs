/*
 * Drives TapeGame through the test Player and checks how pieces are turned, held, dropped, refused
 * and taken back, along with the count, sounds, motion, demo and picture. LayRight takes indexes
 * into the solution, game.sol, while Lay, Tap and PointOn take indexes into the tray, game.pcs;
 * sol[n].i leads from one to the other. Bot lists the solver's steps with their remaining taps,
 * their press and drop points, and whether they are placed. Pieces glide over time, so tests wait
 * before they compare drawn positions.
 */
using static Velmora.MiniGames.Tape.TapeGame;

namespace MiniGameTests;

public class HandlingTests
{
    // Board 1 has no rules; board 2 has posts on 13 and 22; board 8 has the ×2 cell 14. All are six cells wide.
    [Theory]
    [InlineData(2, new int[0], 2, new[] { 6, 7, 13 }, -1, "Keep it on the dark squares")]
    [InlineData(2, new int[0], 2, new[] { 7, 8, 13 }, -1, "Posts need pieces with holes")]
    [InlineData(2, new int[0], 0, new[] { 8, 9, 14, 15 }, 8, "The hole goes on a post")]
    [InlineData(2, new int[0], 0, new[] { 7, 8, 13, 14 }, 13, null)]
    [InlineData(2, new[] { 1 }, 2, new[] { 15, 21, 22 }, -1, "That overlaps a piece")]
    [InlineData(8, new[] { 0 }, 3, new[] { 9, 15, 21 }, -1, "Overlap only on ×2")]
    [InlineData(8, new[] { 0 }, 3, new[] { 13, 14, 15 }, -1, null)]
    [InlineData(8, new[] { 0, 2 }, 3, new[] { 14, 15, 16 }, -1, "Already 2 layers here")]
    public void ADropIsLaidOrRefusedWithItsReason(int board, int[] before, int piece, int[] cells, int hole, string? refusal) => Rig.Run(() =>
    {
        var player = new Player(board);
        player.LayRight(before);
        player.Lay(piece, cells, hole);
        Assert.Equal(refusal, player.Refusals.SingleOrDefault());
        // A refusal must leave the piece off the board, so its position is null.
        Assert.Equal(refusal == null ? player.Game.TopLeft(cells) : null, player.Game.pcs[piece].at);
    });

    [Fact]
    public void AMouseHoldsAndDropsAPieceAtTheCursorAndTheHandShowsThat() => Rig.Run(() =>
    {
        // A mouse move reported first makes the game treat the pointer as a mouse, for which a
        // held piece sits at the cursor and not LIFT above it.
        Input.ReportMouseMove(new Vector2(5, 5));
        Rig.Frames();
        var player = new Player(1);
        var game = player.Game;
        var x = game.sol[0];
        // Bot is asked again after every tap, so the loop ends as soon as the piece faces the
        // right way.
        while (game.Bot()[0].taps > 0)
            player.Tap(x.i);
        var cell = game.CentreOf(x.cells.Min());
        Assert.InRange(Vector2.Distance(cell, game.StepsFor(x, game.Sim(), x.cells.Min())[^2].Point), 0, 0.01f);

        var drop = game.Bot()[0].drop;
        Assert.Contains(x.cells, at => Vector2.Distance(game.CentreOf(at), drop) < 0.01f);
        game.Down(player.PointOn(x.i));
        game.Move(drop);
        player.Wait(1);
        Assert.InRange(Vector2.Distance(player.PointOn(x.i), drop), 0, 0.1f);
        game.Up(drop);
        Assert.True(game.Bot()[0].placed);
    });

    [Fact]
    public void APieceOfTheTrayIsTurnedBackAndALaidOneStays() => Rig.Run(() =>
    {
        var player = new Player(1);
        string before = KeyOf(player.Game.pcs[1].shape);
        player.Tap(1);
        Assert.NotEqual(before, KeyOf(player.Game.pcs[1].shape));
        player.Game.TurnBack(player.PointOn(1));
        player.Wait(1);
        Assert.Equal(before, KeyOf(player.Game.pcs[1].shape));

        player.LayRight(0);
        var laid = player.Game.pcs[player.Game.sol[0].i];
        var (at, shape) = (laid.at, KeyOf(laid.shape));
        player.Game.TurnBack(player.PointOn(player.Game.sol[0].i));
        Assert.Equal((at, shape), (laid.at, KeyOf(laid.shape)));
    });

    [Theory]
    [InlineData(7, true)]
    [InlineData(7.1f, false)]
    public void APressThatStraysIsNoTapEvenWhenItComesBack(float stray, bool turns) => Rig.Run(() =>
    {
        var player = new Player(1);
        var before = player.Game.pcs[1].shape;
        // Whole coordinates keep rounding errors out of the limit: a stray of 7 is still a tap,
        // 7.1 is not.
        var at = new Pt(MathF.Round(player.PointOn(1).x), MathF.Round(player.PointOn(1).y));
        player.Game.Down(at);
        player.Game.Move(at + new Vector2(stray, 0));
        // The finger comes back before the release, so the farthest stray must count, not the
        // distance between press and release.
        player.Game.Move(at);
        player.Game.Up(at);
        Assert.Equal(turns ? Rot(before) : before, player.Game.pcs[1].shape);
    });

    [Fact]
    public void ALaidPieceGoesBackToTheTrayByATapOrAFailedDrag() => Rig.Run(() =>
    {
        var player = new Player(1);
        var piece = player.Game.pcs[1];
        // null stands for a tap on the laid piece; the other two are drags to places where it
        // can't lie. The three rounds together give one refusal.
        foreach (var to in new Pt?[] { null, new(5, 150), player.Game.CentreOf(0) + new Vector2(60, LIFT) })
        {
            player.LayRight(0);
            var turn = piece.shape;
            Assert.Equal("3/13 cells", player.Game.BoardStatus);
            player.Touch(player.PointOn(1), to ?? player.PointOn(1));
            // A tap turns a piece in the tray, but a laid one goes back with its turn kept.
            Assert.Equal((null, turn, "0/13 cells"), (piece.at, piece.shape, player.Game.BoardStatus));
            Assert.True(player.Game.SlotBox(1).Holds(player.PointOn(1)));
        }
        Assert.Equal(["Keep it on the dark squares"], player.Refusals);
    });

    [Theory]
    [InlineData(2.51f, 3)]
    [InlineData(2.49f, 2)]
    [InlineData(-0.49f, 0)]
    [InlineData(-0.51f, null)]
    [InlineData(4.51f, null)]
    public void AHeldPieceLandsOnTheNearestCell(float cellsFromTheLeft, int? column) => Rig.Run(() =>
    {
        var player = new Player(2);
        var game = player.Game;
        game.Down(player.PointOn(0));
        // The held piece floats LIFT above the finger, so the finger aims that far below the
        // centre of a cell. 2.49 rounds to column 2 and 2.51 to 3; 4.51 rounds to 5, where a piece
        // two cells wide would leave the six columns.
        game.Move(new Pt(game.ox + (cellsFromTheLeft + 0.5f) * game.s, game.oy + 1.5f * game.s + LIFT));
        Assert.Equal(column is { } x ? C(x, 1) : null, game.Landing(game.pcs[0]));
    });

    [Fact]
    public void TheFingerTakesTheTopLayerAndForgivesANearMissInTheTray() => Rig.Run(() =>
    {
        var player = new Player(8);
        var game = player.Game;
        // sol[0] is laid last and so lies on top in cell 14, which both pieces cover.
        player.LayRight(2, 0);
        Assert.Equal(game.sol[0].i, game.HitPiece(game.CentreOf(14)));

        var bar = game.pcs[2];
        // A press 10 units above the bar still takes it, 13 above does not.
        Assert.Equal(2, game.HitPiece(bar.pos + new Vector2(1, -10)));
        Assert.Equal(-1, game.HitPiece(bar.pos + new Vector2(1, -13)));
    });

    [Fact]
    public void LayersCountUpToTheWinAfterWhichNothingMoves() => Rig.Run(() =>
    {
        var player = new Player(8);
        player.LayRight(0, 2);
        Assert.Equal(("8/15 cells", 8f / 15), (player.Game.BoardStatus, player.Game.Progress()));
        Assert.Equal("off", player.Game.WhyAt(2, 1, 5, 5));
        player.LayRight(1);
        Assert.False(player.Game.Won);
        player.LayRight(3);
        // A win freezes the board: this tap would otherwise take a piece back to the tray and
        // lower the count.
        player.Tap(0);
        Assert.Equal((true, "all covered", 1f), (player.Game.Won, player.Game.BoardStatus, player.Game.Progress()));
        Assert.InRange(player.Game.glow, 0.9f, 1);
    });

    [Fact]
    public void EachMoveHasItsSoundAndItsPulse() => Rig.Run(() =>
    {
        List<string> felt = [];
        MiniAudio.Warm();
        foreach (string name in new[] { "tap", "lift", "tape", "place" })
            MiniAudio.Add(new Clip(name, new float[64], 1, 44100));
        // Sounds and pulses go into one list, so the expected text also fixes their order: the 8
        // after "lift" is a pulse of 8 ms.
        MiniAudio.Played = (name, _, _, _) => felt.Add(name.Replace(MiniAudio.Prefix, ""));
        MiniHaptics.OnVibrate = ms => felt.Add($"{ms}");
        var player = new Player(269);
        player.LayRight(0);
        player.Tap(0);
        Assert.Equal("tap 8 lift 8 tape 10 place", string.Join(' ', felt));
    });

    [Fact]
    public void APieceKeepsUpWithTheFingerLeansAndComesToRest() => Rig.Run(() =>
    {
        var player = new Player(269);
        (var game, var piece, var step) = (player.Game, player.Game.pcs[2], player.Game.Bot()[2]);
        game.Down(step.press);
        for (int frame = 1; frame <= 20; frame++)
        {
            // The finger starts 190 units right of the drop and moves left 10 a frame, reaching it
            // in frame 20.
            Pt finger = step.drop + new Vector2(10 * (20 - frame), 0);
            game.Move(finger);
            player.Wait(1.0 / 60);
            Assert.InRange(Vector2.Distance(player.PointOn(2), finger - new Vector2(0, LIFT * piece.lift)), 0, 8.01f);
        }
        // The lean is negative because the finger has been moving left.
        Assert.InRange(piece.tilt.Value, -0.2f, -0.08f);

        game.Up(step.drop);
        player.Wait(0.15);
        // On landing the piece first dips below its resting height of 0, then settles within 0.6
        // seconds more.
        Assert.InRange(piece.height.Value, -0.5f, -0.1f);
        player.Wait(0.6);
        Assert.InRange(MathF.Abs(piece.height.Value) + MathF.Abs(piece.tilt.Value), 0, 0.01f);
        Assert.InRange(Vector2.Distance(player.PointOn(2), game.CentreOf(20)), 0, 0.01f);
    });

    [Fact]
    public void TheDemoKeepsWhatIsRightAndLaysTheRestInTurn() => Rig.Run(() =>
    {
        var player = new Player(1);
        var game = player.Game;
        player.LayRight(1);
        player.Lay(2, [9, 15, 21, 27]);
        Assert.Equal(2.3f, game.DemoStart(), 0.001f);
        // The wrong piece is already off the board once DemoStart returns.
        Assert.Null(game.pcs[2].at);
        // Each digit is a step of Bot, 1 when placed. One piece was right beforehand and the first
        // missing one is down at 0; the third step follows between 0.42 and 0.43, the last by 1.
        foreach ((float k, string right) in new[] { (0, "1100"), (0.42f, "1100"), (0.43f, "1110"), (1, "1111") })
        {
            game.Demo(k);
            Assert.Equal(right, string.Concat(game.Bot().Select(step => step.placed ? 1 : 0)));
        }
        Assert.Equal(1, game.Progress());
    });

    [Fact]
    public void APieceInItsTwinsPlaceIsLeftThereByTheSolverAndTheDemo() => Rig.Run(() =>
    {
        var player = new Player(164);
        var game = player.Game;
        // Pieces 0 and 1 are alike. Piece 0 is put at cell 8, its twin's place, so piece 1 has to
        // take over the other place, C(2, 3).
        player.Lay(0, [8, 9, 10, 14]);
        Assert.Equal([true, false, false, false], game.Bot().Select(step => step.placed));
        Assert.True(game.SlotBox(1).Holds(game.Bot()[2].press));

        game.DemoStart();
        game.Demo(1);
        Assert.Equal((C(2, 1), C(2, 3), 1f), (game.pcs[0].at, game.pcs[1].at, game.Progress()));
    });

    [Fact]
    public void ABoardLooksTheSameWithAndWithoutACard() => Rig.Run(() =>
    {
        var game = new TapeGame();
        using var session = new MiniSession(game, 7, 7, 0, () => "Fix it");
        game.StartBoard(120, teach: false);
        game.Down(game.Bot()[0].press);
        game.Move(game.Bot()[0].drop);
        session.Update(0.05f, 0.05f, 1);

        byte[] Picture(bool asOnACard)
        {
            using var ctx = new VCanvas(new MiniFonts()) { AsOnACard = asOnACard };
            using var surface = new CanvasSurface();
            StageFit.OfScreen.Apply(session, ctx, Screen.SafeArea);
            return surface.Render(ctx, Screen.Width, Screen.Height, session.Draw).Read().Pixels.ToArray();
        }

        byte[] byKind = Picture(asOnACard: false);
        // Two blank pictures would match as well, so a rich spread of byte values is required
        // first.
        Assert.InRange(byKind.Distinct().Count(), 200, 256);
        Assert.InRange(byKind.Zip(Picture(asOnACard: true), (a, b) => Math.Abs(a - b)).Max(), 0, 2);
    });
}
