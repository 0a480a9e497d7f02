/*
 * Times putting wear and damage marks on each device. A device is loaded once, outside the timing;
 * Dress then marks a fresh clone of its template on each call, so marks never pile up from round
 * to round.
 */
using Testing;

namespace Bench;

/// <summary>The share of a job's start that its wear and damage marks take.</summary>
sealed class DeviceLookBudget : Budget
{
    const double LimitMs = 150;

    public override IEnumerable<Row> Measure()
    {
        List<Row> rows = [];
        Rig.Run(() =>
        {
            foreach (string key in GameLevels.Keys)
            {
                var device = DeviceLoader.Load(key)!;
                var cost = Time(() => Dress(device), callsInARound: 1, rounds: 5);
                rows.Add(new Row($"wear and damage marks of {key}", LimitMs, cost.Milliseconds, Bytes: cost.Bytes));
            }
        });
        return rows;
    }

    static void Dress(LoadedDevice device)
    {
        var inner = device.template!.Clone();
        DeviceLook.Apply(inner, device.data, 0);
        // A device without picks gets an empty set, and Damage.Add is still called.
        var picks = Damage.PicksOf(LevelPlan.For(device.data.key)) ?? [];
        Damage.Add(device.data.key, picks.Keys.ToDictionary(id => id, id => inner.Find(id)!), picks);
        // Removing the clone is part of the timed call, so its cost is in the figure too.
        inner.DestroyNow();
    }
}
