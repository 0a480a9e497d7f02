/*
 * Gathers geometry by look: each Add goes through Of, which finds or opens the part for a
 * material's Key, and ToShape makes one mesh of the parts.
 */
namespace Velmora.Device;

partial class KitMesh
{
    /// <summary>A shape in the making: the triangles of each look, in the order in which the looks came.</summary>
    public sealed class Build
    {
        public readonly List<(KitMat Mat, KitGeo Geo)> parts = [];

        public int Tris => parts.Sum(part => part.Geo.Tris);

        /// <summary>All triangles that look like this.</summary>
        public KitGeo Of(KitMat m)
        {
            string key = m.Key;
            foreach (var (mat, geo) in parts)
                if (mat.Key == key)
                    return geo;
            var added = new KitGeo();
            // The first material with a key stands for later equal ones.
            parts.Add((m, added));
            return added;
        }

        public void Add(KitGeo g, KitMat m) => Add(g, m, Matrix4x4.Identity);

        public void Add(KitGeo g, KitMat m, Matrix4x4 at) => Of(m).Append(g, at);

        public void Add(Build other, Matrix4x4 at)
        {
            foreach (var (mat, geo) in other.parts)
                Add(geo, mat, at);
        }

        public KitShape ToShape(string name)
        {
            // Of can leave a part empty. Mesh and materials both come from this filtered list, so
            // geometry i keeps material i.
            var full = parts.FindAll(part => part.Geo.Tris > 0);
            return new()
            {
                mesh = KitGeo.ToMesh(full.ConvertAll(part => part.Geo), name),
                mats = full.ConvertAll(part => part.Mat),
            };
        }
    }
}
