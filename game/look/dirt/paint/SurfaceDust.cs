namespace Velmora.Look;

/// <summary>Dust laid on the part's surface, by each texel's place and normal, instead of as a flat picture.</summary>
sealed class SurfaceDust(Dirt dirt)
{
    public static readonly Vector3 FlatDust = Colour.FromBytes(204, 197, 182).Rgb;

    /// <summary>One even colour, whose grain the overlay's shader adds, in place of painted marks.</summary>
    public bool uniformDust;

    public bool painted3D;

    /// <summary>Slanted faces were thinned by their smooth normals, so the facing mask is not needed.</summary>
    public bool smooth3D { get; private set; }

    public bool laidByWays { get; private set; }

    /// <summary>The alpha of a full even coat.</summary>
    public float dustAmount { get; private set; } = 1;

    /// <summary>All that the painting has decided.</summary>
    public (bool IsUniform, bool IsOnSurface, bool IsSmooth, bool IsLaidByWays, float Amount) Laid
    {
        get => (uniformDust, painted3D, smooth3D, laidByWays, dustAmount);
        set => (uniformDust, painted3D, smooth3D, laidByWays, dustAmount) = value;
    }

    public static float DustAmountFor(float strength) => Maths.Clamp((strength - 0.5f) / 2.7f, 0.2f, 1);

    /// <summary>Lays all of the layer at once. It stays unpainted when the part gives too little to work on.</summary>
    public void Lay3D(float more)
    {
        laidByWays = uniformDust && dirt.sides is { Length: > 0 } && !dirt.HasHandDust;
        if (laidByWays)
        {
            LayByWays(dirt.sides!);
            (smooth3D, painted3D) = (true, true);
            return;
        }
        int[]? few = dirt.Texture.TexOn && dirt.Coat.LiesInFewCells ? dirt.Coat.ParticleCells() : null;
        if (few != null && SixSidedPainting.Suits(dirt))
        {
            LayOnSides(few);
            return;
        }
        var rects = few != null ? [.. few.Select(dirt.Cells.CellPx)] : dirt.Layout.Rects();
        if (!Paint3DAll(rects, 1))
            return;
        if (more >= 0.05f)
            Paint3DAll(rects, more);
        if (Mud() is { } mud)
        {
            foreach (int texel in dirt.EnsurePosMap().Placed)
                dirt.Texels[texel] = new Vector4(MudCakes.Colour, 1) * dirt.Texels[texel].W * mud.At(dirt.EnsurePosMap().posMap[texel]);
        }
        smooth3D = Facing3D(rects, dirt.Coat.RimCells());
        Gutter3D(rects);
        painted3D = true;
    }

    /// <summary>Below a strength of 1 it only adds marks to a coat that is there.</summary>
    public bool Paint3DAll(Rect[] rects, float strength)
    {
        if (rects.Length == 0)
            return false;
        if (!uniformDust)
            return DustMarks.Lay(dirt, rects, strength);
        if (strength >= 1)
            Over(dirt, rects, dustAmount = DustAmountFor(dirt.strength));
        return true;
    }

    public static void Over(Dirt dirt, Rect[] rects, float alpha)
    {
        var texels = dirt.Texels;
        foreach (int texel in rects.SelectMany(rect => TexelMath.TexelsIn(rect, dirt.S)))
            TexelMath.Lay(ref texels[texel], FlatDust, alpha);
        dirt.layer.TouchAll();
    }

    /// <summary>Grows the colour eight texels into the padding round the islands.</summary>
    public void Gutter3D(Rect[] rects) =>
        TexelRings.Grow(dirt.layer.Px, dirt.EnsurePosMap().PlacedFlags(), dirt.S, rects, TexelRings.Four, rounds: 8);

    MudCakes? Mud() => dirt.MainLook == DirtLook.Mud ? new(dirt.seed, dirt.EnsurePosMap().Box) : null;

    // A full coat on these sides, which fades out round them instead of ending with their cells.
    void LayOnSides(int[] cells)
    {
        dustAmount = DustAmountFor(dirt.strength);
        var painting = new SixSidedPainting(dirt);
        foreach (var side in cells.Select(painting.Begin))
            side.img.Pixels.Fill(new Vector4(FlatDust, 1) * dustAmount);
        painting.LayOn(dirt.layer);
        painted3D = true;
    }

    void LayByWays(int[] sides)
    {
        var positions = dirt.EnsurePosMap();
        dustAmount = DustAmountFor(dirt.strength);
        var texels = dirt.Texels;
        texels.Clear();
        int count = 0;
        var mud = Mud();
        foreach (int texel in positions.Placed)
        {
            float faces = DirtCells.Facing(positions.Way3(texel), sides);
            float share = mud?.At(positions.posMap[texel], faces) ?? DustSpill.OnSlant(faces, -0.35f, 0.6f);
            texels[texel] = new Vector4(mud == null ? FlatDust : MudCakes.Colour, 1) * dustAmount * share;
            count += share > 0.01f ? 1 : 0;
        }
        Gutter3D([new Rect(0, 0, dirt.S, dirt.S)]);
        dirt.layer.TouchAll();
        dirt.Say($"the even dust laid by the texels' ways ({count} texels, amount {dustAmount:0.##})");
    }

    // Thins the dust where the surface leans away from its cell's way, and sooner towards a cell without dust.
    bool Facing3D(Rect[] rects, int[] alsoDusty)
    {
        if (dirt.sides is not { } sides)
        {
            dirt.Say("the facing fade by the smooth ways not laid (sides none, smooth ways True)");
            return false;
        }
        var positions = dirt.EnsurePosMap();
        int[] dusty = [.. sides.Union(alsoDusty).Order()];
        int seen = 0, faded = 0, withoutWay = 0;
        foreach (int texel in rects.SelectMany(rect => TexelMath.TexelsIn(rect, dirt.S)).Where(positions.IsPlaced))
        {
            seen++;
            if (positions.SmoothNormal(texel) == default)
            {
                withoutWay++;
                continue;
            }
            float kept = KeptOn(positions.SmoothNormal(texel), dirt.Cells.CellOfTexel(texel), dusty);
            dirt.Texels[texel] *= kept;
            faded += kept < 0.999f ? 1 : 0;
        }
        dirt.Say($"facing fade by the smooth ways: {faded} of {seen} texels faded, {withoutWay} with no smooth way; "
            + $"dusty cells {string.Join(',', dusty)}");
        return true;
    }

    static float KeptOn(Vector3 normal, int cell, int[] dusty)
    {
        float along = Vector3.Dot(normal, DirtCells.OutwardOf(cell)), lean = 0;
        int next = -1;
        for (int other = 0; other < DirtCells.Count; other++)
        {
            if (other != cell && Vector3.Dot(along < 0 ? -normal : normal, DirtCells.OutwardOf(other)) is var towards && towards > lean)
                (next, lean) = (other, towards);
        }
        float kept = TexelMath.Smooth(0.3f, 0.85f, MathF.Abs(along));
        return next < 0 || dusty.Contains(next) ? kept : kept * Maths.Smooth((MathF.Abs(along) - lean) / 0.6f);
    }
}
