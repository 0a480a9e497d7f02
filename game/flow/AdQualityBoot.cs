using Tarvik;
using Tarvik.Core;
using Tarvik.Devkit;

namespace Velmora.Flow;

/// <summary>Starts a platform's service that watches the quality of adverts, where a build has a key for it.</summary>
public static class AdQualityBoot
{
    static AdQualityBoot() => App.Stopped += () => Sdk = null;

    /// <summary>Starts with a key and a user id; without an id the service makes its own.</summary>
    public static Action<string, string?, Callback>? Sdk { get; set; }

    /// <summary>None where it would tell nobody apart, or is too long for the service.</summary>
    public static string? DeviceId
    {
        get
        {
            try
            {
                string id = MySingletonService.Instance<IZDeviceInfoRepository>().DeviceId;
                return id.Length is >= 2 and <= 100 ? id : null;
            }
            catch (Exception fault)
            {
                Log.Warn("[adquality] no device id: " + fault.Message);
                return null;
            }
        }
    }

    public static void Start()
    {
        if ((string?)Settings.Read("ads")?["adQualityKey"] is not { Length: > 0 } key)
        {
            Log.Warn("[adquality] no app key is set for this platform: the service is not started");
            return;
        }
        if (Sdk is not { } start)
        {
            Log.Warn("[adquality] there is a key, but no such service on this platform");
            return;
        }
        try
        {
            string? id = DeviceId;
            start(key, id, new Callback());
            Log.Info("[adquality] init sent, user id " + (id ?? "(SDK's own)"));
        }
        catch (Exception fault)
        {
            Log.Warn("[adquality] init failed: " + fault.Message);
        }
    }

    /// <summary>Hears how the start went.</summary>
    public sealed class Callback
    {
        public void InitSucceeded() => Log.Info("[adquality] init ok");

        public void InitFailed(string code, string message) => Log.Warn($"[adquality] init failed: {code} {message}");
    }
}
