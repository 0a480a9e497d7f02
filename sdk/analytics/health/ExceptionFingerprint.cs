using System.Text;
using System.Text.RegularExpressions;

namespace Tarvik.Analytics;

/// <summary>
/// What tells one fault from another: its type and its way through the code. It holds no message, no argument and no path, and an edit
/// that only moves lines doesn't change it.
/// </summary>
public static partial class ExceptionFingerprint
{
    const int HASH_FRAMES = 5;
    const int LongestType = 128;

    /// <summary>A frame that begins so is nobody's fault here.</summary>
    static readonly string[] others =
    [
        "Engine.", "System.", "Internal.", "Microsoft.", "Newtonsoft.",
        "java.", "javax.", "android.", "androidx.", "kotlin.", "kotlinx.", "dalvik.", "com.android.",
    ];

    /// <summary>Empty texts where nothing is known.</summary>
    public static (string type, string topFrame, string hash) From(string? condition, string? stackTrace)
    {
        string type = TypeIn(condition ?? "");
        List<string> frames = [.. (stackTrace ?? "").Split('\n').Select(Normalised).Where(frame => frame != "")];
        string topFrame = frames.Find(frame => !others.Any(other => frame.StartsWith(other, StringComparison.Ordinal))) ?? "";
        return (type, topFrame, Hash(string.Join('\n', frames.Take(HASH_FRAMES).Prepend(type))));
    }

    static string TypeIn(string condition)
    {
        int colon = condition.IndexOf(':');
        string type = (colon > 0 ? condition[..colon] : condition).Trim();
        return type.Length > LongestType ? type[..LongestType] : type;
    }

    static string Normalised(string line)
    {
        string frame = line.Trim();
        // Between the frames of an awaited call stands a line that is none.
        return frame.StartsWith("---", StringComparison.Ordinal) ? "" : Spaces().Replace(Noise().Replace(frame, ""), " ").Trim();
    }

    // 64-bit FNV-1a.
    static string Hash(string text)
    {
        ulong hash = 14695981039346656037;
        foreach (byte letter in Encoding.UTF8.GetBytes(text))
            hash = (hash ^ letter) * 1099511628211;
        return hash.ToString("x16");
    }

    [GeneratedRegex(
        """
        ^at\s+                          # the beginning of a frame
        | \s*\(at\ [^)]*\)\s*$          # a place in the source, as different runtimes write it
        | (?<=\))\s+in\s.+:line\ \d+$
        | \s+in\s+\S+:\d+\s*$
        | \s*\[0x[0-9a-fA-F]+\]         # an offset
        | \s*\([^()]*\)                 # the arguments
        | \[[^\[\]]*\] | `\d+           # the marks of a generic
        """, RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex Noise();

    [GeneratedRegex(@"\s+")]
    private static partial Regex Spaces();
}
