namespace Engine;

/// <summary>Texts by term and language code.</summary>
public sealed class TermSource
{
    readonly Dictionary<(string Term, string Language), string> texts = [];

    /// <summary>An empty text counts as not translated yet.</summary>
    public void Set(string term, string language, string text)
    {
        if (text.Length > 0)
            texts[(term, language)] = text;
    }

    public string? Find(string term, string language) => texts.GetValueOrDefault((term, language));
}
