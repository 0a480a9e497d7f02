using System.Reflection;

namespace Tarvik.Core;

/// <summary>A service that knows which others it needs.</summary>
public interface ISingletonNode
{
    IReadOnlyCollection<Type> Dependencies { get; }
    Type GenerateType { get; }

    /// <summary>The table holds the services that come earlier in the order, so all of <see cref="Dependencies"/>.</summary>
    ISingletonFactory BuildFactory(FactoryTable table);
}

public sealed class ConstructorSingletonNode(ISingletonCreateRequirement create, IReadOnlyList<ISingletonDecorateRequirement> members)
    : ISingletonNode
{
    public IReadOnlyCollection<Type> Dependencies { get; } = [.. create.Dependencies.Union(members.SelectMany(m => m.Dependencies))];
    public Type GenerateType => create.InstanceType;

    public ISingletonFactory BuildFactory(FactoryTable table) =>
        new ConstructorSingletonFactory(create.ToSupply(table), [.. members.Select(member => member.ToSupply(table))]);
}

public sealed class MonoSingletonNode(Type service, IReadOnlyList<ISingletonDecorateRequirement> members) : ISingletonNode
{
    public IReadOnlyCollection<Type> Dependencies { get; } = [.. members.SelectMany(member => member.Dependencies).Distinct()];
    public Type GenerateType => service;

    public ISingletonFactory BuildFactory(FactoryTable table) => new MonoSingletonFactory(
        new MonoSingletonCreateRequirement(service).ToSupply(table), [.. members.Select(member => member.ToSupply(table))]);
}

public sealed class MethodCallSingletonNode(Type supplier, MethodInfo method) : ISingletonNode
{
    public IReadOnlyCollection<Type> Dependencies { get; } = [supplier];
    public Type GenerateType => method.ReturnType;

    public ISingletonFactory BuildFactory(FactoryTable table) => new MethodCallSingletonFactory(table[supplier].Factory, method);
}
