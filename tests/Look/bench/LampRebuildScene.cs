using GameTests;
using Testing;

namespace Look;

/// <summary>The desk lamp's rebuild, as the game turns it to each part that goes back.</summary>
sealed class LampRebuildScene : Exhibit
{
    protected override void Show()
    {
        var level = CleanBench.Open(2);
        Rig.Seconds(1);
        while (!level.Assembling)
        {
            _ = level.Shortcuts.CheatSkipStep();
            Rig.Seconds(4);
        }
        while (level.Hints.HintPart() is { inDevice: false } next)
        {
            _ = level.View.FaceForFit(next);
            Rig.Seconds(1.2);
            AddToStrip();
            _ = level.Moves.Install(next);
            Rig.Seconds(1.5);
        }
    }
}
