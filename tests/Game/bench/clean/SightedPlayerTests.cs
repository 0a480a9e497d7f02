/*
 * Lets a simulated player clean one part by what it sees, then asks it for a fault in the last
 * look. The routine runs beside the level, so the test waits for both the cleaning and the routine
 * to end.
 */
namespace GameTests;

/// <summary>A few of the parts that <c>scripts/sweep sighted</c> cleans by their looks alone.</summary>
public class SightedPlayerTests
{
    [Theory]
    [InlineData(1, "cover")]
    [InlineData(3, "shade")]
    [InlineData(4, "pad")]
    [InlineData(12, "cashbox")]
    [InlineData(19, "grille")]
    public void WhatLooksCleanIsClean(int job, string id) => Rig.Run(300, 533, () =>
    {
        // The data count jobs from 1 and Open counts from 0, so job 1 opens index 0.
        var level = CleanBench.Open(job - 1);
        level.Fetch(id);
        using var sight = new PartSight(level);
        var player = new SightedPlayer(level, sight);
        var cleaning = Routines.Start(player.Clean());
        Rig.Until(() => !level.Cleaning.On || cleaning.Done, seconds: 300);
        // If cleaning is still on, the player gave up and its last look counts. Otherwise the part
        // is looked at afresh from the player's own ways.
        var left = level.Cleaning.On ? player.Last! : sight.LookRound(SightedPlayer.Ways);
        Rig.Until(() => cleaning.Done);
        Assert.Null(player.FaultOf(left));
    }, "-tier", "low");
}
