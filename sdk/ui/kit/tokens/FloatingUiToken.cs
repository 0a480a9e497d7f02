/*
 * Plays one animation from start to end: the node scales up, waits, squashes its icon twice, jumps
 * to a world position, fades, reports its arrival, and is then reset and switched off. Every wait
 * of a run hangs on one cancellation token, which a newer run or the disabling of the component
 * cancels. Each run begins and ends at the position that OnCreated stored.
 */
using System.Globalization;

namespace Tarvik.UI;

/// <summary>Shows a gain: pops up, squashes, jumps to the place that counts it, and is gone.</summary>
public sealed class FloatingUiToken : CanvasPart
{
    static readonly Vector3 s_squashHorizontal = new(1.1f, 0.9f, 1), s_squashVertical = new(0.9f, 1.1f, 1);

    public Picture? _icon;
    public Label? _quantityText;

    /// <summary>Unless it is set, the one on the same node.</summary>
    public CanvasGroup? _canvasGroup;

    public float _showDuration = 0.2f, _floatDuration = 0.1f;

    /// <summary>Of each of the two squashes.</summary>
    public float _squashDuration = 0.15f;

    public float _fadeOutDuration = 0.02f;
    public float _jumpPower = 150;

    Vector2 start;
    CancellationTokenSource? running;

    public Node? IconTransform => _icon.IfAlive()?.Node;

    /// <summary>
    /// Adds a group on first use and keeps it, so the fade and the reset needn't check for null.
    /// </summary>
    CanvasGroup Group => _canvasGroup.IfAlive() ?? (_canvasGroup = Node.GetOrAdd<CanvasGroup>());

    /// <summary>Takes the first picture and the first text that it finds.</summary>
    public void Reset() => (_icon, _quantityText) = (Node.GetUnder<Picture>(inactiveToo: true), Node.GetUnder<Label>(inactiveToo: true));

    public void SetUp(int quantity) => _quantityText.IfAlive()?.Text = "+" + quantity.ToString(CultureInfo.InvariantCulture);

    /// <param name="targetPosition">In the world.</param>
    /// <param name="duration">Of the jump, no shorter than its fade.</param>
    public async Task PlayFloatingAnimation(Vector3 targetPosition, float duration, Action? onArrived = null)
    {
        running?.Cancel();
        running = new CancellationTokenSource();
        var cancellation = running.Token;
        Node.Active = true;
        ShowAtStart();
        await Seconds(0);
        await Node.ScaleTo(1, _showDuration, MotionEase.OutBack).Until(cancellation);
        await Seconds(_floatDuration);
        foreach (var squash in (Vector3[])[s_squashHorizontal, s_squashVertical])
        {
            // Without an icon both squashes are skipped, and no time passes for them.
            if (IconTransform is { } icon)
                await icon.ScaleTo(squash, _squashDuration).Until(cancellation);
        }

        // The jump wants an anchored position but the target is in the world. The node is put
        // there for a moment, its anchored position is read, and it is put back; nothing is
        // awaited in between, so no frame sees it there.
        var from = Rect.Position;
        Node.WorldPlace = targetPosition;
        var goal = Rect.Position;
        Rect.Position = from;
        var jump = Rect.JumpAnchored(goal, _jumpPower, duration);
        // The jump itself is not awaited, so the token has to stop it through this registration.
        using (cancellation.Register(() => jump.Cancel()))
        {
            // The fade fills the end of the jump: with a duration of 0.5 and a fade of 0.02 it
            // starts after 0.48.
            await Seconds(duration - _fadeOutDuration);
            await Group.SetAlphaTo(0, _fadeOutDuration).Until(cancellation);
            // Has to come before ShowAtStart, or a jump still running could move the node off its
            // start again.
            jump.Cancel();
        }
        onArrived?.Invoke();
        ShowAtStart();
        Node.Active = false;

        Task Seconds(float seconds) => MotionExtensions.DelayInvoke(seconds, static () => { }).Until(cancellation);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        start = Rect.Position;
        Node.OwnScale = Vector3.Zero;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        running?.Cancel();
        running = null;
    }

    protected override void OnCopied()
    {
        base.OnCopied();
        running = null;
    }

    void ShowAtStart()
    {
        (Rect.Position, Group.Alpha) = (start, 1);
        // The second squash leaves the icon at 0.9 by 1.1, and nothing else brings it back to full
        // size.
        IconTransform?.OwnScale = Vector3.One;
        Node.OwnScale = Vector3.Zero;
    }
}
