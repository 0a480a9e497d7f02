namespace Velmora.Look;

/// <summary>
/// Boxes of the part's volume, each split by the way that its faces look. They catch a forgotten patch which the mean of a whole side
/// would hide. They also give the measuring grid its weights.
/// </summary>
sealed class DirtZones(Dirt dirt, DirtMeasures measures)
{
    /// <summary>A zone counts when it holds this share of the dirt.</summary>
    const float ZoneMinShare = 0.0075f;

    /// <summary>Who sees a face flatter than this sees no dirt on it.</summary>
    const float Edgewise = 0.25f;

    /// <summary>Two texels that are more spacings apart aren't neighbours on the part.</summary>
    const float Gap = 4;

    const int BoxesAlongThePart = 7, Ways = DirtCells.Count + 1, None = -1;

    /// <summary>Zones that are too small are taken together in boxes twice as large, and again, and last all in one.</summary>
    const int Levels = 5;

    int[]? zoneOf;
    DirtPatches? patches;

    // While a layer is made, its zones are laid out twice. What follows from the texels' places alone is measured once.
    (float Spacing, List<(int Texel, int Sample, float Area)> Blocks)? measured;
    Func<DirtPatches>? findPatches;

    /// <summary>Where each texel's face looks, as a way.</summary>
    readonly Vector3[] ways = new Vector3[DirtMeasures.Count];
    int[] zonesCounted = [];
    float[] zoneStart = [], zoneNow = [];
    (int X, int Y, int Z) boxes;
    float zoneBox, least, squareLength, meanArea = 1;

    int ZonesALevel => boxes.X * boxes.Y * boxes.Z * Ways;

    /// <summary>The unit axis that is nearest; ties go to x before y before z.</summary>
    public static Vector3 MainAxis(Vector3 vector)
    {
        var size = Vector3.Abs(vector);
        int axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        return Vector3.Zero.WithElement(axis, vector[axis] < 0 ? -1 : 1);
    }

    /// <summary>The share left in the worst zone; none without zones.</summary>
    public float? Worst()
    {
        if (zonesCounted.Length == 0)
            return null;
        Gather(zoneNow);
        float worst = 0;
        foreach (int zone in zonesCounted)
            worst = MathF.Max(worst, LeftIn(zone));
        return MathF.Min(worst, 1);
    }

    /// <summary>
    /// A mean over the zones in which the dirtiest count most: near <see cref="Worst"/> while several are dirty, and less with each that gets
    /// clean, or cleaner.
    /// </summary>
    public float? Left()
    {
        if (Worst() == null)
            return null;
        float sum = 0;
        foreach (int zone in zonesCounted)
            sum += MathF.Pow(MathF.Min(LeftIn(zone), 1), 4);
        return MathF.Sqrt(MathF.Sqrt(sum / zonesCounted.Length));
    }

    /// <summary>The zones that have kept more than this share, by what <see cref="Worst"/> has just found.</summary>
    public IEnumerable<int> WorseThan(float share) => zonesCounted.Where(zone => LeftIn(zone) > share);

    /// <summary>How much of a zone's dirt one sees from a way: a face that is seen from its edge shows little.</summary>
    public float Seen(int zone, int[] texels, Vector3 from)
    {
        float[] alpha = measures.Alpha();
        float sum = 0;
        foreach (int texel in texels)
            sum += zoneOf![texel] == zone ? alpha[texel] * measures.W(texel) : 0;
        int way = zone % Ways - 1;
        return sum * (way < 0 ? 0.5f : MathF.Max(0.05f, Vector3.Dot(DirtCells.CellWay3[way], from)));
    }

    /// <summary>The dirt on these texels as it shows from a way. What is seen at a slant shows less, and what from its edge not at
    /// all.</summary>
    public float ShownFrom(int[] texels, Vector3 way)
    {
        float[] alpha = measures.Alpha();
        float sum = 0;
        foreach (int texel in texels)
            sum += alpha[texel] * measures.W(texel) * Maths.Clamp01((Vector3.Dot(ways[texel], way) - Edgewise) / (1 - Edgewise));
        return sum;
    }

