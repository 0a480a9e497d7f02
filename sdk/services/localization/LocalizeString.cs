using System.Text.RegularExpressions;

namespace Tarvik.Services;

/// <summary>Translates a text that may be a term, or words with tags between them.</summary>
public static partial class LocalizeString
{
    public static string? Localize(string? content)
    {
        if (string.IsNullOrWhiteSpace(content))
            return content;
        content = content.Trim();
        if (LocPackage.GetTranslation(content) is { Length: > 0 } whole)
            return whole;
        return Piece().Replace(content, piece => IsTag(piece.Value) ? piece.Value : TranslateToken(piece.Value) ?? piece.Value);
    }

    /// <summary>By the words in lower case, joined by "_"; none when they are no term.</summary>
    public static string? TranslateToken(string? text)
    {
        if (string.IsNullOrWhiteSpace(text))
            return text;
        string words = text.Trim();
        string? translation = LocPackage.GetTranslation(Space().Replace(words, "_").ToLowerInvariant());
        return string.IsNullOrEmpty(translation) ? null : text.Replace(words, translation, StringComparison.Ordinal);
    }

    static bool IsTag(string piece) => piece.Length > 1 && piece[0] == '<' && piece[^1] == '>';

    [GeneratedRegex("<[^>]+>|[^<]+")]
    private static partial Regex Piece();

    [GeneratedRegex(@"\s+")]
    private static partial Regex Space();
}
