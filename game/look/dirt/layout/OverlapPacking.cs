/*
 * Finds cells of the dirt's layout in which separate pieces cover the same samples, and rewrites
 * the UVs there so that each piece has its own place. PackOverlaps runs the steps in a fixed
 * order: gather the faces, join them into pieces, test all cells, then pack those that failed. An
 * index into faces names a face throughout, and Find turns it into its piece. The list of faces is
 * not cleared, so an instance serves for one run.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Velmora.Look;

/// <summary>
/// Faces that lie behind one another fall on the same texels of a cell, and would share their dirt. Where that happens, the cell's
/// pieces (faces joined by edges) are laid side by side, all at one scale. It rewrites the surfaces' UVs.
/// </summary>
sealed class OverlapPacking(Dirt dirt)
{
    const int Samples = 96;
    const float Gap = 3;

    readonly DirtCells cells = dirt.Cells;
    readonly Vector3 size = dirt.Layout.atlasSize;
    readonly List<(DirtSurface Surface, int Face, int Cell)> faces = [];
    /// <summary>
    /// A forest over the indices of faces: a root is its own parent, and its index is the piece's
    /// id. Find needs JoinPieces to have filled it.
    /// </summary>
    int[] parent = [];

    /// <summary>Returns a bit for each cell that was packed.</summary>
    public int PackOverlaps()
    {
        var watch = Stopwatch.StartNew();
        GatherFaces();
        if (faces.Count == 0)
            return 0;
        JoinPieces();
        int[] packed = OverlappedCells();
        if (packed.Length == 0)
        {
            dirt.Say($"no piece of the dirt's layout lies over another ({watch.ElapsedMilliseconds} ms)");
            return 0;
        }

        // Pack rewrites UVs as it counts, so the sum must run just once, after all cells have been
        // tested.
        int pieces = packed.Sum(Pack);
        string which = string.Join(',', packed);
        dirt.Say($"pieces lying over each other laid side by side in cell(s) {which}: {pieces} pieces ({watch.ElapsedMilliseconds} ms)");
        // The cells are distinct, so adding their bits equals or-ing them: cells 0 and 2 give 5.
        return packed.Sum(cell => 1 << cell);
    }

    void GatherFaces()
    {
        foreach (var surface in dirt.Layout.Surfaces)
        {
            for (int face = 0; face < surface.FaceCount; face++)
            {
                var (a, b, c) = surface.UvsOf(face);
                // Dead faces stay out and keep their UVs. The mean of the corners picks the cell,
                // as it lies within the face while a corner may sit on a border.
                if (!TexelMath.IsDead(a))
                    faces.Add((surface, face, cells.CellAt(TexelMath.Flipped((a + b + c) / 3))));
            }
        }
    }

    void JoinPieces()
    {
        parent = [.. Enumerable.Range(0, faces.Count)];
        // Corners that round to the same step count as one point, so vertices split at a seam
        // still join; the floor avoids dividing by zero.
        float quantum = MathF.Max(size.Length() * 0.0001f, 0.000001f);
        var edges = new Dictionary<(long, long, int), int>(faces.Count * 2);
        for (int i = 0; i < faces.Count; i++)
        {
            var (a, b, c) = faces[i].Surface.Corners(faces[i].Face);
            var (keyA, keyB, keyC) = (VKey(a), VKey(b), VKey(c));
            Join(i, keyA, keyB);
            Join(i, keyB, keyC);
            Join(i, keyC, keyA);
        }

        // Each coordinate has bits of its own: mixed by multiplying, the mirrored corners of a symmetrical part get the same key.
        long VKey(Vector3 place)
        {
            // The shift of 32768 steps keeps coordinates below the middle positive; a negative one
            // would spill its sign into the other fields of 21 bits.
            var steps = Vector3.Round((place - dirt.Layout.Middle) / quantum) + new Vector3(1 << 15);
            return (long)steps.X << 42 | (long)steps.Y << 21 | (long)steps.Z;
        }

        void Join(int face, long from, long to)
        {
            // Sorted ends let neighbours that run along the edge in opposite directions meet, and
            // the cell in the key keeps pieces from reaching across cells.
            var edge = (Math.Min(from, to), Math.Max(from, to), faces[face].Cell);
            ref int first = ref CollectionsMarshal.GetValueRefOrAddDefault(edges, edge, out bool known);
            // The flag is needed because the default of 0 is also a valid face.
            if (known)
                parent[Find(face)] = Find(first);
            else
                first = face;
        }
    }

    int Find(int face)
    {
        // Each step also hooks the face to its grandparent, which shortens later walks.
        while (parent[face] != face)
            face = parent[face] = parent[parent[face]];
        return face;
    }

    int[] OverlappedCells()
    {
        int[] firstPiece = new int[DirtCells.Count * Samples * Samples];
        int[] covered = new int[DirtCells.Count], overlapped = new int[DirtCells.Count];
        for (int i = 0; i < faces.Count; i++)
        {
            // One is added because 0 in firstPiece marks an untouched sample.
            int cell = faces[i].Cell, piece = Find(i) + 1;
            foreach (var (x, y, _) in new TriangleCover(Unit(i, 0) * Samples, Unit(i, 1) * Samples, Unit(i, 2) * Samples, side: Samples))
            {
                ref int first = ref firstPiece[(cell * Samples + y) * Samples + x];
                covered[cell]++;
                if (first == 0)
                    first = piece;
                else if (first != piece)
                    overlapped[cell]++;
            }
        }
        // With 2000 hits in a cell, more than 10 must fall on another piece's samples; an empty
        // cell never passes.
        return [.. DirtCells.All.Where(cell => overlapped[cell] > 0.005f * covered[cell])];
    }

    Vector2 Unit(int face, int corner) => cells.UnitOf(faces[face].Cell, TexelMath.Flipped(Uv(face, corner)));

    /// <summary>
    /// Skips Indices, so it agrees with DirtSurface.UvsOf only where each face owns three vertices
    /// in a row. Shared ones would also be moved twice by Pack.
    /// </summary>
    ref Vector2 Uv(int face, int corner) => ref faces[face].Surface.Uvs[3 * faces[face].Face + corner];

    int Pack(int cell)
    {
        var span = DirtCells.SpanOf(cell, size);
        var members = Enumerable.Range(0, faces.Count).Where(face => faces[face].Cell == cell).ToList();
        var boxes = new Dictionary<int, Rect>();
        foreach (int face in members)
        {
            for (int corner = 0; corner < 3; corner++)
            {
                var point = new Rect(Unit(face, corner) * span, default);
                boxes[Find(face)] = boxes.TryGetValue(Find(face), out var box) ? box.With(point) : point;
            }
        }

        var area = cells.CellPx(cell);
        var room = area.Size * DirtCells.Inner;
        // The minimum keeps a piece that is flat in one direction from dividing by zero below.
        var pieces = boxes.Select(box => (Piece: box.Key, Size: Vector2.Max(box.Value.Size, new Vector2(0.000001f))))
            .OrderByDescending(piece => piece.Size.Y).ToList();
        // At tooLarge some piece would fill the room with nothing left for its gap. The search
        // halves the range and raises scale only to values that fitted.
        float scale = 0, tooLarge = pieces.Min(piece => MathF.Min(room.X / piece.Size.X, room.Y / piece.Size.Y));
        for (int step = 0; step < 28; step++)
        {
            float between = (scale + tooLarge) / 2;
            (Fits(pieces, room, between, null) ? ref scale : ref tooLarge) = between;
        }
        var slots = new Dictionary<int, Vector2>();
        Fits(pieces, room, scale, slots);

        // Each slot includes a whole gap; half of it goes before the piece, so neighbours lie 3
        // apart and 1.5 from the room's border.
        var start = area.Min + area.Size * DirtCells.Margin + new Vector2(Gap / 2);
        foreach (int face in members)
        {
            for (int corner = 0; corner < 3 && slots.TryGetValue(Find(face), out var slot); corner++)
                Uv(face, corner) =
                    TexelMath.Flipped((start + slot + scale * (Unit(face, corner) * span - boxes[Find(face)].Min)) / cells.S);
        }
        return pieces.Count;
    }

    // On shelves, the tallest first.
    static bool Fits(List<(int Piece, Vector2 Size)> pieces, Vector2 room, float scale, Dictionary<int, Vector2>? slots)
    {
        Vector2 cursor = default;
        float shelf = 0;
        foreach (var (piece, size) in pieces)
        {
            var needs = size * scale + new Vector2(Gap);
            // In a room of 100 x 100, pieces of 60 x 40 and 50 x 30 need 63 x 43 and 53 x 33; 116
            // is too wide, so the second starts a shelf at 43 and ends at 76.
            if (cursor.X + needs.X > room.X)
                (cursor, shelf) = (new Vector2(0, cursor.Y + shelf), 0);
            if (needs.X > room.X || cursor.Y + needs.Y > room.Y)
                return false;
            slots?.Add(piece, cursor);
            cursor.X += needs.X;
            shelf = MathF.Max(shelf, needs.Y);
        }
        return true;
    }
}
