/*
 * Cuts a mark out of a part's own surface. Generate gathers the triangles with FacesOf, picks an
 * axis with BroadestSide, trims the triangles that face it to a square with Clip, and hands the
 * pieces to Build as a MeshEntry. The geometry is in the part's local space, and the square lies
 * in a frame of t2, t1 and axis. Generate's local functions share centre, polygon and spare, so
 * each call to Cut overwrites the polygon of the one before.
 */
using System.Runtime.InteropServices;

namespace Velmora.Look;

// A mark for a part that the damage file doesn't list: a square cut from its broadest side.
public static partial class Damage
{
    static readonly Vector3[] Sides = [Vector3.Up, Vector3.Down, Vector3.Right, Vector3.Left, Vector3.Forward, Vector3.Back];

    /// <summary>1 when a mark was made. The same part id always puts it in the same place.</summary>
    public static int Generate(string id, Node obj, Pick pick)
    {
        var faces = FacesOf(obj);
        if (faces.Count == 0)
            return 0;
        var axis = BroadestSide(faces);
        // A cross product with a parallel vector is zero, so an upright axis is crossed with Right
        // and the others with Up. The three come out as perpendicular unit vectors.
        Vector3 t1 = Vector3.Cross(axis, MathF.Abs(axis.Y) > 0.5f ? Vector3.Right : Vector3.Up), t2 = Vector3.Cross(t1, axis);
        var range = faces.Aggregate(Bounds.Empty, (box, face) => box.With(InFrame(face.A)).With(InFrame(face.B)).With(InFrame(face.C)));
        var extent = range.Size.XY;
        if (MathF.Min(extent.X, extent.Y) <= 0.000001f)
            return 0;

        // FNV-1a over the id's characters, with wrapping overflow. In .NET string.GetHashCode
        // differs between runs, so it could not keep a mark in its place.
        uint hash = id.Aggregate(2166136261, (sum, letter) => unchecked((sum ^ letter) * 16777619));
        // Two bytes of the hash shift the centre by at most 0.12 of the extent: 255 gives (1 -
        // 0.5) * 0.24.
        var centre = range.Centre.XY + extent * (new Vector2(hash & 255, hash >> 8 & 255) / 255 - new Vector2(0.5f)) * 0.24f;
        // A 1 by 1 side gets 0.9. A 4 by 1 side gets 1.15 and not 1.8, so the mark hardly
        // overhangs a narrow part.
        float size = MathF.Min(MathF.Sqrt(extent.X * extent.Y) * 0.9f, MathF.Min(extent.X, extent.Y) * 1.15f);
        // A picture scale above 1 needs a wider cut, since MeshOf draws the uvs in about their
        // middle: at 1.6 they run from -0.3 to 1.3 here, and from 0 to 1 there.
        float half = size * MathF.Max(1, pick.PictureScale) / 2, deepest = range.Max.Z - (range.Size.Z / 2 + half * 0.1f);
        var facing = faces.FindAll(face => Vector3.Dot(face.Normal, axis) >= 0.2f);
        var marked = facing.FindAll(face => Vector3.Dot(axis, face.Middle) >= deepest);
        List<Vector3> positions = [], normals = [], polygon = [], spare = [];

        // A mark must be seen. A board may lie deep under its tall pieces, and the middle of a coiled cord is empty.
        if (ShareOfCore(marked) < 0.45f * ShareOfCore(facing))
            marked = facing;
        if (marked.Count > 0 && ShareOfCore(marked) < 0.1f)
            centre = InFrame(marked.MinBy(face => Vector2.DistanceSquared(InFrame(face.Middle).XY, centre)).Middle).XY;

        List<Vector2> uvs = [];
        List<int> corners = [];
        foreach (var face in marked)
        {
            if (!Cut(face, half))
                continue;
            // MeshOf mirrors points and normals and swaps the last two corners of a triangle, so
            // all are given turned over here. The indices go in before the points because
            // positions.Count is the index of the first one.
            for (int j = 0; j < polygon.Count - 2; j++)
                corners.AddRange(positions.Count, positions.Count + j + 2, positions.Count + j + 1);
            foreach (var point in polygon)
            {
                positions.Add(Maths.Mirror(point));
                normals.Add(Maths.Mirror(face.Normal));
                uvs.Add((InFrame(point).XY - centre) / size + new Vector2(0.5f));
            }
        }

        string kind = pick.KindOr(DamageTex.KindForGame(pick.game));
        var entry = new MeshEntry(Flat(positions), Flat(normals), Flat(uvs), [.. corners]) { Decal = Decal.Of(kind) };
        return Build(entry, obj, kind, 0, Chance.Value * 6, pick with { kind = kind }) == null ? 0 : 1;

        // Leaves in polygon what lies within reach of centre; false when fewer than three corners
        // remain. Depth isn't clipped or flattened, so the mark follows the surface.
        bool Cut(Face face, float reach)
        {
            polygon.Clear();
            polygon.AddRange(face.A, face.B, face.C);
            Clip(polygon, spare, t2, centre.X - reach, keepAbove: true);
            Clip(polygon, spare, t2, centre.X + reach, keepAbove: false);
            Clip(polygon, spare, t1, centre.Y - reach, keepAbove: true);
            Clip(polygon, spare, t1, centre.Y + reach, keepAbove: false);
            return polygon.Count >= 3;
        }

        // How much of the picture's middle, where its motif is, these faces would show.
        float ShareOfCore(List<Face> some)
        {
            float reach = 0.25f * size, twiceArea = 0;
            // Where is lazy, so polygon holds this very face's cut inside the loop. A ToList would
            // leave the last cut for all.
            foreach (var face in some.Where(face => Cut(face, reach)))
            {
                for (int j = 2; j < polygon.Count; j++)
                    twiceArea += Vector3.Dot(axis, Vector3.Cross(polygon[j - 1] - polygon[0], polygon[j] - polygon[0]));
            }
            // Twice the area of a square with side 2 * reach, so full cover gives 1 and stacked
            // faces can give more.
            return twiceArea / (8 * reach * reach);
        }

        Vector3 InFrame(Vector3 point) => new(Vector3.Dot(t2, point), Vector3.Dot(t1, point), Vector3.Dot(axis, point));
        static float[] Flat<T>(List<T> vectors) where T : struct =>
            MemoryMarshal.Cast<T, float>(CollectionsMarshal.AsSpan(vectors)).ToArray();
    }

