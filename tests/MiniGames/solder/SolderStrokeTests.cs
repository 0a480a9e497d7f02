/*
 * Checks single strokes of the soldering game: when a pass counts, what is refused, how dead ends
 * reset, and how lessons and the demo behave. A `Solderer` wraps one game, collects its messages
 * and traces lists of joints, while finer cases call `Down`, `Move` and `Up` themselves. `Lit` is
 * the joint the stroke stands on, or -1 for none, and `DoneN` counts the passes made. Many tests
 * depend on elapsed time, since dead ends clear and the teaching hand appears after a delay. A
 * finger that carries the iron by its grip has to be placed at a joint minus `TIP` to bring the
 * tip onto that joint.
 */
using Velmora.MiniGames.Solder;

namespace MiniGameTests.Solder;

public class SolderStrokeTests
{
    [Fact]
    public void ADiodeRefusesTheWrongWayOnceAndItsLessonEndsWithTheRightWay() => Rig.Run(() =>
    {
        var player = new Solderer(13, "diode,double");
        player.Trace(4, 3);
        Assert.Equal(["refused: Diodes run one way only"], player.Messages);
        player.Game.Up(default);
        player.Wait(2.8);
        Assert.Equal((0, true), (player.Game.DoneN, player.Game.RuleOn));
        Assert.Equal([2, 3, 4], player.Game.Data.sol.Take(3));
        // The solution begins 2, 3, 4, so halfway between joints 3 and 4 the hand is showing the
        // line that was refused, this time in its allowed direction.
        Assert.InRange(Vector2.Distance(player.Hand()!.Value.Point, (player[3] + player[4]) / 2), 0, 1);

        player.Trace(1, 4);
        player.Wait(0.1);
        player.Game.Up(default);
        player.Wait(1);
        Assert.Equal("One stroke only! Start again.", player.Messages[^1]);
        // The rule's hint stays, but the hand is gone although the stroke failed: following the
        // arrow once ends the lesson.
        Assert.Equal((0, "Diodes: [RUN] with the arrow", null), (player.Game.DoneN, player.Game.BoardHint, player.Hand()));
    });

    [Fact]
    public void ADoubleLineTakesTwoPassesAndADeadEndIsUndoneInTheHand() => Rig.Run(() =>
    {
        var player = new Solderer(14, "diode");
        // The board has double lines and the lesson list names diodes, so no rule lesson runs.
        Assert.Equal(("12 lines left", false), (player.Game.BoardStatus, player.Game.RuleOn));
        // Four passes, two of them on the double line between 0 and 1, leave 12 - 4 = 8. Joint 0
        // then has no way out.
        player.Trace(1, 3, 0, 1, 0);
        Assert.Equal(("8 lines left", true), (player.Game.BoardStatus, player.Game.Stuck));
        player.Wait(0.8);
        Assert.Equal((0, -1), (player.Game.DoneN, player.Game.Lit));
        // The finger was not lifted after the dead end. Moving off the joint and over the solution
        // in the same hold must be enough to win.
        player.Game.Move(new Pt(20, 150));
        foreach (int joint in player.Game.Data.sol)
            player.Game.Move(player[joint]);
        Assert.True(player.Game.Won && SolderGame.SolderTaught);
        Assert.Equal(["Dead end! Start again from scratch"], player.Messages);
        MiniGames.Kinds["solder"].Forget!();
        // `SolderTaught` is static and outlives the game, so forgetting has to reset it
        // explicitly.
        Assert.False(SolderGame.SolderTaught);
    });

    [Fact]
    public void WhoCopiesTheHandOnADoubleLineCanFinishTheStroke() => Rig.Run(() =>
    {
        var player = new Solderer(14, "double");
        List<int> way = [];
        // The hand is read at 0.7, 2.05 and 3.25 s, and the nearest joint is taken each time.
        // These three joints and the ten below make 13 joints, which is the 12 passes of the
        // board.
        foreach (double seconds in (ReadOnlySpan<double>)[0.7, 1.35, 1.2])
        {
            player.Wait(seconds);
            way.Add(player.Game.Data.pts.Index().MinBy(joint => Vector2.Distance(joint.Item, player.Hand()!.Value.Point)).Index);
        }
        player.Trace([.. way, 3, 2, 6, 7, 4, 6, 5, 2, 3, 1]);
        Assert.True(player.Game.Won, string.Join(' ', way));
    });

    [Theory]
    [InlineData(7)]
    [InlineData(Tiers.TEACH)]
    public void AfterADeadEndTheJointUnderTheIronBeginsNothing(int job) => Rig.Run(() =>
    {
        var player = new Solderer(14, job: job);
        player.Trace(0, 3, 2, 6, 5, 2, 3, 1, 0, 1);
        player.Wait(0.8);
        // The iron is still at joint 1, where the stroke died. A small tremble there must not
        // begin a new stroke that the player didn't mean.
        player.Game.Move(player[1] + new Vector2(3, 2));
        Assert.Equal((0, -1), (player.Game.DoneN, player.Game.Lit));
        player.Game.Up(default);
        // Lifting after the reset adds no message about an interrupted stroke, as none is in
        // progress.
        Assert.Equal(["Dead end! Start again from scratch"], player.Messages);

        // In the lesson, who has got so far thinks, and needs no hand yet.
        player.Wait(11);
        Assert.Null(player.Hand());
        player.Wait(3);
        // After 14 s without a stroke the hand returns in the lesson, and in an ordinary job it
        // doesn't.
        Assert.Equal(job == Tiers.TEACH, player.Hand() != null);
    });

