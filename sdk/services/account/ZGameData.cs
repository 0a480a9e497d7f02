using System.Collections.Concurrent;
using System.Reflection;
using Tarvik.Services.Network;

namespace Tarvik.Services;

/// <summary>A small record that is kept on the device and mirrored on the game server.</summary>
[ZReflection]
public abstract class ZGameData
{
    /// <summary>The record's type name, by which the server and the converters know its class.</summary>
    public string? __type { get; set; }

    /// <summary>What the player has paid or worked for stays when the server's data doesn't speak of it.</summary>
    protected internal virtual bool StaysWithoutServers => false;

    /// <summary>The start-up hook: every record exists from now on.</summary>
    public static void Initialize()
    {
        foreach (var type in ZReflection.Instance.GetConcreteTypes(typeof(ZGameData)))
            AccountManager.Instance.GetGameData(type);
    }

    /// <summary>When it returns, the record is on the disk.</summary>
    public void Save()
    {
        AccountManager.Instance.RaiseSequence();
        AccountManager.Instance.SaveGameData(this);
    }

    /// <summary>Saves, then sends.</summary>
    public void UpdateToServer(bool isCompressed = false)
    {
        Save();
        var message = new CSUpdateGameData { sequence = AccountManager.Instance.Sequence, game_data = this, isCompressed = isCompressed };
        message.Send();
    }

    [Obsolete("Use UpdateToServer instead. This method will be removed in future versions.")]
    public void SaveAndUpdateToServer(bool isCompressed = false) => UpdateToServer(isCompressed);

    /// <summary>Called on the new object after the server replaced this record.</summary>
    public virtual void OnUpdateFromServer() { }

    /// <summary>Called after the record was loaded or made at the start.</summary>
    public virtual void PostConstructor() { }

    internal string NameItself() =>
        __type = ZGameDataTypeAttribute.Of(GetType())?.TypeName ?? throw ZGameDataTypeAttribute.MissingOn(GetType());
}

public abstract class ZGameData<T> : ZGameData where T : ZGameData<T>
{
    /// <summary>The server can replace the object, so ask each time.</summary>
    public static T Instance => AccountManager.Instance.GetGameData<T>();
}

/// <summary>Names a record for the store and the server. A skipped one is neither loaded nor sent with the others.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ZGameDataTypeAttribute(string typeName, bool skip = false) : Attribute
{
    // Records are asked for in frames that must not allocate, and every reading of an attribute makes a new one.
    [Lasts(As.Cache)] static readonly ConcurrentDictionary<Type, ZGameDataTypeAttribute?> byClass = new();

    public string TypeName => typeName;
    public bool Skip => skip;

    internal static ZGameDataTypeAttribute? Of(Type type) => byClass.GetOrAdd(type, t => t.GetCustomAttribute<ZGameDataTypeAttribute>());

    internal static InvalidOperationException MissingOn(Type type) => new($"ZGameData {type.Name} must have ZGameDataTypeAttribute");
}
