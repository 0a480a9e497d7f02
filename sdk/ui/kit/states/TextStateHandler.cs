namespace Tarvik.UI;

public sealed class TextStateHandler : StateHandler
{
    /// <summary>Unless it is set, the one on the same node.</summary>
    public Label? _text;

    public List<Colour>? _colors;

    /// <summary>It doesn't pass the state on.</summary>
    public override void SetState(int status)
    {
        if (Has(_colors, status) && (_text.IfAlive() ?? Node.Get<Label>()) is { } text)
            text.Colour = _colors![status];
    }
}
