using GameTests;
using Testing;

namespace Look;

/// <summary>
/// "widemat-KEY", for every device: all its parts in wide windows, 16:10 and 16:9, taken out by clicks, and pulled off and let go wherever the
/// hand happened to be.
/// </summary>
sealed class WideMatScene() : DeviceExhibit<WideMatScene>("widemat")
{
    protected override int StripColumns => 2;

    protected override void Show()
    {
        foreach (int width in new[] { 1280, 1422 })
        {
            var level = MatBench.Open(Key, (int)(width * Scale), (int)(800 * Scale));
            if (width == 1280)
                MatBench.TakeApart(level);
            else
                MatBench.Scatter(level, new Random(2));
            Rig.Until(() => level.Order.tearDone && !level.AnyBusy);
            Rig.Seconds(3);
            AddToStrip();
            var audit = new MatAudit(BenchGame.Instance!);
            var under = level.parts.FindAll(Mat.LiesOnMat).Select(part => (part, share: audit.ShareBehindDevice(part))).Where(each => each.share > 0.05f);
            Console.WriteLine($"{Key} {width} notch {level.Mat.Places.agreed?.Notch}: {string.Join(' ', under.Select(each => $"{each.part} {each.share:P0}"))} {string.Join("; ", audit.Faults())}");
        }
    }
}
