namespace Velmora.Bench;

public sealed partial class View
{
    /// <summary>Seconds for which a mouse that has moved, and a press, keep the device still.</summary>
    const float MouseMoves = 0.2f, PressHolds = 0.5f;

    /// <summary>The hand holds something, is on its way, or has only just pressed.</summary>
    public bool Aiming => level.Hands.HandsBusy || level.time - hoveredAt < MouseMoves || level.time - touchedAt < PressHolds;

    public void TakeBackTurn(Action? meant = null) => meant?.Invoke();
}
