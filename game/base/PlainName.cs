using System.Diagnostics.CodeAnalysis;

namespace Velmora.Base;

/// <summary>Names that come from files or servers pass here before they become part of a path.</summary>
public static class PlainName
{
    /// <summary>Letters, digits, '_' and '-': nothing that could lead out of a folder.</summary>
    public static bool IsKey([NotNullWhen(true)] string? key) => !string.IsNullOrEmpty(key) && key.All(IsKeyCharacter);

    /// <summary>Keys joined by single dots.</summary>
    public static bool IsFile([NotNullWhen(true)] string? name) => name != null && name.Split('.').All(IsKey);

    /// <summary>Whatever its letters, it can't lead out of a folder.</summary>
    public static bool StaysInFolder([NotNullWhen(true)] string? name) =>
        name != null && name.Trim(' ', '.') != "" && !name.Any(c => c is '/' or '\\' or ':' || char.IsControl(c));

    static bool IsKeyCharacter(char c) => char.IsAsciiLetterOrDigit(c) || c is '_' or '-';
}
