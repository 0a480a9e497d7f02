namespace Velmora.Bench;

// What the eye finds on a coat: the brush paints what it covers on the screen, and flecks that it left there don't stay.
public sealed partial class PaintCoat
{
    /// <summary>The radius of what a look paints, in radii of the brush. With a larger one, it covers more than was looked at.</summary>
    const float DabShare = 0.34f;

    /// <summary>A place that shows and has no paint.</summary>
    /// <param name="Radius">In texels, what of the tile it stands for.</param>
    public readonly record struct BareSpot(int Tile, Vector2 Texel, float Radius, Vector3 At);

    RaySnapshot? solid;
    Matrix4x4 solidAt;
    int coverTurn;

    /// <summary>What hides the paint from the eye, as it stands now.</summary>
    RaySnapshot Solid()
    {
        if (solid != null && solidAt == root.LocalToWorld)
            return solid;
        solidAt = root.LocalToWorld;
        return solid = Rays.Snapshot(Solids(), forWorker: false);
    }

    /// <summary>
    /// Paints what the brush covers on the screen, edge to edge, though its tip may be on a dial, a cord or another side than what shows beside it.
    /// </summary>
    /// <param name="distance">From the eye to what the tip touches.</param>
    /// <returns>Whether it gave anything another colour.</returns>
    public bool Cover(Ray ray, float distance, Vector3 right, Vector3 up)
    {
        // How far behind its tip the brush paints what is bare, and what has a colour already, in halves of its head's width. With larger ones, it
        // would reach more of what shows beyond the edge that it goes along.
        const float Deep = 3, DeepOnPaint = 1;
        // What looks to the eye by no more than this is left alone. With a larger one, rims and slopes stay bare.
        const float Faces = 0.25f;
        // With more of them, a stamp leaves fewer gaps and takes longer. Each stamp's lie between those of the last.
        const int Looks = 9;
        if (!Live || part == null)
            return false;
        float half = HeadHalfWorld > 0 ? HeadHalfWorld
            : HeadHalf * Reach(SideOf(Vector3.TransformNormal(-ray.Direction, ToRoot))) * Vector3.TransformNormal(Vector3.UnitX, FromRoot).Length();
        // Its dabs end where the brush does.
        float within = half * (1 - DabShare / HeadHalf);
        var (tip, looks, painted) = (ray.At(distance), Solid(), false);
        coverTurn++;
        for (int i = 0; i < Looks; i++)
        {
            var (sin, cos) = MathF.SinCos(2.4f * i + 0.7f * coverTurn);
            var aside = within * MathF.Sqrt((i + 0.5f) / Looks) * (cos * right + sin * up);
            var look = new Ray(ray.Origin, (tip + aside - ray.Origin).Normalised);
            if (looks.Nearest(look, out var hit, distance + Deep * half) && MathF.Abs(Vector3.Dot(hit.Normal, look.Direction)) > Faces
                && PlaceOf(hit, look) is var (tile, uv, height)
                && (hit.Distance < distance + DeepOnPaint * half || TexelAt(tile, uv).W <= Painted))
                painted |= Touch(tile, uv, height);
        }
        return painted;
    }

