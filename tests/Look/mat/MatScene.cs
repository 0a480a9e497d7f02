using GameTests;
using Testing;

namespace Look;

/// <summary>"mat-KEY", for every device: all its parts laid out, in the default window, on a tall phone and on a tablet.</summary>
sealed class MatScene() : DeviceExhibit<MatScene>("mat")
{
    protected override int StripColumns => 3;

    protected override void Show()
    {
        foreach (var (width, height) in MatBench.Windows.Where(window => window.width < window.height))
        {
            MatBench.PlayApart(MatBench.Open(Key, (int)(width * Scale), (int)(height * Scale)));
            Rig.Seconds(2);
            AddToStrip();
        }
    }
}
