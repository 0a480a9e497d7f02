namespace Tarvik.Analytics;

/// <summary>Watches for errors, frozen frames and lack of memory, and finds out how the last run ended.</summary>
public sealed class AppIssueLogService : MySingleton<AppIssueLogService>
{
    public void Tick(float unscaledDeltaSec) { }

    public void OnFocusChanged(bool hasFocus) { }

    public void OnLowMemory() { }

    public void MarkClean() { }
}
