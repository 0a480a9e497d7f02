using System.Diagnostics.CodeAnalysis;

namespace Tarvik.Devkit;

/// <summary>A queue for any thread that is open at both ends.</summary>
public class MyConcurrentDeque<T>(IEnumerable<T> collection) : LockedList<T>(collection)
{
    public MyConcurrentDeque() : this([])
    {
    }

    public void EnqueueFirst(T item) => Add(End.Front, item);

    public void EnqueueLast(T item) => Add(End.Back, item);

    public T DequeueFirst() => Take(End.Front);

    public T DequeueLast() => Take(End.Back);

    public T PeekFirst() => Look(End.Front);

    public T PeekLast() => Look(End.Back);

    public bool TryDequeueFirst([MaybeNullWhen(false)] out T result) => TryTake(End.Front, out result);

    public bool TryDequeueLast([MaybeNullWhen(false)] out T result) => TryTake(End.Back, out result);

    public bool TryPeekFirst([MaybeNullWhen(false)] out T result) => TryLook(End.Front, out result);

    public bool TryPeekLast([MaybeNullWhen(false)] out T result) => TryLook(End.Back, out result);
}
