/*
 * Maps font file names to full paths for FontFamily and Fonts. The folders are scanned once, when
 * a name or the list is first asked for, and the result is kept, so a font installed later is not
 * seen until the next start.
 */
namespace Engine;

/// <summary>Finds font files by name: in the game's own folder first, then wherever this system keeps its fonts.</summary>
internal static class FontFiles
{
    static readonly Lazy<Dictionary<string, string>> pathsByName = new(Scan);

    /// <summary>Every font file that was found.</summary>
    public static IEnumerable<string> All => pathsByName.Value.Values;

    /// <summary>
    /// Takes a bare file name with its extension, in any case; null when no folder has it.
    /// </summary>
    public static string? Find(string fileName) => pathsByName.Value.GetValueOrDefault(fileName);

    static Dictionary<string, string> Scan()
    {
        var found = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        var everywhere = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true, MaxRecursionDepth = 6 };
        foreach (string folder in Folders().Where(Directory.Exists))
        {
            // The first file of a name wins, so the order of the folders is their rank. Sorting
            // makes the choice within a folder independent of the order in which the file system
            // lists it.
            foreach (string path in Directory.EnumerateFiles(folder, "*", everywhere).Where(IsFont).Order())
                found.TryAdd(Path.GetFileName(path), path);
        }
        return found;
    }

    static bool IsFont(string path) => Path.GetExtension(path).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc";

    /// <summary>
    /// Folders that do not exist may be listed, as Scan skips them.
    /// </summary>
    static string[] Folders()
    {
        string own = Path.Combine(Resources.ContentFolder, "fonts");
        string home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        if (OperatingSystem.IsWindows())
            return [own, Environment.GetFolderPath(Environment.SpecialFolder.Fonts), $@"{home}\AppData\Local\Microsoft\Windows\Fonts"];
        if (OperatingSystem.IsMacOS())
            return [own, "/System/Library/Fonts", "/Library/Fonts", $"{home}/Library/Fonts"];
        return [own, "/usr/share/fonts", "/usr/local/share/fonts", $"{home}/.local/share/fonts", $"{home}/.fonts"];
    }
}
