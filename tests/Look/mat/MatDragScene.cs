using GameTests;
using Testing;

namespace Look;

/// <summary>"matdrag-KEY", for every device: all its parts while the window's edge is dragged from wide to tall and back, and when it rests.</summary>
sealed class MatDragScene() : DeviceExhibit<MatDragScene>("matdrag")
{
    const int Frames = 60, Pictures = 6;

    protected override int StripColumns => 4;

    protected override void Show()
    {
        MatBench.TakeApart(MatBench.Open(Key, (int)(1500 * Scale), (int)(844 * Scale)));
        Rig.Seconds(4);
        foreach (var (from, to) in new[] { (1500, 475), (475, 1500) })
        {
            AddToStrip();
            for (int frame = 1; frame <= Frames; frame++)
            {
                Screen.Resize((int)(float.Lerp(from, to, frame / (float)Frames) * Scale), (int)(844 * Scale));
                Rig.Frames();
                if (frame % (Frames / Pictures) == 0)
                    AddToStrip();
            }
            Rig.Seconds(0.3);
            AddToStrip();
        }
    }
}
