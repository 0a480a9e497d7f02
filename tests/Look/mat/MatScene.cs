using GameTests;
using Testing;

namespace Look;

/// <summary>"mat-KEY", for every device: all its parts laid out, in the default window, on a tall phone and on a tablet.</summary>
sealed class MatScene(string key) : Exhibit
{
    public MatScene() : this("") { }

    public override string Name => "mat-" + key;

    public override IEnumerable<Exhibit> Variants => GameLevels.Keys.Select(each => new MatScene(each));

    protected override int StripColumns => 3;

    protected override void Show()
    {
        foreach (var (width, height) in MatBench.Windows.Where(window => window.width < window.height))
        {
            MatBench.PlayApart(MatBench.Open(key, (int)(width * Scale), (int)(height * Scale)));
            Rig.Seconds(2);
            AddToStrip();
        }
    }
}
