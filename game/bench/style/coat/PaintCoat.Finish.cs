namespace Velmora.Bench;

// How much of a coat is painted, and the fill that ends it.
public sealed partial class PaintCoat
{
    public const float FINISH_DUR = 0.6f;

    /// <summary>How far the fill's edge leans over a tile's height, in tile widths.</summary>
    const float SweepLean = 0.35f;
    const float NotBegun = -9;

    static readonly Vector4 NoShine = new(NotBegun, 0, 0, 0);

    /// <summary>The side over which the finish's shine runs; without one, the coat's face.</summary>
    public string? shineFace;

    /// <summary>Seconds since the finish began; -1 while none runs.</summary>
    float sweep = -1;
    float sweepUpTo = NotBegun;
    Vector4 uShine = NoShine;

    /// <summary>The tiles that the rest of the paint has yet to reach, and its colour where none is. All at once they would hold up the frame.</summary>
    readonly Queue<(int tile, Colour colour)> toFill = [];

    /// <summary>What is filled takes the colour that lies round it.</summary>
    NearestPaint? rest;

    public int SampleCount => samples.Length;

    /// <summary>Nothing counts as bare any more. What still looks so is being painted, a tile a frame.</summary>
    public bool Filled { get; private set; }

    /// <summary>The rest of the paint is still being laid, a tile a frame.</summary>
    public bool Fills => toFill.Count > 0;

    /// <summary>The tiles that the end of the work fills.</summary>
    IEnumerable<int> Flooded => (whole || part != null) && sideOnly < 0 ? Enumerable.Range(0, Tiles) : [SideOf(FaceDir(face))];

    /// <summary>The share that has paint, of whatever colour.</summary>
    public float Coverage()
    {
        int painted = 0;
        foreach (ref readonly var sample in samples.AsSpan())
            painted += IsBare(sample) ? 0 : 1;
        return samples.Length == 0 ? 1 : painted / (float)samples.Length;
    }

    public float PenShare() => samples.Length == 0 ? 1 : samples.Count(sample => sample.c == pen) / (float)samples.Length;

    /// <summary>The largest bare patch, as a share of all samples.</summary>
    public float BiggestGap()
    {
        if (near == null || samples.Length == 0)
            return 1 - Coverage();
        // On the stack, as it is asked again and again while the player rests.
        Span<bool> counted = stackalloc bool[samples.Length];
        Span<int> patch = stackalloc int[samples.Length];
        int biggest = 0;
        for (int first = 0; first < samples.Length; first++)
        {
            if (counted[first] || !IsBare(samples[first]))
                continue;
            (counted[first], patch[0]) = (true, first);
            int size = 1;
            for (int walked = 0; walked < size; walked++)
            {
                foreach (int i in near[patch[walked]])
                {
                    if (!counted[i] && IsBare(samples[i]))
                        (counted[i], patch[size++]) = (true, i);
                }
            }
            biggest = Math.Max(biggest, size);
        }
        return biggest / (float)samples.Length;
    }

    /// <summary>The paint that most samples have, and its share of the painted ones; -1 while all are bare.</summary>
    public (int index, float share) AskedColour()
    {
        var counts = samples.Where(sample => sample.c >= 0).CountBy(sample => sample.c).OrderBy(count => count.Key).ToList();
        if (counts.Count == 0)
            return (-1, 0);
        var most = counts.MaxBy(count => count.Value);
        return (most.Key, most.Value / (float)counts.Sum(count => count.Value));
    }

    /// <summary>The bare samples, in the world.</summary>
    public List<Vector3> Dry() => DryOn(_ => true);

    /// <param name="orHas">Paints that count as bare.</param>
    public List<Vector3> DryOn(Func<string, bool> on, Func<int, bool>? orHas = null)
    {
        var (fromRoot, wanted) = (FromRoot, SIDES.Select(on).ToArray());
        var places = new List<Vector3>();
        foreach (ref readonly var sample in samples.AsSpan())
        {
            if (wanted[sample.side] && (IsBare(sample) || orHas?.Invoke(sample.c) == true))
                places.Add(Vector3.Transform(sample.at, fromRoot));
        }
        return places;
    }

    public float DryShare(string f) => BareOn(f) / (float)Math.Max(1, SamplesOn(f));

    /// <summary>The most bare of the sides that may be looked at; none when they are painted.</summary>
    public string? BarestOf(Func<string, bool> mayBe) => SIDES.Where(side => mayBe(side) && BareOn(side) > 0).MaxBy(BareOn);

    /// <summary>When nothing is bare, the side with the most samples.</summary>
    public string MostDrySide() => SIDES.MaxBy(Coverage() < 1 ? BareOn : (Func<string, int>)SamplesOn)!;

    public int SamplesOn(string f) => samples.Count(sample => SIDES[sample.side] == f);

    public float AreaOn(string f) => Array.IndexOf(SIDES, f) is >= 0 and var side ? SamplesOn(f) * cellArea[side] : 0;

