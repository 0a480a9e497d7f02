using Testing;

namespace Look;

/// <summary>The restore sweeps on a whole device: part by part, then all at once.</summary>
sealed class RestorePreviewScene : Exhibit
{
    protected override int StripColumns => 4;

    protected override void Show()
    {
        App.RunSteps(Startup.Steps);
        var shine = BenchGame.Instance!.Level!.Cleaning.Shine;
        foreach (var preview in (Action[])[shine.PreviewRestore, shine.PreviewBrandNew])
        {
            Rig.Seconds(2.5);
            preview();
            for (int frame = 0; frame < 4; frame++)
            {
                Rig.Seconds(0.45);
                AddToStrip(CleaningScene.Middle(Scale));
            }
        }
    }
}
