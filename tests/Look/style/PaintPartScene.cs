/*
 * Paints the whole device in one colour and one part in another, and shows it in two rounds of
 * eight pictures. The first round turns the device by hand; the second follows the finish that
 * AutoFinishPaint starts, once the phase is Done.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>"paint-part2" and "paint-part8": one part in another colour than the rest, from all round and as all parts float.</summary>
sealed class PaintPartScene(int job, string id) : Exhibit
{
    const int Pink = 6, Purple = 4;

    public PaintPartScene() : this(StyleBench.PaintJob, "handset") { }

    public override string Name => $"paint-part{job + 1}";
    public override IEnumerable<Exhibit> Variants => [new PaintPartScene(), new PaintPartScene(7, "tail")];
    public override (int Width, int Height) Size => (1280, 800);
    protected override int StripColumns => 4;

    protected override void Show()
    {
        const int Views = 8, Moments = 8;
        var level = StyleBench.Open(job);
        // Dipping chooses the colour, so it must come before FillRest, which fills the coat
        // without a brush stroke.
        level.Dip(Pink).Release();
        level.Styling.stylePart!.style.coat!.FillRest();
        Rig.Seconds(1);
        level.BrushOnly(level.byId[id], Purple);
        for (int view = 0; view < Views; view++)
        {
            // Turns 45 degrees about the device's own top direction, taken into the world anew
            // each time. The first picture is already turned, and the eighth is back at the start.
            level.device.Rotation = Maths.AngleAxis(360f / Views, level.device.DirectionToWorld(level.View.Top)) * level.device.Rotation;
            Rig.Seconds(0.5);
            AddToStrip();
        }
        level.Styling.AutoFinishPaint();
        Rig.Until(() => level.phase == Phase.Done);
        for (int moment = 0; moment < Moments; moment++)
        {
            Rig.Seconds(0.6);
            AddToStrip();
        }
    }
}
