using Tarvik;

namespace Velmora.Shop;

// What the saved choices do, with or without an open panel.
public sealed partial class SettingsPanel
{
    public static void ApplyGraphics()
    {
        Quality.Choose(Save.Data.gfx);
        ApplyTextures();
    }

    public static void ApplyTextures() => Texture.SkippedMips = GfxTune.HalfTextures ?? Save.Data.gfx == "low" ? 1 : 0;

    public static void ApplyFps()
    {
        string choice = Save.Data.fps;
        (App.Host as Window)?.VerticalSync = false;
        int panel = Math.Max(60, PanelRate.Own);
        int target = Quality.ProbeFps > 0 ? Quality.ProbeFps : choice switch { "max" => panel, "30" => 30, "120" => 120, _ => 60 };
        App.FrameRateTarget = Pacing.MaxFps = target;
        Pacing.AutoFps = () => Save.Data.fps == "auto";
        Pacing.Rests = () => Save.Data.fps == "60";
        Pacing.RestOn = () => CheatView.FramesRest;
        Pacing.LowCapOk = () => Save.Data.fps is "auto" or "60";
        PanelRate.For(Pacing.LowCapOk() && Quality.FpsCap > 0 ? Math.Min(target, Quality.FpsCap) : target);
        Log.Info($"[fps] pick {choice}, at most {target}, vSync 0, panel {panel} Hz");
    }

    /// <summary>The tier and the card; a driver that draws without one has a name that tells the player nothing.</summary>
    public static string GraphicsInfo() => TierName + (Save.Data.gfx == "auto" ? $" ({Lang.T("Settings/Auto", "Auto")})" : "")
        + (Quality.Hardware.GpuName is { Length: > 0 } card && !Gpu.IsSoftware ? " · " + card : "");

    static string TierName => Quality.Tier switch
    {
        "high" => Lang.T("Settings/High", "High"),
        "medium" => Lang.T("Settings/Medium", "Medium"),
        _ => Lang.T("Settings/Low", "Low"),
    };

    public static void OpenCustomerCare(string url, string id) => Browser.Open(CustomerCareLink(url, id));

    /// <summary>The address, else the messenger's page for the id; none where that would lead nowhere.</summary>
    public static string? CustomerCareLink(string url, string id)
    {
        if (url != "")
            return Browser.Accepts(url) ? url : null;
        if (id == "" || !id.All(char.IsAsciiLetterOrDigit) || Settings.Read("social") is not { } social)
            return null;
        string messenger = ((string?)social["messengerUrl"] ?? "").Trim();
        // Without an end to its host, the id would become part of that.
        return Browser.Accepts(messenger) ? new Uri(messenger).AbsoluteUri + id : null;
    }
}
