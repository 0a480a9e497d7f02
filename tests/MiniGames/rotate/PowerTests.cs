/*
 * Checks how power spreads through the rotate game and what the player sees, hears and feels of
 * it. Lying builds a quiet game from a board text, with each tile just as written, and lets Flow
 * work out the power; the tests then read lit, the hint, the status and the spark, or press a tile
 * and tick. The last two tests play table boards through a Tapper to check sounds, pulses and
 * refusals.
 */
using Velmora.MiniGames.Rotate;

namespace MiniGameTests.Rotate;

public class PowerTests
{
    const string AllWires = "[CLICK] to turn, connect every wire";
    const string Short = "Two sources touch: short!";

    /// <summary>
    /// In a board text a slash starts a new row and two dots are an empty cell; elsewhere a letter
    /// gives the part and a hex digit its arms. P feeds colour 0 and U colour 1.
    /// </summary>
    [Theory]
    [InlineData("P2 o8 o1", "00.", false, AllWires, "1/2 lit")]
    [InlineData("P2 o8 wA", "00.", false, "[TURN] to connect 1 more", "")]
    [InlineData("P2 c8/U2 c8", "0011", false, "[JOIN] lamp to same-colour source", "1/2 lit")]
    [InlineData("P2 wE U8/.. o1 ..", "......", false, Short, "")]
    [InlineData("P2 P8/U2 c8", "0011", true, AllWires, "1/1 lit")]
    [InlineData("P2 P8/P2 U8/U2 c8", "....11", false, Short, "")]
    [InlineData(".. U4 ../P2 xF o8/.. c1 ..", ".1.010.1.", true, AllWires, "2/2 lit")]
    [InlineData("U2 xF c8", "1.1", false, "[TURN] to connect 1 more", "")]
    public void PowerFlowsThroughFacingOpenings(string lying, string colours, bool solved, string hint, string status) => Rig.Run(() =>
    {
        var game = Lying(lying);
        // Each cell has two nodes, and the even one is shown: a dot for dark, else its colour. A
        // cross uses both, so where P2 xF o8 runs under U4 its even node shows the vertical 1 and
        // the odd one carries 0. In U2 xF c8 the even node is dark, which is the one still to
        // connect.
        Assert.Equal(colours, string.Concat(game.lit.Where((_, node) => node % 2 == 0).Select(colour => ".01"[colour + 1])));
        Assert.Equal((solved, hint, status), (game.SolvedNow, game.BoardHint, game.BoardStatus));
    });

    [Fact]
    public void TheSparkLiesHalfWayAndGoesWithTheShort() => Rig.Run(() =>
    {
        var game = Lying("P2 wA wA wA wA U8");
        // Six cells lie between the sources' ends, so the middle is x = 195.
        Assert.Equal(new Pt(195, game.Center(0).y), game.spark);
        game.Down(game.Center(1));
        // The press alone turns cell 1 and cuts the line: the battery stays lit by itself and U
        // lights four cells, which makes 5.
        Assert.Equal((null, 5), (game.spark, game.litNodes));
    });

    [Fact]
    public void ANodeFadesOutInTheColourThatLitIt() => Rig.Run(() =>
    {
        var game = Lying("U2 wA c8");
        game.Tick(2, 0);
        game.Down(game.Center(1));
        game.Tick(0.1f, 0);
        // Node 4 is the even node of cell 2, the lamp. It has no power now, but col keeps the old
        // colour for the fade.
        Assert.Equal((1, -1), (game.col[4], game.lit[4]));
        // Power fades at a rate of 9 a second, leaving about 0.41 after 0.1 seconds. The angle
        // starts a quarter turn back and closes at a rate of 20, leaving about 0.21 radians.
        Assert.Equal(MathF.Exp(-0.9f), game.pw[4], 0.001f);
        Assert.Equal(-MathF.PI / 2 * MathF.Exp(-2), game.ang[1], 0.001f);
    });

    [Fact]
    public void ATurnThatBringsPowerFeelsStronger() => Rig.Run(() =>
    {
        List<string> sounds = [];
        List<int> pulses = [];
        MiniAudio.Warm();
        MiniAudio.Add(new Clip("switch", new float[100]));
        MiniAudio.Add(new Clip("tap", new float[100]));
        MiniAudio.Played = (name, _, _, _) => sounds.Add(name);
        MiniHaptics.OnVibrate = pulses.Add;
        var player = new Tapper(1);
        // The first turn brings power and the second takes it away, hence the strong pulse and
        // then the weak one. Clips are added by bare names but reported with mg_ in front.
        player.Tap(3);
        player.Tap(3);
        Assert.Equal([14, 8], pulses);
        Assert.Equal(["mg_switch", "mg_tap"], sounds);
    });

    [Fact]
    public void OnlyLampsAndLooseWiresTurnAndOnlyUntilTheWin() => Rig.Run(() =>
    {
        var player = new Tapper(8);
        int[] before = [.. player.Game.tiles];
        foreach (int cell in (int[])[2, 16, 17, 13, 0])
            player.Tap(cell);
        // One unit beyond the left edge, then one beyond the right. Neither may turn the nearest
        // tile or cause a refusal.
        player.Tap(new Pt(player.Game.G.ox - 1, player.Game.Center(10).y));
        player.Tap(new Pt(391 - player.Game.G.ox, player.Game.Center(5).y));
        Assert.Equal(before, player.Game.tiles);
        Assert.Equal(
            ["The USB port can't turn", "The battery can't turn", "Screwed down, it can't turn", "The jumper needs no turning"],
            player.Refusals);

        player.Solve();
        player.Tap(7);
        Assert.Equal((true, "all lit", 1), (player.Game.SolvedNow, player.Game.BoardStatus, player.Game.Progress()));
    });

    /// <summary>A game whose tiles lie as the text says.</summary>
    static RotateGame Lying(string text)
    {
        var game = RotateGame.Quiet(RotateGame.B(1, 0, text, ""));
        // Takes the written masks as the tiles' present position, with 0 where there is no part.
        // Setting tiles directly works out no power, so Flow has to follow.
        game.tiles = [.. game.cells.Select(part => part?.sol ?? 0)];
        game.Flow();
        return game;
    }
}
