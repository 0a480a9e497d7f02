namespace SdkTests;

/// <summary>Starts the service layer inside a test, with the test's own services among the real ones.</summary>
static class Layer
{
    /// <summary>What the test's services did, in order.</summary>
    public static readonly List<string> Diary = [];

    static Layer() => App.Stopped += Diary.Clear;

    public static void With(params Type[] types) => ZReflection.Rescan(types);

    public static void Start(params Type[] types)
    {
        With(types);
        App.RunSteps([.. ServiceLayer.Earliest, .. ServiceLayer.BeforeScene, .. ServiceLayer.AfterScene]);
    }

    /// <summary>Quits, starts on the same data folder, and lets every service have its start-up.</summary>
    public static void Relaunch(params Type[] types)
    {
        Rig.Restart();
        Start(types);
        Rig.Frames();
    }

    public static T Get<T>() => MySingletonService.Instance<T>();

    public static T OnWorker<T>(Func<T> work)
    {
        var task = Task.Factory.StartNew(work, CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
        return task.GetAwaiter().GetResult();
    }
}
