using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Tarvik.Devkit;

/// <summary>What the queue and the deque share: a linked list of which every operation is atomic. A walk goes over a copy.</summary>
public abstract class LockedList<T>(IEnumerable<T> collection) : IReadOnlyCollection<T>, ICollection
{
    private protected readonly MyRwLock _lock = new();
    private protected readonly LinkedList<T> _baseList = new(collection);

    // The pools take every waiting action out and put it back each frame; reusing the node keeps that free of garbage.
    LinkedListNode<T>? spare;

    public int Count
    {
        get
        {
            using (_lock.Reading())
                return _baseList.Count;
        }
    }

    public bool IsEmpty => Count == 0;

    bool ICollection.IsSynchronized => true;
    object ICollection.SyncRoot => _lock;

    public bool Contains(T item) => _lock.LockRead(() => _baseList.Contains(item));

    public void CopyTo(T[] array, int arrayIndex) => _lock.LockRead(() => _baseList.CopyTo(array, arrayIndex));

    void ICollection.CopyTo(Array array, int index) => CopyTo((T[])array, index);

    /// <summary>Removes the front-most equal item.</summary>
    public bool Remove(T item) => _lock.LockWrite(() => _baseList.Remove(item));

    public void Clear() => _lock.LockWrite(_baseList.Clear);

    public List<T> DrainAll()
    {
        using (_lock.Writing())
        {
            List<T> all = [.. _baseList];
            _baseList.Clear();
            return all;
        }
    }

    public IEnumerator<T> GetEnumerator() => _lock.LockRead(() => _baseList.ToList()).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private protected enum End
    {
        Front,
        Back,
    }

    private protected void Add(End end, T item)
    {
        using (_lock.Writing())
        {
            var node = spare ?? new LinkedListNode<T>(item);
            spare = null;
            node.Value = item;
            if (end == End.Front)
                _baseList.AddFirst(node);
            else
                _baseList.AddLast(node);
        }
    }

    private protected bool TryTake(End end, [MaybeNullWhen(false)] out T result)
    {
        using (_lock.Writing())
        {
            result = default;
            if (NodeAt(end) is not { } node)
                return false;
            result = node.Value;
            _baseList.Remove(node);
            node.Value = default!;
            spare = node;
            return true;
        }
    }

    private protected bool TryLook(End end, [MaybeNullWhen(false)] out T result)
    {
        using (_lock.Reading())
        {
            var node = NodeAt(end);
            result = node is null ? default : node.Value;
            return node is not null;
        }
    }

    private protected T Take(End end) => TryTake(end, out var item) ? item : throw Empty();

    private protected T Look(End end) => TryLook(end, out var item) ? item : throw Empty();

    static InvalidOperationException Empty() => new("The queue is empty.");

    LinkedListNode<T>? NodeAt(End end) => end == End.Front ? _baseList.First : _baseList.Last;
}
