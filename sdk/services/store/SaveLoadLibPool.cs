namespace Tarvik.Services;

/// <summary>The live pool: the whole map is one entry of the local store.</summary>
public sealed class SaveLoadLibPool() : DataPool(Load())
{
    public const string SAVE_LOAD_LIB_KEY = "Z_BIGDATA_POOL";

    protected override void Write(Dictionary<string, string> copy) => SaveLoadHandler.Save(SAVE_LOAD_LIB_KEY, copy);

    static Dictionary<string, string?>? Load() => SaveLoadHandler.Load<Dictionary<string, string?>?>(SAVE_LOAD_LIB_KEY, null);
}

/// <summary>Leaves <see cref="SaveLoadLibPool"/> as the only pool.</summary>
public sealed class ReserveDataPoolDisabler : ISingletonShellSourceDisabler
{
    public int Priority => 0;
    public IEnumerable<Type> DisablingSources => [typeof(ZDataPool)];
}
