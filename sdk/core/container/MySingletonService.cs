using System.Diagnostics.CodeAnalysis;

namespace Tarvik.Core;

/// <summary>The front of the service container. Any thread may ask; a component service is first asked for on the main thread.</summary>
public static class MySingletonService
{
    static readonly Lock building = new();
    static volatile FactoryTable? table;

    static MySingletonService() => App.Stopped += () => table = null;

    /// <summary>Built on first use. A build that failed is tried again by the next use.</summary>
    public static IReadOnlyDictionary<Type, FactoryInfo> Infos => table ?? Build();

    public static IMySingleton Instance(Type type) => TryGetInstance(type, out var instance)
        ? instance
        : throw new SingletonException($"No Singleton of type {type.Name} can by found");

    /// <summary>By the service's own type this is one look-up; by an interface it is a search, so keep the answer.</summary>
    public static T Instance<T>() => Instance(typeof(T)).As<T>();

    /// <summary>False when no service fits, or when several fit equally well.</summary>
    public static bool TryGetInstance(Type type, [NotNullWhen(true)] out IMySingleton? instance)
    {
        var infos = Infos;
        if (infos.TryGetValue(type, out var info))
        {
            instance = info.Factory.Instance;
            return true;
        }
        try
        {
            var chosen = new DirectParamRequirement(type, nullable: true, infos.Keys).ActualType;
            instance = chosen is null ? null : infos[chosen].Factory.Instance;
        }
        catch (RequirementException)
        {
            instance = null;
        }
        return instance is not null;
    }

    public static bool TryGetInstance<T>([MaybeNullWhen(false)] out T instance)
    {
        bool found = TryGetInstance(typeof(T), out var service);
        instance = found ? service.As<T>() : default;
        return found;
    }

    /// <summary>Every service that is a <typeparamref name="T"/>, each made only when the walk reaches it.</summary>
    public static IEnumerable<T> ChildInstancesInitOrder<T>() => InfosOf<T>().Select(info => info.Factory.Instance.As<T>());

    public static IEnumerable<T> ChildInstancesDestroyOrder<T>() => InfosOf<T>().Reverse().Select(info => info.Factory.Instance.As<T>());

    public static void SortInitOrder<T>(IList<T> services) where T : notnull => Refill(services, [.. services.OrderBy(OrderOf)]);

    public static void SortDestroyOrder<T>(IList<T> services) where T : notnull => Refill(services, [.. services.OrderByDescending(OrderOf)]);

    internal static IEnumerable<FactoryInfo> InfosOf<T>() => Infos.Values.Where(info => info.Factory.InstanceType.IsAssignableTo(typeof(T)));

    /// <summary>A dry run of the build: it makes no service, so any thread may do it.</summary>
    internal static void Prepare() => new SingletonOrderBuilder().Factories();

    static int OrderOf<T>(T service) where T : notnull => Infos[service.GetType()].DependencyOrder;

    static void Refill<T>(IList<T> list, T[] items)
    {
        for (int i = 0; i < items.Length; i++)
            list[i] = items[i];
    }

    static FactoryTable Build()
    {
        lock (building)
        {
            if (table is { } built)
                return built;

            // The table stands before the first service is made, so a constructor may ask the container too.
            table = built = new SingletonOrderBuilder().Factories();
            foreach (var info in built.Values.Where(info => info.Factory.IsNoLazy))
                info.TryInstance();
            return built;
        }
    }
}
