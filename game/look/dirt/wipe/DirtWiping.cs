/*
 * Turns a tool's touch at a UV into erased dirt and, where there is a wear map, into wear. Scrub
 * and ScrubShape first offer the stamp to Surface; if that declines, BeginFlat sets clip, touch
 * direction and facing, StampOut runs for each repeat, and EndFlat undoes the clip and carries the
 * stamp across seams. End follows either way, and clears the touch direction only after the wear
 * is stamped. The flags and direction live in the shared Reach, so these steps must keep their
 * order. Thin stands apart and takes dirt from one measuring texel without a stamp.
 */
namespace Velmora.Look;

/// <summary>
/// A tool's stamps. They work on the part's surface where that can be done (<see cref="SurfaceWipe"/>); else flat on the layer,
/// repeated over its edges and across the seams of its cells. No stamp allocates.
/// </summary>
sealed class DirtWiping
{
    /// <summary>
    /// The nine shifts from (-1, -1) to (1, 1), in layer sizes. A stamp at x 5 with radius 20 on a
    /// layer 1024 wide has a copy at 1029, which wipes the right edge from 1009 on.
    /// </summary>
    static readonly Vector2[] Repeats = [.. Enumerable.Range(0, 9).Select(copy => new Vector2(copy / 3 - 1, copy % 3 - 1))];

    readonly Dirt dirt;
    readonly StampWrapping wrapping;

    public DirtWiping(Dirt dirt) => (this.dirt, Surface, wrapping) = (dirt, new SurfaceWipe(dirt), new StampWrapping(dirt));

    public SurfaceWipe Surface { get; }

    ToolReach Reach => dirt.Reach;
    /// <summary>
    /// A factor on strength, so tools wipe harder as either number grows.
    /// </summary>
    float Firmness => dirt.tough * dirt.Measures.Rests.Ease;

    /// <summary>Whether a wipe on the surface also rubs the wear off.</summary>
    public bool WearsOnSurface => !Dirt.OldWear && !dirt.OldDustMeasure;

    public void Prepare()
    {
        wrapping.Prepare();
        Surface.Prepare();
    }

    public void Scrub(Vector2 uv, float radius, float strength)
    {
        var at = TexelMath.PlaceOf(uv) * dirt.S;
        float rub = MathF.Max(0, Firmness * strength);
        // Both strengths are capped below 1, however hard the tool presses.
        var stamp = new RoundStamp(at, radius, MathF.Min(rub * 0.62f, 0.95f), MathF.Min(rub * 0.54f, 0.9f));
        bool onSurface = Surface.Wipe3D(stamp, default);
        if (!onSurface)
        {
            BeginFlat(at);
            foreach (var repeat in Repeats)
                StampOut(stamp with { Centre = at + repeat * dirt.S });
            EndFlat(stamp);
        }
        End(at, radius, 0.45f, onSurface);
    }

