/*
 * Compares the puzzles that have a board table with the makers plus the tables chosen by hand; a
 * surplus on either side fails.
 */
namespace WorkshopTests;

public class BoardTablesTests
{
    /// <summary>Tables whose boards were chosen by hand.</summary>
    static readonly string[] Chosen = ["pullcord"];

    [Fact]
    public void EveryPuzzlesTableHasItsMaker()
    {
        var tables = Velmora.MiniGames.MiniGames.Kinds.Keys.Where(key => Resources.Has($"boards/{key}.json"));
        Assert.Equal(tables.Order(), BoardTables.Makers.Keys.Concat(Chosen).Order());
    }
}
