/*
 * Checks that generated trace boards need their parts, and tries the check itself on four small
 * boards.
 */
using Velmora.MiniGames.Traces;
using Workshop.Traces;

namespace WorkshopTests;

public class TracesTableTests
{
    [Fact]
    public void EveryMadeBoardHasOneSolutionAndNeedsAllItsParts() => Rig.Run(() =>
        Assert.All(TracesGame.BOARDS.Where(board => board.Why.StartsWith("generated")), board =>
            Assert.True(TracesTable.NeedsEveryPart(board))));

    /// <summary>
    /// Without the screw at 4 the two paths leave a second way. The further screw at 3 changes
    /// nothing, so that board is unsound.
    /// </summary>
    [Theory]
    [InlineData("0RR,3RR,6RR", "", true)]
    [InlineData("0RR,6RR", "", false)]
    [InlineData("0RR,6RR", "screw:4", true)]
    [InlineData("0RR,6RR", "screw:4;screw:3", false)]
    public void TheSolverFindsASecondWayAndAPartThatDoesNothing(string paths, string obstacles, bool sound) =>
        Assert.Equal(sound, TracesTable.NeedsEveryPart(new(1, 3, paths, obstacles, -1, "", -1, "", "", "")));
}
