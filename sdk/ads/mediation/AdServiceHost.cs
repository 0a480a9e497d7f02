using System.Collections;

namespace Tarvik.Ads;

/// <summary>Lives in the scene for an advert network: keeps its waits, and hears when the player leaves and comes back.</summary>
sealed class AdServiceHost : Component
{
    public const double LostCheckSeconds = 30;

    /// <summary>True when the player leaves the game.</summary>
    public event Action<bool>? Paused;

    public static AdServiceHost Create(string name) => new Node(name).Add<AdServiceHost>();

    /// <summary>
    /// Each failure in a row doubles the wait, from 2 seconds to 64. A load that was asked for meanwhile takes this one's place.
    /// </summary>
    public void Retry(Func<int> failures, Action load)
    {
        int failure = failures();
        this.CallAfter(1 << Math.Min(6, failure), () =>
        {
            if (failures() == failure)
                load();
        });
    }

    /// <summary>An advert expires without a word, and nothing else has the next one load.</summary>
    public void ReplaceLost(Func<bool> isLost, Action load)
    {
        StartRoutine(Watch());

        IEnumerator Watch()
        {
            while (true)
            {
                yield return Wait.RealSeconds(LostCheckSeconds);
                if (isLost())
                    load();
            }
        }
    }

    protected override void OnPause(bool paused) => Paused?.Invoke(paused);
}
