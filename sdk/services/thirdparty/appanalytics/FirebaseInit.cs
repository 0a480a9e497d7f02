namespace Tarvik.Services;

/// <summary>Starts the platform's analytics, and tells it how each level went.</summary>
public sealed class FirebaseInit : AutoSingleton<FirebaseInit>
{
    static bool _initStarted;

    static FirebaseInit() => App.Stopped += () => (_initStarted, isInitialize, Sdk) = (false, false, new NoAppAnalyticsSdk());

    /// <summary>It is ready. What is logged before that is dropped.</summary>
    public static bool isInitialize { get; private set; }

    /// <summary>A platform that has one sets it before the first scene; it lasts for the run.</summary>
    public static IAppAnalyticsSdk Sdk { get; set; } = new NoAppAnalyticsSdk();

    static string DeviceId => MySingletonService.Instance<IZDeviceInfoRepository>().DeviceId;

    /// <summary>The start-up hook. Without such a platform nothing is made.</summary>
    public static void AutoCreate()
    {
        if (Sdk is not NoAppAnalyticsSdk)
            _ = Instance;
    }

    public void SetFirebaseUserId() => Sdk.SetUserId(DeviceId);

    protected override void OnCreated()
    {
        base.OnCreated();
        if (Instance != this)
            return;
        GameEvent<int>.Register(ZLevelManager.EVENT_BUS_LEVEL_START, level => TarvikFirebaseLog.Log(TarvikFirebaseLog.LEVEL_START, $"{level}", 0L), this);
        GameEvent<(string level, string time, int score)>.Register(
            ZLevelManager.EVENT_BUS_LEVEL_COMPLETE, won => TarvikFirebaseLog.Log(TarvikFirebaseLog.LEVEL_COMPLETE, won.level, won.time), this);
        GameEvent<(string level, string plays)>.Register(
            ZLevelManager.EVENT_BUS_LEVEL_FAILED, lost => TarvikFirebaseLog.Log(TarvikFirebaseLog.LEVEL_FAIL, lost.level, lost.plays), this);
    }

    protected override void OnStarted()
    {
        if (_initStarted)
            return;
        _initStarted = true;
        Sdk.CheckDependencies(available => MainThread.Post(() => OnChecked(available)));
    }

    void OnChecked(bool available)
    {
        if (!available)
            return;
        isInitialize = true;
        SetFirebaseUserId();
        Sdk.CollectCrashes();
    }
}
