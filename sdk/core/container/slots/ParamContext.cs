using System.Reflection;

namespace Tarvik.Core;

/// <summary>What the marks on a slot (a constructor parameter or an injected member) ask for.</summary>
public readonly record struct ParamContext(bool nullable, SortingOrder? sortingOrder)
{
    public ParamContext(ParameterInfo parameter) : this(
        Attribute.IsDefined(parameter, typeof(CanBeNullAttribute)), parameter.GetCustomAttribute<SingletonSortingAttribute>()?.SortingOrder)
    {
    }

    public ParamContext(MemberInfo member) : this(
        Attribute.IsDefined(member, typeof(CanBeNullAttribute)), member.GetCustomAttribute<SingletonSortingAttribute>()?.SortingOrder)
    {
    }
}
