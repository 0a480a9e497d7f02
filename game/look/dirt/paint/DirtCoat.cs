using System.Diagnostics;

namespace Velmora.Look;

/// <summary>Paints a layer's first coat, on a worker. The order of the random draws is part of the look: one seed, one dirt.</summary>
sealed class DirtCoat(Dirt dirt)
{
    public static readonly Colour TopFilm = Colour.FromBytes(222, 214, 196).WithAlpha(0.16f);

    /// <summary>Thins the dirt on slanted faces.</summary>
    public CanvasImage? facingMask;

    // Painted on in place of the layer, while the picture of one side or a stencil is made.
    Canvas2D? side;

    public SurfaceDust Dust { get; } = new(dirt);
    public EdgeStains Stains { get; } = new(dirt);

    /// <summary>The dirt is laid on the surface instead of being painted flat.</summary>
    public bool paint3D => dirt.Texture.TexOn || dirt.MainLook is DirtLook.Dust3D or DirtLook.Mud
        || dirt.MainLook == DirtLook.Dust && (Dirt.Paint3DOverride ?? !Dirt.OldDustArg);

    /// <summary>A look's recipe is painted side by side and thrown onto the part, not straight into the cells.</summary>
    public bool IsSixSided => !paint3D && SixSidedPainting.Suits(dirt);

    Canvas2D Layer => side ?? dirt.layer;
    float RimWeight => dirt.lightRest ? 0.55f : 1;
    bool HasSides => dirt.sides != null;
    bool IsFlat => !(paint3D && Dust.painted3D);
    bool WantsEdgeLight => Stains.SpreadWanted || dirt is { lightRest: true, atlas: true, sides: not null };

    /// <summary>Loose things lie only in the cells that the part fills best.</summary>
    public bool LiesInFewCells => !HasSides && dirt.atlas && dirt.MainLook is DirtLook.Packed or DirtLook.Debris;

    /// <summary>The strength of a second coat.</summary>
    float More => Maths.Clamp(dirt.strength - 1, 0, 1.5f);

    /// <summary>Fine marks are so much more numerous on a layer of that side.</summary>
    public static float DensityFor(int size) => size * size / 65536f;

    /// <summary>What must be done on the main thread.</summary>
    public void Prepare()
    {
        Dust.uniformDust = paint3D && !Dirt.OldDustArg || dirt.Texture.TexOn;
        if (WantsEdgeLight)
            Stains.ReadLightTex();
    }

    public void PaintAll()
    {
        if (paint3D || dirt.Layout.innerSoft || WantsEdgeLight)
            dirt.EnsurePosMap();
        PaintRects();
        if (!IsSixSided && !Dust.laidByWays)
            Rims();
        Stains.LightSpots(RimCells());
        Stains.Spread();
        if (dirt.Layout.innerSoft)
            InnerFade.Apply(dirt);
        if (dirt.atlas && !IsSixSided)
            BleedCells();
        if (dirt.atlas && !HasSides && IsFlat)
            EvenOut();
        LayHand();
        if (dirt.atlas)
            TexelMath.ClearDeadSpot(Layer);
    }

    /// <summary>After the dirty sides were changed.</summary>
    public void Repaint()
    {
        Layer.img.Clear();
        Layer.TouchAll();
        PaintRects();
        FadeDarkSides();
        if (dirt.Layout.innerSoft)
            InnerFade.Apply(dirt);
    }

    public void DropFacingMask()
    {
        ImagePool.Give(facingMask);
        facingMask = null;
    }

    /// <summary>Leaves only the layer's fade of the dirt on the sides whose material is dark.</summary>
    public void FadeDarkSides()
    {
        if (dirt.fade < 1 && HasSides)
            Thin(() => Array.ForEach(dirt.Layout.Rects(), FadeDark));
    }

    /// <summary>Large soft holes all over, so that a dark part shows through.</summary>
    public void Mottle() => Thin(() => Holes(new Rect(0, 0, dirt.S, dirt.S), 44, (0.05f * dirt.S, 0.11f * dirt.S), (0.85f, 0.15f)));

