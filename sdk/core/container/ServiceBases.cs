namespace Tarvik.Core;

/// <summary>A plain service. It takes what it needs as constructor parameters or injected members.</summary>
public abstract class MySingleton<T> : IMySingleton where T : MySingleton<T>
{
    public static T Instance => MySingletonService.Instance<T>();
}

/// <summary>A service that needs the engine's calls. It lives on the host node and has injected members only.</summary>
public abstract class MonoSingleton : Component, IMySingleton;

public abstract class MonoSingleton<T> : MonoSingleton where T : MonoSingleton<T>
{
    public static T Instance => MySingletonService.Instance<T>();
}

/// <summary>One plain object for the whole process, outside the container.</summary>
public abstract class UtilSingleton<T> where T : new()
{
    static readonly Lazy<T> instance = new(() => new T());

    public static T Instance => instance.Value;
}