    [Fact]
    public void TinThatIsLaidMeltsAgainUnderTheIronAndCountsNoMore() => Rig.Run(() =>
    {
        var player = new Solderer(0, job: Tiers.TEACH);
        var sol = player.Game.Data.sol;
        player.Trace(sol.Take(2));
        player.Wait(1);
        int sizzles = 0;
        // The counter is attached after the line has cooled, so sounds from soldering it are left
        // out. The second that follows shows that a resting iron stays quiet.
        MiniAudio.Played = (key, _, _, _) => sizzles += key.EndsWith("sizzle") ? 1 : 0;
        player.Wait(1);
        Assert.Equal(0, sizzles);

        player.Game.Move((player[sol[0]] + player[sol[1]]) / 2);
        player.Wait(0.1);
        // Going back to the middle of the line melts it audibly, but the pass count and the lit
        // joint stay as they were.
        Assert.Equal((1, 1, sol[1]), (sizzles, player.Game.DoneN, player.Game.Lit));
        Assert.Empty(player.Messages);
    });

    [Fact]
    public void InTheFirstLessonOnlyTheGlowingJointBeginsTheStroke() => Rig.Run(() =>
    {
        var player = new Solderer(0, job: Tiers.TEACH);
        var (game, glowing) = (player.Game, player.Game.TutJoint);
        var others = Enumerable.Range(0, game.Data.pts.Count).Where(joint => joint != glowing).ToList();
        // This point takes hold of the iron at its stand, away from the tip, which is why the
        // moves below subtract `TIP`.
        game.Down(new Pt(SolderGame.REST.x + 90, SolderGame.REST.y));
        foreach (int joint in others)
            game.Move(player[joint] - SolderGame.TIP);
        Assert.Equal((-1, 0), (game.Lit, game.DoneN));
        game.Move(player[glowing] - SolderGame.TIP);
        Assert.Equal(glowing, game.Lit);
        game.Up(default);

        // Pressing straight on a wrong joint, unlike passing over it with the iron, earns an
        // explanation.
        game.Down(player[others[0]]);
        Assert.Equal((-1, "Drag the iron onto the glowing joint"), (game.Lit, player.Messages[^1]));
    });

    // The tip starts at the left end of a line from (50, 300) to (250, 300), which turns down there.
    [Theory]
    [InlineData(0, new[] { 220f, 300 })]
    [InlineData(1, new[] { 224f, 300 })]
    [InlineData(1, new[] { 160f, 300, 160, 200, 250, 280 })]
    [InlineData(0, new[] { 90f, 300, 90, 200, 250, 200, 250, 255 })]
    [InlineData(1, new[] { 200f, 300, 232, 335 })]
    [InlineData(0, new[] { 200f, 300, 232, 265 })]
    public void APassCountsNearItsEndOrWhenTheCornerIsCut(int passes, float[] way) => Rig.Run(() =>
    {
        // The first line is 200 long. Stopping 26 before its end counts, stopping 30 before
        // doesn't. After leaving the line, arriving 20 from the joint counts and 45 doesn't. The
        // last two rows end equally far from the corner, about 39, but only the one below it, on
        // the side of the next line, is taken as cutting the corner.
        var player = Solderer.OnCustom([50, 300, 250, 300, 250, 500], [0, 1, 1, 2]);
        player.Trace(0);
        foreach (float[] point in way.Chunk(2))
            player.Game.Move(new Pt(point[0], point[1]));
        Assert.Equal(passes, player.Game.DoneN);
    });

    [Fact]
    public void EveryAllowedTurnCountsAsOnePassAndIsNeverRefused() => Rig.Run(() =>
    {
        var random = new Random(1);
        foreach (int no in Enumerable.Range(1, SolderGame.BOARDS.Count).SelectMany(no => Enumerable.Repeat(no, 12)))
        {
            var player = new Solderer(no);
            // Makes fresh line objects, so the passes counted in this walk don't touch the game's
            // own lines or the table.
            var lines = SolderGame.LinesOf(SolderGame.BOARDS[no - 1]).ConvertAll(l => new SolderGame.Line(l.a, l.b, l.k));
            List<int> way = [random.Next(player.Game.Data.pts.Count)];
            // The walk ends at a dead end or once it has `Total` joints, which is at most `Total`
            // - 1 passes.
            while (way.Count < player.Game.Total && SolderGame.Avail(lines, way[^1]) is [_, ..] ways)
            {
                (int line, int to) = ways[random.Next(ways.Count)];
                lines[line].done++;
                way.Add(to);
            }
            player.Trace(way);
            // The board number is part of both sides so that a failure tells which board it came
            // from.
            Assert.Equal(lines.Select(line => (no, line.done)), player.Game.LineState.Select(line => (no, line.done)));
            Assert.False(player.Messages.Exists(text => text.StartsWith("refused")), $"board {no}: {string.Join(' ', way)}");
        }
    });

