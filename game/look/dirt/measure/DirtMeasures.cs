namespace Velmora.Look;

/// <summary>
/// How much dirt is left, on which side and where. All of it is read from a coarse grid over the layer, whose texels hold levels from
/// 0 to 255 and count by the area that they cover on the part. Asking allocates nothing.
/// </summary>
sealed class DirtMeasures
{
    public const int Count = Dirt.M * Dirt.M;

    /// <summary>A side with less than this left is clean.</summary>
    const float SideDone = 0.06f;

    /// <summary>A side with less than this share of the part's dirt counts the less.</summary>
    const float BroadSide = 0.15f;

    /// <summary>The texels of the grid that count.</summary>
    public bool[] mask = new bool[Count];

    public List<int>[] cellTexels = [.. DirtCells.All.Select(_ => new List<int>())];

    /// <summary>Each texel's weight; none means 1.</summary>
    public float[]? measW;

    /// <summary>For each of the fourteen views, the texels that it reaches; set by the reach check.</summary>
    public int[][]? views;

    /// <summary>For each texel, how openly it lies, from 0 to 1: of the views that it faces, the share that shows it. Set by the reach
    /// check.</summary>
    public float[]? sight;

    readonly Dirt dirt;
    readonly float[] alphaBuf = new float[Count], sideStart = [1, 1, 1, 1, 1, 1], sideShare = [1, 1, 1, 1, 1, 1];
    readonly List<(int side, float left)> sidesLeft = new(DirtCells.Count);
    int alphaAt = -1;
    float initial = 1;

    public DirtMeasures(Dirt dirt) => (this.dirt, Zones, Rests) = (dirt, new DirtZones(dirt, this), new DirtRests(dirt, this));

    public DirtZones Zones { get; }
    public DirtRests Rests { get; }

    public static int[] Listed(bool[] flags) => [.. Enumerable.Range(0, flags.Length).Where(texel => flags[texel])];

    public static bool[] Flagged(IEnumerable<int> texels)
    {
        bool[] flags = new bool[Count];
        foreach (int texel in texels)
            flags[texel] = true;
        return flags;
    }

    /// <summary>The texels that the layout covers; all, where it covers hardly any.</summary>
    public static bool[] Reachable(List<DirtSurface> surfaces)
    {
        var canvas = new Canvas2D(Dirt.M, Dirt.M);
        canvas.Fill(Colour.White);
        canvas.BeginPath();
        foreach (var surface in surfaces.Where(surface => surface.HasUvs))
        {
            for (int face = 0; face < surface.FaceCount; face += Math.Max(1, surface.Indices.Length / 9000))
            {
                var (a, b, c) = surface.UvsOf(face);
                canvas.MoveTo(a.X * Dirt.M, (1 - a.Y) * Dirt.M);
                canvas.LineTo(b.X * Dirt.M, (1 - b.Y) * Dirt.M);
                canvas.LineTo(c.X * Dirt.M, (1 - c.Y) * Dirt.M);
                canvas.ClosePath();
            }
        }
        canvas.FillPath();
        bool[] covered = Array.ConvertAll(canvas.img.Pixels.ToArray(), pixel => pixel.W > 200 / 255f);
        return covered.Count(true) < 80 ? Flagged(Enumerable.Range(0, Count)) : covered;
    }

    public int CellOf(int texel) => (dirt.Cells with { S = Dirt.M }).CellOfTexel(texel);

    public void Cells()
    {
        int[] counted = Listed(mask);
        cellTexels = [.. DirtCells.All.Select(cell => counted.Where(texel => CellOf(texel) == cell).ToList())];
    }

    public float W(int texel) => measW?[texel] ?? 1;

    /// <summary>The grid, made again when the dirt has changed.</summary>
    public float[] Alpha()
    {
        if (alphaAt == dirt.version)
            return alphaBuf;
        alphaAt = dirt.version;
        if (dirt.Positions is { } positions && !dirt.OldDustMeasure)
        {
            for (int texel = 0; texel < Count; texel++)
                alphaBuf[texel] = Rests.IsForgiven(texel) ? 0 : Colour.ToByte(MeanAlpha(texel, positions));
            return alphaBuf;
        }
        var probe = Probe ??= new Canvas2D(Dirt.M, Dirt.M);
        probe.img.Clear();
        probe.DrawImage(dirt.layer.img, 0, 0, Dirt.M, Dirt.M);
        for (int texel = 0; texel < Count; texel++)
            alphaBuf[texel] = Colour.ToByte(probe.Px[4 * texel + 3]);
        return alphaBuf;
    }

