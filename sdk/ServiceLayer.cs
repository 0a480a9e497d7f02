using Tarvik.Analytics;
using Tarvik.Services;

namespace Tarvik;

/// <summary>The service layer's lines in the program's start-up list. It forgets everything by itself when the run ends.</summary>
public static class ServiceLayer
{
    /// <summary>Before anything else of the game, once the data folder is claimed.</summary>
    public static StartStep[] Earliest =>
    [
        new("launch stopwatch", StartupClock.Start),
        new("services", InitService.Init),
        new("system information", SystemInformation.Run),
    ];

    public static StartStep[] BeforeScene =>
    [
        new("service host", MainGameObj.Init),
        new("level request", ZLevelManager.RegisterEventBus),
        new("screen capture", PhoneUtil.Listen),
    ];

    public static StartStep[] AfterScene =>
    [
        new("game data", ZGameData.Initialize),
        new("trusted clock", TimeUtils.Init),
        new("counted resources", GameDataRunner.SceneLoad),
        new("haptics", HapticHandler.InitHapticNative),
        new("games service", GooglePlayGamesController.AutoCreate),
        new("attribution", TarvikAppsflyerService.AutoCreate),
        new("app analytics", FirebaseInit.AutoCreate),
        new("profile statistics", EventBus4ProfileStatistic.Register),
        new("login event", Account4EventBus.Initialize),
        new("remote log", LogRemote.Init),
    ];

    /// <summary>
    /// Has workers scan the types and load the JSON and cipher code while the window opens, which is most of the start's cost.
    /// They touch nothing of the player's, and whatever fails here fails again, with a log line, in the step that needs it.
    /// </summary>
    public static void WarmUp()
    {
        Task.Run(MySingletonService.Prepare);
        Task.Run(SaveLoadHandler.Prepare);
    }
}
