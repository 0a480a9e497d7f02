using System.Text;

namespace GameTests;

/// <summary>Content of a test's own, in place of what the game ships.</summary>
static class Shelf
{
    /// <summary>Empties the content of this run but for the settings, and again after a restart.</summary>
    public static void Use()
    {
        Resources.Folders = [Files.InData("shelf")];
        string settings = Files.InData("shelf", "settings");
        if (Directory.Exists(settings))
            return;
        Directory.CreateDirectory(settings);
        foreach (string file in Directory.GetFiles(Path.Join(Resources.ContentFolder, "settings")))
            File.Copy(file, Path.Join(settings, Path.GetFileName(file)));
    }

    public static void Put(string path, string text) => Put(path, Encoding.UTF8.GetBytes(text));

    public static void Put(string path, byte[] bytes)
    {
        Use();
        string file = Files.InData("shelf", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, bytes);
    }

    /// <param name="more">Further members of its recipe.</param>
    public static string Level(string key, string more = "") => LevelTxt.Encode($"{{'format':'velmora.recipe/1','key':'{key}',{more}}}");

    /// <summary>Levels 1 to that number, on the devices d1, d2 and so on.</summary>
    public static void PutLevels(int count)
    {
        for (int n = 1; n <= count; n++)
            Put($"Levels/{n}.txt", Level($"d{n}"));
    }
}
