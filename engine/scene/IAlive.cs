using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>Something that can be destroyed while others still hold it: nodes, components, meshes, materials, textures.</summary>
public interface IAlive
{
    bool Alive { get; }
}

public static class AliveExtensions
{
    /// <summary>Neither null nor destroyed.</summary>
    public static bool Exists([NotNullWhen(true)] this IAlive? thing) => thing is { Alive: true };

    /// <summary>Null in place of something destroyed.</summary>
    public static T? IfAlive<T>(this T? thing) where T : class, IAlive => thing is { Alive: true } ? thing : null;
}
