using System.Reflection;

namespace Tarvik.Core;

/// <summary>How a service will be made and what must exist first; known before there is an order.</summary>
public interface ISingletonCreateRequirement
{
    IReadOnlyCollection<Type> Dependencies { get; }
    Type InstanceType { get; }

    ISingletonCreateSupply ToSupply(FactoryTable factoryInfos);
}

/// <summary>A create requirement bound to the factories of what it needs.</summary>
public interface ISingletonCreateSupply
{
    IReadOnlyCollection<Type> Dependencies { get; }
    Type InstanceType { get; }

    IMySingleton Create();
}

public sealed class ConstructorCreateRequirement : ISingletonCreateRequirement
{
    public ConstructorCreateRequirement(
        Type instanceType, IReadOnlyList<Type> consideringTypes, IReadOnlyList<ISingletonParamResolver> paramResolvers)
    {
        InstanceType = instanceType;
        var constructors = instanceType.GetConstructors().OrderBy(constructor => constructor.MetadataToken).ToList();
        ConstructorInfo = constructors.Find(c => c.IsDefined(typeof(SingletonConstructorAttribute))) ?? constructors.FirstOrDefault();
        ParamRequirements = [.. (ConstructorInfo?.GetParameters() ?? []).Select(Resolve)];
        Dependencies = [.. ParamRequirements.SelectMany(requirement => requirement.Dependencies).Distinct()];

        ISingletonParamRequirement Resolve(ParameterInfo parameter) => paramResolvers.Resolve(
            parameter.ParameterType, new ParamContext(parameter), consideringTypes,
            $"Resolving constructor .ctor of {instanceType.Name} failed: type {parameter.ParameterType.Name} of field {parameter.Name}");
    }

    public IReadOnlyList<ISingletonParamRequirement> ParamRequirements { get; }
    public ConstructorInfo? ConstructorInfo { get; }
    public IReadOnlyCollection<Type> Dependencies { get; }
    public Type InstanceType { get; }

    public ISingletonCreateSupply ToSupply(FactoryTable factoryInfos) => new ConstructorCreateSupply(
        InstanceType, ConstructorInfo, [.. ParamRequirements.Select(requirement => requirement.ToResponse(factoryInfos))], Dependencies);
}

public sealed record ConstructorCreateSupply(
    Type InstanceType,
    ConstructorInfo? ConstructorInfo,
    IReadOnlyList<ISingletonParamSupply> ParamSupplies,
    IReadOnlyCollection<Type> Dependencies) : ISingletonCreateSupply
{
    public IMySingleton Create()
    {
        if (ConstructorInfo is null)
            return Activator.CreateInstance(InstanceType, nonPublic: true).As<IMySingleton>();
        object?[] arguments = [.. ParamSupplies.Select(supply => supply.Create())];
        return ConstructorInfo.Invoke(BindingFlags.DoNotWrapExceptions, null, arguments, null).As<IMySingleton>();
    }
}

public sealed record MonoSingletonCreateRequirement(Type InstanceType) : ISingletonCreateRequirement
{
    public IReadOnlyCollection<Type> Dependencies => [];

    public ISingletonCreateSupply ToSupply(FactoryTable factoryInfos) => new MonoCreateSupply(InstanceType);
}

public sealed record MonoCreateSupply(Type InstanceType) : ISingletonCreateSupply
{
    public IReadOnlyCollection<Type> Dependencies => [];

    public IMySingleton Create() => MainGameObj.Instance.GetOrAddComponent(InstanceType).As<IMySingleton>();
}
