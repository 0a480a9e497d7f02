namespace Tarvik.Core;

/// <summary>Turns the proposed services into the container's table, in which each comes after everything it needs.</summary>
public sealed class SingletonOrderBuilder
{
    sealed class NodeInfo(ISingletonNode node)
    {
        public ISingletonNode Node => node;
        public IReadOnlyCollection<Type> Dependents { get; } = node.Dependencies;
        public int DependencyOrder { get; set; }
    }

    readonly OrderedDictionary<Type, NodeInfo> nodes = new();

    public SingletonOrderBuilder()
    {
        var shells = CollectShells();
        Type[] supportingTypes = [.. shells.Keys];
        ISingletonParamResolver[] resolvers = [.. SingletonLogicSources.SearchLogic<ISingletonParamResolver>()];
        foreach (var (type, shell) in shells)
            nodes.Add(type, new NodeInfo(shell.BuildNode(supportingTypes, resolvers)));
    }

    public FactoryTable Factories()
    {
        var table = new FactoryTable();
        foreach (var info in SortTasksAndCheckDeadlock())
            table.Add(info.Node.GenerateType, new FactoryInfo(info.Node.BuildFactory(table), info.DependencyOrder));
        return table;
    }

    static OrderedDictionary<Type, ISingletonShell> CollectShells()
    {
        var shells = SingletonLogicSources.SearchLogic<ISingletonSource>().SelectMany(source => source.GenerateShells()).ToList();
        foreach (var editor in SingletonLogicSources.SearchLogic<ISingletonShellEditor>())
            editor.EditSingletonsShells(shells);

        var byType = new OrderedDictionary<Type, ISingletonShell>();
        foreach (var shell in shells)
        {
            var type = shell.GenerateType;
            if (!byType.TryAdd(type, shell))
            {
                throw new SingletonException(
                    $"Multiple sources generating shell of type {type} : {shell.SourceType} and {byType[type].SourceType}");
            }
        }
        return byType;
    }

    List<NodeInfo> SortTasksAndCheckDeadlock()
    {
        var waiting = new Queue<NodeInfo>(nodes.Values.OrderBy(info => info.Dependents.Count));
        var resolved = new HashSet<Type>();
        var sorted = new List<NodeInfo>();
        int passedOver = 0;
        while (waiting.TryDequeue(out var info))
        {
            if (info.Dependents.All(resolved.Contains))
            {
                resolved.Add(info.Node.GenerateType);
                sorted.Add(info);
                info.DependencyOrder = sorted.Count;
                passedOver = 0;
                continue;
            }
            waiting.Enqueue(info);
            if (++passedOver == waiting.Count)
                throw CheckDeadLock(waiting.Peek().Node.GenerateType, resolved);
        }
        return sorted;
    }

    // Every service that is left waits for another that is left, so following those needs must end in a circle.
    SingletonException CheckDeadLock(Type start, HashSet<Type> resolved)
    {
        var path = new List<Type>();
        var type = start;
        while (!path.Contains(type))
        {
            path.Add(type);
            type = nodes[type].Dependents.First(needed => !resolved.Contains(needed));
        }
        return new SingletonException("Singleton deadlock detected: " + string.Join("->", path.Append(type).Select(step => step.Name)));
    }
}
