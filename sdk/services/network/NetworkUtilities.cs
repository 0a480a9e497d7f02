using Tarvik.Core;

namespace Tarvik.Services.Network;

/// <summary>Random ids of messages and sessions.</summary>
public static class UUIDUtil
{
    public static string UUID36() => Guid.NewGuid().ToString();

    /// <summary>Sixteen upper-case hexadecimal digits.</summary>
    public static string UUID16() => Encryption.SHA1Hash(UUID36())[..16].ToUpperInvariant();
}

/// <summary>The device's clock, for message headers.</summary>
public static class TimeUtils
{
    public static readonly DateTime Jan1st1970 = DateTime.UnixEpoch;

    public static long CurrentTimeMillis() => MyTime.CurrentTimeMillis;
}

public static class LogUtil
{
    /// <summary>Messages are never written: they carry tokens.</summary>
    public static void Log(object message) { }

    public static void Log(string text) => Engine.Log.Info(text);

    public static void Warning(string text) => Engine.Log.Warn(text);

    public static void Error(string text) => Engine.Log.Error(text);
}

public static class Extension
{
    public static bool IsGenericList(this Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>);
}
