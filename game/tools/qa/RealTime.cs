using System.Collections;

namespace Velmora.Tools;

/// <summary>The automatic players' waits by the clock that runs whatever the bench does.</summary>
public static class RealTime
{
    public static IEnumerator Until(Func<bool> condition, float seconds)
    {
        for (double end = Clock.Real + seconds; !condition() && Clock.Real < end;)
            yield return null;
    }
}
