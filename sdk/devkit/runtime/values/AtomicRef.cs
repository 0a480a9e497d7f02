namespace Tarvik.Devkit;

/// <summary>One value under its own re-entrant lock. A function handed in runs inside the lock, once; nothing retries.</summary>
public sealed class AtomicRef<T>(T val = default!)
{
    readonly Lock _lock = new();
    T _val = val;

    public T Value
    {
        get
        {
            lock (_lock)
                return _val;
        }
        set
        {
            lock (_lock)
                _val = value;
        }
    }

    public bool SetIfNotEq(T other) => ComputeIfDifferent(other, _ => other, out _);

    public bool CompareAndSet(T expect, T update) => ComputeIfEqual(expect, _ => update, out _);

    public T Compute(Func<T, T> computation)
    {
        lock (_lock)
            return _val = computation(_val);
    }

    public bool ComputeIfEqual(T comparisonValue, Func<T, T> computation, out T result) =>
        ComputeIf(equal: true, comparisonValue, computation, out result);

    public bool ComputeIfDifferent(T comparisonValue, Func<T, T> computation, out T result) =>
        ComputeIf(equal: false, comparisonValue, computation, out result);

    public bool ComputeIfEqual(T comparisonValue, Action action) => RunIf(equal: true, comparisonValue, action);

    public bool ComputeIfDifferent(T comparisonValue, Action action) => RunIf(equal: false, comparisonValue, action);

    static bool AreValuesEqual(T val1, T val2) => EqualityComparer<T>.Default.Equals(val1, val2);

    bool ComputeIf(bool equal, T comparisonValue, Func<T, T> computation, out T result)
    {
        lock (_lock)
        {
            result = _val;
            if (AreValuesEqual(_val, comparisonValue) != equal)
                return false;
            result = _val = computation(_val);
            return true;
        }
    }

    bool RunIf(bool equal, T comparisonValue, Action action)
    {
        lock (_lock)
        {
            if (AreValuesEqual(_val, comparisonValue) != equal)
                return false;
            action();
            return true;
        }
    }
}
