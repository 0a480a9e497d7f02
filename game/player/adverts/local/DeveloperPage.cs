/*
 * Shows the given lines on a card with a close button, which destroys the page and then calls
 * Closed.
 */
namespace Velmora.Player;

/// <summary>What the network tells developers.</summary>
sealed class DeveloperPage : AdSheet
{
    public required string Title { get; init; }
    public required IReadOnlyList<string> Lines { get; init; }
    public required Action Closed { get; init; }

    protected override float Compose()
    {
        PanelKit.CloseButton(Layer, Card, Width - 48, -20, Close);
        PanelKit.Heavy(Words("title", Title, 24, PanelKit.Ink, 24, 32));
        var text = Words("lines", string.Join('\n', Lines), 13, Paper.BodyInk, 68, 19);
        // The card grows with the measured text: 68 above it and 26 below.
        return 68 + text.Rect.Size.Y + 26;
    }

    void Close()
    {
        Node.Destroy();
        Closed();
    }
}
