using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

namespace Velmora.MiniGames;

/// <summary>The door of every text in the mini-games. "{[p0]}", "{[p1]}" and so on stand for the arguments.</summary>
public static partial class L
{
    const int TermWords = 5;
    const int TermLength = 40;

    /// <summary>The language code. The facade copies the host's before each game.</summary>
    public static string Id = "en";

    [Lasts(As.Cache)] static readonly Dictionary<string, string> TrTerms = [];
    static readonly Dictionary<string, string> Kept = [];
    static (string Language, bool ByTouch)? keptFor;

    static L() => App.Stopped += () =>
    {
        (Id, keptFor) = ("en", null);
        Kept.Clear();
    };

    public static bool Vi
    {
        get => Id == "vi";
        set => Id = value ? "vi" : "en";
    }

    /// <summary>Translations of such a language come joined, and in the order in which they are seen from the left.</summary>
    public static bool RightToLeft => Terms.IsRightToLeft(Id);

    /// <summary>What the texts go by. Whoever keeps one makes it anew when this has changed.</summary>
    public static (string Language, bool ByTouch) Wording => (Id, Input.ByTouch);

    /// <summary>
    /// A text written in place in both languages; the others find it in the tables under its <see cref="TrTerm"/>, as does every language
    /// its wording for a mouse.
    /// </summary>
    public static string Tr(string? vi, string en, params ReadOnlySpan<object?> args)
    {
        if (string.IsNullOrEmpty(en))
            return Fill(Vi ? vi ?? en : en, args);
        if (Id is not ("vi" or "en"))
            return T(TrTerm(en), en, args);
        return Fill(Terms.FindForMouse(TrTerm(en), Id) ?? (Vi ? vi ?? en : en), args);
    }

    /// <summary>The translation of a term, or the English text. Without arguments it is cheap enough for every frame.</summary>
    public static string T(string term, string en, params ReadOnlySpan<object?> args)
    {
        if (!args.IsEmpty)
            return Words(term, en, args);
        if (keptFor != Wording)
        {
            Kept.Clear();
            keptFor = Wording;
        }
        if (!Kept.TryGetValue(term, out string? text))
            Kept[term] = text = Words(term, en);
        return text;
    }

    public static string Words(string term, string en, params ReadOnlySpan<object?> args)
    {
        string? translated = Terms.Find(term, Id);
        string text = Fill(string.IsNullOrEmpty(translated) ? en : translated, RightToLeft ? Typed(args) : args);
        return RightToLeft && Terms.HasRightToLeft(text) ? Terms.FixRightToLeft(text) : text;
    }

    /// <summary>A name that is itself a translation comes drawn, and would be turned a second time with the text around it.</summary>
    static object?[] Typed(ReadOnlySpan<object?> args)
    {
        object?[] typed = args.ToArray();
        for (int i = 0; i < typed.Length; i++)
        {
            if (typed[i] is string word && word.Any(c => c is >= '\uFE70' and <= '\uFEFC'))
                typed[i] = Terms.UnfixRightToLeft(word);
        }
        return typed;
    }

    [return: System.Diagnostics.CodeAnalysis.NotNullIfNotNull(nameof(s))]
    public static string? Fill(string? s, params ReadOnlySpan<object?> args)
    {
        for (int i = 0; s != null && i < args.Length; i++)
            s = s.Replace($"{{[p{i}]}}", Convert.ToString(args[i], CultureInfo.InvariantCulture));
        return s;
    }

    /// <summary>The term of an English text: its first words, and a hash that tells texts with the same beginning apart.</summary>
    public static string TrTerm(string en)
    {
        if (TrTerms.TryGetValue(en, out string? term))
            return term;
        string words = string.Join('_', Word().Matches(en).Take(TermWords).Select(word => word.Value));
        string hash = Convert.ToHexStringLower(SHA1.HashData(Encoding.UTF8.GetBytes(en)), 0, 3);
        return TrTerms[en] = $"Mini.Tr/{words[..Math.Min(words.Length, TermLength)]}_{hash}";
    }

    [GeneratedRegex("[A-Za-z0-9]+")]
    private static partial Regex Word();
}