    /// <summary>What a square on the part weighs in the measures under a full coat; its side is a share of the part's length.</summary>
    public float WeightOf(float side) => side * side * squareLength / meanArea;

    public DirtPatches? PreparePatches()
    {
        patches ??= findPatches?.Invoke();
        (findPatches, measured) = (null, null);
        return patches;
    }

    public void ZoneLayout()
    {
        (zoneOf, patches, findPatches, measures.measW, zonesCounted) = (null, null, null, null, []);
        if (dirt.Positions is not { } positions || (measured ??= Measure(positions)) is not var (spacing, placed))
            return;
        var blocks = placed.FindAll(block => measures.mask[block.Texel]);
        meanArea = blocks.Sum(block => block.Area) / blocks.Count;
        if (!(meanArea > 0))
            return;
        measures.measW = [.. Enumerable.Repeat(1f, DirtMeasures.Count)];
        foreach (var block in blocks)
            measures.measW[block.Texel] = block.Area / meanArea * (measures.sight?[block.Texel] ?? 1);

        var box = blocks.Aggregate(Bounds.Empty, (all, block) => all.With(positions.posMap[block.Sample]));
        if (box.Size.Largest <= 1e-6f)
            return;
        findPatches = () => new DirtPatches(
            placed.ConvertAll(block =>
                (block.Texel, positions.posMap[block.Sample], positions.FaceNormal(block.Sample), MathF.Sqrt(block.Area))),
            spacing * dirt.S / Dirt.M);
        squareLength = box.Size.Largest * box.Size.Largest;
        zoneBox = box.Size.Largest / BoxesAlongThePart;
        boxes = (Along(box.Size.X), Along(box.Size.Y), Along(box.Size.Z));
        zoneOf = [.. Enumerable.Repeat(None, DirtMeasures.Count)];
        foreach (var (texel, sample, _) in blocks)
        {
            Vector3 at = (positions.posMap[sample] - box.Min) / zoneBox, normal = positions.FaceNormal(sample);
            ways[texel] = Dirt.T3(normal);
            int way = normal == default ? 0 : 1 + DirtCells.CellOfWay(MainAxis(ways[texel]));
            zoneOf[texel] = way + Ways * ((int)at.X + boxes.X * ((int)at.Y + boxes.Y * (int)at.Z));
        }

        int Along(float extent) => Math.Max(1, TexelMath.Ceiling(extent / zoneBox + 0.001f));
    }

    /// <summary>Notes what each zone starts with. Those with too little no longer count for any measure.</summary>
    public void ZoneMeasure()
    {
        zonesCounted = [];
        if (measures.measW is not { } weights)
            return;
        measures.SetBaseline();
        if (zoneOf == null)
            return;
        // What has spilled over the edge of a dirty side looks dirty too.
        bool[] inPlay = dirt is { sides: { } sides, OldDustMeasure: true }
            ? DirtMeasures.Flagged(sides.SelectMany(side => measures.cellTexels[side])) : measures.mask;
        for (int texel = 0; texel < zoneOf.Length; texel++)
            zoneOf[texel] = inPlay[texel] ? zoneOf[texel] : None;
        zoneStart = new float[ZonesALevel * Levels];
        zoneNow = new float[zoneStart.Length];
        Gather(zoneStart);
        least = ZoneMinShare * zoneStart.Sum();
        if (least <= 0)
            return;
        for (int level = 1; level < Levels; level++)
            PoolSmaller(isLast: level == Levels - 1);
        zonesCounted = [.. Enumerable.Range(0, zoneStart.Length).Where(zone => zoneStart[zone] >= least)];

        // On a part that is dirty all round, every zone may be too small: then nothing would be left to measure.
        if (!dirt.OldDustMeasure && zonesCounted.Length > 0)
        {
            foreach (int texel in DirtMeasures.Listed(inPlay).Where(texel => zoneOf[texel] == None || zoneStart[zoneOf[texel]] < least))
                weights[texel] = 0;
            measures.SetBaseline();
        }
        dirt.Say($"measured by area, in {zonesCounted.Length} zones ({boxes.X} x {boxes.Y} x {boxes.Z} boxes of {zoneBox:0.###} "
            + "by six ways), each with 0.75 % of the dirt or more");
    }

