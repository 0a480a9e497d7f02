using System.Diagnostics;
using GameTests;
using Testing;

namespace Bench;

/// <summary>
/// From the files to a template, for every device, and for one that is only a recipe. The first load of a run also pays for compiling.
/// </summary>
sealed class DeviceLoading : Budget
{
    const double LimitMs = 300;

    public override IEnumerable<Row> Measure()
    {
        List<Row> rows = [];
        Rig.Run(() =>
        {
            OpenEmptyBench();
            Recipes.Save(Recipes.Key, Recipes.FromTheManual);
            foreach (string key in GameLevels.Keys.Append(Recipes.Key))
            {
                var watch = Stopwatch.StartNew();
                Load(key);
                double first = watch.Elapsed.TotalMilliseconds;
                if (rows.Count == 0)
                    rows.Add(new Row($"loading {key}, the first device of a run", LimitMs, first));
                var cost = Time(() => Load(key), callsInARound: 1, rounds: 5);
                rows.Add(new Row($"loading {key}", LimitMs, cost.Milliseconds, Bytes: cost.Bytes));
            }
        });
        return rows;
    }

    static void Load(string key)
    {
        // The pieces of a recipe are made and read anew, as for the first device that has them.
        KitMesh.Clear();
        RecipeMeshes.Clear();
        DeviceLoader.Load(key)!.Unload();
        Rig.Frames();
    }
}
