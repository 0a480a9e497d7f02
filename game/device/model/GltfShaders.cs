namespace Velmora.Device;

/// <summary>Looks up, once, the shaders that an optional list names, so that model builds prefer them.</summary>
public static class GltfShaders
{
    /// <summary>A text with one shader name a line.</summary>
    public const string ResourcePath = "GltfShaders";

    [Lasts(As.Cache)] static bool done;

    public static void Ensure()
    {
        if (done)
            return;
        done = true;
        string[]? names = Resources.Text(ResourcePath)?.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        if (names is { Length: > 0 })
            QE_ModelBuild.KeepShaders(names.Select(Shader.Find));
    }
}
