namespace Velmora.Tools;

/// <summary>What the developers' tools and the game share.</summary>
public sealed class Cheats(GameFlow flow)
{
    public readonly GameFlow flow = flow;

    /// <summary>The developers' cheats are switched on. Nothing grants access to them yet.</summary>
    public static bool On => false;

    /// <summary>There are no pickers yet.</summary>
    public static bool PickerOpen => false;

    /// <summary>With the cheats on, the player has at least 10,000 in cash.</summary>
    public static void TopUp()
    {
        if (On)
            Economy.Add(10000 - Economy.Cash, Economy.Cheat, null);
    }

    /// <summary>Whether the device of the job with that index is present in this build. Loads nothing.</summary>
    public static bool Playable(int job)
    {
        if (job < 0 || job >= GameFlow.JobCount) return false;
        string? key = JobInfo.At(job)?.key;
        return DeviceLoader.HasBundle(key) || GameLevels.BaseOf(key) is not { } model || DeviceLoader.CanLoad(model);
    }

    /// <summary>There is no cheat row yet.</summary>
    public void Tick(float dt) { }
}
