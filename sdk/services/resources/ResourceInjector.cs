namespace Tarvik.Services;

public delegate void Injection(AResource resource);

/// <summary>Adds a game's own resources to <see cref="GameDataCore"/>.</summary>
public abstract class AResourceInject
{
    public abstract void Inject(Injection injection);
}

public sealed class DefaultResourceInject : AResourceInject
{
    public override void Inject(Injection injection) { }
}

public static class ResourceInjector
{
    static ResourceInjector() => App.Stopped += () => SetInject(new DefaultResourceInject());

    public static AResourceInject Current { get; private set; } = new DefaultResourceInject();

    /// <summary>Call it before the collector is first used.</summary>
    public static void SetInject(AResourceInject injector) => Current = injector;
}
