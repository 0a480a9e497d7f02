namespace Tarvik.Analytics;

/// <summary>Which screen the player sees. A name that begins with "popup:" lies over the last one.</summary>
public sealed class ZSurfaceApi(PerfScreenLogService service)
{
    public void Enter(string? name, PopupKind? kind = null) => service.Enter(name, kind);

    public void Exit() => service.Exit();
}

public sealed class PerfScreenLogService : MySingleton<PerfScreenLogService>
{
    public void Enter(string? name, PopupKind? kind) { }

    public void Exit() { }

    public void NoteTargetFpsAtOpen(int targetFps) { }
}