    public void ScrubShape(Vector2 uv, ToolFace face, float strength, float share)
    {
        // Gives a thin blade just enough width to pass the size test below. An axis 0.2 long is
        // stretched by 2.50005; the length checks here keep Widened from dividing by almost
        // nothing.
        if (face.Blade && MathF.Abs(face.Det) > 1e-5f && face.U.Length() > 1e-4f && face.V.Length() > 1e-4f)
            face = face with { U = Widened(face.U), V = Widened(face.V) };
        float longWay = face.U.Length(), shortWay = face.V.Length();
        // A face too thin or too flat for a shaped stamp becomes a round one with a radius of at
        // least 18.
        if (longWay < 0.5f || shortWay < 0.5f || MathF.Abs(face.Det) < 0.001f)
        {
            Scrub(uv, MathF.Max(18, MathF.Max(longWay, shortWay)), strength);
            return;
        }

        Dirt.Stamps++;
        // From this strength on the cap rises from 0.95 to 1, so a stamp can take everything, and
        // the wear is laid in full.
        bool takesAll = strength >= 10;
        // The share is an exponent: if a full stamp takes 0.75, two of share 0.5 take 1 - 0.25^0.5
        // = 0.5 each and together leave 0.25. The floor also keeps the exponent above zero, where
        // even a full stamp would take nothing.
        share = MathF.Max(share, 0.05f);
        // So that the stamps of one move together take what a single one would.
        float taken = 1 - MathF.Pow(1 - Maths.Clamp(Firmness * 0.62f * strength, 0, takesAll ? 1 : 0.95f), share);
        var at = TexelMath.PlaceOf(uv) * dirt.S;
        // Stands in for the shape where a round stamp is needed: in Wipe3D beside the face, and
        // across the seams.
        var round = new RoundStamp(at, 0.8f * MathF.Max(longWay, shortWay), taken, 0.85f * taken);
        bool onSurface = Surface.Wipe3D(round, face);
        if (!onSurface)
        {
            BeginFlat(at);
            foreach (var repeat in Repeats)
                StampOut(new ShapeStamp(at + repeat * dirt.S, face, taken));
            EndFlat(round);
        }
        // A share of 1 gives a wear of 0.45, the same as Scrub.
        End(at, (longWay + shortWay) / 2, takesAll ? 1 : 1 - MathF.Pow(0.55f, share), onSurface);

        // A hair over half a texel, or rounding would make a round stamp of it after all.
        static Vector2 Widened(Vector2 axis) => axis * MathF.Max(1, 0.50001f / axis.Length());
    }

    /// <summary>Takes this share of what lies under one texel of the measuring grid; false where nothing does.</summary>
    public bool Thin(int measureTexel, float share)
    {
        // With S 1024 and M 128 a block is 8 wide, so measuring texel 130 starts at column 16, row
        // 8.
        int size = dirt.S, block = size / Dirt.M, left = measureTexel % Dirt.M * block, top = measureTexel / Dirt.M * block;
        var texels = dirt.Texels;
        var changed = new ChangedTexels();
        bool isAny = false;
        for (int i = 0; i < block * block; i++)
        {
            int texel = left + i % block + (top + i / block) * size;
            Take(ref texels[texel], texel);
            // The gutter texels tied to this one lose the same share, or they would keep dirt that
            // the texel itself has lost.
            foreach (int pad in Reach.Gutters.Of(texel))
                Take(ref texels[pad], pad);
        }
        changed.MarkOn(dirt.layer);
        return isAny;

        void Take(ref Vector4 dirtThere, int texel)
        {
            // Bare texels do not count as found and stay out of the changed box.
            if (dirtThere.W <= 0)
                return;
            isAny = true;
            dirtThere *= 1 - TexelMath.Taken(dirtThere.W, share, dirt.LeastLeft);
            changed.Add(texel % size, texel / size);
        }
    }

    /// <summary>Erases one stamp from the layer, within its clip.</summary>
    public void StampOut<T>(in T stamp) where T : struct, IStamp
    {
        // The facing of texels is weighed only in StampByTexel, so wrapFacing rules out the fast
        // loop even when it is enabled.
        if (Dirt.OldStamp)
            FillWith(dirt.layer, stamp, Vector4.UnitW, scale: 1);
        else if (DirtStampBurst.Enabled && !Reach.wrapFacing)
            DirtStampBurst.Erase(dirt.layer, stamp, Reach);
        else
            StampByTexel(dirt.layer, stamp, Vector4.Zero, scale: 1);
    }

    void BeginFlat(Vector2 at)
    {
        int cell = dirt.Cells.CellAt(at / dirt.S);
        Reach.touchWay = Reach.CanvasTouchWay(dirt.atlas ? cell : -1, at);
        // Set for the flat stamps alone; EndFlat clears both before the seams are wrapped.
        Reach.wrapFacing = Reach.hitCellPad = !Dirt.OldBack && dirt.OnBothFaces && dirt.atlas && Reach is { HasView: true, reachOn: true };
        dirt.layer.Save();
        // Needed by FillWith, which paints through the canvas; the texel loops do their own
        // erasing and use only the clip.
        dirt.layer.op = Comp.DestinationOut;
        // Keeps the repeats inside the touched cell, so that they do not wipe its neighbours on
        // the layer.
        if (dirt.sides != null && dirt.Cells.CellPx(cell) is var rect)
            dirt.layer.ClipRect(rect.X, rect.Y, rect.Width, rect.Height);
    }

