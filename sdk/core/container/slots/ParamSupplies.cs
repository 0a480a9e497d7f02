/*
 * Produces the value for a slot from factories that were already chosen. The single supply hands
 * on its factory's instance, and the null supply gives null. The others build a new container on
 * each Create, filled from Working, so they hold only the services that could be made.
 */
using System.Collections;

namespace Tarvik.Core;

/// <summary>Makes the value of one slot.</summary>
public interface ISingletonParamSupply
{
    IReadOnlyCollection<Type> Dependencies { get; }

    object? Create();
}

public sealed class NullParamSupply : ISingletonParamSupply
{
    public IReadOnlyCollection<Type> Dependencies => [];

    public object? Create() => null;
}

public sealed class DirectParamSupply(ISingletonFactory factory) : ISingletonParamSupply
{
    public ISingletonFactory Factory => factory;
    public IReadOnlyCollection<Type> Dependencies => [factory.InstanceType];

    public object? Create() => factory.Instance;
}

public abstract class MultipleParamSupply(FactoryInfo[] factoryInfos) : ISingletonParamSupply
{
    /// <summary>
    /// Lists every service of the slot, including those that Working leaves out of the value.
    /// </summary>
    public IReadOnlyCollection<Type> Dependencies => [.. factoryInfos.Select(info => info.Factory.InstanceType)];

    public abstract object? Create();

    // A service that can't be made is left out: one broken terminal must not cost all the others their stop hook.
    protected IEnumerable<FactoryInfo> Working() => factoryInfos.Where(info => info.TryInstance() is not null);
}

public sealed class ArrayParamSupply(FactoryInfo[] factoryInfos, Type componentType) : MultipleParamSupply(factoryInfos)
{
    public override object? Create()
    {
        object[] services = [.. Working().Select(info => info.Factory.Instance)];
        // Built with the component type because an object[] can't be assigned to a slot of type
        // X[].
        var array = Array.CreateInstance(componentType, services.Length);
        for (int i = 0; i < services.Length; i++)
            array.SetValue(services[i], i);
        return array;
    }
}

public sealed class DictionaryParamSupply(FactoryInfo[] factoryInfos, Type componentType) : MultipleParamSupply(factoryInfos)
{
    public override object? Create()
    {
        var map = (IDictionary)Activator.CreateInstance(typeof(Dictionary<,>).MakeGenericType(typeof(Type), componentType))!;
        // The key is the factory's InstanceType, not componentType, and Add throws if two
        // factories share one.
        foreach (var info in Working())
            map.Add(info.Factory.InstanceType, info.Factory.Instance);
        return map;
    }
}

public sealed class CollectionParamSupply(FactoryInfo[] factoryInfos, Type componentType, Type collectionType)
    : MultipleParamSupply(factoryInfos)
{
    public override object? Create()
    {
        object? collection = Activator.CreateInstance(collectionType);
        // Add is looked up by the exact component type before any service is made, so an
        // unsuitable collection type fails even when there is nothing to put in it.
        var add = collectionType.GetMethod("Add", [componentType])
            ?? throw new SingletonException($"Can't find method Add({componentType.Name}) on type {collectionType.Name}");
        foreach (var info in Working())
            add.Invoke(collection, [info.Factory.Instance]);
        return collection;
    }
}
