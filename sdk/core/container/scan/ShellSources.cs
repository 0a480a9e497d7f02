namespace Tarvik.Core;

/// <summary>Proposes services to the container.</summary>
public interface ISingletonSource : ISingletonLogic
{
    IEnumerable<ISingletonShell> GenerateShells();
}

/// <summary>A service whose public parameterless methods that return a service make further services.</summary>
public interface ISingletonSupplier : IMySingleton;

/// <summary>Proposes every class that implements <see cref="IMySingleton"/>.</summary>
public sealed class MySingletonImplementationSource : ISingletonSource
{
    public int Priority => 0;

    public IEnumerable<ISingletonShell> GenerateShells() => ZReflection.Instance.GetConcreteTypes(typeof(IMySingleton)).Select(ShellOf);

    static ISingletonShell ShellOf(Type service) =>
        service.IsAssignableTo(typeof(Component)) ? new MonoSingletonShell(service) : new ConstructorSingletonShell(service);
}

/// <summary>Proposes what the methods of every <see cref="ISingletonSupplier"/> return.</summary>
public sealed class SingletonSupplierSource : ISingletonSource
{
    public int Priority => -10;

    public IEnumerable<ISingletonShell> GenerateShells() =>
        ZReflection.Instance.GetConcreteTypes(typeof(ISingletonSupplier)).SelectMany(ExtractShells);

    // A property only hands out a service that exists already; its getter supplies nothing.
    static IEnumerable<ISingletonShell> ExtractShells(Type supplier) => supplier.GetMethods()
        .Where(method => !method.IsSpecialName && method.GetParameters().Length == 0)
        .Where(method => method.ReturnType.IsAssignableTo(typeof(IMySingleton)))
        .Select(method => new MethodCallSingletonShell(method, supplier));
}
