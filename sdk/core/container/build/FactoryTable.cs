namespace Tarvik.Core;

/// <summary>The container's table: every service type with its factory, in dependency order.</summary>
public sealed class FactoryTable : OrderedDictionary<Type, FactoryInfo>;

/// <param name="DependencyOrder">From 1 up, higher than that of everything the service needs.</param>
public sealed record FactoryInfo(ISingletonFactory Factory, int DependencyOrder)
{
    public IReadOnlyCollection<Type> Dependencies => Factory.Dependencies;

    /// <summary>The service, or null when it can't be made, which its factory has logged: for those who go on without it.</summary>
    public IMySingleton? TryInstance()
    {
        try
        {
            return Factory.Instance;
        }
        catch (Exception)
        {
            return null;
        }
    }
}
