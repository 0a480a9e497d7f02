namespace Velmora.Bench;

/// <summary>
/// While it holds, touches are ignored. Each owner locks and unlocks for itself alone, so that nobody frees what another still needs.
/// </summary>
public sealed class InputLock(Level level)
{
    /// <summary>The job's time until which each owner needs it.</summary>
    readonly Dictionary<object, float> owners = [];

    public bool InputLocked => level.time < inputLockedUntil;

    /// <summary>
    /// Nothing can be taken either. While the device only turns by itself, or a found thing flies off, a hand still gets what it has pressed on.
    /// </summary>
    public bool HandsOff
    {
        get
        {
            foreach (var (owner, until) in owners)
            {
                bool bars = owner == level.FoundItems ? level.FoundItems.FoundOpen : owner != level.View;
                if (bars && level.time < until)
                    return true;
            }
            return false;
        }
    }

    /// <summary>The job's time until which touches are ignored, as far as anybody knows yet.</summary>
    public float inputLockedUntil
    {
        get
        {
            float latest = 0;
            foreach (float until in owners.Values)
                latest = MathF.Max(latest, until);
            return latest;
        }
    }

    /// <summary>Until the owner unlocks, or for some seconds. A shorter time than it has left already changes nothing.</summary>
    public void LockInput(object owner, float seconds = float.PositiveInfinity) =>
        owners[owner] = MathF.Max(owners.GetValueOrDefault(owner), level.time + seconds);

    public void Unlock(object owner) => owners.Remove(owner);

    /// <summary>For the watchdog alone.</summary>
    public void UnlockAll() => owners.Clear();
}
