using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

/// <summary>
/// Makes kit pieces from the name of a kind and its parameters, and keeps them: equal requests share one shape. A kind is a routine
/// that reads parameters and adds triangles. Main thread only.
/// </summary>
public static partial class KitMesh
{
    /// <summary>Far more than one device shows at a time: a shape that falls out vanishes wherever it is still shown.</summary>
    const int MeshCap = 1500, TriangleCap = 2_000_000;

    /// <summary>The kinds whose picture is tinted with the colour of their slot, not only drawn with its material.</summary>
    static readonly HashSet<string> SlotTinted = ["board", "pcb"];

    static readonly OrderedDictionary<string, Action<Ctx, Build>> Builders = MakeBuilders();
    [Lasts(As.Cache)] static readonly Dictionary<string, LinkedListNode<(string Key, KitShape Shape)>> cache = [];

    /// <summary>The latest used first.</summary>
    [Lasts(As.Cache)] static readonly LinkedList<(string Key, KitShape Shape)> lru = [];

    [Lasts(As.Cache)] static int triangles;

    /// <summary>The shapes of each device that is loaded.</summary>
    static readonly HashSet<IReadOnlyCollection<KitShape>> inUse = [];

    static KitMesh() => App.Stopped += inUse.Clear;

    public static IEnumerable<string> Kinds => Builders.Keys;

    public static bool Builds(string? kind) => kind != null && Builders.ContainsKey(kind);

    /// <summary>
    /// The shape belongs to the cache: nobody else changes or destroys it. None for an unknown kind, or when the parameters can't be used.
    /// </summary>
    /// <param name="hasSlot">The main surfaces take the material of the recipe part's slot.</param>
    /// <param name="slotHex">That slot's colour.</param>
    public static KitShape? Get(string? kind, JObject? p, bool hasSlot, string? slotHex)
    {
        if (kind == null || !Builders.TryGetValue(kind, out var builder))
            return null;
        string parameters = p?.ToString(Formatting.None) ?? "{}";
        string slot = !hasSlot ? "-" : SlotTinted.Contains(kind) && slotHex != null ? slotHex : "slot";
        string key = $"{kind}|{parameters}|{slot}";
        if (cache.TryGetValue(key, out var node))
        {
            if (node.Value.Shape.Alive)
            {
                lru.Remove(node);
                lru.AddFirst(node);
                return node.Value.Shape;
            }
            Drop(node);
        }

        try
        {
            var c = new Ctx(p, slotHex, hasSlot);
            var o = new Build();
            builder(c, o);
            var shape = o.ToShape("kit." + kind);
            if (c.notes.Count > 0)
                shape.warning = $"kit '{kind}': {string.Join("; ", c.notes)}";
            cache[key] = lru.AddFirst((key, shape));
            triangles += shape.mesh.TriangleCount;
            while (lru.Count > MeshCap || triangles > TriangleCap)
                Drop(lru.Last!);
            return shape;
        }
        catch (Exception fault)
        {
            Log.Warn($"[Kit] {kind} {(p == null ? "" : parameters)}: {fault}");
            return null;
        }
    }

    /// <summary>Keeps the shapes of a device that is loaded now, and frees what no loaded device has, with its pictures.</summary>
    /// <returns>Lets go of them.</returns>
    public static Action Use(IReadOnlyCollection<KitShape> shapes)
    {
        inUse.Add(shapes);
        HashSet<KitShape> used = [.. inUse.SelectMany(each => each)];
        foreach (var node in cache.Values.Where(node => !used.Contains(node.Value.Shape)).ToArray())
            Drop(node);
        HashSet<Texture> shown = [.. lru.SelectMany(each => each.Shape.mats).Select(mat => mat.tex).OfType<Texture>()];
        labels.KeepOnly(shown);
        boards.KeepOnly(shown);
        return () => inUse.Remove(shapes);
    }

    /// <summary>Frees every mesh and texture.</summary>
    public static void Clear()
    {
        while (lru.Last is { } last)
            Drop(last);
        ClearTextures();
    }

    static void Drop(LinkedListNode<(string Key, KitShape Shape)> node)
    {
        lru.Remove(node);
        cache.Remove(node.Value.Key);
        triangles -= node.Value.Shape.mesh.TriangleCount;
        node.Value.Shape.mesh.Destroy();
    }

    static OrderedDictionary<string, Action<Ctx, Build>> MakeBuilders()
    {
        var kinds = new OrderedDictionary<string, Action<Ctx, Build>>();
        AddBasics(kinds);
        AddParts(kinds);
        return kinds;
    }

    /// <summary>Housings, covers, labels and fasteners.</summary>
    static partial void AddBasics(OrderedDictionary<string, Action<Ctx, Build>> kinds);

    /// <summary>The components that devices are made of.</summary>
    static partial void AddParts(OrderedDictionary<string, Action<Ctx, Build>> kinds);
}
