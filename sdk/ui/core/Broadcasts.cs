using System.Reflection;

namespace Tarvik.UI;

/// <summary>Messages by name, for components that need not know the sender.</summary>
public static class Broadcasts
{
    static readonly Dictionary<(Type, string, Type?), MethodInfo?> answers = [];

    /// <summary>
    /// Calls the method of that name, without parameters, on every component of the node and of the active nodes below it.
    /// </summary>
    public static void Broadcast(this Node node, string message) => Tell(node, message, [], []);

    /// <summary>The same for a method that takes what goes along.</summary>
    public static void Broadcast<T>(this Node node, string message, T argument) => Tell(node, message, [typeof(T)], [argument]);

    static void Tell(Node node, string message, Type[] parameters, object?[] arguments)
    {
        foreach (var component in node.AllUnder<Component>())
        {
            if (component.Alive)
                Tell(component, message, parameters, arguments);
        }
    }

    static void Tell(Component component, string message, Type[] parameters, object?[] arguments)
    {
        var type = component.GetType();
        var key = (type, message, parameters.FirstOrDefault());
        if (!answers.TryGetValue(key, out var answer))
        {
            const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
            answers[key] = answer = type.GetMethod(message, any, parameters);
        }
        try
        {
            answer?.Invoke(component, arguments);
        }
        catch (TargetInvocationException fault)
        {
            Log.Error($"[ui] {type.Name}.{message} on '{component.Node.Name}' threw", fault.InnerException ?? fault);
        }
    }
}
