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
        player.Wait(1.5);
        Assert.Equal((0, true), (player.Game.DoneN, player.Game.RuleOn));
        Assert.InRange(Vector2.Distance(player.Hand()!.Value.Point, (player[3] + player[4]) / 2), 0, 1);

        player.Trace(1, 4);
        player.Wait(0.1);
        player.Game.Up(default);
        player.Wait(1);
        Assert.Equal((1, "Go on from the lit joint", null), (player.Game.DoneN, player.Game.BoardHint, player.Hand()));

        player.Messages.Clear();
        player.Click(player[3]);
        Assert.Equal((1, "refused: Diodes run one way only"), (player.Game.DoneN, Assert.Single(player.Messages)));
    });

    /// <summary>At the lit joint, on the way to the next one, or by bringing the iron there from wherever it was taken.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.5f)]
    [InlineData(2)]
    public void WhatIsSolderedStaysAndTheStrokeGoesOnFromItsEnd(float along) => Rig.Run(() =>
    {
        Input.ReportMouseMove(new Vector2(50, 50));
        Rig.Frames();
        var player = new Solderer(0, job: Tiers.TEACH);
        var (game, sol) = (player.Game, player.Game.Data.sol);
        player.Trace(sol.Take(3));
        game.Up(default);
        player.Wait(1);
        Assert.Equal((2, sol[2]), (game.DoneN, game.Lit));
        Assert.InRange(Vector2.Distance(game.IronTip, player[sol[2]]), 0, 2);

        var way = player[sol[3]] - player[sol[2]];
        game.Down(along < 1 ? player[sol[2]] + along * way : new Vector2(30, 150));
        Assert.Equal(2, game.DoneN);
        foreach (int joint in sol.Skip(2))
            game.Move(player[joint]);
        Assert.True(game.Won && player.Messages is [], string.Join(", ", player.Messages));
    });

    [Fact]
    public void TheAutomaticPlayerGoesOnWhereTheStrokeWasLeft() => Rig.Run(() =>
    {
        var player = new Solderer(15);
        player.Trace(player.Game.Data.sol.Take(4));
        player.Game.Up(default);
        var way = player.Game.NextStroke()!;
        player.Game.Down(way[0]);
        foreach (var joint in way.Skip(1))
            player.Game.Move(joint);
        Assert.True(player.Game.Won);
    });

    [Fact]
    public void ADoubleLineTakesTwoPassesAndADeadEndIsUndoneInTheHand() => Rig.Run(() =>
    {
        var player = new Solderer(14, "diode");
        Assert.Equal(("12 lines left", false), (player.Game.BoardStatus, player.Game.RuleOn));
        player.Trace(1, 3, 0, 1, 0);
        Assert.Equal(("8 lines left", true), (player.Game.BoardStatus, player.Game.Stuck));
        player.Wait(0.8);
        Assert.Equal((0, -1), (player.Game.DoneN, player.Game.Lit));
        foreach (int joint in player.Game.Data.sol)
            player.Game.Move(player[joint]);
        Assert.True(player.Game.Won && SolderGame.SolderTaught);
        Assert.Equal(["Dead end! Start again from scratch"], player.Messages);
        MiniGames.Kinds["solder"].Forget!();
        Assert.False(SolderGame.SolderTaught);
    });

    [Fact]
    public void TinThatIsLaidMeltsAgainUnderTheIronAndCountsNoMore() => Rig.Run(() =>
    {
        var player = new Solderer(0, job: Tiers.TEACH);
        var sol = player.Game.Data.sol;
        player.Trace(sol.Take(2));
        player.Wait(1);
        int sizzles = 0;
        MiniAudio.Played = (key, _, _, _) => sizzles += key.EndsWith("sizzle") ? 1 : 0;
        player.Wait(1);
        Assert.Equal(0, sizzles);

        player.Game.Move((player[sol[0]] + player[sol[1]]) / 2);
        player.Wait(0.1);
        Assert.Equal((1, 1, sol[1]), (sizzles, player.Game.DoneN, player.Game.Lit));
        Assert.Empty(player.Messages);
    });

    /// <summary>The waiting iron lies over some of the joints that come next.</summary>
    [Theory, InlineData(0), InlineData(-12), InlineData(12)]
    public void EveryBoardCanBeSolderedByClicks(float beside) => Rig.Run(() =>
    {
        Input.ReportMouseMove(new Vector2(50, 50));
        Rig.Frames();
        List<string> stuck = [];
        for (int board = 1; board <= SolderGame.BOARDS.Count; board++)
        {
            var player = new Solderer(board);
            foreach (int joint in player.Game.Data.sol)
                player.Click(player[joint] + new Vector2(beside, 0));
            if (!player.Game.Won)
                stuck.Add($"{board} after {player.Game.DoneN}");
        }
        Assert.Empty(stuck);
    });

    [Theory]
    [InlineData(0, Tiers.TEACH, true)]
    [InlineData(0, Tiers.TEACH, false)]
    [InlineData(1, 7, true)]
    [InlineData(1, 7, false)]
    public void AClickOnTheNextJointOrOnTheWayToItSoldersThatLine(int board, int job, bool byMouse) => Rig.Run(() =>
    {
        if (byMouse)
            Input.ReportMouseMove(new Vector2(50, 50));
        Rig.Frames();
        var player = new Solderer(board, job: job);
        var (game, sol) = (player.Game, player.Game.Data.sol);
        player.Click(player[sol[0]]);
        Assert.Equal(0, game.DoneN);
        Assert.InRange(Vector2.Distance(game.IronTip, player[sol[0]]), 0, 2);
        for (int i = 1; i < sol.Count; i++)
        {
            player.Click(i == 2 ? (player[sol[1]] + player[sol[2]]) / 2 : player[sol[i]]);
            Assert.Equal((i, i == game.Total), (game.DoneN, game.Won));
        }
        Assert.Empty(player.Messages);
    });

    /// <summary>After so many lines of the solution; a drag begins at that joint, and goes on a little.</summary>
    [Theory]
    [InlineData(Tiers.TEACH, 0, null, false, "Bring the tip of the iron to the glowing joint")]
    [InlineData(7, 0, null, false, "Drag the iron onto a joint")]
    [InlineData(Tiers.TEACH, 2, 4, false, "Go on from the lit joint")]
    [InlineData(Tiers.TEACH, 2, 3, true, "Go on from the lit joint")]
    [InlineData(7, 2, 3, true, "Go on from the lit joint")]
    public void WhoeverTakesTheIronInVainIsToldWhatItWants(int job, int soldered, int? from, bool drags, string words) => Rig.Run(() =>
    {
        Input.ReportMouseMove(new Vector2(50, 50));
        Rig.Frames();
        var player = new Solderer(1, job: job);
        var (game, sol) = (player.Game, player.Game.Data.sol);
        if (soldered > 0)
        {
            player.Trace(sol.Take(soldered + 1));
            game.Up(default);
        }
        player.Wait(1);
        var at = from is { } place ? player[sol[place]] : new Vector2(SolderGame.REST.x + 90, SolderGame.REST.y);
        game.Down(at);
        if (drags)
            game.Move(at + new Vector2(0, 25));
        game.Up(default);
        player.Wait(1);
        Assert.Equal((words, soldered), (Assert.Single(player.Messages), game.DoneN));
    });

    /// <summary>Its tip rides at the cursor, which nobody can know who has just taken it by its grip.</summary>
    [Fact]
    public void AnIronThatIsLetGoBelowTheGlowingJointSlidesThere() => Rig.Run(() =>
    {
        Input.ReportMouseMove(new Vector2(50, 50));
        Rig.Frames();
        var player = new Solderer(0, job: Tiers.TEACH);
        var (game, joint) = (player.Game, player[player.Game.Data.sol[0]]);
        player.Wait(1);
        game.Down(new Vector2(SolderGame.REST.x + 90, SolderGame.REST.y));
        game.Move(joint + new Vector2(40, 110));
        game.Up(joint + new Vector2(40, 110));
        player.Wait(1);
        Assert.Empty(player.Messages);
        Assert.InRange(Vector2.Distance(game.IronTip, joint), 0, 2);
    });

    [Fact]
    public void APressEndsTheDemonstrationAndTheIronGlidesToTheHand() => Rig.Run(() =>
    {
        Input.ReportMouseMove(new Vector2(50, 50));
        Rig.Frames();
        var player = new Solderer(0, job: Tiers.TEACH);
        player.Wait(3.5);
        Assert.NotNull(player.Hand());
        var (hand, before) = (new Vector2(330, 600), player.Game.IronTip);
        float way = Vector2.Distance(before, hand), longest = 0;
        player.Game.Down(hand);
        for (int frame = 0; frame < 24; frame++)
        {
            player.Wait(1 / 60.0);
            longest = MathF.Max(longest, Vector2.Distance(before, player.Game.IronTip));
            before = player.Game.IronTip;
        }
        Assert.InRange(longest, 0, way / 8);
        Assert.InRange(Vector2.Distance(before, hand), 0, 1);
        player.Game.Up(default);
        player.Wait(4);
        Assert.Null(player.Hand());
    });

    /// <summary>Also in the first lesson, where any other press takes the iron.</summary>
    [Theory]
    [InlineData(Tiers.TEACH)]
    [InlineData(7)]
    public void APressOnAFinishedLineIsToldSo(int job) => Rig.Run(() =>
    {
        var player = new Solderer(1, job: job);
        var (game, sol) = (player.Game, player.Game.Data.sol);
        player.Trace(sol.Take(4));
        game.Up(default);
        player.Wait(1);
        game.Down(Vector2.Lerp(player[sol[0]], player[sol[1]], 0.4f));
        game.Up(default);
        Assert.Equal("This line is done already", Assert.Single(player.Messages));
        Assert.Equal(3, game.DoneN);
        game.Down(player[sol[3]]);
        foreach (int joint in sol.Skip(4))
            game.Move(player[joint]);
        Assert.True(game.Won);
    });

    /// <summary>In the first lesson any press takes the iron, also one that is told off.</summary>
    [Fact]
    public void ADragFromAFinishedLineGoesOnAtTheLitJoint() => Rig.Run(() =>
    {
        var player = new Solderer(1, job: Tiers.TEACH);
        var (game, sol) = (player.Game, player.Game.Data.sol);
        player.Trace(sol.Take(4));
        game.Up(default);
        player.Wait(1);
        game.Down(Vector2.Lerp(player[sol[0]], player[sol[1]], 0.4f));
        foreach (int joint in sol.Skip(3))
        {
            for (int step = 0; step < 3; step++)
                game.Move(player[joint] - Input.Lift(SolderGame.TIP));
        }
        Assert.True(game.Won);
    });

    [Fact]
    public void OnlyAFinishedLineIsCalledSo() => Rig.Run(() =>
    {
        var player = Solderer.OnCustom([0, 0, 200, 0, 200, 200, 0, 200], [0, 1, 1, 2, 2, 3, 3, 0]);
        var game = player.Game;
        player.Trace(0, 1, 2);
        game.Up(default);
        player.Wait(1);
        game.Down(player[0]);
        game.Up(default);
        Assert.DoesNotContain("This line is done already", player.Messages);
    });

    [Fact]
    public void InTheFirstLessonOnlyTheGlowingJointBeginsTheStroke() => Rig.Run(() =>
    {
        var player = new Solderer(0, job: Tiers.TEACH);
        var (game, glowing) = (player.Game, player.Game.TutJoint);
        var others = Enumerable.Range(0, game.Data.pts.Count).Where(joint => joint != glowing).ToList();
        game.Down(new Pt(SolderGame.REST.x + 90, SolderGame.REST.y));
        foreach (int joint in others)
            game.Move(player[joint] - SolderGame.TIP);
        Assert.Equal((-1, 0), (game.Lit, game.DoneN));
        game.Move(player[glowing] - SolderGame.TIP);
        Assert.Equal(glowing, game.Lit);
        game.Up(default);

        player.Wait(0.5);
        Assert.Equal("Run over every line, each only once", game.BoardHint);
        Assert.InRange(Vector2.Distance(game.IronTip, player[glowing]), 0, 2);
        game.Down(player[others[0]]);
        game.Move(player[others[0]] + new Vector2(15, 0));
        Assert.Equal((-1, "Bring the tip of the iron to the glowing joint"), (game.Lit, game.BoardHint));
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
            var lines = SolderGame.LinesOf(SolderGame.BOARDS[no - 1]).ConvertAll(l => new SolderGame.Line(l.a, l.b, l.k));
            List<int> way = [random.Next(player.Game.Data.pts.Count)];
            while (way.Count < player.Game.Total && SolderGame.Avail(lines, way[^1]) is [_, ..] ways)
            {
                (int line, int to) = ways[random.Next(ways.Count)];
                lines[line].done++;
                way.Add(to);
            }
            player.Trace(way);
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
        player.Wait(0.3);
        Assert.Equal(SolderGame.REST.y, player.Hand()!.Value.Point.y);
        player.Wait(3.2);
        Assert.Equal(((Pt)player[0], 1, 1), player.Hand());
        Assert.InRange(Vector2.Distance(player.Game.IronTip, player[0]), 0, 2);
        player.Trace(1);
        player.Wait(0.1);
        Assert.Equal((null, "Run over every line, each only once"), (player.Hand(), player.Game.BoardHint));
    });

    [Fact]
    public void TheIronCanBeTakenOutOfTheTeachingHand() => Rig.Run(() =>
    {
        var player = new Solderer(0, job: Tiers.TEACH);
        player.Wait(3);
        player.Game.Down(player.Game.IronTip + new Vector2(20, 56));
        player.Game.Move(player[3] - SolderGame.TIP);
        Assert.Equal((0, 3), (player.Messages.Count, player.Game.Lit));
    });

    /// <summary>The iron lies over joints from which the first stroke can't begin, and has moved on when a slow hand gets there.</summary>
    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 0)]
    [InlineData(true, 1.1)]
    [InlineData(false, 1.1)]
    public void APressAnywhereOnTheCarriedIronTakesIt(bool byMouse, double late) => Rig.Run(() =>
    {
        if (byMouse)
            Input.ReportMouseMove(new Vector2(50, 50));
        Rig.Frames();
        Assert.Equal(byMouse, Input.ByMouse);
        for (float seconds = 1.2f; seconds < 4.2f; seconds += 0.2f)
        {
            foreach (float along in new[] { 0, 0.3f, 0.6f, 0.9f })
            {
                var player = new Solderer(0, job: Tiers.TEACH);
                player.Wait(seconds);
                var seen = player.Game.IronTip + along * 180 * Maths.Direction(1.22f);
                player.Wait(late);
                player.Game.Down(seen);
                player.Wait(0.1);
                if (player.Game.Lit < 0)
                    player.Game.Move(player[player.Game.TutJoint] - Input.Lift(SolderGame.TIP));
                Assert.True(player.Messages is [] && player.Game.Lit == player.Game.TutJoint, $"at {seconds:0.0} s, {along} along");
            }
        }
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
            player.Game.Down(player.Game.Data.pts.MaxBy(p => p.x + p.y) - SolderGame.TIP);
            player.Game.Up(default);
            player.Messages.Clear();
            player.Game.DemoStart();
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
        Rig.ExpectLog($"solder puzzle 1001 is skipped: {why}");
        Assert.NotEqual(0, Solderer.OnCustom(pts, edges).Game.BoardNo);
    });
}
