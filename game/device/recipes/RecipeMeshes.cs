using System.Security.Cryptography;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

/// <summary>
/// The mesh pieces that recipes build with: .glb files, named by the hash of their content. Every device that uses one shares its meshes
/// and materials. What none uses any more goes when the next device is loaded, which may need it.
/// </summary>
public static partial class RecipeMeshes
{
    public const string Kind = "mesh";

    const string HashStart = "sha256:";
    const int ShortLength = 16;

    static readonly OrderedDictionary<string, Entry> cache = [];
    static readonly Dictionary<string, Task<Node?>> loading = [];

    // Loaded long before a device shows them, so they stay until one has.
    static readonly HashSet<string> ahead = [];

    /// <summary>What a worker still loads for a run that has stopped is no use to the next.</summary>
    [Lasts(As.Count)] static int run;

    static Node? holder;

    static RecipeMeshes() => App.Stopped += () =>
    {
        run++;
        Clear();
        loading.Clear();
        ahead.Clear();
        scanned = false;
    };

    sealed record Entry(Node Template, QE_ModelResources Resources)
    {
        /// <summary>How many loaded devices show something of it.</summary>
        public int Users;

        public void Destroy()
        {
            Template.DestroyNow();
            Resources.Destroy();
        }
    }

    /// <summary>Why the last file could not be loaded, for the editing tool.</summary>
    public static string? Problem { get; private set; }

    /// <summary>The switched-off node under which loaded files wait.</summary>
    public static Node Holder => holder is { Alive: true } ? holder : holder = new Node("[Studio mesh pieces]") { Active = false };

    public static bool IsMesh(RecipePiece? pc) => pc?.kind == Kind;

    public static string? FileOf(RecipePiece? pc) => Text(pc, "file");

    public static string? HashOf(RecipePiece? pc) => Text(pc, "hash");

    /// <summary>A node inside the file. None means all of it.</summary>
    public static string? NodeOf(RecipePiece? pc) => Text(pc, "node");

    public static string Hash(byte[] bytes) => HashStart + Convert.ToHexStringLower(SHA256.HashData(bytes));

    public static string Short(string? hash) => (hash ?? "").Replace(HashStart, "").PadRight(ShortLength, '0')[..ShortLength];

    public static Node? Get(string? hash) =>
        hash != null && cache.TryGetValue(hash, out var entry) && entry.Template.Alive ? entry.Template : null;

    public static bool Loaded(string? hash) => Get(hash) != null;

    /// <summary>The mesh pieces that aren't loaded yet, in the recipe's order.</summary>
    public static List<RecipePiece> Missing(Recipe? r) => [.. MeshPieces(r).Where(pc => !Loaded(HashOf(pc)))];

    public static bool OwnMissing(Recipe? r) => r?.baseGlb is { own: { Length: > 0 }, ownHash: var hash } && !Loaded(hash);

    /// <summary>Every file that a recipe needs, once.</summary>
    public static List<(string? file, string? hash)> Files(Recipe r)
    {
        List<(string?, string?)> files = [.. MeshPieces(r).Select(pc => (FileOf(pc), HashOf(pc))).Distinct()];
        if (r.baseGlb is { own: { Length: > 0 } own, ownHash: var hash })
            files.Add((own, hash));
        return files;
    }

    /// <summary>Loads what the recipe lacks, file after file, and gives the number that could not be had.</summary>
    public static async Task<int> Preload(Recipe r, string? key)
    {
        key ??= r.key;
        int bad = 0, begunIn = run;
        foreach ((string? file, string? hash, string what) in Lacking(r))
        {
            byte[]? bytes = await Task.Run(() => Read(key, file, hash));
            if (begunIn == run && bytes != null && await Load(bytes, hash) != null)
                continue;
            if (begunIn != run)
                return bad;
            bad++;
            Log.Warn($"[Studio] {key}: {what} {file} ({Short(hash)}) not found on this device");
        }
        return bad;
    }

    /// <summary>Like <see cref="Preload"/>, but holds up the frame until all is there.</summary>
    public static void LoadAtOnce(Recipe r, string key)
    {
        foreach ((string? file, string? hash, string what) in Lacking(r))
        {
            if (Read(key, file, hash) is not { } bytes || Build(() => Unpacked(bytes), hash ?? Hash(bytes)) == null)
                Log.Warn($"[Studio] {key}: {what} {file} ({Short(hash)}) not found on this device");
        }
    }

    /// <summary>Two loads of one file at the same time are one load.</summary>
    public static Task<Node?> Load(byte[] bytes, string? hash)
    {
        hash ??= Hash(bytes);
        if (Get(hash) is { } loaded)
            return Task.FromResult<Node?>(loaded);
        return loading.TryGetValue(hash, out var begun) && !begun.IsCompleted ? begun : loading[hash] = LoadNow(bytes, hash);
    }

