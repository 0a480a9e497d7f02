using System.Text.RegularExpressions;

namespace GameTests;

public partial class HouseTests
{
    static readonly string Root = Path.GetDirectoryName(Resources.ContentFolder)!;

    /// <summary>A namespace is the assembly and the folders below it, the first of them at least.</summary>
    [Theory]
    [InlineData("game", "Velmora")]
    [InlineData("sdk", "Tarvik")]
    [InlineData("minigames", "Velmora.MiniGames")]
    [InlineData("workshop", "Workshop")]
    public void ANamespaceTellsItsFolder(string assembly, string name)
    {
        string top = Path.Join(Root, assembly);
        Assert.All(Directory.GetFiles(top, "*.cs", SearchOption.AllDirectories), file =>
        {
            if (NamespaceLine().Match(File.ReadAllText(file)) is not { Success: true } line)
                return;
            string[] folders = Path.GetRelativePath(top, file).Split(Path.DirectorySeparatorChar)[..^1];
            if (assembly == "minigames" && folders is ["core", ..])
                folders = [];
            var allowed = Enumerable.Range(1, Math.Max(1, folders.Length)).Select(depth => string.Join('.', [name, .. folders.Take(depth)]));
            Assert.Contains(line.Groups[1].Value, allowed, StringComparer.OrdinalIgnoreCase);
        });
    }

    [GeneratedRegex(@"^namespace (\S+);", RegexOptions.Multiline)]
    private static partial Regex NamespaceLine();
}
