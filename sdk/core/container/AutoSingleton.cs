namespace Tarvik.Core;

/// <summary>A component that exists once for the whole run and is made on first use, on a node of its own below a common one.</summary>
public abstract class AutoSingleton<T> : Component where T : AutoSingleton<T>, new()
{
    const string _ROOT_OBJECT_NAME = "[SingletonThirdParty]";

    static T? _instance;

    /// <summary>There is none yet, or no longer.</summary>
    public static bool IsNull => !_instance.Exists();

    public static T Instance => _instance.IfAlive() ?? Adopt();

    /// <summary>A second one destroys its own node.</summary>
    protected override void OnCreated()
    {
        if (IsNull)
            _instance = (T)this;
        else if (_instance != this)
            Node.Destroy();
    }

    static T Adopt()
    {
        var root = Scene.Find(_ROOT_OBJECT_NAME) ?? new Node(_ROOT_OBJECT_NAME);
        var node = root.Find(typeof(T).Name) ?? new Node(typeof(T).Name, root);
        return _instance = node.GetOrAdd<T>();
    }
}
