using System.Collections;

namespace Tarvik.Devkit;

/// <summary>The service layer's anchor in the scene. Its node carries every service that is a component. Main thread only.</summary>
public sealed class MainGameObj : Component
{
    const string NodeName = "ZGameObj";

    static readonly MyLock creation = new();
    static MainGameObj? instance;

    readonly CancellationTokenSource destroyed = new();

    static MainGameObj() => App.Stopped += () => instance = null;

    /// <summary>A host that was destroyed isn't replaced: nothing may build a new one while the app quits.</summary>
    public static MainGameObj Instance
    {
        get
        {
            if (instance is not null)
                return instance;
            using (creation.Lock())
                return instance ??= FindGameObj();
        }
    }

    public CancellationToken DestroyToken => destroyed.Token;

    public static void Init() => _ = Instance;

    /// <summary>Runs the routine up to its first wait and lets it go on by itself. Its failure goes nowhere.</summary>
    public static void DoTask(Func<Task> routine) =>
        routine().ContinueWith(static task => _ = task.Exception, TaskContinuationOptions.OnlyOnFaulted);

    protected override void OnCreated()
    {
        if (!instance.Exists())
            instance = this;
        else if (instance != this)
            Node.Destroy();
    }

    protected override void OnDestroyed() => destroyed.Cancel();

    static MainGameObj FindGameObj()
    {
        var host = (Scene.Find(NodeName) ?? new Node(NodeName)).GetOrAdd<MainGameObj>();
        host.Enabled = true;
        return host;
    }
}

public static class ComponentExtensions
{
    /// <summary>After so many seconds of real time, and never within this call, unless the component is gone by then.</summary>
    public static void CallAfter(this Component host, double seconds, Action action)
    {
        host.StartRoutine(Later());

        IEnumerator Later()
        {
            yield return Wait.RealSeconds(seconds);
            action();
        }
    }

    public static Component GetOrAddComponent(this Node node, Type type)
    {
        foreach (var component in node.Components)
        {
            if (type.IsInstanceOfType(component))
                return component;
        }
        return node.Add((Component)Activator.CreateInstance(type)!);
    }

    public static Component GetOrAddComponent(this Component neighbour, Type type) => neighbour.Node.GetOrAddComponent(type);

    public static T GetOrAddComponent<T>(this Component neighbour) where T : Component, new() => neighbour.Node.GetOrAdd<T>();
}
