/*
 * Generates the battery, laser and light board tables again and compares them with those in the
 * games, row by row and in order, so a changed generator, seed or pasted row shows up as a
 * difference.
 */
using Velmora.MiniGames.Battery;
using Velmora.MiniGames.LaserMirror;
using Velmora.MiniGames.LightBoard;
using Workshop.Battery;
using Workshop.LaserMirror;
using Workshop.LightBoard;

namespace WorkshopTests;

/// <summary>Tables that are their generators' output, seed for seed.</summary>
public class SeededTableTests
{
    [Fact]
    public void TheBatteryTableIsWhatItsSeedsGive() => Rig.Run(() => Assert.Equal(BatteryGame.MORE, BatteryTable.Rows()));

    [Fact]
    public void TheLasersTableIsWhatItsSeedsGive() => Rig.Run(() => Assert.Equal(LaserMirrorGame.MORE, LaserTable.Rows()));

    [Fact]
    public void TheLightBoardsTableIsWhatItsSeedsGive() => Rig.Run(() => Assert.Equal(LightBoardGame.MORE, LightBoardTable.Rows()));
}
