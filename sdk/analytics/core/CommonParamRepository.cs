/*
 * Accepts shared parameters without keeping any: both Set methods answer Ignored whatever they
 * get, Remove does nothing, and lookups find no key.
 */
namespace Tarvik.Analytics;

public enum CommonParamSet
{
    Ignored,
    CentralKeyRejected,
    WireKeyRejected,
    Added,
}

public sealed class CommonParamRepository : MySingleton<CommonParamRepository>, IZCustomInfoRepository
{
    public CommonParamSet Set(string key, object? value, bool persist) => CommonParamSet.Ignored;

    public CommonParamSet Set(string key, Func<object?>? provider) => CommonParamSet.Ignored;

    public void Remove(string key) { }

    public bool Has(string key) => false;

    public string[] Keys() => [];

    public FieldMap GetInfo() => [];
}
