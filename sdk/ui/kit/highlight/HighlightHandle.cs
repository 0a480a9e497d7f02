/*
 * Gives each highlighted element a canvas order above the dark, fades the dark in, and later
 * undoes both. Setup records in _lifted what each node had before; Restore reads that list once,
 * either when the fade-out begins or when the component is destroyed. One routine at a time drives
 * the alpha, and the fade-out ends by destroying the node.
 */
using System.Collections;

namespace Tarvik.UI;

/// <summary>Lifts a highlight's targets above its dark, and puts them back.</summary>
public sealed class HighlightHandle : Component
{
    readonly List<LiftedTarget> _lifted = [];
    CanvasGroup? _darkGroup;
    float _fadeDuration;
    bool _restored;
    Routine? fading;

    public void Setup(IReadOnlyList<CanvasRect?> targets, CanvasGroup darkGroup, int sortingOrder, float fadeDuration)
    {
        (_darkGroup, _fadeDuration) = (darkGroup, fadeDuration);
        List<Node> nodes = [.. targets.Where(static target => target.Exists()).Select(static target => target!.Node).Distinct()];
        // Orders are handed out in drawing order, so targets that overlap keep their relation:
        // from 30001, the lower gets 30001 and the upper 30002.
        nodes.Sort(PointerEvents.CompareDrawOrder);
        foreach (var node in nodes)
        {
            bool has = node.Get<Canvas>() != null;
            var canvas = node.GetOrAdd<Canvas>();
            // The old order must be recorded before the next line overwrites it.
            _lifted.Add(new LiftedTarget(canvas, !has, canvas.SortOrder));
            canvas.SortOrder = sortingOrder++;
        }
        Fade(0, 1, null);
    }

    /// <summary>The targets are back in their places while the dark still fades.</summary>
    public void FadeOutAndDestroy()
    {
        if (!Alive)
            return;
        Restore(immediate: true);
        if (!Node.ActiveInScene)
            Node.Destroy();
        // Starts from the present alpha, so closing during the fade-in doesn't make the dark jump.
        Fade(_darkGroup.IfAlive()?.Alpha ?? 1, 0, Node.Destroy);
    }

    protected override void OnDestroyed() => Restore(immediate: false);

    void Restore(bool immediate)
    {
        // FadeOutAndDestroy restores first and OnDestroyed calls again later; the second call must
        // not touch canvases that a newer highlight may have lifted since.
        if (_restored)
            return;
        _restored = true;
        foreach (var (canvas, added, order) in _lifted)
        {
            if (!canvas.Alive)
                continue;
            if (!added)
                canvas.SortOrder = order;
            else if (immediate)
                canvas.DestroyNow();
            else
                canvas.Destroy();
        }
    }

    void Fade(float from, float to, Action? then)
    {
        fading?.Stop();
        fading = StartRoutine(Steps(from, to, then));
    }

    IEnumerator Steps(float from, float to, Action? then)
    {
        // A duration of 0 skips the loop and sets the final alpha directly. If the dark group
        // disappears midway, the loop ends and the follow-up action still runs.
        for (float elapsed = 0; elapsed < _fadeDuration && _darkGroup.Exists(); elapsed += Clock.UnscaledDelta)
        {
            _darkGroup.Alpha = float.Lerp(from, to, elapsed / _fadeDuration);
            yield return null;
        }
        if (_darkGroup.Exists())
            _darkGroup.Alpha = to;
        then?.Invoke();
    }

    readonly record struct LiftedTarget(Canvas canvas, bool addedCanvas, int prevOrder);
}