    /// <summary>The faces beside the dirty ones, which get a lighter coat.</summary>
    public int[] RimCells()
    {
        if (dirt.sides is not { } sides || dirt.Layout.sideArea is not { } area || dirt.OneSideRepack || !dirt.atlas)
            return [];
        if (dirt.lightRest)
            return [.. DirtCells.All.Where(cell => cell != 5 && !sides.Contains(cell) && area[cell] > 0)];
        if (dirt.faceCell >= 0)
            return [];
        var beside = DirtCells.All.Where(cell => !sides.Contains(cell) && !sides.Contains(cell ^ 1));
        return [.. beside.Where(cell => area[cell] > 0 && area[cell] <= 0.5f * area.Max())];
    }

    /// <summary>The best filled cells: two for debris, else up to six.</summary>
    public int[] ParticleCells()
    {
        int[] filled = new int[DirtCells.Count];
        foreach (int texel in DirtMeasures.Listed(dirt.Measures.mask))
            filled[dirt.Measures.CellOf(texel)]++;
        return
        [
            .. DirtCells.All.Where(cell => filled[cell] >= 0.3f * filled.Max()).OrderByDescending(cell => filled[cell])
                .Take(dirt.MainLook == DirtLook.Debris ? 2 : 6),
        ];
    }

    /// <summary>Paints the look into a cell so that it has its true proportions on the part, however the cell stretches it.</summary>
    public void PaintInProportion(Canvas2D canvas, int cell, Func<float> random)
    {
        var rect = dirt.Cells.CellPx(cell);
        var span = DirtCells.SpanOf(cell, dirt.Layout.atlasSize);
        var size = span * MathF.Max(rect.Width / MathF.Max(span.X, 0.0001f), rect.Height / MathF.Max(span.Y, 0.0001f));
        var face = new Canvas2D(Math.Clamp(Maths.RoundEven(size.X), 8, 1024), Math.Clamp(Maths.RoundEven(size.Y), 8, 1024));
        DirtLooks.Paint(dirt.MainLook, face, random, new Rect(0, 0, face.W, face.H), 1);
        canvas.DrawImage(face.img, rect.X, rect.Y, rect.Width, rect.Height);
    }

    /// <summary>Draws within a rectangle, and leaves the canvas's state as it was.</summary>
    public static void Within(Canvas2D canvas, Rect rect, Action draw)
    {
        canvas.Save();
        canvas.ClipRect(rect.X, rect.Y, rect.Width, rect.Height);
        draw();
        canvas.Restore();
    }

    public static void Fill(Canvas2D canvas, Rect rect, Colour colour)
    {
        canvas.Fill(colour);
        canvas.FillRect(rect.X, rect.Y, rect.Width, rect.Height);
    }

    // What is erased from the cells is erased from a stencil instead, which is thrown onto the part like the dirt was.
    void Thin(Action erase)
    {
        if (!SixSidedPainting.Suits(dirt))
        {
            erase();
            return;
        }
        Canvas2D cells = side = new(ImagePool.Rent(dirt.S)), stencil = new(ImagePool.Rent(dirt.S));
        cells.img.Pixels.Fill(Vector4.One);
        erase();
        side = null;
        var painting = new SixSidedPainting(dirt);
        foreach (int cell in DirtCells.All)
            painting.Use(cell, cells.img, dirt.Cells.CellPx(cell).Grown(-1));
        painting.LayOn(stencil);
        for (int texel = 0; texel < dirt.Texels.Length; texel++)
            dirt.Texels[texel] *= stencil.img.Pixels[texel].W;
        ImagePool.Give(cells.img);
        ImagePool.Give(stencil.img);
    }

    void PaintRects()
    {
        DirtLooks.PaintDensity = DensityFor(dirt.S);
        Dust.painted3D = false;
        dirt.look = dirt.MainLook;
        if (IsSixSided)
        {
            PaintSixSides();
            return;
        }
        foreach (var rect in dirt.Layout.Rects())
            Within(Layer, rect, () => Paint(rect));
    }

    void PaintSixSides()
    {
        var painting = new SixSidedPainting(dirt);
        int[] rims = RimCells();
        foreach (int cell in (dirt.sides ?? (LiesInFewCells ? ParticleCells() : DirtCells.All.Where(dirt.Layout.Has))).Concat(rims))
        {
            side = painting.Begin(cell);
            var whole = new Rect(0, 0, side.W, side.H);
            if (!rims.Contains(cell))
            {
                PaintLook(whole);
                FinishSide(whole, cell);
                continue;
            }
            DirtLooks.Paint(dirt.look, side, dirt.rand, whole, 1);
            RimHoles(whole);
            foreach (ref var pixel in side.img.Pixels)
                pixel *= RimWeight;
        }
        side = null;
        painting.LayOn(Layer);
    }