    [Fact]
    public void TheIronTakenFromItsStandIgnoresTheJointThatItIsLiftedOver() => Rig.Run(() =>
    {
        var player = new Solderer(1);
        player.Game.Down(new Pt(20, 150));
        Assert.Equal(["Drag the iron onto a joint"], player.Messages);
        var finger = player[3] - SolderGame.TIP;
        player.Game.Down(finger);
        // The tip was lifted straight over joint 3 and then moved 35 aside, and neither may start
        // a stroke. Joint 4, reached on purpose, does.
        player.Game.Move(finger + new Vector2(35, 0));
        Assert.Equal(-1, player.Game.Lit);
        player.Game.Move(player[4] - SolderGame.TIP);
        player.Wait(0.5);
        Assert.Equal(4, player.Game.Lit);
        Assert.InRange(Vector2.Distance(player.Game.IronTip, player[4]), 0, 1);
    });

    [Fact]
    public void TheTeachingHandCarriesTheIronAlongTheFirstLine() => Rig.Run(() =>
    {
        var player = new Solderer(0, job: Tiers.TEACH);
        player.Wait(0.5);
        Assert.Null(player.Hand());
        player.Wait(2.4);
        // After 2.9 s the hand has carried the iron to the far end of the first line, and the tip
        // must be there with it.
        Assert.Equal(((Pt)player[player.Game.Data.sol[1]], 1, 1), player.Hand());
        Assert.InRange(Vector2.Distance(player.Game.IronTip, player[player.Game.Data.sol[1]]), 0, 2);
        // Touching one joint is enough to send the hand away and change the hint, before any line
        // is done.
        player.Trace(1);
        player.Wait(0.1);
        Assert.Equal((null, "Run over every line, keep the button down"), (player.Hand(), player.Game.BoardHint));
        player.Game.Up(default);
        Assert.Equal(["Run over every line, keep the button down"], player.Messages);
    });

    [Fact]
    public void TheIronCanBeTakenOutOfTheTeachingHand() => Rig.Run(() =>
    {
        var player = new Solderer(0, job: Tiers.TEACH);
        player.Wait(1.8);
        // The press is on the grip, beside and below the tip, while the hand is moving the iron.
        // The player must get it without a message and be able to begin at joint 1.
        player.Game.Down(player.Game.IronTip + new Vector2(20, 56));
        player.Game.Move(player[1] - SolderGame.TIP);
        Assert.Equal((0, 1), (player.Messages.Count, player.Game.Lit));
    });

    [Theory]
    [InlineData(1)]
    [InlineData(7)]
    [InlineData(200)]
    public void TheDemoSoldersEveryBoardInAnyNumberOfFramesEvenAfterATapThroughTheGrip(int frames) => Rig.Run(() =>
    {
        for (int no = 1; no <= SolderGame.BOARDS.Count; no++)
        {
            var player = new Solderer(no);
            // The tap goes through the grip with the tip over the joint farthest down and right.
            // It leaves its own traces, so messages are cleared before the demo.
            player.Game.Down(player.Game.Data.pts.MaxBy(p => p.x + p.y) - SolderGame.TIP);
            player.Game.Up(default);
            player.Messages.Clear();
            player.Game.DemoStart();
            // With one frame the demo jumps from start to end in a single call, and must still
            // make each pass on the way. The last fraction is exactly 1 for each frame count.
            for (int frame = 1; frame <= frames; frame++)
                player.Game.Demo((float)frame / frames);
            Assert.True(player.Game.Won && player.Messages is [], $"board {no}: {string.Join(", ", player.Messages)}");
        }
    });

    [Theory]
    [InlineData(null, null, "it must have 1 to")]
    [InlineData(new[] { 50f, 300, 250, 300 }, new[] { 0, 2 }, "a line names a joint")]
    [InlineData(new[] { 50f, 300, 250, float.NaN }, new[] { 0, 1 }, "a joint lies off")]
    [InlineData(new[] { 50f, 300, 250, 300 }, new[] { 0, 1, 1, 1 }, "a line has no length")]
    [InlineData(new[] { 50f, 300, 250, 300, 50, 500, 250, 500 }, new[] { 0, 1, 0, 2, 0, 3 }, "no single stroke")]
    public void ACustomPuzzleThatCantBeWonGivesWayToTheTable(float[]? pts, int[]? edges, string why) => Rig.Run(() =>
    {
        // The log line has to be announced before the game is built, because building it is what
        // rejects the puzzle. In the last row three lines leave joint 0, so four joints have an
        // odd number of lines, and a single stroke allows two at most.
        Rig.ExpectLog($"solder puzzle 1001 is skipped: {why}");
        // A number other than 0 shows that a board of the table took the custom puzzle's place.
        Assert.NotEqual(0, Solderer.OnCustom(pts, edges).Game.BoardNo);
    });
}
