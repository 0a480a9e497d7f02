namespace Engine;

// Searches go depth first, in the order of the children, and begin with the node itself.
public sealed partial class Node
{
    /// <summary>A child by its name, or a node further down by the names on the way: "lid/screw".</summary>
    public Node? Find(ReadOnlySpan<char> path)
    {
        int slash = path.IndexOf('/');
        var name = slash < 0 ? path : path[..slash];
        foreach (var child in children)
        {
            if (name.SequenceEqual(child.Name) && (slash < 0 ? child : child.Find(path[(slash + 1)..])) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>The first node of that name in this tree, active or not.</summary>
    public Node? FindDeep(string name)
    {
        if (Alive && Name == name)
            return this;
        foreach (var child in children)
        {
            if (child.FindDeep(name) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>It is that node, or lies somewhere below it.</summary>
    public bool IsUnder(Node? ancestor)
    {
        for (var node = this; node != null; node = node.Parent)
        {
            if (node == ancestor)
                return true;
        }
        return false;
    }

    /// <summary>This node and all below it, active or not, as they are now.</summary>
    public List<Node> Tree()
    {
        var nodes = new List<Node>();
        if (Alive)
            Collect(this);
        return nodes;

        void Collect(Node node)
        {
            nodes.Add(node);
            node.children.ForEach(Collect);
        }
    }

    public T? Get<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component.Alive && component is T wanted)
                return wanted;
        }
        return null;
    }

    /// <summary>On this node or the nearest parent that has one.</summary>
    public T? GetAbove<T>() where T : class => Get<T>() ?? Parent?.GetAbove<T>();

    /// <summary>The first in this tree.</summary>
    public T? GetUnder<T>(bool inactiveToo = false) where T : class
    {
        if (!inactiveToo && !ActiveInScene)
            return null;
        var found = Get<T>();
        for (int i = 0; found == null && i < children.Count; i++)
            found = children[i].GetUnder<T>(inactiveToo);
        return found;
    }

    /// <summary>All in this tree. Disabled components count; inactive nodes only on request.</summary>
    public List<T> AllUnder<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        AddAllUnder(found, inactiveToo);
        return found;
    }

    /// <summary>Like <see cref="AllUnder"/>, added to a list that the caller keeps.</summary>
    public void AddAllUnder<T>(List<T> found, bool inactiveToo = false) where T : class
    {
        if (!inactiveToo && !ActiveInScene)
            return;
        foreach (var component in components)
        {
            if (component.Alive && component is T wanted)
                found.Add(wanted);
        }
        foreach (var child in children)
            child.AddAllUnder(found, inactiveToo);
    }
}