    /// <summary>Starts the band that floods the rest, and answers how long that takes; 0 when it has been started before.</summary>
    public float Finish()
    {
        if (!Live)
            return 0;
        (stroke, sweep, sweepUpTo) = (null, 0, NotBegun);
        return FINISH_DUR;
    }

    /// <summary>Paints what is still bare, without a band; the coat can be brushed on.</summary>
    public void FillRest()
    {
        if (!Live || samples.Length == 0 || Filled)
            return;
        foreach (int tile in Flooded)
            toFill.Enqueue((tile, PenColour));
        Filled = true;
        foreach (ref var sample in samples.AsSpan())
        {
            if (IsBare(sample))
                Mark(ref sample, byItself: PaintNear(sample.at));
        }
    }

    void FillTiles(int most = int.MaxValue)
    {
        for (; most > 0 && toFill.TryDequeue(out var next); most--)
            FillTile(next.tile, next.colour);
    }

    void FillTile(int tile, Colour colour)
    {
        rest ??= new NearestPaint(T);
        int side = tile % SIDES.Length;
        var heights = tilesKnown < Tiles || NoDepth ? default : relief.AsSpan(tile * T * T, T * T);
        if (!rest.Spread(ctx.img, Whole(tile), heights, DropOn(side), farthest: R(side), colour))
            return;
        Load(ctx, tile, colour, Comp.DestinationOver);
        ctx.fillStyle = rest;
        ctx.FillRect(TileCorner(tile).X, TileCorner(tile).Y, T, T);
        dirty = true;
    }

    /// <summary>What has another paint than these takes the pen's, and so does what two have mixed to; what is bare stays so.</summary>
    public void Recolour(Func<int, bool> keeps)
    {
        // A texel that differs less from a paint has that. With a larger one, more of what two have mixed to would stay.
        const float Alike = 0.01f;
        FillTiles();
        growing.Clear();
        var (kept, own) = (colors.Where((_, paint) => keeps(paint)).Select(colour => Colour.Hex(colour).Rgba).ToArray(), PenColour.Rgba);
        foreach (ref var texel in ctx.img.Pixels)
        {
            bool stays = texel.W == 0;
            for (int i = 0; i < kept.Length && !stays; i++)
                stays = Vector4.DistanceSquared(texel, texel.W * kept[i]) < Alike * Alike;
            texel = stays ? texel : texel.W * own;
        }
        ctx.TouchAll();
        foreach (ref var sample in samples.AsSpan())
            sample.c = IsBare(sample) || keeps(sample.c) ? sample.c : pen;
        dirty = true;
    }

    public void Seal(bool fill)
    {
        if (fill)
            FillCanvas();
        MarkDone(fill);
        Update(0);
    }

    /// <summary>Those of the device's parts that paint has reached or is about to.</summary>
    public List<Node> Owners(IEnumerable<Node> parts)
    {
        if (sweep >= 0)
            touched.UnionWith(samples.Select(sample => sample.g));
        return [.. parts.Where((_, i) => touched.Contains(GroupAt(i)))];
    }

    int BareOn(string f) => samples.Count(sample => IsBare(sample) && SIDES[sample.side] == f);

    /// <summary>From now on it takes no paint.</summary>
    void MarkDone(bool fill)
    {
        foreach (ref var sample in samples.AsSpan())
        {
            sample.c = fill && IsBare(sample) ? pen : sample.c;
            touched.Add(sample.g);
        }
        (sweep, uShine, stroke, rest, done, pushDue) = (-1, NoShine, null, null, true, true);
        dried.AddRange(mine.Select(renderer => (renderer, renderer.Node.LocalToWorld * ToRoot)));
    }

    void StepSweep(float dt)
    {
        sweep += dt;
        float progress = MathF.Min(sweep / FINISH_DUR, 1);
        var (band, strength) = (1.65f * progress - 0.15f, 0.1f + 0.9f * MathF.Sin(MathF.PI * MathF.Min(1.1f * progress, 1)));
        (uShine, pushDue) = (new Vector4(Array.IndexOf(SIDES, shineFace ?? face), band, strength, 0), true);
        var (from, upTo) = (sweepUpTo - 2f / T, band - 0.06f);
        // What is being filled tile by tile needs no band.
        foreach (int tile in Filled ? [] : Flooded)
            FillAsked(upTo, tile, from);
        sweepUpTo = upTo;
    }

    /// <summary>A slanted band of the pen's colour. Its edges are in tile widths.</summary>
    void FillAsked(float upTo, int tile, float from)
    {
        if (upTo <= from)
            return;
        Load(ctx, tile, PenColour, Comp.DestinationOver);
        Polygon(ctx, InPicture(tile, new Vector2(from, 0)), InPicture(tile, new Vector2(upTo, 0)),
            InPicture(tile, new Vector2(upTo - SweepLean, 1)), InPicture(tile, new Vector2(from - SweepLean, 1)));
        dirty = true;
    }

    void FillCanvas()
    {
        FillTiles();
        foreach (int tile in Flooded)
            FillTile(tile, PenColour);
        Filled = true;
    }
}
