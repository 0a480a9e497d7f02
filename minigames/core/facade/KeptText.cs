namespace Velmora.MiniGames;

/// <summary>A text with numbers in it, put together only when they or the wording change, so that a frame makes no strings.</summary>
public sealed class KeptText<T>(Func<T, string> make)
{
    (T Values, (string, bool) Wording, string Text)? kept;

    public string For(T values)
    {
        if (kept is not { } last || last.Wording != L.Wording || !EqualityComparer<T>.Default.Equals(last.Values, values))
            kept = (values, L.Wording, make(values));
        return kept.Value.Text;
    }
}
