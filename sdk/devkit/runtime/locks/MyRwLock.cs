using System.Diagnostics.CodeAnalysis;

namespace Tarvik.Devkit;

/// <summary>Admits one thread at a time. A read section may enter the write section; other nesting is an error unless allowed.</summary>
public class MyRwLock(LockRecursionPolicy recursionPolicy = LockRecursionPolicy.NoRecursion) : ReaderWriterLockSlim(recursionPolicy)
{
    /// <summary>An entered section, for code that runs every frame and so can't afford a closure.</summary>
    internal readonly ref struct Section(MyRwLock owner, bool writes)
    {
        public void Dispose()
        {
            if (writes)
                owner.ExitWriteLock();
            else
                owner.ExitUpgradeableReadLock();
        }
    }

    public void LockRead(Action action) => LockRead(WithResult(action));

    public void LockWrite(Action action) => LockWrite(WithResult(action));

    public bool TryLockRead(Action action) => TryLockRead(WithResult(action), out _);

    public bool TryLockWrite(Action action) => TryLockWrite(WithResult(action), out _);

    public T LockRead<T>(Func<T> action)
    {
        using (Reading())
            return action();
    }

    public T LockWrite<T>(Func<T> action)
    {
        using (Writing())
            return action();
    }

    public bool TryLockRead<T>(Func<T> action, [MaybeNullWhen(false)] out T result) =>
        RunIf(TryEnterUpgradeableReadLock(0), writes: false, action, out result);

    public bool TryLockWrite<T>(Func<T> action, [MaybeNullWhen(false)] out T result) =>
        RunIf(TryEnterWriteLock(0), writes: true, action, out result);

    internal Section Reading()
    {
        EnterUpgradeableReadLock();
        return new Section(this, writes: false);
    }

    internal Section Writing()
    {
        EnterWriteLock();
        return new Section(this, writes: true);
    }

    static Func<bool> WithResult(Action action) => () =>
    {
        action();
        return true;
    };

    bool RunIf<T>(bool entered, bool writes, Func<T> action, [MaybeNullWhen(false)] out T result)
    {
        result = default;
        if (!entered)
            return false;
        using (new Section(this, writes))
            result = action();
        return true;
    }
}
