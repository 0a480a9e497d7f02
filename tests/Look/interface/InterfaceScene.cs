/*
 * Fits the stage once, then builds, shoots and closes one screen per language, so that no two
 * overlap.
 */
namespace Look;

/// <summary>The sample screen in five languages.</summary>
sealed class InterfaceScene : Exhibit
{
    protected override void Show()
    {
        SampleScreen.FitStage();
        foreach (var words in SampleWords.All)
        {
            var screen = new SampleScreen(words);
            Shoot(words.Language);
            screen.Close();
        }
    }
}
