/*
 * Paints a piece in its own frame, where the shape's box starts at 0,0 and a square is s stage
 * units wide. DrawPart and DrawStrip each make a PartPainter and call its layers from back to
 * front, since each paints over the one before. A layer builds a path on the shared canvas and
 * then fills or strokes it, so no two paths may be built at once. Eyelets works apart from the
 * painter, straight from the squares' own hole flags. Glow, from 0 to 1, brightens bodies and
 * sheen and widens the halo of a led.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Tape;

// A piece as an electronic part, drawn in its own frame with the light from the upper left.
public sealed partial class TapeGame
{
    /// <summary>
    /// Shaded empties and refills this one gradient, so its result must be painted with before
    /// Shaded is called again. The gradients below keep their stops and are only given a new
    /// position at each use.
    /// </summary>
    [Lasts(As.Scratch)] static readonly Gradient Plastic = new();
    static readonly Gradient GoldPin = new Gradient().Stop(0, Board.GoldHi).Stop(1, Board.GoldLo);
    static readonly Gradient ScrewHead = new Gradient().Stop(0, "#f4f6f8").Stop(1, "#8d949e");
    static readonly Gradient CanTop = new Gradient().Stop(0, "#eef4fc").Stop(0.5f, "#c9d6e8").Stop(1, "#9fb0c9");
    static readonly Gradient Dome = new Gradient().Stop(0, "#fff0f0").Stop(0.35f, "rgba(255,120,120,0.9)").Stop(1, "#a8202a");
    static readonly Gradient EyeletSteel = new Gradient().Stop(0, "#fbfcfd").Stop(0.5f, "#b8c0c8").Stop(1, "#6b737c");

    /// <summary>A resistor's bands, and how far along it they lie.</summary>
    static readonly (string Colour, float Share)[] Bands = [("#6b3f22", 0.26f), ("#d63a3a", 0.38f), ("#7a45d1", 0.5f), ("#d4af37", 0.74f)];

    /// <summary>
    /// Chosen by slot modulo the number of colours, so slot 5 has the first colour again.
    /// </summary>
    static readonly (string Light, string Dark)[] PvcTapes =
        [("#f6c945", "#d39a1e"), ("#5b9be0", "#2f66a8"), ("#ece8df", "#b9b3a6"), ("#e8675a", "#b03a33"), ("#6cc07a", "#38834a")];

    /// <summary>The squares come in the order of their ids: marks on the first and the last turn with the piece.</summary>
    static void DrawPart(VCanvas ctx, ReadOnlySpan<Cell> shape, Cell? punched, Kind kind, float s, float glow)
    {
        var part = new PartPainter(ctx, shape, punched, s);
        // The leads come before the body, which then hides their inner ends and leaves only stubs
        // showing.
        if (kind == Kind.chip)
            part.Leads();
        part.Body(KIND[kind].Light, KIND[kind].Dark, glow);
        part.Seams();
        // A chip's sheen runs from 0.05 to 0.27 as glow rises from 0 to 1, that of the other kinds
        // from 0.16 to 0.38.
        part.Sheen((kind == Kind.chip ? 0.05f : 0.16f) + 0.22f * glow);
        part.Marks(kind, glow);
    }

    /// <summary>On a cord the same squares are strips of insulating tape, one colour to a piece.</summary>
    static void DrawStrip(VCanvas ctx, ReadOnlySpan<Cell> shape, int slot, float s, float glow)
    {
        var strip = new PartPainter(ctx, shape, punched: null, s);
        var (light, dark) = PvcTapes[slot % PvcTapes.Length];
        strip.Body(light, dark, glow);
        strip.Seams();
        // Without glow the alpha is 0, so a strip is matt until the win.
        strip.Sheen(0.22f * glow);
    }

    /// <summary>
    /// Rims the holes of a piece whose squares are k units wide. On a laid piece the hole is only a
    /// faint shade, so that what lies beneath shows through; otherwise it is opaque and dark, with
    /// a small glint.
    /// </summary>
    static void Eyelets(VCanvas ctx, Sq[] shape, float k, bool laid)
    {
        float outer = 0.3f * k;
        float hole = 0.19f * k;
        foreach (var q in shape)
        {
            if (!q.h)
                continue;
            var at = new Pt((q.x + 0.5f) * k, (q.y + 0.5f) * k);
            // The stroke is centred between the two radii and as wide as their difference: at k =
            // 100 it has radius 24.5 and width 11, and so fills 19 to 30.
            Ring(ctx, at, (outer + hole) / 2, EyeletSteel.Along(at.x - outer, at.y - outer, at.x + outer, at.y + outer), outer - hole);
            Ring(ctx, at, outer, Css.C("rgba(0,0,0,0.25)"), 1);
            Disc(ctx, at, hole, Css.C(laid ? "rgba(0,0,0,0.18)" : "#141a18"));
            if (!laid)
                Disc(ctx, at + new Vector2(0.3f, 0.35f) * hole, 0.45f * hole, Css.C("rgba(255,255,255,0.12)"));
        }
    }

    /// <summary>Paints one piece. Lengths that aren't multiplied by s are in squares.</summary>
    readonly ref struct PartPainter
    {
        /// <summary>The side that shows under a piece.</summary>
        const float Thickness = 0.05f;

        readonly VCanvas ctx;
        readonly ReadOnlySpan<Cell> shape;
        readonly Cell? punched;
        readonly float s;
        readonly int w;
        readonly int h;

        /// <summary>
        /// The shape must have at least one square, because several marks read its first and last.
        /// A null punched square means that no windings are left out.
        /// </summary>
        public PartPainter(VCanvas ctx, ReadOnlySpan<Cell> shape, Cell? punched, float s)
        {
            this.ctx = ctx;
            this.shape = shape;
            this.punched = punched;
            this.s = s;
            (w, h) = ShapeSize(shape);
        }

        /// <summary>
        /// Decides which axis counts as along the piece. A box as wide as it is high counts as
        /// lying, so along is then x.
        /// </summary>
        bool Tall => w < h;

        int Length => Math.Max(w, h);

        /// <summary>From a cell's edge to the body, in stage units.</summary>
        float Inset => MathF.Max(1, 0.05f * s);

        /// <summary>
        /// Two leads to a square on each long side, but none where a neighbouring square would
        /// cover them.
        /// </summary>
        public void Leads()
        {
            // At least 2 stage units wide: at s = 20 that makes 0.1 of a square instead of 0.09.
            float lead = MathF.Max(2 / s, 0.09f);
            ctx.BeginPath();
            foreach (var c in shape)
            {
                (int along, int across) = Lengthwise(c);
                foreach (float place in (ReadOnlySpan<float>)[0.3f, 0.7f])
                {
                    // With a lead of 0.09 the bar starts 0.054 outside the square and ends 0.072
                    // inside, past the body's inset of 0.05, so no gap opens between them. The far
                    // side mirrors this.
                    if (!(Tall ? Has(c, -1, 0) : Has(c, 0, -1)))
                        AddBar(along + place - lead / 2, across - 0.6f * lead, lead, 1.4f * lead, 0.02f);
                    if (!(Tall ? Has(c, 1, 0) : Has(c, 0, 1)))
                        AddBar(along + place - lead / 2, across + 1 - 0.8f * lead, lead, 1.4f * lead, 0.02f);
                }
            }
            ctx.FillPath(Css.C("#c9ced6"));
        }

        public void Body(string light, string dark, float glow)
        {
            // The lowest layer is the same outline moved down, of which only the lower edge stays
            // visible as the piece's side.
            Silhouette(Inset, 0, Thickness * s);
            ctx.FillPath(Css.Mix(dark, "#160c06", 0.42f));

            // The top is laid a little short of its edge, most at the upper left: a lit rim, which sets a dark part off the dark tray.
            float rim = MathF.Max(0.7f, 0.02f * s);
            Silhouette(Inset, 0, 0);
            ctx.FillPath(Shaded(Css.Mix(light, "#ffffff", 0.3f + 0.4f * glow), Css.Mix(dark, "#ffffff", 0.14f + 0.3f * glow)));
            // Shrinking by rim and moving by half of it leaves 1.5 rims of light at the upper left
            // and 0.5 at the lower right.
            Silhouette(Inset + rim, rim / 2, rim / 2);
            ctx.FillPath(Shaded(Css.C(light), Css.C(dark)));
        }

        /// <summary>A groove between neighbouring squares, so that they can be counted.</summary>
        public void Seams()
        {
            // The dark line lies half a unit before the border and the light one half a unit after
            // it, so the two strokes, each one unit wide, sit side by side.
            Grooves(-0.5f);
            StrokeIn(ctx, Css.C("rgba(0,0,0,0.28)"), 1);
            Grooves(0.5f);
            StrokeIn(ctx, Css.C("rgba(255,255,255,0.2)"), 1);
        }

        public void Sheen(float alpha)
        {
            (float width, float height) = (0.8f * s - 2 * Inset, MathF.Max(2, 0.1f * s));
            // The highlights are added to one path with fresh: false, so the path has to be
            // emptied here first.
            ctx.BeginPath();
            foreach (var c in shape)
                RR(ctx, (c.x + 0.1f) * s + Inset, (c.y + 0.06f) * s + Inset, width, height, Inset, fresh: false);
            ctx.FillPath(Colour.White.WithAlpha(alpha));
        }

        public void Marks(Kind kind, float glow)
        {
            switch (kind)
            {
                case Kind.chip:
                    ChipMarks();
                    break;
                case Kind.res:
                    ResistorBands();
                    break;
                case Kind.cap:
                    CapacitorMarks();
                    break;
                case Kind.bat:
                    BatteryMarks();
                    break;
                case Kind.led:
                    LedMarks(glow);
                    break;
                case Kind.header:
                    Sockets();
                    break;
                case Kind.term:
                    Screws();
                    break;
                // Any kind not named above gets windings, a newly added one too.
                default:
                    Windings();
                    break;
            }
        }

        void ChipMarks()
        {
            Disc(ctx, new Pt((shape[0].x + 0.3f) * s, (shape[0].y + 0.3f) * s), 0.08f * s, Css.C("rgba(0,0,0,0.45)"));
            // A plate keeps the grooves out of the lettering.
            float size = MathF.Max(7, 0.22f * s);
            RR(ctx, w * s / 2 - 1.75f * size, h * s / 2 - 0.62f * size, 3.5f * size, 1.24f * size, 0.25f * size);
            ctx.FillPath(Css.C("#292c35"));
            Txt(ctx, "IC-74", w * s / 2, h * s / 2, size, 700, Css.C("rgba(235,240,245,0.55)"), face: FontFace.Mono);
        }

        void ResistorBands()
        {
            // The share marks the middle of a band, hence the 0.06, half its width. On a length of
            // 3 the share 0.5 gives a band from 1.44 to 1.56.
            foreach ((string colour, float share) in Bands)
                FillBar(colour, share * Length - 0.06f, 0.16f, 0.12f, 0.68f, 0.03f);
        }

        void CapacitorMarks()
        {
            FillBar("rgba(220,235,255,0.5)", 0.08f, Lengthwise(shape[0]).Across + 0.68f, Length - 0.16f, 0.16f, 0.05f);
            var at = Centre(shape[0]);
            float r = 0.27f * s;
            // The shade has to be painted before the disc that covers its middle.
            Seat(at, r);
            Disc(ctx, at, r, CanTop.Along(at.x - r, at.y - r, at.x + r, at.y + r));
            Cross(ctx, at, 0.16f * s);
            StrokeIn(ctx, Css.C("rgba(70,90,120,0.6)"), MathF.Max(1, 0.035f * s));
        }

        void BatteryMarks()
        {
            (int along, int across) = Lengthwise(shape[0]);
            // The contact sticks out 0.06 beyond the end where the first square lies. At the near
            // end it spans -0.06 to 0.12; with the first square at 2 it spans 2.88 to 3.06.
            FillBar("#d7dce3", along == 0 ? -0.06f : along + 0.88f, across + 0.3f, 0.18f, 0.4f, 0.06f);
            float size = MathF.Max(9, 0.42f * s);
            var ink = Css.C("rgba(60,30,0,0.55)");
            Txt(ctx, "+", Cx(shape[0].x), Cx(shape[0].y) + 0.02f * s, size, 800, ink, face: FontFace.Sans);
            Txt(ctx, "−", Cx(shape[^1].x), Cx(shape[^1].y), size, 800, ink, face: FontFace.Sans);
            // Inset is in stage units while FillBar takes squares, hence the division by s.
            FillBar("rgba(60,30,0,0.25)", 0.1f, 0.78f, Length - 0.2f, Inset / s, 0.025f);
        }

        void LedMarks(float glow)
        {
            (int along, int across) = Lengthwise(shape[^1]);
            float leg = MathF.Max(1.5f / s, 0.06f);
            FillBar("#c9ced6", along + 0.25f, across + 0.36f - leg / 2, 0.5f, leg, 0.03f);
            FillBar("#c9ced6", along + 0.25f, across + 0.64f - leg / 2, 0.5f, leg, 0.03f);

            var at = Centre(shape[0]);
            // The shadow settings would otherwise spill onto whatever is drawn next.
            ctx.Save();
            ctx.ShadowColor = Css.C("rgba(255,90,90,0.9)");
            // The halo's blur grows from 0.175 s without glow to 0.5 s at full glow.
            ctx.ShadowBlur = 0.5f * s * (0.35f + 0.65f * glow);
            Disc(ctx, at, 0.3f * s, Dome.Between(at.x - 0.1f * s, at.y - 0.1f * s, 1, at.x, at.y, 0.32f * s));
            ctx.Restore();
        }

        void Sockets()
        {
            // Half the side of the pin.
            float pin = 0.09f * s;
            foreach (var c in shape)
            {
                var at = Centre(c);
                RR(ctx, at.x - 0.19f * s, at.y - 0.19f * s, 0.38f * s, 0.38f * s, 0.05f * s);
                ctx.FillPath(Css.C("#2a2b30"));
                ctx.FillStyle = GoldPin.Along(at.x - pin, at.y - pin, at.x + pin, at.y + pin);
                ctx.FillRect(at.x - pin, at.y - pin, 2 * pin, 2 * pin);
            }
        }

        void Screws()
        {
            foreach (var c in shape)
            {
                var at = Centre(c);
                Seat(at, 0.23f * s);
                Disc(ctx, at, 0.23f * s, ScrewHead.Between(at.x - 0.08f * s, at.y - 0.08f * s, 1, at.x, at.y, 0.24f * s));
                ctx.BeginPath();
                // AddLine takes a start and an offset: the slot runs from lower left to upper
                // right through the screw's centre.
                AddLine(ctx, at.x - 0.13f * s, at.y + 0.13f * s, 0.26f * s, -0.26f * s);
                StrokeIn(ctx, Css.C("#4b525c"), MathF.Max(1.5f, 0.06f * s));
            }
        }

        void Windings()
        {
            // Three passes over the same wires give them roundness: a wide shade to the right, the
            // copper, then a thin light to the left. At s = 50 the widths are 4.2, 3.5 and 1.05.
            float wire = MathF.Max(1.5f, 0.07f * s);
            ctx.LineCap = LineCap.Round;
            Wires(0.3f * wire);
            StrokeIn(ctx, Css.C("rgba(30,14,60,0.35)"), 1.2f * wire);
            Wires(0);
            StrokeIn(ctx, Css.C("rgba(232,150,80,0.9)"), wire);
            Wires(-0.16f * wire);
            StrokeIn(ctx, Css.C("rgba(255,222,170,0.7)"), 0.3f * wire);
            // No Save surrounds the strokes, so the cap is put back by hand for later drawing.
            ctx.LineCap = LineCap.Butt;
        }

        void Wires(float shift)
        {
            ctx.BeginPath();
            foreach (var c in shape)
            {
                // Around an eyelet, only their ends would stick out.
                if (c == punched)
                    continue;
                // The tops stand at 0.18, 0.40 and 0.62 and each foot is 0.2 further right, so the
                // last ends at 0.82 and the group is centred in its square.
                for (int i = 0; i < 3; i++)
                    AddLine(ctx, (c.x + 0.18f + 0.22f * i) * s + shift, (c.y + 0.26f) * s, 0.2f * s, 0.52f * s);
            }
        }

        /// <summary>The shade around a round thing that stands on the body.</summary>
        void Seat(Pt at, float r) => Disc(ctx, at + new Vector2(0.012f, 0.02f) * s, r + 0.02f * s, Css.C("rgba(0,0,0,0.25)"));

        /// <summary>Rounded squares, joined from middle to middle so that the outline has no nicks.</summary>
        void Silhouette(float inset, float dx, float dy)
        {
            float side = s - 2 * inset;
            ctx.BeginPath();
            foreach (var c in shape)
            {
                (float x, float y) = (c.x * s + inset + dx, c.y * s + inset + dy);
                RR(ctx, x, y, side, side, MathF.Max(3, 0.14f * s), fresh: false);
                // Looking only right and down joins each pair once. At s = 40 and inset 2 the
                // first square ends at 38 and the next begins at 42; this bar runs from 20 to 60
                // and closes the gap.
                if (Has(c, 1, 0))
                    ctx.Rect(x + side / 2, y, s, side);
                if (Has(c, 0, 1))
                    ctx.Rect(x, y + side / 2, side, s);
                // Where four squares meet, the bars leave a small hole in the middle, which this
                // fills.
                if (Has(c, 1, 0) && Has(c, 0, 1) && Has(c, 1, 1))
                    ctx.Rect(x + side / 2, y + side / 2, s, s);
            }
        }

        /// <summary>
        /// Adds each shared border once, from the square left of it or above it, and stops 0.16
        /// short of both ends. The shift is in stage units and moves a line only across its own
        /// direction.
        /// </summary>
        void Grooves(float shift)
        {
            ctx.BeginPath();
            foreach (var c in shape)
            {
                if (Has(c, 1, 0))
                    AddLine(ctx, (c.x + 1) * s + shift, (c.y + 0.16f) * s, 0, 0.68f * s);
                if (Has(c, 0, 1))
                    AddLine(ctx, (c.x + 0.16f) * s, (c.y + 1) * s + shift, 0.68f * s, 0);
            }
        }

        /// <summary>
        /// The axis runs from the box's upper left to its foot at 0.4 of the width, so the shading
        /// falls mostly downwards with a slight slant.
        /// </summary>
        Gradient Shaded(Colour top, Colour foot) => Plastic.ClearStops().Stop(0, top).Stop(1, foot).Along(0, 0, 0.4f * w * s, h * s);

        /// <summary>A rounded bar, measured along the piece and across it, whichever way the piece lies.</summary>
        void AddBar(float along, float across, float length, float width, float radius)
        {
            (float x, float y, float dx, float dy) = Tall ? (across, along, width, length) : (along, across, length, width);
            RR(ctx, x * s, y * s, dx * s, dy * s, radius * s, fresh: false);
        }

        /// <summary>
        /// Starts a new path, and so drops any that is still being built.
        /// </summary>
        void FillBar(string colour, float along, float across, float length, float width, float radius)
        {
            ctx.BeginPath();
            AddBar(along, across, length, width, radius);
            ctx.FillPath(Css.C(colour));
        }

        (int Along, int Across) Lengthwise(Cell c) => Tall ? (c.y, c.x) : (c.x, c.y);

        bool Has(Cell from, int dx, int dy) => shape.Contains(C(from.x + dx, from.y + dy));

        /// <summary>
        /// Serves rows as well as columns, since squares are as high as they are wide.
        /// </summary>
        float Cx(int v) => (v + 0.5f) * s;

        Pt Centre(Cell c) => new(Cx(c.x), Cx(c.y));
    }
}
