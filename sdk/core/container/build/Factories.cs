using System.Reflection;

namespace Tarvik.Core;

/// <summary>Makes one service, once.</summary>
public interface ISingletonFactory
{
    IReadOnlyCollection<Type> Dependencies { get; }
    Type InstanceType { get; }

    /// <summary>Whether the service is wanted as soon as the container stands.</summary>
    bool IsNoLazy { get; }

    /// <summary>Made on the first request. A failure is logged once, remembered, and raised at every request.</summary>
    IMySingleton Instance { get; }
}

public abstract class SingletonFactory : ISingletonFactory
{
    readonly Lazy<IMySingleton> instance;

    protected SingletonFactory() => instance = new(CreateOrReport);

    public abstract IReadOnlyCollection<Type> Dependencies { get; }
    public abstract Type InstanceType { get; }
    public abstract bool IsNoLazy { get; }
    public IMySingleton Instance => instance.Value;

    protected abstract IMySingleton Create();

    IMySingleton CreateOrReport()
    {
        try
        {
            var service = Create();
            (service as IPostConstruct)?.OnPostConstruct();
            return service;
        }
        catch (Exception error)
        {
            Log.Error($"[services] {InstanceType.Name} could not be made", error);
            throw;
        }
    }
}

public abstract class SelfCreateSingletonFactory(ISingletonCreateSupply create, IReadOnlyList<ISingletonDecorateSupply> members)
    : SingletonFactory
{
    public override IReadOnlyCollection<Type> Dependencies => [.. create.Dependencies.Union(members.SelectMany(m => m.Dependencies))];
    public override Type InstanceType => create.InstanceType;
    public override bool IsNoLazy => InstanceType.IsDefined(typeof(NoLazyAttribute), inherit: true);

    protected override IMySingleton Create()
    {
        var service = create.Create();
        foreach (var member in members)
            member.Decorate(service);
        return service;
    }
}

public sealed class ConstructorSingletonFactory(ISingletonCreateSupply create, IReadOnlyList<ISingletonDecorateSupply> members)
    : SelfCreateSingletonFactory(create, members);

public sealed class MonoSingletonFactory(ISingletonCreateSupply create, IReadOnlyList<ISingletonDecorateSupply> members)
    : SelfCreateSingletonFactory(create, members);

public sealed class MethodCallSingletonFactory(ISingletonFactory supplier, MethodInfo method) : SingletonFactory
{
    public override IReadOnlyCollection<Type> Dependencies => supplier.Dependencies;
    public override Type InstanceType => method.ReturnType;
    public override bool IsNoLazy => method.IsDefined(typeof(NoLazyAttribute), inherit: true);

    protected override IMySingleton Create() =>
        method.Invoke(supplier.Instance, BindingFlags.DoNotWrapExceptions, null, null, null).As<IMySingleton>();
}
