using Tarvik.Services.Network;
using Tarvik.Services.RemoteConfig;

namespace Tarvik.Services;

public sealed class RemoteConfig4RemoteLog : ITarvikConfig
{
    /// <summary>The codes of those accounts whose log the server wants to see.</summary>
    public string? enable_remote_log_4_codes = "";
}

[ZAMessage("cs_remote_log")]
public sealed class CSRemoteLog : CSMessage
{
    public string? logMessage;
}

/// <summary>Sends the log to the server, for chosen accounts. That is decided once, at the start.</summary>
public static class LogRemote
{
    /// <summary>A line that is written by the sending of a line must not be sent.</summary>
    [ThreadStatic]
    static bool sending;

    static LogRemote() => App.Stopped += () => Log.Written -= Send;

    public static void Init()
    {
        if (AccountManager.Instance.Code <= 0)
            return;
        string codes = ZConfig.Config<RemoteConfig4RemoteLog>().enable_remote_log_4_codes ?? "";
        if (Codes(codes).Contains(AccountManager.Instance.CodeString))
            Log.Written += Send;
    }

    /// <summary>The numbers in a text, whatever stands between them.</summary>
    internal static string[] Codes(string text) =>
        new string([.. text.Select(letter => char.IsAsciiDigit(letter) ? letter : ' ')]).Split(' ', StringSplitOptions.RemoveEmptyEntries);

    static void Send(LogLine line)
    {
        if (sending)
            return;
        sending = true;
        try
        {
            // Why it failed, but not where. No token comes along: whoever reads one logs only the kind of fault.
            string why = line.Fault is { } fault ? $": {fault.GetType().Name}: {fault.Message}" : "";
            new CSRemoteLog { logMessage = line.Text + why }.Send();
        }
        finally
        {
            sending = false;
        }
    }
}
