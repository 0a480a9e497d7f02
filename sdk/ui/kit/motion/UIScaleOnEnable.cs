namespace Tarvik.UI;

/// <summary>Grows from nothing to its full size whenever it is shown.</summary>
public sealed class UIScaleOnEnable : Component
{
    public float _delay, _duration = 0.3f;
    public MotionEase _ease = MotionEase.OutBack;

    TweenHandle _handle;

    protected override void OnEnabled()
    {
        Node.OwnScale = Vector3.Zero;
        _handle.Cancel();
        _handle = Node.ScaleTo(1, _duration, _ease, _delay);
    }

    protected override void OnDisabled() => _handle.Cancel();
}
