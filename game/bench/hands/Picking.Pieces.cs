namespace Velmora.Bench;

// A part may carry pieces that look as if they came off by themselves: the boat on a stand, the wheel of a cart.
public sealed partial class Picking
{
    /// <summary>A piece is small when its longest side is at most this share of its part's.</summary>
    const float SmallPiece = 0.5f;

    /// <summary>For each mesh that was asked about, the piece to which each of its corners belongs, by its first corner.</summary>
    readonly Dictionary<Mesh, int[]> pieces = [];

    /// <summary>The small piece of a part under a stage point; none where the part itself is touched.</summary>
    public (MeshCollider mesh, int piece)? PieceAt(Part part, Vector2 at)
    {
        if (FirstHit(at.X, at.Y, touched => touched == part) is not { Collider.Mesh: { } mesh } hit)
            return null;
        if (!pieces.TryGetValue(mesh, out int[]? pieceOf))
            pieces[mesh] = pieceOf = PiecesOf(mesh);
        int piece = pieceOf[mesh.Indices[3 * hit.Triangle]];

        var box = Bounds.Empty;
        for (int corner = 0; corner < pieceOf.Length; corner++)
        {
            if (pieceOf[corner] == piece)
                box = box.With(hit.Node.PointToWorld(mesh.Positions[corner]));
        }
        return box.Size.Largest <= SmallPiece * Level.WorldBounds(part).Size.Largest ? (hit.Collider, piece) : null;
    }

    /// <summary>Corners hang together where they share a triangle or a place: an edge between two materials has its corners twice.</summary>
    static int[] PiecesOf(Mesh mesh)
    {
        var positions = mesh.Positions;
        var indices = mesh.Indices;
        int[] parent = [.. Enumerable.Range(0, positions.Length)];
        var byPlace = new Dictionary<Vector3, int>();
        for (int corner = 0; corner < positions.Length; corner++)
        {
            if (!byPlace.TryAdd(positions[corner], corner))
                Join(corner, byPlace[positions[corner]]);
        }
        for (int i = 0; i < indices.Length; i += 3)
        {
            Join(indices[i], indices[i + 1]);
            Join(indices[i], indices[i + 2]);
        }
        for (int corner = 0; corner < parent.Length; corner++)
            parent[corner] = Root(corner);
        return parent;

        int Root(int corner)
        {
            while (parent[corner] != corner)
                corner = parent[corner] = parent[parent[corner]];
            return corner;
        }

        void Join(int a, int b) => parent[Root(a)] = Root(b);
    }
}
