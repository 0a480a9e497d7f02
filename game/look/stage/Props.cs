using System.Runtime.InteropServices;

namespace Velmora.Look;

/// <summary>The things that the workshop has modelled besides devices: the lamp, the mug, the tools.</summary>
public static class Props
{
    public const string Folder = "Props";

    static readonly Dictionary<string, (Node template, QE_ModelResources resources)> built = [];

    static Props() => App.Stopped += () =>
    {
        foreach ((_, var resources) in built.Values)
            resources.Destroy();
        built.Clear();
    };

    public static bool Has(string name) => Resources.Has(FileOf(name));

    /// <summary>Lets a worker unpack a prop that will be loaded soon.</summary>
    public static void Prepare(string name) => ModelsAhead.Begin(FileOf(name));

    /// <summary>A new copy, which shares meshes and materials with all others. Null, with a log line, when it can't be had.</summary>
    public static Node? Load(string name, Node? parent = null)
    {
        try
        {
            if (!built.TryGetValue(name, out var prop))
                built[name] = prop = Build(name);
            var copy = prop.template.Clone(parent);
            copy.Active = true;
            return copy;
        }
        catch (Exception fault)
        {
            Log.WarnOnce($"[props] no {name}: {fault.Message}");
            return null;
        }
    }

    /// <summary>A picture with over twice the scene's pixels, such as the mat's print, would only ever be seen by its smaller mips.</summary>
    static void HalveWhatIsNeverSeenWhole(List<Texture> textures)
    {
        foreach (ref var texture in CollectionsMarshal.AsSpan(textures))
        {
            if (texture.Width * texture.Height <= 2 * Quality.FinestFrugalScene || texture.Format != TextureFormat.Srgb)
                continue;
            var whole = texture;
            texture = whole.Halved();
            whole.Destroy();
        }
    }

    static string FileOf(string name) => $"{Folder}/{name}{ModelTxtCodec.BytesExt}";

    static (Node, QE_ModelResources) Build(string name)
    {
        var model = ModelsAhead.Take(FileOf(name))?.GetAwaiter().GetResult()
            ?? ModelsAhead.Unpacked.From(Resources.Bytes(FileOf(name)) ?? throw new FileNotFoundException(FileOf(name) + " is missing"));
        if (Quality.WithoutCard)
            HalveWhatIsNeverSeenWhole(model.Textures);
        return (model.Build(DeviceLoader.ModelHolder, out var resources), resources);
    }
}
