namespace Tarvik.Core;

/// <summary>Shapes the container instead of living in it. Found by the scan and made with its parameterless constructor.</summary>
[ZReflection]
public interface ISingletonLogic
{
    /// <summary>Lower runs first.</summary>
    int Priority { get; }
}

[ZReflection]
public interface ISingletonLogicSource
{
    IEnumerable<T> SearchLogic<T>() where T : ISingletonLogic;
}

public static class SingletonLogicSources
{
    static readonly LazyVal<IReadOnlyList<ISingletonLogicSource>> sources = new(OneOfEach<ISingletonLogicSource>);

    static SingletonLogicSources() => App.Stopped += ResetLogicSources;

    public static IReadOnlyList<ISingletonLogicSource> LogicSources => sources.Value;

    public static IEnumerable<T> SearchLogic<T>() where T : ISingletonLogic =>
        LogicSources.SelectMany(source => source.SearchLogic<T>()).OrderBy(logic => logic.Priority);

    public static void ResetLogicSources() => sources.Reset();

    internal static IReadOnlyList<T> OneOfEach<T>() =>
        [.. ZReflection.Instance.GetConcreteTypes(typeof(T)).Select(type => (T)Activator.CreateInstance(type)!)];
}

public sealed class ZReflectionSingletonLogicSource : ISingletonLogicSource
{
    readonly LazyVal<IReadOnlyList<ISingletonLogic>> logics = new(SingletonLogicSources.OneOfEach<ISingletonLogic>);

    public IEnumerable<T> SearchLogic<T>() where T : ISingletonLogic => logics.Value.OfType<T>();

    public void ResetLogics() => logics.Reset();
}