    void Paint(Rect rect)
    {
        if (paint3D && !Dust.painted3D && (dirt.Texture.TexOn || !LiesInFewCells))
            Dust.Lay3D(More);
        if (IsFlat)
        {
            foreach (var part in LiesInFewCells ? ParticleCells().Select(dirt.Cells.CellPx) : [rect])
                Within(Layer, part, () => PaintLook(part));
            FinishSide(rect, CellOf(rect));
        }
        if (facingMask == null || !IsFlat && Dust.smooth3D)
            return;
        Within(Layer, rect, () =>
        {
            Layer.op = Comp.DestinationIn;
            Layer.DrawImage(facingMask, 0, 0);
        });
    }

    void FinishSide(Rect rect, int cell)
    {
        // Crumbs leave no stains, and no hand wears them thin.
        if (!HasSides || dirt.look == DirtLook.Debris)
            return;
        if (dirt.look == DirtLook.Dust && cell == 0)
            Fill(Layer, rect, TopFilm);
        Feather(rect);
    }

    void PaintLook(Rect rect)
    {
        // Each half of a split layout is squeezed, and so is what is painted for it.
        bool squeezed = dirt.Layout.ownSplit && !HasSides;
        var canvas = squeezed ? new Canvas2D(dirt.S, dirt.S) : Layer;
        var area = squeezed ? new Rect(0, 0, dirt.S, dirt.S) : rect;
        DirtLooks.Paint(dirt.look, canvas, dirt.rand, area, 1);
        if (More >= 0.05f)
            DirtLooks.Paint(dirt.look, canvas, dirt.rand, area, More);
        if (squeezed)
            Layer.DrawImage(canvas.img, rect.X, rect.Y, rect.Width, rect.Height);
    }

    int CellOf(Rect rect) => dirt.Cells.CellAt(rect.Centre / dirt.S);

    // Dirt gathers towards a face's edges, and hands keep its middle cleaner.
    void Feather(Rect rect)
    {
        float least = MathF.Min(rect.Width, rect.Height), band = 0.2f * least;
        if (!dirt.OneSideRepack && !DustSpill.Spills(dirt))
            Within(Layer, rect, () => TintEdges(rect, band));
        Holes(rect.Grown(-band), 7, (0.12f * least, 0.16f * least), (0.45f, 0.35f));
    }

    void TintEdges(Rect rect, float band)
    {
        var random = dirt.rand;
        LinearPaint[] edges =
        [
            new(rect.X, 0, rect.X + band, 0), new(rect.XMax, 0, rect.XMax - band, 0),
            new(0, rect.Y, 0, rect.Y + band), new(0, rect.YMax, 0, rect.YMax - band),
        ];
        foreach (var edge in edges)
        {
            Layer.fillStyle = edge.Stop(0, Tint(0.55f)).Stop(0.35f, Tint(0.22f)).Stop(1, Tint(0));
            Layer.FillRect(rect.X, rect.Y, rect.Width, rect.Height);
        }
        for (int nook = 0; nook < 26; nook++)
        {
            int side = TexelMath.Pick(random, 4);
            var along = rect.Min + rect.Size * random();
            float inset = band * (0.5f * random() + 0.1f);
            Vector2 centre = side switch
            {
                0 => new(along.X, rect.Y + inset),
                1 => new(along.X, rect.YMax - inset),
                2 => new(rect.X + inset, along.Y),
                _ => new(rect.XMax - inset, along.Y),
            };
            Spot(centre, band * (0.3f * random() + 0.12f), Tint(0.25f * random() + 0.3f));
        }

        Colour Tint(float alpha) => DirtStyle.StyleOf(dirt.look).tint.WithAlpha(Maths.Clamp01((1 - 0.75f * dirt.nookFade) * alpha));
    }

