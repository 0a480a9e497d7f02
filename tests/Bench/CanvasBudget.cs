/*
 * Builds the layers once, then times whole frames on them: idle, with one text changed, and with
 * one text moved. Each of these rows also names how many labels a single frame rebuilt, which
 * tells whether a small change stays small. If a graphics device starts, a last row times the
 * drawing. The rows go into a list because a lambda can't yield.
 */
using Testing;

namespace Bench;

/// <summary>What the interface costs before the card is asked to draw: thirty layers, each with ten pictures and ten texts.</summary>
sealed class CanvasBudget : Budget
{
    const int Layers = 30, Rows = 10;

    public override IEnumerable<Row> Measure()
    {
        var rows = new List<Row>();
        Rig.Run(() =>
        {
            var world = new BenchWorld(new Node("camera").Add<Camera>());
            world.Fit(Screen.Width, Screen.Height, forcePc: false);
            UiKit.Init(world);
            // MakeLayer is lazy, so this spread is what builds the layers: 30 times 10 gives 300
            // texts.
            Label[] texts = [.. Enumerable.Range(0, Layers).SelectMany(MakeLayer)];
            // Made beforehand, from $0 to $693, so that formatting doesn't count as allocation of
            // the interface.
            string[] amounts = [.. Enumerable.Range(0, 100).Select(cash => $"Repairs: ${cash * 7}")];
            int turn = 0;

            rows.Add(Measure($"{Layers} idle layers, {texts.Length} texts", 0.05, texts, () => { }));
            // The running turn gives a different string on each call; setting the same one again
            // might measure no change at all.
            rows.Add(Measure("the same with one text changed", 0.1, texts, () => texts[0].Text = amounts[turn++ % amounts.Length]));
            rows.Add(Measure("the same with one text moved", 0.1, texts, () => texts[0].Rect.Position = new Vector2(turn++ % 50, 0)));
            if (Gpu.Start())
                rows.Add(MeasureDrawing());
        });
        return rows;
    }

    static Row Measure(string what, double limit, Label[] texts, Action change)
    {
        void Frame()
        {
            // The change comes first, so that the layout and rebuilding it causes fall into the
            // same measured frame.
            change();
            UiKit.LayoutAll();
            App.Frame();
            Canvas.PrepareAll();
        }

        var cost = Time(Frame);
        // Counted over one extra frame after the timing, when the many frames before it have left
        // nothing from the building of the layers to catch up on.
        int before = texts.Sum(text => text.Rebuilds);
        Frame();
        int rebuilt = texts.Sum(text => text.Rebuilds) - before;
        return new Row($"{what} ({rebuilt} rebuilt)", limit, cost.Milliseconds, Bytes: cost.Bytes, MustNotAllocate: true);
    }

    /// <summary>A software driver does part of its painting on this thread, so the time only informs.</summary>
    static Row MeasureDrawing()
    {
        const int shown = 3;
        // Leaves only the first three layers shown and doesn't restore the others, so this
        // measurement has to come last.
        foreach (var layer in UiLayer.all.Skip(shown))
            layer.Shown = false;
        var cost = Time(() => Display.Draw(), callsInARound: 5);
        return new Row($"handing {shown} of these layers to the card", null, cost.Milliseconds, Bytes: cost.Bytes, MustNotAllocate: true);
    }

    static IEnumerable<Label> MakeLayer(int order)
    {
        var layer = new UiLayer($"Layer {order}", order);
        for (int row = 0; row < Rows; row++)
        {
            var plate = UiKit.Rect("plate", layer.stage, Colour.White, 20, 40 * row, 300, 36, UiKit.Round(8));
            var text = UiKit.Txt("t", plate, 20, Colour.Black, TextAnchor.MiddleLeft, 10, 0, 280, 36);
            text.Text = "Teardown & cleaning";
            yield return text;
        }
    }
}
