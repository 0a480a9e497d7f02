/*
 * Finds the concrete Exhibit subclasses of this assembly by reflection, expands each into its
 * Variants and draws those that the command line names. Main reads the switches, answers an
 * unknown name or -list with the list of scenes, and otherwise hands each chosen scene to Run. A
 * scene that throws is reported and counted, so the others are still drawn and the exit code is 1.
 */
using System.Reflection;

namespace Look;

/// <summary>
/// Draws scenes to PNG files: [NAME ...] [-o FOLDER] [-size W H] [-scale N] [-lang CODE] [-list] [-log]. Without a name it draws all; a name that
/// ends in * stands for all that begin so.
/// </summary>
static class Program
{
    static int Main(string[] arguments)
    {
        string folder = Switches.Value("-o") ?? Path.Join("out", "look");
        float scale = Switches.Float("-scale", 1);
        string language = Switches.Value("-lang") ?? "en";
        (int, int)? size = Switches.Has("-size") ? (Switches.Int("-size", 0), int.Parse(Switches.Value("-size", 1) ?? "0")) : null;
        // Keeps the words that are neither switches nor values of one. As -size takes two values,
        // in "-size 320 300 reveal" 320 follows the switch, 300 stands two after it, and only
        // reveal remains.
        string[] names = [.. arguments.Where((word, i) => word[0] != '-' && (i == 0 || arguments[i - 1] is not ("-o" or "-scale" or "-lang" or "-size"))
            && (i < 2 || arguments[i - 2] != "-size"))];
        bool listsOnly = Switches.Has("-list"); // finding the scenes may set other switches
        var all = FindScenes();
        string? unknown = Array.Find(names, name => !all.Any(scene => IsCalled(scene, name)));
        if (unknown is not null || listsOnly)
        {
            Console.WriteLine(unknown is null ? "The scenes:" : $"No scene is called \"{unknown}\". The scenes:");
            Console.WriteLine(string.Join(' ', all.Select(scene => scene.Name)));
            return unknown is null ? 0 : 1;
        }

        if (Switches.Has("-log"))
            Log.Written += line => Console.WriteLine(line);
        Directory.CreateDirectory(folder);
        var chosen = all.Where(scene => names.Length == 0 || names.Any(name => IsCalled(scene, name)));
        int failed = chosen.Count(scene => !Run(scene, folder, size ?? scene.Size, scale, language));
        return failed == 0 ? 0 : 1;
    }

    /// <summary>
    /// One instance per class is made through its parameterless constructor, just to ask for its
    /// Variants; a scene class without such a constructor makes this throw.
    /// </summary>
    static Exhibit[] FindScenes() =>
    [
        .. Assembly.GetExecutingAssembly().GetTypes()
            .Where(type => type.IsSubclassOf(typeof(Exhibit)) && !type.IsAbstract)
            .SelectMany(type => ((Exhibit)Activator.CreateInstance(type)!).Variants)
            .OrderBy(scene => scene.Name),
    ];

    static bool IsCalled(Exhibit scene, string name) => name.EndsWith('*') ? scene.Name.StartsWith(name[..^1]) : scene.Name == name;

    static bool Run(Exhibit scene, string folder, (int, int) size, float scale, string language)
    {
        try
        {
            scene.Run(folder, size, scale, language);
            return true;
        }
        catch (Exception fault)
        {
            Console.Error.WriteLine($"{scene.Name} failed: {fault}");
            return false;
        }
    }
}
