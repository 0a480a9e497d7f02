/*
 * Spawns a pooled copy of the template at a given place, writes the amount on it, and lets it
 * grow, rise and fade by tweens that go into the caller's list. The copies still out are kept in
 * _spawned, and either the end of the fade or Cancel returns them to the pool.
 */
using System.Globalization;

namespace Tarvik.UI;

/// <summary>"+5" rises where a reward was.</summary>
public sealed class QuantityFloatEffect : ITemplateSettings
{
    public CanvasRect? _prefab;
    public Vector2 _startOffset = new(0, -100), _offset = new(0, 100);
    public float _scaleDuration = 0.2f, _moveDuration = 0.9f;
    public float _fadeDelay = 1, _fadeDuration = 0.15f;

    readonly List<Node> _spawned = [];

    public bool IsValid => _prefab.Exists();

    public void Play(Vector3 worldPos, UIRewardItem item, List<TweenHandle> handles)
    {
        if (!IsValid || item.Amount <= 0 || ObjectPool.Spawn(_prefab, _prefab!.Node.Parent) is not { } copy)
            return;
        var node = copy.Node;
        node.WorldPlace = worldPos;
        copy.Position += _startOffset;
        node.OwnScale = Vector3.Zero;
        _prefab.Node.Active = false;
        _spawned.Add(node);
        node.GetUnder<Label>()?.Text = "+" + item.Amount.ToString(CultureInfo.InvariantCulture);
        var group = node.GetOrAdd<CanvasGroup>();
        group.Alpha = 1;

        handles.Add(node.ScaleTo(1, _scaleDuration, MotionEase.OutBack));
        handles.Add(copy.MoveAnchorPositionTo(copy.Position + _offset, _moveDuration, MotionEase.OutQuad));
        // The rise is over at 0.9, the fade runs from 1 to 1.15.
        handles.Add(group.SetAlphaTo(0, _fadeDuration, delay: _fadeDelay, onComplete: () =>
        {
            // Remove succeeds only for a copy still listed, so one that Cancel has returned is not
            // despawned twice.
            if (_spawned.Remove(node))
                ObjectPool.Despawn(node);
        }));
    }

    public void Cancel()
    {
        _spawned.ForEach(ObjectPool.Despawn);
        _spawned.Clear();
    }
}
