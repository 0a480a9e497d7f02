namespace Tarvik.UI;

/// <summary>Hears each new text; screens derive from it.</summary>
public abstract class TMP_TextActionBehaviour : ITemplateSettings
{
    public TMP_TextAction? owner;

    public void SetOwner(TMP_TextAction action) => owner = action;

    public virtual void OnTextChange(string textContent)
    {
    }
}

/// <summary>Hands on whatever is written to a text, once, unless it is written through <see cref="SetText"/>.</summary>
public sealed class TMP_TextAction : Component
{
    /// <summary>Unless it is set, the one on the same node.</summary>
    public Label? _text;

    public TMP_TextActionBehaviour? _behaviours;

    string? _lastHandledText;

    public Label? Text => _text.IfAlive() ?? Node.Get<Label>();

    public void SetText(string text)
    {
        _lastHandledText = text;
        Text?.Text = text;
        ForceUpdate();
    }

    /// <summary>Sets the text now instead of before the next picture.</summary>
    public void ForceUpdate()
    {
        Text?.WarpAgain();
        _ = Text?.Layout;
    }

    protected override void OnEnabled() => Handle();

    protected override void OnLateTick() => Handle();

    void Handle()
    {
        if (Text?.Text is not { } content || content == _lastHandledText)
            return;
        // Kept first: a behaviour that fails, or writes a text itself, is not called for this one again.
        _lastHandledText = content;
        _behaviours?.SetOwner(this);
        _behaviours?.OnTextChange(content);
    }
}