    void EndFlat(in RoundStamp acrossSeams)
    {
        // The clip must go first, since the wrapped stamps land in other cells.
        dirt.layer.Restore();
        Reach.wrapFacing = Reach.hitCellPad = false;
        wrapping.WrapStamps(acrossSeams);
    }

    void End(Vector2 at, float radius, float wear, bool onSurface)
    {
        // Skipped when the surface wipe has rubbed the wear off already. The centre is halved
        // because the wear canvas has half the layer's side.
        if (!(onSurface && WearsOnSurface) && dirt.Wear is { } map)
        {
            foreach (var repeat in Repeats)
                StampWear(map.Canvas, RoundStamp.Cone((at + repeat * dirt.S) / 2, 0.6f * radius, wear));
        }
        Reach.touchWay = default;
        dirt.AmountChanged();
    }

    void StampWear(Canvas2D canvas, in RoundStamp stamp)
    {
        if (Dirt.OldStamp)
            FillWith(canvas, stamp, Vector4.One, scale: 2);
        else if (DirtStampBurst.Enabled)
            DirtStampBurst.Wear(canvas, stamp, Reach);
        else
            StampByTexel(canvas, stamp, Vector4.One, scale: 2);
    }

    // Moves each texel towards the target. The scale leads from the canvas's texels to the layer's.
    void StampByTexel<T>(Canvas2D canvas, in T stamp, Vector4 target, int scale) where T : struct, IStamp
    {
        var rect = stamp.Box;
        var box = TexelMath.BoxOf(rect, canvas.Clip);
        var changed = new ChangedTexels();
        // An empty box runs no round, so the division by its width is never reached with zero.
        for (int i = 0; i < box.Width * box.Height; i++)
        {
            int x = box.X + i % box.Width, y = box.Y + i / box.Width;
            // Takes the texel's centre to the layer: x 3 gives 3 at scale 1 and 7 at scale 2, as
            // in DirtStampBurst.Wear.
            int onLayer = TexelMath.At(scale * (x + 0.5f), scale * (y + 0.5f), dirt.S);
            ref var texel = ref canvas.img.Row(y)[x];
            if (texel == target)
                continue;
            float strength =
                stamp.StrengthAt(x + 0.5f, y + 0.5f) * Reach.ReachK(onLayer) * (Reach.wrapFacing ? Reach.FacingAt(onLayer) : 1);
            float cover =
                DirtStampBurst.Covered(y, rect.Y, rect.YMax) * canvas.globalAlpha * DirtStampBurst.Covered(x, rect.X, rect.XMax) * strength;
            if (cover <= 0)
                continue;
            // The film rule is for erasing only; when white is laid, the cover stays as it is.
            if (target == default)
                cover = TexelMath.Taken(texel.W, cover, dirt.LeastLeft);
            texel = target * cover + texel * (1 - cover);
            changed.Add(x, y);
        }
        changed.MarkOn(canvas);
    }

    void FillWith(Canvas2D canvas, IStamp stamp, Vector4 colour, int scale)
    {
        canvas.fillStyle = new ReachPaint(stamp, colour, dirt, scale);
        canvas.FillRect(stamp.Box.X, stamp.Box.Y, stamp.Box.Width, stamp.Box.Height);
    }

    sealed class ReachPaint(IStamp stamp, Vector4 colour, Dirt dirt, int scale) : CanvasPaint
    {
        public override Vector4 At(float x, float y)
        {
            int texel = TexelMath.At(scale * x, scale * y, dirt.S);
            float strength = stamp.StrengthAt(x, y) * dirt.Reach.ReachK(texel);
            // Scale 1 means the layer itself, whose present dirt decides whether the film rule
            // takes all. On the wear canvas the strength is used as it is.
            return colour * (scale == 1 ? TexelMath.Taken(dirt.Texels[texel].W, strength, dirt.LeastLeft) : strength);
        }
    }
}
