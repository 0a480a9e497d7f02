/*
 * Maps the declared type of a slot to the requirement that describes it. ParamResolverChain asks
 * the resolvers in the order of the list it is given, and the first that returns a requirement
 * ends the search. ParamResolver turns the nullable result of Resolve into the try pattern, so a
 * concrete resolver only returns null for a type it doesn't handle. Some types fit more than one
 * resolver, so the order of the list matters.
 */
using System.Diagnostics.CodeAnalysis;

namespace Tarvik.Core;

/// <summary>Recognises one kind of slot by its declared type. The first resolver that accepts a slot wins.</summary>
public interface ISingletonParamResolver : ISingletonLogic
{
    bool TryResolveParamType(Type type, ParamContext paramContext, IReadOnlyList<Type> consideringTypes,
        [NotNullWhen(true)] out ISingletonParamRequirement? paramRequirement);
}

public abstract class ParamResolver(int priority) : ISingletonParamResolver
{
    public int Priority => priority;

    public bool TryResolveParamType(Type type, ParamContext paramContext, IReadOnlyList<Type> consideringTypes,
        [NotNullWhen(true)] out ISingletonParamRequirement? paramRequirement)
    {
        paramRequirement = Resolve(type, paramContext, consideringTypes);
        return paramRequirement is not null;
    }

    protected abstract ISingletonParamRequirement? Resolve(Type type, ParamContext context, IReadOnlyList<Type> services);

    /// <summary>
    /// The type itself must be built from the definition. With IDictionary&lt;,&gt;, a slot of
    /// IDictionary&lt;Type, X&gt; gives [Type, X], but Dictionary&lt;Type, X&gt; gives null
    /// although it implements the interface.
    /// </summary>
    protected static Type[]? ArgumentsOf(Type type, Type definition) =>
        type.IsGenericType && type.GetGenericTypeDefinition() == definition ? type.GenericTypeArguments : null;
}

public sealed class DirectParamResolver() : ParamResolver(0)
{
    protected override ISingletonParamRequirement? Resolve(Type type, ParamContext context, IReadOnlyList<Type> services) =>
        type.IsAssignableTo(typeof(IMySingleton)) ? new DirectParamRequirement(type, context.nullable, services) : null;
}

public sealed class ArrayParamResolver() : ParamResolver(10)
{
    /// <summary>
    /// Accepts an array of any element type; when no service fits the element, the slot gets an
    /// empty array rather than an error.
    /// </summary>
    protected override ISingletonParamRequirement? Resolve(Type type, ParamContext context, IReadOnlyList<Type> services) =>
        type.IsArray ? new ArrayParamRequirement(type.GetElementType()!, services, context.sortingOrder) : null;
}

public sealed class DictionaryParamResolver() : ParamResolver(20)
{
    protected override ISingletonParamRequirement? Resolve(Type type, ParamContext context, IReadOnlyList<Type> services) =>
        ArgumentsOf(type, typeof(IDictionary<,>)) is [var key, var value] && key == typeof(Type) && value.IsAssignableTo(typeof(IMySingleton))
            ? new DictionaryParamRequirement(value, services)
            : null;
}

public sealed class CollectionParamResolver() : ParamResolver(30)
{
    protected override ISingletonParamRequirement? Resolve(Type type, ParamContext context, IReadOnlyList<Type> services)
    {
        // GetInterfaces leaves out the type itself, so List<X> gives X but a slot declared as
        // ICollection<X> gives nothing. Arrays implement ICollection<> as well, so
        // ArrayParamResolver has to be asked before this one.
        var element = type.GetInterfaces().SelectMany(face => ArgumentsOf(face, typeof(ICollection<>)) ?? []).FirstOrDefault();
        return element is null ? null : new CollectionParamRequirement(element, services, type, context.sortingOrder);
    }
}

static class ParamResolverChain
{
    /// <param name="failure">How an error about this slot begins.</param>
    public static ISingletonParamRequirement Resolve(
        this IReadOnlyList<ISingletonParamResolver> resolvers, Type type, ParamContext context, IReadOnlyList<Type> services, string failure)
    {
        try
        {
            foreach (var resolver in resolvers)
            {
                if (resolver.TryResolveParamType(type, context, services, out var requirement))
                    return requirement;
            }
            throw new RequirementException($"{failure} can't be resolved");
        }
        catch (RequirementException error)
        {
            // A requirement's constructor can throw from inside a resolver, for instance on a tie.
            // That stops the search, and the rethrow adds which slot it was while keeping the
            // first error as the inner one.
            throw new RequirementException($"{failure} failed : {error.Message}", error);
        }
    }
}
