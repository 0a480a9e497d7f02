/*
 * Draws the size row of the style card and turns a finger on its track into a percentage. Build
 * lays out the pieces and registers one hit whose Grabbed and Dragged both run Slide. Build and
 * Slide pass their value through Set, which snaps it and moves knob, fill and figure together. The
 * rects and the label are null until Build has run.
 */
namespace Velmora.Bench;

/// <summary>The style card's row for the size of the next sticker.</summary>
sealed class ScaleSlider(BenchUi dock, CanvasRect card)
{
    const float Least = 50, Most = 250, Step = 10, Knob = 24, PillW = 50;

    CanvasRect knob = null!, fill = null!;
    Label figure = null!;
    float left, width, percent;

    public void Build(float y, float shown, Colour ink, Action<float> changed)
    {
        var (pen, caption, pillX) = (dock.Pen, Lang.T("Bench/Scale", "Scale"), dock.DockW - 38);
        float captionW = StyleKit.Width(caption, 14) + 4;
        (left, width) = (captionW + 26, dock.DockW - 24 - captionW - PillW);
        StyleKit.Txt(card, caption, 14, ink, TextAnchor.MiddleLeft, 20, y, captionW + 6, 23, stroke: true);
        pen.Sliced(card, "slider_track", left, y + 0.5f, width, 22);
        fill = UiKit.Place(UiKit.NewRect("fill", card), left, y - 0.5f, width, 26);
        // The fill art keeps the full width of the track; Set narrows this clipping box over it,
        // so the art is cut off and not squeezed.
        fill.Node.Add(new RectClip());
        pen.Sliced(fill, "slider_fill", 0, 1, width, 22);
        knob = UiKit.Place(UiKit.NewRect("knob", card), left, y - 0.5f, Knob, Knob);
        pen.Piece(knob, "slider_knob", 0, 0);
        pen.Sliced(card, "pill_pct", pillX, y, PillW, 23);
        figure = StyleKit.Txt(card, "", 12, CardArt.PillInk, TextAnchor.MiddleCentre, pillX, y, PillW, 23, stroke: true);
        Set(shown);
        var area = new Rect(left, y - 1.5f, width, 26);
        dock.AddHit(new BenchUi.Hit { kind = "slider", r = area, inCard = true, Grabbed = Slide, Dragged = Slide });

        void Slide(Vector2 finger)
        {
            float before = percent;
            // The finger aims at the knob's middle, so half a knob comes off and the travel is
            // width - Knob. With a travel of 150, a finger 78 into it gives 50 + 200 * 0.52 = 154,
            // which Set snaps to 150. Max keeps the divisor above zero on a track no wider than
            // the knob.
            Set(Least + (Most - Least) * (finger.X - dock.CardX - left - Knob / 2) / MathF.Max(1, width - Knob));
            // A drag within one step of ten reports nothing, nor does the Set in Build.
            if (percent != before)
                changed(percent);
        }
    }

    public Vector2? PointOf(float value) => dock.Centre(hit => hit.kind == "slider") is { } middle
        ? middle with { X = dock.CardX + KnobLeft(value) + Knob / 2 }
        : null;

    float KnobLeft(float value) => left + Maths.InverseLerp(Least, Most, value) * (width - Knob);

    void Set(float value)
    {
        percent = Math.Clamp(MathF.Round(value / Step) * Step, Least, Most);
        knob.Position = knob.Position with { X = KnobLeft(percent) };
        fill.Size = fill.Size with { X = Maths.InverseLerp(Least, Most, percent) * width };
        figure.Text = $"{percent:0}%";
    }
}
