using System.Reflection;

namespace Tarvik.Core;

/// <summary>What one injected member needs.</summary>
public interface ISingletonDecorateRequirement
{
    IReadOnlyCollection<Type> Dependencies { get; }

    ISingletonDecorateSupply ToSupply(FactoryTable factoryInfos);
}

/// <summary>Fills one injected member.</summary>
public interface ISingletonDecorateSupply
{
    IReadOnlyCollection<Type> Dependencies { get; }

    void Decorate(IMySingleton singleton);
}

public sealed record FieldDecorateRequirement(FieldInfo FieldInfo, ISingletonParamRequirement ParamRequirement)
    : ISingletonDecorateRequirement
{
    public IReadOnlyCollection<Type> Dependencies => ParamRequirement.Dependencies;

    public ISingletonDecorateSupply ToSupply(FactoryTable factoryInfos) =>
        new FieldDecorateSupply(FieldInfo, ParamRequirement.ToResponse(factoryInfos));
}

public sealed record PropertyDecorateRequirement(PropertyInfo PropertyInfo, ISingletonParamRequirement ParamRequirement)
    : ISingletonDecorateRequirement
{
    public IReadOnlyCollection<Type> Dependencies => ParamRequirement.Dependencies;

    public ISingletonDecorateSupply ToSupply(FactoryTable factoryInfos) =>
        new PropertyDecorateSupply(PropertyInfo, ParamRequirement.ToResponse(factoryInfos));
}

public sealed record FieldDecorateSupply(FieldInfo FieldInfo, ISingletonParamSupply ParamSupply) : ISingletonDecorateSupply
{
    public IReadOnlyCollection<Type> Dependencies => ParamSupply.Dependencies;

    public void Decorate(IMySingleton singleton) => FieldInfo.SetValue(singleton, ParamSupply.Create());
}

public sealed record PropertyDecorateSupply(PropertyInfo PropertyInfo, ISingletonParamSupply ParamSupply) : ISingletonDecorateSupply
{
    public IReadOnlyCollection<Type> Dependencies => ParamSupply.Dependencies;

    public void Decorate(IMySingleton singleton) =>
        PropertyInfo.SetValue(singleton, ParamSupply.Create(), BindingFlags.DoNotWrapExceptions, null, null, null);
}
