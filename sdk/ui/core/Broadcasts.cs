using System.Reflection;

namespace Tarvik.UI;

/// <summary>Messages by name, for components that need not know the sender.</summary>
public static class Broadcasts
{
    static readonly Dictionary<(Type, string), MethodInfo?> answers = [];

    /// <summary>
    /// Calls the method of that name, without parameters, on every component of the node and of the active nodes below it.
    /// </summary>
    public static void Broadcast(this Node node, string message)
    {
        foreach (Component component in node.AllUnder<Component>())
        {
            if (component.Alive)
                Tell(component, message);
        }
    }

    static void Tell(Component component, string message)
    {
        Type type = component.GetType();
        if (!answers.TryGetValue((type, message), out MethodInfo? answer))
        {
            const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
            answers[(type, message)] = answer = type.GetMethod(message, any, []);
        }
        try
        {
            answer?.Invoke(component, null);
        }
        catch (TargetInvocationException fault)
        {
            Log.Error($"[ui] {type.Name}.{message} on '{component.Node.Name}' threw", fault.InnerException ?? fault);
        }
    }
}
