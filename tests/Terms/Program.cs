using Engine;

namespace TermCheck;

/// <summary>
/// Lists the terms that are missing from the language tables or no longer used, and fails when there are any.
/// "-update" first adds the code's terms to the tables; "-prune" does that and drops the unused ones.
/// </summary>
static class Program
{
    static readonly string[] codeFolders = ["game", "minigames", "sdk"];

    static int Main()
    {
        string root = Path.GetDirectoryName(Resources.ContentFolder)!;
        var code = new CodeTerms();
        foreach (string folder in codeFolders)
        {
            foreach (string file in Directory.GetFiles(Path.Join(root, folder), "*.cs", SearchOption.AllDirectories).Order())
                code.Read(File.ReadAllText(file));
        }

        var tables = new Tables(Path.Join(Resources.ContentFolder, "texts"), code);
        if (Switches.Has("-update") || Switches.Has("-prune"))
            tables.Update(prune: Switches.Has("-prune"));

        var faults = tables.Faults();
        faults.ForEach(Console.WriteLine);
        Console.WriteLine($"{code.English.Count} terms in the code, {faults.Count} to see to");
        return faults.Count == 0 ? 0 : 1;
    }
}
