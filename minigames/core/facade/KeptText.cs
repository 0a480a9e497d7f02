namespace Velmora.MiniGames;

/// <summary>A text with numbers in it, put together only when they or the language change, so that a frame makes no strings.</summary>
public sealed class KeptText<T>(Func<T, string> make)
{
    (T Values, string Language, string Text)? kept;

    public string For(T values)
    {
        if (kept is not { } last || last.Language != L.Id || !EqualityComparer<T>.Default.Equals(last.Values, values))
            kept = (values, L.Id, make(values));
        return kept.Value.Text;
    }
}
