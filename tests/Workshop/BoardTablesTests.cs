namespace WorkshopTests;

public class BoardTablesTests
{
    /// <summary>Tables whose boards were chosen by hand.</summary>
    static readonly string[] Chosen = ["pullcord"];

    [Fact]
    public void EveryPuzzlesTableHasItsMaker()
    {
        string[] tables = [.. Directory.GetFiles(Path.Join(Resources.ContentFolder, "boards"), "*.json").Select(Path.GetFileNameWithoutExtension).OfType<string>()];
        Assert.Equal(Velmora.MiniGames.MiniGames.Kinds.Keys.Intersect(tables).Order(), BoardTables.Makers.Keys.Concat(Chosen).Order());
    }
}
