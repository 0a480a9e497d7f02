namespace Engine;

/// <summary>
/// A named place in the scene's tree that carries components. A destroyed node stays harmless to hold: it is inactive,
/// has no parent, children or components, and takes none.
/// </summary>
public sealed partial class Node : IAlive
{
    [Lasts(As.Count)] static int lastId;
    readonly List<Node> children = [];
    readonly List<Component> components = [];
    bool active = true;

    /// <summary>A new node lies at its parent's origin, on layer 0.</summary>
    public Node(string name = "", Node? parent = null)
    {
        Name = name;
        Scene.AddRoot(this);
        if (parent != null)
            SetParent(parent);
    }

    public string Name { get; set; }

    /// <summary>Never used twice in a process.</summary>
    public int Id { get; } = ++lastId;

    public bool Alive { get; private set; } = true;
    public Node? Parent { get; private set; }
    public ListView<Node> Children => new(children);
    public ListView<Component> Components => new(components);

    /// <summary>0 to 31; each camera chooses the layers that it draws. Children don't inherit it.</summary>
    public int Layer
    {
        get;
        set => field = value is >= 0 and < 32 ? value : throw new ArgumentOutOfRangeException(nameof(value), value, "Layers are 0 to 31.");
    }

    /// <summary>Its own switch.</summary>
    public bool Active
    {
        get => active && Alive;
        set
        {
            active = value;
            RefreshActive();
        }
    }

    /// <summary>It and all its parents are active.</summary>
    public bool ActiveInScene { get; private set; } = true;

    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            if (Siblings.Remove(this))
                Siblings.Insert(Math.Clamp(value, 0, Siblings.Count), this);
            TellRearranged();
        }
    }

    /// <summary>The names from its root down to it: "desk/lamp/shade".</summary>
    public string Path => Parent == null ? Name : $"{Parent.Path}/{Name}";

    List<Node> Siblings => Parent?.children ?? Scene.RootList;

    /// <summary>Makes it the parent's last child, or a root. It keeps its local values, or on request its pose in the world.</summary>
    public void SetParent(Node? parent, bool keepWorldPose = false)
    {
        if (!Alive || parent == Parent)
            return;
        if (parent is { Alive: false })
        {
            // It shares the fate that it would have had a moment earlier, instead of haunting the scene as a root.
            DestroyNow();
            return;
        }
        if (parent != null && parent.IsUnder(this))
            throw new InvalidOperationException($"'{Path}' can't become a child of '{parent.Path}', which lies under it.");

        var (position, rotation, world) = keepWorldPose ? (Position, Rotation, LocalToWorld) : default;
        TellRearranged();
        LeaveSiblings();
        Parent = parent;
        Siblings.Add(this);
        TellRearranged();
        MarkMoved();
        if (keepWorldPose)
            TakeWorldPose(position, rotation, world);
        RefreshActive();
    }

    public void SetLayerOfTree(int layer)
    {
        Layer = layer;
        foreach (var child in children)
            child.SetLayerOfTree(layer);
    }

    public T Add<T>() where T : Component, new() => Add(new T());

    public T Add<T>(T component) where T : Component
    {
        if (component.Node == this || component.Alive)
            throw new InvalidOperationException($"This {component.GetType().Name} is on a node already.");
        if (!Alive)
            return component;
        components.Add(component);
        component.Attach(this);
        return component;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>
    /// A copy of the whole tree with the same names and local values. Components are copied and share what they refer to, unless
    /// <paramref name="connect"/> changes that: it is given each copy before any is created, and what became of every original.
    /// </summary>
    public Node Clone(Node? parent = null, Action<Component, IReadOnlyDictionary<IAlive, IAlive>>? connect = null)
    {
        var pairs = new List<(Node Original, Node Copy)>();
        var root = CloneTree(null, pairs);
        root.SetParent(parent);
        if (connect != null)
        {
            // None is enabled before all are there.
            root.Active = false;
            CloneComponents(pairs, connect);
            root.Active = active;
            return root;
        }
        // Components come last, so that each finds the whole tree when it is created.
        foreach (var (original, copy) in pairs)
        {
            foreach (var component in original.components)
                copy.Add(component.Copy());
        }
        return root;
    }

    /// <summary>Destroys it and everything under it at the end of the frame.</summary>
    public void Destroy() => Scene.DestroyLater(this);

    public void DestroyNow()
    {
        if (!Alive)
            return;
        Alive = false;
        RefreshActive();
        foreach (var component in components.ToArray())
            component.DestroyNow();
        foreach (var child in children.ToArray())
        {
            if (child.Parent == this)
                child.DestroyNow();
        }
        LeaveSiblings();
        Parent = null;
    }

    public override string ToString() => Alive ? Path : $"{Name} (destroyed)";

    internal void Forget(Component component) => components.Remove(component);

    // New nodes leave the roots most often, and they stand last.
    void LeaveSiblings() => Siblings.RemoveAt(Siblings.LastIndexOf(this));

    void TellRearranged()
    {
        foreach (var component in components)
            component.OnRearranged();
    }

    static void CloneComponents(
        List<(Node Original, Node Copy)> pairs, Action<Component, IReadOnlyDictionary<IAlive, IAlive>> connect)
    {
        var became = new Dictionary<IAlive, IAlive>();
        var copies = new List<(Node Home, Component Copy)>();
        foreach (var (original, copy) in pairs)
        {
            became[original] = copy;
            foreach (var component in original.components)
            {
                copies.Add((copy, component.Copy()));
                became[component] = copies[^1].Copy;
            }
        }
        foreach (var (_, copy) in copies)
            connect(copy, became);
        foreach (var (home, copy) in copies)
            home.Add(copy);
    }

    Node CloneTree(Node? parent, List<(Node, Node)> pairs)
    {
        var copy = new Node(Name, parent)
        {
            Layer = Layer,
            Active = active,
            LocalPosition = localPosition,
            LocalRotation = localRotation,
            LocalScale = localScale,
        };
        pairs.Add((this, copy));
        foreach (var child in children)
            child.CloneTree(copy, pairs);
        return copy;
    }

    void RefreshActive()
    {
        bool now = Active && (Parent?.ActiveInScene ?? true);
        if (now == ActiveInScene)
            return;
        ActiveInScene = now;

        // A component may destroy itself or its neighbours when it is told: then the list is walked again.
        for (int i = 0, count = components.Count; i < components.Count; i++)
        {
            components[i].RefreshActive();
            if (count != components.Count)
                (i, count) = (-1, components.Count);
        }
        for (int i = 0, count = children.Count; i < children.Count; i++)
        {
            children[i].RefreshActive();
            if (count != children.Count)
                (i, count) = (-1, children.Count);
        }
    }
}
