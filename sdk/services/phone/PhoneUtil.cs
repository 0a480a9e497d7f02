using System.Collections;
using Tarvik.Services.Network;

namespace Tarvik.Services;

[ZAMessage("sc_capture_screenshot_req")]
public sealed class SCCaptureScreenshotReq : SCMessage
{
    public override void OnData() => PhoneUtil.OnRequest();
}

[ZAMessage("cs_capture_screenshot_rsp")]
public sealed class CSCaptureScreenshotRsp : CSMessage
{
    /// <summary>A PNG file.</summary>
    public byte[]? screenshotData;
}

/// <summary>
/// Shows the game server the game's own picture, and nothing else of the screen: once the current level is there and has settled. After the
/// first request each level is pictured ahead.
/// </summary>
public sealed class PhoneUtil : Core.PersistentSingleton<PhoneUtil>
{
    /// <summary>A request that the game answers with true while a level is on screen.</summary>
    public const string LEVEL_LOADED_REQUEST = "tarvik.game.pondle.gameplay.level_loaded";

    const float PollSeconds = 0.25f;

    static bool wanted, pending;

    /// <summary>Counts the levels. A picture belongs to the one that was there when its making began.</summary>
    static int round;

    Routine? taking;

    /// <summary>Between the two hooks.</summary>
    bool reading;

    static PhoneUtil() => App.Stopped += () =>
    {
        ResetStatics();
        (BeforeCapture, AfterCapture, SettleSeconds) = (null, null, 0.5f);
    };

    public static float SettleSeconds { get; set; } = 0.5f;

    /// <summary>The game may tidy the screen for the picture.</summary>
    public static Action? BeforeCapture { get; set; }
    public static Action? AfterCapture { get; set; }

    /// <summary>Otherwise pictures are only kept.</summary>
    public static bool SendToServer { get; set; } = true;

    /// <summary>Of the current level; none until it is taken.</summary>
    public static byte[]? LastShot { get; private set; }

    public static void ResetStatics()
    {
        (LastShot, wanted, pending, round) = (null, false, false, 0);
        SendToServer = true;
    }

    /// <summary>The start-up hook.</summary>
    public static void Listen() => GameEvent<int>.Register(ZLevelManager.EVENT_BUS_LEVEL_READY, OnLevelReady);

    public static void OnLevelReady(int level)
    {
        LastShot = null;
        round++;
        if (wanted || pending)
            Instance.Take(restart: true);
    }

    public static void OnRequest()
    {
        wanted = true;
        if (LastShot != null)
        {
            Send(LastShot);
            return;
        }
        pending = true;
        Instance.Take(restart: false);
    }

    /// <summary>Gives one picture of the game as it is, or none.</summary>
    public void CaptureScreenshotAsync(Action<byte[]?> onCaptured) => StartRoutine(Capture(null, onCaptured));

    static void Send(byte[] png)
    {
        pending = false;
        if (SendToServer)
            new CSCaptureScreenshotRsp { screenshotData = png }.Compress().SendAsync();
        else
            Log.Info($"[PhoneUtil] screenshot kept, not sent ({png.Length / 1024} KB)");
    }

    static void Call(Action? hook, string name)
    {
        try
        {
            hook?.Invoke();
        }
        catch (Exception fault)
        {
            Log.Warn($"[PhoneUtil] {name}: {fault.Message}");
        }
    }

    static bool LevelShown() => GameRequest<bool>.HasResponder(LEVEL_LOADED_REQUEST) && GameRequest<bool>.Request(LEVEL_LOADED_REQUEST);

    static IEnumerator Capture(Action? afterRead, Action<byte[]?> onCaptured)
    {
        yield return Wait.EndOfFrame;
        Texture picture;
        try
        {
            picture = Display.Capture();
        }
        finally
        {
            afterRead?.Invoke();
        }
        var encoding = Task.Run(() => picture.EncodePng(opaque: true));
        while (!encoding.IsCompleted)
            yield return null;
        picture.Destroy();
        if (encoding.IsCompletedSuccessfully)
            Log.Info($"[PhoneUtil] screenshot {picture.Width}x{picture.Height}, {encoding.Result.Length / 1024} KB");
        else
            Log.Warn("[PhoneUtil] PNG: " + encoding.Exception?.GetBaseException().Message);
        onCaptured(encoding.IsCompletedSuccessfully ? encoding.Result : null);
    }

    void Take(bool restart)
    {
        if (taking is { Done: false })
        {
            if (!restart || reading)
                return;
            taking.Stop();
        }
        taking = StartRoutine(TakeWhenShown());
    }

    IEnumerator TakeWhenShown()
    {
        byte[]? png = null;
        for (int mine = -1; mine != round;)
        {
            mine = round;
            while (!LevelShown())
                yield return Wait.RealSeconds(PollSeconds);
            yield return Wait.RealSeconds(SettleSeconds);
            if (!LevelShown() || mine != round)
            {
                mine = -1;
                continue;
            }

            reading = true;
            Call(BeforeCapture, nameof(BeforeCapture));
            yield return null;
            yield return null;
            yield return Capture(EndReading, shot => png = shot);
        }
        LastShot = png;
        if (pending && png != null)
            Send(png);
    }

    void EndReading()
    {
        reading = false;
        Call(AfterCapture, nameof(AfterCapture));
    }
}
