/*
 * Stacks short messages taken from a pool. Show puts a new toast first in the list, moves the
 * others up and starts its lifetime, at whose end Hide is called. Hide takes the toast off the
 * list before it animates it out, so a toast on its way out no longer holds a place. Clear, which
 * also runs on disabling, despawns the listed toasts without animation.
 */
namespace Tarvik.UI;

/// <summary>Short messages over each other, the newest lowest. Each goes by itself, and the oldest early when there are too many.</summary>
public sealed class UIToastStack : CanvasPart
{
    public UIToastStackItem? _itemPrefab;
    public int _maxItems = 3;
    public float _spacing = 150;
    public float _lifetime = 1.5f;
    public float _durationScale = 0.325f;
    public MotionEase _easeScaleIn = MotionEase.OutBack, _easeScaleOut = MotionEase.InBack;
    public float _durationMove = 0.25f;
    public MotionEase _easeMove = MotionEase.InOutSine;

    /// <summary>The newest first. One that is on its way out is no longer here.</summary>
    readonly List<UIToastStackItem> _items = [];

    public void Show(string? content)
    {
        if (!_itemPrefab.Exists() || string.IsNullOrEmpty(content))
            return;
        // The first test keeps the index valid when the limit is 0 or less and nothing shows.
        if (_items.Count > 0 && _items.Count >= _maxItems)
            Hide(_items[^1]);
        if (ObjectPool.Spawn(_itemPrefab, Node) is not { } toast)
            return;
        toast.Rect.Position = Vector2.Zero;
        toast.SetContent(content);
        _items.Insert(0, toast);
        MoveAll();
        // Grows to the template's scale, since a reused toast's own may be left from its last use.
        toast.PlayShow(_itemPrefab.Node.OwnScale, _durationScale, _easeScaleIn);
        toast.RestartLifetime(_lifetime, () => Hide(toast));
    }

    public void Show(string? content, Node? target)
    {
        // Without a living target the toast appears where the stack already is.
        if (target.Exists())
            SetOrigin(target.WorldPlace);
        Show(content);
    }

    public void Show(string? content, Vector3 position)
    {
        SetOrigin(position);
        Show(content);
    }

    /// <summary>
    /// Moves the stack's own node, so the toasts under it go along.
    /// </summary>
    public void SetOrigin(Vector3 position) => Node.WorldPlace = position;

    public void Clear()
    {
        // The list is emptied before the despawning, so a Hide called meanwhile finds nothing to
        // do.
        UIToastStackItem[] shown = [.. _items];
        _items.Clear();
        foreach (var toast in shown.Reverse())
            ObjectPool.Despawn(toast.Alive ? toast.Node : null);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _itemPrefab.IfAlive()?.Node.Active = false;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Clear();
    }

    void Hide(UIToastStackItem toast)
    {
        // A toast pushed out early may still reach the end of its lifetime; the second call stops
        // here.
        if (!_items.Remove(toast))
            return;
        if (toast.Alive)
            toast.PlayHide(_durationScale, _easeScaleOut, () => ObjectPool.Despawn(toast.Node));
        MoveAll();
    }

    void MoveAll()
    {
        // Dead toasts go first so that they leave no gap. With a spacing of 150 the rest stand at
        // 0, 150, 300.
        _items.RemoveAll(static toast => !toast.Alive);
        for (int i = 0; i < _items.Count; i++)
            _items[i].MoveTo(new Vector2(0, _spacing * i), _durationMove, _easeMove);
    }
}
