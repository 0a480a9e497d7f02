using System.Collections.Concurrent;

namespace Velmora.Device;

/// <summary>Shipped model files that workers unpack, pictures and all, while the main thread has other things to do.</summary>
public static class ModelsAhead
{
    static readonly ConcurrentDictionary<string, Task<Unpacked>> begun = new();

    /// <summary>Nobody changes a model's data. The props and the device of a job fit in.</summary>
    [Lasts(As.Cache)] static readonly Repeats<QE_ModelData> decoded = new(most: 50);

    static ModelsAhead() => App.Stopped += begun.Clear;

    public sealed record Unpacked(QE_ModelData Model, List<Texture> Textures)
    {
        /// <exception cref="FormatException">Anything is wrong with the file.</exception>
        public static Unpacked From(byte[] file)
        {
            var model = decoded.Find(file) ?? ModelTxtCodec.Decode(file);
            decoded.Keep(file, model);
            return new Unpacked(model, QE_ModelBuild.BuildTextures(model, readable: false));
        }

        /// <summary>Once: the textures go to <paramref name="resources"/>.</summary>
        public Node Build(Node? parent, out QE_ModelResources resources) => QE_ModelBuild.Build(Model, Textures, parent, out resources);
    }

    /// <summary>What is wrong with the file is thrown at whoever takes it.</summary>
    public static void Begin(string path)
    {
        if (Resources.FileOf(path) is { } file && !begun.ContainsKey(path))
            begun[path] = Task.Run(() => Unpacked.From(File.ReadAllBytes(file)));
    }

    /// <summary>Null unless it was begun, and after the first time.</summary>
    public static Task<Unpacked>? Take(string path) => begun.TryRemove(path, out var task) ? task : null;
}
