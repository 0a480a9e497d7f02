namespace Tarvik.Core;

/// <summary>One component of its kind, outside the container: found in the scene, or made on demand.</summary>
public abstract class RecordedComponent<T> : Component where T : RecordedComponent<T>, new()
{
    /// <summary>The record as it stands, even when it was destroyed.</summary>
    public static T? Current { get; private protected set; }

    public static bool HasInstance => Current.Exists();

    public static T Instance => Current = Current.IfAlive() ?? Scene.First<T>() ?? new Node(typeof(T).Name + "_AutoCreated").Add<T>();
}

/// <summary>The one that came alive last has the role.</summary>
public abstract class Singleton<T> : RecordedComponent<T> where T : Singleton<T>, new()
{
    public static T? TryGetInstance() => Current.IfAlive();

    protected override void OnCreated() => Current = (T)this;

    protected override void OnDestroyed()
    {
        if (Current == this)
            Current = null;
    }
}

/// <summary>The first one keeps the role for the whole run; a later one destroys its own node.</summary>
public abstract class PersistentSingleton<T> : RecordedComponent<T> where T : PersistentSingleton<T>, new()
{
    /// <summary>At the root it outlives whatever it was made under.</summary>
    public bool AutomaticallyUnparentOnAwake = true;

    protected override void OnCreated()
    {
        if (AutomaticallyUnparentOnAwake)
            Node.SetParent(null, keepWorldPose: true);
        if (!HasInstance)
            Current = (T)this;
        else if (Current != this)
            Node.Destroy();
    }
}

/// <summary>The newest one wins: it destroys the nodes of those from earlier frames.</summary>
public abstract class PersistentHumbleSingleton<T> : RecordedComponent<T> where T : PersistentHumbleSingleton<T>, new()
{
    public float InitializationTime { get; private set; }

    protected override void OnCreated()
    {
        InitializationTime = (float)Clock.UnscaledTime;
        foreach (var older in Scene.All<T>().Where(other => other.InitializationTime < InitializationTime))
            older.Node.Destroy();
        if (!HasInstance)
            Current = (T)this;
    }
}
