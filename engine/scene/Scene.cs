/*
 * Holds the root nodes, searches them, and passes frame calls to the components whose type handles
 * one. New components wait in a second list until Tick merges them in by Order, so the main list
 * doesn't change while it is being walked. Destruction is delayed too: doomed objects queue up
 * until DestroyPending, and a component that is gone leaves the list at the next Tick.
 */
using System.Reflection;

namespace Engine;

/// <summary>The one tree of nodes, and the order in which their components hear from the frame.</summary>
public static class Scene
{
    [Lasts(As.Cache)] static readonly Dictionary<Type, bool> listensByType = [];

    // Only components that answer a call of the frame are kept here: a thousand renderers cost a frame nothing.
    static readonly List<Component> listeners = [];
    static readonly List<Component> newListeners = [];
    static readonly List<IAlive> doomed = [];
    static bool someAreGone;

    public static string Name { get; set; } = "Bench";
    public static ListView<Node> Roots => new(RootList);

    internal static List<Node> RootList { get; } = [];

    /// <summary>The first node of that name anywhere, or the one at a path from a root: "desk/lamp".</summary>
    public static Node? Find(string nameOrPath)
    {
        int slash = nameOrPath.IndexOf('/');
        foreach (var root in RootList)
        {
            // With "desk/lamp" the slash is at 4, so a root named "desk" is asked for "lamp". If
            // it has none, the search goes on to the next root.
            var found = slash < 0 ? root.FindDeep(nameOrPath)
                : nameOrPath.AsSpan(0, slash).SequenceEqual(root.Name) ? root.Find(nameOrPath.AsSpan(slash + 1))
                : null;
            if (found != null)
                return found;
        }
        return null;
    }

    public static T? First<T>(bool inactiveToo = false) where T : class
    {
        foreach (var root in RootList)
        {
            if (root.GetUnder<T>(inactiveToo) is { } found)
                return found;
        }
        return null;
    }

    public static List<T> All<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        foreach (var root in RootList)
            root.AddAllUnder(found, inactiveToo);
        return found;
    }

    internal static void AddRoot(Node node) => RootList.Add(node);
    internal static void DestroyLater(IAlive nodeOrComponent) => doomed.Add(nodeOrComponent);
    /// <summary>
    /// Only raises a flag; the component stays listed until RefreshListeners sweeps out those no
    /// longer alive.
    /// </summary>
    internal static void Forget(Component component) => someAreGone |= Listens(component.GetType());

    internal static void Remember(Component component)
    {
        if (Listens(component.GetType()))
            newListeners.Add(component);
    }

    /// <summary>A component made during the tick has its first one in the next frame.</summary>
    internal static void Tick()
    {
        RefreshListeners();
        foreach (var component in listeners)
        {
            // An inactive component stays unstarted and gets OnStarted in the first tick that
            // finds it active.
            if (!component.Active || component.Started)
                continue;
            component.Started = true;
            component.Call(static c => c.OnStarted());
        }
        CallStarted(static component => component.OnTick());
    }

    internal static void LateTick() => CallStarted(static component => component.OnLateTick());

    /// <summary>Tells every living component, active or not.</summary>
    internal static void Notify(Action<Component> notice)
    {
        // Reaches only listening components, including those still waiting for their first tick.
        // The array is a copy, so a notice may add components; one that an earlier notice
        // destroyed is skipped below.
        foreach (var component in listeners.Concat(newListeners).OrderBy(c => c.Order).ToArray())
        {
            if (component.Alive)
                component.Call(notice);
        }
    }

    internal static void DestroyPending()
    {
        // Counts by index because destroying may doom more: those are appended and handled in this
        // same pass, where a foreach would throw.
        for (int i = 0; i < doomed.Count; i++)
        {
            (doomed[i] as Node)?.DestroyNow();
            (doomed[i] as Component)?.DestroyNow();
        }
        doomed.Clear();
    }

    internal static void Clear()
    {
        // Ends only because DestroyNow takes the root off RootList.
        while (RootList.Count > 0)
            RootList[^1].DestroyNow();
        doomed.Clear();
        listeners.Clear();
        newListeners.Clear();
        someAreGone = false;
    }

    static void CallStarted(Action<Component> call)
    {
        foreach (var component in listeners)
        {
            // A component switched on after the start loop isn't started yet, so it waits for the
            // next Tick.
            if (component.Active && component.Started)
                component.Call(call);
        }
    }

    static void RefreshListeners()
    {
        foreach (var component in newListeners)
        {
            // Walks back past higher orders only, so equals keep their order of arrival: a 2
            // joining 0, 2, 5 lands at index 2.
            int at = listeners.Count;
            while (at > 0 && listeners[at - 1].Order > component.Order)
                at--;
            listeners.Insert(at, component);
        }
        newListeners.Clear();
        // Comes after the merge, so a component destroyed while still waiting is swept out as
        // well.
        if (someAreGone)
            listeners.RemoveAll(static component => !component.Alive);
        someAreGone = false;
    }

    static bool Listens(Type type)
    {
        if (!listensByType.TryGetValue(type, out bool listens))
            listensByType[type] = listens = OverridesAFrameCall(type);
        return listens;
    }

    static bool OverridesAFrameCall(Type type)
    {
        string[] calls =
        [
            nameof(Component.OnStarted), nameof(Component.OnTick), nameof(Component.OnLateTick),
            nameof(Component.OnFocus), nameof(Component.OnPause), nameof(Component.OnQuit),
        ];
        // Finds inherited overrides too, so a subclass of a listening component also listens.
        // Methods match by name alone, whatever their parameters.
        return type.GetMethods(BindingFlags.Instance | BindingFlags.NonPublic)
            .Any(method => method.DeclaringType != typeof(Component) && calls.Contains(method.Name));
    }
}
