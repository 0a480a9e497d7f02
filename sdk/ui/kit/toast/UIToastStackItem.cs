/*
 * Animates one pooled entry: it scales in or out, fades if a group is present, slides to an
 * anchored position and calls back when its lifetime ends. Each kind of motion has its own handle,
 * so starting one cancels the one before it. Showing and hiding also cancel the lifetime, so a
 * caller has to call RestartLifetime after PlayShow, not before it.
 */
namespace Tarvik.UI;

public class UIToastStackItem : CanvasPart, IPoolable
{
    /// <summary>Unless it is set, the first one below.</summary>
    public Label? _text;

    /// <summary>With one on its node it also fades.</summary>
    public CanvasGroup? _canvasGroup;

    TweenHandle _scale, _fade, _move, _life;

    CanvasGroup? Group => _canvasGroup.IfAlive() ?? Node.Get<CanvasGroup>();

    public virtual void SetContent(string content) =>
        (_text.IfAlive() ?? Node.GetUnder<Label>(inactiveToo: true))?.Text = content;

    public void PlayShow(Vector3 targetScale, float duration, MotionEase ease)
    {
        CancelMotions();
        _scale = Node.Scale(Vector3.Zero, targetScale, duration, ease);
        if (Group is { } group)
            _fade = group.SetAlpha(0, 1, duration);
    }

    public void PlayHide(float duration, MotionEase ease, Action? done)
    {
        // This stops the lifetime as well, so that onExpired can't fire while the entry is already
        // leaving.
        CancelMotions();
        _scale = Node.ScaleTo(0, duration, ease, onComplete: done);
        if (Group is { } group)
            _fade = group.SetAlphaTo(0, duration);
    }

    public void MoveTo(Vector2 position, float duration, MotionEase ease)
    {
        _move.Cancel();
        _move = Rect.MoveAnchorPositionTo(position, duration, ease);
    }

    public void RestartLifetime(float lifetime, Action onExpired)
    {
        _life.Cancel();
        _life = MotionExtensions.DelayInvoke(lifetime, onExpired);
    }

    /// <summary>
    /// Leaves _move alone, so an entry goes on sliding to its place while it shows or hides; only
    /// OnDespawned stops the slide too.
    /// </summary>
    public void CancelMotions()
    {
        _scale.Cancel();
        _fade.Cancel();
        _life.Cancel();
    }

    public virtual void OnDespawned()
    {
        CancelMotions();
        _move.Cancel();
    }

    protected override void OnDestroyed() => OnDespawned();
}
