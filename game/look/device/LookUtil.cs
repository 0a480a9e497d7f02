namespace Velmora.Look;

public static class LookUtil
{
    /// <summary>
    /// A node or component goes at the end of the frame; an asset at once, since the engine lets go of dead ones by itself.
    /// </summary>
    public static void Kill(IAlive? o)
    {
        (o as Asset)?.Destroy();
        (o.IfAlive() as Node)?.Destroy();
        (o.IfAlive() as Component)?.Destroy();
    }

    /// <summary>Of the inactive renderers too, once for each slot.</summary>
    public static IEnumerable<Material> MaterialsUnder(Node? node) =>
        RenderersUnder(node).SelectMany(renderer => renderer.Materials).OfType<Material>();

    /// <summary>The inactive ones too; none under a node that is gone.</summary>
    public static List<MeshRenderer> RenderersUnder(Node? node) => node.Exists() ? node.AllUnder<MeshRenderer>(inactiveToo: true) : [];

    /// <summary>A dark, see-through square under a prop: its painted shadow, which is nothing to touch.</summary>
    public static bool AoPool(MeshRenderer renderer) =>
        renderer is { Mesh.VertexCount: 4, Material.Colour: { A: < 0.95f } colour } && colour.Rgb.Largest < 0.05f;
}
