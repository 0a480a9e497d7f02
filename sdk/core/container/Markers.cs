namespace Tarvik.Core;

/// <summary>The container fills this field or property after construction.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class InjectAttribute : Attribute;

/// <summary>This class is no service, although it implements <see cref="IMySingleton"/>.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class NoAutoCreateAttribute : Attribute;

/// <summary>Made when the container is built, not on the first request.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method)]
public sealed class NoLazyAttribute : Attribute;

/// <summary>Among several services that fit one request, the one with the highest priority wins.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PrimaryAttribute(int priority = 0) : Attribute
{
    public int Priority { get; set; } = priority;
}

/// <summary>The constructor that the container calls; without the mark it is the first public one.</summary>
[AttributeUsage(AttributeTargets.Constructor)]
public sealed class SingletonConstructorAttribute : Attribute;

/// <summary>The slot stays empty when no service fits it.</summary>
[AttributeUsage(AttributeTargets.Parameter | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class CanBeNullAttribute : Attribute;

/// <summary>The order of the services in an injected array or collection.</summary>
[AttributeUsage(AttributeTargets.Parameter | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SingletonSortingAttribute(SortingOrder sortingOrder) : Attribute
{
    public SortingOrder SortingOrder => sortingOrder;
}

public enum SortingOrder
{
    /// <summary>A service comes after everything it needs.</summary>
    CREATING,

    /// <summary>A service comes before everything it needs.</summary>
    DESTROYING,
}
