/*
 * Turns a safe's dial by given degrees and checks what the game keeps, says and sounds. Tests that
 * need a game build a fresh Hands for a numbered board inside Rig.Run, feed it through TurnDial or
 * a drag, and then read its state. Waits matter, because whether the dial catches on a number
 * depends on turning speed. The last test calls the static Meets and needs no game.
 */
using Velmora.MiniGames.Manifold;

namespace MiniGameTests.Manifold;

public class SafeDialTests
{
    /// <summary>Board 7's code is 39, 17, 30: from 0 that is 126 degrees right, 228 left and 282 right.</summary>
    [Theory]
    [InlineData(new float[] { 126, -4 }, 0, 0, "Turn all 3 numbers first")]
    [InlineData(new float[] { 126, -4, -1 }, 1, 0, "Turn all 3 numbers first")]
    [InlineData(new float[] { -2, 128, -10 }, 1, 0, "Turn all 3 numbers first")]
    [InlineData(new float[] { -30, 10 }, 0, 0, "Wrong way · turn again")]
    [InlineData(new float[] { 126, -222, 10 }, 0, 2, "Wrong number · wait 2 s|Locked · wait")]
    [InlineData(new float[] { 126, -228, 276 }, 0, 2, "Wrong number · wait 2 s")]
    [InlineData(new float[] { 126, -228, 282 }, 3, 0, null)]
    public void ATurnIsJudgedWhenItReversesOrTheHandleIsPulled(float[] moves, int kept, float lockOut, string? said) => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(7);
        // A small turn back isn't yet a reversal: 126, -4 keeps no number, but one more degree
        // back makes 5 and keeps the first.
        Array.ForEach(moves, hands.Game.TurnDial);
        hands.Tap(hands.Game.HandleBox.Centre);
        Assert.Equal(said?.Split('|').Select(text => $"soft: {text}") ?? [], hands.Said);
        Assert.Equal((lockOut, kept == 3), (hands.Game.lockT, hands.Game.Won));
        hands.Wait(0.7);
        Assert.Equal(kept, hands.Game.turns.Count);
    });

    [Fact]
    public void LettingGoSettlesTheDialAndJudgesOnlyARightLastNumber() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(7);
        foreach (float degrees in (float[])[128, -230, 270])
            hands.Drag(hands.Game.Spinning(degrees));
        // The dial has 60 numbers, 6 degrees apart, that fall as phi rises: 168 / 6 = 28 and 60 -
        // 28 = 32. That isn't 30, so nothing is judged; 11 more degrees make 179, which settles on
        // 180, the right number.
        Assert.Equal((168, 32, 2), (hands.Game.phi, hands.Game.SafeNum, hands.Game.turns.Count));
        hands.Drag(hands.Game.Spinning(11));
        Assert.Equal(("3/3 numbers", false), (hands.Game.BoardStatus, hands.Game.Won));
        Assert.Empty(hands.Said);
    });

    [Theory]
    [InlineData(11, 276, 9)]
    [InlineData(66, 138, 6)]
    public void AnOldSafeCatchesOnItsNumberAndHoldsForAMoment(int board, float at, float holds) => Rig.Run(() =>
    {
        var game = new Hands<ManifoldGame>(board).Game;
        game.TurnDial(at + 20);
        // The 20 degrees beyond the number are lost and don't use up the hold. With a hold of 9,
        // these 8 move nothing; of the next 3, one ends the hold and two turn the dial.
        game.TurnDial(holds - 1);
        Assert.Equal(at, game.phi);
        game.TurnDial(3);
        Assert.Equal(at + 2, game.phi);
        Assert.Equal(board == 11 ? [14] : [], game.marks);
    });

    [Theory]
    [InlineData(20, 1)]
    [InlineData(60, 1)]
    [InlineData(144, 1)]
    [InlineData(144, 2)]
    public void SlowIsTheSameSpeedAtEveryFrameRate(int rate, int framesAMove) => Rig.Run(() =>
    {
        Assert.True(Catches(450));
        Assert.False(Catches(510));

        bool Catches(float degreesASecond)
        {
            var hands = new Hands<ManifoldGame>(12);
            while (hands.Game.phi < 200)
            {
                hands.Wait((double)framesAMove / rate, rate);
                hands.Game.TurnDial(degreesASecond * framesAMove / rate);
            }
            return hands.Sounds.Contains("snap");
        }
    });

    [Fact]
    public void AFlickAfterARestIsNotSlow() => Rig.Run(() =>
    {
        var hands = new Hands<ManifoldGame>(12);
        hands.Game.TurnDial(168);
        hands.Wait(2);
        // If the rest counted, 12 degrees in 2 s would look slow and the dial would catch.
        hands.Game.TurnDial(12);
        Assert.Equal(180, hands.Game.phi);
    });

    /// <summary>
    /// Places are counted in numbers, not degrees, and recur every 60: 14 is also at -46, which a
    /// move from 0 to -50 meets. The end of a move counts, as -55 shows, but its start doesn't: 5
    /// to 64 stops short of 65 and gives null.
    /// </summary>
    [Theory]
    [InlineData(0, -50, 14, -46f)]
    [InlineData(0, 130, 5, 5f)]
    [InlineData(5, 64, 5, null)]
    [InlineData(5, -55, 5, -55f)]
    [InlineData(0, -3, 0, null)]
    public void AMoveMeetsTheNearestPlaceOfANumberButNotTheOneItLeaves(float from, float to, int number, float? place) =>
        Assert.Equal(place, ManifoldGame.Meets(from, to, number));
}