    /// <summary>What is bare on the stage within a frame, patch by patch.</summary>
    public List<List<BareSpot>> BareInSight(Func<Vector2, Ray> rayAt, Rect frame, float step)
    {
        var (columns, rows) = ((int)(frame.Width / step) + 1, (int)(frame.Height / step) + 1);
        var (spots, looks) = (new BareSpot?[columns * rows], Solid());
        Parallel.For(0, rows, row =>
        {
            for (int column = 0; column < columns; column++)
            {
                var at = frame.Min + step * new Vector2(column, row);
                var look = rayAt(at);
                if (!looks.Nearest(look, out var hit, RayLength) || PlaceOf(hit, look) is not var (tile, uv, _) || TexelAt(tile, uv).W > Painted)
                    continue;
                float apart = Vector3.Distance(look.At(hit.Distance), rayAt(at + new Vector2(step, 0)).At(hit.Distance));
                float texels = T * invS[AxisOf(tile % SIDES.Length)] * Vector3.TransformNormal(new Vector3(apart, 0, 0), ToRoot).Length();
                spots[row * columns + column] = new BareSpot(tile, InPicture(tile, uv), texels, Vector3.Transform(hit.Point, ToRoot));
            }
        });

        List<List<BareSpot>> patches = [];
        var open = new Stack<int>();
        for (int first = 0; first < spots.Length; first++)
        {
            if (spots[first] == null)
                continue;
            List<BareSpot> patch = [];
            Take(first);
            while (open.TryPop(out int cell))
            {
                for (int i = 0; i < 9; i++)
                {
                    var (column, row) = (cell % columns + i % 3 - 1, cell / columns + i / 3 - 1);
                    if (column >= 0 && column < columns && row >= 0 && row < rows)
                        Take(row * columns + column);
                }
            }
            patches.Add(patch);

            void Take(int cell)
            {
                if (spots[cell] is not { } spot)
                    return;
                patch.Add(spot);
                spots[cell] = null;
                open.Push(cell);
            }
        }
        return patches;
    }

    /// <summary>The paint that lies nearest closes over these places, which lie together.</summary>
    public void Close(List<BareSpot> spots)
    {
        const float Seconds = 0.25f;
        if (!Live)
            return;
        int paint = PaintNear(spots[0].At);
        foreach (var (tile, texel, radius, _) in spots)
        {
            MarkWithin(Footprint.Anywhere, tile, (texel - TileCorner(tile)) / T, radius, closedWith: paint);
            growing.Add(new Blot(tile, texel, MathF.Max(radius, 2), Colour.Hex(colors[paint]), clock, Seconds));
        }
    }

    int PaintNear(Vector3 at)
    {
        var (paint, nearest) = (pen, float.PositiveInfinity);
        foreach (ref readonly var sample in samples.AsSpan())
        {
            if (!IsBare(sample) && Vector3.DistanceSquared(sample.at, at) is var away && away < nearest)
                (paint, nearest) = (sample.c, away);
        }
        return paint;
    }

    /// <summary>The tile that a painted surface shows where a ray meets it, and the place there; none on what takes no paint.</summary>
    (int tile, Vector2 uv, float height)? PlaceOf(in RayHit hit, Ray ray)
    {
        if (!Mine(hit.Collider.Node.Get<MeshRenderer>()))
            return null;
        var (toRoot, outward) = (ToRoot, Vector3.Dot(hit.Normal, ray.Direction) > 0 ? -hit.Normal : hit.Normal);
        var at = Vector3.Transform(hit.Point, toRoot);
        int side = SideOf(Vector3.TransformNormal(outward, toRoot));
        return sideOnly >= 0 && side != sideOnly ? null : (TileOf(side, at), TileUV(side, at), HeightOn(side, at));
    }

    /// <summary>Paints one place, unless that has the pen's colour.</summary>
    bool Touch(int tile, Vector2 uv, float height)
    {
        // So much of a dab's radius counts as painted. With a larger one, so would places in its soft rim that still look bare.
        const float Sure = 0.8f;
        // What differs less from the pen's colour has it already. With a larger one, similar colours stay beside each other.
        const float Alike = 0.01f;
        var (texel, own) = (TexelAt(tile, uv), PenColour.Rgba);
        if (texel.W > Painted && Vector4.DistanceSquared(texel, texel.W * own) < Alike)
            return false;
        float radius = DabShare * R(tile % SIDES.Length);
        var under = Dab(tile, uv, height, radius);
        MarkWithin(under, tile, uv, Sure * radius);
        return true;
    }

    /// <summary>Gives the samples round a place a paint.</summary>
    /// <param name="closedWith">A paint that only bare samples take; otherwise the brush passes.</param>
    void MarkWithin(Footprint under, int tile, Vector2 uv, float texels, int? closedWith = null)
    {
        float within = texels / T;
        foreach (ref var sample in samples.AsSpan())
        {
            if ((closedWith == null ? sample.c != pen : IsBare(sample)) && sample.tile == tile
                && Vector2.DistanceSquared(sample.uv, uv) <= within * within && Takes(under, tile, sample.uv))
                Mark(ref sample, closedWith);
        }
    }
}
