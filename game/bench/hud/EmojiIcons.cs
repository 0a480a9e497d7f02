namespace Velmora.Bench;

/// <summary>The three emoji that a short message shows as a picture. No other reaches the font.</summary>
static class EmojiIcons
{
    static readonly (string Emoji, string Path)[] Icons =
        [("✨", "Studio/Icons/sparkles"), ("🔧", "Studio/Icons/screwdriver"), ("🎯", "Studio/Icons/target")];

    public static (string Words, Sprite? Icon) Split(string message, bool atEndToo)
    {
        string trimmed = message.Trim().TrimEnd('\uFE0F');
        // A right-to-left line is turned already, so its beginning is the string's end.
        bool atEnd = atEndToo || RtlText.Has(message);
        foreach (var (emoji, path) in Icons)
        {
            if (trimmed.StartsWith(emoji, StringComparison.Ordinal) || (atEnd && trimmed.EndsWith(emoji, StringComparison.Ordinal)))
                return (UiKit.StripEmoji(message), UiKit.Load(path));
        }
        return (UiKit.StripEmoji(message), null);
    }
}