    // A patch that can be seen in a small zone can be seen in a large one.
    float LeftIn(int zone) => zoneNow[zone] / MathF.Max(MathF.Min(zoneStart[zone], 4 * least), 0.001f);

    // Or most of a part that is dirty all round would lie in zones that don't count.
    void PoolSmaller(bool isLast)
    {
        for (int texel = 0; texel < zoneOf!.Length; texel++)
        {
            if (zoneOf[texel] is not None and var zone && zoneStart[zone] < least)
                zoneOf[texel] = isLast ? (Levels - 1) * ZonesALevel : Larger(zone);
        }
        Gather(zoneStart);
    }

    int Larger(int zone)
    {
        var (level, inLevel) = Math.DivRem(zone, ZonesALevel);
        var (box, way) = Math.DivRem(inLevel, Ways);
        var (x, y, z) = (box % boxes.X / 2, box / boxes.X % boxes.Y / 2, box / boxes.X / boxes.Y / 2);
        return way + Ways * (x + boxes.X * (y + boxes.Y * z)) + (level + 1) * ZonesALevel;
    }

    void Gather(float[] amounts)
    {
        Array.Clear(amounts);
        float[] alpha = measures.Alpha();
        // A thin rest all over a zone is seen less than a thick one in its corner.
        float plain = 2 * 255 * dirt.Film;
        for (int texel = 0; texel < alpha.Length; texel++)
        {
            if (zoneOf![texel] != None)
                amounts[zoneOf[texel]] += alpha[texel] * MathF.Min(1, alpha[texel] / plain) * measures.W(texel);
        }
    }

    (float, List<(int, int, float)>)? Measure(PositionMap positions)
    {
        if (positions.Spacings(positions.Every(7), positions.IsPlaced, 4000) is not [_, ..] across)
            return null;
        float spacing = MathF.Max(TexelMath.Median(across), 1e-6f);
        // Most texels of a thin plate may lie on its rim, narrow and long. By their width, each would count as much as one of its faces.
        if (positions.Spacings(positions.Every(7), positions.IsPlaced, 4000, down: true) is [_, ..] down
            && TexelMath.Median(down) is var length && length > Gap * spacing)
        {
            spacing = length;
        }
        var blocks = Enumerable.Range(0, DirtMeasures.Count).Select(texel => BlockOf(texel, positions, spacing));
        return (spacing, blocks.Where(block => block.Sample != None).ToList());
    }

    // The layer's texel that stands for one of the grid, and the area that all of those under it cover.
    (int Texel, int Sample, float Area) BlockOf(int texel, PositionMap positions, float spacing)
    {
        int size = dirt.S, block = size / Dirt.M, corner = texel % Dirt.M * block + texel / Dirt.M * block * size;
        int middle = corner + block / 2 * (1 + size), sample = positions.IsPlaced(middle) ? middle : None;
        float area = 0;
        for (int i = 0; i < block * block; i++)
        {
            int at = corner + i % block + i / block * size;
            if (!positions.IsPlaced(at))
                continue;
            sample = sample == None ? at : sample;
            area += TexelArea(at, positions, spacing);
        }
        return (texel, sample, area);
    }

    static float TexelArea(int texel, PositionMap positions, float spacing)
    {
        float usual = spacing * spacing;
        return Step((1, 0)) is { } across && Step((0, 1)) is { } down ? MathF.Min(Vector3.Cross(across, down).Length(), 16 * usual) : usual;

        Vector3? Step((int, int) step) => TexelRings.Beside(texel, step, positions.S) is >= 0 and var other && positions.IsPlaced(other)
            && positions.posMap[other] - positions.posMap[texel] is var offset && offset.Length() <= Gap * spacing ? offset : null;
    }
}
