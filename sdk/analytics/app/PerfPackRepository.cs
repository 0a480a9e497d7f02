namespace Tarvik.Analytics;

/// <summary>How smoothly the game runs, on which screen, on how warm a device.</summary>
public sealed class PerfPackRepository : MySingleton<PerfPackRepository>
{
    public string? CurrentScreen => null;
    public PopupKind? CurrentPopupKind => null;

    public void SetDeviceState(int? thermalOrdinal, bool? lowPower) { }

    public void SetAdOverlay(bool showing) { }

    public void PutPack(FieldMap pairs) { }

    public void PutScreen(FieldMap pairs) { }

    /// <summary>Leaves the counters as they are.</summary>
    public void PeekPack(FieldMap pairs) { }
}