    /// <summary>The grid is to be made again, though no dirt has changed.</summary>
    public void Forget() => alphaAt = -1;

    public float MeasureRaw()
    {
        float[] alpha = Alpha();
        float sum = 0;
        for (int texel = 0; texel < Count; texel++)
            sum += mask[texel] ? alpha[texel] * W(texel) : 0;
        return sum;
    }

    /// <summary>What is there now is all of it.</summary>
    public void SetBaseline()
    {
        initial = MathF.Max(1, MeasureRaw());
        foreach (int cell in DirtCells.All)
        {
            bool isDirty = dirt.sides?.Contains(cell) == true;
            sideStart[cell] = isDirty ? MathF.Max(0.001f, SideAmount(cell)) : 1;
            sideShare[cell] = isDirty && !dirt.OldDustMeasure ? Raw(cellTexels[cell]) / initial : 1;
        }
    }

    /// <summary>The mean level of a cell, 0 to 1.</summary>
    public float SideAmount(int cell)
    {
        float[] alpha = Alpha();
        float sum = 0, weight = 0;
        foreach (int texel in cellTexels[cell])
            (sum, weight) = (sum + alpha[texel] * W(texel), weight + W(texel));
        return weight > 0 ? sum / (255 * weight) : 0;
    }

    public bool Counted(int side) => !dirt.skipBare || sideStart[side] > 0.002f;
    public float Amount() => ShareOf(MeasureRaw());

    /// <summary>Of the dirt that there was.</summary>
    public float ShareOf(float raw) => raw / initial;

    public float WorstLeft()
    {
        float worst = dirt.sides == null ? Amount() : 0;
        foreach (var (side, left) in SidesLeft())
            worst = MathF.Max(worst, left * MathF.Min(1, sideShare[side] / BroadSide));
        return worst;
    }

    public float MeanLeft()
    {
        if (dirt.sides is not { Length: > 0 } sides)
            return Amount();
        float all = 0, counted = 0, count = 0;
        foreach (var (side, left) in SidesLeft())
        {
            all += left;
            if (Counted(side))
                (counted, count) = (counted + left, count + 1);
        }
        return count > 0 ? counted / count : all / sides.Length;
    }

    public float Cleanness()
    {
        if (dirt.sides is not { Length: > 0 } sides)
            return Of(Amount());
        float sum = 0;
        foreach (var (_, left) in SidesLeft())
            sum += Of(left);
        return sum / sides.Length;

        static float Of(float left) => Maths.Clamp01((1 - left) / (1 - SideDone));
    }

    public (int, int) SideProgress()
    {
        if (dirt.sides is not { } sides)
            return (Amount() < 0.05f ? 1 : 0, 1);
        int done = 0;
        foreach (var (_, left) in SidesLeft())
            done += left < SideDone ? 1 : 0;
        return (done, sides.Length);
    }

    public ListView<(int side, float left)> SidesLeft()
    {
        sidesLeft.Clear();
        foreach (int side in dirt.sides ?? [])
            sidesLeft.Add((side, LeftOn(side)));
        return new(sidesLeft);
    }

    public bool OnDirtySide(Vector2 uv) =>
        dirt.sides is not { } sides || dirt.Cells.CellAt(TexelMath.PlaceOf(uv)) is var cell && sides.Contains(cell) && LeftOn(cell) >= 0.1f;

    public (float, float) LeftToward(Vector3 way)
    {
        float toward = 0, most = 0, nearest = float.MinValue;
        for (int view = 0; view < views?.Length; view++)
        {
            float seen = SeenFrom(view), agrees = Vector3.Dot(DirtView.Views[view].Way, way);
            most = MathF.Max(most, seen);
            if (agrees > nearest)
                (toward, nearest) = (seen, agrees);
        }
        return (toward, most);
    }

    public float ShownToward(Vector3 way)
    {
        if (views == null)
            return Amount();
        int nearest = 0;
        for (int view = 1; view < views.Length; view++)
            nearest = Vector3.Dot(DirtView.Views[view].Way, way) > Vector3.Dot(DirtView.Views[nearest].Way, way) ? view : nearest;
        return ShareOf(Zones.ShownFrom(views[nearest], way));
    }

