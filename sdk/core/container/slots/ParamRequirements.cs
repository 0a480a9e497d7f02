/*
 * Settles what a slot needs in two stages. Constructing a requirement filters the candidate
 * service types, so Dependencies is fixed before a factory is involved; ToResponse later looks
 * those types up in the factory table and wraps what it finds in a supply. DirectParamRequirement
 * narrows the candidates to one type or none, while the array, dictionary and collection
 * requirements keep them all through MultipleParamRequirement and differ in the supply they build.
 */
using System.Reflection;

namespace Tarvik.Core;

/// <summary>Which services one slot needs.</summary>
public interface ISingletonParamRequirement
{
    IReadOnlyCollection<Type> Dependencies { get; }

    ISingletonParamSupply ToResponse(FactoryTable factoryInfos);
}

/// <summary>A slot for one service: the only one that fits, or the primary one with the highest priority.</summary>
public sealed class DirectParamRequirement : ISingletonParamRequirement
{
    public DirectParamRequirement(Type requireType, bool nullable, IEnumerable<Type> consideringTypes)
    {
        ActualType = Choose(requireType, [.. consideringTypes.Where(requireType.IsAssignableFrom)]);
        // No candidate is an error only for a slot that isn't nullable. Otherwise ActualType stays
        // null, Dependencies is empty and ToResponse gives a supply of null.
        if (ActualType is null && !nullable)
            throw new RequirementException($"No singletons are founded suitable for {requireType.Name}");
    }

    public Type? ActualType { get; }
    public IReadOnlyCollection<Type> Dependencies => ActualType is null ? [] : [ActualType];

    public ISingletonParamSupply ToResponse(FactoryTable factoryInfos) =>
        ActualType is not null && factoryInfos.TryGetValue(ActualType, out var info)
            ? new DirectParamSupply(info.Factory)
            : new NullParamSupply();

    /// <summary>
    /// Gives null only when there are no candidates. A tie throws, and nullable doesn't soften
    /// that, because the constructor looks at it only after this returns.
    /// </summary>
    static Type? Choose(Type requireType, List<Type> candidates)
    {
        if (candidates.Count <= 1)
            return candidates.FirstOrDefault();

        // Max skips nulls and is null only when no candidate carries a PrimaryAttribute.
        // Priorities null, 3, 5 leave the one with 5; null, 5, 5 throw for two custom singletons;
        // null, null also tie, since null equals null here.
        int? highest = candidates.Max(PriorityOf);
        var best = candidates.FindAll(candidate => PriorityOf(candidate) == highest);
        if (best.Count == 1)
            return best[0];

        string kind = highest is null ? "singletons" : "custom singletons";
        string names = string.Join(", ", best.Select(type => type.Name));
        throw new RequirementException($"Can't decide when multiple {kind} are founded suitable for {requireType.Name}: {names}");
    }

    static int? PriorityOf(Type service) => service.GetCustomAttribute<PrimaryAttribute>()?.Priority;
}

/// <summary>A slot for every service that fits.</summary>
public abstract class MultipleParamRequirement(Type componentType, IEnumerable<Type> consideringTypes) : ISingletonParamRequirement
{
    /// <summary>
    /// Filtered once, at construction, and kept in the order of consideringTypes.
    /// </summary>
    public IReadOnlyCollection<Type> Dependencies { get; } = [.. consideringTypes.Where(componentType.IsAssignableFrom)];
    protected Type ComponentType => componentType;

    public abstract ISingletonParamSupply ToResponse(FactoryTable factoryInfos);

    /// <summary>
    /// Without an order the result follows Dependencies. Both sorts are stable, so services with
    /// the same DependencyOrder keep that sequence too.
    /// </summary>
    protected FactoryInfo[] Scan(FactoryTable factoryInfos, SortingOrder? order = null)
    {
        var found = Dependencies.Select(type => factoryInfos[type]);
        return order switch
        {
            SortingOrder.CREATING => [.. found.OrderBy(info => info.DependencyOrder)],
            SortingOrder.DESTROYING => [.. found.OrderByDescending(info => info.DependencyOrder)],
            _ => [.. found],
        };
    }
}

public sealed class ArrayParamRequirement(Type componentType, IEnumerable<Type> consideringTypes, SortingOrder? sortingOrder)
    : MultipleParamRequirement(componentType, consideringTypes)
{
    public override ISingletonParamSupply ToResponse(FactoryTable factoryInfos) =>
        new ArrayParamSupply(Scan(factoryInfos, sortingOrder), ComponentType);
}

public sealed class DictionaryParamRequirement(Type componentType, IEnumerable<Type> consideringTypes)
    : MultipleParamRequirement(componentType, consideringTypes)
{
    public override ISingletonParamSupply ToResponse(FactoryTable factoryInfos) => new DictionaryParamSupply(Scan(factoryInfos), ComponentType);
}

public sealed class CollectionParamRequirement(
    Type componentType, IEnumerable<Type> consideringTypes, Type collectionType, SortingOrder? sortingOrder)
    : MultipleParamRequirement(componentType, consideringTypes)
{
    public override ISingletonParamSupply ToResponse(FactoryTable factoryInfos) =>
        new CollectionParamSupply(Scan(factoryInfos, sortingOrder), ComponentType, collectionType);
}
