namespace Tarvik.Ads;

/// <summary>Loads and shows the script's adverts on one network, and tells <see cref="LuaAdMonetize"/> how it went.</summary>
interface ILuaAdLoader
{
    string Mediation { get; }

    void Load(LuaAdRecord record);
    bool IsReady(LuaAdRecord record);
    bool Show(LuaAdRecord record, string? where);
}
