/*
 * Lights a device's screens by swapping their materials for copies that carry a picture.
 * PowerScreens goes through the device's listed items; for each one marked as a mesh, Light finds
 * the part, has FindItem pick the renderer, gets the picture from ScreenTexture and puts it on the
 * copy that ScreenMaterial makes. The results gather in litScreens. TickPulsers is then to be
 * called over and over to keep the throbbing screens moving. The pictures are cached by name for
 * all instances together, until ForgetPictures destroys them.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>
/// Finds a device's screens by content/Screens/screens.json and gives them their pictures. Whatever is shown on a screen is stored
/// top row first.
/// </summary>
public sealed class DeviceScreens(Level level) : Topic(level)
{
    public const string Folder = "Screens/";

    public static readonly PropertyId DirtUvId = "_DirtUv";

    /// <summary>Those of the job's own device.</summary>
    static readonly Dictionary<string, Texture> pictures = [];

    public readonly List<LitScreen> litScreens = [];

    /// <summary>Those whose light a beat drives.</summary>
    public readonly HashSet<Material> claimedScreens = [];

    /// <summary>Screens that throb, each with its height at rest.</summary>
    readonly Dictionary<Node, float> pulsers = [];

    static DeviceScreens()
    {
        // Each drawn picture is registered under the same folder path that ScreenTexture loads
        // from, so loading by name can reach it.
        foreach (var (name, paint) in ScreenArt.Pictures)
            Resources.AddPainter(Folder + name, paint);
        App.Stopped += pictures.Clear;
    }

    public static void ForgetPictures()
    {
        foreach (var picture in pictures.Values)
            picture.Destroy();
        pictures.Clear();
    }

    public static void Show(Material screen, Texture? picture)
    {
        screen.Set(LookIds.BaseMap, picture);
        screen.Set(LookIds.EmissionMap, picture);
    }

    public static string ShaderNames(Node node) =>
        string.Join(',', LookUtil.RenderersUnder(node).SelectMany(renderer => renderer.Materials).Select(slot => slot?.Shader.Name ?? "-"));

    public static Texture? ScreenTexture(string? name)
    {
        if (name == null)
            return null;
        // A cached texture may have been destroyed elsewhere, so a dead one is made anew and
        // replaces the old entry.
        if (pictures.GetValueOrDefault(name) is { Alive: true } known)
            return known;
        if (Resources.Load<Texture>(Folder + name) is not { } source)
            return null;
        // The cache owns this copy, which has mipmaps and its rows turned over. The source is
        // destroyed once its pixels have been written here.
        var picture = new Texture(source.Width, source.Height, source.Format, mips: true) { Name = name, Wrap = TextureWrap.Clamp };
        picture.Write(source.Pixels);
        picture.FlipRows();
        source.Destroy();
        return pictures[name] = picture;
    }

    /// <summary>The mesh nearest to the item's centre: of those with its number of vertices, else of those that have its size.</summary>
    public static MeshRenderer? FindItem(Node root, Beat item)
    {
        var (verts, centre) = (item.Whole("verts", 0), item.V3("centre"));
        var meshes = LookUtil.RenderersUnder(root).FindAll(shown => shown.Mesh != null && !shown.Node.Name.Contains("twin"));
        // Without a vertex count every mesh is a candidate and the nearest wins. The size matters
        // only if this search finds nothing, as when a count is given that no mesh has.
        return meshes.Where(shown => verts < 1 || shown.Mesh!.VertexCount == verts).MinBy(Distance)
            ?? (item.Has("size") ? meshes.Where(HasSize).MinBy(Distance) : null);

        float Distance(MeshRenderer shown) => Vector3.DistanceSquared(root.PointToLocal(shown.Bounds.Centre), centre);

        bool HasSize(MeshRenderer shown)
        {
            // The size is brought into the root's scale, and only its two largest sides are
            // compared, so thickness and the order of the axes don't matter. A wanted side of 0.10
            // accepts 0.085 to 0.115.
            var size = shown.Mesh!.Bounds.Size * shown.Node.WorldScale / root.WorldScale;
            return TwoLargest(size).Zip(TwoLargest(item.V3("size")), (has, wanted) => MathF.Abs(has - wanted) <= 0.15f * wanted).All(near =>
                near);
        }

        static IEnumerable<float> TwoLargest(Vector3 size) => new[] { size.X, size.Y, size.Z }.Select(MathF.Abs).OrderDescending().Take(2);
    }

    /// <summary>The names of the pictures that the power will ask for.</summary>
    public IEnumerable<string> PictureNames => Beat.In(FinaleBook.ScreenItems(level.data.AssetKey)).Select(PictureOf).OfType<string>();

    static string? PictureOf(Beat item) => (item.Json["screen"] as JObject)?["png"] is JValue { Value: string name } ? name : null;

    /// <summary>Gives the screens' new materials, which are still dark.</summary>
    public List<Material> PowerScreens()
    {
        litScreens.Clear();
        // The index counts skipped items too, so a LitScreen's index is the item's place in the
        // list.
        foreach (var (index, json) in FinaleBook.ScreenItems(level.data.AssetKey).Index())
        {
            // Caught item by item, so that a malformed one costs only its own screen.
            try
            {
                if (json is JObject item && new Beat(item).Flag("mesh"))
                    Light(new Beat(item), index);
            }
            catch (Exception fault) when (fault is FormatException or ArgumentException or InvalidCastException or OverflowException)
            {
                Log.Warn($"[screens] {level.data.key}: item {index} can't be read: {fault.Message}");
            }
        }
        return litScreens.ConvertAll(lit => lit.Material);
    }

    void Light(Beat item, int index)
    {
        if (item.Text("part") is not { } part || level.Finale.ShowFind(part) is not { } holder)
            return;
        var screen = FindItem(holder, item);
        if (Finale.FinaleDebug)
        {
            string found = screen != null ? $"{screen.Node.Name} mats {ShaderNames(screen.Node)}"
                : "no match among " + string.Join(',', LookUtil.RenderersUnder(holder).Select(shown => shown.Mesh?.VertexCount ?? -1));
            Log.Info($"[screens] {level.data.key} {part} verts {item.Json["verts"]}: {found}");
        }
        if (screen == null)
            return;
        // This comes before the picture is looked up, so a screen can throb without one. TryAdd
        // keeps the first height: on a second call the node may be in mid-throb, and that height
        // would be wrong as a rest.
        if (item.Json.ContainsKey("pulse"))
            pulsers.TryAdd(screen.Node, screen.Node.LocalScale.Y);
        if (PictureOf(item) is not { } name || ScreenTexture(name) is not { } picture)
            return;

        // By reference, so that assigning to slot changes the array's own entry. Each slot that
        // qualifies gets a material and a LitScreen of its own.
        foreach (ref var slot in screen.Materials.AsSpan())
        {
            if (slot == null || ScreenMaterial(slot, screen) is not { } material)
                continue;
            Show(slot = material, picture);
            litScreens.Add(new LitScreen(part, index, material, name, screen));
        }
    }

    /// <summary>
    /// Null leaves the slot as it is: only slots that already wear the device shader, or those of a
    /// kit's mesh other than its dirt, are turned into screens. The tiling set below flips the
    /// picture upright, so a v of 0.25 reads at 0.75. Emission starts black, which keeps the screen
    /// dark until something raises it.
    /// </summary>
    Material? ScreenMaterial(Material worn, MeshRenderer screen)
    {
        bool ofKit = screen.Node.Name.Contains(".kit.") && !screen.Node.Name.EndsWith("(dirt)", StringComparison.Ordinal);
        if (worn.Shader != DeviceLook.Shader && !ofKit)
            return null;
        var material = level.Finale.Made(new Material(worn) { Name = worn.Name + " (screen)", Shader = DeviceLook.Shader });
        // A material that comes from another shader gets its cutoff, alpha test and dirt setting
        // here.
        if (worn.Shader != DeviceLook.Shader)
        {
            material.Set(LookIds.Cutoff, 0);
            material.SetKeyword(LookIds.AlphaTestKeyword, false);
            material.Set(DirtUvId, screen.Mesh!.HasUvs(4) ? 1 : 0);
        }
        material.Set(LookIds.BaseColor, Colour.White);
        material.Set(LookIds.EmissionColor, Colour.Black);

        // The models count their pictures from the bottom.
        material.SetTiling(LookIds.BaseMap, new Vector2(1, -1), Vector2.UnitY);

        // The showcase's band of light may still be fading, and knows nothing of this copy.
        OldLook.SetReveal([material], Vector3.Zero, 0, 0, 0, 0, on: false);
        return material;
    }

    public void TickPulsers()
    {
        foreach (var (node, height) in pulsers)
        {
            // Reckoned from the height at rest, not from the last one, so the 8 percent swing
            // can't add up over time.
            if (node.Alive)
                node.LocalScale = node.LocalScale with { Y = height * (1 + 0.08f * MathF.Sin(14 * level.time)) };
        }
    }
}