    /// <summary>Keeps the files of a device that is loaded now, and frees those that no device shows.</summary>
    /// <returns>Lets go of them.</returns>
    public static Action Use(Recipe r)
    {
        List<Entry> used = [];
        foreach (string hash in Files(r).Select(file => file.hash).OfType<string>().Distinct().Where(Loaded))
        {
            // The latest used come last.
            cache.Remove(hash, out var entry);
            cache[hash] = entry!;
            entry!.Users++;
            used.Add(entry);
            ahead.Remove(hash);
        }
        foreach ((string idle, var entry) in cache.Where(each => each.Value.Users == 0 && !ahead.Contains(each.Key)).ToArray())
        {
            entry.Destroy();
            cache.Remove(idle);
        }
        return () =>
        {
            foreach (var entry in used)
                entry.Users--;
        };
    }

    /// <summary>Frees every file, whether or not it is shown.</summary>
    public static void Clear()
    {
        foreach (var entry in cache.Values)
            entry.Destroy();
        cache.Clear();
    }

    /// <summary>What a mesh piece stands for; null until it is loaded.</summary>
    public static Node? Source(RecipePiece pc) =>
        Get(HashOf(pc)) is { } template ? NodeOf(pc) is { } name ? FindNode(template, name) : template : null;

    /// <summary>Puts a copy of the piece under a part; a box of side 1 while it isn't loaded.</summary>
    public static Node Make(RecipePiece pc, RecipePart rp, Recipe r, Node parent, BuiltDevice b)
    {
        if (Get(HashOf(pc)) is not { } template)
        {
            b.warnings.Add($"{rp.id}: mesh piece {FileOf(pc)} ({Short(HashOf(pc))}) not loaded: a box for now");
            var size = new JObject { ["w"] = 1, ["h"] = 1, ["d"] = 1 };
            return KitStub.Make(new RecipePiece { kind = "box", p = size, at = pc.at, rot = pc.rot }, rp, r, parent, b);
        }

        var node = new Node(rp.id + ".mesh", parent);
        if (NodeOf(pc) is not { } name)
        {
            foreach (var child in template.Children)
                child.Clone(node);
        }
        else if (FindNode(template, name) is { } wanted)
        {
            var copy = wanted.Clone(node);
            (copy.LocalPosition, copy.LocalRotation, copy.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        }
        else
        {
            b.warnings.Add($"{rp.id}: no node {name} in {FileOf(pc)}");
        }
        RecipeBuilder.Place(node, pc.at, pc.rot, RecipePart.ScaleOf(pc.scale));
        return node;
    }

    /// <summary>The nearest node of that name below the root, which itself never counts.</summary>
    public static Node? FindNode(Node root, string name)
    {
        var open = new Queue<Node>([root]);
        while (open.TryDequeue(out var node))
        {
            foreach (var child in node.Children)
            {
                if (child.Name == name)
                    return child;
                open.Enqueue(child);
            }
        }
        return null;
    }

    static IEnumerable<RecipePiece> MeshPieces(Recipe? r) =>
        r?.parts.SelectMany(part => part.pieces).Where(pc => !pc.IsBase && IsMesh(pc)) ?? [];

    static List<(string? file, string? hash, string what)> Lacking(Recipe r)
    {
        List<(string?, string?, string)> lacking = [.. Missing(r).Select(pc => (FileOf(pc), HashOf(pc), "mesh piece")).Distinct()];
        if (OwnMissing(r))
            lacking.Add((r.baseGlb!.own, r.baseGlb.ownHash, "its own model"));
        return lacking;
    }

    static async Task<Node?> LoadNow(byte[] bytes, string hash)
    {
        int begunIn = run;
        var unpacking = Task.Run(() => Unpacked(bytes));
        await Task.WhenAny(unpacking);
        return begunIn != run ? null : Build(unpacking.GetAwaiter().GetResult, hash);
    }

    static ModelsAhead.Unpacked Unpacked(byte[] bytes)
    {
        var model = GlbFile.Read(bytes, "scene");
        return new ModelsAhead.Unpacked(model, QE_ModelBuild.BuildTextures(model, readable: false));
    }

    /// <summary>Null, with a log line, when the file can't be used.</summary>
    static Node? Build(Func<ModelsAhead.Unpacked> unpack, string hash)
    {
        // It may have been loaded at once meanwhile.
        if (Get(hash) is { } loaded)
            return loaded;
        Problem = null;
        var template = new Node("mesh " + Short(hash), Holder);
        try
        {
            GltfShaders.Ensure();
            unpack().Build(template, out var resources).Active = true;
            Tidy(template);
            cache[hash] = new Entry(template, resources);
            return template;
        }
        catch (Exception fault)
        {
            template.DestroyNow();
            Problem = "Không đọc được tệp GLB: " + fault.Message;
            Log.Warn($"[Studio] mesh {Short(hash)}: {fault.Message}");
            return null;
        }
    }

    static string? Text(RecipePiece? pc, string key) => pc?.p?[key] is JValue { Value: string text } ? text : null;
}
