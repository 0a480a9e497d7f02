namespace Tarvik.Services;

/// <summary>One object for the run, made on first use. Main thread only.</summary>
public abstract class ZSingleton<T> where T : class, new()
{
    static T? instance;

    static ZSingleton() => App.Stopped += () => instance = null;

    public static T Instance => instance ??= new T();
}