    public Vector3? WayToWorst(Vector3 towardsEye)
    {
        if (views == null || Zones.Worst() is not (> 0 and var worst))
            return DirtySide();
        var zones = Zones.WorseThan(0.8f * worst).ToList();
        float[] seen = [.. views.Zip(DirtView.Views, (texels, view) => SeenFrom(texels, view.Way))];
        int present = Enumerable.Range(0, views.Length).MaxBy(view => Vector3.Dot(DirtView.Views[view].Way, towardsEye));
        float most = seen.Max();
        return most <= 0 || SeenFrom(views[present], towardsEye) >= 0.6f * most ? null : DirtView.Views[Array.IndexOf(seen, most)].Way;

        float SeenFrom(int[] texels, Vector3 way) => zones.Sum(zone => Zones.Seen(zone, texels, way));
    }

    public Vector3? DirtySide()
    {
        // The last of it may lie behind a claw or a knob, where that view doesn't show it.
        const float Hidden = 0.002f;
        if (dirt.viewDir is { } given)
            return dirt.clean ? null : views == null || ShownToward(given) > Hidden ? given : DirtiestView() ?? given;
        if (dirt.sides?.Contains(dirt.faceCell) == true)
        {
            if (LeftOn(dirt.faceCell) > SideDone)
                return DirtCells.CellWay3[dirt.faceCell];
            if (dirt.sides.Length == 1)
                return views != null && Rests.HasSmears ? DirtiestView() : null;
        }
        return views != null ? DirtiestView() : dirt.sides != null ? DirtiestCell() : DirtiestNormal();
    }

    Canvas2D? Probe { get; set; }

    float LeftOn(int side) => SideAmount(side) / sideStart[side];

    float Raw(List<int> texels)
    {
        float[] alpha = Alpha();
        float sum = 0;
        foreach (int texel in texels)
            sum += alpha[texel] * W(texel);
        return sum;
    }

    // The padding counts only where the texel holds nothing else.
    float MeanAlpha(int texel, PositionMap positions)
    {
        int size = dirt.S, block = size / Dirt.M, corner = texel % Dirt.M * block + texel / Dirt.M * block * size;
        float[] px = dirt.layer.Px;
        float all = 0, placed = 0, count = 0, unseen = dirt.Film / 2;
        for (int row = corner; row < corner + block * size; row += size)
        {
            for (int at = row; at < row + block; at++)
            {
                float alpha = px[4 * at + 3] is var there && there > unseen ? there : 0;
                all += alpha;
                if (positions.IsPlaced(at))
                    (placed, count) = (placed + alpha, count + 1);
            }
        }
        return count > 0 ? placed / count : all / (block * block);
    }

    // By area: a plate's rim has a cell as large as its face, and would else pass for its dirtiest side.
    float SeenFrom(int view)
    {
        float[] alpha = Alpha();
        float sum = 0;
        foreach (int texel in views![view])
            sum += mask[texel] ? alpha[texel] * W(texel) : 0;
        return sum;
    }

    Vector3? DirtiestView()
    {
        // A smear is to be found, however little it is.
        (Vector3? Way, float Score) best = (null, Rests.HasSmears ? 0 : 0.01f * initial);
        for (int view = 0; view < views!.Length; view++)
        {
            // A wall that is seen from its edge is another view's to clean.
            var (way, weight) = (DirtView.Views[view].Way, DirtView.Views[view].Weight);
            if (Zones.ShownFrom(views[view], way) * weight is var score && score > best.Score)
                best = (way, score);
        }
        return best.Way;
    }

    Vector3? DirtiestCell()
    {
        (Vector3? Way, float Left) best = (null, SideDone);
        foreach (var (side, left) in SidesLeft())
        {
            if (left > best.Left)
                best = (DirtCells.CellWay3[side], left);
        }
        return best.Way;
    }

    Vector3? DirtiestNormal()
    {
        Vector3 sum = default;
        foreach (var surface in dirt.Layout.Surfaces)
        {
            int count = Math.Min(surface.Uvs.Length, surface.Normals.Length);
            for (int vertex = 0; vertex < count; vertex += Math.Max(1, count / 400))
            {
                if (dirt.DirtAt(surface.Uvs[vertex]) is >= 0.05f and var alpha)
                    sum += alpha * Dirt.T3(surface.Normals[vertex]);
            }
        }
        return sum.LengthSquared() < 1e-6f ? null : DirtZones.MainAxis(sum);
    }
}
