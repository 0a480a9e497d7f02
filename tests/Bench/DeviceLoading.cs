using System.Diagnostics;
using Testing;
using Velmora;

namespace Bench;

/// <summary>From the files to a template, for every device. The first load of all also pays for compiling the decoder.</summary>
sealed class DeviceLoading : Budget
{
    const double LimitMs = 300;

    public override IEnumerable<Row> Measure()
    {
        List<Row> rows = [];
        Rig.Run(() =>
        {
            foreach (string key in DeviceLoader.ModelKeys)
            {
                var watch = Stopwatch.StartNew();
                Load(key);
                if (rows.Count == 0) rows.Add(new Row($"loading {key}, the first device of a run", LimitMs, watch.Elapsed.TotalMilliseconds));
                Cost cost = Time(() => Load(key), callsInARound: 1, rounds: 5);
                rows.Add(new Row($"loading {key}", LimitMs, cost.Milliseconds, Bytes: cost.Bytes));
            }
        });
        return rows;
    }

    static void Load(string key)
    {
        DeviceLoader.Load(key)!.Unload();
        Rig.Frames();
    }
}