    void Holes(Rect area, int count, (float Least, float More) radius, (float Least, float More) depth)
    {
        Layer.Save();
        (Layer.op, Layer.globalAlpha) = (Comp.DestinationOut, 1);
        for (int hole = 0; hole < count; hole++)
        {
            var centre = area.Min + area.Size * new Vector2(dirt.rand(), dirt.rand());
            Spot(centre, radius.Least + radius.More * dirt.rand(), Colour.Black.WithAlpha(depth.Least + depth.More * dirt.rand()));
        }
        Layer.Restore();
    }

    void Spot(Vector2 centre, float radius, Colour colour)
    {
        Layer.fillStyle = new RadialPaint(centre.X, centre.Y, radius).Stop(0, colour).Stop(1, colour.WithAlpha(0));
        Layer.FillRect(centre.X - radius, centre.Y - radius, 2 * radius, 2 * radius);
    }

    void FadeDark(Rect rect)
    {
        if (dirt.Layout.cellLum[CellOf(rect)] >= 0.35f)
            return;
        Layer.Save();
        Layer.op = Comp.DestinationOut;
        Fill(Layer, rect, Colour.Black.WithAlpha(1 - dirt.fade));
        Layer.Restore();
    }

    void Rims()
    {
        foreach (int cell in RimCells())
        {
            var rect = dirt.Cells.CellPx(cell);
            if (!IsFlat && Dust.Paint3DAll([rect], 1))
            {
                Dust.Gutter3D([rect]);
                foreach (int texel in TexelMath.TexelsIn(rect, dirt.S))
                    dirt.Texels[texel] *= RimWeight;
                continue;
            }
            Within(Layer, rect, () =>
            {
                Layer.globalAlpha = RimWeight;
                PaintInProportion(Layer, cell, dirt.rand);
                RimHoles(rect);
            });
        }
    }

    void RimHoles(Rect rect)
    {
        float longest = MathF.Max(rect.Width, rect.Height);
        Holes(rect, 6, (0.08f * longest, 0.12f * longest), (0.35f, 0.35f));
    }

    // Each cell's margin repeats the border of what lies within, so that filtering finds no other dirt there.
    void BleedCells()
    {
        int size = dirt.S;
        var texels = dirt.Texels;
        foreach (var cell in DirtCells.All.Select(dirt.Cells.CellPx))
        {
            var margin = cell.Size * DirtCells.Margin;
            int left = TexelMath.Ceiling(cell.X + margin.X) + 1, right = TexelMath.Floor(cell.XMax - margin.X) - 2;
            int top = TexelMath.Ceiling(cell.Y + margin.Y) + 1, bottom = TexelMath.Floor(cell.YMax - margin.Y) - 2;
            if (left >= right || top >= bottom)
                continue;
            foreach (int texel in TexelMath.TexelsIn(cell, size))
                texels[texel] = texels[Math.Clamp(texel % size, left, right) + size * Math.Clamp(texel / size, top, bottom)];
        }
    }

    void EvenOut()
    {
        if (dirt.dirtAll)
        {
            DirtFilters.EvenCoat(Layer.img);
            return;
        }
        // What was painted over all six cells at once breaks off at their seams.
        for (int pass = 0; pass < 2 && !IsSixSided; pass++)
            DirtFilters.BlurAlpha(Layer.img, Math.Max(2, dirt.S / 40));
    }

    void LayHand()
    {
        long start = Stopwatch.GetTimestamp();
        if (!DirtHand.Decode(dirt.handDust, out int size, out byte[]? target, out byte[]? hold) || size != dirt.S)
            return;
        float[] before = [.. Layer.Px];
        DirtHand.Apply(Layer.Px, dirt.S, size, target, hold, DirtHand.Mean(Layer.Px));
        if (dirt is { atlas: true, sides: { } sides })
        {
            float[] gain = new float[DirtCells.Count];
            for (int texel = 0; texel < hold.Length; texel++)
                gain[dirt.Cells.CellOfTexel(texel)] += MathF.Max(0, dirt.Texels[texel].W - before[4 * texel + 3]);
            dirt.sides = [.. sides.Union(DirtCells.All.Where(HasGained))];

            bool HasGained(int cell) => dirt.Cells.CellPx(cell) is var rect && gain[cell] > 0.01f * rect.Width * rect.Height;
        }
        dirt.HandMs = Dirt.MsSince(start);
    }
}
