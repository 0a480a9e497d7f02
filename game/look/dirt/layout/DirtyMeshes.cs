/*
 * Chooses the renderers under a part that carry its dirt. Names in def.dirtNodes decide first;
 * when none matches an active node, the mesh with the largest weighted area stands in, and a part
 * without active meshes gives an empty list. Areas are measured in the part's frame through
 * DirtSurface.Rel, so the scales of the nodes between count.
 */
namespace Velmora.Look;

/// <summary>Which of a part's meshes carry its dirt.</summary>
public static class DirtyMeshes
{
    public static List<MeshRenderer> MeshesOf(Node obj, PartData def)
    {
        var named = obj.AllUnder<MeshRenderer>(inactiveToo: true).FindAll(mesh => mesh.Node.Active && IsNamed(mesh.Node));
        return named.Count > 0 ? named : BroadestMesh(obj) is { } broadest ? [broadest] : [];

        bool IsNamed(Node node) => def.dirtNodes.Contains(node.Name) || SplitOfDirtNode(node.Name, def) || IsThePartItself(node);

        bool IsThePartItself(Node node) =>
            def.dirtNodes.Contains(def.id) && (node == obj || node.Parent == obj && node.Name == def.id + "#s");
    }

    /// <summary>A mesh that was split into numbered pieces ("lid_12") keeps its node's dirt.</summary>
    public static bool SplitOfDirtNode(string name, PartData def)
    {
        int mark = name.LastIndexOf('_');
        // "_12" and "lid_" fail for want of a stem or a digit; "lid_a_3" is looked up as "lid_a".
        return mark >= 1 && mark < name.Length - 1 && name[(mark + 1)..].All(char.IsAsciiDigit) && def.dirtNodes.Contains(name[..mark]);
    }

    /// <summary>What is see-through counts for a tenth.</summary>
    public static MeshRenderer? BroadestMesh(Node obj) => obj.AllUnder<MeshRenderer>(inactiveToo: true)
        .Where(renderer => renderer is { Mesh: not null, Node.Active: true })
        .MaxBy(renderer => AreaOf(obj, renderer) * (DirtyMaterials.IsSeeThrough(renderer.Material) ? 0.1f : 1));

    static float AreaOf(Node obj, MeshRenderer renderer)
    {
        var toPart = DirtSurface.Rel(obj, renderer.Node);
        var indices = renderer.Mesh!.Indices;
        var places = renderer.Mesh.Positions;
        // Large meshes are sampled: 36000 indices give a step of 3, so 4000 of the 12000 faces are
        // read and each counts three times.
        int step = Math.Max(1, indices.Length / 12000);
        float area = 0;
        for (int i = 0; i + 2 < indices.Length; i += 3 * step)
        {
            var toB = Vector3.TransformNormal(places[indices[i + 1]] - places[indices[i]], toPart);
            var toC = Vector3.TransformNormal(places[indices[i + 2]] - places[indices[i]], toPart);
            area += Vector3.Cross(toB, toC).Length() * step;
        }
        // Twice the true area, which leaves the comparison in BroadestMesh unchanged.
        return area;
    }
}
