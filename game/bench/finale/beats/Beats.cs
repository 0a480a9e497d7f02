using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>A family of the finale's beats, with what all of them need.</summary>
public abstract class Beats(Level level) : Topic(level)
{
    const float InFrontBy = 0.25f;

    protected Finale Finale => level.Finale;
    protected Timeline Timeline => level.Finale.Timeline;
    protected float DevR => level.Finale.DevR;

    /// <summary>The point of the world at which a beat happens.</summary>
    public Vector3 Where(Beat b)
    {
        if (NodeOf(b) is { } node)
            return node.GetUnder<MeshRenderer>() != null ? WorldFx.BoundsOf(node).Centre : node.Position;
        if (PartOf(b) is not { } part)
            return WorldFx.BoundsOf(level.device).Centre;
        if (b.Has("item") && FinaleBook.ScreenItems(level.data.AssetKey).ElementAtOrDefault(b.Whole("item", 0)) is JObject item
            && DeviceScreens.FindItem(part.obj, new Beat(item)) is { } screen)
            return screen.Bounds.Centre;
        if (b.Has("pos"))
            return part.obj.PointToWorld(b.V3("pos"));
        return Beat.Vector(b.Json["anchor"]) is { } anchor
            ? part.obj.PointToWorld(part.box.Centre + part.box.Extents * anchor)
            : WorldFx.BoundsOf(part.obj).Centre;
    }

    /// <summary>The same spot of the picture, but nearer: a light in the middle of a thing would be hidden by that thing.</summary>
    protected Vector3 InFront(Vector3 at) => at + (world.cam.Node.Position - at).Normalised * InFrontBy * DevR;

    protected Node? NodeOf(Beat b) => b.Text("node") is { } name ? level.device.FindDeep(name) : null;

    protected Part? PartOf(Beat b) => PartOf(b.Text("part") ?? "");

    protected Part? PartOf(string id) => level.byId.GetValueOrDefault(id) is { obj.Alive: true } part ? part : null;

    /// <summary>A node of the beat's own that shows a mesh, and neither casts nor takes shadows.</summary>
    protected Node Piece(string name, Node parent, Mesh mesh, Material material)
    {
        var piece = Finale.Made(new Node(name, parent) { Layer = parent.Layer });
        piece.Add(new MeshRenderer(mesh, material) { Shadows = ShadowCasting.Off, ReceivesShadows = false });
        return piece;
    }

    protected TweenTask Tween(float seconds, Action<float> step, Func<float, float> ease) => tw.Run(seconds, k =>
    {
        if (level.alive)
            step(k);
    }, ease);
}
