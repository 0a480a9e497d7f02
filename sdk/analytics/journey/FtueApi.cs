namespace Tarvik.Analytics;

/// <summary>A new player's first steps, each told once in an installation.</summary>
public sealed class ZFtueApi(FtueLogService log, LoadStepLogService loadSteps)
{
    public void OnFirstScreen() => log.FirstScreen();

    public void OnTutorialStart(string? tutorialId) => log.TutorialStart(tutorialId);

    public void OnTutorialStep(int stepIndex, string? stepName = null) => log.TutorialStep(stepIndex, stepName);

    public void OnTutorialComplete() => log.TutorialComplete();

    public void OnTutorialSkip() => log.TutorialSkip();

    public void OnLoadStep(LoadKind kind, LoadStep step, long? assetBytes = null, string? errorCode = null) =>
        loadSteps.Report(kind, step, assetBytes, errorCode);
}

public sealed class FtueLogService : MySingleton<FtueLogService>
{
    public void FirstScreen() { }

    public void TutorialStart(string? tutorialId) { }

    public void TutorialStep(int stepIndex, string? stepName) { }

    public void TutorialComplete() { }

    public void TutorialSkip() { }
}
