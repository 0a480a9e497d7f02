namespace Velmora.Look;

/// <summary>Sparkles, bubbles and the other small effects in the world. None is drawn yet.</summary>
public static class WorldFx
{
    public static bool Sparkling => false;

    public static void Sparkle(Vector3 at, Colour colour, int count, float spread, bool ring) { }

    /// <summary>False when there is no room for another effect.</summary>
    public static bool Bubble(Vector3 at, float size, Vector3 velocity, float life, float rise, float wobble, float drag) => false;

    /// <summary>The box round what shows under a node; a point at the node when nothing does.</summary>
    public static Bounds BoundsOf(Node node) => Grow(Bounds.Empty, node) is { IsEmpty: false } box ? box : new Bounds(node.Position, node.Position);

    static Bounds Grow(Bounds box, Node node)
    {
        if (node.Get<MeshRenderer>() is { Enabled: true, Mesh: not null } renderer)
            box = box.With(renderer.Bounds);
        foreach (var child in node.Children)
            box = child.Active ? Grow(box, child) : box;
        return box;
    }
}
