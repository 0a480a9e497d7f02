using System.Globalization;

namespace Engine;

/// <summary>The command line: names that begin with a hyphen, some followed by values ("-job 3", "-shotat 2 out/a.png").</summary>
public static class Switches
{
    [Lasts(As.Process)] static string[] words = Environment.GetCommandLineArgs()[1..];

    public static IReadOnlyList<string> All => words;

    /// <summary>Replaces the command line, for tests and for programs that drive the game.</summary>
    public static void Set(params string[] arguments) => words = arguments;

    public static bool Has(string name) => Array.IndexOf(words, name) >= 0;

    /// <summary>The value at that place after the switch; none when the line ends or another switch begins before it.</summary>
    public static string? Value(string name, int place = 0)
    {
        int at = Array.IndexOf(words, name);
        return at < 0 ? null : ValuesAfter(at).ElementAtOrDefault(place);
    }

    /// <summary>The values of each use of a switch that may be given several times.</summary>
    public static IEnumerable<string[]> Each(string name) =>
        Enumerable.Range(0, words.Length).Where(at => words[at] == name).Select(at => ValuesAfter(at).ToArray());

    public static int Int(string name, int otherwise) =>
        int.TryParse(Value(name), CultureInfo.InvariantCulture, out int value) ? value : otherwise;

    public static float Float(string name, float otherwise) =>
        float.TryParse(Value(name), NumberStyles.Float, CultureInfo.InvariantCulture, out float value) ? value : otherwise;

    static IEnumerable<string> ValuesAfter(int at) => words.Skip(at + 1).TakeWhile(word => !IsName(word));

    // "-3" and "-.5" are values.
    static bool IsName(string word) => word.Length > 1 && word[0] == '-' && !char.IsAsciiDigit(word[1]) && word[1] != '.';
}
