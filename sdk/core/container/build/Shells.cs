using System.Reflection;

namespace Tarvik.Core;

/// <summary>A proposed service: what it would be, and which class it comes from.</summary>
public interface ISingletonShell
{
    Type GenerateType { get; }
    Type SourceType { get; }

    ISingletonNode BuildNode(IReadOnlyList<Type> supportingTypes, IReadOnlyList<ISingletonParamResolver> resolvers);
}

public sealed class ConstructorSingletonShell(Type service) : ISingletonShell
{
    public Type GenerateType => service;
    public Type SourceType => service;

    public ISingletonNode BuildNode(IReadOnlyList<Type> supportingTypes, IReadOnlyList<ISingletonParamResolver> resolvers) =>
        new ConstructorSingletonNode(
            new ConstructorCreateRequirement(service, supportingTypes, resolvers),
            [.. SingletonDecorators.Scan(service, supportingTypes, resolvers)]);
}

public sealed class MonoSingletonShell(Type service) : ISingletonShell
{
    public Type GenerateType => service;
    public Type SourceType => service;

    public ISingletonNode BuildNode(IReadOnlyList<Type> supportingTypes, IReadOnlyList<ISingletonParamResolver> resolvers) =>
        new MonoSingletonNode(service, [.. SingletonDecorators.Scan(service, supportingTypes, resolvers)]);
}

public sealed class MethodCallSingletonShell(MethodInfo method, Type supplier) : ISingletonShell
{
    public Type GenerateType => method.ReturnType;
    public Type SourceType => supplier;

    public ISingletonNode BuildNode(IReadOnlyList<Type> supportingTypes, IReadOnlyList<ISingletonParamResolver> resolvers) =>
        new MethodCallSingletonNode(supplier, method);
}