    /// <summary>Cuts a polygon by the plane where axis · p is <paramref name="at"/>.</summary>
    public static void Clip(List<Vector3> poly, List<Vector3> tmp, Vector3 axis, float at, bool keepAbove)
    {
        tmp.Clear();
        for (int i = 0; i < poly.Count; i++)
        {
            Vector3 p = poly[i], q = poly[(i + 1) % poly.Count];
            float fromP = Inside(p), fromQ = Inside(q);
            if (fromP >= 0)
                tmp.Add(p);
            // Distances of 3 and -1 put the new corner at 3/4 of the way. The signs differ here,
            // so the divisor can't be zero.
            if (fromP >= 0 != fromQ >= 0)
                tmp.Add(Maths.Lerp(p, q, fromP / (fromP - fromQ)));
        }
        poly.Clear();
        poly.AddRange(tmp);

        float Inside(Vector3 point) => (Vector3.Dot(axis, point) - at) * (keepAbove ? 1 : -1);
    }

    /// <summary>In the part's own space, without marks and dirt.</summary>
    static List<Face> FacesOf(Node part)
    {
        List<Face> faces = [];
        foreach (var renderer in LookUtil.RenderersUnder(part))
        {
            string name = renderer.Node.Name;
            bool isDirt = name.EndsWith("(dirt)", StringComparison.Ordinal) || name.Contains("(dirt ", StringComparison.Ordinal);
            if (renderer.Mesh is not { } mesh || IsMark(renderer.Node) || isDirt)
                continue;
            var toPart = renderer.Node.LocalToWorld * part.WorldToLocal;
            var points = Array.ConvertAll(mesh.Positions.ToArray(), point => Vector3.Transform(point, toPart));
            var indices = mesh.Indices;
            for (int i = 0; i + 2 < indices.Length; i += 3)
            {
                Vector3 a = points[indices[i]], b = points[indices[i + 1]], c = points[indices[i + 2]],
                    normal = Vector3.Cross(b - a, c - a);
                float twiceArea = normal.Length();
                // A sliver gets a zero normal instead of a division by almost zero, and so fails
                // every later test of direction.
                faces.Add(new Face(a, b, c, twiceArea > 1e-12f ? normal / twiceArea : Vector3.Zero, twiceArea / 2));
            }
        }
        return faces;
    }

    /// <summary>An earlier side wins unless a later one is clearly larger, so a plate is marked on top.</summary>
    static Vector3 BroadestSide(List<Face> faces)
    {
        // Starting below zero lets Up win even when no face has any area. If Up has 1.00, Down
        // must exceed 1.05 to replace it.
        var (best, most) = (Vector3.Up, -1f);
        foreach (var side in Sides)
        {
            if (faces.Sum(face => Vector3.Dot(face.Normal, side) > 0.6f ? face.Area : 0) is var area && area > 1.05f * most)
                (best, most) = (side, area);
        }
        return best;
    }

    readonly record struct Face(Vector3 A, Vector3 B, Vector3 C, Vector3 Normal, float Area)
    {
        public Vector3 Middle => (A + B + C) / 3;
    }
}
