using Tarvik.Core;

namespace Tarvik.Services;

public static class Const
{
    /// <summary>A bool event: the consent flow has ended.</summary>
    public const string UMP_COMPLETE_EVENT = "tarvik.modules.core.thirdparty.ump.complete";
}

/// <summary>What the game server is told about the device and the app, read once in a run.</summary>
public static class SystemInformation
{
    public static void Run() => Log.Info("SystemInformation.Run()");

    public static class Device
    {
        const string NoAdvertisingId = "---advertisingId-not-initialized---";

        static readonly LazyVal<Readings> readings = new(() => new Readings());

        static Device() => Engine.App.Stopped += readings.Reset;

        public static string DeviceModel => Hardware.Model;
        public static string OperatingSystem => Hardware.OperatingSystem;
        public static string SystemLanguage => Hardware.LanguageName;
        public static string SystemLanguageISO => Hardware.LanguageCode;
        public static string Resolution => readings.Value.Resolution;
        public static int DeviceMemory => Hardware.MemoryMegabytes;
        public static int GraphicsMemorySize => Hardware.GraphicsMemoryMegabytes;
        public static string Platform => SdkSettings.Current.platform;
        public static string DeviceUUID => readings.Value.DeviceId;
        public static string AdvertisingID => readings.Value.AdvertisingId;

        public static void Initialize() => _ = readings.Value;

        public static bool IsDeviceUUIDValid(string? text) => DeviceIds.IsValid(text);

        public static string CreateUniqueString() => DeviceIds.CreateUniqueString();

        sealed class Readings
        {
            public Readings()
            {
                ReadAdvertisingId(consented: false);
                GameEvent<bool>.Register(Const.UMP_COMPLETE_EVENT, ReadAdvertisingId);
            }

            public string Resolution { get; } = $"{Screen.Width}x{Screen.Height}";
            public string DeviceId { get; } = DeviceIds.DeviceId();
            public string AdvertisingId { get; private set; } = NoAdvertisingId;

            void ReadAdvertisingId(bool consented) => AdvertisingId = DeviceIds.AdvertisingId() ?? AdvertisingId;
        }
    }

    public static class App
    {
        public static string Version => SdkSettings.Current.version;
        public static int VersionInt => GetVerInt();
        public static string PackageName => SdkSettings.Current.packageName;
        public static string InstallVendor => SdkSettings.Current.installVendor;

        public static void Initialize() => _ = SdkSettings.Current;

        /// <summary>1.2.3 gives 1,002,003. A part that is missing or no number counts 0.</summary>
        public static int GetVerInt()
        {
            string[] parts = Version.Split('.');
            return Part(0) * 1_000_000 + Part(1) * 1_000 + Part(2);

            int Part(int index) => int.TryParse(parts.ElementAtOrDefault(index), out int number) ? number : 0;
        }
    }
}
