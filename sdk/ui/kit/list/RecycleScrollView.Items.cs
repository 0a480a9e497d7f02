/*
 * Keeps only the lines near the viewport backed by live nodes. Refresh works out the window of
 * data indexes and passes it on to one of two schemes. With one template, an index maps to a slot
 * by remainder and _slotIndex tells what each slot shows. With several, _activeByIndex holds the
 * shown nodes, and those that leave go to the idle stack of their key, from which Acquire takes
 * them before it spawns more.
 */
using System.Diagnostics.CodeAnalysis;

namespace Tarvik.UI;

// The objects that show the lines in sight. With one template, each data index has its slot among them; with several, each template has a
// stack of idle ones.
public sealed partial class RecycleScrollView
{
    const int None = -1;

    int[]? _slotIndex;
    Dictionary<int, Node> _activeByIndex = [];
    Dictionary<string, Stack<Node>> _freeByKey = [];
    Dictionary<Node, string> _keyOf = [];
    List<int> _removeBuffer = [];

    public bool TryGetVisible(int index, [NotNullWhen(true)] out Node? item)
    {
        int slot = Keyed || index < 0 ? None : Array.IndexOf(_slotIndex ?? [], index);
        item = Keyed ? _activeByIndex.GetValueOrDefault(index) : slot >= 0 ? _pool!.Items[slot] : null;
        return item.Exists();
    }

    /// <summary>Binds what is shown once more, when the data behind it has changed.</summary>
    public void RefreshVisible()
    {
        if (_onBind == null)
            return;
        if (Keyed)
        {
            // Walks a copy, so that _onBind may cause a refresh that changes the dictionary.
            foreach (var (index, item) in _activeByIndex.ToArray())
            {
                if (item.Alive)
                    _onBind(index, item);
            }
            return;
        }
        for (int slot = 0; slot < (_slotIndex?.Length ?? 0); slot++)
        {
            if (_slotIndex![slot] >= 0 && _pool!.Items[slot].Alive)
                _onBind(_slotIndex[slot], _pool.Items[slot]);
        }
    }

    /// <summary>It never shrinks.</summary>
    void FillPool()
    {
        if (!_pool.Exists())
            return;
        // With variable sizes the smallest line counts, as it lets the most lines into view. The
        // floor of 1 avoids a division by zero.
        float line = MathF.Max(1, (Variable ? _minMain : MainSize) + MainSpacing);
        int visible = (int)MathF.Ceiling(ViewportMain / line);
        // A viewport of 500 with lines of 100, 2 columns and a buffer of 1 wants 2 * (5 + 2 + 2) =
        // 18 nodes, or fewer if there is less data.
        int wanted = Math.Min(_count, Cols * (visible + 2 + 2 * _buffer));
        if (_slotIndex == null || _pool.Items.Count < wanted)
        {
            ForgetItems();
            _pool.Init(wanted);
            _slotIndex = new int[_pool.Items.Count];
        }
        // Emptied even when the pool stays as it is, so the next Refresh binds every shown index
        // again.
        Array.Fill(_slotIndex, None);
    }

    void RecycleAll()
    {
        // The list had one template until now.
        if (_slotIndex != null)
            ForgetItems();
        _slotIndex = null;
        _pool.IfAlive()?.DeactivateSources();
        foreach (var item in _activeByIndex.Values)
            Recycle(item);
        _activeByIndex.Clear();
    }

    void ForgetItems()
    {
        _pool.IfAlive()?.Clear();
        _activeByIndex.Clear();
        _freeByKey.Clear();
        _keyOf.Clear();
    }

    (int First, int Last) Window()
    {
        int lastLine = Lines - 1;
        float top = ScrollOffset - MainStart;
        int last = Math.Min(lastLine, LineAtOffset(top + ViewportMain) + _buffer);
        int first = Math.Max(0, LineAtOffset(top) - _buffer);
        // Mirrors the range when the list runs backwards: of 10 lines, 2 to 5 become 4 to 7.
        if (ReverseMain)
            (first, last) = (lastLine - last, lastLine - first);
        return (Math.Max(0, Cols * first), Math.Min(_count - 1, Cols * last + Cols - 1));
    }

    void Refresh()
    {
        if (_onBind == null || !_pool.Exists())
            return;
        // An empty list gives a window that ends before it starts, so nothing is placed and what
        // was shown is put away.
        var (first, last) = _count == 0 ? (0, None) : Window();
        if (Keyed)
            RefreshKeyed(first, last);
        else if (_slotIndex is { Length: > 0 })
            RefreshSlots(_pool.Items, _slotIndex, first, last);
    }

    void RefreshSlots(List<Node> items, int[] slots, int first, int last)
    {
        for (int index = first; index <= last; index++)
        {
            // With 18 slots, index 20 falls to slot 2. An index keeps its slot while scrolling, so
            // only the ones that come in are bound.
            int slot = index % slots.Length;
            var item = items[slot];
            if (!item.Alive)
                continue;
            Place(item, index);
            // An index that stays is placed again but not bound; changed data needs
            // RefreshVisible.
            if (slots[slot] != index)
            {
                slots[slot] = index;
                _onBind!(index, item);
            }
            if (!item.Active)
                item.Active = true;
        }
        // Runs after the loop above has claimed its slots, so it hides only what no index in the
        // window took over. None lies below any window and is hidden too.
        for (int slot = 0; slot < slots.Length; slot++)
        {
            if (slots[slot] >= first && slots[slot] <= last)
                continue;
            slots[slot] = None;
            if (items[slot].Active)
                items[slot].Active = false;
        }
    }

    void RefreshKeyed(int first, int last)
    {
        _removeBuffer.Clear();
        foreach (var (index, _) in _activeByIndex)
        {
            if (index < first || index > last)
                _removeBuffer.Add(index);
        }
        // Leaving nodes are recycled before new ones are acquired, so they can serve the indexes
        // that come in during the same refresh.
        foreach (int index in _removeBuffer)
        {
            Recycle(_activeByIndex[index]);
            _activeByIndex.Remove(index);
        }

        for (int index = first; index <= last; index++)
        {
            // A node destroyed from outside counts as new, and its entry is overwritten below.
            bool isNew = !_activeByIndex.TryGetValue(index, out var item) || !item.Alive;
            if (isNew)
                item = Acquire(_keySelector!(index) ?? "");
            // No node could be had for this key; the index has no entry and is tried again at the
            // next refresh.
            if (item == null)
                continue;
            _activeByIndex[index] = item;
            Place(item, index);
            if (!item.Active)
                item.Active = true;
            if (isNew)
                _onBind!(index, item);
        }
    }

    Node? Acquire(string key)
    {
        if (_freeByKey.TryGetValue(key, out var idle))
        {
            // Dead nodes on the stack are dropped on the way to the first live one.
            while (idle.TryPop(out var item))
            {
                if (item.Alive)
                    return item;
            }
        }
        var clone = _pool!.Spawn(key);
        // Recycle needs the key later to return the node to the stack of its own template.
        if (clone != null)
            _keyOf[clone] = key;
        return clone;
    }

    /// <summary>
    /// Leaves _activeByIndex alone; the caller has to remove the entry, or the node would be both
    /// shown and idle.
    /// </summary>
    void Recycle(Node item)
    {
        if (!item.Alive)
            return;
        item.Active = false;
        string key = _keyOf.GetValueOrDefault(item, "");
        if (!_freeByKey.TryGetValue(key, out var idle))
            _freeByKey[key] = idle = new Stack<Node>();
        idle.Push(item);
    }
}
