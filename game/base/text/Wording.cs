/*
 * Recases only the first character, by culture-independent rules; the empty check keeps words[0]
 * from throwing.
 */
namespace Velmora.Base;

static class Wording
{
    public static string Capital(string words) => words == "" ? "" : char.ToUpperInvariant(words[0]) + words[1..];

    public static string Small(string words) => words == "" ? "" : char.ToLowerInvariant(words[0]) + words[1..];
}
