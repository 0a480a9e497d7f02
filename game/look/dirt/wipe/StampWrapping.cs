/*
 * Repeats a stamp in other cells that the same touch reaches. WrapStamps notes the stamp itself,
 * stamps again at the touch's place in the other cells, and then wipes nearby packed pieces texel
 * by texel, by their distance on the part. The list of stamped pieces links these steps: what a
 * flat stamp has covered is left out of the last one.
 */
using System.Diagnostics;

namespace Velmora.Look;

/// <summary>Carries a flat stamp round the part's edges: into every cell but the opposite one, and to every piece near the touch.</summary>
sealed class StampWrapping(Dirt dirt)
{
    readonly List<(int Piece, Vector2 Centre)> stampedPieces = new(DirtCells.Count);
    LayerPieces? pieces;

    ToolReach Reach => dirt.Reach;

    public void Prepare()
    {
        // The pieces are kept on the position map, so they are read once for all who share it.
        // Without packed cells the field stays null, and the step across pieces is skipped.
        if (dirt.Layout.packedCells != 0 && dirt.Positions is { } positions)
            pieces ??= positions.Pieces ??= new LayerPieces(dirt, positions);
    }

    /// <summary>After the stamp itself was made, and while its reach holds.</summary>
    public void WrapStamps(in RoundStamp stamp)
    {
        if (!Reach.reachOn || !dirt.atlas)
            return;
        long start = Stopwatch.GetTimestamp();
        // Has to come before the first Note, which records nothing while the pieces are unread.
        Prepare();
        int hit = dirt.Cells.CellAt(stamp.Centre / dirt.S);
        stampedPieces.Clear();
        Note(stamp.Centre);
        for (int cell = 0; cell < DirtCells.Count; cell++)
        {
            // Opposite cells differ only in the lowest bit: for hit 4, cell 5 is left out.
            if (cell != hit && cell != (hit ^ 1) && dirt.Layout.Has(cell) && CentreIn(cell) is { } centre)
                Repeat(cell, stamp with { Centre = centre });
        }
        if (pieces != null)
            CrossPieces(pieces, hit, stamp);
        Dirt.WrapMs += Dirt.MsSince(start);
    }

    void Note(Vector2 centre)
    {
        if (pieces?.PieceAt(centre) is >= 0 and int piece)
            stampedPieces.Add((piece, centre));
    }

    Vector2? CentreIn(int cell)
    {
        if (dirt.Layout.IsPacked(cell))
            return pieces!.PackedPx(Reach.reachC, cell, 1.5f * Reach.reachR);
        // A touch beyond the cell's square is clamped to its border, so that the stamp's rim can
        // still reach in.
        return dirt.Cells.PlaceIn(cell, Vector2.Clamp(dirt.Layout.UnitIn(cell, Reach.reachC, Reach.reachC), default, Vector2.One)) * dirt.S;
    }

    bool IsHidden(int cell) => Reach.LooksAway(cell) && !Reach.BackTouchNow;

    void Repeat(int cell, in RoundStamp stamp)
    {
        Note(stamp.Centre);
        var rect = dirt.Cells.CellPx(cell);
        dirt.layer.Save();
        // Keeps the rim off neighbouring cells on the layer, until Restore.
        dirt.layer.ClipRect(rect.X, rect.Y, rect.Width, rect.Height);
        dirt.layer.op = Comp.DestinationOut;
        Reach.wrapFacing = IsHidden(cell) || dirt.OnBothFaces && Reach.FrontTouchNow;
        dirt.Wiping.StampOut(stamp);
        Reach.wrapFacing = false;
        dirt.layer.Restore();
    }

    void CrossPieces(LayerPieces pieces, int hit, in RoundStamp stamp)
    {
        var positions = dirt.Positions!;
        var touch = Reach.reachC;
        float spacing = pieces.TexelSpacingAt(touch, hit, Reach.reachR);
        // The stamp's radius carried onto the part: 12 texels of 0.01 give 0.12, but no more than
        // the reach. Where the spacing can't be told, the reach itself serves.
        float radius = spacing > 0 ? MathF.Min(Reach.reachR, spacing * stamp.Radius) : Reach.reachR;
        bool leans = Reach.HasView && dirt.OnBothFaces && !Dirt.OldBack;
        var changed = new ChangedTexels();
        var texels = dirt.Texels;
        for (int piece = 0; piece < pieces.All.Count && radius > 0; piece++)
        {
            var (cell, members, box) = pieces.All[piece];
            if (cell == (hit ^ 1) || Vector3.Distance(box.ClosestPoint(touch), touch) > radius)
                continue;
            var direct = StampedAt(piece);
            bool isHidden = IsHidden(cell);
            foreach (int texel in members)
            {
                // Texels under this piece's flat stamp have had their share, and would otherwise
                // be wiped twice.
                if (texels[texel].W <= 0 || direct is { } centre && Vector2.Distance(pieces.CentreOf(texel), centre) <= stamp.Radius)
                    continue;
                float taken = stamp.Profile(MathF.Sqrt(positions.NearestSq(texel, touch)) / radius);
                if (taken > 0 && (isHidden || leans))
                    taken *= Reach.FacingAt(texel, isHidden ? default : positions.posMap[texel] - touch);
                if (taken <= 0)
                    continue;
                texels[texel] *= 1 - TexelMath.Taken(texels[texel].W, MathF.Min(taken * Reach.ReachK(texel), 1), dirt.LeastLeft);
                changed.Add(texel % dirt.S, texel / dirt.S);
            }
        }
        changed.MarkOn(dirt.layer);
    }

    Vector2? StampedAt(int piece)
    {
        foreach (var stamped in stampedPieces)
        {
            if (stamped.Piece == piece)
                return stamped.Centre;
        }
        return null;
    }
}
