namespace Tarvik.Ads;

/// <summary>Lives in the scene for an advert network: keeps its waits, and hears when the player leaves and comes back.</summary>
sealed class AdServiceHost : Component
{
    /// <summary>True when the player leaves the game.</summary>
    public event Action<bool>? Paused;

    public static AdServiceHost Create(string name) => new Node(name).Add<AdServiceHost>();

    /// <summary>Each failure in a row doubles the wait, from 2 seconds to 64.</summary>
    public void Retry(int failures, Action load) => this.CallAfter(1 << Math.Min(6, failures), load);

    protected override void OnPause(bool paused) => Paused?.Invoke(paused);
}
