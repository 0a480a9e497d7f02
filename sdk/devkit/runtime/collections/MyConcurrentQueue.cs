using System.Diagnostics.CodeAnalysis;

namespace Tarvik.Devkit;

/// <summary>A first-in first-out queue for any thread, with batch operations that are atomic as a whole.</summary>
public class MyConcurrentQueue<T>(IEnumerable<T> collection) : LockedList<T>(collection)
{
    public MyConcurrentQueue() : this([])
    {
    }

    public void Enqueue(T item) => Add(End.Back, item);

    public T Dequeue() => Take(End.Front);

    public bool TryDequeue([MaybeNullWhen(false)] out T result) => TryTake(End.Front, out result);

    public T Peek() => Look(End.Front);

    public bool TryPeek([MaybeNullWhen(false)] out T result) => TryLook(End.Front, out result);

    public bool ContainsAll(IEnumerable<T> items) => _lock.LockRead(() => items.All(_baseList.Contains));

    /// <summary>Removes one equal item for each of <paramref name="items"/>; true when any was there.</summary>
    public bool RemoveAll(IEnumerable<T> items) => _lock.LockWrite(() => items.Count(_baseList.Remove) > 0);

    public void EnqueueAll(IEnumerable<T> items)
    {
        using (_lock.Writing())
        {
            foreach (var item in items)
                _baseList.AddLast(item);
        }
    }

    /// <summary>Takes up to <paramref name="size"/> items from the front.</summary>
    public List<T> Drain(int size)
    {
        using (_lock.Writing())
        {
            List<T> taken = [.. _baseList.Take(size)];
            for (int i = 0; i < taken.Count; i++)
                _baseList.RemoveFirst();
            return taken;
        }
    }
}
