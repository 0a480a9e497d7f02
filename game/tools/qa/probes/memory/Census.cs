/*
 * Counts the living assets and scene nodes by name, and the lengths of the game's list-like fields
 * by reflection, into one table of kind, then name, then number. The constructor does all the
 * counting, so an instance is a snapshot that doesn't change afterwards. Growth sets a later
 * snapshot against an earlier one, which has the same groups because both constructors make them
 * alike.
 */
using System.Collections;
using System.Reflection;

namespace Velmora.Tools;

/// <summary>How many of what there is: things of the engine by kind and name, and the entries of the game's own lists.</summary>
sealed class Census
{
    const BindingFlags All = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    readonly OrderedDictionary<string, OrderedDictionary<string, int>> groups = [];
    long pixels;

    public Census(GameFlow flow)
    {
        var assets = Asset.Living();
        Count("Texture", assets.OfType<Texture>().Where(texture => texture is not RenderTarget).Select(Weighed));
        Count("RenderTarget", assets.OfType<RenderTarget>().Select(Weighed));
        Count("Material", assets.OfType<Material>().Select(material => material.Name));
        Count("Mesh", assets.OfType<Mesh>().Select(mesh => mesh.Name));
        List<Node> nodes = [.. Scene.Roots.SelectMany(root => root.Tree())];
        Count("Node", nodes.Select(node => node.Name));
        Count("Component", nodes.SelectMany(node => node.Components).Select(component => component.GetType().Name));
        Count("Voice", Mixer.Playing.Select(voice => voice.Clip?.Name ?? ""));
        // Added up before the list lengths are counted, so the totals leave those out though
        // Growth compares them. The pixels are complete here only because Count has already run
        // through Weighed for both kinds of texture.
        Totals = string.Concat(groups.Select(group => $" {group.Key} {group.Value.Values.Sum()}"))
            // A sprite is a part of a texture, and particles are parts of a mesh.
            + $" Sprite - Particles - texMpx {pixels / 1e6:0.0}";
        CountLists(flow);
    }

    public string Totals { get; }

    /// <summary>What there is more of than then, by group, the most first.</summary>
    public IEnumerable<(string group, List<(string key, int more)> grown)> Growth(Census then) =>
        from @group in groups
        let before = then.groups[@group.Key]
        let grown = @group.Value.Select(entry => (key: entry.Key, more: entry.Value - before.GetValueOrDefault(entry.Key)))
            .Where(entry => entry.more > 0).OrderByDescending(entry => entry.more).ToList()
        where grown.Count > 0
        select (@group.Key, grown);

    string Weighed(Texture texture)
    {
        // Widened before multiplying, so that the product can't overflow an int. This runs once
        // for each name Count draws.
        pixels += (long)texture.Width * texture.Height;
        return texture.Name;
    }

    void Count(string kind, IEnumerable<string> names)
    {
        var counts = groups[kind] = [];
        foreach (string name in names)
        {
            string key = name == "" ? "(no name)" : name;
            counts[key] = counts.GetValueOrDefault(key) + 1;
        }
    }

    void CountLists(GameFlow flow)
    {
        var counts = groups["static"] = [];
        var types = typeof(GameFlow).Assembly.GetTypes().Concat(typeof(MiniGames.MiniGames).Assembly.GetTypes());
        // Fields of an open generic type can't be read without its type arguments.
        foreach (var type in types.Where(type => !type.ContainsGenericParameters))
            Add(type, '.', All | BindingFlags.Static, null);
        foreach (object owner in new object[] { flow, flow.game, flow.Tw })
            Add(owner.GetType(), '#', All | BindingFlags.Instance, owner);

        void Add(Type type, char dot, BindingFlags which, object? owner)
        {
            foreach (var field in type.GetFields(which).Where(field => !field.IsLiteral && IsList(field.FieldType)))
            {
                // A list that can't be measured gets no entry, so when it turns up later Growth
                // counts it from 0.
                if (LengthOf(field, owner) is { } length)
                    counts[$"{type.Name}{dot}{field.Name}"] = length;
            }
        }
    }

    static bool IsList(Type type) => type != typeof(string) && typeof(IEnumerable).IsAssignableFrom(type);

    /// <summary>Null for one that there isn't, or that can't be read.</summary>
    static int? LengthOf(FieldInfo field, object? owner)
    {
        try
        {
            object? list = field.GetValue(owner);
            // Arrays and List<T> give their length as ICollection; HashSet<T> isn't one and is
            // asked for its Count property. A null list, or a sequence without Count, gives null
            // and is not enumerated.
            return list as ICollection is { } plain ? plain.Count : (int?)list?.GetType().GetProperty("Count")?.GetValue(list);
        }
        catch (Exception)
        {
            return null;
        }
    }
}
