/*
 * Puts a lock and the data pool around CommonParamState. Every access first goes through Restored,
 * which loads the stored keys once, so no caller sees the state without them. Each change then
 * writes the complete persisted set back, while GetInfo supplies the current values as a field
 * map.
 */
using Newtonsoft.Json;

namespace Tarvik.Analytics;

/// <summary>Keeps the game's own keys, some of them for the next runs, and adds them to every record.</summary>
public sealed class CommonParamRepository(IDataPool pool) : MySingleton<CommonParamRepository>, IZCustomInfoRepository
{
    const string PERSIST_KEY = "Analytic_Common_Params";

    readonly CommonParamState _state = new();
    readonly Lock _diskLock = new();
    bool _restored;

    public CommonParamSet Set(string? key, object? value, bool persist) => Change(state => state.Set(key, value, persist));

    public CommonParamSet Set(string? key, Func<object?>? provider) => Change(state => state.Set(key, provider));

    public void Remove(string? key) => Change(state =>
    {
        state.Remove(key);
        return CommonParamSet.Ignored;
    });

    public bool Has(string? key) => Restored().Has(key);

    public string[] Keys() => Restored().Keys;

    public FieldMap GetInfo() => Restored().Values();

    CommonParamSet Change(Func<CommonParamState, CommonParamSet> change)
    {
        var result = change(Restored());
        lock (_diskLock)
        {
            // The snapshot is taken under the lock; otherwise a slower thread could write an older
            // one over a newer one.
            var persisted = _state.Persisted;
            pool.Compute<string>(PERSIST_KEY, _ => persisted.Count > 0 ? persisted.ToJson() : null);
        }
        return result;
    }

    CommonParamState Restored()
    {
        if (Volatile.Read(ref _restored))
            return _state;
        lock (_diskLock)
        {
            // Asked again under the lock: a thread that waited while another restored finds true
            // and loops over nothing.
            foreach (var (key, value) in _restored ? [] : Stored())
            {
                if (!_state.Has(key))
                    _state.Set(key, value, persist: true);
            }
            // Set only after the loop, because readers that see true skip the lock.
            Volatile.Write(ref _restored, true);
            return _state;
        }
    }

    FieldMap Stored()
    {
        try
        {
            return pool.GetOrDefault(PERSIST_KEY, "").JsonToObj<FieldMap>() ?? [];
        }
        catch (JsonException)
        {
            // Unreadable text counts as nothing stored, and the next change overwrites it.
            return [];
        }
    }
}
