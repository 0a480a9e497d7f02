using Tarvik;
using Tarvik.Analytics;
using Tarvik.Core;
using Testing;

namespace Bench;

/// <summary>With a data platform in the settings, at which nobody answers: what the game's own thread gives for it.</summary>
sealed class AnalyticsBudget : Budget
{
    public override IEnumerable<Row> Measure()
    {
        Cost idle = default;
        double level = 0, cash = 0;
        Rig.Run(() =>
        {
            SdkSettings.Current.dataPlatformHost = "https://127.0.0.1:9";
            App.RunSteps([.. ServiceLayer.Earliest, .. ServiceLayer.BeforeScene, .. ServiceLayer.AfterScene]);
            Rig.Seconds(20);
            // Longer than the longest of its periods but one.
            idle = Time(App.Frame, callsInARound: 1000, rounds: 5);
            level = Record(TellOfLevel);
            cash = Record(TellOfCash);
        });
        yield return new Row("idle frame of the services, with analytics", 0.1, idle.Milliseconds, Bytes: idle.Bytes,
            MustNotAllocate: true);
        yield return new Row("an analytics record of a level", 0.2, level);
        yield return new Row("an analytics record of cash", 0.2, cash);
    }

    /// <summary>The least mean of many rounds. In between the queue is emptied, as it never holds thousands in play.</summary>
    static double Record(Action tell)
    {
        const int Rounds = 200, InARound = 20;
        var store = MySingletonService.Instance<IUnsentLogRepository>();
        double least = double.MaxValue;
        for (int round = 0; round < Rounds; round++)
        {
            double start = ProcessorMs();
            for (int i = 0; i < InARound; i++)
                tell();
            least = Math.Min(least, (ProcessorMs() - start) / InARound);
            store.RemoveAll(store.PeekAll());
        }
        return least;
    }

    static void TellOfLevel() => TarvikBigDataController.Level.OnFail(new LevelFailParamV2
    {
        currentLevel = 3,
        difficulty = "1",
        score = 12,
        duration = TimeSpan.FromSeconds(90),
        boostersUsed = new() { ["hint"] = 2, ["replaced"] = 1 },
        extraMeta = new() { ["level_key"] = "clock", ["level_source"] = "app", ["mistakes"] = 3, ["stage"] = "tear", ["view"] = "mat" },
    });

    static void TellOfCash() =>
        new ExtendResourceLog(FlowType.Source, "job_pay", "gold", "clock", 340, 10, 350, 3, null,
            new ResourceParam { resourceWhere = "job_pay", resourceWhen = "x" }).Send();
}
