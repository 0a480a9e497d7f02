namespace Tarvik.UI;

/// <summary>Decides whether a tap on a button opens its bubble, closes it, or has just closed it already, as a press beside it.</summary>
/// <param name="reopenGuard">Real seconds after such a close in which the button's tap belongs to it.</param>
public sealed class QuickBubbleToggle(float reopenGuard)
{
    object? key, _lastClosedKey;
    double _lastClosedTime = double.NegativeInfinity;

    public UIBubbleView? Current { get; private set; }

    public bool IsShowing => Current.Exists();

    /// <summary>Whether the caller shall open a bubble now.</summary>
    public bool RequestShow(object? key, bool hideOnClickAgain)
    {
        if (IsShowing && Equals(key, this.key))
        {
            if (hideOnClickAgain)
                Close();
            return !hideOnClickAgain;
        }
        if (!hideOnClickAgain || !Equals(key, _lastClosedKey) || Clock.UnscaledTime - _lastClosedTime > reopenGuard)
            return true;
        _lastClosedKey = null;
        _lastClosedTime = double.NegativeInfinity;
        return false;
    }

    public void Track(UIBubbleView? bubble, object? key)
    {
        Current?.Closed -= OnClosed;
        (Current, this.key) = (bubble, key);
        bubble.IfAlive()?.Closed += OnClosed;
    }

    public void Close() => Current.IfAlive()?.Close();

    void OnClosed()
    {
        Current?.Closed -= OnClosed;
        (_lastClosedKey, _lastClosedTime) = (key, Clock.UnscaledTime);
        (Current, key) = (null, null);
    }
}
